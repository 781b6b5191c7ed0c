#include "ui/AddedWatcher.h"

#include "ui/UIRequirementManager.h"

namespace ui {

void AddedWatcher::Construct() {
  Keep(fRoot.lock()->onAdded.add([this](DisplayObject& added) {
    AddObject(added);
    if (UIControl* control = dynamic_cast<UIControl*>(&added)) UIRequirementManager::Check(*control);
  }));
}

void AddedWatcher::SetInitializer(std::type_index type, const std::string& styleName,
                                  Initializer initializer) {
  std::vector<Entry>& entries = fEntries[type];
  for (Entry& entry : entries)
    if (entry.styleName == styleName) return void(entry.initialize = std::move(initializer));
  const bool isUnnamedLast = !entries.empty() && entries.back().styleName.empty();
  entries.insert(entries.end() - (isUnnamedLast ? 1 : 0), {styleName, std::move(initializer)});
}

AddedWatcher::Initializer AddedWatcher::GetInitializer(std::type_index type,
                                                       const std::string& styleName) const {
  if (const auto found = fEntries.find(type); found != fEntries.end())
    for (const Entry& entry : found->second)
      if (entry.styleName == styleName) return entry.initialize;
  return nullptr;
}

AddedWatcher::Initializer AddedWatcher::Need(std::type_index type, const std::string& styleName) const {
  if (const Initializer found = GetInitializer(type, styleName)) return found;
  throw std::invalid_argument("The theme has no look \"" + styleName + "\" for " + ClassName(type));
}

const AddedWatcher::Entry* AddedWatcher::Choose(UIControl& control) const {
  const auto found = fEntries.find(TypeOf(control));
  if (found == fEntries.end()) return nullptr;
  for (const Entry& entry : found->second)
    if (entry.styleName.empty() || control.NamesList().Contains(entry.styleName)) return &entry;
  return nullptr;
}

void AddedWatcher::ForceStyles(UIControl& control) {
  if (const Entry* entry = Choose(control)) Initializer(entry->initialize)(control);
  control.SetThemeApplied(RefTo(this));
}

void AddedWatcher::AddObject(DisplayObject& added) {
  if (UIControl* control = dynamic_cast<UIControl*>(&added); control && !control->IsThemeApplied()) {
    try {
      ForceStyles(*control);
    } catch (...) {  // a look that lacks a picture costs no window
      LogFailure(Log::LEVEL_ERROR, "Failed to style " + ClassName(*control) + ", e=", {});
    }
  }
  if (const Container* container = dynamic_cast<const Container*>(&added)) {
    const std::vector<Ref<DisplayObject>> children = container->children();
    for (const Ref<DisplayObject>& child : children) AddObject(*child);
  }
}

}  // namespace ui
