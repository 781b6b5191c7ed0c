/*
 * Checks the object base: references, disposal, properties by name, lookup by helper id, contexts
 * and making objects by class name. Lamp supplies a table of properties through which values are
 * read and written by name, and Room takes a reference to itself while it is being made. A
 * disposed object may still be referenced, so the tests tell disposal from the end of the last
 * reference.
 */
#include "util/Object.h"

#include <gtest/gtest.h>

#include "util/util.h"

using namespace util;

struct Lamp : Object {
  std::string Colour() const { return fColour; }
  void SetColour(const std::string& colour) { fColour = colour; }
  int Watts() const { return fWatts; }
  void SetWatts(int watts) { fWatts = watts; }
  std::optional<int> Limit() const { return fLimit; }
  void SetLimit(std::optional<int> limit) { fLimit = limit; }
  // Extends the base table, so Object's own properties remain reachable; the static is built once,
  // on the first call.
  const Properties& Table() const override {
    static const Properties t = Extend(Object::Table(), {Prop("Colour", &Lamp::Colour, &Lamp::SetColour),
                                                         Prop("Watts", &Lamp::Watts, &Lamp::SetWatts),
                                                         Prop("Limit", &Lamp::Limit, &Lamp::SetLimit)});
    return t;
  }
  std::string fColour = "white";
  int fWatts = 0;
  std::optional<int> fLimit;
};

struct Room : Object {
  // At this point a reference to the object can already be made. It is held weakly, since a strong
  // one would keep the room alive for good.
  void Construct() override { self = RefTo(this); }
  Weak<Room> self;
};

TEST(Ref, AnEmptyOneThrowsAndNamesTheClass) {
  const Ref<Lamp> none;
  try {
    none->Watts();
    FAIL();
  } catch (const NullError& e) {
    EXPECT_STREQ("null reference: Lamp", e.what());
  }
}

TEST(Object, KnowsItselfFromConstructOn) {
  const Ref<Room> room = Make<Room>();
  EXPECT_EQ(room, room->self.lock());
}

TEST(Object, ADisposedOneHearsNothingMore) {
  Signal<> bell;
  int rings = 0;
  const Ref<Lamp> lamp = Make<Lamp>();
  // Two ways to tie a callback to an object: a wrapper that checks for the living object when
  // called, and a kept connection that ends with it.
  const std::function<void()> later = WhileAlive(lamp.get(), [&] { ++rings; });
  lamp->Keep(bell.add([&] { ++rings; }));
  bell.dispatch();
  later();
  EXPECT_EQ(2, rings);
  lamp->dispose();
  // A second disposal must do no harm. The reference still holds the lamp, so it is disposal alone
  // that silences both callbacks.
  lamp->dispose();
  bell.dispatch();
  later();
  EXPECT_EQ(2, rings);
}

TEST(Properties, AreReadAndWrittenByNameAndUnknownOnesSkipped) {
  const Ref<Lamp> lamp = Make<Lamp>();
  // "Smell" is unknown and must not stop the entries after it. 60.9 is cut to 60 on its way to an
  // int.
  SetProperties(*lamp, {{"Colour", "red"}, {"Smell", "none"}, {"Watts", 60.9}, {"Limit", 5}});
  EXPECT_EQ(Var("red"), GetProperty(*lamp, "Colour"));
  EXPECT_EQ(60, lamp->Watts());
  EXPECT_EQ(Var(5), GetProperty(*lamp, "Limit"));
  SetProperty(*lamp, "Limit", nullptr);
  EXPECT_EQ(std::nullopt, lamp->Limit());
  EXPECT_FALSE(SetProperty(*lamp, "Smell", 1));
}

TEST(InstanceCounter, FindsTheLivingByTheirIdsInOrderOfRegistration) {
  Ref<Lamp> first = Make<Lamp>(), second = Make<Lamp>(), third = Make<Lamp>();
  for (const auto& lamp : {first, second, third}) InstanceCounter::Register(*lamp);
  // The ids are given in another order than the registration, which alone decides who is found
  // first.
  third->SetHelperId("desk");
  first->SetHelperId("desk");
  second->SetHelperId("desk");
  EXPECT_EQ(first, InstanceCounter::GetByHelperId("desk"));
  first->SetHelperId("");
  EXPECT_EQ(second, InstanceCounter::GetByHelperId("desk"));
  second->dispose();
  EXPECT_EQ(1u, InstanceCounter::GetAllByHelperId("desk").size());
  // Dropping the last reference is enough to leave the lookup. first no longer has this id but is
  // alive, so Counts still finds one Lamp.
  third = nullptr;
  EXPECT_EQ(nullptr, InstanceCounter::GetByHelperId("desk"));
  EXPECT_EQ((std::map<std::string, int>{{"Lamp", 1}}), InstanceCounter::Counts());
}

TEST(Context, TwoPlayersShareNothing) {
  Context::Of<int>() = 1;
  Context other;
  {
    // Makes other the current context until the end of the block; its int starts at 0 and the
    // outer 1 is back afterwards.
    Context::Use turn(other);
    EXPECT_EQ(0, Context::Of<int>());
    Context::Of<int>() = 2;
  }
  EXPECT_EQ(1, Context::Of<int>());
}

TEST(Class, MakesByName) {
  Register<Lamp>();
  EXPECT_TRUE(As<Lamp>(MakeByName("Lamp")));
  EXPECT_THROW(MakeByName("Chandelier"), std::invalid_argument);
  EXPECT_EQ(Class<Lamp>(), Class<Lamp>());
  EXPECT_FALSE(Class<Lamp>() == Class<Room>());
  // A factory written by hand equals neither the class's own nor even a copy of itself, although
  // it names the same type.
  const Factory own = {typeid(Lamp), [] { return Ref<Object>(Make<Lamp>()); }};
  EXPECT_FALSE(own == Class<Lamp>() || own == Factory(own));
}
