/*
 * Shows fallen servants as pages of graves and lets the player revive or release them. The cells
 * are built once and refilled by ShowPage from a list taken in RefreshFallen. Tapping a grave
 * selects it and offers its actions, whose callbacks end in VacateSelected. That marks the uid as
 * emptied without touching the list, so page numbers and positions hold until RefreshFallen takes
 * a new one. Servants are looked up again by uid before each action.
 */
#include "collection/screens/PnlTomb.h"

#include "collection/TombSystem.h"
#include "collection/screens/CelTomb.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "roster/RankSystem.h"
#include "roster/screens/RosterPanels.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/PanelEffects.h"
#include "town/RedDotSystem.h"

namespace sixfold {
namespace {

std::shared_ptr<Servant> FindServant(std::string_view uid) { return DataManager::GetPlayerData().GetServantByUID(uid); }

std::string ReleaseQuestion(const Servant& servant) {
  std::string question = Format("确定超度 {0} 吗？\n角色将永久消失", servant.DisplayName());
  // The question names what is lost or returned: a crystal refund for humans, and for monsters the
  // devoured entries that go with them, if there are such.
  if (servant.GetRace() == Race::Human)
    question += Format("，返还 {0} 水晶", RankSystem::GetHumanReleaseRefund(servant.Rank()));
  if (servant.GetRace() == Race::Monster && servant.DevouredCount() > 0)
    question += Format("\n其吞噬固化的 {0} 条魂晶词条将一并消失！", servant.DevouredCount());
  return question;
}

}  // namespace

void PnlTomb::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("group", group, ".")("imgBg", imgBg)("gridContainer", gridContainer)("txtEmpty", txtEmpty)("txtHint", txtHint);
  fields("btnPrev", btnPrev)("btnNext", btnNext)("txtPage", txtPage)("txtGold", txtGold)("btnBatchRelease",
                                                                                         btnBatchRelease);
  fields("columns", columns)("rows", rows)("cellStepX", cellStepX)("cellStepY", cellStepY)("gridOrigin", gridOrigin);
  fields("enterFade", enterFade)("bgZoom", bgZoom)("bgZoomDuration", bgZoomDuration);
  fields("cellRise", cellRise)("cellRiseDuration", cellRiseDuration);
  fields("cellStagger", cellStagger)("cellStartScale", cellStartScale);
  fields.On<&PnlTomb::OnBtnPrevClick>().On<&PnlTomb::OnBtnNextClick>();
  fields.On<&PnlTomb::OnBtnBatchReleaseClick>().On<&PnlTomb::OnBtnCloseClick>();
}

Task<> PnlTomb::Open() {
  RedDotSystem::MarkTombSeen();
  effects::FadeIn(group, enterFade);
  effects::ZoomFrom(*imgBg, bgZoom, bgZoomDuration);
  // The order matters: ShowPage fills the cells built here, and the entrance animates just those
  // that ShowPage left active.
  co_await BuildCells();
  RefreshFallen();
  ShowPage(0, false);
  PlayCellsEntrance();
}

void PnlTomb::OnBtnCloseClick() {
  PlayClickSound();
  Close();
}

// --- Pages of graves

Task<> PnlTomb::BuildCells() {
  // Counts from the cells already there, so opening the panel again adds none.
  for (int i = int(cells.size()); i < PageSize(); ++i) {
    const Ref<CelTomb> cell = co_await UIManager::AddCell<CelTomb>(gridContainer, this);
    // Fills row by row, downwards: with 3 columns, cell 4 is column 1 of row 1, which the defaults
    // put at (0, 220).
    cell->SetUIPos(gridOrigin + Vec2{cellStepX * float(i % columns), -cellStepY * float(i / columns)});
    cell->SetActive(false);
    cells.push_back(cell);
  }
}

void PnlTomb::RefreshGold() { ShowText(txtGold, ToText(DataManager::GetPlayerData().Gold())); }

void PnlTomb::RefreshFallen() {
  RefreshGold();
  // The new list no longer needs the gaps, so the marks go with the old one.
  emptied.Clear();
  fallen = TombSystem::GetFallen();
  txtEmpty->SetActive(fallen.empty());
  txtHint->SetActive(!fallen.empty());
  // Also restores the hint after OnRevive has replaced it.
  txtHint->SetText(Format("点墓碑复活同伴，每级 {0} 金币", PlayerData::GetReviveCost(1)));
}

void PnlTomb::TurnPage(int step) {
  PlayClickSound();
  AudioManager::PlayPageSound();
  ShowPage(page + step, true);
}

