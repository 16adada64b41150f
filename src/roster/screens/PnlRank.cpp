/*
 * Runs the screen where human and chaos characters rise in rank and where chaos essence is used or
 * refunded. The wheel holds the selection and calls back into RefreshSelection, which fills either
 * the crystal slider or the shadow count and thereby settles rankReady. The slider spends nothing:
 * only a click on the portrait or shadow while rankReady is set runs the rule. Rank-ups and
 * essence use record the standing before the rule, since the servant is changed in place, and then
 * hand it to PlayCeremony. While that plays, performing blocks further actions.
 */
#include "roster/screens/PnlRank.h"

#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/GameColors.h"
#include "data/LootEntry.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "data/configs/CharacterConfig.h"
#include "engine/assets/Assets.h"
#include "explore/ExploreData.h"
#include "roster/RankSystem.h"
#include "roster/screens/CelCharacter.h"
#include "roster/screens/CharacterWheel.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlItemGain.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/PanelEffects.h"
#include "shell/ui/VideoSurface.h"
#include "town/RedDotSystem.h"

namespace sixfold {
namespace {

constexpr const char* kBgVideoPath = "Assets/Videos/UI/Bg_Rank.mp4";
constexpr float kBgVideoPrepareTimeout = 5;
constexpr float kLockTipInterval = 0.6f;
constexpr float kPortraitPopScale = 0.94f, kEssencePulseScale = 1.12f;
constexpr Color kHoldLackColor{0.85f, 0.25f, 0.25f, 1};

// Works on its own copy of the list, so dropping the monsters does not touch the player's data.
// The order of the rest is kept.
CharacterWheel::Members BuildCandidates() {
  CharacterWheel::Members members = DataManager::GetExploreData().GetSortedServants();
  std::erase_if(members, [](const auto& member) { return member->GetRace() == Race::Monster; });
  return members;
}

void SetRankDot(CelCharacter& cell, const CharacterData& member) {
  cell.SetRankRedDot(RedDotSystem::HasChaosRankUpRedDot(member.BoundServant().get()));
}

// A copy of the figures, not a view of the servant, so that one taken before a rule can be
// compared with one taken after it. Aptitudes follow the order of kPrimaryKeys.
RankCeremony::Standing StandingOf(const Servant& servant) {
  RankCeremony::Standing standing{servant.rank};
  for (size_t i = 0; i < standing.aptitudes.size(); ++i)
    standing.aptitudes[i] = RankSystem::GetEffectiveAptitude(&servant, kPrimaryKeys[i], false);
  return standing;
}

}  // namespace

void PnlRank::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgBg", imgBg)("regularUi", regularUi)("selectionRoot", selectionRoot)("txtEmpty", txtEmpty);
  fields("btnClose", btnClose)("btnLeft", btnLeft)("btnRight", btnRight)("wheel", wheel);
  fields("txtName", txtName)("txtLevel", txtLevel)("txtRankInfo", txtRankInfo);
  // The stars are gathered by a path with a wildcard, and RefreshRankInfo loops over as many as
  // were found.
  fields("rankStars", rankStars, "RegularUi/SelectionRoot/RankStars/*");
  fields("portraitRoot", portraitRoot)("imgGlow", imgGlow)("imgSilhouette", imgSilhouette);
  fields("imgPortrait", imgPortrait)("btnPortrait", btnPortrait);
  fields("crystalRoot", crystalRoot)("slider", slider)("txtInvest", txtInvest)("txtHold", txtHold);
  fields("shadowRoot", shadowRoot)("btnShadow", btnShadow)("imgShadowHead", imgShadowHead);
  fields("imgChaosShadow", imgChaosShadow)("txtShadowCount", txtShadowCount);
  fields("txtEssenceCount", txtEssenceCount)("essenceIcon", essenceIcon)("btnEssenceRefundRoot", btnEssenceRefundRoot);
  fields("group", group, ".")("ceremony", ceremony);
  fields("breathScale", breathScale)("breathDuration", breathDuration)("glowAlpha", glowAlpha);
  fields("portraitScale", portraitScale)("introDuration", introDuration)("bgVideoFadeDuration", bgVideoFadeDuration);
  fields.On<&PnlRank::OnBtnEssenceClick>().On<&PnlRank::OnBtnEssenceRefundClick>();
}

