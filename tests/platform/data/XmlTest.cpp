#include "platform/data/Xml.h"

#include <gtest/gtest.h>

#include "tests/support/Damage.h"

using namespace platform;

constexpr Literal kDocument = R"(<?xml version="1.0"?>
<!-- servers -->
<config>
  <app target="live"><cdn> http://a/?x=1&amp;y=2 <!-- the old one --> </cdn><empty/></app>
  <app target="dev"><cdn><![CDATA[<b>]]></cdn></app>
  <sprite n="" x="3"/>
</config>)";

TEST(Xml, ReadsElementsTextsAndAttributes) {
  const auto config = Xml::Parse(kDocument);
  ASSERT_TRUE(config);
  const std::vector<Xml> apps = config->all("app");
  ASSERT_EQ(2u, apps.size());
  EXPECT_EQ("http://a/?x=1&y=2", apps[0].textOf("cdn"));
  EXPECT_EQ("", apps[0].textOf("empty") + apps[0].textOf("missing"));
  EXPECT_EQ("<b>", apps[1].textOf("cdn"));
  const Xml& sprite = config->children.back();
  EXPECT_EQ("", *sprite.attribute("n"));
  EXPECT_EQ(nullptr, sprite.attribute("oX"));
  EXPECT_EQ(sprite, *Xml::Parse("<sprite x='3' n=''></sprite>"));
}

TEST(Xml, DamagedDocumentsAreRefused) {
  std::string deep;
  for (int i = 0; i < 100000; ++i) deep += "<a>";
  for (int i = 0; i < 100000; ++i) deep += "</a>";
  for (const std::string& text : {std::string(), std::string("text"), std::string("<a><b></a>"), deep})
    EXPECT_FALSE(Xml::Parse(text)) << text.substr(0, 20);
  EXPECT_EQ("damaged XML: nested too deeply", Log::Entries().back().Message);
  ReadDamaged(Bytes(kDocument), 5000, [](const Bytes& bytes) { Xml::Parse(bytes.Text()); });
}
