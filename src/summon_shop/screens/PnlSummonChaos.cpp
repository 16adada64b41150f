/*
 * Runs the idle side of the chaos summon: its pages, prices, pity count, background and directed
 * character. Open loads the pools and calls ApplyPage, which makes pools[pageIndex] the current
 * pool and redraws the screen from it. SetIdleElementsVisible is the common way back to the idle
 * state, and it refreshes the texts whenever it shows them. The directed choice feeds into the
 * price, so changes to it end in RefreshIdleUI. While flowBusy is raised, the buttons handled here
 * do nothing.
 */
#include "summon_shop/screens/PnlSummonChaos.h"

#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/SummonPoolConfig.h"
#include "shell/UIManager.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/VideoSurface.h"
#include "summon_shop/screens/CelSummonStar.h"
#include "summon_shop/screens/PnlSummonDirectedPick.h"
#include "town/RedDotSystem.h"

namespace sixfold {
namespace {

// Only the tints for the chosen state are fixed here; Open reads the others from the parts
// themselves.
constexpr Color kCheckBoxOnColor{0.62f, 0.52f, 0.22f, 1};
constexpr Color kDirectedSlotOnColor{0.36f, 0.28f, 0.12f, 0.95f};

}  // namespace

void PnlSummonChaos::Describe(Fields& fields) {
  SummonPanel::Describe(fields);
  fields("rawBgVideo", rawBgVideo)("imgUpPortrait", imgUpPortrait)("imgConstellation", imgConstellation);
  fields("castGroup", castGroup)("starContainer", starContainer)("summonGroup", summonGroup);
  fields("txtCost", txtCost)("txtCostOriginal", txtCostOriginal)("txtPoolTitle", txtPoolTitle)("txtPity", txtPity);
  fields("btnDirected", btnDirected)("imgDirectedBox", imgDirectedBox)("imgDirectedCheck", imgDirectedCheck);
  fields("btnDirectedSlot", btnDirectedSlot)("imgDirectedHead", imgDirectedHead);
  fields("txtDirectedHint", txtDirectedHint)("txtDirectedName", txtDirectedName);
  fields("btnPagePrev", btnPagePrev)("btnPageNext", btnPageNext)("btnRevealAll", btnRevealAll)("btnBack", btnBack);
  fields("btnDetail", btnDetail)("btnClose", btnClose);
  fields("bgVideoPath", bgVideoPath)("constellationSpritePath", constellationSpritePath);
  fields("starLightInterval", starLightInterval)("chaosPreDelay", chaosPreDelay);
  fields("chaosPostInterval", chaosPostInterval);
  fields("pityWarnThreshold", pityWarnThreshold)("pityWarnColor", pityWarnColor);
  fields.On<&PnlSummonChaos::OnBtnSummonClick>().On<&PnlSummonChaos::OnBtnDirectedClick>();
  fields.On<&PnlSummonChaos::OnBtnDirectedSlotClick>().On<&PnlSummonChaos::OnBtnPagePrevClick>();
  fields.On<&PnlSummonChaos::OnBtnPageNextClick>().On<&PnlSummonChaos::OnBtnRevealAllClick>();
  fields.On<&PnlSummonChaos::OnBtnBackClick>();
}

void PnlSummonChaos::Open() {
  pools = SummonSystem::GetUnlockedChaosPools();
  // With no unlocked pool the screen falls back to the pool named by poolId. ApplyPage then leaves
  // it in place, and neither page button appears.
  if (pools.empty()) pool = ConfigManager::GetSummonPoolConfig(poolId);
  RedDotSystem::MarkSummonPoolsSeen(true);
  // The colours must be read before ApplyPage, whose refresh may tint these parts; a tint read
  // here would pass for the normal colour ever after.
  if (txtPity) pityNormalColor = txtPity->GetColor();
  if (txtCost) costNormalColor = txtCost->GetColor();
  if (imgDirectedBox) directedBoxOffColor = imgDirectedBox->GetColor();
  if (btnDirectedSlot) directedSlotOffColor = btnDirectedSlot->GetColor();
  FitStage();
  PlayEntrance();
  ApplyPage();
  if (!constellationSpritePath.empty()) ShowPicture(imgConstellation, constellationSpritePath);
  CreateStars();
  Run(RefreshEachDay([this] { RefreshPools(); }));
}

// Creates one star for each anchor. The anchors' order becomes the order of starCells, and result
// i later lights star i.
void PnlSummonChaos::CreateStars() {
  if (!starContainer) return;
  for (Node* anchor : starContainer->Children()) {
    const Ref<CelSummonStar> star = UIManager::AddCell<CelSummonStar>(anchor, this).Result();
    const float width = anchor->Size().x;
    // Fits the star to its anchor: an anchor half as wide as kBaseSize gives a scale of 0.5. A
    // width of 0 gives 1, as the star would otherwise vanish.
    star->GetNode().SetScale(width > 0 ? width / CelSummonStar::kBaseSize : 1);
    star->SetUIPos({});
    star->ResetToEmpty();
    starCells.push_back(star);
  }
}

// --- Pages

const CharacterConfig* PnlSummonChaos::UpCharacter() const { return pool ? pool->upCharacter.Get() : nullptr; }

// Whether the limited pool is open is known only with network time. The shown page stays.
void PnlSummonChaos::RefreshPools() {
  pools = SummonSystem::GetUnlockedChaosPools();
  // If the shown pool has left the list, find returns the end. With three pools left, pageIndex
  // becomes 3: the next button is hidden, and the previous one leads to page 2, the last.
  pageIndex = int(std::ranges::find(pools, pool) - pools.begin());
  RedDotSystem::MarkSummonPoolsSeen(true);
  if (!flowBusy) SetIdleElementsVisible(true);  // a summon or an introduction shows them at its end
}

void PnlSummonChaos::SwitchPage(int step) {
  const int page = pageIndex + step;
  // The bounds are checked before the sound, so a step off either end is silent. With three pools,
  // pages 0 to 2 are accepted. std::ssize is signed, which keeps the comparison with an int sound.
  if (flowBusy || page < 0 || page >= std::ssize(pools)) return;
  PlayClickSound();
  pageIndex = page;
  ApplyPage();
}

void PnlSummonChaos::ApplyPage() {
  if (!pools.empty()) pool = pools[size_t(pageIndex)];
  // Cleared before the refresh below, which would otherwise price the new page with its directed
  // character. The choice itself stays in directedSelections.
  directedChecked = false;
  SetIdleElementsVisible(true);
  RefreshIdleStage();
  if (!UpCharacter() || RedDotSystem::IsUpIntroSeen(pool->poolId)) return;
  // Marked before the introduction runs, so that it is not offered again even if it is cut short.
  RedDotSystem::MarkUpIntroSeen(pool->poolId);
  Run(UpIntroRoutine());
}

void PnlSummonChaos::SetIdleElementsVisible(bool visible) {
  for (const Ref<Node>& element : {summonGroup, btnDetail, btnClose, crystalGroup}) Show(element, visible);
  Show(txtPoolTitle, visible);
  // A pool with a pityCount of 0 or less has no guarantee to count down to, so the text stays
  // hidden.
  Show(txtPity, visible && pool && pool->pityCount > 0);
  Show(btnPagePrev, visible && pageIndex > 0);
  Show(btnPageNext, visible && pageIndex + 1 < std::ssize(pools));
  // Refreshing only on showing is enough, since whatever changed while the parts were hidden is
  // picked up here.
  if (visible) RefreshIdleUI();
}

void PnlSummonChaos::RefreshIdleUI() {
  const SummonSystem::TenCost cost = SummonSystem::GetTenCost(pool, DirectedSelection());
  ShowBalance();
  ShowPrice(txtCost, cost.Price);
  Show(txtCostOriginal, cost.FirstDiscount);
  // The second line is the pool's full price, struck through: a costTen of 1000 appears there as
  // 1000, beside the price to pay in txtCost.
  if (cost.FirstDiscount) ShowText(txtCostOriginal, Format("首次十连五折\n<s>{0}</s>", pool->costTen));
  const CharacterConfig* up = UpCharacter();
  ShowText(txtPoolTitle, up ? Format("限定招募·{0}", up->characterName) : "占星招募");
  RefreshPity();
  RefreshDirectedUI();
}

void PnlSummonChaos::RefreshPity() {
  // The pulse loops without end, so the old one is stopped before the text is reused. SetColor
  // below then restores the alpha it left behind.
  pityTween.Kill();
  if (!txtPity || !pool || pool->pityCount <= 0) return;
  const PlayerData& player = DataManager::GetPlayerData();
  const bool firstTenDone = player.AstralFirstTenDone();
  // With a pityCount of 60 and 56 pulls counted, 4 are left, which is within the default threshold
  // of 5 and starts the warning. The count never drops below 1. Until the first ten pulls are done
  // the text shows kTen, without a warning.
  const int left =
      firstTenDone ? std::max(1, pool->pityCount - player.GetSummonPity(pool->poolId)) : SummonSystem::kTen;
  const bool near = firstTenDone && left <= pityWarnThreshold;
  txtPity->SetText(Format("再抽 {0} 次必得混沌角色", left));
  txtPity->SetColor(near ? pityWarnColor : pityNormalColor);
  if (near) pityTween = Tweens::Alpha(txtPity.Get(), 0.45f, 0.7f).SetEase(Ease::InOutSine).SetLoops(-1, LoopType::Yoyo);
}

void PnlSummonChaos::RefreshIdleStage() {
  const CharacterConfig* up = UpCharacter();
  const bool hasPortrait = ShowPicture(imgUpPortrait, up ? up->spritePath : "");
  if (hasPortrait) imgUpPortrait->SetNativeSize();
  Show(imgUpPortrait, hasPortrait);
  RefreshCast();
  // A featured character's own video wins; without one the page uses the shared backdrop.
  StartBgVideo(up && !up->videoPath.empty() ? up->videoPath : bgVideoPath);
}

// A pool that features nobody shows the heads of its chaos beings around the astrolabe.
void PnlSummonChaos::RefreshCast() {
  if (!castGroup) return;
  const SummonSystem::Characters cast = SummonSystem::GetDirectedCandidates(UpCharacter() ? nullptr : pool);
  for (size_t i = 0; Node * medal : castGroup->Children()) {
    // Medals beyond the end of the cast are hidden: with six medals and four candidates, the last
    // two disappear.
    medal->SetActive(i < cast.size());
    if (i < cast.size()) ShowPicture(medal->Find("MaskCircle/ImgHead")->Get<Image>(), cast[i]->headPath);
    ++i;
  }
}

// Pages that share a video let it run on.
void PnlSummonChaos::StartBgVideo(const std::string& address) {
  // The exchange stores the new address and compares the old one, so asking for the same video
  // again returns here. An empty address is turned away first and leaves the record as it was.
  if (!rawBgVideo || address.empty() || std::exchange(shownBgVideo, address) == address) return;
  // A start still waiting for the former video is ended, so that it cannot put that video up after
  // the new one.
  bgVideoStart.End();
  bgVideoStart = Run(rawBgVideo->PlayLoop(address, videoFadeDuration, "[PnlSummonChaos] 背景视频准备超时："));
}

void PnlSummonChaos::OnBtnSummonClick() {
  if (flowBusy) return;
  PlayClickSound();
  const CharacterConfig* directed = DirectedSelection();
  // One price serves both the question and the summon, so the player confirms the amount that is
  // passed on.
  const int price = SummonSystem::GetTenCost(pool, directed).Price;
  ConfirmAndSummon(
      SummonSystem::kTen, price,
      directed ? Format("消耗 {0} 混沌水晶进行 10 次占星招募（定向：{1}），确定吗？", price, directed->characterName)
               : Format("消耗 {0} 混沌水晶进行 10 次占星招募，确定吗？", price));
}

// --- The directed character

const CharacterConfig* PnlSummonChaos::DirectedSelection() const {
  // Gives null when the box is unticked, when the pool allows no directed pull, or when nobody is
  // chosen. Callers take null as an ordinary summon.
  if (!directedChecked || !SummonSystem::IsDirectedEnabled(pool)) return nullptr;
  const auto chosen = directedSelections.find(pool->poolId);
  return chosen == directedSelections.end() ? nullptr : chosen->second;
}

void PnlSummonChaos::RefreshDirectedUI() {
  const CharacterConfig* chosen = DirectedSelection();
  Show(btnDirected, SummonSystem::IsDirectedEnabled(pool));
  Show(imgDirectedCheck, directedChecked);
  if (imgDirectedBox) imgDirectedBox->SetColor(directedChecked ? kCheckBoxOnColor : directedBoxOffColor);
  // The slot follows the tick and not the choice: a ticked box without a character shows the slot
  // with its hint, and the price stays the ordinary one.
  Show(btnDirectedSlot, directedChecked);
  if (btnDirectedSlot) btnDirectedSlot->SetColor(chosen ? kDirectedSlotOnColor : directedSlotOffColor);
  Show(txtDirectedHint, !chosen);
  Show(txtDirectedName, chosen != nullptr);
  if (chosen) ShowText(txtDirectedName, chosen->characterName);
  ShowPicture(imgDirectedHead, chosen ? chosen->headPath : "");
}

void PnlSummonChaos::OnBtnDirectedClick() {
  if (flowBusy || !SummonSystem::IsDirectedEnabled(pool)) return;
  PlayClickSound();
  directedChecked = !directedChecked;
  // Ticking the box again brings back the choice remembered for this pool, so the prompt appears
  // only when there is none.
  if (directedChecked && !DirectedSelection()) UIManager::TellMe("点击头像框选择定向角色");
  RefreshIdleUI();
}

void PnlSummonChaos::OnBtnDirectedSlotClick() {
  if (flowBusy || !SummonSystem::IsDirectedEnabled(pool)) return;
  PlayClickSound();
  const Ref<PnlSummonDirectedPick> pick = UIManager::OpenPanel<PnlSummonDirectedPick>().Result();
  // The popup holds a Ref to this panel and tests it on the way back, so a pick made after the
  // panel has gone is dropped.
  pick->Open(pool, DirectedSelection(), [panel = Ref<PnlSummonChaos>(this)](const CharacterConfig* character) {
    if (panel) panel->OnDirectedPicked(character);
  });
}

void PnlSummonChaos::OnDirectedPicked(const CharacterConfig* character) {
  if (!pool) return;
  // Null is stored when the player clears the choice; DirectedSelection then answers as if there
  // were no entry. The tick stays as it was.
  directedSelections[pool->poolId] = character;
  RefreshIdleUI();
}

}  // namespace sixfold
