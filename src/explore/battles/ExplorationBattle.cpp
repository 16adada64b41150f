// An exploration battle, on the tile that the party has stepped on: experience, loot, the level's result, and advice
// after a lost boss.
#include <algorithm>

#include "battle/BattleKind.h"
#include "battle/BattleScene.h"
#include "battle/buffs/Passives.h"
#include "battle_ui/PnlWin.h"
#include "challenges/BountySystem.h"
#include "collection/BlessingSystem.h"
#include "collection/CodexSystem.h"
#include "collection/TrinketBattleSystem.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/LevelUtil.h"
#include "data/SaveManager.h"
#include "data/Tips.h"
#include "data/configs/CharacterConfig.h"
#include "engine/platform/Random.h"
#include "explore/LevelSettlement.h"
#include "explore/screens/PnlResult.h"
#include "shell/UIManager.h"
#include "soulgem/SoulGemSystem.h"
#include "town/GuideManager.h"

namespace sixfold {
namespace {

constexpr int kMostIdleDefeats = 10;  // in a row at one step
// Who digs up a boss's core now and then.
constexpr char kScavengerId[] = "Hamster_PorkSteak";
constexpr float kScavengeChance = 0.3f;
constexpr CoreType kScavengedCores[] = {CoreType::CrimsonEye, CoreType::HardShell, CoreType::LightFeather};

// 200 with 15 percent becomes 1.15 × 200 = 230.
int WithPercent(int amount, float percent) { return RoundToInt((percent / 100 + 1) * float(amount)); }

}  // namespace

// Follows one battle from its start to the scene after it. OnFightStart clears the gold bonuses,
// RegisterKillGoldBonus adds to them during the fight, and then either Win pays and settles or
// Lose rolls back or ends the run. Both hand over to a panel or another scene as their last act.
class ExplorationBattle final : public BattleKind {
 public:
  static bool IsPending() { return true; }  // when nothing else is

  void OnFightStart() override;
  void RegisterKillGoldBonus(Character* killer, Character* victim) override;
  void Win() override;
  void Lose() override;

 private:
  // Rolls and grants at once, so it may run only once per victory.
  std::vector<LootEntry> SettleBattleLoot();
  void OpenWin(std::vector<MemberExpResult> expResults, std::optional<LevelSettleResult> settleResult,
               std::vector<LootEntry> battleLoot);
  void Coach(std::vector<std::string> lines, void (ExplorationBattle::*next)());
  void FightAgain();
  void OpenResultOnLose();
  void OpenResult(LevelSettleResult result);

