// Ways from the title to every panel, dialog, tip and cell, as lists of presses. A new panel needs a step here.
#pragma once
#include <functional>
#include <span>

#include "support/PlayedSave.h"
#include "support/TestGame.h"

namespace sixfold {

// A control is named by the end of its path, or by its key for the guides: "PnlShop/Window/BtnClose",
// "Choice_OpenShop_".
struct Step {
  enum class Kind {
    Press,    // waits for the control, tapping through whatever is shown first
    Hold,     // the same, with a long press
    Scroll,   // drags a list of these cells towards its end
    Rummage,  // presses these controls at random until `goal` is shown
    Play      // fights, walks and follows guides until `goal` is shown
  };
  Step(const char* control) : controls{control} {}
  Step(Kind kind, std::vector<std::string> controls, std::string goal = {})
      : kind(kind), controls(std::move(controls)), goal(std::move(goal)) {}

  Kind kind = Kind::Press;
  std::vector<std::string> controls;
  std::string goal;
};

struct Route {
  std::string name;
  std::optional<Progress> save;  // with savings; none for a new game
  std::vector<Step> steps;       // after the title's start button, unless the route is named "Title"
  void (*prepare)(GameSave& save) = nullptr;
  bool StaysInTown() const;
};
std::span<const Route> Routes();
std::span<const Route> RoutesToFights();  // from the town into each kind of challenge

// Takes a step by real presses, and calls `look` between them. Returns false if the step isn't possible.
bool Take(TestGame& game, const Step& step, const std::function<void()>& look, double patience = 60);
bool ComeBack(TestGame& game);  // presses its way out of all panels; false if it can't

}  // namespace sixfold
