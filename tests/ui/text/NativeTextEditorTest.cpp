/*
 * Checks that an object added after a text editor hides it while it has the focus, by counting the
 * different colours along one row of the offscreen picture.
 */
#include "ui/text/NativeTextEditor.h"

#include "platform/display/Quad.h"
#include "platform/sdl/Host.h"
#include "tests/platform/text/Faces.h"
#include "tests/ui/UITest.h"

using namespace ui;

TEST_F(UITest, WhatLiesAboveAnEditorCoversItWhileOneTypes) {
  const platform::Host host{{.isOffscreen = true}};
  platform::Fonts::Current().add("Body", FontFile("DejaVuSans.ttf"));
  const Ref<NativeTextEditor> editor = Add<NativeTextEditor>();
  editor->SetText("ёжик");
  editor->SetSize(100, 20);
  editor->SetFocus();
  const auto colours = [this] {
    Tick(2);
    const Ref<platform::Bitmap> picture = platform::Display::Current().picture();
    std::set<uint32_t> found;
    for (int x = 0; x < 100; ++x) found.insert(picture->pixel(x, 10));
    return found.size();
  };
  // More than two colours mean letters were drawn, not just a flat ground.
  EXPECT_GT(colours(), 2u);
  Add<platform::Quad>(100, 20, 0x3B7A57);
  EXPECT_EQ(1u, colours());
}
