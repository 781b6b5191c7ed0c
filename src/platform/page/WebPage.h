// The web page around the program: it has functions to call, calls ours, and knows parameters. In a browser
// it is the real one; elsewhere a ScriptedPage, or none, as on a device. Ask available() before each use.
#pragma once

#include "platform/Runtime.h"

namespace platform {

class PageHost {
 public:
  static Ref<PageHost> Browser();  // the real one; null where there is no browser
  virtual ~PageHost() = default;
  virtual Var call(const std::string& name, const Vars& arguments) = 0;
  virtual void openUrl(const std::string& url, const std::string& window) = 0;
  virtual Bag parameters() const = 0;
  virtual void expose(const std::string& /*callback*/) {}  // so that the page can call it
};

class WebPage {
 public:
  using Callback = std::function<Var(const Vars& arguments)>;

  static WebPage& Current() { return Context::Of<WebPage>(); }
  void open(Ref<PageHost> host) { fHost = std::move(host); }  // for hosts, before all else

  bool available() const { return fHost != nullptr; }

  // Without a page these do nothing. A call may throw; what the page has to say later comes by a callback.
  Var call(const std::string& name, const Vars& arguments = {});
  void addCallback(const std::string& name, Callback callback);  // in place of a former one
  bool hasCallback(const std::string& name) const { return fCallbacks.count(name) > 0; }
  std::optional<std::string> parameter(std::string_view name) const;

  // "_top" leaves this page, "_blank" doesn't. Without a page the machine's own browser opens the address.
  void openUrl(const std::string& url, const std::string& window);

  // For hosts: the page calls. Null for an unknown name, and while a call to the page is under way: then the
  // callback runs in the next turn.
  Var receive(const std::string& name, const Vars& arguments);

 private:
  Ref<PageHost> fHost;
  std::map<std::string, Callback> fCallbacks;
  int fCalls = 0;  // under way
};

}  // namespace platform
