// What a battle asks of attributes all the time.
#include "bench/Goal.h"
#include "data/CharacterAttributes.h"
#include "data/configs/CharacterConfig.h"

namespace sixfold {
namespace {

// A character with six full soul gems.
CharacterAttributes Veteran() {
  CharacterAttributes attributes;
  attributes.InitFromAptitude(90, {.Strength = 90, .Constitution = 80, .Agility = 70, .Luck = 60});
  for (int i = 0; i < 48; ++i)
    attributes.AddModifier(CharacterAttributes::StackedKeys[i % 16], ModifierSource::Crystal, 3, 0.01f);
  return attributes;
}

void ReadEveryAttribute(benchmark::State& state) {
  const CharacterAttributes attributes = Veteran();
  for (auto _ : state)
    for (const AttributeKey key : CharacterAttributes::StackedKeys)
      benchmark::DoNotOptimize(attributes.GetAttributeValue(key));
  TimeGoal(0.0005);
}
BENCHMARK(ReadEveryAttribute);

void CopyForABattle(benchmark::State& state) {
  const CharacterAttributes attributes = Veteran();
  CharacterAttributes copy;
  for (auto _ : state) {
    copy.CopyFrom(attributes);
    benchmark::DoNotOptimize(copy);
  }
  TimeGoal(0.0005);
}
BENCHMARK(CopyForABattle);

void AddAndRemoveABuff(benchmark::State& state) {
  CharacterAttributes attributes = Veteran();
  for (auto _ : state) {
    const AttributeModifier buff = attributes.AddModifier(AttributeKey::Defense, ModifierSource::Buff, 0, 0.2f);
    attributes.RemoveModifier(AttributeKey::Defense, buff);
  }
  TimeGoal(0.001);
}
BENCHMARK(AddAndRemoveABuff);

}  // namespace
}  // namespace sixfold
