/*
 * Lets the player edit a CharacterFilterState that belongs to someone else. Setup hands over the
 * state and a callback; until then clicks change nothing. Each change is written straight into the
 * state, then NotifyChanged repaints the popup and calls back. Labels and options are paired by
 * index, for binding as well as for painting.
 */
#include "roster/screens/CelFilter.h"

#include "data/GameColors.h"

namespace sixfold {
namespace {

constexpr Color kHighlight{1, 0.897f, 0.627f, 1}, kGrey{0.55f, 0.55f, 0.55f, 1};

}  // namespace

void CelFilter::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("raceLabels", raceLabels, "Window/Races/*")("elementLabels", elementLabels, "Window/Elements/*");
  fields("displayLabels", displayLabels, "Window/Displays/*")("sortLabels", sortLabels, "Window/Sorts/*");
  fields("imgSortDirIcon", imgSortDirIcon);
  fields.On<&CelFilter::OnBtnOnlyStarredClick>().On<&CelFilter::OnBtnHideFallenClick>();
  fields.On<&CelFilter::OnBtnSortDirClick>().On<&CelFilter::OnBtnResetClick>();
  fields.On<&CelFilter::OnBtnCloseFilterClick>().On<&CelFilter::OnBtnFilterScrimClick>();
}

void CelFilter::BindComponents() {
  // The labels have to stand in the same order as the option arrays; if the counts differ, the
  // surplus is ignored. The display labels are not bound here, as their clicks arrive through the
  // methods named in Describe.
  const auto bind = [this](const Labels& labels, const auto& options, auto set) {
    for (size_t i = 0; i < std::min(labels.size(), std::size(options)); ++i)
      Bind(labels[i]->Get<Button>(), [this, set, option = options[i]] { (this->*set)(option); });
  };
  bind(raceLabels, CharacterFilterState::RaceOptions, &CelFilter::SetRaceFilter);
  bind(elementLabels, CharacterFilterState::ElementOptions, &CelFilter::SetElementFilter);
  bind(sortLabels, CharacterFilterState::SortOptions, &CelFilter::SetSortKey);
}

// Only the pointer is kept, so the state must outlive its use by this popup. The callback is not
// called for the initial painting.
void CelFilter::Setup(CharacterFilterState* filterState, std::function<void()> onChanged) {
  state = filterState;
  changed = std::move(onChanged);
  RefreshVisuals();
}

void CelFilter::Show() {
  SetActive(true);
  // The owner may have changed the state while the popup was hidden.
  RefreshVisuals();
}

void CelFilter::Toggle() { GetNode().Active() ? Hide() : Show(); }

// --- Changes

void CelFilter::NotifyChanged() {
  RefreshVisuals();
  if (changed) changed();
}

void CelFilter::SetRaceFilter(std::optional<Race> race) {
  if (!state || state->Race == race) return;
  state->Race = race;
  NotifyChanged();
}

void CelFilter::SetElementFilter(std::optional<ElementType> element) {
  if (!state || state->Element == element) return;
  state->Element = element;
  NotifyChanged();
}

void CelFilter::SetSortKey(CharacterSortKey key) {
  if (!state || state->SortKey == key) return;
  state->SortKey = key;
  // A new key starts in its own default direction. Choosing the current key again returns above,
  // so a direction the player has flipped survives.
  state->SortAscending = CharacterFilterState::DefaultAscending(key);
  NotifyChanged();
}

// The member pointer lets the two display switches and the sort direction share one method.
void CelFilter::Flip(bool CharacterFilterState::* flag) {
  PlayClickSound();
  if (!state) return;
  state->*flag = !(state->*flag);
  NotifyChanged();
}

void CelFilter::OnBtnResetClick() {
  PlayClickSound();
  if (!state) return;
  // Resets in place, so the owner's pointer to the state stays valid.
  state->Reset();
  NotifyChanged();
}

void CelFilter::OnBtnCloseFilterClick() {
  PlayClickSound();
  Hide();
}

// --- What is chosen is lit

void CelFilter::RefreshVisuals() {
  if (!state) return;
  // Every label is painted, not just the chosen one, so that the previous choice turns grey again.
  const auto paint = [](const Labels& labels, const auto& options, const auto& chosen, Color light) {
    for (size_t i = 0; i < std::min(labels.size(), std::size(options)); ++i)
      labels[i]->SetColor(options[i] == chosen ? light : kGrey);
  };
  paint(raceLabels, CharacterFilterState::RaceOptions, state->Race, kHighlight);
  // A chosen element is lit in its own colour. With none chosen the optional is empty and must not
  // be dereferenced, so the plain highlight is used.
  paint(elementLabels, CharacterFilterState::ElementOptions, state->Element,
        state->Element ? GameColors::ForElement(*state->Element) : kHighlight);
  paint(sortLabels, CharacterFilterState::SortOptions, state->SortKey, kHighlight);

  // This order must match the labels under Window/Displays.
  const std::pair<const char*, bool> displays[] = {{"仅星标", state->OnlyStarred}, {"隐藏阴亡", state->HideFallen}};
  for (size_t i = 0; i < std::min(displayLabels.size(), std::size(displays)); ++i) {
    const auto& [label, on] = displays[i];
    // The whole text is rebuilt, which also removes the tick when a switch goes off.
    displayLabels[i]->SetText(std::string(on ? "√" : "") + label);
    displayLabels[i]->SetColor(on ? kHighlight : kGrey);
  }
  // One icon serves both directions: upright for ascending, turned by half a circle for
  // descending.
  imgSortDirIcon->GetNode().SetRotation(state->SortAscending ? 0 : 180);
}

}  // namespace sixfold
