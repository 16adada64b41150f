/*
 * Lays out short texts and checks where their lines break and where characters stand, without
 * painting. Set makes a layout in one call, and Lines turns one into a string with bars by
 * watching the rectangles step down. At size 10 a Chinese character is 10 wide, so expected breaks
 * can be counted by hand. The undivided words are shared by all layouts, so a test that sets them
 * empties them again at its end.
 */
#include "engine/draw/TextLayout.h"

#include <gtest/gtest.h>

#include <vector>

#include "engine/core/Text.h"
#include "engine/draw/LineBreaks.h"

namespace sixfold {
namespace {

TextLayout Set(std::string_view text, const TextStyle& style = {}, Vec2 box = {}) {
  TextLayout layout;
  layout.Set(text, style, box);
  return layout;
}

// The text as it stands, lines separated by "|".
std::string Lines(const std::string& text, float width, HorizontalAlign align = HorizontalAlign::Left) {
  // Marks are switched off so that the code at index i is also the layout's character i.
  const TextLayout layout = Set(text, {.size = 10, .markup = false, .horizontal = align}, {width, 0});
  std::u32string codes = ToCodepoints(text), lines;
  for (int i = 0; i < int(codes.size()); ++i) {
    // y points upwards, so a smaller y means a new line. The break character itself is dropped, as
    // the bar already stands for it.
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
  // At 59 six characters no longer fit, and the lines are evened out to three and three. A full
  // stop may not begin a line, so it takes the character before it along; numbers stay whole;
  // spaces at the end may stick out. Where the width is less than one character, each line still
  // gets one.
  const Case cases[] = {
      {"六人行冒险团", 60, "六人行冒险团"},
      {"六人行冒险团", 59, "六人行|冒险团"},
      {"今晚出发。明早到", 40, "今晚出|发。|明早到"},
      {"他说：「走吧」！好", 40, "他说：|「走|吧」！好"},
      {"等待……然后", 30, "等|待……|然后"},
      {"使用 Potion 回复", 40, "使用 |Potion |回复"},
      {"伤害1234点", 41, "伤害|1234点"},
      {"ABCDEFGHIJKL", 30, "ABCD|EFGHI|JKL"},
      {"一\n\n二", 50, "一||二"},
      {"一二三   四五六", 30, "一二三   |四五六"},
      {"一二三四", 5, "一|二|三|四"},
  };
  for (const Case& c : cases) EXPECT_EQ(Lines(c.text, c.width), c.lines) << c.text << " in " << c.width;
}

TEST(TextLayout, BreaksWhereItReadsWell) {
  struct Case {
    const char* text;
    float width;
    const char *left, *centred;
  };
  // In the second case the left text fills its first line as far as the words allow, 8 and 4,
  // while the centred one prefers more even lines, 5 and 7.
  const Case cases[] = {
      {"消耗一百水晶招募一次，确定吗？", 140, "消耗一百水晶招募一次，|确定吗？", "消耗一百水晶招募一次，|确定吗？"},
      {"他带着水晶走进了森林深处", 100, "他带着水晶走进了|森林深处", "他带着水晶|走进了森林深处"},
      {"他带着水晶走进了深山里\n走了", 100, "他带着水晶走进了|深山里|走了", "他带着水晶|走进了深山里|走了"},
      {"他们受到 30 点伤害", 70, "他们受到 |30 点伤害", "他们受到 |30 点伤害"},
  };
  SetUndividedWords("水晶 招募 确定 森林 走进");
  for (const Case& c : cases) {
    EXPECT_EQ(Lines(c.text, c.width), c.left);
    EXPECT_EQ(Lines(c.text, c.width, HorizontalAlign::Center), c.centred);
  }
  SetUndividedWords("");
}

// However its words would like to break: a text that fits its box must not need another line.
TEST(TextLayout, NeedsNoMoreLinesThanItsCharactersDo) {
  // Eleven characters, longer than the longest line below, so this word has to be broken in spite
  // of the setting.
  SetUndividedWords("一二三四五六七八九十一");
  std::string text;
  for (int count = 1; count <= 60; ++count) {
    // Each of these characters takes three bytes in UTF-8; the twelfth round starts at byte 3 and
    // adds the second one.
    text += std::string_view("一二三四五六七八九十").substr(size_t((count - 1) % 10) * 3, 3);
    for (const HorizontalAlign align : {HorizontalAlign::Left, HorizontalAlign::Center})
      for (const int perLine : {3, 7, 10}) {
        const TextLayout layout = Set(text, {.size = 10, .horizontal = align}, {float(perLine) * 10, 0});
        // Division rounded up: 8 characters at 7 to a line need 2 lines.
        EXPECT_EQ(layout.LineCount(), (count + perLine - 1) / perLine) << count;
        for (int i = 0; i < count; ++i) EXPECT_LE(layout.CharacterRect(i).Right(), float(perLine) * 10 + 0.1f);
      }
  }
  SetUndividedWords("");
}

TEST(TextLayout, CentredColumnsMeetAtTheWideSpace) {
  const TextLayout layout =
      Set("长长的名字　1%\n短名　12.5%\n标题", {.size = 10, .horizontal = HorizontalAlign::Center}, {200, 60});
  // Characters 5 and 11 are the wide spaces; line breaks count as characters too. The heading has
  // none, so its 20 units are centred as a whole and start at 90.
  EXPECT_FLOAT_EQ(layout.CharacterRect(5).Center().x, 100);
  EXPECT_FLOAT_EQ(layout.CharacterRect(11).Center().x, 100);
  EXPECT_FLOAT_EQ(layout.CharacterRect(18).x, 90) << "the heading";
}

TEST(TextLayout, ReadsMarks) {
  struct Case {
    const char *text, *plain;  // what is seen
  };
  // Complete marks vanish, and so do closing ones that were never opened. Unknown, malformed or
  // unfinished ones stay as text.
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
      // The box is exactly as large as the text asks for, so a rounding error would push the last
      // character onto a second line.
      layout.Set(text, {.size = size}, preferred);
      EXPECT_EQ(layout.LineCount(), 1) << text << " " << size;
      EXPECT_EQ(Vec2(layout.PreferredWidth(), layout.PreferredHeight()), preferred);
    }
  TextLayout two = Set("六人行冒险团", {.size = 10}, {30, 0});
  // The preferred width ignores the box, six characters of 10, while the preferred height follows
  // the two lines that the box causes.
  EXPECT_FLOAT_EQ(two.PreferredWidth(), 60);
  EXPECT_FLOAT_EQ(two.PreferredHeight(), 2 * Set("六", {.size = 10}).PreferredHeight());
}

TEST(TextLayout, StandsWhereItIsAligned) {
  struct Case {
    HorizontalAlign horizontal;
    VerticalAlign vertical;
    float x, y;  // of the character's middle, in a box of 100 by 60
  };
  // Measured, because the height of a line depends on the font and not on the size alone.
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
  // Goes one past the last character, where the caret stands at the end of the text.
  for (int i = 0; i <= layout.CharacterCount(); ++i) {
    const Rect at = layout.CharacterRect(i);
    EXPECT_EQ(layout.CharacterAt({at.x + 0.1f, at.Center().y}), i);
  }
  EXPECT_EQ(layout.CharacterAt({199, 79}), 5);  // beside the first line: before its break
  EXPECT_EQ(layout.CharacterAt({199, -50}), layout.CharacterCount());
  // An empty text still needs a caret that can be seen.
  EXPECT_GT(Set("").CharacterRect(0).height, 0);
}

TEST(Font, ShowsEverythingTheGameWrites) {
  EXPECT_EQ(MissingGlyphs("★☆√×·—…→▲▼「」『』【】～　，。！？：；、“”‘’《》（）%+-/"), "");
  // This code is for private use and stands twice in the text, but is reported once.
  EXPECT_EQ(MissingGlyphs("六\U000F1234人\U000F1234"), "\U000F1234");
}

}  // namespace
}  // namespace sixfold
