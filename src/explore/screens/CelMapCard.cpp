/*
 * Turns one map tile into a card: frame colour, caption, and either a picture or an enemy's
 * portrait. SetTile drives it all. It asks LookOf for the look belonging to the tile's type, then
 * picks the image through PictureOf or PortraitOf, and sets each part again on every call, so a
 * card can be given another tile. Fog overrides everything the tile would reveal. The caption can
 * be moved from outside, since cards of a nearer row may cover part of it.
 */
#include "explore/screens/CelMapCard.h"

#include <map>

#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/LevelUtil.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/LevelConfig.h"
#include "data/configs/RegionConfig.h"
#include "engine/core/PerRun.h"
#include "engine/core/Text.h"
#include "engine/platform/Random.h"
#include "explore/ExploreData.h"

namespace sixfold {
namespace {

struct Look {
  const char* word = "";
  const char* picture = "";  // Assets/Sprites/Explore/Card_….png
  Color frame;
};

constexpr Color kEffectFrame{0.225f, 0.8f, 0.97f, 1};

Look LookOf(ExploreEffectType effect) {
  switch (effect) {
    case ExploreEffectType::FullPartySp:
      return {"能量之泉", "SpringSp", kEffectFrame};
    case ExploreEffectType::FullPartyHp:
      return {"生命之泉", "SpringHp", kEffectFrame};
    case ExploreEffectType::FullPartyHpSp:
      return {"七色之泉", "SpringRainbow", kEffectFrame};
    case ExploreEffectType::SlimeReviveSpring:
      return {"复苏之泉", "SpringRevive", kEffectFrame};
    default:
      return {"赐福", "SpringHp", kEffectFrame};
  }
}

Look LookOf(const ExploreTileData& tile) {
  switch (tile.type) {
    case ExploreTileType::Road:
      return {"道路", "Road"};
    case ExploreTileType::Enemy:
      // No picture name here: SetTile shows a portrait for enemies instead.
      return {"战斗", "", {0.925f, 0.29f, 0.29f, 1}};
    case ExploreTileType::Boss:
      return {"首领", "Boss", {0.65f, 0.28f, 0.89f, 1}};
    case ExploreTileType::Reward:
      return {"宝藏", "Chest", {1, 0.92f, 0.42f, 1}};
    case ExploreTileType::Effect:
      // All effects share one frame colour; word and picture tell them apart.
      return LookOf(tile.effectType);
    case ExploreTileType::Obstacle:
      return {"路障", "Obstacle", {0.5f, 0.5f, 0.5f, 1}};
    case ExploreTileType::Altar:
      return {"祭坛", "Altar", {0.62f, 0.45f, 0.85f, 1}};
    case ExploreTileType::Event:
      return {"随机事件", "Event", {0.3f, 0.78f, 0.35f, 1}};
    default:
      return {};
  }
}

// The region's own road, by day or night.
const Sprite* RoadPicture() {
  const std::string& levelId = DataManager::GetExploreData().CurrentLevelId();
  const LevelConfig* level = LevelUtil::ResolveLevelConfig(levelId);
  const RegionConfig* region = level ? ConfigManager::GetRegionConfig(level->regionId) : nullptr;
  // Null without a level or region; PictureOf then falls back on the common road card.
  return region ? region->GetRoadCard(LevelUtil::IsNightId(levelId)).Get() : nullptr;
}

const Sprite* PictureOf(const ExploreTileData& tile, const Look& look) {
  if (tile.type == ExploreTileType::Road)
    if (const Sprite* road = RoadPicture()) return road;
  // A look without a picture name yields null, which hides the card's image instead of loading a
  // path with a gap in it.
  return *look.picture ? Assets::Load<Sprite>(Format("Assets/Sprites/Explore/Card_{0}.png", look.picture)) : nullptr;
}

// Without a known enemy the tile gets one of these, and keeps it.
const Sprite* PortraitOf(const ExploreTileData& tile) {
  // The first enemy with a known config gives the portrait; later ones are not looked at.
  for (const EnemySpawn& enemy : tile.enemies)
    if (const CharacterConfig* config = ConfigManager::FindCharacterConfig(enemy.enemyId))
      return Assets::Load<Sprite>(config->spritePath);
  static constexpr const char* kAnybody[] = {"Mouse", "Wolf"};
  static PerRun<std::map<const ExploreTileData*, int>> picks;
  // try_emplace leaves an existing entry alone, so the draw below happens only on the first
  // request for this tile's address. Drawing each time would change the face whenever the cards
  // are rendered anew.
  const auto [pick, isNew] = picks->try_emplace(&tile);
  if (isNew) pick->second = Random::Range(0, int(std::size(kAnybody)));
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(kAnybody[pick->second]);
  return config ? Assets::Load<Sprite>(config->spritePath) : nullptr;
}

}  // namespace

void CelMapCard::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgCardFrame", imgCardFrame)("imgCard", imgCard)("imgEnemy", imgEnemy)("txtMapTile", txtMapTile);
  fields("imgVeil", imgVeil)("imgFog", imgFog)("referenceWidth", referenceWidth)("triggeredDimColor",
                                                                                 triggeredDimColor);
}

