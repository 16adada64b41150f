/*
 * Updates the codex, skin, devotion, blessing and prologue parts of the player's save. The codex
 * methods shown all reach their record through GetCodexStat, which creates it on first use, so
 * even a query for an unknown character adds a record and can't be const. Skins are kept apart
 * from the codex, with the selected skin and the unlocked skins in separate stores.
 */
#include "data/Limits.h"
#include "data/PlayerData.h"
#include "data/Servant.h"

namespace sixfold {
namespace {

// The milestone's bit, or 0 when there is none.
int MilestoneBit(int target, int index) {
  // The product is formed in 64 bits so a huge index can't overflow before the range check. Target
  // 0, index 3 gives bit 3, mask 8; target 1, index 0 starts at bit kMilestonesPerTrack. Bit 30 is
  // the limit because 31 is the sign bit of the int mask.
  const int64_t bit = int64_t(target) * kMilestonesPerTrack + index;
  return (target == 0 || target == 1) && bit >= 0 && bit <= 30 ? 1 << bit : 0;
}

}  // namespace

// --- Codex

CodexSave* PlayerData::GetCodexStat(std::string_view characterId) {
  if (characterId.empty()) return nullptr;
  if (CodexSave* known = codexStats.Find(characterId)) return known;
  CodexSave& made = codexStats[std::string(characterId)];
  made.characterId = characterId;
  return &made;
}

void PlayerData::MarkCodexUnlocked(std::string_view characterId) {
  if (CodexSave* stat = GetCodexStat(characterId)) stat->unlocked = true;
}

bool PlayerData::IsCodexUnlocked(std::string_view characterId) {
  const CodexSave* stat = GetCodexStat(characterId);
  return stat && stat->unlocked;
}

void PlayerData::AddCodexBattleCount(std::string_view characterId, int count) {
  CodexSave* stat = GetCodexStat(characterId);
  if (!stat || count <= 0) return;
  Add(stat->battleCount, count);
  stat->unlocked = true;
}

void PlayerData::AddCodexCaptureCount(std::string_view characterId, int count) {
  CodexSave* stat = GetCodexStat(characterId);
  if (!stat || count <= 0) return;
  Add(stat->captureCount, count);
  stat->unlocked = true;
}

void PlayerData::UpdateCodexMaxRank(std::string_view characterId, int rank) {
  if (CodexSave* stat = GetCodexStat(characterId)) stat->maxRank = std::max(stat->maxRank, rank);
}

// Only raises: records of characters no longer on the roster stay, so this can be run repeatedly.
void PlayerData::RefreshCodexFromServants() {
  for (const auto& servant : servants) {
    MarkCodexUnlocked(servant->characterId);
    UpdateCodexMaxRank(servant->characterId, servant->Rank());
  }
}

bool PlayerData::IsCodexMilestoneClaimed(std::string_view characterId, int target, int index) {
  const CodexSave* stat = GetCodexStat(characterId);
  // A milestone without a bit yields mask 0 and so reads as unclaimed; marking it changes nothing.
  return stat && (stat->claimedMask & MilestoneBit(target, index)) != 0;
}

void PlayerData::MarkCodexMilestoneClaimed(std::string_view characterId, int target, int index) {
  if (CodexSave* stat = GetCodexStat(characterId)) stat->claimedMask |= MilestoneBit(target, index);
}

// --- Skins

void PlayerData::SetSelectedSkinId(std::string_view characterId, std::string_view skinId) {
  // An empty skin id means no selection, so the entry is removed rather than stored blank.
  if (skinId.empty())
    skinSelections.Remove(characterId);
  else if (!characterId.empty())
    skinSelections.Set(std::string(characterId), std::string(skinId));
}

// Checking and unlocking must build the same key: "a" and "b" give "a|b", and swapping the ids
// gives another key.
std::string PlayerData::SkinUnlockKey(std::string_view characterId, std::string_view skinId) {
  return std::string(characterId) + "|" + std::string(skinId);
}

bool PlayerData::IsSkinUnlocked(std::string_view characterId, std::string_view skinId) const {
  return !characterId.empty() && !skinId.empty() && unlockedSkins.Contains(SkinUnlockKey(characterId, skinId));
}

void PlayerData::UnlockSkin(std::string_view characterId, std::string_view skinId) {
  if (!characterId.empty() && !skinId.empty()) unlockedSkins.Add(SkinUnlockKey(characterId, skinId));
}

// --- Devotion, blessings and the prologue

void PlayerData::SetDevotion(int level, int donated) {
  devotionLevel = std::clamp(level, 0, kMaxDevotion);
  devotionDonated = std::max(0, donated);
}

void PlayerData::SetBlessingBattles(BlessingType type, int battles) {
  // The count replaces the stored one, and zero or less drops the entry.
  if (battles > 0)
    blessingBattles.Set(type, battles);
  else
    blessingBattles.Remove(type);
}

void PlayerData::MarkPrologueSeen(CrystalChoice choice) {
  prologueSeen = true;
  prologueChoice = choice;
  // Both later steps start over with the new choice, even on a repeated call.
  prologueTrialDone = prologueAwakeningDone = false;
}

}  // namespace sixfold
