// A bundle that starts the object store itself and lets others add objects before it loads. There is one.
#pragma once

#include "anvil/AbstractStorage.h"
#include "anvil/Core.h"
#include "anvil/RemotingServer.h"

namespace anvil {

class DataCore : public AbstractStorage {
 public:
  // With the name space of a service of the game's own, which the same server offers.
  explicit DataCore(Core::Options options, std::string remotingServiceName = "")
      : fOptions(std::move(options)), fServiceName(std::move(remotingServiceName)) {}
  void Construct() override;

  static Ref<DataCore> Instance() { return Context::Of<Statics>().instance.lock(); }
  // The store is ready and nothing has been asked for: the time to call AddStorage.
  static Signal<DataCore&>& OnInitExternalData() { return Context::Of<Statics>().onInitExternalData; }
  using AbstractStorage::AddStorage;

 protected:
  virtual void InitData() = 0;                                    // adds the subclass's own objects
  const Ref<RemotingServer>& RServer() const { return fServer; }  // null without such a service

 private:
  struct Statics {
    Weak<DataCore> instance;
    Signal<DataCore&> onInitExternalData;
  };
  void Load();
  Core::Options fOptions;
  std::string fServiceName;
  Ref<RemotingServer> fServer;
};

}  // namespace anvil
