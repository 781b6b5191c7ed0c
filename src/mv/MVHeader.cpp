#include "mv/MVHeader.h"

#include "larch/theme/Icons.h"

namespace mv {

constexpr larch::HeaderLayout kHeaderLayout{.LevelIcon = larch::Icons::ICON_XP_48x48,
                                            .PlusIcon = larch::Icons::ICON_PLUS_24x24,
                                            .Level = {8, -1},
                                            .LevelBar = {34, 7, 120, 32},
                                            .LevelNumber = {12, 14, 40},
                                            .Coins = {168, 280},
                                            .Gems = {321, 421},
                                            .Crystals = {456, 562},
                                            .Food = {601, 709},
                                            .Icon = {NAN, 3},
                                            .Number = {NAN, 14, 65},
                                            .Button = {NAN, 7, 35, 32},
                                            .Background = {NAN, 7}};

util::Ref<larch::Header> MVHeader() { return util::Make<larch::Header>(kHeaderLayout); }

}  // namespace mv
