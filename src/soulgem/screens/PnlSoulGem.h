// Where the player wears, feeds and fuses soul gems, and where monsters devour them.
//
//   PnlSoulGem.cpp          opening, tabs, switching modes
//   PnlSoulGem_list.cpp     the list that all modes share, with its filters and sorting
//   PnlSoulGem_equip.cpp    wearing gems, and presets
//   PnlSoulGem_upgrade.cpp  choosing a target and its fodder
//   PnlSoulGem_feed.cpp     the feed and its animation
//   PnlSoulGem_devour.cpp   a monster's only mode
//   PnlSoulGem_fusion.cpp   single and batch fusion
//
// A rule has always changed the records before its animation starts.
#pragma once
#include <array>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "data/CurrentPlayer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Pointer.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/UIBase.h"
#include "shell/ui/VirtualGridList.h"
#include "soulgem/SoulGemDevourSystem.h"
#include "soulgem/SoulGemFuseSystem.h"
#include "soulgem/screens/CelSoulGem.h"
#include "soulgem/screens/GemChip.h"
#include "soulgem/screens/GemFilter.h"
#include "soulgem/screens/SoulGemHexView.h"

namespace sixfold {

class GridLayout;
class PlayerData;

SIXFOLD_ENUM(GemPanelMode, Equip, Upgrade, Devour, Fusion)
SIXFOLD_ENUM(GemStateFilter, Unequipped, EquippedByOther, Locked)
SIXFOLD_ENUM(GemSortKey, AcquireOrder, StarCap, Level, MainValue)

class PnlSoulGem : public UIBase {
 public:
  void Open(std::string uid, int initialSlot);
  bool Performing() const { return performing; }
  void Describe(Fields& fields) override;

  // A copied preset outlives this panel, so that it can be pasted for another servant. The character panel clears it.
  static bool HasPresetClipboard() { return Clipboard().has_value(); }
  static void ClearPresetClipboard() { Clipboard().reset(); }

 private:
  static constexpr Color kLitColor{1, 0.95f, 0.85f, 1}, kGoldColor{1, 0.85f, 0.3f, 1};
  static constexpr Color kQuietColor{0.6f, 0.6f, 0.6f, 1}, kPreviewGreen{0.49f, 1, 0.43f, 1};

  // --- The frame
  static std::string Greyed(const std::string& text);
  static std::shared_ptr<Servant> ResolveDevourServant(const std::string& uid);
  void BindIdle(Button* button, std::function<void()> action);  // silent and without effect while performing
  void Ask(std::string question, std::function<void()> onYes, RecCommon::Deed deed = RecCommon::Deed::Common);
  void SetPerforming(bool value);
  void ShowServant();
  void BindTabs();
  void RefreshTabVisuals();
  void ApplyMode(GemPanelMode target);
  void ApplyListLayout();
  void RefreshToolbar();
  void OnToolActionClicked();
  void OnSlotClicked(int slot);

  Ref<CanvasGroup> group;
  Ref<Text> txtTitle;
  Ref<Button> btnClose, btnTabEquip, btnTabUpgrade, btnTabFuse;
  Ref<Node> hexRoot, servantRoot;
  Ref<Image> imgServantHead;
  Ref<Text> txtServantName, txtSlotInfoLeft, txtSlotInfoRight, txtSets;
  Ref<Button> btnToolAction;
  Ref<Text> txtToolAction;
  float introDuration = 0.3f;
  std::string servantUid;
  int selectedSlot = 0;
  GemPanelMode mode = GemPanelMode::Equip;
  SoulGemHexView hexView;
  bool performing = false;  // an animation runs, and the panel takes no input

