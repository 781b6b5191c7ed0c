/*
 * Decodes a picture or a package into frames and symbols. DecodeFile() does the work and touches
 * no decoder, so load() can hand it to Background; the result comes back to the decoder, which
 * passes it on to one of its signals.
 */
#include "platform/data/PictureDecoder.h"

#include "platform/data/Background.h"
#include "platform/data/Package.h"

namespace platform {

static DecodedFile DecodePackage(Package&& package) {
  DecodedFile file{true};
  for (Package::Entry& entry : package.entries) {
    if (entry.kind == Package::FRAME)
      file.frames.push_back(DecodePicture(entry.content));
    else if (entry.kind == Package::PICTURE)
      file.symbols[entry.name] = Ref<Bitmap>(DecodePicture(entry.content));
    else if (entry.kind == Package::TEXT)
      file.symbols[entry.name] = std::string(entry.content.Text());
    else
      file.symbols[entry.name] = std::move(entry.content);
  }
  return file;
}

Result<DecodedFile> DecodeFile(const Bytes& bytes) {
  if (Package::IsOne(bytes)) {
    Result<Package> package = Package::Read(bytes);
    if (!package) return Failure{package.error};
    return DecodePackage(std::move(*package));
  }
  const Result<Ref<Bitmap>> picture = DecodePicture(bytes);
  if (!picture) return Failure{picture.error};
  return DecodedFile{false, {}, {picture}};
}

void PictureDecoder::load(Bytes bytes) {
  const int load = ++fLoads;
  Background::Current().run([bytes = std::move(bytes)] { return DecodeFile(bytes); },
                            WhileAlive(this, [this, load](const Result<DecodedFile>& file) {
                              // After a second load() the first result carries 1 while fLoads is
                              // 2, so it is dropped. Its decoding still ran to the end.
                              if (load != fLoads) return;
                              if (file) return onComplete.dispatch(*file);
                              Log::Warn(file.error);
                              onError.dispatch(file.error);
                            }));
}

}  // namespace platform
