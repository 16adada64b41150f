#pragma once
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/core/Text.h"

namespace sixfold {

// A parameter that an action can't do without is missing or no number.
struct ParamError : std::runtime_error {
  using runtime_error::runtime_error;
};

// The fields of a parameter text: "Taunt,2,,Slime" has four. Nothing is copied, so the text must stay.
class ParamFields {
 public:
  explicit ParamFields(std::string_view text, char separator = ',') : text_(text), separator_(separator) {}

  int Count() const;                             // 1 for an empty text
  std::string_view operator[](int index) const;  // empty where there is none
  std::string_view Trimmed(int index) const { return Trim((*this)[index]); }
  std::string_view From(int index) const;  // that field and all behind it, as written
  int Int(int index, int otherwise) const { return ParseInt((*this)[index]).value_or(otherwise); }
  float Float(int index, float otherwise) const { return ParseFloat((*this)[index]).value_or(otherwise); }
  int NeedInt(int index) const;  // raises a ParamError

 private:
  std::string_view text_;
  char separator_;
};

}  // namespace sixfold
