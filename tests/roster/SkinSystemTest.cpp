/*
 * Checks how unlocking and selecting a skin change a character's images, its video display and the
 * red dots. A skin has to be unlocked before it can be selected, and the fixture's Wear does both
 * in that order. The game starts first, then the test skins are put in place, and only then is the
 * data loaded again, so that it knows them.
 */
#include "roster/SkinSystem.h"

#include <gtest/gtest.h>

#include "battle/BattleEvents.h"
#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/configs/ConfigTables.h"
#include "engine/core/Log.h"
#include "explore/ExploreData.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

struct SkinSystemTest : testing::Test {
  void Wear(const char* skinId) {
    player.UnlockSkin("InternMage", skinId);
    SkinSystem::SetSelected("InternMage", skinId);
  }
  TestGame game{TestGame::Start::Empty};
  ConfigOverride configs{{{"Assets/Configs/SkinConfigs/Test.json", R"([
      {"characterId": "InternMage", "skinId": "Gala", "spritePath": "Gala.png", "headPath": "GalaHead.png",
       "videoPath": "Gala.mp4", "canInteract": true},
      {"characterId": "InternMage", "skinId": "Bare", "spritePath": "", "headPath": "", "canInteract": true},
      {"characterId": "BlackSlime", "skinId": "Girl"}])"}}};
  PlayerData& player = (DataManager::InitData(), DataManager::GetPlayerData());
};

TEST_F(SkinSystemTest, OnlyUnlockedSkinsCanBeSelected) {
  SkinSystem::SetSelected("InternMage", "Gala");
  SkinSystem::SetSelected("InternMage", "Nothing");
  EXPECT_TRUE(Log::Has("[SkinSystem] 皮肤尚未解锁：InternMage/Gala"));
  EXPECT_TRUE(Log::Has("[SkinSystem] 皮肤配置不存在：InternMage/Nothing"));
  EXPECT_FALSE(SkinSystem::GetSelected("InternMage"));
  // Skins are configured for the character, but while none is unlocked it counts as having none.
  EXPECT_FALSE(SkinSystem::HasSkins("InternMage"));
}

TEST_F(SkinSystemTest, ASelectionChangesThePartysLookAtOnce) {
  const auto mage = DataManager::GetExploreData().GetSlots()[0];
  const std::string ownHead = mage->HeadPath();
  std::vector<std::string> changed;
  const EventListener listener([&](const EventParam& uid) { changed.push_back(std::any_cast<std::string>(uid)); });
  EventManager::AddListener(BattleEvents::AllyVisualChange, listener);
  Wear("Gala");
  // Taken off before the next Wear, as it writes to a local vector and must not outlive it in the
  // event manager.
  EventManager::RemoveListener(BattleEvents::AllyVisualChange, listener);
  // Unlocking and selecting together announce the change just once.
  EXPECT_EQ(changed, std::vector{mage->uid});
  EXPECT_EQ(mage->HeadPath(), "GalaHead.png");
  EXPECT_EQ(SkinSystem::ResolveSpritePath("InternMage"), "Gala.png");
  EXPECT_TRUE(SkinSystem::IsSkinSpriteActive("InternMage"));

  Wear("Bare");
  EXPECT_EQ(mage->HeadPath(), ownHead);
  EXPECT_EQ(SkinSystem::ResolveHeadPath("InternMage"), ownHead);
  EXPECT_EQ(SkinSystem::ResolveSpritePath("InternMage"), mage->SpritePath());
  EXPECT_FALSE(SkinSystem::IsSkinSpriteActive("InternMage"));
}

TEST_F(SkinSystemTest, DynamicDisplayNeedsASkinWithAVideo) {
  // The wish is set once, before any skin is worn, and holds through the changes below. Bare is
  // marked canInteract too, but without a video it neither moves nor reacts.
  SkinSystem::SetDynamicDisplay("InternMage", true);
  for (const auto& [skinId, moves] : {std::pair("Bare", false), {"Gala", true}, {"", false}}) {
    Wear(skinId);
    EXPECT_EQ(SkinSystem::IsDynamicDisplay("InternMage"), moves) << skinId;
    EXPECT_EQ(SkinSystem::IsSkinVideoInteractable("InternMage"), moves) << skinId;
  }
}

TEST_F(SkinSystemTest, ASkinIsNewFromItsUnlockingUntilItIsSeen) {
  player.UnlockSkin("BlackSlime", "Girl");  // who isn't there yet, so no panel could show it
  // Seen marks count per skin: after Gala has been seen, unlocking Bare lights the dot again.
  for (const char* skinId : {"Gala", "Bare"}) {
    EXPECT_FALSE(SkinSystem::HasAnyNewSkinRedDot());
    player.UnlockSkin("InternMage", skinId);
    EXPECT_TRUE(SkinSystem::HasAnyNewSkinRedDot());
    EXPECT_FALSE(SkinSystem::HasNewSkinRedDot("FemaleGuardian"));
    SkinSystem::MarkSkinsSeen("InternMage");
    EXPECT_FALSE(SkinSystem::HasNewSkinRedDot("InternMage"));
  }
  // The slime's skin was unlocked all along; once its owner arrives, the dot lights without
  // another unlocking.
  player.AddServant("BlackSlime", 1);
  EXPECT_TRUE(SkinSystem::HasAnyNewSkinRedDot());
}

}  // namespace
}  // namespace sixfold
