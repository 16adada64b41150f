// The buffs of one fighter, in the order applied, and the only code that adds buffs to it and takes them off.
//
// It also updates the display: icons, tips, the shield effect, and the events for shield and maximum HP.
#pragma once
#include <algorithm>
#include <string_view>
#include <type_traits>
#include <vector>

#include "battle/buffs/BuffIdSet.h"
#include "engine/core/Object.h"

namespace sixfold {

class Buff;
class Character;
class StatusBuff;

template <class B>
using BuffList = std::vector<Shared<B>>;  // keeps its buffs alive, even if they are disposed meanwhile

// The kinds that a final class of buffs is registered for: the fast way to find them. BuffRegistry fills it.
template <class B>
  requires std::is_final_v<B>
inline BuffIdSet buffIdsOf;

class BuffController {
 public:
  BuffController();
  ~BuffController();

  // If one of the owner's buffs blocks it, only the tip "免疫" is shown. If the owner already has the same buff, that
  // one decides whether to refresh. A null source means the battle itself.
  void AddBuff(BuffId id, Character* owner, Character* source, int duration, std::string_view param = {},
               bool playShieldEffect = true);
  // The same without asking whether a buff blocks it: for the price of what the owner does to others.
  void AddUnblocked(BuffId id, Character* owner, Character* source, int duration, std::string_view param = {},
                    bool playShieldEffect = true);
  void RemoveBuff(Buff* buff);  // nothing when it is not on the list
  void RemoveAllBuffs();
  void RemoveDotBuffs();
  void RemoveAttributeModifiers(AttributeKey key);

  void UpdateBuffs();                  // at the start of a round, newest first
  int AbsorbShieldDamage(int damage);  // returns the damage absorbed, oldest shield first
  bool ConsumeBlockingAction();        // one buff takes the owner's action
  int ConsumeAllBlockingActions();     // each blocking buff takes one

  // --- Elemental statuses
  StatusBuff* FindStatus(ElementType element) const;  // null when the owner doesn't carry it
  bool HasStatus(ElementType element) const { return FindStatus(element) != nullptr; }
  void TryApplyStatus(ElementType element, Character* source, Character* owner);

  // --- Queries
  const BuffList<Buff>& GetAll() const { return buffs; }
  bool HasBuff(BuffId id) const { return held.Contains(id); }
  template <class B>
  bool Has() const {
    if constexpr (std::is_final_v<B>)
      return held.Meets(buffIdsOf<B>);
    else
      return std::ranges::any_of(buffs, Is<B>);
  }
  // The buffs of class B or a derived class, oldest first. For hit reactions, iterate in reverse:
  //   for (const auto& stance : buffs.GetBuffsByType<buff::CounterStance>() | std::views::reverse) stance->…
  template <class B>
  BuffList<B> GetBuffsByType() const {
    BuffList<B> found;
    if (std::is_final_v<B> && !Has<B>()) return found;
    for (const Shared<Buff>& buff : buffs)
      if (Is<B>(buff)) found.emplace_back(static_cast<B*>(buff.Get()));
    return found;
  }
  BuffList<Buff> GetDebuffs() const;  // oldest first
  int GetAttributeModifierAmount(AttributeKey key) const;

  // --- Display
  void RefreshIcons(Character* owner);
  static void ShowTipText(Character* owner, std::string_view text);
  static void ShowTipText(Character* owner, std::string_view text, ElementType element);
  static void ShowBuffTip(const Buff& buff);
  static void NotifyMaxHpChange(Character* owner, int before);  // does nothing if it is unchanged

 private:
  static BuffId IdOf(const Buff& buff);
  template <class B>
  static bool Is(const Shared<Buff>& buff) {
    if constexpr (std::is_final_v<B>)
      return buffIdsOf<B>.Contains(IdOf(*buff));
    else
      return dynamic_cast<const B*>(buff.Get()) != nullptr;
  }
  Character* OwnerOfAll() const;  // null without buffs
  bool Holds(const Buff* buff) const;
  bool TakeOff(const Buff* buff);  // only removes it from the list
  template <class Which>
  bool RemoveWhere(Which which);  // newest first, without updating the display; false if none matched
  void NoteHeld();
  void NotifyShieldChange(const Buff& buff);
  static void PlayShieldEffect(Character* owner);

  BuffList<Buff> buffs;
  BuffIdSet held;  // the kinds on the list
};

}  // namespace sixfold
