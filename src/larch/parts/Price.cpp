#include "larch/parts/Price.h"

#include "larch/theme/ScreenWords.h"

namespace larch {

void ShowPrice(ui::Button& button, const std::string& caption, const std::optional<CResourceItem>& price,
               int iconSize) {
  constexpr int kShortFrom = 10000;
  button.SetIconPosition(ui::Button::ICON_POSITION_RIGHT);
  button.SetGap(SystemCore::Scaled(2));
  button.SetIcon(Look::DEFAULT,
                 price ? DynamicSprite::Get("ui", price->ResourceRef()->GetIconUrl(iconSize)) : nullptr);
  std::string amount = price ? Strings::ToCoolFormat(std::abs(price->Amount), 1, kShortFrom) : "";
  if (const size_t zero = amount.find(".0"); zero != amount.npos) amount.erase(zero, 2);  // "15k"
  button.SetCaption(caption + (caption.empty() || !price ? "" : " ") + amount);
}

}  // namespace larch
