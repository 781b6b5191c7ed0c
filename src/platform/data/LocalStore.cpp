/*
 * Keeps a Bag of named values as one AMF packet in the storage directory. Nothing is cached: get()
 * reads the file anew, and set() reads it, changes one field and writes the whole Bag back.
 */
#include "platform/data/LocalStore.h"

#include "platform/data/Files.h"
#include "platform/net/Amf.h"

namespace platform {

Ref<Bag> LocalStore::Read() const {
  const auto bytes = Files::Current().storage().read(fPath);
  if (!bytes) return Make<Bag>();
  const auto messages = ReadAmfPacket(bytes->Text());
  const Ref<Bag>* fields =
      messages && !messages->empty() ? std::get_if<Ref<Bag>>(&messages->front().value) : nullptr;
  if (fields) return *fields;
  // Called for its log entry only; the store then counts as empty.
  Damaged("store", fPath);
  return Make<Bag>();
}

Var LocalStore::get(std::string_view field) const { return Field(Read(), field); }

bool LocalStore::set(std::string_view field, const Var& value) {
  const Ref<Bag> fields = Read();
  if (IsNull(value))
    std::erase_if(*fields, [&](const auto& member) { return member.first == field; });
  else
    Put(*fields, field, value);
  AmfPacket packet;
  packet.addAnswer("", fields);
  return Files::Current().storage().write(fPath, packet.bytes());
}

}  // namespace platform
