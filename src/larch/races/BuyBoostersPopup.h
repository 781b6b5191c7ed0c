// Ten or fifty of a booster, or fifty of each kind in its size, for gems.
#pragma once

#include "larch/racerules/Booster.h"
#include "larch/theme/ScreenWords.h"

namespace larch {

class BuyBoostersPopup : public Screen {
 public:
  explicit BuyBoostersPopup(Ref<Booster> booster) : fBooster(std::move(booster)) {}
  static void Show(const Ref<Booster>& booster);

 protected:
  void Initialize() override;
  void Draw() override;

 private:
  struct Offer {
    std::string name, graphicId, count, note;
    CResourceItem cost;
    std::function<void(const std::function<void(bool)>& done)> buy;
  };
  void AddOffer(const Offer& offer);

  Ref<Booster> fBooster;
  std::vector<Ref<Button>> fButtons;
};

}  // namespace larch
