/*
 * Lets the player pick a kind of monster, set a number on a slider and release that many after a
 * confirmation. RefreshGrid takes a new snapshot of the groups and rebuilds the cells;
 * ApplySelection then sets up the slider from that snapshot. The release uses the same groups for
 * its question, and every attempt that was confirmed ends in another RefreshGrid, so that counts
 * and selection match what is left.
 */
#include "roster/screens/PnlBatchRelease.h"

#include <algorithm>
#include <span>

#include "data/ConfigManager.h"
#include "data/Servant.h"
#include "data/configs/CharacterConfig.h"
#include "roster/FusionSystem.h"
#include "roster/screens/CelBatchRelease.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/PanelEffects.h"

namespace sixfold {
namespace {

// The trained are the last, and whoever has fallen is trained: of a few out of many, all may be alive.
std::string ReleaseQuestion(const std::string& name, std::span<const std::shared_ptr<Servant>> monsters) {
  // The list must not be empty, since both the maximum and the last entry are read. The slider's
  // minimum of 1 sees to that.
  const int highest = std::ranges::max(monsters, {}, &Servant::level)->level;
  const auto fallen = std::ranges::count(monsters, true, &Servant::dead);
  const auto trained = std::ranges::count_if(monsters, &FusionSystem::IsTrained, &std::shared_ptr<Servant>::get);
  std::vector<std::string> losses;
  // Of 5 monsters with 2 fallen, the question names 3 as still alive.
  if (fallen < std::ssize(monsters)) losses.push_back(Format("{0} 只还活着", std::ssize(monsters) - fallen));
  if (trained > 0)
    losses.push_back(Format("{0} 只{1}", trained, FusionSystem::DescribeTraining(monsters.back().get())));
  return Format("确定超度 {0} 只 {1}（最高 Lv.{2}）吗？\n其中 {3}！\n它们将永久消失，无任何返还", monsters.size(), name,
                highest, Join(losses, "，"));
}

}  // namespace

void PnlBatchRelease::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("group", group, ".")("gridContainer", gridContainer)("txtEmpty", txtEmpty)("txtHint", txtHint);
  fields("actionRoot", actionRoot)("imgSelected", imgSelected)("txtSelectedName", txtSelectedName);
  fields("slider", slider)("txtCount", txtCount)("enterFade", enterFade);
  fields.On<&PnlBatchRelease::OnBtnReleaseClick>().On<&PnlBatchRelease::OnBtnCloseClick>();
}

void PnlBatchRelease::Open() {
  effects::FadeIn(group, enterFade);
  // Opening again must not leave two handlers on the slider.
  slider->changed.Clear();
  slider->changed.Add(this, [this](float) { RefreshCountText(); });
  RefreshGrid();
}

Task<> PnlBatchRelease::RefreshGrid() {
  groups = RankSystem::CollectBatchReleasables();
  std::vector<std::string> characterIds;
  for (const auto& [id, monsters] : groups) characterIds.push_back(id);
  txtEmpty->SetActive(groups.empty());
  const auto fill = [this](CelBatchRelease& cell, const std::string& id) {
    cell.SetData(id, int(groups.at(id).size()),
                 [this](CelBatchRelease& chosen) { ApplySelection(chosen.CharacterId()); });
  };
  // The former selection is applied again, so a kind with monsters left stays chosen and one that
  // has run out is deselected.
  if (co_await RebuildList<CelBatchRelease>(gridContainer, characterIds, fill)) ApplySelection(selectedId);
}

void PnlBatchRelease::ApplySelection(std::string characterId) {
  // Looked up before the id is moved from.
  const bool listed = groups.contains(characterId);
  selectedId = listed ? std::move(characterId) : "";
  for (CelBatchRelease* cell : gridContainer->GetAllBelow<CelBatchRelease>())
    cell->SetSelected(cell->CharacterId() == selectedId);
  actionRoot->SetActive(listed);
  txtHint->SetActive(!listed);
  if (!listed) return;

  const CharacterConfig& config = ConfigManager::GetCharacterConfig(selectedId);
  const int count = int(groups.at(selectedId).size());
  imgSelected->SetSprite(config.spritePath);
  txtSelectedName->SetText(Format("{0}（可超度 {1} 只）", config.characterName, count));
  slider->SetRange(1, float(count));
  // The whole group is preselected. The silent call doesn't raise the slider's signal, hence the
  // explicit refresh of the text.
  slider->SetValueSilent(float(count));
  RefreshCountText();
}

void PnlBatchRelease::RefreshCountText() {
  // The cast cuts off fractions, as the one in OnBtnReleaseClick does, so the number shown is the
  // number asked for: 2.7 counts as 2 in both.
  txtCount->SetText(Format("{0} / {1}", int(slider->Value()), int(slider->Max())));
}

Task<> PnlBatchRelease::OnBtnReleaseClick() {
  if (selectedId.empty()) co_return;
  PlayClickSound();
  // Kind, name and count are fixed before the wait, so the answer applies to what the question
  // said.
  const std::string kind = selectedId, name = ConfigManager::GetCharacterConfig(kind).characterName;
  const int count = int(slider->Value());
  // Describes the first monsters of the group. The count can't exceed its size, because that size
  // is the slider's maximum.
  const std::string question = ReleaseQuestion(name, std::span(groups.at(kind)).first(size_t(count)));
  const bool confirmed = co_await RecCommon::Ask({question, this}, {}, {}, RecCommon::Deed::Final);
  if (!confirmed) co_return;

  // The result, not the requested count, goes into the message; zero is reported as a failure and
  // plays no sound.
  const int released = RankSystem::ReleaseMonstersBatch(kind, count);
  UIManager::TellMe(released > 0 ? Format("{0} 只 {1} 已超度安息", released, name) : "无效的角色");
  if (released > 0) AudioManager::PlayGraveSound();
  RefreshGrid();
}

void PnlBatchRelease::OnBtnCloseClick() {
  PlayClickSound();
  Close();
}

}  // namespace sixfold
