// A pet that lives in a special habitat isn't simply bought. The player pays coins or food, pays gems, and
// gets things that friends have found, in any order; gems also skip what is still missing. With everything
// complete the player claims the pet, which uses it up.
//
//   if (pet->SkipCost().Amount == 0) pet->Claim();
#pragma once

#include "larch/records/ResourceCollection.h"
#include "larch/records/Unit.h"

namespace larch {

struct SpecialPet : Object {
  SpecialPet(Ref<Unit> unit, int buildingId) : UnitRef(std::move(unit)), BuildingId(buildingId) {}
  const Ref<Unit> UnitRef;
  const int BuildingId;  // of its habitat

  bool IsOwned() const;
  bool NeedsFriends() const { return Required(CResource::QUEST_ITEM) > 0; }  // all but a habitat's last one

  // Of COINS, FOOD, CASH, and of friends' things: QUEST_ITEM.
  int Required(int resourceId) const;
  int Collected(int resourceId) const;
  bool IsComplete(int resourceId) const { return Collected(resourceId) >= Required(resourceId); }
  CResourceItem SkipCost() const;  // in gems, for all that is missing

  // Each once: while one is under way, none of the others begins.
  using Done = std::function<void(bool success)>;
  void Pay(int resourceId, Done done = nullptr) const;
  void Skip(Done done = nullptr) const;
  void Claim(Done done = nullptr) const;  // into its habitat, or into storage
  bool IsBusy() const;
  void AskFriends() const;

  std::string PictureUrl() const { return Url("{0:0000}-tile-blank"); }
  std::string NameUrl() const;
  std::string ThingUrl() const { return Url("hqi_iso_{0:0000}"); }  // that friends send

 private:
  std::string CounterId(int resourceId) const;
  Deed Counting(int resourceId, int amount) const;
  void Strike(const ResourceItems& amounts, const Deeds& deeds, Done done) const;
  std::string Url(const std::string& picture) const;
};

}  // namespace larch
