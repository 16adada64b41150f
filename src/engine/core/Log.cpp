/*
 * Prints log messages to stderr and keeps the newest in one shared store. A mutex guards the
 * entries and the quiet flag, so calls from several threads don't mix; every message is kept, even
 * when quiet.
 */
#include "engine/core/Log.h"

#include <atomic>
#include <cstdio>
#include <deque>
#include <mutex>

namespace sixfold {
namespace {

constexpr size_t kKept = 1000;

struct Store {
  std::mutex mutex;
  std::deque<LogEntry> entries;
  // Atomic because ErrorCount reads it without the lock. It also counts errors whose entries have
  // since been dropped.
  std::atomic<int> errors = 0;
  bool quiet = false;
};
Store& Kept() {
  static Store* store = new Store;  // outlives everything that may still log while the program ends
  return *store;
}

}  // namespace

void Log::Write(LogLevel level, std::string_view text) {
  Store& store = Kept();
  std::lock_guard lock(store.mutex);
  if (level == LogLevel::Error) ++store.errors;
  if (!store.quiet) {
    // The order must match LogLevel.
    constexpr const char* kNames[] = {"info", "warning", "error"};
    // The length is passed along because a view needn't end in a zero byte.
    std::fprintf(stderr, "[%s] %.*s\n", kNames[int(level)], int(text.size()), text.data());
  }
  store.entries.push_back({level, std::string(text)});
  if (store.entries.size() > kKept) store.entries.pop_front();
}

std::vector<LogEntry> Log::Entries() {
  std::lock_guard lock(Kept().mutex);
  return {Kept().entries.begin(), Kept().entries.end()};
}

bool Log::Has(std::string_view part, LogLevel least) {
  std::lock_guard lock(Kept().mutex);
  for (const LogEntry& entry : Kept().entries)
    if (entry.level >= least && entry.text.find(part) != std::string::npos) return true;
  return false;
}

int Log::ErrorCount() { return Kept().errors; }

void Log::Clear() {
  std::lock_guard lock(Kept().mutex);
  Kept().entries.clear();
  Kept().errors = 0;
}

void Log::SetQuiet(bool quiet) {
  std::lock_guard lock(Kept().mutex);
  Kept().quiet = quiet;
}

// The pointer must not be null, which rethrow_exception doesn't allow.
std::string DescribeError(std::exception_ptr error) {
  try {
    std::rethrow_exception(error);
  } catch (const std::exception& e) {
    return e.what();
  } catch (...) {
    return "unknown error";
  }
}

}  // namespace sixfold
