#include "base/list/DataSource.h"

namespace base {

static std::string NameOf(const Ref<IListControl>& list) { return ToText(As<Object>(list)); }

void DataSource::SetData(Ref<ListData> data) {
  fData = std::move(data);
  fHasData = true;
  const std::vector<Bound> bound = fBound;  // a list may bind or unbind another one
  std::erase_if(fBound, [](const Bound& b) { return b.once || b.list.expired(); });
  for (const Bound& b : bound)
    if (const Ref<IListControl> list = b.list.lock())
      Feed(list, "Failed to updated bound list " + NameOf(list) + " e=");
  DispatchUpdate();
}

void DataSource::Bind(const Ref<IListControl>& list) {
  if (!list) return;
  Unbind(list);
  fBound.push_back({list, false});
  FeedIfReady(list);
}

void DataSource::BindOnce(const Ref<IListControl>& list) {
  if (!list || FeedIfReady(list)) return;
  fBound.push_back({list, true});
}

void DataSource::Unbind(const Ref<IListControl>& list) {
  std::erase_if(fBound, [&](const Bound& b) { return b.list.lock() == list; });
}

bool DataSource::FeedIfReady(const Ref<IListControl>& list) {
  if (!IsReady()) return false;
  Feed(list, "Failed to bind List=" + NameOf(list) + " to Leaderboard " + ToText(RefTo(this)) + " e=");
  DispatchUpdate();
  return true;
}

void DataSource::Feed(const Ref<IListControl>& list, const std::string& failure) {
  Guard(Log::LEVEL_WARNING, failure, [&] { list->SetDataProvider(Make<ListCollection>(fData)); });
}

void DataSource::DispatchUpdate() {
  Guard(Log::LEVEL_WARNING,
        "Failed to UpdateBinds from DataSource, e=", [&] { OnUpdateBinds.dispatch(*this); });
}

}  // namespace base
