#include "ui/popup/Popup.h"

#include "platform/display/Quad.h"
#include "platform/native/NativeStage.h"
#include "tests/ui/UITest.h"
#include "ui/UIRequirementManager.h"
#include "ui/popup/Dialog.h"
#include "ui/popup/ISingleInstancePopup.h"

using namespace ui;
using platform::Display, platform::Input, platform::Quad;

struct PopupTest : UITest {
  PopupTest() {
    theme->SetInitializerForClass<Popup>([](Popup& popup) {
      popup.SetBackgroundSkin(Make<Quad>(100, 100));
      popup.SetPaddingTop(16);
    });
    theme->SetInitializerForClass<ScreenHeader>([](ScreenHeader& header) { header.setHeight(40); });
  }
  static Ref<Popup> Open(double width, double height, const PopUpOptions& options = {}) {
    const Ref<Popup> popup = Make<Popup>("", Make<Quad>(width, height));
    PopUpManager::AddPopUp(popup, options);
    return popup;
  }
  Ref<platform::Stage> stage() const { return Display::Current().stage(); }
  // What stands above the root, from the bottom: popups by number, overlays as "-".
  std::string Stack(const std::vector<Ref<Popup>>& popups) {
    std::string stack;
    for (int i = 1; i < stage()->numChildren(); ++i) {
      const auto found = std::find(popups.begin(), popups.end(), stage()->getChildAt(i));
      stack += found == popups.end() ? "-" : std::to_string(found - popups.begin());
    }
    return stack;
  }
};

TEST_F(PopupTest, AWindowIsAsLargeAsItsContentNeeds) {
  const Ref<Popup> popup = Open(300, 200);
  EXPECT_EQ((Rect{250, 172, 300, 256}), popup->bounds());
  EXPECT_EQ((Rect{0, 56, 300, 200}), popup->Content()->bounds());
  popup->SetContent(Make<Quad>(20, 20));
  Tick();
  EXPECT_EQ((Rect{0, 56, 100, 84}), popup->Content()->bounds());  // the background is larger

  stage()->resize(800, 220);
  const Ref<Popup> squeezed = Open(300, 200);
  EXPECT_EQ(220, squeezed->height());
  EXPECT_EQ((Rect{0, 56, 300, 164}), squeezed->Content()->bounds());
  stage()->resize(800, 600);
  EXPECT_EQ((Rect{250, 172, 300, 256}), squeezed->bounds());

  Popup::StagePadding() = {.top = 300, .bottom = 80};
  EXPECT_EQ(220, Open(300, 200)->height());
}

TEST_F(PopupTest, StandsWhereItWantsUnlessItIsCentred) {
  struct Case {
    const char *horizontal, *vertical;
    int gap;
    double stageWidth;
    Point at;
  };
  for (const auto& [horizontal, vertical, gap, stageWidth, at] :
       std::initializer_list<Case>{{"left", "top", 5, 800, {5, 5}},
                                   {"right", "bottom", 5, 800, {495, 339}},
                                   {"center", "middle", 5, 800, {255, 177}},
                                   {"center", "middle", 0, 200, {0, 172}}}) {
    const Ref<Popup> popup = Make<Popup>("", Make<Quad>(300, 200));
    popup->HorizontalAlign = horizontal;
    popup->VerticalAlign = vertical;
    popup->HorizontalGap = popup->VerticalGap = gap;
    PopUpManager::AddPopUp(popup, {.IsCentered = false});
    stage()->resize(stageWidth, 600);
    EXPECT_EQ(at, (Point{popup->x(), popup->y()})) << horizontal << " " << stageWidth;
    popup->Close();
    stage()->resize(800, 600);
  }
}

TEST_F(PopupTest, WindowsCloseInAnyOrderWithTheirOverlays) {
  std::vector<Ref<Popup>> popups;
  for (int i = 0; i < 4; ++i) popups.push_back(Open(30, 20, {.IsModal = i != 2}));
  EXPECT_EQ("-0-12-3", Stack(popups));
  PopUpManager::AddPopUp(popups[0]);
  EXPECT_EQ("-12-3-0", Stack(popups));
  PopUpManager::AddPopUp(popups[3]);
  popups[1]->Close();
  EXPECT_EQ("2-0-3", Stack(popups));
  popups[1]->Close();
  EXPECT_TRUE(PopUpManager::CloseLastPopup());
  EXPECT_EQ("2-0", Stack(popups));
  PopUpManager::RemovePopUp(popups[0], false);
  EXPECT_EQ("2", Stack(popups));
  PopUpManager::CloseAllPopups();
  EXPECT_EQ("", Stack(popups));
  EXPECT_FALSE(popups[0]->isDisposed());
  EXPECT_FALSE(PopUpManager::CloseLastPopup());
}

TEST_F(PopupTest, OnlyCloseTellsTheOwner) {
  int told = 0;
  const Ref<Popup> asked = Open(30, 20), removed = Open(30, 20);
  for (const Ref<Popup>& popup : {asked, removed}) {
    popup->OnClose = [&](Popup& closing) {
      EXPECT_FALSE(closing.Content()->isDisposed());
      ++told;
    };
  }
  asked->Close();
  PopUpManager::CloseAllPopups();
  EXPECT_EQ(1, told);
}

