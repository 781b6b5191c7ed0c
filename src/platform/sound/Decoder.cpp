#include "platform/sound/Decoder.h"

#include <mpg123.h>

#include <memory>

namespace platform {

// A file in memory, as the library reads it.
struct Cursor {
  Ref<Bytes> file;
  off_t position = 0;

  static mpg123_ssize_t Read(void* self, void* target, size_t count) {
    Cursor& cursor = *static_cast<Cursor*>(self);
    const size_t taken = std::min(count, cursor.file->size() - size_t(cursor.position));
    std::copy_n(cursor.file->begin() + cursor.position, taken, static_cast<uint8_t*>(target));
    cursor.position += off_t(taken);
    return mpg123_ssize_t(taken);
  }
  static off_t Seek(void* self, off_t offset, int from) {
    Cursor& cursor = *static_cast<Cursor*>(self);
    const off_t size = off_t(cursor.file->size());
    const off_t target = offset + (from == SEEK_SET ? 0 : from == SEEK_CUR ? cursor.position : size);
    if (target < 0 || target > size) return -1;
    return cursor.position = target;
  }
};

class Mp3Decoder : public Decoder {
 public:
  explicit Mp3Decoder(const Ref<Bytes>& file)
      : fCursor{file}, fHandle(mpg123_new(nullptr, nullptr), mpg123_delete) {}

  bool open() {
    mpg123_handle* handle = fHandle.get();
    mpg123_param(handle, MPG123_ADD_FLAGS, MPG123_QUIET | MPG123_GAPLESS | MPG123_SKIP_ID3V2, 0);
    mpg123_format_none(handle);
    if (mpg123_format(handle, kRate, MPG123_STEREO, MPG123_ENC_SIGNED_16) != MPG123_OK ||
        mpg123_replace_reader_handle(handle, Cursor::Read, Cursor::Seek, nullptr) != MPG123_OK ||
        mpg123_open_handle(handle, &fCursor) != MPG123_OK || mpg123_scan(handle) != MPG123_OK)
      return false;
    fLength = mpg123_length(handle);
    return fLength > 0;
  }

  int64_t length() const override { return fLength; }
  void seek(int64_t sample) override { mpg123_seek(fHandle.get(), off_t(sample), SEEK_SET); }
  int read(StereoSample* samples, int count) override {
    size_t all = 0;
    const size_t wanted = size_t(count) * sizeof(StereoSample);
    for (int result = MPG123_OK; all < wanted && (result == MPG123_OK || result == MPG123_NEW_FORMAT);) {
      size_t done = 0;
      result =
          mpg123_read(fHandle.get(), reinterpret_cast<unsigned char*>(samples) + all, wanted - all, &done);
      all += done;
    }
    return int(all / sizeof(StereoSample));
  }

 private:
  Cursor fCursor;
  std::unique_ptr<mpg123_handle, void (*)(mpg123_handle*)> fHandle;
  int64_t fLength = 0;
};

// Plain samples of 8 or 16 bits, of one or two channels, at any rate.
class WavDecoder : public Decoder {
 public:
  explicit WavDecoder(const Ref<Bytes>& file) : fFile(file) {}

  bool open() {
    for (size_t at = 12; at + 8 <= fFile->size();) {
      const std::string_view name = fFile->Text().substr(at, 4);
      const size_t size = std::min<size_t>(Word(at + 4, 4), fFile->size() - at - 8);
      at += 8;
      if (name == "fmt " && size >= 16) {
        if (Word(at, 2) != 1) return false;  // packed
        fChannels = Word(at + 2, 2);
        fStep = double(Word(at + 4, 4)) / kRate;
        fWidth = Word(at + 14, 2) / 8;
      } else if (name == "data") {
        fBegin = at;
        fCount = size;
      }
      at += size + (size & 1);
    }
    const bool isKnown = (fChannels == 1 || fChannels == 2) && (fWidth == 1 || fWidth == 2) && fStep > 0;
    if (!isKnown) return false;
    fCount /= fChannels * fWidth;
    return length() > 0;
  }

  int64_t length() const override { return int64_t(double(fCount) / fStep); }
  void seek(int64_t sample) override { fPosition = sample; }
  int read(StereoSample* samples, int count) override {
    const int taken = int(std::clamp<int64_t>(length() - fPosition, 0, count));
    for (int i = 0; i < taken; ++i) {
      const size_t at = std::min(fCount - 1, size_t(double(fPosition++) * fStep));
      samples[i] = {Sample(at, 0), Sample(at, fChannels - 1)};
    }
    return taken;
  }

 private:
  uint32_t Word(size_t at, int size) const {  // lowest byte first
    uint32_t value = 0;
    while (size-- > 0) value = value << 8 | (*fFile)[at + size_t(size)];
    return value;
  }
  int16_t Sample(size_t at, size_t channel) const {
    const size_t place = fBegin + (at * fChannels + channel) * fWidth;
    return fWidth == 1 ? int16_t(((*fFile)[place] - 128) * 256) : int16_t(Word(place, 2));
  }

  Ref<Bytes> fFile;
  size_t fBegin = 0, fCount = 0, fChannels = 0, fWidth = 0;
  double fStep = 0;  // samples of the file for one of ours
  int64_t fPosition = 0;
};

template <class T>
static Result<Ref<Decoder>> Opened(const Ref<Bytes>& file) {
  const Ref<T> decoder = Make<T>(file);
  if (!decoder->open()) return Damaged("sound", "no playable samples");
  return Ref<Decoder>(decoder);
}

Result<Ref<Decoder>> Decoder::Open(const Ref<Bytes>& file) {
  return file->Text().substr(0, 4) == "RIFF" ? Opened<WavDecoder>(file) : Opened<Mp3Decoder>(file);
}

}  // namespace platform
