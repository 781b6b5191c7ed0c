// All that a screen of the game is written with: the toolkit's words, see ui/Words.h, and the game's look.
// SpeedUpConfirmationsScreen is a short example.
#pragma once

#include "assets/DynamicSprite.h"
#include "base/text/Strings.h"
#include "larch/theme/LarchTheme.h"
#include "larch/theme/PanelMultiSkin.h"
#include "ui/Words.h"

namespace larch {

using assets::DynamicSprite, base::Strings, core::SystemCore;
using ui::EachFrame, ui::EachSecond, ui::Fill, ui::Label, ui::List, ui::Look, ui::Place, ui::PopUpManager,
    ui::Screen, ui::Show, ui::Sprite, ui::Text, ui::TileList, ui::TileOf;

}  // namespace larch
