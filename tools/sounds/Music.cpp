#include "Music.h"

#include <string>

#include "Score.h"

namespace sixfold::sounds {
namespace {

// The book opens: a slow, wide tune over a harp.
std::vector<Sound> Title() {
  const char* opening = "3 - 5 3 | 2 - - 12 | 1 - 3 1 | 7, - - 5,7, | 6, - 1 4 | 3 - 5 1' | 6 - 4 2 | 5 - 2 - |";
  const char* rising = "6 - 1' 6 | 7 - 2' 7 | 5 - 7 5 | 6 - - 56 | 4 - 6 1' | 7 - 5 2' | 3' -2' 1' 6 | 5 - - - |";
  return Tune(kD, 80, 4, "1 | 5 | 6m | 3m | 4 | 1 | 2m | 5sus 5 | 4 | 5 | 3m | 6m | 2m | 5 | 1 4 | 5 |")
      .Play({Flute, 0.7f, 1, 0.15f}, 0, opening)
      .Play({Flute, 0.7f, 1, 0.15f}, 8, rising)
      .Play({MusicBox, 0.3f, 2, 0.4f}, 8, rising)
      .Follow({Horn, 0.4f, 1, -0.3f}, 8, rising)
      .Accompany({Harp, 0.43f, 0, -0.35f}, 0, 16, "15 89 98 53")
      .Hold({Strings, 0.2f, 0, 0.3f}, 0, 16)
      .Accompany({Bass, 0.55f, -1}, 0, 16, "1 - - 5")
      .Accompany({Chime, 0.36f, 1, 0.5f}, 0, 16, "1 - - - | - - - - | - - - - | - - - -")
      .Finish(2.4f);
}

// Market day: strummed guitar, ocarina, then a fiddle.
std::vector<Sound> Town() {
  const char* walk = "5 35 1' - | 1' 76 3 - | 4 56 1' 6 | 5 - 2 23 | 5 35 1' 2' | 3' 2'1' 6 - | 46 2' 75 2 | 1 - . . |";
  const char* dance = "6 - 1' 6 | 5 67 2' - | 7 57 3' - | 1' 76 3 . | 6 - 1' 2'1' | 7 65 5 - | 3 5 6 1' | 6 4 5 - |";
  return Tune(kG, 108, 4, "1 | 6m | 4 | 5 | 1 | 6m | 2m 5 | 1 | 4 | 5 | 3m | 6m | 4 | 5 | 1 6m | 2m 5 |")
      .Play({Ocarina, 0.65f, 1, 0.2f}, 0, walk)
      .Play({Fiddle, 0.65f, 1, -0.2f}, 8, dance)
      .Follow({Ocarina, 0.35f, 1, 0.3f}, 8, dance)
      .Accompany({Guitar, 0.38f, 0, -0.3f}, 0, 16, "1 x 5 xx")
      .Accompany({Marimba, 0.36f, 1, 0.45f}, 8, 16, ".5 .8 .5 .8")
      .Accompany({Bass, 0.55f, -1}, 0, 16, "1 - 5 -")
      .Beat({Shaker, 0.2f, 0, 0.4f}, 0, 16, ".x xx .x xx")
      .Beat({FrameDrum, 0.45f, 0, -0.1f}, 0, 16, "x . x .")
      .Finish(1.2f);
}

// A pedlar's patter on the marimba; the clarinet haggles.
std::vector<Sound> Shop() {
  return Tune(kF, 120, 4, "1 | 67 | 27 | 57 | 1 | 67 | 27 57 | 1 | 4 | #4dim | 1 | 67 | 2m | 57 | 1 | 57 |")
      .Play({Marimba, 0.8f, 1, 0.2f}, 0,
            "3 #23 5 1' | 6 56 #1' - | 2' #1'2' 6 #4 | 5 #45 7 - |"
            "3 #23 5 1' | #1' 3'#1' 6 5 | #46 1'6 5 42 | 1 5, 1 . |")
      .Play({Clarinet, 0.7f, 0, -0.2f}, 8,
            "6 - 1' 6 | 6 - 1' #4 | 5 - 3 1 | #1 3 5 - | 4 - 6 4 | 2 4 7 - | 1' -5 65 3 | 2 - 5, - |")
      .Accompany({Marimba, 0.36f, 0, 0.3f}, 8, 16, ".8 .5 .8 .9")
      .Accompany({Pizzicato, 0.48f, 0, 0.35f}, 0, 16, ". x . x")
      .Accompany({Pizzicato, 0.48f, -1, -0.2f}, 0, 16, "1 . 5 .")
      .Beat({Woodblock, 0.24f, 1, 0.5f}, 0, 16, "x . . xx")
      .Beat({Brush, 0.24f, 0, -0.3f}, 0, 16, ". x . x")
      .Finish(0.7f);
}

// Dust in a sunbeam.
std::vector<Sound> Warehouse() {
  return Tune(kBb, 88, 4,
              "1M7 | 4M7 | 1M7 | 4M7 | 6m7 | 2m7 | 4M7 | 5sus | 1M7 | 4M7 | 3m7 | 6m7 | 2m7 | 57 | 1M7 | 5sus |")
      .Play({MusicBox, 0.75f, 1, 0.25f}, 0,
            "5 - - 3 | 6 - - . | 5 - 7 5 | 3 - - . | 1' - 5 3 | 4 - 6 1' | 3' - 1' 6 | 2' - 1' . |")
      .Play({Clarinet, 0.7f, 0, -0.15f}, 8,
            "3 - 5 7 | 6 - - 56 | 7 - 5 3 | 1' - - . | 6 - 4 2 | 5 - 7, - | 3 - - 23 | 5 - - . |")
      .Accompany({Marimba, 0.36f, 0, -0.3f}, 0, 16, "1 .5 7 .5")
      .Accompany({MusicBox, 0.36f, 1, 0.5f}, 8, 16, ". . 9 7")
      .Accompany({Bass, 0.55f, -1}, 0, 16, "1 - - .")
      .Beat({Brush, 0.24f, 0, 0.4f}, 0, 16, ". x . x")
      .Finish(1.6f);
}

// A waltz for one reader, with a page that turns to minor.
std::vector<Sound> Library() {
  const char* first = "5 - 3 | 7 - 5 | 6 - 1' | b6 - 1' | 5 - 3 | 1' - 6 | 4 5 6 | 5 - - |";
  const char* second = "5 - 3 | 7 - 5 | 6 1' 4' | b6 1' 4' | 3' - 7 | 1' - 6 | 2' 1' 6 | 7 - 5 |";
  const char* third = "3 - 1' | 7 - 5 | 6 - 4 | 5 - 3 | 4 - 6 | 3' - 1' | 1' - b6 | 5 - - |";
  return Tune(kEb, 96, 3,
              "1 | 3m | 4 | 4m | 1 | 6m | 2m | 5 | 1 | 3m | 4 | 4m | 3m | 6m | 2m | 5 |"
              "6m | 3m | 4 | 1 | 2m | 6m | 4m | 5 |")
      .Play({Celesta, 0.75f, 1, 0.2f}, 0, first)
      .Play({Celesta, 0.75f, 1, 0.2f}, 8, second)
      .Follow({Celesta, 0.4f, 1, 0.3f}, 8, second)
      .Play({Flute, 0.7f, 0, -0.1f}, 16, third)
      .Accompany({Harp, 0.43f, 0, -0.3f}, 0, 24, "1 5 9")
      .Hold({Strings, 0.2f, 0, 0.3f}, 8, 24)
      .Accompany({Bass, 0.55f, -1}, 0, 24, "1 - -")
      .Finish(1.8f);
}

// A jig in the tavern.
std::vector<Sound> Bar() {
  const char* first = "543 135 | 1'71' 5-3 | 464 1'-6 | 572' 5-. | 543 135 | 1'2'3' 1'-5 | 646 757 | 1'-5 1-. |";
  const char* second =
      "3'-1' 6-1' | 4'-1' 6-1' | 3'2'1' 5-1' | 2'-7 5-. | 3'-1' 6-1' | 4'-6 1'-4' | 2'4'2' 757 | 1'-5 1'-. |";
  return Tune(kD, 112, 2,
              "1 | 1 | 4 | 5 | 1 | 1 | 4 5 | 1 | 1 | 1 | 4 | 5 | 1 | 1 | 4 5 | 1 |"
              "6m | 4 | 1 | 5 | 6m | 4 | 5 | 1 | 6m | 4 | 1 | 5 | 6m | 4 | 5 | 1 |")
      .Play({Fiddle, 0.65f, 1, 0.2f}, 0, first)
      .Play({Accordion, 0.65f, 1, -0.2f}, 8, first)
      .Follow({Fiddle, 0.35f, 1, 0.3f}, 8, first)
      .Play({Ocarina, 0.65f, 1, 0.1f}, 16, second)
      .Play({Fiddle, 0.65f, 1, 0.2f}, 24, second)
      .Follow({Accordion, 0.4f, 1, -0.2f}, 24, second)
      .Accompany({Accordion, 0.19f, 0, -0.3f}, 0, 32, ".xx .xx")
      .Accompany({Guitar, 0.22f, 0, 0.4f}, 16, 32, "x-x x-x")
      .Accompany({Bass, 0.55f, -1}, 0, 32, "1 5")
      .Beat({FrameDrum, 0.45f, 0, -0.1f}, 0, 32, "x.x x.x")
      .Beat({Tambourine, 0.2f, 0, 0.4f}, 16, 32, ".xx .xx")
      .Finish(0.7f);
}

// Banners above the sand, before the fight.
std::vector<Sound> Arena() {
  const char* call =
      "6 - -6 71' | 3' - 1' 6 | 1' - 6 4 | 7 - 5 7 | 6 - -6 71' | 3' - 5' 3' | 4' 3'1' 6 1' | 7 - #5 - |";
  const char* answer = "6 - 4 6 | 7 - 5 7 | 1' 71' 3' - | 3' 1' 6 3 | 4' - 2' 6 | 3' - 1' 6 | 7 - 6 7 | #5 - - - |";
  return Tune(kEb, 100, 4, "6m | 6m | 4 | 5 | 6m | 1 | 4 | 3 | 4 | 5 | 6m | 6m | 2m | 6m | 3sus | 3 |")
      .Play({Horn, 0.7f, -1, -0.2f}, 0, call)
      .Play({Trumpet, 0.6f, 0, 0.2f}, 8, answer)
      .Follow({Horn, 0.4f, 0, -0.2f}, 8, answer)
      .Accompany({Bows, 0.22f, -1, 0.3f}, 0, 16, "x xx x xx")
      .Hold({Strings, 0.2f, 0, 0.35f}, 8, 16)
      .Accompany({Bass, 0.55f, -1}, 0, 16, "1 . 5 .")
      .Beat({Snare, 0.39f, 0, 0.15f}, 0, 16, "x .xxx x xx | x .xxx x xxxx")
      .Beat({Taiko, 0.61f, 0}, 0, 16, "x . . . | x . x .")
      .Finish(1.6f);
}

// The duel itself: quick strings, a trumpet that does not give way.
std::vector<Sound> BattleArena() {
  return Tune(kG, 144, 4,
              "6m | 6m | 4 | 5 | 6m | 6m | 4 | 3 | 6m | 6m | 4 | 5 | 1 | 5 | 4 | 3 |"
              "4 | 5 | 6m | 6m | 4 | 5 | 3 | 3 |")
      .Play({Trumpet, 0.6f, 0, 0.15f}, 0,
            "6 -3 6 71' | 1' 76 3 - | 4 -6 1' 2'1' | 7 65 2 - | 6 -3 6 71' | 3' 2'1' 6 - | 1' -6 4 6 | #5 - 7 - |")
      .Play(
          {Trumpet, 0.6f, 0, 0.15f}, 8,
          "3' -1' 6 1' | 3' 4'3' 1' - | 4' 3'1' 6 - | 2' 1'7 5 - | 3' -1' 5 1' | 2' 3'2' 7 - | 1' 76 4 6 | 7 - #5 - |")
      .Play({Strings, 0.65f, 1, -0.2f}, 16,
            "6 - - 1' | 7 - - 2' | 1' - - 3' | 3' - 1' - | 4' - - 1' | 2' - - 7 | 7 - 3' - | #5 7 3' - |")
      .Accompany({Horn, 0.24f, 0, -0.35f}, 8, 24, "x - - .")
      .Accompany({Bows, 0.34f, 0, 0.3f}, 0, 24, "11 81 51 81")
      .Accompany({Bass, 0.55f, -1}, 0, 24, "1 .1 1 5")
      .Beat({Drum, 0.54f}, 0, 24, "x .x x .")
      .Beat({Snare, 0.39f, 0, 0.1f}, 0, 24, ". x . x | . x . x | . x . x | . x .x xx")
      .Beat({Tambourine, 0.2f, 0, 0.4f}, 0, 24, "xx xx xx xx")
      .Finish(1.2f);
}

// The master of a level: heavy drums, a step too near the root.
std::vector<Sound> BattleLevelBoss() {
  return Tune(kF, 138, 4,
              "6m | 6m | b7 | 6m | 6m | 6m | b7 | 3 | 2m | 6m | 2m | 6m | 4 | b7 | 3 | 3 |"
              "6m | 4 | 1 | 5 | 2m | 6m | 3 | 3 |")
      .Play({Horn, 0.7f, -1, -0.15f}, 0,
            "6 - 3 6 | 1' 76 #56 - | b7 - 4 2 | 3 - 1 - | 6 - 3 6 | 1' 76 3' - | 4' 2' b7 - | #5 - 7 - |")
      .Play({Strings, 0.65f, 0, 0.2f}, 8,
            "2' - 6 2' | 1' 71' 3' - | 4' 3'2' 6 - | 3' 2'1' 6 - | 6 - 1' 4' | 4' - 2' b7 | 7 - #5 7 | 3' - - - |")
      .Play({Trumpet, 0.6f, -1, 0.1f}, 16,
            "3' - -3' 2'1' | 1' - 6 - | 5' - -5' 4'3' | 2' - 7 - | 4' - 2' 6 | 3' - 1' 6 | 7 -6 #5 7 | 3 - - - |")
      .Hold({Choir, 0.18f, 0, -0.3f}, 8, 24)
      .Accompany({Bows, 0.34f, -1, 0.3f}, 0, 24, "11 -1 11 35")
      .Accompany({Bass, 0.55f, -2}, 0, 24, "1 1 .1 1")
      .Beat({Taiko, 0.61f}, 0, 24, "x .x . x | x .x . xx")
      .Beat({Snare, 0.39f, 0, 0.2f}, 0, 24, ". x . x")
      .Beat({Cymbal, 0.39f, 0, -0.3f}, 0, 24,
            "x . . . | . . . . | . . . . | . . . . | . . . . | . . . . | . . . . | . . . .")
      .Finish(1.4f);
}

// The master of a whole region comes galloping.
std::vector<Sound> BattleRegionBoss() {
  const char* theme =
      "6 - 3 6-7 | 1' - 6 - | 6 - 3' 2'-1' | 4' - 1' - | 4'-3' 2' 6 - | 3'-2' 1' 6 - | 7 - #5 7 | 3' - - - |";
  return Tune(kEb, 122, 4, "6m | 4 | 6m | 4 | 2m | 6m | 3 | 3 | 6m | 5 | 4 | 3 | 6m | 5 | 4 | 3 | 4 | 5 | #5dim | 3 |")
      .Play({Choir, 0.65f, 0, -0.1f}, 0, theme)
      .Play({Horn, 0.7f, -1, 0.2f}, 0, theme)
      .Play({Trumpet, 0.6f, 0, 0.15f}, 8,
            "3' 3'-3' 1' 6 | 2' 2'-2' 7 5 | 1' 1'-1' 6 4 | 7 7-7 #5 3 |"
            "3' 4'-3' 1' 3' | 2' 3'-2' 7 2' | 4' 3'-1' 6 1' | 7 - 3' - |")
      .Play({Choir, 0.65f, 0, -0.1f}, 16, "6 - 1' 4' | 7 - 2' 5' | 2' - 7 #5 | #5 7 3' - |")
      .Accompany({Horn, 0.24f, -1, -0.35f}, 8, 20, "x - x -")
      .Accompany({Bows, 0.34f, -1, 0.3f}, 0, 20, "1-1 1-1 5-5 8-5")
      .Accompany({Bass, 0.55f, -2}, 0, 20, "1--1 1 1--1 5")
      .Beat({Taiko, 0.61f}, 0, 20, "x ..x x ..x")
      .Beat({Snare, 0.39f, 0, 0.15f}, 0, 20, ". x-x . x-x | . x-x . xxx")
      .Beat({Cymbal, 0.39f, 0, -0.3f}, 0, 20, "x . . . | . . . . | . . . . | . . . .")
      .Finish(1.6f);
}

// A fight that the story means to be lost.
std::vector<Sound> BattlePrologueBoss() {
  const char* fate = "6 - 7 1' | 3' - - - | 1' - 2' 1' | 6 - - - | 4 - 6 2' | 4' - - 3' | 3' - 7 6 | #5 - - - |";
  const char* defiance =
      "3' - -3' 2'1' | 5' - 3' 1' | 2' - 7 5 | 1' - 6 4 | 3' - 6 1' | 4' - 2' 6 | 7 - 6 7 | #5 - 3 - |";
  return Tune(kA, 112, 4, "6m | 6m | 4 | 4 | 2m | 2m | 3sus | 3 | 6m | 1 | 5 | 4 | 6m | 2m | 3sus | 3 |")
      .Play({Strings, 0.65f, 0, 0.15f}, 0, fate)
      .Play({Choir, 0.65f, 0, -0.15f}, 8, defiance)
      .Play({Trumpet, 0.6f, 0, 0.2f}, 8, defiance)
      .Hold({Choir, 0.18f, 0, -0.3f}, 0, 8)
      .Hold({Strings, 0.2f, 0, 0.3f}, 8, 16)
      .Accompany({Bows, 0.34f, -1, 0.3f}, 0, 16, "1111 1.1. 1111 1.3.")
      .Accompany({Bass, 0.55f, -1}, 0, 16, "1 - 1 -")
      .Beat({Taiko, 0.61f}, 0, 16, "x . .x x | x . . .")
      .Beat({Snare, 0.39f, 0, 0.2f}, 8, 16, ". xx . x")
      .Accompany({Chime, 0.36f, -1, 0.4f}, 0, 16, "1 - - - | . . . . | . . . . | . . . .")
      .Finish(2);
}

// The demon king: a heartbeat, low voices, a bell.
std::vector<Sound> Mao() {
  return Tune(kG, 72, 4, "3m | 3m | 4 | 3m | 2m | 6m | 4 | 3 | 3m | 2m | 4 | 3 |")
      .Play({Choir, 0.65f, 0, -0.1f}, 0,
            "7 - - 5 | 3 - - - | 6 - 1' - | 7 - - - | 6 - 4 2 | 3 - - 6 |"
            "1' - 6 4 | #5 - 7 - | 3' - 7 5 | 4' - 2' 6 | 1' - 6 4 | 7 - - - |")
      .Hold({Strings, 0.2f, -1, 0.3f}, 0, 12)
      .Accompany({Horn, 0.24f, -1, -0.3f}, 4, 12, "1 - 5 -")
      .Accompany({Bass, 0.55f, -1}, 0, 12, "1 - - -")
      .Accompany({Harp, 0.43f, 1, 0.4f}, 8, 12, ".1 58 .3 58")
      .Beat({Taiko, 0.61f}, 0, 12, "xx . . . | xx . . xx")
      .Accompany({Gong, 0.38f, -1, -0.2f}, 0, 12, "1 - - - | . . . . | . . . . | . . . .")
      .Finish(3);
}

// A hymn.
std::vector<Sound> Church() {
  const char* hymn =
      "5 - 6 - | 5 3 2 - | 3 1 4 6 | 5 - - - | 5 - 1' - | 7 5 6 - | 4 6 5 2 | 1 - - - |"
      "1' - 5 - | 6 4 3 - | 6 1' 7 - | 5 - - - |";
  return Tune(kF, 69, 4, "1 4 | 1 5 | 6m 2m | 5 | 1 4 | 3m 6m | 2m 5 | 1 | 4 1 | 2m 6m | 4 5 | 5sus 5 |")
      .Play({Organ, 0.6f, 0, 0.1f}, 0, hymn)
      .Follow({Organ, 0.4f, 0, -0.1f}, 0, hymn)
      .Accompany({Choir, 0.18f, 0, 0.3f}, 4, 12, "x - x -")
      .Accompany({Organ, 0.36f, -1}, 0, 12, "1 - 1 -")
      .Accompany({Harp, 0.43f, 0, -0.4f}, 8, 12, ".5 89 .5 89")
      .Accompany({Chime, 0.36f, 0, 0.4f}, 0, 12, "1 - - - | - - - - | - - - - | - - - -")
      .Finish(3.2f);
}

// The slot machine swings.
std::vector<Sound> Lucky666() {
  const char* hook =
      "5 3-5 6 1'-6 | 4 2-4 5 7-5 | 3 5-1' 6 3-6 | 2 4-6 5 - |"
      "1' 5-3 b7 5-3 | 6 4-6 b6 4-b6 | 5 3-1 2 5-7 | 1' - . . |";
  const char* bridge = "7 - #5 7 | 2' - 7 - | #1' - 6 #1' | 3' - #1' - | 1' - 6 #4 | 1' - 6 - | 7 - 5 4 | 2 4-5 7 - |";
  const char* chords = "1 6m | 2m 5 | 1 6m | 2m 5 | 1 17 | 4 4m | 1 5 | 1 5 |";
  return Tune(kC, 138, 4, std::string(chords) + "37 | 37 | 67 | 67 | 27 | 27 | 57 | 57 |" + chords)
      .Play({MusicBox, 0.75f, 1, 0.2f}, 0, hook)
      .Play({Trumpet, 0.6f, 0, -0.2f}, 8, bridge)
      .Play({Clarinet, 0.7f, 1, -0.1f}, 16, hook)
      .Play({Glockenspiel, 0.3f, 1, 0.4f}, 16, hook)
      .Accompany({Guitar, 0.38f, 0, -0.35f}, 0, 24, ". x . x")
      .Accompany({Marimba, 0.36f, 0, 0.35f}, 8, 24, "..x . ..x .")
      .Accompany({Pizzicato, 0.48f, -1}, 0, 24, "1 3 5 3")
      .Beat({Brush, 0.24f, 0, 0.2f}, 0, 24, "x x-x x x-x")
      .Beat({Drum, 0.54f}, 0, 24, "x . x .")
      .Beat({Woodblock, 0.24f, 1, 0.5f}, 16, 24, "..x . ..x x")
      .Finish(0.7f);
}

// Hammer and bellows.
std::vector<Sound> Blacksmith() {
  const char* work = "2 -3 4 6 | 6 54 4 2 | 5 -4 2 7, | 2 - - - | 3 -4 5 1' | 1' 65 3 - | 2 -3 5 7 | 6 - 3 - |";
  const char* sparks = "6 - 1' 6 | 5 - 3 5 | 7 - 5 2 | 4 - 2 - | 6 -6 1' 4' | 3' - 1' 5 | 6 -5 3 1 | 3 - 6, - |";
  return Tune(kC, 92, 4, "2m | 2m | 5 | 2m | 1 | 1 | 5 | 6m | 4 | 1 | 5 | 2m | 4 | 1 | 6m | 6m |")
      .Play({Clarinet, 0.7f, 0, 0.15f}, 0, work)
      .Play({Horn, 0.7f, 0, -0.15f}, 8, sparks)
      .Follow({Clarinet, 0.4f, 0, 0.25f}, 8, sparks)
      .Accompany({Guitar, 0.38f, -1, -0.3f}, 0, 16, "11 .5 81 .5")
      .Accompany({Bass, 0.55f, -1}, 0, 16, "1 . .1 5")
      .Accompany({Anvil, 0.3f, 2, 0.35f}, 0, 16, ". 1 . 1 | . 1 . 11")
      .Beat({FrameDrum, 0.45f, 0, -0.1f}, 0, 16, "x . x .x")
      .Finish(1);
}

// Incense and a zither: only the five old steps.
std::vector<Sound> Temple() {
  const char* prayer =
      "6 - 1'2' 3' | 3' - - 2'1' | 2' - 6 - | 6 - - - | 3' 5'3' 3' - | 2' 3'2' 6 - | 1' 65 3 - | 6 - - - |"
      "5 - 1' 3' | 2' - 3'2' 6 | 3 5 3' - | 6 - - . |";
  return Tune(kA, 69, 4, "65 | 65 | 25 | 65 | 35 | 25 | 65 | 65 | 1 | 25 | 35 | 65 |")
      .Play({Zither, 0.75f, 0, 0.15f}, 0, prayer)
      .Play({Flute, 0.7f, 1, -0.2f}, 4,
            "3' - - - | 2' - - - | 1' - 3 - | 6 - - - | 5 - - 3 | 2 - 6 - | 3 - 5 3 | 6 - - . |")
      .Accompany({Zither, 0.41f, -1, -0.35f}, 0, 12, "1 58 . 5")
      .Hold({Choir, 0.18f, -1, 0.3f}, 0, 12)
      .Accompany({Gong, 0.38f, -1, -0.3f}, 0, 12, "1 - - - | . . . . | . . . . | . . . .")
      .Beat({Woodblock, 0.24f, 1, 0.4f}, 0, 12, ". . x . | . . x xx")
      .Finish(2.8f);
}

// Two become one: chords that do not belong together, made of glass.
std::vector<Sound> Altar() {
  return Tune(kBb, 76, 3, "6m | 2 | 6m | 2 | 4 | 1 | 3sus | 3 | 1 | b3 | 4 | b6 | 1 | b7 | 3sus | 3 |")
      .Play({Glass, 0.65f, 0, 0.15f}, 0,
            "3' - 1' | 2' - 6 | 1' - 3' | #4' - 2' | 4' - 1' | 3' - 5 | 6 - 7 | #5 - 7 |"
            "5 - 1' | b7 - 5 | 6 - 1' | 1' - b3' | 3' - 1' | 2' - b7 | 7 - 6 | #5 - - |")
      .Accompany({Harp, 0.43f, 0, -0.3f}, 0, 16, "15 89 85")
      .Accompany({Celesta, 0.34f, 1, 0.4f}, 8, 16, ". .9 8")
      .Hold({Choir, 0.18f, 0, 0.2f}, 0, 16)
      .Accompany({Bass, 0.55f, -1}, 0, 16, "1 - -")
      .Accompany({Chime, 0.36f, 0, -0.4f}, 0, 16, "1 - - | - - - | - - - | - - -")
      .Finish(2.8f);
}

// A procession for those who rise.
std::vector<Sound> Rank() {
  const char* honour = "5 - -3 5 | 6 - 5 3 | 2 - -3 45 | 3 - 1 - | 1' - -7 1' | 6 - 4 6 | 4 6 5 7 | 2' - - - |";
  const char* glory = "3' - -2' 1' | 2' - b7 - | 1' - 6 4 | 5 - - - | 6 -7 1' 3' | 4' - 2' 6 | 1' - 2' - | 7 - 5 - |";
  return Tune(kBb, 92, 4, "1 | 4 1 | 5 | 1 | 6m | 4 | 2m 5 | 5 | 1 | b7 | 4 | 1 | 6m | 2m | 5sus | 5 |")
      .Play({Horn, 0.7f, 0, -0.15f}, 0, honour)
      .Play({Trumpet, 0.6f, 0, 0.15f}, 8, glory)
      .Follow({Horn, 0.4f, 0, -0.2f}, 8, glory)
      .Hold({Strings, 0.2f, 0, 0.3f}, 0, 16)
      .Accompany({Harp, 0.43f, 1, -0.4f}, 8, 16, "15 83 15 83")
      .Accompany({Bass, 0.55f, -1}, 0, 16, "1 - 5 -")
      .Beat({Snare, 0.39f, 0, 0.2f}, 0, 16, "x . x xxx | x . x .")
      .Beat({Taiko, 0.61f}, 0, 16, "x . . . | x . x .")
      .Finish(1.8f);
}

// Drums of the demon trial.
std::vector<Sound> Trial() {
  return Tune(kF, 126, 4, "3m | 3m | 4 | 3m | 3m | 2m | 4 | 3 | 6m | 4 | 2m | 3 | 6m | 4 | 2m | 3 |")
      .Play({Horn, 0.7f, -1, -0.15f}, 0,
            "7 -7 65 3 | 5 -3 5 7 | 1' -7 6 4 | 3 - - - | 7 -7 65 7 | 2' 1'6 4 - | 1' - 6 4 | #5 - 7 - |")
      .Play({Choir, 0.65f, -1, 0.1f}, 8,
            "3' -1' 6 3 | 4' -1' 6 4 | 2' 4'2' 6 - | 7 3'7 #5 - | 3' 4'3' 1' 6 | 1' 2'1' 6 4 | 6 42 4 6 | #5 - 3 - |")
      .Play({Zither, 0.75f, 0, 0.3f}, 8,
            "3' -1' 6 3 | 4' -1' 6 4 | 2' 4'2' 6 - | 7 3'7 #5 - | 3' 4'3' 1' 6 | 1' 2'1' 6 4 | 6 42 4 6 | #5 - 3 - |")
      .Accompany({Bows, 0.34f, -1, 0.3f}, 0, 16, "1.11 .11. 1.11 3.5.")
      .Hold({Strings, 0.2f, -1, -0.3f}, 8, 16)
      .Accompany({Bass, 0.55f, -2}, 0, 16, "1 .1 . 1")
      .Beat({Taiko, 0.61f}, 0, 16, "x -.x. . x")
      .Beat({FrameDrum, 0.32f, 0, 0.3f}, 0, 16, "x.xx .xx. x.xx xxxx")
      .Beat({Woodblock, 0.24f, 0, -0.4f}, 0, 16, ". xx . x")
      .Finish(1.4f);
}

// Wind over the grassland, and a long road.
std::vector<Sound> GrassLand() {
  const char* road = "1 - 5 - | 3 45 3 1 | 2 - 4 b7 | 6 - - 54 | 1 - 5 - | 3 45 1' - | b7 - 4 2 | 5 - - - |";
  const char* hills =
      "6 - 1' 3' | 1' - 6 - | 5 - 1' 3' | 2' - 7 - | 3' 2'1' 6 1' | 4' 3'1' 6 - | 4 - 6 2' | 7 - 5 - |"
      "6 - 1' 4' | 3' - - 5 | 6 - 4 2 | 5 - - - |";
  return Tune(kA, 116, 4, "1 | 1 | b7 | 4 | 1 | 1 | b7 | 5 | 6m | 4 | 1 | 5 | 6m | 4 | 2m | 5 | 4 | 1 | 2m | 5sus 5 |")
      .Play({Flute, 0.7f, 1, 0.15f}, 0, road)
      .Play({Strings, 0.65f, 0, -0.1f}, 8, hills)
      .Play({Flute, 0.7f, 1, 0.2f}, 8, hills)
      .Accompany({Guitar, 0.38f, 0, -0.35f}, 0, 20, "15 85 95 85")
      .Hold({Horn, 0.17f, 0, 0.3f}, 8, 20)
      .Accompany({Bass, 0.55f, -1}, 0, 20, "1 - .1 5")
      .Beat({FrameDrum, 0.45f, 0, 0.1f}, 0, 20, "x .x . x")
      .Beat({Shaker, 0.2f, 0, 0.4f}, 0, 20, "xx xx xx xx")
      .Finish(1.6f);
}

// Under old trees: who is that, answering the clarinet?
std::vector<Sound> Forest() {
  const char* path = "6-1' 3'-1' | 7-5 3-- | 6-1' 4'-1' | 3'-1' 5-- | 2'-1' 6-4 | 1'-7 6-3 | 4-6 1'-6 | 7-- #5-- |";
  const char* clearing = "5-- 3-5 | 2'-7 5-- | 4'-2' 6-- | 3'-1' 6-- | 1'-6 4-6 | 5-1' 3'-- | 2'3'4' 2'-6 | 7-- 3-- |";
  const char* chords = "6m | 3m | 4 | 1 | 2m | 6m | 4 | 3 |";
  return Tune(kG, 70, 2, std::string(chords) + "1 | 5 | 2m | 6m | 4 | 1 | 2m | 3 |" + chords)
      .Play({Clarinet, 0.7f, 0, -0.15f}, 0, path)
      .Play({Ocarina, 0.65f, 1, 0.25f}, 8, clearing)
      .Play({Clarinet, 0.7f, 0, -0.15f}, 16, path)
      .Follow({Flute, 0.4f, 1, 0.3f}, 16, path)
      .Accompany({Harp, 0.43f, 0, -0.3f}, 0, 24, "158 985")
      .Hold({Strings, 0.2f, 0, 0.3f}, 8, 24)
      .Accompany({Bass, 0.55f, -1}, 0, 24, "1 -")
      .Beat({Woodblock, 0.24f, 1, 0.45f}, 0, 24, "..x ... | ... .xx")
      .Beat({Shaker, 0.2f, 0, -0.4f}, 8, 24, "x.x x.x")
      .Finish(2.2f);
}

// Rain on lily pads: the clarinet wades, the frogs answer off the beat.
std::vector<Sound> Marsh() {
  const char* wading = "2 .4 6 -5 | 4 2 . 12 | 5 .7 2' -7 | 6 - . . | 2 .4 6 -1' | 2' 1'6 4 - | 5 -3 1 3 | 2 - . . |";
  const char* lights =
      "6 - 1' 4' | 3' - 1' 5 | 7 - 2' 7 | 6 - - 46 | 1' - 4' 1' | 3' 2'1' 5 - | 6 -1' 3' 1' | 6 - - . |";
  const char* chords = "2m | 2m | 5 | 2m | 2m | 2m7 | 1 | 2m |";
  return Tune(kC, 96, 4, std::string(chords) + "4 | 1 | 5 | 2m | 4 | 1 | 6m | 6m7 |" + chords)
      .Play({Clarinet, 0.7f, 0, -0.15f}, 0, wading)
      .Play({Ocarina, 0.65f, 0, 0.2f}, 8, lights)
      .Play({Celesta, 0.3f, 1, 0.4f}, 8, lights)
      .Play({Marimba, 0.8f, 1, 0.2f}, 16, wading)
      .Follow({Clarinet, 0.4f, 0, -0.25f}, 16, wading)
      .Accompany({Marimba, 0.36f, 0, -0.35f}, 0, 16, ".5 .8 .5 98")
      .Accompany({MusicBox, 0.24f, 1, 0.5f}, 16, 24, "..8 . .5. ..9")
      .Hold({Strings, 0.2f, 0, 0.3f}, 8, 16)
      .Accompany({Pizzicato, 0.48f, -1}, 0, 24, "1 .1 5 .")
      .Accompany({Bass, 0.45f, -1}, 0, 24, "1 - - .")
      .Beat({Woodblock, 0.24f, 0, 0.45f}, 0, 24, ". .xx. . . | . .xx. . xx")
      .Beat({Brush, 0.22f, 0, -0.4f}, 0, 24, "xx xx xx xx")
      .Finish(1.8f);
}

// A ride between red walls: a whistled tune, and the horn as its echo.
std::vector<Sound> Canyon() {
  const char* call = "6 - 3' - | 3' -2' 1' 6 | 7 - 2' 5 | 6 - - - | 6 - 4' - | 3' -2' 1' 5 | 7 -6 #5 7 | 3 - - - |";
  const char* depths =
      "4 - 6 2' | 1' -7 6 3 | 4 -6 1' 4' | 3' - - - | 2' -3' 4' 2' | 3' -1' 6 1' | 7 - #5 7 | 6 - - - |";
  const char* chords = "6m | 6m | 5 | 6m | 4 | 1 | 3 | 3 |";
  return Tune(kG, 118, 4, std::string(chords) + "2m | 6m | 4 | 1 | 2m | 6m | 3 | 6m |" + chords)
      .Play({Ocarina, 0.65f, 1, 0.2f, 0.5f}, 0, call)
      .Play({Horn, 0.7f, 0, -0.2f}, 8, depths)
      .Play({Trumpet, 0.55f, 0, 0.15f}, 16, call)
      .Follow({Fiddle, 0.35f, 0, -0.3f}, 16, call)
      .Accompany({Guitar, 0.38f, 0, -0.35f}, 0, 24, "1 x-xx 5 x-xx")
      .Hold({Accordion, 0.16f, 0, 0.35f}, 8, 24)
      .Accompany({Bass, 0.55f, -1}, 0, 24, "1 . 5 .")
      .Beat({Woodblock, 0.22f, 0, 0.45f}, 0, 24, "x-xx x-xx x-xx x-xx")
      .Beat({FrameDrum, 0.45f, 0, -0.1f}, 0, 24, "x . x .x")
      .Accompany({Anvil, 0.2f, 2, 0.4f}, 8, 16, ". . . 1 | . . . .")
      .Finish(2);
}

// Snow falls in three-four time; then the mountain shows itself.
std::vector<Sound> Snowfield() {
  const char* flakes = "3' - 6 | 1' 7 6 | 1' - 4 | 6 - - | 5 1' 3' | 3' 2' 1' | 2' - 5 | 7 - - |";
  const char* summit = "6 - 1' | 4' - 3' | 2' - 7 | 5 - 2' | 3' - 7 | 1' - 6 | 2' 4' 2' | 7 - #5 |";
  const char* chords = "6m | 6m | 4 | 4M7 | 1 | 1 | 5 | 5 |";
  return Tune(kBb, 100, 3, std::string(chords) + chords + "4 | 4 | 5 | 5 | 3m | 6m | 2m | 3 |" + chords)
      .Play({Celesta, 0.75f, 1, 0.2f}, 0, flakes)
      .Play({Flute, 0.7f, 0, -0.15f}, 8, flakes)
      .Follow({Celesta, 0.35f, 1, 0.35f}, 8, flakes)
      .Play({Horn, 0.7f, 0, -0.2f}, 16, summit)
      .Play({Strings, 0.55f, 0, 0.2f}, 16, summit)
      .Play({Glass, 0.6f, 0, 0.1f}, 24, flakes)
      .Play({Glockenspiel, 0.25f, 1, 0.45f}, 24, flakes)
      .Accompany({Harp, 0.43f, 0, -0.35f}, 0, 32, "15 89 85")
      .Hold({Choir, 0.18f, 0, 0.3f}, 8, 32)
      .Accompany({Bass, 0.55f, -1}, 0, 32, "1 - -")
      .Beat({Tambourine, 0.14f, 0, 0.45f}, 8, 32, ". x x")
      .Beat({Taiko, 0.55f}, 16, 24, "x . . | x . xx")
      .Finish(2.8f);
}

// What is left of a kingdom's march, and the drums below its stones.
std::vector<Sound> Ruins() {
  const char* lament = "6 - -7 1' | 7 - 5 3 | 4 - -5 6 | 5 - 3 - | 4 - 6 2' | 1' -7 6 3 | b7 - 4 2 | 3 - #5 7 |";
  const char* anthem = "1' - 4' - | 2' - -1' 7 | 3' - 7 5 | 6 - 1' 3' | 4' - -3' 2' | 3' - 1' 6 | 6 - 7 - | #5 - - - |";
  const char* chords = "6m | 3m | 4 | 1 | 2m | 6m | b7 | 3 |";
  return Tune(kA, 92, 4, std::string(chords) + "4 | 5 | 3m | 6m | 2m | 6m | 3sus | 3 |" + chords)
      .Play({Zither, 0.75f, 0, 0.2f}, 0, lament)
      .Play({Strings, 0.65f, 0, 0.15f}, 8, anthem)
      .Follow({Horn, 0.4f, 0, -0.25f}, 8, anthem)
      .Play({Choir, 0.6f, 0, -0.1f}, 16, lament)
      .Play({Flute, 0.45f, 1, 0.25f}, 16, lament)
      .Accompany({Harp, 0.43f, 0, -0.35f}, 0, 8, "15 85 95 85")
      .Accompany({Bows, 0.3f, -1, 0.3f}, 8, 24, "11 51 81 51")
      .Hold({Organ, 0.15f, 0, -0.3f}, 0, 24)
      .Accompany({Bass, 0.55f, -1}, 0, 24, "1 - - 5")
      .Beat({Taiko, 0.55f}, 0, 24, "x . . . | x . .x x")
      .Beat({Snare, 0.3f, 0, 0.2f}, 16, 24, ". xxx x .")
      .Accompany({Chime, 0.36f, 0, 0.45f}, 0, 24, "1 - - - | . . . . | . . . . | . . . .")
      .Finish(2.6f);
}

}  // namespace

std::span<const Piece> Music() {
  static constexpr Piece kPieces[] = {
      {"Title", Title},
      {"Town", Town},
      {"Shop", Shop},
      {"Warehouse", Warehouse},
      {"Library", Library},
      {"Bar", Bar},
      {"Arena", Arena},
      {"BattleArena", BattleArena},
      {"BattleLevelBoss", BattleLevelBoss},
      {"BattleRegionBoss", BattleRegionBoss},
      {"BattlePrologueBoss", BattlePrologueBoss},
      {"Mao", Mao},
      {"Church", Church},
      {"Lucky666", Lucky666},
      {"Blacksmith", Blacksmith},
      {"Temple", Temple},
      {"Altar", Altar},
      {"Rank", Rank},
      {"Trial", Trial},
      {"GrassLand", GrassLand},
      {"Forest", Forest},
      {"Marsh", Marsh},
      {"Canyon", Canyon},
      {"Snowfield", Snowfield},
      {"Ruins", Ruins},
  };
  return kPieces;
}

}  // namespace sixfold::sounds
