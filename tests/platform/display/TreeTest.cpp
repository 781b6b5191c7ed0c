/*
 * Checks the display tree: which announcements joining and leaving cause, where children stand,
 * how long a disposed object lives, and how bounds and hits are worked out. Listeners write into a
 * journal or a counter, and the order of its entries is what is compared. Several cases change the
 * tree from inside a listener, since announcements must stay right while the tree moves under
 * them. Box stands in as a leaf with a fixed size that draws nothing.
 */
#include <gtest/gtest.h>

#include <random>

#include "platform/display/Painter.h"
#include "platform/display/Stage.h"

using namespace platform;

struct Box : DisplayObject {
  Box(double w, double h) : fWidth(w), fHeight(h) {}
  Rect ownBounds() const override { return {0, 0, fWidth, fHeight}; }
  void render(Painter&) override {}
  double fWidth, fHeight;
};

TEST(DisplayTree, JoiningIsAnnouncedUpwardsFirstAndThenToWhoeverCameToTheStage) {
  const Ref<Stage> stage = Make<Stage>(100, 100);
  const Ref<Sprite> panel = Make<Sprite>();
  const Ref<Box> box = Make<Box>(10, 10);
  std::string journal;
  std::vector<Connection> kept;
  // Besides the order, this records whether the object still has its stage when it hears that it
  // is leaving; "too-late" would show that the stage was cleared first. The connections are held
  // in kept, because the listeners must outlast this call.
  const auto follow = [&](const Ref<DisplayObject>& object, std::string name) {
    kept.push_back(object->onAdded.add([&, name](DisplayObject&) { journal += name + ":added "; }));
    kept.push_back(object->onAddedToStage.add([&, name] { journal += name + ":on-stage "; }));
    kept.push_back(object->onRemovedFromStage.add(
        [&, name, o = object.get()] { journal += name + (o->stage() ? ":leaves " : ":too-late "); }));
  };
  follow(stage, "stage");
  follow(panel, "panel");
  follow(box, "box");
  panel->addChild(box);
  // "Added" climbs from the child to its parents. Nobody is on a stage yet, so there is no second
  // kind of news.
  EXPECT_EQ("box:added panel:added ", std::exchange(journal, ""));
  stage->addChild(panel);
  // Now "added" climbs from the panel to the stage, and only afterwards does "on-stage" go down
  // from the panel to the box.
  EXPECT_EQ("panel:added stage:added panel:on-stage box:on-stage ", std::exchange(journal, ""));
  // Adding a child again to the parent it already has is silent.
  stage->addChild(panel);
  EXPECT_EQ("", journal);
  stage->removeChild(panel);
  EXPECT_EQ("panel:leaves box:leaves ", journal);
}

TEST(DisplayTree, WhatAListenerAddsIsAnnouncedOnce) {
  const Ref<Stage> stage = Make<Stage>(100, 100);
  const Ref<Sprite> panel = Make<Sprite>();
  const Ref<Box> label = Make<Box>(10, 10);
  int times = 0;
  Connection a = label->onAddedToStage.add([&] { ++times; });
  // The label joins while the panel's arrival is still being announced. It could be told by its
  // own joining and again by the walk through the panel's children, but must hear it once.
  Connection b = panel->onAddedToStage.add([&] { panel->addChild(label); });
  stage->addChild(panel);
  EXPECT_EQ(1, times);
}

