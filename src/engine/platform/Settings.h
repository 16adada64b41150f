// What the publisher sets and no player changes: hosts, contacts, identifiers.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace sixfold {

// Read from Assets/Settings/game.json. Single values are overridden by "settings.json" in the data folder, and those by
// the file that SIXFOLD_SETTINGS names. Keys are paths: "cloud.host".
class Settings {
 public:
  static std::string Text(std::string_view key);                // "" and a warning when absent
  static std::vector<std::string> Texts(std::string_view key);  // a list
  static void Set(std::string_view key, std::string_view value);
  static void Set(std::string_view key, const std::vector<std::string>& values);
  static void Reload();  // reads the files again and forgets what was set
};

}  // namespace sixfold
