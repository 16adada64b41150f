/*
 * Changes a fighter's attributes, element, skills and look by means of buffs. The full forms share
 * one path: the parameter names a character, PlayBuff looks up its config, lets the subclass
 * change attributes, and only then overrides skills and visuals through the owner's data; disposal
 * clears those overrides. The partial ones change just the element or single skills. The earring
 * listens for round starts, and once its seal breaks it adds a SkillOverride buff and replaces the
 * head image. A mark in the owner's data lets an earring applied later start out released.
 */
#include "battle/buffs/Transformations.h"

#include "battle/BattleEvents.h"
#include "battle/EffectSpawner.h"
#include "battle/ParamFields.h"
#include "battle/SpUtil.h"
#include "battle/buffs/BuffRegistry.h"
#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/ParamFormat.h"
#include "engine/core/Log.h"
#include "engine/media/AudioClip.h"
#include "engine/platform/Random.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"

namespace sixfold::buff {

// --- Into another character

void FormBuff::SetParam(std::string_view param) {
  const ParamFields fields(param, ':');
  formCharacterId = fields.Trimmed(0);
  percent = PositiveOr(fields[1], usualPercent);
}

void FormBuff::PlayBuff(Character* owner) {
  // A form is taken on once: playing the buff again must not stack the attribute changes.
  if (applied || formCharacterId.empty()) return;
  const CharacterConfig* form = ConfigManager::FindCharacterConfig(formCharacterId);
  if (!form || !ChangeAttributes(owner, *form)) return Log::Warning(Format(warning, formCharacterId));
  // Set only after the attributes were changed, so that OnDispose leaves the owner's overrides
  // alone when the form was rejected.
  applied = true;
  const std::vector<std::string> skillIds = form->SkillIds();
  for (const std::string& id : skillIds) owner->GetSkillController().EnsureSkill(owner, id);
  owner->Data()->OverrideSkills(skillIds);
  owner->Data()->OverrideVisual(form->spritePath, form->headPath);
  owner->RefreshSprite();
}

void FormBuff::OnDispose() {
  if (!applied) return;
  Owner()->Data()->ClearSkillOverride();
  Owner()->Data()->ClearVisualOverride();
  Owner()->RefreshSprite();
}

bool DemonTransform::ChangeAttributes(Character* owner, const CharacterConfig&) {
  held.AddPercentToPrimary(owner, Percent());
  return true;
}

bool SerpentTransform::ChangeAttributes(Character* owner, const CharacterConfig&) {
  held.AddPercentToPrimary(owner, Percent());
  // Both attacks are read after the percentage is in and before either flat change. With 120
  // physical and 80 magic the changes are -40 and +40; reading again between the two calls would
  // spoil the second difference.
  const int physical = owner->BattleAttributes().PhysicalAttack(), magic = owner->BattleAttributes().MagicAttack();
  held.AddFlat(owner, AttributeKey::PhysicalAttack, float(magic - physical));
  held.AddFlat(owner, AttributeKey::MagicAttack, float(physical - magic));
  return true;
}

bool BearTransform::ChangeAttributes(Character* owner, const CharacterConfig& form) {
  constexpr float kGrowthPerRank = 0.2f;
  const CharacterAttributesConfig* aptitude = form.Aptitude();
  if (!aptitude) return false;
  // Rank 3 gives 3 * 0.2 + 1 = 1.6, so an aptitude of 50 becomes a base value of 80.
  const float growth = float(owner->Data()->Rank()) * kGrowthPerRank + 1;
  CharacterAttributes& battle = owner->BattleAttributes();
  hp.During(battle, [&] {
    for (const AttributeKey key : kPrimaryKeys) {
      // The old base value must be stored before the next line overwrites it, as OnDispose writes
      // it back.
      baseSnapshot.emplace_back(key, battle.GetBaseValue(key));
      battle.SetAttributeValue(key, RoundToInt(growth * float(aptitude->Get(key))));
    }
  });
  ChangeElement(form.element);
  pendingSpRefill = true;
  Listen(BattleEvents::TurnEnd, &BearTransform::OnTurnEnd);
  return true;
}

void BearTransform::OnTurnEnd(const EventParam& uid) {
  // The order of the tests matters: another fighter's turn end returns before the exchange, so the
  // refill stays pending until the owner's own turn ends. The exchange then clears it, which makes
  // the refill happen once.
  if (!IsOwnersTurn(uid) || !std::exchange(pendingSpRefill, false)) return;
  SpUtil::GainSp(Owner(), Owner()->BattleAttributes().MaxSp() - Owner()->BattleAttributes().sp);
}

void BearTransform::OnDispose() {
  CharacterAttributes& battle = Owner()->BattleAttributes();
  hp.During(battle, [&] {
    // If the form was rejected for lack of an aptitude, the snapshot is empty and nothing is
    // written back.
    for (const auto& [key, value] : baseSnapshot) battle.SetAttributeValue(key, value);
  });
  FormBuff::OnDispose();
}

// --- In part

void ElementTransform::SetParam(std::string_view param) {
  const auto named = EnumFromName<ElementType>(Trim(param), EnumMatch::IgnoreCase);
  if (!named) Log::Warning(Format("无法解析元素转换参数: {0}", param));
  // An unknown element name is logged and falls back to Wood.
  targetElement = named.value_or(ElementType::Wood);
}

void SkillOverride::PlayBuff(Character* owner) {
  std::vector<std::string> skillIds = owner->Data()->SkillIds();
  bool anyReplaced = false;
  const ParamFields pairs(ParamStr(), '|');
  // Each id is compared in its original form with all pairs, and the last match wins. "A:B|A:C"
  // turns A into C, while "A:B|B:C" turns A into B and goes no further. Pairs without exactly two
  // fields are passed over.
  for (std::string& id : skillIds) {
    std::string_view replacement;
    for (int i = 0; i < pairs.Count(); ++i)
      if (const ParamFields pair(pairs[i], ':'); pair.Count() == 2 && pair.Trimmed(0) == id)
        replacement = pair.Trimmed(1);
    if (replacement.empty()) continue;
    id = replacement;
    owner->GetSkillController().EnsureSkill(owner, id);
    anyReplaced = true;
  }
  if (anyReplaced) owner->Data()->OverrideSkills(std::move(skillIds));
}

// --- The earring

// Once broken, the seal stays so for the battle, whatever has taken the buff off meanwhile.
void EarringRelease::PlayBuff(Character* owner) {
  Listen(BattleEvents::RoundStart, &EarringRelease::OnRoundStart);
  // A seal broken earlier in the battle is released again without the SP gain or the presentation,
  // which belong to BreakSeal.
  if (!released && owner->Data()->EarringReleased()) Unleash(owner);
}

void EarringRelease::OnRoundStart(const EventParam& round) {
  constexpr float kInitialChance = 0.5f, kChancePerRound = 0.1f;
  Character* owner = LivingOwner();
  const int* number = std::any_cast<int>(&round);
  if (released || !owner || !number) return;
  // The chance is 0.5 in round 1, 0.7 in round 3 and reaches 1 in round 6.
  if (Random::Value() < kInitialChance + kChancePerRound * float(std::max(0, *number - 1))) BreakSeal(owner);
}

void EarringRelease::BreakSeal(Character* owner) {
  constexpr int kSpGain = 50;
  owner->Data()->MarkEarringReleased();
  SpUtil::GainSp(owner, kSpGain);
  Unleash(owner);
  if (!Skill::TestModeSynchronous) owner->Run(Present());
}

void EarringRelease::Unleash(Character* owner) {
  constexpr char kSkillOverride[] = "SeravineWindWhisper:SeravineWindWingWord";
  constexpr char kReleaseHeadPath[] = "Assets/Sprites/Head/Human_Monster/Head_SeravineEX.png";
  released = true;
  owner->GetBuffController().AddBuff(BuffId::SkillOverride, owner, owner, kPermanent, kSkillOverride);
  // Passing the current sprite override back in keeps it, so only the head changes.
  owner->Data()->OverrideVisual(owner->Data()->overrideSpritePath, kReleaseHeadPath);
  owner->RefreshSprite();
}

Routine EarringRelease::Present() {
  constexpr char kReleaseSpritePath[] = "Assets/Sprites/Character/SP/SP_Seravine.png";
  struct Playing {
    Shared<EarringRelease> earring;  // it may be taken off meanwhile
    ~Playing() { earring->presentationPlaying = false; }
  };
  presentationPlaying = true;
  // The guard clears the flag however the coroutine ends, since turns wait on it. Its destructor
  // body runs before its reference is released, so the earring still exists at that point.
  const Playing playing{Shared<EarringRelease>(this)};
  EffectSpawner::Spawn(Assets::Load<Template>(EffectAddress("GoddessUnlock")), Owner()->GetEffectRenderContext());
  AudioManager::PlaySound(Assets::Load<AudioClip>(SoundAddress("Sound_GoddessUnlock")));
  co_await UIManager::PlaySpCutin(Owner(), "耳环解封", kReleaseSpritePath);
}

void EarringRelease::OnDispose() {
  // An unbroken seal has set no visual override, so there is none of its own to clear.
  if (!released) return;
  Owner()->Data()->ClearVisualOverride();
  Owner()->RefreshSprite();
}

void RegisterTransformations() {
  BuffRegistry::Register<DemonTransform>(BuffId::DemonTransform);
  BuffRegistry::Register<SerpentTransform>(BuffId::SerpentTransform);
  BuffRegistry::Register<BearTransform>(BuffId::BearTransform);
  BuffRegistry::Register<ElementTransform>(BuffId::ElementTransform);
  BuffRegistry::Register<SkillOverride>(BuffId::SkillOverride);
  BuffRegistry::Register<EarringRelease>(BuffId::EarringRelease);
}

}  // namespace sixfold::buff
