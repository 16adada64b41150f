/*
 * Builds a skill's actions from its record and plays them as one turn of the owner. Play starts a
 * routine on the owner that runs the opening, the actions in order, the SP settlement, the trinket
 * notice and the end of the turn. A wait may outlast the battle, so the routine asks its
 * FightWatch before it goes on to the next stage. Errors are contained per action: an invalid one
 * is left out when the skill is made, and one that throws in play is logged.
 */
#include "battle/Skill.h"

#include "battle/BattleEvents.h"
#include "battle/FightWatch.h"
#include "battle/actions/SkillAction.h"
#include "collection/TrinketBattleSystem.h"
#include "data/ConfigManager.h"
#include "engine/core/Log.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"

namespace sixfold {

// --- Making

Skill::Skill(const SkillConfig& record) : config(&record) {}
// Defined here, where SkillAction is a complete type; the header only declares it.
Skill::~Skill() = default;

Shared<Skill> Skill::Create(Character* owner, const std::string& skillId) {
  const SkillConfig* config = ConfigManager::GetSkillConfig(skillId);
  if (!config) return {};
  const auto skill = Shared<Skill>::Make(*config);
  skill->owner = owner;
  for (const SkillActionConfig& step : config->skillActions) {
    // The try block encloses a single action, so one with bad parameters does not cost the skill
    // its others.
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

// --- Playing

// Keeps the skill the owner's current one until this play of it ends, unless the owner's next turn has begun by then.
struct Skill::Playing {
  // Each play takes the next number. If play 2 has begun by the time play 1 is destroyed, the
  // numbers differ and play 1 leaves the current skill alone.
  explicit Playing(Skill& played) : skill(&played), play(++played.plays) { played.owner->SetCurrentSkill(&played); }
  ~Playing() {
    Character* owner = skill->owner.Get();
    if (owner && owner->CurrentSkill() == skill.Get() && skill->plays == play) owner->SetCurrentSkill(nullptr);
  }
  // Shares ownership, so the skill outlives the waits of its turn even if the controller drops it
  // meanwhile.
  Shared<Skill> skill;
  int play;
};

void Skill::Play(const CharacterList& targets) {
  if (!owner->GetNode().ActiveInTree()) return owner->EndTurn();  // nothing would run on it
  owner->Run(PlayTurn(targets));
}

// The targets are taken by value, because the caller's list may be gone when the routine resumes.
Routine Skill::PlayTurn(CharacterList targets) {
  // Must be made before the first wait, as it remembers the fight that is current at its creation.
  const FightWatch fight;
  {
    const Playing playing(*this);
    co_await Safely(PlayOpening());
    if (fight.IsOver()) co_return;
    co_await PlayActions(std::move(targets));
    if (fight.IsOver()) co_return;

    ResolveSp();
    TrinketBattleSystem::OnSkillEnd(owner.Get());
    // Playing still exists here. If EndTurn leads straight to another play of this skill, the play
    // number keeps the destructor from clearing that one.
    owner->EndTurn();
  }
  // Runs after the block, when this play has let go of the current skill.
  owner->ConsumePendingSummonDespawn();
}

Routine Skill::PlayActions(CharacterList targets) {
  const FightWatch fight;
  double effectsEnd = 0;
  for (const Shared<SkillAction>& action : skillActions) {
    // Catches a fight that ended during the previous action or its delay.
    if (fight.IsOver()) co_return;
    co_await Safely(action->Run(owner, targets));
    // Keeps the latest end of all effects, not their sum. If an action has 2 s pending and a delay
    // of 0.5 s, and the next one has 1 s pending and no delay, the ends are 2 and 1.5, so about
    // 1.5 s remain to wait after the loop.
    if (action->PendingDuration() > 0) effectsEnd = std::max(effectsEnd, Time::Now() + action->PendingDuration());
    if (action->Delay() > 0) co_await Seconds(action->Delay());
  }
  if (effectsEnd > Time::Now()) co_await Seconds(float(effectsEnd - Time::Now()));
}

// A step that fails is logged, and the skill goes on: the turn has to end.
Routine Skill::Safely(Routine step) {
  try {
    co_await std::move(step);
  } catch (...) {
    LogGuarded(owner.Get(), "Skill", std::current_exception());
  }
}

// SP skills and those with a picture of their own cut in. Of all others an enemy's name is shown.
Routine Skill::PlayOpening() {
  if (TestModeSynchronous) co_return;
  if (IsSpSkill() || !config->spSpritePath.empty()) {
    // The sound is played only for a cut-in without a video.
    if (IsSpSkill() && config->spVideoPath.empty()) AudioManager::PlaySpSkillSound();
    co_await UIManager::PlaySpCutin(owner, config->skillName, config->spSpritePath, config->spVideoPath);
  } else if (!owner->IsAlly()) {
    BuffController::ShowTipText(owner.Get(), Format("「{0}」", config->skillName));
  }
}

void Skill::ResolveSp() {
  // A skill that neither spends nor gains SP fires no event.
  if (!IsSpSkill() && config->spGain == 0) return;
  CharacterAttributes& battle = owner->BattleAttributes();
  // An SP skill empties the bar, whatever its spGain says.
  battle.SetSp(IsSpSkill() ? 0 : AddSaturated(battle.sp, config->spGain));
  if (owner->IsAlly()) EventManager::FireEvent(BattleEvents::AllySpChange, owner->Uid());
}

// --- Sound

bool Skill::IsHeavySkill(std::string_view skillId) {
  static constexpr std::string_view kHeavySkillIds[] = {
      "GiantWoodSmash", "Slam",    "SlamFire", "SlamWood",        "ForestCharge", "FrogKingSlap",
      "GiantWoodSweep", "BearHug", "Pounce",   "LizardTailSweep", "NightHornRam"};
  static constexpr std::string_view kHeavyExcludedSkillIds[] = {"MushroomSlimeSpray",  "MirageDissolve",
                                                                "SerpentMirage",       "BugGirlPincerStrike",
                                                                "BugGirlDeadlyPincer", "CrossArtHorizontal"};
  using enum SkillActionType;
  static constexpr SkillActionType kDamageActionTypes[] = {
      CauseDamage,           CauseDamageByChance,     CauseDamageLifesteal,     SpiderDetonate,
      CauseDamageByHpTimes,  CauseDamageChainOnKill,  CauseDamageScaledByLevel, CauseDamageIfMaxHpHigher,
      CauseDamageCritIfBuff, CauseDamageOrHeal,       CauseDamageBySacrifice,   CauseDamageBonusIfBuff,
      CauseDamageNoCrit,     CauseDamageRandomElement};

  const auto isIn = [](const auto& list, auto what) { return std::ranges::find(list, what) != std::end(list); };
  // The exclusions come first, so they override both the list of heavy skills and the rule below.
  if (isIn(kHeavyExcludedSkillIds, skillId)) return false;
  if (isIn(kHeavySkillIds, skillId)) return true;
  const SkillConfig* config = ConfigManager::FindSkillConfig(skillId);
  return config && std::ranges::any_of(config->skillActions, [&](const SkillActionConfig& action) {
           // Damage that is based on maximum HP or defense counts as heavy, for instance a
           // parameter with "80%Defense".
           return isIn(kDamageActionTypes, action.type) && (action.param.find("MaxHp") != std::string::npos ||
                                                            action.param.find("Defense") != std::string::npos);
         });
}

}  // namespace sixfold