void PnlRank::Open(const std::string& uid) {
  BindControls();
  VideoSurface* video = VideoSurface::Create("RawBgVideo", &imgBg->GetNode());
  // Runs alongside the rest of Open, so the panel does not wait for the video; the background
  // image stays if it is not ready in time.
  Run(video->PlayLoop(kBgVideoPath, bgVideoFadeDuration, "进阶背景视频准备超时，保持背景图：", kBgVideoPrepareTimeout));
  // Setup comes first, so that the refresh callback is in place when Rebuild selects the servant.
  // The scale below depends on the rankReady it settles.
  wheel->Setup(this, SetRankDot, [this] { RefreshSelection(); });
  wheel->Rebuild(BuildCandidates(), uid);

  effects::FadeIn(group, introDuration);
  wheel->PlayIntro(introDuration);
  portraitRoot->SetScale(rankReady ? 1 : kPortraitPopScale);
  // A portrait that is already ready is breathing, and SetBreathing works on the same
  // portraitRoot, so the entrance pop is left out for it.
  if (!rankReady) Tweens::ScaleTo(portraitRoot.Get(), 1, introDuration).SetEase(Ease::OutBack);
}

// During a ceremony its layer takes every touch, so none of these can be pressed.
void PnlRank::BindControls() {
  Bind(btnClose.Get(), [this] { Close(); });
  Bind(btnLeft.Get(), [this] { wheel->SnapBy(-1); });
  Bind(btnRight.Get(), [this] { wheel->SnapBy(1); });
  Bind(btnPortrait.Get(), [this] { OnPortraitClick(); });
  Bind(btnShadow.Get(), [this] { OnPortraitClick(); });
  slider->changed.Add(this, [this](float value) {
    AudioManager::PlayProgressSound();
    OnSliderChanged(value);
  });
}

std::shared_ptr<Servant> PnlRank::Current() const {
  return wheel->Selected() ? wheel->Selected()->BoundServant() : nullptr;
}

// --- What is shown

void PnlRank::RefreshSelection() {
  const std::shared_ptr<Servant> servant = Current();
  selectionRoot->SetActive(servant != nullptr);
  txtEmpty->SetActive(!servant);
  btnLeft->SetActive(wheel->HasPrevious());
  btnRight->SetActive(wheel->HasNext());
  // The other fields keep their old content, which the hidden selectionRoot covers; only the
  // readiness has to be withdrawn, to stop glow and breathing.
  if (!servant) return SetRankReady(false);

  txtName->SetText(servant->DisplayName());
  txtLevel->SetText(Format("Lv.{0}", servant->level));
  RefreshEssence();
  LoadPortrait(*servant);
  RefreshRankInfo(*servant);
  const bool chaos = servant->race == Race::Chaos;
  shadowRoot->SetActive(chaos);
  crystalRoot->SetActive(!chaos);
  if (chaos)
    RefreshShadowArea(*servant);
  else
    RefreshCrystalArea(*servant);
}

// Always the character's own art, never a skin's.
void PnlRank::LoadPortrait(const Servant& servant) {
  const Sprite* sprite = Assets::Load<Sprite>(ConfigManager::GetCharacterConfig(servant.characterId).spritePath);
  // Both images show the same sprite at the same size, so the portrait's fill rises over a
  // matching silhouette.
  for (const Ref<Image>& image : {imgSilhouette, imgPortrait}) {
    image->SetSprite(sprite);
    image->SetActive(sprite != nullptr);
    image->SetNativeSize();
    image->GetNode().SetScale(portraitScale);
  }
}

void PnlRank::RefreshRankInfo(const Servant& servant) {
  // Star i is full when i is below the rank: at rank 2, stars 0 and 1 are full.
  for (int i = 0; i < int(rankStars.size()); ++i)
    rankStars[size_t(i)]->SetSprite(Format("Assets/Sprites/UI/Star_{0}.png", i < servant.rank ? "Full" : "Empty"));
  if (servant.rank >= RankSystem::kMaxRank)
    txtRankInfo->SetText("已达到最高阶级");
  else if (servant.race == Race::Chaos)
    txtRankInfo->SetText(Format("升至 +{0} 需要 1 个混沌之影", servant.rank + 1));
  else
    txtRankInfo->SetText(Format("升至 +{0} 需要 {1} 水晶", servant.rank + 1, RankSystem::GetHumanRankUpCost(&servant)));
}

void PnlRank::RefreshCrystalArea(const Servant& servant) {
  // Set silently, since this is a reset and not the player's drag, which would play a sound and
  // run OnSliderChanged.
  slider->SetValueSilent(0);
  // The upper end is at least 1, so the slider keeps a real range even when the cost is 0.
  slider->SetRange(0, float(std::max(1, RankSystem::GetHumanRankUpCost(&servant))));
  UpdateInvestVisual(servant, 0);
}

