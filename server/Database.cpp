#include "server/Database.h"

#include <sqlite3.h>

namespace server {

[[noreturn]] static void Throw(sqlite3* handle) {
  throw std::runtime_error("database: " + std::string(handle ? sqlite3_errmsg(handle) : "out of memory"));
}

static void Exec(sqlite3* handle, const std::string& sql) {
  if (sqlite3_exec(handle, sql.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK) Throw(handle);
}

Database::Database(const std::string& file, const std::vector<const char*>& steps) {
  try {
    Open(file, steps);
  } catch (const std::exception& e) {
    Close();
    throw std::runtime_error("cannot open " + file + ": " + e.what());
  }
}

void Database::Open(const std::string& file, const std::vector<const char*>& steps) {
  if (sqlite3_open(file.empty() ? ":memory:" : file.c_str(), &fHandle) != SQLITE_OK) Throw(fHandle);
  Exec(fHandle, "PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL");
  const size_t seen = Version();
  if (seen > steps.size()) throw std::runtime_error("a later version of the game has written it");
  for (size_t i = seen; i < steps.size(); ++i)
    Exec(fHandle,
         std::string("BEGIN;") + steps[i] + ";PRAGMA user_version = " + std::to_string(i + 1) + ";COMMIT");
}

size_t Database::Version() {
  Query row(*this, "PRAGMA user_version");
  row.Next();
  return size_t(row.Whole(0));
}

Database::~Database() { Close(); }

void Database::Close() {
  Finalize();
  sqlite3_close(fHandle);
}

void Database::Finalize() {
  for (const auto& [sql, statement] : fFree) sqlite3_finalize(statement);
  fFree.clear();
}

sqlite3_stmt* Database::Take(const char* sql) {
  if (const auto free = fFree.find(std::string_view(sql)); free != fFree.end()) {
    sqlite3_stmt* statement = free->second;
    fFree.erase(free);
    return statement;
  }
  sqlite3_stmt* statement = nullptr;
  if (sqlite3_prepare_v2(fHandle, sql, -1, &statement, nullptr) != SQLITE_OK) Throw(fHandle);
  return statement;
}

int64_t Database::LastId() const { return sqlite3_last_insert_rowid(fHandle); }

void Database::CopyTo(Database& other) const {
  other.Finalize();
  sqlite3_backup* copy = sqlite3_backup_init(other.fHandle, "main", fHandle, "main");
  if (!copy) Throw(other.fHandle);
  sqlite3_backup_step(copy, -1);
  if (sqlite3_backup_finish(copy) != SQLITE_OK) Throw(other.fHandle);
}

Database::Transaction::~Transaction() {
  if (fIsOpen) Guard(Log::LEVEL_ERROR, "Failed to undo a change, e=", [this] { fDatabase.Run("ROLLBACK"); });
}

void Database::Transaction::Commit() {
  fDatabase.Run("COMMIT");
  fIsOpen = false;
}

Query::Query(Database& db, const char* sql) : fDatabase(db), fSql(sql), fStatement(db.Take(sql)) {}

Query::~Query() {
  sqlite3_reset(fStatement);
  sqlite3_clear_bindings(fStatement);
  fDatabase.fFree.emplace(fSql, fStatement);
}

bool Query::Next() {
  const int result = sqlite3_step(fStatement);
  if (result != SQLITE_ROW && result != SQLITE_DONE) Throw(fDatabase.fHandle);
  return result == SQLITE_ROW;
}

bool Query::IsNull(int column) const { return sqlite3_column_type(fStatement, column) == SQLITE_NULL; }
double Query::Real(int column) const { return sqlite3_column_double(fStatement, column); }
int64_t Query::Whole(int column) const { return sqlite3_column_int64(fStatement, column); }
std::string Query::Text(int column) const { return std::string(Data(column).Text()); }
Bytes Query::Data(int column) const {
  const auto* data = static_cast<const uint8_t*>(sqlite3_column_blob(fStatement, column));
  return Bytes(data, data + sqlite3_column_bytes(fStatement, column));
}

void Query::BindWhole(int64_t value) { sqlite3_bind_int64(fStatement, ++fBound, value); }
void Query::Bind(double value) { sqlite3_bind_double(fStatement, ++fBound, value); }
void Query::Bind(const std::string& text) {
  sqlite3_bind_text(fStatement, ++fBound, text.data(), int(text.size()), SQLITE_TRANSIENT);
}
void Query::Bind(const Bytes& bytes) {
  static const uint8_t none = 0;  // a null pointer would be NULL, not an empty value
  sqlite3_bind_blob(fStatement, ++fBound, bytes.empty() ? &none : bytes.data(), int(bytes.size()),
                    SQLITE_TRANSIENT);
}
void Query::Bind(const Var& value) {
  std::visit(
      [this]<class T>(const T& v) {
        if constexpr (std::is_same_v<T, Date>)
          Bind(v.ms);
        else if constexpr (requires { typename T::element_type; } || std::is_same_v<T, std::monostate>)
          ++fBound;
        else
          Bind(v);
      },
      static_cast<const Var::variant&>(value));
}

}  // namespace server
