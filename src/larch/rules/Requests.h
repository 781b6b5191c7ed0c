// The game's kinds of requests among players.
#pragma once

#include "larch/rules/AbstractRequestData.h"

namespace larch {

struct Building;

// Help with a building that waits for friends.
struct RequestUOData : RequestData<RequestUOData> {
  explicit RequestUOData(int hashId = 0) : UniverseObjectId(hashId) {}
  int32_t UniverseObjectId;  // in the world of the player who asks

  void Use(const Request& request) override;
  std::string GetRequestText(const Request& request) const override;
  std::string AcceptButtonCaption(const Request& request) const override;
  std::string GetIconUrl(const Request& request) const override;

  template <class IO>
  void Fields(IO& io) {
    io.Int(UniverseObjectId);
  }

 private:
  Ref<Building> BuildingOf(const Request& request) const;
};

// Help at a pet market, which lasts half a day.
struct RequestPetMarketData : RequestData<RequestPetMarketData> {
  explicit RequestPetMarketData(Date begin = {}) : BeginDate(begin) {}
  Date BeginDate;

  void Use(const Request& request) override;
  std::string GetRequestText(const Request& request) const override;
  std::string AcceptButtonCaption(const Request& request) const override;
  std::string GetIconUrl(const Request& request) const override;

  template <class IO>
  void Fields(IO& io) {
    io.Date(BeginDate);
  }
};

// A quest item, wanted or given.
struct RequestQuestItemData : RequestData<RequestQuestItemData> {
  explicit RequestQuestItemData(std::string id = "") : QuestItemId(std::move(id)) {}
  std::string QuestItemId;

  void Use(const Request& request) override;
  void Accept(const Ref<Request>& request) override;  // a gift is stored first
  std::string GetRequestText(const Request& request) const override;
  std::string AcceptButtonCaption(const Request& request) const override;
  std::string GetIconUrl(const Request& request) const override;
  std::string GetIconId(const Request& request) const override;

  template <class IO>
  void Fields(IO& io) {
    io.String(QuestItemId);
  }

 private:
  bool IsOfHabitat() const { return QuestItemId.starts_with("hqi"); }
};

// A fault in a player's data, told to the game's operator, who may open the game as that player.
struct RequestAdminMessageData : RequestData<RequestAdminMessageData> {
  explicit RequestAdminMessageData(std::string message = "", std::string snuid = "", int64_t userId = 0)
      : Message(std::move(message)), SourceSnuid(std::move(snuid)), SourceBeaconPlayerId(userId) {}
  std::string Message, SourceSnuid;
  int64_t SourceBeaconPlayerId;

  void Use(const Request& request) override;
  std::string GetRequestText(const Request& request) const override;
  std::string AcceptButtonCaption(const Request&) const override { return "Go!"; }

  template <class IO>
  void Fields(IO& io) {
    io.String(Message);
    io.String(SourceSnuid);
    io.Long(SourceBeaconPlayerId);
  }
};

}  // namespace larch
