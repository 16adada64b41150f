/*
 * Runs the exchange mode, where cores of one type are traded for another. Each side holds an
 * optional choice, set by the buttons bound in OpenExchange; RefreshExchange derives the
 * highlights, the rule text and the button's look from the two choices and the core count.
 * OnBtnExchangeClick checks the choices again, then leaves the count to TrinketSystem.
 */
#include "collection/TrinketSystem.h"
#include "collection/screens/PnlTrinket.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"

namespace sixfold {

void PnlTrinket::OpenExchange() {
  txtTitle->SetText("素材交换");
  for (ExchangeSide* side : {&exchangeSrc, &exchangeDst})
    for (size_t i = 0; i < side->buttons.size(); ++i)
      Bind(side->buttons[i].Get(), [this, side, type = CoreType(i)] {
        // Tapping the chosen core again clears the choice; another core replaces it.
        side->chosen = side->chosen == type ? std::nullopt : std::optional(type);
        RefreshExchange();
      });
  RefreshExchange();
}

void PnlTrinket::RefreshExchange() {
  for (const ExchangeSide* side : {&exchangeSrc, &exchangeDst})
    for (size_t i = 0; i < side->buttons.size(); ++i)
      side->buttons[i]->GetNode().Find("ImgSelected")->SetActive(side->chosen == CoreType(i));

  const std::optional<CoreType> source = exchangeSrc.chosen, target = exchangeDst.chosen;
  // Without a source this is false before the optional is read.
  const bool enough = source && DataManager::GetPlayerData().GetBossCoreCount(*source) >= TrinketSystem::kExchangeCost;
  // Two empty choices compare equal too.
  btnExchange->SetDull(!enough || !target || source == target);
  if (!source || !target || source == target) return txtExchangeRule->SetText("2个相同核心可兑换1个其他核心");
  txtExchangeRule->SetText(Format("{0}×{1} → {2}×{3}", TrinketSystem::kExchangeCost,
                                  TrinketSystem::GetCoreName(*source), TrinketSystem::kExchangeGain,
                                  TrinketSystem::GetCoreName(*target)));
}

void PnlTrinket::OnBtnExchangeClick() {
  PlayClickSound();
  const std::optional<CoreType> source = exchangeSrc.chosen, target = exchangeDst.chosen;
  if (!source || !target) return UIManager::TellMe("请选择要付出和获得的核心种类");
  if (source == target) return UIManager::TellMe("不能兑换相同种类的核心");
  // Both choices are set and differ by now, so a failure is reported as a lack of cores.
  if (!TrinketSystem::Exchange(*source, *target)) return UIManager::TellMe("Boss核心不足");
  AudioManager::PlayBlacksmithSound();
  UIManager::TellMe(Format("兑换成功：{0} x1", TrinketSystem::GetCoreName(*target)));
  RefreshCoreCounts();
  RefreshExchange();
}

}  // namespace sixfold
