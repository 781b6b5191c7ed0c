// The bar at the top: the player's level and what they have, each with a way to get more. A pointer over
// something shows what it is. Below the bar hang buttons that come and go: see BuildingNotices, HeaderOffers.
//
// It is one bar for all editions, laid out by each: Make<Header>(kLayout).
#pragma once

#include "larch/hud/HeaderLayout.h"
#include "larch/hud/HeaderOffers.h"
#include "larch/hud/Hints.h"
#include "ui/ProgressBar.h"
#include "ui/Words.h"

namespace larch {

class Header : public ui::UIControl {
 public:
  static constexpr int SCREEN_WIDTH = 760, SCREEN_HEIGHT = 62;

  explicit Header(const HeaderLayout& layout) : fLayout(layout) {}
  static Ref<Header> Instance();  // null before it is shown

  // A pane below the bar, such as the one that tells how far a collection is; null takes it away.
  void ShowPane(const Ref<UIControl>& pane);
  const Ref<HeaderOffers>& Offers() const { return fOffers; }

  void Construct() override;

 protected:
  void Initialize() override;
  void Draw() override;

 private:
  struct Kind;
  static const Kind kKinds[];
  void AddLevel();
  void AddCounter(const Kind& kind);
  void AddShopButton(const Kind& kind, const ui::At& place);

  const HeaderLayout fLayout;
  Ref<Hints> fHints = Make<Hints>();
  Ref<ui::ProgressBar> fLevelBar;
  Ref<ui::Label> fLevel;
  std::vector<Ref<ui::Label>> fNumbers;  // one for each kind
  const Ref<HeaderOffers> fOffers = Make<HeaderOffers>();
  Ref<UIControl> fPane;
};

}  // namespace larch
