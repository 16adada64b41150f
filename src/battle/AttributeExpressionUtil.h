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
    std::string_view Name;                                               // of an attribute, if it is right
    int64_t Times(int value) const { return int64_t(Percent) * value; }  // still to be divided by 100
  };
  // The next "150%Name" in the text, which then begins behind it. What stands between terms means nothing.
  static std::optional<Term> NextTerm(std::string_view& text);

  // The sum of all terms. False, with an amount of 0, when there is none or one names no attribute.
  static bool TryCompute(const CharacterAttributes& attributes, std::string_view expression, int& amount);
  static bool TryCompute(const Character* owner, std::string_view expression, int& amount);  // its battle attributes
};

}  // namespace sixfold
