#pragma once
#include <string_view>
#include <vector>

namespace sixfold {

class BattleKind;
class Node;

// From the pending battle to its kind.
class BattleKindFactory {
 public:
  static BattleKind* AddPending(Node& scene);    // as a component of the scene
  static std::vector<std::string_view> Names();  // of all kinds, for the test that compares them
};

// Adds the kind if its battle is pending, or returns null. A kind's source file instantiates this for its class, so
// that the class needs no header.
template <class Kind>
BattleKind* AddIfPending(Node& scene);

}  // namespace sixfold
