// Drops, feeding, wearing, presets, attributes, fusion and devouring, without a panel.
#include <gmock/gmock.h>

#include <map>
#include <set>

#include "data/CharacterData.h"
#include "engine/platform/Random.h"
#include "soulgem/SoulGemDevourSystem.h"
#include "soulgem/SoulGemFuseSystem.h"
#include "support/Gems.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

using testing::ElementsAre;
using testing::Pair;
using Affix = SoulGemAffixType;
using enum ElementType;

// Holds an empty game in which mage and guard are the first two servants. Gems go into the global
// player's bag, so a test that counts the bag has to count all the gems it made.
struct SoulGemRulesTest : testing::Test {
  SoulGemRulesTest() {
    DataManager::InitData();
    Random::Seed(7);
    mage = Player().servants[0];
    guard = Player().servants[1];
  }
  // Returns the live attributes of the party slot, so a test that compares before and after has to
  // copy them or keep single values. The servant must be in the party, because the index is used
  // unchecked.
  static const CharacterAttributes& InParty(const Servant& servant) {
    ExploreData& explore = DataManager::GetExploreData();
    return explore.GetSlots()[size_t(explore.SlotIndexOf(servant.uid))]->attributes;
  }
  // A stream that repeats the next draws of the player's stream of that key.
  CommittedRng Foresee(const std::string& key) {
    // One draw is spent first, so that the copy holds a stream that has begun. The result draws
    // from foreseen, which leaves the player's stream where it is, and another call replaces
    // foreseen. Call it just before the code whose draws are to be repeated.
    Player().GetRng(key).Next();
    foreseen = Player().rngStates;
    return {foreseen, key};
  }
  // The gems keep the order of the given stars and are owned by the player, so they also show up
  // in the whole bag.
  static SoulGemList OfStars(std::initializer_list<int> stars, ElementType element = Fire) {
    SoulGemList gems;
    for (const int star : stars) gems.push_back(GiveGem({.star = star, .element = element}));
    return gems;
  }
  // Declared before the other members, so that the game is there when the constructor body asks
  // for the player's servants and goes away after the pointers to them.
  TestGame game{TestGame::Start::Empty};
  std::shared_ptr<Servant> mage, guard;
  RngStates foreseen;
};

// --- Drops

TEST_F(SoulGemRulesTest, EveryMainAffixThatCanBeRolledIsWorthSomething) {
  for (int slot = 0; slot < kSoulGemSlots; ++slot)
    for (const ElementType element : {None, Fire, Ice, Electric, Wood, Light, Dark})
      for (const Affix main : SoulGemSystem::GetMainPool(slot, element))
        EXPECT_GT(SoulGemSystem::GetMainAffixValue(SoulGem::Create(slot, 1, main, element).get()), 0)
            << ToName(main) << " in slot " << slot;
}

TEST_F(SoulGemRulesTest, DropsComeAsOftenAsTheHourAndTheEnemySay) {
  const auto percent = [](int level, bool boss, bool night, bool forced) {
    int drops = 0;
    // Out of 10000 tries 100 drops make one percent. At 15 percent the standard deviation is about
    // 0.36 points, so the tolerance of 1 is nearly three of them.
    for (int i = 0; i < 10000; ++i) drops += SoulGemSystem::RollBattleDrop(level, Fire, boss, night, forced) != nullptr;
    return drops / 100.0;
  };
  EXPECT_NEAR(percent(5, false, false, false), 15, 1);
  EXPECT_NEAR(percent(5, false, true, false), 25, 1);
  EXPECT_EQ(percent(5, true, false, false), 100);
  EXPECT_EQ(percent(5, false, false, true), 100);
  // Level 0 outranks the boss, the night and the forced drop together.
  EXPECT_EQ(percent(0, true, true, true), 0);
}

