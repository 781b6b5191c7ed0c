// Typing on the native stage, as a player sees it.
#include <gtest/gtest.h>

#include "platform/native/InputField.h"
#include "tests/platform/text/Faces.h"

using namespace platform;

// Field and stage are initialised before the constructor body uses them. The field covers x 10 to
// 130 and y 0 to 24 of the stage, which is why the tests add 10 to positions measured inside the
// field.
struct Typing : testing::Test {
  Typing() {
    Fonts::Current().add("Body", FontFile("DejaVuSans.ttf"));
    field->setWidth(120);
    field->setHeight(24);
    field->setFormat({"Body", 14});
    field->setX(10);
    stage->addChild(field);
  }
  void Press(std::initializer_list<int> keys, bool ctrl = false, bool shift = false) {
    for (const int key : keys) stage->keyDown(key, ctrl, shift);
  }
  void Click(double x, double y) {
    stage->pressPointer({x, y});
    stage->releasePointer({x, y});
  }

  const Ref<NativeStage> stage = NativeStage::Current();
  const Ref<InputField> field = Make<InputField>();
};

TEST_F(Typing, AClickBeginsTypingAndAClickBesideItEndsIt) {
  std::string story;
  // Every change adds the whole text and not just what was typed, so two pieces give "Щ " and then
  // "Щука ". The text typed before the first click and after the second leaves no trace, since no
  // field has the focus then.
  Connection in = field->onFocusIn.add([&] { story += "in "; }),
             out = field->onFocusOut.add([&] { story += "out"; }),
             change = field->onChange.add([&] { story += field->text() + " "; });
  stage->type("lost");
  Click(15, 10);
  stage->type("Щ");
  stage->type("ука");
  Click(300, 300);
  stage->type("lost");
  EXPECT_EQ("in Щ Щука out", story);
}

TEST_F(Typing, KeysMoveSelectAndChange) {
  struct Case {
    const char* says;
    std::function<void(Typing&)> does;
    const char* text;
    int begin, end;
  };
  // Positions count UTF-16 units and not UTF-8 bytes: "Мой питомец" is 3 + 1 + 7 = 11 long, and
  // each case starts with the caret at 11. Ctrl+Backspace removes the last word but leaves the
  // space before it, hence 4. Ctrl+Shift+Right from the start selects only "Мой", so replacing it
  // with "Твой" keeps the space and puts the caret at 4.
  const Case cases[] = {
      {"typed at the end", [](Typing& t) { t.stage->type("!"); }, "Мой питомец!", 12, 12},
      {"left, then typed",
       [](Typing& t) {
         t.Press({Key::LEFT, Key::LEFT}), t.stage->type("x");
       },
       "Мой питомxец", 10, 10},
      {"Backspace", [](Typing& t) { t.Press({Key::BACKSPACE}); }, "Мой питоме", 10, 10},
      {"Backspace takes a word with Ctrl", [](Typing& t) { t.Press({Key::BACKSPACE}, true); }, "Мой ", 4, 4},
      {"Delete at the start",
       [](Typing& t) {
         t.Press({Key::HOME, Key::DELETE});
       },
       "ой питомец", 0, 0},
      {"selected with Shift and replaced",
       [](Typing& t) { t.Press({Key::HOME}), t.Press({Key::RIGHT}, true, true), t.stage->type("Твой"); },
       "Твой питомец", 4, 4},
      {"an arrow leaves the selection", [](Typing& t) { t.Press({'A'}, true), t.Press({Key::LEFT}); },
       "Мой питомец", 0, 0},
      {"cut and pasted twice",
       [](Typing& t) {
         // With Ctrl held for all four keys: select all, cut to an empty text, then paste twice,
         // which gives 2 * 11 = 22.
         t.Press({'A', 'X', 'V', 'V'}, true);
       },
       "Мой питомецМой питомец", 22, 22},
      {"Enter is for the listeners", [](Typing& t) { t.Press({Key::ENTER}); }, "Мой питомец", 11, 11},
      {"pasted lines become one",
       [](Typing& t) {
         // The line break and the tab are dropped and not turned into spaces, so only "ab" arrives
         // and the caret goes from 11 to 13.
         t.stage->window().setClipboard("\r\na\tb");
         t.Press({'V'}, true);
       },
       "Мой питомецab", 13, 13},
  };
  for (const Case& c : cases) {
    // Focus, text and caret are set anew for each case, so the cases don't depend on each other's
    // order.
    stage->setFocus(field);
    field->setText("Мой питомец");
    field->select(11, 11);
    c.does(*this);
    EXPECT_EQ(c.text, field->text()) << c.says;
    EXPECT_EQ(std::pair(c.begin, c.end), std::pair(field->selectionBegin(), field->selectionEnd())) << c.says;
  }
}

