// A record: one list of fields, used for writing and for reading. The order and the widths are the format.
//
//   struct PetTimer : Record<PetTimer> {
//     using Record::Record;                                // Make<PetTimer>(bytes) reads them
//     int64_t Begin = 0; int32_t Delay = 0; std::optional<int32_t> Pet;
//     template <class IO> void Fields(IO& io) {
//       int version = io.Version(6, 2);                    // 6 bits; writes 2, reads what is there
//       io.Long(Begin); io.Int(Delay);
//       if (version >= 2) io.Int(Pet, 10);                 // optional: may be absent in the record
//     }
//   };
//
// A value that isn't there leaves 0, false or "" in a plain field.
#pragma once

#include "base/record/BitVector.h"

namespace base {

class BinaryObject : public Object {
 public:
  virtual Bytes GetBytes() const = 0;
  // Reads the fields again; no bytes change nothing. Throws when the bytes end before the fields do.
  virtual void Parse(const Bytes& bytes) = 0;
};

// What Fields() gets for writing …
template <class Format>
class FieldWriter : public Format::Writer {
 public:
  int Version(int bits, int current) {
    this->AddInt(current, bits);
    return current;
  }
  void Bool(const auto& field) { this->AddBool(field); }
  void Int(const auto& field, int bits = 32) { this->AddInt(field, bits); }
  void Short(const auto& field) { this->AddShort(field); }
  void Byte(const auto& field) { this->AddByte(field); }
  void Long(const auto& field) { this->AddLong(field); }
  void Date(const auto& field) { this->AddDate(field); }
  void Double(const auto& field) { this->AddDouble(field); }
  void String(const auto& field) { this->AddString(field); }
  void ByteArray(const auto& field) { this->AddByteArray(field); }
  void List(const auto& field, auto... dataType) { this->AddList(field, dataType...); }
  void Hash(const auto& field, auto... dataTypes) { this->AddHash(field, dataTypes...); }

  // A record in a record; null for none.
  template <class T>
  void Inner(const Ref<T>& record) {
    if (!record || record->IsOfUnknownVersion())
      return this->AddByteArray(record ? std::optional(record->GetBytes()) : std::nullopt);
    FieldWriter inner;
    record->Write(inner);
    this->AddRecord(inner);
  }
  // The length of a list whose items the record writes itself:
  //   io.Count(Slots, 4);
  //   for (int& slot : Slots) io.Short(slot);
  template <class T>
  void Count(const std::vector<T>& list, int bits) {
    if (list.size() >> bits) throw std::out_of_range("The list is too long for its record");
    this->AddInt(int32_t(list.size()), bits);
  }
};

// … and for reading.
template <class Format>
class FieldReader : public Format::Reader {
 public:
  struct UnknownVersion {};

  using Format::Reader::Reader;
  FieldReader(const typename Format::Reader& reader) : Format::Reader(reader) {}

  int Version(int bits, int current) {
    const int version = this->GetInt(bits).value_or(0);
    if (version < 1 || version > current) throw UnknownVersion();
    return version;
  }
  void Bool(auto& field) { Set(field, this->GetBool()); }
  void Int(auto& field, int bits = 32) { Set(field, this->GetInt(bits)); }
  void Short(auto& field) { Set(field, this->GetShort()); }
  void Byte(auto& field) { Set(field, this->GetByte()); }
  void Long(auto& field) { Set(field, this->GetLong()); }
  void Date(auto& field) { Set(field, this->GetDate()); }
  void Double(auto& field) { Set(field, this->GetDouble()); }
  void String(auto& field) { Set(field, this->GetString()); }
  void ByteArray(auto& field) { Set(field, this->GetByteArray()); }
  template <class T>
  void List(std::vector<T>& field, auto... dataType) {
    Set(field, this->template GetList<T>(dataType...));
  }
  template <class K, class V>
  void Hash(std::map<K, V>& field, auto... dataTypes) {
    Set(field, this->template GetHash<K, V>(dataTypes...));
  }

  template <class T>
  void Inner(Ref<T>& record) {
    auto bytes = this->GetRecord();
    record = bytes ? Make<T>() : nullptr;
    if (bytes) record->Read(*bytes);
  }
  template <class T>
  void Count(std::vector<T>& list, int bits) {
    const int count = std::max(this->GetInt(bits).value_or(0), 0);
    this->Require(count);
    list.assign(size_t(count), T());
  }

 private:
  template <class T, class V>
  static void Set(T& field, std::optional<V>&& value) {
    if constexpr (std::is_assignable_v<T&, std::nullopt_t>)
      field = std::move(value);
    else
      field = value ? T(std::move(*value)) : T();
  }
};

template <class Self, class Format = BitVector>
class Record : public BinaryObject {
 public:
  Record() = default;
  explicit Record(const Bytes& bytes) : fUnread(&bytes) {}

  // A record that a newer version wrote is never read as something else: its fields stay as they are, and
  // its bytes are given back unchanged.
  bool IsOfUnknownVersion() const { return fUnknown != nullptr; }

  void Construct() override {
    if (const Bytes* bytes = std::exchange(fUnread, nullptr)) Parse(*bytes);
  }
  void Parse(const Bytes& bytes) override {
    if (!bytes.empty()) Read(FieldReader<Format>(bytes));
  }
  Bytes GetBytes() const override {
    if (fUnknown) return *fUnknown;
    FieldWriter<Format> io;
    Write(io);
    return io.GetBytes();
  }

  void Read(FieldReader<Format>&& io) {
    fUnknown = nullptr;
    const int64_t start = io.Position();
    try {
      static_cast<Self*>(this)->Fields(io);
    } catch (const typename FieldReader<Format>::UnknownVersion&) {
      fUnknown = std::make_unique<Bytes>(io.BytesFrom(start));
    }
  }
  void Write(FieldWriter<Format>& io) const {
    const_cast<Self*>(static_cast<const Self*>(this))->Fields(io);  // a writer changes no field
  }

 private:
  const Bytes* fUnread = nullptr;  // only while it is made
  std::unique_ptr<Bytes> fUnknown;
};

}  // namespace base
