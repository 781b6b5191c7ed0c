#include "anvil/GroupedAnvilTimer.h"

#include "platform/Runtime.h"

namespace anvil {

constexpr int64_t kMargin = 200;  // ms, so that a slot is surely over when it is said to be

GroupedAnvilTimer::GroupedAnvilTimer(int numberOfSlotsAnvilId, int timerCollectionAnvilId, HasData hasData,
                                     int maxSlots)
    : fCount(AnvilInt::GetInstance(numberOfSlotsAnvilId, false, EInitPolicy::NEVER)),
      fSlots(Make<AnvilTimerCollection>(timerCollectionAnvilId)),
      fHasData(std::move(hasData)),
      fMaxSlots(maxSlots) {}

void GroupedAnvilTimer::Construct() {
  const auto mine = [this](auto step) { return WhileAlive(this, std::move(step)); };
  Keep(fCount->OnSync.add(mine([this] { CheckInit(); })));
  Keep(fSlots->OnInit.add(mine([this] { CheckInit(); })));
  Keep(fSlots->OnSync.add(mine([this] {
    AwaitNext();
    OnSync.dispatch();
  })));
  Keep(fSlots->OnTimerChanged.add(
      mine([this](int, const AnvilTimer* now, const AnvilTimer* before) { HandleChange(now, before); })));
}

void GroupedAnvilTimer::CheckInit() {
  if (!IsInit()) return;
  if (!std::exchange(fHasDispatchedInit, true)) OnInit.dispatch();
  MakeMissingSlots();
  AwaitNext();
}

void GroupedAnvilTimer::MakeMissingSlots() {
  for (int id = 0; id < NumberOfSlots(); ++id)
    if (!fSlots->HashRef()->Find(id)) Make<AnvilTimer>(fSlots->HashRef(), id)->Reset();
}

void GroupedAnvilTimer::Load(const Ref<AnvilTransaction>& transaction) {
  fSlots->Load(transaction);
  fCount->Load(transaction);
}

std::vector<Ref<AnvilTimer>> GroupedAnvilTimer::SlotsList() const {
  std::vector<Ref<AnvilTimer>> slots;
  for (int id = 0; id < NumberOfSlots(); ++id) slots.push_back(fSlots->Get(id));
  return slots;
}

std::vector<Ref<AnvilTimer>> GroupedAnvilTimer::ExtendedSlotsList() const {
  std::vector<Ref<AnvilTimer>> slots = SlotsList();
  if (fMaxSlots >= 0 && fMaxSlots != kUnlimited) slots.resize(size_t(fMaxSlots), Make<AnvilTimer>(Bytes()));
  return slots;
}

Ref<AnvilTimer> GroupedAnvilTimer::FirstFree() const {
  for (const Ref<AnvilTimer>& slot : SlotsList())
    if (IsFree(slot)) return slot;
  return nullptr;
}

bool GroupedAnvilTimer::Begin(Date begin, int64_t duration, const Bytes& data, Callback callback) {
  const Ref<AnvilTimer> slot = FirstFree();
  if (slot) slot->Set(begin, duration, data, std::move(callback));
  return slot != nullptr;
}

bool GroupedAnvilTimer::BeginSpecific(int id, Date begin, int64_t duration, const Bytes& data,
                                      Callback callback) {
  const Ref<AnvilTimer> slot = fSlots->Get(id);
  if (!IsFree(slot)) return false;
  slot->Set(begin, duration, data, std::move(callback));
  return true;
}

bool GroupedAnvilTimer::PickUp(AnvilTimer& slot, Callback callback) {
  return slot.IsComplete() && Cancel(slot, std::move(callback));
}

bool GroupedAnvilTimer::Cancel(AnvilTimer& slot, Callback callback) {
  if (!slot.IsValid() || !slot.IsActive()) return false;
  slot.Reset(std::move(callback));
  return true;
}

bool GroupedAnvilTimer::HasteSlot(AnvilTimer& slot, int64_t seconds, Callback callback) {
  if (!slot.IsValid() || !slot.IsActive() || slot.IsComplete()) return false;
  slot.Haste(seconds, std::move(callback));
  return true;
}

bool GroupedAnvilTimer::UnlockSlot(Callback callback, const Ref<AnvilTransaction>& transaction) {
  if (NumberOfSlots() >= fMaxSlots) return false;
  fCount->Add(1, {.commit = true, .transaction = transaction, .callback = std::move(callback)});
  return true;
}

void GroupedAnvilTimer::HandleChange(const AnvilTimer* now, const AnvilTimer* before) {
  if (!now) return;
  if (!before) return OnUnlock.dispatch();
  if (now->Data().empty() && before->Data().empty()) return;
  if (now->IsActive() && !before->IsActive()) {
    OnBegin.dispatch(*now);
  } else if (before->IsActive() && !now->IsActive()) {
    OnPickUp.dispatch(*before);
    OnReset.dispatch(*now);
  } else {
    OnChange.dispatch(*now);
  }
  AwaitNext();
}

void GroupedAnvilTimer::AwaitNext() {
  platform::Runtime& runtime = platform::Runtime::Current();
  runtime.clearTimeout(std::exchange(fCompletion, 0));
  if (!IsInit()) return;
  std::optional<double> next;
  for (const Ref<AnvilTimer>& slot : SlotsList())
    if (slot && slot->IsActive() && !slot->IsComplete())
      next = std::min(next.value_or(INFINITY), slot->SecondsToComplete());
  if (next)
    fCompletion =
        runtime.setTimeout(int64_t(*next * 1000) + kMargin, WhileAlive(this, [this] { TellComplete(); }));
}

void GroupedAnvilTimer::TellComplete() {
  for (const Ref<AnvilTimer>& slot : SlotsList())
    if (slot && slot->IsComplete()) OnTimerComplete.dispatch(*slot);
  AwaitNext();
}

}  // namespace anvil
