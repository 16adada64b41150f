/*
 * Builds the text of a pool's odds and fits the popup window to it. Show turns the pool into text
 * through Odds, which puts the chaos section before the human one; ShowText takes finished text
 * instead. Both end in SetContent, which sets the alignment and text before it measures the
 * height.
 */
#include "summon_shop/screens/TipSummonDetail.h"

#include <algorithm>

#include "data/configs/CharacterConfig.h"
#include "data/configs/SummonPoolConfig.h"
#include "engine/ui/Graphic.h"
#include "summon_shop/SummonSystem.h"

namespace sixfold {
namespace {

constexpr float kMinHeight = 600, kMaxHeight = 2440;  // of the window; a longer text scrolls

std::string Line(const CharacterConfig& character, float percent, std::string_view note = {}) {
  return Format("{0}　{1}%{2}\n", character.characterName, ToTextRounded(percent, 2), note);
}

// The percentage is split evenly over the list: 2 percent over four entries gives 0.5 on each
// line.
std::string SharedLines(const std::vector<ConfigRef<CharacterConfig>>& entries, float percent) {
  std::string lines;
  for (const auto& entry : entries)
    if (entry) lines += Line(*entry.Get(), percent / float(entries.size()));
  return lines;
}

// A directed character takes the whole chaos rate and hides the up character and the pool.
std::string ChaosLines(const SummonPoolConfig& pool, const CharacterConfig* directed) {
  if (directed) return Line(*directed, pool.chaosRate * 100, "（定向）");
  if (!SummonSystem::IsUpActive(pool)) return SharedLines(pool.chaosPool, pool.chaosRate * 100);
  // With an empty pool the up character takes the entire chaos rate. Otherwise, a chaosRate of
  // 0.02, an upRate of 0.5 and four pool entries give 1% for the up character and 0.25% for each
  // entry.
  const float upShare = pool.chaosPool.empty() ? 1 : pool.upRate;
  return Line(*pool.upCharacter.Get(), pool.chaosRate * upShare * 100) +
         SharedLines(pool.chaosPool, pool.chaosRate * (1 - upShare) * 100);
}

std::string Odds(const SummonPoolConfig& pool, const CharacterConfig* directed) {
  std::string text;
  const bool hasChaos = pool.chaosRate > 0 && (!pool.chaosPool.empty() || SummonSystem::IsUpActive(pool));
  if (hasChaos) text += "\n—— 混沌 ——\n" + ChaosLines(pool, directed) + "\n";
  // Humans share what chaos leaves, 98 percent at a chaosRate of 0.02, or the full 100 when no
  // chaos section is shown.
  if (!pool.humanPool.empty())
    text += "\n—— 人类 ——\n" + SharedLines(pool.humanPool, hasChaos ? (1 - pool.chaosRate) * 100 : 100);
  return text;
}

}  // namespace

void TipSummonDetail::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("window", window)("txtTitle", txtTitle)("txtContent", txtContent);
  fields.On<&TipSummonDetail::OnBtnCloseClick>();
}

// A null pool changes only the title; the content stays as it was.
void TipSummonDetail::Show(const SummonPoolConfig* pool, const CharacterConfig* directed) {
  if (txtTitle) txtTitle->SetText("招募详情");
  if (pool) SetContent(Odds(*pool, directed), Align::UpperCenter);
}

void TipSummonDetail::ShowText(std::string title, std::string content) {
  if (txtTitle) txtTitle->SetText(std::move(title));
  SetContent(std::move(content), Align::UpperLeft);
}

void TipSummonDetail::SetContent(std::string content, Align align) {
  if (!txtContent) return;
  txtContent->SetAlign(align);
  txtContent->SetText(std::move(content));
  // The part of the window that the text's parent does not cover. With a window of 1000 and a
  // parent of 800 it is 200, so a text of 1500 gives a window of 1700, and one of 3000 stops at
  // 2440.
  const float rims = window->Size().y - txtContent->GetNode().Parent()->Size().y;
  window->SetSize({window->Size().x, std::clamp(txtContent->PreferredHeight() + rims, kMinHeight, kMaxHeight)});
}

void TipSummonDetail::OnBtnCloseClick() {
  PlayClickSound();
  Close();
}

}  // namespace sixfold
