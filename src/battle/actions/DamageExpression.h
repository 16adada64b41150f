#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "data/Enums.h"

namespace sixfold {

class Character;

// How much an attack deals: "150%MagicAttack+20%Speed" of whoever attacks, or a plain number. Read once, asked for each
// hit.
class DamageExpression {
 public:
  // A plain number counts as written only for the simplest damage actions; for all others it is 1.
  enum class PlainNumber { One, AsWritten };
  DamageExpression() = default;
  DamageExpression(std::string_view text, PlainNumber plain = PlainNumber::One);

  bool TryCompute(const Character* owner, int& amount) const;  // false with a warning when it makes no sense
  bool IsFixed() const { return isFixed; }                     // the same for everybody, and defence doesn't count
  bool IsPhysical() const { return isPhysical; }
  bool IsMagic() const { return isMagic; }
  bool IsSpeed() const { return isSpeed; }
  DamageExpression operator+(const DamageExpression& bonus) const;  // all terms of both
  DamageExpression operator*(float factor) const;                   // each percentage by itself, rounded

 private:
  struct Term {
    int Percent;
    AttributeKey Key;
  };
  std::string text, problem;  // the warning of a text that can't be read
  std::vector<Term> terms;
  int fixedAmount = 1;
  bool isFixed = false, isPhysical = false, isMagic = false, isSpeed = false;
};

}  // namespace sixfold