void PnlRank::OnSliderChanged(float value) {
  const std::shared_ptr<Servant> servant = Current();
  if (!servant || servant->race != Race::Human) return;
  const bool sliderLocked = servant->rank >= RankSystem::kMaxRank;
  const int most = sliderLocked ? 0 : DataManager::GetPlayerData().Crystal();
  // Pulls the handle back to what can be paid: holding 30, a drag to 45 ends at 30. At the highest
  // rank the limit is 0, so the handle returns to the start.
  if (sliderLocked || RoundToInt(value) > most) slider->SetValueSilent(float(most));
  UpdateInvestVisual(*servant, std::min(RoundToInt(value), most));
  // A drag reports many changes, so at the highest rank the tip appears at most once per
  // kLockTipInterval.
  if (!sliderLocked || Time::RealNow() < nextLockTipTime) return;
  nextLockTipTime = Time::RealNow() + kLockTipInterval;
  UIManager::TellMe(RankSystem::GetRankUpError(servant.get()));
}

void PnlRank::UpdateInvestVisual(const Servant& servant, int invest) {
  const int cost = RankSystem::GetHumanRankUpCost(&servant), held = DataManager::GetPlayerData().Crystal();
  // A cost of 0 must not count as filled, or an untouched slider would pass as complete.
  const bool full = cost > 0 && invest >= cost, highest = servant.rank >= RankSystem::kMaxRank;
  txtInvest->SetActive(!highest);
  txtInvest->SetText(Format("<color={0}>投入 {1} / {2}</color>", full ? "#FFE564" : "#FFFFFF", invest, cost));
  txtHold->SetText(Format("（持有水晶 {0}）", held));
  txtHold->SetColor(held < cost ? kHoldLackColor : kWhite);
  // The portrait doubles as the progress bar: 25 of 100 fills a quarter, and the highest rank
  // fills it whole whatever the cost.
  imgPortrait->SetFillAmount(highest ? 1 : cost > 0 ? float(invest) / float(cost) : 0);
  // A full slider is not enough; the rule must agree as well, so the glow never promises a rank-up
  // that CanRankUp denies.
  SetRankReady(full && RankSystem::CanRankUp(&servant));
}

void PnlRank::RefreshShadowArea(const Servant& servant) {
  const CharacterConfig& config = ConfigManager::GetCharacterConfig(servant.characterId);
  const int held = DataManager::GetPlayerData().GetChaosShadowCount(servant.characterId);
  const bool highest = servant.rank >= RankSystem::kMaxRank;
  txtShadowCount->SetActive(!highest);
  txtShadowCount->SetText(Format(held > 0 ? "{0}/{1}" : "{0}/<color=#D94040>{1}</color>", 1, held));
  imgChaosShadow->SetColor(GameColors::ForElement(config.element));
  ShowPicture(imgShadowHead, config.headPath);
  const bool ready = RankSystem::CanRankUp(&servant);
  // One shadow pays for the whole step, so there is no partial fill: the portrait is either
  // complete or only a silhouette.
  imgPortrait->SetFillAmount(ready || highest ? 1 : 0);
  SetRankReady(ready);
}

void PnlRank::RefreshEssence() {
  const PlayerData& player = DataManager::GetPlayerData();
  const bool held = player.ChaosEssence() > 0;
  txtEssenceCount->SetText(Format("×{0}", player.ChaosEssence()));
  txtEssenceCount->SetColor(held ? kWhite : GameColors::Lack);
  if (!held) {
    essencePulse.Kill();
    // Killing the pulse can leave the icon at any size between 1 and kEssencePulseScale, so it is
    // put back.
    essenceIcon->SetScale(1);
  } else if (!essencePulse.Active()) {
    // Started only when none is active; this method runs at each selection and would otherwise
    // restart the pulse each time.
    essencePulse = Tweens::ScaleTo(essenceIcon.Get(), kEssencePulseScale, breathDuration)
                       .SetEase(Ease::InOutSine)
                       .SetLoops(-1, LoopType::Yoyo);
  }
  // Offered only when there is a stone to pay with and this servant has essence to give back.
  btnEssenceRefundRoot->SetActive(player.EssenceRefundStone() > 0 &&
                                  RankSystem::GetEssenceInjectedCount(Current().get()) > 0);
}

void PnlRank::SetRankReady(bool value) {
  // Does nothing when the state is unchanged. Each slider step ends here, and the breathing would
  // otherwise start over with every one.
  if (std::exchange(rankReady, value) == value) return;
  imgGlow->SetActive(value);
  effects::SetBreathing(*portraitRoot, *imgGlow, {breathScale, glowAlpha, breathDuration}, value);
}

// --- What the player does

