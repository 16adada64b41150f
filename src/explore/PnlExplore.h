// The exploration's panel: the way ahead as cards, minimap, the party, steps and what they meet. Bodies:
//   PnlExplore.cpp        set-up, party cells, redrawing, steps and the tiles of ordinary levels
//   PnlExplore_modes.cpp  modes of interaction, formation on the spot, idle walking, quitting
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "explore/ExploreData.h"
#include "explore/ExploreStepResult.h"
#include "shell/UIBase.h"

namespace sixfold {

struct Sprite;

class PnlExplore : public UIBase {
 public:
  enum class InteractMode { Normal, SelectTarget, Formation };

  // --- What it shows
  void ShowMembers(const ExploreData::Party& slots);  // the party's cells, anew
  void RefreshMembers();
  void RefreshMap();                         // all that depends on the run; asks for a save
  void SetBackground(const Sprite* sprite);  // none: it stays

  // --- Steps: −1 left, 0 ahead, +1 right
  Task<> Step(int xOffset);
  bool IsStepping() const { return isStepping; }

  // --- For the bag
  using Picked = std::function<void(const std::shared_ptr<CharacterData>& member)>;
  void BeginSelectTarget(Picked onPicked, std::function<void()> onCancel);
  void EndSelectTarget();
  std::optional<Vec2> TryGetMemberCellPosition(std::string_view uid) const;  // in the world: where effects on it go
  void PlayItemEffect(std::string_view uid, const std::string& effectName);

  InteractMode Mode() const { return interactMode; }
  bool InFormation() const { return interactMode == InteractMode::Formation; }
  static bool IsFormationUnlocked();
  static bool IsQuitUnlocked();

 private:
  InteractMode interactMode = InteractMode::Normal;
  bool isStepping = false;
};

}  // namespace sixfold
