// The eight events of a run's map: which one comes, and what each does.
#include <algorithm>

#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "slime/SlimeAdventureSystem.h"
#include "slime/SlimePrompts.h"

namespace sixfold {
namespace {

using enum SlimeEventType;
constexpr SlimeEventType kPositiveEvents[] = {MemberLevelUp, FreeSkillLearn};
constexpr SlimeEventType kNegativeEvents[] = {MemberLevelDown, PartyDamage, PoisonedSpring};
constexpr SlimeEventType kNeutralEvents[] = {RandomTeleport, MysteryMerchant, Gamble};
constexpr int kHighestStake = 1 << 24;
constexpr float kGambleWinChance = 0.4f;

}  // namespace

CommittedRng SlimeAdventureSystem::GetEventRng() { return DataManager::GetPlayerData().GetRng("SlimeAdventure:Event"); }

// What the enhancement takes from the negative events goes to the positive ones.
SlimeEventType SlimeAdventureSystem::RollEventType(CommittedRng rng) {
  const float level = float(Data().GetEnhanceLevel(SlimeEnhanceType::PositiveEvent));
  const float negative = std::max(0.2f, 1 - 8 * level / 100);
  const float positive = 1 + (1 - negative) * std::size(kNegativeEvents) / std::size(kPositiveEvents);
  std::vector<std::pair<SlimeEventType, float>> runningSums;
  float total = 0;
  for (const SlimeEventType type : kPositiveEvents) runningSums.emplace_back(type, total += positive);
  for (const SlimeEventType type : kNegativeEvents) runningSums.emplace_back(type, total += negative);
  for (const SlimeEventType type : kNeutralEvents) runningSums.emplace_back(type, total += 1);

  const float roll = total * rng.Value();
  const auto hit = std::ranges::find_if(runningSums, [&](const auto& entry) { return entry.second > roll; });
  const SlimeEventType type = hit == runningSums.end() ? runningSums.back().first : hit->first;
  if (type == MysteryMerchant) merchantCost = rng.Range(100, 501);
  return type;
}

bool SlimeAdventureSystem::IsPositiveEvent(SlimeEventType type) { return std::ranges::count(kPositiveEvents, type); }
bool SlimeAdventureSystem::IsNegativeEvent(SlimeEventType type) { return std::ranges::count(kNegativeEvents, type); }

std::string SlimeAdventureSystem::RandomMemberId(const SlimeRunState& run, CommittedRng rng) {
  const Ids members = run.AllMemberIds();
  return members.empty() ? "" : members[size_t(rng.Range(0, int(members.size())))];
}

// --- Events that ask nothing

std::string SlimeAdventureSystem::ApplyRandomTeleport(SlimeRunState& run, CommittedRng rng) {
  if (!run.Map) return kNothingHappens;
  const ExploreMapData& map = *run.Map;
  const int row = rng.Range(0, map.height - 1);  // never the boss row
  const int column = rng.Range(std::max(0, map.startX - row), std::min(map.width - 1, map.startX + row) + 1);
  run.PlayerPos = {column, row};
  return "一阵天旋地转，你们被传送到了地图的另一处！";
}

std::string SlimeAdventureSystem::ApplyMemberLevelDown(SlimeRunState& run, CommittedRng rng) {
  const std::string id = RandomMemberId(run, rng);
  SlimeState* state = run.TeamStates.Find(id);
  if (!state) return kNothingHappens;
  state->Level = std::max(1, state->Level - 1);
  return Format("{0} 受到诅咒，等级-1。", NameOf(id));
}

std::string SlimeAdventureSystem::ApplyPartyDamage(SlimeRunState& run, const Party& slots) {
  for (const ExploreData::Member& member : slots) {
    const int hp = member ? member->attributes.Hp() : 0;
    if (hp > 0) SetMemberHp(&run, *member, std::max(1, hp - RoundToInt(float(hp) * 0.25f)));
  }
  return "陷阱发动！全队受到了伤害。";
}

std::string SlimeAdventureSystem::ApplyPoisonedSpring(SlimeRunState& run) {
  run.SpringPoisoned = true;
  return "空气中弥漫着诡异的气息……下一次遇到泉水恐怕会失效。";
}

// --- Events with a card to pick

Task<std::string> SlimeAdventureSystem::ApplyMemberLevelUp(CommittedRng rng) {
  const std::string id = Data().CurrentRun() ? RandomMemberId(*Data().CurrentRun(), rng) : "";
  SlimeState* state = FindRunState(id);
  if (!state) co_return kNothingHappens;
  const int level = state->Level = AddSaturated(state->Level, 1);
  const std::vector<LevelUpChoice> choices = RollLevelUpChoices(GetLevelUpRng());
  co_await SlimePrompts::Current().ShowMemberLevelUpIntro(id, NameOf(id));
  co_await ShowLevelUpChoiceAndApply(id, level, choices);
  co_return Format("{0} 受到神秘力量祝福，等级+1！", NameOf(id));
}

bool SlimeAdventureSystem::CanAffordMerchant() { return Data().Points() >= merchantCost; }

Task<std::string> SlimeAdventureSystem::ApplyMerchant(CommittedRng rng) {
  Data().AddPoints(-merchantCost);
  const std::string id = Data().CurrentRun() ? RandomMemberId(*Data().CurrentRun(), rng) : "";
  const SlimeState* state = FindRunState(id);
  if (!state) co_return kNothingHappens;
  co_await ShowLevelUpChoiceAndApply(id, state->Level, RollLevelUpChoices(GetLevelUpRng()));
  co_return Format("交易成功！{0} 获得了提升！", NameOf(id));
}

// --- The gamble

bool SlimeAdventureSystem::CanAffordGamble() { return Data().Points() >= kGambleStake; }
bool SlimeAdventureSystem::CanDoubleGamble(int stake) { return stake > 0 && stake <= kHighestStake; }
bool SlimeAdventureSystem::RollGamble(CommittedRng rng) { return rng.Value() < kGambleWinChance; }

void SlimeAdventureSystem::PlaceGambleBet(int stake) {
  Data().AddPoints(-stake);
  SaveManager::MarkDirty();
}

int SlimeAdventureSystem::PayoutGamble(int stake) {
  const int payout = MultiplySaturated(stake, 2);
  Data().AddPoints(payout);
  SaveManager::MarkDirty();
  return payout;
}

}  // namespace sixfold
