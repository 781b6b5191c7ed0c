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
  Signal<const LogEntry&> onAdded;
  Signal<int, const std::string&, const Log::Caller&> onTrace;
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
  const std::string line = kLevels[id].prefix + message + (caller ? " [" + *caller + "]" : "");
  if (!Context::HasCurrent()) return Machine().debugLine(line);  // there is no player yet
  const Machine& machine = Machine::Current();
  machine.debugLine(line);
  if (onlyPrint) return;

  LogState& log = State();
  if (log.isDebugging && id >= LevelId(LEVEL_WARNING)) {
    machine.debugLine("[LOG.INFO]");
    machine.debugLine(machine.stackTrace());
  }
  const auto guarded = [&](const auto& step) {
    try {
      step();
    } catch (const std::exception& e) {
      machine.debugLine(std::string("Failed to create LogEntry, e=") + e.what());
    }
  };
  if (id >= log.minTraceLevel) log.onTrace.dispatchEach(guarded, id, message, caller);
  guarded([&] {
    const LogEntry entry{id, Date::OnDevice(), message};
    log.entries.push_back(entry);
    log.onAdded.dispatchEach(guarded, entry);
  });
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
Signal<const LogEntry&>& Log::OnAdded() { return State().onAdded; }
Signal<int, const std::string&, const Log::Caller&>& Log::OnTrace() { return State().onTrace; }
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
