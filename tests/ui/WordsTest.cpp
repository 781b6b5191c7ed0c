#include "ui/Words.h"

#include "tests/ui/UITest.h"

using namespace ui;

TEST_F(UITest, PlacesAreSaidAfterTheTheme) {
  theme->SetInitializerForClass<Button>([](Button& button) { button.SetSize(10, 10); });
  const Ref<Button> button = ui::Add(*root, Make<Button>("Feed"), {20, 30, 100});
  EXPECT_EQ((platform::Rect{20, 30, 100, 10}), button->getBounds(root.get()));
}

TEST_F(UITest, AnEditionRefinesTheBaseThemeAndLooksAreBorrowed) {
  const auto widen = [](double by) { return [by](Button& b) { b.setWidth(b.width() + by); }; };
  theme->SetInitializerForClass<Button>(widen(10), "green");
  theme->Refine<Button>("green", widen(5));
  theme->SetInitializerForClass<CheckBox>([this](CheckBox& box) { theme->Style<Button>(box, "green"); });
  EXPECT_EQ(15, Add<Button>("", "green")->width());
  EXPECT_EQ(15, Add<CheckBox>()->width());
  EXPECT_THROW(theme->Refine<Button>("gren", widen(5)), std::invalid_argument);
}

struct Egg : Object {
  int warmth = 0;
};
struct EggTile : TileOf<Egg> {
  void Initialize() override {
    SetSize(100, 40);
    Add(Make<platform::Quad>(100, 40));
    fWarm = Add(Make<Button>("", "warm"), {60, 0, 40, 40});
    Keep(fWarm->OnRelease.add([this] { Shown()->warmth += 10; }));
  }
  void Render(Egg& egg) override { SetHelperId("warmth-" + std::to_string(egg.warmth)); }
  Ref<Button> fWarm;
};

TEST_F(UITest, ATileShowsItsItemAndItsButtonsWork) {
  std::vector<Ref<Egg>> eggs;
  for (int i = 0; i < 20; ++i) eggs.push_back(Make<Egg>());
  const Ref<List> list = ui::Add(*root, TileList<EggTile>(), {0, 0, 100, 200});
  Fill(*list, eggs);
  Tick(2);
  list->SetVerticalScrollPosition(80);
  Tick(2);
  platform::Input::Current().pressPointer({80, 20});
  platform::Input::Current().releasePointer({80, 20});
  Tick();
  EXPECT_EQ(10, eggs[2]->warmth);

  Fill(*list, eggs);  // the same ones: it stays where it is
  Tick();
  EXPECT_TRUE(InstanceCounter::GetByHelperId("warmth-10"));
  EXPECT_EQ(80, list->VerticalScrollPosition());
  Fill(*list, std::vector<Ref<Egg>>(eggs.begin(), eggs.end() - 1));
  EXPECT_EQ(0, list->VerticalScrollPosition());
}

TEST_F(UITest, TheLatestSettingOfAPartCountsForEachLook) {
  const Ref<PropertyBag> bag = Make<PropertyBag>();
  const Ref<DisplayObject> first = Make<Sprite>(), second = Make<Sprite>();
  bag->Set(&Button::SetSkin, Look::DOWN, first);
  bag->Set(&Button::SetSkin, Look::UP, first);
  bag->Set(&Button::SetSkin, Look::DOWN, second);
  bag->Set(&Button::SetMinWidth, 30);
  bag->Set(&Button::SetMinHeight, 20);
  bag->Set(&Label::SetWordWrap, true);  // no button has it
  const Ref<Button> thumb = Make<Button>();
  bag->CopyTo(*thumb);
  EXPECT_EQ(second, thumb->Skin(Look::DOWN));
  EXPECT_EQ(first, thumb->Skin(Look::UP));
  EXPECT_EQ(30, thumb->MinWidth());
  EXPECT_EQ(20, thumb->MinHeight());
}
