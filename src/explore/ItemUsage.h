// Using an item of the backpack: one is consumed whenever its effect applies, also when it achieves nothing.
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
                    const std::shared_ptr<CharacterData>& target);  // none: for no one in particular
};

}  // namespace sixfold
