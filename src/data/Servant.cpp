/*
 * Creates owned characters from their configuration and guards access to their gem slots and
 * presets. Both factories fill in the identity first and then run the configuration step, which
 * looks the character up by its id. Reads with an index out of range give an empty result, and
 * such writes are dropped.
 */
#include "data/Servant.h"

#include <algorithm>

#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "engine/platform/Guid.h"
#include "roster/RankSystem.h"

namespace sixfold {
namespace {

// The preset getters return references, so their empty result needs a string that outlives the
// call.
const std::string& None() {
  static const std::string none;
  return none;
}
// Must come before the cast to size_t, which would turn -1 into a huge index.
bool IsSlot(int slot) { return slot >= 0 && slot < kSoulGemSlots; }
bool IsPreset(int index) { return index >= 0 && index < kGemPresets; }

}  // namespace

std::shared_ptr<Servant> Servant::Create(std::string characterId, int level) {
  return CreateWithUid(Guid::New(), std::move(characterId), level, 0);
}

std::shared_ptr<Servant> Servant::CreateWithUid(std::string uid, std::string characterId, int level, int exp) {
  auto servant = std::make_shared<Servant>();
  servant->uid = std::move(uid);
  servant->characterId = std::move(characterId);
  servant->level = level;
  servant->exp = exp;
  servant->InitFromConfig();
  return servant;
}

// Meant for a fresh servant: the sum is added to what initialAptSum already holds, so a second run
// would count it twice. An unknown id leaves the defaults.
void Servant::InitFromConfig() {
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(characterId);
  if (!config) return;
  race = config->race;
  if (const CharacterAttributesConfig* initial = config->Aptitude())
    for (const AttributeKey key : PrimaryKeys) SetAptitude(key, initial->Get(key));
  skillIds = config->SkillIds();
  // Reads the stored values back, after SetAptitude has raised negatives to 0: 30 and -5 add 30,
  // not 25.
  for (const AttributeKey key : PrimaryKeys) initialAptSum = AddSaturated(initialAptSum, GetAptitude(key));
}

int Servant::Rank() const { return RankSystem::GetRank(this); }

// Without a configuration the id stands in for the name.
std::string Servant::DisplayName() const {
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(characterId);
  const std::string& name = config ? config->characterName : characterId;
  return Rank() > 0 ? Format("{0}+{1}", name, Rank()) : name;
}

int Servant::GetEffectiveAptitude(AttributeKey key, bool suppress) const {
  return RankSystem::GetEffectiveAptitude(this, key, suppress);
}

void Servant::SetAptitude(AttributeKey key, int value) { aptitude.Set(key, std::max(0, value)); }
void Servant::SetRank(int value) { rank = std::max(0, value); }
void Servant::SetInitialAptSum(int value) {
  if (value > 0) initialAptSum = value;
}

std::optional<DevouredGem> Servant::GetDevoured(int slot) const {
  return IsSlot(slot) ? devouredSlots[size_t(slot)] : std::nullopt;
}
// The argument alone picks the place; gem.Slot is stored unchecked.
void Servant::SetDevoured(int slot, const DevouredGem& gem) {
  if (IsSlot(slot)) devouredSlots[size_t(slot)] = gem;
}
// Keeps slot order but skips empty slots: with only 1 and 4 filled, slot 4's gem is at index 1.
std::vector<DevouredGem> Servant::GetAllDevoured() const {
  std::vector<DevouredGem> gems;
  for (const auto& gem : devouredSlots)
    if (gem) gems.push_back(*gem);
  return gems;
}
int Servant::DevouredCount() const {
  return int(std::ranges::count_if(devouredSlots, [](const auto& gem) { return gem.has_value(); }));
}

const std::string& Servant::GetPresetName(int presetIndex) const {
  return IsPreset(presetIndex) ? gemPresetNames[size_t(presetIndex)] : None();
}
void Servant::SetPresetName(int presetIndex, std::string name) {
  if (IsPreset(presetIndex)) gemPresetNames[size_t(presetIndex)] = std::move(name);
}
const std::string& Servant::GetPresetSlotUid(int presetIndex, int slot) const {
  return IsPreset(presetIndex) && IsSlot(slot) ? gemPresetUids[size_t(presetIndex)][size_t(slot)] : None();
}
void Servant::SetPresetSlotUid(int presetIndex, int slot, std::string gemUid) {
  if (IsPreset(presetIndex) && IsSlot(slot)) gemPresetUids[size_t(presetIndex)][size_t(slot)] = std::move(gemUid);
}

}  // namespace sixfold
