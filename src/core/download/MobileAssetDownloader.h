// Keeps the content server's files for this screen on the device, so that the game need not fetch them one by
// one. They come as one pack, whole or with the changes since the version before.
//
//   fAssets = Make<MobileAssetDownloader>(7, "h");
//   Keep(fAssets->OnComplete.add([this](bool success) { … }));   // after false, Start() goes on
//   fAssets->Start();                                            // may end at once
#pragma once

#include "core/download/FileDownloader.h"
#include "platform/data/ZipFile.h"

namespace core {

class MobileAssetDownloader : public Object {
 public:
  static constexpr Literal FOLDER = "cdn";  // in the device's storage, laid out as on the content server

  MobileAssetDownloader(int fileVersion, std::string density)
      : fVersion(fileVersion), fDensity(std::move(density)) {}

  void Start();
  int FileVersion() const { return fVersion; }  // that the device must have, at least
  void SetFileVersion(int version) {
    fVersion = version;
    fTakesChanges = true;
  }
  static int LocalVersion();                       // that it has; 0 for none
  bool IsDiskFull() const { return fIsDiskFull; }  // why it has failed

  Signal<int64_t, int64_t, double> OnProgress;  // loaded, total, fraction
  Signal<> OnExtractBegin;
  Signal<bool> OnComplete;  // whether the device has that version now

 protected:
  void DoDispose() override;

 private:
  std::string PackName() const;
  std::string PackPath() const;
  void Download();
  void HandleDownloaded(bool success);
  void Unpack();
  void UnpackSome();
  bool FinishUnpacking();
  void End(bool isUnpacked);

  int fVersion;
  std::string fDensity;
  bool fTakesChanges = true;  // rather than the whole pack, where that will do
  Ref<FileDownloader> fDownloader;
  Ref<platform::ZipFile> fPack;  // while it is unpacked
  size_t fNextEntry = 0;
  bool fIsDiskFull = false;
  uint32_t fTimer = 0;
};

}  // namespace core
