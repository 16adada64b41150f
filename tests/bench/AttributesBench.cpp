// What battles ask of attributes all the time, a thousand times each.
#include "bench/Goal.h"
#include "data/CharacterAttributes.h"
#include "data/configs/CharacterConfig.h"

namespace sixfold {
namespace {

constexpr int kThousand = 1000;

// A character with six full soul gems.
CharacterAttributes Veteran() {
  CharacterAttributes attributes;
  attributes.InitFromAptitude(90, {.Strength = 90, .Constitution = 80, .Agility = 70, .Luck = 60});
  // 48 rounds over 16 keys: each of the first sixteen entries of StackedKeys gets three modifiers.
  for (int i = 0; i < 48; ++i)
    attributes.AddModifier(CharacterAttributes::StackedKeys[i % 16], ModifierSource::Crystal, 3, 0.01f);
  return attributes;
}

void ReadAttributes(benchmark::State& state) {
  const CharacterAttributes attributes = Veteran();
  for (auto _ : state)
    for (int i = 0; i < kThousand; ++i)
      benchmark::DoNotOptimize(attributes.GetAttributeValue(CharacterAttributes::StackedKeys[i % 16]));
  // The goal is for one pass, a thousand reads, so a single read may take 20 nanoseconds.
  TimeGoal(0.02);
}
BENCHMARK(ReadAttributes);

void CopyAttributes(benchmark::State& state) {
  const CharacterAttributes attributes = Veteran();
  // Made once, outside the loop: after the first round, each copy overwrites attributes that are
  // already filled.
  CharacterAttributes copy;
  for (auto _ : state)
    for (int i = 0; i < kThousand; ++i) {
      copy.CopyFrom(attributes);
      benchmark::DoNotOptimize(copy);
    }
  TimeGoal(0.2);
}
BENCHMARK(CopyAttributes);

void AddAndRemoveBuffs(benchmark::State& state) {
  CharacterAttributes attributes = Veteran();
  for (auto _ : state)
    for (int i = 0; i < kThousand; ++i) {
      const AttributeModifier buff = attributes.AddModifier(AttributeKey::Defense, ModifierSource::Buff, 0, 0.2f);
      // Taking the buff away in the same round keeps the number of modifiers constant. Otherwise
      // the attributes would grow by a thousand buffs in each pass and later passes would measure
      // something else.
      attributes.RemoveModifier(AttributeKey::Defense, buff);
    }
  TimeGoal(0.5);
}
BENCHMARK(AddAndRemoveBuffs);

}  // namespace
}  // namespace sixfold
