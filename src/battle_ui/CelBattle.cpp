/*
 * Turns battle events into changes of a single card. Awake subscribes the handlers and
 * BeforeDestroy takes them off again; each handler first checks that the event's uid is its own
 * character's. The animations share three nodes: the card's own scales for entrance and bench,
 * nodeCharacter shakes, jumps and shrinks, and the badge punches. Because several effects meet on
 * one node, each settles what is running there before it starts. PrepareEntrance hides the card by
 * scale until PlayEntrance brings it back.
 */
#include "battle_ui/CelBattle.h"

#include "battle/BattleEvents.h"
#include "battle/BattleScene.h"
#include "battle/SkillTypeUtil.h"
#include "battle_ui/Parts.h"
#include "data/GameColors.h"
#include "engine/ui/Graphic.h"
#include "shell/ParamUtil.h"
#include "shell/UIManager.h"
#include "shell/ui/OptionalParts.h"

namespace sixfold {
namespace {

constexpr Color kBenchDimColor{0, 0, 0, 0.45f};
constexpr Color kPlainPortraitColor = Color::FromHex(0xB9B4F0);

}  // namespace

void CelBattle::Describe(Fields& fields) {
  CelMember::Describe(fields);
  fields("shakeDuration", shakeDuration)("shakeStrength", shakeStrength)("shakeVibrato", shakeVibrato);
  fields("floatingOffset", floatingOffset)("benchScale", benchScale);
  fields("imgCard", imgCard, "?")("imgPortrait", imgPortrait, "?Node_Character/Head");
  fields("buffAnchor", buffAnchor, "?Node_BuffAnchor");
  fields("imgElementBadge", imgElementBadge, "?Node_Character/ElementBadge")("txtElement", txtElement, "?");
}

void CelBattle::Awake() {
  CelMember::Awake();
  Show(imgCard, false);
  RefreshElementBadge(false);
  ForEachEvent(EventManager::AddListener);
}

// Tweens and listeners both refer to this card or its nodes, so they are ended before the base
// class tears down.
void CelBattle::BeforeDestroy() {
  shakeTween.Kill();
  Tweens::Kill(&GetNode());
  Tweens::Kill(nodeCharacter.Get());
  if (imgElementBadge) Tweens::Kill(&imgElementBadge->GetNode());
  ForEachEvent(EventManager::RemoveListener);
  CelMember::BeforeDestroy();
}

void CelBattle::SetCharacter(std::shared_ptr<ICharacterData> data) {
  // The base class goes first, since Data() and UID() below must already tell of the new
  // character.
  CelMember::SetCharacter(std::move(data));
  Show(imgCard, Data() != nullptr);
  RefreshElementBadge(false);
  const BattleScene* scene = BattleScene::Current();
  const Character* fighter = scene ? scene->FindCharacterByUid(UID()) : nullptr;
  // AllyHiddenChange only reports changes, so a card given to a fighter who is already hidden has
  // to read the state itself. Outside a battle, or without a matching fighter, the head is opaque.
  SetHeadAlpha(fighter && fighter->IsUntargetableBySingle() ? Character::kHiddenVisualAlpha : 1);
}

void CelBattle::ShowEmptySlot() {
  CelMember::ShowEmptySlot();
  Show(imgCard, false);
  RefreshElementBadge(false);
}

// --- What the battle tells

template <class Change>
void CelBattle::ForEachEvent(Change change) {
  // Adding and removing run through this one list, so an event entered here is also unsubscribed.
  change(BattleEvents::TurnStart, EventListener(this, &CelBattle::OnTurnStart));
  change(BattleEvents::TurnEnd, EventListener(this, &CelBattle::OnTurnEnd));
  change(BattleEvents::AllyTakeDamage, EventListener(this, &CelBattle::OnTakeDamage));
  change(BattleEvents::AllyDie, EventListener(this, &CelBattle::OnDie));
  change(BattleEvents::AllySpChange, EventListener(this, &CelBattle::OnSpChange));
  change(BattleEvents::AllyShieldChange, EventListener(this, &CelBattle::OnShieldChange));
  change(BattleEvents::AllyMaxHpChange, EventListener(this, &CelBattle::OnMaxHpChange));
  change(BattleEvents::AllyVisualChange, EventListener(this, &CelBattle::OnVisualChange));
  change(BattleEvents::AllyHiddenChange, EventListener(this, &CelBattle::OnHiddenChange));
  change(BattleEvents::ElementChange, EventListener(this, &CelBattle::OnElementChange));
}

void CelBattle::OnTurnStart(const EventParam& uid) {
  if (CheckUID(uid)) SetHighlight(true);
}
void CelBattle::OnTurnEnd(const EventParam& uid) {
  if (CheckUID(uid)) SetHighlight(false);
}
void CelBattle::OnDie(const EventParam& uid) {
  if (!CheckUID(uid)) return;
  UpdateSp();
  SetDead(true);
}
void CelBattle::OnSpChange(const EventParam& uid) {
  if (CheckUID(uid)) UpdateSp();
}
void CelBattle::OnShieldChange(const EventParam& uid) {
  if (CheckUID(uid)) UpdateShield();
}
void CelBattle::OnMaxHpChange(const EventParam& uid) {
  if (CheckUID(uid)) UpdateHp();
}
void CelBattle::OnVisualChange(const EventParam& uid) {
  if (CheckUID(uid)) RefreshHead();
}
void CelBattle::OnElementChange(const EventParam& uid) {
  if (CheckUID(uid)) RefreshElementBadge(true);
}

namespace {

std::vector<std::any> Unpack(const EventParam& packed) {
  // The pointer form of any_cast yields null instead of throwing, so a parameter that is no string
  // becomes an empty list, which the callers' size checks turn away.
  const auto* text = std::any_cast<std::string>(&packed);
  return text ? ParamUtil::Unpack(*text) : std::vector<std::any>();
}

}  // namespace

void CelBattle::OnHiddenChange(const EventParam& packed) {
  const std::vector<std::any> values = Unpack(packed);
  if (values.size() < 2 || !CheckUID(values[0])) return;
  // A second value of another type than float is ignored and the head keeps its alpha.
  if (const float* alpha = std::any_cast<float>(&values[1])) SetHeadAlpha(*alpha);
}

void CelBattle::OnTakeDamage(const EventParam& packed) {
  // The values are, in order: uid, damage, a flag for the floating text, and the element's number.
  const std::vector<std::any> values = Unpack(packed);
  if (values.empty() || !CheckUID(values[0])) return;
  // A number that matches no element counts as None.
  const auto element = EnumFromNumber<ElementType>(ParamUtil::Get<int>(values, 3)).value_or(ElementType::None);
  UIManager::ShowDamageFloatingText(EffectAnchorPosition(), ParamUtil::Get<int>(values, 1), element,
                                    ParamUtil::Get<bool>(values, 2), {0, floatingOffset});
  if (nodeCharacter) {
    // The running shake is finished and the node put back to its origin first. Otherwise a second
    // hit within shakeDuration would shake around a displaced position and the card could drift.
    shakeTween.Complete();
    nodeCharacter->SetLocalPosition({});
    shakeTween =
        Tweens::ShakePosition(nodeCharacter.Get(), shakeDuration, {shakeStrength, shakeStrength}, shakeVibrato);
  }
  UpdateHp();
  UpdateSp();
  UpdateShield();
}

// --- Element

void CelBattle::RefreshElementBadge(bool punch) {
  // An empty slot has no data and counts as None, which gives the plain portrait colour and no
  // badge.
  const ElementType element = Data() ? Data()->GetElement() : ElementType::None;
  if (imgPortrait)
    imgPortrait->SetColor(element == ElementType::None ? kPlainPortraitColor : GameColors::ForElement(element));
  if (!imgElementBadge) return;
  Node* badge = &imgElementBadge->GetNode();
  badge->SetActive(element != ElementType::None);
  // A punch cut short would leave the badge at an odd size, to be seen the next time it is shown,
  // hence the reset.
  if (element == ElementType::None) {
    Tweens::Kill(badge);
    return badge->SetScale(1);
  }
  imgElementBadge->SetColor(GameColors::ForElement(element));
  ShowText(txtElement, SkillTypeUtil::GetElementName(element));
  if (!punch) return;
  // Quick changes in a row each punch from size 1 and do not build on one another.
  Tweens::Complete(badge);
  badge->SetScale(1);
  Tweens::PunchScale(badge, {0.5f, 0.5f}, 0.35f, 6, 0.8f);
}

Vec2 CelBattle::BuffAnchorPosition() const { return buffAnchor ? buffAnchor->WorldPosition() : EffectAnchorPosition(); }

// --- The rear row

void CelBattle::SetBenched(bool value) {
  benched = value;
  ApplyBenchVisual();
}

void CelBattle::SetBenchSuppressed(bool value) {
  benchSuppressed = value;
  if (!value) Tweens::Complete(&GetNode());  // what is left of a pick, which ends at full size
  ApplyBenchVisual();
}

void CelBattle::ApplyBenchVisual() {
  // An empty rear slot is scaled down like the others but not darkened.
  const bool isDim = benched && !benchSuppressed && Data();
  // A running tween on the card owns the scale. Setting it here would make an entrance jump, so
  // the size is left to the tween.
  if (!Tweens::Moving(&GetNode())) GetNode().SetScale(TargetScale());
  // Built once and afterwards only shown or hidden.
  if (isDim && !imgBenchDim) {
    Node* dim = Node::Create("ImgBenchDim", &GetNode());
    dim->Stretch();
    imgBenchDim = dim->Add<Image>();
    if (imgCard) imgBenchDim->SetSprite(imgCard->GetSprite());
    imgBenchDim->SetFlatWhite(true);  // in the card's shape
    imgBenchDim->SetColor(kBenchDimColor);
    // Taps must reach the card beneath the dimming layer.
    imgBenchDim->SetTapTarget(false);
  }
  Show(imgBenchDim, isDim);
}

// --- Coming, acting, going

void CelBattle::PrepareEntrance() { GetNode().SetScale(0); }

void CelBattle::PlayEntrance(float delay) {
  Tweens::Kill(&GetNode());
  // The final size is read when this is called, not when the delay is over: with the default
  // benchScale, 0.85 for a benched card and 1 for others.
  Tweens::ScaleTo(&GetNode(), TargetScale(), 0.35f).SetEase(Ease::OutBack).SetDelay(delay);
}

void CelBattle::PlayTurnStartEffect() {
  if (!nodeCharacter) return;
  // Ends whatever still moves the node, a damage shake included, so that the jump starts from the
  // origin.
  Tweens::Complete(nodeCharacter.Get());
  nodeCharacter->SetLocalPosition({});
  Tweens::PunchPosition(nodeCharacter.Get(), {0, 30}, 0.35f, 1, 0.5f);
}

void CelBattle::PlayDissipate(std::function<void()> onComplete) {
  shakeTween.Kill();
  // With nothing to shrink the callback runs at once, so a caller waiting for it is not left
  // hanging.
  if (!nodeCharacter) {
    if (onComplete) onComplete();
    return;
  }
  Tweens::Kill(nodeCharacter.Get());
  nodeCharacter->SetLocalPosition({});
  Tweens::ScaleTo(nodeCharacter.Get(), 0, 0.25f)
      .SetEase(Ease::InBack)
      .OnComplete([node = nodeCharacter, onComplete = std::move(onComplete)] {
        // The callback runs while the node is still at scale 0, so it can change or empty the card
        // unseen; only then does the size return. The node is checked afterwards because the
        // callback may have destroyed it.
        if (onComplete) onComplete();
        if (node) node->SetScale(1);
      });
}

}  // namespace sixfold
