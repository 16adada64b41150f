/*
 * Registers the shell's component classes with the engine, then sets two things for drawing text:
 * a halo for one colour, and the words that lines must not break apart.
 */
#include "shell/RegisterShell.h"

#include "data/GameColors.h"
#include "engine/assets/Assets.h"
#include "engine/draw/LineBreaks.h"
#include "engine/draw/TextLayout.h"
#include "shell/AudioManager.h"
#include "shell/DontDestroy.h"
#include "shell/GameManager.h"
#include "shell/SceneBase.h"
#include "shell/UIManager.h"
#include "shell/screens/CelLoot.h"
#include "shell/screens/PnlCloudSave.h"
#include "shell/screens/PnlItemGain.h"
#include "shell/screens/PnlSetting.h"
#include "shell/screens/PnlTitle.h"
#include "shell/screens/RecCommon.h"
#include "shell/screens/RecInput.h"
#include "shell/screens/TipAttribute.h"
#include "shell/screens/TipItem.h"
#include "shell/screens/TipLoot.h"
#include "shell/screens/TipSkill.h"
#include "shell/screens/TitleScene.h"
#include "shell/ui/EmptySlots.h"
#include "shell/ui/FillEdge.h"
#include "shell/ui/LoadingUI.h"
#include "shell/ui/SelfRotateEffect.h"
#include "shell/ui/SnapWheel.h"
#include "shell/ui/SpriteAnimation.h"
#include "shell/ui/UIEvent.h"
#include "shell/ui/VenueBackgroundHost.h"
#include "shell/ui/VideoSurface.h"

namespace sixfold {

// Templates and scenes can use a class once it is registered, so this has to run before the first
// of them is loaded. A new screen or component needs its include above and its name in one of the
// lists.
void RegisterShellClasses() {
  RegisterClasses<GameManager, UIManager, AudioManager, DontDestroy, LoadingUI>();
  RegisterClasses<SceneBase, TitleScene, UIEvent, EmptySlots>();
  RegisterClasses<PnlTitle, PnlCloudSave, PnlSetting, PnlItemGain, RecCommon, RecInput, CelLoot>();
  RegisterClasses<VenueBackgroundHost, VideoSurface, SelfRotateEffect, SpriteAnimation, SnapWheel, FillEdge>();
  RegisterClasses<TipSkill, TipItem, TipLoot, TipAttribute>();

  // The dark element's violet cannot be read on our plum plates without it.
  TextLayout::SetHalo(GameColors::ElementDark, Color::FromHex(0xE2D4FF));
  // If the file can't be read, an empty text stands in and the registration still completes.
  SetUndividedWords(Assets::ReadText("Assets/Settings/words.txt").value_or(""));
}

}  // namespace sixfold
