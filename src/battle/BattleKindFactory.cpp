/*
 * Finds out which battle is pending by letting each started kind in a constant table try to add
 * itself to the scene. The first to succeed wins, and exploration is tried only if none does.
 * Names() reads the same table, so that a new entry there reaches both.
 */
#include "battle/BattleKindFactory.h"

#include "engine/core/Log.h"
#include "engine/core/Node.h"

namespace sixfold {

struct StartedKind {
  std::string_view name;
  BattleKind* (*addIfPending)(Node& scene);
};
template <class Kind>
constexpr StartedKind kStarted{ClassName<Kind>(), AddIfPending<Kind>};

// The classes are in the features' battles/ folders, one file for each. What nobody has started is an exploration
// battle.
constexpr StartedKind kStartedKinds[] = {
    kStarted<class BountyBattle>,        kStarted<class ArenaBattle>,    kStarted<class LordBattle>,
    kStarted<class TrialBattle>,         kStarted<class PrologueBattle>, kStarted<class SlimeTrialBattle>,
    kStarted<class SlimeShowdownBattle>, kStarted<class SlimeRunBattle>, kStarted<class StoryBattle>,
};

class ExplorationBattle;

BattleKind* BattleKindFactory::AddPending(Node& scene) {
  BattleKind* pending = nullptr;
  std::string_view name;
  // The loop goes on after a hit, so that a second pending battle is logged. The earlier entry in
  // the table wins.
  for (const StartedKind& kind : kStartedKinds) {
    BattleKind* added = kind.addIfPending(scene);
    if (added && pending)
      Log::Error(Format("two battles are pending: {0}, and {1}, which is ignored", name, kind.name));
    if (!added || pending) continue;
    pending = added;
    name = kind.name;
  }
  // Exploration is kept out of the table, as it must come last.
  return pending ? pending : AddIfPending<ExplorationBattle>(scene);
}

std::vector<std::string_view> BattleKindFactory::Names() {
  std::vector<std::string_view> names{ClassName<ExplorationBattle>()};
  for (const StartedKind& kind : kStartedKinds) names.push_back(kind.name);
  return names;
}

}  // namespace sixfold
