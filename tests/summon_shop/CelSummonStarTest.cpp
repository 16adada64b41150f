/*
 * Shows four summon results one after another in a single star cell and checks what can be seen of
 * it. For each result the cell is emptied, lit for the race and revealed, then a frame is run
 * before the screen is searched by object name. A picture is taken of each outcome as well.
 */
#include "summon_shop/screens/CelSummonStar.h"

#include <gtest/gtest.h>

#include "data/ConfigManager.h"
#include "engine/ui/Graphic.h"
#include "shell/UIManager.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

TEST(CelSummonStar, EachOutcomeHasItsOwnLook) {
  const struct {
    SummonResult result;
    const char *group, *name, *badge;
  } cases[] = {
      {{"Bard", Race::Human, AcquireOutcome::Acquired}, "HeadGroup", "吟游诗人", ""},
      {{"Bard", Race::Human, AcquireOutcome::DuplicateHuman, 50}, "HeadGroup", "", "×50"},
      {{"Seravine", Race::Chaos, AcquireOutcome::ChaosShadowGained, 0, 3}, "ShadowGroup", "", "×1"},
      {{"Seravine", Race::Chaos, AcquireOutcome::DuplicateChaos, 1}, "EssenceGroup", "", ""},
  };
  TestGame game(TestGame::Start::Empty);
  const Ref<CelSummonStar> star = UIManager::AddCell<CelSummonStar>(UIManager::CanvasOf(CanvasEnum::Normal)).Result();
  for (const auto& [result, group, name, badge] : cases) {
    // The cell is used again for the next result, so what the last one showed has to go first.
    star->ResetToEmpty();
    star->SetLit(result.Race);
    star->ShowRevealed(result, ConfigManager::FindCharacterConfig(result.CharacterId));
    game.Run(1);
    game.Picture("Star" + std::string(ToName(result.Outcome)));
    // One of the three groups may be found for each outcome, and the other two must be hidden.
    for (const std::string part : {"HeadGroup", "ShadowGroup", "EssenceGroup"})
      EXPECT_EQ(game.Find(part) != nullptr, part == group) << part;
    EXPECT_EQ(game.TextOf("CelSummonStar/TxtName"), name);
    EXPECT_EQ(game.TextOf("TxtBadge"), badge);
  }
}

}  // namespace
}  // namespace sixfold
