#include "ui/text/BitmapTextRenderer.h"

#include "platform/display/Image.h"
#include "platform/display/Painter.h"

namespace ui {

using platform::TextureSmoothing;

void BitmapTextRenderer::Construct() {
  ITextRenderer::Construct();
  SetIsQuickHitAreaEnabled(true);
}

const Ref<BitmapTextFormat>& BitmapTextRenderer::Format() const {
  return !IsEnabled() && fDisabledTF ? fDisabledTF : fTF;
}

TextBlock::Style BitmapTextRenderer::Style() const {
  return {Format()->FontOf(FittingSize()), Format()->LetterSpacing};
}

double BitmapTextRenderer::FittingSize() const {
  const BitmapTextFormat& format = *Format();
  double size = fExplicitSize ? *fExplicitSize : format.Size;
  if (!fIsFitting) return size;
  for (const double least = LeastFontSize(); size > least; --size) {
    const TextBlock block(fText, {format.FontOf(size), format.LetterSpacing},
                          fWordWrap ? Limit() : TextBlock::kEndless);
    if (!(block.width() > ExplicitWidth() || block.height() > ExplicitHeight())) break;  // NaN: any
  }
  return size;
}

double BitmapTextRenderer::Limit() const {
  return std::isnan(ExplicitWidth()) ? MaxWidth() : ExplicitWidth();
}

double BitmapTextRenderer::Baseline() const { return Format() ? Style().font->Baseline() : 0; }

Point BitmapTextRenderer::MeasureText() const {
  if (!Format()) return {};
  const TextBlock block(fText, Style(), fWordWrap ? Limit() : TextBlock::kEndless);
  return {block.width(), block.height()};
}

std::optional<std::string> BitmapTextRenderer::Truncated() const {
  const TextBlock::Style style = Style();
  if (std::isinf(MaxWidth()) || fWordWrap || fText.find_first_of("\r\n") != fText.npos ||
      TextBlock(fText, style).width() <= MaxWidth())
    return std::nullopt;
  const double room = MaxWidth() - TextBlock(fTruncationText, style).width();
  double end = 0;
  size_t kept = 0;
  for (size_t next = 0; next < fText.size(); kept = next) {
    const BitmapGlyph* glyph = style.font->Glyph(NextCodePoint(fText, next));
    if (glyph) end += glyph->xAdvance + style.letterSpacing;
    if (end > room) break;
  }
  return fText.substr(0, kept) + fTruncationText;
}

std::string BitmapTextRenderer::Smoothing() const {
  return fIsSmooth ? TextureSmoothing::BILINEAR : TextureSmoothing::NONE;
}
void BitmapTextRenderer::SetSmoothing(const std::string& name) {
  Change(fIsSmooth, TextureSmoothing::IsSmooth(name));
}

void BitmapTextRenderer::Draw() {
  fQuads.clear();
  Changed();
  const Ref<BitmapTextFormat>& format = Format();
  if (!format) {
    SetSizeInternal(0, 0, false);
    return;
  }
  const TextBlock::Style style = Style();
  const double limit = Limit();
  const std::optional<std::string> truncated = Truncated();
  TextBlock block(truncated ? *truncated : fText, style, fWordWrap ? limit : TextBlock::kEndless);
  const double part = format->Align == "center" ? 0.5 : format->Align == "right" ? 1 : 0;
  if (part > 0) block.Align(part, std::isinf(limit) ? block.width() : limit);
  SetSizeInternal(block.width(), block.height(), false);

  fColour = fExplicitColor.value_or(format->Color);
  const auto place = [&](double at) { return float(fSnapToPixels ? style.font->OnPixel(at) : at); };
  for (const auto& [glyph, x, y] : block.glyphs()) {
    if (!glyph->texture) continue;
    platform::TexturePiece piece = glyph->texture->piece();
    piece.left = place(x + glyph->place.x);
    piece.top = place(y + glyph->place.y);
    piece.right = piece.left + float(glyph->place.width);
    piece.bottom = piece.top + float(glyph->place.height);
    fQuads.push_back({glyph->texture, piece});
  }
}

void BitmapTextRenderer::render(platform::Painter& painter) {
  ITextRenderer::render(painter);
  if (fSnapToPixels) painter.snapToPixels();
  for (const Quad& quad : fQuads) painter.quad(*quad.texture, quad.piece, {fColour, 1, fIsSmooth});
}

const Properties& BitmapTextRenderer::Table() const {
  using R = BitmapTextRenderer;
  static const Properties t = Extend(
      ITextRenderer::Table(),
      {Prop("Text", &R::Text, &R::SetText), Prop("TF", &R::TF, &R::SetTF),
       Prop("DisabledTextFormat", &R::DisabledTextFormat, &R::SetDisabledTextFormat),
       Prop("ExplicitColor", &R::ExplicitColor, &R::SetExplicitColor),
       Prop("ExplicitSize", &R::ExplicitSize, &R::SetExplicitSize),
       Prop("WordWrap", &R::WordWrap, &R::SetWordWrap), Prop("IsFitting", &R::IsFitting, &R::SetIsFitting),
       Prop("TruncationText", &R::TruncationText, &R::SetTruncationText),
       Prop("Smoothing", &R::Smoothing, &R::SetSmoothing),
       Prop("SnapToPixels", &R::SnapToPixels, &R::SetSnapToPixels)});
  return t;
}

}  // namespace ui
