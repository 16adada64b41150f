// The chests, springs, altars and events of a slime run. Each commits its step before anything is rolled.
#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/SaveManager.h"
#include "data/configs/SkillConfig.h"
#include "explore/screens/PnlExplore.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"
#include "slime/SlimeAdventureSystem.h"
#include "slime/screens/SlimePanels.h"
#include "town/GuideManager.h"

namespace sixfold {
namespace {

using Slimes = SlimeAdventureSystem;

ExploreData& Explore() { return DataManager::GetExploreData(); }

void RebuildParty() {
  if (const SlimeRunState* run = Slimes::LiveRun()) Slimes::RebuildTeamSlots(*run, Explore().slots);
}

void PlaySlimeEventTypeSound(SlimeEventType type) {
  if (type == SlimeEventType::RandomTeleport) AudioManager::PlayTeleportSound();
  if (Slimes::IsPositiveEvent(type)) AudioManager::PlayBuffSound();
  if (Slimes::IsNegativeEvent(type)) AudioManager::PlayDebuffSound();
}

struct EventOutcome {
  std::string text;
  std::string learnedSkillId;  // shown as a reward after the text
};

Task<std::string> HandleSlimeMerchantEvent(CommittedRng rng) {
  if (!Slimes::CanAffordMerchant()) co_return "积分不足，商人摇了摇头离开了。";
  if (!co_await RecCommon::Ask(
          Format("一位神秘商人现身，花费{0}点积分可以换取一次属性提升，是否交易？", Slimes::MerchantCost())))
    co_return "商人耸耸肩，消失在了阴影中。";
  const std::string text = co_await Slimes::ApplyMerchant(rng);
  RebuildParty();
  co_return text;
}

Task<std::string> HandleSlimeGambleEvent(CommittedRng rng) {
  int pot = Slimes::kGambleStake;
  if (!Slimes::CanAffordGamble()) co_return Format("积分不足{0}点，赌桌对你失去了兴趣。", pot);
  if (!co_await RecCommon::Ask(Format(
          "一张赌桌出现在面前：押上{0}点积分，赢了拿回{1}点（40%），输了全部失去（60%）。是否赌一把？", pot, pot * 2)))
    co_return "还是不要冒险的好。";

  bool playsOn = true;
  while (playsOn) {
    Slimes::PlaceGambleBet(pot);
    if (!Slimes::RollGamble(rng)) co_return Format("运气用尽，押上的{0}点积分全部输光。", pot);
    pot = Slimes::PayoutGamble(pot);
    if (!Slimes::CanDoubleGamble(pot)) break;
    playsOn = co_await RecCommon::Ask(
        Format("赢来的{0}点积分已入账。要继续押上全部吗？赢了变{1}点，输了全部失去；收手则保留这{0}点。", pot, pot * 2),
        "继续赌", "收手");
  }
  co_return Format("见好就收！本局共带走{0}点积分。", pot);
}

EventOutcome LearnFreeSkill(SlimeRunState& run, CommittedRng rng) {
  const SkillLearnResult learned = Slimes::ApplyFreeSkillLearn(run, rng);
  if (!learned.NewSkillLearned) return {"已经学会了所有技能，这次什么都没有发生。"};
  if (learned.AutoEquipped) RebuildParty();
  const SkillConfig* skill = ConfigManager::FindSkillConfig(learned.SkillId);
  return {Format("从残留的魔力中领悟了技能：{0}！", skill ? skill->skillName : learned.SkillId), learned.SkillId};
}

Task<EventOutcome> PlayEvent(SlimeEventType type, CommittedRng rng) {
  SlimeRunState& run = *Slimes::LiveRun();  // not used after a wait
  EventOutcome outcome{Slimes::kNothingHappens};
  switch (type) {
    case SlimeEventType::RandomTeleport:
      outcome.text = Slimes::ApplyRandomTeleport(run, rng);
      Explore().SetPlayerPosDirect(run.PlayerPos);
      break;
    case SlimeEventType::MemberLevelUp:
      outcome.text = co_await Slimes::ApplyMemberLevelUp(rng);
      RebuildParty();
      break;
    case SlimeEventType::MemberLevelDown:
      outcome.text = Slimes::ApplyMemberLevelDown(run, rng);
      RebuildParty();
      break;
    case SlimeEventType::PartyDamage:
      outcome.text = Slimes::ApplyPartyDamage(run, Explore().slots);
      break;
    case SlimeEventType::FreeSkillLearn:
      outcome = LearnFreeSkill(run, rng);
      break;
    case SlimeEventType::MysteryMerchant:
      outcome.text = co_await HandleSlimeMerchantEvent(rng);
      break;
    case SlimeEventType::Gamble:
      outcome.text = co_await HandleSlimeGambleEvent(rng);
      break;
    case SlimeEventType::PoisonedSpring:
      outcome.text = Slimes::ApplyPoisonedSpring(run);
      break;
  }
  co_return outcome;
}

// An event is saved whole or not at all; after a kill the same one is rolled again. Only the gamble saves each round.
Task<EventOutcome> PlayAndSaveEvent(SlimeEventType type, CommittedRng rng) {
  Slimes::HoldSave(type != SlimeEventType::Gamble);
  const Task<EventOutcome> event = PlayEvent(type, rng);
  co_await Until([event] { return event.Done(); });  // one that fails must not hold the save for ever
  Slimes::HoldSave(false);
  SaveManager::MarkDirty();
  co_return event.Result();
}

}  // namespace

Task<> PnlExplore::HandleSlimeChestStep(ExploreTileData tileData) {
  co_await PlayTileTrigger(tileData, false);
  if (Destroyed()) co_return;
  Explore().CommitPendingStep();
  const ChestResult chest = Slimes::OpenChest(Explore().GetPlayerPos().y);
  SaveManager::MarkDirty();  // what is shown as gained is kept, whenever the program ends
  co_await ShowLootEntries({chest.Reward});
  if (!Destroyed()) RefreshMap();
}

Task<> PnlExplore::HandleSlimeSpringStep(ExploreTileData tileData) {
  co_await PlayTileTrigger(tileData, false);
  if (Destroyed()) co_return;
  Explore().CommitPendingStep();
  const std::string text = Slimes::ApplySpring(Slimes::LiveRun(), Explore().slots, tileData.effectType);
  RefreshMembers();
  AudioManager::PlaySpringSound();
  UIManager::TellMe(text);
  RefreshMap();
}

Task<> PnlExplore::HandleAltarStep() {
  Explore().CommitPendingStep();
  if (Slimes::LiveRun()) {
    const TaskSource<> closed;
    co_await SlimePanels::Altar([closed] { closed.Complete(); });
    co_await closed.GetTask();
    if (Destroyed()) co_return;
    RebuildParty();
    RefreshMembers();
  }
  RefreshMap();
  GuideManager::TryTrigger(GuideEventType::ExploreStep, Explore().CurrentLevelId());
}

Task<> PnlExplore::HandleSlimeEventStep() {
  Explore().CommitPendingStep();
  SlimeRunState* run = Slimes::LiveRun();
  if (!run) co_return RefreshMap();
  run->PlayerPos = Explore().GetPlayerPos();
  const SlimeEventType type = Slimes::RollEventType(Slimes::GetEventRng());
  PlaySlimeEventTypeSound(type);
  OrderedMap<std::string, int> hpBefore;
  for (const ExploreData::Member& member : Explore().GetMembers())
    hpBefore.Set(member->uid, member->battleAttributes.Hp());

  const EventOutcome outcome = co_await PlayAndSaveEvent(type, Slimes::GetEventRng());
  if (Destroyed()) co_return;
  RefreshMembers();
  if (type == SlimeEventType::PartyDamage) ShowSlimeEventDamageFeedback(hpBefore);
  co_await UIManager::ShowCenterDialogue(nullptr, {outcome.text});
  if (Destroyed()) co_return;
  RefreshMap();
  if (const auto skill = Slimes::BuildSkillLootEntry(outcome.learnedSkillId, "地图事件领悟", {}, Slimes::LiveRun()))
    co_await ShowLootEntries({*skill});
}

void PnlExplore::ShowSlimeEventDamageFeedback(const OrderedMap<std::string, int>& hpBefore) {
  bool anyHurt = false;
  for (const ExploreData::Member& member : Explore().GetMembers()) {
    const int damage = hpBefore.Get(member->uid) - member->battleAttributes.Hp();
    if (damage <= 0) continue;
    anyHurt = true;
    PlayItemEffect(member->uid, "CommonDeBuff");
    if (const std::optional<Vec2> place = TryGetMemberCellPosition(member->uid))
      UIManager::ShowDamageFloatingText(*place, damage, ElementType::None, false, {0, 50});
  }
  if (anyHurt) AudioManager::PlayHitSound(ElementType::None, false, {});
}

}  // namespace sixfold
