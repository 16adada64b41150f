#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/ui/Controls.h"

namespace sixfold {

// A small toggle button of the gem panels: one value of a filter, or a slot tab.
class GemChip : public Component {
 public:
  static constexpr Color kOffColor{0.55f, 0.55f, 0.55f, 1};
  using List = std::vector<Ref<GemChip>>;

  struct Grid {
    int columns = 1;
    float rowHeight = 0;  // from one row to the next
    float fontSize = 40;
  };
  // Replaces the parent's children by one chip for each name. The columns share the parent's width, and the parent
  // gets as high as the rows. A press plays no sound by itself.
  static List Build(Node& parent, const std::vector<std::string>& names, Grid grid,
                    std::function<void(int index)> onClick);

  void ShowTicked(const std::string& caption, bool ticked, Color tickedColor = kWhite);
  void ShowAsTab(std::string caption, bool current);
  void Describe(Fields& fields) override;

 private:
  Ref<Text> txtLabel;
  Ref<Node> imgSelected;
};

void SetBold(Text& text, bool bold);

}  // namespace sixfold
