/*
 * Offers the affixes rolled after a devour as cards and reports the index the player keeps, or -1.
 * Show stores the roll, fills and binds the cards, draws the unselected state and then starts the
 * entrance. Cards and the give-up button ignore taps until that sequence completes and sets
 * entranceDone. A tap on a card moves selectedIndex, from which RefreshVisuals derives scale,
 * dimming and the state of the confirm button. Both ways out end in Answer.
 */
#include "soulgem/screens/RecDevourChoice.h"

#include "data/GameColors.h"
#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/PanelEffects.h"
#include "soulgem/SoulGemArt.h"
#include "soulgem/SoulGemSystem.h"

namespace sixfold {
namespace {

constexpr float kSelectedScale = 1.06f, kUnselectedDimAlpha = 0.55f;
constexpr float kGlowSelectedAlpha = 0.6f, kGlowIdleAlpha = 0.28f;
// Alpha stays at 1 because the card's group already fades an unselected card; the frame only gets
// darker.
constexpr Color kFrameDim{0.75f, 0.75f, 0.75f, 1};
constexpr Color kConfirmReadyColor{0, 0.45f, 0, 1}, kConfirmIdleColor{0.4f, 0.4f, 0.4f, 0.45f};

bool HasStarburst(const DevourChoice& choice) { return choice.Rarity > SoulGemRarity::Purple; }

// Moves the node down at once; the tween brings it back to its place.
Tween RiseFromBelow(Node& node, float distance, float seconds) {
  // Read before the move, because the tween has to end here. The node must be at rest when this is
  // called.
  const Vec2 place = node.AnchoredPosition();
  node.SetAnchoredPosition(place - Vec2{0, distance});
  return Tweens::Move(&node, place, seconds);
}

// The start scale is set at once, not when the tween's turn comes, so a card waiting for its
// stagger is already small.
Tween ScaleFrom(Node& node, float scale, float seconds) {
  node.SetScale(scale);
  return Tweens::ScaleTo(&node, 1, seconds);
}

}  // namespace

void DevourCard::Describe(Fields& fields) {
  fields("group", group, ".")("imgGlow", imgGlow)("imgStarburst", imgStarburst)("imgFrame", imgFrame);
  fields("txtRarity", txtRarity)("txtValue", txtValue)("txtAffixName", txtAffixName);
}

void RecDevourChoice::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("rootGroup", rootGroup, ".")("imgBg", imgBg)("imgFlash", imgFlash)("cards", cards, "Cards/*");
  fields("gemGroup", gemGroup)("imgGem", imgGem)("txtGemStar", txtGemStar);
  fields("txtSubtitle", txtSubtitle)("txtCurrentAffix", txtCurrentAffix);
  fields("btnGroup", btnGroup)("btnGiveUp", btnGiveUp)("btnConfirm", btnConfirm);
  fields("imgConfirm", imgConfirm, "BtnGroup/BtnConfirm");
  fields("introFadeDuration", introFadeDuration)("introBgScale", introBgScale);
  fields("cardPopDuration", cardPopDuration)("cardStagger", cardStagger);
  fields("cardPopFromScale", cardPopFromScale)("cardPopRise", cardPopRise);
  fields("flashPeakAlpha", flashPeakAlpha)("starburstSpinDuration", starburstSpinDuration);
}

// The roll and the text are taken by value because the coroutine may suspend while the panel
// opens, and a reference to a caller's temporary could be gone by then.
Task<Ref<RecDevourChoice>> RecDevourChoice::Open(DevourRollResult roll, std::string currentAffixText, Result onResult) {
  const Ref<RecDevourChoice> dialog = co_await UIManager::OpenPanel<RecDevourChoice>();
  dialog->Show(roll, currentAffixText, std::move(onResult));
  co_return dialog;
}

void RecDevourChoice::Show(const DevourRollResult& roll, const std::string& currentAffixText, Result callback) {
  choices = roll.Choices;
  // Surplus choices are dropped, so that an index into choices is also valid for cards, which the
  // later loops rely on. Five choices on three cards leave the first three.
  choices.resize(std::min(choices.size(), cards.size()));
  onResult = std::move(callback);
  entranceDone = false;
  selectedIndex = -1;
  ApplyStaticTexts(roll, currentAffixText);
  ApplyCards();
  BindButtons();
  // Has to run before PlayEntrance: it resets scale and alpha of the cards, which would wipe out
  // the entrance's start values.
  RefreshVisuals();
  PlayEntrance();
}

