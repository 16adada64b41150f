// Absorbing enemies, and the vault of the skills that any slime may load.
#include <algorithm>

#include "battle/CatchRate.h"
#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/SkillConfig.h"
#include "slime/SlimeAdventureSystem.h"
#include "slime/SlimeRunRules.h"

namespace sixfold {
namespace {

CommittedRng GetAbsorbRng() { return DataManager::GetPlayerData().GetRng("SlimeAdventure:Absorb"); }

// Takes the lowest empty slot. When all slots are full it changes nothing and returns false; the
// skill then stays in the vault only.
bool LoadIntoFreeSlot(SlimeState& state, const std::string& skillId) {
  for (int slot = 0; slot < SlimeState::MaxSkillSlots; ++slot) {
    if (!state.GetSkillSlot(slot).empty()) continue;
    state.SetSkillSlot(slot, skillId);
    return true;
  }
  return false;
}

}  // namespace

// Without an absorber the rate is worked out as for level 1, and CatchRate::Percent gets the null
// pointer as well.
int SlimeAdventureSystem::CalcAbsorbRate(const CharacterData& target, const CharacterData* absorber) {
  return CatchRate::Percent(absorber ? absorber->Level() : 1, target, absorber);
}

// An unknown character gives an empty list. Skills without a config, SP skills and assists are
// dropped. Absorbing, the free skill event and the default vault all take their skills from here,
// so a change of the filter reaches all three.
SlimeAdventureSystem::Ids SlimeAdventureSystem::LearnableSkillsOf(std::string_view characterId) {
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(characterId);
  Ids skills = config ? config->SkillIds() : Ids();
  std::erase_if(skills, [](const std::string& id) {
    const SkillConfig* skill = ConfigManager::FindSkillConfig(id);
    return !skill || skill->isSpSkill || skill->isAssist;
  });
  return skills;
}

// Picks evenly among the target's learnable skills that the vault lacks. The skill goes to the
// vault in any case; it is also loaded only if there is a run, the absorbing slime is in its team
// and that slime has a free slot.
SkillLearnResult SlimeAdventureSystem::TryLearnSkillFromAbsorb(std::string_view targetCharacterId,
                                                               std::string_view absorbingSlimeId, SlimeRunState* run) {
  Ids candidates = LearnableSkillsOf(targetCharacterId);
  std::erase_if(candidates, [](const std::string& id) { return Data().IsSkillUnlocked(id); });
  // Must come before the draw: an empty list has no index to pick.
  if (candidates.empty()) return {};
  const std::string& skillId = candidates[size_t(GetAbsorbRng().Range(0, int(candidates.size())))];
  Data().UnlockSkill(skillId);
  SlimeState* state = run ? run->TeamStates.Find(absorbingSlimeId) : nullptr;
  return {.NewSkillLearned = true, .AutoEquipped = state && LoadIntoFreeSlot(*state, skillId), .SkillId = skillId};
}

SkillLearnResult ApplyFreeSkillLearn(SlimeRunState& run, CommittedRng rng) {
  SlimeAdventureData& slimes = DataManager::GetSlimeAdventureData();
  // A set, because several enemies can share a skill. Each missing skill counts once and has the
  // same chance, however many enemies carry it.
  OrderedSet<std::string> candidates;
  for (const std::string& enemyId : BuildEnemyPool())
    for (const std::string& id : SlimeAdventureSystem::LearnableSkillsOf(enemyId))
      if (!slimes.IsSkillUnlocked(id)) candidates.Add(id);
  if (candidates.Empty()) return {};
  const std::string& skillId = candidates.At(size_t(rng.Range(0, int(candidates.Size()))));
  slimes.UnlockSkill(skillId);
  // The test itself loads the skill, and any_of stops at the first success, so one member at most
  // receives it. If the first member's slots are full and the second has a free one, the second
  // gets it and the third is left alone.
  const bool loaded =
      std::ranges::any_of(run.TeamStates, [&](auto& member) { return LoadIntoFreeSlot(member.second, skillId); });
  return {.NewSkillLearned = true, .AutoEquipped = loaded, .SkillId = skillId};
}

// Joins two parts with a dot: how the skill was learned, and where it is now. An absorbed
// character's id takes precedence over the note. An empty skill id gives no entry.
std::optional<LootEntry> SlimeAdventureSystem::BuildSkillLootEntry(std::string_view skillId,
                                                                   std::string_view learnedByFreeNote,
                                                                   std::string_view absorbedFromId,
                                                                   const SlimeRunState* run) {
  if (skillId.empty()) return {};
  const std::string source =
      absorbedFromId.empty() ? std::string(learnedByFreeNote) : Format("吸收「{0}」学会", NameOf(absorbedFromId));
  std::string place = "已存入技能祭坛";
  // FindSkillSlot returns the slot but not its member, so the owner is searched for again. A slot
  // of 0 or more proves that the run exists and that the search succeeds. It finds the same
  // member, because those before it don't have the skill in any slot. Slots count from 0 but are
  // shown from 1.
  if (const int slot = FindSkillSlot(run, skillId); slot >= 0) {
    const auto owner = std::ranges::find_if(
        run->TeamStates, [&](const auto& member) { return member.second.GetSkillSlot(slot) == skillId; });
    place = Format("{0}已载入 技能槽{1}", NameOf(owner->first), slot + 1);
  }
  return LootEntry::Skill(std::string(skillId), source + " · " + place);
}

// Searches member by member, each from slot 0. An empty id would match the first free slot, so
// callers must rule it out, as BuildSkillLootEntry does.
int FindSkillSlot(const SlimeRunState* run, std::string_view skillId) {
  if (!run) return -1;
  for (const auto& [id, state] : run->TeamStates)
    for (int slot = 0; slot < SlimeState::MaxSkillSlots; ++slot)
      if (state.GetSkillSlot(slot) == skillId) return slot;
  return -1;
}

// Can be called repeatedly: the save is marked only when the number of unlocked skills has grown,
// that is, when a slime's own skill was still missing.
void SlimeAdventureSystem::EnsureDefaultVaultSkills() {
  const size_t known = Data().UnlockedSkillIds().Size();
  for (const std::string& slimeId : AllSlimeIds())
    for (const std::string& skillId : LearnableSkillsOf(slimeId)) Data().UnlockSkill(skillId);
  if (Data().UnlockedSkillIds().Size() > known) SaveManager::MarkDirty();
}

}  // namespace sixfold
