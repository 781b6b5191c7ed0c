#include "util/Object.h"

#include <cstring>

#include "util/Context.h"
#include "util/InstanceCounter.h"
#include "util/Properties.h"

namespace util {

void ThrowNull(const char* function) {
  std::string name = function;  // ends in "T = larch::Unit]" on both compilers
  if (const size_t at = name.find("T = "); at != std::string::npos) {
    name = name.substr(at + 4);
    name.resize(std::min(name.find_first_of(";]"), name.size()));
  }
  throw NullError("null reference: " + name);
}

Object::Object() = default;
Object::~Object() = default;

void Object::dispose() {
  if (std::exchange(fIsDisposed, true)) return;
  Context::HoldForTurn(RefTo(this));
  DoDispose();
  fEntry = nullptr;
  const auto ended = std::move(fKept);
}

void Object::Keep(Connection connection) {
  if (fIsDisposed) return;
  if (!fKept) fKept = std::make_unique<std::vector<Connection>>();
  if (fKept->size() == fKept->capacity())
    std::erase_if(*fKept, [](const Connection& c) { return !c.IsConnected(); });
  fKept->push_back(std::move(connection));
}

static const std::string& NoId() {
  static const std::string none;
  return none;
}

const std::string& Object::HelperId() const { return fEntry ? fEntry->helperId : NoId(); }
const std::string& Object::DataId() const { return fEntry ? fEntry->dataId : NoId(); }
void Object::SetHelperId(std::string id) {
  InstanceCounter::SetId(*this, &InstanceEntry::helperId, std::move(id));
}
void Object::SetDataId(std::string id) {
  InstanceCounter::SetId(*this, &InstanceEntry::dataId, std::move(id));
}

const Properties& Object::Table() const {
  static const Properties none;
  return none;
}

}  // namespace util
