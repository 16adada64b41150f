#pragma once
#include "data/Enums.h"
#include "data/configs/Config.h"

namespace sixfold {

struct RegionAttributeBonus {
  AttributeKey attribute = {};
  float percent = 0;
  SIXFOLD_RECORD(attribute, percent)
};

// A region of several levels: its looks by day and night, its music, and what its enemies gain.
struct RegionConfig : Config {
  std::string regionId = "Forest";
  std::string regionName = "区域名";
  std::string intro;
  SpriteRef background, battleBackground;
  SpriteRef nightBackground, nightBattleBackground;
  SpriteRef roadCard, nightRoadCard;  // of the map's cards
  AudioClipRef bgm;
  std::vector<RegionAttributeBonus> enemyAttributeBonuses;
  SIXFOLD_CONFIG((regionId, RegionId), (regionName, Name), (intro, Intro), (background), (battleBackground),
                 (nightBackground), (nightBattleBackground), (roadCard), (nightRoadCard), (bgm, Bgm),
                 (enemyAttributeBonuses, EnemyAttributeBonuses))

  // By night the day's picture where there is none of its own.
  const SpriteRef& GetBackground(bool night) const { return Pick(night, nightBackground, background); }
  const SpriteRef& GetBattleBackground(bool night) const {
    return Pick(night, nightBattleBackground, battleBackground);
  }
  const SpriteRef& GetRoadCard(bool night) const { return Pick(night, nightRoadCard, roadCard); }

  bool HasEnemyBonus() const { return !enemyAttributeBonuses.empty(); }
  std::string BuildEnemyBonusBuffParam() const;  // for the buff that gives it to an enemy: "MaxHp:15,Speed:10"
  std::string EnemyBonusDisplayText() const;     // "全属性+10%", or each attribute with its own
  static std::string FormatPercent(float percent);

 private:
  static const SpriteRef& Pick(bool night, const SpriteRef& dark, const SpriteRef& light) {
    return night && !dark.Address().empty() ? dark : light;
  }
};

}  // namespace sixfold
