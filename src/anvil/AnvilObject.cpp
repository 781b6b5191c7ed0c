#include "anvil/AnvilObject.h"

namespace anvil {

Ref<AbstractAnvilObject> AnvilObjects::Find(int objectId, bool isServer) {
  const auto& all = Context::Of<AnvilObjects>().all;
  const auto found = all.find({isServer, objectId});
  return found == all.end() ? nullptr : found->second;
}

void ThrowOtherType(const AbstractAnvilObject& object) {
  throw std::invalid_argument("The instance associated with this ObjectId [" +
                              std::to_string(object.ObjectId()) + "] is of a different datatype [" +
                              std::to_string(object.DataType()) + "]");
}

}  // namespace anvil
