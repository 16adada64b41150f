/*
 * Fills a wheel with the level ids the player may enter and shows the details of the selected one.
 * Open builds the wheel while the panel is not yet ready, fades the background in and then reveals
 * the content. A new selection on the wheel leads to ShowSelected, which updates region,
 * background, rewards, stars and ways to go. The wheel, levelIds and cells share one index, so
 * they have to be rebuilt together, as BuildWheel does. The Go button either sweeps and keeps the
 * panel open, or prepares an exploration or idle run and ends in Leave.
 */
#include "explore/screens/PnlLevelSelect.h"

#include <set>

#include "battle_ui/PnlFormation.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/GameColors.h"
#include "data/LevelUtil.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/LevelConfig.h"
#include "data/configs/RegionConfig.h"
#include "engine/tween/Tween.h"
#include "explore/ExploreData.h"
#include "explore/IdleSystem.h"
#include "explore/LevelStarRewards.h"
#include "explore/SweepSystem.h"
#include "explore/screens/CelLevel.h"
#include "explore/screens/PnlResult.h"
#include "roster/screens/RosterPanels.h"
#include "shell/UIManager.h"
#include "shell/screens/CelLoot.h"
#include "shell/ui/GuideTarget.h"
#include "shell/ui/RichText.h"
#include "shell/ui/SnapWheel.h"
#include "summon_shop/screens/SummonShopPanels.h"
#include "town/RedDotSystem.h"

namespace sixfold {

void PnlLevelSelect::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgRegionBg", imgRegionBg)("imgRegionBgNext", imgRegionBgNext)("contentGroup", contentGroup);
  fields("wheel", wheel);
  fields("txtRegionName", txtRegionName)("txtRegionIntro", txtRegionIntro);
  // The order of these images matters: ShowStars pairs each index with the same index in
  // LevelStarRewards::kStars.
  fields("clearInfoRoot", clearInfoRoot)("infoStars", infoStars, "ContentGroup/ClearInfoRoot/Stars/*");
  fields("rewardRoot", rewardRoot)("rewardContainer", rewardContainer);
  fields("dropRoot", dropRoot)("dropContainer", dropContainer);
  fields("txtSweepTicket", txtSweepTicket)("txtIdleTicket", txtIdleTicket)("txtGo", txtGo);
  fields("sweepToggleRoot", sweepToggleRoot)("imgSweepCheck", imgSweepCheck);
  fields("idleToggleRoot", idleToggleRoot)("imgIdleCheck", imgIdleCheck);
  fields("imgNightToggle", imgNightToggle)("nightRuleRoot", nightRuleRoot);
  fields("starOn", starOn)("starOff", starOff)("nightToggleDay", nightToggleDay)("nightToggleNight", nightToggleNight);
  fields("cellWidth", cellWidth)("cellHeight", cellHeight);
  fields("fadeDuration", fadeDuration)("leaveCloseDelay", leaveCloseDelay);
  fields.On<&PnlLevelSelect::OnBtnGoClick>().On<&PnlLevelSelect::OnBtnCloseClick>();
  fields.On<&PnlLevelSelect::OnBtnNightToggleClick>();
  fields.On<&PnlLevelSelect::OnBtnSweepToggleClick>().On<&PnlLevelSelect::OnBtnIdleToggleClick>();
  fields.On<&PnlLevelSelect::OnBtnTicketClick>();
  fields.On<&PnlLevelSelect::OnBtnWarehouseClick>().On<&PnlLevelSelect::OnBtnFormationClick>();
}

void PnlLevelSelect::Awake() {
  // The spacing equals the cell height later passed to LayOut, so neighbouring cells touch without
  // a gap.
  wheel->SetSpacing(cellHeight);
  // The index that comes with the event is ignored, because ShowSelected reads the selection from
  // the wheel itself.
  wheel->selected.Add(this, [this](int) { ShowSelected(); });
  for (int i = 0; i < int(infoStars.size()); ++i)
    Bind(infoStars[size_t(i)]->Get<Button>(), [this, i] { OnStarClicked(i); });
  for (const char* target : {"BtnGo", "BtnNightToggle"}) GuideTarget::Bind(GetNode().FindDescendant(target), target);
  // Runs before any ids exist. SelectedLevelId then gives an empty string, so the stars and ways
  // are worked out for no level.
  SetReady(false);
}

