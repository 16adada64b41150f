// The players of the storybook: wood, bells, plucked strings, soft winds and brass. Each function plays one note;
// the struck and the plucked ring on after their time. Levels are evened by who plays them.
#pragma once
#include "Synth.h"

namespace sixfold::sounds {

using Instrument = Sound (*)(float hz, float seconds);

// Plucked and struck.
Sound Harp(float hz, float seconds);
Sound Guitar(float hz, float seconds);
Sound Zither(float hz, float seconds);
Sound Pizzicato(float hz, float seconds);
Sound Bass(float hz, float seconds);
Sound Marimba(float hz, float seconds);
Sound MusicBox(float hz, float seconds);
Sound Celesta(float hz, float seconds);
Sound Glockenspiel(float hz, float seconds);
Sound Chime(float hz, float seconds);  // a tower's bell
Sound Gong(float hz, float seconds);
Sound Anvil(float hz, float seconds);
Sound Woodblock(float hz, float seconds);

// Blown.
Sound Flute(float hz, float seconds);
Sound Ocarina(float hz, float seconds);
Sound Clarinet(float hz, float seconds);
Sound Horn(float hz, float seconds);
Sound Trumpet(float hz, float seconds);
Sound Accordion(float hz, float seconds);
Sound Organ(float hz, float seconds);

// Bowed, sung and rubbed.
Sound Fiddle(float hz, float seconds);
Sound Strings(float hz, float seconds);
Sound Bows(float hz, float seconds);  // short strokes, for the battles
Sound Choir(float hz, float seconds);
Sound Glass(float hz, float seconds);

// Drums, which have no pitch.
Sound Drum(float hz, float seconds);
Sound Taiko(float hz, float seconds);
Sound FrameDrum(float hz, float seconds);
Sound Snare(float hz, float seconds);
Sound Brush(float hz, float seconds);
Sound Shaker(float hz, float seconds);
Sound Tambourine(float hz, float seconds);
Sound Cymbal(float hz, float seconds);

}  // namespace sixfold::sounds
