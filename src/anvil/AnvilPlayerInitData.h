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

  // What the server gives new players unasked.
  void AddGiven(int objectId, int value);

  Bytes GetBytes() const;  // none without items

  // The first values themselves, for a start without network: by storage id, each as its object stores it.
  // `file` has them under the server's names.
  std::map<std::string, std::optional<Bytes>> FirstValues(const Bytes& file) const;
  static std::map<std::string, Bytes> ParseStoredData(const Bytes& file);

 private:
  void Add(const std::string& dbId, const AnvilItemSpec& spec);

  struct Item {
    std::string name;
    AnvilItemSpec spec;
  };
  std::vector<Item> fItems;
  std::map<std::string, std::optional<Bytes>> fGiven;
};

}  // namespace anvil
