// The chests, springs, altars and events of a slime run. Each commits its step before anything is rolled.
#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/SaveManager.h"
#include "explore/screens/PnlExplore.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "slime/SlimeAdventureSystem.h"
#include "slime/screens/SlimePanels.h"
#include "town/GuideManager.h"

namespace sixfold {
namespace {

using Slimes = SlimeAdventureSystem;

ExploreData& Explore() { return DataManager::GetExploreData(); }

void PlaySlimeEventTypeSound(SlimeEventType type) {
  // The three tests stand alone, so a teleport that also counts as positive or negative plays both
  // sounds.
  if (type == SlimeEventType::RandomTeleport) AudioManager::PlayTeleportSound();
  if (Slimes::IsPositiveEvent(type)) AudioManager::PlayBuffSound();
  if (Slimes::IsNegativeEvent(type)) AudioManager::PlayDebuffSound();
}

}  // namespace

Task<> PnlExplore::HandleSlimeChestStep(ExploreTileData tileData) {
  co_await PlayTileTrigger(tileData, false);
  // The panel may go while the tile's animation plays. The step is then left uncommitted and
  // nothing is taken from the chest.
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
  // The spring acts on the slots directly, so the cells are refreshed before the message and the
  // map follow.
  const std::string text = Slimes::ApplySpring(Slimes::LiveRun(), Explore().GetSlots(), tileData.effectType);
  RefreshMembers();
  AudioManager::PlaySpringSound();
  UIManager::TellMe(text);
  RefreshMap();
}

Task<> PnlExplore::HandleAltarStep() {
  Explore().CommitPendingStep();
  // Without a live run there is no altar to open; the step is still committed and the map redrawn.
  if (Slimes::LiveRun()) {
    const TaskSource<> closed;
    // This wait covers only the opening. The callback completes its copy of the source when the
    // altar is closed, and the next line waits for that, so the party is rebuilt only after the
    // player has finished there.
    co_await SlimePanels::Altar([closed] { closed.Complete(); });
    co_await closed.GetTask();
    if (Destroyed()) co_return;
    Slimes::RebuildLiveParty();
    RefreshMembers();
  }
  RefreshMap();
  GuideManager::TryTrigger(GuideEventType::ExploreStep, Explore().CurrentLevelId());
}

Task<> PnlExplore::HandleSlimeEventStep() {
  Explore().CommitPendingStep();
  SlimeRunState* run = Slimes::LiveRun();
  if (!run) co_return RefreshMap();
  // The run holds its own copy of the position, which has to be current before the event is played
  // and saved.
  run->PlayerPos = Explore().GetPlayerPos();
  const SlimeEventType type = Slimes::RollEventType(Slimes::GetEventRng());
  PlaySlimeEventTypeSound(type);
  // The hit points are noted before the event, since afterwards the members hold only the new
  // values and the loss could not be worked out.
  OrderedMap<std::string, int> hpBefore;
  for (const ExploreData::Member& member : Explore().GetMembers())
    hpBefore.Set(member->uid, member->battleAttributes.Hp());

  const SlimeEventOutcome outcome = co_await Slimes::PlayAndSaveEvent(type, Slimes::GetEventRng());
  if (Destroyed()) co_return;
  RefreshMembers();
  if (type == SlimeEventType::PartyDamage) ShowSlimeEventDamageFeedback(hpBefore);
  co_await UIManager::ShowCenterDialogue(nullptr, {outcome.Text});
  if (Destroyed()) co_return;
  // The map is redrawn after the dialogue, and a learned skill is shown last. If no entry can be
  // built from the outcome, nothing more appears.
  RefreshMap();
  if (const auto skill = Slimes::BuildSkillLootEntry(outcome.LearnedSkillId, "地图事件领悟", {}, Slimes::LiveRun()))
    co_await ShowLootEntries({*skill});
}

void PnlExplore::ShowSlimeEventDamageFeedback(const OrderedMap<std::string, int>& hpBefore) {
  bool anyHurt = false;
  for (const ExploreData::Member& member : Explore().GetMembers()) {
    // A member who falls from 40 to 28 shows 12. One who kept or gained hit points gives 0 or less
    // and is passed over.
    const int damage = hpBefore.Get(member->uid) - member->battleAttributes.Hp();
    if (damage <= 0) continue;
    anyHurt = true;
    PlayItemEffect(member->uid, "CommonDeBuff");
    if (const std::optional<Vec2> place = TryGetMemberCellPosition(member->uid))
      UIManager::ShowDamageFloatingText(*place, damage, ElementType::None, false, {0, 50});
  }
  // One sound for the whole party, however many were hurt, and none if nobody was.
  if (anyHurt) AudioManager::PlayHitSound(ElementType::None, false, {});
}

}  // namespace sixfold
