#pragma once
#include <string>

#include "data/CharacterAttributes.h"

namespace sixfold {

// A character as panels and the battle's turns read it, whatever its kind.
class ICharacterData {
 public:
  virtual ~ICharacterData() = default;
  virtual const std::string& UID() const = 0;
  virtual const std::string& CharacterId() const = 0;
  virtual int Level() const = 0;
  virtual const std::string& Name() const = 0;
  virtual const std::string& HeadPath() const = 0;
  virtual const CharacterAttributes& BattleAttributes() const = 0;
  virtual bool IsDead() const = 0;
  virtual ElementType GetElement() const = 0;
};

}  // namespace sixfold
