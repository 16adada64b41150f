// Written music, in numbered notation. 1 to 7 are the steps of the major scale, 1' is an octave up, 1, an octave down,
// #4 and b7 are raised and lowered. A space ends a beat, and notes written together share one. - holds the note, a dot
// is a rest, and | stands where a bar ends:  "1 35 1' - | 6 54 3-21 1"
#pragma once
#include <map>
#include <string_view>
#include <tuple>

#include "Instruments.h"

namespace sixfold::sounds {

// A short phrase for an effect; `key` is the piano key of step 1, 60 being middle C.
Sound Phrase(Instrument instrument, float key, float secondsPerBeat, std::string_view notes);

// All of them contain the notes C, D, E, G and A, to which the jingles keep.
enum Key { kG = 55, kC = 60, kF = 65 };

// Who plays, how loud, in which octave, how far right (-1 to 1), and how much of it the hall echoes.
struct Player {
  Instrument instrument;
  float level;
  int octave = 0;
  float right = 0;
  float echo = 0.3f;
};

// A piece of music that begins again where it ends: what still rings then sounds into its start.
class Tune {
 public:
  // Chords are steps of the scale with their kind: 1 6m 57 4M7 5sus 65. Those of one bar share it evenly.
  Tune(Key key, float beatsPerMinute, int beatsPerBar, std::string_view chords);

  // A written melody, from a bar on.
  Tune& Play(const Player& player, int bar, std::string_view notes);
  // A second voice below a melody: for each note the next chord tone, at least a third away.
  Tune& Follow(const Player& player, int bar, std::string_view notes);

  // Every chord for as long as it lasts.
  Tune& Hold(const Player& player, int from, int to);
  // A figure, repeated up to a bar: 1 3 5 7 8 9 are root, third, fifth, seventh, octave and tenth of the chord of the
  // moment, x is all of it.
  Tune& Accompany(const Player& player, int from, int to, std::string_view figure);
  // The same for drums.
  Tune& Beat(const Player& player, int from, int to, std::string_view figure);

  // For both ears, in a hall that echoes for that many seconds.
  std::vector<Sound> Finish(float hall);

 private:
  struct Chord {
    std::vector<int> tones;  // root, third, fifth, seventh, in half tones above step 1
    float beat = 0;
  };
  static Chord ReadChord(std::string_view name);
  const Chord& ChordAt(float beat) const;

  template <class Each>
  Tune& Repeat(int from, int to, std::string_view figure, Each each);
  void Add(const Player& player, int pitch, float beat, float beats);

  int key_;
  int beatsPerBar_;
  float secondsPerBeat_;
  float beats_ = 0;
  std::vector<Chord> chords_;
  Sound left_, right_, leftEcho_, rightEcho_;
  std::map<std::tuple<Instrument, int, int>, Sound> notes_;
  Random touch_{1};
};

}  // namespace sixfold::sounds
