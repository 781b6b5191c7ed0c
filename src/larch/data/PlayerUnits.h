// Every pet that the player owns.
#pragma once

#include "anvil/AnvilTransaction.h"
#include "anvil/SyncedAnvilHash.h"
#include "base/IInitializable.h"
#include "larch/data/PlayerUnit.h"

namespace larch {

class PlayerUnits : public Object, public base::IInitializable {
 public:
  static constexpr int IN_STORAGE = 0;  // the home of pets that have none

  static const Ref<PlayerUnits>& Instance();  // null before the player's state is asked for
  void Construct() override;
  void Load(const Ref<anvil::AnvilTransaction>& transaction) { fPets->Load(transaction); }

  Ref<PlayerUnit> Get(int hashId) const { return fPets->Get(hashId); }
  std::vector<Ref<PlayerUnit>> All() const { return fPets->List(); }  // by ascending number

  // A new pet of this kind, in storage.
  Ref<anvil::AnvilCommand> Award(int unitId, const Ref<anvil::AnvilTransaction>& transaction);
  void Remove(int hashId);

 private:
  Ref<anvil::SyncedAnvilHash<PlayerUnit>> fPets;
};

}  // namespace larch
