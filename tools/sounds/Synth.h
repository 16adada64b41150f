// A small synthesiser: tones, noise and struck or plucked bodies, shaped by chained calls.
//   Noise(0.3f).BandPass({800, 4000}).Decay(0.05f) + Struck(880, kBell, 1)
#pragma once
#include <array>
#include <cstdint>
#include <initializer_list>
#include <span>
#include <vector>

namespace sixfold::sounds {

constexpr int kRate = 32000;

inline size_t Samples(float seconds) { return seconds > 0 ? static_cast<size_t>(seconds * kRate) : 0; }

// Values spread evenly over a sound's length; between them pitches and cut-offs glide by ratio, levels in a line.
class Curve {
 public:
  Curve(float value) : points_{value} {}
  Curve(std::initializer_list<float> points) : points_(points) {}

  float Line(float at) const;
  float Ratio(float at) const;
  float Highest() const;

 private:
  struct Place {
    float a, b, part;
  };
  Place Around(float at) const;

  std::vector<float> points_;
};

// The same numbers on every run.
class Random {
 public:
  explicit Random(uint32_t seed) : state_(seed * 2654435761u + 12345u) {}
  float Unit();  // 0 to 1

 private:
  uint32_t state_;
};

// One channel of sound. Every shaping call changes it and returns it, so that calls chain.
struct Sound {
  std::vector<float> wave;

  float Seconds() const { return static_cast<float>(wave.size()) / kRate; }
  float Peak() const;

  Sound& Level(const Curve& level);
  Sound& Decay(float half);          // halves every `half` seconds
  Sound& Fade(float in, float out);  // soft edges, so that nothing begins or ends with a click
  Sound& LowPass(const Curve& hz, float resonance = 0.7f);
  Sound& HighPass(const Curve& hz, float resonance = 0.7f);
  Sound& BandPass(const Curve& hz, float resonance = 1);
  Sound& Drive(float amount);  // rounds off loud peaks, which makes it rougher
  Sound& Tremble(float perSecond, float depth);
  Sound& Room(float seconds, float amount);
  Sound& After(float seconds);

  Sound& operator+=(const Sound& other);  // both at once
  Sound& operator*=(float gain);
  friend Sound operator+(Sound a, const Sound& b) { return a += b; }
  friend Sound operator*(Sound a, float gain) { return a *= gain; }

 private:
  template <class Ask, class Apply>
  Sound& Each(size_t every, Ask ask, Apply apply);
  Sound& Filter(const Curve& hz, float resonance, float high, float band, float low);
};

// Strengths of the first, second, third … harmonic of a tone.
using Harmonics = std::span<const float>;
inline constexpr float kSine[] = {1};
inline constexpr float kSoft[] = {1, 0.3f, 0.12f, 0.05f};
inline constexpr float kReed[] = {1, 0.05f, 0.55f, 0.06f, 0.3f, 0.05f, 0.14f, 0.03f, 0.06f};
inline constexpr auto kSaw = [] {
  std::array<float, 40> all{};
  for (size_t i = 0; i < all.size(); ++i) all[i] = 1 / static_cast<float>(i + 1);
  return all;
}();

// `vibrato` is a part of the pitch, reached after the first third; `start` tells apart voices that sound together.
Sound Tone(Harmonics harmonics, const Curve& hz, float seconds, float vibrato = 0, float start = 0);
Sound Noise(float seconds, uint32_t seed = 1);
Sound Crackle(float seconds, const Curve& perSecond, uint32_t seed = 1);  // single grains: embers, splinters, gravel

// One way in which a struck body rings: pitch as a ratio, strength, seconds until it is half as loud.
struct Mode {
  float ratio, level, half;
};
using Body = std::span<const Mode>;
inline constexpr Mode kWood[] = {{1, 1, 0.045f}, {3.93f, 0.35f, 0.014f}, {9.2f, 0.12f, 0.006f}};
inline constexpr Mode kMarimba[] = {{1, 1, 0.13f}, {3.93f, 0.22f, 0.04f}, {9.2f, 0.06f, 0.012f}};
inline constexpr Mode kMusicBox[] = {{1, 1, 0.28f}, {2, 0.12f, 0.2f}, {5.4f, 0.14f, 0.05f}, {9.1f, 0.05f, 0.02f}};
inline constexpr Mode kCelesta[] = {{1, 1, 0.24f}, {3, 0.1f, 0.1f}, {4, 0.22f, 0.08f}, {8.1f, 0.05f, 0.02f}};
inline constexpr Mode kBell[] = {{1, 1, 0.3f}, {2.76f, 0.4f, 0.14f}, {5.4f, 0.2f, 0.06f}, {8.93f, 0.08f, 0.03f}};
// A real tower's bell rings a minor third, too, which spoils major chords.
inline constexpr Mode kTower[] = {{0.5f, 0.5f, 0.9f},  {1, 1, 0.6f},          {1.5f, 0.35f, 0.4f}, {2, 0.6f, 0.35f},
                                  {3.01f, 0.3f, 0.2f}, {4.17f, 0.15f, 0.09f}, {5.43f, 0.1f, 0.05f}};
inline constexpr Mode kGong[] = {{1, 1, 1.1f},         {1.34f, 0.6f, 0.9f},  {1.83f, 0.7f, 0.7f}, {2.37f, 0.5f, 0.5f},
                                 {3.11f, 0.4f, 0.35f}, {4.05f, 0.3f, 0.25f}, {5.6f, 0.2f, 0.12f}};
inline constexpr Mode kGlass[] = {{1, 1, 0.16f}, {1.58f, 0.5f, 0.12f}, {2.44f, 0.5f, 0.08f}, {3.7f, 0.35f, 0.05f}};
inline constexpr Mode kIron[] = {{1, 0.7f, 0.13f},     {1.52f, 0.6f, 0.1f},  {2.41f, 1, 0.12f},
                                 {3.87f, 0.6f, 0.08f}, {5.13f, 0.4f, 0.05f}, {7.3f, 0.25f, 0.03f}};
Sound Struck(float hz, Body body, float seconds);

// `bright` from 0 to 1 is how near the nail plucks, `ring` how many seconds the string sounds.
Sound Plucked(float hz, float seconds, float bright = 0.5f, float ring = 2.5f);

// The echo of a room, for one ear.
class Reverb {
 public:
  Reverb(float seconds, int ear);
  float Next(float in);

 private:
  struct Line {
    std::vector<float> past;
    float feedback;
    float dull = 0;
    size_t at = 0;

    float Now() const { return past[at]; }
    void Put(float x);
  };
  std::vector<Line> echoes_, blurs_;
};

// How loud the loudest stretch of that many seconds is to the ear, which hears less of the bass and more of the treble.
// Nothing below `bass` Hz counts.
float Loudness(std::span<const Sound> channels, float seconds, float bass = 70);

}  // namespace sixfold::sounds
