// The eight events of a run's map: which one comes, what each does, and how it is played and saved.
#include <algorithm>

#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/configs/SkillConfig.h"
#include "slime/SlimeAdventureSystem.h"
#include "slime/SlimePrompts.h"
#include "slime/SlimeRunRules.h"

namespace sixfold {
namespace {

using Slimes = SlimeAdventureSystem;
using enum SlimeEventType;
// Each of the eight event types stands in exactly one of these three lists. RollEventType draws
// only from them and works out its weights from their lengths, and IsPositiveEvent and
// IsNegativeEvent search them, so a new type must be added to one of them or it never comes up.
constexpr SlimeEventType kPositiveEvents[] = {MemberLevelUp, FreeSkillLearn};
constexpr SlimeEventType kNegativeEvents[] = {MemberLevelDown, PartyDamage, PoisonedSpring};
constexpr SlimeEventType kNeutralEvents[] = {RandomTeleport, MysteryMerchant, Gamble};
// Doubling from 100, a pot passes this limit of 16,777,216 after 18 wins in a row, at 26,214,400.
// Twice that still fits an int, so the sums in the questions can't overflow.
constexpr int kHighestStake = 1 << 24;
constexpr int kGambleStake = 100;
constexpr float kGambleWinChance = 0.4f;
constexpr const char* kNothingHappens = "似乎什么都没有发生。";

// Written by RollEventType when it rolls the merchant, and read when the deal is offered and paid.
// It is 100 until then.
PerRun<int> merchantCost{100};

SlimeAdventureData& Data() { return DataManager::GetSlimeAdventureData(); }

// The upper bound of Range is exclusive. An empty party gives an empty id, for which the callers
// find no state and report that nothing happened.
std::string RandomMemberId(const SlimeRunState& run, CommittedRng rng) {
  const Slimes::Ids members = run.AllMemberIds();
  return members.empty() ? "" : members[size_t(rng.Range(0, int(members.size())))];
}

}  // namespace

CommittedRng SlimeAdventureSystem::GetEventRng() { return DataManager::GetPlayerData().GetRng("SlimeAdventure:Event"); }

// What the enhancement takes from the negative events goes to the positive ones.
SlimeEventType SlimeAdventureSystem::RollEventType(CommittedRng rng) {
  // At level 0 both weights are 1 and the total is 8. At level 10 each negative event weighs 0.2
  // and each positive one 1 + 0.8 * 3 / 2 = 2.2, so the total is still 8, while the positive share
  // has grown from 25% to 55%.
  const float level = float(Data().GetEnhanceLevel(SlimeEnhanceType::PositiveEvent));
  const float negative = std::max(0.2f, 1 - 8 * level / 100);
  // The multiplication has to come before the division: it keeps the sum in float, whereas 3 / 2
  // in integers would be 1.
  const float positive = 1 + (1 - negative) * std::size(kNegativeEvents) / std::size(kPositiveEvents);
  std::vector<std::pair<SlimeEventType, float>> runningSums;
  float total = 0;
  for (const SlimeEventType type : kPositiveEvents) runningSums.emplace_back(type, total += positive);
  for (const SlimeEventType type : kNegativeEvents) runningSums.emplace_back(type, total += negative);
  for (const SlimeEventType type : kNeutralEvents) runningSums.emplace_back(type, total += 1);

  // The first running sum above the roll wins. At level 0 the sums are 1 to 8, so a roll of 4.5
  // hits the fifth entry, PoisonedSpring.
  const float roll = total * rng.Value();
  const auto hit = std::ranges::find_if(runningSums, [&](const auto& entry) { return entry.second > roll; });
  // If rounding lifts the roll to the total, no sum exceeds it and the last entry is taken.
  const SlimeEventType type = hit == runningSums.end() ? runningSums.back().first : hit->first;
  // From 100 to 500. Only the merchant costs this extra draw.
  if (type == MysteryMerchant) *merchantCost = rng.Range(100, 501);
  return type;
}

bool SlimeAdventureSystem::IsPositiveEvent(SlimeEventType type) { return std::ranges::count(kPositiveEvents, type); }
bool SlimeAdventureSystem::IsNegativeEvent(SlimeEventType type) { return std::ranges::count(kNegativeEvents, type); }

// --- What they do

std::string ApplyRandomTeleport(SlimeRunState& run, CommittedRng rng) {
  if (!run.Map) return kNothingHappens;
  const ExploreMapData& map = *run.Map;
  const int row = rng.Range(0, map.height - 1);  // never the boss row
  // The reach grows by one column to either side with each row and is cut off at the map's edges.
  // With startX 3 and width 7, row 1 gives columns 2 to 4 and row 5 gives 0 to 6.
  const int column = rng.Range(std::max(0, map.startX - row), std::min(map.width - 1, map.startX + row) + 1);
  run.PlayerPos = {column, row};
  return "一阵天旋地转，你们被传送到了地图的另一处！";
}

std::string ApplyMemberLevelDown(SlimeRunState& run, CommittedRng rng) {
  const std::string id = RandomMemberId(run, rng);
  SlimeState* state = run.TeamStates.Find(id);
  if (!state) return kNothingHappens;
  // Level 1 is the floor. Exp and the aptitude bonuses stay as they are; SpendExp copes with an
  // Exp that is too large for the lower level.
  state->Level = std::max(1, state->Level - 1);
  return Format("{0} 受到诅咒，等级-1。", Slimes::NameOf(id));
}

std::string ApplyPartyDamage(SlimeRunState& run, const ExploreData::Party& slots) {
  for (const ExploreData::Member& member : slots) {
    // Empty slots and the fallen are skipped, or the minimum of 1 below would revive them. A
    // member with 20 HP keeps 15, and one with 1 HP keeps it, so the trap kills nobody.
    const int hp = member ? member->attributes.Hp() : 0;
    if (hp > 0) SetMemberHp(&run, *member, std::max(1, hp - RoundToInt(float(hp) * 0.25f)));
  }
  return "陷阱发动！全队受到了伤害。";
}

std::string ApplyPoisonedSpring(SlimeRunState& run) {
  run.SpringPoisoned = true;
  return "空气中弥漫着诡异的气息……下一次遇到泉水恐怕会失效。";
}

int MerchantCost() { return *merchantCost; }
bool CanDoubleGamble(int stake) { return stake > 0 && stake <= kHighestStake; }
// The question in HandleSlimeGambleEvent spells out 40% and 60% by hand, so its text has to change
// together with kGambleWinChance.
bool RollGamble(CommittedRng rng) { return rng.Value() < kGambleWinChance; }

// --- Events as they are played

namespace {

Task<bool> Ask(std::string question, std::string yesLabel = {}, std::string noLabel = {}) {
  return SlimePrompts::Current().Ask(std::move(question), std::move(yesLabel), std::move(noLabel));
}

SlimeEventOutcome LearnFreeSkill(SlimeRunState& run, CommittedRng rng) {
  const SkillLearnResult learned = ApplyFreeSkillLearn(run, rng);
  if (!learned.NewSkillLearned) return {"已经学会了所有技能，这次什么都没有发生。"};
  // The live party is built from the slimes' skill slots, so it needs rebuilding only when the
  // skill went into one.
  if (learned.AutoEquipped) Slimes::RebuildLiveParty();
  const SkillConfig* skill = ConfigManager::FindSkillConfig(learned.SkillId);
  return {Format("从残留的魔力中领悟了技能：{0}！", skill ? skill->skillName : learned.SkillId), learned.SkillId};
}

Task<std::string> ApplyMemberLevelUp(CommittedRng rng) {
  const std::string id = Data().CurrentRun() ? RandomMemberId(*Data().CurrentRun(), rng) : "";
  SlimeState* state = FindRunState(id);
  if (!state) co_return kNothingHappens;
  // The level is raised before the first wait and kept as a copy, because the state pointer must
  // not be used after a wait. PlayAndSaveEvent holds the save until the card is picked.
  const int level = state->Level = AddSaturated(state->Level, 1);
  const std::vector<LevelUpChoice> choices = RollLevelUpChoices(GetLevelUpRng());
  co_await SlimePrompts::Current().ShowMemberLevelUpIntro(id, Slimes::NameOf(id));
  co_await Slimes::ShowLevelUpChoiceAndApply(id, level, choices);
  co_return Format("{0} 受到神秘力量祝福，等级+1！", Slimes::NameOf(id));
}

bool CanAffordMerchant() { return Data().Points() >= *merchantCost; }

Task<std::string> ApplyMerchant(CommittedRng rng) {
  Data().AddPoints(-*merchantCost);
  const std::string id = Data().CurrentRun() ? RandomMemberId(*Data().CurrentRun(), rng) : "";
  const SlimeState* state = FindRunState(id);
  if (!state) co_return kNothingHappens;
  // The level is passed for display only; the merchant sells a card, not a level.
  co_await Slimes::ShowLevelUpChoiceAndApply(id, state->Level, RollLevelUpChoices(GetLevelUpRng()));
  co_return Format("交易成功！{0} 获得了提升！", Slimes::NameOf(id));
}

Task<std::string> HandleSlimeMerchantEvent(CommittedRng rng) {
  if (!CanAffordMerchant()) co_return "积分不足，商人摇了摇头离开了。";
  if (!co_await Ask(Format("一位神秘商人现身，花费{0}点积分可以换取一次属性提升，是否交易？", *merchantCost)))
    co_return "商人耸耸肩，消失在了阴影中。";
  const std::string text = co_await ApplyMerchant(rng);
  // The picked card changes only the stored state; this carries it over to the live party.
  Slimes::RebuildLiveParty();
  co_return text;
}

bool CanAffordGamble() { return Data().Points() >= kGambleStake; }

// The stake leaves the points before the roll, and a win pays back twice as much. From 1000
// points, two wins in a row go 900, 1100, 900, 1300; losing the second round instead ends at 900.
void PlaceGambleBet(int stake) {
  Data().AddPoints(-stake);
  SaveManager::MarkDirty();
}

int PayoutGamble(int stake) {
  const int payout = MultiplySaturated(stake, 2);
  Data().AddPoints(payout);
  SaveManager::MarkDirty();
  return payout;
}

Task<std::string> HandleSlimeGambleEvent(CommittedRng rng) {
  int pot = kGambleStake;
  if (!CanAffordGamble()) co_return Format("积分不足{0}点，赌桌对你失去了兴趣。", pot);
  if (!co_await Ask(Format("一张赌桌出现在面前：押上{0}点积分，赢了拿回{1}点（40%），输了全部失去（60%）。是否赌一把？",
                           pot, pot * 2)))
    co_return "还是不要冒险的好。";

  bool playsOn = true;
  while (playsOn) {
    PlaceGambleBet(pot);
    if (!RollGamble(rng)) co_return Format("运气用尽，押上的{0}点积分全部输光。", pot);
    pot = PayoutGamble(pot);
    // A pot above the limit ends the game without a question; it has already been paid out.
    if (!CanDoubleGamble(pot)) break;
    playsOn = co_await Ask(
        Format("赢来的{0}点积分已入账。要继续押上全部吗？赢了变{1}点，输了全部失去；收手则保留这{0}点。", pot, pot * 2),
        "继续赌", "收手");
  }
  co_return Format("见好就收！本局共带走{0}点积分。", pot);
}

Task<SlimeEventOutcome> PlayEvent(SlimeEventType type, CommittedRng rng) {
  // There must be a live run, since the pointer is not checked.
  SlimeRunState& run = *Slimes::LiveRun();  // not used after a wait
  SlimeEventOutcome outcome{kNothingHappens};
  switch (type) {
    case SlimeEventType::RandomTeleport:
      outcome.Text = ApplyRandomTeleport(run, rng);
      // The explore data keeps a position of its own, which has to follow the run's.
      DataManager::GetExploreData().SetPlayerPosDirect(run.PlayerPos);
      break;
    case SlimeEventType::MemberLevelUp:
      outcome.Text = co_await ApplyMemberLevelUp(rng);
      Slimes::RebuildLiveParty();
      break;
    case SlimeEventType::MemberLevelDown:
      outcome.Text = ApplyMemberLevelDown(run, rng);
      Slimes::RebuildLiveParty();
      break;
    case SlimeEventType::PartyDamage:
      // SetMemberHp is given both the run and the live member, so no rebuild follows.
      outcome.Text = ApplyPartyDamage(run, DataManager::GetExploreData().GetSlots());
      break;
    case SlimeEventType::FreeSkillLearn:
      outcome = LearnFreeSkill(run, rng);
      break;
    case SlimeEventType::MysteryMerchant:
      outcome.Text = co_await HandleSlimeMerchantEvent(rng);
      break;
    case SlimeEventType::Gamble:
      outcome.Text = co_await HandleSlimeGambleEvent(rng);
      break;
    case SlimeEventType::PoisonedSpring:
      outcome.Text = ApplyPoisonedSpring(run);
      break;
  }
  co_return outcome;
}

}  // namespace

// An event is saved whole or not at all; after a kill the same one is rolled again. Only the gamble saves each round.
Task<SlimeEventOutcome> SlimeAdventureSystem::PlayAndSaveEvent(SlimeEventType type, CommittedRng rng) {
  HoldSave(type != SlimeEventType::Gamble);
  const Task<SlimeEventOutcome> event = PlayEvent(type, rng);
  co_await Until([event] { return event.Done(); });  // one that fails must not hold the save for ever
  // Lifting the hold and asking for the save come before Result, so both happen whatever reading
  // the outcome of a failed event does.
  HoldSave(false);
  SaveManager::MarkDirty();
  co_return event.Result();
}

}  // namespace sixfold
