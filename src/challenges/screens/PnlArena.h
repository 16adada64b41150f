/*
 * Declares the arena panel, whose methods are split between two source files but work on the same
 * curPage and sweepChecked. Changing the page goes through ShowPage, so that formation and display
 * follow it; Refresh redraws the current page without switching the formation.
 */
#pragma once
#include <optional>

#include "challenges/screens/ChallengePanel.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"

namespace sixfold {

struct LootEntry;

// The lords, the tower and the three arenas, a page each. The page's formation is the active party while it is shown.
// The lords' page is in PnlArena_lord.cpp.
class PnlArena : public ChallengePanel {
 public:
  // The values serve as indexes into the page table and as steps for TurnPage, so they must stay
  // consecutive from zero.
  enum class ArenaPage { Lord, Tower, Human, Monster, Chaos };
  // Must equal the number of ArenaPage values; it sizes the table and bounds TurnPage.
  static constexpr int kPageCount = 5;

  void Open();
  void Refresh();
  // Ignores an empty id.
  void OnLordSelected(const std::string& characterId);
  void OnBtnPrevClick() { TurnPage(-1); }
  void OnBtnNextClick() { TurnPage(1); }
  void OnBtnChallengeClick();
  void OnBtnFormationClick();
  void OnBtnCloseClick();
  void OnBtnSweepToggleClick();
  Task<> OnBtnSweepTicketClick();
  void OnBtnSwitchLordClick();
  void Describe(Fields& fields) override;

 private:
  std::optional<ArenaType> CurArenaType() const;  // none on the lords' page
  // Explore on the lords' page, otherwise the key of the arena type.
  FormationKey CurFormationKey() const;
  void TurnPage(int step);
  void ShowPage(ArenaPage page);
  void RefreshLadder(ArenaType type);
  void ShowEnemy(const std::string& characterId);
  void ShowRewards(std::vector<LootEntry> rewards);
  Task<> ChallengeLadder(ArenaType type);
  void OpenFormation();

  void RefreshLord();
  void RefreshLordBadge();
  Routine FollowTheDay();
  void RefreshSweepTickets();
  void ApplySweepToggle();
  Task<> ChallengeLord();
  void Sweep(const std::string& lordId);

  Ref<CanvasGroup> canvasGroup;
  Ref<Image> imgBg, imgPortrait;
  Ref<Text> txtTitle, txtEnemyName, txtStage, txtRequire, txtLordBadge, txtChallenge, txtCost, txtSweepTicket;
  Ref<Button> btnChallenge;
  Ref<Node> btnPrev, btnNext, bossMark, rewardContainer, costRow;
  Ref<Node> btnSwitchLord, switchLordRedDot, btnSweepTicket, sweepToggleRoot, imgSweepCheck;
  float entranceDuration = 0.35f, portraitScale = 0.75f;

  ArenaPage curPage = ArenaPage::Lord;
  // Whether the challenge button sweeps instead of fighting; Refresh clears it when the toggle is
  // hidden.
  bool sweepChecked = false;
};

}  // namespace sixfold