TEST(DisplayTree, ChildrenAreFoundWhereTheirOrderPutThem) {
  const Ref<Sprite> parent = Make<Sprite>();
  std::vector<Ref<DisplayObject>> expected, all;
  for (int i = 0; i < 12; ++i) all.push_back(Make<Box>(1, 1));
  // The fixed seed repeats the same 2000 steps in each run, so the step number printed with a
  // failure leads back to it. A plain vector does the same changes and serves as the model.
  std::mt19937 random(7);
  const auto below = [&](size_t count) { return int(random() % count); };
  for (int step = 0; step < 2000; ++step) {
    const Ref<DisplayObject> child = all[size_t(below(all.size()))];
    const auto at = std::find(expected.begin(), expected.end(), child);
    const bool isThere = at != expected.end();
    // The child leaves the model before an index is drawn, so the index counts among the remaining
    // children. With + 1 it may also be the end. A child that is already there is moved by this
    // rule.
    if (isThere) expected.erase(at);
    const int kind = below(8), index = below(expected.size() + 1);
    if (isThere && kind == 0) {
      parent->removeChild(child);
    } else {
      parent->addChildAt(child, index);
      expected.insert(expected.begin() + index, child);
    }
    if (kind == 1) {
      parent->setOrder({all[7], all[2]});
      // setOrder puts the seventh lowest and the second above it. Inserting at the front reverses
      // the order, hence the second goes first here. Those who aren't children are passed over.
      for (const Ref<DisplayObject>& lowest : {all[2], all[7]})
        if (std::erase(expected, lowest)) expected.insert(expected.begin(), lowest);
    }
    ASSERT_TRUE(parent->children() == expected) << step;
    // The position that each child reports must agree with the list, also after moves that shift
    // its neighbours.
    for (size_t i = 0; i < expected.size(); ++i) ASSERT_EQ(int(i), parent->indexOf(*expected[i])) << step;
  }
}

TEST(DisplayTree, WhatIsThereWhenAContainerJoinsIsToldOnceAfterIt) {
  const Ref<Stage> stage = Make<Stage>(100, 100);
  const Ref<Sprite> panel = Make<Sprite>();
  const Ref<Box> label = Make<Box>(10, 10);
  std::string journal;
  Connection a = panel->onAdded.add([&](DisplayObject& o) {
    // News of the label climbs through the panel too, so the listener must react to the panel's
    // own joining only, or it would add the label again in answer to the label.
    if (&o == panel.get()) panel->addChild(label);  // as a theme does
  });
  Connection b = panel->onAddedToStage.add([&] { journal += "panel "; });
  Connection c = label->onAddedToStage.add([&] { journal += "label "; });
  stage->addChild(panel);
  EXPECT_EQ("panel label ", journal);
}

// Each removes a popup with a label in it; its own listener does something to it meanwhile.
TEST(DisplayTree, WhoIsLeavingIsToldOnceWhateverItDoesMeanwhile) {
  const Ref<Stage> stage = Make<Stage>(100, 100);
  const Ref<Sprite> elsewhere = Make<Sprite>(), shown = Make<Sprite>();
  stage->addChild(shown);
  const struct {
    const char* says;
    std::function<void(const Ref<Sprite>&)> does;
    Ref<Sprite> parent;
    std::string heard;
  } cases[] = {
      {"nothing", [](const auto&) {}, nullptr, "popup label "},
      {"ends itself", [](const auto& popup) { popup->dispose(); }, nullptr, "popup label "},
      {"takes itself off", [](const auto& popup) { popup->removeFromParent(); }, nullptr, "popup label "},
      {"moves off the stage", [&](const auto& popup) { elsewhere->addChild(popup); }, elsewhere,
       "popup label "},
      {"moves on the stage", [&](const auto& popup) { shown->addChild(popup); }, shown, "popup label back "},
      {"comes back",
       [&](const auto& popup) {
         popup->removeFromParent();
         stage->addChild(popup);
       },
       stage, "popup label back "},
      {"breaks", [](const auto&) { throw std::runtime_error("broken"); }, nullptr, "popup label "},
  };
  for (const auto& c : cases) {
    std::string heard;
    const Ref<Sprite> popup = Make<Sprite>();
    const Ref<Box> label = Make<Box>(10, 10);
    popup->addChild(label);
    stage->addChild(popup);
    // Connected after the popup has joined, so that "back" stands for a return and not for the
    // first arrival.
    popup->Keep(popup->onAddedToStage.add([&] { heard += "back "; }));
    Connection inside = label->onRemovedFromStage.add([&] { heard += "label "; });
    // The listener holds a plain pointer, as a counted one would let the popup's own listener keep
    // it alive. RefTo makes a counted one just for the action.
    Connection own = popup->onRemovedFromStage.add([&, popup = popup.get()] {
      heard += "popup ";
      c.does(RefTo(popup));
    });
    popup->removeFromParent();
    // The label hears of its leaving once, and before any "back", even when the popup has already
    // found a new parent by then.
    EXPECT_EQ(c.heard, heard) << c.says;
    EXPECT_EQ(c.parent, popup->parent()) << c.says;
    // Without a parent, or below the sprite that was never put on the stage, the popup is off it.
    // The label must always agree with its popup.
    EXPECT_EQ(c.parent && c.parent != elsewhere, popup->isOnStage()) << c.says;
    EXPECT_EQ(popup->isOnStage(), label->isOnStage()) << c.says;
    // Without its listener the popup can be taken off for good; otherwise the action would run
    // again and put it back into the stage that the next case uses.
    own = {};
    popup->removeFromParent();
  }
}