void PnlRank::OnPortraitClick() {
  const std::shared_ptr<Servant> servant = Current();
  if (performing || !servant) return;
  if (!rankReady) {
    const std::string error = RankSystem::GetRankUpError(servant.get());
    // No error while not ready means that the rule would allow it and only the slider is not yet
    // full, so the player is told how to fill it.
    return UIManager::TellMe(error.empty() ? "滑动注入水晶，注满后点击立绘进阶" : error);
  }
  // Must be taken before RankUp, which changes this same servant; later the old figures would be
  // gone.
  const RankCeremony::Standing before = StandingOf(*servant);
  const RankUpResult result = RankSystem::RankUp(servant.get());
  if (result.Success) {
    Run(PlayCeremony(servant, before));
    return;
  }
  UIManager::TellMe(result.FailReason);
  RefreshSelection();
}

Task<> PnlRank::OnBtnEssenceClick() {
  PlayClickSound();
  const std::shared_ptr<Servant> servant = Current();
  if (performing || !servant) co_return;
  if (DataManager::GetPlayerData().ChaosEssence() <= 0) co_return UIManager::TellMe("混沌角色招募溢出时转化获得");
  if (std::string error = RankSystem::GetUseEssenceError(servant.get()); !error.empty())
    co_return UIManager::TellMe(error);

  const std::string question =
      Format("消耗 1 个混沌本源，为 {0} 提升共 {1} 点资质？\n（按角色的初始资质偏向随机分配到六项）",
             servant->DisplayName(), RankSystem::kEssencePoints);
  // performing is tested again because time has passed while the question was open. The servant is
  // the one named in the question, even if the selection has changed since.
  if (co_await RecCommon::Ask({question, this}) && !performing) DoUseEssence(servant);
}

void PnlRank::DoUseEssence(std::shared_ptr<Servant> servant) {
  const RankCeremony::Standing before = StandingOf(*servant);
  const EssenceResult result = RankSystem::UseChaosEssence(servant.get());
  if (result.Success) {
    // The shared pointer goes into the routine, which keeps the servant alive until the ceremony
    // is over.
    Run(PlayCeremony(servant, before));
    return;
  }
  UIManager::TellMe(result.FailReason);
  RefreshEssence();
}

Task<> PnlRank::OnBtnEssenceRefundClick() {
  PlayClickSound();
  const std::shared_ptr<Servant> servant = Current();
  if (performing || !servant) co_return;
  if (std::string error = RankSystem::GetRefundEssenceError(servant.get()); !error.empty())
    co_return UIManager::TellMe(error);

  const std::string question = Format("消耗 1 个本源回溯石，将 {0} 的资质回退至初始，返还 {1} 个混沌本源？",
                                      servant->DisplayName(), RankSystem::GetEssenceInjectedCount(servant.get()));
  if (co_await RecCommon::Ask({question, this}) && !performing) DoRefundEssence(*servant);
}

void PnlRank::DoRefundEssence(Servant& servant) {
  const EssenceResult result = RankSystem::RefundChaosEssence(&servant);
  // Refreshed on success and failure alike, so that the count and the refund button match the
  // records before any window opens.
  RefreshEssence();
  if (result.Success)
    PnlItemGain::ShowAndWait({LootEntry::ChaosEssence(result.RefundedEssence)});
  else
    UIManager::TellMe(result.FailReason);
}

// The rule has run and asked for the save: this only shows it.
Routine PnlRank::PlayCeremony(std::shared_ptr<Servant> servant, RankCeremony::Standing before) {
  // Raised before the first wait, so that clicks and answers arriving during the ceremony are
  // turned away.
  performing = true;
  SetRankReady(false);
  // The wheel comes to rest before its UI is hidden.
  wheel->Settle();
  regularUi->SetActive(false);
  const CharacterConfig& config = ConfigManager::GetCharacterConfig(servant->characterId);
  // The rule has already run, so the standing taken here is the new one, shown against the copy
  // passed in.
  co_await ceremony->Play({.name = config.characterName,
                           .portrait = Assets::Load<Sprite>(config.spritePath),
                           .startPosition = portraitRoot->AnchoredPosition(),
                           .startScale = portraitScale,
                           .before = before,
                           .after = StandingOf(*servant)});

  regularUi->SetActive(true);
  // The member's own data must be renewed before RebindCells, or the cells would be filled with
  // the old rank.
  for (const auto& member : wheel->GetMembers())
    if (member->BoundServant() == servant) member->RefreshServantData();
  wheel->RebindCells();
  // The panel is brought up to date before the outro, so that the ceremony gives way to the new
  // figures.
  RefreshSelection();
  co_await ceremony->PlayOutro();
  performing = false;
}

}  // namespace sixfold
