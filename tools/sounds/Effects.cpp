/*
 * Builds the game's sound effects out of tones, noise and short phrases of notes. The helpers at
 * the top make the raw layers, such as blows, rushes of air and voices, and the Add functions
 * combine them into recipes that a Book stores by name. Effects runs the Add functions in turn and
 * returns the list; a recipe makes its sound only when its function is called. Within a recipe, +
 * lays sounds over each other, * sets how loud a layer is, and After lets a layer start later, in
 * seconds.
 */
#include "Effects.h"

#include "Score.h"

namespace sixfold::sounds {
namespace {

// A dull blow, falling in pitch. A phone's speaker plays nothing below 300 Hz: there, the knock above it is the blow.
Sound Thump(float from, float to, float half) {
  // The body lasts seven times half and the knock four times: Thump(210, 80, 0.04f) has 0.28 s of
  // body and 0.16 s of knock. The knock falls from 660 Hz over 410 to 380, and as 300 is added to
  // its lowest point it stays above what a phone leaves out. The end pitch stands twice in the
  // body, so that it drops early and then holds.
  return Tone(kSine, {from, to, to}, half * 7).Decay(half).Fade(0.001f, half) +
         Tone(kSine, {from + 450, to + 330, to + 300}, half * 4).Decay(half * 0.6f).Fade(0.001f, half) * 0.7f;
}

// Noise through a band whose centre follows hz while its loudness follows level. A level that ends
// in 0 lets the air run out instead of breaking off. Two layers of air in one effect should differ
// in seed, or both are cut from the same noise; Sound_Wind and Sound_Punch give their second layer
// a 5 for this.
Sound Air(float seconds, const Curve& hz, const Curve& level, float narrow = 1, uint32_t seed = 1) {
  return Noise(seconds, seed).BandPass(hz, narrow).Level(level);
}

// A voice without words: "ah" where it is open, "uh" where it is not.
Sound Voice(const Curve& hz, float seconds, float open, float size, float breath = 0.15f) {
  // Three bands of one throat make the vowel. The filters change the sound that they are called
  // on, so each band needs its own copy. Open moves the lowest band from 500 Hz at 0 to 850 at 1,
  // and the second from 1050 to 1300. A larger size raises all three, as a smaller head would: the
  // women here have 1.15, CryGiant 0.7.
  const Sound throat = Tone(kSaw, hz, seconds, 0.008f) + Noise(seconds, 29) * breath;
  Sound chest = throat, mouth = throat, teeth = throat;
  return chest.BandPass((500 + 350 * open) * size, 3) + mouth.BandPass((1050 + 250 * open) * size, 4) * 0.7f +
         teeth.BandPass(2750 * size, 5) * 0.25f;
}

// A breathy voice over a low saw, distorted together so that they become one rough sound. Tremble
// comes after Drive, because the distortion would flatten much of its pulsing.
Sound Growl(const Curve& hz, float seconds, float size) {
  return (Voice(hz, seconds, 0.6f, size, 0.5f) + Tone(kSaw, hz, seconds).LowPass(500) * 0.3f)
      .Drive(2.5f)
      .Tremble(27, 0.6f);
}

// Instruments that only effects use.
Sound Bubble(float hz, float) { return Tone(kSine, {hz, hz * 1.8f}, 0.08f).Fade(0.008f, 0.04f); }
// The second parameter is there to fit Instrument and is ignored. The step of a phrase therefore
// spaces these notes but does not shorten them, and quick shards ring into each other.
Sound Shard(float hz, float) { return Struck(hz, kGlass, 0.7f); }
Sound Link(float hz, float) { return Struck(hz, kIron, 0.25f); }

// The notes of a phrase follow one another, so a chord takes three phrases at once. The third and
// the fifth are softer, which keeps the root in the lead.
Sound Chord(Instrument instrument, float key, float seconds) {
  return Phrase(instrument, key, seconds, "1") + Phrase(instrument, key, seconds, "3") * 0.7f +
         Phrase(instrument, key, seconds, "5") * 0.8f;
}

// Keeps the effects in the order in which they were added. Some recipes rely on that: they set a
// field of effects.back() right after their Add.
struct Book {
  std::vector<Effect> effects;

