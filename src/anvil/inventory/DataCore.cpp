#include "anvil/inventory/DataCore.h"

namespace anvil {

void DataCore::Construct() {
  if (Instance()) throw std::logic_error("DataCore may only be initialized once");
  Context::Of<Statics>().instance = RefTo(this);
  if (!fServiceName.empty()) fServer = Make<RemotingServer>(fOptions.Url, fServiceName);
  Keep(Core::OnInit().addOnce([this] { Load(); }));
  Core::Init(fOptions);
}

void DataCore::Load() {
  Guard(Log::LEVEL_FATAL, "DataCore.Failed to execute InitData, e=", [&] {
    OnInitExternalData().dispatch(*this);
    InitData();
  });
  Init();
}

}  // namespace anvil
