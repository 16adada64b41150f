// Uses an item from the backpack. One is consumed whenever its effect is applicable, even if the gain is 0.
#pragma once
#include <memory>
#include <string_view>

namespace sixfold {

class CharacterData;

class ItemUsage {
 public:
  struct Result {
    bool Success = false;
    int Amount = 0;  // HP or SP gained, steps of light
  };
  static Result Use(std::string_view itemId,
                    const std::shared_ptr<CharacterData>& target);  // null for items without a target
};

}  // namespace sixfold
