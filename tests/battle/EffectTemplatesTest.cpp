/*
 * Loads each effect template from the asset folder, lets it play for its own duration and collects
 * the sprites it shows. The collection must match the numbered picture files, so an animation that
 * stops early or leaves out its last picture is noticed.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/assets/Template.h"
#include "shell/ui/SpriteAnimation.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

// An effect lives for the duration that its animation tells. It must have shown all its pictures by then.
TEST(EffectTemplates, PlayAllTheirPicturesInTheirTime) {
  TestGame game(TestGame::Start::Empty);
  int count = 0;
  // A relative path, so the tests have to run from the folder that holds Assets.
  for (const auto& file : std::filesystem::directory_iterator("Assets/Prefabs/Effect")) {
    const std::string address = file.path().generic_string();
    SCOPED_TRACE(address);
    const Template* effect = Assets::Load<Template>(address);
    ASSERT_TRUE(effect);
    EXPECT_EQ(effect->problems, std::vector<std::string>());
    Node* node = Instantiate(effect, nullptr);
    const auto* animation = node->Get<SpriteAnimation>();
    ASSERT_TRUE(animation);

    // A set, because a picture stays for several frames and should count once.
    std::set<const Sprite*> seen;
    for (float time = 0; time < animation->GetDuration(); time += 1 / 60.0f) {
      game.Frame();
      seen.insert(node->Get<SpriteRenderer>()->GetSprite());
    }
    EXPECT_FALSE(seen.contains(nullptr));
    EXPECT_GE(seen.size(), 6u);
    // The files are numbered from 1. If 8 different sprites were seen, number 8 must be among them
    // and number 9 must not exist.
    const std::string last = "Assets/Sprites/Effect/" + node->name + "_" + std::to_string(seen.size()) + ".png";
    const std::string next = "Assets/Sprites/Effect/" + node->name + "_" + std::to_string(seen.size() + 1) + ".png";
    EXPECT_TRUE(seen.contains(Assets::Load<Sprite>(last)));
    EXPECT_FALSE(Assets::Exists(next));
    Destroy(node);
    ++count;
  }
  // Guards against a folder with hardly any files, where the loop would have nothing to object to.
  EXPECT_GT(count, 20);
}

}  // namespace
}  // namespace sixfold
