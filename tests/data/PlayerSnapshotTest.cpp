// What loading repairs, drops and converts.
#include "data/ConfigManager.h"
#include "data/SaveGame.h"
#include "data/Servant.h"
#include "data/SoulGem.h"
#include "data/configs/ConfigTables.h"
#include "engine/platform/Preferences.h"

namespace sixfold {
namespace {

using testing::ElementsAre;
using testing::Pair;

class PlayerSnapshot : public SaveGame {
 protected:
  // The text goes straight into a PlayerSave, past files and envelopes, so these tests see only
  // what LoadSnapshot makes of it. A key that the JSON leaves out arrives with the default of
  // PlayerSave.
  void LoadPlayer(std::string_view json) {
    PlayerSave save;
    ReadJson(json, save);
    Player().LoadSnapshot(save);
  }
};

TEST_F(PlayerSnapshot, BringsNumbersIntoRange) {
  struct Case {
    const char* json;
    // A pointer to a member lets one table check many fields, as long as each of them is an int.
    int PlayerData::* field;
    int loaded;
  };
  // Only the first row names its type. The bare brace lists after it have none, so the element
  // type of the whole list is deduced from that row.
  for (const auto& [json, field, loaded] : {
           // Some limits depend on another field: 5 free trials are cut to the 3 used today,
           // vipClaimLevel 0 becomes 1 only beside a claim day, and the pending bounty 42 is
           // dropped because there is just one slot, which 0 does point to. Day stamp 99999 stays,
           // 100000 falls to 0. A negative lucky666DayStateScore is a proper value and stays.
           Case{R"({"gold":-5})", &PlayerData::gold, 0},
           {R"({"hybridFusionPityCount":150})", &PlayerData::hybridFusionPityCount, 99},
           {R"({"slimeChainMask":255})", &PlayerData::slimeChainMask, 127},
           {R"({"backpackCapacity":0})", &PlayerData::backpackCapacity, 9},
           {"{}", &PlayerData::highestClearedLevel, -1},
           {R"({"freeSummonDayStamp":99999})", &PlayerData::freeSummonDayStamp, 99999},
           {R"({"freeSummonDayStamp":100000})", &PlayerData::freeSummonDayStamp, 0},
           {R"({"vipClaimDay":1,"vipClaimLevel":0})", &PlayerData::vipClaimLevel, 1},
           {R"({"vipClaimDay":0,"vipClaimLevel":0})", &PlayerData::vipClaimLevel, 0},
           {R"({"arenaPendingChallenge":99})", &PlayerData::arenaPendingChallenge, -1},
           {R"({"arenaPendingChallenge":3})", &PlayerData::arenaPendingChallenge, 3},
           {R"({"bountyPendingChallenge":42,"bountySlots":[{}]})", &PlayerData::bountyPendingChallenge, -1},
           {R"({"bountyPendingChallenge":0,"bountySlots":[{}]})", &PlayerData::bountyPendingChallenge, 0},
           {R"({"adventureRank":9})", &PlayerData::adventureRank, 7},
           {R"({"adventureAchievedMask":255,"adventureClaimedMask":63})", &PlayerData::adventureClaimedMask, 31},
           {R"({"demonTrialUsedToday":3,"demonTrialFreeUsedToday":5})", &PlayerData::demonTrialFreeUsedToday, 3},
           {R"({"lucky666DayStateScore":-4})", &PlayerData::lucky666DayStateScore, -4},
       }) {
    // The rows share one player, so a load must also overwrite what the row before left, as with
    // arenaPendingChallenge, which goes from -1 to 3.
    LoadPlayer(json);
    EXPECT_EQ(Player().*field, loaded) << json;
  }
  LoadPlayer(
      R"({"demonTrialBestPhaseByElement":[2,-9,1,1,1,1,1,8,8],"levelStars":[{"levelId":"1","stars":9},{"levelId":"","stars":1}],
                 "blessings":[{"type":2,"battles":50},{"type":77,"battles":1}],"bossCores":[{"coreType":-1,"count":1},{"coreType":1,"count":2}]})");
  // Nine phases are given and seven kept, with -9 raised to -1. The lists below drop an entry
  // whose key is unusable, such as an empty level id, blessing type 77 or core type -1, but repair
  // a bad amount beside a good key: 50 battles become 10.
  EXPECT_THAT(Player().demonTrialBestPhaseByElement, ElementsAre(2, -1, 1, 1, 1, 1, 1));
  EXPECT_THAT(Player().levelStars, ElementsAre(Pair("1", 1)));
  EXPECT_THAT(Player().blessingBattles, ElementsAre(Pair(BlessingType::Fire, 10)));
  EXPECT_THAT(Player().bossCores, ElementsAre(Pair(CoreType::HardShell, 2)));
}

TEST_F(PlayerSnapshot, BringsLevelsAndKindsIntoRange) {
  LoadPlayer(R"({"bountySlots":[{"difficulty":77,"taskType":-1}],"soulGems":[{"uid":"g","starCap":3,"level":9999}],
    "servants":[{"uid":"1","characterId":"Wolf","level":-5,"exp":-5},{"uid":"2","characterId":"Wolf","level":9999}]})");
  EXPECT_EQ(Player().bountySlots.at(0).difficulty, BountyDifficulty::Low);
  EXPECT_EQ(Player().bountySlots.at(0).taskType, BountyTaskType::Hunt);
  Player().bountySlots[0].taskType = BountyTaskType::Challenge;
  // Enums are stored as numbers, here Challenge as 2 and Low as 0, so renumbering them would
  // change the meaning of saves already written.
  EXPECT_THAT(WriteJson(Player().ToSnapshot()), testing::HasSubstr(R"("taskType":2,"difficulty":0)"));
  EXPECT_EQ(Player().soulGems.at(0)->Level, 15);
  EXPECT_EQ(std::pair(Player().servants.at(0)->level, Player().servants.at(0)->exp), std::pair(1, 0));
  EXPECT_EQ(Player().servants.at(1)->level, ConfigManager::GetMaxLevel());
}

