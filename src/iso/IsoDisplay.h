// An entity of the world with a picture, which may arrive late and move.
#pragma once

#include "assets/DynamicClip.h"
#include "iso/IIsoDisplay.h"

namespace iso {

class IsoDisplay : public assets::DynamicClip, public IIsoDisplay {
 public:
  // Only what is drawn is hit, not the rectangle of the picture.
  static assets::PictureOptions WorldPicture();
  explicit IsoDisplay(const std::string& url, const Id& id = {},
                      const assets::PictureOptions& options = WorldPicture())
      : DynamicClip(url, id, false, options) {}

  DisplayObject& View() override { return *this; }
  std::string name() const override;  // that of its picture, such as "hut.pak_roof", until it is given one

  // Seen in a mirror, in the same place.
  bool IsMirrored() const { return fIsMirrored; }
  void SetIsMirrored(bool value);

  // Limits what is drawn of it, on the stage.
  const std::optional<Rect>& ClipRect() const { return fClipRect; }
  void SetClipRect(const std::optional<Rect>& onStage);

  void render(platform::Painter& painter) override;
  void setScaleX(double value) override;
  void setScaleY(double value) override;

 protected:
  void DoDispose() override;
  void DoOnRender() override;

 private:
  void Mirror();
  std::optional<Rect> fClipRect;
  bool fIsMirrored = false;
};

}  // namespace iso
