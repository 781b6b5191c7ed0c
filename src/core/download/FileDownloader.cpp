#include "core/download/FileDownloader.h"

namespace core {

using platform::Runtime;

constexpr FileParts::Range kProbe{0, 1024};
constexpr size_t MAX_RETRIES = 3;
constexpr int64_t RETRY_INTERVAL = 1000, kOneFrame = 17;  // ms

void FileDownloader::Start() {
  if (std::exchange(fIsDownloading, true)) return;
  fFailures = fRetries = 0;
  GoOn();
}

void FileDownloader::GoOn() {
  if (fSize == 0) return Request(kProbe);
  while (fRunning.size() < fConcurrency && !fPending.empty()) {
    const FileParts::Range next = fPending.back();
    fPending.pop_back();
    Request(next);
  }
  if (fRunning.empty()) Assemble();
}

void FileDownloader::Request(const FileParts::Range& range) {
  fRunning.push_back(Make<FileChunk>(
      fUrl, range, fSize,
      WhileAlive(this, [this](FileChunk& chunk, bool isWhole) { HandleChunk(chunk, isWhole); })));
}

void FileDownloader::HandleChunk(FileChunk& chunk, bool isWhole) {
  std::erase_if(fRunning, [&](const Ref<FileChunk>& running) { return running.get() == &chunk; });
  fIsMissing = chunk.Status() == 404;
  if (fSize == 0) {
    if (!isWhole) return Retry();
    fSize = chunk.Size();
    fPending = fParts.Open(fSize);
    std::reverse(fPending.begin(), fPending.end());
  } else if (isWhole && fParts.Keep(chunk.Range(), chunk.Data())) {
    if (fFailures > 0) --fFailures;
    if (fRetries > 0) --fRetries;
  } else {
    fIsDiskFull = isWhole;  // it has come, and can't be kept
    fPending.push_back(chunk.Range());
    if (++fFailures > std::min(fConcurrency, fPending.size() + fRunning.size())) return Retry();
  }
  Report();
  if (!isDisposed()) GoOn();
}

void FileDownloader::Retry() {
  if (fTimer) return;
  if (++fRetries > MAX_RETRIES) return End(false);
  fTimer = Runtime::Current().setTimeout(RETRY_INTERVAL, WhileAlive(this, [this] {
                                           fTimer = 0;
                                           fFailures = 0;
                                           GoOn();
                                         }));
}

void FileDownloader::Report() {
  OnProgress.dispatch(fParts.Loaded(), fSize, double(fParts.Loaded()) / double(fSize));
}

void FileDownloader::Assemble() {
  OnExtractBegin.dispatch();
  if (isDisposed()) return;
  // This takes a moment: what the listeners have to say is drawn before.
  Runtime::Current().clearTimeout(fTimer);
  fTimer = Runtime::Current().setTimeout(2 * kOneFrame, WhileAlive(this, [this] {
                                           fTimer = 0;
                                           const bool isWhole = fParts.Join();
                                           fIsDiskFull = !isWhole && fParts.HasAll();
                                           End(isWhole);
                                         }));
}

void FileDownloader::End(bool success) {
  for (const Ref<FileChunk>& chunk : std::exchange(fRunning, {})) chunk->dispose();
  fSize = 0;  // the file may be another one next time
  fIsDownloading = false;
  OnComplete.dispatch(success);
}

void FileDownloader::DoDispose() {
  Runtime::Current().clearTimeout(fTimer);
  for (const Ref<FileChunk>& chunk : fRunning) chunk->dispose();
}

}  // namespace core
