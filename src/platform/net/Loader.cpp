#include "platform/net/Loader.h"

namespace platform {

void Loader::load(HttpRequest request) {
  fStatus = 0;
  fHeaders.clear();
  fData.clear();
  fLoaded = 0;
  fTransfer = Make<Transfer>(std::move(request), WhileAlive(this, [this] { HandleNews(); }));
  Http::Current().send(fTransfer);
}

void Loader::DoDispose() { close(); }

void Loader::HandleNews() {
  const Ref<Transfer> transfer = fTransfer;  // every listener may close this loader or load anew
  HttpAnswer& answer = transfer->answer;
  if (fStatus == 0 && answer.status != 0) {
    fStatus = answer.status;
    fHeaders = answer.headers;
    onStatus.dispatch(fStatus);
    if (fTransfer != transfer) return;
  }
  if (const Bytes news = std::exchange(answer.data, {}); !news.empty()) {
    fData.Append(news);
    fLoaded += int64_t(news.size());
    const std::string* total = header("Content-Length");
    onProgress.dispatch(fLoaded, total ? int64_t(LeadingReal(*total)) : 0);
    if (fTransfer != transfer) return;
  }
  if (!answer.isOver) return;
  fTransfer = nullptr;
  if (answer.error)
    onError.dispatch(*answer.error);
  else if (IsFailure(fStatus))
    onError.dispatch(HttpError{HttpError::IO, "status " + std::to_string(fStatus)});
  else
    onComplete.dispatch();
}

}  // namespace platform
