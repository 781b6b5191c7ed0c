// What the player sees until the game has started: a picture over the whole window, a bar that fills, and a
// line of news above it. When there is something to choose, up to two buttons stand in the middle.
//
//   screen->SetInfoText("Download Failed. Check your internet connection");
//   screen->Offer({{"retry", [this] { Download(); }}});
#pragma once

#include "platform/display/Image.h"
#include "platform/native/TextField.h"

namespace shell {

using namespace util;
using platform::Rect;

class StartScreen : public platform::Container {
 public:
  // The pictures are files of the program whose names begin so: "hm/start-m-". In a page the picture behind
  // the bar keeps its size; a device's fills the screen.
  StartScreen(std::string pictures, bool isInPage) : fPictures(std::move(pictures)), fIsInPage(isInPage) {}
  void Construct() override;

  void LoadBackground(const std::string& url);  // in a page, whose program brings none
  void SetProgress(double part);                // 0 to 1; never goes back
  void SetInfoText(const std::string& text);    // in English, said in the player's language

  // A press calls back and takes the buttons away. Another offer replaces the former one.
  struct Choice {
    std::string picture;  // also the button's helper id, behind "start-"
    std::function<void()> choose;
  };
  void Offer(const std::vector<Choice>& choices);

 private:
  Ref<platform::Image> Picture(const std::string& name) const;
  Ref<platform::TextField> AddText(const std::string& align);
  void Place();
  Rect Area() const;  // of the picture in the window

  const std::string fPictures;
  const bool fIsInPage;
  double fProgress = 0;
  Ref<platform::DisplayObject> fGround, fBackground, fBar, fFrame;  // null in a page, whose picture has it
  Ref<platform::TextField> fPercent, fInfo, fVersion;
  std::vector<Ref<platform::NativeButton>> fButtons;
};

}  // namespace shell
