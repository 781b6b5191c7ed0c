// The clients of two web portals, which tell the game who plays.
#pragma once

#include "platform/Scripted.h"
#include "platform/data/Result.h"

namespace platform {

// Loaded from an address that the page names.
class KongregateClient : public Object {
 public:
  virtual void load(const std::string& address) = 0;
  Signal<const Result<std::string>&> onLoaded;  // the address

  virtual void connect() = 0;
  virtual bool isGuest() const = 0;
  virtual std::string userId() const = 0;
};

class YahooClient : public Object {
 public:
  virtual void connect(const std::string& gameId, const std::string& connectionId,
                       const std::string& userId) = 0;
  Signal<const Result<std::string>&> onConnected;  // the user's id, as the portal knows it
};

// The stand-ins: "load" and "connect" answer by script.
class ScriptedKongregate : public KongregateClient, public Scripted {
 public:
  std::string player = "kongregate-1";  // "" = a guest

  void load(const std::string& address) override;
  void connect() override { calls.push_back({"connect", {}}); }
  bool isGuest() const override { return player.empty(); }
  std::string userId() const override { return player; }
};

class ScriptedYahoo : public YahooClient, public Scripted {
 public:
  void connect(const std::string& gameId, const std::string& connectionId,
               const std::string& userId) override;
};

}  // namespace platform