TEST_F(Typing, OnlyWhatFitsAndIsAllowedIsTaken) {
  stage->setFocus(field);
  field->setAllowed("a-zа-я_");
  field->setMaxChars(6);
  // "A", "1" and "-" are refused, as the hyphens in the allowed set only mark ranges. "aб_"
  // passes, and three of the five z fill the limit of 6.
  stage->type("Aaб1_-zzzzz");
  EXPECT_EQ("aб_zzz", field->text());
  field->setAllowed("");
  field->setText("aб_zz");
  field->select(5, 5);
  // The emoji takes two units while only one of the six is left, so it is refused as a whole.
  stage->type("😀");  // would be cut in half
  EXPECT_EQ("aб_zz", field->text());
}

TEST_F(Typing, ALetterOfTwoUnitsIsOneLetter) {
  stage->setFocus(field);
  stage->type("a😀");
  // The text is three units long, with the caret at 3. One step left has to pass both halves of
  // the emoji and stop at 1, and Delete then has to remove both.
  Press({Key::LEFT});
  EXPECT_EQ(1, field->selectionBegin());
  Press({Key::DELETE});
  EXPECT_EQ("a", field->text());
}

TEST_F(Typing, ComposedLettersShowBeforeTheyAreTyped) {
  stage->setFocus(field);
  // Draws the field into an empty bitmap and counts the pixels that are more than half opaque, so
  // letters can be seen without a window.
  const auto ink = [&] {
    Bitmap bitmap(120, 24);
    field->drawInto(bitmap);
    return std::count_if(bitmap.pixels().begin(), bitmap.pixels().end(),
                         [](uint32_t p) { return p >> 24 > 128; });
  };
  const auto before = ink();
  // Composed letters are drawn but stay out of text() until they are typed.
  stage->compose("ñ");
  EXPECT_GT(ink(), before);
  EXPECT_EQ("", field->text());
  stage->type("ñ");
  EXPECT_EQ("ñ", field->text());
}

TEST_F(Typing, ThePointerSelects) {
  field->setText("iiiiiWWWWW");
  // The bounds are relative to the field. The press lands just inside the first W, nearest to
  // boundary 5. The move ends 2.4 letters further on, nearest to boundary 7. The release far to
  // the right must not stretch the selection, so typing replaces exactly two W.
  const Rect w = field->characterBounds(5).value();
  stage->pressPointer({10 + w.x + 1, 10});
  stage->movePointer({10 + w.x + 2.4 * w.width, 10});
  stage->releasePointer({300, 10});
  EXPECT_EQ(std::pair(5, 7), std::pair(field->selectionBegin(), field->selectionEnd()));
  stage->type("-");
  EXPECT_EQ("iiiii-WWW", field->text());
}

TEST_F(Typing, TheCaretStaysInSight) {
  stage->setFocus(field);
  stage->type("A text that is much longer than its field");
  // The text has 41 letters, so index 40 is the last one. With the caret behind it, the text has
  // scrolled: its start lies left of the field and its end within the width of 120. Home scrolls
  // back to the resting margin of 2.
  EXPECT_LT(field->characterBounds(0)->x, 0);
  EXPECT_LE(field->characterBounds(40)->right(), 120);
  Press({Key::HOME});
  EXPECT_EQ(2, field->characterBounds(0)->x);
}

TEST_F(Typing, AFieldThatLeavesTheStageGivesUpTheKeyboard) {
  stage->setFocus(field);
  field->dispose();
  EXPECT_FALSE(stage->focus());
  stage->type("lost");
  EXPECT_EQ("", field->text());
}

TEST_F(Typing, AListenerMayKeepAKeyFromTheField) {
  stage->setFocus(field);
  // The listener is asked before the key takes its usual effect. The first Back is prevented and
  // only drops the focus. The second no longer reaches this listener, as the field has lost the
  // focus, and so it leaves the window.
  Connection back = field->onKeyDown.add([&](KeyEvent& event) {
    if (event.code != Key::BACK) return;
    event.preventDefault();
    stage->setFocus(nullptr);
  });
  Press({Key::BACK});
  EXPECT_FALSE(stage->focus());
  EXPECT_FALSE(stage->window().hasLeft());
  Press({Key::BACK});
  EXPECT_TRUE(stage->window().hasLeft());
}
