// The look of the toolkit's scenes: flat colours, rounded corners, one font. Its pictures are drawn when it
// starts, so that it needs no files.
#pragma once

#include "platform/display/Image.h"
#include "ui/AddedWatcher.h"
#include "ui/image/NineSliceImage.h"
#include "ui/popup/Callout.h"
#include "ui/text/BitmapTextFormat.h"

class PlainTheme : public ui::AddedWatcher {
 public:
  using AddedWatcher::AddedWatcher;
  static void Start();  // over the whole stage, before the first control is added

  void Construct() override;

  // White text in the theme's font.
  static util::Ref<ui::BitmapTextFormat> Text(double size = 16, uint32_t colour = 0xFFFFFF,
                                              const std::string& align = "left");
  // A rounded rectangle that can be stretched, with an edge in a darker colour.
  static util::Ref<ui::NineSliceTextures> Panel(uint32_t rgb, int radius = 6);
  // Small white pictures, to be tinted.
  enum class Sign { EGG, CHECK, CROSS };
  static util::Ref<platform::Image> Picture(Sign sign, uint32_t rgb = 0xFFFFFF);
  static util::Ref<platform::Image> Arrow(ui::Callout::Side side, uint32_t rgb);

 private:
  void StyleTexts();
  void StyleButtons();
  void StyleBars();
  void StylePopups();
  void StyleLists();
};