void PnlTomb::ShowPage(int targetPage, bool reveal) {
  // Cells are reused between pages, so a selection would otherwise point at another servant's
  // grave.
  selected = {};
  // Rounds up and keeps at least one page: 25 fallen at 12 a page give 36 / 12 = 3, and none give
  // 1.
  const int pages = std::max(1, (int(fallen.size()) + PageSize() - 1) / PageSize());
  page = std::clamp(targetPage, 0, pages - 1);
  size_t index = size_t(page * PageSize());
  for (const Ref<CelTomb>& cell : cells) {
    // The index moves on for emptied graves too, which is what keeps the others in their places.
    const Servant* servant = index < fallen.size() ? fallen[index++].get() : nullptr;
    cell->SetEmpty();
    cell->SetActive(servant != nullptr);
    // An emptied grave stays active but gets no data, unlike the unused cells at the end of a
    // page, which are hidden.
    if (!servant || emptied.Contains(servant->UID())) continue;
    cell->SetData(*servant, std::bind_front(&PnlTomb::OnCellSelected, this), std::bind_front(&PnlTomb::OnRevive, this),
                  std::bind_front(&PnlTomb::OnRelease, this));
    if (reveal) cell->RevealInfo();
  }
  btnPrev->SetActive(page > 0);
  btnNext->SetActive(page < pages - 1);
  txtPage->SetActive(!fallen.empty());
  txtPage->SetText(Format("{0}/{1}", page + 1, pages));
}

void PnlTomb::PlayCellsEntrance() {
  int risen = 0;
  // Only active cells are counted, so hidden ones leave no pause in the stagger. The info appears
  // once a grave has risen, which is why Open passes false for reveal.
  for (const Ref<CelTomb>& cell : cells)
    if (cell->GetNode().Active())
      PlayRiseAnim(cell->GetNode(), cellStagger * float(risen++)).OnComplete([cell] { cell->RevealInfo(); });
  PlayRiseAnim(*btnBatchRelease, cellStagger * float(risen));
}

Tween PnlTomb::PlayRiseAnim(Node& node, float delay) {
  // Taken before the node is lowered, since the move has to end where the layout put it.
  const Vec2 home = node.AnchoredPosition();
  effects::ResetScale(node, cellStartScale);
  node.SetAnchoredPosition(home - Vec2{0, cellRise});
  Tweens::ScaleTo(&node, 1, cellRiseDuration).SetDelay(delay).SetEase(Ease::OutBack);
  // Returned so that the caller can attach its completion; the scaling runs alongside with the
  // same delay and length.
  return Tweens::Move(&node, home, cellRiseDuration).SetDelay(delay).SetEase(Ease::OutBack);
}

// --- Reviving and releasing

void PnlTomb::OnCellSelected(CelTomb& cell) {
  if (selected.Get() == &cell) return;
  // One grave at a time shows its actions.
  if (selected) selected->HideActions();
  selected = &cell;
  const auto servant = FindServant(cell.UID());
  if (!servant) return;
  const int cost = PlayerData::GetReviveCost(servant->Level());
  // The second argument tells the cell whether the player's gold covers the cost.
  cell.ShowActions(cost, DataManager::GetPlayerData().Gold() >= cost);
}

void PnlTomb::OnRevive(const std::string& uid) {
  const auto servant = FindServant(uid);
  if (!servant) return;
  if (!TombSystem::TryRevive(*servant)) return UIManager::TellMe("金币不足");
  UIManager::TellMe(Format("{0} 已复活", servant->DisplayName()));
  txtHint->SetText("醒来的同伴，要去编队里重新上阵");
  VacateSelected(uid);
}

// The uid is taken by value because the coroutine still needs it after waiting for the answer,
// when the caller's string may be gone.
Task<> PnlTomb::OnRelease(std::string uid) {
  const auto servant = FindServant(uid);
  if (!servant) co_return UIManager::TellMe("无效的角色");
  // Checked before asking, so a starred servant never gets as far as the question.
  if (servant->Starred()) co_return UIManager::TellMe("星标随从受保护，请先取消星标再超度");
  const bool confirmed = co_await RecCommon::Ask({ReleaseQuestion(*servant), this}, {}, {}, RecCommon::Deed::Final);
  if (!confirmed) co_return;

  const ReleaseResult result = RankSystem::Release(uid, false);
  if (!result.Success) co_return UIManager::TellMe(result.FailReason);
  // Only the human text has a place for the refund; the name still comes from the servant held
  // since before the release.
  const char* toast = result.Race == Race::Human ? "{0} 已超度安息，返还 {1} 水晶" : "{0} 已超度安息";
  UIManager::TellMe(Format(toast, servant->DisplayName(), result.RefundCrystal));
  VacateSelected(uid);
}

void PnlTomb::VacateSelected(const std::string& uid) {
  AudioManager::PlayGraveSound();
  RefreshGold();
  emptied.Add(uid);
  // Clears the selection while taking the grave, so the next tap does not try to hide actions on
  // an emptied one.
  if (const Ref<CelTomb> grave = std::exchange(selected, {})) grave->PlayVacate();
}

Task<> PnlTomb::OnBtnBatchReleaseClick() {
  PlayClickSound();
  const Ref<UIBase> batch = co_await RosterPanels::BatchRelease();
  if (!batch) co_return;
  // A batch may remove servants from different pages, so the list is read anew and shown from the
  // start.
  batch->Closed.Add(this, [this] {
    RefreshFallen();
    ShowPage(0, true);
  });
}

}  // namespace sixfold
