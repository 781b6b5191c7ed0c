// The usual data source: a class with one value to show derives from it and calls RefreshBinds() after each
// change. Bound objects stay the property of others and may go without a word.
#pragma once

#include <vector>

#include "base/list/IDataSource.h"

namespace base {

class ValueSource : public IDataSource {
 public:
  void AddBindTarget(const Ref<Object>& target, const std::string& property) override;
  void RemoveBindTarget(const Object& target) override;
  void RefreshBind(Object& target, const std::string& property) const;  // once, bound or not

 protected:
  virtual Var BoundValue() const = 0;
  void RefreshBinds();

 private:
  struct Bound {
    Weak<Object> target;
    std::string property;
  };
  std::vector<Bound> fBound;
};

}  // namespace base
