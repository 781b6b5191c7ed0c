#include "hm/HMFooter.h"

#include "hm/HMTheme.h"
#include "larch/hud/MobileFooter.h"
#include "larch/hud/WebFooter.h"

namespace hm {

// Two round buttons above each other, and two square ones beside the lower one.
constexpr larch::FooterLayout kFooterLayout{
    .Left = {0, 0},
    .Middle = {118, 62, 602},
    .Right = {720, 62},
    .Build = {.button = {5, 7, 56, 55}, .back = {6, 8}},
    .Pets = {.button = {5, 67, 56, 55}, .back = {6, 68}},
    .Storage = {.button = {74, 65, 54, 50}, .back = {73, 64, 56, 53}, .caption = {66, 116, 70}},
    .Collection = {.button = {141, 65, 56, 50}, .back = {140, 64, 58, 53}, .caption = {134, 116, 70}},
    .RoundBack = HMTheme::BUTTON_CIRCLED_54x54_SKIN,
    .Friends = 208};

util::Ref<larch::Footer> HMFooter() {
  if (core::SystemCore::IsMobile()) return util::Make<larch::MobileFooter>();
  return util::Make<larch::WebFooter>(kFooterLayout);
}

}  // namespace hm
