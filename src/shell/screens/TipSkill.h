/*
 * Declares a bubble for a skill's description, whose caller may choose another side and spacing
 * for a single showing.
 */
#pragma once
#include "shell/screens/TipBubble.h"

namespace sixfold {

// What a skill does.
class TipSkill : public TipBubble {
 public:
  void Show(const std::string& skillId, const Node* anchor, std::optional<TipAlign> align = {},
            std::optional<Vec2> spacing = {});
  void Describe(Fields& fields) override;

 private:
  Ref<Text> txtSkillDesc;
};

}  // namespace sixfold
