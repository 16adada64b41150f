/*
 * Loads one button picture by its .png address and checks that its size, border and pivot come
 * with it, and that the address leads to a packed file of the same height.
 */
#include "engine/assets/Sprite.h"

#include <gtest/gtest.h>

namespace sixfold {
namespace {

TEST(SpriteTest, KnowsFromTheIndexWhatTheArtSays) {
  const Sprite* button = Assets::Load<Sprite>("Assets/Sprites/UI/Btn_Primary.png");
  ASSERT_TRUE(button);
  EXPECT_EQ(button->size.y, 128);
  EXPECT_EQ(button->border, (Border{56, 60, 56, 56}));
  EXPECT_EQ(button->pivot, Vec2(0.5f, 0.5f));
  EXPECT_EQ(button->texture->Size(), button->size);
  EXPECT_FALSE(Assets::Load<Sprite>("Assets/Sprites/UI/None.png"));
}

// The installed game has only those.
TEST(SpriteTest, APngAddressLeadsToThePackedPicture) {
  const std::string path = Assets::Path("Assets/Sprites/UI/Btn_Primary.png");
  // Stops here, since Bitmap::Load is meant for the packed file.
  ASSERT_TRUE(path.ends_with("/Btn_Primary.pixels")) << path;
  EXPECT_EQ(Bitmap::Load(path).Height(), 128);
}

}  // namespace
}  // namespace sixfold