void RecDevourChoice::ApplyStaticTexts(const DevourRollResult& roll, const std::string& currentAffixText) {
  // Slots count from 0 in the data and from 1 on screen, so slot 2 reads 3号位.
  txtSubtitle->SetText(Format("将固化到 {0}号位", roll.Slot + 1));
  txtCurrentAffix->SetText(Format("当前：{0}", currentAffixText));
  txtGemStar->SetText(Format("{0}★", roll.Star));
  if (const Sprite* sprite = SoulGemArt::LoadGemSprite(roll.Element)) imgGem->SetSprite(sprite);
}

void RecDevourChoice::ApplyCards() {
  for (size_t i = 0; i < cards.size(); ++i) cards[i]->SetActive(i < choices.size());
  for (size_t i = 0; i < choices.size(); ++i) {
    const DevourCard& card = *cards[i];
    const DevourChoice& choice = choices[i];
    const Color color = GameColors::ForRarity(choice.Rarity);
    card.txtRarity->SetText(choice.Rarity == SoulGemRarity::White ? ""
                                                                  : SoulGemSystem::GetRarityDisplayName(choice.Rarity));
    card.txtRarity->SetColor(color);
    card.txtValue->SetText(SoulGemSystem::FormatAffixValue(choice.Type, choice.Value));
    card.txtAffixName->SetText(SoulGemSystem::GetAffixName(choice.Type));
    card.imgStarburst->SetActive(HasStarburst(choice));
    if (!HasStarburst(choice)) continue;
    card.imgStarburst->SetColor(color.WithAlpha(0.5f));
    // Linear easing hides the seam between two turns; an eased turn would slow down and start
    // again each time.
    Tweens::RotateBy(&card.imgStarburst->GetNode(), -360, starburstSpinDuration).SetEase(Ease::Linear).SetLoops(-1);
  }
}

void RecDevourChoice::BindButtons() {
  for (size_t i = 0; i < choices.size(); ++i) Bind(cards[i]->Get<Button>(), [this, i] { SelectIndex(int(i)); });
  Bind(btnConfirm.Get(), [this] { Confirm(); });
  Bind(btnGiveUp.Get(), [this] { GiveUp(); });
}

void RecDevourChoice::RefreshVisuals() {
  for (size_t i = 0; i < choices.size(); ++i) {
    const DevourCard& card = *cards[i];
    const Color color = GameColors::ForRarity(choices[i].Rarity);
    // A negative selectedIndex means no choice yet, and then no card is dimmed. With card 1 of
    // three selected, it gets scale 1.06, while cards 0 and 2 go to alpha 0.55.
    const bool selected = int(i) == selectedIndex, lit = selected || selectedIndex < 0;
    card.GetNode().SetScale(selected ? kSelectedScale : 1);
    card.group->SetAlpha(lit ? 1 : kUnselectedDimAlpha);
    card.imgFrame->SetColor(lit ? color : color * kFrameDim);
    card.imgGlow->SetColor(color.WithAlpha(selected ? kGlowSelectedAlpha : kGlowIdleAlpha));
  }
  btnConfirm->SetInteractable(selectedIndex >= 0);
  imgConfirm->SetColor(selectedIndex >= 0 ? kConfirmReadyColor : kConfirmIdleColor);
}

// --- Choosing

void RecDevourChoice::SelectIndex(int index) {
  // A selection during the entrance would write scale, alpha and glow while the tweens are still
  // driving them.
  if (!entranceDone) return;
  selectedIndex = index;
  RefreshVisuals();
  Node* card = &cards[size_t(index)]->GetNode();
  // Stops a punch left from an earlier tap on this card, so that two tweens do not write its scale
  // at once.
  Tweens::Kill(card);
  Tweens::PunchScale(card, {0.05f, 0.05f}, 0.25f, 6);
}

