#pragma once
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/core/Enum.h"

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

  // What an action can't do without: they raise a ParamError.
  int NeedInt(int index) const;
  int NeedPercent(int index) const;  // "30" or "30%"
  float NeedFloat(int index) const;
  template <NamedEnum E>
  E NeedName(int index, EnumMatch match = EnumMatch::Exact) const {
    if (const auto value = EnumFromName<E>(Trimmed(index), match)) return *value;
    Refuse(index);
  }

 private:
  [[noreturn]] void Refuse(int index) const;
  std::string_view text_;
  char separator_;
};

}  // namespace sixfold
