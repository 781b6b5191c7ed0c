// Loads one address at a time. Loading again, also from a listener, silently replaces what is running;
// nothing is heard of it after close().
//
//   Ref<Loader> loader = Make<Loader>();
//   Keep(loader->onComplete.add([=] { Show(loader->text()); }));
//   loader->load({"https://…/news"});
#pragma once

#include "platform/net/Http.h"

namespace platform {

class Loader : public Object {
 public:
  void load(HttpRequest request);
  void close() { fTransfer = nullptr; }
  bool isLoading() const { return fTransfer != nullptr; }

  int status() const { return fStatus; }
  const std::string* header(std::string_view name) const { return FindHeader(fHeaders, name); }
  const HttpHeaders& headers() const { return fHeaders; }
  // What has arrived so far, also of a failed request.
  const Bytes& data() const { return fData; }
  std::string text() const { return std::string(fData.Text()); }

  Signal<int> onStatus;                 // the headers are there
  Signal<int64_t, int64_t> onProgress;  // loaded, total; the total may be 0
  Signal<> onComplete;
  Signal<const HttpError&> onError;

 protected:
  void DoDispose() override;
  virtual bool IsFailure(int status) const { return status >= 400; }
  Bytes fData;

 private:
  void HandleNews();
  Ref<Transfer> fTransfer;
  HttpHeaders fHeaders;
  int fStatus = 0;
  int64_t fLoaded = 0;
};

// Hands over the bytes as they come. An error status is an ordinary answer with a body.
class ByteStream : public Loader {
 public:
  Bytes take() { return std::exchange(fData, {}); }

 protected:
  bool IsFailure(int) const override { return false; }
};

}  // namespace platform