  // --- The list
  // What a mode puts into the list.
  struct Listing {
    std::function<bool(const SoulGemPtr& gem)> includes;
    std::function<int(const SoulGem& gem)> groupOf;  // lower groups come first, whatever the sort key; may be null
    std::function<void(CelSoulGem& cell, const SoulGemPtr& gem)> fill;
    const char* guideKey = "";  // goes to the first shown gem that `suitsGuide` accepts
    std::function<bool(const SoulGem& gem)> suitsGuide;
  };
  void DescribeList(Fields& fields);
  void InitToolbarUi();
  void BuildStarCapChips();
  void BuildStateChips();
  void RefreshMainAffixChips(std::vector<SoulGemAffixType> options);
  GemChip::List BuildChips(Node& row, const std::vector<std::string>& names, int columns,
                           std::function<void(int index)> toggle);
  void OnFilterClicked(int index);  // 0: all elements
  void OnBtnFilterPanelScrimClick();
  void OnFiltersChanged();
  void RefreshFilterVisuals();
  void RefreshSortLabel();
  bool PassesExtraFilter(const SoulGem& gem) const;
  float SortValue(const SoulGem& gem, int acquireOrder) const;
  void RefreshCurrentList();
  void ShowList(Listing listing);
  // A cell of a gem that can be used up. `refusal` tells why it can't, and is asked again when its lock has changed.
  static void FillMaterial(CelSoulGem& cell, const SoulGemPtr& gem,
                           std::function<const char*(const SoulGem& gem)> refusal, CelSoulGem::GemAction onClick);
  CelSoulGem* FindCell(const SoulGemPtr& gem) const;
  std::pair<std::string, Color> GetGemState(const SoulGem& gem) const;

  struct ListState {
    Ref<ScrollView> scroll;
    Ref<CanvasGroup> group;
    Ref<ReadFirst> readFirst;
    Ref<GridLayout> grid;
    Ref<Text> txtEmpty;
    VirtualGridList<CelSoulGem> cells;
    float equipX = 0, equipWidth = 1200, upgradeX = 90, upgradeWidth = 1020;

    Ref<Button> btnFilter, btnSort, btnSortDir, btnFilterReset;
    Ref<Text> txtFilter, txtSort, txtSortDir;
    Ref<Node> filterPanelRoot, starCapFilterRoot, mainAffixFilterRoot, stateFilterRoot;
    GemChip::List elementChips, starCapChips, stateChips, mainAffixChips;
    std::vector<SoulGemAffixType> mainAffixOptions;  // one for each of its chips

    GemFilter<ElementType> elementFilter;
    GemFilter<int> starCapFilter;
    GemFilter<SoulGemAffixType> mainAffixFilter;  // keeps filtering by affixes that have no chip at the moment
    GemFilter<GemStateFilter> stateFilter;
    GemSortKey sortKey = GemSortKey::AcquireOrder;
    bool sortDesc = true;
  } list;

  // --- Equip mode
  struct CopiedPreset {
    std::array<std::string, kSoulGemSlots> uids;
    std::string presetName, sourceName;
  };
  static std::optional<CopiedPreset>& Clipboard();
  static bool IsPresetWorn(const Servant& servant, int index);
  static int GetActivePresetIndex(const Servant& servant);                     // -1: none
  static std::string GetPresetName(const Servant& servant, int index);         // as the player typed it
  static std::string GetPresetDisplayName(const Servant& servant, int index);  // for labels and messages
  void DescribeEquip(Fields& fields);
  void InitEquipUi();
  void RefreshAll();
  void RefreshSlotInfo();
  void RefreshSets();
  static std::string BuildSetEntry(ElementType element, int count);
  void RefreshList();
  void OnGemClicked(const SoulGemPtr& gem);
  void EquipGem(const SoulGemPtr& gem);
  void OnUnequipAllClicked();
  void OnEquipmentChanged();
  void RefreshPresetRow();
  void OnPresetClicked(int index);
  void DoApplyPreset(int index);
  void AskToSavePreset(std::string_view questionFormat, int index);
  void OnPresetSaveClicked();
  void OnPresetRenameClicked();
  void OnPresetCopyClicked();
  void OnPresetPasteClicked(int dstIndex);

  struct EquipState {
    Ref<Node> presetRoot;
    std::vector<Ref<Button>> btnPresets, btnPresetPastes;
    Ref<Button> btnPresetSave, btnPresetRename, btnPresetCopy;
    std::shared_ptr<Servant> servant;  // null for an unknown uid, and then there are no presets
    int selectedPresetIndex = 0;
  } equip;

