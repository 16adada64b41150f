/*
 * Draws one altar pedestal: a monster picture, a light image above it, and a text plate. Show sets
 * up the whole slot and undoes what an earlier Dissolve left behind. For a flash, ShowLight comes
 * first and FadeLight after it, because ShowLight starts the light at zero alpha.
 */
#include "roster/screens/AltarSlot.h"

#include "data/ConfigManager.h"
#include "data/Servant.h"
#include "data/configs/CharacterConfig.h"
#include "roster/FusionSystem.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/PanelEffects.h"

namespace sixfold {

void AltarSlot::Describe(Fields& fields) {
  fields("button", button, ".")("imgMonster", imgMonster)("imgLight", imgLight)("imgEmpty", imgEmpty);
  fields("txtInfo", txtInfo)("txtAptSum", txtAptSum)("emptyHint", emptyHint);
}

void AltarSlot::Show(const Servant* servant, float spriteScale) {
  effects::ResetScale(Monster(), spriteScale);
  // A fade still running would overwrite the alpha set on the next line.
  Tweens::Kill(imgMonster.Get());
  imgMonster->SetAlpha(1);
  ResetLight();
  imgEmpty->SetActive(!servant);
  imgMonster->SetActive(servant != nullptr);
  if (!servant) {
    txtInfo->SetText(emptyHint);
    txtAptSum->SetActive(false);
    return;
  }
  ShowInfo(*servant);
  const CharacterConfig& config = ConfigManager::GetCharacterConfig(servant->characterId);
  if (ShowPicture(imgMonster, config.spritePath)) imgMonster->SetNativeSize();
  // Without a light picture, the monster's own sprite is drawn in flat white, which gives the same
  // silhouette.
  imgLight->SetFlatWhite(config.lightPath.empty());
  ShowPicture(imgLight, config.lightPath.empty() ? config.spritePath : config.lightPath);
}

void AltarSlot::ShowInfo(const Servant& servant) {
  txtInfo->SetText(Format("Lv.{0}  {1}", servant.level, servant.DisplayName()));
  txtAptSum->SetText(Format("资质和 {0}", FusionSystem::GetAptitudeSum(&servant)));
  txtAptSum->SetActive(true);
}

// Changes only the plate; the picture is left to Dissolve.
void AltarSlot::ShowSacrificed() {
  txtInfo->SetText("已献祭");
  txtAptSum->SetActive(false);
}

Vec2 AltarSlot::MonsterCenter(const Node& space) const {
  // Goes through world space from the middle of the picture's rectangle, so the point is right
  // whatever the pivot or current scale.
  return space.ToLocal(Monster().WorldTransform().Apply(Monster().LocalRect().Center()));
}

void AltarSlot::ShowLight() {
  ResetLight();
  imgLight->SetActive(true);
}

void AltarSlot::ResetLight() {
  Tweens::Kill(imgLight.Get());
  imgLight->SetAlpha(0);
  imgLight->SetActive(false);
}

// Scale, picture and light run side by side for the same time. InBack swings slightly the other
// way before it moves to the target scale.
Sequence AltarSlot::Dissolve(float scale, float seconds) {
  return Sequence()
      .Append(Tweens::ScaleTo(&Monster(), scale, seconds).SetEase(Ease::InBack))
      .Join(Tweens::Alpha(imgMonster.Get(), 0, seconds))
      .Join(FadeLight(0, seconds));
}

}  // namespace sixfold
