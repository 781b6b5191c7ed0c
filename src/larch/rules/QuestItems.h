// Small things that the player gathers for a pet that cannot be bought otherwise: by the time-limited offers,
// in some habitats, and as gifts of friends. Each has a name of its own, such as "00121": item 1 of offer 12.
#pragma once

#include "anvil/AbstractStorage.h"
#include "larch/data/Counts.h"
#include "larch/data/EAnvilObjects.h"

namespace larch {

class QuestItems : public anvil::AbstractStorage {
 public:
  static const Ref<QuestItems>& Instance();  // null before the player's state is asked for
  void Construct() override;

  int GetQuestItemCount(const std::string& id) const { return fCounts.Get(id); }
  void AddQuestItem(const std::string& id, int amount, const anvil::Change& change = {}) {
    fCounts.Add(id, amount, change);
  }

  static std::string GetQuestItemUrl(const std::string& id);
  // The picture of an offer's item is a frame of the offer's atlas.
  static std::string GetQuestItemAtlasUrl(const std::string& id);
  static std::string GetQuestItemAtlasId(const std::string& id);

 private:
  Counts<std::string> fCounts{
      AddStorage(anvil::AnvilHash<std::string, int32_t>::GetInstance(EAnvilHash::QUEST_ITEMS))};
};

}  // namespace larch