TEST_F(SoulGemRulesTest, StarsFollowTheEnemysLevel) {
  // The pairs sit on both sides of the borders, such as 9 and 10 or 99 and 100. The boss flag
  // makes the drop certain, so its pointer is read without a check.
  for (const auto [level, star] : {std::pair{1, 1}, {9, 1}, {10, 2}, {20, 3}, {40, 4}, {79, 5}, {99, 6}, {100, 7}})
    EXPECT_EQ(SoulGemSystem::RollBattleDrop(level, Fire, true, false, false)->StarCap, star) << level;
  // Without a boss the star is rolled, and the best one for the level is the rarest: 15 percent
  // for 7 stars at level 100. A level below zero still yields 1 star.
  const std::map<int, std::map<int, int>> percents = {{-1, {{1, 100}}},
                                                      {19, {{2, 30}, {1, 70}}},
                                                      {60, {{5, 20}, {4, 35}, {3, 45}}},
                                                      {100, {{7, 15}, {6, 35}, {5, 50}}}};
  for (const auto& [level, expected] : percents) {
    std::map<int, int> rolled;
    for (int i = 0; i < 20000; ++i) ++rolled[SoulGemSystem::RollStarCap(level)];
    // The size is compared before the loop below, since reading rolled[star] adds an entry for a
    // star that never came up. It also catches a star that the table doesn't list.
    EXPECT_EQ(rolled.size(), expected.size());
    // One percent of 20000 rolls is 200, so 3000 gems of 7 stars would read as 15.
    for (const auto [star, percent] : expected) EXPECT_NEAR(rolled[star] / 200.0, percent, 1) << level;
  }
}

TEST_F(SoulGemRulesTest, ElementsMapToTheirOwnAffixes) {
  for (const ElementType element : {None, Fire, Ice, Wood, Electric, Light, Dark}) {
    const Affix affix = SoulGemSystem::ElementToAffix(element);
    EXPECT_EQ(ToName(affix), Format("Element{0}", ToName(element)));
    // Starts with an element outside the list, so a call that reports success without writing the
    // result is noticed.
    ElementType back = Reality;
    EXPECT_TRUE(SoulGemSystem::TryGetElement(affix, back));
    EXPECT_EQ(back, element);
    EXPECT_THAT(SoulGemSystem::GetMainPool(4, element), ElementsAre(affix, Affix::DamageReduction));
  }
  // Reality is no element a gem can have here, and the drop falls back to None.
  EXPECT_EQ(SoulGemSystem::RollGuaranteedDrop(1, Reality, false)->Element, None);
}

TEST_F(SoulGemRulesTest, SubAffixesReachBothEndsOfTheirRanges) {
  CommittedRng rng = Player().GetRng("test");
  std::map<Affix, std::set<int>> seen;
  const SoulGemPtr gem = GiveGem({.slot = 5});
  // The 12 types get about 833 rolls each on average. The widest range checked, 18 to 42, has 25
  // values, so both of its ends can be expected to come up.
  for (int i = 0; i < 10000; ++i) {
    const SoulGemSubAffix sub = SoulGemSystem::RollSubAffix(*gem, rng);
    seen[sub.Type].insert(sub.Value);
  }
  // A set is sorted, so its first and last elements are the lowest and highest value seen.
  const auto range = [&](Affix type) { return std::pair(*seen[type].begin(), *seen[type].rbegin()); };
  EXPECT_EQ(seen.size(), 12u);
  EXPECT_THAT(range(Affix::LuckPercent), Pair(6, 14));
  EXPECT_THAT(range(Affix::StrengthPercent), Pair(3, 7));
  EXPECT_THAT(range(Affix::HpFlat), Pair(18, 42));
  EXPECT_THAT(range(Affix::DamageBonus), Pair(2, 4));
}

// --- Feeding

TEST_F(SoulGemRulesTest, TheCurveAddsUp) {
  int total = 0;
  std::map<int, int> upTo;
  // Keeps the running sum for each level. The 1040 for level 5 is the same figure that other tests
  // pass to SetLevelState as the invested experience of a level 5 gem.
  for (int level = 1; level <= 35; ++level) upTo[level] = total += SoulGemSystem::GetExpToLevel(level);
  EXPECT_EQ(upTo[5], 1040);
  EXPECT_EQ(SoulGemSystem::GetExpToLevel(31), 3566);
  EXPECT_EQ(SoulGemSystem::GetExpToLevel(35), 7200);
  EXPECT_EQ(total, 64588);
}

