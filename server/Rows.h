// Records as rows of a table, whose first columns are the record's fields in their order.
//
//   const int64_t id = SaveRow(db, "share", *share);  // a new row when the record's id is 0
//   for (const Ref<Share>& share : FindAll<Share>(db, "SELECT * FROM share WHERE session = ?", session)) …
#pragma once

#include "base/record/SafeInt.h"
#include "server/Database.h"

namespace server {

template <class T>
struct Column {
  static Var Show(const T& field) { return field; }
  static T Take(const Query& row, int column) {
    if constexpr (std::is_same_v<T, std::string>) return row.Text(column);
    if constexpr (std::is_same_v<T, Bytes>) return row.Data(column);
    if constexpr (std::is_same_v<T, double>) return row.Real(column);
    if constexpr (std::is_same_v<T, Date>) return {row.Whole(column)};
    if constexpr (std::is_integral_v<T>) return T(row.Whole(column));
  }
};
template <>
struct Column<base::SafeInt> {
  static Var Show(const base::SafeInt& field) { return field.Value(); }
  static base::SafeInt Take(const Query& row, int column) { return int32_t(row.Whole(column)); }
};
template <class T>
struct Column<std::optional<T>> {
  static Var Show(const std::optional<T>& field) { return field ? Column<T>::Show(*field) : Var(); }
  static std::optional<T> Take(const Query& row, int column) {
    return row.IsNull(column) ? std::nullopt : std::optional(Column<T>::Take(row, column));
  }
};

// What a record's field list gets, to show its fields or to take them.
template <class Each>
class ColumnIO {
 public:
  explicit ColumnIO(Each each) : fEach(std::move(each)) {}
  int Version(int, int current) { return current; }
  void Bool(auto& field) { fEach(field); }
  void Int(auto& field) { fEach(field); }
  void Short(auto& field) { fEach(field); }
  void Byte(auto& field) { fEach(field); }
  void Long(auto& field) { fEach(field); }
  void Double(auto& field) { fEach(field); }
  void Date(auto& field) { fEach(field); }
  void String(auto& field) { fEach(field); }
  void ByteArray(auto& field) { fEach(field); }

 private:
  Each fEach;
};

int64_t SaveRow(Database& db, const std::string& table, Vars columns);

// `more` goes into the columns behind the record's own.
template <class Record, class... More>
int64_t SaveRow(Database& db, const std::string& table, Record& record, const More&... more) {
  Vars columns;
  ColumnIO io([&]<class T>(const T& field) { columns.push_back(Column<T>::Show(field)); });
  record.Fields(io);
  (columns.emplace_back(more), ...);
  return SaveRow(db, table, std::move(columns));
}

template <class Record, class... Values>
std::vector<Ref<Record>> FindAll(Database& db, const char* sql, const Values&... values) {
  std::vector<Ref<Record>> found;
  for (Query row(db, sql, values...); row.Next();) {
    found.push_back(Make<Record>());
    int column = 0;
    ColumnIO io([&]<class T>(T& field) { field = Column<T>::Take(row, column++); });
    found.back()->Fields(io);
  }
  return found;
}
template <class Record, class... Values>
Ref<Record> FindOne(Database& db, const char* sql, const Values&... values) {
  const auto found = FindAll<Record>(db, sql, values...);
  return found.empty() ? nullptr : found.front();
}

}  // namespace server
