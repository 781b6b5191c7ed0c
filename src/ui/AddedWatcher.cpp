#include "ui/AddedWatcher.h"

#include "ui/UIRequirementManager.h"

namespace ui {

void AddedWatcher::Construct() {
  Keep(fRoot.lock()->onAdded.add([this](DisplayObject& added) {
    AddObject(added);
    if (UIControl* control = dynamic_cast<UIControl*>(&added)) UIRequirementManager::Check(*control);
  }));
}

void AddedWatcher::SetInitializer(const Kind& kind, const std::string& styleName, Initializer initializer) {
  std::vector<Entry>& entries = fLooks.try_emplace(kind.type, Looks{kind, {}}).first->second.entries;
  for (Entry& entry : entries)
    if (entry.styleName == styleName) return void(entry.initialize = std::move(initializer));
  const bool isUnnamedLast = !entries.empty() && entries.back().styleName.empty();
  entries.insert(entries.end() - (isUnnamedLast ? 1 : 0), {styleName, std::move(initializer)});
}

AddedWatcher::Initializer AddedWatcher::GetInitializer(std::type_index type,
                                                       const std::string& styleName) const {
  if (const auto found = fLooks.find(type); found != fLooks.end())
    for (const Entry& entry : found->second.entries)
      if (entry.styleName == styleName) return entry.initialize;
  return nullptr;
}

AddedWatcher::Initializer AddedWatcher::Need(std::type_index type, const std::string& styleName) const {
  if (const Initializer found = GetInitializer(type, styleName)) return found;
  throw std::invalid_argument("The theme has no look \"" + styleName + "\" for " + ClassName(type));
}

void AddedWatcher::Apply(const Looks& looks, DisplayObject& target) const {
  UIControl* control = dynamic_cast<UIControl*>(&target);
  for (const Entry& entry : looks.entries)
    if (entry.styleName.empty() || (control && control->NamesList().Contains(entry.styleName)))
      return Initializer(entry.initialize)(target);
}

std::vector<const AddedWatcher::Looks*> AddedWatcher::BasesOf(const DisplayObject& target) const {
  std::vector<const Looks*> bases;
  for (const auto& [type, looks] : fLooks) {
    if (type == TypeOf(target) || !looks.kind.is(target)) continue;
    const auto isBelow = [&kind = looks.kind](const Looks* other) { return kind.catches(other->kind.raise); };
    bases.insert(std::find_if(bases.begin(), bases.end(), isBelow), &looks);
  }
  return bases;
}

void AddedWatcher::ForceStyles(DisplayObject& target) {
  if (const auto found = fLooks.find(TypeOf(target)); found != fLooks.end()) Apply(found->second, target);
  if (UIControl* control = dynamic_cast<UIControl*>(&target)) control->SetThemeApplied(RefTo(this));
}

void AddedWatcher::AddObject(DisplayObject& added) {
  const UIControl* control = dynamic_cast<const UIControl*>(&added);
  if (fIsStyled(added) && !(control && control->IsThemeApplied())) {
    try {
      if (!ExactTypeMatching)
        for (const Looks* base : BasesOf(added)) Apply(*base, added);
      ForceStyles(added);
    } catch (...) {  // a look that lacks a picture costs no window
      LogFailure(Log::LEVEL_ERROR, "Failed to style " + ClassName(added) + ", e=", {});
    }
  }
  const Container* container = ProcessRecursively ? dynamic_cast<const Container*>(&added) : nullptr;
  if (!container) return;
  const std::vector<Ref<DisplayObject>> children = container->children();
  for (const Ref<DisplayObject>& child : children) AddObject(*child);
}

}  // namespace ui
