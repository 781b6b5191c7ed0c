/*
 * Checks the scaling of lengths and the listeners of the connection status. Both tests work on
 * static state: the first sets the scale and then reads it through Scaled and Unscaled, the second
 * sets statuses and collects what is told.
 */
#include "core/SystemCore.h"

#include <gtest/gtest.h>

#include "core/NetConnectivity.h"

using namespace core;

TEST(SystemCore, LengthsAreCutBeforeAndAfterTheyAreScaled) {
  EXPECT_EQ(10, SystemCore::Scaled(10.9));
  SystemCore::Set({.IsMobile = true, .AssetsScaleRatio = 1.25});
  EXPECT_EQ(562, SystemCore::Scaled(450));
  // Cut to 10 first, then 10 * 1.25 = 12.5 is cut to 12. Without the first cut it would be 13.
  EXPECT_EQ(12, SystemCore::Scaled(10.9));
  // -3.75 is cut towards zero, not down to -4.
  EXPECT_EQ(-3, SystemCore::Scaled(-3));
  EXPECT_EQ(80, SystemCore::Unscaled(100));
}

TEST(NetConnectivity, TellsOfChangesOnly) {
  std::vector<std::string> heard;
  const Connection listener = NetConnectivity::OnChanged().add(
      [&](const std::string& now, const std::string& before) { heard.push_back(before + ">" + now); });
  NetConnectivity::SetStatus(NetConnectivity::CONNECTED);
  // The same status again adds no entry to the list.
  NetConnectivity::SetStatus(NetConnectivity::CONNECTED);
  NetConnectivity::SetStatus(NetConnectivity::DISCONNECTED);
  EXPECT_EQ((std::vector<std::string>{"na>connected", "connected>disconnected"}), heard);
}
