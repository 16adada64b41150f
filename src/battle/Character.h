// A fighter in battle: an ally, shown by its card on the battle panel, or an enemy, a sprite in the world.
#pragma once
#include <memory>
#include <string>

#include "engine/core/Node.h"

namespace sixfold {

class CharacterData;

class Character : public Component {
 public:
  virtual bool IsAlly() const { return false; }
  virtual std::string Uid() const { return {}; }
  const std::shared_ptr<CharacterData>& Data() const { return data; }

  std::shared_ptr<CharacterData> data;
};

}  // namespace sixfold
