/*
 * Writes the player's devotion and gold into labels that two panels share, and computes the fill
 * of their progress bars. Everything is read from the player's data on each call.
 */
#include "collection/screens/DevotionLabels.h"

#include "collection/BlessingSystem.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"

namespace sixfold {

void DevotionLabels::Describe(Fields& fields) {
  fields("txtDevotion", txtDevotion)("txtProgress", txtProgress)("txtGold", txtGold);
}

void DevotionLabels::Refresh() const {
  const PlayerData& player = DataManager::GetPlayerData();
  const int cost = BlessingSystem::GetDevotionUpgradeCost(player.DevotionLevel());
  txtDevotion->SetText(Format("虔诚 Lv.{0}", player.DevotionLevel()));
  // A cost of 0 means that there is no further level to pay for.
  txtProgress->SetText(cost > 0 ? Format("{0} / {1}", player.DevotionDonated(), cost) : "虔诚已满级");
  RefreshGold();
}

void DevotionLabels::RefreshGold() const { txtGold->SetText(Format("金币: {0}", DataManager::GetPlayerData().Gold())); }

float DevotionLabels::Progress(int additionalGold) {
  const PlayerData& player = DataManager::GetPlayerData();
  const int cost = BlessingSystem::GetDevotionUpgradeCost(player.DevotionLevel());
  if (cost <= 0) return 1;
  // With 300 donated, 200 more and a cost of 1000 this gives 0.5. The saturated sum keeps a huge
  // amount from overflowing into a negative fill.
  return std::min(1.0f, float(AddSaturated(player.DevotionDonated(), additionalGold)) / float(cost));
}

}  // namespace sixfold