TEST_F(PlayerSnapshot, ConvertsWhatOlderVersionsWrote) {
  LoadPlayer(R"({"astralPityCount":12})");
  EXPECT_EQ(Player().GetSummonPity("Astral"), 12);
  // The old field is written as 0 once its 12 has moved to the pity of Astral, so the next load
  // finds nothing left to move.
  EXPECT_EQ(Player().ToSnapshot().astralPityCount, 0);
  // A save that says nothing of the prologue counts as one that has finished it, unlike a new
  // game, which starts with prologueSeen false.
  EXPECT_TRUE(Player().prologueSeen && Player().prologueTrialDone && Player().prologueAwakeningDone);

  // Progress found in the preferences is taken over instead. No key is set for the trial, so only
  // that flag comes back false.
  Preferences::SetInt("Prologue_Seen", 1);
  Preferences::SetInt("Prologue_Choice", 2);
  Preferences::SetInt("Prologue_AwakeningDone", 1);
  LoadPlayer("{}");
  EXPECT_TRUE(Player().prologueSeen && !Player().prologueTrialDone && Player().prologueAwakeningDone);
  EXPECT_EQ(Player().prologueChoice, CrystalChoice::Dark);
  // The fixture does not reset the preferences, so keys left here could reach later tests.
  for (const char* key : {"Prologue_Seen", "Prologue_Choice", "Prologue_AwakeningDone"}) Preferences::Delete(key);
}

// Each time again, the values would drift.
TEST_F(PlayerSnapshot, ConvertsSoulGemsOnce) {
  const auto affixes = [] {
    // The main affix has no value to compare, so a 0 fills its place in the list.
    std::vector<std::pair<SoulGemAffixType, int>> all{{Player().soulGems.at(0)->MainAffix, 0}};
    for (const SoulGemSubAffix& sub : Player().soulGems[0]->subs) all.emplace_back(sub.Type, sub.Value);
    return all;
  };
  using enum SoulGemAffixType;
  // Types and values are parallel lists. Five types against six values give five sub affixes, and
  // the last value is ignored.
  LoadPlayer(
      R"({"soulGems":[{"uid":"g","slot":9,"starCap":9,"mainAffix":6,"subTypes":[21,1,0,4,15],"subValues":[3,10,50,5,4,1]}]})");
  const auto converted = ElementsAre(Pair(Strength, 0), Pair(StrengthPercent, 5), Pair(HpFlat, 42), Pair(HpFlat, 30),
                                     Pair(SpeedFlat, 14), Pair(ElementFire, 3));
  EXPECT_THAT(affixes(), converted);
  EXPECT_EQ(Player().soulGems[0]->Slot, 5);
  EXPECT_EQ(Player().soulGems[0]->StarCap, 7);
  // The snapshot must let the loader tell a converted gem from an old one.
  Player().LoadSnapshot(Player().ToSnapshot());
  EXPECT_THAT(affixes(), converted);
}

