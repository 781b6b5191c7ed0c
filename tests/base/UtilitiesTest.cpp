/*
 * Checks small helpers for waiting, calling back, delayed checking, caching and file names. Time
 * moves when Advance pushes the runtime's clock on by some milliseconds, so delays can be tested
 * to the exact millisecond. Counters and strings changed by the callbacks show how often and in
 * what order they ran.
 */
#include <gtest/gtest.h>

#include "base/CallbackHelper.h"
#include "base/IInitializable.h"
#include "base/PictureUtils.h"
#include "base/TimeCache.h"
#include "base/list/ValidationList.h"

using namespace base;

static void Advance(int64_t ms) { platform::Runtime::Current().advance(ms); }

TEST(IInitializable, ThoseWhoWaitGoOnOnceWhenItIsReady) {
  struct Service : IInitializable {
    void Init() override { DispatchInit(); }
  } service;
  std::string heard;
  const auto early = service.WhenInit([&] { heard += service.IsInit() ? "early " : "too early "; });
  service.Init();
  service.Init();
  const auto late = service.WhenInit([&] { heard += "late"; });
  EXPECT_EQ("early late", heard);
}

TEST(CallbackHelper, CallsEachKeyOnce) {
  CallbackHelper<int> callbacks;
  int sum = 0;
  const auto add = [&](int n) { sum += n; };
  for (const char* key : {"k", "k", "", ""}) callbacks.Register("a", add, key);
  // Registered while the dispatch runs, this one has to wait: the first sum stays 3, and the next
  // dispatch of 10 reaches it alone and gives 13.
  callbacks.Register("a", [&](int) { callbacks.Register("a", add); });
  callbacks.Dispatch("b", 100);
  callbacks.DispatchAndDispose("a", 1);
  EXPECT_EQ(3, sum);
  callbacks.Dispatch("a", 10);
  EXPECT_EQ(13, sum);
}

TEST(ValidationList, CallsBackOnceForSeveralChanges) {
  int calls = 0;
  ValidationList list(
      15, [&] { ++calls; }, true);
  Advance(14);
  EXPECT_TRUE(calls == 0 && list.IsInvalid("size") && !list.IsValid());
  Advance(1);
  EXPECT_EQ(1, calls);
  list.ValidateAll();
  for (const char* item : {"size", "colour", "size"}) list.Invalidate(item);
  list.Validate("colour");
  EXPECT_TRUE(list.IsValid() && list.IsInvalid("size") && list.IsValid("colour"));
  Advance(50);
  EXPECT_EQ(2, calls);
  // InvalidateAll calls back without waiting for the 15 ms, while dispose drops the call still
  // pending for "size".
  list.InvalidateAll();
  EXPECT_EQ(3, calls);
  list.Invalidate("size");
  list.dispose();
  Advance(50);
  EXPECT_EQ(3, calls);
}

TEST(TimeCache, ForgetsWhatIsOld) {
  TimeCache<int> cache(3);
  cache.Set("a", 1);
  // The last millisecond still counts: 3000 ms finds the value, 3001 does not. ResetItem can bring
  // it back, so an old value is hidden rather than lost.
  Advance(3000);
  EXPECT_EQ(1, cache.Get("a"));
  Advance(1);
  EXPECT_EQ(std::nullopt, cache.Get("a"));
  EXPECT_TRUE(cache.ResetItem("a") && cache.Get("a") == 1);
  EXPECT_TRUE(cache.Expire("a") && !cache.Get("a"));
  EXPECT_FALSE(cache.Expire("b"));
}

TEST(PictureUtils, GivesTheExtension) {
  EXPECT_EQ("gif", PictureUtils::GetExtension("http://a.example/b.c/face.gif"));
  EXPECT_EQ("photo", PictureUtils::GetExtension("photo"));
  EXPECT_EQ("", PictureUtils::GetExtension(""));
}
