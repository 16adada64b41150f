// What a player can see and touch in this frame.
#pragma once
#include <functional>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/ui/Canvas.h"

namespace sixfold {

constexpr Rect kScreen{-kCanvasSize.x / 2, -kCanvasSize.y / 2, kCanvasSize.x, kCanvasSize.y};

struct Touchable {
  Node* node;
  Vec2 at;  // a point where the hit test finds it
};
std::vector<Touchable> Touchables(const std::function<bool(const Node&)>& isWanted = nullptr);
std::optional<Vec2> WhereToTouch(Node& node);
bool IsAnythingTouchable();

// Collects the names of the UI configuration's elements that were on the screen.
class Coverage {
 public:
  void Look();
  bool Saw(const std::string& name) const { return seen.contains(name); }
  std::vector<std::string> Missing() const;
  std::string Summary() const;

 private:
  std::set<std::string> seen;
};

// Adds the texts with a long number that is wider than its place: its digits are cut off or lie over a neighbour.
void CollectWideNumbers(std::set<std::string>& found);

bool IsAPanelOpen();                    // above the scene's own; tips don't count
bool IsShown(const std::string& name);  // an active node has that name

}  // namespace sixfold
