/*
 * Drives a text input through simulated pointer, key and typing events and checks its text, its
 * signals and the native field that stands in for it while one types. The fixture sets up one
 * field and records its signals as words; a test puts the field on the stage, acts on it and
 * compares the words heard since the last look. Several tests act before the field is on the stage
 * or before the next tick, since requests made then must not be lost.
 */
#include "ui/text/TextInput.h"

#include "platform/display/Quad.h"
#include "platform/native/NativeStage.h"
#include "tests/platform/text/Faces.h"
#include "tests/ui/UITest.h"

using namespace ui;
using platform::Input, platform::Key, platform::NativeStage;

struct TextInputTest : UITest {
  TextInputTest() {
    platform::Fonts::Current().add("Mono", FontFile("DejaVuSansMono.ttf"));
    field->SetText("ёжик");
    field->SetSize(200, 30);
    field->setX(100);
    field->SetPadding(5);
    // Keep ties each connection to the field; without an owner the subscription would end as soon
    // as the connection went out of scope.
    const auto hear = [this](const char* what, auto& signal) {
      field->Keep(signal.add([this, what] { heard += what; }));
    };
    hear("change ", field->OnChange);
    hear("enter ", field->OnEnter);
    hear("in ", field->OnFocusIn);
    hear("out ", field->OnFocusOut);
  }
  // Hands over the words and starts afresh, so each expectation covers only what happened since
  // the previous call.
  std::string Heard() {
    Tick(2);
    return std::exchange(heard, "");
  }
  static void Tap(const Point& at) {
    Input::Current().pressPointer(at);
    Input::Current().releasePointer(at);
  }

  std::string heard;
  Ref<TextInput> field = Make<TextInput>();
};

TEST_F(TextInputTest, ATapPutsTheCaretWhereItTouchedTheText) {
  root->addChild(field);
  Tick();
  // 100 is the field's x and 5 its padding. The 8 is just past one letter of 7, so the caret lands
  // behind the first letter and the typed letters go between "ё" and "жик".
  Tap({100 + 5 + 2 + 8, 15});  // a letter is 7 wide
  EXPECT_EQ("in ", Heard());
  Input::Current().type("ЖЖ");
  EXPECT_EQ("change ", Heard());
  EXPECT_EQ("ёЖЖжик", field->Text());
  Input::Current().pressKey(Key::ENTER);
  EXPECT_EQ("enter ", Heard());
  Tap({600, 300});
  EXPECT_EQ("out ", Heard());
  Input::Current().type("x");
  EXPECT_EQ("", Heard());
}

TEST_F(TextInputTest, BackEndsTheTypingAndNothingElse) {
  root->addChild(field);
  Tick();
  field->SetFocus();
  int others = 0;
  // The connection has to be held in a variable, or the listener would be gone before the first
  // key.
  const Connection window = NativeStage::Current()->onKeyDown.add([&](platform::KeyEvent&) { ++others; });
  for (int press = 0; press < 2; ++press) {
    Input::Current().pressKey(Key::BACK);
    Input::Current().releaseKey(Key::BACK);
    // "in " is still waiting from SetFocus. The first press ends the typing and is kept from the
    // stage, so others stays 0; the second finds no typing to end and reaches the stage.
    EXPECT_EQ(press == 0 ? "in out " : "", Heard());
    EXPECT_EQ(press, others);
  }
}

TEST_F(TextInputTest, TypingWithoutATapStaysWhereItBegan) {
  root->addChild(field);
  Tick();
  Input::Current().pressPointer({110, 15});
  // The field is 30 high, so this release is below it and the press does not count as a tap.
  Input::Current().releasePointer({110, 45});
  EXPECT_EQ("", Heard());
  field->SetIsEnabled(false);
  Tap({110, 15});
  EXPECT_EQ("", Heard());
}

