#include "core/Config.h"

#include "anvil/AnvilTimer.h"

namespace core {

using platform::Xml;

Config::Config(std::string_view document, std::string target)
    : fDocument(Xml::Parse(document).value_or(Xml())), fTarget(std::move(target)) {}

std::string Config::Read(const std::string& group, const std::string& key) const {
  for (const Xml& candidate : fDocument.all(group))
    if (const std::string* target = candidate.attribute("target"); target && *target == fTarget)
      return candidate.textOf(key);
  return "";
}

std::string Config::GetString(const std::string& group, const std::string& key) {
  const auto [value, isNew] = fValues.try_emplace(group + "_" + key);
  if (isNew) value->second = Read(group, key);
  return value->second;
}

int32_t Config::GetInt(const std::string& group, const std::string& key) {
  const auto [value, isNew] = fValues.try_emplace(group + "_" + key);
  if (isNew) value->second = std::to_string(WholeNumber(Read(group, key)));
  return WholeNumber(value->second);
}

Date Config::ServerTime() { return anvil::AnvilTimer::Now(); }
void Config::SetServerTime(Date now) { anvil::AnvilTimer::OverrideDatetime(now); }

}  // namespace core
