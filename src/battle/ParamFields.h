#pragma once
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/core/Enum.h"

namespace sixfold {

// Thrown when a required parameter of an action is missing or not a number.
struct ParamError : std::runtime_error {
  using runtime_error::runtime_error;
};

// The fields of a parameter text: "Taunt,2,,Slime" has four. It is a view, so the text must outlive it.
class ParamFields {
 public:
  explicit ParamFields(std::string_view text, char separator = ',') : text_(text), separator_(separator) {}

  int Count() const;                             // 1 for an empty text
  std::string_view operator[](int index) const;  // empty if the field is missing
  std::string_view Trimmed(int index) const { return Trim((*this)[index]); }
  std::string_view From(int index) const;  // the rest of the text from this field on
  int Int(int index, int otherwise) const { return ParseInt((*this)[index]).value_or(otherwise); }
  float Float(int index, float otherwise) const { return ParseFloat((*this)[index]).value_or(otherwise); }

  // Required fields: these throw ParamError if the field is missing or invalid.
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
