// The log: five levels, one line each to the debug output, every entry kept in memory for the log view and
// error reports. Logging never throws, and a fatal entry stops nothing.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "util/Date.h"
#include "util/Signal.h"
#include "util/Text.h"

namespace util {

struct LogEntry {
  int Severity;  // 1 debug … 5 fatal, 0 for a level that isn't in the table
  Date Time;     // the device's clock
  std::string Message;

  std::string HtmlMessage() const;  // one coloured line for the log view
};

class Log {
 public:
  static constexpr Literal LEVEL_DEBUG = "level-debug", LEVEL_INFO = "level-info",
                           LEVEL_WARNING = "level-warn", LEVEL_ERROR = "level-error",
                           LEVEL_FATAL = "level-fatal";
  using Caller = std::optional<std::string>;

  static void Debug(const std::string& message, const Caller& caller = {}) {
    Trace(message, LEVEL_DEBUG, caller);
  }
  static void Info(const std::string& message, const Caller& caller = {}) {
    Trace(message, LEVEL_INFO, caller);
  }
  static void Warn(const std::string& message, const Caller& caller = {}) {
    Trace(message, LEVEL_WARNING, caller);
  }
  static void Err(const std::string& message, const Caller& caller = {}) {
    Trace(message, LEVEL_ERROR, caller);
  }
  static void Fatal(const std::string& message, const Caller& caller = {}) {
    Trace(message, LEVEL_FATAL, caller);
  }
  // `onlyPrint` writes the line and nothing else: no stack trace, no entry.
  static void Trace(const std::string& message, std::string_view level = LEVEL_INFO,
                    const Caller& caller = {}, bool onlyPrint = false);

  static int LevelId(std::string_view level);
  static const std::vector<LogEntry>& Entries();
  static std::vector<LogEntry> GetEntries(const std::vector<int>& severities);
  static std::string AllAsText();

  static bool IsDebugging();  // stack traces follow warnings and errors
  static void SetIsDebugging(bool value);

  static Signal<const LogEntry&>& OnAdded();
  // Every message from a level up, with the level's id.
  static Signal<int, const std::string&, const Caller&>& OnTrace();
  static void SetMinTraceLevelForEvents(std::string_view level);
};

void LogFailure(std::string_view level, const std::string& text, const Log::Caller& caller);

// Runs a step whose failure is logged and goes no further. Gives whether all went well.
template <class F>
bool Guard(std::string_view level, const std::string& text, F&& step, const Log::Caller& caller = {}) {
  try {
    step();
    return true;
  } catch (...) {
    LogFailure(level, text, caller);
    return false;
  }
}

}  // namespace util
