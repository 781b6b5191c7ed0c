/*
 * Checks the order in which a signal calls its listeners and what happens when they subscribe,
 * unsubscribe or dispatch while it is calling. A subscription lasts as long as its connection, so
 * the tests hold connections in variables and end them by assigning an empty one. Most listeners
 * append a word to a journal, whose text then shows who was called and in which order.
 */
#include "util/Signal.h"

#include <gtest/gtest.h>

#include "util/util.h"

using namespace util;

struct Journal {
  std::string text;
  // The listener keeps pointers to the journal and the word, so both must outlive every call.
  auto Writes(const char* word) {
    return [this, word] { text += word; };
  }
};

TEST(Signal, CallsInOrderOfSubscriptionAndTheFirstOnesFirst) {
  Signal<int> signal;
  Journal journal;
  // These listeners take no parameter although the signal passes an int.
  Connection a = signal.add(journal.Writes("a")), b = signal.add(journal.Writes("b"));
  Connection c = signal.addFirst([&](int n) { journal.text += std::to_string(n); });
  signal.dispatch(7);
  EXPECT_EQ("7ab", journal.text);
}

TEST(Signal, AListenerAddedDuringADispatchWaitsForTheNextOne) {
  Signal<> signal;
  Journal journal;
  std::vector<Connection> more;
  Connection a = signal.add([&] { more.push_back(signal.add(journal.Writes("n"))); });
  Connection b = signal.add(journal.Writes("b"));
  signal.dispatch();
  EXPECT_EQ("b", journal.text);
  // Calls the listener added last time, but not the one being added now, hence a single "n".
  signal.dispatch();
  EXPECT_EQ("bbn", journal.text);
}

TEST(Signal, AListenerRemovedDuringADispatchIsNotCalled) {
  Signal<> signal;
  Journal journal;
  Connection second;
  Connection first = signal.add([&] { second = {}; });
  second = signal.add(journal.Writes("second"));
  signal.dispatch();
  EXPECT_EQ("", journal.text);
}

TEST(Signal, OnceMeansOnceEvenWhenItDispatchesAgain) {
  Signal<> signal;
  int calls = 0;
  // The subscription must end before the listener runs, or the inner dispatch would call it again
  // without end.
  Connection once = signal.addOnce([&] {
    ++calls;
    signal.dispatch();
  });
  signal.dispatch();
  signal.dispatch();
  EXPECT_EQ(1, calls);
}

TEST(Signal, AListenerMayDestroyTheSignalAndItself) {
  auto signal = std::make_unique<Signal<>>();
  Journal journal;
  Connection self;
  // precious is read after the connection and the signal are gone, so the running dispatch has to
  // keep the listener alive, and the next one too.
  self = signal->add([&, precious = std::make_shared<std::string>("still here")] {
    self = {};
    signal = nullptr;
    journal.text += *precious;
  });
  Connection after = signal->add(journal.Writes(", and so is the next"));
  signal->dispatch();
  EXPECT_EQ("still here, and so is the next", journal.text);
}

TEST(Signal, WhatAListenerCapturedGoesWithItsConnection) {
  Signal<> signal;
  auto captured = std::make_shared<int>(1);
  Connection connection = signal.add([captured] {});
  // One owner is the test, the other the listener.
  EXPECT_EQ(2, captured.use_count());
  connection = {};
  EXPECT_EQ(1, captured.use_count());
}

TEST(Signal, ManySubscriptionsThatEndLeaveNothingBehind) {
  Signal<> signal;
  Journal journal;
  for (int i = 0; i < 100000; ++i) Connection passing = signal.add(journal.Writes("x"));  // quadratic if kept
  signal.dispatch();
  EXPECT_EQ("", journal.text);
}

TEST(Signal, HigherPrioritiesHearFirstAndEqualOnesInOrder) {
  Signal<> signal;
  Journal journal;
  // The greatest int is compared with -1 here, where a comparison by subtraction would overflow.
  // Plain subscriptions rank between 5 and -1.
  Connection a = signal.add(journal.Writes("c")), b = signal.addWithPriority(2147483647, journal.Writes("a")),
             c = signal.addWithPriority(5, journal.Writes("b")), d = signal.add(journal.Writes("d")),
             e = signal.addWithPriority(-1, journal.Writes("e"));
  signal.dispatch();
  EXPECT_EQ("abcde", journal.text);
}
