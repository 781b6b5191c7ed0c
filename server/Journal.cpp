#include "server/Journal.h"

#include "platform/data/Json.h"

namespace server {

void Journal::End() {
  if (!fIsOn) return;
  fDatabase.Run("INSERT INTO journal(time, entry) VALUES(?, ?)", fClock.Now().ms,
                platform::WriteJson(fEntry));
}

void Journal::Note(std::string_view call, const Bag& told) {
  Begin(call);
  for (const auto& [name, value] : told) Tell(name, value);
  End();
}

Vars Journal::Entries(int64_t from) const {
  Vars entries;
  for (Query row(fDatabase, "SELECT id, time, entry FROM journal WHERE id > ? ORDER BY id", from);
       row.Next();) {
    const Ref<Bag> entry = Make<Bag>(Bag{{"id", row.Whole(0)}, {"time", row.Whole(1)}});
    const auto told = platform::ParseJson(row.Text(2));
    for (const auto& member : *std::get<Ref<Bag>>(told.value())) entry->push_back(member);
    entries.emplace_back(entry);
  }
  return entries;
}

}  // namespace server
