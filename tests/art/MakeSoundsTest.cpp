#include <gtest/gtest.h>

#include <cstdlib>

namespace {

// Its messages name the sounds and what is wrong with them.
TEST(MakeSounds, EverySoundIsHeardOnAPhoneAndAllMusicIsLongAndLoops) {
  EXPECT_EQ(std::system(SIXFOLD_CHECK_SOUNDS), 0);
}

}  // namespace
