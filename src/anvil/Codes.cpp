#include "anvil/Codes.h"

#include <array>
#include <stdexcept>

#include "base/text/LocalizationManager.h"

namespace anvil {

Literal EAnvilType::ToString(int type) {
  switch (type) {
    case OBJECT: return "anvil-object";
    case LIST: return "anvil-list";
    case HASH: return "anvil-hash";
    case SHASH: return "anvil-s-hash";
    default: throw std::invalid_argument("Unknown id");
  }
}

std::string EAnvilType::StorageId(int type, int objectId) {
  if (type < OBJECT || type > HASH)
    throw std::invalid_argument("AnvilType=" + std::to_string(type) + " not recognized");
  return " olh"[type] + std::to_string(objectId);
}

int EAnvilType::OfStorageId(const std::string& storageId) {
  const size_t type = std::string_view(" olh").find(storageId.substr(0, 1));
  if (type == std::string_view::npos || type == 0) throw std::invalid_argument("Unknown anvil type");
  return int(type);
}

std::vector<std::string> EAnvilType::AllStorageIds() {
  std::vector<std::string> ids;
  for (const int type : {OBJECT, LIST, HASH})
    for (int id = FIRST_ID; id <= LAST_ID; ++id) ids.push_back(StorageId(type, id));
  return ids;
}

Literal ECommands::ToString(int command) {
  constexpr std::array<Literal, 8> names = {"GET",          "ADD",          "ADD_TO_INDEX", "SET",
                                            "SET_TO_INDEX", "DELETE_INDEX", "DELETE_VALUE", "CLEAR"};
  if (command < 0 || command >= int(names.size())) throw std::invalid_argument("Not recognized command");
  return names[size_t(command)];
}

std::string EAccountStatus::GetMessage(int) { return base::Lang("popup-account-locked-desc"); }

}  // namespace anvil
