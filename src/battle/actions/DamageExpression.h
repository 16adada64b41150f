#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "data/Enums.h"

namespace sixfold {

class Character;

// An attack's damage: "150%MagicAttack+20%Speed" of the attacker, or a plain number. Parsed once and evaluated for each
// hit.
class DamageExpression {
 public:
  // Only the simplest damage actions use a plain number as written; all others treat it as 1.
  enum class PlainNumber { One, AsWritten };
  DamageExpression() = default;
  DamageExpression(std::string_view text, PlainNumber plain = PlainNumber::One);

  bool TryCompute(const Character* owner, int& amount) const;  // false, with a warning, if the text is invalid
  bool IsFixed() const { return isFixed; }                     // independent of the attacker; ignores defence
  bool IsPhysical() const { return isPhysical; }
  bool IsMagic() const { return isMagic; }
  bool IsSpeed() const { return isSpeed; }
  DamageExpression operator+(const DamageExpression& bonus) const;  // all terms of both
  DamageExpression operator*(float factor) const;                   // scales and rounds each percentage

 private:
  struct Term {
    int Percent;
    AttributeKey Key;
  };
  std::string text, problem;  // `problem` is the warning for an invalid text
  std::vector<Term> terms;
  int fixedAmount = 1;
  bool isFixed = false, isPhysical = false, isMagic = false, isSpeed = false;
};

}  // namespace sixfold
