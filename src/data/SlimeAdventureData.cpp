/*
 * Holds the slime adventure's lasting state, with at most one run layered on top of it.
 * StartNewRun builds fresh slimes from the formation and the committed skill slots, and EndRun
 * writes either their whole state or just their skills back before dropping the run. The capped
 * gains and the showdown results each have their own day stamp, which every grant or showdown call
 * checks before it touches the values. ToSnapshot and LoadSnapshot translate to and from the save
 * structs; several lists there are matched by position, so the order of the enums and keys is part
 * of the save format.
 */
#include "data/SlimeAdventureData.h"

#include "data/ConfigManager.h"
#include "data/MapPlaceSave.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/SkillConfig.h"

namespace sixfold {
namespace {

constexpr bool IsSkillSlot(int index) { return index >= 0 && index < SlimeState::MaxSkillSlots; }

// Adds as much of the amount to the day's counter as its cap allows, and returns that.
int Grant(int& counter, int amount, int dailyCap) {
  // The room left never goes below 0, even if the cap has dropped under what was already gained.
  // With a cap of 100 and a counter at 80, an amount of 50 grants 20; with the counter at 120 it
  // grants 0.
  const int granted = std::min(amount, std::max(0, AddSaturated(dailyCap, -counter)));
  counter = AddSaturated(counter, granted);
  return granted;
}

std::optional<GridPos> PositionIf(bool there, int x, int y) {
  return there ? std::optional(GridPos{x, y}) : std::nullopt;
}

}  // namespace

// --- SlimeState

SlimeState SlimeState::CreateInitial(std::string_view characterId) {
  SlimeState state;
  state.CharacterId = characterId;
  const CharacterConfig* character = ConfigManager::FindCharacterConfig(characterId);
  // An unknown character still gets a usable state with its id, just without skills.
  if (!character) return state;
  for (const std::string& skillId : character->SkillIds()) {
    const SkillConfig* skill = ConfigManager::FindSkillConfig(skillId);
    // Skipped skills use up no slot, so the ones that qualify close ranks: ordinary, SP, ordinary
    // fills slots 0 and 1.
    if (skill && !skill->isSpSkill && !skill->isAssist) state.SkillIds.push_back(skillId);
    if (state.SkillIds.size() == MaxSkillSlots) break;
  }
  return state;
}

void SlimeState::AddAptitudeBonus(AttributeKey key, int amount) {
  aptitudeBonus.Set(key, AddSaturated(GetAptitudeBonus(key), amount));
}

std::string SlimeState::GetSkillSlot(int index) const {
  // A slot beyond the end of the list reads the same as an empty one, so the list may be shorter
  // than MaxSkillSlots.
  return index >= 0 && size_t(index) < SkillIds.size() ? SkillIds[size_t(index)] : "";
}
void SlimeState::SetSkillSlot(int index, std::string skillId) {
  if (!IsSkillSlot(index)) return;
  // The list grows only as far as needed. Setting slot 2 on an empty list makes three entries,
  // with slots 0 and 1 left as "".
  if (SkillIds.size() <= size_t(index)) SkillIds.resize(size_t(index) + 1);
  SkillIds[size_t(index)] = std::move(skillId);
}
void SlimeState::ClearSkillSlot(int index) {
  // The entry is emptied, not erased, because erasing would move the later skills down a slot.
  if (index >= 0 && size_t(index) < SkillIds.size()) SkillIds[size_t(index)].clear();
}

SlimeStateSave SlimeState::ToSave() const {
  SlimeStateSave save{CharacterId, Level, Exp, {}, SkillIds, Hp, Sp};
  // Bonuses are written by position in AptitudeKeys, zeros included, and FromSave pairs them up
  // the same way. Reordering the keys would give old saves' bonuses to the wrong attributes.
  for (const AttributeKey key : AptitudeKeys) save.aptitudeBonusByKey.push_back(GetAptitudeBonus(key));
  return save;
}

SlimeState SlimeState::FromSave(const SlimeStateSave& save) {
  // Level and experience are raised to their minimum, but Hp passes unchanged because -1 is a
  // valid value there.
  SlimeState state{save.characterId, std::max(1, save.level), std::max(0, save.exp), {}, save.skillIds, save.hp,
                   save.sp};
  // The shorter of the two lists sets the limit: keys the save doesn't cover keep no bonus, and
  // surplus numbers are ignored.
  for (size_t i = 0; i < std::min(std::size(AptitudeKeys), save.aptitudeBonusByKey.size()); ++i)
    if (const int bonus = save.aptitudeBonusByKey[i]) state.aptitudeBonus.Set(AptitudeKeys[i], bonus);
  return state;
}

// --- SlimeRunState

std::vector<std::string> SlimeRunState::AllMemberIds() const {
  std::vector<std::string> all = FrontIds;
  all.insert(all.end(), BackIds.begin(), BackIds.end());
  return all;
}

SlimeRunSave SlimeRunState::ToSave() const {
  SlimeRunSave save;
  save.frontIds = FrontIds;
  save.backIds = BackIds;
  // Only members of the two rows are saved, front first; a member without a state is left out.
  for (const std::string& id : AllMemberIds())
    if (const SlimeState* state = TeamStates.Find(id)) save.teamStates.push_back(state->ToSave());
  StoreMapPlace(save, Map, PlayerPos, PendingStep, PendingStepFrom);
  save.springPoisoned = SpringPoisoned;
  save.lost = Lost;
  save.won = Won;
  return save;
}

SlimeRunState SlimeRunState::FromSave(const SlimeRunSave& save) {
  SlimeRunState run;
  run.FrontIds = save.frontIds;
  run.BackIds = save.backIds;
  for (const SlimeStateSave& state : save.teamStates)
    if (!state.characterId.empty()) run.TeamStates.Set(state.characterId, SlimeState::FromSave(state));
  // A map that isn't whole is dropped while the rest of the run still loads, so Map can be empty
  // in a loaded run.
  if (save.hasMap && save.map.IsWhole()) run.Map = save.map.Clone();
  run.PlayerPos = {save.playerX, save.playerY};
  run.PendingStep = PositionIf(save.hasPending, save.pendingX, save.pendingY);
  run.PendingStepFrom = PositionIf(save.hasPendingFrom, save.pendingFromX, save.pendingFromY);
  run.SpringPoisoned = save.springPoisoned;
  run.Lost = save.lost;
  run.Won = save.won;
  return run;
}

// --- SlimeAdventureData

SlimeState& SlimeAdventureData::GetCommittedSlime(std::string_view characterId) {
  if (SlimeState* known = committedSlimes.Find(characterId)) return *known;
  // The entry is created first and then filled in place, so the caller gets a reference to the
  // stored slime and its changes persist.
  SlimeState& made = committedSlimes[std::string(characterId)];
  return made = SlimeState::CreateInitial(characterId);
}

void SlimeAdventureData::UnlockSkill(std::string_view skillId) {
  if (!skillId.empty()) unlockedSkillIds.Add(std::string(skillId));
}

void SlimeAdventureData::SetFormation(std::vector<std::string> front, std::vector<std::string> back) {
  formationFront = std::move(front);
  formationBack = std::move(back);
}

SlimeRunState& SlimeAdventureData::StartNewRun(ExploreMapData map, GridPos playerPos) {
  SlimeRunState run;
  run.FrontIds = formationFront;
  run.BackIds = formationBack;
  run.Map = std::move(map);
  run.PlayerPos = playerPos;
  // Everyone starts at level 1 with only the skill slots of its committed state.
  for (const std::string& id : run.AllMemberIds()) {
    SlimeState state = SlimeState::CreateInitial(id);
    const SlimeState& committed = GetCommittedSlime(id);
    // The character's default skills are dropped, so a slot the player left empty stays empty in
    // the run.
    state.SkillIds.clear();
    // Reading through GetSkillSlot always yields MaxSkillSlots entries: a committed list of one
    // skill becomes that skill and two empty slots.
    for (int slot = 0; slot < SlimeState::MaxSkillSlots; ++slot) state.SkillIds.push_back(committed.GetSkillSlot(slot));
    run.TeamStates.Set(id, std::move(state));
  }
  // A run still under way is replaced without anything being written back; call EndRun first if
  // its results matter.
  return currentRun.emplace(std::move(run));
}

void SlimeAdventureData::EndRun(bool commit) {
  if (!currentRun) return;
  for (const auto& [id, state] : currentRun->TeamStates) {
    SlimeState& committed = GetCommittedSlime(id);
    if (commit) {
      // The copy takes level, experience, aptitude bonuses and skills together. Hp and Sp then
      // return to their starting values, so damage from the run doesn't stay with the slime.
      committed = state;
      committed.Hp = -1;
      committed.Sp = 0;
    } else {
      // Skill changes survive even when the growth is thrown away.
      committed.SkillIds = state.SkillIds;
    }
  }
  // This must come after the loop, which reads the states inside the run.
  currentRun.reset();
}

void SlimeAdventureData::SetPendingTrial(AttributeKey type, int difficulty) {
  pendingTrialType = type;
  pendingTrialDifficulty = difficulty;
}

void SlimeAdventureData::ClearPendingTrial() {
  pendingTrialType.reset();
  pendingTrialDifficulty = 0;
}

void SlimeAdventureData::AddShopPurchaseCount(SlimeShopLimitedItem item, int amount) {
  shopPurchaseCounts.Set(item, AddSaturated(GetShopPurchaseCount(item), amount));
}

// --- Daily

void SlimeAdventureData::EnsureDailyCapFresh(int today) {
  // The exchange stores the new day and compares the old one in a single step. Any different day
  // resets the counters, an earlier one too; repeated calls on the same day leave them alone.
  if (std::exchange(dailyCapDayStamp, today) != today)
    dailyGoldGained = dailyCrystalGained = dailyChaosCrystalGained = 0;
}

int SlimeAdventureData::TryGrantCappedGold(int amount, int today, int dailyCap) {
  EnsureDailyCapFresh(today);
  if (dailyCap > 0) return Grant(dailyGoldGained, amount, dailyCap);
  // Without a cap the whole amount is granted but still counted, so a positive cap later the same
  // day takes it into account.
  dailyGoldGained = AddSaturated(dailyGoldGained, amount);
  return amount;
}
int SlimeAdventureData::TryGrantCappedCrystal(int amount, int today, int dailyCap) {
  EnsureDailyCapFresh(today);
  // Unlike gold, a cap of 0 grants nothing here, since Grant finds no room.
  return Grant(dailyCrystalGained, amount, dailyCap);
}
int SlimeAdventureData::TryGrantCappedChaosCrystal(int amount, int today, int dailyCap) {
  EnsureDailyCapFresh(today);
  return Grant(dailyChaosCrystalGained, amount, dailyCap);
}

void SlimeAdventureData::EnsureShowdownDailyFresh(int today) {
  // This stamp is separate from dailyCapDayStamp. With a shared one, whichever group was refreshed
  // first would hide the new day from the other.
  if (std::exchange(dailyShowdownDayStamp, today) == today) return;
  dailyShowdownBestDamage = 0;
  dailyShowdownRewardClaimed = false;
}
// Not const, because even a read can be the first call of a new day and clear yesterday's result.
int SlimeAdventureData::GetDailyShowdownBestDamage(int today) {
  EnsureShowdownDailyFresh(today);
  return dailyShowdownBestDamage;
}
bool SlimeAdventureData::IsDailyShowdownRewardClaimed(int today) {
  EnsureShowdownDailyFresh(today);
  return dailyShowdownRewardClaimed;
}
void SlimeAdventureData::SubmitShowdownDamage(int today, int damage) {
  EnsureShowdownDailyFresh(today);
  dailyShowdownBestDamage = std::max(dailyShowdownBestDamage, damage);
}
void SlimeAdventureData::MarkShowdownRewardClaimed(int today) {
  EnsureShowdownDailyFresh(today);
  dailyShowdownRewardClaimed = true;
}

// --- Save

SlimeAdventureSave SlimeAdventureData::ToSnapshot() const {
  SlimeAdventureSave save;
  save.hasSeenIntroVideo = hasSeenIntroVideo;
  save.hasDoneFirstEntry = hasDoneFirstEntry;
  save.hasSeenModuleIntro = hasSeenModuleIntro;
  save.hasSeenDemonHostVideo = hasSeenDemonHostVideo;
  for (const auto& [id, state] : committedSlimes) save.committedSlimes.push_back(state.ToSave());
  save.formationFront = formationFront;
  save.formationBack = formationBack;
  // The flag tells LoadSnapshot whether currentRun holds a real run or just default values.
  save.hasRun = currentRun.has_value();
  if (currentRun) save.currentRun = currentRun->ToSave();
  save.unlockedSkillIds.assign(unlockedSkillIds.begin(), unlockedSkillIds.end());
  save.points = points;
  save.hasEverClearedRun = hasEverClearedRun;
  save.dailyCapDayStamp = dailyCapDayStamp;
  save.dailyGoldGained = dailyGoldGained;
  save.dailyCrystalGained = dailyCrystalGained;
  save.dailyChaosCrystalGained = dailyChaosCrystalGained;
  for (int i = 0; i < EnumCount<SlimeEnhanceType>(); ++i)
    save.enhanceLevels.push_back(GetEnhanceLevel(SlimeEnhanceType(i)));
  for (const AttributeKey key : SlimeState::AptitudeKeys) save.trialClearedTier.push_back(GetTrialClearedTier(key));
  save.hasPendingTrial = pendingTrialType.has_value();
  // The type is stored as its position in AptitudeKeys, not as its enum number. A type not found
  // there gives the position one past the end, which LoadSnapshot rejects.
  if (pendingTrialType)
    save.pendingTrialTypeIndex =
        int(std::ranges::find(SlimeState::AptitudeKeys, *pendingTrialType) - SlimeState::AptitudeKeys);
  save.pendingTrialDifficulty = pendingTrialDifficulty;
  save.pendingShowdown = pendingShowdown;
  save.dailyShowdownDayStamp = dailyShowdownDayStamp;
  save.dailyShowdownBestDamage = dailyShowdownBestDamage;
  save.dailyShowdownRewardClaimed = dailyShowdownRewardClaimed;
  save.showdownBestGradeEverIndex = showdownBestGradeEverIndex;
  for (const SlimeAchievementId id : claimedAchievements) save.claimedAchievements.push_back(int(id));
  save.allAchievementsRewardGranted = allAchievementsRewardGranted;
  for (int i = 0; i < EnumCount<SlimeShopLimitedItem>(); ++i)
    save.shopPurchaseCounts.push_back(GetShopPurchaseCount(SlimeShopLimitedItem(i)));
  return save;
}

void SlimeAdventureData::LoadSnapshot(const SlimeAdventureSave& save) {
  *this = SlimeAdventureData();
  hasSeenIntroVideo = save.hasSeenIntroVideo;
  hasDoneFirstEntry = save.hasDoneFirstEntry;
  hasSeenModuleIntro = save.hasSeenModuleIntro;
  hasSeenDemonHostVideo = save.hasSeenDemonHostVideo;
  for (const SlimeStateSave& slime : save.committedSlimes)
    if (!slime.characterId.empty()) committedSlimes.Set(slime.characterId, SlimeState::FromSave(slime));
  SetFormation(save.formationFront, save.formationBack);
  if (save.hasRun) currentRun = SlimeRunState::FromSave(save.currentRun);
  for (const std::string& skillId : save.unlockedSkillIds) UnlockSkill(skillId);
  points = std::max(0, save.points);
  hasEverClearedRun = save.hasEverClearedRun;
  // Stamps are restored together with their counters, so reloading on the same day doesn't hand
  // out a new allowance.
  dailyCapDayStamp = save.dailyCapDayStamp;
  dailyGoldGained = std::max(0, save.dailyGoldGained);
  dailyCrystalGained = std::max(0, save.dailyCrystalGained);
  dailyChaosCrystalGained = std::max(0, save.dailyChaosCrystalGained);
  for (size_t i = 0; i < std::min(size_t(EnumCount<SlimeEnhanceType>()), save.enhanceLevels.size()); ++i)
    SetEnhanceLevel(SlimeEnhanceType(i), std::max(0, save.enhanceLevels[i]));
  // Tiers aren't raised to 0 like the counters, because -1 means that no tier has been cleared.
  for (size_t i = 0; i < std::min(std::size(SlimeState::AptitudeKeys), save.trialClearedTier.size()); ++i)
    SetTrialClearedTier(SlimeState::AptitudeKeys[i], save.trialClearedTier[i]);
  // A negative index turns into a huge unsigned number, so the one comparison below rejects it as
  // well as those that are too large.
  const size_t trial = size_t(save.pendingTrialTypeIndex);
  if (save.hasPendingTrial && trial < std::size(SlimeState::AptitudeKeys))
    SetPendingTrial(SlimeState::AptitudeKeys[trial], std::clamp(save.pendingTrialDifficulty, 0, 3));
  pendingShowdown = save.pendingShowdown;
  dailyShowdownDayStamp = save.dailyShowdownDayStamp;
  dailyShowdownBestDamage = std::max(0, save.dailyShowdownBestDamage);
  dailyShowdownRewardClaimed = save.dailyShowdownRewardClaimed;
  showdownBestGradeEverIndex = save.showdownBestGradeEverIndex;
  // Numbers that match no achievement are skipped, and the others still load.
  for (const int number : save.claimedAchievements)
    if (const auto id = EnumFromNumber<SlimeAchievementId>(number)) MarkAchievementClaimed(*id);
  allAchievementsRewardGranted = save.allAchievementsRewardGranted;
  for (size_t i = 0; i < std::min(size_t(EnumCount<SlimeShopLimitedItem>()), save.shopPurchaseCounts.size()); ++i)
    shopPurchaseCounts.Set(SlimeShopLimitedItem(i), std::max(0, save.shopPurchaseCounts[i]));
}

}  // namespace sixfold
