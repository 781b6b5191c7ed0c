// Progress bars, check boxes and tabs in each of their states.
#include "platform/display/Quad.h"
#include "tests/scenes/Scene.h"
#include "tests/scenes/plain/PlainTheme.h"
#include "ui/ProgressBar.h"
#include "ui/button/CheckBox.h"
#include "ui/button/TabBar.h"
#include "ui/text/Label.h"

using namespace ui;

static Ref<TabBar> Tabs(const std::string& id, const std::vector<std::string>& captions) {
  const Ref<TabBar> bar = Make<TabBar>();
  bar->SetHelperId(id);
  bar->SetDataProvider(Make<base::ListCollection>(Vars(captions.begin(), captions.end())));
  return bar;
}

SCENE(bars) {
  PlainTheme::Start();
  root.addChild(Make<platform::Quad>(4000, 4000, 0x3B7A57));

  double y = 20;
  for (const double value : {0, 1, 10, 50, 99, 100}) {
    const Ref<ProgressBar> bar = Make<ProgressBar>();
    bar->SetMaximum(100);
    bar->SetValue(value);
    bar->SetSize(220, 18);
    Add(root, bar, {20, y});
    y += 26;
  }
  const Ref<ProgressBar> disabled = Make<ProgressBar>(), upright = Make<ProgressBar>();
  for (const Ref<ProgressBar>& bar : {disabled, upright}) {
    bar->SetMaximum(3);
    bar->SetValue(2);
  }
  disabled->SetIsEnabled(false);
  disabled->SetSize(220, 18);
  Add(root, disabled, {20, y});
  upright->SetDirection(Axis::VERTICAL);
  upright->SetSize(18, 174);
  Add(root, upright, {260, 20});

  y = 20;
  for (const bool isEnabled : {true, false}) {
    for (const bool isSelected : {false, true}) {
      const Ref<CheckBox> box = Make<CheckBox>(isSelected ? "Музыка" : "Sounds");
      box->SetHelperId(isEnabled ? isSelected ? "music" : "sounds" : "");
      box->SetIsSelected(isSelected);
      box->SetIsEnabled(isEnabled);
      Add(root, box, {320, y});
      y += 34;
    }
  }

  const Ref<TabBar> wide = Tabs("wide-", {"Todos", "Μαλλί", "Гонки", "Four"});
  wide->setWidth(400);
  wide->SetGap(-1);
  Add(root, wide, {20, 230});
  const Ref<Label> chosen = Add(root, Make<Label>(), {20, 270});
  chosen->SetHelperId("chosen");
  wide->Keep(wide->OnChange.add([chosen](TabBar& bar) { chosen->SetText(ToText(bar.SelectedItem())); }));

  const Ref<TabBar> natural = Tabs("natural-", {"as", "wide as", "needed"});
  natural->SetSelectedIndex(1);
  natural->SetGap(4);
  Add(root, natural, {20, 310});
  const Ref<TabBar> column = Tabs("column-", {"Pets", "Eggs", "Food"});
  column->SetDirection(Axis::VERTICAL);
  column->SetGap(2);
  Add(root, column, {460, 20});
  const Ref<TabBar> asleep = Tabs("asleep-", {"not", "now"});
  asleep->SetIsEnabled(false);
  Add(root, asleep, {460, 230});
}
