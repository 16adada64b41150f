// Enumerations that data files refer to by name. They are numbered from 0 without gaps.
#pragma once
#include <algorithm>
#include <optional>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/core/Text.h"

// Declares `enum class Name : int { A, B, … }` and its table of names. The order is part of the save and data formats.
#define SIXFOLD_ENUM(Name, ...)          \
  enum class Name : int { __VA_ARGS__ }; \
  constexpr std::string_view EnumText(Name) { return #__VA_ARGS__; }

namespace sixfold {

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) { EnumText(e); };

std::vector<std::string_view> SplitEnumText(std::string_view text);

template <NamedEnum E>
const std::vector<std::string_view>& EnumNames() {
  static const std::vector<std::string_view> names = SplitEnumText(EnumText(E{}));
  return names;
}
// Known at compile time, so that a table can have a place for each enumerator.
template <NamedEnum E>
consteval int EnumCount() {
  constexpr std::string_view text = EnumText(E{});
  return int(std::ranges::count(text, ',')) + !text.ends_with(',');  // a comma may follow the last name
}

template <NamedEnum E>
std::string_view ToName(E value) {
  const auto& names = EnumNames<E>();
  return size_t(value) < names.size() ? names[size_t(value)] : std::string_view();
}

// Range-checks a number from a file or a calculation. Empty if it is no enumerator.
template <NamedEnum E>
std::optional<E> EnumFromNumber(int64_t number) {
  if (number < 0 || number >= EnumCount<E>()) return {};
  return E(number);
}

enum class EnumMatch { Exact, IgnoreCase };

template <NamedEnum E>
std::optional<E> EnumFromName(std::string_view name, EnumMatch match = EnumMatch::Exact) {
  const auto& names = EnumNames<E>();
  for (size_t i = 0; i < names.size(); ++i)
    if (names[i] == name || (match == EnumMatch::IgnoreCase && EqualsIgnoreCase(names[i], name))) return E(int(i));
  return {};
}

// Accepts a case-insensitive name, or a number as text.
template <NamedEnum E>
std::optional<E> ParseEnum(std::string_view text) {
  text = Trim(text);
  if (const auto number = ParseInt(text)) return EnumFromNumber<E>(*number);
  return EnumFromName<E>(text, EnumMatch::IgnoreCase);
}

}  // namespace sixfold
