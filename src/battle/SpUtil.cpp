/*
 * Applies SP changes and tells the player about them. The public functions check the sign of the
 * amount, let Change write the value, and go by the difference it returns, so a gain at the
 * maximum or a loss at zero returns 0 without text, sound or event. The overload for CharacterData
 * works without a battle figure: it fires no event, plays no sound, and shows text only where a
 * position is given.
 */
#include "battle/SpUtil.h"

#include "battle/BattleEvents.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"

namespace sixfold {
namespace {

constexpr Vec2 kTextOffset{0, 50};

// What has really changed.
int Change(CharacterData* data, int amount) {
  if (!data || data->IsDead()) return 0;
  const int before = data->battleAttributes.sp;
  // SetSp may store less than it is asked for, so the result is measured: at 90 of 100 SP, an
  // amount of 30 returns 10.
  data->battleAttributes.SetSp(AddSaturated(before, amount));
  return data->battleAttributes.sp - before;
}

void NotifySpChange(const Character& character) {
  if (character.IsAlly()) EventManager::FireEvent(BattleEvents::AllySpChange, character.Uid());
}

}  // namespace

int SpUtil::GainSp(Character* target, int amount) {
  const int gained = target && amount > 0 ? Change(target->Data().get(), amount) : 0;
  if (gained <= 0) return 0;
  NotifySpChange(*target);
  ShowSpGainText(UIManager::GetFloatingAnchor(target), gained);
  AudioManager::PlayBuffSound();
  return gained;
}

int SpUtil::GainSp(CharacterData* target, int amount, std::optional<Vec2> worldPosition) {
  const int gained = amount > 0 ? Change(target, amount) : 0;
  if (gained <= 0) return 0;
  if (worldPosition) ShowSpGainText(*worldPosition, gained);
  return gained;
}

int SpUtil::LoseSp(Character* target, int amount) {
  // Change returns a loss as a negative number: with 20 SP left, a cost of 30 gives -20, and lost
  // becomes 20.
  const int lost = target && amount > 0 ? -Change(target->Data().get(), -amount) : 0;
  if (lost <= 0) return 0;
  NotifySpChange(*target);
  ShowSpLossText(UIManager::GetFloatingAnchor(target), lost);
  AudioManager::PlayDebuffSound();
  return lost;
}

void SpUtil::ShowSpGainText(Vec2 worldPosition, int gained) {
  if (!Skill::TestModeSynchronous) UIManager::ShowSpFloatingText(worldPosition, Format("SP +{0}", gained), kTextOffset);
}
void SpUtil::ShowSpLossText(Vec2 worldPosition, int lost) {
  if (!Skill::TestModeSynchronous) UIManager::ShowSpFloatingText(worldPosition, Format("SP -{0}", lost), kTextOffset);
}

}  // namespace sixfold
