#include "beacon/sn/OpenCalls.h"

#include <algorithm>

#include "base/RNG.h"
#include "base/WebRequest.h"
#include "platform/data/Json.h"
#include "platform/native/NativeStage.h"
#include "platform/page/WebPage.h"

namespace beacon {

using platform::Runtime;
using platform::WebPage;

constexpr int64_t kPatience = 10000, kPatienceForFiles = 60000;  // ms

void OpenCalls::Construct() {
  Object::Construct();
  Keep(platform::NativeStage::Current()->onClick.add([this] {
    std::vector<std::string> left;
    for (const auto& [id, call] : fCalls)
      if (call.isLate) left.push_back(id);
    for (const std::string& id : left) Take(id, nullptr);
  }));
}

void OpenCalls::Add(const std::string& id, Asked asked, Answer callback) {
  Take(id, nullptr);
  const uint32_t timer =
      Runtime::Current().setTimeout(asked == Asked::TO_TAKE_A_FILE ? kPatienceForFiles : kPatience,
                                    WhileAlive(this, [this, id] { HandleSilence(id); }));
  fCalls[id] = {asked, std::move(callback), timer};
}

void OpenCalls::HandleSilence(const std::string& id) {
  Call& call = fCalls.at(id);
  call.isLate = call.asked == Asked::PERSON;
  if (!call.isLate) Take(id, nullptr);
}

bool OpenCalls::Take(const std::string& id, const Var& answer) {
  const auto call = fCalls.extract(id);
  if (!call) return false;
  Runtime::Current().clearTimeout(call.mapped().timer);
  if (call.mapped().request) call.mapped().request->dispose();
  if (call.mapped().callback)
    Guard(Log::LEVEL_ERROR,
          "Failed to use the answer of a network, e=", [&] { call.mapped().callback(answer); });
  return true;
}

void OpenCalls::CallPage(const std::string& id, Asked asked, const std::string& function,
                         const Vars& arguments, Answer callback) {
  Add(id, asked, std::move(callback));
  const bool isAsked = WebPage::Current().available() && Guard(Log::LEVEL_ERROR, "The page failed, e=", [&] {
                         WebPage::Current().call(function, arguments);
                       });
  if (!isAsked) Take(id, nullptr);
}

// The network's own words stay out of the log: they tell of people, and of keys.
static Var Read(const std::string& name, const base::WebResponse& response) {
  const std::string text = TextOf(response.Data).value_or("");
  const auto json = platform::ParseJson(text);
  const Var error = Field(json.value_or(Var()), "error");
  const bool isGood = response.Success && json && IsNull(error);
  const Var code = IsNull(Field(error, "error_code")) ? Field(error, "code") : Field(error, "error_code");
  Log::Trace(name + (isGood ? " answered" : " failed") + (IsNull(error) ? "" : ", code=" + ToText(code)) +
                 ", length=" + std::to_string(text.size()),
             isGood ? Log::LEVEL_INFO : Log::LEVEL_WARNING);
  return isGood ? *json : Var();
}

void OpenCalls::Load(const std::string& name, const std::string& url, const Bag& values,
                     const std::string& method, Answer callback) {
  const std::string id = base::GUID::Create();
  const bool hasFile = std::any_of(values.begin(), values.end(), [](const auto& member) {
    return std::holds_alternative<Bytes>(member.second);
  });
  Add(id, hasFile ? Asked::TO_TAKE_A_FILE : Asked::MACHINE, std::move(callback));
  fCalls.at(id).request = Make<base::WebRequest>(
      url, values, method,
      WhileAlive(this, [=, this](const base::WebResponse& response) { Take(id, Read(name, response)); }));
}

}  // namespace beacon