Task<> PnlLevelSelect::Open() {
  const std::string& currentLevelId = DataManager::GetExploreData().CurrentLevelId();
  // Has to be set before BuildWheel, which uses it to choose between day and night ids. The panel
  // thus opens in the mode of the level last explored.
  nightMode = LevelUtil::IsNightId(currentLevelId);
  ShowTickets();
  Run(RefreshEachDay([this] { ShowTickets(); }));
  BuildWheel(currentLevelId);
  // BuildWheel has just set the final alpha: 1 with a background sprite, 0 without. It is noted
  // here, replaced by 0 and then used as the target of the fade.
  const float shown = imgRegionBg->Alpha();
  imgRegionBg->SetAlpha(0);
  co_await Tweens::Alpha(imgRegionBg.Get(), shown, fadeDuration);
  if (!Destroyed()) SetReady(true);
}

// The content stays hidden until the background has appeared.
void PnlLevelSelect::SetReady(bool isReady) {
  // Set first, because ShowStars and ShowWays below read it. While it is false they hide the clear
  // info and offer neither sweep nor idle run.
  ready = isReady;
  contentGroup->SetAlpha(ready ? 1 : 0);
  contentGroup->SetInteractable(ready);
  wheel->SetEnabled(ready);
  UpdateCellVisuals();
  ShowStars();
  ShowWays();
}

// --- The wheel

// Level "0" is the tutorial: it is played once, and has no night.
std::vector<std::string> PnlLevelSelect::BuildLevelIds(bool night) {
  const PlayerData& player = DataManager::GetPlayerData();
  // By day the list goes one level past the highest cleared, by night it ends there. With level 3
  // as the highest cleared, day offers up to 4 and night up to 3.
  const int last = player.HighestClearedLevel() + (night ? 0 : 1);
  std::vector<std::string> ids;
  for (int number = 0; number <= last; ++number) {
    const std::string id = ToText(number);
    // The first number without a config ends the list, so level numbers must have no gaps: a
    // missing 7 would hide 8 as well.
    if (!ConfigManager::GetLevelConfig(id)) break;
    // Leaving out level 0 shifts the indices: level 1 is at index 1 while the tutorial is listed,
    // otherwise at index 0. Go through levelIds to get from an index to a level.
    if (number == 0 && (night || player.IsLevelCleared(id))) continue;
    ids.push_back(night ? LevelUtil::NightIdOf(id) : id);
  }
  return ids;
}

void PnlLevelSelect::BuildWheel(const std::string& wantedId) {
  levelIds = BuildLevelIds(nightMode);
  // This is the upper limit of BuildLevelIds, but without the check for a config. After the last
  // level has been cleared, the day id names a level that has no cell, so nothing is marked as
  // new. At 0 or below, the id stays empty.
  const int newest = DataManager::GetPlayerData().HighestClearedLevel() + (nightMode ? 0 : 1);
  newLevelId = newest <= 0 ? "" : nightMode ? LevelUtil::NightIdOf(ToText(newest)) : ToText(newest);

  wheel->LayOut(int(levelIds.size()), {cellWidth, cellHeight});
  Node* content = wheel->Get<ScrollView>()->Content();
  // Cleared first because the callback below appends one cell per id, in the order of levelIds.
  // UpdateCellVisuals and MarkSeen depend on that order.
  cells.clear();
  RebuildList<CelLevel>(content, levelIds, [&](CelLevel& cell, const std::string& id, int index) {
    wheel->Place(cell.GetNode(), index);
    SetUpCell(cell, id, index);
    cells.push_back(&cell);
  });

  ShowNight();
  // An id that is not listed gives the index one past the end, such as 5 for five levels, and the
  // wheel is left to settle on the last one. The final argument differs from the call for a
  // clicked cell, which omits it.
  wheel->SnapTo(int(std::find(levelIds.begin(), levelIds.end(), wantedId) - levelIds.begin()), true);
  // An empty wheel has nothing to select, so the details are brought up to date directly.
  if (levelIds.empty()) ShowSelected();
  UpdateCellVisuals();
}

void PnlLevelSelect::SetUpCell(CelLevel& cell, const std::string& levelId, int index) {
  const PlayerData& player = DataManager::GetPlayerData();
  const bool cleared = player.IsLevelCleared(levelId);
  // The cell shows the day id even at night, while the cleared state and the stars are looked up
  // with the full id.
  cell.SetData(index, std::string(LevelUtil::DayIdOf(levelId)), [this](int clicked) { OnCellClicked(clicked); });
  cell.SetClear(cleared, cleared ? player.GetLevelStarMask(levelId) : 0);
  // Clearing the level removes the "new" mark. The red dot also depends on whether RedDotSystem
  // still counts the level as unseen.
  cell.SetNew(levelId == newLevelId && !cleared);
  cell.SetRedDot(levelId == newLevelId && RedDotSystem::HasNewLevelRedDot(levelId));
}

