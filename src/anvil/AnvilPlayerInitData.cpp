#include "anvil/AnvilPlayerInitData.h"

namespace anvil {

using base::BitVector;
using base::EDataType;

Bytes AnvilItemSpec::GetBytes() const {
  BitVector::Writer out;
  for (const int field : {Id, ValueType, IndexType, AnvilType}) out.AddByte(field);
  return out.GetBytes();
}

void AnvilPlayerInitData::AddObject(const std::string& dbId, int objectId, int dataType) {
  if (dataType != EDataType::INT && dataType != EDataType::STRING)
    throw std::invalid_argument("dataType in AddObject can only be INT or STRING");
  Add(dbId, {objectId, dataType, 0, EAnvilType::OBJECT});
}

void AnvilPlayerInitData::Add(const std::string& dbId, const AnvilItemSpec& spec) {
  for (const Item& item : fItems)
    if (item.name == dbId)
      throw std::invalid_argument("The dbId=" + dbId +
                                  " is already specified in the PlayerInitData collection");
  fItems.push_back({dbId, spec});
}

Bytes AnvilPlayerInitData::GetBytes() const {
  if (fItems.empty()) return {};
  BitVector::Writer out;
  out.AddInt(int(fItems.size()));
  for (const Item& item : fItems) {
    out.AddString(item.name);
    out.AddByteArray(item.spec.GetBytes());
  }
  return out.GetBytes();
}

void AnvilPlayerInitData::AddGiven(int objectId, int value) {
  BitVector::Writer out;
  out.AddInt(value);
  fGiven[EAnvilType::StorageId(EAnvilType::OBJECT, objectId)] = out.GetBytes();
}

std::map<std::string, std::optional<Bytes>> AnvilPlayerInitData::FirstValues(const Bytes& file) const {
  const std::map<std::string, Bytes> named = ParseStoredData(file);
  std::map<std::string, std::optional<Bytes>> values = fGiven;
  for (const auto& [name, spec] : fItems) {
    const auto value = named.find(name);
    values[spec.StorageId()] = value == named.end() ? std::nullopt : std::optional(value->second);
  }
  return values;
}

std::map<std::string, Bytes> AnvilPlayerInitData::ParseStoredData(const Bytes& file) {
  std::map<std::string, Bytes> values;
  if (file.empty()) return values;
  BitVector::Reader in(file);
  const int count = in.GetInt().value_or(0);
  for (int i = 0; i < count; ++i) {
    const std::string name = in.GetString().value_or(""), tag = in.GetString().value_or("");
    BitVector::Writer value;
    if (tag == "s") value.AddString(in.GetString());
    if (tag == "i") value.AddInt(in.GetInt());
    values[name] = tag == "b" ? in.GetByteArray().value_or(Bytes()) : value.GetBytes();
  }
  return values;
}

}  // namespace anvil