TEST_F(PlayerSnapshot, OnlyThoseWhoMayWearGemsAndTrinkets) {
  LoadPlayer(
      R"({"servants":[{"uid":"mage","characterId":"InternMage"},{"uid":"wolf","characterId":"Wolf"},{"uid":"","characterId":"Wolf"}],
    "soulGems":[{"uid":"1","equippedServantUid":"mage"},{"uid":"2","equippedServantUid":"wolf"},{"uid":"3","equippedServantUid":"gone"},{"uid":""}],
    "trinkets":[{"trinketId":"A","rank":9,"wearerUid":"wolf"},{"trinketId":"B","wearerUid":"wolf"},{"trinketId":"C","wearerUid":"gone"}]})");
  std::vector<std::string> wearers;
  for (const auto& gem : Player().soulGems) wearers.push_back(gem->EquippedServantUid);
  // The gem without a uid is dropped. One whose wearer is unknown, or may not wear gems, is kept
  // but taken off.
  EXPECT_THAT(wearers, ElementsAre("mage", "", ""));
  EXPECT_THAT(Player().trinketRanks, ElementsAre(Pair("A", 6), Pair("B", 0), Pair("C", 0)));
  // A wolf may wear a trinket, but only one: A comes first, so B loses its wearer. Both still keep
  // their entry in trinketRanks.
  EXPECT_THAT(Player().trinketWearers, ElementsAre(Pair("A", "wolf")));
}

TEST_F(PlayerSnapshot, MonstersGetTheRankOfTheirAptitudeOnce) {
  const char* json =
      R"({"servants":[{"uid":"wolf","characterId":"Wolf","aptitude":[99,99,99,99,99,99]}],"monsterRankAutoCertifyDone":{0}})";
  // Six times 99 makes 594. Rank 40 asks for 900 percent of 65, which is 585; 920 percent would be
  // 598 and out of reach.
  LoadPlayer(Format(json, "false"));
  EXPECT_EQ(Player().servants.at(0)->rank, 40);  // 594 of an initial 65: 100 + 20 × 40 percent
  LoadPlayer(Format(json, "true"));
  // The flag says that the ranks were given before, so the rank missing from the JSON stays 0
  // whatever the aptitude.
  EXPECT_EQ(Player().servants.at(0)->rank, 0);
}

TEST_F(PlayerSnapshot, LocksTheGemsOfOldPresetsOnce) {
  const auto locked = [] {
    std::vector<bool> states;
    for (const auto& gem : Player().soulGems) states.push_back(gem->Locked);
    return states;
  };
  LoadPlayer(
      R"({"servants":[{"uid":"mage","characterId":"InternMage","gemPresetNames":["","",""],
    "gemPresetUids":["","","","","","","","saved","gone","","","","","","","","",""]}],"soulGems":[{"uid":"spare"},{"uid":"saved"}]})");
  // Only a gem that a preset names gets locked. The uid "gone" belongs to no gem and is passed
  // over.
  EXPECT_THAT(locked(), ElementsAre(false, true));
  Player().soulGems[1]->SetLocked(false);
  Player().LoadSnapshot(Player().ToSnapshot());
  EXPECT_THAT(locked(), ElementsAre(false, false)) << "the player has unlocked it";
}

TEST_F(PlayerSnapshot, TakesSkillsAndAptitudeOnlyWhereTheyBelong) {
  LoadPlayer(
      R"({"servants":[{"uid":"1","characterId":"InternMage","skillIds":["X"],"aptitude":[1,2,3,4,5],"gemPresetNames":["a","b","c"]},
    {"uid":"2","characterId":"Wolf","skillIds":["X"],"aptitude":[1,2,3,4,5,-6],"devourSlots":[3,9,1],"devourAffixTypes":[1,1,99],
     "devourValues":[1.5,2,3],"devourRarities":[1,1,1],"devourElements":[1,1,1],"devourStars":[1,1,1]}]})");
  const Servant &mage = *Player().servants.at(0), &wolf = *Player().servants.at(1);
  EXPECT_EQ(mage.skillIds.size(), 4u);
  // The mage's aptitude is not taken from the save: 18 is none of the five numbers given. The
  // wolf's is, with -6 raised to 0.
  EXPECT_EQ(mage.GetAptitude(AttributeKey::Intelligence), 18);
  EXPECT_EQ(mage.GetPresetName(0), "");
  EXPECT_THAT(wolf.skillIds, ElementsAre("X"));
  EXPECT_EQ(wolf.GetAptitude(AttributeKey::Agility), 5);
  EXPECT_EQ(wolf.GetAptitude(AttributeKey::Luck), 0);
  // Slot 9 and affix type 99 are both out of range, so of the three entries only the one in slot 3
  // is left.
  EXPECT_EQ(wolf.DevouredCount(), 1);
  EXPECT_EQ(wolf.GetDevoured(3)->Value, 1.5f);
}

