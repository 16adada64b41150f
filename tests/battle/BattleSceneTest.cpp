/*
 * Plays battles from the step on the map to the scene that follows, and checks turns, assists,
 * swaps, catches, rewards, defeats and saves. The fixture replaces the configs with a tiny world,
 * and a test then calls Gather to form a party, Enter to walk into a fight and AwaitTurn to reach
 * the point where the player may act. From there it drives the running scene directly or through
 * the battle's events, and reads the outcome from the explore data, the player or a reloaded save.
 * Party, player and rally count live in static managers, so the fixture's constructor sets them up
 * anew for each test. The advice after a lost boss fight is checked apart from this, on a bare
 * TestBattle with a table of cases.
 */
#include "battle/BattleScene.h"

#include <gtest/gtest.h>

#include <set>

#include "battle/BattleEvents.h"
#include "battle/BattleSettings.h"
#include "battle/buffs/Shields.h"
#include "battle_ui/InstructionController.h"
#include "battle_ui/PnlBattle.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/DataManager.h"
#include "data/SaveEnvelope.h"
#include "data/SaveFile.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "data/SoulGem.h"
#include "data/Tips.h"
#include "data/configs/ConfigTables.h"
#include "data/saves/GameSave.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "shell/UIManager.h"
#include "support/TestBattle.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

// Everybody looks the same; what they do differs. Dummies never act, so that the tests decide what happens.
#define LOOKS                                                            \
  R"("spritePath": "Assets/Sprites/Character/Human_Monster/Mouse.png",)" \
  R"("headPath": "Assets/Sprites/Head/Human_Monster/Head_Mouse.png",)"   \
  R"("initAttributes": {"Strength": 10, "Constitution": 10, "Agility": 10},)"
// LOOKS is spliced in by literal concatenation, so each character's JSON closes its raw string
// before the macro and opens a new one after it. Tiles are listed by row, since the maps are one
// wide: level 1 has nothing in row 0, one Mouse in row 1, two in row 2 and the boss Wolf in row 3;
// level 2 has the Wolf in row 1. Feast's second modifier lacks its value on purpose, for the test
// that looks for the logged complaint.
const std::vector<ConfigFile> kWorld = {
    {"Assets/Configs/CharacterConfigs/Test.json", "[{" LOOKS R"("characterId": "Hero", "skills": ["Strike"]},
      {)" LOOKS R"("characterId": "Cook", "assistSkill": "Feast"},
      {)" LOOKS R"("characterId": "Painter", "assistSkill": "Colours"},
      {)" LOOKS R"("characterId": "Caller", "skills": ["Call"]},
      {)" LOOKS R"("characterId": "Imp", "skills": ["Fury"]},
      {)" LOOKS R"("characterId": "Oak", "skills": ["Strike", "Bark"]},
      {)" LOOKS R"("characterId": "Smith", "assistSkill": "Plating"},
      {)" LOOKS R"("characterId": "Priest", "assistSkill": "Offering"},
      {)" LOOKS R"("characterId": "Druid", "assistSkill": "Gifts"},
      {)" LOOKS R"("characterId": "Mouse", "dropExp": 50, "dropGold": 10},
      {)" LOOKS R"("characterId": "Wolf", "isBoss": true, "dropGold": 100}])"},
    {"Assets/Configs/SkillConfigs/Test.json", R"([
      {"skillId": "Strike", "skillName": "猛击", "skillActions": [{"type": "CauseDamage", "param": "1000"}]},
      {"skillId": "Bark", "isPassive": true, "intent": "Buff", "skillActions": [{"type": "AddBuffToSelf", "param": "HardSkin,-1,15"}]},
      {"skillId": "Colours", "isAssist": true, "assistEffects": [{"type": "RandomElementOnce"}]},
      {"skillId": "Call", "isPassive": true, "intent": "Buff", "skillActions": [{"type": "Summon", "param": "character,Imp,1"}]},
      {"skillId": "Fury", "isPassive": true, "intent": "Attack", "skillActions": [{"type": "ChargeSp", "param": "10"}]},
      {"skillId": "Feast", "skillName": "盛宴", "isAssist": true, "assistAllFront": true, "assistEffects": [
        {"type": "Modifier", "param": "MaxHp,20%"}, {"type": "Modifier", "param": "MaxHp"}]},
      {"skillId": "Plating", "skillName": "淬甲", "isAssist": true, "assistEffects": [{"type": "RoundShield", "param": "5,10"}]},
      {"skillId": "Offering", "skillName": "献祭", "isAssist": true, "assistEffects": [{"type": "SacrificeSp", "param": "50,30"}]},
      {"skillId": "Gifts", "isAssist": true, "assistEffects": [
        {"type": "Buff", "param": "LifeBloom,20:50"}, {"type": "Buff", "param": "FeignDeathWatch,35"}]}])"},
    {"Assets/Configs/LevelConfigs/Test.json",
     R"([{"levelId": "1", "regionId": "GrassLand", "map": {"width": 1, "height": 4, "tiles": [
      {}, {"type": "Enemy", "enemies": [{"enemyId": "Mouse", "level": 1}]},
      {"type": "Enemy", "enemies": [{"enemyId": "Mouse", "level": 1}, {"enemyId": "Mouse", "level": 1}]},
      {"type": "Boss", "enemies": [{"enemyId": "Wolf", "level": 1}]}]}},
      {"levelId": "2", "regionId": "GrassLand", "map": {"width": 1, "height": 2, "tiles": [
      {}, {"type": "Boss", "enemies": [{"enemyId": "Wolf", "level": 1}]}]}}])"}};

// All panels but those that follow a battle: what their buttons do has to happen anyway.
ConfigFile OtherPanels() {
  // The three panels left out cannot be opened, so tests that reach them announce the error with
  // ExpectError, and must still arrive at the next scene.
  std::vector<UIConfig> panels;
  for (const UIConfig* panel : ConfigManager::Tables().ui.list)
    if (panel->UIName != "PnlWin" && panel->UIName != "PnlResult" && panel->UIName != "PnlLose")
      panels.push_back(*panel);
  return {"Assets/Configs/UIConfigs/Test.json", WriteJson(panels)};
}

