/*
 * Plays a list of rewards one at a time in a popup. Show stores the list and starts the first
 * entry; Advance, called by a tap on the mask or by the AutoAdvance loop, moves index on, or goes
 * to CloseSelf when the last entry is showing. Pictures load asynchronously, so ShowCurrent gives
 * each showing a number from showToken, and a load that returns under an older number is dropped.
 * CloseSelf fades the group out, and Finish then calls back and closes the panel.
 */
#include "shell/screens/PnlItemGain.h"

#include "engine/core/Numbers.h"
#include "engine/tween/Tween.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/ui/LootDisplayUtil.h"
#include "shell/ui/UIEventManager.h"

namespace sixfold {
namespace {

// Heads are cut off straight at the shoulders, so they need a frame.
bool IsHead(LootType type) {
  return type == LootType::Character || type == LootType::Skin || type == LootType::ChaosShadow;
}

}  // namespace

void PnlItemGain::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("group", group, ".")("imgMask", imgMask)("imgGlow", imgGlow)("imgIcon", imgIcon);
  fields("txtName", txtName)("txtInfo", txtInfo);
  fields("fadeDuration", fadeDuration)("glowRotateSpeed", glowRotateSpeed)("iconPopDuration", iconPopDuration);
  fields("nameRiseOffset", nameRiseOffset)("autoAdvanceInterval", autoAdvanceInterval);
  fields("shadowGroup", shadowGroup)("imgShadowFrame", imgShadowFrame)("imgShadowHead", imgShadowHead);
}

// The resting places are read here, before ShowText moves the texts. Read later, they could be
// taken in the middle of a rise, and the texts would drift.
void PnlItemGain::Awake() {
  if (txtName) nameBasePos = txtName->GetNode().AnchoredPosition();
  if (txtInfo) infoBasePos = txtInfo->GetNode().AnchoredPosition();
}

Task<> PnlItemGain::ShowAndWait(std::vector<LootEntry> list, bool autoAdvance) {
  if (list.empty() || SynchronousScope::Active()) co_return;
  const Ref<PnlItemGain> popup = co_await UIManager::OpenPanel<PnlItemGain>();
  const TaskSource<> shown;
  // Completes the wait when the popup is closed before Finish has run the callback; without it the
  // caller would wait forever.
  popup->Closed.Add([shown] { shown.Complete(); });
  popup->Show(std::move(list), [shown] { shown.Complete(); }, autoAdvance);
  co_await shown.GetTask();
}

void PnlItemGain::Show(std::vector<LootEntry> list, std::function<void()> whenComplete, bool autoAdvance) {
  // Stored before the check for an empty list, because that path also ends in Finish, which calls
  // it.
  onComplete = std::move(whenComplete);
  entries = std::move(list);
  if (imgMask)
    UIEventManager::GetListener(imgMask->GetNode())->onClick = [this](Node*, const PointerEvent*) { Advance(); };
  ShowGlow();
  if (group) {
    group->SetAlpha(0);
    Tweens::Alpha(group.Get(), 1, fadeDuration);
  }
  if (entries.empty()) return CloseSelf();
  AudioManager::PlayRewardSound();
  index = 0;
  ShowCurrent();
  // The raised token ends a loop left over from an earlier Show, so two loops never step through
  // the same list.
  if (autoAdvance) AutoAdvance(++autoAdvanceToken);
}

void PnlItemGain::ShowGlow() {
  if (!imgGlow) return;
  Node* glow = &imgGlow->GetNode();
  Tweens::Kill(glow);
  glow->SetRotation(0);
  glow->SetScale(1);
  // Seconds for a full turn: 360 / 24 = 15 at the default speed. Zero or a negative speed also
  // gets 15, which avoids a division by zero.
  const float turn = glowRotateSpeed > 0 ? 360 / glowRotateSpeed : 15;
  Tweens::RotateTo(glow, -360, turn).SetEase(Ease::Linear).SetLoops(-1);
  Tweens::ScaleTo(glow, 1.08f, 1.4f).SetEase(Ease::InOutSine).SetLoops(-1, LoopType::Yoyo);
}

// --- One reward

Task<> PnlItemGain::ShowCurrent() {
  const LootEntry entry = entries[size_t(index)];
  const int token = ++showToken;
  ShowText(txtName.Get(), LootDisplayUtil::GetTitle(entry), nameBasePos, 0.08f);
  if (txtInfo) {
    const std::string subtitle = LootDisplayUtil::GetGainSubtitle(entry);
    txtInfo->SetActive(!subtitle.empty());
    txtInfo->SetColor(entry.Type == LootType::Skill ? LootDisplayUtil::GetAccent(entry) : kWhite);
    ShowText(txtInfo.Get(), subtitle, infoBasePos, 0.12f);
  }
  // Hidden at once, so that the previous picture does not stand beside the new name while the next
  // one loads. ShowIcon enables it again.
  if (imgIcon) imgIcon->SetEnabled(false);
  if (IsHead(entry.Type)) {
    co_await ShowHead(entry, token);
  } else {
    HideHead();
    co_await ShowIcon(entry, token);
  }
}

