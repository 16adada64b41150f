/*
 * Makes and shapes sound as plain lists of samples, kRate to the second. Tone, Noise, Crackle,
 * Struck and Plucked each create a Sound, and the methods of Sound then change it in place, in the
 * order of the calls. Curves are read by position, 0 at the start and 1 at the end of the wave as
 * it is at that moment, so silence put in front by After counts for a Level that follows. Random
 * depends on its seed alone, which makes results repeatable. Reverb works sample by sample and
 * keeps its echoes between calls.
 */
#include "Synth.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>

namespace sixfold::sounds {
namespace {

constexpr float kTurn = 2 * std::numbers::pi_v<float>;

// Adds a sine that keeps its strength or loses a part of it with every sample.
void AddSine(std::vector<float>& wave, float cyclesPerSample, float level, float keep = 1) {
  // The point (x, y) turns by a fixed angle with each sample, and `keep` shrinks its distance from
  // the centre; so sine and cosine are worked out only once. It starts at x = 0, without a jump.
  const float cosine = std::cos(kTurn * cyclesPerSample) * keep, sine = std::sin(kTurn * cyclesPerSample) * keep;
  float x = 0, y = level;
  for (float& value : wave) {
    value += x;
    const float next = x * cosine + y * sine;
    y = y * cosine - x * sine;
    x = next;
  }
}

}  // namespace

// With three points, 0.75 becomes place 1.5: halfway between the second and the third. At 1 both
// neighbours are the last point. A curve needs at least one point.
Curve::Place Curve::Around(float at) const {
  const float place = std::clamp(at, 0.0f, 1.0f) * static_cast<float>(points_.size() - 1);
  const size_t index = static_cast<size_t>(place);
  return {points_[index], points_[std::min(index + 1, points_.size() - 1)], place - static_cast<float>(index)};
}

float Curve::Line(float at) const {
  const auto [a, b, part] = Around(at);
  return a + (b - a) * part;
}

// Halfway from 100 to 400 this gives 200, where Line gives 250. Equal neighbours skip the
// division, so a constant 0 works, too.
float Curve::Ratio(float at) const {
  const auto [a, b, part] = Around(at);
  return a == b ? a : a * std::pow(b / a, part);
}

float Curve::Highest() const { return *std::max_element(points_.begin(), points_.end()); }

float Random::Unit() {
  state_ ^= state_ << 13;
  state_ ^= state_ >> 17;
  state_ ^= state_ << 5;
  // The upper 24 bits fit a float exactly, and dividing by 2 to the 24th keeps the result below 1.
  return static_cast<float>(state_ >> 8) / 16777216.0f;
}

float Sound::Peak() const {
  float peak = 0;
  for (float x : wave) peak = std::max(peak, std::abs(x));
  return peak;
}

// Curves move slowly: they are asked once in `every` samples.
template <class Ask, class Apply>
Sound& Sound::Each(size_t every, Ask ask, Apply apply) {
  const float length = static_cast<float>(wave.size());
  float value = ask(0.0f);
  for (size_t start = 0; start < wave.size(); start += every) {
    // May ask for a place past 1, which Curve clamps. Between two answers the value moves in a
    // straight line, so that steps can't be heard.
    const float next = ask(static_cast<float>(start + every) / length);
    const float step = (next - value) / static_cast<float>(every);
    for (size_t i = start; i < std::min(start + every, wave.size()); ++i) {
      wave[i] = apply(value, wave[i]);
      value += step;
    }
    value = next;
  }
  return *this;
}

Sound& Sound::Level(const Curve& level) {
  return Each(64, [&](float at) { return level.Line(at); }, [](float gain, float x) { return gain * x; });
}

Sound& Sound::Decay(float half) {
  const float step = std::exp2(-1 / (half * kRate));
  float gain = 1;
  for (float& x : wave) {
    x *= gain;
    gain *= step;
  }
  return *this;
}

// Each edge follows half a cosine wave from 0 to 1. An edge longer than the sound is cut to its
// length, and one of 0 seconds changes nothing.
Sound& Sound::Fade(float in, float out) {
  const auto edge = [](size_t i, size_t n) {
    return 0.5f - 0.5f * std::cos(kTurn / 2 * static_cast<float>(i) / static_cast<float>(n));
  };
  const size_t head = std::min(Samples(in), wave.size()), tail = std::min(Samples(out), wave.size());
  for (size_t i = 0; i < head; ++i) wave[i] *= edge(i, head);
  for (size_t i = 0; i < tail; ++i) wave[wave.size() - 1 - i] *= edge(i, tail);
  return *this;
}

// A state-variable filter: it stays stable while its cut-off moves.
Sound& Sound::Filter(const Curve& hz, float resonance, float high, float band, float low) {
  const float damping = 1 / resonance;
  float s1 = 0, s2 = 0;
  // The cut-off is held to 0.45 of the rate, 14400 Hz, because the tangent runs off to infinity at
  // half the rate.
  const auto ask = [&](float at) { return std::tan(kTurn / 2 * std::min(hz.Ratio(at) / kRate, 0.45f)); };
  return Each(32, ask, [&](float g, float x) {
    const float h = (x - (damping + g) * s1 - s2) / (1 + g * (g + damping));
    const float b = g * h + s1;
    const float l = g * b + s2;
    s1 = g * h + b;
    s2 = g * b + l;
    // Times `damping`, the band has strength 1 at its centre, whatever the resonance.
    return high * h + band * damping * b + low * l;
  });
}

Sound& Sound::LowPass(const Curve& hz, float resonance) { return Filter(hz, resonance, 0, 0, 1); }
Sound& Sound::HighPass(const Curve& hz, float resonance) { return Filter(hz, resonance, 1, 0, 0); }
Sound& Sound::BandPass(const Curve& hz, float resonance) { return Filter(hz, resonance, 0, 1, 0); }

// The division keeps 1 at 1 while quieter samples grow: with an amount of 2, 0.5 becomes about
// 0.79. The amount must not be 0.
Sound& Sound::Drive(float amount) {
  for (float& x : wave) x = std::tanh(x * amount) / std::tanh(amount);
  return *this;
}

Sound& Sound::Tremble(float perSecond, float depth) {
  for (size_t i = 0; i < wave.size(); ++i) {
    wave[i] *= 1 - depth * (0.5f + 0.5f * std::sin(kTurn * perSecond * static_cast<float>(i) / kRate));
  }
  return *this;
}

Sound& Sound::Room(float seconds, float amount) {
  Reverb room(seconds, 0);
  // Lengthened first, so that the echo has room to ring on after the sound.
  wave.resize(wave.size() + Samples(seconds * 0.7f));
  for (float& x : wave) x += amount * room.Next(x);
  return *this;
}

Sound& Sound::After(float seconds) {
  wave.insert(wave.begin(), Samples(seconds), 0.0f);
  return *this;
}

Sound& Sound::operator+=(const Sound& other) {
  wave.resize(std::max(wave.size(), other.wave.size()));
  for (size_t i = 0; i < other.wave.size(); ++i) wave[i] += other.wave[i];
  return *this;
}

Sound& Sound::operator*=(float gain) {
  for (float& x : wave) x *= gain;
  return *this;
}

Sound Tone(Harmonics harmonics, const Curve& hz, float seconds, float vibrato, float start) {
  constexpr size_t kCycle = 2048;
  // One entry more than a cycle, so that the last place, too, has a right neighbour to blend with.
  std::vector<float> cycle(kCycle + 1);
  for (size_t i = 0; i < harmonics.size(); ++i) {
    const float times = static_cast<float>(i + 1);
    // Harmonics above 15040 Hz would come close to half the rate and fold back as false tones. A
    // tone that peaks at 880 Hz keeps 17 at most.
    if (times * hz.Highest() > 0.47f * kRate) break;
    AddSine(cycle, times / kCycle, harmonics[i]);
  }

  Sound out{std::vector<float>(Samples(seconds))};
  // `phase` is a part of a cycle and indexes the table, so `start` must be at least 0 and below 1.
  float phase = start, step = 0;
  for (size_t i = 0; i < out.wave.size(); ++i) {
    if (i % 32 == 0) {
      const float at = static_cast<float>(i) / static_cast<float>(out.wave.size());
      const float sway = std::min(1.0f, at * 3) * std::sin(kTurn * 5.3f * static_cast<float>(i) / kRate);
      step = hz.Ratio(at) * (1 + vibrato * sway) / kRate;
    }
    const float place = phase * kCycle;
    const size_t index = static_cast<size_t>(place);
    out.wave[i] = cycle[index] + (cycle[index + 1] - cycle[index]) * (place - static_cast<float>(index));
    phase += step;
    if (phase >= 1) phase -= 1;
  }
  return out;
}

Sound Noise(float seconds, uint32_t seed) {
  Random random(seed);
  Sound out{std::vector<float>(Samples(seconds))};
  for (float& x : out.wave) x = random.Unit() * 2 - 1;
  return out;
}

Sound Crackle(float seconds, const Curve& perSecond, uint32_t seed) {
  Random random(seed);
  Sound out{std::vector<float>(Samples(seconds))};
  for (size_t i = 0; i < out.wave.size(); ++i) {
    const float at = static_cast<float>(i) / static_cast<float>(out.wave.size());
    // A chance per sample: at 32 grains a second it is 0.001.
    if (random.Unit() < perSecond.Line(at) / kRate) out.wave[i] = random.Unit() * 8 - 4;
  }
  return out;
}

Sound Struck(float hz, Body body, float seconds) {
  Sound out{std::vector<float>(Samples(seconds))};
  for (const Mode& mode : body) {
    // Partials too high for the rate are left out: at 2000 Hz the bell loses its fourth, at 17860
    // Hz.
    if (hz * mode.ratio < 0.47f * kRate) {
      AddSine(out.wave, hz * mode.ratio / kRate, mode.level, std::exp2(-1 / (mode.half * kRate)));
    }
  }
  return out.Fade(0.0008f, seconds * 0.3f);
}

// A burst of noise runs round a loop as long as the string, and loses its treble on the way.
Sound Plucked(float hz, float seconds, float bright, float ring) {
  // `keep` is the loss of one round: after `ring` seconds, hz * ring rounds, a thousandth is left.
  const float loss = 0.5f - 0.35f * bright, keep = std::pow(0.001f, 1 / (hz * ring));
  const float period = kRate / hz - loss;  // the loss delays, too
  // The loop holds whole samples and the allpass delays by the rest, or high notes would be out of
  // tune. At 440 Hz and `bright` 0.5 the period is 72.4: 72 samples and a rest of 0.4.
  const size_t length = static_cast<size_t>(period - 0.1f);
  const float rest = period - static_cast<float>(length), allpass = (1 - rest) / (1 + rest);

  // One sample to spare, since Samples rounds down and the loop below reads `length` of them.
  Sound burst = Noise(static_cast<float>(length + 1) / kRate, static_cast<uint32_t>(hz * 10));
  burst.LowPass(std::min(12000.0f, hz * (3 + 14 * bright)));
  const size_t nail = std::max<size_t>(1, length / 5);
  std::vector<float> string(length);
  // Taking away a copy a fifth of the string later weakens every fifth harmonic, as plucking at
  // that point does.
  for (size_t i = 0; i < length; ++i) string[i] = burst.wave[i] - 0.8f * burst.wave[(i + length - nail) % length];
  const float mean = std::accumulate(string.begin(), string.end(), 0.0f) / static_cast<float>(length);
  float power = 1e-9f;
  for (float& x : string) {
    x -= mean;
    power += x * x / static_cast<float>(length);
  }

  Sound out{std::vector<float>(Samples(seconds))};
  float last = 0, in = 0, shifted = 0;
  size_t at = 0;
  for (float& x : out.wave) {
    x = string[at] * 0.35f / std::sqrt(power);
    // Mixing in the sample before dulls the treble a little more with each round.
    const float damped = keep * ((1 - loss) * string[at] + loss * last);
    last = string[at];
    shifted = allpass * (damped - shifted) + in;
    in = damped;
    string[at] = shifted;
    if (++at == length) at = 0;
  }
  return out.Fade(0.0015f, 0.03f);
}

// Eight echoes that feed back, then four that blur.
Reverb::Reverb(float seconds, int ear) {
  for (int length : {809, 863, 927, 985, 1033, 1085, 1131, 1175}) {
    const int samples = length + ear * 17;
    // A longer line goes round less often and so loses more each time; all of them fall to a
    // thousandth after `seconds`.
    const float feedback = std::pow(0.001f, static_cast<float>(samples) / (seconds * kRate));
    echoes_.push_back({std::vector<float>(static_cast<size_t>(samples)), feedback});
  }
  for (int length : {403, 320, 247, 163}) {
    blurs_.push_back({std::vector<float>(static_cast<size_t>(length + ear * 17)), 0.5f});
  }
}

// Overwrites the oldest sample, the one Now returns, so Now has to be read first.
void Reverb::Line::Put(float x) {
  past[at] = x;
  if (++at == past.size()) at = 0;
}

float Reverb::Next(float in) {
  float out = 0;
  for (Line& echo : echoes_) {
    const float now = echo.Now();
    // Smooths what is fed back, so the treble dies away sooner than the bass. The result holds the
    // echo alone; callers add the dry sound.
    echo.dull = now + 0.25f * (echo.dull - now);
    echo.Put(in + echo.dull * echo.feedback);
    out += now;
  }
  for (Line& blur : blurs_) {
    const float now = blur.Now(), put = out + now * blur.feedback;
    blur.Put(put);
    out = now - put * blur.feedback;
  }
  return out / 8;
}

float Loudness(std::span<const Sound> channels, float seconds, float bass) {
  std::vector<float> power;
  for (const Sound& channel : channels) {
    Sound heard = channel, treble = channel;
    heard += treble.HighPass(1500) *= 0.6f;
    heard.HighPass(bass);
    power.resize(heard.wave.size());
    for (size_t i = 0; i < power.size(); ++i) power[i] += heard.wave[i] * heard.wave[i];
  }
  const size_t window = Samples(seconds);
  double sum = 0, loudest = 0;
  for (size_t i = 0; i < power.size(); ++i) {
    // A running sum: the new sample comes in and the one that leaves the window goes out.
    sum += power[i] - (i >= window ? power[i - window] : 0);
    loudest = std::max(loudest, sum);
  }
  // Divides by the whole window even if the sound is shorter: a steady sound that fills a quarter
  // of it counts half as loud.
  return static_cast<float>(std::sqrt(loudest / static_cast<double>(window)));
}

}  // namespace sixfold::sounds