class BattleSceneTest : public testing::Test {
 protected:
  // Members are constructed before this body runs, so the configs are already replaced and the
  // game has started when the data is initialised.
  BattleSceneTest() {
    Node::Create("GameManager")->Add<GameManager>()->SetEnabled(false);  // it would go on to the title
    DataManager::InitData();
    // The rally count of lost boss fights is static and would otherwise carry over from one test
    // to the next, giving its party a buff.
    BattleScene::ResetRally();
  }
  static ExploreData& Explore() { return DataManager::GetExploreData(); }
  static BattleScene& Scene() { return *BattleScene::Current(); }

  // The position in the list is the slot: 0 to 2 are the front row and 3 to 5 the rear, where an
  // assist helps the slot before it (3 helps 0, 4 helps 1). An empty string leaves its slot free.
  // Servants join at level 20, which the expected numbers of some tests rely on.
  void Gather(const std::vector<std::string>& party, const char* level = "1") {
    std::vector<std::string> uids;
    for (const std::string& id : party) uids.push_back(id.empty() ? "" : Player().AddServant(id, 20)->UID());
    Explore().InitTeam(uids);
    Explore().LoadLevel(level);
  }
  // On the map's row of that number.
  void Enter(int row) {
    // The party is put one row short and then takes a real step into column 0, so Enter(3) starts
    // from y = 2. That row is also where a lost or abandoned fight returns it to. A failed ASSERT
    // in here leaves only this helper, not the test that called it.
    Explore().SetPlayerPosDirect({0, row - 1});
    ExploreStepResult step;
    ASSERT_TRUE(Explore().TryStep(0, step));
    GameManager::SwitchScene("Battle");
    ASSERT_TRUE(game.WaitForScene("Battle"));
  }
  // Only looks whether the commands are showing, so it returns at once if they still show from the
  // turn before.
  bool AwaitTurn() {  // the player's
    return game.WaitFor(
        [] {
          const auto* skills = World::Get().FindFirst<InstructionController>();
          return skills && skills->IsShowing();
        },
        10);
  }
  // Needed before a test acts without using the menu; otherwise the next AwaitTurn could be
  // satisfied by the old one instead of a new turn.
  static void HideSkills() { World::Get().FindFirst<InstructionController>()->HideInstructions(); }
  static void Pick(const char* skillId) {
    HideSkills();
    EventManager::FireEvent(BattleEvents::SelectSkill, std::string(skillId));
  }
  static void Skip() { UIManager::FetchPanel<PnlBattle>()->OnBtnSkipClick(); }
  // Looks the slot up on each call, so after a swap the same number means whoever stands there
  // now. The slot must be occupied.
  static CharacterAttributes& Of(int slot) { return Explore().GetSlots()[size_t(slot)]->battleAttributes; }

  // Declaration order matters: the world is in place before OtherPanels reads the tables, and both
  // overrides are there before the game starts.
  ConfigOverride configs{kWorld}, panels{{OtherPanels()}};
  TestGame game{TestGame::Start::Empty};
};

TEST_F(BattleSceneTest, ABosssFlamesComeAndGoGradually) {
  Gather({"Hero"}, "2");
  Enter(1);
  const Node& flames = *Scene().GetEnemies().front()->GetNode().Find("Shadow/BossAura");
  // An inactive node counts as 0 and one without a CanvasGroup above it as 1, so that a sudden
  // switch on or off shows up as a jump.
  const auto strength = [&] {
    const CanvasGroup* group = flames.GetAbove<CanvasGroup>();
    return !flames.ActiveInTree() ? 0 : group ? group->Alpha() : 1;
  };
  float last = strength();
  // At each check, exchange stores the current strength in last and hands back the previous one,
  // so the difference is the change since the last check. A jump from 0 to 1 would fail the limit
  // of 0.2, while a fade passes in small steps and has to reach the end value exactly.
  const auto watchUntil = [&](float end) {
    return game.WaitFor([&] {
      EXPECT_LT(std::abs(strength() - std::exchange(last, strength())), 0.2f);
      return last == end;
    });
  };
  EXPECT_TRUE(watchUntil(1));
  ASSERT_TRUE(AwaitTurn());
  Scene().GetEnemies().front()->Die();
  EXPECT_TRUE(watchUntil(0));
}

// One hero meets two mice that do nothing, so the turns run hero, mouse, mouse, hero, and the
// fourth start belongs to the first actor again.
TEST_F(BattleSceneTest, KeepsThePaceOfTurns) {
  Gather({"Hero"});
  std::vector<std::string> actors;
  std::vector<double> times;
  // Listening starts before the battle is entered, or the first turn would be missed and the
  // counts below would be off by one.
  EventManager::AddListener(BattleEvents::TurnStart, EventListener([&](const EventParam& uid) {
                              actors.push_back(std::any_cast<std::string>(uid));
                              times.push_back(Time::Now());
                            }));
  Enter(2);
  const double start = Time::Now();
  ASSERT_TRUE(AwaitTurn());
  EXPECT_NEAR(Time::Now() - start, 1.4, 0.1) << "the intro, then that of the turn";
  const double skipped = Time::Now();
  Skip();
  ASSERT_EQ(actors.size(), 2u) << "the player's own turn is followed at once";
  ASSERT_TRUE(AwaitTurn());
  ASSERT_EQ(actors.size(), 4u);
  EXPECT_EQ(actors[3], actors[0]);
  // The first mouse's turn starts with the skip itself, so the second one's start measures one
  // idle turn of 0.9 and the hero's next start measures two, 1.8.
  EXPECT_NEAR(times[2] - skipped, 0.9, 0.05);
  EXPECT_NEAR(times[3] - skipped, 1.8, 0.1);
}

