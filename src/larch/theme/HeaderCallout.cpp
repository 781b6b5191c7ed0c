#include "larch/theme/HeaderCallout.h"

#include "larch/theme/Heading.h"
#include "larch/theme/LarchTheme.h"
#include "ui/Words.h"

namespace larch {

void HeaderCallout::Initialize() {
  fHeaderLabel = Add(ui::Text(LarchTheme::Fonts().LabelMediumBlueFontHLeftTF, Heading(fHeader)), {6, 15});
  fInfoLabel = Add(ui::Text(LarchTheme::Fonts().LabelSmallBlackFontMLeftTF, fInfo), {6, 40});
}

void HeaderCallout::Draw() {
  fHeaderLabel->Validate();
  fInfoLabel->Validate();
  const double info = fInfo.empty() ? 0 : fInfoLabel->height() + Scaled(4);
  SetSizeInternal(std::max(fHeaderLabel->width(), fInfoLabel->width()) + Scaled(16),
                  fHeaderLabel->height() + info + Scaled(28), false);
}

}  // namespace larch
