#include "hm/HMHeader.h"

#include "larch/theme/Icons.h"

namespace hm {

constexpr larch::HeaderLayout kHeaderLayout{.LevelIcon = larch::Icons::ICON_XP_40x40,
                                            .PlusIcon = larch::Icons::ICON_PLUS_18x18,
                                            .Level = {18, 3},
                                            .LevelBar = {40, 14, 112, 18},
                                            .LevelNumber = {18, 14, 40},
                                            .Coins = {165, 272, -7},
                                            .Gems = {312, 413},
                                            .Crystals = {459, 564},
                                            .Food = {608, 709, -5},
                                            .Icon = {NAN, 3},
                                            .Number = {NAN, 14, 65},
                                            .Button = {NAN, 9, 28, 28},
                                            .Background = {NAN, 8, 110, 31}};

util::Ref<larch::Header> HMHeader() { return util::Make<larch::Header>(kHeaderLayout); }

}  // namespace hm
