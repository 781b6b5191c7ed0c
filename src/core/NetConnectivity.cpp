#include "core/NetConnectivity.h"

namespace core {

void NetConnectivity::SetStatus(std::string status) {
  if (status == S().status) return;
  const std::string former = std::exchange(S().status, status);
  OnChanged().dispatch(status, former);
}

}  // namespace core
