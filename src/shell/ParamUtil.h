// Several values in one text, for event payloads. The text never leaves the process.
#pragma once
#include <any>
#include <string>
#include <vector>

#include "engine/core/Text.h"

namespace sixfold {

class ParamUtil {
 public:
  // Whole numbers, floats, doubles, booleans and texts. nullptr is a missing value.
  template <class... V>
  static std::string Pack(const V&... values) {
    if constexpr (sizeof...(V) == 0) {
      return {};
    } else {
      std::string out = ToText(int(sizeof...(V)));
      (Add(out, values), ...);
      return out;
    }
  }
  // Each value as its own type (int, float, double, bool, std::string), empty where it was missing. Never fails.
  static std::vector<std::any> Unpack(const std::string& packedParams);

  template <class T>
  static T Get(const std::vector<std::any>& values, size_t index, T otherwise = {}) {
    const T* value = index < values.size() ? std::any_cast<T>(&values[index]) : nullptr;
    return value ? *value : otherwise;
  }

 private:
  static void AddField(std::string& out, char tag, const std::string& text);
  static void Add(std::string& out, std::nullptr_t);
  static void Add(std::string& out, int value) { AddField(out, 'i', ToText(value)); }
  static void Add(std::string& out, float value) { AddField(out, 'f', ToText(value)); }
  static void Add(std::string& out, double value) { AddField(out, 'd', ToText(value)); }
  static void Add(std::string& out, bool value) { AddField(out, 'b', value ? "True" : "False"); }
  static void Add(std::string& out, const std::string& value) { AddField(out, 's', value); }
  static void Add(std::string& out, const char* value) { AddField(out, 's', value); }
};

}  // namespace sixfold
