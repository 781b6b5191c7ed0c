// One run of the pet edition on one device or in a page, without a screen, against a real server with the
// real tables. Destroying it is like a power cut.
#pragma once

#include "hm/HMGameSettings.h"
#include "larch/data/CResource.h"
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
  explicit GamePlayer(const GameServer& at, int64_t player = 1001)
      : StorePlayer({.url = at.server->Url("/anvil"),
                     .player = player,
                     .server = at.server,
                     .first = hm::HMGameSettings()->PlayerInitData(),
                     .firstValues = GameContent::Of().newPlayer}) {
    Wait(200);
    Do([] {
      larch::SetSettings(hm::HMGameSettings());
      larch::Database::Read(GameContent::Of().database);
      const util::Ref<anvil::AnvilTransaction> start = anvil::AnvilTransaction::New();
      start->Load(util::Make<larch::PlayerResources>());
      start->Load(util::Make<larch::PlayerUnits>());
      start->Load(util::Make<larch::PlayerWorld>());
      start->Load(util::Make<larch::PlayerSlots>());
      start->Exec();
    });
    Wait(200);
  }
};
