#include "larch/theme/Textures.h"

#include "assets/DynamicSprite.h"
#include "larch/theme/LarchTheme.h"

namespace larch {

namespace {
struct Cut {
  std::map<std::string, Ref<ui::NineSliceTextures>> nine;
  std::map<std::pair<std::string, std::string>, Ref<ui::ThreeSliceTextures>> three;
};

template <class Slices>
const Slices& Find(const std::vector<std::span<const Slices>>& tables, std::string_view frame) {
  for (const std::span<const Slices>& table : tables)
    for (const Slices& slices : table)
      if (frame.substr(0, slices.frames.size()) == slices.frames) return slices;
  throw std::invalid_argument("Nobody has said how " + std::string(frame) + " stretches");
}
}  // namespace

const NineSlices& LarchTheme::NineSlicesOf(std::string_view frame) const { return Find(fNineSlices, frame); }
const ThreeSlices& LarchTheme::ThreeSlicesOf(std::string_view frame) const {
  return Find(fThreeSlices, frame);
}

Ref<ui::NineSliceTextures> CutNine(const std::string& frame) {
  Ref<ui::NineSliceTextures>& cut = Context::Of<Cut>().nine[frame];
  if (cut) return cut;
  const platform::Rect& grid = LarchTheme::Instance()->NineSlicesOf(frame).grid;
  const double scale = core::SystemCore::AssetsScaleRatio();
  return cut = Make<ui::NineSliceTextures>(
             assets::DynamicSprite::GetAtlasTexture("ui", frame),
             platform::Rect{grid.x * scale, grid.y * scale, grid.width * scale, grid.height * scale});
}

Ref<ui::ThreeSliceTextures> CutThree(const std::string& frame, const std::string& direction) {
  Ref<ui::ThreeSliceTextures>& cut = Context::Of<Cut>().three[{frame, direction}];
  if (cut) return cut;
  const ThreeSlices& slices = LarchTheme::Instance()->ThreeSlicesOf(frame);
  return cut = Make<ui::ThreeSliceTextures>(assets::DynamicSprite::GetAtlasTexture("ui", frame), slices.first,
                                            slices.second, direction);
}

}  // namespace larch
