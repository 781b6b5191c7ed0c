#include "platform/page/WebPage.h"

#ifndef __EMSCRIPTEN__
namespace platform {
Ref<PageHost> PageHost::Browser() { return nullptr; }
}  // namespace platform
#else
#include <emscripten.h>

#include "platform/data/Json.h"

namespace platform {

namespace {

class BrowserPage : public PageHost {
 public:
  Var call(const std::string& name, const Vars& arguments) override;
  void openUrl(const std::string& url, const std::string& window) override;
  Bag parameters() const override;
  void expose(const std::string& callback) override;

  // What the page's side gave back, and what it gets: kept here while it reads.
  std::string text;
  bool hasFailed = false;
  Context& context = Context::Current();  // the page calls between turns, when no player is the current one
};

}  // namespace

// The page's side allocates the texts that it gives: on the stack, where ccall puts them, a long one would
// write over the program's memory.
static std::string Take(char* given) {
  std::string text = given;
  std::free(given);
  return text;
}

extern "C" {

EMSCRIPTEN_KEEPALIVE void PageAnswer(BrowserPage* page, char* text, int hasFailed) {
  page->text = Take(text);
  page->hasFailed = hasFailed;
}

EMSCRIPTEN_KEEPALIVE const char* PageReceive(BrowserPage* page, char* callback, char* arguments) {
  const Context::Use use(page->context);
  const std::string name = Take(callback);
  const auto list = ParseJson(Take(arguments));
  page->text = WriteJson(WebPage::Current().receive(name, *std::get<Ref<Vars> >(list.value())));
  return page->text.c_str();
}
}

// clang-format off
EM_JS(void, CallPage, (BrowserPage* page, const char* name, const char* args), {
  try {
    var result = globalThis[UTF8ToString(name)].apply(globalThis, JSON.parse(UTF8ToString(args)));
    _PageAnswer(page, allocateUTF8(JSON.stringify(result) || 'null'), 0);  // functions and nothing have no form
  } catch (error) {
    _PageAnswer(page, allocateUTF8(String(error)), 1);
  }
});

// The page finds the callbacks on the game's element.
EM_JS(void, ExposeCallback, (BrowserPage* page, const char* callback), {
  var name = UTF8ToString(callback);
  (Module.canvas || globalThis)[name] = function() {
    var list = JSON.stringify(Array.from(arguments));
    return JSON.parse(UTF8ToString(_PageReceive(page, allocateUTF8(name), allocateUTF8(list))));
  };
});

EM_JS(void, ReadParameters, (BrowserPage* page), {
  var parameters = {};
  new URLSearchParams(location.search).forEach(function(value, name) { parameters[name] = value; });
  _PageAnswer(page, allocateUTF8(JSON.stringify(parameters)), 0);
});

EM_JS(void, OpenUrl, (const char* url, const char* target), {
  open(UTF8ToString(url), UTF8ToString(target));
});
// clang-format on

Var BrowserPage::call(const std::string& name, const Vars& arguments) {
  CallPage(this, name.c_str(), WriteJson(Make<Vars>(arguments)).c_str());
  if (hasFailed) throw std::runtime_error(name + ": " + text);
  return ParseJson(text).value_or(Var());
}

void BrowserPage::openUrl(const std::string& url, const std::string& window) {
  OpenUrl(url.c_str(), window.c_str());
}

Bag BrowserPage::parameters() const {
  BrowserPage answer;
  ReadParameters(&answer);
  return *std::get<Ref<Bag> >(ParseJson(answer.text).value());
}

void BrowserPage::expose(const std::string& callback) { ExposeCallback(this, callback.c_str()); }

Ref<PageHost> PageHost::Browser() { return Make<BrowserPage>(); }

}  // namespace platform
#endif
