#include "engine/draw/TextLayout.h"

#include <gtest/gtest.h>

#include <vector>

#include "engine/core/Text.h"

namespace sixfold {
namespace {

TextLayout Set(std::string_view text, const TextStyle& style = {}, Vec2 box = {}) {
  TextLayout layout;
  layout.Set(text, style, box);
  return layout;
}

// The text as it stands, lines separated by "|".
std::string Lines(const std::string& text, float width) {
  const TextLayout layout = Set(text, {.size = 10, .markup = false}, {width, 0});
  std::u32string codes = ToCodepoints(text), lines;
  for (int i = 0; i < int(codes.size()); ++i) {
    if (i > 0 && layout.CharacterRect(i).y < layout.CharacterRect(i - 1).y) lines += U'|';
    if (codes[size_t(i)] != '\n') lines += codes[size_t(i)];
  }
  return ToUtf8(lines);
}

TEST(TextLayout, BreaksLinesAsChineseDoes) {
  struct Case {
    const char* text;
    float width;  // in units, a Chinese character being 10 wide
    const char* lines;
  };
  const Case cases[] = {
      {"六人行冒险团", 60, "六人行冒险团"},
      {"六人行冒险团", 59, "六人行冒险|团"},
      {"今晚出发。明早到", 40, "今晚出|发。明早|到"},
      {"他说：「走吧」！好", 40, "他说：|「走|吧」！好"},
      {"等待……然后", 30, "等|待……|然后"},
      {"使用 Potion 回复", 40, "使用 |Potion |回复"},
      {"伤害1234点", 41, "伤害|1234点"},
      {"ABCDEFGHIJKL", 30, "ABCD|EFGHI|JKL"},
      {"一\n\n二", 50, "一||二"},
      {"一二三   四", 30, "一二三   |四"},
      {"一二三四", 5, "一|二|三|四"},
  };
  for (const Case& c : cases) EXPECT_EQ(Lines(c.text, c.width), c.lines) << c.text << " in " << c.width;
}

TEST(TextLayout, ReadsMarks) {
  struct Case {
    const char *text, *plain;  // what is seen
  };
  const Case cases[] = {
      {"<color=#FF6B6B>火</color>焰", "火焰"},
      {"<color=#FF6B6B80>火</color>焰", "火焰"},
      {"<s>旧</s>价", "旧价"},
      {"一<br>二", "一\n二"},
      {"a < b > c", "a < b > c"},
      {"<i>斜</i>", "<i>斜</i>"},
      {"<color=红>火", "<color=红>火"},
      {"<color=#12>火", "<color=#12>火"},
      {"<size=abc>火", "<size=abc>火"},
      {"</color>火</b>", "火"},
      {"<color=#9A9A9A", "<color=#9A9A9A"},
      {"<b", "<b"},
  };
  for (const Case& c : cases) {
    const TextLayout marked = Set(c.text), plain = Set(c.plain, {.markup = false});
    EXPECT_EQ(marked.CharacterCount(), plain.CharacterCount()) << c.text;
    EXPECT_EQ(marked.PreferredWidth(), plain.PreferredWidth()) << c.text;
    EXPECT_EQ(Set(c.text, {.markup = false}).CharacterCount(), int(CountCharacters(c.text)));
  }
  EXPECT_FLOAT_EQ(Set("<size=20>大</size>小", {.size = 10}).PreferredWidth(), 30);
  EXPECT_GT(Set("<b>Bold</b>").PreferredWidth(), Set("Bold").PreferredWidth());
  EXPECT_EQ(Set("<b>Bold</b>").PreferredWidth(), Set("Bold", {.bold = true}).PreferredWidth());
}

TEST(TextLayout, FitsItsOwnPreferredSize) {
  for (const char* text : {"确定", "Lv.12 六人行冒险团", "HP 3,480 / 5,000", "攻击力 +15.5%"})
    for (float size = 20; size < 70; size += 7.3f) {
      TextLayout layout = Set(text, {.size = size});
      const Vec2 preferred{layout.PreferredWidth(), layout.PreferredHeight()};
      layout.Set(text, {.size = size}, preferred);
      EXPECT_EQ(layout.LineCount(), 1) << text << " " << size;
      EXPECT_EQ(Vec2(layout.PreferredWidth(), layout.PreferredHeight()), preferred);
    }
  TextLayout two = Set("六人行冒险团", {.size = 10}, {30, 0});
  EXPECT_FLOAT_EQ(two.PreferredWidth(), 60);
  EXPECT_FLOAT_EQ(two.PreferredHeight(), 2 * Set("六", {.size = 10}).PreferredHeight());
}

TEST(TextLayout, StandsWhereItIsAligned) {
  struct Case {
    HorizontalAlign horizontal;
    VerticalAlign vertical;
    float x, y;  // of the character's middle, in a box of 100 by 60
  };
  const float half = Set("火", {.size = 10}).PreferredHeight() / 2;
  for (const Case& c : {Case{HorizontalAlign::Left, VerticalAlign::Top, 5, 60 - half},
                        Case{HorizontalAlign::Center, VerticalAlign::Middle, 50, 30},
                        Case{HorizontalAlign::Right, VerticalAlign::Bottom, 95, half}}) {
    const Rect at =
        Set("火", {.size = 10, .horizontal = c.horizontal, .vertical = c.vertical}, {100, 60}).CharacterRect(0);
    EXPECT_NEAR(at.Center().x, c.x, 0.01);
    EXPECT_NEAR(at.Center().y, c.y, 0.01);
  }
}

TEST(TextLayout, FindsTheCaretAgain) {
  const TextLayout layout = Set("今晚 ok\n出发吧", {.size = 20}, {200, 80});
  for (int i = 0; i <= layout.CharacterCount(); ++i) {
    const Rect at = layout.CharacterRect(i);
    EXPECT_EQ(layout.CharacterAt({at.x + 0.1f, at.Center().y}), i);
  }
  EXPECT_EQ(layout.CharacterAt({199, 79}), 5);  // beside the first line: before its break
  EXPECT_EQ(layout.CharacterAt({199, -50}), layout.CharacterCount());
  EXPECT_GT(Set("").CharacterRect(0).height, 0);
}

TEST(Font, ShowsEverythingTheGameWrites) {
  EXPECT_EQ(MissingGlyphs("★☆√×·—…→▲▼「」『』【】～　，。！？：；、“”‘’《》（）%+-/"), "");
  EXPECT_EQ(MissingGlyphs("六\U000F1234人\U000F1234"), "\U000F1234");
}

}  // namespace
}  // namespace sixfold
