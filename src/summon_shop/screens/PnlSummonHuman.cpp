/*
 * Runs the human summon screen, with its single, free and ten pulls. When idle, it shows the
 * prices and a carousel of portraits from the pool. SummonFlow stops the carousel, plays the
 * video, reveals the recruits in turn and ends at a summary of cells. OnBtnBackClick clears that
 * summary, restores the idle look and starts the carousel again. The flowBusy flag keeps a second
 * request from starting meanwhile.
 */
#include "summon_shop/screens/PnlSummonHuman.h"

#include "data/ConfigManager.h"
#include "data/GameColors.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/SummonPoolConfig.h"
#include "engine/platform/Random.h"
#include "roster/RankSystem.h"
#include "shell/UIManager.h"
#include "shell/ui/GuideTarget.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/PanelEffects.h"
#include "shell/ui/VideoSurface.h"
#include "summon_shop/screens/CelSummonStar.h"
#include "town/GuideManager.h"
#include "town/RedDotSystem.h"

namespace sixfold {
namespace {

// A single result fills the middle of the summary; ten stand in rows of three, four and three.
void PlaceInSummary(Node& cell, size_t index, size_t count) {
  constexpr Vec2 kPlaces[SummonSystem::kTen] = {{-280, 380}, {0, 380}, {280, 380},   {-420, 0}, {-140, 0},
                                                {140, 0},    {420, 0}, {-280, -380}, {0, -380}, {280, -380}};
  // Of ten, index 3 opens the middle row at (-420, 0) and index 7 the last row at (-280, -380).
  // The remainder keeps the index inside the table: an eleventh cell would take the first place
  // again.
  cell.SetAnchoredPosition(count == 1 ? Vec2{} : kPlaces[index % std::size(kPlaces)]);
  cell.SetScale(count == 1 ? 2.2f : 1.15f);
}

void FadeInPortrait(Image& portrait, const std::string& path, float seconds) {
  // If no sprite loads, the portrait keeps the one it has and still fades in.
  if (const Sprite* sprite = Assets::Load<Sprite>(path)) {
    portrait.SetSprite(sprite);
    portrait.SetNativeSize();
  }
  // Made transparent before it is switched on, so that it does not flash up at full strength.
  portrait.SetAlpha(0);
  portrait.SetActive(true);
  Tweens::Alpha(&portrait, 1, seconds);
}

}  // namespace

void PnlSummonHuman::Describe(Fields& fields) {
  SummonPanel::Describe(fields);
  fields("imgBackground", imgBackground)("imgPortraitA", imgPortraitA)("imgPortraitB", imgPortraitB);
  fields("imgWhiteFlash", imgWhiteFlash)("summonBtnGroup", summonBtnGroup)("btnSummonOne", btnSummonOne);
  fields("summaryGroup", summaryGroup)("summaryContainer", summaryContainer)("btnDetail", btnDetail);
  fields("imgDoorway", imgDoorway)("btnClose", btnClose);
  fields("txtCostOne", txtCostOne)("txtCostTen", txtCostTen);
  fields("bgIdleColor", bgIdleColor)("bgBrightenDuration", bgBrightenDuration)("whiteFadeDuration", whiteFadeDuration);
  fields("carouselMaxCount", carouselMaxCount)("carouselInterval", carouselInterval);
  fields("carouselFadeDuration", carouselFadeDuration);
  fields.On<&PnlSummonHuman::OnBtnSummonOneClick>().On<&PnlSummonHuman::OnBtnSummonTenClick>();
  fields.On<&PnlSummonHuman::OnBtnBackClick>();
}

void PnlSummonHuman::Open() {
  pool = ConfigManager::GetSummonPoolConfig(poolId);
  RedDotSystem::MarkSummonPoolsSeen(false);
  // Read before RefreshIdleUI, which may paint this text in the colour of the free pull.
  if (txtCostOne) costNormalColor = txtCostOne->GetColor();
  if (imgBackground) imgBackground->SetColor(bgIdleColor);
  FitStage();
  PlayEntrance();
  RefreshIdleUI();
  Run(RefreshEachDay([this] { RefreshIdleUI(); }));
  StartCarousel();
  GuideTarget::Bind(btnSummonOne.Get(), "BtnSummonOne");
  GuideTarget::Bind(btnClose.Get(), "BtnSummonClose");
}

// --- Idle

// That guide teaches the paid pull with its confirmation.
bool PnlSummonHuman::IsFreeSummonBlockedByGuide() { return GuideManager::RunningGuideId() == "SummonSingle"; }

bool PnlSummonHuman::IsFreeSummonOffered() const {
  // Both the price label and the button handler ask this, so what is offered and what a press does
  // follow the same rule.
  return SummonSystem::HasFreeSummonAvailable(pool) && !IsFreeSummonBlockedByGuide();
}

void PnlSummonHuman::RefreshIdleUI() {
  if (!pool) return;
  ShowBalance();
  ShowPrice(txtCostOne, pool->costSingle);
  ShowPrice(txtCostTen, pool->costTen);
  const bool free = IsFreeSummonOffered();
  // The free label is written over the price set above. Once the free pull is gone, the next
  // refresh leaves the price standing.
  if (free && txtCostOne) {
    txtCostOne->SetText("免费");
    txtCostOne->SetColor(GameColors::Sp);
  }
  if (btnSummonOne) effects::ShowRedDot(freeRedDot, *btnSummonOne, {-12, -12}, free);
}

void PnlSummonHuman::SetIdleElementsVisible(bool visible) {
  // Nothing is redrawn here, so a caller whose prices may have changed also calls RefreshIdleUI,
  // as OnBtnBackClick does.
  for (const Ref<Node>& element : {summonBtnGroup, btnDetail, btnClose, crystalGroup}) Show(element, visible);
}

void PnlSummonHuman::OnBtnSummonOneClick() {
  // Decided anew at the press and not from the label, which may have been drawn before the free
  // pull was used or a guide began.
  if (IsFreeSummonOffered())
    RequestFreeSummon();
  else
    RequestSummon(1);
}

void PnlSummonHuman::OnBtnSummonTenClick() { RequestSummon(SummonSystem::kTen); }

void PnlSummonHuman::RequestFreeSummon() {
  if (flowBusy) return;
  PlayClickSound();
  Present(SummonSystem::TryFreeSummon(pool));
  // If no flow has begun, the player is still on the idle screen and the offer is drawn again.
  // Otherwise OnBtnBackClick does it after the summary.
  if (!flowBusy) RefreshIdleUI();
}

void PnlSummonHuman::RequestSummon(int count) {
  if (flowBusy) return;
  PlayClickSound();
  // Any count other than kTen is charged the single price, so this suits requests for one or ten
  // only. A missing pool gives 0.
  const int price = !pool ? 0 : count == SummonSystem::kTen ? pool->costTen : pool->costSingle;
  std::string question = Format("消耗 {0} 水晶进行 {1} 次招募，确定吗？", price, count);
  // The warning needs the whole pool to be full: one human with room left is enough to omit it.
  if (pool && !std::ranges::any_of(pool->humanPool, RankSystem::HasRoomForHuman, &ConfigRef<CharacterConfig>::Id))
    question += Format("\n每位人类都已满员，每次只会返还 {0} 水晶！", RankSystem::kDuplicateHumanCrystal);
  ConfirmAndSummon(count, price, question);
}

// --- The summon

Routine PnlSummonHuman::SummonFlow() {
  // Cleared for each summon, or a skip from the last one would suppress the reveals of this one.
  skipAll = false;
  StopCarousel();
  co_await Tweens::ColorTo(imgBackground.Get(), kWhite, bgBrightenDuration);
  co_await PlayFullscreenVideo(summonVideoPath, "招募动画视频准备超时，直接进入揭晓：");
  if (rawSummonVideo) rawSummonVideo->Release();
  Show(imgDoorway, true);  // the door stays open behind the recruits
  // The flash starts fully white in the same step in which the video goes and the door appears,
  // and so hides the change.
  co_await FlashWhite();

  // The callback is handed to the reveal, so it carries a Ref and tests it instead of relying on
  // the panel still being there.
  const auto onSkipAll = [panel = Ref<PnlSummonHuman>(this)] {
    if (panel) panel->OnSkipAllRequested();
  };
  // The skip is tested before each recruit, so those not yet shown are left out and the summary
  // comes next. A result without a character config is passed over.
  for (size_t i = 0; i < results.size() && !skipAll; ++i)
    if (const CharacterConfig* character = ConfigManager::FindCharacterConfig(results[i].CharacterId))
      co_await UIManager::PlaySummonReveal(character->characterName, character->spritePath, {}, onSkipAll);
  Show(imgDoorway, false);
  ShowSummary();
}

Routine PnlSummonHuman::FlashWhite() {
  if (!imgWhiteFlash) co_return;
  // Opaque before it is switched on, so that its first visible frame is already white.
  imgWhiteFlash->SetAlpha(1);
  imgWhiteFlash->SetActive(true);
  co_await Tweens::Alpha(imgWhiteFlash.Get(), 0, whiteFadeDuration);
  imgWhiteFlash->SetActive(false);
}

void PnlSummonHuman::ShowSummary() {
  Show(summaryGroup, true);
  if (!summaryContainer) return;
  for (const SummonResult& result : results) {
    const CharacterConfig* character = ConfigManager::FindCharacterConfig(result.CharacterId);
    if (!character) continue;
    const Ref<CelSummonStar> cell = UIManager::AddCell<CelSummonStar>(summaryContainer, this).Result();
    // The place comes from the cells made so far, not from the result's index, so a skipped result
    // leaves no gap in the middle. The layout still goes by the full result count.
    PlaceInSummary(cell->GetNode(), summaryCells.size(), results.size());
    cell->ResetToEmpty();
    cell->ShowRevealed(result, character);
    summaryCells.push_back(cell);
  }
}

void PnlSummonHuman::OnBtnBackClick() {
  PlayClickSound();
  // The exchange empties the list before the cells are destroyed, so the next summary starts at
  // place 0 again.
  for (const Ref<CelSummonStar>& cell : std::exchange(summaryCells, {}))
    if (cell) Destroy(&cell->GetNode());
  Show(summaryGroup, false);
  // Takes back the brightening to white done by SummonFlow.
  if (imgBackground) imgBackground->SetColor(bgIdleColor);
  EndFlow();
  RefreshIdleUI();
  StartCarousel();
  // Comes last, when the screen is idle again and a guide can point at its buttons.
  GuideManager::TryTrigger(GuideEventType::SummonFlowFinished, "PnlSummonHuman");
}

// --- The portraits

void PnlSummonHuman::StartCarousel() {
  // Ends any earlier run first, so that two carousels never move the same two images.
  StopCarousel();
  if (!imgPortraitA || !imgPortraitB || !pool) return;
  std::vector<std::string> paths;
  for (const auto& entry : pool->humanPool)
    if (entry && !entry.Get()->spritePath.empty()) paths.push_back(entry.Get()->spritePath);
  Random::Shuffle(paths);
  // Shuffled before it is cut, so the choice varies: of twelve portraits and a maximum of five, a
  // random five remain. A negative maximum counts as 0 and leaves no carousel.
  if (std::ssize(paths) > carouselMaxCount) paths.resize(size_t(std::max(0, carouselMaxCount)));
  if (!paths.empty()) carousel = Run(Carousel(std::move(paths)));
}

void PnlSummonHuman::StopCarousel() {
  // The routine is ended before the fades are killed, since it could otherwise start new ones on
  // the hidden portraits.
  carousel.End();
  for (const Ref<Image>& portrait : {imgPortraitA, imgPortraitB}) {
    Tweens::Kill(portrait.Get());
    Show(portrait, false);
  }
}

Routine PnlSummonHuman::Carousel(std::vector<std::string> paths) {
  Ref<Image> front = imgPortraitA, back = imgPortraitB;
  // Needs at least one path, which StartCarousel makes sure of. A single portrait fades in and
  // stays.
  FadeInPortrait(*front, paths[0], carouselFadeDuration);
  if (paths.size() == 1) co_return;
  // With three paths, next runs 1, 2, 0, 1 and so on, since path 0 is already on show.
  for (size_t next = 1;; next = (next + 1) % paths.size()) {
    co_await Seconds(carouselInterval);
    // This fade is not awaited and runs alongside the one below, which makes a cross-fade. The
    // swap then turns the hidden image into the one for the next portrait.
    FadeInPortrait(*back, paths[next], carouselFadeDuration);
    co_await Tweens::Alpha(front.Get(), 0, carouselFadeDuration);
    front->SetActive(false);
    std::swap(front, back);
  }
}

}  // namespace sixfold
