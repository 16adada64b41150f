// Won, lost, retreated: the settlement of exploration battles, and the way on.
#include <algorithm>

#include "battle/BattleScene.h"
#include "battle/BattleSettings.h"
#include "battle/ElementUtil.h"
#include "battle/Skill.h"
#include "battle_ui/PnlLose.h"
#include "battle_ui/PnlWin.h"
#include "challenges/ArenaSystem.h"
#include "challenges/BountySystem.h"
#include "challenges/DemonTrialSystem.h"
#include "collection/BlessingSystem.h"
#include "collection/CodexSystem.h"
#include "data/CurrentPlayer.h"
#include "data/SaveManager.h"
#include "data/Tips.h"
#include "explore/LevelSettlement.h"
#include "explore/screens/PnlResult.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "slime/SlimeShowdownSystem.h"
#include "slime/SlimeTrialSystem.h"
#include "town/GuideManager.h"

namespace sixfold {
namespace {

constexpr float kCloseCallHpRatio = 0.2f;
constexpr float kLevelGap = 5;
constexpr size_t kSoulGemSlots = 6;
constexpr int kMostIdleDefeats = 10;  // in a row at one step

// The panel that leads on from here. None, with an error in the log, when it can't be opened: the caller then does what
// its button would have done, or the player would be stuck.
template <class T>
T* OpenNext() {
  if (Skill::TestModeSynchronous) return nullptr;
  UIManager::ClearFloatingTexts();  // they would lie over it
  try {
    return dynamic_cast<T*>(UIManager::OpenNow(std::string(ClassName<T>())));
  } catch (...) {
    LogGuarded(BattleScene::Current(), ClassName<T>().data(), std::current_exception());
    return nullptr;
  }
}

// Where a restart continues once the outcome is known, unless the settlement names another scene.
const char* SceneAfter(const BattleKind& kind) {
  return kind.IsStaged() || kind.isBoss || kind.isPrologue ? "Town" : "Explore";
}

}  // namespace

// --- The end of the fight

void BattleScene::EndBattle(const EventParam& win) {
  BattleSettings::ApplyTimeScale(false);
  RemoveBattleEventsListener();
  battleController = {};
  if (kind.IsStaged() || kind.isBoss) AudioManager::StopMusic();
  SaveManager::HoldResumeScene(SceneAfter(kind));
  std::any_cast<bool>(win) ? Win() : Lose();
}

void BattleScene::Win() {
  if (kind.isChallenge) return WinChallenge();
  if (kind.isArena) return void(WinArena());
  if (kind.isLord) return void(WinLord());
  if (kind.isTrial) return void(SettleTrialBattle());
  if (kind.isPrologue) return void(WinPrologue());
  if (kind.isSlimeTrial) {
    ClearAllBattleBuffs();
    CloseSceneUI();
    return void(SlimeTrialSystem::SettleChallenge(true));
  }
  if (kind.isSlimeShowdown) {
    ClearAllBattleBuffs();
    const int damage = GetSlimeShowdownDamageDealt();
    CloseSceneUI();
    return void(SlimeShowdownSystem::SettleChallenge(damage));
  }
  if (kind.isSlimeAdventure) return void(WinSlimeAdventure());
  if (kind.isStory) return void(SettleStoryBattle());
  WinExploration();
}

void BattleScene::Lose() {
  Explore().ClearCapturedUnits();
  if (kind.isTrial) return void(SettleTrialBattle());
  if (kind.isStory) return void(SettleStoryBattle());
  if (kind.isPrologue) {
    ClearAllBattleBuffs();
    if (kind.isBoss) return void(SettlePrologueBossEnd());
    Explore().EndPrologue();
    return LeaveTo("Town");
  }
  if (kind.isSlimeTrial) {
    CloseSceneUI();
    return void(SlimeTrialSystem::SettleChallenge(false));
  }
  if (kind.isSlimeShowdown) {
    const int damage = GetSlimeShowdownDamageDealt();
    CloseSceneUI();
    return void(SlimeShowdownSystem::SettleChallenge(damage));
  }
  if (kind.isSlimeAdventure) return LoseSlimeAdventure();
  if (kind.IsAnyChallenge()) return LoseChallenge();
  LoseExploration();
}

// Buffs and assists have changed the party's battle attributes, which are built anew for the way on.
void BattleScene::KeepBattleResult() {
  for (const Data& member : Explore().GetMembers()) {
    member->SyncBattleState();
    member->CalcBattleAttributes();
  }
}

void BattleScene::LeaveTo(const char* scene) {
  if (Skill::TestModeSynchronous) return;
  CloseSceneUI();
  GameManager::SwitchScene(scene);
}

void BattleScene::LeaveWithoutLoading(const char* scene) {
  CloseSceneUI();
  GameManager::SwitchScene(scene, SceneMode::Single, nullptr, false);
}

// --- Won

void BattleScene::WinExploration() {
  ExploreData& explore = Explore();
  if (kind.isBoss) ResetRally();
  const std::vector<Data> members = explore.GetMembers();
  const bool noMemberDied = std::ranges::none_of(members, &CharacterData::IsDead);
  ClearAllBattleBuffs();
  CodexSystem::RecordBattle(members);
  explore.SyncBattleResult();
  KeepBattleResult();
  BlessingSystem::ConsumeBattle();
  if (!explore.capturedPending.empty()) Player().SetFirstCatchDone(true);
  if (explore.SettleCapturedUnits()) UIManager::TellMe("捕获成功！队伍已满，新同伴在「角色」里");
  explore.CommitPendingStep();
  // The party is read again: a caught monster may have taken a free slot.
  std::vector<MemberExpResult> expResults = ExpSystem::SettleBattleExp(explore.GetMembers(), enemyExpSnapshot);
  std::vector<LootEntry> loot = SettleBattleLoot();

  std::optional<LevelSettleResult> cleared;
  if (kind.isBoss) {
    if (!kind.isTutorial) explore.MarkFallenTip(int(explore.SettleFallenMembers().size()));
    cleared = LevelSettlement::SettleClear(noMemberDied);
    if (explore.IsIdleActive()) {
      explore.AddIdleRoundResult(*cleared);
      explore.SetIdlePendingNextRound(true);
    }
  }
  BountySystem::ReportKills(enemyExpSnapshot);
  SaveManager::MarkDirty(kind.isBoss && !explore.IsIdleActive() ? "Town" : "Explore");
  OpenWin(std::move(expResults), std::move(cleared), std::move(loot));
}

void BattleScene::OpenWin(std::vector<MemberExpResult> expResults, std::optional<LevelSettleResult> settleResult,
                          std::vector<LootEntry> battleLoot) {
  if (PnlWin* panel = OpenNext<PnlWin>())
    panel->Play(std::move(expResults), std::move(settleResult), kind.isBoss, std::move(battleLoot));
  else if (settleResult)
    OpenResult(std::move(*settleResult));
  else
    LeaveTo("Explore");
}

void BattleScene::FinishChallengeBattle() {
  ClearAllBattleBuffs();
  Explore().RestoreBattleState();
  CodexSystem::RecordBattle(Explore().GetMembers());
  BlessingSystem::ConsumeBattle();
  UIManager::ClearFloatingTexts();  // they would lie over the rewards
}

void BattleScene::FightNextChallenge(const std::string& refusal) {
  if (refusal.empty()) return LeaveTo("Battle");
  UIManager::TellMe(refusal);
  Explore().EnsureExploreFormation();  // a refused arena start leaves the ladder's team active
  LeaveTo("Town");
}

// --- Lost

void BattleScene::LoseExploration() {
  ExploreData& explore = Explore();
  const std::string levelId = explore.CurrentLevelId();
  if (kind.isBoss && (levelId == "0" || levelId == "1")) {
    SaveManager::HoldResumeScene("Battle");  // the step stays pending
    explore.RestoreBattleState();
    // Fallen in earlier fights, they would lose again before it begins, for ever.
    if (std::ranges::all_of(explore.GetFrontMembers(), &CharacterData::IsDead)) explore.FillPartyHp();
    std::vector<std::string> lines(std::begin(Tips::TutorialBossRetry), std::end(Tips::TutorialBossRetry));
    lines.push_back(Format("我为大家祈求了「重整旗鼓」的祝福：全员全属性提升{0}%，越挫越勇！", AddRallyLoss(levelId)));
    return Coach(std::move(lines), &BattleScene::FightAgain);
  }

  explore.CancelPendingStep();
  if (kind.isBoss) {
    const auto lines = BuildBossLoseTipLines();
    explore.MarkFallenTip(int(explore.SettleFallenMembers().size()));
    BlessingSystem::ConsumeBattle();
    SaveManager::MarkDirty("Town");  // the player may quit during the advice
    return Coach({lines.begin(), lines.end()}, &BattleScene::OpenResultOnLose);
  }
  explore.RestoreBattleState();
  if (!explore.IsIdleActive()) return void(OpenLose());
  if (explore.CountIdleDefeat() >= kMostIdleDefeats) return OpenResultOnLose();
  SaveManager::MarkDirty("Explore");
  LeaveTo("Explore");
}

void BattleScene::Coach(std::vector<std::string> lines, void (BattleScene::*next)()) {
  const bool isUnattended = Explore().IsIdleActive() && !Explore().IsIdlePaused();
  if (isUnattended || Skill::TestModeSynchronous) return (this->*next)();
  GuideManager::PlayBubbleOnce(std::move(lines), [self = Ref<BattleScene>(this), next] {
    if (self) (self.Get()->*next)();
  });
}

void BattleScene::FightAgain() { LeaveTo("Battle"); }

void BattleScene::LoseChallenge() {
  Explore().RestoreBattleState();
  SettleLostChallenge();
  if (kind.isChallenge) BountySystem::MarkReopenPanel();
  SaveManager::MarkDirty("Town");
  UIManager::TellMe(kind.isChallenge ? "挑战失败，委托保留，随时可再次出战" : "挑战失败，队伍已恢复，随时可再次出战");
  LeaveTo("Town");
}

void BattleScene::SettleLostChallenge() {
  if (kind.isChallenge) BountySystem::SettleChallenge(false);
  if (kind.isArena) ArenaSystem::SettleChallenge(false);
  if (kind.isLord) ArenaSystem::SettleLordChallenge(false);
  if (kind.isTrial) DemonTrialSystem::SettleChallenge(GetTrialBossKillCount(), GetTrialBossElement());
}

// False if the panel could not be opened, and the party is on its way back instead.
bool BattleScene::OpenLose() {
  const bool isOpen = OpenNext<PnlLose>();
  isOpen ? SaveManager::MarkDirty() : Retreat();  // the player may quit there
  return isOpen;
}

void BattleScene::OpenResultOnLose() {
  ExploreData& explore = Explore();
  LevelSettleResult result;
  result.LevelId = explore.CurrentLevelId();
  result.TotalStarMask = Player().GetLevelStarMask(result.LevelId);
  result.RewardGold = explore.GetRunRewardGold();
  result.RewardItems = explore.BuildRewardItemList();
  result.RewardSoulGemUids = explore.GetRunRewardSoulGemUids();
  if (explore.IsIdleActive()) explore.AddIdleRoundResult(result);
  SaveManager::MarkDirty("Town");
  OpenResult(std::move(result));
}

void BattleScene::OpenResult(LevelSettleResult result) {
  if (PnlResult* panel = OpenNext<PnlResult>()) return panel->Play(std::move(result));
  Explore().ResetMembers();
  LeaveTo("Town");
}

// --- What to tell who has lost to a boss

int BattleScene::AddRallyLoss(const std::string& levelId) {
  if (std::exchange(*sRallyLevelId, levelId) != levelId) *sRallyLossCount = 0;
  return MultiplySaturated(++*sRallyLossCount, kRallyPercentPerLoss);
}

void BattleScene::ResetRally() {
  sRallyLevelId->clear();
  *sRallyLossCount = 0;
}

std::span<const char* const> BattleScene::BuildBossLoseTipLines() const {
  const CharacterList &allies = GetAllies(), &enemies = GetEnemies();
  if (allies.empty() || enemies.empty()) return Tips::BossLoseGeneral;
  const auto found = std::ranges::find_if(enemies, [](const auto& enemy) { return enemy->Data()->IsBoss(); });
  const CharacterData& boss = *(found == enemies.end() ? enemies.front() : *found)->Data();
  const CharacterAttributes& battle = boss.BattleAttributes();

  int64_t levels = 0, speeds = 0;
  for (const Ref<Character>& ally : allies) {
    levels += ally->Data()->Level();
    speeds += ally->BattleAttributes().Speed();
  }
  const auto anyAlly = [&](auto which) {
    return std::ranges::any_of(allies, [&](const Ref<Character>& ally) { return which(*ally->Data()); });
  };

  const float hpRatio = battle.MaxHp() > 0 ? float(battle.Hp()) / float(battle.MaxHp()) : 0;
  if (hpRatio > 0 && hpRatio <= kCloseCallHpRatio) return Tips::BossLoseCloseCall;
  if (float(boss.Level()) - float(levels) / float(allies.size()) >= kLevelGap) return Tips::BossLoseLevelGap;
  if (ElementUtil::IsRestrainable(boss.GetElement()) &&
      !anyAlly([&](const CharacterData& ally) { return ally.GetElement() == boss.GetElement(); }))
    return Tips::BossLoseElement;
  if (float(speeds) / float(allies.size()) < float(battle.Speed())) return Tips::BossLoseSpeed;
  if (anyAlly(
          [](const CharacterData& ally) { return Player().GetEquippedSoulGems(ally.UID()).size() < kSoulGemSlots; }))
    return Tips::BossLoseSoulGem;
  return Tips::BossLoseGeneral;
}

// --- Left by the player

void BattleScene::Retreat() {
  ExploreData& explore = Explore();
  explore.ClearCapturedUnits();
  StopBattle();
  SaveManager::HoldResumeScene(SceneAfter(kind));
  explore.RestoreBattleState();
  if (kind.IsAnyChallenge()) {
    SettleLostChallenge();
    SaveManager::MarkDirty("Town");
    return LeaveTo("Town");
  }
  explore.CancelPendingStep();
  SaveManager::MarkDirty();
  if (!kind.isBoss || IsSlimeAdventureNonFinalBossBattle()) return LeaveTo("Explore");
  explore.ResetMembers();
  LeaveTo("Town");
}

void BattleScene::Surrender() { ForceBattleEnd(false); }

bool BattleScene::ForceBattleEnd(bool win) {
  if (!battleController) return false;
  battleController->ForceEnd(win);
  return true;
}

}  // namespace sixfold
