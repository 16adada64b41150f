/*
 * Plays the first levels as somebody who uses a control only once a guide has pointed at it. Guide
 * events reach Follow, which puts the guide's id and the targets of its steps into the set of what
 * has been shown; a town visit then runs the errands whose control is in that set. Closing a panel
 * after an errand can start the next guide, so one visit may teach and use several things. Clear
 * walks a level again and again, with town visits and easier levels between defeats, and leaves
 * the visit after the victory to its caller.
 */
#include "player/SimulatedNewcomer.h"

#include <algorithm>
#include <cmath>

#include "battle/BattleEvents.h"
#include "challenges/BountySystem.h"
#include "collection/TombSystem.h"
#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/SkinGiftConfig.h"
#include "player/Listening.h"
#include "roster/FusionSystem.h"
#include "roster/RankSystem.h"
#include "summon_shop/SkinGiftSystem.h"
#include "summon_shop/SummonSystem.h"
#include "town/GuideConditions.h"
#include "town/GuideManager.h"

namespace sixfold {
namespace {

constexpr int kMostTries = 12, kMostRepeats = 60;  // beyond these it counts as stuck

}  // namespace

// What it does on each visit to the town, once a guide has pointed at the control, and the panel that it then closes.
struct SimulatedNewcomer::Errand {
  // The control must equal a guide step's targetKey to the letter, or the errand is never learnt
  // from a guide.
  const char *control, *panel;
  void (SimulatedNewcomer::*run)();
};

// A pass runs these from top to bottom, so the order matters: revival and recruiting come before
// the party is formed, and the party is formed before ranks and gems go to its front row.
const SimulatedNewcomer::Errand SimulatedNewcomer::kErrands[] = {
    {"Choice_OpenTomb_", "PnlTomb", &SimulatedNewcomer::ReviveFallen},
    {"Choice_OpenSummonHuman_", "PnlSummonHuman", &SimulatedNewcomer::Recruit},
    {"GiftIntro", "PnlSkinGift", &SimulatedNewcomer::TakeGifts},
    {"Choice_OpenSummonChaos_", "PnlSummonChaos", &SimulatedNewcomer::RecruitChaos},
    {"Choice_OpenFusion_Fuse", "PnlFusion", &SimulatedNewcomer::FuseSpares},
    {"BtnFormation", "PnlFormation", &SimulatedNewcomer::FormStrongest},
    {"Choice_OpenRank_", "PnlRank", &SimulatedNewcomer::RankUpFront},
    {"CharGemSlot", "PnlCharacter", &SimulatedNewcomer::WearGems},
    {"Choice_OpenTrinket_Craft", "PnlTrinket", &SimulatedNewcomer::ForgeAndWear},
    {"Choice_OpenBounty_", "PnlBounty", &SimulatedNewcomer::TakeBoard},
};

SimulatedNewcomer::SimulatedNewcomer(Options options) : SimulatedPlayer(options) {
  listener =
      GuideManager::Heard().Add([this](GuideEventType event, const std::string& param) { Follow(event, param); });
}

// The listener's callback holds this object's address, so it must be gone before the object is.
SimulatedNewcomer::~SimulatedNewcomer() { GuideManager::Heard().Remove(listener); }

void SimulatedNewcomer::Follow(GuideEventType event, const std::string& param) {
  const GuideConfig* guide = GuideConditions::FindGuide(event, param, followed);
  if (!guide) return;
  followed.Add(guide->guideId);
  diary.guides.emplace_back(guide->guideId, Cleared());
  // The guide is still noted in the diary, but teaches nothing. Such a player learns the errands
  // in Clear, after a first defeat.
  if (options.skipsGuides) return;
  shown.insert(guide->guideId);
  for (const GuideStep& step : guide->steps) shown.insert(step.targetKey);
}

// --- Levels

bool SimulatedNewcomer::PlayFirstLevels(int last) {
  StartDay();
  VisitTown();
  for (int level = 0; level <= last; ++level) {
    if (!Clear(level)) return false;
    VisitTown();
    Diary::Level& notes = diary.levels[size_t(level)];
    notes.gold = Player().gold, notes.crystal = Player().crystal, notes.chaosCrystal = Player().chaosCrystal;
  }
  NoteErrors();
  return true;
}

void SimulatedNewcomer::WriteSaveAfter(int level, const std::filesystem::path& folder, uint64_t seed) {
  SimulatedNewcomer player({.seed = seed});
  // The last level is cleared without the town visit that PlayFirstLevels would add. For level 0
  // the first call gets -1, so it only starts the day and visits the town.
  if (!player.PlayFirstLevels(level - 1) || !player.Clear(level))
    throw std::runtime_error(player.diary.problems.back());
  // A guide that this player has not followed must not count as completed in the save, or it would
  // not be shown there.
  for (const GuideConfig* guide : ConfigManager::GetAllGuideConfigs())
    if (!player.followed.Contains(guide->guideId)) Player().completedGuides.Remove(guide->guideId);
  player.WriteSave(folder);
}

bool SimulatedNewcomer::Clear(int level) {
  Diary::Level& notes = diary.levels[size_t(level)];
  while (true) {
    Servants front;
    for (const ExploreData::Member& member : Explore().GetFrontMembers()) front.push_back(member->BoundServant());
    GuideManager::TryTrigger(GuideEventType::PanelOpened, "PnlLevelSelect");
    notes.day += Walk(ToText(level));
    if (notes.day.cleared > 0) break;
    // A uid is added once for each defeat, and Strength counts these duplicates.
    for (const ServantPtr& servant : front) beaten.push_back(servant->uid);
    if (options.skipsGuides)
      for (const Errand& errand : kErrands) shown.insert(errand.control);
    VisitTown();
    if (notes.day.count == kMostTries)
      return GiveUp(Format("lost level {0} {1} times, at first with {2}", level, kMostTries, notes.party));
    // Goes on until nobody from the beaten front row is dead. Before level 9 it repeats level 6,
    // and each repeat that fails lowers that by one, though never below level 1. The repeats add
    // up over all defeats at this level.
    for (int easier = level * 2 / 3; std::ranges::any_of(front, &Servant::dead);) {
      if (++notes.repeats > kMostRepeats) return GiveUp(Format("cannot earn enough before level {0}", level));
      if (Walk(ToText(std::max(1, easier))).cleared == 0) --easier;
      VisitTown();
    }
  }
  beaten.clear();
  return true;
}

FightOutcome SimulatedNewcomer::Fight() {
  GuideManager::TryTrigger(GuideEventType::EnterScene, "Explore");
  const Listening end(BattleEvents::BattleEnd, [&](const EventParam&) {
    if (battle.Scene().IsBossBattle()) GuideManager::TryTrigger(GuideEventType::PanelOpened, "PnlResult");
  });
  // Read before the fight, because the fight itself may raise the player's level.
  const bool mayLevelUp = Player().PlayerLevel() > 1;
  const FightOutcome outcome = SimulatedPlayer::Fight();
  // Zero means that nobody has levelled up yet. The count includes the current fight, so a
  // level-up in the third fight is noted as 3.
  if (diary.firstLevelUp == 0 && mayLevelUp) {
    ++fightsSinceCap;
    if (std::ranges::any_of(Player().servants, [](const ServantPtr& servant) { return servant->level > 1; }))
      diary.firstLevelUp = fightsSinceCap;
  }
  return outcome;
}

// It carries what it finds, except for what it has never been told to use.
void SimulatedNewcomer::PackItems(bool) { Player().MoveBackpackToWarehouse("RevealScroll", 99); }

void SimulatedNewcomer::UsePotions(bool beforeBoss) {
  if (Knows("BagItem_HpPotionS")) SimulatedPlayer::UsePotions(beforeBoss);
}

bool SimulatedNewcomer::IsWorthCatching(const std::string& characterId) {
  return Knows("BtnCatch") && !Player().IsCodexUnlocked(characterId) &&
         ConfigManager::GetCharacterConfig(characterId).race == Race::Monster;
}

// --- The town

void SimulatedNewcomer::VisitTown() {
  Explore().ConsumeFallenTip();
  GuideManager::TryTrigger(GuideEventType::EnterScene, "Town");
  // Passes go on until one teaches nothing new. With 5 entries known and 2 learnt on the way, a
  // second pass runs; if that still ends with 7, the visit is over. An errand learnt too late for
  // its place in the table gets its turn in the next pass.
  for (size_t known = 0; known != shown.size();) {
    known = shown.size();
    for (const Errand& errand : kErrands) {
      if (!Knows(errand.control)) continue;
      (this->*errand.run)();
      GuideManager::TryTrigger(GuideEventType::PanelClosed, errand.panel);
    }
  }
}

void SimulatedNewcomer::ReviveFallen() {
  Servants fallen = TombSystem::GetFallen();
  // The strongest come first, so that they are back before the means for revival run out.
  std::ranges::stable_sort(fallen, std::greater(), [&](const ServantPtr& servant) { return Strength(*servant); });
  for (const ServantPtr& servant : fallen) diary.revivals += TombSystem::TryRevive(*servant);
}

// Until the party is full, or it knows what else crystals are for.
void SimulatedNewcomer::Recruit() {
  GuideManager::TryTrigger(GuideEventType::SummonFlowFinished, "PnlSummonHuman");
  const SummonPoolConfig* tavern = ConfigManager::GetSummonPoolConfig("Human");
  if (!Player().TavernFirstSingleDone()) SummonSystem::TrySummon(tavern, 1);
  SummonSystem::TryFreeSummon(tavern);
  // The dead are in this list too, so a fallen servant keeps its place and is not replaced by a
  // summon.
  while (!Knows("Choice_OpenRank_") && Player().servants.size() < ExploreData::PartySize)
    if (!SummonSystem::TrySummon(tavern, 1).Success) return;
}

void SimulatedNewcomer::TakeGifts() {
  for (const SkinGiftConfig* gift : SkinGiftSystem::GetActiveGifts()) SkinGiftSystem::Redeem(gift);
}

void SimulatedNewcomer::RecruitChaos() {
  while (SummonSystem::TrySummonTen(ConfigManager::GetSummonPoolConfig("Astral")).Success) NoteFirst("chaos ten");
}

// Somebody else comes to the front after a defeat.
float SimulatedNewcomer::Strength(const Servant& servant) {
  constexpr float kPerDefeat = 0.8f;
  // With equal worth, a servant of level 10 with two defeats gets 20 * 0.64 = 12.8 and falls
  // behind an unbeaten one of level 3, who gets 13.
  return Worth(servant) * float(servant.level + 10) *
         std::pow(kPerDefeat, float(std::ranges::count(beaten, servant.uid)));
}

void SimulatedNewcomer::FormStrongest() {
  Servants living = Player().servants;
  std::erase_if(living, [](const ServantPtr& servant) { return servant->dead; });
  std::ranges::stable_sort(living, std::greater(), [&](const ServantPtr& servant) { return Strength(*servant); });
  Explore().EnsureExploreFormation();
  for (size_t slot = 0; slot < ExploreData::PartySize; ++slot)
    Explore().AssignSlot(int(slot), slot < living.size() ? living[slot]->uid : "");
}

// The cheapest rank first.
void SimulatedNewcomer::RankUpFront() {
  // At most one servant ranks up in a pass, since the first success stops further attempts. The
  // row is then sorted anew, so the lowest rank is again tried first. A pass without success ends
  // the loop.
  for (bool rankedUp = true; std::exchange(rankedUp, false);) {
    Servants front;
    for (const ExploreData::Member& member : Explore().GetFrontMembers()) front.push_back(member->BoundServant());
    std::ranges::stable_sort(front, {}, &Servant::rank);
    for (const ServantPtr& servant : front) rankedUp = rankedUp || RankSystem::RankUp(servant.get()).Success;
  }
}

void SimulatedNewcomer::WearGems() { HandGemsToFront(); }

void SimulatedNewcomer::ForgeAndWear() {
  ForgeTrinkets();
  WearTrinkets();
}

void SimulatedNewcomer::TakeBoard() {
  if (!TombSystem::GetFallen().empty()) return;
  for (int index = 0; index < int(BountySystem::GetSlots().size()); ++index) TakeBounty(index);
}

// Monsters that are not in the party go into the best of those that are.
void SimulatedNewcomer::FuseSpares() {
  const Servants best = Best(Race::Monster, 1);
  if (best.empty()) return;
  // Loops over a copy, so that a fusion may change the player's own list meanwhile.
  for (const ServantPtr& spare : Servants(Player().servants))
    if (spare->race == Race::Monster && !spare->dead && spare != best[0] && Explore().SlotIndexOf(spare->uid) < 0)
      diary.fusions += FusionSystem::Fuse(best[0].get(), spare.get()).Success;
}

}  // namespace sixfold
