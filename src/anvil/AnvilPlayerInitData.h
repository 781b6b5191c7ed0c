// What a new player begins with: which objects, under the names by which the server knows their first values.
#pragma once

#include <map>

#include "anvil/Codes.h"

namespace anvil {

// Names one stored object in calls outside the queue.
struct AnvilItemSpec {
  int Id = 0, ValueType = 0, IndexType = 0, AnvilType = EAnvilType::OBJECT;

  std::string StorageId() const { return EAnvilType::StorageId(AnvilType, Id); }
  Bytes GetBytes() const;
};

class AnvilPlayerInitData : public Object {
 public:
  void AddObject(const std::string& dbId, int objectId, int dataType);  // INT or STRING
  void AddList(const std::string& dbId, int objectId) { Add(dbId, {objectId, 0, 0, EAnvilType::LIST}); }
  void AddHash(const std::string& dbId, int objectId) { Add(dbId, {objectId, 0, 0, EAnvilType::HASH}); }

  struct Item {
    std::string name;
    AnvilItemSpec spec;
  };
  const std::vector<Item>& Items() const { return fItems; }
  Bytes GetBytes() const;  // none without items

  // The first values themselves, for a start without network: each as its object stores it.
  static std::map<std::string, Bytes> ParseStoredData(const Bytes& file);

 private:
  void Add(const std::string& dbId, const AnvilItemSpec& spec);
  std::vector<Item> fItems;
};

}  // namespace anvil
