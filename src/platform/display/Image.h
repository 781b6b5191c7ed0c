// A texture in the tree. A new texture keeps the present stretch (scaleX, scaleY) and brings its own size.
#pragma once

#include "platform/display/Quad.h"
#include "platform/display/Texture.h"

namespace platform {

struct TextureSmoothing {
  static constexpr Literal NONE = "none", BILINEAR = "bilinear";
  static bool IsSmooth(std::string_view name);  // throws for any other text
};

class Image : public Quad {
 public:
  explicit Image(const Ref<Texture>& texture);

  const Ref<Texture>& texture() const { return fTexture; }
  virtual void setTexture(const Ref<Texture>& texture);
  virtual void readjustSize();  // back to the texture's own size

  std::string smoothing() const { return fIsSmooth ? TextureSmoothing::BILINEAR : TextureSmoothing::NONE; }
  void setSmoothing(const std::string& name);

  void render(Painter& painter) override;
  const Properties& Table() const override;

 private:
  friend class QuadBatch;
  Ref<Texture> fTexture;
  TexturePiece fPiece;
  bool fIsSmooth = true;
};

}  // namespace platform
