// The altar's promotion: a monster whose aptitude has reached the next rank pays for it with cores or demon blood.
#include <algorithm>

#include "collection/TrinketSystem.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "roster/RankSystem.h"
#include "roster/screens/PnlFusion.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/RichText.h"

namespace sixfold {
namespace {

struct Stock {
  std::string name, icon;
  int held;
};

// Demon blood is settled first, because Core is read only for the other materials. The name, icon
// and stock thus come from the same choice.
Stock StockOf(const RankSystem::PromoteMaterial& material) {
  const PlayerData& player = DataManager::GetPlayerData();
  if (material.IsDemonBlood) return {"魔神之血", "Assets/Sprites/UI/Item/Item_DemonBlood.png", player.DemonBlood()};
  return {TrinketSystem::GetCoreName(material.Core),
          Format("Assets/Sprites/UI/Item/Item_Core{0}.png", ToName(material.Core)),
          player.GetBossCoreCount(material.Core)};
}

}  // namespace

void PnlFusion::RefreshPromoteRoot() {
  promote.imgMaterialIcon->SetActive(main != nullptr);
  // Without a main the texts and the bar are blanked and the method stops, since all the figures
  // below need one.
  if (!main) {
    for (const auto& text : {promote.txtRank, promote.txtProgress, promote.txtMaterial, promote.txtHint})
      text->SetText("");
    promote.imgProgressFill->SetFillAmount(0);
    return;
  }
  const int target = RankSystem::GetMonsterPromoteTargetRank(main.get());
  const int sum = FusionSystem::GetAptitudeSum(main.get());
  // The bar runs from the sum for the current rank to that for the target. With 300 and 360, a sum
  // of 330 fills half of it and leaves 30 to go.
  const int low = RankSystem::GetMonsterRankThresholdSum(main.get(), main->rank);
  const int high = RankSystem::GetMonsterRankThresholdSum(main.get(), target);
  // A threshold of zero or less asks for nothing, so it counts as reached.
  const bool ready = high <= 0 || sum >= high;
  promote.txtRank->SetText(Format("+{0} → +{1}", main->rank, target));
  promote.txtProgress->SetText(ready ? Colored(kColorUp, "资质已达标")
                                     : Colored(kColorDim, Format("距离 +{1} 还差 {0} 资质", high - sum, target)));
  // When the two thresholds leave no span, the bar is simply full or empty, which also avoids
  // dividing by zero.
  promote.imgProgressFill->SetFillAmount(high > low ? float(sum - low) / float(high - low) : float(ready));

  const RankSystem::PromoteMaterial material = RankSystem::GetMonsterPromoteMaterial(main.get());
  const Stock stock = StockOf(material);
  const bool enough = stock.held >= material.Count;
  promote.txtMaterial->SetText(
      Colored(enough ? kColorWhite : kColorDown, Format("{0}  {1}/{2}", stock.name, stock.held, material.Count)));
  ShowPicture(promote.imgMaterialIcon, stock.icon);

  std::string hint;
  // Missing aptitude is named before missing material. A shortage of cores gets no hint; it shows
  // only in the colour of the count above.
  if (!ready)
    hint = Colored(kColorDim, "资质尚未达到进阶要求");
  else if (material.IsDemonBlood && !enough)
    hint = Colored(kColorDim, "挑战魔神试炼获取魔神之血");
  promote.txtHint->SetText(hint);
}

void PnlFusion::DoExecutePromote() {
  if (!main) return UIManager::TellMe("点击选择要进阶的魔物");
  // The rule runs before the show, and PlayPromotePerform receives only the new rank. A failure is
  // reported without any performance.
  const RankUpResult result = RankSystem::PromoteMonster(main.get());
  if (!result.Success) return ReportFailure(result.FailReason);
  Perform(PlayPromotePerform(result.NewRank));
}

// The area keeps its old figures until the player goes on.
Routine PnlFusion::PlayPromotePerform(int newRank) {
  AudioManager::PlayChargingSound();
  mainSlot->ShowLight();
  // The two fades are awaited in turn, so the charging sound stops exactly when the main is fully
  // lit.
  co_await mainSlot->FadeLight(1, mainWhitenTime);
  AudioManager::StopChargingSound();
  co_await mainSlot->FadeLight(0, mainRestoreTime);
  // Comes before the rank effect, so the slot already shows the main's new state when the big text
  // appears.
  FinishReveal();
  PlayRankLuck(newRank);
}

}  // namespace sixfold
