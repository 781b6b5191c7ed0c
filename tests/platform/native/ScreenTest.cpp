// The native stage in the picture of a whole window.
#include <gtest/gtest.h>

#include "platform/Input.h"
#include "platform/display/Display.h"
#include "platform/display/Quad.h"
#include "platform/native/InputField.h"
#include "platform/sdl/Host.h"
#include "tests/platform/text/Faces.h"

using namespace platform;

TEST(Screen, WhatIsTypedStandsAboveTheGame) {
  Host host({.width = 200, .height = 60, .isOffscreen = true});
  Fonts::Current().add("Body", FontFile("DejaVuSans.ttf"));
  Display::Current().start({0, 0, 200, 60}, [] { return Make<Quad>(200, 60, 0x2060C0); });
  const Ref<InputField> field = Make<InputField>();
  // The fractional x is deliberate: drawing the text there unrounded would smear its edges over
  // neighbouring pixels, and the count of pure white below would fall.
  field->setFormat({"Body", 20, 0xFFFFFF});
  field->setX(50.4);
  field->setWidth(140);
  field->setHeight(30);
  NativeStage::Current()->addChild(field);
  Runtime::Current().advance(20);

  const auto ink = [] {
    const Ref<Bitmap> picture = Display::Current().picture();
    EXPECT_EQ(0xFF2060C0, picture->pixel(10, 10));
    // Counts only opaque, fully white pixels, so blended letter edges add nothing. The pixel at
    // (10, 10) lies left of the field and must show the quad's colour, made opaque.
    return std::count(picture->pixels().begin(), picture->pixels().end(), 0xFFFFFFFF);
  };
  EXPECT_EQ(0, ink());
  Input::Current().pressPointer({100, 10});
  Input::Current().releasePointer({100, 10});
  Input::Current().type("Щука");
  Runtime::Current().advance(20);
  const auto withCaret = ink();
  EXPECT_GT(withCaret, 100);  // whole white pixels: the text is sharp although the field stands between two
  // Nothing is typed in between, so the drop in white pixels is the caret blinking out.
  Runtime::Current().advance(500);
  EXPECT_LT(ink(), withCaret);
}