TEST(DisplayTree, AnObjectMayDisposeItselfInItsOwnHandler) {
  const Ref<Stage> stage = Make<Stage>(100, 100);
  Weak<Sprite> weak;
  {
    Ref<Sprite> popup = Make<Sprite>();
    weak = popup;
    // The second dispose must do nothing. The listener is kept by the popup itself, so it takes a
    // plain pointer.
    popup->Keep(popup->onAddedToStage.add([p = popup.get()] {
      p->dispose();
      p->dispose();
      EXPECT_FALSE(p->stage());
    }));
    stage->addChild(popup);
  }
  EXPECT_EQ(0, stage->numChildren());
  // The last counted reference of the test ended with the block, yet the object lives on until the
  // turn ends, so a handler can still return into it.
  EXPECT_TRUE(weak.lock());
  Context::Current().EndTurn();
  EXPECT_FALSE(weak.lock());
}

TEST(DisplayTree, BoundsAndPointsFollowEveryTransformation) {
  const Ref<Stage> stage = Make<Stage>(800, 600);
  const Ref<Sprite> world = Make<Sprite>();
  const Ref<Box> box = Make<Box>(20, 10);
  stage->addChild(world);
  world->addChild(box);
  world->setX(100);
  world->setScaleX(2);
  box->setPivotX(20);
  box->setRotation(M_PI / 2);
  // Turned about its right end, the box covers -10 to 0 across and -20 to 0 down. The world
  // doubles x and adds 100, which gives 80 to 100.
  const Rect r = box->getBounds(stage.get());
  EXPECT_NEAR(80, r.x, 1e-9);
  EXPECT_NEAR(-20, r.y, 1e-9);
  EXPECT_NEAR(20, r.width, 1e-9);
  EXPECT_NEAR(20, r.height, 1e-9);
  const Point there = box->localToGlobal({3, 4}), back = box->globalToLocal(there);
  EXPECT_NEAR(3, back.x, 1e-9);
  EXPECT_NEAR(4, back.y, 1e-9);
  box->setRotation(0);
  box->setWidth(50);
  // A width is set through the scale: 50 over the box's own 20 is 2.5.
  EXPECT_EQ(2.5, box->scaleX());
}

TEST(DisplayTree, TouchesFindTheTopmostTouchableInsideEveryClip) {
  const Ref<Stage> stage = Make<Stage>(100, 100);
  const Ref<Sprite> panel = Make<Sprite>();
  const Ref<Box> low = Make<Box>(50, 50), high = Make<Box>(50, 50);
  stage->addChild(low);
  stage->addChild(panel);
  panel->addChild(high);
  // An object that is fully transparent can still be touched.
  high->setAlpha(0);
  EXPECT_EQ(high, stage->hitTest({0, 0}, true));
  EXPECT_EQ(stage, stage->hitTest({50, 10}, true));  // right edges are outside
  panel->setClipRect(Rect{10, 10, 10, 10});
  // The clip runs from 10 to 20, so at 5 the panel's child is cut away and the box below it is
  // hit. At 10 the left and top edges count as inside.
  EXPECT_EQ(low, stage->hitTest({5, 5}, true));
  EXPECT_EQ(high, stage->hitTest({10, 10}, true));
  high->setTouchable(false);
  EXPECT_EQ(low, stage->hitTest({10, 10}, true));
  // Without the flag the search ignores whether an object is touchable.
  EXPECT_EQ(high, stage->hitTest({10, 10}));
}
