#include "battle/Skill.h"

#include "battle/BattleScene.h"
#include "battle/actions/SkillAction.h"
#include "collection/TrinketBattleSystem.h"
#include "data/ConfigManager.h"
#include "engine/core/Log.h"

namespace sixfold {

Skill::Skill(const SkillConfig& record) : config(&record) {}
Skill::~Skill() = default;

Shared<Skill> Skill::Create(Character* owner, const std::string& skillId) {
  const SkillConfig* config = ConfigManager::GetSkillConfig(skillId);
  if (!config) return {};
  const auto skill = Shared<Skill>::Make(*config);
  skill->owner = owner;
  for (const SkillActionConfig& step : config->skillActions) {
    try {
      const auto action = SkillAction::Create(step.type, step.param, step.delay, config->element);
      action->SetSkillId(skillId);
      skill->skillActions.push_back(action);
    } catch (const std::exception& error) {
      Log::Warning(Format("技能 {0} 的动作 {1} 无效，已跳过：{2}", skillId, ToName(step.type), error.what()));
    }
  }
  return skill;
}

void Skill::Play(const CharacterList& targets) {
  owner->SetCurrentSkill(this);
  owner->Run(PlayActions(targets));
}

Routine Skill::PlayActions(CharacterList targets) {
  co_await PlayOpening();
  double effectsEnd = 0;
  for (const Shared<SkillAction>& action : skillActions) {
    co_await action->Run(owner, targets);
    if (action->PendingDuration() > 0) effectsEnd = std::max(effectsEnd, Time::Now() + action->PendingDuration());
    if (action->Delay() > 0) co_await Seconds(action->Delay());
  }
  if (effectsEnd > Time::Now()) co_await Seconds(float(effectsEnd - Time::Now()));
  ResolveSp();
  TrinketBattleSystem::OnSkillEnd(owner.Get());
  owner->EndTurn();
  owner->SetCurrentSkill(nullptr);
  owner->ConsumePendingSummonDespawn();
}

Routine Skill::PlayOpening() { co_return; }

void Skill::ResolveSp() {
  CharacterAttributes& battle = owner->BattleAttributes();
  battle.SetSp(IsSpSkill() ? 0 : battle.sp + config->spGain);
}

bool Skill::IsHeavySkill(std::string_view) { return false; }

void Skill::RunToCompletion(Component& owner, Routine routine) {
  const SynchronousScope scope;
  owner.Run(std::move(routine));
}

}  // namespace sixfold
