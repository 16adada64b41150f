// What the player sees of a reward: title, colour, explanation, badges and icon.
#pragma once
#include <memory>
#include <string>

#include "data/LootEntry.h"
#include "engine/core/Flow.h"
#include "engine/core/Geometry.h"

namespace sixfold {

class SoulGem;
struct CharacterSkinConfig;
struct Sprite;
struct TrinketConfig;

class LootDisplayUtil {
 public:
  static constexpr Color kCrystalAccent{0.55f, 0.85f, 1, 1};
  static constexpr Color kChaosCrystalAccent{0.75f, 0.5f, 1, 1};
  static constexpr Color kCharacterAccent{1, 0.78f, 0.35f, 1};
  static constexpr Color kDemonBloodAccent{0.55f, 0.05f, 0.1f, 1};
  static constexpr Color kChaosEssenceAccent{0.9f, 0.45f, 1, 1};
  static constexpr Color kEssenceRefundStoneAccent{0.55f, 0.35f, 0.85f, 1};
  static constexpr Color kSlimePointAccent{0.55f, 0.92f, 0.45f, 1};
  static constexpr Color kSkinAccent{1, 0.62f, 0.82f, 1};
  static constexpr Color kTrinketAccent{1, 0.85f, 0.45f, 1};
  static constexpr Color kCoreAccents[] = {{0.9f, 0.3f, 0.3f, 1}, {0.72f, 0.58f, 0.4f, 1}, {0.5f, 0.85f, 0.9f, 1}};

  static std::string GetTitle(const LootEntry& entry);
  static Color GetAccent(const LootEntry& entry);
  static std::string GetDetail(const LootEntry& entry);  // rich text
  static std::string GetCornerText(const LootEntry& entry);
  static std::string GetLabelText(const LootEntry& entry);
  static std::string GetGainSubtitle(const LootEntry& entry);  // empty for none
  static Task<const Sprite*> LoadIcon(LootEntry entry);        // null when there is no picture
  static std::string GetIconPath(LootType type);               // for types with a fixed icon; otherwise empty
  static std::string GetSkillIconPath(const std::string& skillId);

  // Null if the player doesn't own the gem.
  static std::shared_ptr<SoulGem> FindGem(const std::string& uid);
  static std::shared_ptr<SoulGem> FindFirstGroupGem(const LootEntry& entry);
  static const CharacterSkinConfig* GetSkinConfig(const LootEntry& entry);
  static const TrinketConfig* GetTrinketConfig(const LootEntry& entry);
};

}  // namespace sixfold
