/*
 * Loads saves from the build's folder of played games, enriches them on request and writes them
 * where the game looks for its main save. The three steps work on GameSave values, so a test can
 * change a save between them without touching the live records.
 */
#include "support/PlayedSave.h"

#include "collection/BlessingSystem.h"
#include "data/Limits.h"
#include "data/SaveFile.h"
#include "engine/core/Record.h"
#include "engine/core/Text.h"
#include "engine/platform/Files.h"

namespace sixfold {

GameSave PlayedSave(Progress progress) {
  // Each file is parsed once per process. Callers get a copy, so changing it does not affect the
  // next caller.
  static std::map<Progress, GameSave> read;
  if (!read.contains(progress)) {
    const std::string path = Format("{0}/{1}/save.json", SIXFOLD_PLAYED_SAVES, ToName(progress));
    const std::optional<Bytes> bytes = Files::Find(path);
    if (!bytes) throw std::runtime_error(path + " is missing: build the target played_saves");
    ReadJson(std::string(bytes->begin(), bytes->end()), read[progress]);
  }
  return read[progress];
}

GameSave WithSavings(GameSave save) {
  PlayerSave& player = save.player;
  player.gold += 5'000'000;
  for (int* balance : {&player.crystal, &player.chaosCrystal, &player.demonBlood, &save.slimeAdventure.points})
    *balance += 20'000;
  for (int* balance : {&player.sweepTicket, &player.idleTicket, &player.chaosEssence, &player.essenceRefundStone})
    *balance += 20;
  // An unlucky simulated player is still donating at the last level, and so has no slot machine.
  if (player.highestClearedLevel >= 100) {
    player.devotionLevel = kMaxDevotion;
    player.devotionDonated = 0;
  }
  constexpr int kSpareGems = 36;
  // Gives each of the six slots six gems, with star caps from 1 to 3. Gem 13, for example, gets
  // slot 1, star cap 2 and element 6.
  for (int i = 0; i < kSpareGems; ++i)
    player.soulGems.push_back({.uid = Format("Spare{0}", i), .slot = i % 6, .starCap = 1 + i / 12, .element = i % 7});
  player.servants.push_back({.uid = "Fallen", .characterId = "Wolf", .level = 1, .dead = true});
  // The unlocked skins and the selections go together, or a selection could name a skin that is no
  // longer unlocked.
  std::erase_if(player.unlockedSkins, [](const SkinUnlockSave& skin) { return skin.characterId == "InternMage"; });
  std::erase_if(player.skinSelections, [](const SkinSelectSave& skin) { return skin.characterId == "InternMage"; });
  return save;
}

void WriteSave(const GameSave& save) { Files::Replace(SaveFile::Main(), AsBytes(WriteJson(save))); }

}  // namespace sixfold
