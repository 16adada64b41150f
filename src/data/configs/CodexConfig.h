#pragma once
#include "data/Enums.h"
#include "data/configs/Config.h"

namespace sixfold {

struct CharacterConfig;

struct CodexMilestone {
  int threshold = 0;     // battles fought with the character, or the rank reached
  int chaosCrystal = 0;  // what it pays
  SIXFOLD_CONFIG((threshold, Threshold), (chaosCrystal, ChaosCrystal))
};

// What the codex rewards, in ascending order.
struct CodexConfig : Config {
  std::vector<CodexMilestone> battleMilestones, rankMilestones;
  SIXFOLD_CONFIG((battleMilestones, BattleMilestones), (rankMilestones, RankMilestones))

  // For tools that write the data.
  void EditorFill(std::vector<CodexMilestone> battle, std::vector<CodexMilestone> rank) {
    battleMilestones = std::move(battle), rankMilestones = std::move(rank);
  }
};

// In which order the codex shows the characters of each race.
struct CodexOrderConfig : Config {
  using Order = std::vector<ConfigRef<CharacterConfig>>;
  Order humanOrder, monsterOrder, chaosOrder;
  SIXFOLD_RECORD(humanOrder, monsterOrder, chaosOrder)

  const Order* GetRaceOrder(Race race) const {
    switch (race) {
      case Race::Human:
        return &humanOrder;
      case Race::Monster:
        return &monsterOrder;
      case Race::Chaos:
        return &chaosOrder;
    }
    return nullptr;
  }

  // For tools that write the data. Missing characters are left out.
  void EditorFill(Race race, const Order& order) {
    auto* mine = const_cast<Order*>(GetRaceOrder(race));
    if (!mine) return;
    Order filled;
    for (const auto& character : order)
      if (!character.Id().empty()) filled.push_back(character);
    *mine = std::move(filled);
  }
};

}  // namespace sixfold
