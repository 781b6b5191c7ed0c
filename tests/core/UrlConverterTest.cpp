/*
 * Checks how addresses below the content address become addresses of files on the device. Files
 * are laid out in a package and a storage folder, and each address is then converted and compared.
 */
#include "core/UrlConverter.h"

#include <gtest/gtest.h>

#include "platform/data/Files.h"
#include "tests/support/TemporaryFolder.h"

using namespace core;

TEST(UrlConverter, WhatIsOnTheDeviceIsNotFetched) {
  const TemporaryFolder folder;
  platform::Files& files = platform::Files::Current();
  files.open(folder.path + "/package", folder.path + "/storage");
  platform::Folder package(folder.path + "/package");
  // The package holds files by their bare path, the storage holds them below cdn/. A file in both
  // is taken from the storage, where the newer one lies.
  for (const char* name : {"!h/both.png", "!h/installed.png"}) package.write(name, Bytes("old"));
  files.storage().write("cdn/!h/both.png", Bytes("new"));

  const MobileUrlConverter converter("http://Content/hm/");
  const std::string installed = package.urlOf("!h/installed.png");
  // The content address matches in any case, but only at the start of an address. Whatever has no
  // file on the device comes back unchanged, as do the bare content address, an empty one and a
  // path with "..".
  const std::pair<std::string, std::string> cases[] = {
      {"http://Content/hm/!h/both.png", files.storage().urlOf("cdn/!h/both.png")},
      {"http://Content/hm/!h/installed.png", installed},
      {"HTTP://content/HM/!h/installed.png", installed},
      {"http://Content/hm/!h/neither.png", "http://Content/hm/!h/neither.png"},
      {"http://Content/hm/../!h/installed.png", "http://Content/hm/../!h/installed.png"},
      {"http://other/?http://Content/hm/!h/both.png", "http://other/?http://Content/hm/!h/both.png"},
      {"http://Content/hm/", "http://Content/hm/"},
      {"", ""},
  };
  for (const auto& [url, converted] : cases) EXPECT_EQ(converted, converter.ConvertUrl(url)) << url;
}
