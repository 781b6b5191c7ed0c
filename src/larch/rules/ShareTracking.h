// What the service keeps with a post on a player's wall: who posted it, what it tells of, and the bonus for
// players who follow it into the game.
//
//   const Ref<BuildingTrackingData> share = Make<BuildingTrackingData>();
//   share->Subject = building.Name();
#pragma once

#include "base/record/Record.h"

namespace larch {

using namespace util;

struct EShareTrackingType {
  static constexpr int NONE = 0, UNIT = 1, BUILDING = 2, LOST_ITEM_FOUND = 3, TOURNAMENT = 5, LEAGUE = 6;
  static std::string GetGroupNameByTypeId(int type);  // "lost-item-found"; "" for no type
};

template <class Self, int TYPE>
struct ShareTrackingData : base::Record<Self> {
  using base::Record<Self>::Record;
  static constexpr int VERSION = 1, BONUS = 2000;

  std::string InitiatorNetworkId;
  int32_t ShareTypeId = TYPE;

  template <class IO>
  void Fields(IO& io) {
    int32_t version = VERSION;
    io.Byte(version);
    io.String(InitiatorNetworkId);
    io.Short(ShareTypeId);
    if (version == VERSION) static_cast<Self*>(this)->OwnFields(io);
  }
};

// Of any kind, without what is its own.
struct AnyTrackingData : ShareTrackingData<AnyTrackingData, EShareTrackingType::NONE> {
  using ShareTrackingData::ShareTrackingData;
  void OwnFields(auto&) {}
};
int GetShareType(const Bytes& payload);  // 0 when it can't be read

struct OwnedPetTrackingData : ShareTrackingData<OwnedPetTrackingData, EShareTrackingType::UNIT> {
  using ShareTrackingData::ShareTrackingData;
  std::string Subject;  // a name
  void OwnFields(auto& io) { io.String(Subject); }
};

struct LevelUpTrackingData : ShareTrackingData<LevelUpTrackingData, EShareTrackingType::UNIT> {
  using ShareTrackingData::ShareTrackingData;
  int32_t PlayerLevel = 0, ReceiverCoins = BONUS;
  void OwnFields(auto& io) {
    io.Int(PlayerLevel);
    io.Int(ReceiverCoins);
  }
};

template <int TYPE>
struct NamedTrackingData : ShareTrackingData<NamedTrackingData<TYPE>, TYPE> {
  using Base = ShareTrackingData<NamedTrackingData<TYPE>, TYPE>;
  using Base::Base;
  std::string Subject;
  int32_t ReceiverCoins = Base::BONUS;
  void OwnFields(auto& io) {
    io.String(Subject);
    io.Int(ReceiverCoins);
  }
};
using BuildingTrackingData = NamedTrackingData<EShareTrackingType::BUILDING>;
using LostItemFoundTrackingData = NamedTrackingData<EShareTrackingType::LOST_ITEM_FOUND>;
using TournamentTrackingData = NamedTrackingData<EShareTrackingType::TOURNAMENT>;
using LeagueWinData = NamedTrackingData<EShareTrackingType::LEAGUE>;

}  // namespace larch
