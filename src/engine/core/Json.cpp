/*
 * Parses JSON in one forward pass and writes it by appending to a caller's string. The reader
 * holds a byte position and a stack of open lists and objects; the Next calls consume separators
 * and closing brackets and pop the stack. Broken syntax throws, while a value of the wrong type is
 * noted and skipped, so reading continues behind it. The reader only views its text, which must
 * outlive it. The writer decides on commas and line breaks just before each name or value, so
 * callers must pair names with values and Begin with End.
 */
#include "engine/core/Json.h"

#include <charconv>
#include <cmath>
#include <cstring>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"

namespace sixfold {
namespace {

// The level limit also bounds the recursion in Skip, and so its use of the stack.
constexpr size_t kMostLevels = 200, kMostProblems = 100;

// Indexed by the enumerator, so the order must match Kind.
const char* KindName(JsonReader::Kind kind) {
  constexpr const char* kNames[] = {"null", "true or false", "a number", "a text", "a list", "an object"};
  return kNames[int(kind)];
}

bool Space(char c) { return c == ' ' || c == '\n' || c == '\r' || c == '\t'; }

}  // namespace

// --- Reading

void JsonReader::Fail(const char* what) const { throw JsonError(Format("{0} at byte {1}", what, at_)); }

// Skips white space and returns the next character without consuming it. Afterwards at_ is a valid
// index, which callers rely on when they read text_[at_] unchecked.
char JsonReader::Look() {
  while (at_ < text_.size() && Space(text_[at_])) ++at_;
  if (at_ == text_.size()) Fail("unexpected end");
  return text_[at_];
}

void JsonReader::Expect(char c) {
  if (Look() != c) Fail("unexpected character");
  ++at_;
}

// Judges by the first character alone; the Read methods check the rest of the word or number.
// Repeated calls give the same answer.
JsonReader::Kind JsonReader::Peek() {
  switch (const char c = Look()) {
    case 'n':
      return Kind::Null;
    case 't':
    case 'f':
      return Kind::Bool;
    case '"':
      return Kind::Text;
    case '[':
      return Kind::List;
    case '{':
      return Kind::Object;
    default:
      if (c == '-' || (c >= '0' && c <= '9')) return Kind::Number;
      Fail("unexpected character");
  }
}

// Builds the path from the open levels, outermost first. For the outermost value the path is empty
// and the message starts with the colon.
void JsonReader::Problem(std::string_view what) {
  if (problems_.size() >= kMostProblems) return;
  std::string path;
  for (const Level& level : levels_) {
    if (level.object)
      path += (path.empty() ? "" : ".") + level.member;
    else
      path += "[" + ToText(level.index) + "]";
  }
  problems_.push_back(path + ": " + std::string(what));
}

void JsonReader::Expected(const char* kind) {
  // The message must come before Skip, since Peek needs the value still unread.
  Problem(Format("{0} instead of {1}", KindName(Peek()), kind));
  Skip();
}

bool JsonReader::ReadNull() {
  if (Look() != 'n') return false;
  if (text_.substr(at_, 4) != "null") Fail("unexpected word");
  at_ += 4;
  return true;
}

bool JsonReader::ReadBool() {
  const Kind kind = Peek();
  // A number is accepted without a problem: 0 is false, anything else true.
  if (kind == Kind::Number) return ReadDouble() != 0;
  if (kind != Kind::Bool) return Expected("true or false"), false;
  const bool value = text_[at_] == 't';
  const std::string_view word = value ? "true" : "false";
  if (text_.substr(at_, word.size()) != word) Fail("unexpected word");
  at_ += word.size();
  return value;
}

// Checks the number's form and returns its text unconverted. at_ must be on its first character,
// as after Peek. Every digit group needs a digit, so "-", "1." and "1e" throw; the conversions
// below depend on that.
std::string_view JsonReader::Number() {
  const size_t from = at_;
  const auto digits = [&] {
    const size_t first = at_;
    while (at_ < text_.size() && text_[at_] >= '0' && text_[at_] <= '9') ++at_;
    if (at_ == first) Fail("broken number");
  };
  if (text_[at_] == '-') ++at_;
  digits();
  if (at_ < text_.size() && text_[at_] == '.') ++at_, digits();
  if (at_ < text_.size() && (text_[at_] == 'e' || text_[at_] == 'E')) {
    ++at_;
    if (at_ < text_.size() && (text_[at_] == '+' || text_[at_] == '-')) ++at_;
    digits();
  }
  return text_.substr(from, at_ - from);
}

namespace {
// Of a number that is out of range: whether it is too small, and not too large.
bool IsTiny(std::string_view number) {
  // Estimates the power of ten from the distance between the first nonzero digit and the decimal
  // point, then adds the exponent. "1e-400" gives 1 - 400 = -399, so tiny; "0.001" alone gives 1 -
  // 4 = -3. The estimate is rough, but only its sign counts.
  const size_t end = std::min(number.find_first_of("eE"), number.size());
  const size_t point = std::min(number.find('.'), end), first = number.find_first_of("123456789");
  double power = double(point) - double(first);  // of ten
  if (end < number.size()) {
    // from_chars rejects a leading plus, so it is stepped over; a minus stays.
    const std::string_view exponent = number.substr(end + (number[end + 1] == '+' ? 2 : 1));
    int64_t value = exponent[0] == '-' ? INT64_MIN : INT64_MAX;  // stays when the exponent itself is out of range
    std::from_chars(exponent.data(), exponent.data() + exponent.size(), value);
    power += double(value);
  }
  return power < 0;
}

template <class T>
T ReadFloating(std::string_view number) {
  T value = 0;
  const auto result = std::from_chars(number.data(), number.data() + number.size(), value);
  // from_chars leaves the value unchanged here, so it is chosen by hand: 0 for tiny numbers, the
  // largest finite one for huge ones. "-1e999" becomes the lowest finite value rather than minus
  // infinity.
  if (result.ec == std::errc::result_out_of_range) {
    value = IsTiny(number) ? T(0) : std::numeric_limits<T>::max();
    if (number[0] == '-') value = -value;
  }
  return value;
}
template <class T>
T ReadWhole(std::string_view number) {
  T value = 0;
  const auto [end, error] = std::from_chars(number.data(), number.data() + number.size(), value);
  // Only a number consumed to its end is taken directly. "12.7" stops at the point and "1e3" at
  // the e, so both go through double, giving 12 and 1000, with a double's precision. "-5" as
  // unsigned also ends up there and becomes 0.
  if (error == std::errc() && end == number.data() + number.size()) return value;
  const double wide = ReadFloating<double>(number);
  // The largest int64_t rounds up to 2^63 as a double, which no longer fits. Comparing with >=
  // keeps it away from the cast, where it would be undefined behaviour.
  if (wide >= double(std::numeric_limits<T>::max())) return std::numeric_limits<T>::max();
  if (wide <= double(std::numeric_limits<T>::min())) return std::numeric_limits<T>::min();
  return T(wide);
}
}  // namespace

int64_t JsonReader::ReadInt() {
  if (Peek() != Kind::Number) return Expected("a number"), 0;
  return ReadWhole<int64_t>(Number());
}
uint64_t JsonReader::ReadUnsigned() {
  if (Peek() != Kind::Number) return Expected("a number"), 0;
  return ReadWhole<uint64_t>(Number());
}
double JsonReader::ReadDouble() {
  if (Peek() != Kind::Number) return Expected("a number"), 0;
  return ReadFloating<double>(Number());
}
float JsonReader::ReadFloat() {
  if (Peek() != Kind::Number) return Expected("a number"), 0.f;
  return ReadFloating<float>(Number());
}

std::string JsonReader::ReadText() {
  std::string out;
  const Kind kind = Peek();
  if (kind == Kind::Null)
    ReadNull();
  else if (kind == Kind::Text)
    String(out);
  else
    Expected("a text");
  return out;
}

void JsonReader::String(std::string& out) {
  out.clear();
  Expect('"');
  const auto hex = [&] {
    uint32_t code = 0;
    if (at_ + 4 > text_.size()) Fail("broken escape");
    const auto [end, error] = std::from_chars(text_.data() + at_, text_.data() + at_ + 4, code, 16);
    // from_chars is content with fewer than four digits, so the end is checked too.
    if (error != std::errc() || end != text_.data() + at_ + 4) Fail("broken escape");
    at_ += 4;
    return code;
  };
  while (true) {
    // Copies runs of plain bytes in one go. The cast keeps bytes from 0x80 up, negative where char
    // is signed, from passing for control characters; they are copied without a UTF-8 check.
    const size_t from = at_;
    while (at_ < text_.size() && text_[at_] != '"' && text_[at_] != '\\' && uint8_t(text_[at_]) >= 0x20) ++at_;
    out.append(text_, from, at_ - from);
    if (at_ == text_.size()) Fail("unexpected end");
    const char c = text_[at_++];
    if (c == '"') return;
    // Reached by a raw control character, or by a backslash that ends the text.
    if (c != '\\' || at_ == text_.size()) Fail("broken text");
    const char escape = text_[at_++];
    // Parallel strings: an escape's meaning is at the same index. A zero byte is ruled out before
    // strchr, which would otherwise find the terminator.
    constexpr char kEscapes[] = "\"\\/bfnrt", kMeanings[] = "\"\\/\b\f\n\r\t";
    if (escape == 'u') {
      char32_t code = hex();
      if (code >= 0xD800 && code < 0xDC00 && text_.substr(at_, 2) == "\\u") {
        at_ += 2;
        const uint32_t low = hex();
        code = low >= 0xDC00 && low < 0xE000 ? 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00) : 0xFFFD;
      } else if (code >= 0xD800 && code < 0xE000) {
        code = 0xFFFD;
      }
      out += ToUtf8({&code, 1});
    } else if (const char* place = escape ? std::strchr(kEscapes, escape) : nullptr) {
      out += kMeanings[place - kEscapes];
    } else {
      Fail("broken escape");
    }
  }
}

