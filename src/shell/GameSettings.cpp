/*
 * Keeps two yes-or-no settings in the preferences as the numbers 1 and 0; a setting reads as on
 * when the stored number is exactly 1, so another number counts as off.
 */
#include "shell/GameSettings.h"

#include "engine/platform/Preferences.h"

namespace sixfold {
namespace {
constexpr char kSkipSpVideoKey[] = "Setting_SkipSpVideo";
constexpr char kTownGiftsExpandedKey[] = "Setting_TownGiftsExpanded";
}  // namespace

bool GameSettings::SkipSpVideo() { return Preferences::GetInt(kSkipSpVideoKey) == 1; }
void GameSettings::SetSkipSpVideo(bool skip) { Preferences::SetInt(kSkipSpVideoKey, skip); }

bool GameSettings::TownGiftsExpanded() { return Preferences::GetInt(kTownGiftsExpandedKey) == 1; }
void GameSettings::SetTownGiftsExpanded(bool expanded) {
  Preferences::SetInt(kTownGiftsExpandedKey, expanded);
  Preferences::Save();
}

}  // namespace sixfold
