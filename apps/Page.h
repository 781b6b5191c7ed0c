// The network's page around a game that is played here. A player who agrees to pay has paid, and the network
// tells the service so before it answers the game.
#pragma once

#include "apps/Package.h"
#include "base/WebRequest.h"
#include "platform/page/ScriptedPage.h"

class Page : public platform::ScriptedPage {
 public:
  Page() {
    if (!UsedLanguage().empty()) parameterValues.push_back({"lang", UsedLanguage()});
  }
  util::Var call(const std::string& name, const util::Vars& arguments) override {
    const util::Var dialog = name == "FB_UI" ? arguments.at(0) : util::Var();
    const bool isPayment = !IsNull(Field(dialog, "request_id")) && HowTo(name).outcome == Outcome::OK;
    if (!isPayment || UsedServer().empty()) return ScriptedPage::call(name, arguments);
    util::Make<base::WebRequest>(
        UsedServer() + "/net/paid", util::Bag{{"order", Field(dialog, "request_id")}}, "POST",
        [=, this](const base::WebResponse&) { ScriptedPage::call(name, arguments); });
    return {};
  }
};