TEST_F(SoulGemRulesTest, FeedingPastTheCapWastesTheRest) {
  const SoulGemPtr target = GiveGem(), fodder = GiveGem({.star = 7});
  // Taken before Feed, because afterwards the player's stream would already be past the draws for
  // the new sub affix.
  CommittedRng rng = Foresee("SoulGem:Sub");
  const SoulGemFeedResult fed = SoulGemSystem::Feed(target.get(), fodder.get());
  EXPECT_TRUE(fed.Success);
  // The 7 star fodder gives 2400, but this target is full at level 5 after 1040, so 2400 - 1040 =
  // 1360 are lost. Only the used part counts as invested.
  EXPECT_EQ(std::tuple(fed.GainedExp, fed.WastedExp, fed.OldLevel, fed.NewLevel), std::tuple(2400, 1360, 0, 5));
  EXPECT_EQ(std::tuple(target->Level, target->Exp, target->InvestedExp), std::tuple(5, 0, 1040));
  // The type is the first draw of the stream and an index into the sub pool of slot 0. The upper
  // end of Range is excluded.
  const Affix type = SoulGemSystem::GetSubPool(0, Fire)[size_t(rng.Range(0, 8))];
  ASSERT_EQ(target->Subs().size(), 1u);
  EXPECT_EQ(target->Subs()[0].Type, type);
  EXPECT_EQ(fed.UnlockedSubs, target->Subs());
  EXPECT_FALSE(Owned(fodder));
  // Half of the invested experience comes back when the gem itself is fed: 1040 / 2 = 520, on top
  // of the 150.
  EXPECT_EQ(SoulGemSystem::GetFeedExp(target.get()), 150 + 520);
}

TEST_F(SoulGemRulesTest, ThePreviewIsWhatFeedingOneByOneGives) {
  const SoulGemPtr target = WearGem(*mage, {.slot = 1, .star = 7});
  const int strength = InParty(*mage).Strength();
  const SoulGemList fodders = OfStars({7, 1, 6, 3, 7, 2});
  // The preview has to come before the loop, which uses up the fodder.
  const SoulGemFeedPreview preview = SoulGemSystem::SimulateFeed(target.get(), fodders);
  for (const SoulGemPtr& fodder : fodders) SoulGemSystem::Feed(target.get(), fodder.get());
  // The six gems bring 7450 together. Level 15 takes 7395 of it and 55 remain towards the next
  // level, and three sub affixes are unlocked on the way.
  EXPECT_EQ(std::tuple(preview.NewLevel, preview.NewExp, preview.UnlockCount), std::tuple(15, 7450 - 7395, 3));
  EXPECT_EQ(std::tuple(target->Level, target->Exp, int(target->Subs().size())), std::tuple(15, 55, 3));
  // A lower bound, because the sub affixes are drawn and could add strength of their own to the 15
  // of the main affix.
  EXPECT_GE(InParty(*mage).Strength(), strength + 15);
}

TEST_F(SoulGemRulesTest, ARefusedFeedChangesNothing) {
  const SoulGemPtr target = GiveGem(), worn = WearGem(*mage), locked = GiveGem(), full = GiveGem();
  locked->SetLocked(true);
  // Level 5 is the cap of this gem, so the last case below is refused for the eater, while its
  // fodder is one that could be eaten.
  full->SetLevelState(5, 0, 1040);
  const std::tuple<SoulGemPtr, SoulGemPtr, std::string> cases[] = {{target, nullptr, "无效的魂晶"},
                                                                   {target, target, "不能选择自己作为素材"},
                                                                   {target, worn, "先卸下要作为素材的魂晶"},
                                                                   {target, locked, "已锁定，无法作为素材"},
                                                                   {full, target, "魂晶已满级"}};
  for (const auto& [eater, fodder, reason] : cases)
    EXPECT_EQ(SoulGemSystem::Feed(eater.get(), fodder.get()).FailReason, reason);
  // All four gems are still there, including the locked and the worn one.
  EXPECT_EQ(Player().soulGems.size(), 4u);
  EXPECT_EQ(target->InvestedExp, 0);
}

