// Carries out groups of commands, each exactly once.
//
// A client that hears nothing sends its group again, with the same sync id and the same commands. The results
// that it missed are kept for that.
#pragma once

#include "server/Commands.h"
#include "server/Journal.h"
#include "server/ObjectTable.h"
#include "server/Troubles.h"

namespace server {

class CommandRunner {
 public:
  CommandRunner(Database& db, ObjectTable& objects, Journal& journal, Troubles& troubles)
      : fDatabase(db), fObjects(objects), fJournal(journal), fTroubles(troubles) {}

  Bytes Run(int app, const CommandGroup& group);  // gives the answer

 private:
  class OpenObjects;
  std::optional<std::vector<Bytes>> FindResults(int app, const CommandGroup& group);
  std::vector<Bytes> RunAll(int app, const CommandGroup& group);
  Result RunOne(const Command& command, const ObjectId& id, OpenObjects& open, Bag& told);

  Database& fDatabase;
  ObjectTable& fObjects;
  Journal& fJournal;
  Troubles& fTroubles;
};

}  // namespace server
