// A bundle that starts the object store itself and lets others add objects before it loads. There is one.
#pragma once

#include "anvil/AbstractStorage.h"
#include "anvil/Core.h"

namespace anvil {

class DataCore : public AbstractStorage {
 public:
  explicit DataCore(Core::Options options) : fOptions(std::move(options)) {}
  void Construct() override;

  static Ref<DataCore> Instance() { return Context::Of<Statics>().instance.lock(); }
  // The store is ready and nothing has been asked for: the time to call AddStorage.
  static Signal<DataCore&>& OnInitExternalData() { return Context::Of<Statics>().onInitExternalData; }
  using AbstractStorage::AddStorage;

 protected:
  virtual void InitData() = 0;  // adds the subclass's own objects

 private:
  struct Statics {
    Weak<DataCore> instance;
    Signal<DataCore&> onInitExternalData;
  };
  void Load();
  Core::Options fOptions;
};

}  // namespace anvil
