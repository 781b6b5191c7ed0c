// Tiles that no window has yet, as their lists show them.
#include "larch/friends/FriendTiles.h"
#include "larch/market/PackTiles.h"
#include "larch/pets/UnitGenericTileRenderer.h"
#include "larch/pets/UnitTileRenderer.h"
#include "larch/rules/Purchase.h"
#include "platform/display/Quad.h"
#include "tests/scenes/Scene.h"
#include "tests/scenes/game/Hollowmere.h"

using namespace larch;

template <class Tile, class Item>
static void Show(Sprite& root, const std::vector<Ref<Item>>& items, const ui::At& at) {
  Fill(*ui::Add(root, TileList<Tile>(4, "none", ui::Axis::HORIZONTAL), at), items);
}

SCENE(tiles) {
  root.addChild(Make<platform::Quad>(4000, 4000, 0xFFF3DA));
  Hollowmere::Start(root, [&root] {
    std::vector<Ref<MarketItem>> packs;
    for (const PurchaseObject& pack : Purchase::CoinPrices()) packs.push_back(MarketItem::Of(pack));
    Show<AdjustResourceTileRenderer>(root, packs, {10, 10, 470, 240});
    std::vector<Ref<Wearable>> effects;
    for (const Effects& effect : Effects::EffectsList()) effects.push_back(Make<Wearable>(effect));
    Show<SpecialEffectsTileRenderer>(root, effects, {490, 10, 440, 245});
    Show<NotEnoughResourcesTileRenderer, Shortfall>(
        root, {Make<Shortfall>(CResourceItem{CResource::COINS, 120000})}, {10, 262, 450, 76});
    const Ref<PlayerUnit> pet = PlayerUnit::Create(5, 1);
    pet->SetLevel(9);
    const Ref<UniverseObject> site = UniverseObject::Create(*Building::Get(Building::PET_MARKET), 0, 0);
    site->ConstructionState->BeginBuild(0);
    Show<UnitTileRenderer, Object>(root, {pet, site}, {480, 262, 300, 136});
    Show<PetPickerTileRenderer, PlayerUnit>(root, {pet}, {790, 262, 128, 136});
    Show<SendGiftsTileRenderer, Gift>(root, {Make<Gift>(1), Make<Gift>(14)}, {10, 410, 290, 143});
    Show<SelectedInviteFriendsTileRenderer, beacon::SNUser>(
        root, {Make<beacon::SNUser>("7", "Ann", "Lee", false)}, {330, 470, 390, 18});
  });
}
