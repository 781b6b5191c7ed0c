// The footer in a page: four buttons, and the player's friends beside them.
#pragma once

#include "larch/hud/Footer.h"
#include "larch/hud/FooterLayout.h"
#include "larch/hud/Hints.h"

namespace larch {

class WebFooter : public Footer {
 public:
  explicit WebFooter(const FooterLayout& layout) : fLayout(layout) {}

  void ShowBuildNewIcon() override { SetHasNews(true); }
  void HideBuildNewIcon() override { SetHasNews(false); }

 protected:
  void Initialize() override;
  void ShowRest(bool isShown) override;
  Path PathOfActions() const override { return {71, 150, -20}; }

 private:
  struct Way;
  static const Way kWays[];
  void AddBackground();
  void AddButton(const Way& way);
  void SetHasNews(bool value);

  const FooterLayout fLayout;
  const Ref<Hints> fHints = Make<Hints>();
  Ref<ui::DisplayObject> fNew;  // on the build button
  bool fHasNews = false;
  Ref<UIControl> fFriends;
};

}  // namespace larch
