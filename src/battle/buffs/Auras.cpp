/*
 * Turns a count or a sum over the other living fighters into modifiers held on the owner. PlayBuff
 * reads the field at that moment, so a bonus stays as it is until the buff is played anew: by the
 * round update for the ancient and wood buffs, by the owner's turn start for the snake one. The
 * bird king keeps its first gain. RegisterAuras must have run before Buff::Create can make these
 * buffs.
 */
#include "battle/buffs/Auras.h"

#include "battle/BattleEvents.h"
#include "battle/BattleScene.h"
#include "battle/BattleTargetSelector.h"
#include "battle/KinUtil.h"
#include "battle/buffs/BuffRegistry.h"

namespace sixfold::buff {
namespace {

bool IsInFront(const Character& character) { return character.Row() == BattleRow::Front; }

template <class Which>
int CountOthers(const Character* owner, const CharacterList& among, Which which) {
  // The owner is left out by identity, so it does not strengthen itself even if the list contains
  // it.
  return int(std::ranges::count_if(among, [&](const Ref<Character>& other) {
    return other.Get() != owner && which(static_cast<const Character&>(*other));
  }));
}

}  // namespace

// --- Ancient aura

int AncientAura::CountKin() const {
  return CountOthers(Owner(), BattleTargetSelector::GetAliveAllies(Owner(), BattleScene::Current()),
                     [](const Character& other) {
                       return IsInFront(other) && KinUtil::ContainsToken(other.Data()->CharacterId(), "Ancient");
                     });
}

void AncientAura::PlayBuff(Character* owner) {
  // Stored even when it is zero, because UpdateBuff compares against it. With Percent() at 15 and
  // two kin the owner gets 30.
  kinCount = CountKin();
  if (kinCount > 0) held.AddPercentToPrimary(owner, Percent() * float(kinCount));
}

bool AncientAura::UpdateBuff() {
  // Returning false without calling the base skips the countdown, so the aura does not run out by
  // itself.
  if (CountKin() != kinCount) PlayAnew();
  return false;
}

// --- Snake command

void SnakeCommand::PlayBuff(Character* owner) {
  Listen(BattleEvents::TurnStart, &SnakeCommand::OnTurnStart);
  // The count is still zero when the buff is first applied, so the bonus waits for OnTurnStart.
  // Later plays by the base class do not undo anything first, and the check for empty keeps them
  // from stacking.
  if (held.Empty() && snakeCount > 0) held.AddPercentToPrimary(owner, percentPerSnake * float(snakeCount));
}

void SnakeCommand::OnTurnStart(const EventParam& uid) {
  if (!IsOwnersTurn(uid)) return;
  // Read before PlayAnew, so that NotifyMaxHpChange can tell whether the value moved. This runs
  // from an event, outside the controller's round update, so icons and listeners are told here.
  const int maxHp = Owner()->BattleAttributes().MaxHp();
  snakeCount = CountSnakes();
  PlayAnew();
  Owner()->GetBuffController().RefreshIcons(Owner());
  BuffController::NotifyMaxHpChange(Owner(), maxHp);
}

int SnakeCommand::CountSnakes() const {
  return CountOthers(
      Owner(), BattleTargetSelector::GetAliveAllCharacters(BattleScene::Current()),
      [](const Character& other) { return IsInFront(other) && KinUtil::IsKin(other.Data()->CharacterId(), "Snake"); });
}

// --- Wood affinity

void WoodAffinity::PlayBuff(Character* owner) {
  allyCount = CountOthers(owner, BattleTargetSelector::GetAliveAllies(owner, BattleScene::Current()),
                          [](const Character& other) { return other.Data()->GetElement() == ElementType::Wood; });
  if (allyCount > 0) held.AddElementBonus(owner, ElementType::Wood, Percent() * float(allyCount));
}

bool WoodAffinity::UpdateBuff() {
  PlayAnew();
  return false;
}

// --- Bird king

void BirdKingSovereign::PlayBuff(Character* owner) {
  if (!held.Empty()) return;
  int speeds = 0;
  for (const Ref<Character>& other : BattleTargetSelector::GetAliveAllCharacters(BattleScene::Current()))
    if (other.Get() != owner && IsInFront(*other)) speeds = AddSaturated(speeds, other->BattleAttributes().Speed());
  // Speeds of 120 and 94 at 10 percent give 21.4, so 21 is added. A gain that rounds to zero adds
  // nothing.
  const int gain = RoundToInt(percent * float(speeds) / 100);
  if (gain > 0) held.AddFlat(owner, AttributeKey::Speed, float(gain));
}

void RegisterAuras() {
  BuffRegistry::Register<AncientAura>(BuffId::AncientAura);
  BuffRegistry::Register<SnakeCommand>(BuffId::SnakeCommand);
  BuffRegistry::Register<WoodAffinity>(BuffId::WoodAffinity);
  BuffRegistry::Register<BirdKingSovereign>(BuffId::BirdKingSovereign);
}

}  // namespace sixfold::buff
