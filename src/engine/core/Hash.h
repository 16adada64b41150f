// Hashing for map keys: texts are looked up by views without a copy, enumerators by their number.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>

namespace sixfold {

struct KeyHash {
  using is_transparent = void;
  size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
  template <class T>
    requires(!std::convertible_to<const T&, std::string_view>)
  size_t operator()(const T& key) const {
    return std::hash<T>()(key);
  }
};

struct KeyEqual {
  using is_transparent = void;
  template <class A, class B>
  bool operator()(const A& a, const B& b) const {
    return a == b;
  }
};

}  // namespace sixfold