// Changes only the horizontal place and the width; height and vertical place stay as they were.
void CelMapCard::PlaceCaption(float x, float width) {
  Caption()->SetAnchoredPosition({x, Caption()->AnchoredPosition().y});
  Caption()->SetSize({width, Caption()->Size().y});
}
Node* CelMapCard::Caption() const { return &txtMapTile->GetNode(); }

void CelMapCard::SetTile(const ExploreTileData* tileData, bool isFog) {
  // Must outlive the reference below, which binds to it when tileData is null; the rest then needs
  // no null checks.
  const ExploreTileData nothing;
  const ExploreTileData& tile = tileData ? *tileData : nothing;
  const Look look = isFog ? Look{"", "", kBlack} : LookOf(tile);
  // Only rewards and effects are dimmed after use. Other tiles, such as events and altars, keep
  // their full look even when triggered.
  const bool triggered =
      !isFog && tile.isTriggered && (tile.type == ExploreTileType::Reward || tile.type == ExploreTileType::Effect);
  constexpr Color kGrey{0.5f, 0.5f, 0.5f, 1};
  // Goes seven tenths of the way to grey: the reward's frame (1, 0.92, 0.42) becomes about (0.65,
  // 0.63, 0.48), so a hint of its colour remains.
  imgCardFrame->SetColor(triggered ? Lerp(look.frame, kGrey, 0.7f) : look.frame);
  txtMapTile->SetText(look.word);
  const bool isEnemy = !isFog && tile.type == ExploreTileType::Enemy;
  // Picture and portrait exclude each other, and a card in fog gets neither.
  ShowPicture(isFog || isEnemy ? nullptr : PictureOf(tile, look));
  ShowPortrait(isEnemy ? PortraitOf(tile) : nullptr);
  imgCard->SetColor(triggered ? triggeredDimColor : kWhite);
  imgVeil->SetActive(triggered);
  imgFog->SetActive(isFog);
}

void CelMapCard::ShowPicture(const Sprite* picture) {
  imgCard->SetSprite(picture);
  imgCard->SetActive(picture != nullptr);
}

// All stand in one scale, and nobody leaves the frame.
void CelMapCard::ShowPortrait(const Sprite* portrait) {
  imgEnemy->SetSprite(portrait);
  imgEnemy->SetActive(portrait != nullptr);
  // An empty size would divide by zero below.
  if (!portrait || portrait->size.x <= 0 || portrait->size.y <= 0) return;
  const Vec2 frame = imgEnemy->GetNode().Parent()->Size();
  // The first term is the common scale, the other two keep the portrait inside the frame. With a
  // frame of 380 by 500 and the default reference of 760, a portrait of 600 by 900 takes 0.5 and
  // becomes 300 by 450; one of 800 by 900 is limited to 0.475 by its width.
  const float scale = std::min({frame.x / referenceWidth, frame.x / portrait->size.x, frame.y / portrait->size.y});
  imgEnemy->GetNode().SetSize(portrait->size * scale);
}

}  // namespace sixfold