void PnlLevelSelect::Update() {
  // Runs with each update so that the cells follow the wheel's focus while it turns. Before the
  // panel is ready, SetReady and BuildWheel call it when needed.
  if (ready) UpdateCellVisuals();
}

void PnlLevelSelect::UpdateCellVisuals() {
  for (int i = 0; i < int(cells.size()); ++i) cells[size_t(i)]->SetVisual(wheel->Focus(i));
}

// Clicking a cell counts as having seen the level; just turning the wheel to it does not. Go marks
// it too.
void PnlLevelSelect::OnCellClicked(int index) {
  wheel->SnapTo(index);
  MarkSeen(levelIds[size_t(index)]);
}

void PnlLevelSelect::MarkSeen(const std::string& levelId) {
  // Other levels carry no red dot, so there is nothing to clear for them.
  if (levelId != newLevelId) return;
  RedDotSystem::MarkLevelSeen(levelId);
  for (size_t i = 0; i < cells.size(); ++i)
    if (levelIds[i] == levelId) cells[i]->SetRedDot(false);
}

void PnlLevelSelect::OnBtnNightToggleClick() {
  PlayClickSound();
  if (!ready || isLeaving) return;
  // Checked only on the way into night, so the player can always switch back to day.
  if (!nightMode && DataManager::GetPlayerData().HighestClearedLevel() <= 0)
    return UIManager::TellMe("通关关卡1后解锁黑夜模式");
  const std::string selected = SelectedLevelId();
  // Flipped before BuildWheel, which reads it for the ids, the background and the toggle image.
  nightMode = !nightMode;
  // Keeps the same level number where it can. Going to night from day level 4, with 3 as the
  // highest cleared, finds no night level 4, so the last night level is selected.
  BuildWheel(nightMode ? LevelUtil::NightIdOf(selected) : std::string(LevelUtil::DayIdOf(selected)));
}

void PnlLevelSelect::ShowNight() {
  imgNightToggle->SetSprite((nightMode ? nightToggleNight : nightToggleDay).Get());
  nightRuleRoot->SetActive(nightMode);
}

// --- The selected level

std::string PnlLevelSelect::SelectedLevelId() const {
  const int index = wheel->Selected();
  // An index outside the list gives an empty id, which callers treat as no selection.
  return index >= 0 && index < int(levelIds.size()) ? levelIds[size_t(index)] : "";
}

void PnlLevelSelect::ShowSelected() {
  const std::string levelId = SelectedLevelId();
  const LevelConfig* level = LevelUtil::ResolveLevelConfig(levelId);
  // Level and region may both be null. The region text and the background then become empty and
  // the rewards are hidden.
  const RegionConfig* region = level ? ConfigManager::GetRegionConfig(level->regionId) : nullptr;
  ShowRegion(region);
  ShowBackground(region);
  ShowRewards(level, DataManager::GetPlayerData().IsLevelCleared(levelId));
  ShowStars();
  ShowWays();
}

void PnlLevelSelect::ShowRegion(const RegionConfig* region) {
  txtRegionName->SetText(region ? region->regionName : "");
  std::string intro = region ? region->intro : "";
  const std::string bonus = region ? region->EnemyBonusDisplayText() : "";
  if (!bonus.empty()) intro += (intro.empty() ? "" : "\n") + Colored(GameColors::Sp, "区域敌人加成：" + bonus);
  txtRegionIntro->SetText(std::move(intro));
}

void PnlLevelSelect::ShowBackground(const RegionConfig* region) {
  // Day and night of one region get different keys, so switching between them fades. Moving
  // between two levels of the same region in the same mode keeps the picture without a new fade.
  const std::string key = region ? region->regionId + (nightMode ? "N" : "") : "";
  if (ready && key == backgroundKey) return;
  backgroundKey = key;
  const Sprite* sprite = region ? region->GetBackground(nightMode).Get() : nullptr;
  const float alpha = sprite ? 1 : 0;
  // Before the panel is ready the sprite is set at once, without a cross-fade, because Open does
  // the fading in. This path ignores an unchanged key.
  if (!ready) {
    Tweens::Kill(imgRegionBg.Get());
    imgRegionBg->SetSprite(sprite);
    imgRegionBg->SetAlpha(alpha);
    return;
  }
  // When the wheel turns quickly, a cross-fade may still be running. Its tweens have to end first,
  // or they would keep changing the alpha of layers that now have new roles.
  for (Image* layer : {imgRegionBg.Get(), imgRegionBgNext.Get()}) Tweens::Kill(layer);
  imgRegionBgNext->SetSprite(sprite);
  imgRegionBgNext->SetAlpha(0);
  Tweens::Alpha(imgRegionBgNext.Get(), alpha, fadeDuration);
  Tweens::Alpha(imgRegionBg.Get(), 0, fadeDuration).SetEase(Ease::InCubic);  // late: nothing shines through both
  // From here on imgRegionBg is the layer that is appearing, which the next change and Leave rely
  // on. The running tweens got the images themselves, so the swap doesn't redirect them.
  std::swap(imgRegionBg, imgRegionBgNext);
}

