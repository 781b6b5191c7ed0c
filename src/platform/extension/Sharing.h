// A social network on a phone: login, friends, requests and photos. Every listener hears every answer and
// takes its own by the path or the kind of dialog.
#pragma once

#include "platform/Device.h"
#include "platform/Scripted.h"
#include "platform/data/Bitmap.h"

namespace platform {

class Sharing : public Object {
 public:
  struct User {
    std::string id;
    Var properties;  // a bag
  };
  struct GraphAnswer {
    std::string path, query;  // the query names what was asked with: "fields=id&clientRequestId=000002"
    Var data;
    std::string json;  // the data as a text
    std::vector<User> users;
    std::optional<std::string> error;
  };
  struct DialogAnswer {
    std::string kind;
    Scripted::Outcome outcome;
    Var data;  // {"request", "to[0]", "to[1]" …}
  };

  virtual bool isSupported() const = 0;
  virtual void create() = 0;
  virtual bool supportsFacebook() const = 0;
  virtual void init(const std::string& appId, const std::string& suffix) = 0;
  virtual bool isLoggedIn() const = 0;
  virtual void login() = 0;
  virtual void logout() = 0;

  virtual void requestProfile() = 0;                           // answered for "me"
  virtual void requestFriends(const std::string& fields) = 0;  // for "me/friends"
  virtual void graph(const std::string& path, const std::string& method, const Var& parameters) = 0;
  virtual void postPhoto(const std::string& caption, const Ref<Bitmap>& photo) = 0;  // for "me/photos"
  virtual void requestDialog(const std::string& message, const std::string& title, const std::string& data,
                             const std::string& recipients) = 0;  // of the kind "apprequests"

  Signal<Scripted::Outcome> onLogin;
  Signal<> onLoggedOut;
  Signal<const GraphAnswer&> onAnswer;
  Signal<const DialogAnswer&> onDialog;
};

// The stand-in: "login", "logout", "dialog", and each path answer by script. A login outlives the program.
class ScriptedSharing : public Sharing, public Scripted {
 public:
  bool hasPhone = !Device::Current().isInPage, hasFacebook = true;
  // {id, first_name, last_name, gender, picture …}
  Var self;
  Vars friends, invitable;

  void Construct() override;
  bool isSupported() const override { return hasPhone; }
  void create() override {}
  bool supportsFacebook() const override { return hasFacebook; }
  void init(const std::string& appId, const std::string&) override { calls.push_back({"init", {appId}}); }
  bool isLoggedIn() const override { return fIsLoggedIn; }
  void login() override;
  void logout() override;
  void requestProfile() override { graph("me", "GET", nullptr); }
  void requestFriends(const std::string& fields) override;
  void graph(const std::string& path, const std::string& method, const Var& parameters) override;
  void postPhoto(const std::string& caption, const Ref<Bitmap>& photo) override;
  void requestDialog(const std::string& message, const std::string& title, const std::string& data,
                     const std::string& recipients) override;

 private:
  void SetLoggedIn(bool value);
  Var DataOf(const std::string& path, const Var& parameters) const;
  bool fIsLoggedIn = false;
};

}  // namespace platform