// Opens a level even when the value is null or of another type. It is then marked empty, so the
// caller's loop ends at its first Next call and needs no special case.
bool JsonReader::Enter(bool object) {
  if (levels_.size() >= kMostLevels) Fail("nested too deeply");
  const Kind kind = Peek();
  const bool there = kind == (object ? Kind::Object : Kind::List);
  if (there)
    ++at_;
  else if (kind == Kind::Null)
    ReadNull();
  else
    Expected(object ? "an object" : "a list");
  // Pushed only after Expected, so that a problem's path ends at this value and not inside it.
  levels_.push_back({object, !there, true, -1, {}});
  return there;
}

void JsonReader::BeginList() { Enter(false); }
void JsonReader::BeginObject() { Enter(true); }

// After each true the caller must read exactly one value; after false the level is gone. The first
// item needs no comma, later ones do. A trailing comma as in "[1,]" still returns true, and
// reading the value then throws at the bracket.
bool JsonReader::NextItem() {
  Level& level = levels_.back();
  if (!level.empty) {
    const char c = Look();
    if (c == ']')
      ++at_, level.empty = true;
    else if (level.first)
      level.first = false;
    else
      Expect(',');
  }
  if (level.empty) return levels_.pop_back(), false;
  ++level.index;
  return true;
}

