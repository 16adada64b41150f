/*
 * Spawns effects on fighters or over a whole side and plays sound clips. SetParam turns the
 * parameter into an asset address, and the asset is loaded when the action runs. PlayEffect::Run
 * does this for both effect classes and leaves the result of the virtual SpawnEffects in
 * pendingDuration, the time the skill still has to wait. In synchronous test mode nothing is
 * played, and a missing asset only logs a warning.
 */
#include "battle/actions/EffectActions.h"

#include "battle/Ally.h"
#include "battle/BattleScene.h"
#include "battle/BattleTargetSelector.h"
#include "battle/EffectSpawner.h"
#include "battle/ParamFields.h"
#include "battle_ui/PnlBattle.h"
#include "data/configs/ParamFormat.h"
#include "engine/core/Log.h"
#include "engine/media/AudioClip.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"

namespace sixfold::action {

// --- Effects on fighters

std::string PlayEffect::NormalizeEffectPath(std::string_view pathOrName) { return EffectAddress(pathOrName); }

// The fields are path, anchor, x offset, y offset and lifetime. An unknown anchor is reported and
// then treated like "Target".
void PlayEffect::SetParam(std::string_view param) {
  const ParamFields fields(param);
  effectPath = NormalizeEffectPath(fields[0]);
  const std::string_view anchor = fields.Trimmed(1);
  onOwner = EqualsIgnoreCase(anchor, "Owner");
  if (!onOwner && !anchor.empty() && !EqualsIgnoreCase(anchor, "Target"))
    Log::Warning(Format("无法识别的特效挂点: {0}", anchor));
  offset = {fields.Float(2, 0), fields.Float(3, 0)};
  lifeTime = fields.Float(4, 0);
}

Routine PlayEffect::Run(Ref<Character> owner, CharacterList targets) {
  // Reset before the early returns, so that a run that spawns nothing doesn't report the duration
  // of the previous one.
  pendingDuration = 0;
  if (Skill::TestModeSynchronous) co_return;
  if (effectPath.empty()) {
    Log::Warning("PlayEffect缺少特效路径");
    co_return;
  }
  if (const auto* effect = Assets::Load<Template>(effectPath))
    pendingDuration = SpawnEffects(owner.Get(), targets, effect);
  else
    Log::Warning(Format("未找到特效预制件: {0}", effectPath));
}

float PlayEffect::SpawnOn(const Character& character, const Template* effect) const {
  return EffectSpawner::Spawn(effect, character.GetEffectRenderContext(), offset, lifeTime);
}

float PlayEffect::SpawnEffects(Character* owner, const CharacterList& targets, const Template* effect) {
  if (onOwner) return owner ? SpawnOn(*owner, effect) : 0;
  // The effects play side by side, so the longest one counts: 0.5 and 1.2 seconds make 1.2, not
  // 1.7.
  float longest = 0;
  for (const Ref<Character>& target : targets)
    if (BattleTargetSelector::IsAlive(target.Get())) longest = std::max(longest, SpawnOn(*target, effect));
  return longest;
}

// --- Effects over a side

void PlayRangeEffect::SetParam(std::string_view param) {
  const ParamFields fields(param);
  effectPath = NormalizeEffectPath(fields[0]);
  const std::string_view factor = fields.Trimmed(1);
  // Without a factor the default scale stays, silently. A factor that is unreadable or not above 0
  // keeps it too, but with a warning.
  if (factor.empty()) return;
  if (const float parsed = fields.Float(1, 0); parsed > 0)
    scale = parsed;
  else
    Log::Warning(Format("PlayRangeEffect 无法解析缩放倍率: {0}", factor));
}

float PlayRangeEffect::SpawnEffects(Character*, const CharacterList& targets, const Template* effect) {
  const auto isAlive = [](const Ref<Character>& target) { return BattleTargetSelector::IsAlive(target.Get()); };
  // The first living target decides which side the effect covers. If nobody is alive, nothing is
  // spawned and there is nothing to wait for.
  const auto first = std::ranges::find_if(targets, isAlive);
  if (first == targets.end()) return 0;
  EffectRenderContext context;
  if ((*first)->IsAlly()) {
    const PnlBattle* panel = UIManager::FetchPanel<PnlBattle>();
    const Vec2 place = panel ? panel->CellContainerPosition() : (*first)->GetNode().WorldPosition();
    context = EffectRenderUtil::CreateUIContext(place, Ally::kCardEffectOrder);
  } else {
    // An opponent lends its own render context, of which only the position is moved to the centre
    // of the scene. Without a scene the effect stays on that opponent.
    context = (*first)->GetEffectRenderContext();
    if (const BattleScene* scene = BattleScene::Current()) context.Position = scene->CenterPosition();
  }
  return EffectSpawner::Spawn(effect, context, {}, 0, scale);
}

// --- Sounds

std::string PlaySound::NormalizeSoundPath(std::string_view pathOrName) { return SoundAddress(pathOrName); }
void PlaySound::SetParam(std::string_view param) { soundPath = NormalizeSoundPath(param); }

// Leaves pendingDuration at 0, so the skill doesn't wait for the clip to end.
Routine PlaySound::Run(Ref<Character>, CharacterList) {
  if (Skill::TestModeSynchronous) co_return;
  if (soundPath.empty())
    Log::Warning("PlaySound缺少音效路径");
  else if (const auto* clip = Assets::Load<AudioClip>(soundPath))
    AudioManager::PlaySound(clip);
  else
    Log::Warning(Format("未找到音效资源: {0}", soundPath));
}

void RegisterEffectActions() {
  SkillActionRegistry::Register<PlayEffect>(SkillActionType::PlayEffect);
  SkillActionRegistry::Register<PlayRangeEffect>(SkillActionType::PlayRangeEffect);
  SkillActionRegistry::Register<PlaySound>(SkillActionType::PlaySound);
}

}  // namespace sixfold::action