// The Caller's passive skill brings an Imp, whose own passive gives 10 SP. Having exactly 10 shows
// that the Imp's skill did run, though it joined late, and did not run twice.
TEST_F(BattleSceneTest, PassiveSkillsActOnceAlsoOfThoseWhomTheyCall) {
  Gather({"Caller"});
  Enter(2);
  ASSERT_TRUE(AwaitTurn());
  ASSERT_EQ(Scene().GetAllies().size(), 2u);
  EXPECT_EQ(Scene().GetAllies()[1]->BattleAttributes().Sp(), 10);
}

TEST_F(BattleSceneTest, AWonBattlePaysAndLeavesNoTrace) {
  Player().MarkLevelCleared("5");
  Gather({"Hero", "", "", "Cook"});
  // At level 1 even a small reward is visible. The members are initialised again after the change,
  // before maxHp is taken as the base for the Cook's 20%.
  Explore().GetSlots()[0]->boundServant->level = 1;
  Explore().InitMembers();
  const int maxHp = Of(0).MaxHp();
  Enter(1);
  const Ref<BattleScene> first = BattleScene::Current();
  EXPECT_EQ(Scene().GetEnemies()[0]->GetNode().Parent()->name, "Middle") << "a lone enemy's place";
  ASSERT_TRUE(AwaitTurn());
  EXPECT_EQ(Of(0).MaxHp(), RoundToInt(float(maxHp) * 1.2f));
  EXPECT_EQ(Of(0).Hp(), Of(0).MaxHp()) << "who was whole stays whole";
  EXPECT_TRUE(Log::Has("援助技能 Feast 效果参数无效（参数需为\"键,值\"格式）：MaxHp"));

  Character* hero = Scene().CurrentAlly();
  // Raises the gold by 40%. The Mouse's 10 become 11 at level 1, and 40% of that is 4.4, of which
  // 4 are paid, so the player ends with 15.
  hero->GetBuffController().AddBuff(BuffId::GoldFortune, hero, nullptr, 9, "40");
  game.ExpectError("PnlWin");
  Pick("Strike");
  ASSERT_TRUE(game.WaitForScene("Explore"));
  // The Cook's bonus lasts for the battle only: the battle attributes are back at the servant's
  // own maximum.
  EXPECT_EQ(Of(0).MaxHp(), Explore().GetSlots()[0]->attributes.MaxHp());
  EXPECT_EQ(Player().Gold(), 11 + 4);
  // Level 1 without experience makes exactly 100 here. Counting a level as 100 lets the check hold
  // too if the reward led to a level-up that left little or no experience over.
  EXPECT_GT(Explore().GetSlots()[0]->boundServant->exp + 100 * Explore().GetSlots()[0]->boundServant->level, 100);
  EXPECT_FALSE(Explore().GetPendingEnemies());
  // Reads everything back from the file, so the gold and the scene must have been saved and not
  // merely changed in memory.
  ASSERT_TRUE(SaveManager::Load());
  EXPECT_EQ(SaveManager::LoadedSceneId(), "Explore");
  EXPECT_EQ(Player().Gold(), 15);
}

TEST_F(BattleSceneTest, ASummonThatFadesAfterTheEndChangesNothing) {
  Gather({"Hero", "", "", "Cook"});
  // Taken before the battle, thus without the Cook's 20%. The same value is expected at the end,
  // so a despawn that applied the assists once more would be noticed.
  const int maxHp = Of(0).MaxHp();
  Enter(1);
  ASSERT_TRUE(AwaitTurn());
  ASSERT_TRUE(Scene().TrySummon(Scene().CurrentAlly(), CharacterData::Create("Mouse", 1, "summon")));
  const Ref<Character> summon = Scene().FindCharacterByUid("summon");
  // Kills the summon just before the battle ends, so that its removal falls into the time after
  // the party's attributes have been put back.
  summon->TakeDamage(1000);
  game.ExpectError("PnlWin");
  Scene().ForceBattleEnd(true);
  ASSERT_TRUE(summon) << "it fades for a moment";
  Scene().DespawnSummon(summon.Get());
  EXPECT_EQ(Of(0).MaxHp(), maxHp);
  ASSERT_TRUE(game.WaitForScene("Explore"));
}

// An element that an assist has given is not what a buff gives back in the end.
TEST_F(BattleSceneTest, ElementsAreTheirOwnAgain) {
  Gather({"Hero", "", "", "Painter"});
  Enter(1);
  ASSERT_TRUE(AwaitTurn());
  Character* hero = Scene().CurrentAlly();
  EXPECT_NE(hero->Data()->GetElement(), ElementType::None);
  // By now the Painter has given a random element, and the buff puts Reality on top of it. Undoing
  // the buff alone would bring back the Painter's element, but the hero must end with None, its
  // own.
  hero->GetBuffController().AddBuff(BuffId::ElementTransform, hero, hero, 9, "Reality");
  // Shares ownership of the data, so it can be read after the end whatever becomes of the
  // character.
  const std::shared_ptr<CharacterData> data = hero->Data();
  game.ExpectError("PnlWin");
  Scene().ForceBattleEnd(true);
  EXPECT_EQ(data->GetElement(), ElementType::None);
  ASSERT_TRUE(game.WaitForScene("Explore"));
}

TEST_F(BattleSceneTest, ABeatenBossClearsTheLevel) {
  Gather({"Hero"});
  Explore().MarkAllExplored();
  Enter(3);
  EXPECT_FALSE(Scene().CanRetreat());
  ASSERT_TRUE(AwaitTurn());
  game.ExpectError("PnlWin");
  game.ExpectError("PnlResult");
  Pick("Strike");
  ASSERT_TRUE(game.WaitForScene("Town"));
  // All three stars are set: 1 + 2 + 4.
  EXPECT_EQ(Player().GetLevelStarMask("1"), 7);
  EXPECT_EQ(Player().Crystal(), 100);
  EXPECT_EQ(Player().ChaosCrystal(), 100);
  EXPECT_EQ(Player().Gold(), 110 + 100) << "the boss's, and the level's";
}

