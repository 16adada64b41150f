// Reading and writing JSON text directly, without a tree in between.
#pragma once
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace sixfold {

// Thrown for malformed JSON. A value of an unexpected type doesn't throw: see JsonReader::Problem.
struct JsonError : std::runtime_error {
  using runtime_error::runtime_error;
};

// A pull parser. Reading a value as the wrong type skips it, returns a default (0, "" or nothing) and records a problem
// with the value's path.
class JsonReader {
 public:
  enum class Kind { Null, Bool, Number, Text, List, Object };

  explicit JsonReader(std::string_view text) : text_(text) {}
  bool strict = false;  // report unknown members of records; for hand-written data

  Kind Peek();
  bool ReadBool();
  int64_t ReadInt();  // a number with a fraction is truncated; out of range saturates
  uint64_t ReadUnsigned();
  double ReadDouble();
  float ReadFloat();       // rounded once, from the text
  std::string ReadText();  // null is ""
  bool ReadNull();         // consumes a null; leaves any other value
  void Skip();
  std::string_view ReadRaw();  // the value's unparsed text

  // for (reader.BeginList(); reader.NextItem();) … read one value …
  void BeginList();
  bool NextItem();
  // for (reader.BeginObject(); reader.NextMember(name);) … read one value …
  void BeginObject();
  bool NextMember(std::string& name);

  void Finish();  // throws if anything but white space is left
  void Problem(std::string_view what);
  const std::vector<std::string>& Problems() const {
    return problems_;
  }  // "skills[3].delay: a text instead of a number"

 private:
  struct Level {
    bool object, empty, first = true;
    int index = -1;
    std::string member;
  };
  [[noreturn]] void Fail(const char* what) const;
  char Look();
  void Expect(char c);
  void Expected(const char* kind);
  bool Enter(bool object);
  std::string_view Number();
  void String(std::string& out);

  std::string_view text_;
  size_t at_ = 0;
  std::vector<Level> levels_;
  std::vector<std::string> problems_;
};

// Appends values to a string and inserts the commas.
class JsonWriter {
 public:
  explicit JsonWriter(std::string& out, bool pretty = false) : out_(out), pretty_(pretty) {}

  void BeginObject() { Open('{'); }
  void EndObject() { Close('}'); }
  void BeginList() { Open('['); }
  void EndList() { Close(']'); }
  void Name(std::string_view name);      // before each value of an object
  void Member(std::string_view member);  // the same for an identifier, which needs no escapes

  void Null() { Plain("null"); }
  void Bool(bool value) { Plain(value ? "true" : "false"); }
  void Int(int64_t value);
  void Unsigned(uint64_t value);
  void Float(float value);  // reads back equal; NaN and infinity are written as 0
  void Double(double value);
  void Text(std::string_view value);  // broken UTF-8 is replaced

 private:
  void Before();
  void Open(char c);
  void Close(char c);
  void Plain(std::string_view text);
  void Quoted(std::string_view text);
  void Line();

  std::string& out_;
  bool pretty_, comma_ = false, named_ = false;
  int depth_ = 0;
};

}  // namespace sixfold
