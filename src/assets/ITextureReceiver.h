// Something that shows a picture which may come late.
#pragma once

#include <optional>

#include "assets/BitmapAtlas.h"

namespace assets {

// Some frames of an atlas, by name. They stay as long as they are referred to.
struct Frames {
  Ref<BitmapAtlas> atlas;
  std::span<const AtlasFrame> list;

  size_t count() const { return list.size(); }
  const Ref<Texture>& texture(size_t frame) const { return atlas->GetTexture(list[frame]); }
};

class ITextureReceiver {
 public:
  virtual ~ITextureReceiver() = default;

  // What it wants of an atlas: the frame with this name, or, when it is animated, all whose names begin so.
  // Without an id it gets none.
  virtual const std::optional<std::string>& AtlasId() const = 0;
  virtual bool Animated() const = 0;

  // Both come once for each picture.
  virtual void SetFrames(const Frames& frames) = 0;
  virtual void DoOnLoaded() = 0;
};

}  // namespace assets
