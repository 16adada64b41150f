#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"
#include "soulgem/SoulGemDevourSystem.h"

namespace sixfold {

// One of the dialog's three cards. The dialog animates its parts.
struct DevourCard : Component {
  Ref<CanvasGroup> group;
  Ref<Image> imgGlow, imgStarburst, imgFrame;
  Ref<Text> txtRarity, txtValue, txtAffixName;
  void Describe(Fields& fields) override;
};

// After a monster has devoured a gem: the player keeps one of the rolled affixes, or gives all of them up.
class RecDevourChoice : public UIBase {
 public:
  // The index of the chosen affix, or -1 for giving up. Called once at most, after the dialog has begun to close.
  using Result = std::function<void(int index)>;
  static Task<Ref<RecDevourChoice>> Open(DevourRollResult roll, std::string currentAffixText, Result onResult);

  void Show(const DevourRollResult& roll, const std::string& currentAffixText, Result callback);
  void Describe(Fields& fields) override;

 private:
  void ApplyStaticTexts(const DevourRollResult& roll, const std::string& currentAffixText);
  void ApplyCards();
  void BindButtons();
  void RefreshVisuals();
  void SelectIndex(int index);
  void Confirm();
  void GiveUp();
  void Answer(int index);
  void PlayEntrance();
  void InsertCardEntrance(Sequence& entrance, size_t index, float at);
  void InsertFlash(Sequence& entrance, float at);

  Ref<CanvasGroup> rootGroup, btnGroup;
  Ref<Node> imgBg, gemGroup;
  Ref<Image> imgGem, imgConfirm, imgFlash;
  Ref<Text> txtGemStar, txtSubtitle, txtCurrentAffix;
  std::vector<Ref<DevourCard>> cards;
  Ref<Button> btnGiveUp, btnConfirm;
  float introFadeDuration = 0.25f, introBgScale = 1.05f;
  float cardPopDuration = 0.34f, cardStagger = 0.18f, cardPopFromScale = 0.55f, cardPopRise = 70;
  float flashPeakAlpha = 0.4f;
  float starburstSpinDuration = 14;  // of one turn

  std::vector<DevourChoice> choices;  // no more than there are cards
  int selectedIndex = -1;
  bool entranceDone = false;
  Result onResult;
};

}  // namespace sixfold
