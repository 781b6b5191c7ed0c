// The column of offers at the right edge: see HudItem.
#pragma once

#include "larch/hud/HudItem.h"
#include "ui/Words.h"

namespace larch {

class HudList : public ui::UIControl {
 public:
  void AddItem(const Ref<HudItem>& item);
  void RemoveItem(const std::string& iconUrl);

  void Construct() override;

 protected:
  void Initialize() override;

 private:
  void Refresh();

  std::vector<Ref<HudItem>> fItems;
  Ref<ui::List> fList;
};

}  // namespace larch
