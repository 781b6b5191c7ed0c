#include "larch/pets/ElementTabs.h"

#include "base/text/LocalizationManager.h"
#include "larch/theme/Bubble.h"
#include "larch/theme/ScreenWords.h"

namespace larch {

static void ShowOn(Button& tab, const Var& item) {
  const Ref<Element> element = As<Element>(item);
  tab.SetHelperId(std::to_string(element ? element->Id : 0));
  tab.SetCaption(element ? "" : base::Lang("all-lb"));
  tab.SetPaddingTop(SystemCore::Scaled(element ? 8 : 16));  // icons are higher than words
  tab.SetCalloutFactory(HintOf(element ? element->Name() : ""));
  tab.SetIcon(Look::DEFAULT, element ? DynamicSprite::Get("ui", element->GetIconUrl()) : nullptr);
}

Ref<ui::TabBar> ElementTabs(const std::function<void(const Ref<Element>&)>& show) {
  std::vector<Ref<Element>> elements = {nullptr};  // all pets
  for (const Ref<Element>& element : Element::AllOrdered())
    if (!element->AllUnits().empty()) elements.push_back(element);
  const Ref<ui::TabBar> tabs = Make<ui::TabBar>();
  tabs->SetCustomTabName(std::string(LarchTheme::TAB_PINK));
  tabs->SetTabInitializer(ShowOn);
  tabs->SetDataProvider(Make<base::ListCollection>(elements));
  tabs->Keep(tabs->OnChange.add([show](ui::TabBar& tabs) { show(As<Element>(tabs.SelectedItem())); }));
  return tabs;
}

PlayerUnits::Pets OfElement(PlayerUnits::Pets pets, const Ref<Element>& element) {
  std::erase_if(pets, [&](const Ref<PlayerUnit>& pet) {
    return !pet->UnitRef() || (element && !pet->UnitRef()->HasElement(element->Id));
  });
  return pets;
}

}  // namespace larch
