// A player's phone. Logged into Facebook they have the friends that the local server keeps there.
#pragma once

#include "apps/Package.h"
#include "base/WebRequest.h"
#include "platform/data/Json.h"
#include "platform/extension/Extensions.h"

class Phone : public platform::ScriptedSharing {
 public:
  static void Take() { platform::Extensions::Current().sharing = util::Make<Phone>(); }

  void graph(const std::string& path, const std::string& method, const util::Var& parameters) override {
    const auto ask = [=, this] { ScriptedSharing::graph(path, method, parameters); };
    util::Vars* const people = path == "me/friends"             ? &friends
                               : path == "me/invitable_friends" ? &invitable
                                                                : nullptr;
    if (!people || UsedServer().empty()) return ask();
    const std::string uid = ToText(Field(self, "id"));
    util::Make<base::WebRequest>(UsedServer() + "/net/graph/v2.1/" + uid + path.substr(2), util::Bag(), "GET",
                                 util::WhileAlive(this, [=](const base::WebResponse& answer) {
                                   const auto told = platform::ParseJson(ToText(answer.Data));
                                   const util::Var list = Field(told.value_or(util::Var()), "data");
                                   if (const auto* found = std::get_if<util::Ref<util::Vars>>(&list))
                                     *people = **found;
                                   ask();
                                 }));
  }
};
