#include "util/Log.h"

#include <algorithm>
#include <cstdio>

#include "util/Context.h"
#include "util/Machine.h"

namespace util {

struct Level {
  Literal name, prefix, colour;
};
// A level's id is its place in this table.
constexpr Level kLevels[] = {
    {"", "", "#000000"},
    {Log::LEVEL_DEBUG, "0:", "#404040"},
    {Log::LEVEL_INFO, "", "#000000"},
    {Log::LEVEL_WARNING, "2:", "#FF8000"},
    {Log::LEVEL_ERROR, "3:", "#FF0000"},
    {Log::LEVEL_FATAL, "4:", "#FF0080"},
};

struct LogState {
  std::vector<LogEntry> entries;
  std::function<void(const LogEntry&)> onAdded;
  Log::TraceListener onTrace;
  int minTraceLevel = 0;
  bool isDebugging = true;
};
static LogState& State() { return Context::Of<LogState>(); }

int Log::LevelId(std::string_view level) {
  const auto found =
      std::find_if(std::begin(kLevels) + 1, std::end(kLevels), [&](auto& l) { return l.name == level; });
  return found == std::end(kLevels) ? 0 : int(found - std::begin(kLevels));
}

void Log::Trace(const std::string& message, std::string_view level, const Caller& caller, bool onlyPrint) {
  const int id = LevelId(level);
  const Machine& machine = Machine::Current();
  machine.debugLine(kLevels[id].prefix + message + (caller ? " [" + *caller + "]" : ""));
  if (onlyPrint) return;

  LogState& log = State();
  if (log.isDebugging && id >= LevelId(LEVEL_WARNING)) {
    machine.debugLine("[LOG.INFO]");
    machine.debugLine(machine.stackTrace());
  }
  try {
    if (log.onTrace && id >= log.minTraceLevel) log.onTrace(id, message, caller);
    log.entries.push_back({id, Date::OnDevice(), message});
    if (log.onAdded) log.onAdded(LogEntry(log.entries.back()));  // a copy: the listener may log
  } catch (const std::exception& e) {
    machine.debugLine(std::string("Failed to create LogEntry, e=") + e.what());
  }
}

const std::vector<LogEntry>& Log::Entries() { return State().entries; }

std::vector<LogEntry> Log::GetEntries(const std::vector<int>& severities) {
  std::vector<LogEntry> found;
  for (const LogEntry& entry : Entries())
    if (std::find(severities.begin(), severities.end(), entry.Severity) != severities.end())
      found.push_back(entry);
  return found;
}

std::string Log::AllAsText() {
  std::string text;
  for (const LogEntry& entry : Entries()) text += entry.Message + "\n\r";
  return text;
}

std::string LogEntry::HtmlMessage() const {
  const DateFields at = LocalFields(Time);
  char time[16];
  std::snprintf(time, sizeof time, "%02d:%02d:%02d", at.hours, at.minutes, at.seconds);
  return "<font color='" + kLevels[Severity].colour + "'>" + time + "=> " + EscapedXml(Message) + "</font>";
}

bool Log::IsDebugging() { return State().isDebugging; }
void Log::SetIsDebugging(bool value) { State().isDebugging = value; }
void Log::SetOnAdded(std::function<void(const LogEntry&)> listener) { State().onAdded = std::move(listener); }
void Log::SetOnTrace(TraceListener listener) { State().onTrace = std::move(listener); }
void Log::SetMinTraceLevelForEvents(std::string_view level) { State().minTraceLevel = LevelId(level); }

void LogFailure(std::string_view level, const std::string& text, const Log::Caller& caller) {
  try {
    throw;
  } catch (const std::exception& e) {
    Log::Trace(text + e.what(), level, caller);
  } catch (...) {
    Log::Trace(text + "unknown error", level, caller);
  }
}

}  // namespace util
