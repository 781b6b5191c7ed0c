// Short messages that rise from a point and vanish: "+5" over a habitat. Those of one group that are on their
// way at the same time stand beside each other.
#pragma once

#include "ui/UIControl.h"

namespace ui {

struct RisingText {
  std::string Message;
  uint32_t Color = 0xFFFFFF;
  std::optional<Point> Location = {};  // on the stage; else the pointer's
  double Duration = 3, Distance = 30;  // seconds, and units upwards
  double FontSize = 18;
  Ref<DisplayObject> Gfx = nullptr;  // before the text
  std::string GroupId = "";
  Ref<DisplayObject> Owner = nullptr;  // the window of which it speaks, and with which it goes
  bool IsOnPaleGround = false;         // where white letters would be lost
};

class SCT : public Object {
 public:
  SCT(Ref<Container> layer, std::string font);
  void Show(const RisingText& text);
  void HideReply();  // the latest text that rose from the pointer

 private:
  void Raise(const RisingText& text);
  Point PlaceFor(const RisingText& text) const;

  const Ref<Container> fLayer;
  const std::string fFont;
};

}  // namespace ui