void PnlLevelSelect::ShowStars() {
  const PlayerData& player = DataManager::GetPlayerData();
  const std::string levelId = SelectedLevelId();
  const bool cleared = player.IsLevelCleared(levelId);
  clearInfoRoot->SetActive(ready && cleared);
  if (!cleared) return;
  const int mask = player.GetLevelStarMask(levelId);
  // Limited by the shorter of the two lists, so neither is read past its end.
  for (size_t i = 0; i < std::min(infoStars.size(), std::size(LevelStarRewards::kStars)); ++i)
    infoStars[i]->SetSprite((mask & LevelStarRewards::kStars[i].Bit ? starOn : starOff).Get());
}

void PnlLevelSelect::OnStarClicked(int index) {
  const LevelStarRewards::Star& star = LevelStarRewards::kStars[index];
  UIManager::ShowTextTip(Format("{0}\n首次达成 +{1} 混沌水晶", star.Condition, star.Chaos),
                         &infoStars[size_t(index)]->GetNode());
}

void PnlLevelSelect::ShowRewards(const LevelConfig* level, bool cleared) {
  rewardRoot->SetActive(level != nullptr);
  if (!level) return;
  std::vector<LootEntry> rewards;
  if (level->coreType != CoreType::None) rewards.push_back(LootEntry::BossCore(level->coreType, 0));
  if (level->clearGold > 0) rewards.push_back(LootEntry::Gold(level->clearGold));
  // Listed until the level has been cleared, since this crystal is given for the first clear.
  if (!cleared) rewards.push_back(LootEntry::Crystal(LevelStarRewards::kFirstClearCrystal, true));
  std::vector<LootEntry> drops = level->Map() ? BuildDropKinds(*level->Map()) : std::vector<LootEntry>();
  dropRoot->SetActive(!drops.empty());

  const auto show = [](CelLoot& cell, const LootEntry& entry) { cell.SetData(entry, UIManager::ShowLootTip); };
  RebuildList<CelLoot>(rewardContainer, std::move(rewards), show);
  RebuildList<CelLoot>(dropContainer, std::move(drops), show);
  dropContainer->SetAnchoredPosition({});  // wherever it had been scrolled to
}

// Collects kinds, not amounts, which is why the entries are made with 0. Three enemies of two
// elements and a chest with gold give one gold entry and two soul gem kinds.
std::vector<LootEntry> PnlLevelSelect::BuildDropKinds(const ExploreMapData& map) {
  bool gold = false;
  std::set<ElementType> elements;
  OrderedSet<std::string> items;
  for (const ExploreTileData& tile : map.tiles) {
    if (tile.type == ExploreTileType::Enemy || tile.type == ExploreTileType::Boss) {
      for (const EnemySpawn& enemy : tile.enemies) {
        gold = true;
        // An enemy without a config still counts for gold, but adds no element.
        if (const CharacterConfig* config = ConfigManager::FindCharacterConfig(enemy.enemyId))
          elements.insert(config->element);
      }
    } else if (tile.type == ExploreTileType::Reward) {
      gold |= tile.reward.gold > 0;
      for (const ExploreItemReward& item : tile.reward.items) items.Add(item.itemId);
    }
  }
  std::vector<LootEntry> kinds;
  if (gold) kinds.push_back(LootEntry::Gold(0));
  for (const ElementType element : elements) kinds.push_back(LootEntry::SoulGemKind(element));
  for (const std::string& itemId : items) kinds.push_back(LootEntry::Item(itemId, 0));
  return kinds;
}

// --- Ways to go: on foot, a sweep, or an idle run

void PnlLevelSelect::ShowWays() {
  const std::string levelId = SelectedLevelId();
  const bool canSweep = ready && SweepSystem::CanSweep(levelId), canIdle = ready && IdleSystem::CanIdle(levelId);
  // A chosen way lasts while the selection moves between levels that allow it, and falls back to
  // walking at the first that doesn't. This has to come before the check marks and the button
  // text, which show the result.
  if ((way == Way::Sweep && !canSweep) || (way == Way::Idle && !canIdle)) way = Way::Walk;
  sweepToggleRoot->SetActive(canSweep);
  idleToggleRoot->SetActive(canIdle);
  imgSweepCheck->SetActive(way == Way::Sweep);
  imgIdleCheck->SetActive(way == Way::Idle);
  txtGo->SetText(way == Way::Sweep ? "扫荡" : way == Way::Idle ? "挂机" : "出发");
}