// --- Wearing

TEST_F(SoulGemRulesTest, AGemMovesBetweenWearersAndBothFeelIt) {
  const int mageBare = InParty(*mage).Constitution(), guardBare = InParty(*guard).Constitution();
  const SoulGemPtr moved = WearGem(*mage), replaced = WearGem(*guard);
  moved->SetLevelState(5, 0, 1040);
  EXPECT_TRUE(SoulGemSystem::Equip(moved.get(), guard->uid));
  // A slot holds one gem, so the one the guard wore comes off when the other arrives.
  EXPECT_FALSE(replaced->IsEquipped());
  // Equip has to update the old wearer too, or the mage would keep the constitution of a gem that
  // is gone.
  EXPECT_EQ(InParty(*mage).Constitution(), mageBare);
  EXPECT_EQ(InParty(*guard).Constitution(), guardBare + 10);

  EXPECT_FALSE(SoulGemSystem::Equip(moved.get(), Player().AddServant("Mouse", 1)->uid));
  EXPECT_FALSE(SoulGemSystem::Equip(moved.get(), "nobody"));
  EXPECT_TRUE(SoulGemSystem::Equip(moved.get(), moved->EquippedServantUid));
  // The two refused moves left the gem with the guard, and a move to its own wearer counts as
  // done.
  EXPECT_EQ(moved->EquippedServantUid, guard->uid);
}

TEST_F(SoulGemRulesTest, APresetTakesBackWhatIsLeftOfIt) {
  const SoulGemPtr kept = WearGem(*mage, {.slot = 0}), lent = WearGem(*mage, {.slot = 1});
  const SoulGemPtr lentToo = WearGem(*mage, {.slot = 2}), lost = WearGem(*mage, {.slot = 3});
  SoulGemSystem::SavePreset(mage.get(), 1);
  EXPECT_TRUE(SoulGemSystem::IsPresetActive(mage.get(), 1));
  // The guard now wears two gems of the mage's preset, which the preset may claim back.
  SoulGemSystem::Equip(lent.get(), guard->uid);
  SoulGemSystem::Equip(lentToo.get(), guard->uid);
  Player().RemoveSoulGemByUID(lost->UID);
  // These two gems are worn but not saved in the preset, so applying it has to take them off.
  WearGem(*mage, {.slot = 3});
  WearGem(*mage, {.slot = 5});
  // Slot 4 of the preset gets the uid of a gem made for slot 2, which can't be worn there.
  mage->SetPresetSlotUid(1, 4, GiveGem({.slot = 2})->UID);

  // The guard holds two of the gems but is named once.
  EXPECT_THAT(SoulGemSystem::GetPresetForeignOwners(mage.get(), 1), ElementsAre(guard->DisplayName()));
  // Three gems are put on: the kept one and both lent ones. Two are missing: the lost gem of slot
  // 3 and the one that doesn't fit slot 4.
  EXPECT_EQ(SoulGemSystem::ApplyPreset(mage.get(), 1), (SoulGemSystem::PresetOutcome{3, 2}));
  EXPECT_THAT(Player().GetEquippedSoulGems(mage->uid), ElementsAre(kept, lent, lentToo));
  // A preset with gaps isn't active, even right after it was applied.
  EXPECT_FALSE(SoulGemSystem::IsPresetActive(mage.get(), 1));
}

TEST_F(SoulGemRulesTest, TheGemsOfAPresetAreNoSpareOnes) {
  const SoulGemPtr saved = WearGem(*mage), pasted = GiveGem({.slot = 1}), spare = GiveGem({.slot = 1});
  EXPECT_TRUE(SoulGemSystem::SavePreset(mage.get(), 0));
  // The place in the list is the slot. The unknown uid in slot 0 doesn't stop the gem in slot 1
  // from being written.
  EXPECT_TRUE(SoulGemSystem::WritePreset(guard.get(), 2, std::vector<std::string>{"gone", pasted->UID}, "pasted"));
  EXPECT_FALSE(SoulGemSystem::SavePreset(mage.get(), 1)) << "they are locked already";
  // Taken off first, so that it isn't spared for being worn. The lock from the preset has to keep
  // it.
  SoulGemSystem::Unequip(saved.get());
  EXPECT_EQ(SoulGemSystem::CleanupGems(Player().soulGems), 1);
  EXPECT_THAT(Player().soulGems, ElementsAre(saved, pasted));
}

