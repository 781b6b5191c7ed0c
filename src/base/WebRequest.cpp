#include "base/WebRequest.h"

#include <algorithm>

#include "base/FBUploadData.h"

namespace base {

using platform::HttpRequest;

struct RunningRequests {
  std::vector<Ref<WebRequest>> all;
};

static std::string TextOf(const Bag& values, std::string_view name) {
  const Var* value = Find(values, name);
  return value ? ToText(*value) : "";
}

static void SetUpload(HttpRequest& request, const Bag& values, const Var& file) {
  FBUploadData upload;
  for (const auto& [name, value] : values)
    if (&value != &file) upload.WritePostData(name, ToText(value));
  upload.WriteFileData(TextOf(values, "fileName"), std::get<Bytes>(file), TextOf(values, "contentType"),
                       TextOf(values, "name"));
  request.headers.emplace_back("Content-Type", upload.ContentType());
  request.body = upload.GetPostData();
}

static HttpRequest Get(const std::string& url, const Bag& values) {
  HttpRequest form;
  form.setForm(values);
  return {url + "?" + std::string(form.body.Text())};
}

static HttpRequest Post(const std::string& url, const Bag& values) {
  HttpRequest request{url, "POST"};
  const auto isFile = [](const auto& member) { return std::holds_alternative<Bytes>(member.second); };
  const auto file = std::find_if(values.begin(), values.end(), isFile);
  if (file != values.end())
    SetUpload(request, values, file->second);
  else if (!values.empty())
    request.setForm(values);
  return request;
}

WebRequest::WebRequest(const std::string& url, const Bag& values, const std::string& method,
                       Callback callback)
    : fCallback(std::move(callback)) {
  std::string upper = method;
  for (char& c : upper) c = char(std::toupper(uint8_t(c)));
  if (upper == "GET")
    fRequest = Get(url, values);
  else if (upper == "POST")
    fRequest = Post(url, values);
  else
    throw std::invalid_argument("WebRequest only supports 'GET' and 'POST' methods.");
}

void WebRequest::Construct() {
  Context::Of<RunningRequests>().all.push_back(RefTo(this));
  Keep(fLoader->onComplete.add([this] { Finish({true, fLoader->text()}); }));
  Keep(fLoader->onError.add([this](const platform::HttpError& error) { HandleError(error.kind); }));
  fLoader->load(fRequest);
}

void WebRequest::DoDispose() {
  fCallback = nullptr;
  fLoader->dispose();
  const Ref<WebRequest> self = RefTo(this);
  std::erase(Context::Of<RunningRequests>().all, self);
}

void WebRequest::HandleError(const std::string& kind) {
  if (++fFailures <= MAX_RETRIES) return fLoader->load(fRequest);
  Finish({false, fLoader->data().empty() ? Var() : Var(fLoader->text()), "0", kind});
}

void WebRequest::Finish(const WebResponse& response) {
  const Callback callback = std::move(fCallback);
  dispose();
  if (callback) callback(response);
}

}  // namespace base
