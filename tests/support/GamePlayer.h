// One run of the pet edition on one device or in a page, without a screen, against a real server with the
// real tables. Destroying it is like a power cut.
#pragma once

#include "hm/HMGameSettings.h"
#include "larch/data/CResource.h"
#include "larch/data/DataManager.h"
#include "larch/data/PlayerResources.h"
#include "larch/data/PlayerSlots.h"
#include "larch/data/PlayerUnits.h"
#include "larch/data/PlayerWorld.h"
#include "tests/support/GameContent.h"
#include "tests/support/LocalServer.h"
#include "tests/support/StorePlayer.h"

struct GameServer {
  std::string folder = StorePlayer::FreshFolder();
  util::Ref<LocalServer> server =
      util::Make<LocalServer>(server::Options{.content = GameContent::WriteTo(folder + "/content")});
};

class GamePlayer : public StorePlayer {
 public:
  // `change` may change the game's database, once it has been read.
  explicit GamePlayer(
      const GameServer& at, int64_t player = 1001, const std::string& storage = "",
      std::function<void()> change = [] {})
      : StorePlayer({.url = at.server->Url("/anvil"),
                     .player = player,
                     .storage = storage,
                     .server = at.server,
                     .firstValues = GameContent::Of().newPlayer,
                     .begin = [change](const anvil::Core::Options& store) {
                       larch::SetSettings(hm::HMGameSettings());
                       util::Make<larch::DataManager>(store, GameContent::Of().database);
                       change();
                     }}) {
    Wait(400);
  }
};
