// Amounts in terms of attributes: "150%PhysicalAttack+50%Strength".
#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

#include "data/Enums.h"

namespace sixfold {

class Character;
class CharacterAttributes;

class AttributeExpressionUtil {
 public:
  struct Term {
    int Percent = 0;
    std::string_view Name;                                               // an attribute's name; not validated
    int64_t Times(int value) const { return int64_t(Percent) * value; }  // still to be divided by 100
  };
  // Reads the next "150%Name" and advances `text` past it. Characters between terms are ignored.
  static std::optional<Term> NextTerm(std::string_view& text);

  // Sums all terms. Returns false and an amount of 0 if there is no term or one names an unknown attribute.
  static bool TryCompute(const CharacterAttributes& attributes, std::string_view expression, int& amount);
  // Uses its battle attributes.
  static bool TryCompute(const Character* owner, std::string_view expression, int& amount);
};

}  // namespace sixfold
