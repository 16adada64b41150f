// A wheel of character heads; the one in the middle is selected. Only the cells near the middle exist, however long the
// list is. It sits beside the SnapWheel of "Assets/Prefabs/Roster/CharacterWheel.prefab".
#pragma once
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/core/Signal.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class CelCharacter;
class CharacterData;
class SnapWheel;

class CharacterWheel : public Component {
 public:
  using Members = std::vector<std::shared_ptr<CharacterData>>;
  using Marker = std::function<void(CelCharacter& cell, const CharacterData& member)>;

  // `setMarks` gives a cell its marks and red dots whenever it is bound. `onSelected` is called when a snap starts
  // toward another member, and after every Rebuild.
  void Setup(UIBase* panel, Marker setMarks, std::function<void()> onSelected);
  void Rebuild(Members newMembers, std::string_view uid);  // centred on that member, else on the first
  void RebindCells();                                      // after the members' names, heads or marks have changed
  void PlayIntro(float seconds);
  void SnapBy(int steps);
  void Settle();  // jumps to the selected member

  const Members& GetMembers() const { return members; }
  CharacterData* Selected() const;  // null on an empty wheel
  bool HasPrevious() const;
  bool HasNext() const;
  void Describe(Fields& fields) override;

 protected:
  void LateUpdate() override;

 private:
  void BindCell(CelCharacter& cell, int index);
  void UpdateVirtualWindow(int first, int last);
  void UpdateCellOrder(int first, int last, int center);
  CelCharacter& CellOf(int index) const;

  Ref<SnapWheel> wheel;
  Ref<Node> content;
  Vec2 cellSize{220, 248};
  Ref<UIBase> panel;
  Marker setMarks;
  std::function<void()> onSelected;
  Members members;
  std::vector<Ref<CelCharacter>> cells;  // a pool that never shrinks
  std::vector<int> cellBoundIndex;       // the member that each cell shows, or -1
  int windowHalf = 0;                    // cells on each side of the middle
  int windowCenter = -1;
};

}  // namespace sixfold
