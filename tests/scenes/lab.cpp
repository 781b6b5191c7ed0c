// The neighbour to copy for a new screen: the lab, with hybrid pets on the left and on the right the chosen
// one, which offers to be researched or shows its recipes.
#include "base/text/Strings.h"
#include "platform/Runtime.h"
#include "platform/display/Quad.h"
#include "tests/scenes/Scene.h"
#include "tests/scenes/plain/PlainTheme.h"
#include "ui/Words.h"

using namespace ui;

namespace {

// ---- What a game has records and rules for

struct Pet : Object {
  Pet(int i, std::string n, uint32_t c, int p, bool owned)
      : id(i), name(std::move(n)), colour(c), price(p), isOwned(owned) {}
  int id;
  std::string name;
  uint32_t colour;
  int price;
  bool isOwned, isResearched = false;
};

struct Recipe : Object {
  Recipe(Ref<Pet> a, Ref<Pet> b, double c) : first(std::move(a)), second(std::move(b)), chance(c) {}
  Ref<Pet> first, second;
  double chance;
};

static const std::vector<Ref<Pet>>& Pets() {
  struct Statics {
    std::vector<Ref<Pet>> all;
  };
  std::vector<Ref<Pet>>& all = Context::Of<Statics>().all;
  constexpr const char* names[] = {"Лавовый ёж", "Steam fox", "Φωτεινή χελώνα", "Mud cat", "Ñandú de hielo"};
  constexpr uint32_t colours[] = {0xD9534F, 0x5AA9E6, 0xFFC145, 0x8D6E63, 0xB388EB};
  for (int i = int(all.size()); i < 24; ++i)
    all.push_back(Make<Pet>(i, names[i % 5] + (" " + std::to_string(i)), colours[i % 5], i % 3 ? 5000 : 30000,
                            i % 2 == 0));
  return all;
}

static void Research(const Ref<Pet>& pet, std::function<void()> done) {
  platform::Runtime::Current().setTimeout(800, [pet, done] {
    pet->isResearched = true;
    done();
  });
}

// ---- Tiles

constexpr uint32_t kInk = 0x2B3A33, kBlue = 0x2F6FB0, kSage = 0xC9D8CF;

static Ref<NineSliceImage> Panel(uint32_t rgb) { return Make<NineSliceImage>(PlainTheme::Panel(rgb)); }
static Ref<platform::Image> Egg() { return PlainTheme::Picture(PlainTheme::Sign::EGG); }

class PetTile : public TileOf<Pet> {
 protected:
  void Initialize() override {
    SetSize(Scaled(290), Scaled(68));
    SetSkin(Look::DEFAULT, Panel(0xE4EFE9));
    SetSkin(Look::HOVER, Panel(0xFFFFFF));
    SetSkin(Look::DEFAULT_SELECTED, Panel(0xFFE9A8));
    fPicture = Add(Egg(), {10, 10, 48, 48});
    fName = Add(Text(PlainTheme::Text(16, kInk)), {70, 14, 200});
    fMark = Add(Text(PlainTheme::Text(12, 0xC2453A)), {70, 40, 200});
  }
  void Render(Pet& pet) override {
    SetHelperId("lab-pet-" + std::to_string(pet.id));
    fPicture->setColour(pet.colour);
    fName->SetText(pet.name);
    fMark->SetText(pet.isResearched ? "" : "unknown recipe");
  }

 private:
  Ref<platform::Image> fPicture;
  Ref<Label> fName, fMark;
};

class RecipeTile : public TileOf<Recipe> {
 protected:
  void Initialize() override {
    SetSize(Scaled(373), Scaled(64));
    SetSkin(Look::DEFAULT, Panel(0xE4EFE9));
    fFirst = Add(Egg(), {10, 8, 48, 48});
    fSecond = Add(Egg(), {90, 8, 48, 48});
    fChance = Add(Text(PlainTheme::Text(16, kInk)), {160, 24, 80});
    const Ref<Button> breed = Add(Make<Button>("Breed"), {260, 16, 100});
    Keep(breed->OnRelease.add([] { PopUpManager::CloseAllPopups(); }));
  }
  void Render(Recipe& recipe) override {
    fFirst->setColour(recipe.first->colour);
    fSecond->setColour(recipe.second->colour);
    fChance->SetText(base::Strings::Format("{0:0}%", recipe.chance * 100));
  }

