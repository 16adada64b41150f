// The desktop's secret service, which encrypts what it keeps. The implementation is in a module that is loaded on first
// use. Not thread-safe.
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace sixfold {

// Every call ends within a second, and none makes the service ask the player for a password. A service that is
// missing, locked or slow gives no answer.
class Keyring {
 public:
  struct Entry {
    std::string folder, name;  // the data folder: each has entries of its own
  };

  virtual ~Keyring() = default;
  // "" if there is no such entry; empty without an answer.
  virtual std::optional<std::string> Find(const Entry& entry) = 0;
  // True once the service has given the same value back. An empty value deletes the entry.
  virtual bool Keep(const Entry& entry, const std::string& value) = 0;
};

// The module's function "OpenKeyring". It hears why the service gives no answer.
using OpenKeyringFunction = Keyring*(void (*warn)(std::string_view text));

}  // namespace sixfold