void RecDevourChoice::Confirm() {
  // Needs no entranceDone check: selectedIndex leaves -1 only through SelectIndex, which has made
  // it.
  if (selectedIndex >= 0) Answer(selectedIndex);
}

void RecDevourChoice::GiveUp() {
  if (!entranceDone) return;
  RecCommon::Confirm(
      {"确定放弃这三条词条吗？\n栏位将保留原词条，被吞噬的魂晶不会返还", this}, [this] { Answer(-1); }, nullptr, {}, {},
      RecCommon::Deed::Final);
}

void RecDevourChoice::Answer(int index) {
  // Emptying onResult first means that a second answer finds nothing to call. The callback lives
  // on in a local, so calling it after Close does not depend on the dialog's members.
  const Result callback = std::exchange(onResult, nullptr);
  Close();
  if (callback) callback(index);
}

// --- The entrance

void RecDevourChoice::PlayEntrance() {
  Sequence entrance;
  entrance.Insert(0, effects::FadeIn(rootGroup, introFadeDuration));
  entrance.Insert(0, ScaleFrom(*imgBg, introBgScale, introFadeDuration));
  entrance.Insert(0, ScaleFrom(*gemGroup, 0, introFadeDuration + 0.1f).SetEase(Ease::OutBack));
  for (size_t i = 0; i < choices.size(); ++i)
    InsertCardEntrance(entrance, i, introFadeDuration + cardStagger * float(i));
  // With the default timings the cards start at 0.25, 0.43 and 0.61 s, and the buttons at 0.25 +
  // 0.54 + 0.17 = 0.96 s.
  const float buttonsAt = introFadeDuration + cardStagger * float(choices.size()) + 0.5f * cardPopDuration;
  entrance.Insert(buttonsAt, effects::FadeIn(btnGroup, 0.25f));
  entrance.Insert(buttonsAt, RiseFromBelow(btnGroup->GetNode(), 40, 0.25f));
  // Completion waits for the tween that ends last. With three cards and the defaults that is the
  // last glow, at about 1.28 s, shortly after the buttons are in place at 1.21 s.
  entrance.BindTo(this).OnComplete([this] {
    imgFlash->SetActive(false);
    entranceDone = true;
  });
}

void RecDevourChoice::InsertCardEntrance(Sequence& entrance, size_t index, float at) {
  const DevourCard& card = *cards[index];
  entrance.Insert(at, ScaleFrom(card.GetNode(), cardPopFromScale, cardPopDuration).SetEase(Ease::OutBack, 1.4f));
  entrance.Insert(at, RiseFromBelow(card.GetNode(), cardPopRise, cardPopDuration).SetEase(Ease::OutCubic));
  entrance.Insert(at, effects::FadeIn(card.group, 0.5f * cardPopDuration));
  const float glowAt = at + 0.55f * cardPopDuration, burstAt = at + 0.4f * cardPopDuration;
  entrance.Insert(glowAt, Tweens::Alpha(card.imgGlow.Get(), 0.9f, 0.08f));
  // Starts just as the flare to 0.9 ends, and settles on the alpha that RefreshVisuals gives an
  // unselected card.
  entrance.Insert(glowAt + 0.08f, Tweens::Alpha(card.imgGlow.Get(), kGlowIdleAlpha, 0.4f));
  if (HasStarburst(choices[index]))
    entrance.Insert(burstAt, ScaleFrom(card.imgStarburst->GetNode(), 2, 0.45f).SetEase(Ease::OutCubic));
  if (choices[index].Rarity == SoulGemRarity::Red) InsertFlash(entrance, burstAt);
}

void RecDevourChoice::InsertFlash(Sequence& entrance, float at) {
  // The image is active from the start but invisible at alpha 0 until its tween begins;
  // PlayEntrance switches it off on completion.
  imgFlash->SetActive(true);
  imgFlash->SetAlpha(0);
  entrance.Insert(at, Tweens::Alpha(imgFlash.Get(), flashPeakAlpha, 0.08f));
  entrance.Insert(at + 0.08f, Tweens::Alpha(imgFlash.Get(), 0, 0.4f));
}

}  // namespace sixfold