TEST_F(SoulGemRulesTest, AQuestionNamesTheGemWithTheMostWorkInIt) {
  SoulGemList gems = OfStars({1, 3, 2});
  EXPECT_EQ(SoulGemSystem::NameUpgraded(gems), "");
  gems[0]->SetLevelState(1, 0, 150);
  // The name has no count as long as one gem of the three is upgraded. With two, the ending counts
  // them both and still leaves out the third.
  EXPECT_EQ(SoulGemSystem::NameUpgraded(gems), "火·1号位 1★ 体质 Lv.1");
  gems[1]->SetLevelState(1, 0, 150);
  EXPECT_EQ(SoulGemSystem::NameUpgraded(gems), "火·1号位 3★ 体质 Lv.1 等2颗") << "of equals, the one with more stars";
  gems[1]->SetLevelState(5, 0, 1040);
  EXPECT_EQ(SoulGemSystem::NameUpgraded(gems), "火·1号位 3★ 体质 Lv.5 等2颗");
}

TEST_F(SoulGemRulesTest, CleanupSparesLockedWornAndFedGems) {
  const SoulGemList gems = GiveGems(5);
  gems[0]->SetLocked(true);
  SoulGemSystem::Equip(gems[1].get(), mage->uid);
  // A single point of experience is enough to count as fed, even at level 0.
  gems[2]->SetLevelState(0, 1, 1);
  EXPECT_EQ(SoulGemSystem::CleanupGems(gems), 2);
  // The list still holds the two gems that were cleaned up, and they must not be counted again.
  EXPECT_EQ(SoulGemSystem::CleanupGems(gems), 0);
  EXPECT_THAT(Player().soulGems, ElementsAre(gems[0], gems[1], gems[2]));
}

TEST_F(SoulGemRulesTest, SetsAndSubAffixesAreAppliedOnce) {
  // At 120 the 5 percent from the sub affix make exactly 6, with nothing to round.
  mage->SetAptitude(AttributeKey::Strength, 120);
  SoulGemSystem::RefreshOwner(mage->uid);
  // A copy on purpose, since InParty returns a reference that the next refresh would change.
  const CharacterAttributes bare = InParty(*mage);
  for (int slot = 0; slot < 6; ++slot)
    WearGem(*mage, {.slot = slot, .element = slot < 4 ? Fire : Ice, .main = Affix::DamageBonus});
  // The subs give strength and a Wood bonus, and the main affixes give damage. What is expected of
  // crit damage, defense and the Fire bonus therefore comes from the sets of four Fire and two Ice
  // gems.
  Player().soulGems[0]->AddSub({Affix::StrengthPercent, 5});
  Player().soulGems[0]->AddSub({Affix::ElementWood, 7});
  // The second pass must give the same numbers as the first. A refresh that built on the last
  // result would show 12 strength instead of 6.
  for (int pass = 0; pass < 2; ++pass) {
    SoulGemSystem::RefreshOwner(mage->uid);
    const CharacterAttributes& now = InParty(*mage);
    EXPECT_EQ(now.Strength(), bare.Strength() + 6);
    EXPECT_EQ(now.DamageBonus(), bare.DamageBonus() + 18);
    EXPECT_EQ(now.CritDamage(), bare.CritDamage() + 20);
    EXPECT_FLOAT_EQ(now.GetAttributeValueF(AttributeKey::Defense),
                    bare.GetAttributeValueF(AttributeKey::Defense) * 1.12f);
    EXPECT_EQ(now.GetElementBonusPercent(Fire), 20);
    EXPECT_EQ(now.GetElementBonusPercent(Wood), 7);
    EXPECT_EQ(now.GetElementBonusPercent(Ice), 0);
  }
}

// --- Fusion

