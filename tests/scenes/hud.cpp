// What stands around the world of a new player. With the button they are rich, and read a language that is a
// third longer.
#include "hm/HMHeader.h"
#include "larch/data/CResource.h"
#include "larch/data/PlayerResources.h"
#include "larch/hud/QuestLog.h"
#include "platform/display/Quad.h"
#include "platform/display/Stage.h"
#include "tests/scenes/Scene.h"
#include "tests/scenes/game/Hollowmere.h"

using namespace ui;

constexpr std::pair<int, int> kRiches[] = {{larch::CResource::COINS, 994999},
                                           {larch::CResource::CASH, 999984},
                                           {larch::CResource::CRYSTAL, 1250000},
                                           {larch::CResource::FOOD, 999799},
                                           {larch::CResource::XP, 25000000}};

static void Build(Sprite& place) {
  place.removeChildren(true);
  const double width = place.stage()->width();
  const Ref<larch::Header> header = Add(place, hm::HMHeader());
  header->setX((width - header->width()) / 2);
  Add(place, Make<larch::QuestLog>(), {0, 120});
}

SCENE(hud) {
  root.addChild(Make<platform::Quad>(4000, 4000, 0x7DB46C));
  const Ref<Sprite> place = Add(root, Make<Sprite>());
  Hollowmere::Start(root, [&root, place] {
    const Ref<Button> more = Add(root, Make<Button>("More"), {320, 300, 120});
    more->SetHelperId("more");
    more->Keep(more->OnRelease.add([place] {
      Hollowmere::SpeakLonger();
      Build(*place);
      for (const auto& [resource, amount] : kRiches)
        larch::PlayerResources::Instance()->AdjustResource({.ResourceId = resource, .Amount = amount});
    }));
    Build(*place);
  });
}