// Works like NextItem, but a trailing comma throws right here, as a quoted name must follow.
// Repeated names are returned each time they occur.
bool JsonReader::NextMember(std::string& name) {
  Level& level = levels_.back();
  if (!level.empty) {
    const char c = Look();
    if (c == '}')
      ++at_, level.empty = true;
    else if (level.first)
      level.first = false;
    else
      Expect(',');
  }
  if (level.empty) return levels_.pop_back(), false;
  String(name);
  level.member = name;
  Expect(':');
  return true;
}

// Goes through the same calls as ordinary reading, so skipped values still have their syntax
// checked and count towards the nesting limit.
void JsonReader::Skip() {
  std::string name;
  switch (Peek()) {
    case Kind::Null:
      ReadNull();
      break;
    case Kind::Bool:
      ReadBool();
      break;
    case Kind::Number:
      Number();
      break;
    case Kind::Text:
      String(name);
      break;
    case Kind::List:
      for (BeginList(); NextItem();) Skip();
      break;
    case Kind::Object:
      for (BeginObject(); NextMember(name);) Skip();
      break;
  }
}

std::string_view JsonReader::ReadRaw() {
  // Moves past white space first, so the returned view starts at the value itself.
  Look();
  const size_t from = at_;
  Skip();
  return text_.substr(from, at_ - from);
}

