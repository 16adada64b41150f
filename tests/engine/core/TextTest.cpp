/*
 * Checks filling in places, reading numbers back and counting characters in UTF-8 text.
 */
#include "engine/core/Text.h"

#include <gtest/gtest.h>

namespace sixfold {

TEST(Text, FormatReplacesNumberedPlaces) {
  EXPECT_EQ(Format("{1}获得{0}金币", 12, "小明"), "小明获得12金币");
  EXPECT_EQ(Format("{0}{2}{x", 7), "7{2}{x");
  // Text that was filled in is not searched for places again.
  EXPECT_EQ(Format("{0}", "{1}"), "{1}");
}

TEST(Text, NumbersReadBackEqual) {
  for (const float value : {0.1f, 1e-20f, 16777217.0f, -3.4e38f}) EXPECT_EQ(ParseFloat(ToText(value)), value);
  EXPECT_EQ(ParseInt(" 42 "), 42);
  for (const char* text : {"", "4x", "99999999999", "1.5"}) EXPECT_FALSE(ParseInt(text)) << text;
}

TEST(Text, BrokenBytesCountAsOneCharacterEach) {
  // Two whole characters and two stray bytes make 4.
  EXPECT_EQ(CountCharacters("冒险\xff\xe5"), 4u);
  EXPECT_EQ(FirstCharacters("冒险团", 2), "冒险");
}

}  // namespace sixfold
