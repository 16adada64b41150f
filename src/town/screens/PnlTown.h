// The town's hub: venues, features, currencies, and the gifts on offer. It sets itself up when it is made, and follows
// the rules of unlocking and of the red dots twice a second.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "shell/ui/UIBase.h"

namespace sixfold {

class CelGift;
class Text;
class VideoSurface;

class PnlTown : public UIBase {
 public:
  // Whether the player could press that button now. Asked after a wait for the network, during which play goes on.
  static bool IsButtonUncovered(std::string_view name);

  // --- Venues
  void OnBtnShopClick() { PlayNpcDialogue("Shop"); }
  void OnBtnWarehouseClick() { PlayNpcDialogue("Warehouse"); }
  void OnBtnChurchClick() { PlayNpcDialogue("Church"); }
  void OnBtnLibraryClick() { PlayNpcDialogue("Library"); }
  void OnBtnBlacksmithClick() { PlayNpcDialogue("Blacksmith"); }
  void OnBtnTavernClick() { PlayNpcDialogue("Tavern"); }
  void OnBtnTempleClick() { PlayNpcDialogue("Temple"); }
  void OnBtnAltarClick() { PlayNpcDialogue("Altar"); }

  // --- Features
  Task<> OnBtnExploreClick();
  void OnBtnCharacterClick();
  Task<> OnBtnFormationClick();
  void OnBtnChallengeClick();
  void OnBtnTrialClick();
  Task<> OnBtnSlimeAdventureClick();
  Task<> OnBtnSettingClick();
  void OnImgCrystalBgClick();
  void OnImgGoldBgClick();
  void OnBtnGiftToggleClick();

  void Describe(Fields& fields) override;

 protected:
  void BindComponents() override;
  void Awake() override;
  void Start() override;
  void Update() override { RefreshCurrency(); }
  void BeforeDestroy() override;

 private:
  struct Venue {
    Ref<Node> button;
    const char* dialogueId;
    Ref<Node> redDot;
  };

  void PlayNpcDialogue(std::string dialogueId);
  void RefreshNpcButtons();
  Routine NpcRefreshLoop();
  void RefreshCurrency();
  void RefreshGiftButtons();
  void RefreshGiftGroup(int count, bool hasRedDot);

  Ref<Text> txtGold, txtCrystal, txtChaosCrystal;
  Ref<VideoSurface> rawBgVideo;
  float bgVideoFadeDuration = 0.6f;
  std::vector<Venue> npcEntries;
  Ref<Node> btnChallenge, challengeRedDot, btnTrial, trialRedDot, btnSlimeAdventure, btnCharacter, characterRedDot;
  Ref<Node> giftContainer, btnGiftToggle, giftRedDot;
  Ref<Text> txtGiftToggle;
  std::map<std::string, Ref<CelGift>> giftCells;
  bool giftsExpanded = false;
};

}  // namespace sixfold
