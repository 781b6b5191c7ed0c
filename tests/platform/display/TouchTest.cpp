/*
 * Feeds presses, moves and releases into Touches and compares the journal of what each display
 * object heard. A touch finds its target by position, and the event then climbs from the button
 * over the panel to the stage. Follow writes down the phase as each object sees it, and Heard
 * hands out the journal and empties it. The order of the words therefore matters as much as the
 * words.
 */
#include <gtest/gtest.h>

#include "platform/display/Quad.h"
#include "platform/display/Touches.h"
#include "platform/native/NativeStage.h"

using namespace platform;

// Two buttons of 10 × 10 side by side on a panel; what each object hears is written down.
struct TouchTest : testing::Test {
  TouchTest() {
    stage->addChild(panel);
    panel->addChild(left);
    panel->addChild(right);
    right->setX(10);
    Follow(*stage, "stage");
    Follow(*panel, "panel");
    Follow(*left, "left");
    Follow(*right, "right");
  }
  void Follow(DisplayObject& object, std::string name) {
    object.Keep(object.onTouch.add([this, name, &object](TouchEvent& event) {
      static const char* const kPhases[] = {"hover", "began", "moved", "stationary", "ended"};
      // There is no touch on the object once the pointer has left it, which the journal calls
      // "gone".
      const Touch* touch = event.touchOn(object);
      heard += name + ":" + (touch ? kPhases[int(touch->phase)] : "gone") + " ";
    }));
  }
  // Emptying the journal here lets each expectation cover just what happened since the last call.
  std::string Heard() { return std::exchange(heard, ""); }

  std::string heard;
  Ref<Stage> stage = Make<Stage>(100, 100);
  Ref<Sprite> panel = Make<Sprite>();
  Ref<Quad> left = Make<Quad>(10, 10), right = Make<Quad>(10, 10);
  Touches touches{stage};
};

TEST_F(TouchTest, APressBelongsToItsButtonUntilItEnds) {
  touches.press(Touches::kMouse, {5, 5});
  EXPECT_EQ("left:began panel:began stage:began ", Heard());
  // The pointer is now over the right button, yet the pressed left one keeps the touch.
  touches.move(Touches::kMouse, {15, 5});
  EXPECT_EQ("left:moved panel:moved stage:moved ", Heard());
  touches.release(Touches::kMouse, {50, 50});
  // The right button was under the pointer at the last move, so it is told that the pointer went
  // away, before the pressed button hears the end.
  EXPECT_EQ("right:gone left:ended panel:ended stage:ended ", Heard());
  EXPECT_TRUE(touches.current().empty());
}

TEST_F(TouchTest, AHoveringMouseTellsWhomItLeaves) {
  touches.move(Touches::kMouse, {5, 5});
  EXPECT_EQ("left:hover panel:hover stage:hover ", Heard());
  touches.move(Touches::kMouse, {15, 5});
  EXPECT_EQ("left:gone right:hover panel:hover stage:hover ", Heard());
  touches.leave();
  EXPECT_EQ("right:gone panel:gone stage:gone ", Heard());
}

TEST_F(TouchTest, TheMouseShowsAHandWhereItCanPress) {
  left->setUseHandCursor(true);
  const Window& window = NativeStage::Current()->window();
  touches.move(Touches::kMouse, {5, 5});
  EXPECT_EQ("button", window.pointer());
  touches.move(Touches::kMouse, {15, 5});
  EXPECT_EQ("auto", window.pointer());

  // After a press on the left button that is released over the right one, the hand must not stay
  // behind.
  touches.press(Touches::kMouse, {5, 5});
  touches.release(Touches::kMouse, {15, 5});
  touches.move(Touches::kMouse, {16, 5});
  EXPECT_EQ("auto", window.pointer());
}

TEST_F(TouchTest, AStillMouseNoticesThatTheDisplayChanged) {
  touches.move(Touches::kMouse, {5, 5});
  Heard();
  // Nothing moved and nothing changed, so refresh stays silent. Once the left button is gone, the
  // same point hits the bare stage, and only the panel is left behind.
  touches.refresh();
  EXPECT_EQ("", Heard());
  left->removeFromParent(true);
  touches.refresh();
  EXPECT_EQ("panel:gone stage:hover ", Heard());
}

TEST_F(TouchTest, WhoIsDisposedOrGoneHearsNothing) {
  // Runs after the left button's own entry and disposes the panel while the event is on its way
  // up. The panel is skipped, but the stage still hears.
  left->Keep(left->onTouch.add([this] { panel->dispose(); }));
  touches.press(Touches::kMouse, {5, 5});
  EXPECT_EQ("left:began stage:began ", Heard());
}

TEST_F(TouchTest, AStoppedEventReachesNobodyFurther) {
  // addFirst puts this before the panel's journal entry, so the stop silences that entry as well
  // as the stage.
  panel->Keep(panel->onTouch.addFirst([](TouchEvent& event) { event.stop(); }));
  touches.press(Touches::kMouse, {5, 5});
  EXPECT_EQ("left:began ", Heard());
}

TEST_F(TouchTest, AnErrorInAHandlerKeepsTheEventFromNobody) {
  left->Keep(left->onTouch.addFirst([] { throw std::runtime_error("broken button"); }));
  touches.press(Touches::kMouse, {5, 5});
  EXPECT_EQ("left:began panel:began stage:began ", Heard());
}

TEST_F(TouchTest, AFingerSendsTheRestingMouseAway) {
  touches.move(Touches::kMouse, {5, 5});
  Heard();
  // The hover ends for the whole chain before the finger begins, so just one touch is left.
  touches.press(1, {5, 5});
  EXPECT_EQ("left:gone panel:gone stage:gone left:began panel:began stage:began ", Heard());
  EXPECT_EQ(1u, touches.current().size());
}

TEST_F(TouchTest, ALostReleaseBlocksNothing) {
  touches.press(Touches::kMouse, {5, 5});
  Heard();
  // The second press of the same pointer takes the place of the unfinished one: the left button
  // hears "gone" and not "ended".
  touches.press(Touches::kMouse, {15, 5});
  EXPECT_EQ("left:gone right:began panel:began stage:began ", Heard());
}

TEST_F(TouchTest, OneTouchOnlyUnlessSeveralAreWanted) {
  touches.press(1, {5, 5});
  // Without isMulti, a second finger is ignored while the first is down.
  touches.press(2, {15, 5});
  EXPECT_EQ("left:began panel:began stage:began ", Heard());
  touches.release(1, {5, 5});
  Heard();
  touches.setKind({.hovers = false, .isMulti = true});
  touches.press(1, {5, 5});
  Heard();
  touches.press(2, {15, 5});
  // The new touch climbs from the right button, so the left one hears nothing. Panel and stage
  // look up a touch on themselves and get the first finger, which is resting.
  EXPECT_EQ("right:began panel:stationary stage:stationary ", Heard());
  EXPECT_EQ(2u, touches.current().size());
  // With hovers off, a mouse that isn't pressed is not a touch.
  touches.move(Touches::kMouse, {5, 5});
  EXPECT_EQ("", Heard());
  touches.move(1, {9, 5});
  touches.move(2, {12, 5});
  // The first finger went from 5 to 9, but in an earlier event; in the latest one it rests. The
  // second went from 15 to 12.
  EXPECT_EQ(0, touches.current()[0].movement(*stage).x);  // each moves for itself
  EXPECT_EQ(-3, touches.current()[1].movement(*stage).x);
}
