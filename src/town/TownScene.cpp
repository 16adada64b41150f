/*
 * Picks the town's music and notes when initialising is over; CreateSceneUI adds nothing.
 */
#include "town/TownScene.h"

#include "shell/AudioManager.h"

namespace sixfold {

Task<> TownScene::CreateSceneUI() { co_return; }
const AudioClip* TownScene::ResolveBgm() { return AudioManager::GetBgm(BgmType::Town); }
void TownScene::OnInitOver() { isInitOver = true; }

}  // namespace sixfold