// Look can't be used here, because it treats the end of the text as an error.
void JsonReader::Finish() {
  while (at_ < text_.size() && Space(text_[at_])) ++at_;
  if (at_ != text_.size()) Fail("more text after the end");
}

// --- Writing

void JsonWriter::Line() {
  if (pretty_) out_ += '\n', out_.append(size_t(depth_) * 2, ' ');
}

// A value right after its name gets neither comma nor line break. In {"a":1,"b":2} the value 1
// sets comma_, and the name "b" then writes the comma.
void JsonWriter::Before() {
  if (named_) {
    named_ = false;
    return;
  }
  if (comma_) out_ += ',';
  if (depth_ > 0) Line();
}

void JsonWriter::Open(char c) {
  Before();
  out_ += c;
  ++depth_;
  // The outer state needs no saving: Close sets comma_ again, as the closed list or object is
  // itself an element.
  comma_ = false;
}

void JsonWriter::Close(char c) {
  --depth_;
  // Without elements comma_ is still false, so an empty object stays "{}" even when pretty.
  if (comma_) Line();
  out_ += c;
  comma_ = true;
}

void JsonWriter::Name(std::string_view name) {
  Before();
  Quoted(name);
  out_ += pretty_ ? ": " : ":";
  named_ = true;
}

void JsonWriter::Member(std::string_view member) {
  Before();
  (out_ += '"') += member;
  out_ += pretty_ ? "\": " : "\":";
  named_ = true;
}

void JsonWriter::Plain(std::string_view text) {
  Before();
  out_ += text;
  comma_ = true;
}

namespace {
// The returned view points into the caller's buffer and is valid only as long as that is.
template <class T>
std::string_view Digits(T value, char (&buffer)[40]) {
  return {buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr};
}
}  // namespace

void JsonWriter::Int(int64_t value) {
  char buffer[40];
  Plain(Digits(value, buffer));
}
void JsonWriter::Unsigned(uint64_t value) {
  char buffer[40];
  Plain(Digits(value, buffer));
}
void JsonWriter::Float(float value) {
  char buffer[40];
  // to_chars would write "nan" or "inf", which JSON doesn't have.
  Plain(Digits(std::isfinite(value) ? value : 0.f, buffer));
}
void JsonWriter::Double(double value) {
  char buffer[40];
  Plain(Digits(std::isfinite(value) ? value : 0., buffer));
}

void JsonWriter::Text(std::string_view value) {
  Before();
  Quoted(value);
  comma_ = true;
}

void JsonWriter::Quoted(std::string_view text) {
  // Declared out here because the view may point to it until the end. Valid text isn't copied.
  std::string repaired;
  if (!IsUtf8(text)) text = repaired = RepairUtf8(text);
  out_ += '"';
  // `from` is the first byte not yet written; a run is flushed when a byte needs an escape, and
  // the last one after the loop.
  size_t from = 0;
  for (size_t i = 0; i < text.size(); ++i) {
    const uint8_t c = uint8_t(text[i]);
    if (c >= 0x20 && c != '"' && c != '\\') continue;
    out_.append(text, from, i - from);
    from = i + 1;
    constexpr char kHex[] = "0123456789abcdef";
    if (c == '"' || c == '\\')
      out_ += '\\', out_ += char(c);
    else if (c == '\n')
      out_ += "\\n";
    else if (c == '\r')
      out_ += "\\r";
    else if (c == '\t')
      out_ += "\\t";
    else
      out_ += "\\u00", out_ += kHex[c >> 4], out_ += kHex[c & 15];
  }
  out_.append(text, from);
  out_ += '"';
}

}  // namespace sixfold
