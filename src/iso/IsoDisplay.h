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

  // Seen in a mirror, in the same place.
  bool IsMirrored() const { return fIsMirrored; }
  void SetIsMirrored(bool value);

  void setScaleX(double value) override;
  void setScaleY(double value) override;

 protected:
  void DoDispose() override;
  void DoOnRender() override;

 private:
  void Mirror();
  bool fIsMirrored = false;
};

}  // namespace iso
