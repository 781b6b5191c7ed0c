#include "ui/text/BitmapTextFormat.h"

#include <tuple>

#include "core/SystemCore.h"

namespace ui {

using platform::Shadow;

namespace {
struct Known {
  std::map<std::tuple<std::string, int, bool, bool, std::optional<uint32_t>, int>, Ref<BitmapFont>> fonts;
  std::map<int, Shadow> shadows;
};
}  // namespace

Ref<BitmapFont> BitmapTextFormat::FontOf(double size) const {
  Known& known = Context::Of<Known>();
  const int whole = ToInt32(size);
  Ref<BitmapFont>& font = known.fonts[{fFontName, whole, fIsBold, fIsItalic, fOutlineColour, fShadowId}];
  if (font) return font;
  std::vector<Shadow> shadows;
  if (fOutlineColour) shadows.push_back(Shadow::Outline(*fOutlineColour));
  if (const auto found = known.shadows.find(fShadowId); found != known.shadows.end())
    shadows.push_back(found->second);
  // As wide as the texts are large: the units of finer screens are smaller.
  for (Shadow& shadow : shadows)
    for (double* length : {&shadow.distance, &shadow.blurX, &shadow.blurY})
      *length *= std::max(1.0, core::SystemCore::AssetsScaleRatio());
  return font = Make<BitmapFont>(fFontName, whole, fIsBold, fIsItalic, std::move(shadows));
}

void BitmapTextFormat::RegisterFontShadow(int id, const Shadow& shadow) {
  if (id != 0) Context::Of<Known>().shadows[id] = shadow;
}

}  // namespace ui
