#include "server/Control.h"

#include <algorithm>

namespace server {

static int Int(const Var& order, Literal name) { return ToInt32(ToNumber(Field(order, name))); }
static int64_t Long(const Var& order, Literal name) { return int64_t(ToNumber(Field(order, name))); }

struct Control::Word {
  Literal name;
  Var (*run)(Control& self, const Var& order);
};

const Control::Word Control::kWords[] = {
    {"fail",
     [](Control& c, const Var& order) {
       c.fParts.troubles.Add(order);
       return Var(true);
     }},
    {"noise",
     [](Control& c, const Var& order) {
       c.fParts.troubles.SetNoise(order);
       return Var(true);
     }},
    {"calm",  // nothing fails any more
     [](Control& c, const Var&) {
       c.fParts.troubles.Clear();
       c.fParts.fileTroubles.Clear();
       return Var(c.fParts.isOffline = false);
     }},
    {"file",
     [](Control& c, const Var& order) {
       c.fParts.fileTroubles.Set(order);
       return Var(true);
     }},
    {"offline",
     [](Control& c, const Var& order) { return Var(c.fParts.isOffline = Truthy(Field(order, "on"))); }},
    {"clock", [](Control& c, const Var& order) { return c.SetClock(order); }},
    {"lose-session", [](Control& c, const Var& order) { return c.ChangePlayer(order); }},
    {"status", [](Control& c, const Var& order) { return c.ChangePlayer(order); }},
    {"second-device", [](Control& c, const Var& order) { return c.SecondDevice(order); }},
    {"object", [](Control& c, const Var& order) { return c.Object(order); }},
    {"journal",
     [](Control& c, const Var& order) {
       return Var(Make<Vars>(c.fParts.journal.Entries(Long(order, "from"))));
     }},
    {"save", [](Control& c, const Var& order) { return c.Save(order); }},
    {"load", [](Control& c, const Var& order) { return c.Load(order); }},
    {"reset", [](Control& c, const Var&) { return c.Reset(); }},
};

Var Control::Do(const Var& order) {
  const std::string name = ToText(Field(order, "do"));
  const auto word =
      std::find_if(std::begin(kWords), std::end(kWords), [&](const Word& w) { return w.name == name; });
  if (word != std::end(kWords)) return word->run(*this, order);
  if (const std::optional<Var> answer = fServiceWords.Do(name, order)) return *answer;
  throw std::invalid_argument("no such word: " + name);
}

Var Control::SetClock(const Var& order) {
  ServerClock& clock = fParts.clock;
  if (!IsNull(Field(order, "set"))) clock.Set({Long(order, "set")});
  if (!IsNull(Field(order, "add"))) clock.Set({clock.Now().ms + Long(order, "add")});
  if (!IsNull(Field(order, "rate"))) clock.SetRate(ToNumber(Field(order, "rate")));
  return clock.Now();
}

// Without an application it is the one in which the player was last.
int Control::AppOf(const Var& order) const {
  if (!IsNull(Field(order, "app"))) return Int(order, "app");
  return fParts.store.Objects().LastAppOf(Long(order, "player"));
}

Var Control::ChangePlayer(const Var& order) {
  const int app = AppOf(order);
  const int64_t id = Long(order, "player");
  Player player = fParts.store.Objects().FindPlayer(app, id).value_or(Player());
  if (Field(order, "do") == "status")
    player.status = Int(order, "code");
  else
    ++player.session;
  fParts.store.Objects().SavePlayer(app, id, player);
  return true;
}

ObjectId Control::IdOf(const Var& order) const {
  const bool isServerObject = Field(order, "player") == "server";
  return {AppOf(order), isServerObject ? 0 : Long(order, "player"), Int(order, "kind"), Int(order, "id")};
}

static Types TypesOf(const Var& order, Types known) {
  const Var types = Field(order, "types");
  if (IsNull(types)) return known;
  const bool isList = std::holds_alternative<Ref<Vars>>(types);
  return {known.kind, ToInt32(ToNumber(isList ? Item(types, 0) : types)), ToInt32(ToNumber(Item(types, 1)))};
}

void Control::Write(const Var& order, const ObjectId& id) {
  ObjectTable& objects = fParts.store.Objects();
  const Types types = TypesOf(order, objects.TypesOf(id));
  const Var value = Field(order, "value");
  if (IsNull(value))
    objects.Remove(id);
  else
    objects.Save(id, StoredValue::FromShown(types, value).GetBytes(), types);
}

// Reads a value, or writes it when one is given.
Var Control::Object(const Var& order) {
  const ObjectId id = IdOf(order);
  if (Find(*std::get<Ref<Bag>>(order), "value")) Write(order, id);
  ObjectTable& objects = fParts.store.Objects();
  const std::optional<Bytes> stored = objects.Find(id);
  return stored ? StoredValue(TypesOf(order, objects.TypesOf(id)), stored).Shown() : Var();
}

// Another device of the player logs in, changes objects and perhaps uploads its copy: {player, changes,
// upload}.
Var Control::SecondDevice(const Var& order) {
  const int app = AppOf(order);
  const int64_t id = Long(order, "player");
  ObjectTable& objects = fParts.store.Objects();
  Player player = objects.FindPlayer(app, id).value_or(Player());
  ++player.session;
  for (const Literal part : {Literal("changes"), Literal("upload")}) {
    const Var list = Field(order, part);
    if (IsNull(list)) continue;
    for (const Var& change : *std::get<Ref<Vars>>(list))
      Write(change, {app, id, Int(change, "kind"), Int(change, "id")});
    if (part == "changes") ++player.sync;
  }
  objects.SavePlayer(app, id, player);
  return true;
}

Var Control::Save(const Var& order) {
  std::unique_ptr<Database>& copy = fSaved[ToText(Field(order, "name"))];
  copy = std::make_unique<Database>("");
  fParts.db.CopyTo(*copy);
  return true;
}

Var Control::Load(const Var& order) {
  const auto saved = fSaved.find(ToText(Field(order, "name")));
  if (saved == fSaved.end()) throw std::invalid_argument("nothing is saved under this name");
  saved->second->CopyTo(fParts.db);
  fParts.clock.Load();
  return true;
}

// As a server that has never run.
Var Control::Reset() {
  Database("").CopyTo(fParts.db);
  fParts.clock.Load();
  fParts.troubles.Clear();
  fParts.fileTroubles.Clear();
  fParts.isOffline = false;
  return true;
}

}  // namespace server
