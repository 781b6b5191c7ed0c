// The shop for coins, gems and food, where crystals are exchanged, too. Who lacks something for a purchase
// sees its packs alone.
#pragma once

#include "larch/theme/ScreenWords.h"
#include "ui/button/TabBar.h"

namespace larch {

class AddResourceScreen : public Screen {
 public:
  explicit AddResourceScreen(int resourceId, bool describesMissing = false)
      : fResourceId(resourceId), fIsMissing(describesMissing) {}

 protected:
  void Initialize() override;

 private:
  void AddTabs();
  void AddReason();
  void AddExchange();
  void ShowPacks();

  int fResourceId;
  const bool fIsMissing;
  Ref<List> fPacks;
  Ref<Label> fNotice;  // why there are none
  Ref<Sprite> fExchange;
};

}  // namespace larch