TEST_F(SoulGemRulesTest, TheMaterialCapFollowsTheHighestClearedLevel) {
  EXPECT_EQ(SoulGemFuseSystem::GetMaterialStarCap(), 1);
  for (const auto [boss, cap] : {std::pair{9, 1}, {45, 3}, {100, 6}}) {
    const ClearedUpTo cleared(boss);
    EXPECT_EQ(SoulGemFuseSystem::GetMaterialStarCap(), cap);
  }
}

TEST_F(SoulGemRulesTest, ClearingALevelTakesNoFusionAway) {
  int cap = 1;
  // Walks through all levels and compares with the one before, so a dip between the levels of the
  // table above would be found.
  for (int level = 1; level <= 100; ++level) {
    Player().highestClearedLevel = level;
    EXPECT_GE(SoulGemFuseSystem::GetMaterialStarCap(), cap) << level;
    cap = SoulGemFuseSystem::GetMaterialStarCap();
  }
  EXPECT_EQ(cap, 6);
}

TEST_F(SoulGemRulesTest, TheFusionPreviewTellsTheChances) {
  // The chances fit 20 percent plus a sixth of 100 for each star above the base and minus as much
  // for one below: 20 + 16.7 gives 37, and 20 - 16.7 gives 3. From 7 stars there is no way up.
  const std::tuple<SoulGemList, int, int> cases[] = {{OfStars({3, 3, 3, 3, 3, 3}), 3, 20},
                                                     {OfStars({3, 3, 3, 3, 3, 4}), 3, 37},
                                                     {OfStars({3, 4, 4, 4, 4, 4}), 4, 3},
                                                     {OfStars({7}), 7, 0}};
  for (const auto& [materials, base, chance] : cases) {
    const FusePreview preview = SoulGemFuseSystem::Preview(materials);
    EXPECT_EQ(std::pair(preview.BaseStar, preview.UpChancePercent), std::pair(base, chance));
  }
  SoulGemList mixed;
  // Two of six make 33 percent and one of six makes 17. The larger shares come first, and equal
  // ones stand in the order in which the materials first show them.
  for (const ElementType element : {Dark, Ice, Fire, Fire, Ice, Light}) mixed.push_back(GiveGem({.element = element}));
  EXPECT_THAT(SoulGemFuseSystem::Preview(mixed).ElementPercents,
              ElementsAre(Pair(Ice, 33), Pair(Fire, 33), Pair(Dark, 17), Pair(Light, 17)));
}

TEST_F(SoulGemRulesTest, AFusionDrawsStarElementSlotAndMainAffix) {
  const ClearedUpTo cleared(100);
  for (int round = 0; round < 30; ++round) {
    SoulGemList materials = OfStars({2, 2, 2, 2, 3, 4});
    // Six different elements, so the element of the result tells which material was drawn.
    for (size_t i = 0; i < 6; ++i) materials[i]->Element = ElementType(i + 1);
    CommittedRng rng = Foresee("SoulGem:Fuse");
    // The base is 2. One star above it for the 3 and two for the 4 add half of 100 to the 20
    // percent, hence 0.7.
    const int star = rng.Value() < 0.7f ? 3 : 2;
    const ElementType element = materials[size_t(rng.Range(0, 6))]->Element;
    const int slot = rng.Range(0, 6);
    // The pool depends on slot and element, so the main affix can only be drawn after both. The
    // draws here have to follow the same order as the ones in Fuse.
    const std::vector<Affix> pool = SoulGemSystem::GetMainPool(slot, element);
    const Affix main = pool[size_t(rng.Range(0, int(pool.size())))];

    const auto [gem, upgraded] = SoulGemFuseSystem::Fuse(materials).value();
    EXPECT_EQ(std::tuple(gem->StarCap, gem->Element, gem->Slot, gem->MainAffix), std::tuple(star, element, slot, main));
    EXPECT_EQ(upgraded, star == 3);
    // Six gems go and one stays from each round, so the bag grows by one.
    EXPECT_EQ(Player().soulGems.size(), size_t(round + 1));
  }
}

