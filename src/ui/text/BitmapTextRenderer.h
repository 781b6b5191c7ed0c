// A text. Without a width of its own it is as wide as its widest line.
//
// Lines end at line feeds, and with WordWrap before the word that would pass the explicit width or MaxWidth.
// A single line that is wider than MaxWidth is cut and ends in TruncationText. One that is told to fit is
// written smaller until it keeps within its own width and height.
#pragma once

#include "ui/text/BitmapTextFormat.h"
#include "ui/text/ITextRenderer.h"
#include "ui/text/TextBlock.h"

namespace ui {

class BitmapTextRenderer : public ITextRenderer {
 public:
  const std::string& Text() const override { return fText; }
  void SetText(const std::string& text) override { Change(fText, text, "data"); }
  double Baseline() const override;
  Point MeasureText() const override;

  const Ref<BitmapTextFormat>& TF() const { return fTF; }  // none: nothing is drawn
  void SetTF(const Ref<BitmapTextFormat>& format) { Change(fTF, format, "styles"); }
  const Ref<BitmapTextFormat>& DisabledTextFormat() const { return fDisabledTF; }
  void SetDisabledTextFormat(const Ref<BitmapTextFormat>& format) { Change(fDisabledTF, format, "styles"); }
  std::optional<uint32_t> ExplicitColor() const { return fExplicitColor; }  // instead of the format's
  void SetExplicitColor(std::optional<uint32_t> rgb) { Change(fExplicitColor, rgb, "styles"); }
  std::optional<int> ExplicitSize() const { return fExplicitSize; }  // instead of the format's
  void SetExplicitSize(std::optional<int> size) { Change(fExplicitSize, size, "styles"); }

  bool WordWrap() const { return fWordWrap; }
  void SetWordWrap(bool value) { Change(fWordWrap, value, "styles"); }
  bool IsFitting() const { return fIsFitting; }
  void SetIsFitting(bool value) { Change(fIsFitting, value, "styles"); }
  const std::string& TruncationText() const { return fTruncationText; }
  void SetTruncationText(const std::string& text) { Change(fTruncationText, text, "data"); }

  std::string Smoothing() const;
  void SetSmoothing(const std::string& name);  // "bilinear" or "none"
  bool SnapToPixels() const { return fSnapToPixels; }
  void SetSnapToPixels(bool value) { Change(fSnapToPixels, value, "styles"); }

  void Construct() override;
  void render(platform::Painter& painter) override;
  const Properties& Table() const override;

 protected:
  void Draw() override;

 private:
  const Ref<BitmapTextFormat>& Format() const;
  TextBlock::Style Style() const;
  double FittingSize() const;
  double Limit() const;                          // of a line
  std::optional<std::string> Truncated() const;  // none when the text fits

  std::string fText, fTruncationText = "...";
  Ref<BitmapTextFormat> fTF, fDisabledTF;
  std::optional<uint32_t> fExplicitColor;
  std::optional<int> fExplicitSize;
  bool fWordWrap = false, fIsFitting = false, fSnapToPixels = true, fIsSmooth = true;

  struct Quad {
    Ref<platform::Texture> texture;
    platform::TexturePiece piece;
  };
  std::vector<Quad> fQuads;
  uint32_t fColour = 0;
};

}  // namespace ui
