/*
 * Describes, starts and settles the trials, where each attribute's next difficulty follows from
 * the highest tier cleared so far. TryStartChallenge stores type and difficulty as the pending
 * trial in SlimeAdventureData and enters the battle. PromoteBoss reads them back to set up the
 * boss, and SettleChallenge reads them once more, clears them and, after a win, records the tier
 * and pays its points.
 */
#include "slime/SlimeTrialSystem.h"

#include <algorithm>

#include "battle/Character.h"
#include "battle_ai/SlimeTrialBattleAI.h"
#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/SlimeAdventureData.h"
#include "explore/ExploreData.h"
#include "slime/SlimeRules.h"

namespace sixfold {
namespace {

constexpr const char* kRedDotKey = "SlimeTrialUnlocked";
constexpr const char* kDifficultyNames[] = {"简单", "普通", "困难", "硬核"};

struct Trial {
  AttributeKey type;
  const char *name, *bossId, *rule;
};
constexpr Trial kTrials[] = {
    {AttributeKey::Strength, "力之考验", "DemonHost_Strength", "司仪只承受物理伤害，其余伤害一律无效"},
    {AttributeKey::Intelligence, "智之考验", "DemonHost_Intelligence", "司仪只承受魔法伤害，其余伤害一律无效"},
    {AttributeKey::Constitution, "体之考验", "DemonHost_Constitution",
     "飞牌攻击锁定生命最低的成员\n它的伤害高于你的剩余生命时伤害翻倍"},
    {AttributeKey::Tenacity, "韧之考验", "DemonHost_Tenacity",
     "飞牌攻击锁定防御最低的成员\n它的攻击力高于你的防御时伤害翻倍"},
    {AttributeKey::Agility, "敏之考验", "DemonHost_Agility", "飞牌攻击锁定速度最低的成员\n它的速度高于你时伤害翻倍"},
    {AttributeKey::Luck, "幸之考验", "DemonHost_Luck", "司仪只承受暴击伤害，未暴击的攻击一律无效"}};

// Null means that the attribute has no trial. The lookups below then fall back to the attribute's
// own name, the plain boss id or an empty rule.
const Trial* FindTrial(AttributeKey type) {
  const Trial* trial = std::ranges::find(kTrials, type, &Trial::type);
  return trial == std::end(kTrials) ? nullptr : trial;
}

int ClampDifficulty(int difficulty) { return std::clamp(difficulty, 0, SlimeTrialSystem::kDifficultyCount - 1); }
SlimeAdventureData& Data() { return DataManager::GetSlimeAdventureData(); }

}  // namespace

std::string SlimeTrialSystem::GetDifficultyName(int difficulty) {
  // Comparing with the clamped value is the range check: 4 clamps to 3, differs, and yields an
  // empty name instead of a read past the table.
  return difficulty == ClampDifficulty(difficulty) ? kDifficultyNames[difficulty] : "";
}

int SlimeTrialSystem::GetBossLevel(int difficulty) { return kDifficultyLevels[ClampDifficulty(difficulty)]; }
int SlimeTrialSystem::GetClearPoints(int difficulty) { return kDifficultyClearPoints[ClampDifficulty(difficulty)]; }

std::string SlimeTrialSystem::GetTrialName(AttributeKey type) {
  const Trial* trial = FindTrial(type);
  return trial ? trial->name : std::string(ToName(type));
}

std::string SlimeTrialSystem::GetBossCharacterId(AttributeKey type) {
  const Trial* trial = FindTrial(type);
  return trial ? trial->bossId : "DemonHost";
}

std::string SlimeTrialSystem::GetRuleText(AttributeKey type) {
  const Trial* trial = FindTrial(type);
  return trial ? trial->rule : "";
}

// --- Progress

bool SlimeTrialSystem::IsUnlocked() { return Data().HasEverClearedRun(); }
bool SlimeTrialSystem::HasUnlockRedDot() { return IsUnlocked() && SlimeRules::IsUnseen(kRedDotKey); }
void SlimeTrialSystem::MarkUnlockSeen() { SlimeRules::MarkSeen(kRedDotKey); }

int SlimeTrialSystem::GetNextDifficulty(AttributeKey type) {
  // -1 stands for nothing cleared, so the first trial is difficulty 0. After tier 1 comes 2, and
  // after tier 3 the result is -1.
  const int cleared = std::max(-1, Data().GetTrialClearedTier(type));
  return cleared >= kDifficultyCount - 1 ? -1 : cleared + 1;
}

// --- The battle

std::string SlimeTrialSystem::TryStartChallenge(AttributeKey type) {
  if (!IsUnlocked()) return "通关大地图冒险后解锁考验";
  if (std::string refusal = SlimeRules::GetSessionRefusal(); !refusal.empty()) return refusal;
  const int difficulty = GetNextDifficulty(type);
  // This has to be caught here, because GetBossLevel clamps: -1 would become 0 and start the
  // easiest fight again.
  if (difficulty < 0) return "该考验已全部通关";
  if (std::string refusal = SlimeRules::GetFormationRefusal(); !refusal.empty()) return refusal;

  // Mirrors the showdown's start, so that just one of the two marks is up when the battle looks
  // for its kind.
  Data().SetPendingShowdown(false);
  Data().SetPendingTrial(type, difficulty);
  SlimeRules::EnterBossBattle(GetBossCharacterId(type), GetBossLevel(difficulty));
  return {};
}

bool SlimeTrialSystem::HasPendingChallenge() { return Data().PendingTrialType().has_value(); }

void SlimeTrialSystem::PromoteBoss(Character* boss) {
  // The pending type is dereferenced below, so a boss is left as it is when no trial is pending.
  if (!boss || !boss->Data() || !HasPendingChallenge()) return;
  const int difficulty = ClampDifficulty(Data().PendingTrialDifficulty());
  boss->Data()->PromoteToSlimeTrialBoss(*Data().PendingTrialType(), kDifficultyStatMultiplier[difficulty],
                                        kDifficultyInitialSpFull[difficulty]);
  boss->OverrideBattleAI(std::make_unique<SlimeTrialBattleAI>());
}

Task<> SlimeTrialSystem::SettleChallenge(bool win) {
  // Both values are copied out before ClearPendingTrial, since the steps after it still need them.
  const std::optional<AttributeKey> type = Data().PendingTrialType();
  const int difficulty = ClampDifficulty(Data().PendingTrialDifficulty());
  DataManager::GetExploreData().EndSlimeAdventureSession();
  Data().ClearPendingTrial();
  if (type) MarkReopenPanel(*type);
  // The panel has been marked to reopen by now, after a loss as well. Without a type there is no
  // tier to record, so even a win ends here with 0 points.
  if (!win || !type) return SlimeRules::LeaveBossBattle(0, "很遗憾，挑战失败了，再接再厉！");

  // A win on difficulty 2 stores tier 2 and pays 350 points, which makes 3 the next difficulty.
  Data().SetTrialClearedTier(*type, difficulty);
  Data().AddPoints(GetClearPoints(difficulty));
  return SlimeRules::LeaveBossBattle(
      GetClearPoints(difficulty), Format("挑战成功！{0}·{1} 通关", GetTrialName(*type), GetDifficultyName(difficulty)));
}

}  // namespace sixfold
