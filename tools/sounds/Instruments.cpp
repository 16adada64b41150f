/*
 * Builds single notes by stacking tones, plucked strings, struck shapes and noise, then shaping
 * the sum with filters, levels and fades. The players share the signature of Instrument, so a
 * score can swap one for another; where an argument has no name, that player ignores it. Blown,
 * bowed and sung notes add a tail to the time asked for, so that the closing fade falls mostly
 * after the note, while struck ones keep a length of their own. Nothing is remembered between
 * notes.
 */
#include "Instruments.h"

#include <algorithm>

namespace sixfold::sounds {
namespace {

// A blown or bowed note reaches its pitch from just below.
Curve From(float below, float hz) { return {hz * below, hz, hz, hz, hz, hz, hz, hz}; }

// The cast drops the fraction, so 440.9 hands Noise the number 440, and a given pitch hands over
// the same number on each call. A negative hz would make the cast undefined.
Sound Breath(float hz, float seconds, float narrow) {
  return Noise(seconds, static_cast<uint32_t>(hz)).BandPass(hz, narrow) * 0.05f;
}

}  // namespace

Sound Harp(float hz, float seconds) { return Plucked(hz, seconds + 1.2f, 0.35f, 3.2f); }

Sound Guitar(float hz, float seconds) {
  // The second string is tuned a little high: at 440 Hz it sounds at 441.32, so the two drift
  // against each other about 1.3 times a second.
  return Plucked(hz, seconds + 0.5f, 0.6f, 2.2f) + Plucked(hz * 1.003f, seconds + 0.5f, 0.3f, 1.8f) * 0.5f;
}

Sound Zither(float hz, float seconds) {
  // Given 1.03, From starts above the note instead of below it: at 440 Hz the curve begins at
  // 453.2 and falls to 440.
  const Sound bent = Tone(kSine, From(1.03f, hz), 0.5f, 0.004f).Decay(0.1f);
  return Plucked(hz, seconds + 1.5f, 0.9f, 3.5f) + bent * 0.2f;
}

// A long note in a score gets the same 0.55 second pluck as a short one.
Sound Pizzicato(float hz, float) { return Plucked(hz, 0.55f, 0.2f, 0.7f).Decay(0.16f); }

Sound Bass(float hz, float seconds) {
  // Both layers take this length, so that neither outlasts the other.
  const float length = seconds + 0.15f;
  return Plucked(hz, length, 0.12f, 1.8f) + Tone(kSoft, hz, length).Decay(0.35f).Fade(0.006f, 0.08f) * 0.6f;
}

// This player and the seven below it ring for a fixed time, from 0.25 seconds for Woodblock to 6
// for Gong, whatever the score asks.
Sound Marimba(float hz, float) { return Struck(hz, kMarimba, 0.9f); }
Sound MusicBox(float hz, float) { return Struck(hz, kMusicBox, 1.8f); }
Sound Celesta(float hz, float) { return Struck(hz, kCelesta, 1.6f); }
Sound Glockenspiel(float hz, float) { return Struck(hz, kBell, 1.8f); }
Sound Chime(float hz, float) { return Struck(hz, kTower, 4); }
Sound Gong(float hz, float) { return Struck(hz, kGong, 6).Fade(0.03f, 0); }
Sound Anvil(float hz, float) { return Struck(hz, kIron, 1.1f); }
Sound Woodblock(float hz, float) { return Struck(hz, kWood, 0.25f); }

Sound Flute(float hz, float seconds) {
  static constexpr float kPipe[] = {1, 0.32f, 0.14f, 0.04f, 0.02f};
  const float length = seconds + 0.08f;
  return (Tone(kPipe, From(0.99f, hz), length, 0.005f) + Breath(hz * 2, length, 3))
      .Level({0.75f, 1, 0.9f, 0.8f})
      .Fade(0.045f, 0.1f);
}

Sound Ocarina(float hz, float seconds) {
  static constexpr float kClay[] = {1, 0.06f, 0.05f};
  const float length = seconds + 0.06f;
  return (Tone(kClay, From(0.98f, hz), length, 0.004f) + Breath(hz, length, 4)).Fade(0.03f, 0.08f);
}

Sound Clarinet(float hz, float seconds) {
  return Tone(kReed, hz, seconds + 0.06f, 0.003f).LowPass({hz * 3, hz * 6, hz * 4}).Fade(0.04f, 0.08f);
}

Sound Horn(float hz, float seconds) {
  const float length = seconds + 0.12f;
  // The filter follows the pitch, so low and high notes are equally bright: at 220 Hz it opens
  // from 330 to 990, then closes through 770 to 550.
  return (Tone(kSaw, From(0.985f, hz), length, 0.003f) + Tone(kSaw, hz * 1.004f, length) * 0.4f)
      .LowPass({hz * 1.5f, hz * 4.5f, hz * 3.5f, hz * 2.5f})
      .Fade(0.06f, 0.14f);
}

Sound Trumpet(float hz, float seconds) {
  return Tone(kSaw, From(0.98f, hz), seconds + 0.06f, 0.005f)
      .LowPass({hz * 2, hz * 8, hz * 6, hz * 4})
      .Fade(0.03f, 0.08f);
}

Sound Accordion(float hz, float seconds) {
  static constexpr float kReeds[] = {1, 0.6f, 0.7f, 0.4f, 0.35f, 0.2f, 0.18f, 0.1f, 0.06f};
  const float length = seconds + 0.04f;
  // The two reeds lie 0.007 of the pitch apart, which at 440 Hz beats about three times a second.
  return (Tone(kReeds, hz * 0.997f, length) + Tone(kReeds, hz * 1.004f, length) * 0.6f)
      .LowPass(3200)
      .Fade(0.03f, 0.06f);
}

Sound Organ(float hz, float seconds) {
  static constexpr float kPrincipal[] = {1, 0.7f, 0.25f, 0.4f, 0, 0.12f, 0, 0.16f}, kOctave[] = {0, 0.3f, 0, 0.2f};
  const float length = seconds + 0.1f;
  return (Tone(kPrincipal, hz, length) + Tone(kOctave, hz * 1.002f, length)).Fade(0.06f, 0.14f);
}

Sound Fiddle(float hz, float seconds) {
  const Sound bowed = Tone(kSaw, From(0.985f, hz), seconds + 0.05f, 0.006f);
  // Two copies, so that the filters work side by side on the same bowed tone and not one after the
  // other.
  Sound string = bowed, box = bowed;
  return (string.LowPass(hz * 3 + 800) * 0.5f + box.BandPass(1100, 1.5f)).Level({1, 0.85f, 0.75f}).Fade(0.025f, 0.07f);
}

// Strings that start half a cycle apart would cancel the note and sound its octave.
Sound Strings(float hz, float seconds) {
  const float length = seconds + 0.45f;
  // Starting points of 0.1 and 0.9 lie a tenth of a cycle to either side of the first string, far
  // from the half that cancels.
  return (Tone(kSaw, hz, length, 0.004f) + Tone(kSaw, hz * 0.9965f, length, 0.003f, 0.1f) * 0.6f +
          Tone(kSaw, hz * 1.0022f, length, 0.0025f, 0.9f) * 0.6f)
      .LowPass({hz + 700, hz * 2 + 1300, hz + 900})
      .Fade(std::min(0.22f, length / 3), 0.45f);
}

Sound Bows(float hz, float seconds) {
  // However long the note, a stroke stops at 0.36 seconds: 2 seconds asked give 0.36, and 0.2 give
  // 0.26.
  const float length = std::min(seconds, 0.3f) + 0.06f;
  return (Tone(kSaw, hz * 0.9985f, length) + Tone(kSaw, hz * 1.0015f, length, 0, 0.85f) * 0.8f)
      .LowPass({hz * 6 + 900, hz * 3 + 500})
      .Level({1, 0.6f, 0.4f})
      .Fade(0.012f, 0.06f);
}

Sound Choir(float hz, float seconds) {
  const float length = seconds + 0.5f;
  const Sound throat = Tone(kSaw, hz, length, 0.005f) + Tone(kSaw, hz * 1.005f, length, 0.004f, 0.1f) * 0.5f +
                       Noise(length, static_cast<uint32_t>(hz)) * 0.04f;
  // One copy for each band. The bands stay at 620, 1050 and 2700 Hz while the note moves, which
  // keeps the vowel the same.
  Sound low = throat, middle = throat, high = throat;
  return (low.BandPass(620, 2.2f) + middle.BandPass(1050, 4) * 0.7f + high.BandPass(2700, 5) * 0.25f +
          Tone(kSoft, hz, length, 0.005f) * 0.35f)
      .Fade(std::min(0.25f, length / 3), 0.5f);
}

Sound Glass(float hz, float seconds) {
  static constexpr float kRim[] = {1, 0, 0.06f};
  return Tone(kRim, hz, seconds + 0.8f, 0.002f).Tremble(4.1f, 0.25f).Fade(0.18f, 0.8f);
}

// The drums leave both arguments unnamed but must still take them, or they would not fit
// Instrument.
Sound Drum(float, float) {
  return Tone(kSine, {150, 62, 55}, 0.32f).Decay(0.07f).Fade(0.001f, 0.05f) +
         Tone(kSine, {700, 380}, 0.08f).Decay(0.015f).Fade(0.001f, 0.02f) * 0.4f +
         Noise(0.03f).LowPass(1200).Decay(0.006f) * 0.3f;
}

Sound Taiko(float, float) {
  return (Tone(kSine, {118, 66, 62, 60}, 0.9f).Decay(0.15f) + Tone(kSine, {190, 118, 112}, 0.4f).Decay(0.05f) * 0.4f +
          Tone(kSine, {620, 400, 380}, 0.25f).Decay(0.03f) * 0.4f +
          Noise(0.12f, 3).LowPass({2500, 300}).Decay(0.018f) * 0.8f)
      .Fade(0.001f, 0.08f);
}

Sound FrameDrum(float, float) {
  return (Tone(kSine, {210, 128, 122}, 0.3f).Decay(0.05f) + Noise(0.08f, 5).BandPass(900).Decay(0.012f) * 0.7f)
      .Fade(0.001f, 0.05f);
}

Sound Snare(float, float) {
  return (Noise(0.2f, 7).BandPass(2600, 0.7f).Decay(0.035f) + Tone(kSine, {260, 185}, 0.12f).Decay(0.03f) * 0.6f)
      .Fade(0.001f, 0.04f);
}

Sound Brush(float, float) { return Noise(0.16f, 11).BandPass({3000, 5000}, 0.8f).Fade(0.02f, 0.12f); }
Sound Shaker(float, float) { return Noise(0.07f, 13).HighPass(5500).Fade(0.012f, 0.05f); }

Sound Tambourine(float, float) {
  return (Struck(5200, kIron, 0.2f) * 0.25f + Noise(0.14f, 17).HighPass(6500).Decay(0.03f)).Fade(0.002f, 0.05f);
}

Sound Cymbal(float, float) {
  return (Noise(2.2f, 19).HighPass({3500, 6000}).Decay(0.35f) + Struck(1730, kIron, 1) * 0.04f).Fade(0.004f, 0.3f);
}

}  // namespace sixfold::sounds
