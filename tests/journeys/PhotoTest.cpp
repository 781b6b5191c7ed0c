// What friends get to see is what the player has put together.
#include <gtest/gtest.h>

#include "apps/Entry.h"
#include "apps/Package.h"
#include "apps/pilot/Pilot.h"
#include "beacon/BeaconClient.h"
#include "larch/friends/BackgroundCanvas.h"
#include "larch/player/PlayerUnits.h"
#include "larch/player/PlayerWorld.h"
#include "platform/Runtime.h"
#include "platform/data/Picture.h"
#include "platform/display/Display.h"
#include "platform/display/Stage.h"
#include "platform/sdl/Host.h"
#include "tests/scenes/game/Hollowmere.h"
#include "tests/support/ScriptedNetwork.h"
#include "ui/At.h"

using namespace platform;

struct PhotoTest : testing::Test {
  PhotoTest() {
    OpenPackage();
    host.emplace(Host::Options{.isOffscreen = true});
    Entry::Find("scene:screens").start();
    Runtime::Current().advance(1000);
    Hollowmere::Build(larch::Building::PHOTO_HUT_1, 10, 10, true, nullptr);
    Runtime::Current().advance(100);
  }
  void Do(const std::vector<std::string>& commands) {
    Pilot pilot;
    for (const std::string& command : commands) {
      const std::string answer = pilot.answer(command);
      EXPECT_TRUE(answer.starts_with("{\"ok\":true")) << command << answer;
    }
  }
  std::optional<Host> host;
};

TEST_F(PhotoTest, IsSharedWhenTheNetworkHasTakenIt) {
  ScriptedNetwork& network = *As<ScriptedNetwork>(beacon::BeaconClient::SN());
  const auto share = [&] {
    Do({"tap photo-share", "wait 700"});
    const bool isShared = Pilot().answer("tree").find("Shared!") != std::string::npos;
    Do({"tap info-popup-button", "wait 700"});
    return isShared;
  };
  Do({"tap open-photo", "wait 700", "tap generic-unit-tile-0001", "wait 100"});
  EXPECT_TRUE(share());
  network.photoId = std::nullopt;
  EXPECT_FALSE(share());
  network.takesPhotos = false;
  EXPECT_FALSE(share());
  ASSERT_EQ(2u, network.photos.size()) << "the last was never asked for";
  const Ref<Bitmap> photo = DecodePicture(network.photos.front());
  EXPECT_EQ(610, photo->width());
  EXPECT_EQ(450, photo->height());
}

TEST_F(PhotoTest, ShowsWhoStandsLowerInFrontAndNoMarks) {
  const auto canvas = ui::Add(*Display::Current().stage(), Make<larch::BackgroundCanvas>(), {100, 100});
  const Ref<larch::PlayerUnit> pet = larch::PlayerUnits::Instance()->All().front();
  const auto middle = [&] { return canvas->GetImage()->pixel(24, 24); };
  canvas->AddItem(pet, "ui|icon-coin-48x48");
  const uint32_t coin = middle();
  canvas->AddItem(pet, "ui|icon-gem-48x48");
  const uint32_t gem = middle();
  EXPECT_NE(coin, gem);
  Do({"press 124 124", "move 124 114", "release 124 114"});  // the gem moves up, and so behind the coin
  const Ref<Bitmap> chosen = canvas->GetImage();
  EXPECT_EQ(coin, chosen->pixel(24, 24));
  EXPECT_TRUE(chosen->pixels() == canvas->GetImage()->pixels()) << "the one that was dragged glows";
}
