/*
 * Checks the text of the summon detail panel while one pool is changed step by step, so each
 * expectation builds on the changes above it.
 */
#include "summon_shop/screens/TipSummonDetail.h"

#include <gtest/gtest.h>

#include "data/ConfigManager.h"
#include "data/configs/SummonPoolConfig.h"
#include "shell/UIManager.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

TEST(TipSummonDetail, ListsTheChanceOfEachCharacter) {
  TestGame game(TestGame::Start::Empty);
  const Ref<TipSummonDetail> tip = UIManager::OpenPanel<TipSummonDetail>().Result();
  SummonPoolConfig pool;
  pool.humanPool = {"Bard", "Yukina"};
  const auto odds = [&](const CharacterConfig* directed = nullptr) {
    tip->Show(&pool, directed);
    return game.TextOf("ScrollView/Content");
  };
  const std::string chaos = "\n—— 混沌 ——\n", humans = "\n\n—— 人类 ——\n吟游诗人　47.5%\n雪巫女　47.5%\n";

  EXPECT_EQ(odds(), "\n—— 人类 ——\n吟游诗人　50%\n雪巫女　50%\n");
  pool.upCharacter = "Seravine";
  EXPECT_EQ(odds(), chaos + "风翼天使　5%\n" + humans);
  pool.chaosPool = {"Jeanne", "Arcblade"};
  // The chaos share stays at 5%: the featured character takes half, 2.5%, and the other two split
  // the rest, 1.25% each.
  EXPECT_EQ(odds(), chaos + "风翼天使　2.5%\n圣旗少女　1.25%\n电弧剑客　1.25%\n" + humans);
  pool.upRate = 0;
  EXPECT_EQ(odds(), chaos + "圣旗少女　2.5%\n电弧剑客　2.5%\n" + humans);
  // A directed character takes the whole 5%, and the other chaos character is no longer listed.
  EXPECT_EQ(odds(ConfigManager::FindCharacterConfig("Jeanne")), chaos + "圣旗少女　5%（定向）\n" + humans);
}

}  // namespace
}  // namespace sixfold
