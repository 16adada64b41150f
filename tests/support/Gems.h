// Short ways to give the player soul gems.
#pragma once

#include "data/CurrentPlayer.h"
#include "data/Servant.h"
#include "data/configs/ConfigTables.h"
#include "explore/ExploreData.h"
#include "soulgem/SoulGemSystem.h"

namespace sixfold {

struct GemSpec {
  int slot = 0, star = 1;
  ElementType element = ElementType::Fire;
  std::optional<SoulGemAffixType> main = {};  // the first of the slot's pool unless given
};

inline SoulGemPtr GiveGem(GemSpec spec = {}) {
  const SoulGemAffixType main = spec.main.value_or(SoulGemSystem::GetMainPool(spec.slot, spec.element).front());
  const SoulGemPtr gem = SoulGem::Create(spec.slot, spec.star, main, spec.element);
  Player().AddSoulGem(gem);
  return gem;
}

inline SoulGemList GiveGems(int count, GemSpec spec = {}) {
  SoulGemList gems;
  for (int i = 0; i < count; ++i) gems.push_back(GiveGem(spec));
  return gems;
}

inline SoulGemPtr WearGem(const Servant& servant, GemSpec spec = {}) {
  const SoulGemPtr gem = GiveGem(spec);
  SoulGemSystem::Equip(gem.get(), servant.uid);
  return gem;
}

inline bool Owned(const SoulGemPtr& gem) { return Player().GetSoulGemByUID(gem->UID) != nullptr; }

// While it lives, the player has cleared a level whose boss has that level. The level's number differs for each boss
// level, because the material cap is cached by it.
class ClearedUpTo {
 public:
  explicit ClearedUpTo(int bossLevel)
      : levels({{"Assets/Configs/LevelConfigs/Test.json", Format(kLevel, 1000 + bossLevel, bossLevel)}}) {
    Player().highestClearedLevel = 1000 + bossLevel;
  }

 private:
  static constexpr const char* kLevel = R"({"levelId": "{0}", "map": {"width": 1, "height": 3, "tiles": [{},
      {"type": "Enemy", "enemies": [{"enemyId": "Mouse", "level": 1}]},
      {"type": "Boss", "enemies": [{"enemyId": "Mouse", "level": {1}}]}]}})";
  ConfigOverride levels;
};

}  // namespace sixfold
