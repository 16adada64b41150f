// What the altar's operations share. Each operation has a file of its own.
#include "roster/FusionSystem.h"

#include <algorithm>

#include "collection/CodexSystem.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "data/configs/CharacterConfig.h"
#include "explore/ExploreData.h"
#include "roster/RankSystem.h"

namespace sixfold {

// A null servant counts as 0. The addition stops at the integer limit instead of wrapping to a
// negative sum.
int FusionSystem::GetAptitudeSum(const Servant* servant) {
  int sum = 0;
  if (servant)
    for (const AttributeKey key : kPrimaryKeys) sum = AddSaturated(sum, servant->GetAptitude(key));
  return sum;
}

// Gives 0 when the character has no config or the config has no aptitudes.
int FusionSystem::GetConfigAptitude(std::string_view characterId, AttributeKey key) {
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(characterId);
  return config && config->Aptitude() ? config->Aptitude()->Get(key) : 0;
}

bool FusionSystem::IsHybrid(const Servant* servant) { return servant && servant->characterId == "Hybrid"; }

// With an initial sum of 60 the average over six aptitudes is 10, so a configured 15 gives 1.5 and
// a 45 is capped at 3. Without a positive sum the factor is a neutral 1, which also avoids
// dividing by zero.
float FusionSystem::GetShapeFactor(const Servant* servant, AttributeKey key) {
  if (!servant || servant->initialAptSum <= 0) return 1;
  const float average = float(servant->initialAptSum) / 6;
  return std::min(float(GetConfigAptitude(servant->characterId, key)) / average, 3.f);
}

// While kEfficiencyEnabled is off this is 1 for every pair. When on, a sacrifice of 30 against a
// main of 60 gives 0.5, and a stronger sacrifice still gives 1.
float FusionSystem::GetFusionEfficiency(const Servant* main, const Servant* sacrifice) {
  if (!kEfficiencyEnabled) return 1;
  const int mainSum = GetAptitudeSum(main);
  return mainSum > 0 ? std::clamp(float(GetAptitudeSum(sacrifice)) / float(mainSum), 0.f, 1.f) : 1;
}

// --- Checks

std::string FusionSystem::GetParticipateError(const Servant* servant) {
  if (!servant) return "无效的合成对象";
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(servant->characterId);
  if (!config || config->race != Race::Monster) return "只有魔物可以参与合成";
  if (servant->dead) return "阵亡的魔物无法参与合成";
  return {};
}

// The two participation checks must come first: they reject null, and the uid comparison
// dereferences both.
std::string FusionSystem::GetPairError(const Servant* main, const Servant* sacrifice) {
  if (std::string error = GetParticipateError(main); !error.empty()) return error;
  if (std::string error = GetParticipateError(sacrifice); !error.empty()) return error;
  if (main->uid == sacrifice->uid) return "主魔物和祭品不能是同一只";
  return {};
}

std::string FusionSystem::GetMainPendingPromoteError(const Servant* main) {
  if (main && !IsHybrid(main) && main->rank < RankSystem::GetMonsterEligibleRank(main)) return "请先进阶再融合/提纯";
  return {};
}

// --- Settlement

bool FusionSystem::PrepareSettle(FusionResult& result, std::string error, int cost) {
  // Gold is spent only once there is no error, so this must be the last check before an operation
  // changes anything. If `error` is still empty below, the payment was what failed.
  if (error.empty() && DataManager::GetPlayerData().SpendGold(cost)) return true;
  result.FailReason = error.empty() ? "金币不足" : std::move(error);
  return false;
}

// Expects the operation to have changed `main` already, since the member refresh, the eligible
// rank and the codex record all read its new state. The save is requested last, so that it covers
// every change made here.
void FusionSystem::FinishSettle(const Servant* main, const Servant* sacrifice, FusionResult& result) {
  const std::string sacrificeUid = sacrifice->uid;  // a copy: the roster may be the sacrifice's last owner
  ExploreData& explore = DataManager::GetExploreData();
  explore.RemoveFromTeam(sacrificeUid);
  // `sacrifice` may dangle after this call; use only the copied uid from here on.
  DataManager::GetPlayerData().RemoveServantByUID(sacrificeUid);
  explore.RefreshMember(main->uid);
  result.EligibleAfter = RankSystem::GetMonsterEligibleRank(main);
  CodexSystem::RecordMaxRank(main->characterId, main->rank);
  result.Success = true;
  SaveManager::MarkDirtyAndUploadCloud();
}

}  // namespace sixfold
