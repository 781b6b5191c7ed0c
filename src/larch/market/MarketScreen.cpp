#include "larch/market/MarketScreen.h"

#include "base/text/LocalizationManager.h"
#include "larch/data/DisplayOrder.h"
#include "larch/data/PlayerUnits.h"
#include "larch/data/PlayerWorld.h"
#include "larch/market/MarketTileRenderer.h"
#include "larch/rules/RevisionManager.h"
#include "ui/layout/TiledLayout.h"

namespace larch {

using Items = std::vector<Ref<MarketItem>>;

struct MarketScreen::Tab : Object {
  int id = 0;  // of a category or an element
  std::string caption, icon;
  std::function<Items()> items;
};

namespace {

using Tab = MarketScreen::Tab;
using Tabs = std::vector<Ref<Tab>>;

template <class T>
Items Shown(const std::vector<Ref<T>>& records) {
  Items items;
  for (const Ref<T>& record : records) items.push_back(MarketItem::Of(record));
  return items;
}

Ref<Tab> MakeTab(const std::string& caption, std::function<Items()> items, int id = 0,
                 const std::string& icon = "") {
  const Ref<Tab> tab = Make<Tab>();
  tab->id = id;
  tab->caption = caption;
  tab->icon = icon;
  tab->items = std::move(items);
  return tab;
}

Tabs TabsOfBuildings() {
  Tabs tabs;
  if (!RevisionManager::Instance()->NewBuildings().empty())
    tabs.push_back(MakeTab(base::Lang("new-lb"), [] {
      return Shown(InDisplayOrder(RevisionManager::Instance()->NewBuildings()));
    }));
  tabs.push_back(MakeTab(base::Lang("all-lb"), [] {
    std::vector<Ref<Building>> all = Building::Available();
    std::erase_if(all, [](const auto& each) { return each->BuildingCategoryId == BuildingCategory::DECOR; });
    return Shown(InDisplayOrder(all));
  }));
  for (const Ref<BuildingCategory>& category : InDisplayOrder(BuildingCategory::All()))
    tabs.push_back(MakeTab(
        category->Name(), [category] { return Shown(category->Buildings()); }, category->Id));
  return tabs;
}

Tabs TabsOfPets() {
  Tabs tabs = {MakeTab(base::Lang("all-lb"), [] { return Shown(Unit::AllOrdered()); })};
  for (const Ref<Element>& element : Element::AllOrdered())
    if (element->Id != 10 && element->Id != 11)  // no pets have these
      tabs.push_back(MakeTab(
          "", [element] { return Shown(element->Units()); }, element->Id, element->GetIconUrl()));
  tabs.push_back(MakeTab(base::Lang("unit-category-epic-lb"), [] {
    std::vector<Ref<Unit>> all = Unit::Available();
    std::erase_if(all, [](const auto& each) { return each->RankId != UnitRank::EPIC; });
    return Shown(InDisplayOrder(all));
  }));
  tabs.push_back(MakeTab(base::Lang("offer-lb"), [] {
    std::vector<Ref<Unit>> all = Unit::Available();
    std::erase_if(all, [](const auto& each) { return each->OfferPetDisplayOrder() <= 0; });
    std::stable_sort(all.begin(), all.end(), [](const auto& a, const auto& b) {
      return a->OfferPetDisplayOrder() < b->OfferPetDisplayOrder();
    });
    return Shown(all);
  }));
  return tabs;
}

Tabs TabsOfStorage() {
  return {MakeTab(base::Lang("units-text-lb"), [] { return Shown(PlayerUnits::Instance()->StoredUnits()); }),
          MakeTab(base::Lang("buildings-text-lb"),
                  [] { return Shown(PlayerWorld::Instance()->StoredObjects()); })};
}

void ShowTabOn(Button& button, const Var& item) {
  const Ref<Tab> tab = As<Tab>(item);
  button.SetCaption(tab->caption);
  button.SetIcon(Look::DEFAULT, tab->icon.empty() ? nullptr : DynamicSprite::Get("ui", tab->icon));
}

}  // namespace

void MarketScreen::Initialize() {
  SetSize(Scaled(740), Scaled(480));
  InitializeList();
  InitializeTabs();
  if (fMode == STORAGE) Keep(EachSecond([this] { ForgetGone(); }));
}

void MarketScreen::InitializeList() {
  const Ref<ui::TiledColumnsLayout> columns = Make<ui::TiledColumnsLayout>();
  columns->SetUseSquareTiles(false);
  columns->SetHorizontalAlign(ui::Align::LEFT);
  columns->SetGap(Scaled(MarketTileRenderer::GAP));
  fItems = TileList<MarketTileRenderer>();
  fItems->SetLayout(columns);
  Add(fItems, {19, 54, 702, 406});
  Keep(fItems->OnChange.add([this] {
    const Ref<MarketItem> item = As<MarketItem>(fItems->SelectedItem());
    if (!item) return;
    fItems->SetSelectedIndex(-1);  // so that it can be pressed again
    if (item->Buy) item->Buy(WhileAlive(this, [this] { Close(); }));
  }));
  if (SystemCore::IsMobile()) return;
  AddArrow(0, LarchTheme::BUTTON_ARROW_PREVIOUS_PINK, -3);
  AddArrow(718, LarchTheme::BUTTON_ARROW_NEXT_PINK, 3);
}

void MarketScreen::AddArrow(double x, Literal style, int columns) {
  const Ref<Button> arrow = Add(Make<Button>("", style), {x, 230});
  fArrows.push_back(arrow);
  Keep(arrow->OnRelease.add([this, columns] {
    const double step = Scaled(MarketTileRenderer::WIDTH + MarketTileRenderer::GAP) * columns;
    fItems->ScrollToPosition(
        std::clamp(fItems->HorizontalScrollPosition() + step, 0.0, fItems->MaxHorizontalScrollPosition()),
        ui::Axis::HORIZONTAL, 0.3);
  }));
}

void MarketScreen::InitializeTabs() {
  const Tabs tabs = fMode == BUILDINGS ? TabsOfBuildings() : fMode == PETS ? TabsOfPets() : TabsOfStorage();
  fTabs = Add(Make<ui::TabBar>(), {12, 6, fMode == STORAGE ? 220.0 : 717.0, 40});
  fTabs->SetCustomTabName(std::string(LarchTheme::TAB_PINK));
  fTabs->SetTabInitializer(ShowTabOn);
  fTabs->SetDataProvider(Make<base::ListCollection>(tabs));
  fTabs->Validate();
  for (size_t i = 0; i < tabs.size(); ++i)
    if (fTabId > 0 && tabs[i]->id == fTabId) fTabs->SetSelectedIndex(int(i));
  Keep(fTabs->OnChange.add([this] { ShowTab(); }));
  ShowTab();
}

void MarketScreen::ShowTab() {
  const Ref<Tab> tab = As<Tab>(fTabs->SelectedItem());
  if (!tab) return;
  const Items items = tab->items();
  fItems->SetDataProvider(Make<base::ListCollection>(items));
  for (const Ref<DisplayObject>& arrow : fArrows) arrow->setVisible(items.size() > 6);
  ShowRecord();
}

// What is sold leaves its tile when the store has agreed.
void MarketScreen::ForgetGone() {
  const Ref<Tab> tab = As<Tab>(fTabs->SelectedItem());
  if (tab && int(tab->items().size()) != fItems->DataProvider()->Length()) ShowTab();
}

void MarketScreen::ShowRecord() {
  const int wanted = std::exchange(fRecordId, -1);
  if (wanted < 1) return;
  const std::string id =
      fMode == PETS ? Unit::Get(wanted)->MarketTileHelperId() : Building::Get(wanted)->MarketTileHelperId();
  const Ref<std::vector<Ref<MarketItem>>> items = fItems->DataProvider()->Data<Ref<MarketItem>>();
  for (size_t i = 0; i < items->size(); ++i)
    if ((*items)[i]->HelperId == id) return fItems->ScrollToDisplayIndex(int(i), 0.5);
}

}  // namespace larch
