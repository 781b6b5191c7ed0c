// A page that plays the networks' part where there is no browser: it knows their functions, answers as it is
// told, and remembers what it was asked.
#pragma once

#include "platform/Scripted.h"
#include "platform/page/WebPage.h"

namespace platform {

class ScriptedPage : public PageHost, public Scripted {
 public:
  ScriptedPage();  // for the player whom this machine knows

  Bag parameterValues;              // what the page knows about the player, by name
  Vars people;                      // friends: {uid, first_name, last_name, gender, pic_1}
  Vars offers;                      // of the offer wall
  std::vector<std::string> opened;  // addresses

  Var call(const std::string& name, const Vars& arguments) override;
  void openUrl(const std::string& url, const std::string&) override { opened.push_back(url); }
  Bag parameters() const override { return parameterValues; }

 private:
  struct Function;
  static const Function kFunctions[];
};

}  // namespace platform