TEST_F(PopupTest, AWindowClosesOnceWhateverItsOwnerDoesThen) {
  const std::function<void(Popup&)> owners[] = {[](Popup& closing) { closing.Close(); },
                                                [](Popup&) { PopUpManager::CloseAllPopups(); },
                                                [](Popup&) { throw std::logic_error("broken"); }};
  for (const auto& act : owners) {
    const Ref<Popup> popup = Open(30, 20);
    int told = 0;
    popup->OnClose = [&told, act](Popup& closing) {
      ++told;
      act(closing);
      EXPECT_EQ(1, told);
    };
    popup->Close();
    EXPECT_TRUE(popup->isDisposed());
    EXPECT_EQ("", Stack({}));
  }
}

struct Ruin : Screen {
  void Initialize() override { throw std::logic_error("broken"); }
};

TEST_F(PopupTest, AWindowWhoseContentFailsOpensAndCanBeClosed) {
  const Ref<Form> form = Make<Ruin>()->ShowAsFormModal("ruin");
  Tick();
  EXPECT_TRUE(form->isOnStage() && form->Header()->isOnStage());
  EXPECT_GE(CountErrors(), 1);
  form->Close();
  EXPECT_EQ("", Stack({}));
  EXPECT_LE(1, CountErrors());
}

TEST_F(PopupTest, WhatAWindowNeedsIsAskedWhenItIsShown) {
  bool isThere = false;
  UIRequirementManager::RegisterRequirement("photos", [&] { return isThere; });
  UIRequirementManager::RegisterRequirementHandler<Popup>("photos", [](Popup& popup, bool isMet) {
    popup.RequirementInterceptCb = nullptr;
    if (!isMet) popup.RequirementInterceptCb = [] {};
  });
  const Ref<Popup> album = Make<Popup>();
  UIRequirementManager::Add(*album, "photos");
  for (const bool next : {false, true}) {
    isThere = next;
    PopUpManager::AddPopUp(album);
    EXPECT_EQ(next, album->isOnStage());
  }
}

TEST_F(PopupTest, ItsShowingCanBePrevented) {
  const Ref<Popup> needy = Make<Popup>();
  bool isAsked = false;
  needy->RequirementInterceptCb = [&] { isAsked = true; };
  PopUpManager::AddPopUp(needy);
  EXPECT_TRUE(isAsked && !PopUpManager::HasPopups());

  PopUpManager::OnBeforeAdd() = [](DisplayObject&, const Var& data) { return data == Var(1); };
  EXPECT_FALSE(Open(30, 20)->isOnStage());
  EXPECT_TRUE(Open(30, 20, {.Data = 1})->isOnStage());
  PopUpManager::OnBeforeAdd() = [](DisplayObject&, const Var&) -> bool { throw std::logic_error("broken"); };
  EXPECT_TRUE(Open(30, 20)->isOnStage());
  PopUpManager::OnBeforeAdd() = nullptr;

  PopUpManager::BlockNewPopups();
  const Ref<Popup> waiting = Open(30, 20);
  EXPECT_FALSE(waiting->visible());
  PopUpManager::UnblockPopups();
  EXPECT_TRUE(waiting->visible() && waiting->touchable());
}

struct Chat : UIControl, ISingleInstancePopup {
  std::string Id() const override { return "chat"; }
  void Activate(const Var& data) override { said += ToText(data); }
  std::string said;
};

TEST_F(PopupTest, OneOfAKindIsActivatedInsteadOfOpenedTwice) {
  const Ref<Chat> first = Make<Chat>(), second = Make<Chat>();
  PopUpManager::AddPopUp(first, {.Data = "a"});
  PopUpManager::AddPopUp(second, {.Data = "b"});
  EXPECT_EQ("b", first->said);
  EXPECT_FALSE(second->isOnStage());
  first->dispose();
  PopUpManager::AddPopUp(second);
  EXPECT_TRUE(second->isOnStage());
}

TEST_F(PopupTest, ADialogGivesTheAnswerHoweverItIsClosed) {
  std::string answers;
  const auto ask = [&] {
    return Dialog::Show({"Sell", "Yes", "No", "Sell it?"},
                        [&](Dialog&, bool isYes) { answers += isYes ? "y" : "n"; });
  };
  for (const char* name : {"Yes", "No"}) {
    const Ref<Form> form = ask();
    Tick();
    const auto buttons = As<LayoutGroup>(As<Dialog>(form->Content())->getChildAt(1));
    for (const Ref<DisplayObject>& child : std::vector(buttons->children()))
      if (const auto button = As<Button>(child); button->Caption() == name)
        button->OnRelease.dispatch(*button);
    EXPECT_TRUE(form->isDisposed());
  }
  ask()->Close();
  EXPECT_EQ("ynn", answers);
}

struct Page : Screen {
  void Initialize() override {
    fBackButtonHandler = [this] { Close(); };
    fMenuButtonHandler = [this] { heard += "menu "; };
    fSearchButtonHandler = [this] { heard += "search "; };
  }
  std::string heard;
};

TEST_F(PopupTest, BackClosesOneWindowAtATime) {
  const Ref<Page> lower = Make<Page>(), upper = Make<Page>();
  lower->ShowAsFormModal("lower");
  upper->ShowAsFormModal("upper");
  const auto press = [&](int key = platform::Key::BACK) {
    Input::Current().pressKey(key);
    Input::Current().releaseKey(key);
    Tick();
  };
  press(platform::Key::SEARCH);
  press(platform::Key::MENU);
  EXPECT_EQ("search menu ", upper->heard);
  press();
  EXPECT_TRUE(upper->isDisposed() && !lower->isDisposed());
  press();
  EXPECT_TRUE(lower->isDisposed());
  EXPECT_THROW(Make<Page>()->Close(), std::logic_error);
}
