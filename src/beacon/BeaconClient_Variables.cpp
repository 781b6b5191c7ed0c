#include "beacon/BeaconClient_Variables.h"

namespace beacon {

template <class T>
static void Get(const std::string& method, const std::vector<int32_t>& ids,
                std::function<void(const std::vector<Ref<T>>&)> callback) {
  base::BitVector::Writer list;
  list.AddList(ids);
  BeaconClient::Learn(method, {list.GetBytes()}, [callback](const Var& answer) {
    const std::vector<Ref<T>> variables = base::BinaryHelper::ToRecords<T>(std::get<Bytes>(answer));
    Guard(Log::LEVEL_ERROR, "Failed to use variables, e=", [&] { callback(variables); });
  });
}

static void Set(const std::string& method, int32_t id, int32_t value,
                BeaconClient_Variables::OnStored callback) {
  BeaconClient::Tell(method, {id, value}, [callback](const Var& stored) {
    if (callback) callback(Truthy(stored));
  });
}

void BeaconClient_Variables::GetUserVariables(
    const std::vector<int32_t>& ids, std::function<void(const std::vector<Ref<UserVariable>>&)> callback) {
  Get("GetUserVariables", ids, std::move(callback));
}
void BeaconClient_Variables::GetApplicationUserVariables(
    const std::vector<int32_t>& ids,
    std::function<void(const std::vector<Ref<ApplicationUserVariable>>&)> callback) {
  Get("GetApplicationUserVariables", ids, std::move(callback));
}
void BeaconClient_Variables::SetUserVariableInt(int32_t id, int32_t value, OnStored callback) {
  Set("SetUserVariable", id, value, std::move(callback));
}
void BeaconClient_Variables::SetApplicationUserVariableInt(int32_t id, int32_t value, OnStored callback) {
  Set("SetApplicationUserVariable", id, value, std::move(callback));
}

}  // namespace beacon
