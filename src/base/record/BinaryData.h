// The records of the service, and the lists and maps that its calls take as arguments.
#pragma once

#include "base/record/Record.h"

namespace base {

// Each begins with its version in 8 bits. One that cannot be read keeps what its fields held, in silence:
//
//   struct Score : BinaryData<Score> {
//     using BinaryData::BinaryData;
//     int64_t UserId = 0;
//     void Fields(auto& io) { io.Version(8, 1); io.Long(UserId); }
//   };
template <class Self>
class BinaryData : public Record<Self, DBitArray> {
 public:
  using Record<Self, DBitArray>::Record;

  void Parse(const Bytes& bytes) override {
    try {
      Record<Self, DBitArray>::Parse(bytes);
    } catch (const std::out_of_range&) {
    }
  }
};

struct BinaryHelper {
  template <class T>
  static Bytes FromList(const std::vector<T>& list, int dataType = EDataType::Of<T>()) {
    DBitArray::Writer out;
    out.AddList(list, dataType);
    return out.GetBytes();
  }
  template <class T>
  static std::vector<T> ToList(const Bytes& bytes, int dataType = EDataType::Of<T>()) {
    return DBitArray::Reader(bytes).GetList<T>(dataType).value();
  }
  template <class K, class V>
  static Bytes FromMap(const std::map<K, V>& map) {
    DBitArray::Writer out;
    out.AddHash(map);
    return out.GetBytes();
  }
  template <class K, class V>
  static std::map<K, V> ToMap(const Bytes& bytes) {
    return DBitArray::Reader(bytes).GetHash<K, V>().value();
  }

  template <class T>
  static Bytes FromRecords(const std::vector<Ref<T>>& records) {
    std::vector<Bytes> list;
    for (const Ref<T>& record : records) list.push_back(record->GetBytes());
    return FromList(list);
  }
  template <class T>
  static std::vector<Ref<T>> ToRecords(const Bytes& bytes) {
    std::vector<Ref<T>> records;
    for (const Bytes& record : ToList<Bytes>(bytes)) records.push_back(Make<T>(record));
    return records;
  }
  // Of an answer; nothing when it is none, or damaged.
  template <class T>
  static std::optional<std::vector<Ref<T>>> RecordsIn(const Var& answer) {
    const Bytes* bytes = std::get_if<Bytes>(&answer);
    std::vector<Ref<T>> records;
    const bool isRead = bytes && Guard(Log::LEVEL_WARNING, "Failed to read an answer, e=", [&] {
                          records = ToRecords<T>(*bytes);
                        });
    return isRead ? std::optional(std::move(records)) : std::nullopt;
  }
};

}  // namespace base
