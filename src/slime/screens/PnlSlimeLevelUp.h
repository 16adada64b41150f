// The cards of a slime's level-up. The player must pick one: there is no other way out.
#pragma once
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"
#include "slime/SlimeAdventureSystem.h"

namespace sixfold {

class PnlSlimeLevelUp : public UIBase {
 public:
  void SetSlime(const std::string& characterId);  // its portrait
  // Calls back once with the index of the picked card, after the panel has closed.
  void Show(std::string slimeName, int level, std::vector<LevelUpChoice> choices,
            std::function<void(int index)> onSelectedCallback);
  void OnChoiceClicked(int index);
  bool AcceptsPick() const { return entranceDone && !selectionLocked; }
  void Describe(Fields& fields) override;

 protected:
  void BindComponents() override;

 private:
  struct Card {
    Ref<Button> button;
    Ref<CanvasGroup> group;
    Ref<Image> frame, glow, starburst, icon;
    Ref<Text> rarity, attr, value;
  };

  size_t ShownCards() const { return std::min(choices.size(), cards.size()); }
  void SetChoiceVisual(const Card& card, const LevelUpChoice& choice);
  void PlayEntrance();
  void AddCardEntrance(Sequence& timeline, const Card& card, SoulGemRarity rarity, float start);
  void PlayRedFlash();

  Ref<Text> txtTitle, txtSlimeName, txtLevel;
  Ref<Image> imgSlime, imgFlash;
  std::array<Card, 3> cards;
  float introFadeDuration = 0.25f;
  float cardStagger = 0.18f, cardPopDuration = 0.34f, cardPopFromScale = 0.55f, cardPopRise = 70;
  float starburstSpinDuration = 14;  // seconds for one turn

  std::vector<LevelUpChoice> choices;
  std::function<void(int index)> onSelected;
  bool entranceDone = false, selectionLocked = false;
};

}  // namespace sixfold
