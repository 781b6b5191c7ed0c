// What the content tool makes for the pet edition, made once for all tests of a program.
#pragma once

#include "content/tool/Documents.h"
#include "content/tool/SharedPlaces.h"
#include "platform/data/Files.h"

struct GameContent {
  util::Bytes database, newPlayer, places;

  static const GameContent& Of() {
    static const GameContent made = [] {
      std::vector<std::string> faults;
      const content::Tables tables("content/tables", "content/editions/hm");
      const content::Database database(tables, faults);
      GameContent result{database.Write(), content::NewPlayer(tables, database, "hm", faults),
                         content::SharedPlaces(tables, faults)->GetBytes()};
      if (!faults.empty()) throw std::runtime_error(faults.front());
      return result;
    }();
    return made;
  }

  // As the server reads it; gives the folder.
  static std::string WriteTo(const std::string& folder) {
    platform::Folder(folder).write("hm/newplayer.bin", Of().newPlayer);
    return folder;
  }
};
