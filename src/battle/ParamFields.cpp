/*
 * Walks over the separators anew on each access, so an object holds just its view and the
 * separator.
 */
#include "battle/ParamFields.h"

#include <algorithm>

namespace sixfold {

int ParamFields::Count() const { return int(std::ranges::count(text_, separator_)) + 1; }

std::string_view ParamFields::From(int index) const {
  std::string_view rest = text_;
  for (; index > 0; --index) {
    const size_t end = rest.find(separator_);
    // Fewer separators than the index asks for means that the field is missing.
    if (end == rest.npos) return {};
    rest.remove_prefix(end + 1);
  }
  return rest;
}

std::string_view ParamFields::operator[](int index) const {
  const std::string_view rest = From(index);
  // In the last field find returns npos, and substr then takes the whole rest.
  return rest.substr(0, rest.find(separator_));
}

int ParamFields::NeedInt(int index) const {
  if (const auto number = ParseInt((*this)[index])) return *number;
  Refuse(index);
}

int ParamFields::NeedPercent(int index) const {
  std::string_view field = Trimmed(index);
  // Drops one percent sign, so "30%" and "30" both give 30.
  if (field.ends_with('%')) field.remove_suffix(1);
  if (const auto number = ParseInt(field)) return *number;
  Refuse(index);
}

float ParamFields::NeedFloat(int index) const {
  if (const auto number = ParseFloat((*this)[index])) return *number;
  Refuse(index);
}

// The message counts fields from 1, unlike the index.
void ParamFields::Refuse(int index) const { throw ParamError(Format("参数“{0}”的第{1}项无效", text_, index + 1)); }

}  // namespace sixfold
