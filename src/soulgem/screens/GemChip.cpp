/*
 * Fills a node with a grid of chips and draws each chip in one of two looks, ticked or tab. Build
 * only creates, places and wires them; the labels stay as the template has them until the owner
 * calls ShowTicked or ShowAsTab. A chip doesn't remember whether it is on, so the owner redraws it
 * after each change.
 */
#include "soulgem/screens/GemChip.h"

#include "engine/assets/Template.h"

namespace sixfold {

void GemChip::Describe(Fields& fields) { fields("txtLabel", txtLabel)("imgSelected", imgSelected); }

GemChip::List GemChip::Build(Node& parent, const std::vector<std::string>& names, Grid grid,
                             std::function<void(int index)> onClick) {
  constexpr float kGap = 8;
  while (Node* old = parent.Child(0)) Destroy(old);
  // At least one column, so that the divisions below never divide by zero.
  const int count = int(names.size()), columns = std::max(1, grid.columns);
  const Vec2 step{parent.Size().x / float(columns), grid.rowHeight};
  // Rounds up: 7 names in 3 columns give (7 + 2) / 3 = 3 rows. Without names there is still one
  // row, so the parent keeps some height.
  const int rows = std::max(1, (count + columns - 1) / columns);
  parent.SetSize({parent.Size().x, float(rows) * step.y});

  List chips;
  for (int i = 0; i < count; ++i) {
    Node* node = Instantiate(Assets::Load<Template>("Assets/Prefabs/SoulGem/GemChip.prefab"), &parent);
    const int column = i % columns, row = i / columns;
    node->name = names[size_t(i)];
    node->SetAnchors({0, 1}, {0, 1});
    // Halves lead to the middle of a place in the grid, and y is negative because rows go down
    // from the top left corner. With 3 columns and a step of 100 by 50, chip 4 has column 1 and
    // row 1, and lands at (150, -75).
    node->SetAnchoredPosition(Vec2{float(column) + 0.5f, -(float(row) + 0.5f)} * step);
    node->SetSize(step - Vec2{kGap, kGap});
    node->Get<Button>()->AddClick([onClick, i] { onClick(i); });
    chips.push_back(node->Get<GemChip>());
    chips.back()->txtLabel->SetFontSize(grid.fontSize);
  }
  return chips;
}

void GemChip::ShowTicked(const std::string& caption, bool ticked, Color tickedColor) {
  txtLabel->SetText(ticked ? "√" + caption : caption);
  txtLabel->SetColor(ticked ? tickedColor : kOffColor);
  imgSelected->SetActive(ticked);
}

void GemChip::ShowAsTab(std::string caption, bool current) {
  txtLabel->SetText(std::move(caption));
  txtLabel->SetColor(current ? kWhite : kOffColor);
  SetBold(*txtLabel, current);
  imgSelected->SetActive(current);
}

void SetBold(Text& text, bool bold) {
  // Changes a copy of the style, so that its other settings survive.
  TextStyle style = text.Style();
  style.bold = bold;
  text.SetStyle(style);
}

}  // namespace sixfold
