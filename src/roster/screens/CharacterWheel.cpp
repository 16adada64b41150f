/*
 * Shows a long list of characters through a small ring of reused cells. Setup must come first,
 * since Rebuild creates cells under the panel and calls both callbacks. Rebuild sizes the pool and
 * snaps to a member; from then on LateUpdate follows the wheel's position, moves the window of
 * bound cells when the middle changes, and adjusts each visible cell's look every frame.
 */
#include "roster/screens/CharacterWheel.h"

#include <algorithm>

#include "data/CharacterData.h"
#include "engine/ui/Canvas.h"
#include "roster/screens/CelCharacter.h"
#include "shell/UIManager.h"
#include "shell/ui/SnapWheel.h"

namespace sixfold {
namespace {

constexpr int kSpareCells = 2;  // beyond each edge
constexpr float kIntroRise = 120, kIntroScale = 0.85f;

}  // namespace

void CharacterWheel::Describe(Fields& fields) { fields("wheel", wheel, ".")("content", content)("cellSize", cellSize); }

void CharacterWheel::Setup(UIBase* owner, Marker marker, std::function<void()> whenSelected) {
  panel = owner;
  setMarks = std::move(marker);
  onSelected = std::move(whenSelected);
  // A second Setup replaces the old handler instead of adding another.
  wheel->selected.Clear();
  wheel->selected.Add(this, [this](int) { onSelected(); });
}

void CharacterWheel::Rebuild(Members newMembers, std::string_view uid) {
  const auto kept = std::ranges::find_if(newMembers, [&](const auto& member) { return member->uid == uid; });
  // The index is taken before the move below empties newMembers.
  const int index = kept == newMembers.end() ? 0 : int(kept - newMembers.begin());
  members = std::move(newMembers);

  wheel->LayOut(int(members.size()), cellSize);
  // At a width of 1320 and a spacing of 220, half the view holds 3 cells, so windowHalf is 5 and
  // the pool needs up to 11. The lower bound of 1 prevents a division by zero.
  windowHalf = CeilToInt(GetNode().Size().x / 2 / std::max(1.f, wheel->Spacing())) + kSpareCells;
  while (cells.size() < std::min(members.size(), size_t(2 * windowHalf + 1)))
    cells.emplace_back(static_cast<CelCharacter*>(UIManager::AddNow("CelCharacter", content.Get(), panel.Get())));
  // An index may now mean another member, so each cell has to be bound afresh.
  cellBoundIndex.assign(cells.size(), -1);
  for (const Ref<CelCharacter>& cell : cells) cell->SetActive(false);
  // No real middle is -1, which forces LateUpdate to rebuild the window.
  windowCenter = -1;

  // An empty wheel has nothing to snap to, so it reports the change itself.
  if (members.empty()) return onSelected();
  wheel->SnapTo(index, true);
  LateUpdate();
}

void CharacterWheel::RebindCells() {
  for (size_t i = 0; i < cells.size(); ++i)
    if (cellBoundIndex[i] >= 0) BindCell(*cells[i], cellBoundIndex[i]);
}

void CharacterWheel::PlayIntro(float seconds) {
  Node& node = GetNode();
  // Read before the node is displaced, because they are the goals of the tweens.
  const Vec2 place = node.AnchoredPosition(), scale = node.Scale();
  CanvasGroup* group = node.GetOrAdd<CanvasGroup>();
  group->SetAlpha(0);
  node.SetAnchoredPosition(place - Vec2{0, kIntroRise});
  node.SetScale(scale * kIntroScale);
  Tweens::Alpha(group, 1, seconds);
  Tweens::MoveY(&node, place.y, seconds).SetEase(Ease::OutCubic);
  Tweens::ScaleTo(&node, scale, seconds).SetEase(Ease::OutBack);
}

void CharacterWheel::SnapBy(int steps) { wheel->SnapTo(wheel->Selected() + steps); }
void CharacterWheel::Settle() { wheel->SnapTo(wheel->Selected(), true); }

CharacterData* CharacterWheel::Selected() const {
  return wheel->Selected() < 0 ? nullptr : members[size_t(wheel->Selected())].get();
}
bool CharacterWheel::HasPrevious() const { return wheel->Selected() > 0; }
bool CharacterWheel::HasNext() const { return wheel->Selected() + 1 < int(members.size()); }

void CharacterWheel::LateUpdate() {
  if (members.empty()) return;
  // Clamping keeps a position beyond either end on a real member: with 10 members, 9.6 rounds to
  // 10 and becomes 9.
  const int center = std::clamp(RoundToInt(wheel->Position()), 0, int(members.size()) - 1);
  if (std::exchange(windowCenter, center) != center) {
    const int first = std::max(0, center - windowHalf), last = std::min(int(members.size()) - 1, center + windowHalf);
    UpdateVirtualWindow(first, last);
    UpdateCellOrder(first, last, center);
  }
  for (size_t i = 0; i < cells.size(); ++i)
    if (cellBoundIndex[i] >= 0) cells[i]->SetVisual(wheel->Focus(cellBoundIndex[i]));
}

// With 11 cells, member 13 uses cell 2. The window never holds more members than there are cells,
// so no two of them share one.
CelCharacter& CharacterWheel::CellOf(int index) const { return *cells[size_t(index) % cells.size()]; }

void CharacterWheel::BindCell(CelCharacter& cell, int index) {
  const CharacterData& member = *members[size_t(index)];
  cell.SetActive(true);
  cell.SetData(index, member, [this](int clicked) { wheel->SnapTo(clicked); });
  setMarks(cell, member);
  wheel->Place(cell.GetNode(), index);
}

// A member always gets the same cell of the pool, so scrolling rebinds only those that enter the window.
void CharacterWheel::UpdateVirtualWindow(int first, int last) {
  for (int index = first; index <= last; ++index)
    if (std::exchange(cellBoundIndex[size_t(index) % cells.size()], index) != index) BindCell(CellOf(index), index);
  // Cells that were not taken over in the first pass may still show members outside the window.
  for (size_t i = 0; i < cells.size(); ++i) {
    if (cellBoundIndex[i] >= first && cellBoundIndex[i] <= last) continue;
    cellBoundIndex[i] = -1;
    cells[i]->SetActive(false);
  }
}

// Earlier members lie over later ones, and the middle one over all.
void CharacterWheel::UpdateCellOrder(int first, int last, int center) {
  // The last sibling is drawn on top, so the loop runs backwards and the middle cell moves last.
  for (int index = last; index >= first; --index) CellOf(index).GetNode().MoveToLast();
  CellOf(center).GetNode().MoveToLast();
}

}  // namespace sixfold