TEST_F(SoulGemRulesTest, OneBadMaterialStopsTheFusion) {
  const SoulGemList five = GiveGems(5);
  const SoulGemPtr locked = GiveGem(), gone = GiveGem();
  locked->SetLocked(true);
  Player().RemoveSoulGemByUID(gone->UID);
  EXPECT_FALSE(SoulGemFuseSystem::Fuse(five));
  // In turn: a gem used twice, a locked one, one no longer owned, a worn one, one above the star
  // cap of 1, and none at all.
  for (const SoulGemPtr& sixth : {five[0], locked, gone, WearGem(*mage), GiveGem({.star = 2}), SoulGemPtr()}) {
    SoulGemList materials = five;
    materials.push_back(sixth);
    EXPECT_FALSE(SoulGemFuseSystem::Fuse(materials));
  }
  // The five, the locked one, the worn one and the 2 star gem are still owned. A failed fusion
  // uses up nothing.
  EXPECT_EQ(Player().soulGems.size(), 8u);
}

TEST_F(SoulGemRulesTest, ABatchGroupsByElementThenMixesTheRest) {
  const ClearedUpTo cleared(45);
  const SoulGemList three = OfStars({3}), twos = GiveGems(6, {.star = 2}), ones = GiveGems(6);
  SoulGemList mixed = GiveGems(5, {.element = Ice});
  mixed.push_back(three[0]);
  // A sixth 1 star Ice gem would complete a group of its own, but this one has been fed, so the
  // plan leaves it out. The next one is above the cap of 3 stars.
  GiveGem({.element = Ice})->SetLevelState(1, 0, 150);
  GiveGem({.star = 4, .element = Ice});
  const FusePlan plan = SoulGemFuseSystem::BuildBatchPlan(Player().soulGems);
  // Two groups share star and element. The five Ice gems that are left over are filled up with the
  // 3 star Fire gem, and the groups run from low stars to high.
  EXPECT_THAT(plan, ElementsAre(ones, twos, mixed));
  // Locked after the plan was made, so FuseBatch has to check again. That group is skipped whole
  // and the other two are fused.
  twos[3]->SetLocked(true);
  EXPECT_EQ(SoulGemFuseSystem::FuseBatch(plan).size(), 2u);
  EXPECT_TRUE(std::ranges::all_of(twos, Owned));
}

TEST_F(SoulGemRulesTest, ABatchTakesTheThousandLowestGems) {
  const ClearedUpTo cleared(45);
  // The 2 star gems come first in the bag, so taking the first thousand as they lie there would
  // pick them up.
  GiveGems(300, {.star = 2});
  GiveGems(1000);
  const FusePlan plan = SoulGemFuseSystem::BuildBatchPlan(Player().soulGems);
  // 1000 / 6 gives 166 groups and leaves 4 gems over. All 1300 would give 216.
  EXPECT_EQ(plan.size(), 166u);
  EXPECT_EQ(plan.back().back()->StarCap, 1);
}

// --- Devouring

TEST_F(SoulGemRulesTest, DevouringIsRefusedInOrder) {
  const auto mouse = Player().AddServant("Mouse", 1), fallen = Player().AddServant("Mouse", 1);
  fallen->SetDead(true);
  const SoulGemPtr locked = GiveGem(), high = GiveGem({.star = 2});
  locked->SetLocked(true);
  // Several rows break more than one rule, and the reason shows which is tested first: the mage's
  // gem is locked too, but the answer is about the mage.
  const std::tuple<Servant*, SoulGemPtr, std::string> cases[] = {{mouse.get(), nullptr, "无效的魂晶"},
                                                                 {mage.get(), locked, "只有魔物可以吞噬魂晶"},
                                                                 {fallen.get(), locked, "阴亡的魔物无法吞噬魂晶"},
                                                                 {mouse.get(), WearGem(*mage), "先卸下要吞噬的魂晶"},
                                                                 {mouse.get(), locked, "已锁定，无法吞噬"},
                                                                 {mouse.get(), high, "阶级不足，当前最高可吞噬1★魂晶"}};
  for (const auto& [servant, gem, reason] : cases) {
    EXPECT_EQ(SoulGemDevourSystem::GetDevourError(servant, gem.get()), reason);
    EXPECT_FALSE(SoulGemDevourSystem::RollDevour(servant, gem.get()));
  }
  mouse->SetRank(9);
  // A high rank doesn't raise the limit above 7, the highest star a gem has here.
  EXPECT_EQ(SoulGemDevourSystem::GetMaxStar(mouse.get()), 7);
}

