// The roster's hub: every owned character on a wheel, and everything about the selected one. From here the player
// reaches ranks, skins, soul gems, trinkets and the codex.
#pragma once
#include <string>
#include <utility>
#include <vector>

#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "shell/ui/OpenedPanel.h"
#include "soulgem/screens/SoulGemHexView.h"

namespace sixfold {

class CharacterBackdrop;
class CharacterData;
class CharacterFilterState;
class CharacterWheel;
class FilterButton;
class NamePlate;
class StatusPlate;

class PnlCharacter : public UIBase {
 public:
  void Open();
  static CharacterFilterState& FilterState();  // lasts for the whole run
  static bool HasRankRedDot(const CharacterData& data);
  static bool IsSoulGemFeatureUnlocked();
  static bool IsTrinketFeatureUnlocked();
  void Describe(Fields& fields) override;

 protected:
  void BeforeDestroy() override;

 private:
  // --- PnlCharacter.cpp: the wheel and the buttons
  void BindButtons();
  void RebuildWheel(std::string preserveUid);
  void OnSelected();
  void SetMainUiVisible(bool visible);
  void UpdateNavButtons();
  void Page(int steps);
  void OnBtnRankClick();
  Task<> OpenAltar(std::string uid);
  Task<> OpenCodex();
  void OnBtnStarClick();
  void OnBtnSkinClick();
  void OnSkinChanged();
  void OnDisplayModeClick();
  Task<> RefreshWhenClosed(OpenedPanel opening);
  void BindGemSlotGuideTarget();

  // --- PnlCharacter.cpp: looking at the backdrop alone
  void SetUiHidden(bool hidden);
  bool IsHideUiExempt(const Node* child) const;
  void OnBgLongPress();
  void OnBgPressEnd();

  // --- PnlCharacter_preview.cpp: what is shown of the selected character
  void RefreshPreview();
  void RefreshHeading(const CharacterData& data);
  void RefreshStarButton(const CharacterData& data);
  void RefreshSkinButtons(const CharacterData& data);
  void RefreshSoulGems(const CharacterData& data);
  void RefreshTrinketSlot(const CharacterData& data);
  void RefreshSkills(const CharacterData& data);
  void RefreshRedDots();

  Ref<CanvasGroup> group;
  Ref<CharacterBackdrop> backdrop;
  Ref<CharacterWheel> wheel;
  Ref<Node> infoPanel, details;  // `details` is the part of it that needs a selected character
  Ref<NamePlate> namePlate;
  Ref<StatusPlate> statusPlate;
  Ref<Text> txtName;
  std::vector<Ref<Text>> skillLabels;
  Ref<Node> tipSkillAnchor;
  Color assistSkillColor{1, 0.84f, 0.4f, 1};
  Ref<Button> btnClose, btnLeft, btnRight, btnRank, btnRankArrow, btnCodex, btnSkin, btnDisplayMode;
  Ref<Node> codexRedDot, skinEntryRedDot, rankEntryRedDot;
  Ref<Text> txtDisplayMode;
  Ref<Button> btnHideUi;
  Ref<Node> imgUiVisible, imgUiInvisible, longPressHint;
  Ref<Button> btnStar;
  Ref<Node> imgStarOff, imgStarOn;
  Ref<Text> txtFavorite;
  Ref<FilterButton> btnFilter;
  Ref<Node> txtEmptyWheel, soulGemRoot;
  Ref<Button> btnTrinket;
  Ref<Image> imgTrinketIcon, imgNoTrinket;
  Ref<Text> txtTrinketLabel;
  float fadeDuration = 0.35f;

  SoulGemHexView soulGemHex;
  bool bgLoaded = false;  // the main controls wait for the first landscape
  bool uiHidden = false;
  std::vector<std::pair<Ref<Node>, bool>> hiddenUiStates;  // what hiding switched off, and whether it was active
  bool longPressActive = false, uiHiddenBeforeLongPress = false;
};

}  // namespace sixfold
