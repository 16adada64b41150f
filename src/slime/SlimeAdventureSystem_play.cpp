// A map event from its questions to its save.
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/SaveManager.h"
#include "data/configs/SkillConfig.h"
#include "slime/SlimeAdventureSystem.h"
#include "slime/SlimePrompts.h"

namespace sixfold {
namespace {

using Slimes = SlimeAdventureSystem;

// Puts the question through the current SlimePrompts, so the events below run the same with
// screens or with a replacement. Labels left out are passed on as empty texts.
Task<bool> Ask(std::string question, std::string yesLabel = {}, std::string noLabel = {}) {
  return SlimePrompts::Current().Ask(std::move(question), std::move(yesLabel), std::move(noLabel));
}

// A player who can't pay is never asked, and a refusal returns before ApplyMerchant, so neither
// changes anything. The party is rebuilt after the trade to take up the new state.
Task<std::string> HandleSlimeMerchantEvent(CommittedRng rng) {
  if (!Slimes::CanAffordMerchant()) co_return "积分不足，商人摇了摇头离开了。";
  if (!co_await Ask(Format("一位神秘商人现身，花费{0}点积分可以换取一次属性提升，是否交易？", Slimes::MerchantCost())))
    co_return "商人耸耸肩，消失在了阴影中。";
  const std::string text = co_await Slimes::ApplyMerchant(rng);
  Slimes::RebuildLiveParty();
  co_return text;
}

// The points are checked once, for the first stake. Later rounds stake what the round before has
// just paid in.
Task<std::string> HandleSlimeGambleEvent(CommittedRng rng) {
  int pot = Slimes::kGambleStake;
  if (!Slimes::CanAffordGamble()) co_return Format("积分不足{0}点，赌桌对你失去了兴趣。", pot);
  if (!co_await Ask(Format("一张赌桌出现在面前：押上{0}点积分，赢了拿回{1}点（40%），输了全部失去（60%）。是否赌一把？",
                           pot, pot * 2)))
    co_return "还是不要冒险的好。";

  // Each round places the whole pot, rolls, and pays out on a win. The loop ends with a loss, a
  // pot that CanDoubleGamble turns down, or the player stopping. With a payout of twice the stake,
  // as the question promises, two wins turn a stake of S into 2S and then 4S; a loss in the second
  // round takes the whole 2S.
  bool playsOn = true;
  while (playsOn) {
    // The stake is taken before the roll, so a loss needs no further booking.
    Slimes::PlaceGambleBet(pot);
    if (!Slimes::RollGamble(rng)) co_return Format("运气用尽，押上的{0}点积分全部输光。", pot);
    pot = Slimes::PayoutGamble(pot);
    if (!Slimes::CanDoubleGamble(pot)) break;
    playsOn = co_await Ask(
        Format("赢来的{0}点积分已入账。要继续押上全部吗？赢了变{1}点，输了全部失去；收手则保留这{0}点。", pot, pot * 2),
        "继续赌", "收手");
  }
  co_return Format("见好就收！本局共带走{0}点积分。", pot);
}

SlimeEventOutcome LearnFreeSkill(SlimeRunState& run, CommittedRng rng) {
  const SkillLearnResult learned = Slimes::ApplyFreeSkillLearn(run, rng);
  if (!learned.NewSkillLearned) return {"已经学会了所有技能，这次什么都没有发生。"};
  // A skill that found no free slot is only in the vault and changes no member, so the live party
  // needs no rebuild.
  if (learned.AutoEquipped) Slimes::RebuildLiveParty();
  const SkillConfig* skill = ConfigManager::FindSkillConfig(learned.SkillId);
  return {Format("从残留的魔力中领悟了技能：{0}！", skill ? skill->skillName : learned.SkillId), learned.SkillId};
}

// Needs a live run, since the pointer is followed unchecked. Effects that alter the members' build
// are followed by RebuildLiveParty; the outcome starts as "nothing happens", which is what a type
// without a case would return.
Task<SlimeEventOutcome> PlayEvent(SlimeEventType type, CommittedRng rng) {
  SlimeRunState& run = *Slimes::LiveRun();  // not used after a wait
  SlimeEventOutcome outcome{Slimes::kNothingHappens};
  switch (type) {
    case SlimeEventType::RandomTeleport:
      outcome.Text = Slimes::ApplyRandomTeleport(run, rng);
      // The run and the explore data each keep a position. Without this copy the player would
      // still stand on the old tile in the explore data.
      DataManager::GetExploreData().SetPlayerPosDirect(run.PlayerPos);
      break;
    case SlimeEventType::MemberLevelUp:
      outcome.Text = co_await Slimes::ApplyMemberLevelUp(rng);
      Slimes::RebuildLiveParty();
      break;
    case SlimeEventType::MemberLevelDown:
      outcome.Text = Slimes::ApplyMemberLevelDown(run, rng);
      Slimes::RebuildLiveParty();
      break;
    case SlimeEventType::PartyDamage:
      outcome.Text = Slimes::ApplyPartyDamage(run, DataManager::GetExploreData().GetSlots());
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
      outcome.Text = Slimes::ApplyPoisonedSpring(run);
      break;
  }
  co_return outcome;
}

}  // namespace

// An event is saved whole or not at all; after a kill the same one is rolled again. Only the gamble saves each round.
Task<SlimeEventOutcome> SlimeAdventureSystem::PlayAndSaveEvent(SlimeEventType type, CommittedRng rng) {
  // The hold is set before the event starts, since its first part may already change the run.
  // Waiting for Done rather than for the event itself means a failure can't skip the release
  // below.
  HoldSave(type != SlimeEventType::Gamble);
  const Task<SlimeEventOutcome> event = PlayEvent(type, rng);
  co_await Until([event] { return event.Done(); });  // one that fails must not hold the save for ever
  HoldSave(false);
  SaveManager::MarkDirty();
  // Read last, after the hold is released and the save is marked, so that an error coming out of
  // it leaves neither undone.
  co_return event.Result();
}

}  // namespace sixfold
