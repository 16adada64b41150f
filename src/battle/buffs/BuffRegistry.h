// Maps buff ids to classes. Each family of buffs registers its own; RegisterBattleClasses calls them all.
#pragma once
#include "battle/buffs/Buff.h"

namespace sixfold {

class BuffRegistry {
 public:
  //   BuffRegistry::Register<buff::KinEmpower>(BuffId::SnakeKinEmpower, BuffId::SpiderKinEmpower);
  template <class B, class... Ids>
  static void Register(Ids... ids) {
    (Add(ids, [] { return Shared<Buff>(Shared<B>::Make()); }), ...);
    if constexpr (std::is_final_v<B>) (buffIdsOf<B>.Add(ids), ...);
  }
  static Shared<Buff> Make(BuffId id);  // uninitialised; null, with a warning, for an unregistered id

 private:
  using Maker = Shared<Buff> (*)();
  static void Add(BuffId id, Maker maker);
};

}  // namespace sixfold
