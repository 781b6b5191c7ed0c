// An offer in the column at the right edge of the game: see IScreens::ShowTimedOffer().
#pragma once

#include "util/util.h"

namespace larch {

using namespace util;

struct HudItem : Object {
  using Text = std::function<std::string()>;
  explicit HudItem(std::string iconUrl, Text text = nullptr, std::function<void()> callback = nullptr)
      : IconUrl(std::move(iconUrl)), TextProvider(std::move(text)), Callback(std::move(callback)) {}

  const std::string IconUrl;
  const Text TextProvider;  // null for no caption
  const std::function<void()> Callback;
};

}  // namespace larch
