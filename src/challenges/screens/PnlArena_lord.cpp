// The lords' page: the choice of a lord, its battle and its sweep.
#include "challenges/ArenaSystem.h"
#include "challenges/PendingChallenge.h"
#include "challenges/screens/PnlArena.h"
#include "challenges/screens/PnlLordSelect.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "explore/ExploreData.h"
#include "shell/screens/PnlItemGain.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/OpenWith.h"
#include "shell/ui/PanelEffects.h"
#include "summon_shop/screens/SummonShopPanels.h"
#include "town/RedDotSystem.h"

namespace sixfold {

constexpr char kNoLordMessage[] = "通关关卡4后开放魔物首领挑战";

// Copes with having no lord: the stage text becomes the unlock message, the challenge button is
// disabled and an empty id goes to ShowEnemy.
void PnlArena::RefreshLord() {
  const LordChallengeEntry* lord = ArenaSystem::GetCurrentLordEntry();
  const std::string lordId = lord ? lord->characterId : "";
  bossMark->SetActive(true);
  txtCost->SetText(ToText(ArenaSystem::GetLordTicketCost()));
  txtStage->SetText(lord ? Format("挑战等级 {0}", ArenaSystem::GetLordEnemyLevel()) : kNoLordMessage);
  btnChallenge->SetInteractable(lord != nullptr);
  // Marked before the red dot below is worked out, so that the lord now on show is already counted
  // as seen.
  if (lord) RedDotSystem::MarkLordSeen(lordId);
  effects::ShowRedDot(switchLordRedDot, *btnSwitchLord, {-12, -12}, RedDotSystem::HasAnyNewLordRedDot());
  RefreshSweepTickets();
  ShowEnemy(lordId);
  ShowRewards(ArenaSystem::GetLordPreviewRewards(lord));
}

void PnlArena::RefreshLordBadge() {
  // Refresh calls this on each page and FollowTheDay each second, so the page is checked here;
  // elsewhere the badge stays hidden.
  const LordChallengeEntry* lord = curPage == ArenaPage::Lord ? ArenaSystem::GetCurrentLordEntry() : nullptr;
  txtLordBadge->SetActive(lord && ArenaSystem::IsLordFirstWinAvailableToday(lord->characterId));
}

// The lords go by the device's calendar.
Routine PnlArena::FollowTheDay() {
  while (true) {
    // The wait comes first because Open has already drawn the page. Polling lets the first-win
    // badge change at midnight while the panel stays open.
    co_await Seconds(1);
    RefreshLordBadge();
    RefreshSweepTickets();
  }
}

void PnlArena::OnBtnSwitchLordClick() {
  PlayClickSound();
  OpenWith<PnlLordSelect>(PnlLordSelect::Selected([self = Ref<PnlArena>(this)](const std::string& characterId) {
    // The selection can arrive after this panel is gone, so the reference is tested before use.
    if (self) self->OnLordSelected(characterId);
  }));
}

void PnlArena::OnLordSelected(const std::string& characterId) {
  if (characterId.empty()) return;
  ArenaSystem::SetCurrentLord(characterId);
  // On another page the choice is only stored; the lords' page picks it up when it is next shown.
  if (curPage == ArenaPage::Lord) Refresh();
}

Task<> PnlArena::ChallengeLord() {
  const LordChallengeEntry* lord = ArenaSystem::GetCurrentLordEntry();
  if (!lord) co_return UIManager::TellMe(kNoLordMessage);
  // Comes before the party check and the question about the crystal price, because a sweep uses
  // neither the party nor that price.
  if (sweepChecked) co_return Sweep(lord->characterId);
  if (DataManager::GetExploreData().GetFrontMembers().empty()) {
    UIManager::TellMe(PendingChallenge::kNoFrontMessage);
    co_return OpenFormation();
  }
  const std::string question =
      Format("确认挑战？\n门票 {0} 水晶\n（战斗开始即扣除，失败不退）", ArenaSystem::GetLordTicketCost());
  // Nothing is started until the player agrees; a refusal from the start is then shown by
  // EnterBattle and the panel stays open.
  if (co_await RecCommon::Ask({question, this})) EnterBattle(ArenaSystem::TryStartLordChallenge(lord->characterId));
}

// --- Sweeps

void PnlArena::RefreshSweepTickets() { txtSweepTicket->SetText(ToText(DataManager::GetPlayerData().SweepTicket())); }

void PnlArena::ApplySweepToggle() {
  imgSweepCheck->SetActive(sweepChecked);
  txtChallenge->SetText(sweepChecked ? "扫 荡" : "挑 战");
  // The crystal price belongs to a fight, so it disappears while the sweep is ticked and on pages
  // without lords.
  costRow->SetActive(curPage == ArenaPage::Lord && !sweepChecked);
}

void PnlArena::OnBtnSweepToggleClick() {
  PlayClickSound();
  sweepChecked = !sweepChecked;
  ApplySweepToggle();
}

// Stops with a message when no ticket is left, and silently when SweepLord returns no rewards.
void PnlArena::Sweep(const std::string& lordId) {
  if (DataManager::GetPlayerData().SweepTicket() <= 0) return UIManager::TellMe("扫荡券不足");
  std::vector<LootEntry> rewards = ArenaSystem::SweepLord(lordId);
  if (rewards.empty()) return;
  PnlItemGain::ShowAndWait(std::move(rewards));
  // Runs without waiting for the reward panel. It updates the ticket count and the first-win
  // badge, and drops the tick if the lord can't be swept again.
  Refresh();
}

Task<> PnlArena::OnBtnSweepTicketClick() {
  PlayClickSound();
  const Ref<UIBase> shop = co_await SummonShopPanels::ChaosShop();
  // The panel may have been destroyed while the shop was opening, so both are checked. The count
  // is read again when the shop closes, as tickets may have been bought there.
  if (shop && !Destroyed()) shop->Closed.Add(this, [this] { RefreshSweepTickets(); });
}

}  // namespace sixfold