void PnlLevelSelect::ChooseWay(Way wanted) {
  PlayClickSound();
  // Choosing the current way again switches it off: pressing Sweep twice ends at Walk. ShowWays
  // then drops a choice the level doesn't allow.
  way = way == wanted ? Way::Walk : wanted;
  ShowWays();
}

void PnlLevelSelect::OnBtnGoClick() {
  PlayClickSound();
  const std::string levelId = SelectedLevelId();
  if (isLeaving || levelId.empty()) return;
  MarkSeen(levelId);
  // A sweep branches off before the check for front members, so it works with an empty front row.
  // It doesn't call Leave, and the panel stays usable.
  if (way == Way::Sweep) return void(Sweep(levelId));

  ExploreData& exploreData = DataManager::GetExploreData();
  if (exploreData.GetFrontMembers().empty()) return UIManager::TellMe("前排没有角色，无法出发");
  if (way == Way::Idle)
    return IdleSystem::ContinueNextRound([self = Ref(this), levelId] {
      // The run begins only once ContinueNextRound calls back. The lambda therefore holds a
      // reference to the panel and its own copy of the id, as this function may have returned by
      // then.
      DataManager::GetExploreData().BeginIdleRun(levelId);
      self->Leave();
    });
  // The level has to be loaded before Leave, which marks the data for saving and switches to the
  // scene that shows it.
  exploreData.LoadLevel(levelId);
  Leave();
}

// The loading screen covers the panel while it fades.
void PnlLevelSelect::Leave() {
  // Blocks Go and the night toggle while the panel fades, so a second click can't start another
  // level.
  isLeaving = true;
  SaveManager::MarkDirty("Explore");
  GameManager::SwitchScene("Explore");
  // A cross-fade still under way would work against the fade-out of the same layer.
  for (Image* layer : {imgRegionBg.Get(), imgRegionBgNext.Get()}) Tweens::Kill(layer);
  Tweens::Alpha(imgRegionBg.Get(), 0, fadeDuration);
  Tweens::Alpha(contentGroup.Get(), 0, fadeDuration);
  // With the default values the panel closes after 0.6 seconds, just after the 0.5 second fade.
  // Real time keeps the delay independent of the game's time scale, and the binding drops it if
  // the panel goes first.
  Tweens::Delayed(leaveCloseDelay, [this] { Close(); }).SetRealTime().BindTo(this);
}

Task<> PnlLevelSelect::Sweep(std::string levelId) {
  if (DataManager::GetPlayerData().SweepTicket() <= 0) co_return UIManager::TellMe("扫荡券不足");
  const std::optional<LevelSettleResult> result = SweepSystem::Sweep(levelId);
  // Without a result there is nothing to show, so the ticket count is left as it is and no panel
  // opens.
  if (!result) co_return;
  // The sweep is already settled here, so the new count appears before the result panel has
  // opened.
  ShowTickets();
  const Ref<PnlResult> panel = co_await UIManager::OpenPanel<PnlResult>();
  panel->Play(*result);
}

void PnlLevelSelect::ShowTickets() {
  const PlayerData& player = DataManager::GetPlayerData();
  txtSweepTicket->SetText(ToText(player.SweepTicket()));
  txtIdleTicket->SetText(ToText(player.IdleTicket()));
}

// --- Side ways

Task<> PnlLevelSelect::OpenTicketShop() {
  const Ref<UIBase> shop = co_await SummonShopPanels::ChaosShop();
  // Either panel may be gone after the wait. Tickets may be bought in the shop, so the counts are
  // shown again when it closes.
  if (shop && !Destroyed()) shop->Closed.Add(this, [this] { ShowTickets(); });
}

void PnlLevelSelect::OnBtnTicketClick() {
  PlayClickSound();
  OpenTicketShop();
}

void PnlLevelSelect::OnBtnWarehouseClick() {
  PlayClickSound();
  RosterPanels::WarehouseTransfer();
}

Task<> PnlLevelSelect::OpenFormation() {
  const Ref<PnlFormation> panel = co_await UIManager::OpenPanel<PnlFormation>();
  panel->Open();
}

void PnlLevelSelect::OnBtnFormationClick() {
  PlayClickSound();
  OpenFormation();
}

void PnlLevelSelect::OnBtnCloseClick() {
  PlayClickSound();
  Close();
}

}  // namespace sixfold