  // --- Upgrade mode
  void DescribeUpgrade(Fields& fields);
  void InitUpgradeUi();
  void BuildSlotTabs();
  void RefreshSlotTabVisuals();
  void EnterUpgrade();
  void SetUpgradeTarget(SoulGemPtr gem);  // null: the list offers targets
  void RefreshUpgrade();
  void RefreshUpgradeList();
  Listing TargetListing();
  Listing FodderListing();
  bool PassesSlotTab(const SoulGem& gem) const;
  bool IsOfferedAsFodder(const SoulGemPtr& gem) const;
  bool IsChecked(const SoulGemPtr& gem) const;
  bool FodderReachesCap() const;
  bool DropUnusableFodders();  // true if there were any
  void OnUpgradeGemClicked(const SoulGemPtr& gem);
  void OnGemLockToggled(const SoulGemPtr& gem);
  void SetChecked(const SoulGemPtr& gem, bool checked);
  void OnQuickFodderClicked();
  void RefreshTargetView();
  void RefreshTargetGemImage();
  void RefreshTargetTexts(const SoulGemFeedPreview& preview);
  void RefreshExpBar(const SoulGemFeedPreview& preview);
  void RefreshSubLines(const SoulGemFeedPreview& preview);
  void RefreshFeedButton();
  bool CanFeed() const;
  float ExpFill(int level, int exp) const;  // of the target's bar
  void OnFeedClicked();
  Routine PlayFeedPerform();
  float FlyFoddersIn(const SoulGemList& fodders);  // returns the delay of the last cell
  void SpawnFodderFlyDot(const CelSoulGem& cell, float delay);
  Routine RollExpBar(float from, float to);
  Routine PlayUnlockReveal(SoulGemSubAffix sub, size_t lineIndex);
  Tween FadeScrim(float alpha, float seconds);

  struct UpgradeState {
    Ref<Node> root, slotTabRoot;
    Ref<Image> imgTargetSlot, imgTargetGem, imgTargetFlash, imgExpFill, imgExpPreview, imgScrim;
    Ref<Button> btnTarget, btnFeed;
    Ref<Text> txtTargetLevel, txtTargetInfo, txtExpPreview, txtFeed;
    std::vector<Ref<Text>> subLineLabels;
    GemChip::List slotTabs;
    float expRollDuration = 0.25f, unlockHoldDuration = 0.25f, unlockRevealDuration = 0.9f;
    float fodderFlyDotSize = 240;
    int maxFeedFlyEffects = 10;

    SoulGemPtr target;
    SoulGemList checkedFodders;  // in the order chosen
    int slotFilter = -1;         // -1: all slots
  } upgrade;

  // --- Devour mode
  void DescribeDevour(Fields& fields);
  void InitDevourUi();
  void RefreshDevourAll();
  void SelectDevourSlot(int slot);
  void RefreshDevourList();
  void RefreshDevourInfo();
  std::string GetSlotAffixRichText(int slot) const;
  std::string BuildDevourSlotLine(int slot) const;
  std::string BuildDevourAllSlotsText() const;
  std::string BuildDevourBestRarityText() const;
  void OnDevourGemClicked(const SoulGemPtr& gem);
  void DoDevour(const SoulGemPtr& gem);
  Routine PlayDevourShrinkThenChoice(DevourRollResult roll, Ref<CelSoulGem> cell);
  void OnDevourChoiceResult(const DevourRollResult& roll, int choiceIndex);
  Routine PlayDevourLanding(int slot, ElementType element, DevourChoice choice);

  struct DevourState {
    Ref<Node> root;
    Ref<Image> imgMonster;
    float shrinkDuration = 0.22f, flyDuration = 0.45f, flyDotSize = 240, punchScale = 0.35f;
    std::shared_ptr<Servant> servant;  // null unless it is a monster
    int selectedSlot = -1;             // -1: all slots
    bool choosing = false;             // the dialog has not answered yet
  } devour;

  // --- Fusion mode
  void DescribeFusion(Fields& fields);
  void InitFusionUi();
  void SetFusionVisible(bool visible);
  void RefreshFusionAll();
  void RefreshFusionInfo();
  void RefreshFusionList();
  bool IsSpare(const SoulGemPtr& gem) const;  // neither worn nor a material already
  SoulGemList GemsOfFilteredElements() const;
  void OnFusionSlotClicked(int slot);
  void OnFusionGemClicked(const SoulGemPtr& gem);
  void OnFuseFillClicked();
  void OnFuseStartClicked();
  Routine DoFuseSingle();
  Routine PlayFuseFlash();
  void OnFuseBatchClicked();
  Routine DoFuseBatch(FusePlan plan);
  Routine PlayBatchFlyIn(SoulGemList gems);
  void SpawnBatchFlyDot(ElementType element, float delay);
  Task<> OnFuseCleanupClicked();

  struct FusionState {
    Ref<Node> root;
    Ref<Image> imgFlash;
    Ref<Text> txtInfo, txtStart;
    Ref<Button> btnFill, btnStart, btnBatch, btnCleanup;
    int maxFlyEffects = 12;
    float flyDotSize = 220;
    SoulGemList materials;  // material i shows in slot i
  } fusion;
};

}  // namespace sixfold
