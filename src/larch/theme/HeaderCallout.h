// What a blue callout says: a heading over a text, or alone, in the player's language.
//
//   Callout::Show(Make<HeaderCallout>(Lang("coins-lb"), Lang("coins-info")), counter, …);
#pragma once

#include "ui/text/Label.h"

namespace larch {

using namespace util;

class HeaderCallout : public ui::UIControl {
 public:
  HeaderCallout(std::string header, std::string info) : fHeader(std::move(header)), fInfo(std::move(info)) {}

 protected:
  void Initialize() override;
  void Draw() override;

 private:
  const std::string fHeader, fInfo;
  Ref<ui::Label> fHeaderLabel, fInfoLabel;
};

}  // namespace larch
