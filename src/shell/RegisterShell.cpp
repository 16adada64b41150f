#include "shell/RegisterShell.h"

#include "shell/AudioManager.h"
#include "shell/CelLoot.h"
#include "shell/DontDestroy.h"
#include "shell/GameManager.h"
#include "shell/LoadingUI.h"
#include "shell/PnlCloudSave.h"
#include "shell/PnlItemGain.h"
#include "shell/PnlSetting.h"
#include "shell/PnlTitle.h"
#include "shell/RecCommon.h"
#include "shell/RecInput.h"
#include "shell/SceneBase.h"
#include "shell/SelfRotateEffect.h"
#include "shell/SnapWheel.h"
#include "shell/SpriteAnimation.h"
#include "shell/TipAttribute.h"
#include "shell/TipItem.h"
#include "shell/TipLoot.h"
#include "shell/TipSkill.h"
#include "shell/TitleScene.h"
#include "shell/UIEvent.h"
#include "shell/UIManager.h"
#include "shell/VenueBackgroundHost.h"
#include "shell/VideoSurface.h"

namespace sixfold {

void RegisterShellClasses() {
  RegisterClasses<GameManager, UIManager, AudioManager, DontDestroy, LoadingUI>();
  RegisterClasses<SceneBase, TitleScene, UIEvent>();
  RegisterClasses<PnlTitle, PnlCloudSave, PnlSetting, PnlItemGain, RecCommon, RecInput, CelLoot>();
  RegisterClasses<VenueBackgroundHost, VideoSurface, SelfRotateEffect, SpriteAnimation, SnapWheel>();
  RegisterClasses<TipSkill, TipItem, TipLoot, TipAttribute>();
}

}  // namespace sixfold
