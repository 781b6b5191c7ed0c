#include "platform/extension/Sharing.h"

#include <sstream>

#include "platform/data/Json.h"
#include "platform/data/LocalStore.h"

namespace platform {

static Var Members(Bag members) { return Make<Bag>(std::move(members)); }

void ScriptedSharing::Construct() {
  Sharing::Construct();
  if (IsNull(self))
    self = Members({{"id", "1001"}, {"first_name", "Robin"}, {"last_name", "Reed"}, {"gender", "female"}});
  fIsLoggedIn = Truthy(LocalStore("sharing").get("isLoggedIn"));
}

void ScriptedSharing::SetLoggedIn(bool value) {
  fIsLoggedIn = value;
  LocalStore("sharing").set("isLoggedIn", value);
}

void ScriptedSharing::login() {
  calls.push_back({"login", {}});
  Reply("login", WhileAlive(this, [this](Outcome outcome) {
          if (outcome == Outcome::OK) SetLoggedIn(true);
          onLogin.dispatchEach(Delivered, outcome);
        }));
}

void ScriptedSharing::logout() {
  calls.push_back({"logout", {}});
  Reply("logout", WhileAlive(this, [this](Outcome) {
          SetLoggedIn(false);
          onLoggedOut.dispatchEach(Delivered);
        }));
}

void ScriptedSharing::requestFriends(const std::string& fields) {
  graph("me/friends", "GET", Members({{"fields", fields}}));
}

void ScriptedSharing::postPhoto(const std::string& caption, const Ref<Bitmap>& photo) {
  graph("me/photos", "POST",
        Members({{"caption", caption}, {"width", photo->width()}, {"height", photo->height()}}));
}

// The empty path asks for people by their ids.
Var ScriptedSharing::DataOf(const std::string& path, const Var& parameters) const {
  if (path == "me") return self;
  if (path == "me/friends") return Members({{"data", Make<Vars>(friends)}});
  if (path == "me/invitable_friends") return Members({{"data", Make<Vars>(invitable)}});
  if (path == "me/photos") return Members({{"id", "photo-1"}});
  if (!path.empty()) return Members({{"id", path + "-1"}});
  const Ref<Bag> people = Make<Bag>();
  const std::string ids = "," + ToText(Field(parameters, "ids")) + ",";
  for (const Vars& list : {Vars{self}, friends, invitable})
    for (const Var& person : list)
      if (const std::string id = ToText(Field(person, "id")); ids.find("," + id + ",") != ids.npos)
        Put(*people, id, person);
  return people;
}

static std::string QueryOf(const Var& parameters) {
  std::string query;
  if (const Ref<Bag>* bag = std::get_if<Ref<Bag>>(&parameters))
    for (const auto& [name, value] : **bag) query += (query.empty() ? "" : "&") + name + "=" + ToText(value);
  return query;
}

void ScriptedSharing::graph(const std::string& path, const std::string& method, const Var& parameters) {
  calls.push_back({path, {method, parameters}});
  Reply(path, WhileAlive(this, [this, path, parameters](Outcome outcome) {
          GraphAnswer answer{.path = path, .query = QueryOf(parameters)};
          if (outcome == Outcome::OK && fIsLoggedIn) {
            answer.data = DataOf(path, parameters);
            answer.json = WriteJson(answer.data);
            const Var list = Field(answer.data, "data");
            for (size_t i = 0; !IsNull(Item(list, i)); ++i)
              answer.users.push_back({ToText(Field(Item(list, i), "id")), Item(list, i)});
            if (path == "me") answer.users.push_back({ToText(Field(self, "id")), self});
          } else {
            answer.error = fIsLoggedIn ? "refused" : "not logged in";
          }
          onAnswer.dispatchEach(Delivered, answer);
        }));
}

void ScriptedSharing::requestDialog(const std::string& message, const std::string& title,
                                    const std::string& data, const std::string& recipients) {
  calls.push_back({"dialog", {message, title, data, recipients}});
  Reply("dialog", WhileAlive(this, [this, recipients](Outcome outcome) {
          Bag sent = {{"request", "request-1"}};
          std::istringstream ids(recipients);
          for (std::string id; std::getline(ids, id, ',');)
            sent.push_back({"to[" + std::to_string(sent.size() - 1) + "]", id});
          onDialog.dispatchEach(Delivered, DialogAnswer{"apprequests", outcome,
                                                        outcome == Outcome::OK ? Members(sent) : Var()});
        }));
}

}  // namespace platform
