// Feeds list controls: each bound one gets the data now, if there is any yet, and after every change.
#pragma once

#include "base/list/ListCollection.h"

namespace base {

// A control that shows a collection.
class IListControl {
 public:
  virtual ~IListControl() = default;
  virtual void SetDataProvider(Ref<ListCollection> items) = 0;
};

class IBindable {
 public:
  virtual ~IBindable() = default;
  virtual void Bind(const Ref<IListControl>& list) = 0;
  virtual void BindOnce(const Ref<IListControl>& list) = 0;  // shows the data, or the first that comes
  virtual void Unbind(const Ref<IListControl>& list) = 0;
};

class DataSource : public Object, public IBindable {
 public:
  void SetData(Ref<ListData> data);
  const Ref<ListData>& Data() const { return fData; }

  void Bind(const Ref<IListControl>& list) override;
  void BindOnce(const Ref<IListControl>& list) override;
  void Unbind(const Ref<IListControl>& list) override;

  Signal<DataSource&> OnUpdateBinds;  // lists were given data

 protected:
  virtual bool IsReady() const { return fHasData; }

 private:
  struct Bound {
    Weak<IListControl> list;
    bool once;
  };
  bool FeedIfReady(const Ref<IListControl>& list);
  void Feed(const Ref<IListControl>& list, const std::string& failure);
  void DispatchUpdate();

  Ref<ListData> fData;
  bool fHasData = false;
  std::vector<Bound> fBound;
};

}  // namespace base
