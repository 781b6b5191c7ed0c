// What nobody may read in a log, a report or the server's journal: the keys of the settings, and what the
// networks and the service gave the player.
#pragma once

#include <gtest/gtest.h>

#include "platform/data/Xml.h"

class Secrets {
 public:
  explicit Secrets(const util::Bytes& settings, std::vector<std::string> more = {}) : fAll(std::move(more)) {
    constexpr const char* kKeys[][2] = {
        {"beacon", "secret_001"},           {"beacon", "secret_003"},        {"beacon", "secret_006"},
        {"beacon", "secret_007"},           {"android", "licence_key"},      {"app", "ssads_app_key"},
        {"ads", "adColony_AppId"},          {"ads", "adColony_VideoAdZone"}, {"fb", "trial_pay_vendor_id"},
        {"ads", "adColony_InterstialZone"}, {"yahoo", "connection_id"},
    };
    const auto document = platform::Xml::Parse(settings.Text());
    for (const auto& [group, key] : kKeys) {
      fAll.push_back(document->all(group).at(0).textOf(key));
      EXPECT_NE("", fAll.back()) << key;
    }
  }
  void ExpectNoneIn(const std::string& where, const std::string& text) const {
    for (const std::string& secret : fAll)
      if (const size_t at = text.find(secret); at != text.npos)
        ADD_FAILURE() << where << " tells a secret: " << text.substr(text.rfind('\n', at) + 1, 300);
  }

 private:
  std::vector<std::string> fAll;
};
