/*
 * Runs chains of actions on driven time and writes down what they call. The texts are gathered in
 * one string, so a call that is missing, doubled or out of order spoils the comparison. Chains
 * start with Start, play while the time advances, and must keep themselves alive when nobody else
 * holds them.
 */
#include "base/ActionChain.h"

#include <gtest/gtest.h>

using namespace base;

struct ActionChainTest : testing::Test {
  platform::Runtime& time = platform::Runtime::Current();
  std::string heard;
  Ref<Action> Say(const std::string& word) {
    // The time is added to the word, so "b20" shows that b came after 20 ms.
    return Make<FunctionAction>([this, word] { heard += word + std::to_string(time.counterMs()) + " "; });
  }
};

TEST_F(ActionChainTest, ADelayedCallComesOnceThoughNobodyHoldsIt) {
  Make<DelayedCallAction>(1000, [&] { heard += "3"; })->Start();
  // Even less than a millisecond is a wait: the call does not come within Start.
  Make<DelayedCallAction>(0.2, [&] { heard += "now"; })->Start();
  EXPECT_EQ("", heard);
  time.advance(999);
  EXPECT_EQ("now", heard);
  time.advance(5000);
  EXPECT_EQ("now3", heard);
  EXPECT_EQ(0u, time.pendingTimers());
}

TEST_F(ActionChainTest, ChainsNestAndPlayInOrder) {
  const auto inner = Make<ActionChain>(std::deque<Ref<Action>>{Make<PauseAction>(20), Say("b")});
  auto chain = Make<ActionChain>(std::deque<Ref<Action>>{Say("a"), inner, Make<PauseAction>(10), Say("c")});
  chain->Keep(chain->OnCompleted.add([&] { heard += "end"; }));
  chain->Start();
  // Starting a running chain again changes nothing; otherwise "a" would be heard twice.
  chain->Start();
  chain = nullptr;
  time.advance(100);
  EXPECT_EQ("a0 b20 c30 end", heard);
}

TEST_F(ActionChainTest, AStoppedChainGoesOnWithTheNextAction) {
  const auto chain = Make<DelayedCallAction>(1000, [&] { heard += "call"; });
  chain->Start();
  time.advance(10);
  chain->Stop();
  time.advance(2000);
  EXPECT_EQ("", heard);
  // The stopped pause is not made up for: its place is taken by the next action, the call, which
  // comes within Start.
  chain->Start();
  EXPECT_EQ("call", heard);
  EXPECT_FALSE(chain->IsRunning());
}

TEST_F(ActionChainTest, ADisposedChainIsSilentEvenFromItsOwnCall) {
  const auto chain = Make<ActionChain>();
  chain->Push(Make<PauseAction>(10));
  // The word is long enough to need memory of its own, and is read after the chain has been
  // disposed of, so the function must live until it returns.
  chain->Push(Make<FunctionAction>([&, word = std::string("bye, all of you, and thanks")] {
    chain->dispose();
    heard += word.substr(0, 3);
  }));
  chain->Push(Say("never"));
  chain->Keep(chain->OnCompleted.add([&] { heard += "end"; }));
  chain->Start();
  time.advance(100);
  chain->Start();
  EXPECT_EQ("bye", heard);
  EXPECT_EQ(nullptr, chain->GetActionAt(0));
}