// An update may take a character away, and the next one bring it back.
TEST_F(PlayerSnapshot, KeepsCharactersThatTheConfigurationDoesNotKnow) {
  const std::string gone = Player().servants[1]->uid;
  Player().AddServant("Wolf", 5)->SetSkills({"Learnt"});
  Player().AddServant("InternMage", 5);
  Player().AddSoulGem(SoulGem::Create(0, 1, SoulGemAffixType::Luck, ElementType::Fire));
  Player().soulGems[0]->SetEquipped(gone);
  Player().UnlockTrinket("A");
  Player().EquipTrinket("A", gone);
  Save(1);
  const std::string before = Text();
  {
    // While this override lives, InternMage is the only character known, so the wolf and the
    // guardian both vanish from the four servants.
    const ConfigOverride without({{"Assets/Configs/CharacterConfigs/T.json", R"({"characterId":"InternMage"})"}});
    EXPECT_EQ(Load(), 1);
    EXPECT_TRUE(Log::Has("FemaleGuardian", LogLevel::Warning));
    EXPECT_EQ(Player().servants.size(), 2u);
    EXPECT_EQ(Player().GetServantByUID(gone), nullptr);
    EXPECT_EQ(DataManager::GetExploreData().GetMembers().size(), 1u);
    // Saving in this state is the real trial: the file must carry along the characters that the
    // live records no longer show.
    Save(2);
  }
  EXPECT_EQ(Load(), 2);
  // Back to the gold that the first text was written with, so that it makes no difference below.
  Player().gold = 1;
  EXPECT_EQ(Player().GetServantByUID(gone)->characterId, "FemaleGuardian");
  const auto roster = [](const std::string& text) { return text.substr(0, text.find("\"warehouse\"")); };
  EXPECT_EQ(Difference(roster(before), roster(Text())), "");
  EXPECT_EQ(Player().soulGems.at(0)->EquippedServantUid, gone);
  EXPECT_EQ(Player().GetTrinketWearer("A"), gone);
}

TEST_F(PlayerSnapshot, DropsSkinsThatNoLongerExist) {
  const ConfigOverride configs({{"Assets/Configs/SkinConfigs/T.json", R"({"characterId":"Wolf","skinId":"W1"})"}});
  LoadPlayer(
      R"({"skinSelections":[{"characterId":"Wolf","skinId":"W1","dynamicDisplay":true},{"characterId":"Slime","skinId":"S1","dynamicDisplay":true}],
                 "unlockedSkins":[{"characterId":"Wolf","skinId":"W1"},{"characterId":"Wolf","skinId":"W2"}]})");
  // Only W1 of Wolf is configured. A dropped selection takes its dynamic display with it, so Slime
  // is in neither list.
  EXPECT_THAT(Player().skinSelections, ElementsAre(Pair("Wolf", "W1")));
  EXPECT_THAT(Player().skinDynamicDisplays, ElementsAre("Wolf"));
  EXPECT_THAT(Player().unlockedSkins, ElementsAre("Wolf|W1"));
}

TEST_F(PlayerSnapshot, ANewGameHasItsTwoCharactersAndFivePotions) {
  const auto& slots = DataManager::GetExploreData().GetSlots();
  ASSERT_EQ(Player().servants.size(), 2u);
  for (size_t i = 0; i < 2; ++i) {
    EXPECT_EQ(Player().servants[i]->characterId, i == 0 ? "InternMage" : "FemaleGuardian");
    EXPECT_EQ(Player().servants[i]->level, 1);
    // Stops the test before an empty slot is dereferenced in the next line.
    ASSERT_TRUE(slots[i]);
    EXPECT_EQ(slots[i]->uid, Player().servants[i]->uid);
  }
  EXPECT_THAT(Player().backpack, ElementsAre(Pair("HpPotionS", 3)));
  EXPECT_THAT(Player().warehouse, ElementsAre(Pair("HpPotionS", 2)));
  EXPECT_FALSE(Player().prologueSeen);
}

}  // namespace
}  // namespace sixfold
