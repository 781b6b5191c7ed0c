#include "platform/data/Package.h"

#include <gtest/gtest.h>

#include "tests/support/Damage.h"

using namespace platform;

TEST(Package, ComesBackAsItWasWritten) {
  const Package package{{{Package::TEXT, "ATLAS_INFO", Bytes("é")}, {Package::FRAME, "", Bytes(70000, 7)}}};
  const Bytes bytes = package.write();
  EXPECT_EQ(std::string_view("PAK1\x01\x0A"
                             "ATLAS_INFO\0\0\0\x02é\x04\0\0\x01\x11\x70\x07",
                             28),
            bytes.Text().substr(0, 28));
  const auto read = Package::Read(bytes);
  ASSERT_TRUE(read && read->entries.size() == 2);
  EXPECT_EQ("ATLAS_INFO", read->entries[0].name);
  EXPECT_EQ(package.entries[1].content, read->entries[1].content);
}

TEST(Package, ADamagedOneIsRefused) {
  const Bytes bytes = Package{{{Package::BYTES, "name", Bytes("content")}}}.write();
  EXPECT_EQ("damaged package: cut off", Package::Read(Bytes(bytes.begin(), bytes.end() - 1)).error);
  EXPECT_EQ("damaged package: unknown kind of file", Package::Read(Bytes("CWS")).error);
  ReadDamaged(bytes, 2000, [](const Bytes& damaged) { Package::Read(damaged); });
}