void PnlItemGain::ShowText(Text* text, std::string content, Vec2 restingPlace, float delay) {
  if (!text) return;
  Node* node = &text->GetNode();
  // The fade runs on the text and the rise on its node, so both targets have to be cleared when a
  // quick tap interrupts them.
  Tweens::Kill(text);
  Tweens::Kill(node);
  text->SetText(std::move(content));
  text->SetAlpha(0);
  Tweens::Alpha(text, 1, 0.3f).SetDelay(delay);
  // With nameRiseOffset 40, a text that rests at y 100 starts at 60 and reaches 100 in 0.3
  // seconds, once the delay is over.
  node->SetAnchoredPosition(restingPlace - Vec2{0, nameRiseOffset});
  Tweens::Move(node, restingPlace, 0.3f).SetDelay(delay).SetEase(Ease::OutCubic);
}

Task<> PnlItemGain::ShowIcon(LootEntry entry, int token) {
  const Sprite* icon = co_await LootDisplayUtil::LoadIcon(entry);
  // The wait may outlast the entry. If entry one, token 1, is still loading when a tap shows entry
  // two, showToken is 2 and the late icon is dropped here.
  if (!imgIcon || token != showToken) co_return;
  imgIcon->SetSprite(icon);
  imgIcon->SetEnabled(icon != nullptr);
  imgIcon->SetKeepAspect(true);
  imgIcon->SetColor(kWhite);
  PopIn(imgIcon->GetNode());
}

Task<> PnlItemGain::ShowHead(LootEntry entry, int token) {
  if (!shadowGroup) co_return;
  if (imgShadowFrame) imgShadowFrame->SetColor(LootDisplayUtil::GetAccent(entry));
  if (imgShadowHead) {
    imgShadowHead->SetEnabled(false);
    const Sprite* head = co_await LootDisplayUtil::LoadIcon(entry);
    if (!imgShadowHead || token != showToken) co_return;
    imgShadowHead->SetSprite(head);
    imgShadowHead->SetEnabled(head != nullptr);
  }
  // Shown only after the head has loaded, so the frame does not pop in empty when an icon came
  // before.
  shadowGroup->SetActive(true);
  PopIn(*shadowGroup);
}

void PnlItemGain::HideHead() {
  if (!shadowGroup) return;
  Tweens::Kill(shadowGroup.Get());
  shadowGroup->SetActive(false);
}

// Restarts from scale 0. OutBack overshoots 1 slightly before it settles, which makes the pop.
void PnlItemGain::PopIn(Node& node) {
  Tweens::Kill(&node);
  node.SetScale(0);
  Tweens::ScaleTo(&node, 1, iconPopDuration).SetEase(Ease::OutBack);
}

// --- Going on

void PnlItemGain::Advance() {
  // Taps and automatic steps that arrive during the fade-out are ignored.
  if (closing) return;
  if (index >= int(entries.size()) - 1) return CloseSelf();
  ++index;
  ShowCurrent();
}

Task<> PnlItemGain::AutoAdvance(int token) {
  constexpr int kShortest = 50;
  // 0.6 seconds gives 600 ms, while 0.01 gives 10 and is raised to 50 below. NaN and infinity are
  // replaced first, because converting them to int is undefined.
  const int milliseconds = std::isfinite(autoAdvanceInterval) ? FloorToInt(autoAdvanceInterval * 1000) : kShortest;
  while (true) {
    co_await RealSeconds(float(std::max(milliseconds, kShortest)) / 1000);
    // Checked after each wait, since the panel may have closed or a newer loop begun meanwhile. A
    // tap does not change the token, so the next automatic step can follow it sooner than a full
    // interval.
    if (Destroyed() || closing || token != autoAdvanceToken) co_return;
    Advance();
  }
}

void PnlItemGain::CloseSelf() {
  if (std::exchange(closing, true)) return;
  if (!group) return Finish();
  Tweens::Kill(group.Get());
  Tweens::Alpha(group.Get(), 0, fadeDuration).OnComplete([this] { Finish(); });
}

void PnlItemGain::Finish() {
  // Emptied before the call, so the callback cannot run a second time.
  const auto complete = std::exchange(onComplete, nullptr);
  if (complete) Guard(this, "onComplete", complete);
  Close();
}

void PnlItemGain::BeforeDestroy() {
  for (const Ref<Text>& text : {txtName, txtInfo}) {
    if (!text) continue;
    Tweens::Kill(text.Get());
    Tweens::Kill(&text->GetNode());
  }
  // The glow's two tweens loop without end, so nothing but a kill stops them.
  for (const Ref<Image>& image : {imgGlow, imgIcon})
    if (image) Tweens::Kill(&image->GetNode());
  Tweens::Kill(shadowGroup.Get());
  // The end of the fade-out calls Finish through this, so that tween must not outlive the panel.
  Tweens::Kill(group.Get());
}

}  // namespace sixfold
