// The game's log. It goes to stderr, and is kept in memory for tests and the program's exit code.
#pragma once
#include <exception>
#include <string>
#include <string_view>
#include <vector>

namespace sixfold {

enum class LogLevel { Info, Warning, Error };

struct LogEntry {
  LogLevel level;
  std::string text;
};

// May be called from any thread.
class Log {
 public:
  static void Info(std::string_view text) { Write(LogLevel::Info, text); }
  static void Warning(std::string_view text) { Write(LogLevel::Warning, text); }
  static void Error(std::string_view text) { Write(LogLevel::Error, text); }
  static void Write(LogLevel level, std::string_view text);

  static std::vector<LogEntry> Entries();                                   // the newest thousand
  static bool Has(std::string_view part, LogLevel least = LogLevel::Info);  // some kept entry contains the text
  static int ErrorCount();                                                  // since the start or the last Clear
  static void Clear();
  static void SetQuiet(bool quiet);  // nothing goes to the error stream
};

// An exception's message, for the log.
std::string DescribeError(std::exception_ptr error);

}  // namespace sixfold