TEST_F(TextInputTest, WishesBeforeThereIsAnEditorAreKept) {
  field->SetFocus();
  field->SelectRange(1, 3);
  // The text has four letters: an end of 5 is refused at once, even before an editor exists, while
  // 1 to 3 is kept and later covers "жи", which the typed "-" replaces.
  EXPECT_THROW(field->SelectRange(-1, 0), std::out_of_range);
  EXPECT_THROW(field->SelectRange(0, 5), std::out_of_range);
  root->addChild(field);
  EXPECT_EQ("in ", Heard());
  Input::Current().type("-");
  EXPECT_EQ("change ", Heard());
  EXPECT_EQ("ё-к", field->Text());
}

TEST_F(TextInputTest, ANewTextCanBeSelectedAtOnce) {
  root->addChild(field);
  field->SetFocus();
  Tick();
  field->SetText("черепаха");
  // No tick lies between the two calls, so the range must be checked against the new text of eight
  // letters, not the old one of four.
  field->SelectRange(1, 8);
  Input::Current().type("!");
  Tick();
  EXPECT_EQ("ч!", field->Text());
}

TEST_F(TextInputTest, ASelectionInATextThatBecameShorterIsNoError) {
  field->SelectRange(2, 4);
  // The range was valid for four letters and now points beyond a text of one; this must come out
  // without a logged error when the field reaches the stage.
  field->SetText("ё");
  root->addChild(field);
  Tick();
  EXPECT_EQ(0, CountErrors());
}

TEST_F(TextInputTest, TheNativeFieldLeavesTogetherWithTheControl) {
  root->addChild(field);
  field->SetFocus();
  Tick();
  EXPECT_EQ(1, NativeStage::Current()->numChildren());
  Heard();
  field->removeFromParent();
  // Checked without a tick: the native field has to go in the same call that removes the control.
  EXPECT_EQ(0, NativeStage::Current()->numChildren());
  EXPECT_EQ("out ", Heard());
  root->addChild(field);
  Tap({110, 15});
  EXPECT_EQ("in ", Heard());
  field->dispose();
  EXPECT_EQ(0, NativeStage::Current()->numChildren());
}

TEST_F(TextInputTest, TheBackgroundFollowsTheStateAndTheFirstOneGivesTheSize) {
  const auto skin = [] { return Make<platform::Quad>(120, 24); };
  const Ref<DisplayObject> plain = skin(), focused = skin(), disabled = skin();
  // NAN takes back the size set by the fixture, so that the width can come from the skin.
  field->SetSize(NAN, NAN);
  field->SetBackgroundSkin(plain);
  field->SetBackgroundFocusedSkin(focused);
  field->SetBackgroundDisabledSkin(disabled);
  root->addChild(field);
  const auto shown = [&] {
    Tick(2);
    return std::string(plain->visible() ? "plain " : "") + (focused->visible() ? "focused " : "") +
           (disabled->visible() ? "disabled " : "");
  };
  EXPECT_EQ("plain ", shown());
  EXPECT_EQ(120, field->width());
  field->SetFocus();
  EXPECT_EQ("focused ", shown());
  // The field had the focus until now; being disabled outranks it in the choice of the skin.
  field->SetIsEnabled(false);
  EXPECT_EQ("disabled ", shown());
}

TEST_F(TextInputTest, ThePointerShowsThatOneCanType) {
  root->addChild(field);
  Tick();
  const auto pointer = [&] {
    Tick();
    return NativeStage::Current()->window().pointer();
  };
  Input::Current().movePointer({110, 15});
  EXPECT_EQ("ibeam", pointer());
  Input::Current().movePointer({110, 200});
  EXPECT_EQ("auto", pointer());

  Input::Current().pressPointer({110, 15});  // a selection may end beside the field
  Input::Current().movePointer({110, 200});
  EXPECT_EQ("ibeam", pointer());
  Input::Current().releasePointer({110, 200});
  EXPECT_EQ("auto", pointer());
}