 private:
  Ref<platform::Image> fFirst, fSecond;
  Ref<Label> fChance;
};

// ---- The screen

class LabScreen : public Screen {
 protected:
  void Initialize() override {
    SetSize(Scaled(750), Scaled(470));
    Add(Panel(kSage), {12, 0, 294, 415});
    fPets = Add(TileList<PetTile>(0, "fixed"), {14, 4, 310, 406});
    fOwned = Add(Make<CheckBox>(), {14, 428});
    fOwned->SetLabelFormat(Look::DEFAULT, PlainTheme::Text(16, kInk));
    fOwned->SetHelperId("lab-owned");
    fOwned->SetIsSelected(true);

    fPanel = Add(Panel(0xFFFFFF), {340, 0, 208, 225});
    fFill = Add(Panel(0xBFE3F5), {348, 8, 191, 175});
    fPicture = Add(Egg(), {380, 30, 128, 128});
    fName = Add(Text(PlainTheme::Text(18, kBlue)), {560, 8, 190});
    fInfo = Add(Text(PlainTheme::Text(18, kInk, "center"), "Nobody knows yet how to breed this pet!"),
                {360, 250, 350});
    fResearch = Add(Make<Button>("", Egg()), {410, 360, 250});
    fResearch->SetIconPosition("right");
    fResearch->SetHelperId("lab-research");
    fRecipesFrame = Add(Panel(kSage), {340, 240, 394, 182});
    fRecipes = Add(TileList<RecipeTile>(30), {350, 252, 373, 160});
    fPrompt =
        Add(Text(PlainTheme::Text(20, kBlue, "center"), "Choose a pet to see its recipes!"), {360, 120, 350});

    Keep(fPets->OnChange.add([this] { Invalidate(); }));
    Keep(fOwned->OnChange.add([this] { ListPets(); }));
    Keep(fResearch->OnRelease.add([this] { BeginResearch(); }));
    ListPets();
  }

  void Draw() override {
    const Ref<Pet> pet = As<Pet>(fPets->SelectedItem());
    const bool isResearched = pet && pet->isResearched;
    Show(!pet, {fPrompt});
    Show(bool(pet), {fPanel, fFill, fPicture, fName});
    Show(pet && !isResearched, {fInfo, fResearch});
    Show(isResearched, {fRecipes, fRecipesFrame});
    if (!pet) return;
    fPicture->setColour(pet->colour);
    fName->SetText(pet->name);
    fResearch->SetCaption("Research for " + base::Strings::ToCoolFormat(pet->price, 0, 10000));
    if (isResearched)
      Fill<Recipe>(*fRecipes,
                   {Make<Recipe>(Pets()[1], Pets()[2], 0.35), Make<Recipe>(Pets()[3], Pets()[4], 0.1)});
  }

 private:
  void ListPets() {
    std::vector<Ref<Pet>> shown;
    for (const Ref<Pet>& pet : Pets())
      if (fOwned->IsSelected() || !pet->isOwned) shown.push_back(pet);
    Fill(*fPets, shown);
    fOwned->SetCaption(fOwned->IsSelected() ? "All pets" : "Only pets that you don't have");
  }

  void BeginResearch() {
    fPets->SetIsEnabled(false);
    fResearch->SetIsEnabled(false);
    fResearch->SetCaption("Researching…");
    Research(As<Pet>(fPets->SelectedItem()), WhileAlive(this, [this] {
               fPets->SetIsEnabled(true);
               fResearch->SetIsEnabled(true);
               fPets->DataProvider()->UpdateItemAt(fPets->SelectedIndex());
               Invalidate();
             }));
  }

  Ref<List> fPets, fRecipes;
  Ref<CheckBox> fOwned;
  Ref<NineSliceImage> fPanel, fFill, fRecipesFrame;
  Ref<platform::Image> fPicture;
  Ref<Label> fName, fInfo, fPrompt;
  Ref<Button> fResearch;
};

}  // namespace

SCENE(lab) {
  PlainTheme::Start();
  root.addChild(Make<platform::Quad>(4000, 4000, 0x3B7A57));
  const auto open = [] { Make<LabScreen>()->ShowAsFormModal("The lab", true, "lab"); };
  const Ref<Button> again = Add(root, Make<Button>("Open the lab"), {20, 4});
  again->SetHelperId("open");
  again->Keep(again->OnRelease.add(open));
  root.Keep(root.onAddedToStage.add(open));
  root.Keep(root.onRemovedFromStage.add([] { PopUpManager::CloseAllPopups(); }));
}