TEST_F(BattleSceneTest, AFallenMemberCostsTheSecondStar) {
  Gather({"Hero", "Hero"});
  Explore().MarkAllExplored();
  Enter(3);
  ASSERT_TRUE(AwaitTurn());
  // Far more than a level 20 servant can bear, so it falls at once. The star worth 2 is then
  // missing from the mask, which leaves 1 + 4.
  Scene().GetAllies()[1]->TakeDamage(100'000);
  game.ExpectError("PnlWin");
  game.ExpectError("PnlResult");
  Scene().ForceBattleEnd(true);
  EXPECT_EQ(Player().GetLevelStarMask("1"), 1 + 4);
}

TEST_F(BattleSceneTest, ALostBattleGoesBackToTheMap) {
  Gather({"Hero"});
  Enter(1);
  ASSERT_TRUE(AwaitTurn());
  game.ExpectError("PnlLose");
  // Damage alone is not followed by the defeat here; the skip ends the fallen hero's turn. Back on
  // the map the party is whole again and stands in row 0, before the step that led to the fight.
  Scene().GetAllies()[0]->TakeDamage(100'000);
  Skip();
  ASSERT_TRUE(game.WaitForScene("Explore"));
  EXPECT_EQ(Of(0).Hp(), Of(0).MaxHp());
  EXPECT_EQ(Explore().GetPlayerPos().y, 0);
}

TEST_F(BattleSceneTest, WhoLeavesIsAsBefore) {
  Gather({"Hero"});
  Of(0).SetHp(7);  // from the bag
  Enter(1);
  ASSERT_TRUE(AwaitTurn());
  // Brings the HP from 7 to 4. Retreating must restore the 7 that the hero came with, neither
  // keeping the wound nor healing it fully.
  Scene().GetAllies()[0]->TakeDamage(3);
  Scene().Retreat();
  EXPECT_FALSE(Scene().IsFighting());
  ASSERT_TRUE(game.WaitForScene("Explore"));
  EXPECT_EQ(Of(0).Hp(), 7);
  EXPECT_EQ(Explore().GetPlayerPos().y, 0);
}

TEST_F(BattleSceneTest, ARestartFightsAgainWithThePartyAsItWentIn) {
  Gather({"Hero", "Hero"});
  Of(1).SetHp(9);
  Enter(2);
  ASSERT_TRUE(AwaitTurn());
  // Both are hurt and then change places. The save must keep the new order but the old HP: slot 0
  // now holds the one that came with 9, not 4, and slot 1 the one that came whole.
  for (const Ref<Character>& ally : Scene().GetAllies()) ally->TakeDamage(5);
  EXPECT_EQ(Scene().SwapInBattle(0, 1), BattleScene::SwapResult::SameRowFree);
  // The save is written during a frame, so one has to pass before the file can be loaded.
  SaveManager::MarkDirty();
  game.Frame();
  ASSERT_TRUE(SaveManager::Load());
  EXPECT_EQ(SaveManager::LoadedSceneId(), "Battle");
  EXPECT_EQ(Of(0).Hp(), 9);
  EXPECT_EQ(Of(1).Hp(), Of(1).MaxHp());
  ASSERT_TRUE(Explore().GetPendingEnemies());
  EXPECT_EQ(Explore().GetPendingEnemies()->size(), 2u);
}

TEST_F(BattleSceneTest, TheTutorialsBossIsFoughtAgainWithMoreStrength) {
  Gather({"Hero"});
  Enter(3);
  // Each defeat adds 25 to the strength of the next attempt. There is still a single buff
  // afterwards, with the raised value, rather than one for each loss.
  for (const int percent : {25, 50}) {
    // The new fight is in a scene of the same name, so waiting for "Battle" would prove nothing.
    // The reference turns empty once the old scene is gone.
    const Ref<BattleScene> lost = BattleScene::Current();
    ASSERT_TRUE(AwaitTurn());
    Scene().Surrender();
    ASSERT_TRUE(game.TapThroughBubble());
    ASSERT_TRUE(game.WaitFor([&] { return !lost; }));
    ASSERT_TRUE(AwaitTurn());
    const auto& buffs = Scene().GetAllies()[0]->GetBuffController().GetAll();
    ASSERT_EQ(buffs.size(), 1u);
    EXPECT_EQ(buffs[0]->GetBuffId(), BuffId::RallyEmpowered);
    EXPECT_EQ(buffs[0]->ParamStr(), ToText(percent));
  }
}

TEST_F(BattleSceneTest, AnUnattendedRunFightsTheTutorialsBossAgainWithoutAdvice) {
  Gather({"Hero"});
  Explore().BeginIdleRun("1");
  Enter(3);
  const Ref<BattleScene> lost = BattleScene::Current();
  ASSERT_TRUE(game.WaitFor([] { return Scene().CurrentAlly(); }));
  Scene().ForceBattleEnd(false);
  // Between the two scenes there may be no current one, so Current() has to be tested before
  // Scene() dereferences it.
  ASSERT_TRUE(game.WaitFor([&] { return !lost && BattleScene::Current() && Scene().CurrentAlly(); }));
  EXPECT_TRUE(Scene().GetAllies()[0]->GetBuffController().HasBuff(BuffId::RallyEmpowered));
}

TEST_F(BattleSceneTest, TheTutorialsBossIsNotLostForEverByAFallenFrontRow) {
  // The only one in front has no HP left, while the healthy hero stands in the rear. The fight is
  // therefore lost without a turn, and the next attempt has to offer one or the player would be
  // stuck.
  Gather({"Hero", "", "", "", "Hero"});
  for (CharacterAttributes* fallen : {&Explore().GetSlots()[0]->attributes, &Explore().GetSlots()[0]->battleAttributes})
    fallen->SetHp(0);
  Enter(3);
  ASSERT_TRUE(game.TapThroughBubble());
  EXPECT_TRUE(AwaitTurn());
}

TEST_F(BattleSceneTest, WhoFallsAgainstABossIsDeadBeforeTheAdvice) {
  TestGame::MarkTutorialDone();  // a running guide would replace the advice
  Gather({"Hero", "Hero"}, "2");
  // Remembered by UID, because the fallen one is no longer among the members at the end.
  const std::string fallen = Explore().GetSlots()[0]->UID();
  Enter(1);
  ASSERT_TRUE(AwaitTurn());
  Scene().GetAllies()[0]->TakeDamage(100'000);
  Scene().Surrender();
  // One frame is enough for the save, and the advice has not been tapped away yet. Leaving the
  // game at this point must not bring the fallen servant back.
  game.Frame();
  ASSERT_TRUE(SaveManager::Load());
  EXPECT_EQ(SaveManager::LoadedSceneId(), "Town");
  EXPECT_TRUE(Player().GetServantByUID(fallen)->Dead());
  EXPECT_EQ(Explore().GetMembers().size(), 1u);
}

// Nobody is there to tap through the advice, or to see that the party is too weak.
TEST_F(BattleSceneTest, AnUnattendedRunEndsByItself) {
  // A lost boss fight of level 2 ends the run at once and costs the only member. The ordinary
  // fight of level 1 is tried again and given up after ten defeats, with the member still alive.
  const struct {
    const char* level;
    int row, defeats;
    size_t survivors;
  } cases[] = {{"2", 1, 1, 0}, {"1", 1, 10, 1}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.level);
    Gather({"Cook"}, c.level);
    Player().RecordIdleRoute(c.level, {0, 0, 0});
    Explore().BeginIdleRun(c.level);
    game.ExpectError("PnlResult");
    Enter(c.row);
    int defeats = 0;
    const bool isHome = game.WaitFor(
        [&] {
          // The condition plays as well as watches: whenever a battle is under way it kills the
          // party and ends the fight, until the run has brought itself to the town.
          BattleScene* scene = BattleScene::Current();
          if (scene && scene->IsFighting() && scene->GetBattleController()->IsActive()) {
            scene->GetAllies()[0]->TakeDamage(100'000);
            // Adds one only when the call did end the battle, so that the same defeat is not
            // counted twice.
            defeats += scene->ForceBattleEnd(false);
          }
          return World::Get().ActiveScene() == "Town";
        },
        120);
    EXPECT_TRUE(isHome);
    EXPECT_EQ(defeats, c.defeats);
    EXPECT_EQ(Explore().GetMembers().size(), c.survivors);
    EXPECT_EQ(Explore().GetIdleRoundResults().size(), 1u) << "for the summary";
  }
}

TEST_F(BattleSceneTest, WhoPausesOrLeavesAnIdleRunFightsByHand) {
  Gather({"Hero"});
  Player().MarkGuideCompleted("AutoBattle");
  // The route is a column for each step: three times 0 leads from row 0 to the boss in row 3.
  Player().RecordIdleRoute("1", {0, 0, 0});
  Explore().BeginIdleRun("1");
  // Enters a new fight and reports whether it plays by itself. It waits until the previous scene
  // is gone and the new one is set up; on the first call there is no previous scene, so that part
  // holds at once.
  const auto isAutomatic = [&] {
    const Ref<BattleScene> last = BattleScene::Current();
    Enter(1);
    EXPECT_TRUE(game.WaitFor([&] { return !last && BattleScene::Current() && Scene().IsInitOver(); }));
    return BattleSettings::IsAutoBattle();
  };
  EXPECT_TRUE(isAutomatic());
  Scene().Retreat();
  ASSERT_TRUE(game.WaitForScene("Explore"));
  // Long enough for an idle run that was still going to take its next step.
  game.Run(5);
  EXPECT_EQ(World::Get().ActiveScene(), "Explore") << "it has walked back into the fight";
  EXPECT_TRUE(Explore().IsIdlePaused());
  ASSERT_TRUE(SaveManager::Load());
  EXPECT_TRUE(Explore().IsIdlePaused());

  // The run still exists but is paused, so the fight is by hand. Resuming makes it automatic,
  // invalidating the run makes it manual again, and at last the player's setting alone decides.
  EXPECT_FALSE(isAutomatic());
  EXPECT_TRUE(AwaitTurn());
  Explore().SetIdlePaused(false);
  EXPECT_TRUE(isAutomatic());
  Explore().InvalidateIdle();
  EXPECT_FALSE(isAutomatic());
  BattleSettings::SetAutoBattle(true);
  EXPECT_TRUE(isAutomatic()) << "the player's own choice";
}

TEST(BossLoseTips, NameWhatWouldHaveHelpedAndCanBeDone) {
  using enum ElementType;
  // The rows go down the order in which advice is chosen, each ruling out what came before. A boss
  // with a tenth of its HP left is a close call, even for an ally 19 levels below; one with none
  // left is not. A gap of five levels (11 to 16) calls for levelling, four (11 to 15) do not. Then
  // come a better element, speed if the ally's agility is below the boss's 20, a spare soul gem,
  // and the general lines when nothing else applies.
  const struct {
    const char* ally;
    int playerLevel, allyLevel, allyAgility;
    ElementType element;
    int bossLevel;
    ElementType boss;
    float bossHp;
    bool hasSpareGem;
    std::span<const char* const> lines;
  } cases[] = {{"InternMage", 30, 1, 10, Fire, 20, Ice, 0.1f, true, Tips::BossLoseCloseCall},
               {"InternMage", 30, 11, 10, Fire, 16, Ice, 1, true, Tips::BossLoseLevelGap},
               {"InternMage", 11, 11, 10, Fire, 16, Ice, 1, true, Tips::BossLoseElement},  // nobody levels higher yet
               {"InternMage", 30, 11, 10, Fire, 15, Ice, 1, true, Tips::BossLoseElement},
               {"InternMage", 30, 11, 10, Fire, 15, Dark, 1, true, Tips::BossLoseSpeed},  // nobody owned is dark
               {"InternMage", 30, 11, 10, Fire, 15, Fire, 0, true, Tips::BossLoseSpeed},
               {"InternMage", 30, 11, 10, Fire, 15, Reality, 1, true, Tips::BossLoseSpeed},
               {"InternMage", 30, 11, 99, Fire, 15, None, 1, true, Tips::BossLoseSoulGem},
               {"InternMage", 30, 11, 99, Fire, 15, None, 1, false, Tips::BossLoseGeneral},
               {"BlueSlime", 30, 11, 99, Fire, 15, None, 1, true, Tips::BossLoseGeneral}};  // monsters wear none
  for (const auto& c : cases) {
    TestBattle battle;
    // Starts the player's data afresh, so that a gem or servant from one case cannot change the
    // advice of the next.
    DataManager::InitData();
    Player().highestClearedLevel = c.playerLevel;
    Player().AddServant("BlueSlime", 1);
    if (c.hasSpareGem) Player().AddSoulGem(SoulGem::Create(0, 3, SoulGemAffixType::HpFlat, Fire));
    // Without a boss in the battle the general advice is given. Comparing data() checks that it is
    // the very same list of lines, not one with equal text.
    EXPECT_EQ(battle.Scene().BuildBossLoseTipLines().data(), std::span(Tips::BossLoseGeneral).data());
    battle.AddAlly({.level = c.allyLevel,
                    .aptitude = CharacterAttributesConfig{.Agility = c.allyAgility},
                    .element = c.element,
                    .uid = Player().AddServant(c.ally, 1)->UID()});
    // An ordinary enemy far above the ally. If it were taken for the boss, the cases without a
    // level gap would fail.
    battle.AddEnemy({.level = 90});
    Enemy* boss = battle.AddEnemy({.level = c.bossLevel,
                                   .aptitude = CharacterAttributesConfig{.Constitution = 50, .Agility = 20},
                                   .element = c.boss});
    boss->Data()->isBoss = true;
    boss->BattleAttributes().SetHp(int(c.bossHp * float(boss->BattleAttributes().MaxHp())));
    EXPECT_EQ(battle.Scene().BuildBossLoseTipLines().data(), c.lines.data()) << &c - cases;
  }
}

TEST_F(BattleSceneTest, AssistsActEachRoundAndSacrificesArePaidOnce) {
  Gather({"Hero", "Hero", "", "Smith", "Priest"});
  Enter(2);
  ASSERT_TRUE(AwaitTurn());
  const int maxHp = Of(1).MaxHp();
  // 5 * 20 + 10 = 110, from the Smith behind slot 0.
  EXPECT_EQ(Of(0).Shield(), 110) << "five for each of twenty levels, and ten";
  EXPECT_EQ(Of(1).Hp(), maxHp - RoundToInt(float(maxHp) / 2));
  EXPECT_EQ(Of(1).Sp(), 30);

  // The second hero moves away from the Priest and keeps what it paid and got. The first now
  // stands before the Priest, but the sacrifice is not asked again in the same battle.
  EXPECT_EQ(Scene().SwapInBattle(0, 1), BattleScene::SwapResult::SameRowFree);
  EXPECT_EQ(Of(0).Sp(), 30);
  EXPECT_EQ(Of(0).Hp(), maxHp - RoundToInt(float(maxHp) / 2));
  EXPECT_EQ(Of(1).Sp(), 0) << "the price is paid, the SP given";
  EXPECT_EQ(Of(1).Hp(), maxHp);
  Skip();
  ASSERT_TRUE(AwaitTurn());
  Skip();
  ASSERT_TRUE(AwaitTurn());
  // The two skips end both heroes' turns, so this is the next round. The hero now before the Smith
  // has received its shield, and the one who moved to slot 1 still has 110, not 220.
  EXPECT_EQ(Of(0).Shield(), 110);
  EXPECT_EQ(Of(1).Shield(), 110);
}

TEST_F(BattleSceneTest, HelpInNeedComesOnceHoweverOftenTheRowIsRearranged) {
  Gather({"Hero", "Hero", "", "Druid"});
  Enter(2);
  ASSERT_TRUE(AwaitTurn());
  Character* hero = Scene().FindCharacterByUid(Explore().GetSlots()[0]->UID());
  const int maxHp = Of(0).MaxHp();
  // Leaves the hero exactly at the given share and returns what it regained beyond that. With 200
  // HP and 0.4 it is set to 81, the hit takes it to 80, and a heal of 20% makes the result 40.
  const auto hurtTo = [&](float share) {
    Of(0).SetHp(int(float(maxHp) * share) + 1);
    hero->TakeDamage(1);
    return Of(0).Hp() - int(float(maxHp) * share);
  };
  // 40% is below LifeBloom's 50 but above FeignDeathWatch's 35, so only the heal answers. The drop
  // to 30% then sets off the other.
  EXPECT_EQ(hurtTo(0.4f), int(float(maxHp) * 0.2f));
  hurtTo(0.3f);
  EXPECT_TRUE(hero->IsFeignDead());
  hero->GetBuffController().RemoveAllBuffs();

  // Moves only the neighbour, yet the row's assists are applied anew and the hero gets its
  // LifeBloom buff again. As the help has been used up, the next drop to 30% brings neither
  // healing nor feigned death.
  EXPECT_EQ(Scene().SwapInBattle(1, 2), BattleScene::SwapResult::SameRowFree);
  EXPECT_TRUE(hero->GetBuffController().HasBuff(BuffId::LifeBloom));
  EXPECT_EQ(hurtTo(0.3f), 0);
  EXPECT_FALSE(hero->IsFeignDead());
}

TEST_F(BattleSceneTest, WhoIsRevivedHasAllThatItBeganWith) {
  using enum BuffId;
  // A multiset, so that a buff given twice after the revival would not go unnoticed.
  const auto buffsOf = [](const Character* fighter) {
    std::multiset<BuffId> ids;
    for (const Shared<Buff>& buff : fighter->GetBuffController().GetAll()) ids.insert(buff->GetBuffId());
    return ids;
  };
  const auto expectTheSameAgain = [&](Character* fighter, const std::multiset<BuffId>& buffs) {
    // Compared after the revival as well: a bonus applied a second time would raise the maximum
    // even if the list of buffs looked right.
    const int maxHp = fighter->BattleAttributes().MaxHp();
    EXPECT_EQ(buffsOf(fighter), buffs);
    fighter->TakeDamage(100'000);
    EXPECT_TRUE(buffsOf(fighter).empty());
    fighter->Revive(0.5f);
    EXPECT_EQ(buffsOf(fighter), buffs);
    EXPECT_EQ(fighter->BattleAttributes().MaxHp(), maxHp);
  };
  // One earlier loss against this level's boss, so that the party enters with RallyEmpowered.
  // HardSkin comes from Oak's own passive skill and the other two from the Druid.
  BattleScene::AddRallyLoss("1");
  Gather({"Oak", "Hero", "", "Druid"});
  Enter(3);
  ASSERT_TRUE(AwaitTurn());
  expectTheSameAgain(Scene().GetAllies()[0].Get(), {HardSkin, RallyEmpowered, LifeBloom, FeignDeathWatch});
  Scene().Retreat();

  Gather({"Oak"}, "1N");
  Enter(2);
  ASSERT_TRUE(AwaitTurn());
  expectTheSameAgain(Scene().GetEnemies()[0].Get(), {NightEmpowered});
}

TEST_F(BattleSceneTest, ARestInTheRearBringsNoSecondBeginning) {
  Gather({"Hero", "Hero", "", "Hero"});
  const std::string wearer = Explore().GetSlots()[0]->UID();
  Player().UnlockTrinket("BattleStartTauntShield");
  Player().EquipTrinket("BattleStartTauntShield", wearer);
  Enter(2);
  // The first pass finds the trinket's shield of 10 from the start of the battle. Its two swaps
  // send the wearer to the rear and back, each costing a turn, and the second pass must find no
  // new shield.
  for (const int shield : {10, 0}) {
    ASSERT_TRUE(AwaitTurn());
    EXPECT_EQ(Of(0).Shield(), shield);
    for (int i = 0; i < 2; ++i) {
      ASSERT_TRUE(AwaitTurn());
      HideSkills();
      ASSERT_EQ(Scene().SwapInBattle(0, 3), BattleScene::SwapResult::CrossRowConsumed);
    }
    EXPECT_EQ(Explore().GetSlots()[0]->UID(), wearer);
  }
}

TEST_F(BattleSceneTest, SwapsAcrossTheRowsCostTheTurn) {
  using enum BattleScene::SwapResult;
  Gather({"Hero", "", "", "Cook", ""});
  Enter(2);
  ASSERT_TRUE(AwaitTurn());
  EXPECT_EQ(Scene().SwapInBattle(1, 4), Invalid) << "both are empty";
  EXPECT_FALSE(game.Find("TxtTellMe"));
  EXPECT_EQ(Scene().SwapInBattle(0, 4), Invalid) << "nobody would stand in front";
  EXPECT_EQ(game.TextOf("TxtTellMe"), "前排不能没有角色");
  EXPECT_EQ(Scene().SwapInBattle(0, 6), Invalid);
  const std::string hero = Scene().CurrentAlly()->Uid();
  HideSkills();
  // The Cook comes to the front and the hero leaves the field, so the hero's character can no
  // longer be found, though its servant now fills slot 3.
  EXPECT_EQ(Scene().SwapInBattle(3, 0), CrossRowConsumed);
  EXPECT_FALSE(Scene().FindCharacterByUid(hero));
  ASSERT_EQ(Scene().GetAllies().size(), 1u);
  EXPECT_EQ(Scene().GetAllies()[0]->Data()->CharacterId(), "Cook");
  ASSERT_TRUE(AwaitTurn());
  EXPECT_EQ(Scene().CurrentAlly(), Scene().GetAllies()[0].Get()) << "it acts from the next round on";

  Of(3).SetHp(0);
  EXPECT_EQ(Scene().SwapInBattle(0, 3), Invalid) << "only a fallen one would stand in front";

  const auto summon = CharacterData::Create("Mouse", 1, "summon");
  ASSERT_TRUE(Scene().TrySummon(Scene().CurrentAlly(), summon));
  EXPECT_EQ(Scene().GetSwapHint(0, 1), BattleScene::SwapHint::Invalid) << "summons keep their place";
}

TEST_F(BattleSceneTest, TheFirstCatchSucceeds) {
  Gather({"Hero"});
  Enter(1);
  ASSERT_TRUE(AwaitTurn());
  Enemy* mouse = Scene().GetEnemies()[0]->AsEnemy();
  // 20 is the base rate for an unhurt monster. Missing HP adds up to 100 and each level above the
  // player takes 20, and the result is limited to 100, so an empty bar gives 100 and not 120.
  EXPECT_EQ(Scene().CalcCatchRate(*mouse->Data(), nullptr), 20);
  mouse->BattleAttributes().SetHp(0);
  EXPECT_EQ(Scene().CalcCatchRate(*mouse->Data(), nullptr), 100);
  const auto stronger = CharacterData::Create("Mouse", Player().PlayerLevel() + 3, "stronger");
  // Puts the HP at minus half the maximum. Counted as it stands it would add 150; taken as an
  // empty bar it adds 100, which gives 20 - 60 + 100 = 60.
  stronger->battleAttributes.hp = -stronger->battleAttributes.MaxHp() / 2;
  EXPECT_EQ(Scene().CalcCatchRate(*stronger, nullptr), 20 - 3 * 20 + 100) << "less than no HP is an empty bar";
  mouse->BattleAttributes().SetHp(100);
  game.ExpectError("PnlWin");
  Scene().ExecuteCatch(mouse);
  // The catch is still going on, so this skip must do nothing.
  Skip();
  EXPECT_TRUE(Scene().IsFighting()) << "no other action meanwhile";
  ASSERT_TRUE(game.WaitForScene("Explore"));
  EXPECT_TRUE(Player().FirstCatchDone());
  EXPECT_EQ(Player().CountServantsByCharacter("Mouse"), 1);
}

TEST_F(BattleSceneTest, OnlyTheFirstCatchIsCertainAndItCountsWhenTheBattleIsWon) {
  Gather({"Hero"});
  for (const bool isWon : {false, true}) {
    Enter(2);
    // The second attempt in a battle already shows the ordinary rate. After the retreat the second
    // battle begins with 100% again, because an abandoned fight does not use up the first catch.
    for (const char* rate : {"成功率 100%", "成功率 20%"}) {
      ASSERT_TRUE(AwaitTurn());
      Scene().ExecuteCatch(Scene().GetAliveEnemies()[0]->AsEnemy());
      EXPECT_EQ(game.TextOf("TxtCatchRate"), rate);
    }
    game.ExpectError("PnlWin");
    // Ends the battle while the second attempt is still running, so just the first Mouse can be
    // caught. The cast gives both branches the type void, as Retreat returns nothing.
    isWon ? void(Scene().ForceBattleEnd(true)) : Scene().Retreat();
    EXPECT_EQ(Player().FirstCatchDone(), isWon);
    ASSERT_TRUE(game.WaitForScene("Explore"));
  }
  EXPECT_EQ(Player().CountServantsByCharacter("Mouse"), 1);
}

TEST_F(BattleSceneTest, ACatchEndsWithTheBattle) {
  Gather({"Hero"});
  Enter(1);
  ASSERT_TRUE(AwaitTurn());
  Scene().ExecuteCatch(Scene().GetEnemies()[0]->AsEnemy());
  // Stops in the middle of the catch; the five seconds after the retreat would be enough for a
  // leftover one to finish and hand over the Mouse.
  game.Run(0.5);
  Scene().Retreat();
  game.Run(5);
  EXPECT_FALSE(Player().FirstCatchDone());
  EXPECT_EQ(Player().CountServantsByCharacter("Mouse"), 0);
}

TEST_F(BattleSceneTest, ACaughtMonsterInAFreeSlotSharesTheExperience) {
  Player().MarkLevelCleared("5");
  Gather({"Hero"});
  Enter(1);
  ASSERT_TRUE(AwaitTurn());
  game.ExpectError("PnlWin");
  Scene().ExecuteCatch(Scene().GetEnemies()[0]->AsEnemy());
  ASSERT_TRUE(game.WaitForScene("Explore"));
  const Servant& mouse = *Explore().GetSlots()[1]->boundServant;
  // Either will do, since a level-up may leave no experience over.
  EXPECT_TRUE(mouse.exp > 0 || mouse.level > 1);
}

TEST_F(BattleSceneTest, ALatecomersBuffsTickBeforeTheAssists) {
  Gather({"Hero", "Hero", "", "Smith", "", "Hero"});
  Enter(2);
  ASSERT_TRUE(AwaitTurn());
  // Brings the third hero before the Smith after the battle's start, so it joins later than the
  // others do.
  ASSERT_EQ(Scene().SwapInBattle(0, 5), BattleScene::SwapResult::CrossRowConsumed);
  Character* latecomer = Scene().FindCharacterByUid(Explore().GetSlots()[0]->UID());
  // Fired by hand to have a single round start. If the assist came first, the tick of that same
  // round would already shorten its fresh shield, and Remaining would be below Duration.
  EventManager::FireEvent(BattleEvents::RoundStart, 2);
  const auto shields = latecomer->GetBuffController().GetBuffsByType<buff::AddShield>();
  ASSERT_EQ(shields.size(), 1u);
  EXPECT_EQ(shields[0]->Remaining(), shields[0]->Duration()) << "the assist's shield has not been counted down";
}

TEST_F(BattleSceneTest, OnceTheOutcomeIsKnownEverySaveStoresTheSceneThatFollows) {
  // Losing to the boss in row 3 leads to another battle, so there the scene stays "Battle";
  // beating it leads home.
  const struct {
    int row;
    bool win;
    const char* scene;
  } cases[] = {{1, true, "Explore"}, {1, false, "Explore"}, {3, false, "Battle"}, {3, true, "Town"}};
  // Asks for one more save after the settlement's own, since a later save must not name the old
  // scene again. The file is decrypted and parsed directly, because loading it through SaveManager
  // would replace the data of the running game.
  const auto sceneOfANewSave = [&] {
    game.Frame();  // the settlement's own save
    SaveManager::MarkDirty();
    game.Frame();
    GameSave save;
    ReadJson(SaveCrypto::TryDecrypt(Files::Read(SaveFile::Main())).value().json, save);
    return save.sceneId;
  };
  for (const char* panel : {"PnlWin", "PnlLose", "PnlResult"}) game.ExpectError(panel);
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    Gather({"Hero"});
    const Ref<BattleScene> previous = BattleScene::Current();
    Enter(c.row);
    ASSERT_TRUE(game.WaitFor([&] { return !previous; }) && AwaitTurn());
    EXPECT_EQ(sceneOfANewSave(), "Battle");
    Scene().ForceBattleEnd(c.win);
    EXPECT_EQ(sceneOfANewSave(), c.scene);
    // The switch has not happened yet, so the saved name cannot simply come from the active scene.
    EXPECT_EQ(World::Get().ActiveScene(), "Battle");
    // Gives the pending switch time to finish before the next case gathers a new party.
    game.Run(3);
  }
}

}  // namespace
}  // namespace sixfold
