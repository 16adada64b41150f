// Where a text's lines end. Chinese may break between any two characters, but not every break reads well.
#include <algorithm>
#include <cmath>

#include "engine/core/Text.h"
#include "engine/draw/LineBreaks.h"
#include "engine/draw/TextBody.h"

namespace sixfold {
namespace {

constexpr std::u32string_view kNeverFirst = U"。，、．；：？！…—～·％‰”’」』】〕〉》）］｝°′″℃ー々★×!),.:;?]}%>";
constexpr std::u32string_view kNeverLast = U"“‘「『【〔〈《（［｛￥＄([{<$¥";
constexpr std::u32string_view kParticles = U"的了着过们吗呢吧";  // belong to the word before
constexpr std::u32string_view kPhraseEnds = U"。，、；：？！…,.;:?!";
constexpr float kSlack = 0.01f;  // so that a text fits into its own preferred width

// What a break costs or gains, in characters by which its line is shorter than it should be.
constexpr float kInWord = 8, kShortEnd = 6, kBeforeUnit = 3, kBeforeParticle = 3, kAfterPhrase = 2,
                kAfterPhraseCentred = 4;
constexpr int kShortest = 2;  // characters that should not stand alone in a paragraph's last line

// Letters and figures that make up words: everything of the alphabetic scripts.
bool InWord(char32_t c) { return c > ' ' && c < 0x2E80 && !(c >= 0x2010 && c <= 0x2BFF); }
bool IsDigit(char32_t c) { return c >= '0' && c <= '9'; }

bool IsIdeograph(char32_t c) { return c >= 0x4E00 && c < 0xA000; }

bool MayBreak(char32_t before, char32_t after) {
  if (IsIdeograph(before) && IsIdeograph(after)) return true;  // nearly always
  if (IsSpace(after)) return false;                            // spaces hang at the end of their line
  if (IsSpace(before)) return true;
  if (InWord(before) && InWord(after)) return before == '-' && !IsDigit(after);
  return kNeverFirst.find(after) == kNeverFirst.npos && kNeverLast.find(before) == kNeverLast.npos;
}

// Each two neighbours within a word, sorted.
using Pair = std::pair<char32_t, char32_t>;
std::vector<Pair>& WordPairs() {
  static std::vector<Pair> pairs;
  return pairs;
}

}  // namespace

void SetUndividedWords(std::string_view words) {
  std::vector<Pair>& pairs = WordPairs();
  pairs.clear();
  char32_t last = ' ';
  for (const char32_t c : ToCodepoints(words)) {
    if (c > ' ' && last > ' ') pairs.emplace_back(last, c);
    last = c;
  }
  std::ranges::sort(pairs);
}

void TextLayout::Body::Break() {
  lines.clear();
  preferredWidth = 0;
  const float limit = style.wrap && box.x > 0 ? box.x + kSlack : INFINITY;
  const int count = int(glyphs.size());
  int first = 0, mayEnd = 0;  // of the line: its first glyph, and the latest that may start the next one
  size_t paragraph = 0;       // its first line
  float x = 0, natural = 0;
  const auto finish = [&](int end) {
    lines.push_back({.first = first, .end = end});
    first = mayEnd = end;
  };
  const auto finishParagraph = [&](int end) {
    finish(end);
    if (lines.size() > paragraph + 1) Settle(paragraph);
    paragraph = lines.size();
  };
  for (int i = 0; i < count; ++i) {
    const Glyph& glyph = glyphs[size_t(i)];
    if (i > first && glyph.code != '\n' && MayBreak(glyphs[size_t(i - 1)].code, glyph.code)) mayEnd = i;
    if (i > first && x + glyph.advance > limit && !IsSpace(glyph.code) && glyph.code != '\n') {
      finish(mayEnd > first ? mayEnd : i);
      x = 0;
      for (int k = first; k < i; ++k) x += glyphs[size_t(k)].advance;
      for (int k = first + 1; k <= i; ++k)
        if (MayBreak(glyphs[size_t(k - 1)].code, glyphs[size_t(k)].code)) mayEnd = k;
    }
    x += glyph.advance;
    if (!IsSpace(glyph.code)) preferredWidth = std::max(preferredWidth, natural + glyph.advance);
    natural += glyph.advance;
    if (glyph.code == '\n') finishParagraph(i + 1), x = natural = 0;
  }
  finishParagraph(count);
  for (Line& line : lines) Measure(line);
}

void TextLayout::Body::Measure(Line& line) {
  float x = 0;
  for (int i = line.first; i < line.end; ++i) {
    Glyph& glyph = glyphs[size_t(i)];
    glyph.x = x;
    x += glyph.advance;
    if (!IsSpace(glyph.code) && glyph.code != '\n') line.width = x;
  }
}

// The lines are as full as they can be, so there are as few as possible, and it stays at that number. Each break may
// move back as long as the rest still fits into the lines that follow.
void TextLayout::Body::Settle(size_t paragraph) {
  const int count = int(lines.size() - paragraph), first = lines[paragraph].first;
  const auto at = [&](int i) -> Glyph& { return glyphs[size_t(i)]; };
  const int end = lines.back().end - (at(lines.back().end - 1).code == '\n');
  const auto mayStart = [&](int i) { return MayBreak(at(i - 1).code, at(i).code); };
  const float size = at(first).size, limit = box.x + kSlack;
  float x = 0;
  for (int i = first; i < end; ++i) {
    if (at(i).size != size) return;  // another break could make the lines higher
    at(i).x = x;
    x += at(i).advance;
  }
  const auto width = [&](int from, int to) {
    while (to > from + 1 && IsSpace(at(to - 1).code)) --to;
    return at(to - 1).x + at(to - 1).advance - at(from).x;
  };

  std::vector<int> starts(size_t(count) + 1, end);  // of the lines: first the earliest that are possible
  for (int k = count - 1; k > 0; --k) {
    if (!mayStart(lines[paragraph + size_t(k)].first)) return;  // a word longer than a line is cut
    const int next = starts[size_t(k) + 1];
    int i = next;
    while (i - 1 > first && width(i - 1, next) <= limit) --i;
    while (i < next && !mayStart(i)) ++i;
    if (i == next) return;  // a character wider than the line
    starts[size_t(k)] = i;
  }

  const auto isLetter = [](const Glyph& glyph) {
    return IsIdeograph(glyph.code) || (glyph.code > ' ' && kNeverFirst.find(glyph.code) == kNeverFirst.npos);
  };
  const auto leavesShortEnd = [&](int from, int i) {
    return width(i, end) < width(from, i) && std::count_if(&at(i), &at(end - 1) + 1, isLetter) <= kShortest;
  };
  // Centred lines look best when they are equally long and end with a phrase, others when they are full.
  const bool centred = style.horizontal == HorizontalAlign::Center;
  const float phrase = centred ? kAfterPhraseCentred : kAfterPhrase;
  starts[0] = first;
  for (int k = 1; k < count; ++k) {
    const int from = starts[size_t(k) - 1];
    if (from >= starts[size_t(k)]) return;  // it fits only here, by rounding
    const float ideal = centred ? width(from, end) / float(count - k + 1) : limit;
    const int earliest = starts[size_t(k)];
    int latest = earliest;
    while (latest + 1 < end && width(from, latest + 1) <= limit) ++latest;
    float best = INFINITY;
    for (int i = latest; i >= earliest; --i) {
      float cost = std::abs(width(from, i) - ideal) / size;
      if (cost - phrase >= best || !mayStart(i)) continue;
      const char32_t before = at(i - 1).code;
      if (std::ranges::binary_search(WordPairs(), Pair(before, at(i).code))) cost += kInWord;
      if (!IsIdeograph(before) && kPhraseEnds.find(before) != kPhraseEnds.npos) cost -= phrase;
      if (IsDigit(before == ' ' && i - from > 1 ? at(i - 2).code : before)) cost += kBeforeUnit;
      if (kParticles.find(at(i).code) != kParticles.npos) cost += kBeforeParticle;
      if (k == count - 1 && leavesShortEnd(from, i)) cost += kShortEnd;
      if (cost < best) best = cost, starts[size_t(k)] = i;
    }
  }
  for (int k = 1; k < count; ++k)
    lines[paragraph + size_t(k)].first = lines[paragraph + size_t(k) - 1].end = starts[size_t(k)];
}

}  // namespace sixfold
