// Brings one large file onto the device, in ranges and several at a time. What has arrived is kept, so the
// next attempt, in this run or a later one, asks only for what is missing.
//
//   fPack = Make<FileDownloader>(url, "!h_0007.zip");
//   Keep(fPack->OnComplete.add([this](bool success) { … }));   // after false, Start() goes on
//   fPack->Start();
#pragma once

#include "core/download/FileChunk.h"

namespace core {

class FileDownloader : public Object {
 public:
  FileDownloader(std::string url, std::string fileName, int concurrency = 4)
      : fUrl(std::move(url)), fFilename(fileName), fConcurrency(concurrency), fParts(fUrl, fileName) {}

  void Start();
  const std::string& Uri() const { return fUrl; }
  const std::string& Filename() const { return fFilename; }  // in the device's storage

  bool IsMissing() const { return fIsMissing; }    // the server has no such file
  bool IsDiskFull() const { return fIsDiskFull; }  // or nothing can be written for another reason

  Signal<int64_t, int64_t, double> OnProgress;  // loaded, total, fraction
  Signal<> OnExtractBegin;                      // all is there; the file is being put together
  Signal<bool> OnComplete;

 protected:
  void DoDispose() override;

 private:
  void Request(const FileParts::Range& range);
  void HandleChunk(FileChunk& chunk, bool isWhole);
  void GoOn();
  void Retry();
  void Assemble();
  void End(bool success);
  void Report();

  std::string fUrl, fFilename;
  size_t fConcurrency;
  FileParts fParts;
  int64_t fSize = 0;                       // 0 until the server has told it
  std::vector<FileParts::Range> fPending;  // the next one last
  std::vector<Ref<FileChunk>> fRunning;
  size_t fFailures = 0, fRetries = 0;  // not made up for by ranges that came
  uint32_t fTimer = 0;
  bool fIsDownloading = false, fIsMissing = false, fIsDiskFull = false;
};

}  // namespace core