  // A lost fight never pays this; the next start clears it.
  int killGoldBonusAccum = 0;
  float battleGoldBonusPercent = 0;  // of the party's trinkets
};

// The class exists only in this source file, so the template has to be instantiated here for code
// elsewhere to link to it.
template BattleKind* AddIfPending<ExplorationBattle>(Node&);

// Percentages add up: trinkets of 10 and 5 give 15. The sum is taken once, at the start of the
// fight.
void ExplorationBattle::OnFightStart() {
  killGoldBonusAccum = 0;
  battleGoldBonusPercent = 0;
  for (const Ref<Character>& ally : Scene().GetAllies())
    battleGoldBonusPercent += TrinketBattleSystem::GetGoldBonusPercent(*ally->Data());
}

// --- Won

void ExplorationBattle::Win() {
  ExploreData& explore = Explore();
  if (Scene().IsBossBattle()) BattleScene::ResetRally();
  const std::vector<Data> members = explore.GetMembers();
  // Has to be known before captured units join and fallen members are settled below, as both can
  // change the party. It decides the star for a clear without losses.
  const bool noMemberDied = std::ranges::none_of(members, &CharacterData::IsDead);
  Scene().ClearAllBattleBuffs();
  CodexSystem::RecordBattle(members);
  explore.SyncBattleResult();
  BattleScene::KeepBattleResult();
  BlessingSystem::ConsumeBattle();
  if (explore.HasCapturedUnits()) Player().SetFirstCatchDone(true);
  // True means that the party had no room, which is what the message tells the player.
  if (explore.SettleCapturedUnits()) UIManager::TellMe("捕获成功！队伍已满，新同伴在「角色」里");
  // Comes before the level is settled, because SettleClear reads the step history and the explored
  // share of the map.
  explore.CommitPendingStep();
  // The party is read again: a caught monster may have taken a free slot.
  std::vector<MemberExpResult> expResults =
      ExpSystem::SettleBattleExp(explore.GetMembers(), Scene().GetEnemyExpSnapshot());
  // Must precede SettleClear: it adds this battle's gold and gems to the run's totals, which
  // SettleClear copies into the result.
  std::vector<LootEntry> loot = SettleBattleLoot();

  std::optional<LevelSettleResult> cleared;
  if (Scene().IsBossBattle()) {
    // After a tutorial boss the fallen are not settled and no tip is marked.
    if (!Scene().IsTutorialBattle()) explore.MarkFallenTip(int(explore.SettleFallenMembers().size()));
    cleared = LevelSettlement::SettleClear(noMemberDied);
    // An idle run goes on after its boss: the round's result is stored and the next round is
    // marked as due.
    if (explore.IsIdleActive()) {
      explore.AddIdleRoundResult(*cleared);
      explore.SetIdlePendingNextRound(true);
    }
  }
  BountySystem::ReportKills(Scene().GetEnemyExpSnapshot());
  // A beaten boss ends an ordinary run, so the save points to the town; in all other cases the
  // exploration continues.
  SaveManager::MarkDirty(Scene().IsBossBattle() && !explore.IsIdleActive() ? "Town" : "Explore");
  OpenWin(std::move(expResults), std::move(cleared), std::move(loot));
}

// Everything has been granted by now, so these branches only choose what is shown. Without a win
// panel a cleared level still gets its result, and an ordinary victory returns to the map.
void ExplorationBattle::OpenWin(std::vector<MemberExpResult> expResults, std::optional<LevelSettleResult> settleResult,
                                std::vector<LootEntry> battleLoot) {
  if (PnlWin* panel = OpenNext<PnlWin>())
    panel->Play(std::move(expResults), std::move(settleResult), Scene().IsBossBattle(), std::move(battleLoot));
  else if (settleResult)
    OpenResult(std::move(*settleResult));
  else
    Scene().LeaveTo("Explore");
}

// --- Its loot

// Earned when it strikes, paid with the loot.
void ExplorationBattle::RegisterKillGoldBonus(Character* killer, Character* victim) {
  // Only an ally striking down an enemy counts, not the reverse and not a kill within one side.
  if (!killer || !killer->IsAlly() || !victim || victim->IsAlly()) return;
  const float percent = buff::KillGoldBonus::GetBonusPercent(killer);
  if (percent <= 0) return;
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(victim->Data()->CharacterId());
  if (!config) return;
  const int base = LevelSettlement::ScaledDropGold(victim->Data()->Level(), config->dropGold);
  // This is only the extra part; the normal drop is paid with the loot. With a base of 40 gold and
  // 25 percent it is 10.
  killGoldBonusAccum = AddSaturated(killGoldBonusAccum, RoundToInt(percent * float(base) / 100));
}

std::vector<LootEntry> ExplorationBattle::SettleBattleLoot() {
  ExploreData& explore = Explore();
  PlayerData& player = Player();
  const bool isNight = LevelUtil::IsNightId(explore.CurrentLevelId());

  std::vector<LootEntry> loot;
  // Starting from the kill bonus lets the trinkets' percentage below apply to it as well.
  int gold = killGoldBonusAccum;
  for (const EnemyExpDrop& enemy : Scene().GetEnemyExpSnapshot()) {
    gold = AddSaturated(gold, LevelSettlement::ScaledDropGold(enemy.Level, enemy.DropGold));
    const auto gem =
        SoulGemSystem::RollBattleDrop(enemy.Level, enemy.Element, enemy.IsBoss, isNight, Scene().IsTutorialBattle());
    if (!gem) continue;
    player.AddSoulGem(gem);
    // The run keeps the id too, so that the level's result can list the gem again.
    explore.AddRunRewardSoulGem(gem->UID);
    loot.push_back(LootEntry::SoulGem(gem->UID));
  }

  const bool hasScavenger = std::ranges::any_of(
      explore.GetMembers(), [](const Data& member) { return member->CharacterId() == kScavengerId; });
  if (hasScavenger && Random::Value() < kScavengeChance) {
    const CoreType core = kScavengedCores[Random::Range(0, int(std::size(kScavengedCores)))];
    player.AddBossCore(core, 1);
    loot.push_back(LootEntry::BossCore(core, 1));
  }

  // Gems and cores are still returned when there is no gold; only the gold entry is left out.
  if (gold <= 0) return loot;
  // 40 gold from drops plus 10 from kills, with 20 percent from trinkets, pays 60.
  if (battleGoldBonusPercent > 0) gold = WithPercent(gold, battleGoldBonusPercent);
  player.AddGold(gold);
  explore.AddRunRewardGold(gold);
  // Put in front although it is settled last, so that gold leads the list.
  loot.insert(loot.begin(), LootEntry::Gold(gold));
  return loot;
}

// --- Lost

void ExplorationBattle::Lose() {
  ExploreData& explore = Explore();
  const std::string levelId = explore.CurrentLevelId();
  // The bosses of these two levels can be retried at once: nothing is settled, no blessing is used
  // up, and the same fight starts again.
  if (Scene().IsBossBattle() && (levelId == "0" || levelId == "1")) {
    SaveManager::HoldResumeScene("Battle");  // the step stays pending
    explore.RestoreBattleState();
    // Fallen in earlier fights, they would lose again before it begins, for ever.
    if (std::ranges::all_of(explore.GetFrontMembers(), &CharacterData::IsDead)) explore.FillPartyHp();
    std::vector<std::string> lines(std::begin(Tips::TutorialBossRetry), std::end(Tips::TutorialBossRetry));
    // AddRallyLoss is called while the text is built, so removing this line would remove the call
    // as well. A boss victory resets the rally.
    lines.push_back(
        Format("我为大家祈求了「重整旗鼓」的祝福：全员全属性提升{0}%，越挫越勇！", BattleScene::AddRallyLoss(levelId)));
    return Coach(std::move(lines), &ExplorationBattle::FightAgain);
  }

  explore.CancelPendingStep();
  if (Scene().IsBossBattle()) {
    // Built before the fallen are settled, which can change the party the advice is about.
    const auto lines = Scene().BuildBossLoseTipLines();
    explore.MarkFallenTip(int(explore.SettleFallenMembers().size()));
    BlessingSystem::ConsumeBattle();
    SaveManager::MarkDirty("Town");  // the player may quit during the advice
    return Coach({lines.begin(), lines.end()}, &ExplorationBattle::OpenResultOnLose);
  }
  // An ordinary defeat goes back to the state before the battle and, unlike a lost boss, uses up
  // no blessing.
  explore.RestoreBattleState();
  if (!explore.IsIdleActive()) return void(OpenLose());
  // The tenth defeat ends the run with its result; up to the ninth the party returns to the map.
  if (explore.CountIdleDefeat() >= kMostIdleDefeats) return OpenResultOnLose();
  SaveManager::MarkDirty("Explore");
  Scene().LeaveTo("Explore");
}

// Shows advice and then continues with the given step. During idle walking nobody has to dismiss a
// bubble, so the step follows at once.
void ExplorationBattle::Coach(std::vector<std::string> lines, void (ExplorationBattle::*next)()) {
  if (Explore().IsIdleWalking()) return (this->*next)();
  // The bubble can outlast the battle, so the reference is tested before the step is called on it.
  GuideManager::PlayBubbleOnce(std::move(lines), [self = Ref<ExplorationBattle>(this), next] {
    if (self) (self.Get()->*next)();
  });
}

// The step is still pending, so the battle scene meets the same boss.
void ExplorationBattle::FightAgain() { Scene().LeaveTo("Battle"); }

// Success stays false and no stars are new, but the result lists what earlier victories of the run
// brought, which the player keeps.
void ExplorationBattle::OpenResultOnLose() {
  ExploreData& explore = Explore();
  LevelSettleResult result;
  result.LevelId = explore.CurrentLevelId();
  result.TotalStarMask = Player().GetLevelStarMask(result.LevelId);
  result.RewardGold = explore.GetRunRewardGold();
  result.RewardItems = explore.BuildRewardItemList();
  result.RewardSoulGemUids = explore.GetRunRewardSoulGemUids();
  // Takes its copy before the result is moved into the panel below.
  if (explore.IsIdleActive()) explore.AddIdleRoundResult(result);
  SaveManager::MarkDirty("Town");
  OpenResult(std::move(result));
}

// The panel's confirm button resets the party and leads to town; without a panel both happen here,
// or the run would not end.
void ExplorationBattle::OpenResult(LevelSettleResult result) {
  if (PnlResult* panel = OpenNext<PnlResult>()) return panel->Play(std::move(result));
  Explore().ResetMembers();
  Scene().LeaveTo("Town");
}

}  // namespace sixfold