TEST_F(SoulGemRulesTest, ChoicesAreThreeTypesAndThenThreeRarities) {
  std::map<std::pair<Affix, SoulGemRarity>, float> values;
  for (int round = 0; round < 5000; ++round) {
    // The order matters: Foresee spends a draw of the player's stream and copies it, and rng then
    // goes on from that same state.
    CommittedRng mirror = Foresee("test"), rng = Player().GetRng("test");
    const std::vector<DevourChoice> choices = SoulGemDevourSystem::RollChoices(Wood, 5, rng);
    ASSERT_EQ(std::set({choices[0].Type, choices[1].Type, choices[2].Type}).size(), 3u);
    // Three types are drawn without putting them back, from 18, 17 and 16. The mirror spends these
    // draws to reach the rarities.
    for (int left = 18; left > 15; --left) mirror.Range(0, left);
    for (const DevourChoice& choice : choices) {
      const int roll = mirror.Range(0, 100);
      // Counts the borders passed: a roll of 70 passes 42 and 68 and gives rarity 2. The five
      // shares are 42, 26, 17, 11 and 4 percent.
      ASSERT_EQ(int(choice.Rarity), (roll >= 42) + (roll >= 68) + (roll >= 85) + (roll >= 96));
      values[{choice.Type, choice.Rarity}] = choice.Value;
    }
  }
  // All 18 types have to turn up in all 5 rarities. The 15000 choices make about 833 per type, of
  // which the rarest 4 percent are still some 33.
  EXPECT_EQ(values.size(), 18u * 5);
  for (const auto [type, value] :
       {std::pair{Affix::Strength, 45}, {Affix::StrengthPercent, 27}, {Affix::HpFlat, 270}, {Affix::ElementWood, 45}})
    EXPECT_FLOAT_EQ((values[{type, SoulGemRarity::Gold}]), float(value));
}

TEST_F(SoulGemRulesTest, ADevouredAffixLandsInTheGemsSlot) {
  const auto mouse = Player().AddServant("Mouse", 1);
  mouse->SetAptitude(AttributeKey::Agility, 85);
  // The mouse has to be in the party before InParty can read its attributes.
  DataManager::GetExploreData().AssignSlot(2, mouse->uid);
  const float bare = InParty(*mouse).GetAttributeValueF(AttributeKey::Agility);
  const SoulGemPtr gem = GiveGem({.slot = 3, .element = Dark});
  DevourRollResult roll = SoulGemDevourSystem::RollDevour(mouse.get(), gem.get()).value();
  // A gem is rolled once. The second roll is refused although no choice has been made yet.
  EXPECT_FALSE(SoulGemDevourSystem::RollDevour(mouse.get(), gem.get()));
  // Both lie outside the three choices 0 to 2, and nothing is devoured.
  for (const int invalid : {-1, 3}) SoulGemDevourSystem::CommitDevour(mouse.get(), roll, invalid);
  EXPECT_EQ(mouse->DevouredCount(), 0);

  // Replaces a drawn choice with a known one, so the result can be foretold: 10 percent of 85
  // agility is 8.5.
  roll.Choices[1] = {Affix::AgilityPercent, 10, SoulGemRarity::Blue};
  // The second commit of the same roll must add nothing.
  for (int pass = 0; pass < 2; ++pass) SoulGemDevourSystem::CommitDevour(mouse.get(), roll, 1);
  EXPECT_THAT(mouse->GetAllDevoured(),
              ElementsAre(DevouredGem{3, Affix::AgilityPercent, 10, SoulGemRarity::Blue, Dark, 1}));
  EXPECT_FLOAT_EQ(InParty(*mouse).GetAttributeValueF(AttributeKey::Agility), bare + 8.5f);
}

}  // namespace
}  // namespace sixfold
