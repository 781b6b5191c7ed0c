// The settings of this build, by group and key, and the servers' time.
//
// The document holds each group once for every target: "live" is what players get, "dev" is being developed.
//
//   Make<Config>(document, "live");  // once, before anything else starts
//   const std::string url = Config::Instance()->GetString(Config::BEACON, "remoting");
#pragma once

#include "platform/data/Xml.h"

namespace core {

using namespace util;

class Config : public Single<Config> {
 public:
  static constexpr Literal APPLICATION = "app", BEACON = "beacon", FACEBOOK = "fb", ANDROID = "android",
                           YAHOO = "yahoo", iOS = "ios", ADS = "ads";

  explicit Config(std::string_view document, std::string target = "dev");  // an unreadable one is empty

  const std::string& Target() const { return fTarget; }

  // What isn't there reads "" and 0, which means "not set up". The first answer for a key is kept: after
  // GetInt() of a text that is no number, GetString() gives "0", too.
  std::string GetString(const std::string& group, const std::string& key);
  int32_t GetInt(const std::string& group, const std::string& key);

  std::string ApplicationRemotingUrl() { return GetString(APPLICATION, "remoting"); }
  std::string ApplicationCdnUrl() { return GetString(APPLICATION, "cdn"); }

  // Runs on from what a server said last; the device's own time before that. Stored timers go by it, too.
  static Date ServerTime();
  static void SetServerTime(Date now);

 private:
  std::string Read(const std::string& group, const std::string& key) const;

  platform::Xml fDocument;
  const std::string fTarget;
  std::map<std::string, std::string> fValues;  // by group and key
};

}  // namespace core
