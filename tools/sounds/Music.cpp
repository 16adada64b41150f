/*
 * Holds the background music as data: each function writes out the chords of a whole piece, lays
 * voices over them on a Tune, and returns what Finish makes of it. Chords, tune strings and bar
 * numbers are tied together only by counting, so a section that gains or loses a bar shifts
 * everything after it. Play sets a tune at a bar, and each Follow repeats the string and the bar
 * of a Play. Accompany, Hold and Beat cover a range of bars. The pieces share no state, and Music
 * lists them by name for the caller.
 */
#include "Music.h"

#include <string>

#include "Score.h"

namespace sixfold::sounds {
namespace {

// Each piece lasts at least 90 seconds before it begins again: a theme, something that contrasts, and a return that is
// dressed differently. Sections are eight bars long unless the chords say otherwise.

// The book opens: a slow, wide tune over a harp. Then a page in minor, and the tune an octave higher.
std::vector<Sound> Title() {
  // One group of marks stands for each beat and a bar line closes each bar, so these eight bars
  // hold 32 groups. Marks written together share a beat, as 12 does at the end of the second bar.
  const char* opening = "3 - 5 3 | 2 - - 12 | 1 - 3 1 | 7, - - 5,7, | 6, - 1 4 | 3 - 5 1' | 6 - 4 2 | 5 - 2 - |";
  const char* rising = "6 - 1' 6 | 7 - 2' 7 | 5 - 7 5 | 6 - - 56 | 4 - 6 1' | 7 - 5 2' | 3' -2' 1' 6 | 5 - - - |";
  const char* night = "6 - - 71' | 1' - 6 4 | 5 - - 35 | 7 - 5 - | 1' - 7 6 | 4 - - 56 | 6 - 1' 3' | 2' - - - |";
  // This ends on 1' where opening stops on 5, and the chords differ to suit. The first section
  // closes with 2m, then 5sus 5; the last squeezes 2m and 5 into one bar, so that the final bar is
  // free for 1. Exchanging the two strings would set each ending against the wrong chord.
  const char* again = "3' - 5' 3' | 2' - - 1'2' | 1' - 3' 1' | 7 - - 57 | 6 - 1' 4' | 3' - 5 1' | 6 4 5 7 | 1' - - - |";
  // A piece lasts bars times beats times 60 over the tempo: 32 * 4 * 60 / 80 = 96 seconds. Bars
  // count from 0 and the end of a range is left out, so 0 to 16 and 16 to 24 meet without a gap or
  // a doubled bar. A pattern shorter than its range repeats: the four bars of the Chime give eight
  // strokes in 32.
  return Tune(kC, 80, 4,
              "1 | 5 | 6m | 3m | 4 | 1 | 2m | 5sus 5 | 4 | 5 | 3m | 6m | 2m | 5 | 1 4 | 5 |"
              "6m | 4 | 1 | 5 | 6m | 2m | 4 | 5sus 5 | 1 | 5 | 6m | 3m | 4 | 1 | 2m 5 | 1 |")
      .Play({Flute, 0.7f, 1, 0.15f}, 0, opening)
      .Play({Flute, 0.7f, 1, 0.15f}, 8, rising)
      .Play({MusicBox, 0.3f, 2, 0.4f}, 8, rising)
      .Follow({Horn, 0.4f, 1, -0.3f}, 8, rising)
      .Play({Clarinet, 0.7f, 0, -0.15f}, 16, night)
      .Play({Strings, 0.5f, 0, 0.1f}, 24, again)
      .Play({Flute, 0.6f, 0, 0.15f}, 24, again)
      .Follow({Horn, 0.4f, 0, -0.3f}, 24, again)
      .Accompany({Harp, 0.43f, 0, -0.35f}, 0, 16, "15 89 98 53")
      .Accompany({Harp, 0.43f, 0, -0.35f}, 16, 24, "1 58 9 85")
      .Accompany({Harp, 0.43f, 0, -0.35f}, 24, 32, "15 89 98 53")
      .Accompany({Celesta, 0.26f, 1, 0.4f}, 16, 24, ". . .8 9")
      .Hold({Strings, 0.2f, 0, 0.3f}, 0, 32)
      .Accompany({Bass, 0.55f, -1}, 0, 32, "1 - - 5")
      .Accompany({Chime, 0.36f, 1, 0.5f}, 0, 32, "1 - - - | - - - - | - - - - | - - - -")
      .Finish(2.4f);
}

// Market day. It starts anew whenever the player leaves a house, so it comes in gently: a guitar and a music box, then
// an ocarina, a fiddle that dances, dusk, and everybody.
std::vector<Sound> Town() {
  const char* walk = "5 35 1' - | 1' 76 3 - | 4 56 1' 6 | 5 - 2 23 | 5 35 1' 2' | 3' 2'1' 6 - | 46 2' 75 2 | 1 - . . |";
  // The walk with more notes, over the same chords, so it must keep the same harmony bar by bar.
  // In the seventh bar the chord changes from 2m to 5 on the third beat, and there the tune moves
  // to 75.
  const char* stroll =
      "53 5 1' -7 | 1' 76 3 -5 | 45 6 1'2' 6 | 5 -4 2 23 | 53 5 1' 2' | 3'4' 3'1' 6 -7 | 2'6 42 75 72' | 1' - . . |";
  const char* dance = "6 - 1' 6 | 5 67 2' - | 7 57 3' - | 1' 76 3 . | 6 - 1' 2'1' | 7 65 5 - | 3 5 6 1' | 6 4 5 - |";
  const char* dusk = "3' - - 1' | 7 - 5 - | 6 -1' 4' 3' | 3' - - 5 | 6 - 4 2 | 1' -7 6 3 | 4 - 6 1' | 2' - - - |";
  // Three tunes stand on these eight bars. It is a std::string because two plain literals cannot
  // be joined with +. It also has to end with a bar line: without one, its last 1 and the 4 that
  // follows would run together as 14, and every later section would come a bar early.
  const std::string home = "1 | 6m | 4 | 5 | 1 | 6m | 2m 5 | 1 |";
  // Four bars of opening come before the first home, so sections start at 4, 12, 20, 28 and 36 and
  // not at multiples of eight. The total is 44 bars, or 97.8 seconds. The Bass waits until bar 2
  // and the drums until bar 4, which keeps the start quiet; both drums also rest from 28 to 36,
  // under dusk.
  return Tune(kG, 108, 4,
              "1 | 4 | 1 | 5sus 5 |" + home + "4 | 5 | 3m | 6m | 4 | 5 | 1 6m | 2m 5 |" + home +
                  "6m | 3m | 4 | 1 | 2m | 6m | 4 | 5 |" + home)
      .Play({MusicBox, 0.5f, 1, 0.25f}, 0, ". . 5 3' | 1' - 6 - | . 5 3 1' | 2' - 7 - |")
      .Play({Ocarina, 0.65f, 1, 0.2f}, 4, walk)
      .Play({Fiddle, 0.65f, 1, -0.2f}, 12, dance)
      .Follow({Ocarina, 0.35f, 1, 0.3f}, 12, dance)
      .Play({Flute, 0.65f, 1, 0.15f}, 20, stroll)
      .Follow({Clarinet, 0.35f, 1, -0.25f}, 20, stroll)
      .Play({Clarinet, 0.65f, 0, -0.15f}, 28, dusk)
      .Play({Ocarina, 0.6f, 1, 0.2f}, 36, walk)
      .Play({Fiddle, 0.45f, 0, -0.2f}, 36, walk)
      .Accompany({Guitar, 0.34f, 0, -0.3f}, 0, 4, "15 8x 5 .5")
      .Accompany({Guitar, 0.38f, 0, -0.3f}, 4, 28, "1 x 5 xx")
      .Accompany({Harp, 0.43f, 0, -0.3f}, 28, 36, "15 89 85 95")
      .Accompany({Guitar, 0.38f, 0, -0.3f}, 36, 44, "1 x 5 xx")
      .Accompany({Marimba, 0.36f, 1, 0.45f}, 12, 28, ".5 .8 .5 .8")
      .Hold({Strings, 0.18f, 0, 0.3f}, 28, 44)
      .Accompany({Bass, 0.5f, -1}, 2, 44, "1 - 5 -")
      .Beat({Shaker, 0.2f, 0, 0.4f}, 4, 28, ".x xx .x xx")
      .Beat({FrameDrum, 0.45f, 0, -0.1f}, 4, 28, "x . x .")
      .Beat({Shaker, 0.2f, 0, 0.4f}, 36, 44, ".x xx .x xx")
      .Beat({FrameDrum, 0.45f, 0, -0.1f}, 36, 44, "x . x .")
      .Finish(1.2f);
}

// A pedlar's patter on the marimba; the clarinet haggles, and coins are counted.
std::vector<Sound> Shop() {
  // The sharps come from the chords below: #1' is the third of 67 and #4 the third of 27. Over a
  // plain 6m or 2m they would clash, so this tune belongs on first and nowhere else in the piece.
  const char* patter =
      "3 #23 5 1' | 6 56 #1' - | 2' #1'2' 6 #4 | 5 #45 7 - | 3 #23 5 1' | #1' 3'#1' 6 5 | #46 1'6 5 42 | 1 5, 1 . |";
  const char* haggle = "6 - 1' 6 | 6 - 1' #4 | 5 - 3 1 | #1 3 5 - | 4 - 6 4 | 2 4 7 - | 1' -5 65 3 | 2 - 5, - |";
  const char* coins = "6 . 1'6 3 | 6 1' 3' - | 4 . 64 2 | 4 6 2' - | 5 . 75 4 | 5 7 4' 2' | 3' - 1' 5 | #5 - 7 - |";
  const char* deal =
      "61' 64 1' 6 | #46 1'6 #4 6 | 5 13 5 1' | #1' 35 6 - | 4 64 2' 6 | 7 42 7 - | 1' 53 65 3 | 2 -4 75 2 |";
  // Among chords 57 is one chord, the step 5 with a seventh, and a space parts two chords that
  // share a bar, as in 27 57. In a tune the same 57 would be two notes within one beat.
  const std::string first = "1 | 67 | 27 | 57 | 1 | 67 | 27 57 | 1 |",
                    second = "4 | #4dim | 1 | 67 | 2m | 57 | 1 | 57 |";
  // The order is first, second, first, eight bars for coins, second, first: 48 bars, 96 seconds.
  // The patter therefore starts at 0, 16 and 40, and the tunes over second at 8 and 32. The
  // Marimba accompanies from 8 to 16 and from 32 to 48 only, where it does not carry the tune
  // itself.
  return Tune(kF, 120, 4, first + second + first + "6m | 6m | 2m | 2m | 57 | 57 | 1 | 37 |" + second + first)
      .Play({Marimba, 0.8f, 1, 0.2f}, 0, patter)
      .Play({Clarinet, 0.7f, 0, -0.2f}, 8, haggle)
      .Play({Marimba, 0.8f, 1, 0.2f}, 16, patter)
      .Follow({Clarinet, 0.35f, 1, -0.25f}, 16, patter)
      .Play({MusicBox, 0.7f, 1, 0.15f}, 24, coins)
      .Play({Ocarina, 0.6f, 0, 0.1f}, 32, deal)
      .Follow({Clarinet, 0.4f, 0, -0.25f}, 32, deal)
      .Play({Clarinet, 0.6f, 0, -0.2f}, 40, patter)
      .Play({Glockenspiel, 0.25f, 1, 0.35f}, 40, patter)
      .Accompany({Marimba, 0.36f, 0, 0.3f}, 8, 16, ".8 .5 .8 .9")
      .Accompany({Marimba, 0.36f, 0, 0.3f}, 32, 48, ".8 .5 .8 .9")
      .Accompany({Pizzicato, 0.48f, 0, 0.35f}, 0, 24, ". x . x")
      .Accompany({Pizzicato, 0.48f, 0, 0.35f}, 24, 32, ". . . x")
      .Accompany({Pizzicato, 0.48f, 0, 0.35f}, 32, 48, ". x . x")
      .Accompany({Pizzicato, 0.48f, -1, -0.2f}, 0, 48, "1 . 5 .")
      .Beat({Woodblock, 0.24f, 1, 0.5f}, 0, 48, "x . . xx")
      .Beat({Brush, 0.24f, 0, -0.3f}, 0, 24, ". x . x")
      .Beat({Brush, 0.24f, 0, -0.3f}, 32, 48, ". x . x")
      .Finish(0.7f);
}

// Dust in a sunbeam, and what lies at the bottom of the oldest chest.
std::vector<Sound> Warehouse() {
  // The chords of bars 24 to 32 are those of 0 to 8 again, which lets the Flute vary the tune that
  // the MusicBox began with. Four more bars bring the MusicBox back and end on 5sus, which leads
  // into the 1M7 of bar 0 when the piece repeats. In all 36 bars, 98.2 seconds. Marimba and Brush
  // stop for the Harp's tune at 16, and the Strings come in beneath it.
  return Tune(kC, 88, 4,
              "1M7 | 4M7 | 1M7 | 4M7 | 6m7 | 2m7 | 4M7 | 5sus | 1M7 | 4M7 | 3m7 | 6m7 | 2m7 | 57 | 1M7 | 5sus |"
              "4M7 | 3m7 | 2m7 | 1M7 | 4M7 | 3m7 | 6m7 | 57 | 1M7 | 4M7 | 1M7 | 4M7 | 6m7 | 2m7 | 4M7 | 5sus |"
              "1M7 | 4M7 | 1M7 | 5sus |")
      .Play({MusicBox, 0.75f, 1, 0.25f}, 0,
            "5 - - 3 | 6 - - . | 5 - 7 5 | 3 - - . | 1' - 5 3 | 4 - 6 1' | 3' - 1' 6 | 2' - 1' . |")
      .Play({Clarinet, 0.7f, 0, -0.15f}, 8,
            "3 - 5 7 | 6 - - 56 | 7 - 5 3 | 1' - - . | 6 - 4 2 | 5 - 7, - | 3 - - 23 | 5 - - . |")
      .Play({Harp, 0.75f, 1, 0.1f}, 16,
            "1' - 6 - | 7 - - 5 | 6 -5 4 2 | 3 - . . | 6 - 1' 3' | 2' -7 5 - | 1' - 3 5 | 4 - - . |")
      .Play({Flute, 0.6f, 0, 0.15f}, 24,
            "5 - 13 5 | 6 - - 56 | 7 -5 3 5 | 6 - - . | 1' -7 5 3 | 4 -6 1' 4' | 3' - 1' 6 | 2' - 1' . |")
      .Play({MusicBox, 0.75f, 1, 0.25f}, 32, "5 - - 3 | 1 - - . | . . 5 1' | 2' - - . |")
      .Accompany({Marimba, 0.36f, 0, -0.3f}, 0, 16, "1 .5 7 .5")
      .Accompany({Marimba, 0.36f, 0, -0.3f}, 24, 32, "1 .5 7 .5")
      .Accompany({MusicBox, 0.36f, 1, 0.5f}, 8, 16, ". . 9 7")
      .Accompany({MusicBox, 0.3f, 1, 0.5f}, 24, 32, ". .9 . 8")
      .Hold({Strings, 0.17f, 0, 0.3f}, 16, 36)
      .Accompany({Bass, 0.55f, -1}, 0, 36, "1 - - .")
      .Beat({Brush, 0.24f, 0, 0.4f}, 0, 16, ". x . x")
      .Beat({Brush, 0.24f, 0, 0.4f}, 24, 32, ". x . x")
      .Finish(1.6f);
}

// A waltz for one reader, with pages that turn to minor.
std::vector<Sound> Library() {
  // b6 in the fourth bar is the minor third of the 4m below it. The tunes laid over page all have
  // it there, so changing that chord to 4 means changing each of them.
  const char* first = "5 - 3 | 7 - 5 | 6 - 1' | b6 - 1' | 5 - 3 | 1' - 6 | 4 5 6 | 5 - - |";
  const char* second = "5 - 3 | 7 - 5 | 6 1' 4' | b6 1' 4' | 3' - 7 | 1' - 6 | 2' 1' 6 | 7 - 5 |";
  const char* third = "3 - 1' | 7 - 5 | 6 - 4 | 5 - 3 | 4 - 6 | 3' - 1' | 1' - b6 | 5 - - |";
  // This section has chords of its own because #1' in the sixth bar needs 67. With turned beneath
  // it, the tune would meet 6m in that bar and 4m in the next, where 2m is expected.
  const char* legend = "1' 3' - | 7 5 3 | 6 - 4 | 5 - - | 4 6 2' | #1' 3' - | 2' 1' 6 | 7 - - |";
  const char* margin = "5 35 1' | 7 -5 3 | 6 46 1' | b6 - 1' | 5 13 5 | 1' -7 6 | 4 56 4 | 5 - - |";
  // turned has its 4m in the seventh bar, not in the fourth as page does, and third places its b6
  // to match.
  const std::string page = "1 | 3m | 4 | 4m | 1 | 6m | 2m | 5 |", turned = "6m | 3m | 4 | 1 | 2m | 6m | 4m | 5 |";
  // Three beats to the bar, so each tune and pattern has three groups: 52 bars make 156 beats,
  // 97.5 seconds at 96. Six sections of eight are followed by four closing bars at 48. From 24 to
  // 32 the Pizzicato takes over from the Harp and the held Strings drop out, so that the legend
  // stands apart.
  return Tune(kF, 96, 3,
              page + "1 | 3m | 4 | 4m | 3m | 6m | 2m | 5 |" + turned + "6m | 3m | 4 | 1 | 2m | 67 | 2m | 5 |" + page +
                  turned + "4 | 4m | 1 | 5sus |")
      .Play({Celesta, 0.75f, 1, 0.2f}, 0, first)
      .Play({Celesta, 0.75f, 1, 0.2f}, 8, second)
      .Follow({Celesta, 0.4f, 1, 0.3f}, 8, second)
      .Play({Flute, 0.7f, 0, -0.1f}, 16, third)
      .Play({MusicBox, 0.7f, 1, 0.25f}, 24, legend)
      .Follow({Clarinet, 0.4f, 0, -0.2f}, 24, legend)
      .Play({Flute, 0.65f, 0, -0.1f}, 32, margin)
      .Play({Clarinet, 0.65f, -1, -0.15f}, 40, third)
      .Play({Celesta, 0.4f, 1, 0.25f}, 40, third)
      .Play({Celesta, 0.75f, 1, 0.2f}, 48, "6 - 1' | b6 - 1' | 5 - 3 | 2 - - |")
      .Accompany({Harp, 0.43f, 0, -0.3f}, 0, 24, "1 5 9")
      .Accompany({Pizzicato, 0.45f, 0, -0.3f}, 24, 32, "1 x x")
      .Accompany({Harp, 0.43f, 0, -0.3f}, 32, 52, "15 89 5")
      .Hold({Strings, 0.2f, 0, 0.3f}, 8, 24)
      .Hold({Strings, 0.2f, 0, 0.3f}, 32, 52)
      .Accompany({Bass, 0.55f, -1}, 0, 52, "1 - -")
      .Finish(1.8f);
}

// A jig in the tavern: two tunes, a sailor's sad one, stamping, and the first again with all that can hold an
// instrument.
std::vector<Sound> Bar() {
  // A bar of this jig is two beats of three marks. The seventh bar changes chord between them: 646
  // lies on 4 and 757 on 5.
  const char* first = "543 135 | 1'71' 5-3 | 464 1'-6 | 572' 5-. | 543 135 | 1'2'3' 1'-5 | 646 757 | 1'-5 1-. |";
  const char* second =
      "3'-1' 6-1' | 4'-1' 6-1' | 3'2'1' 5-1' | 2'-7 5-. | 3'-1' 6-1' | 4'-6 1'-4' | 2'4'2' 757 | 1'-5 1'-. |";
  const char* sailor = "666 1'-6 | 3'-1' 6-. | 555 7-5 | 3-5 7-. | 6-1' 4'-1' | 3'-1' 5-. | 4-6 2'-6 | 757 2'-. |";
  // b7 falls in the second and the sixth bar, just where d has the chord b7; a plain 7 there would
  // rub against it.
  const char* stamp = "1-3 5-. | 2-4 b7-. | 1'-6 4-6 | 5-- 3-. | 135 1'-5 | b7-4 2-4 | 6-4 1'-6 | 7-5 2-. |";
  const std::string a = "1 | 1 | 4 | 5 | 1 | 1 | 4 5 | 1 |", b = "6m | 4 | 1 | 5 | 6m | 4 | 5 | 1 |";
  // Each letter carries one tune: a has first, b second, c sailor and d stamp. A tune set at a bar
  // where another letter begins would be in time but off its chords.
  const std::string c = "6m | 6m | 3m | 3m | 4 | 1 | 2m | 5 |", d = "1 | b7 | 4 | 1 | 1 | b7 | 4 | 5 |";
  // Eleven sections of eight bars start at 0, 8, 16 and so on up to 80. With two beats to the bar,
  // 88 bars make 176 beats, 94.3 seconds at 112. The FrameDrum is silent from 32 to 40 only, for
  // the first time through the sad tune, and comes back with the Fiddle at 40.
  return Tune(kC, 112, 2, a + a + b + b + c + c + a + b + d + d + a)
      .Play({Fiddle, 0.65f, 1, 0.2f}, 0, first)
      .Play({Accordion, 0.65f, 1, -0.2f}, 8, first)
      .Follow({Fiddle, 0.35f, 1, 0.3f}, 8, first)
      .Play({Ocarina, 0.65f, 1, 0.1f}, 16, second)
      .Play({Fiddle, 0.65f, 1, 0.2f}, 24, second)
      .Follow({Accordion, 0.4f, 1, -0.2f}, 24, second)
      .Play({Accordion, 0.65f, 0, -0.15f}, 32, sailor)
      .Play({Fiddle, 0.6f, 0, 0.2f}, 40, sailor)
      .Follow({Clarinet, 0.4f, 0, -0.3f}, 40, sailor)
      .Play({Clarinet, 0.65f, 1, -0.1f}, 48, first)
      .Play({Ocarina, 0.65f, 1, 0.1f}, 56, second)
      .Follow({Fiddle, 0.35f, 1, 0.3f}, 56, second)
      .Play({Accordion, 0.6f, 0, -0.2f}, 64, stamp)
      .Play({Fiddle, 0.65f, 1, 0.2f}, 72, stamp)
      .Follow({Accordion, 0.4f, 1, -0.2f}, 72, stamp)
      .Play({Fiddle, 0.6f, 1, 0.2f}, 80, first)
      .Play({Accordion, 0.5f, 0, -0.2f}, 80, first)
      .Accompany({Accordion, 0.19f, 0, -0.3f}, 0, 32, ".xx .xx")
      .Accompany({Accordion, 0.19f, 0, -0.3f}, 48, 64, ".xx .xx")
      .Accompany({Accordion, 0.19f, 0, -0.3f}, 80, 88, ".xx .xx")
      .Accompany({Guitar, 0.22f, 0, 0.4f}, 16, 32, "x-x x-x")
      .Accompany({Guitar, 0.3f, 0, 0.4f}, 32, 48, "158 9-8")
      .Accompany({Guitar, 0.22f, 0, 0.4f}, 48, 88, "x-x x-x")
      .Accompany({Bass, 0.55f, -1}, 0, 88, "1 5")
      .Beat({FrameDrum, 0.45f, 0, -0.1f}, 0, 32, "x.x x.x")
      .Beat({FrameDrum, 0.45f, 0, -0.1f}, 40, 88, "x.x x.x")
      .Beat({Tambourine, 0.2f, 0, 0.4f}, 16, 32, ".xx .xx")
      .Beat({Drum, 0.45f}, 64, 88, "x x")
      .Beat({Tambourine, 0.2f, 0, 0.4f}, 64, 88, ".xx .xx")
      .Finish(0.7f);
}

// Banners above the sand, before the fight.
std::vector<Sound> Arena() {
  const char* call =
      "6 - -6 71' | 3' - 1' 6 | 1' - 6 4 | 7 - 5 7 | 6 - -6 71' | 3' - 5' 3' | 4' 3'1' 6 1' | 7 - #5 - |";
  // The seventh bar lies on 3sus, which holds a 6 where 3 has its #5. The tune therefore keeps to
  // 7 and 6 there and lets #5 sound only when the last bar reaches 3.
  const char* answer = "6 - 4 6 | 7 - 5 7 | 1' 71' 3' - | 3' 1' 6 3 | 4' - 2' 6 | 3' - 1' 6 | 7 - 6 7 | #5 - - - |";
  const char* doubt = "1' - - 6 | 5 - - 3 | 2' - -1' 7 | 1' - - - | 6 - 1' 4' | 3' - 1' 5 | 6 - 4 2 | #5 - 7 - |";
  // Its last chord is 3 and not 3m: the #5 in it pulls to the 6m that opens the next section or
  // the repeat. The call ends on 7 and #5 for the same reason.
  const std::string march = "6m | 6m | 4 | 5 | 6m | 1 | 4 | 3 |";
  // A four-bar opening puts the sections at 4, 12, 20 and 28, with four closing bars at 36; 40
  // bars at 100 last 96 seconds. For the doubt, from 20 to 28, Bows and Taiko stop, a Harp takes
  // their place and the Snare falls from 0.39 to 0.25. All three return together at 28.
  return Tune(kC, 100, 4,
              "6m | 6m | 4 | 3 |" + march + "4 | 5 | 6m | 6m | 2m | 6m | 3sus | 3 |" +
                  "4 | 1 | 5 | 6m | 4 | 1 | 2m | 3 |" + march + "6m | 4 | 2m | 3 |")
      .Play({Horn, 0.6f, 0, -0.2f}, 0, "6 - - - | 3 - 6 - | 4 - -6 1' | 7 - #5 - |")
      .Play({Horn, 0.7f, 0, -0.2f}, 4, call)
      .Play({Trumpet, 0.6f, 0, 0.2f}, 12, answer)
      .Follow({Horn, 0.4f, 0, -0.2f}, 12, answer)
      .Play({Strings, 0.65f, 0, 0.1f}, 20, doubt)
      .Follow({Clarinet, 0.35f, 0, -0.25f}, 20, doubt)
      .Play({Trumpet, 0.6f, 0, 0.2f}, 28, call)
      .Follow({Horn, 0.45f, 0, -0.2f}, 28, call)
      .Play({Trumpet, 0.6f, 0, 0.2f}, 36, "6 -6 1' 3' | 4' - 1' - | 2' -1' 6 4 | 3 - #5 7 |")
      .Accompany({Bows, 0.22f, -1, 0.3f}, 0, 20, "x xx x xx")
      .Accompany({Bows, 0.22f, -1, 0.3f}, 28, 40, "x xx x xx")
      .Accompany({Harp, 0.4f, 0, 0.35f}, 20, 28, "15 89 85 95")
      .Hold({Strings, 0.2f, 0, 0.35f}, 12, 20)
      .Hold({Strings, 0.2f, 0, 0.35f}, 28, 40)
      .Accompany({Bass, 0.55f, -1}, 0, 40, "1 . 5 .")
      .Beat({Snare, 0.39f, 0, 0.15f}, 0, 20, "x .xxx x xx | x .xxx x xxxx")
      .Beat({Snare, 0.25f, 0, 0.15f}, 20, 28, "x . . . | x . x xxx")
      .Beat({Snare, 0.39f, 0, 0.15f}, 28, 40, "x .xxx x xx | x .xxx x xxxx")
      .Beat({Taiko, 0.4f, 0}, 0, 20, "x . . . | x . x .")
      .Beat({Taiko, 0.4f, 0}, 28, 40, "x . . . | x . x .")
      .Finish(1.6f);
}

// The duel itself: quick strings, a trumpet that does not give way, and a moment when both circle each other.
std::vector<Sound> BattleArena() {
  const char* thrust =
      "6 -3 6 71' | 1' 76 3 - | 4 -6 1' 2'1' | 7 65 2 - | 6 -3 6 71' | 3' 2'1' 6 - | 1' -6 4 6 | #5 - 7 - |";
  const char* parry =
      "3' -1' 6 1' | 3' 4'3' 1' - | 4' 3'1' 6 - | 2' 1'7 5 - | 3' -1' 5 1' | 2' 3'2' 7 - | 1' 76 4 6 | 7 - #5 - |";
  // The last two bars lie over 3 twice, so the tune may hold 7 and 3' for a whole bar before it
  // brings in #5.
  const char* breath = "6 - - 1' | 7 - - 2' | 1' - - 3' | 3' - 1' - | 4' - - 1' | 2' - - 7 | 7 - 3' - | #5 7 3' - |";
  // The closing bar line is a literal of its own, which the compiler joins to the one before. The
  // string still has eight bars, and it runs over the same chords as thrust.
  const char* riposte =
      "63 6 -6 71' | 1'3' 1'6 3 - | 46 1' -2' 1'6 | 7 2'7 5 - | 63 6 -7 1'2' | 3' 4'3' 1'6 3 | 1' -6 46 1' | 7 -6 #5 3 "
      "|";
  const char* circling = "2 - 4 6 | 6 -5 4 2 | 3 - 6 1' | 1' -7 6 3 | 4 -4 6 1' | 4' -3' 1' 6 | 7 - #5 3 | #5 7 3' - |";
  // a and b part in the fifth and sixth bars only: 6m and 6m against 1 and 5. The parry is written
  // for b, so it cannot trade places with thrust unnoticed.
  const std::string a = "6m | 6m | 4 | 5 | 6m | 6m | 4 | 3 |", b = "6m | 6m | 4 | 5 | 1 | 5 | 4 | 3 |";
  const std::string c = "4 | 5 | 6m | 6m | 4 | 5 | 3 | 3 |";
  // Seven sections of eight: a, b, c, a, the circling, b, c. At 144 that is 224 beats, 93.3
  // seconds. The Snare pattern is four bars long with its fill in the last, so its ranges must
  // start and end on multiples of four for the fill to lead into a new section. From 32 to 40 the
  // Taiko replaces Drum and Snare; the Tambourine alone keeps the beat going throughout.
  return Tune(kG, 144, 4, a + b + c + a + "2m | 2m | 6m | 6m | 4 | 4 | 3 | 3 |" + b + c)
      .Play({Trumpet, 0.6f, 0, 0.15f}, 0, thrust)
      .Play({Trumpet, 0.6f, 0, 0.15f}, 8, parry)
      .Play({Strings, 0.65f, 1, -0.2f}, 16, breath)
      .Play({Fiddle, 0.65f, 1, -0.15f}, 24, riposte)
      .Follow({Trumpet, 0.35f, 1, 0.2f}, 24, riposte)
      .Play({Horn, 0.7f, 0, -0.1f}, 32, circling)
      .Play({Trumpet, 0.6f, 0, 0.15f}, 40, parry)
      .Follow({Horn, 0.4f, 0, -0.25f}, 40, parry)
      .Play({Choir, 0.6f, 0, 0.1f}, 48, breath)
      .Play({Strings, 0.5f, 1, -0.2f}, 48, breath)
      .Accompany({Horn, 0.24f, 0, -0.35f}, 8, 24, "x - - .")
      .Accompany({Horn, 0.24f, 0, -0.35f}, 48, 56, "x - - .")
      .Accompany({Bows, 0.34f, 0, 0.3f}, 0, 32, "11 81 51 81")
      .Accompany({Bows, 0.34f, 0, 0.3f}, 32, 40, "1 . 5 11")
      .Accompany({Bows, 0.34f, 0, 0.3f}, 40, 56, "11 81 51 81")
      .Accompany({Bass, 0.5f, -1}, 0, 56, "1 .1 1 5")
      .Beat({Drum, 0.5f}, 0, 32, "x .x x .")
      .Beat({Taiko, 0.4f}, 32, 40, "x . . . | x . .x x")
      .Beat({Drum, 0.5f}, 40, 56, "x .x x .")
      .Beat({Snare, 0.39f, 0, 0.1f}, 0, 32, ". x . x | . x . x | . x . x | . x .x xx")
      .Beat({Snare, 0.39f, 0, 0.1f}, 40, 56, ". x . x | . x . x | . x . x | . x .x xx")
      .Beat({Tambourine, 0.2f, 0, 0.4f}, 0, 56, "xx xx xx xx")
      .Finish(1.2f);
}

// The master of a level: heavy drums, a step too near the root. Halfway it holds its breath.
std::vector<Sound> BattleLevelBoss() {
  // b7 in the third and the seventh bar is the root of the chord there. The last bar needs the
  // ordinary 7, as the fifth of 3.
  const char* claws = "6 - 3 6 | 1' 76 #56 - | b7 - 4 2 | 3 - 1 - | 6 - 3 6 | 1' 76 3' - | 4' 2' b7 - | #5 - 7 - |";
  const char* wings =
      "2' - 6 2' | 1' 71' 3' - | 4' 3'2' 6 - | 3' 2'1' 6 - | 6 - 1' 4' | 4' - 2' b7 | 7 - #5 7 | 3' - - - |";
  const char* courage =
      "3' - -3' 2'1' | 1' - 6 - | 5' - -5' 4'3' | 2' - 7 - | 4' - 2' 6 | 3' - 1' 6 | 7 -6 #5 7 | 3 - - - |";
  const char* eyes = "6 - - - | 1' - 7 6 | b7 - - - | 2' - 1' b7 | 4 - - 6 | 2' - 1' 6 | 7 - - - | #5 - 7 - |";
  const std::string a = "6m | 6m | b7 | 6m | 6m | 6m | b7 | 3 |", b = "2m | 6m | 2m | 6m | 4 | b7 | 3 | 3 |";
  const std::string c = "6m | 4 | 1 | 5 | 2m | 6m | 3 | 3 |";
  // One stroke and then silence for the rest of eight bars. Repeated from 0 to 56 it falls at 0,
  // 8, 16 and so on, seven times, each at the start of a section. A pattern of another length
  // would drift off those places.
  const char* crash = "x . . . | . . . . | . . . . | . . . . | . . . . | . . . . | . . . . | . . . .";
  // The sections run a, b, c, the eyes, a, b, c: 56 bars, 97.4 seconds at 138. In the middle one,
  // from 24 to 32, the Snare and the held Choir fall silent and the Bows thin out to a few
  // strokes. The ranges on both sides stop at 24 and start at 32 to leave that hole; joining them
  // into one would fill it.
  return Tune(kG, 138, 4, a + b + c + "6m | 6m | b7 | b7 | 2m | 2m | 3 | 3 |" + a + b + c)
      .Play({Horn, 0.7f, 0, -0.15f}, 0, claws)
      .Play({Trumpet, 0.4f, 0, 0.15f}, 0, claws)
      .Play({Strings, 0.65f, 1, 0.2f}, 8, wings)
      .Play({Trumpet, 0.6f, 0, 0.1f}, 16, courage)
      .Play({Choir, 0.65f, 0, 0.1f}, 24, eyes)
      .Play({Trumpet, 0.6f, 0, 0.15f}, 32, claws)
      .Follow({Horn, 0.45f, 0, -0.2f}, 32, claws)
      .Play({Strings, 0.6f, 1, 0.2f}, 40, wings)
      .Play({Choir, 0.45f, 0, -0.1f}, 40, wings)
      .Play({Trumpet, 0.6f, 0, 0.1f}, 48, courage)
      .Follow({Horn, 0.45f, 0, -0.2f}, 48, courage)
      .Hold({Choir, 0.18f, 1, -0.3f}, 8, 24)
      .Hold({Choir, 0.18f, 1, -0.3f}, 32, 56)
      .Accompany({Bows, 0.38f, 0, 0.3f}, 0, 24, "11 -1 11 35")
      .Accompany({Bows, 0.34f, 0, 0.3f}, 24, 32, "1 . .1 1")
      .Accompany({Bows, 0.38f, 0, 0.3f}, 32, 56, "11 -1 11 35")
      .Accompany({Bass, 0.4f, -1}, 0, 56, "1 1 .1 1")
      .Beat({Taiko, 0.4f}, 0, 24, "x .x . x | x .x . xx")
      .Beat({Taiko, 0.4f}, 24, 32, "x . . . | x . . xx")
      .Beat({Taiko, 0.4f}, 32, 56, "x .x . x | x .x . xx")
      .Beat({Snare, 0.39f, 0, 0.2f}, 0, 24, ". x . x")
      .Beat({Snare, 0.39f, 0, 0.2f}, 32, 56, ". x . x")
      .Beat({Cymbal, 0.39f, 0, -0.3f}, 0, 56, crash)
      .Finish(1.4f);
}

// The master of a whole region comes galloping.
std::vector<Sound> BattleRegionBoss() {
  // The gallop comes from beats of three marks, such as 6-7, where the second mark gives no new
  // note. Bass, Bows, Taiko and Snare are written in the same threes; beats of two marks would
  // fall between them.
  const char* theme =
      "6 - 3 6-7 | 1' - 6 - | 6 - 3' 2'-1' | 4' - 1' - | 4'-3' 2' 6 - | 3'-2' 1' 6 - | 7 - #5 7 | 3' - - - |";
  const char* charge =
      "3' 3'-3' 1' 6 | 2' 2'-2' 7 5 | 1' 1'-1' 6 4 | 7 7-7 #5 3 |"
      "3' 4'-3' 1' 3' | 2' 3'-2' 7 2' | 4' 3'-1' 6 1' | 7 - 3' - |";
  // Only four bars, like the c it is written for. Its third bar plays 2', 7 and #5, the three
  // notes of #5dim, and two of them, #5 and 7, stay on in the 3 that follows.
  const char* abyss = "6 - 1' 4' | 7 - 2' 5' | 2' - 7 #5 | #5 7 3' - |";
  const char* plea =
      "4 - 6 - | 3' - 1'-7 6 | 1' - 6 - | 5 - 3'-2' 1' | 4' - 2'-1' 6 | 3' - 1'-6 3 | 6 - 7 - | #5 - - - |";
  const std::string a = "6m | 4 | 6m | 4 | 2m | 6m | 3 | 3 |", b = "6m | 5 | 4 | 3 | 6m | 5 | 4 | 3 |";
  const std::string c = "4 | 5 | #5dim | 3 |";
  // Because c is half as long as the others, the sections start at 0, 8, 16, 20, 28, 36 and 44, 48
  // bars in all, 94.4 seconds. This is why the Cymbal repeats after four bars: it then meets each
  // of those starts, while an eight-bar pattern would miss the last four.
  return Tune(kC, 122, 4, a + b + c + "2m | 6m | 4 | 1 | 2m | 6m | 3sus | 3 |" + a + b + c)
      .Play({Choir, 0.65f, 0, -0.1f}, 0, theme)
      .Play({Horn, 0.7f, 0, 0.2f}, 0, theme)
      .Play({Trumpet, 0.6f, 0, 0.15f}, 8, charge)
      .Play({Choir, 0.65f, 0, -0.1f}, 16, abyss)
      .Play({Strings, 0.65f, 0, 0.15f}, 20, plea)
      .Play({Trumpet, 0.6f, 0, 0.15f}, 28, theme)
      .Play({Choir, 0.5f, 0, -0.1f}, 28, theme)
      .Follow({Horn, 0.45f, 0, -0.25f}, 28, theme)
      .Play({Trumpet, 0.6f, 0, 0.15f}, 36, charge)
      .Follow({Horn, 0.45f, 0, -0.25f}, 36, charge)
      .Play({Choir, 0.65f, 0, -0.1f}, 44, abyss)
      .Accompany({Horn, 0.24f, -1, -0.35f}, 8, 20, "x - x -")
      .Hold({Strings, 0.2f, 0, 0.3f}, 28, 48)
      .Accompany({Bows, 0.38f, -1, 0.3f}, 0, 20, "1-1 1-1 5-5 8-5")
      .Accompany({Harp, 0.4f, 0, -0.3f}, 20, 28, "158 958 158 985")
      .Accompany({Bows, 0.38f, -1, 0.3f}, 28, 48, "1-1 1-1 5-5 8-5")
      .Accompany({Bass, 0.4f, -1}, 0, 20, "1--1 1 1--1 5")
      .Accompany({Bass, 0.4f, -1}, 20, 28, "1 - - 5")
      .Accompany({Bass, 0.4f, -1}, 28, 48, "1--1 1 1--1 5")
      .Beat({Taiko, 0.4f}, 0, 20, "x ..x x ..x")
      .Beat({Taiko, 0.35f}, 20, 28, "x . . . | x . . ..x")
      .Beat({Taiko, 0.4f}, 28, 48, "x ..x x ..x")
      .Beat({Snare, 0.39f, 0, 0.15f}, 0, 20, ". x-x . x-x | . x-x . xxx")
      .Beat({Snare, 0.39f, 0, 0.15f}, 28, 48, ". x-x . x-x | . x-x . xxx")
      .Beat({Cymbal, 0.39f, 0, -0.3f}, 0, 48, "x . . . | . . . . | . . . . | . . . .")
      .Finish(1.6f);
}

// A fight that the story means to be lost.
std::vector<Sound> BattlePrologueBoss() {
  // The seventh bar plays 3', 7 and 6, the notes of 3sus, and holds back #5 until the chord
  // becomes 3. The other two named tunes end in the same way, so the sus and its release must stay
  // in these two bars.
  const char* fate = "6 - 7 1' | 3' - - - | 1' - 2' 1' | 6 - - - | 4 - 6 2' | 4' - - 3' | 3' - 7 6 | #5 - - - |";
  const char* defiance =
      "3' - -3' 2'1' | 5' - 3' 1' | 2' - 7 5 | 1' - 6 4 | 3' - 6 1' | 4' - 2' 6 | 7 - 6 7 | #5 - 3 - |";
  const char* memory = "1' - -7 6 | 7 - - 5 | 5 -7 3' 2' | 1' - - - | 4' - 3' 2' | 1' -7 6 3 | 6 - - 7 | #5 - - - |";
  const std::string a = "6m | 6m | 4 | 4 | 2m | 2m | 3sus | 3 |", b = "6m | 1 | 5 | 4 | 6m | 2m | 3sus | 3 |";
  // Sections a, b, memory, a and b take 40 bars, and four more end the piece: 44 bars, 94.3
  // seconds at 112. The Harp replaces the driven Bows from 16 to 24, where the Taiko rests as
  // well. The Snare joins for the defiance only, at 8 and at 32, and the second time stays on to
  // the end.
  return Tune(kG, 112, 4, a + b + "4 | 5 | 3m | 6m | 2m | 6m | 3sus | 3 |" + a + b + "6m | 4 | 2m | 3 |")
      .Play({Strings, 0.65f, 0, 0.15f}, 0, fate)
      .Play({Choir, 0.65f, 0, -0.15f}, 8, defiance)
      .Play({Trumpet, 0.6f, 0, 0.2f}, 8, defiance)
      .Play({Fiddle, 0.65f, 0, 0.1f}, 16, memory)
      .Play({Horn, 0.65f, 0, -0.15f}, 24, fate)
      .Play({Strings, 0.5f, 0, 0.2f}, 24, fate)
      .Play({Trumpet, 0.6f, 0, 0.2f}, 32, defiance)
      .Follow({Horn, 0.45f, 0, -0.2f}, 32, defiance)
      .Play({Choir, 0.65f, 0, -0.1f}, 40, "3' - 1' 6 | 4' - 1' 6 | 2' - 6 4 | 3 - #5 7 |")
      .Hold({Choir, 0.18f, 0, -0.3f}, 0, 8)
      .Hold({Strings, 0.2f, 0, 0.3f}, 8, 24)
      .Hold({Choir, 0.18f, 0, -0.3f}, 24, 40)
      .Accompany({Bows, 0.36f, -1, 0.3f}, 0, 16, "1111 1.1. 1111 1.3.")
      .Accompany({Harp, 0.43f, 0, -0.35f}, 16, 24, "15 89 85 95")
      .Accompany({Bows, 0.36f, -1, 0.3f}, 24, 44, "1111 1.1. 1111 1.3.")
      .Accompany({Bass, 0.5f, -1}, 0, 44, "1 - 1 -")
      .Beat({Taiko, 0.4f}, 0, 16, "x . .x x | x . . .")
      .Beat({Taiko, 0.4f}, 24, 44, "x . .x x | x . . .")
      .Beat({Snare, 0.39f, 0, 0.2f}, 8, 16, ". xx . x")
      .Beat({Snare, 0.39f, 0, 0.2f}, 32, 44, ". xx . x")
      .Accompany({Chime, 0.36f, -1, 0.4f}, 0, 44, "1 - - - | . . . . | . . . . | . . . .")
      .Finish(2);
}

// The demon king: a heartbeat, low voices, a bell.
std::vector<Sound> Mao() {
  // The first tune is twelve bars long, the others eight, so they begin at 0, 12 and 20; 28 bars
  // at 72 last 93.3 seconds. Both 3m and 3 occur: the tune has 5 over the first and #5 over the
  // second. Strings and Choir share the last tune as two equal strings, so a change to one is
  // needed in the other. The Horn's repeated notes leave bars 12 to 20 free, where it has the
  // tune.
  return Tune(kG, 72, 4,
              "3m | 3m | 4 | 3m | 2m | 6m | 4 | 3 | 3m | 2m | 4 | 3 | 6m | 4 | 2m | 3m | 1 | 4 | 2m | 3 |"
              "3m | 3m | 4 | 3m | 2m | 6m | 4 | 3 |")
      .Play({Choir, 0.65f, 0, -0.1f}, 0,
            "7 - - 5 | 3 - - - | 6 - 1' - | 7 - - - | 6 - 4 2 | 3 - - 6 |"
            "1' - 6 4 | #5 - 7 - | 3' - 7 5 | 4' - 2' 6 | 1' - 6 4 | 7 - - - |")
      .Play({Horn, 0.7f, 0, -0.15f}, 12,
            "1' - - 7 | 6 - 4 - | 2 - 4 6 | 5 - 3 - | 5 - 1' 3' | 1' - - 6 | 4 - 6 2' | 7 - #5 - |")
      .Play({Strings, 0.6f, 0, 0.15f}, 20,
            "3' - 7 5 | 7 - - - | 1' - 4' - | 3' - 7 - | 4' - 2' 6 | 1' - 6 3 | 4 - 6 1' | 7 - #5 - |")
      .Play({Choir, 0.45f, 0, -0.1f}, 20,
            "3' - 7 5 | 7 - - - | 1' - 4' - | 3' - 7 - | 4' - 2' 6 | 1' - 6 3 | 4 - 6 1' | 7 - #5 - |")
      .Hold({Strings, 0.2f, -1, 0.3f}, 0, 28)
      .Hold({Choir, 0.16f, 0, 0.2f}, 12, 20)
      .Accompany({Horn, 0.24f, -1, -0.3f}, 4, 12, "1 - 5 -")
      .Accompany({Horn, 0.24f, -1, -0.3f}, 20, 28, "1 - 5 -")
      .Accompany({Bass, 0.5f, -1}, 0, 28, "1 - - -")
      .Accompany({Harp, 0.43f, 1, 0.4f}, 8, 12, ".1 58 .3 58")
      .Accompany({Harp, 0.4f, 0, 0.4f}, 12, 20, "15 89 85 9.")
      .Beat({Taiko, 0.4f}, 0, 28, "xx . . . | xx . . xx")
      .Accompany({Gong, 0.38f, -1, -0.2f}, 0, 28, "1 - - - | . . . . | . . . . | . . . .")
      .Finish(3);
}

// A hymn, a prayer in minor, and the hymn with a descant.
std::vector<Sound> Church() {
  // Twelve bars: eight that come to rest on 1, and four that climb to 5 so that the prayer can
  // follow.
  const char* hymn =
      "5 - 6 - | 5 3 2 - | 3 1 4 6 | 5 - - - | 5 - 1' - | 7 5 6 - | 4 6 5 2 | 1 - - - |"
      "1' - 5 - | 6 4 3 - | 6 1' 7 - | 5 - - - |";
  // The seventh bar changes to 5sus on the third beat, and the tune has 1' above it, the note that
  // sus puts in place of 7. The 7 arrives in the last bar, over the plain 5.
  const char* prayer = "1' - 7 6 | 5 - 7 - | 6 -5 4 6 | 5 - 3 - | 4 - 6 2' | 1' - 6 - | 4 6 5 1' | 2' - 7 - |";
  // The first eight bars of hymn, note for note. The whole hymn set at 20 would reach bar 32, four
  // bars past the last chord. A change to the opening of one belongs in the other too.
  const char* last = "5 - 6 - | 5 3 2 - | 3 1 4 6 | 5 - - - | 5 - 1' - | 7 5 6 - | 4 6 5 2 | 1 - - - |";
  // Most bars of the hymn hold two chords, so the low Organ strikes on the first and the third
  // beat, once for each. 28 bars at 69 last 97.4 seconds. In the prayer, from 12 to 20, that Organ
  // is silent and held Strings take over; the Harp has begun already at 8 and leads across the
  // change.
  return Tune(kF, 69, 4,
              "1 4 | 1 5 | 6m 2m | 5 | 1 4 | 3m 6m | 2m 5 | 1 | 4 1 | 2m 6m | 4 5 | 5sus 5 |"
              "6m | 3m | 4 | 1 | 2m | 6m | 2m 5sus | 5 | 1 4 | 1 5 | 6m 2m | 5 | 1 4 | 3m 6m | 2m 5 | 1 |")
      .Play({Organ, 0.6f, 0, 0.1f}, 0, hymn)
      .Follow({Organ, 0.4f, 0, -0.1f}, 0, hymn)
      .Play({Flute, 0.65f, 0, 0.15f}, 12, prayer)
      .Play({Organ, 0.55f, 0, 0.1f}, 20, last)
      .Follow({Organ, 0.4f, 0, -0.1f}, 20, last)
      .Play({Choir, 0.5f, 0, -0.2f}, 20,
            "3' - 1' - | 3' - 2' - | 1' - 6 - | 7 - 2' - | 3' - 4' - | 7 - 1' - | 6 4 7 - | 1' - - - |")
      .Accompany({Choir, 0.18f, 0, 0.3f}, 4, 12, "x - x -")
      .Accompany({Organ, 0.36f, -1}, 0, 12, "1 - 1 -")
      .Hold({Strings, 0.2f, 0, 0.3f}, 12, 28)
      .Accompany({Organ, 0.36f, -1}, 20, 28, "1 - 1 -")
      .Accompany({Harp, 0.43f, 0, -0.4f}, 8, 20, ".5 89 .5 89")
      .Accompany({Chime, 0.36f, 0, 0.4f}, 0, 28, "1 - - - | - - - - | - - - - | - - - -")
      .Finish(3.2f);
}

// The slot machine swings, strolls, takes a solo and comes back to its hook.
std::vector<Sound> Lucky666() {
  // The blue notes follow the chords within the bar: b7 comes on the third beat of the fifth bar,
  // as 1 turns into 17, and b6 on the third beat of the sixth, as 4 turns into 4m. The solo does
  // the same at the same places.
  const char* hook =
      "5 3-5 6 1'-6 | 4 2-4 5 7-5 | 3 5-1' 6 3-6 | 2 4-6 5 - |"
      "1' 5-3 b7 5-3 | 6 4-6 b6 4-b6 | 5 3-1 2 5-7 | 1' - . . |";
  const char* bridge = "7 - #5 7 | 2' - 7 - | #1' - 6 #1' | 3' - #1' - | 1' - 6 #4 | 1' - 6 - | 7 - 5 4 | 2 4-5 7 - |";
  // Each bar has the third or another note that marks its chord: b6 for 4m, #1' for 67, #4 for 27.
  // In the seventh bar #1' waits for the third beat, when 1 gives way to 67.
  const char* stroll =
      "6 - 1'-6 4 | b6 - 1'-b6 4 | 5 - 7-5 3 | #1' - 3'-#1' 6 | #4 - 6-#4 2 | 4 - 7-4 2 | 3 5 #1' 6 | 4 6 5 7 |";
  const char* solo =
      "1'-3' 5'-3' 1'-6 3 | 2'-4' 2'-6 7-5 2 | 3'-1' 5-3 6-1' 3' | 4'-2' 6-4 7-2' 5 |"
      "1'-5 3-1 b7-5 1 | 4-6 1'-6 b6-1' 4' | 3'-1' 5 2'-7 5 | 1' - 7 - |";
  const std::string a = "1 6m | 2m 5 | 1 6m | 2m 5 | 1 17 | 4 4m | 1 5 | 1 5 |";
  // Each chord lasts two bars and falls to the next, 3 to 6 to 2 to 5, and then to the 1 that
  // opens a. So b has to be followed by a, as it is both times.
  const std::string b = "37 | 37 | 67 | 67 | 27 | 27 | 57 | 57 |";
  // The swing is written out: in a beat such as 3-5 the first note has two thirds and the second
  // one third. The sections a, b, a, stroll, a, b, a make 56 bars, 97.4 seconds at 138. The
  // Marimba leaves its accompaniment from 24 to 40, and from 32 it plays the solo; the Drum rests
  // for the stroll.
  return Tune(kC, 138, 4, a + b + a + "4 | 4m | 3m | 67 | 27 | 57 | 1 67 | 2m 57 |" + a + b + a)
      .Play({MusicBox, 0.75f, 1, 0.2f}, 0, hook)
      .Play({Trumpet, 0.6f, 0, -0.2f}, 8, bridge)
      .Play({Clarinet, 0.7f, 1, -0.1f}, 16, hook)
      .Play({Glockenspiel, 0.3f, 1, 0.4f}, 16, hook)
      .Play({Clarinet, 0.7f, 0, -0.1f}, 24, stroll)
      .Play({Marimba, 0.8f, 0, 0.2f}, 32, solo)
      .Play({Fiddle, 0.6f, 0, 0.15f}, 40, bridge)
      .Follow({Trumpet, 0.35f, 0, -0.2f}, 40, bridge)
      .Play({Trumpet, 0.6f, 0, -0.15f}, 48, hook)
      .Play({Glockenspiel, 0.3f, 1, 0.4f}, 48, hook)
      .Accompany({Guitar, 0.38f, 0, -0.35f}, 0, 56, ". x . x")
      .Accompany({Marimba, 0.36f, 0, 0.35f}, 8, 24, "..x . ..x .")
      .Accompany({Marimba, 0.36f, 0, 0.35f}, 40, 56, "..x . ..x .")
      .Accompany({Pizzicato, 0.48f, -1}, 0, 56, "1 3 5 3")
      .Beat({Brush, 0.24f, 0, 0.2f}, 0, 56, "x x-x x x-x")
      .Beat({Drum, 0.5f}, 0, 24, "x . x .")
      .Beat({Drum, 0.5f}, 32, 56, "x . x .")
      .Beat({Woodblock, 0.24f, 1, 0.5f}, 16, 32, "..x . ..x x")
      .Beat({Woodblock, 0.24f, 1, 0.5f}, 48, 56, "..x . ..x x")
      .Finish(0.7f);
}

// Hammer and bellows; then only the embers.
std::vector<Sound> Blacksmith() {
  const char* work = "2 -3 4 6 | 6 54 4 2 | 5 -4 2 7, | 2 - - - | 3 -4 5 1' | 1' 65 3 - | 2 -3 5 7 | 6 - 3 - |";
  const char* sparks = "6 - 1' 6 | 5 - 3 5 | 7 - 5 2 | 4 - 2 - | 6 -6 1' 4' | 3' - 1' 5 | 6 -5 3 1 | 3 - 6, - |";
  const char* embers =
      "6 - - 1' | 4' -3' 1' - | 5 - - 1' | 3' -1' 5 - | 7 - 2' 5' | 4' -2' 7 - | 1' -7 6 3 | 6 - - - |";
  // The work song circles around 2m, not around 1, and the piece both opens and closes on that
  // chord, so the repeat is heard as no break.
  const std::string a = "2m | 2m | 5 | 2m | 1 | 1 | 5 | 6m |";
  // The two literals in the middle can be added only because a, a std::string, comes first and +
  // works from left to right. Four sections of eight and four closing bars make 36, 93.9 seconds
  // at 92. The Anvil strikes on the second and fourth beats, between the FrameDrum's first and
  // third. For the embers, from 16 to 24, it falls to 0.16 and one stroke in two bars, and the
  // FrameDrum stops.
  return Tune(kC, 92, 4,
              a + "4 | 1 | 5 | 2m | 4 | 1 | 6m | 6m |" + "4 | 4 | 1 | 1 | 5 | 5 | 6m | 6m |" + a + "2m | 1 | 5 | 2m |")
      .Play({Clarinet, 0.7f, 0, 0.15f}, 0, work)
      .Play({Horn, 0.7f, 0, -0.15f}, 8, sparks)
      .Follow({Clarinet, 0.4f, 0, 0.25f}, 8, sparks)
      .Play({Ocarina, 0.6f, 0, 0.1f}, 16, embers)
      .Play({Horn, 0.65f, 0, -0.15f}, 24, work)
      .Play({Fiddle, 0.45f, 1, 0.2f}, 24, work)
      .Play({Clarinet, 0.7f, 0, 0.15f}, 32, "2 -3 4 6 | 5 - 3 1 | 2 -5 7 5 | 6 - 2 - |")
      .Accompany({Guitar, 0.38f, -1, -0.3f}, 0, 16, "11 .5 81 .5")
      .Accompany({Guitar, 0.38f, 0, -0.3f}, 16, 24, "15 89 85 9.")
      .Accompany({Guitar, 0.38f, -1, -0.3f}, 24, 36, "11 .5 81 .5")
      .Accompany({Bass, 0.55f, -1}, 0, 36, "1 . .1 5")
      .Accompany({Anvil, 0.3f, 2, 0.35f}, 0, 16, ". 1 . 1 | . 1 . 11")
      .Accompany({Anvil, 0.16f, 2, 0.35f}, 16, 24, ". . . 1 | . . . .")
      .Accompany({Anvil, 0.3f, 2, 0.35f}, 24, 36, ". 1 . 1 | . 1 . 11")
      .Beat({FrameDrum, 0.45f, 0, -0.1f}, 0, 16, "x . x .x")
      .Beat({FrameDrum, 0.45f, 0, -0.1f}, 24, 36, "x . x .x")
      .Finish(1);
}

// Incense and a zither: only the five old steps.
std::vector<Sound> Temple() {
  // Twelve bars made of the steps 1, 2, 3, 5 and 6 alone; clouds and bells keep to the same five.
  // A 4 or a 7 added to them would spoil the scale.
  const char* prayer =
      "6 - 1'2' 3' | 3' - - 2'1' | 2' - 6 - | 6 - - - | 3' 5'3' 3' - | 2' 3'2' 6 - | 1' 65 3 - | 6 - - - |"
      "5 - 1' 3' | 2' - 3'2' 6 | 3 5 3' - | 6 - - . |";
  const char* clouds = "5 - - 6 | 2' - 1'6 2 | 6 - 1' 3' | 3' - - - | 5' - 3' 2' | 2' - 6 - | 5 6 3 - | 6 - - - |";
  const char* bells =
      "3' - 5'6' 3' | 1' - - 65 | 6 - 2' - | 3' - - - | 5' 3'2' 3' - | 2' - 1'6 2' | 3 5 3' - | 6 - - . |";
  // Sections of 12, 8 and 8 bars, 97.4 seconds at 69. The Flute enters at 4, while the prayer is
  // still going, and its eight bars end with it at 12. The low Zither also stops there and gives
  // way to the Harp, then returns at 20 together with the bells. Choir, Gong and Woodblock run
  // through all 28 bars and hold the three parts together.
  return Tune(kG, 69, 4,
              "65 | 65 | 25 | 65 | 35 | 25 | 65 | 65 | 1 | 25 | 35 | 65 |"
              "1 | 25 | 65 | 35 | 1 | 25 | 35 | 65 | 65 | 65 | 25 | 65 | 35 | 25 | 35 | 65 |")
      .Play({Zither, 0.75f, 0, 0.15f}, 0, prayer)
      .Play({Flute, 0.7f, 1, -0.2f}, 4,
            "3' - - - | 2' - - - | 1' - 3 - | 6 - - - | 5 - - 3 | 2 - 6 - | 3 - 5 3 | 6 - - . |")
      .Play({Ocarina, 0.65f, 0, 0.1f}, 12, clouds)
      .Play({Zither, 0.75f, 0, 0.15f}, 20, bells)
      .Play({Celesta, 0.3f, 1, 0.35f}, 20, bells)
      .Play({Flute, 0.55f, 0, -0.2f}, 20,
            "6 - - - | 3' - - - | 2' - - 6 | 6 - - - | 7 - - - | 6 - 2' - | 3' - - 5 | 6 - - . |")
      .Accompany({Zither, 0.41f, -1, -0.35f}, 0, 12, "1 58 . 5")
      .Accompany({Harp, 0.4f, 0, -0.35f}, 12, 20, "1 5 8 5")
      .Accompany({Zither, 0.41f, -1, -0.35f}, 20, 28, "1 58 . 5")
      .Hold({Choir, 0.18f, -1, 0.3f}, 0, 28)
      .Accompany({Gong, 0.38f, -1, -0.3f}, 0, 28, "1 - - - | . . . . | . . . . | . . . .")
      .Beat({Woodblock, 0.24f, 1, 0.4f}, 0, 28, ". . x . | . . x xx")
      .Finish(2.8f);
}

// Two become one: chords that do not belong together, made of glass.
std::vector<Sound> Altar() {
  // The flats are notes of the borrowed chords: b7 belongs to b3, b3' to b6, and b7 again to the
  // chord of that name. The end returns to 7, 6 and #5 for 3sus and 3.
  const char* second = "5 - 1' | b7 - 5 | 6 - 1' | 1' - b3' | 3' - 1' | 2' - b7 | 7 - 6 | #5 - - |";
  const char* souls = "6 - 1' | 7 - 2' | 5 7 3' | 1' - 6 | 1' - b3' | 2' - 4' | 1' - 5' | 2' - - |";
  const std::string a = "6m | 2 | 6m | 2 | 4 | 1 | 3sus | 3 |", b = "1 | b3 | 4 | b6 | 1 | b7 | 3sus | 3 |";
  // In a the chord is 2 and not 2m, so the tunes at 0 and 24 both have #4' over it. Five sections
  // of eight bars with three beats make 120 beats, 94.7 seconds at 76. The middle one ends on 5
  // instead of 3, yet a follows it as well. The Celesta's accompaniment ends at 16, before its own
  // tune at 24.
  return Tune(kG, 76, 3, a + b + "4 | 5 | 3m | 6m | b6 | b7 | 5sus | 5 |" + a + b)
      .Play({Glass, 0.65f, 0, 0.15f}, 0, "3' - 1' | 2' - 6 | 1' - 3' | #4' - 2' | 4' - 1' | 3' - 5 | 6 - 7 | #5 - 7 |")
      .Play({Glass, 0.65f, 0, 0.15f}, 8, second)
      .Play({Choir, 0.6f, 0, -0.1f}, 16, souls)
      .Follow({Flute, 0.4f, 1, 0.25f}, 16, souls)
      .Play({Celesta, 0.65f, 1, 0.25f}, 24,
            "6 1' 3' | #4' 2' 6 | 3' 1' 6 | 2' #4' 6' | 4' 1' 6 | 5' 3' 1' | 7 6 3 | #5 7 3' |")
      .Play({Glass, 0.6f, 0, 0.15f}, 32, second)
      .Follow({Choir, 0.4f, 0, -0.2f}, 32, second)
      .Accompany({Harp, 0.43f, 0, -0.3f}, 0, 24, "15 89 85")
      .Accompany({Harp, 0.43f, 0, -0.3f}, 24, 40, "1 5 89")
      .Accompany({Celesta, 0.34f, 1, 0.4f}, 8, 16, ". .9 8")
      .Hold({Choir, 0.18f, 0, 0.2f}, 0, 16)
      .Hold({Strings, 0.18f, 0, 0.2f}, 16, 40)
      .Accompany({Bass, 0.55f, -1}, 0, 40, "1 - -")
      .Accompany({Chime, 0.36f, 0, -0.4f}, 0, 40, "1 - - | - - - | - - - | - - -")
      .Finish(2.8f);
}

// A procession for those who rise.
std::vector<Sound> Rank() {
  // The seventh bar is split between 2m and 5: 4 and 6 belong to the first chord, 5 and 7 to the
  // second.
  const char* honour = "5 - -3 5 | 6 - 5 3 | 2 - -3 45 | 3 - 1 - | 1' - -7 1' | 6 - 4 6 | 4 6 5 7 | 2' - - - |";
  // b7 in the second bar matches the chord b7. Near the end 1' and 2' sound over 5sus, and 7 is
  // kept for the last bar, when 5 releases it.
  const char* glory = "3' - -2' 1' | 2' - b7 - | 1' - 6 4 | 5 - - - | 6 -7 1' 3' | 4' - 2' 6 | 1' - 2' - | 7 - 5 - |";
  const char* vow = "1' - - 7 | 7 - 5 3 | 6 - -5 4 | 5 - - - | 4 - 6 2' | 1' - -7 6 | b7 - 2' 4' | 2' - 7 - |";
  const std::string a = "1 | 4 1 | 5 | 1 | 6m | 4 | 2m 5 | 5 |";
  // Four sections of eight and four closing bars: 36 bars, 93.9 seconds at 92. The closing tune is
  // written out twice, for Trumpet and for Horn, and the two strings must stay alike. Snare and
  // Taiko are silent from 16 to 24, so that the vow is carried by Strings, Choir and Harp, and
  // come back when the Trumpet takes up honour.
  return Tune(kC, 92, 4,
              a + "1 | b7 | 4 | 1 | 6m | 2m | 5sus | 5 |" + "6m | 3m | 4 | 1 | 2m | 6m | b7 | 5 |" + a +
                  "4 | 5 | 4 1 | 5 |")
      .Play({Horn, 0.7f, 0, -0.15f}, 0, honour)
      .Play({Trumpet, 0.6f, 0, 0.15f}, 8, glory)
      .Follow({Horn, 0.4f, 0, -0.2f}, 8, glory)
      .Play({Strings, 0.65f, 0, 0.1f}, 16, vow)
      .Play({Trumpet, 0.6f, 0, 0.15f}, 24, honour)
      .Follow({Horn, 0.45f, 0, -0.2f}, 24, honour)
      .Play({Trumpet, 0.6f, 0, 0.15f}, 32, "6 - 1' 4' | 2' - 7 5 | 6 1' 3' 1' | 2' - - - |")
      .Follow({Horn, 0.45f, 0, -0.2f}, 32, "6 - 1' 4' | 2' - 7 5 | 6 1' 3' 1' | 2' - - - |")
      .Hold({Strings, 0.2f, 0, 0.3f}, 0, 16)
      .Hold({Choir, 0.16f, 0, 0.3f}, 16, 36)
      .Accompany({Harp, 0.43f, 1, -0.4f}, 8, 16, "15 83 15 83")
      .Accompany({Harp, 0.43f, 0, -0.4f}, 16, 36, "15 89 85 95")
      .Accompany({Bass, 0.55f, -1}, 0, 36, "1 - 5 -")
      .Beat({Snare, 0.39f, 0, 0.2f}, 0, 16, "x . x xxx | x . x .")
      .Beat({Snare, 0.39f, 0, 0.2f}, 24, 36, "x . x xxx | x . x .")
      .Beat({Taiko, 0.4f}, 0, 16, "x . . . | x . x .")
      .Beat({Taiko, 0.4f}, 24, 36, "x . . . | x . x .")
      .Finish(1.8f);
}

// Drums of the demon trial.
std::vector<Sound> Trial() {
  const char* summons = "7 -7 65 3 | 5 -3 5 7 | 1' -7 6 4 | 3 - - - | 7 -7 65 7 | 2' 1'6 4 - | 1' - 6 4 | #5 - 7 - |";
  // Two halves of four bars over the same four chords, with b holding them twice. The fourth and
  // the eighth bar reach #5 with the chord 3.
  const char* ordeal =
      "3' -1' 6 3 | 4' -1' 6 4 | 2' 4'2' 6 - | 7 3'7 #5 - | 3' 4'3' 1' 6 | 1' 2'1' 6 4 | 6 42 4 6 | #5 - 3 - |";
  const char* chant = "3 - -3 5 | 3 - . . | 4 - -4 6 | 4 - 1' - | 5 - -5 7 | 7 65 3 - | 4 - 2 - | 3 - #5 - |";
  const char* escape =
      "6 -7 1' 3' | 1' 76 3 - | 4 -5 6 2' | 1' 64 2 - | 4 -6 1' 4' | 3' 1'6 4 - | 7 -#5 3 #5 | 7 - 3' - |";
  const std::string a = "3m | 3m | 4 | 3m | 3m | 2m | 4 | 3 |", b = "6m | 4 | 2m | 3 | 6m | 4 | 2m | 3 |";
  // Six sections of eight bars last 91.4 seconds at 126, close to the limit of 90: a tempo above
  // 128 would fall below it. The Trumpet takes summons at 24, when a returns, and ordeal at 40
  // with b. From 16 to 24 Bows and Woodblock stop under the chant, while Taiko and FrameDrum go on
  // through the whole piece.
  return Tune(kF, 126, 4,
              a + b + "3m | 3m | 4 | 4 | 3m | 3m | 2m | 3 |" + a + "6m | 6m | 2m | 2m | 4 | 4 | 3 | 3 |" + b)
      .Play({Horn, 0.7f, -1, -0.15f}, 0, summons)
      .Play({Choir, 0.65f, -1, 0.1f}, 8, ordeal)
      .Play({Zither, 0.75f, 0, 0.3f}, 8, ordeal)
      .Play({Choir, 0.65f, -1, 0.1f}, 16, chant)
      .Follow({Choir, 0.4f, -1, -0.2f}, 16, chant)
      .Play({Trumpet, 0.6f, -1, 0.15f}, 24, summons)
      .Follow({Horn, 0.45f, -1, -0.2f}, 24, summons)
      .Play({Fiddle, 0.65f, -1, 0.15f}, 32, escape)
      .Play({Trumpet, 0.55f, -1, 0.1f}, 40, ordeal)
      .Play({Zither, 0.7f, 0, 0.3f}, 40, ordeal)
      .Accompany({Bows, 0.38f, -1, 0.3f}, 0, 16, "1.11 .11. 1.11 3.5.")
      .Accompany({Bows, 0.38f, -1, 0.3f}, 24, 48, "1.11 .11. 1.11 3.5.")
      .Hold({Strings, 0.2f, -1, -0.3f}, 8, 16)
      .Hold({Strings, 0.2f, 0, -0.3f}, 24, 48)
      .Accompany({Bass, 0.4f, -1}, 0, 48, "1 .1 . 1")
      .Beat({Taiko, 0.4f}, 0, 48, "x -.x. . x")
      .Beat({FrameDrum, 0.32f, 0, 0.3f}, 0, 48, "x.xx .xx. x.xx xxxx")
      .Beat({Woodblock, 0.24f, 0, -0.4f}, 0, 16, ". xx . x")
      .Beat({Woodblock, 0.24f, 0, -0.4f}, 24, 48, ". xx . x")
      .Finish(1.4f);
}

// Wind over the grassland, and a long road; a brook crosses it.
std::vector<Sound> GrassLand() {
  // b7 takes the place of 7 in the third and the seventh bar, over the chord b7. The riders, who
  // use the same chords at 28, have it in the same two bars.
  const char* road = "1 - 5 - | 3 45 3 1 | 2 - 4 b7 | 6 - - 54 | 1 - 5 - | 3 45 1' - | b7 - 4 2 | 5 - - - |";
  const char* hills = "6 - 1' 3' | 1' - 6 - | 5 - 1' 3' | 2' - 7 - | 3' 2'1' 6 1' | 4' 3'1' 6 - | 4 - 6 2' | 7 - 5 - |";
  const char* brook = "4 - 6 2' | 1' - 6 3 | 6 -5 4 1 | 3 - - - | 4 -6 2' 4' | 3' - 1' 6 | b7 - 2' 4' | 2' - 7 - |";
  const char* riders =
      "1' -5 3 5 | 3' 2'1' 5 3 | 2' -b7 4 b7 | 1' - 6 4 | 1' -5 3 5 | 3' 4'3' 1' 5 | 4' 2'b7 4 2 | 5 - - - |";
  const std::string a = "1 | 1 | b7 | 4 | 1 | 1 | b7 | 5 |", b = "6m | 4 | 1 | 5 | 6m | 4 | 2m | 5 |";
  // The third section has only four bars, so the brook starts at 20 and the two returns at 28 and
  // 36. This is the shortest piece: 44 bars, 91.0 seconds at 116, and at 118 it would drop below
  // 90. FrameDrum and Shaker pause for the brook, and the Guitar hands its pattern to the Harp,
  // whose beats have three marks instead of two.
  return Tune(kG, 116, 4, a + b + "4 | 1 | 2m | 5sus 5 |" + "2m | 6m | 4 | 1 | 2m | 6m | b7 | 5 |" + a + b)
      .Play({Flute, 0.7f, 1, 0.15f}, 0, road)
      .Play({Strings, 0.65f, 0, -0.1f}, 8, hills)
      .Play({Flute, 0.7f, 1, 0.2f}, 8, hills)
      .Play({Flute, 0.7f, 1, 0.2f}, 16, "6 - 1' 4' | 3' - - 5 | 6 - 4 2 | 5 - - - |")
      .Play({Ocarina, 0.65f, 0, 0.15f}, 20, brook)
      .Play({Fiddle, 0.65f, 0, -0.15f}, 28, riders)
      .Follow({Horn, 0.4f, 0, 0.25f}, 28, riders)
      .Play({Horn, 0.6f, 0, -0.15f}, 36, hills)
      .Play({Flute, 0.6f, 1, 0.2f}, 36, hills)
      .Accompany({Guitar, 0.38f, 0, -0.35f}, 0, 20, "15 85 95 85")
      .Accompany({Harp, 0.43f, 0, -0.35f}, 20, 28, "158 985 158 9--")
      .Accompany({Guitar, 0.38f, 0, -0.35f}, 28, 44, "15 85 95 85")
      .Hold({Horn, 0.17f, 0, 0.3f}, 8, 20)
      .Hold({Strings, 0.18f, 0, 0.3f}, 20, 44)
      .Accompany({Bass, 0.55f, -1}, 0, 44, "1 - .1 5")
      .Beat({FrameDrum, 0.45f, 0, 0.1f}, 0, 20, "x .x . x")
      .Beat({FrameDrum, 0.45f, 0, 0.1f}, 28, 44, "x .x . x")
      .Beat({Shaker, 0.2f, 0, 0.4f}, 0, 20, "xx xx xx xx")
      .Beat({Shaker, 0.2f, 0, 0.4f}, 28, 44, "xx xx xx xx")
      .Finish(1.6f);
}

// Under old trees: who is that, answering the clarinet?
std::vector<Sound> Forest() {
  const char* path = "6-1' 3'-1' | 7-5 3-- | 6-1' 4'-1' | 3'-1' 5-- | 2'-1' 6-4 | 1'-7 6-3 | 4-6 1'-6 | 7-- #5-- |";
  const char* clearing = "5-- 3-5 | 2'-7 5-- | 4'-2' 6-- | 3'-1' 6-- | 1'-6 4-6 | 5-1' 3'-- | 2'3'4' 2'-6 | 7-- 3-- |";
  // The seventh bar goes from 7 to 6 over 3sus, and #5 follows with 3 in the eighth.
  const char* roots = "1'-6 4-- | 7-5 3-- | 6-4 2-4 | 5-- 3-- | 6-1' 4'-3' | 2'-7 5-7 | 7-- 6-- | #5-- 7-- |";
  const char* owl = "3'-- 1'-6 | 4'-- 2'-6 | 2'-- 7-5 | 3'-- 1'-5 | 4'-3' 1'-6 | 2'-1' 6-4 | 7-- #5-- | 3'-- 7-- |";
  const std::string a = "6m | 3m | 4 | 1 | 2m | 6m | 4 | 3 |", b = "1 | 5 | 2m | 6m | 4 | 1 | 2m | 3 |";
  // Seven sections of eight bars, but with two beats each, so 56 bars are just 112 beats, 96
  // seconds at 70. a returns at 16 and 48 for the path, and b at 32 for the clearing. The
  // Pizzicato replaces the Harp from 24 to 32 beneath the roots. The Woodblock's figure takes two
  // bars and is uneven, which hides how regular the sections are.
  return Tune(kG, 70, 2,
              a + b + a + "4 | 3m | 2m | 1 | 4 | 5 | 3sus | 3 |" + b + "6m | 2m | 5 | 1 | 4 | 2m | 3 | 3 |" + a)
      .Play({Clarinet, 0.7f, 0, -0.15f}, 0, path)
      .Play({Ocarina, 0.65f, 1, 0.25f}, 8, clearing)
      .Play({Clarinet, 0.7f, 0, -0.15f}, 16, path)
      .Follow({Flute, 0.4f, 1, 0.3f}, 16, path)
      .Play({Strings, 0.6f, 0, 0.1f}, 24, roots)
      .Follow({Clarinet, 0.4f, 0, -0.25f}, 24, roots)
      .Play({Flute, 0.65f, 1, 0.2f}, 32, clearing)
      .Follow({Ocarina, 0.4f, 1, -0.2f}, 32, clearing)
      .Play({Ocarina, 0.65f, 0, 0.25f, 0.6f}, 40, owl)
      .Play({Clarinet, 0.65f, 0, -0.15f}, 48, path)
      .Play({Celesta, 0.35f, 1, 0.35f}, 48, path)
      .Accompany({Harp, 0.43f, 0, -0.3f}, 0, 24, "158 985")
      .Accompany({Pizzicato, 0.48f, 0, -0.3f}, 24, 32, "1.5 8.5")
      .Accompany({Harp, 0.43f, 0, -0.3f}, 32, 56, "158 985")
      .Hold({Strings, 0.2f, 0, 0.3f}, 8, 24)
      .Hold({Choir, 0.17f, 0, 0.3f}, 24, 56)
      .Accompany({Bass, 0.55f, -1}, 0, 56, "1 -")
      .Beat({Woodblock, 0.24f, 1, 0.45f}, 0, 56, "..x ... | ... .xx")
      .Beat({Shaker, 0.2f, 0, -0.4f}, 8, 24, "x.x x.x")
      .Beat({Shaker, 0.2f, 0, -0.4f}, 32, 40, "x.x x.x")
      .Finish(2.2f);
}

// Rain on lily pads: the clarinet wades, the frogs answer off the beat, and the fog comes down.
std::vector<Sound> Marsh() {
  // The dots before a note, as in .4 and .7, leave the first half of the beat empty, and the
  // Pizzicato's .1 does the same below. In the sixth bar 1' is the seventh of the chord 2m7.
  const char* wading = "2 .4 6 -5 | 4 2 . 12 | 5 .7 2' -7 | 6 - . . | 2 .4 6 -1' | 2' 1'6 4 - | 5 -3 1 3 | 2 - . . |";
  const char* lights =
      "6 - 1' 4' | 3' - 1' 5 | 7 - 2' 7 | 6 - - 46 | 1' - 4' 1' | 3' 2'1' 5 - | 6 -1' 3' 1' | 6 - - . |";
  const char* fog = "3' - - 1' | 6 -3 6 - | 2' - - 6 | 4 -2 4 - | 1' - 6 4 | 6 -1' 4' - | 4' - 2' 7 | 5 - 7 - |";
  const std::string a = "2m | 2m | 5 | 2m | 2m | 2m7 | 1 | 2m |", b = "4 | 1 | 5 | 2m | 4 | 1 | 6m | 6m7 |";
  // Five sections, a, b, a, fog, b: 40 bars, 100 seconds at 96. For the fog, from 24 to 32,
  // Marimba, Pizzicato and Brush fall silent while Bass and Woodblock go on, so that the beat is
  // thinned but not lost. The Marimba stops accompanying at 16 because it takes the wading tune
  // there.
  return Tune(kC, 96, 4, a + b + a + "6m | 6m | 2m | 2m | 4 | 4 | 57 | 57 |" + b)
      .Play({Clarinet, 0.7f, 0, -0.15f}, 0, wading)
      .Play({Ocarina, 0.65f, 0, 0.2f}, 8, lights)
      .Play({Celesta, 0.3f, 1, 0.4f}, 8, lights)
      .Play({Marimba, 0.8f, 1, 0.2f}, 16, wading)
      .Follow({Clarinet, 0.4f, 0, -0.25f}, 16, wading)
      .Play({Glass, 0.6f, 0, 0.1f}, 24, fog)
      .Play({Flute, 0.65f, 0, 0.15f}, 32, lights)
      .Follow({Clarinet, 0.4f, 0, -0.2f}, 32, lights)
      .Accompany({Marimba, 0.36f, 0, -0.35f}, 0, 16, ".5 .8 .5 98")
      .Accompany({MusicBox, 0.24f, 1, 0.5f}, 16, 24, "..8 . .5. ..9")
      .Accompany({Harp, 0.4f, 0, -0.35f}, 24, 32, "1 5 89 5")
      .Accompany({Marimba, 0.36f, 0, -0.35f}, 32, 40, ".5 .8 .5 98")
      .Hold({Strings, 0.2f, 0, 0.3f}, 8, 16)
      .Hold({Strings, 0.2f, 0, 0.3f}, 24, 40)
      .Accompany({Pizzicato, 0.48f, -1}, 0, 24, "1 .1 5 .")
      .Accompany({Pizzicato, 0.48f, -1}, 32, 40, "1 .1 5 .")
      .Accompany({Bass, 0.45f, -1}, 0, 40, "1 - - .")
      .Beat({Woodblock, 0.24f, 0, 0.45f}, 0, 40, ". .xx. . . | . .xx. . xx")
      .Beat({Brush, 0.22f, 0, -0.4f}, 0, 24, "xx xx xx xx")
      .Beat({Brush, 0.22f, 0, -0.4f}, 32, 40, "xx xx xx xx")
      .Finish(1.8f);
}

// A ride between red walls: a whistled tune, and the horn as its echo.
std::vector<Sound> Canyon() {
  const char* call = "6 - 3' - | 3' -2' 1' 6 | 7 - 2' 5 | 6 - - - | 6 - 4' - | 3' -2' 1' 5 | 7 -6 #5 7 | 3 - - - |";
  const char* depths =
      "4 - 6 2' | 1' -7 6 3 | 4 -6 1' 4' | 3' - - - | 2' -3' 4' 2' | 3' -1' 6 1' | 7 - #5 7 | 6 - - - |";
  // The seventh bar has a plain 5 over the chord 1, and the eighth #5 over 3. The two must not be
  // evened out, since each is a note of its own chord.
  const char* ride =
      "6 -6 1' 4' | 2' -2' 7 5 | 1' 71' 3' 1' | 6 - - - | 1' -1' 4' 6 | 7 -7 2' 5' | 5' 3'1' 5 3 | #5 - 7 - |";
  // The first, third and fifth bars end in an empty beat, and the bars between them answer into
  // that space.
  const char* echo = "6 - - . | 1' - 6 4 | 2' - - . | 1' -7 6 3 | 3' - - . | 4' - 1' 6 | 7 - #5 3 | #5 7 3' - |";
  const std::string a = "6m | 6m | 5 | 6m | 4 | 1 | 3 | 3 |";
  // a carries the call at 0, 16 and 40; the three sections between have chords of their own. 48
  // bars last 97.6 seconds at 118. From 32 to 40 the Guitar plays the echo, so its accompaniment
  // is cut in two around it, and both drums pause for the same bars. The Anvil is heard at 8 to 16
  // only, four strokes in all.
  return Tune(kG, 118, 4,
              a + "2m | 6m | 4 | 1 | 2m | 6m | 3 | 6m |" + a + "4 | 5 | 6m | 6m | 4 | 5 | 1 | 3 |" +
                  "6m | 4 | 2m | 6m | 6m | 4 | 3 | 3 |" + a)
      .Play({Ocarina, 0.65f, 1, 0.2f, 0.5f}, 0, call)
      .Play({Horn, 0.7f, 0, -0.2f}, 8, depths)
      .Play({Trumpet, 0.55f, 0, 0.15f}, 16, call)
      .Follow({Fiddle, 0.35f, 1, -0.3f}, 16, call)
      .Play({Fiddle, 0.65f, 0, 0.15f}, 24, ride)
      .Follow({Accordion, 0.35f, 0, -0.25f}, 24, ride)
      .Play({Guitar, 0.75f, 0, 0.15f, 0.6f}, 32, echo)
      .Play({Ocarina, 0.6f, 1, 0.2f, 0.5f}, 40, call)
      .Follow({Horn, 0.4f, 0, -0.25f}, 40, call)
      .Accompany({Guitar, 0.38f, 0, -0.35f}, 0, 32, "1 x-xx 5 x-xx")
      .Accompany({Guitar, 0.38f, 0, -0.35f}, 40, 48, "1 x-xx 5 x-xx")
      .Hold({Accordion, 0.16f, 0, 0.35f}, 8, 24)
      .Hold({Strings, 0.2f, 0, 0.3f}, 32, 48)
      .Accompany({Bass, 0.55f, -1}, 0, 48, "1 . 5 .")
      .Beat({Woodblock, 0.22f, 0, 0.45f}, 0, 32, "x-xx x-xx x-xx x-xx")
      .Beat({Woodblock, 0.22f, 0, 0.45f}, 40, 48, "x-xx x-xx x-xx x-xx")
      .Beat({FrameDrum, 0.45f, 0, -0.1f}, 0, 32, "x . x .x")
      .Beat({FrameDrum, 0.45f, 0, -0.1f}, 40, 48, "x . x .x")
      .Accompany({Anvil, 0.2f, 2, 0.4f}, 8, 16, ". . . 1 | . . . .")
      .Finish(2);
}

// Snow falls in three-four time; then the mountain shows itself.
std::vector<Sound> Snowfield() {
  const char* flakes = "3' - 6 | 1' 7 6 | 1' - 4 | 6 - - | 5 1' 3' | 3' 2' 1' | 2' - 5 | 7 - - |";
  // The last bar keeps 7 for two beats and touches #5 on the third, within the chord 3 that leads
  // back to 6m.
  const char* summit = "6 - 1' | 4' - 3' | 2' - 7 | 5 - 2' | 3' - 7 | 1' - 6 | 2' 4' 2' | 7 - #5 |";
  const char* still = "1' - 3' | 7 - 5 | 6 - 4 | 5 - - | 6 1' 3' | 7 - 3' | 4' 2' 6 | 7 - - |";
  const char* skates = "6 1' 3' | 2' - 7 | 1' 6 4 | 5 - 3 | 1' 3' 6' | 5' 2' 7 | 6 1' 4' | 3' - 7 |";
  // a ends on two bars of 5 and not on 1, so flakes stays open on 7 and can be repeated at once,
  // as it is at 8.
  const std::string a = "6m | 6m | 4 | 4M7 | 1 | 1 | 5 | 5 |", b = "4 | 4 | 5 | 5 | 3m | 6m | 2m | 3 |";
  // Seven sections of three beats to the bar: 56 bars, 168 beats, 100.8 seconds at 100. The Taiko
  // plays from 16 to 24 and from 48 to 56 only, the two places of the summit. The Harp's
  // accompaniment stops at 24, where it has the tune, and starts again at 32. The Tambourine
  // leaves the first beat of each bar to the Bass.
  return Tune(kC, 100, 3,
              a + a + b + "4M7 | 3m | 2m | 1 | 4M7 | 3m | 2m | 3 |" + a + "6m | 5 | 4 | 1 | 6m | 5 | 4 | 3 |" + b)
      .Play({Celesta, 0.75f, 1, 0.2f}, 0, flakes)
      .Play({Flute, 0.7f, 0, -0.15f}, 8, flakes)
      .Follow({Celesta, 0.35f, 1, 0.35f}, 8, flakes)
      .Play({Horn, 0.7f, 0, -0.2f}, 16, summit)
      .Play({Strings, 0.55f, 0, 0.2f}, 16, summit)
      .Play({Harp, 0.75f, 0, 0.1f}, 24, still)
      .Play({Glass, 0.6f, 0, 0.1f}, 32, flakes)
      .Play({Glockenspiel, 0.25f, 1, 0.45f}, 32, flakes)
      .Play({Flute, 0.65f, 0, -0.15f}, 40, skates)
      .Play({Glockenspiel, 0.25f, 1, 0.4f}, 40, skates)
      .Play({Strings, 0.6f, 0, 0.2f}, 48, summit)
      .Follow({Horn, 0.45f, 0, -0.2f}, 48, summit)
      .Accompany({Harp, 0.43f, 0, -0.35f}, 0, 24, "15 89 85")
      .Accompany({Harp, 0.43f, 0, -0.35f}, 32, 56, "15 89 85")
      .Hold({Choir, 0.18f, 0, 0.3f}, 8, 56)
      .Accompany({Bass, 0.55f, -1}, 0, 56, "1 - -")
      .Beat({Tambourine, 0.14f, 0, 0.45f}, 8, 24, ". x x")
      .Beat({Tambourine, 0.14f, 0, 0.45f}, 40, 56, ". x x")
      .Beat({Taiko, 0.4f}, 16, 24, "x . . | x . xx")
      .Beat({Taiko, 0.4f}, 48, 56, "x . . | x . xx")
      .Finish(2.8f);
}

// What is left of a kingdom's march, and the drums below its stones.
std::vector<Sound> Ruins() {
  // The last two bars spell out their chords: b7, 4 and 2 for b7, then 3, #5 and 7 for 3.
  const char* lament = "6 - -7 1' | 7 - 5 3 | 4 - -5 6 | 5 - 3 - | 4 - 6 2' | 1' -7 6 3 | b7 - 4 2 | 3 - #5 7 |";
  const char* anthem = "1' - 4' - | 2' - -1' 7 | 3' - 7 5 | 6 - 1' 3' | 4' - -3' 2' | 3' - 1' 6 | 6 - 7 - | #5 - - - |";
  // Again b7 turns into 7 as the chord b7 gives way to 3, but here each chord lasts two bars, so
  // the change comes after the sixth.
  const char* crypt = "4 - - 6 | 2' - 1'6 4 | 3' - - 1' | 6 -5 3 - | 2' - - b7 | 4' -3' 2' b7 | 7 - - - | #5 - 7 - |";
  const std::string a = "6m | 3m | 4 | 1 | 2m | 6m | b7 | 3 |", b = "4 | 5 | 3m | 6m | 2m | 6m | 3sus | 3 |";
  // a, b, a, crypt, b: 40 bars, 104.3 seconds at 92. Harp and Bows take turns: the Harp has 0 to 8
  // and 24 to 32, the Bows the march between and after. The Snare joins only when a tune returns,
  // at 16 and at 32. The held Organ and the Taiko lie under everything, so no change of section
  // leaves a hole.
  return Tune(kC, 92, 4, a + b + a + "2m | 2m | 6m | 6m | b7 | b7 | 3 | 3 |" + b)
      .Play({Zither, 0.75f, 0, 0.2f}, 0, lament)
      .Play({Strings, 0.65f, 0, 0.15f}, 8, anthem)
      .Follow({Horn, 0.4f, 0, -0.25f}, 8, anthem)
      .Play({Choir, 0.6f, 0, -0.1f}, 16, lament)
      .Play({Flute, 0.45f, 1, 0.25f}, 16, lament)
      .Play({Clarinet, 0.65f, 0, -0.15f}, 24, crypt)
      .Play({Trumpet, 0.55f, 0, 0.15f}, 32, anthem)
      .Follow({Horn, 0.45f, 0, -0.25f}, 32, anthem)
      .Accompany({Harp, 0.43f, 0, -0.35f}, 0, 8, "15 85 95 85")
      .Accompany({Bows, 0.3f, -1, 0.3f}, 8, 24, "11 51 81 51")
      .Accompany({Harp, 0.43f, 0, -0.35f}, 24, 32, "1 58 9 5")
      .Accompany({Bows, 0.3f, -1, 0.3f}, 32, 40, "11 51 81 51")
      .Hold({Organ, 0.15f, 0, -0.3f}, 0, 40)
      .Accompany({Bass, 0.55f, -1}, 0, 40, "1 - - 5")
      .Beat({Taiko, 0.4f}, 0, 40, "x . . . | x . .x x")
      .Beat({Snare, 0.3f, 0, 0.2f}, 16, 24, ". xxx x .")
      .Beat({Snare, 0.3f, 0, 0.2f}, 32, 40, ". xxx x .")
      .Accompany({Chime, 0.36f, 0, 0.45f}, 0, 40, "1 - - - | . . . . | . . . . | . . . .")
      .Finish(2.6f);
}

}  // namespace

// Hands out the table of pieces without composing anything: an entry holds a function, and the
// work is done when the caller runs it. The functions above are hidden in the unnamed namespace,
// so a piece that is not listed here cannot be reached from outside.
std::span<const Piece> Music() {
  // Static, because the span returned below only points at the entries; an ordinary local array
  // would be gone by the time the caller reads it. The four battles and Trial set a third value of
  // 1, and the others leave it at its default.
  static constexpr Piece kPieces[] = {
      {"Title", Title},
      {"Town", Town},
      {"Shop", Shop},
      {"Warehouse", Warehouse},
      {"Library", Library},
      {"Bar", Bar},
      {"Arena", Arena},
      {"BattleArena", BattleArena, 1},
      {"BattleLevelBoss", BattleLevelBoss, 1},
      {"BattleRegionBoss", BattleRegionBoss, 1},
      {"BattlePrologueBoss", BattlePrologueBoss, 1},
      {"Mao", Mao},
      {"Church", Church},
      {"Lucky666", Lucky666},
      {"Blacksmith", Blacksmith},
      {"Temple", Temple},
      {"Altar", Altar},
      {"Rank", Rank},
      {"Trial", Trial, 1},
      {"GrassLand", GrassLand},
      {"Forest", Forest},
      {"Marsh", Marsh},
      {"Canyon", Canyon},
      {"Snowfield", Snowfield},
      {"Ruins", Ruins},
  };
  // The span takes its length from the array, so a new entry needs no count to be changed.
  return kPieces;
}

}  // namespace sixfold::sounds
