// Who shows a picture that may come late. It hears DoOnLoaded() once for each picture, after the texture.
#pragma once

#include <optional>

#include "platform/display/Texture.h"

namespace assets {

using namespace util;
using platform::Texture;

class ITextureReceiver {
 public:
  virtual ~ITextureReceiver() = default;

  // What it wants of an atlas: one frame, or all whose names begin with the id. Without an id it gets
  // nothing.
  virtual const std::optional<std::string>& AtlasId() const = 0;
  virtual bool Animated() const = 0;
  virtual const std::string& FrameId() const = 0;  // the frame to show now

  virtual void SetFrames(std::vector<std::string> names) = 0;  // of an animated one, before its texture
  virtual void SetTexture(const Ref<Texture>& texture) = 0;
  virtual void DoOnLoaded() = 0;
};

}  // namespace assets
