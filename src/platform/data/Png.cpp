/*
 * Turns PNG files into bitmaps and back through libpng. A Png object owns the library's structs
 * and serves its callbacks: Read takes bytes from unread, Write adds them to written, and OnError
 * leaves the run() then active. Bitmaps and row lists are made outside run(), since a jump skips
 * destructors. Decoding needs two runs, because the bitmap can be made only once the header is
 * known.
 */
#include <png.h>

#include <cstring>

#include "platform/data/Codecs.h"
#include "platform/data/Escape.h"

namespace platform {

struct Png {
  explicit Png(bool reads)
      : png((reads ? png_create_read_struct : png_create_write_struct)(PNG_LIBPNG_VER_STRING, this, OnError,
                                                                       OnWarning)),
        info(png_create_info_struct(png)),
        fReads(reads) {}
  Png(const Png&) = delete;
  ~Png() { fReads ? png_destroy_read_struct(&png, &info, nullptr) : png_destroy_write_struct(&png, &info); }

  png_structp png;
  png_infop info;
  Escape escape;
  std::string_view unread;
  Bytes written;

 private:
  [[noreturn]] static void OnError(png_structp png, const char* message) {
    static_cast<Png*>(png_get_error_ptr(png))->escape.leave(message);
  }
  static void OnWarning(png_structp, const char*) {}

  bool fReads;
};

static void Read(png_structp png, png_bytep target, size_t size) {
  std::string_view& unread = static_cast<Png*>(png_get_io_ptr(png))->unread;
  // png_error() doesn't return, so the copy stays within what is left.
  if (size > unread.size()) png_error(png, "cut off");
  std::memcpy(target, unread.data(), size);
  unread.remove_prefix(size);
}

// An exception must not travel through the frames of a C library; with noexcept the program ends
// instead.
static void Write(png_structp png, png_bytep source, size_t size) noexcept {
  static_cast<Png*>(png_get_io_ptr(png))->written.Append({reinterpret_cast<const char*>(source), size});
}

// Whatever the file holds, the rows come as 8-bit BGRA: an ARGB word in memory.
static void ReadHeader(png_structp png, png_infop info) {
  png_set_keep_unknown_chunks(png, PNG_HANDLE_CHUNK_NEVER, nullptr, -1);  // gamma, texts, profiles
  png_read_info(png, info);
  // Palettes and small grey depths grow to 8 bits, and a tRNS chunk becomes alpha. The 0xFF below
  // goes only to pictures without alpha.
  png_set_expand(png);
  png_set_strip_16(png);
  png_set_gray_to_rgb(png);
  png_set_add_alpha(png, 0xFF, PNG_FILLER_AFTER);
  png_set_bgr(png);
  png_set_interlace_handling(png);
}

static std::vector<png_bytep> Rows(Bitmap& bitmap) {
  std::vector<png_bytep> rows;
  for (int y = 0; y < bitmap.height(); ++y) rows.push_back(reinterpret_cast<png_bytep>(bitmap.row(y)));
  return rows;
}

Result<Ref<Bitmap>> DecodePng(std::string_view bytes) {
  Png file(true);
  file.unread = bytes;
  const png_structp png = file.png;
  const png_infop info = file.info;
  png_set_read_fn(png, &file, Read);
  if (!file.escape.run([&] { ReadHeader(png, info); })) return Damaged("PNG", file.escape.error);

  const int64_t width = png_get_image_width(png, info), height = png_get_image_height(png, info);
  if (!IsCredible(width, height, bytes)) return Damaged("PNG", "impossible size");
  // info still describes the file and not the converted rows, which have a fourth byte in any
  // case. It would tell nothing after png_read_update_info().
  const bool isOpaque =
      !(png_get_color_type(png, info) & PNG_COLOR_MASK_ALPHA) && !png_get_valid(png, info, PNG_INFO_tRNS);
  Ref<Bitmap> bitmap = Make<Bitmap>(int(width), int(height), 0, isOpaque);
  std::vector<png_bytep> rows = Rows(*bitmap);
  if (!file.escape.run([&] { png_read_image(png, rows.data()); })) return Damaged("PNG", file.escape.error);
  return bitmap;
}

Bytes EncodePng(const Bitmap& bitmap) {
  Png file(false);
  const png_structp png = file.png;
  const png_infop info = file.info;
  png_set_write_fn(png, &file, Write, nullptr);
  std::vector<png_bytep> rows = Rows(const_cast<Bitmap&>(bitmap));  // only read
  const int kind = bitmap.isOpaque() ? PNG_COLOR_TYPE_RGB : PNG_COLOR_TYPE_RGB_ALPHA;
  const bool done = file.escape.run([&] {
    png_set_IHDR(png, info, uint32_t(bitmap.width()), uint32_t(bitmap.height()), 8, kind, PNG_INTERLACE_NONE,
                 PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    // The conversions follow this call: png_set_filler() looks at the colour type, which the
    // library takes over when it writes the header.
    png_write_info(png, info);
    png_set_bgr(png);
    // The rows hold four bytes a pixel even when opaque; this makes the library drop the fourth.
    if (bitmap.isOpaque()) png_set_filler(png, 0, PNG_FILLER_AFTER);
    png_write_image(png, rows.data());
    png_write_end(png, info);
  });
  if (!done) throw std::logic_error(std::string("Failed to write a PNG, ") + file.escape.error);
  // A member isn't moved by itself on return, so without std::move the whole file would be copied.
  return std::move(file.written);
}

}  // namespace platform