  // A plain function pointer, so a recipe must be a lambda without captures and has to carry its
  // numbers itself.
  void Add(const char* name, Sound (*make)()) { effects.push_back({name, make}); }
  void Add(const char* name, float louder, Sound (*make)()) { effects.push_back({name, make, louder}); }
};

// Most blows are a Thump with the colour of their element on top; HitWood alone does without one
// and leaves the knock to the woodblock.
void AddBlows(Book& book) {
  book.Add("CritHit", 1, [] {
    return Thump(240, 70, 0.04f) * 0.6f + Struck(1568, kBell, 0.8f) * 0.5f +
           Air(0.2f, {5000, 1500}, {1, 0.5f, 0}, 0.7f) * 1.4f;
  });
  // Drive takes the whole sum, so that thump, wood and air are distorted as one blow and not as
  // three sounds.
  book.Add("HitDefault", [] {
    return (Thump(210, 80, 0.04f) + Struck(420, kWood, 0.2f) + Air(0.18f, {2600, 900}, {1, 0.5f, 0}) * 2).Drive(2);
  });
  book.Add("HitFire", [] {
    return Thump(180, 70, 0.045f) + Air(0.45f, {500, 2400, 700}, {0.8f, 1, 0.3f, 0}) +
           Crackle(0.45f, {900, 100}).BandPass(2600) * 0.8f;
  });
  // The second shard follows after 0.04 s, while the first still rings, and so they are heard as
  // one crack.
  book.Add("HitIce", [] {
    return Thump(260, 120, 0.025f) * 0.7f + Phrase(Shard, 96, 0.04f, "1 4") +
           Crackle(0.25f, {1500, 50}).HighPass(4000) * 0.6f;
  });
  book.Add("HitDark", [] {
    return Thump(150, 48, 0.07f) * 0.7f + Air(0.5f, {1800, 500}, {1, 0.5f, 0}, 2) * 3 +
           Tone(kReed, {196, 92}, 0.5f, 0.03f).LowPass({1400, 250}).Level({1, 0.5f, 0}) * 0.5f;
  });
  book.Add("HitElectric", [] {
    return Thump(230, 90, 0.025f) * 0.7f + Crackle(0.3f, {3000, 200}).HighPass(2500) * 0.5f +
           Tone(kSaw, {1900, 300, 1200, 180}, 0.28f, 0.2f).HighPass(500).Tremble(61, 0.9f).Level({1, 0.6f, 0}) * 0.6f;
  });
  book.Add("HitLight", [] {
    return Thump(280, 130, 0.03f) * 0.7f + Phrase(Glockenspiel, 84, 0.035f, "1 5 3'") +
           Air(0.25f, {3000, 7000}, {0.5f, 0}) * 0.5f;
  });
  book.Add("HitWood", [] {
    return Phrase(Woodblock, 60, 0.035f, "2 5") + Air(0.3f, {1500, 4500}, {0.6f, 0.5f, 0}, 0.7f, 3) * 0.4f;
  });
  // Two thumps: the long one, 0.63 s, gives the weight, and the higher one, 0.28 s, gives an
  // attack that small speakers can play as well.
  book.Add("HitHeavy", 1, [] {
    return Thump(130, 42, 0.09f) * 0.7f + Thump(260, 90, 0.04f) * 0.7f + Crackle(0.6f, {700, 30}).BandPass(900) * 2.5f +
           Air(0.3f, {2400, 500}, {1, 0.6f, 0}) * 3;
  });

  book.Add("AllyHurtFemale", [] { return Voice({430, 520, 390}, 0.22f, 1, 1.15f).Level({0.6f, 1, 0}); });
  book.Add("AllyHurtMale", [] { return Voice({165, 190, 130}, 0.24f, 0.5f, 0.95f).Level({0.7f, 1, 0}); });
  // Like the cry of pain, but the pitch sinks far below where it began. Room comes after Level, so
  // that the echo is not silenced along with the voice; AllyDieMale is built the same way.
  book.Add("AllyDieFemale", [] {
    return Voice({500, 560, 420, 300, 240}, 0.8f, 1, 1.15f, 0.25f).Level({0.6f, 1, 0.7f, 0.3f, 0}).Room(0.6f, 0.3f);
  });
  book.Add("AllyDieMale", [] {
    return Voice({200, 215, 150, 105, 85}, 0.85f, 0.6f, 0.95f, 0.25f).Level({0.6f, 1, 0.7f, 0.3f, 0}).Room(0.6f, 0.3f);
  });
  // The air starts from silence and swells, so the falling reed is heard first, then the thump at
  // 0.12 s, and the puff of air outlasts both.
  book.Add("EnemyDeath", [] {
    return Tone(kReed, {392, 98}, 0.5f, 0.04f).LowPass({2500, 400}).Level({1, 0.6f, 0}) * 0.6f +
           Thump(140, 50, 0.08f).After(0.12f) + Air(0.7f, {2500, 400}, {0, 0.8f, 0}, 0.8f);
  });
}

void AddConditions(Book& book) {
  // Six bubbles at 0.085 s take 0.51 s and so stay within the 0.6 s of air beneath them.
  book.Add("PoisonApply", [] {
    return Phrase(Bubble, 55, 0.085f, "1 5 3 6 2 1'") + Air(0.6f, {700, 400}, {0.3f, 0.3f, 0}, 3) * 0.6f;
  });
  book.Add("FireApply", [] {
    return Air(0.7f, {400, 1900, 900}, {0, 1, 0.4f, 0}) + Crackle(0.7f, {150, 700, 60}).BandPass(2200) * 0.9f;
  });
  book.Add("IceApply", [] {
    return Phrase(Shard, 84, 0.06f, "5' 3' 1' 5 3") + Air(0.6f, {7000, 3500}, {0.1f, 0.4f, 0}, 1.5f) * 0.5f;
  });
  // Level shapes the phrase as a whole, so the circling notes grow fainter from one to the next.
  book.Add("StunApply", [] {
    return Thump(320, 140, 0.03f) + Phrase(Celesta, 84, 0.09f, "3 1 3 1 3 1").Level({1, 0.7f, 0.2f}) * 0.8f;
  });
  // A comma sets a note an octave lower and an apostrophe an octave higher, so this line sinks
  // from the first note to the last while its level falls too.
  book.Add("SleepApply", [] { return Phrase(MusicBox, 72, 0.2f, "5 3 1 5,").Level({1, 0.8f, 0.5f, 0}); });
  // With a depth of 0.95 the tone nearly vanishes between its pulses, which makes it stutter.
  book.Add("ParalysisApply", [] {
    return Tone(kReed, {330, 349}, 0.5f, 0.05f).Tremble(19, 0.95f).LowPass(1900).Level({1, 0.8f, 0}) +
           Crackle(0.5f, {500, 100}).HighPass(2500) * 0.4f;
  });
  book.Add("ElectricApply", [] {
    return Tone(kSaw, {260, 1700, 400, 2100}, 0.4f, 0.1f).HighPass(600).Tremble(47, 0.9f).Level({0.6f, 1, 0}) * 0.6f +
           Crackle(0.5f, {2500, 200}).HighPass(2000) * 0.6f;
  });
  // The plucks start at 0.2 s, while the 0.3 s of air are dying away: first the throw, then the
  // rope pulls tight.
  book.Add("BindApply", [] {
    return Air(0.3f, {700, 2300}, {0.2f, 1, 0}, 2) + Phrase(Pizzicato, 43, 0.05f, "1 5 1").After(0.2f) * 1.5f;
  });
  book.Add("TauntApply", [] { return Phrase(Horn, 60, 0.13f, "1 1 5 -"); });
  book.Add("StealthApply", [] {
    return Air(0.6f, {4500, 700}, {0, 0.8f, 0.5f, 0}, 1.5f) +
           Phrase(Harp, 72, 0.06f, "5 3 1").Level({0.5f, 0.2f, 0}) * 0.5f;
  });
  book.Add("RegenApply", [] {
    return Phrase(Harp, 72, 0.08f, "5, 6, 1 2 3") * 0.8f + Phrase(Flute, 72, 0.2f, "3 5").After(0.15f) * 0.5f;
  });
  book.Add("ShieldApply", [] {
    return Thump(240, 130, 0.04f) + Struck(523, kIron, 0.9f) * 0.5f + Phrase(Glass, 72, 0.25f, "1") * 0.6f;
  });
  book.Add("ShatterApply", [] {
    return Thump(200, 90, 0.04f) + Crackle(0.5f, {2600, 60}).BandPass(3200, 0.8f) +
           Phrase(Shard, 84, 0.05f, "3 6") * 0.8f;
  });
}

void AddItems(Book& book) {
  // A cork, a draught, and better.
  book.Add("ItemHeal", [] {
    // Three stages that hardly touch: the cork at 0, four bubbles from 0.08 to 0.32 s, and the
    // celesta from 0.35 s. Whoever changes the step or the number of the bubbles has to move the
    // celesta too.
    return Struck(620, kWood, 0.1f) + Phrase(Bubble, 60, 0.06f, "1 3 2 5").After(0.08f) * 0.7f +
           Phrase(Celesta, 72, 0.09f, "5 1'").After(0.35f);
  });
  // The choir enters at 0.3 s, under the last harp notes, and the bell at 0.5 s, when the harp has
  // played its six steps of 0.07 s.
  book.Add("ItemRevive", [] {
    return Phrase(Harp, 60, 0.07f, "1 3 5 1' 3' 5'") + Phrase(Choir, 60, 0.5f, "5").After(0.3f) * 0.9f +
           Phrase(Glockenspiel, 84, 0.1f, "1").After(0.5f);
  });
  book.Add("ItemRestoreSp", [] {
    return Phrase(MusicBox, 79, 0.07f, "1 5 2' 5'") + Tone(kSoft, {392, 784}, 0.4f).Fade(0.2f, 0.2f) * 0.2f;
  });
  book.Add("ItemTorch", [] {
    return Air(0.6f, {300, 1500, 800}, {0.1f, 1, 0.5f, 0}) + Crackle(0.8f, {60, 500, 100}).BandPass(1900) * 0.9f;
  });
  // The level rises a second time, to 0.6, before it ends. That makes two rustles out of one layer
  // of air; Page and Bag do the same.
  book.Add("ItemRevealMap", [] {
    return Air(0.22f, {1700, 3800, 2200}, {0, 1, 0.2f, 0.6f, 0}, 0.8f, 7) * 0.8f +
           Phrase(Celesta, 72, 0.09f, "5 1' 2'").After(0.15f);
  });
}

void AddButtons(Book& book) {
  // The number after the name is the effect's louder. Click, Page, Progress and Footstep have a
  // negative one, so that they stay behind the effects that announce something.
  book.Add("Click", -3, [] { return Struck(880, kWood, 0.08f); });
  book.Add("Buy",
           [] { return Phrase(Marimba, 72, 0.07f, "5 1'") + Phrase(Glockenspiel, 91, 0.1f, "1").After(0.1f) * 0.7f; });
  // The counterpart of Buy: the marimba falls from 1' to 5 where Buy rises from 5 to 1'. The dot
  // is a rest of one step, so the marimba joins in with the second bell.
  book.Add("Sell",
           [] { return Phrase(Glockenspiel, 88, 0.06f, "1 b3") * 0.7f + Phrase(Marimba, 72, 0.07f, ". 1' 5"); });
  // The brackets matter: After moves chord and celesta together, 0.17 s behind the first harp
  // note.
  book.Add("Reward", [] {
    return Phrase(Harp, 67, 0.2f, "1") * 0.6f +
           (Chord(Harp, 72, 0.5f) + Phrase(Celesta, 84, 0.06f, "1 3 5 1'")).After(0.17f);
  });
  // A dash holds the note before it for another step. The two rests of the glockenspiel bring it
  // in at 0.22 s, just when the trumpet reaches its long 1'.
  book.Add("LevelUp", [] {
    return Phrase(Trumpet, 60, 0.11f, "5 5 1' - - -") * 0.7f + Phrase(Horn, 60, 0.11f, "3 3 5 - - -") * 0.7f +
           Phrase(Glockenspiel, 84, 0.11f, ". . 1 3 5");
  });
  // The marimba starts at 0.1 s, together with the second stroke of iron.
  book.Add("Upgrade",
           [] { return Phrase(Link, 84, 0.1f, "1 1") * 0.6f + Phrase(Marimba, 72, 0.07f, "1 3 5 1'").After(0.1f); });
  // The thump comes after two steps of 0.16 s, so it lands on the 1 on which the clarinet comes to
  // rest.
  book.Add("CraftFail",
           [] { return Phrase(Clarinet, 60, 0.16f, "b3 2 1 -") + Thump(150, 80, 0.04f).After(0.32f) * 0.6f; });
  book.Add("Unlock", -2, [] {
    return Struck(1175, kIron, 0.12f) * 0.4f +
           (Struck(587, kWood, 0.15f) + Struck(1760, kBell, 0.3f) * 0.3f).After(0.05f);
  });
  book.Add("Page", -4, [] { return Air(0.2f, {1800, 4200, 2600}, {0, 0.7f, 0.3f, 1, 0}, 0.8f, 9); });
  // The creak lasts 0.35 s, the lid knocks at 0.3 s while it still sounds, and the celesta follows
  // at 0.36 s when it is over.
  book.Add("OpenChest", [] {
    return Tone(kReed, {130, 175, 150, 220}, 0.35f, 0.06f).BandPass(900, 2).Level({0.3f, 0.8f, 0}) * 0.8f +
           Struck(196, kWood, 0.2f).After(0.3f) + Phrase(Celesta, 72, 0.07f, "1 3 5 6 2' 3'").After(0.36f);
  });
  // Trumpet and horn wait for one step and leave the first 0.12 s to the drum.
  book.Add("BattleStart", [] {
    return Phrase(Taiko, 60, 0.1f, "1") + Phrase(Trumpet, 60, 0.12f, ". 6, 3 6 - -") * 0.9f +
           Phrase(Horn, 48, 0.12f, ". 6 6 1' - -") * 0.9f;
  });
  book.Add("Coin", -1, [] { return Phrase(Glockenspiel, 98, 0.06f, "1 4").Decay(0.15f); });
  book.Add("Progress", -4, [] { return Struck(1319, kWood, 0.06f); });
  book.Add("GuideBubble",
           [] { return Phrase(Bubble, 67, 0.07f, "1") + Phrase(Marimba, 84, 0.1f, "1").After(0.06f) * 0.6f; });
  book.Add("Footstep", -4,
           [] { return Thump(130, 75, 0.02f) * 0.4f + Crackle(0.12f, {2500, 300}, 5).BandPass(1100) * 1.5f; });
  book.Add("Bag", -2, [] {
    return Air(0.24f, {900, 1900, 1100}, {0, 1, 0.4f, 0.7f, 0}, 0.9f, 11) +
           Struck(330, kWood, 0.15f).After(0.15f) * 0.4f;
  });
  book.Add("Healing", [] {
    return Phrase(Harp, 72, 0.07f, "1 3 5 1'") * 0.8f + Phrase(Flute, 72, 0.45f, "3").After(0.12f) * 0.5f +
           Phrase(Glockenspiel, 84, 0.1f, "5").After(0.3f) * 0.6f;
  });
  book.Add("SoulGem", [] {
    return Phrase(Shard, 84, 0.1f, "1") + Phrase(Glass, 84, 0.3f, "1") * 0.7f +
           Phrase(Glockenspiel, 84, 0.07f, ". 5") * 0.7f;
  });
  // The second phrase begins with a rest, so the anvil is struck again after 0.24 s, at half the
  // loudness.
  book.Add("Blacksmith", [] {
    return Phrase(Anvil, 79, 0.24f, "1") + Thump(210, 100, 0.03f) + Phrase(Anvil, 79, 0.24f, ". 1") * 0.5f;
  });
  book.Add("Blessing", [] { return Chord(Choir, 60, 0.55f) + Phrase(Chime, 72, 0.3f, "1") * 0.8f; });
  // For those who return and for those who leave: a calm chime, neither glad nor sad, since it has no third.
  book.Add("Grave", [] {
    // The layers share one step of 0.16 s. Three rests bring the celesta in at 0.48 s, right after
    // the harp, and the chime at 0.64 s falls on the celesta's 1'. A new step would need a new
    // After for the chime.
    return Phrase(Harp, 60, 0.16f, "1 5 2'") * 0.6f + Phrase(Celesta, 72, 0.16f, ". . . 5 1'") * 0.7f +
           Phrase(Chime, 72, 0.3f, "1").After(0.64f) * 0.6f + Phrase(Choir, 60, 0.7f, "5").After(0.1f) * 0.5f;
  });
}

void AddWonders(Book& book) {
  // The rush of air leads up to the strike at 0.4 s and is still fading when it comes. The
  // trumpet's two notes are separate phrases because they sound together.
  book.Add("SpSkill", 1, [] {
    return Air(0.5f, {400, 6000}, {0, 0.3f, 1, 0}) +
           (Phrase(Taiko, 60, 0.1f, "1") * 1.5f + Phrase(Trumpet, 60, 0.4f, "5") * 0.6f +
            Phrase(Trumpet, 60, 0.4f, "1'") * 0.6f + Phrase(Glockenspiel, 84, 0.07f, "1 5 1'"))
               .After(0.4f);
  });
  // Ten harp notes at 0.055 s fill 0.55 s, and the chime comes exactly on the step after the last.
  book.Add("Summon", [] {
    return Tone(kSoft, {130, 523}, 0.6f, 0.01f).Fade(0.3f, 0.1f) * 0.4f +
           Phrase(Harp, 60, 0.055f, "1 2 3 5 6 1' 2' 3' 5' 6'") * 0.8f +
           Phrase(Chime, 84, 0.2f, "1").After(0.55f) * 0.9f;
  });
  book.Add("BattleSummon", [] {
    return Air(0.35f, {300, 2500}, {0, 1, 0}, 1.5f) + (Thump(170, 65, 0.07f) + Chord(Horn, 60, 0.25f)).After(0.25f);
  });
  book.Add("StarHuman",
           [] { return Phrase(Glockenspiel, 84, 0.08f, "1 5") + Phrase(Celesta, 72, 0.08f, "1 5") * 0.7f; });
  // The b3 turns the chord to minor, where StarHuman has just root and fifth. The choir holds root
  // and minor third underneath.
  book.Add("StarChaos", 1, [] {
    return Thump(130, 55, 0.12f) + Phrase(Glockenspiel, 81, 0.09f, "1 b3 5 1'") + Phrase(Choir, 57, 0.5f, "1") * 0.8f +
           Phrase(Choir, 57, 0.5f, "b3'") * 0.5f;
  });
  book.Add("CrystalShinning", -4,
           [] { return Phrase(Glockenspiel, 84, 0.07f, "5 6 1' 3'").Level({0.5f, 1, 0.4f, 0}).Room(0.8f, 0.5f); });
  book.Add("CrystalTap", [] {
    return Thump(260, 140, 0.025f) * 0.5f + Phrase(Shard, 88, 0.04f, "1 5") * 0.7f +
           Crackle(0.18f, {1800, 100}).HighPass(3000) * 0.6f;
  });
  // Room takes the whole sum, so that blow, splinters and choir ring in the same space. The
  // crackle thins out from 4200 to 30 and leaves the end to the choir.
  book.Add("CrystalBreak", 2, [] {
    return (Thump(140, 40, 0.16f) + Crackle(1.3f, {4200, 900, 30}).HighPass(2400) +
            Phrase(Shard, 84, 0.06f, "1' 5 2' 6 3 #4 2 5 1") * 0.8f + Phrase(Choir, 67, 1.2f, "1") * 0.5f)
        .Room(0.8f, 0.5f);
  });
  // Eight notes at 0.14 s take 1.12 s, so the run keeps pace with the tone that climbs two octaves
  // in 1.2 s.
  book.Add("CrystalGrow", [] {
    return Tone(kSoft, {196, 784}, 1.2f, 0.006f).Fade(0.7f, 0.15f) * 0.4f +
           Phrase(Glass, 72, 0.14f, "1 2 3 5 6 1' 2' 3'").Level({0.3f, 1, 0.8f}) * 0.8f;
  });
  book.Add("CrystalImpact", 1, [] {
    return Thump(170, 50, 0.09f) + Phrase(Shard, 86, 0.03f, "1 #4") + Crackle(0.7f, {2400, 40}).HighPass(2200) * 0.8f;
  });
  book.Add("Buff",
           [] { return Phrase(Marimba, 72, 0.08f, "1 5") + Tone(kSoft, {392, 784}, 0.3f).Fade(0.1f, 0.12f) * 0.4f; });
  // Buff turned round: the notes fall, and the tone slides an octave down, from 440 to 220 Hz,
  // where Buff slides an octave up.
  book.Add("Debuff",
           [] { return Phrase(Marimba, 60, 0.08f, "6 3") + Tone(kSoft, {440, 220}, 0.3f).Fade(0.05f, 0.15f) * 0.4f; });
  book.Add("Pick", -1, [] { return Phrase(Pizzicato, 79, 0.1f, "1") + Phrase(Marimba, 91, 0.1f, "1") * 0.4f; });
  // Trumpet and horn have twelve steps each and change notes together, so a step added to one
  // belongs in the other as well. The glockenspiel rests for three and enters with the long 1' at
  // 0.3 s.
  book.Add("Victory", [] {
    return Phrase(Trumpet, 60, 0.1f, "5 5 5 1' - - 3' - 5' - - -") * 0.6f +
           Phrase(Horn, 60, 0.1f, "3 3 3 5 - - 1' - 3' - - -") * 0.6f +
           Phrase(Glockenspiel, 84, 0.1f, ". . . 1 3 5 1'");
  });
  book.Add("LevelStar", [] {
    return Thump(220, 110, 0.03f) * 0.6f + Phrase(Glockenspiel, 84, 0.05f, "5 1' 5 3'") +
           Phrase(Cymbal, 60, 0.1f, "1") * 0.25f;
  });
  book.Add("Spring", [] {
    return Air(0.9f, {700, 1400, 900}, {0, 0.5f, 0.4f, 0}, 1.5f) * 0.6f +
           Phrase(Bubble, 72, 0.09f, "1 5 3 6 5 1' 3 6") + Phrase(Harp, 72, 0.12f, "1 3 5") * 0.5f;
  });

  // The seal turns for as long as the captive struggles.
  book.Add("CatchLoop", [] {
    // Fourteen notes at 0.15 s make 2.1 s, the length of the tone below them. Its tremble of 6.67
    // a second gives one pulse for each note, as 1 / 0.15 is 6.67.
    return Phrase(Marimba, 60, 0.15f, "1 5 1' 5 1 5 1' 5 1 5 1' 5 1 5") +
           Tone(kSoft, {131, 139, 131, 139, 131, 147}, 2.1f).Tremble(6.67f, 0.7f).Fade(0.1f, 0.1f) * 0.25f;
  });
  // Belongs to CatchLoop, the entry added last: another Add in between would give the limit to the
  // wrong effect. It leaves a little room above the 2.1 s that the sound is written for.
  book.effects.back().longest = 2.2f;
  book.Add("CatchSucceed", [] {
    return Struck(330, kWood, 0.2f) + Phrase(Celesta, 72, 0.09f, "1 3 5 1' - -").After(0.08f) +
           Phrase(Glockenspiel, 84, 0.09f, "1 3 5").After(0.35f) * 0.7f;
  });
  book.Add("CatchFailed", [] {
    return Thump(300, 120, 0.04f) + Air(0.25f, {2500, 800}, {1, 0}) * 0.7f +
           Phrase(Marimba, 60, 0.1f, "5 3 6,").After(0.08f);
  });
  // Four rests put the bell at 0.2 s, right after the four marimba notes.
  book.Add("RankAttributeUp", [] {
    return Phrase(Marimba, 72, 0.05f, "1 2 3 5") * 0.8f + Phrase(Glockenspiel, 84, 0.05f, ". . . . 1") * 0.6f;
  });
  // Swells until a fusion is done.
  book.Add("Charging", -2, [] {
    // The level stays at 1 up to the end, and the air at 0.8, so both need the short Fade, or they
    // would break off with a click. The ten notes of glass are done after 2.5 s and ring on under
    // the last of the swell.
    return Tone(kSoft, {98, 131, 196, 330, 523}, 3, 0.012f).Tremble(9, 0.5f).Level({0.3f, 0.7f, 1, 1}).Fade(0, 0.1f) *
               0.6f +
           Air(3, {300, 900, 3500}, {0.1f, 0.4f, 0.8f}, 1.5f).Fade(0, 0.1f) +
           Phrase(Glass, 60, 0.25f, "1 3 5 1' 3' 5' 1'' 3'' 5'' 5''") * 0.5f;
  });
  book.effects.back().longest = 3.1f;
  book.Add("Chain",
           [] { return Phrase(Link, 77, 0.055f, "1 3 2 4 1 5 2") + Air(0.3f, {2500, 1500}, {0.4f, 0}) * 0.4f; });
  // The tone climbs three octaves in 0.45 s, and the bell at 0.42 s marks the arrival.
  book.Add("Teleport", [] {
    return Tone(kSine, {262, 2093}, 0.45f, 0.03f).Fade(0.15f, 0.06f) * 0.35f + Air(0.6f, {500, 6000}, {0, 1, 0}, 2) +
           Phrase(Glockenspiel, 96, 0.1f, "1").After(0.42f) * 0.7f;
  });
}

void AddSlotMachine(Book& book) {
  // The three layers are cut to nearly one length: fourteen trumpet steps take 1.26 s, the crackle
  // 1.3 s and the 22 bells 1.1 s. The narrow band around 5000 Hz makes the crackle ring like
  // falling coins.
  book.Add("Lucky666Jackpot", 1, [] {
    return Phrase(Trumpet, 60, 0.09f, "5 5 5 1' - - 5 1' - 3' - - - -") * 0.6f +
           Crackle(1.3f, 60).BandPass(5000, 8) * 2.5f +
           Phrase(Glockenspiel, 84, 0.05f, "1 3 5 1' 1 3 5 1' 1 3 5 1' 1 3 5 1' 1 3 5 1' 5 1'") * 0.6f;
  });
  book.Add("Lucky666Reel", [] {
    return Thump(190, 95, 0.025f) + Struck(660, kWood, 0.15f) * 0.7f + Struck(1319, kBell, 0.4f) * 0.25f;
  });
  book.Add("Lucky666SmallWin", [] {
    return Phrase(Glockenspiel, 84, 0.07f, "1 3 5 3 5 1'") * 0.8f + Phrase(Marimba, 72, 0.07f, "1 3 5 3 5 1'");
  });
  // Longer than the last reel takes.
  book.Add("Lucky666Scrolling", -3, [] {
    // Four digits without a space share one step, so the reel ticks every 0.055 s. Fourteen groups
    // of 0.22 s make 3.08 s, just under the limit set below.
    return Phrase(Woodblock, 67, 0.22f, "1323 1323 1323 1323 1323 1323 1323 1323 1323 1323 1323 1323 1323 1323");
  });
  book.effects.back().longest = 3.1f;
  // The ratchet lasts 0.2 s, and the stop at 0.18 s catches its end.
  book.Add("Lucky666Handle", [] {
    return Tone(kReed, {90, 150}, 0.2f, 0.1f).BandPass(1100, 2) * 0.7f +
           (Thump(180, 90, 0.03f) + Struck(440, kIron, 0.5f) * 0.4f).After(0.18f);
  });
  // Its mood, from gloom to bliss.
  book.Add("Lucky666StateMinus3",
           [] { return Phrase(Chime, 60, 0.2f, "1") * 0.5f + Phrase(Clarinet, 57, 0.24f, "b3 b2 1 -"); });
  book.Add("Lucky666StateMinus2", [] { return Phrase(Clarinet, 57, 0.2f, "b3 2 1 -") + Thump(120, 70, 0.05f) * 0.5f; });
  book.Add("Lucky666StateMinus1", [] { return Phrase(Clarinet, 60, 0.16f, "3 b3 -"); });
  // Root and fifth without a third, so it is neither glad nor sad. The moods below it have the
  // minor b3, those above it the major 3 and, step by step, more notes.
  book.Add("Lucky666State0", [] { return Phrase(Marimba, 67, 0.14f, "1 5 1"); });
  book.Add("Lucky666State1", [] { return Phrase(Celesta, 72, 0.11f, "1 3 5"); });
  book.Add("Lucky666State2",
           [] { return Phrase(Celesta, 72, 0.09f, "1 3 5 1'") + Phrase(Harp, 60, 0.09f, "1 3 5 1'") * 0.6f; });
  book.Add("Lucky666State3", [] {
    return Phrase(Glockenspiel, 84, 0.08f, "1 3 5 1' 5 1'") * 0.8f + Phrase(Harp, 60, 0.08f, "1 3 5 1' 3' 5'") * 0.8f +
           Phrase(Horn, 60, 0.4f, "5").After(0.1f) * 0.5f;
  });
  book.Add("Lucky666StateStop", [] {
    return Thump(160, 60, 0.09f) * 0.5f + Struck(392, kIron, 0.9f) * 0.5f + Phrase(Horn, 60, 0.3f, "5 1 -") * 0.8f;
  });
}

// What a fighter does: the blow itself is heard 0.2 s later, when it hits.
void AddSkills(Book& book) {
  // The iron rings at 0.07 s, about where the rush of air is loudest, and so quietly that it reads
  // as the edge of the blade.
  book.Add("Sound_Slash", [] {
    return Air(0.24f, {1400, 6500, 2500}, {0, 1, 0.3f, 0}, 1.2f) + Struck(2217, kIron, 0.35f).After(0.07f) * 0.15f;
  });
  // The air rises for 0.08 s and ends at its loudest, because the jaws snap shut at that very
  // moment.
  book.Add("Sound_Bite", [] {
    return Air(0.08f, {900, 2200}, {0, 1}) * 0.6f +
           (Struck(520, kWood, 0.12f) + Crackle(0.1f, {2500, 300}).BandPass(1700) * 0.7f).After(0.08f);
  });
  book.Add("Sound_Punch", -4, [] {
    return Air(0.24f, {450, 700, 1900, 900}, {0, 0.3f, 1, 0}, 1.4f) + Air(0.2f, {350, 1100}, {0, 0.5f, 0}, 1, 5);
  });
  book.Add("Sound_Arrow",
           [] { return Plucked(147, 0.25f, 0.7f, 0.3f) + Air(0.25f, {5500, 2200}, {0.2f, 0.8f, 0}, 3).After(0.03f); });
  // Two parts: the throw, and from 0.22 s the burning flight, which begins before the 0.4 s of the
  // first are over.
  book.Add("Sound_Fireball", [] {
    return Air(0.4f, {350, 1500}, {0, 1, 0.6f, 0}) * 0.8f +
           (Air(0.6f, {1800, 400}, {0, 1, 0.4f, 0}) + Crackle(0.6f, {900, 60}).BandPass(2100) * 0.7f).After(0.22f);
  });
  book.Add("Sound_Heal", [] {
    return Phrase(Harp, 60, 0.075f, "1 3 5 1' 3'") * 0.8f + Phrase(Choir, 60, 0.4f, "5").After(0.15f) * 0.6f +
           Phrase(Glockenspiel, 84, 0.08f, "1 3").After(0.35f) * 0.5f;
  });
  book.Add("Sound_Magic", [] {
    return Phrase(Celesta, 72, 0.05f, "1 2' 5 3' 6 5'") + Air(0.5f, {1500, 5500, 3000}, {0, 0.6f, 0}, 3) +
           Tone(kSoft, {294, 587, 440}, 0.5f, 0.02f).Fade(0.15f, 0.2f) * 0.3f;
  });
  book.Add("Sound_Shield", [] {
    return Tone(kSoft, {262, 392}, 0.6f, 0.004f).Fade(0.08f, 0.35f) * 0.4f + Struck(784, kIron, 0.9f) * 0.35f +
           Phrase(Glass, 72, 0.3f, "5") * 0.6f;
  });
  book.Add("Sound_Roar",
           [] { return Growl({90, 150, 125, 70}, 0.95f, 0.75f).Level({0, 1, 0.8f, 0}).Room(0.7f, 0.4f); });
  book.Add("Sound_Water", [] {
    return Air(0.8f, {500, 1700, 700}, {0, 1, 0.5f, 0}, 0.8f) +
           Phrase(Bubble, 67, 0.07f, "3 1' 5 2' 1 6 3").After(0.2f) * 0.8f;
  });
  // The crack, the boom and a roll whose pitch sinks for 1.3 s. The crackle still has some density
  // at its end and is faded out over its last 0.1 s.
  book.Add("Sound_Thunder", 1, [] {
    return Crackle(0.2f, {6000, 1000}).HighPass(1200).Fade(0, 0.1f) + Thump(95, 38, 0.14f) +
           Air(1.3f, {2500, 300, 130, 90}, {1, 0.7f, 0.5f, 0.2f, 0}, 0.6f) * 1.6f;
  });
  book.Add("Sound_Wind", [] {
    return Air(1, {500, 1700, 900, 2200, 700}, {0, 1, 0.6f, 1, 0}, 3) + Air(1, {300, 700, 300}, {0, 0.6f, 0}, 1, 5);
  });
  book.Add("Sound_Holy",
           [] { return Chord(Choir, 72, 0.55f) + Phrase(Glockenspiel, 84, 0.09f, "5' 3' 1' 5'") * 0.6f; });
  // Root and b5 lie a tritone apart, the harshest interval of the scale, and the choir holds both
  // at once. CryEvilEye uses the same two notes.
  book.Add("Sound_Dark", [] {
    return Phrase(Choir, 60, 0.5f, "1") + Phrase(Choir, 60, 0.5f, "b5") * 0.8f + Phrase(Choir, 48, 0.5f, "1") * 0.5f +
           Tone(kReed, {196, 98}, 0.8f, 0.02f).LowPass({1800, 500}).Level({0.3f, 1, 0}) * 0.4f;
  });
  book.Add("Sound_Leaf", [] {
    return Air(0.6f, {2500, 5500, 3200}, {0, 1, 0.3f, 0.8f, 0}, 0.9f, 13).Tremble(23, 0.5f) +
           Phrase(Marimba, 72, 0.06f, "1 2 5") * 0.6f;
  });
  book.Add("Sound_Claw", [] {
    // One claw. It is 0.13 s long and the next follows after 0.05 s, so the three overlap and are
    // heard as one swipe, each softer than the one before.
    const Sound rip =
        Air(0.13f, {1800, 4800, 2200}, {0, 1, 0}, 1.5f) + Crackle(0.13f, {4000, 900}).BandPass(2600) * 0.5f;
    return rip + Sound(rip).After(0.05f) * 0.8f + Sound(rip).After(0.1f) * 0.7f;
  });
  // The crackle grows denser, from 500 to 5000, as frost would, until the glass strikes at 0.22 s.
  book.Add("Sound_Ice", [] {
    return Crackle(0.35f, {500, 5000}).HighPass(2500).Level({0.2f, 1}) * 0.6f +
           (Struck(1568, kGlass, 0.6f) + Struck(2349, kGlass, 0.5f).After(0.05f) * 0.6f).After(0.22f);
  });
  book.Add("Sound_Poison", [] {
    return Phrase(Bubble, 64, 0.08f, "1 b3 b2 b5 1") + Air(0.6f, {3500, 6000}, {0, 0.5f, 0.3f, 0}, 0.9f) * 0.5f;
  });
  book.Add("Sound_Web", [] {
    return Air(0.18f, {1500, 6000}, {0, 1, 0}, 3) + Plucked(330, 0.35f, 0.3f, 0.3f).After(0.15f) * 0.7f +
           Plucked(247, 0.35f, 0.3f, 0.3f).After(0.22f) * 0.5f;
  });
  book.Add("Sound_Quake", 1, [] {
    return Thump(130, 40, 0.12f) + Air(0.9f, {900, 400, 250}, {1, 0.6f, 0}, 0.7f).Tremble(14, 0.5f) * 2 +
           Crackle(0.8f, {700, 40}).BandPass(1100) * 1.5f;
  });
  // Drive before Room: the blast is distorted, its echo is not.
  book.Add("Sound_Cannon", 1, [] {
    return (Thump(170, 42, 0.08f) + Air(0.6f, {3000, 400, 150}, {1, 0.3f, 0}, 0.6f) * 1.4f).Drive(2).Room(0.6f, 0.3f);
  });
  // A heartbeat. The sound is const and After needs one that it may change, so the second beat is
  // a copy.
  book.Add("Sound_Blood", [] {
    const Sound beat = Thump(280, 130, 0.03f);
    return beat + Sound(beat).After(0.17f) * 0.8f + Air(0.45f, {1600, 600}, {0, 1, 0.4f, 0}, 2.5f).After(0.1f) * 2;
  });
  book.Add("Sound_Song", [] {
    return Phrase(Guitar, 60, 0.04f, "1 3 5 1'") * 0.8f + Phrase(Flute, 72, 0.11f, "5 6 1'").After(0.15f) * 0.7f;
  });
  book.Add("Sound_Hiss", [] { return Air(0.6f, {4200, 6800, 5200}, {0, 1, 0.8f, 0}, 1.6f).Tremble(34, 0.35f); });
}

// What fighters call when their turn comes: short, and heard so often that it stays behind the rest.
void AddCries(Book& book) {
  // Gives the cries one shared loudness of -3, so that they can be turned up or down here
  // together.
  const auto add = [&](const char* name, Sound (*make)()) { book.Add(name, -3, make); };
  // A squeak lasts 0.08 s and the next starts after 0.11 s; the short gap is what makes them two.
  add("CryMouse", [] {
    const Sound squeak = Tone(kSoft, {2200, 3100, 2500}, 0.08f).Fade(0.01f, 0.03f);
    return squeak + Sound(squeak).After(0.11f) * 0.8f;
  });
  add("CrySlime", [] { return Phrase(Bubble, 58, 0.07f, "1 5 3"); });
  add("CryWolf", [] { return Growl({150, 250, 200, 130}, 0.45f, 0.9f).Level({0, 1, 0.7f, 0}); });
  add("CryBat",
      [] { return Tone(kSaw, {3000, 4600, 3300}, 0.2f, 0.04f).BandPass(4000).Tremble(43, 0.9f).Level({0.6f, 1, 0}); });
  add("CryBoar", [] {
    const Sound grunt = Growl({95, 125, 80}, 0.2f, 1).Level({0, 1, 0});
    return grunt + Sound(grunt).After(0.22f) * 0.8f;
  });
  add("CryBear", [] { return Growl({75, 125, 100, 65}, 0.6f, 0.85f).Level({0, 1, 0.8f, 0}); });
  add("CryBush", [] { return Air(0.4f, {2500, 5200, 3000}, {0, 1, 0.2f, 0.8f, 0}, 0.9f, 13).Tremble(27, 0.5f); });
  add("CryMushroom", [] { return Voice({190, 320, 230}, 0.24f, 0.1f, 1.3f, 0.05f).Level({0.3f, 1, 0}); });
  add("CryFairy", [] { return Phrase(Glockenspiel, 84, 0.05f, "5 3 5 1'"); });
  add("CryEvilEye", [] { return Phrase(Glass, 69, 0.2f, "1") + Phrase(Glass, 69, 0.2f, "b5").After(0.08f); });
  add("CryDemon", [] { return Growl({62, 98, 80, 50}, 0.65f, 0.75f).Level({0, 1, 0.8f, 0}); });
  add("CrySnake", [] { return Air(0.32f, {4800, 6800}, {0, 1, 0.6f, 0}, 2); });
  add("CryBug", [] { return Tone(kSaw, {520, 640, 480}, 0.28f).BandPass(2600, 2).Tremble(31, 1).Level({0.5f, 1, 0}); });
  add("CryBird", [] { return Tone(kReed, {1300, 2100, 1850, 1250}, 0.32f, 0.02f).Level({0, 1, 0.7f, 0}); });
  add("CryFrog", [] {
    const Sound croak = Tone(kSaw, {120, 170}, 0.15f).BandPass({600, 1000}, 3).Tremble(48, 0.9f).Fade(0.01f, 0.04f);
    return croak + Sound(croak).After(0.2f);
  });
  // Trembles twice: Growl already pulses at 27, and the 26 on top drifts slowly against it, which
  // makes the growl uneven.
  add("CryTiger", [] { return Growl({105, 190, 150, 85}, 0.55f, 0.85f).Tremble(26, 0.4f).Level({0, 1, 0.8f, 0}); });
  add("CryGiant", [] {
    return Voice({70, 88, 62}, 0.55f, 0.1f, 0.7f).Level({0, 1, 0}) + Crackle(0.5f, {40, 110}).BandPass(700, 4) * 0.6f;
  });
  // The voice of AllyHurtFemale, but lower and shorter, 0.17 s against 0.22, so that a turn does
  // not sound like a wound.
  add("CryWoman", [] { return Voice({400, 480, 350}, 0.17f, 1, 1.15f).Level({0.7f, 1, 0}); });
  add("CryMan", [] { return Voice({150, 185, 120}, 0.2f, 0.8f, 0.95f).Level({0.7f, 1, 0}); });
}

void AddStories(Book& book) {
  book.Add("Sound_Giant", [] {
    return Growl({58, 82, 74, 50}, 1.4f, 0.7f).Level({0, 1, 0.9f, 0.5f, 0}) + Thump(70, 38, 0.2f) * 0.3f;
  });
  book.Add("Sound_FireWall", [] {
    return Air(1.3f, {300, 1300, 900, 500}, {0, 1, 0.8f, 0.4f, 0}, 0.7f) * 1.2f +
           Crackle(1.3f, {200, 900, 500, 60}).BandPass(2000) * 0.9f;
  });
  // Longer than AllyHurtFemale, 0.6 s against 0.22, and with an echo, as it stands alone in a
  // story and not in the middle of a fight.
  book.Add("Sound_FemaleHurt", [] {
    return Voice({470, 560, 500, 400, 330}, 0.6f, 1, 1.12f, 0.2f).Level({0.5f, 1, 0.8f, 0}).Room(0.5f, 0.25f);
  });
  book.Add("Sound_Teleport", [] {
    return Tone(kSoft, {196, 1568}, 0.8f, 0.02f).Fade(0.2f, 0.2f) * 0.3f + Air(0.9f, {400, 6000, 2500}, {0, 1, 0}, 2) +
           Phrase(Glockenspiel, 84, 0.07f, "1 5 2' 6'").After(0.5f) * 0.5f;
  });
  book.Add("Sound_DragonL", [] {
    return Growl({170, 320, 280, 150}, 1.1f, 1).Level({0, 1, 0.7f, 0}).Room(0.9f, 0.5f) +
           Air(1.1f, {700, 2800, 1200}, {0, 0.7f, 0}) * 0.5f;
  });
  book.Add("Sound_DemonGodDie", 1, [] {
    return Growl({140, 165, 90, 45}, 1.4f, 0.65f).Level({0.5f, 1, 0.7f, 0}).Room(0.8f, 0.4f) +
           Thump(110, 36, 0.25f) * 0.4f + Phrase(Chime, 60, 0.3f, "b2") * 0.5f;
  });
  // Seven harp notes at 0.06 s take 0.42 s, and the chime answers on the next step.
  book.Add("Sound_GoddessUnlock", [] {
    return Phrase(Harp, 60, 0.06f, "1 3 5 1' 3' 5' 1''") * 0.8f + Chord(Choir, 72, 0.6f) +
           Phrase(Chime, 84, 0.2f, "1").After(0.42f);
  });
}

}  // namespace

std::vector<Effect> Effects() {
  Book book;
  // The Add functions share one signature, which lets auto* find a single pointer type for the
  // list. Their order is the order of the effects returned.
  for (auto* add :
       {AddBlows, AddConditions, AddItems, AddButtons, AddWonders, AddSlotMachine, AddSkills, AddCries, AddStories})
    add(book);
  // A member of a local is not moved by itself on return; without std::move the whole list would
  // be copied.
  return std::move(book.effects);
}

}  // namespace sixfold::sounds
