#include "platform/data/ZipFile.h"

#include <gtest/gtest.h>

#include "platform/data/Files.h"
#include "tests/support/Damage.h"
#include "tests/support/TemporaryFolder.h"

using namespace platform;

TEST(ZipFile, ListsAndReadsItsEntries) {
  const auto zip = ZipFile::Open("tests/platform/data/samples/pack.zip");
  ASSERT_TRUE(zip) << zip.error;
  std::string found;
  for (const ZipFile::Entry& entry : zip->entries())
    found += entry.path + " " + (entry.isFolder ? "folder" : std::to_string(zip->read(entry)->size())) + "\n";
  EXPECT_EQ("!h/ folder\n!h/a.txt 3000\n__GFX_VERSION__.txt 3\n", found);
  EXPECT_EQ(Bytes("12\n"), *zip->read(zip->entries()[2]));
}

TEST(ZipFile, DamagedOnesAreRefused) {
  EXPECT_FALSE(ZipFile::Open("tests/platform/data/samples/grey.png"));
  EXPECT_FALSE(ZipFile::Open("tests/platform/data/samples/none.zip"));
  const TemporaryFolder folder;
  Folder files(folder.path);
  const Bytes sample = *Folder("tests/platform/data/samples").read("pack.zip");
  ReadDamaged(sample, 400, [&](const Bytes& bytes) {
    files.write("pack.zip", bytes);
    if (const auto zip = ZipFile::Open(files.path("pack.zip")))
      for (const ZipFile::Entry& entry : zip->entries()) zip->read(entry);
  });
}
