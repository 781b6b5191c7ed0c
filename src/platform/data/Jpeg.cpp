/*
 * Turns JPEG files into bitmaps and back through libjpeg. A Jpeg object holds the library's state
 * and an Escape: a fatal error jumps out of the run() then active and becomes a failure or an
 * exception. What needs a destructor, such as the bitmap or the line buffer, is made outside
 * run(), since a jump skips destructors. Decoding writes straight into the bitmap's rows; encoding
 * passes each row through one line laid over white.
 */
#include <cstdio>
#include <cstdlib>

#include <jpeglib.h>  // leaves the includes above to us

#include <algorithm>
#include <span>

#include "platform/data/Codecs.h"
#include "platform/data/Escape.h"

namespace platform {

constexpr int kMostScans = 50;  // a hostile file repeats them without end

// One reading or writing; ends itself.
template <class Codec>
struct Jpeg {
  // The handlers come first, for creating the codec may already fail. Creating it clears the
  // struct but keeps err and client_data.
  Jpeg() {
    codec.err = jpeg_std_error(&fErrors);
    codec.client_data = this;
    fErrors.error_exit = OnError;
    fErrors.emit_message = OnMessage;
  }
  Jpeg(const Jpeg&) = delete;
  ~Jpeg() {
    jpeg_destroy(reinterpret_cast<j_common_ptr>(&codec));
    std::free(written);
  }

  Codec codec = {};
  Escape escape;
  uint8_t* written = nullptr;
  unsigned long size = 0;

 private:
  [[noreturn]] static void OnError(j_common_ptr codec) {
    char message[JMSG_LENGTH_MAX];
    codec->err->format_message(codec, message);
    static_cast<Jpeg*>(codec->client_data)->escape.leave(message);
  }
  // Warnings go no further, so data that the library can work around still decodes.
  static void OnMessage(j_common_ptr, int) {}

  jpeg_error_mgr fErrors;
};
using Reader = Jpeg<jpeg_decompress_struct>;
using Writer = Jpeg<jpeg_compress_struct>;

// Replaces the library's own handler, which would feign an end marker and let a truncated file
// pass.
static boolean OnEnd(j_decompress_ptr codec) {
  static_cast<Reader*>(codec->client_data)->escape.leave("cut off");
}

static void OnProgress(j_common_ptr codec) {
  if (reinterpret_cast<j_decompress_ptr>(codec)->input_scan_number > kMostScans)
    static_cast<Reader*>(codec->client_data)->escape.leave("too many scans");
}

// The printing colours of such files are stored inverted.
static void FromCmyk(uint32_t* pixels, int count) {
  for (uint32_t& pixel : std::span(pixels, size_t(count))) {
    const uint32_t black = pixel >> 24, c = pixel & 0xFF, m = pixel >> 8 & 0xFF, y = pixel >> 16 & 0xFF;
    pixel = 0xFF000000 | c * black / 255 << 16 | m * black / 255 << 8 | y * black / 255;
  }
}

Result<Ref<Bitmap>> DecodeJpeg(std::string_view bytes) {
  Reader file;
  jpeg_decompress_struct& codec = file.codec;
  jpeg_progress_mgr progress = {};
  progress.progress_monitor = OnProgress;
  const bool isKnown = file.escape.run([&] {
    jpeg_create_decompress(&codec);
    // Set after creating, which would clear it.
    codec.progress = &progress;
    jpeg_mem_src(&codec, reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size());
    codec.src->fill_input_buffer = OnEnd;
    jpeg_read_header(&codec, TRUE);
  });
  if (!isKnown) return Damaged("JPEG", file.escape.error);
  if (!IsCredible(codec.image_width, codec.image_height, bytes)) return Damaged("JPEG", "impossible size");

  const bool isCmyk = codec.num_components == 4;
  // Stands after the header, which sets a default, and before the start. Both formats take four
  // bytes a pixel, so the bitmap's rows fit either.
  codec.out_color_space = isCmyk ? JCS_CMYK : JCS_EXT_BGRA;
  Ref<Bitmap> bitmap = Make<Bitmap>(int(codec.image_width), int(codec.image_height), 0, true);
  Bitmap& target = *bitmap;
  const bool done = file.escape.run([&] {
    jpeg_start_decompress(&codec);
    // Ends because a call yields a row or jumps out; OnEnd doesn't suspend the reading.
    while (codec.output_scanline < codec.output_height) {
      JSAMPROW row = reinterpret_cast<JSAMPROW>(target.row(int(codec.output_scanline)));
      jpeg_read_scanlines(&codec, &row, 1);
    }
  });
  if (!done) return Damaged("JPEG", file.escape.error);
  if (isCmyk) FromCmyk(target.row(0), target.width() * target.height());
  return bitmap;
}

// The 127 rounds: black at alpha 128 gives (0 + 255 * 127 + 127) / 255 = 127, and alpha 0 gives
// 255 whatever the colour.
static uint32_t OverWhite(uint32_t pixel) {
  const uint32_t alpha = pixel >> 24, rest = 255 * (255 - alpha) + 127;
  const auto mixed = [&](int shift) { return ((pixel >> shift & 0xFF) * alpha + rest) / 255 << shift; };
  return mixed(16) | mixed(8) | mixed(0);
}

Bytes EncodeJpeg(const Bitmap& bitmap, int quality) {
  Writer file;
  jpeg_compress_struct& codec = file.codec;
  std::vector<uint32_t> line(size_t(bitmap.width()));
  const bool done = file.escape.run([&] {
    jpeg_create_compress(&codec);
    jpeg_mem_dest(&codec, &file.written, &file.size);
    codec.image_width = JDIMENSION(bitmap.width());
    codec.image_height = JDIMENSION(bitmap.height());
    codec.input_components = 4;
    codec.in_color_space = JCS_EXT_BGRX;
    // Looks at in_color_space, so it follows that line; it resets the tables, so the quality comes
    // after it.
    jpeg_set_defaults(&codec);
    jpeg_set_quality(&codec, quality, TRUE);
    jpeg_start_compress(&codec, TRUE);
    for (int y = 0; y < bitmap.height(); ++y) {
      std::transform(bitmap.row(y), bitmap.row(y) + bitmap.width(), line.begin(), OverWhite);
      JSAMPROW row = reinterpret_cast<JSAMPROW>(line.data());
      jpeg_write_scanlines(&codec, &row, 1);
    }
    // Flushes the last bytes and sets written and size to the finished file.
    jpeg_finish_compress(&codec);
  });
  if (!done) throw std::logic_error(std::string("Failed to write a JPEG, ") + file.escape.error);
  return Bytes(file.written, file.written + file.size);
}

}  // namespace platform
