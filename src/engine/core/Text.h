// Texts: formatting with "{0}", numbers without the locale, UTF-8.
#pragma once
#include <concepts>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace sixfold {

// --- Numbers
std::string ToText(int64_t value);
std::string ToText(uint64_t value);
std::string ToText(double value);  // shortest text that reads back equal
std::string ToText(float value);
template <std::signed_integral T>
std::string ToText(T value) {
  return ToText(int64_t(value));
}
template <std::unsigned_integral T>
std::string ToText(T value) {
  return ToText(uint64_t(value));
}

// At most that many decimals and no trailing zeros: 12.0 → "12", 12.34 → "12.3". Halves go away from zero.
std::string ToTextRounded(double value, int decimals = 1);

// Empty unless the whole text is a number. Surrounding white space is allowed.
std::optional<int> ParseInt(std::string_view text);
std::optional<int64_t> ParseInt64(std::string_view text);
std::optional<float> ParseFloat(std::string_view text);
std::optional<double> ParseDouble(std::string_view text);

// --- Formatting. "{0}" and "{1}" may come in any order; braces that name no argument stay as they are.
class FormatArg {
 public:
  FormatArg(std::string_view text) : text_(text) {}
  FormatArg(const std::string& text) : text_(text) {}
  FormatArg(const char* text) : text_(text) {}
  template <class T>
    requires std::integral<T> || std::floating_point<T>
  FormatArg(T value) : own_(ToText(value)), text_(own_) {}
  FormatArg(const FormatArg&) = delete;
  std::string_view Text() const { return text_; }

 private:
  std::string own_;
  std::string_view text_;
};
std::string FormatList(std::string_view format, const FormatArg* const* args, size_t count);
template <class... A>
std::string Format(std::string_view format, const A&... args) {
  if constexpr (sizeof...(A) == 0) {
    return std::string(format);
  } else {
    return [&](const auto&... made) {
      const FormatArg* list[] = {&made...};
      return FormatList(format, list, sizeof...(A));
    }(FormatArg(args)...);
  }
}

// --- Trimming, splitting and case
std::string_view Trim(std::string_view text);                           // white space, also U+3000
std::vector<std::string> Split(std::string_view text, char separator);  // keeps empty pieces
std::string Join(const std::vector<std::string>& pieces, std::string_view separator);
std::string Replace(std::string_view text, std::string_view what, std::string_view with);
bool EqualsIgnoreCase(std::string_view a, std::string_view b);  // ASCII letters
std::string ToUpper(std::string_view text);                     // ASCII letters

// --- UTF-8. Broken bytes count as one U+FFFD each.
std::u32string ToCodepoints(std::string_view utf8);
std::string ToUtf8(std::u32string_view codepoints);
size_t CountCharacters(std::string_view utf8);
std::string FirstCharacters(std::string_view utf8, size_t count);
bool IsUtf8(std::string_view text);
std::string RepairUtf8(std::string_view text);  // broken bytes become U+FFFD

}  // namespace sixfold
