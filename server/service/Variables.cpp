#include "server/service/Variables.h"

#include <algorithm>

#include "server/Rows.h"

namespace server {

using base::BinaryHelper;
using base::BitVector;
using beacon::ApplicationUserVariable;
using beacon::EVariableSpecs;
using beacon::UserVariable;

// The service counts these itself, from 0, so they are always there and nobody else may set them.
constexpr int kCounters[] = {EVariableSpecs::SESSION_COUNT, EVariableSpecs::TRANSACTION_COUNT,
                             EVariableSpecs::PURCHASE_AMOUNT};
static bool IsCounter(int variable) {
  return std::find(std::begin(kCounters), std::end(kCounters), variable) != std::end(kCounters);
}

void Variables::Offer(Gateway& gateway) {
  gateway.Add("Beacon.Service.Srv.",
              {
                  Remote("UpdateUser", this, &Variables::UpdateUser),
                  Remote("GetUserVariables", this, &Variables::GetUserVariables),
                  Remote("GetApplicationUserVariables", this, &Variables::GetApplicationUserVariables),
                  Remote("SetUserVariable", this, &Variables::SetUserVariable),
                  Remote("SetApplicationUserVariable", this, &Variables::SetApplicationUserVariable),
              });
}

void Variables::Add(int64_t user, int app, int variable, int64_t increase) {
  for (const int place : {ALL, app})
    fDatabase.Run(
        "INSERT INTO variable VALUES(?, ?, ?, ?, NULL) ON CONFLICT DO UPDATE SET whole = whole + "
        "excluded.whole",
        user, place, variable, increase);
}

void Variables::Set(int64_t user, int app, int variable, const Var& value) {
  const bool isText = std::holds_alternative<std::string>(value);
  fDatabase.Run("INSERT OR REPLACE INTO variable VALUES(?, ?, ?, ?, ?)", user, app, variable,
                isText ? Var() : value, isText ? value : Var());
}

void Variables::UpdateUser(int64_t user, const std::optional<Bytes>& numbers,
                           const std::optional<Bytes>& texts) {
  fJournal.Tell("user", user);
  const auto set = [&](const auto& values) {
    for (const auto& [variable, value] : values)
      if (!IsCounter(variable)) Set(user, ALL, variable, value);
  };
  if (numbers) set(BinaryHelper::ToMap<int32_t, int32_t>(*numbers));
  if (texts) set(BinaryHelper::ToMap<int32_t, std::string>(*texts));
}

template <class Record>
static Bytes Find(Database& db, const char* sql, int64_t user, int app, const Bytes& variables) {
  std::vector<Ref<Record>> found;
  for (const int32_t variable :
       BitVector::Reader(variables).GetList<int32_t>().value_or(std::vector<int32_t>())) {
    Ref<Record> record = FindOne<Record>(db, sql, user, app, variable);
    if (!record && IsCounter(variable)) {
      record = Make<Record>();
      record->UserId = user;
      record->VariableId = variable;
      record->ValueInt = 0;
      if constexpr (requires { record->ApplicationId; }) record->ApplicationId = app;
    }
    if (record) found.push_back(record);
  }
  return BinaryHelper::FromRecords(found);
}

Bytes Variables::GetUserVariables(int64_t session, const Bytes& variables) {
  return Find<UserVariable>(
      fDatabase, "SELECT user, id, whole, text FROM variable WHERE user = ? AND app = ? AND id = ?",
      fPeople.Caller(session)->UserId, ALL, variables);
}

Bytes Variables::GetApplicationUserVariables(int64_t session, const Bytes& variables) {
  const Ref<beacon::Session> caller = fPeople.Caller(session);
  return Find<ApplicationUserVariable>(fDatabase,
                                       "SELECT * FROM variable WHERE user = ? AND app = ? AND id = ?",
                                       caller->UserId, caller->ApplicationId, variables);
}

bool Variables::SetUserVariable(int64_t session, int variable, int64_t value) {
  const int64_t user = fPeople.Caller(session)->UserId;
  if (!IsCounter(variable)) Set(user, ALL, variable, value);
  return !IsCounter(variable);
}

bool Variables::SetApplicationUserVariable(int64_t session, int variable, int64_t value) {
  const Ref<beacon::Session> caller = fPeople.Caller(session);
  if (!IsCounter(variable)) Set(caller->UserId, caller->ApplicationId, variable, value);
  return !IsCounter(variable);
}

}  // namespace server
