// Small values that outlive the program: volumes, switches, the state of the cloud backup.
#pragma once
#include <string>
#include <string_view>

namespace sixfold {

// Kept in memory and written only by Save(): on pause, on quit and on request. A value of the wrong type counts as
// missing.
class Preferences {
 public:
  static int GetInt(std::string_view key, int otherwise = 0);
  static float GetFloat(std::string_view key, float otherwise = 0);
  static std::string GetText(std::string_view key, std::string_view otherwise = {});
  static void SetInt(std::string_view key, int value);
  static void SetFloat(std::string_view key, float value);
  static void SetText(std::string_view key, std::string_view value);
  static bool Has(std::string_view key);
  static void Delete(std::string_view key);
  static bool Save();                      // false, and an error in the log, when they could not be written
  static void SaveAgain();                 // only what could not be written
  static void SetReadOnly(bool readOnly);  // another copy of the program owns the file: changes stay in memory
};

}  // namespace sixfold
