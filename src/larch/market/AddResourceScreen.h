// The shop for coins, gems and food, where crystals are exchanged, too. When something is lacking for a
// purchase, only packs of that are shown.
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
