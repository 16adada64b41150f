/*
 * Turns numbers into text and back, fills in format strings, cuts and joins text, and converts
 * between UTF-8 and code points. The UTF-8 functions are built on Next, which decodes one
 * character and moves a position on, and Append, which encodes one. Broken bytes are decoded as
 * U+FFFD and do not stop the work. Numbers go through to_chars and from_chars, so the locale has
 * no influence on them.
 */
#include "engine/core/Text.h"

#include <charconv>
#include <cmath>
#include <cstdint>

namespace sixfold {
namespace {

// Without a precision, to_chars gives the fewest digits that read back as the same value of that
// type. A float of 0.1 gives "0.1"; widened to double first, it would show many more digits.
template <class T>
std::string Shortest(T value) {
  char buffer[64];
  const auto end = std::to_chars(buffer, buffer + sizeof buffer, value).ptr;
  return {buffer, end};
}

// Apart from spaces around it, the whole text must be the number: "12px", an empty text and a
// value too large for T all give nothing.
template <class T>
std::optional<T> Parse(std::string_view text) {
  text = Trim(text);
  if (!text.empty() && text.front() == '+') {
    text.remove_prefix(1);
    // from_chars accepts no plus sign, so it is removed above. Without this test "+-5" would then
    // be read as -5.
    if (!text.empty() && (text.front() == '-' || text.front() == '+')) return {};
  }
  T value{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (text.empty() || error != std::errc() || end != text.data() + text.size()) return {};
  return value;
}

// Reads one character and moves on; a broken one takes a single byte.
char32_t Next(std::string_view text, size_t& at) {
  const auto byte = [&](size_t i) { return uint8_t(text[i]); };
  const uint8_t first = byte(at++);
  if (first < 0x80) return first;
  // The number of bytes that follow the first. Continuation bytes, C0, C1 and everything from F5
  // up cannot begin a character and give 0.
  const int more = first >= 0xC2 && first < 0xE0   ? 1
                   : first >= 0xE0 && first < 0xF0 ? 2
                   : first >= 0xF0 && first < 0xF5 ? 3
                                                   : 0;
  // Here at is just behind the first byte, and it moves further only on success. After a broken
  // start the following bytes are therefore looked at one by one.
  if (more == 0 || at + more > text.size()) return 0xFFFD;
  // Keeps the payload of the first byte: 5, 4 or 3 bits when 1, 2 or 3 bytes follow.
  char32_t code = first & (0x3F >> more);
  for (int i = 0; i < more; ++i) {
    if ((byte(at + i) & 0xC0) != 0x80) return 0xFFFD;
    code = code << 6 | (byte(at + i) & 0x3F);
  }
  // The least code that needs this many following bytes. It rules out overlong forms such as E0 80
  // AF for "/".
  constexpr char32_t kLeast[] = {0, 0x80, 0x800, 0x10000};
  if (code < kLeast[more] || code > 0x10FFFF || (code >= 0xD800 && code < 0xE000)) return 0xFFFD;
  at += more;
  return code;
}

// Puts the top bits into the first byte and six bits into each later one: U+20AC becomes E2 82 AC.
void Append(std::string& out, char32_t code) {
  if (code < 0x80) {
    out += char(code);
  } else if (code < 0x800) {
    out += char(0xC0 | code >> 6);
    out += char(0x80 | (code & 0x3F));
  } else if (code < 0x10000) {
    out += char(0xE0 | code >> 12);
    out += char(0x80 | (code >> 6 & 0x3F));
    out += char(0x80 | (code & 0x3F));
  } else {
    out += char(0xF0 | code >> 18);
    out += char(0x80 | (code >> 12 & 0x3F));
    out += char(0x80 | (code >> 6 & 0x3F));
    out += char(0x80 | (code & 0x3F));
  }
}

}  // namespace

std::string ToText(int64_t value) { return Shortest(value); }
std::string ToText(uint64_t value) { return Shortest(value); }
std::string ToText(double value) { return Shortest(value); }
std::string ToText(float value) { return Shortest(value); }

std::string ToTextRounded(double value, int decimals) {
  const double scale = std::pow(10.0, decimals);
  const double rounded = std::round(value * scale) / scale;
  // Scaling can overflow for a huge value, which is then written unrounded. Infinity and NaN also
  // end here.
  if (!std::isfinite(rounded)) return Shortest(value);
  // The largest double has 309 digits before the point; the rest is room for the sign, the point
  // and the decimals.
  char buffer[400];
  const auto end = std::to_chars(buffer, buffer + sizeof buffer, rounded, std::chars_format::fixed, decimals).ptr;
  std::string text(buffer, end);
  // Zeros are dropped only behind a point, otherwise 100 would become 1. With two decimals, 1.204
  // becomes "1.20" and then "1.2".
  if (text.find('.') != text.npos) {
    while (text.back() == '0') text.pop_back();
    if (text.back() == '.') text.pop_back();
  }
  // A small negative value can round to zero: -0.004 with two decimals has become "-0" by now.
  return text == "-0" ? "0" : text;
}

std::optional<int> ParseInt(std::string_view text) { return Parse<int>(text); }
std::optional<int64_t> ParseInt64(std::string_view text) { return Parse<int64_t>(text); }
std::optional<float> ParseFloat(std::string_view text) { return Parse<float>(text); }
std::optional<double> ParseDouble(std::string_view text) { return Parse<double>(text); }

// Replaces {0}, {1} and so on with the argument of that index. Braces that hold anything else, or
// an index without an argument, stay in the text as they are. Inserted text is not searched for
// further braces.
std::string FormatList(std::string_view format, const FormatArg* const* args, size_t count) {
  std::string out;
  for (size_t i = 0; i < format.size();) {
    if (format[i] == '{') {
      size_t index = 0;
      const auto [end, error] = std::from_chars(format.data() + i + 1, format.data() + format.size(), index);
      if (error == std::errc() && end != format.data() + format.size() && *end == '}' && index < count) {
        out += args[index]->Text();
        i = end - format.data() + 1;
        continue;
      }
    }
    out += format[i++];
  }
  return out;
}

std::string_view Trim(std::string_view text) {
  // The wide space takes several bytes in UTF-8, so it is compared and removed as a whole, not
  // byte by byte like the others.
  constexpr std::string_view kWide = "\u3000";
  constexpr std::string_view kSpaces = " \t\r\n\v\f";
  while (true) {
    if (!text.empty() && kSpaces.find(text.front()) != kSpaces.npos)
      text.remove_prefix(1);
    else if (text.starts_with(kWide))
      text.remove_prefix(kWide.size());
    else
      break;
  }
  while (true) {
    if (!text.empty() && kSpaces.find(text.back()) != kSpaces.npos)
      text.remove_suffix(1);
    else if (text.ends_with(kWide))
      text.remove_suffix(kWide.size());
    else
      return text;
  }
}

std::vector<std::string> Split(std::string_view text, char separator) {
  std::vector<std::string> pieces;
  for (size_t from = 0;;) {
    const size_t to = text.find(separator, from);
    // After the last separator, to is npos, and substr shortens the length to what is left. Empty
    // pieces are kept: "a,,b" gives three, and an empty text gives one.
    pieces.emplace_back(text.substr(from, to - from));
    if (to == text.npos) return pieces;
    from = to + 1;
  }
}

std::string Join(const std::vector<std::string>& pieces, std::string_view separator) {
  std::string out;
  for (size_t i = 0; i < pieces.size(); ++i) {
    if (i > 0) out += separator;
    out += pieces[i];
  }
  return out;
}

std::string Replace(std::string_view text, std::string_view what, std::string_view with) {
  // An empty text would be found at every position without moving from, and the loop would not
  // end.
  if (what.empty()) return std::string(text);
  std::string out;
  for (size_t from = 0;;) {
    const size_t to = text.find(what, from);
    out += text.substr(from, to - from);
    if (to == text.npos) return out;
    out += with;
    // The search goes on behind the match, so text that was put in is not replaced again.
    from = to + what.size();
  }
}

bool EqualsIgnoreCase(std::string_view a, std::string_view b) {
  // Changes ASCII letters only, independent of the locale; the bytes of other characters must
  // match exactly.
  const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; };
  if (a.size() != b.size()) return false;
  for (size_t i = 0; i < a.size(); ++i)
    if (lower(a[i]) != lower(b[i])) return false;
  return true;
}

std::string ToUpper(std::string_view text) {
  std::string upper(text);
  for (char& c : upper)
    if (c >= 'a' && c <= 'z') c = char(c - 32);
  return upper;
}

std::u32string ToCodepoints(std::string_view utf8) {
  std::u32string out;
  for (size_t at = 0; at < utf8.size();) out += Next(utf8, at);
  return out;
}

std::string ToUtf8(std::u32string_view codepoints) {
  std::string out;
  for (const char32_t code : codepoints) Append(out, code);
  return out;
}

size_t CountCharacters(std::string_view utf8) {
  size_t count = 0;
  for (size_t at = 0; at < utf8.size(); ++count) Next(utf8, at);
  return count;
}

// Cuts only between characters, never inside one. A broken byte counts as one character.
std::string FirstCharacters(std::string_view utf8, size_t count) {
  size_t at = 0;
  while (count-- > 0 && at < utf8.size()) Next(utf8, at);
  return std::string(utf8.substr(0, at));
}

bool IsUtf8(std::string_view text) {
  for (size_t at = 0; at < text.size();) {
    if (uint8_t(text[at]) < 0x80) {
      ++at;
      continue;
    }
    const size_t from = at;
    // A real U+FFFD in the text is valid and takes three bytes, so only one that moved on by a
    // single byte marks a broken place.
    if (Next(text, at) == 0xFFFD && at == from + 1) return false;
  }
  return true;
}

// Valid text comes out unchanged. Each broken byte becomes the three bytes of U+FFFD, so the
// result can be longer than the input.
std::string RepairUtf8(std::string_view text) {
  std::string out;
  for (size_t at = 0; at < text.size();) Append(out, Next(text, at));
  return out;
}

}  // namespace sixfold
