/*
 * Carries a summon from the price check to the result. ConfirmAndSummon checks pool and balance,
 * asks the player and hands the batch to Present, which stores the results, marks the panel busy
 * and starts the derived class's SummonFlow. EndFlow undoes what Present set up, so a flow has to
 * end with it before the panel can be closed by its button or accept another confirmed summon.
 */
#include "summon_shop/screens/SummonPanel.h"

#include "data/GameColors.h"
#include "engine/media/VideoClip.h"
#include "engine/ui/Pointer.h"
#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/VideoSurface.h"
#include "summon_shop/screens/TipSummonDetail.h"

namespace sixfold {

SummonPanel::SummonPanel(std::string poolId, float stageArtWidth, std::string summonVideoPath)
    : StagePanel(stageArtWidth), poolId(std::move(poolId)), summonVideoPath(std::move(summonVideoPath)) {}

void SummonPanel::Describe(Fields& fields) {
  StagePanel::Describe(fields);
  fields("poolId", poolId)("summonVideoPath", summonVideoPath)("videoPrepareTimeout", videoPrepareTimeout);
  fields("rawSummonVideo", rawSummonVideo)("crystalGroup", crystalGroup)("txtCrystal", txtCrystal);
  fields.On<&SummonPanel::OnBtnDetailClick>().On<&SummonPanel::OnBtnCloseClick>();
}

void SummonPanel::ShowBalance() const {
  if (pool) ShowText(txtCrystal, ToText(SummonSystem::GetBalance(*pool)));
}

void SummonPanel::ShowPrice(const Ref<Text>& label, int price) const {
  if (!label) return;
  label->SetText(ToText(price));
  // Without a pool there is no balance to compare, so the normal color is used. A balance equal to
  // the price counts as enough.
  label->SetColor(pool && SummonSystem::GetBalance(*pool) < price ? GameColors::Lack : costNormalColor);
}

Task<> SummonPanel::ConfirmAndSummon(int count, int price, std::string question) {
  if (!pool) co_return UIManager::TellMe("卡池尚未配置");
  if (SummonSystem::GetBalance(*pool) < price) co_return UIManager::TellMe(SummonSystem::GetLackMessage(*pool));
  // Pool and directed character are taken before the question, so the summon uses what was valid
  // when the player was asked, even if the selection changes during the wait.
  const SummonPoolConfig* asked = pool;
  const CharacterConfig* directed = DirectedSelection();
  const bool confirmed = co_await RecCommon::Ask({std::move(question), this});
  // flowBusy is read after the wait because another summon may have started while the question was
  // open.
  if (confirmed && !flowBusy) Present(SummonSystem::TrySummon(asked, count, directed));
}

void SummonPanel::Present(SummonBatch batch) {
  // A failed batch returns before any state changes, so the idle screen stays as it is and EndFlow
  // is not needed.
  if (!batch.Success) return UIManager::TellMe(batch.FailReason);
  results = std::move(batch.Results);
  flowBusy = true;
  SetIdleElementsVisible(false);
  musicPause.emplace();
  Run(SummonFlow());
}

void SummonPanel::EndFlow() {
  results.clear();
  flowBusy = false;
  musicPause.reset();
  SetIdleElementsVisible(true);
}

Routine SummonPanel::PlayFullscreenVideo(std::string address, std::string timeoutWarning) {
  const VideoClip* clip = rawSummonVideo && !address.empty() ? Assets::Load<VideoClip>(address) : nullptr;
  if (!clip) co_return;
  co_await rawSummonVideo->Prepare(clip, videoPrepareTimeout);
  // A clip that is not ready within the timeout is skipped with a warning, and the calling flow
  // goes on without the video.
  if (!rawSummonVideo->IsPrepared()) {
    Log::Warning(timeoutWarning + std::string(clip->Name()));
    co_return;
  }
  co_await rawSummonVideo->PlayOnce(videoFadeDuration, Input::PressedNow);
  rawSummonVideo->Player().Pause();
}

void SummonPanel::OnBtnDetailClick() {
  PlayClickSound();
  UIManager::OpenPanel<TipSummonDetail>().Result()->Show(pool, DirectedSelection());
}

void SummonPanel::OnBtnCloseClick() {
  if (flowBusy) return;
  PlayClickSound();
  Close();
}

}  // namespace sixfold
