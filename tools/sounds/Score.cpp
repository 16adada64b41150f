/*
 * Turns numbered notation and chord names into sound. Read cuts a text into beats and ReadBeat
 * cuts each beat into notes, which Phrase lays on one growing sound and a Tune mixes into a loop.
 * The chords given to the constructor fix the length of a Tune's buffers, and whatever is added
 * later wraps round within it. Play, Follow, Hold, Accompany and Beat work out pitches and times,
 * and Add does the mixing. Finish moves the buffers out, so it has to be the last call.
 */
#include "Score.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <string>
#include <utility>

namespace sixfold::sounds {
namespace {

struct Note {
  float beat, beats;
  char sign;      // '1' to '9', or 'x'
  int halfTones;  // from the octave marks and accidentals

  // Half tones above step 1; the table runs on past the octave, so b7 gives 11 - 1 = 10 and 9
  // gives 14.
  int Pitch() const {
    static constexpr int kSteps[] = {0, 2, 4, 5, 7, 9, 11, 12, 14};
    return sign == 'x' ? halfTones : kSteps[sign - '1'] + halfTones;
  }
};

struct Line {
  std::vector<Note> notes;
  float beats = 0;
};

[[noreturn]] void Refuse(const char* why, std::string_view where) {
  throw std::runtime_error(why + (" in \"" + std::string(where) + "\""));
}

bool IsSlot(char c) { return (c >= '1' && c <= '9') || c == 'x' || c == '-' || c == '.'; }

// The signs of a beat share it evenly: in 3-21 each gets a quarter, so 3 lasts half a beat. `held`
// outlives the call, so that a - in the next beat can still lengthen the last note of this one.
void ReadBeat(std::string_view beat, Line& line, bool& held) {
  const float slot = 1 / static_cast<float>(std::count_if(beat.begin(), beat.end(), IsSlot));
  float start = line.beats;
  int shift = 0;
  for (char c : beat) {
    // Accidentals come before their note and wait in `shift` until one takes them; octave marks
    // come after it and change the note already stored.
    if (c == '#' || c == 'b') {
      shift += c == '#' ? 1 : -1;
    } else if ((c == '\'' || c == ',') && !line.notes.empty()) {
      line.notes.back().halfTones += c == '\'' ? 12 : -12;
    } else if (IsSlot(c)) {
      if (c == '-') {
        if (held) line.notes.back().beats += slot;
      } else {
        held = c != '.';
        if (held) line.notes.push_back({start, slot, c, std::exchange(shift, 0)});
      }
      start += slot;
    } else {
      Refuse("unknown sign", beat);
    }
  }
  // Counted in whole beats, not taken from `start`, so that the rounding of thirds can't build up
  // and upset the bar check.
  line.beats += 1;
}

// With 4 beats to a bar, "1 2 3 |" is refused. The default of 1 lets a | stand after any beat, as
// Phrase and ReadChord have it.
Line Read(std::string_view text, int beatsPerBar = 1) {
  Line line;
  bool held = false;
  for (size_t at = 0; at < text.size();) {
    if (text[at] == '|' && std::fmod(line.beats, static_cast<float>(beatsPerBar)) != 0) {
      Refuse("bar not full", text.substr(0, at + 1));
    }
    if (text[at] == ' ' || text[at] == '|') {
      ++at;
      continue;
    }
    const std::string_view beat = text.substr(at, text.find_first_of(" |", at) - at);
    ReadBeat(beat, line, held);
    at += beat.size();
  }
  return line;
}

// As loud to the ear as a note of any other instrument, so that levels compare.
Sound PlayNote(Instrument instrument, float key, float seconds) {
  Sound note = instrument(440 * std::exp2((key - 69) / 12), seconds);
  // Only the first second is measured; its loudest 0.2 seconds are then brought to 0.2, so a note
  // measured at 0.1 is doubled.
  const Sound start{{note.wave.begin(), note.wave.begin() + static_cast<long>(std::min(note.wave.size(), Samples(1)))}};
  return note *= 0.2f / Loudness({&start, 1}, 0.2f);
}

// A tone brought into the octave that begins at `lowest`.
int Within(int tone, int lowest) { return ((tone - lowest) % 12 + 12) % 12 + lowest; }

}  // namespace

Sound Phrase(Instrument instrument, float key, float secondsPerBeat, std::string_view notes) {
  Sound out;
  for (const Note& note : Read(notes).notes) {
    const float pitch = key + static_cast<float>(note.Pitch());
    out += PlayNote(instrument, pitch, note.beats * secondsPerBeat).After(note.beat * secondsPerBeat);
  }
  return out;
}

Tune::Tune(Key key, float beatsPerMinute, int beatsPerBar, std::string_view chords)
    : key_(key), beatsPerBar_(beatsPerBar), secondsPerBeat_(60 / beatsPerMinute) {
  std::vector<Chord> bar;
  for (size_t at = 0; at < chords.size();) {
    if (chords[at] == '|') {
      // Only at the | is it known how many chords share the bar: two in 4 beats start 2 beats
      // apart.
      for (Chord& chord : bar) {
        chord.beat = beats_;
        beats_ += static_cast<float>(beatsPerBar) / static_cast<float>(bar.size());
        chords_.push_back(std::move(chord));
      }
      bar.clear();
      ++at;
    } else if (chords[at] == ' ') {
      ++at;
    } else {
      const std::string_view name = chords.substr(at, chords.find_first_of(" |", at) - at);
      bar.push_back(ReadChord(name));
      at += name.size();
    }
  }
  if (chords_.empty() || !bar.empty()) Refuse("bar without end", chords);
  for (Sound* sound : {&left_, &right_, &leftEcho_, &rightEcho_}) sound->wave.resize(Samples(beats_ * secondsPerBeat_));
}

Tune::Chord Tune::ReadChord(std::string_view name) {
  static const std::map<std::string_view, std::vector<int>> kKinds{
      {"", {0, 4, 7}},  {"m", {0, 3, 7}},     {"dim", {0, 3, 6}},    {"sus", {0, 5, 7}},
      {"5", {0, 7, 7}}, {"7", {0, 4, 7, 10}}, {"m7", {0, 3, 7, 10}}, {"M7", {0, 4, 7, 11}},
  };
  // The first digit ends the root and the rest is the kind: 57 is step 5 with a seventh, 65 is
  // step 6 with the kind 5.
  const size_t step = std::min(name.find_first_of("1234567"), name.size() - 1);
  const auto kind = kKinds.find(name.substr(step + 1));
  const Line root = Read(name.substr(0, step + 1));
  if (kind == kKinds.end() || root.notes.empty()) Refuse("unknown chord", name);
  Chord chord{kind->second};
  for (int& tone : chord.tones) tone += root.notes[0].Pitch();
  return chord;
}

// Finds the last chord that has started by this beat. The 0.001 still gives the new chord to a
// beat that rounding left just short of it. The first chord starts at 0, so beats must not be
// negative.
const Tune::Chord& Tune::ChordAt(float beat) const {
  const auto later = [](float at, const Chord& chord) { return at < chord.beat; };
  return *std::prev(std::upper_bound(chords_.begin(), chords_.end(), beat + 0.001f, later));
}

Tune& Tune::Play(const Player& player, int bar, std::string_view notes) {
  const float start = static_cast<float>(bar * beatsPerBar_);
  for (const Note& note : Read(notes, beatsPerBar_).notes) Add(player, note.Pitch(), start + note.beat, note.beats);
  return *this;
}

// Begins 3 half tones below the melody and goes down to the nearest chord tone of any octave: step
// 1 over the chord 1 tries -3 and -4 and ends at -5, the fifth below.
Tune& Tune::Follow(const Player& player, int bar, std::string_view notes) {
  const float start = static_cast<float>(bar * beatsPerBar_);
  for (const Note& note : Read(notes, beatsPerBar_).notes) {
    const std::vector<int>& tones = ChordAt(start + note.beat).tones;
    int pitch = note.Pitch() - 3;
    while (std::none_of(tones.begin(), tones.end(), [&](int tone) { return (pitch - tone) % 12 == 0; })) --pitch;
    Add(player, pitch, start + note.beat, note.beats);
  }
  return *this;
}

// Bar `to` itself is left out. Tones are folded into the octave above step 1: 57, which is 7, 11,
// 14, 17, sounds as 7, 11, 2, 5.
Tune& Tune::Hold(const Player& player, int from, int to) {
  for (size_t i = 0; i < chords_.size(); ++i) {
    const float start = chords_[i].beat, end = i + 1 < chords_.size() ? chords_[i + 1].beat : beats_;
    if (start < static_cast<float>(from * beatsPerBar_) || start >= static_cast<float>(to * beatsPerBar_)) continue;
    for (int tone : chords_[i].tones) Add(player, Within(tone, 0), start, end - start);
  }
  return *this;
}

// Lays copies of the figure end to end and drops notes that would start at bar `to` or later. The
// figure needs at least one beat, since its length is what moves the loop on.
template <class Each>
Tune& Tune::Repeat(int from, int to, std::string_view figure, Each each) {
  const Line line = Read(figure, beatsPerBar_);
  const float end = static_cast<float>(to * beatsPerBar_);
  for (float start = static_cast<float>(from * beatsPerBar_); start < end; start += line.beats) {
    for (const Note& note : line.notes) {
      if (start + note.beat < end) each(note, start + note.beat);
    }
  }
  return *this;
}

Tune& Tune::Accompany(const Player& player, int from, int to, std::string_view figure) {
  return Repeat(from, to, figure, [&](const Note& note, float beat) {
    const std::vector<int>& tones = ChordAt(beat).tones;
    if (note.sign == 'x') {
      for (int tone : tones) Add(player, Within(tone, 0) + note.halfTones, beat, note.beats);
      return;
    }
    // The signs 1, 3, 5, 7 pick tones 0 to 3, measured up from the root. Where a chord has no
    // seventh, 7 gives the octave; over a minor chord 9 gives 12 + 3 = 15.
    const auto above = [&](size_t index) { return index < tones.size() ? Within(tones[index] - tones[0], 0) : 12; };
    const int step = note.sign - '1';
    const int interval = step < 7 ? above(static_cast<size_t>(step / 2)) : 12 + (step == 8 ? above(1) : 0);
    Add(player, Within(tones[0], -5) + interval + note.halfTones, beat, note.beats);
  });
}

Tune& Tune::Beat(const Player& player, int from, int to, std::string_view figure) {
  return Repeat(from, to, figure, [&](const Note& note, float beat) { Add(player, 0, beat, note.beats); });
}

// A note as people play it: the first of a bar is firmer, and none is quite like the other.
void Tune::Add(const Player& player, int pitch, float beat, float beats) {
  const int key = key_ + 12 * player.octave + pitch;
  // Notes alike in instrument, key and length are made once and reused; an empty wave marks a new
  // entry.
  Sound& note = notes_[{player.instrument, key, static_cast<int>(beats * 96)}];
  if (note.wave.empty()) note = PlayNote(player.instrument, static_cast<float>(key), beats * secondsPerBeat_);

  const bool onBeat = std::abs(beat - std::round(beat)) < 0.01f;
  // The offset lets a beat just short of a bar line count as the first, too.
  const bool first = std::fmod(beat + 0.005f, static_cast<float>(beatsPerBar_)) < 0.01f;
  const float level = player.level * (first ? 1.08f : onBeat ? 0.96f : 0.82f) * (0.94f + 0.12f * touch_.Unit());
  // The squares of left and right add up to the square of `level`, so moving a player sideways
  // keeps the strength.
  const float left = level * std::sqrt(0.5f - 0.5f * player.right);
  const float right = level * std::sqrt(0.5f + 0.5f * player.right);
  size_t at = Samples(beat * secondsPerBeat_ + 0.006f * touch_.Unit()) % left_.wave.size();
  for (float x : note.wave) {
    left_.wave[at] += left * x;
    right_.wave[at] += right * x;
    leftEcho_.wave[at] += player.echo * left * x;
    rightEcho_.wave[at] += player.echo * right * x;
    if (++at == left_.wave.size()) at = 0;
  }
}

std::vector<Sound> Tune::Finish(float hall) {
  const auto ring = [hall](Sound& dry, const Sound& sent, int ear) {
    Reverb reverb(hall, ear);
    // The end of the piece goes through the hall first, as it does when the piece begins again.
    const size_t length = sent.wave.size(), before = std::min(length, Samples(hall * 1.5f));
    // The output is dropped here: this pass only fills the echo's memory.
    for (size_t i = length - before; i < length; ++i) reverb.Next(sent.wave[i]);
    for (size_t i = 0; i < length; ++i) dry.wave[i] += reverb.Next(sent.wave[i]);
  };
  ring(left_, leftEcho_, 0);
  ring(right_, rightEcho_, 1);
  return {std::move(left_), std::move(right_)};
}

}  // namespace sixfold::sounds
