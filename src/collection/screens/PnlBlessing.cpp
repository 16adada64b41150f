/*
 * Lists the blessings as cards and sells them for gold. Open builds a card for each BlessingType
 * and keeps it in cells; a tap comes back to OnCardClick, which asks the player, activates the
 * blessing and then refreshes the devotion display and the cards. The cards hold no state of the
 * purchase, so they have to be refreshed after it.
 */
#include "collection/screens/PnlBlessing.h"

#include "collection/BlessingSystem.h"
#include "collection/screens/CelBlessing.h"
#include "data/DataManager.h"
#include "data/Limits.h"
#include "data/PlayerData.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/PanelEffects.h"

namespace sixfold {
namespace {

std::string QuestionFor(BlessingType type) {
  const PlayerData& player = DataManager::GetPlayerData();
  const std::string name = BlessingSystem::GetName(type);
  // An active blessing gets another question, because praying again resets the battles left to the
  // full number and does not add to them.
  if (player.GetBlessingBattles(type) > 0)
    return Format("【{0}】正在生效中！\n重新祈求将花费金币把剩余场次刷新为 {1} 场，确定吗？", name, kBlessingBattles);
  return Format("花费 {0} 金币祈求【{1}】，效果持续 {2} 场战斗。确定吗？",
                BlessingSystem::GetBlessingCost(player.DevotionLevel()), name, kBlessingBattles);
}

}  // namespace

void PnlBlessing::Describe(Fields& fields) {
  UIBase::Describe(fields);
  labels.Describe(fields);
  fields("canvasGroup", canvasGroup, ".")("imgDevotionFill", imgDevotionFill)("blessingContainer", blessingContainer);
  fields("emblemSprites", emblemSprites)("fadeInDuration", fadeInDuration);
  fields.On<&PnlBlessing::OnBtnCloseClick>();
}

Task<> PnlBlessing::Open() {
  effects::FadeIn(canvasGroup, fadeInDuration);
  RefreshDevotion();
  std::vector<BlessingType> types;
  for (int i = 0; i < EnumCount<BlessingType>(); ++i) types.push_back(BlessingType(i));
  // The old cards are dropped before the rebuild, so that a refresh reaches only cards of the new
  // list.
  cells.clear();
  co_await RebuildList<CelBlessing>(blessingContainer, types, [this](CelBlessing& cell, BlessingType type) {
    // A type beyond the end of the sprite list gets no emblem, and the card tints its own.
    const Sprite* emblem = size_t(type) < emblemSprites.size() ? emblemSprites[size_t(type)].Get() : nullptr;
    cell.SetData(type, emblem, [this](BlessingType picked) { OnCardClick(picked); });
    cells.push_back(&cell);
  });
}

void PnlBlessing::RefreshDevotion() {
  labels.Refresh();
  imgDevotionFill->SetFillAmount(DevotionLabels::Progress());
}

Task<> PnlBlessing::OnCardClick(BlessingType type) {
  if (!co_await RecCommon::Ask({QuestionFor(type), this})) co_return;
  // The gold is judged after the answer, not before the question, so a player who is short learns
  // it only on confirming.
  if (!BlessingSystem::TryActivateBlessing(type)) co_return UIManager::TellMe("金币不足");
  UIManager::TellMe(Format("{0} 已生效", BlessingSystem::GetName(type)));
  AudioManager::PlayBlessingSound();
  RefreshDevotion();
  // All cards are refreshed, not just the chosen one, since the gold spent may have put the others
  // out of reach.
  for (const Ref<CelBlessing>& cell : cells) cell->Refresh();
}

void PnlBlessing::OnBtnCloseClick() {
  PlayClickSound();
  Close();
}

}  // namespace sixfold
