/*
 * Pages through the codex by race and opens a character's detail on a tap. Open and TurnPage set
 * pageIndex, and BuildPageAsync derives the heading, the count, the dots and the cells from it.
 * The same rebuild runs when a detail closes, so the page shows what was claimed there.
 */
#include "collection/screens/PnlCodex.h"

#include "collection/CodexSystem.h"
#include "collection/screens/CelCodex.h"
#include "collection/screens/PnlCodexDetail.h"
#include "data/configs/CharacterConfig.h"
#include "roster/CharacterFilterState.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/ui/PanelEffects.h"

namespace sixfold {
namespace {

constexpr Race kRaceOrder[] = {Race::Human, Race::Monster, Race::Chaos};

}  // namespace

void PnlCodex::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("canvasGroup", canvasGroup, ".")("txtRaceName", txtRaceName)("txtCount", txtCount);
  fields("scrollView", scrollView)("dots", dots)("entranceDuration", entranceDuration);
  fields("dotActiveColor", dotActiveColor)("dotIdleColor", dotIdleColor);
  fields.On<&PnlCodex::OnBtnPrevClick>().On<&PnlCodex::OnBtnNextClick>().On<&PnlCodex::OnBtnCloseClick>();
}

void PnlCodex::Open() {
  // Comes before the page is built, since its count and cells read the codex's state.
  CodexSystem::RefreshFromServants();
  pageIndex = 0;
  effects::FadeIn(canvasGroup, entranceDuration);
  BuildPageAsync();
}

void PnlCodex::TurnPage(int step) {
  AudioManager::PlayPageSound();
  const int target = pageIndex + step;
  // The pages do not wrap around: of the indices 0 to 2, a step back from 0 gives -1 and is
  // ignored, though the page sound has already played.
  if (target < 0 || target >= std::ssize(kRaceOrder)) return;
  pageIndex = target;
  // The new page starts at the top, not where the last one was scrolled to.
  scrollView->SetPosition({});
  BuildPageAsync();
}

Task<> PnlCodex::BuildPageAsync() {
  const Race race = kRaceOrder[pageIndex];
  const CodexSystem::Entries entries = CodexSystem::GetEntries(race);
  txtRaceName->SetText(std::string(CharacterFilterState::RaceName(race)));
  txtCount->SetText(Format("已解锁 {0}/{1}", std::ranges::count_if(entries, CodexSystem::IsUnlocked), entries.size()));
  for (int i = 0; i < std::ssize(dots); ++i) dots[size_t(i)]->SetColor(i == pageIndex ? dotActiveColor : dotIdleColor);
  co_await RebuildList<CelCodex>(scrollView->Content(), entries, [this](CelCodex& cell, const CharacterConfig* config) {
    const bool unlocked = CodexSystem::IsUnlocked(config);
    cell.SetData(*config, unlocked, [this](const std::string& characterId) { OnCellClick(characterId); });
    // A locked entry gets no red dot, whatever CodexSystem has claimable for it.
    cell.SetRedDot(unlocked && CodexSystem::HasClaimable(config->characterId));
  });
}

// The id is taken by value because the coroutine outlives the tap: a reference could be dead once
// the panel has opened.
Task<> PnlCodex::OnCellClick(std::string characterId) {
  const Ref<PnlCodexDetail> detail = co_await UIManager::OpenPanel<PnlCodexDetail>();
  detail->Open(characterId);
  detail->Closed.Add(this, [this] { BuildPageAsync(); });
}

void PnlCodex::OnBtnCloseClick() {
  PlayClickSound();
  Close();
}

}  // namespace sixfold
