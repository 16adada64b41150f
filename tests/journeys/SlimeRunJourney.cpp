// Slime runs by real presses: a whole one, one that is killed wherever it can be, and each thing that a step can meet.
// Then the battles of a trial and the showdown.
#include <gmock/gmock.h>

#include <set>

#include "battle/BattleScene.h"
#include "battle/BattleSettings.h"
#include "data/CurrentPlayer.h"
#include "data/SaveManager.h"
#include "engine/platform/Random.h"
#include "engine/platform/TemporaryData.h"
#include "explore/screens/CelItem.h"
#include "explore/screens/PnlBag.h"
#include "explore/screens/PnlExplore.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "slime/SlimeShowdownSystem.h"
#include "slime/SlimeTrialSystem.h"
#include "slime/screens/PnlSlimeLevelUp.h"
#include "support/EditSaved.h"
#include "support/Newcomer.h"
#include "support/SlimeRolls.h"
#include "support/TestTime.h"

namespace sixfold {
namespace {

using Slimes = SlimeAdventureSystem;
using Tile = ExploreTileData;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

// Upper bound on the acts of one PlayUntil. A wait whose end never comes then fails with a picture
// and the name of the situation instead of hanging the test run.
constexpr int kMaxActs = 20000;

Tile Plain(ExploreTileType type) { return Tile::Create(type); }
Tile Enemy(const char* id, int level) { return Tile::CreateEnemyTile(ExploreTileType::Enemy, {{id, level, 0}}); }

// Each test gets a new game in a folder of its own, already past the hub's introduction. Tests
// then set up the data directly, walk a short path with EnterPath, and play on through Act and
// PlayUntil. A kill throws the program away but keeps the folder, so whatever the next launch
// shows must have come from the save.
class SlimeRunJourney : public testing::Test {
 protected:
  SlimeRunJourney() { NewGame(); }
  // BattleSettings is static and outlives the fixture, so the auto battle that Launch turned on is
  // switched off again for the tests that follow.
  ~SlimeRunJourney() override {
    Quit();
    BattleSettings::SetAutoBattle(false);
  }
  static ExploreData& Explore() { return DataManager::GetExploreData(); }
  static SlimeAdventureData& Data() { return DataManager::GetSlimeAdventureData(); }
  // Dereferences the current run, so it may be called only while there is one. Read what you need,
  // such as a level, before the run ends, and call it again after a restart instead of keeping the
  // reference.
  static SlimeRunState& Run() { return *Data().CurrentRun(); }

  // --- The program

  void Launch() {
    game = std::make_unique<TestGame>();
    time.emplace();
    newcomer.emplace(*game);
    game->Arrive("Title");
    Player().highestClearedLevel = 6;  // the town shows the activity's button
    game->Press("BtnStart");
    game->Arrive("Town");
    game->Run(1);
    newcomer->PlayUntil([&] { return newcomer->IsIdleInTown(); });  // past the day's gifts
    BattleSettings::SetAutoBattle(true);
  }
  // May be called when nothing is running, since resetting an empty holder does nothing; NewGame
  // relies on that the first time.
  void Quit() {
    time.reset();
    game.reset();
  }
  // A player who has been through the hub's introduction.
  void NewGame() {
    // Replacing the folder destroys the old one, so the game that uses it has to end first, and
    // the launch has to come after.
    Quit();
    folder.emplace();
    Launch();
    // Seeded after the launch, so that whatever the start of the program drew doesn't matter. Two
    // new games within one test thus begin with the same luck, which the comparison of a killed
    // run with an unbroken one builds on.
    Random::Seed(1);
    SeedSlimeStreams(1);
    Data().SetFormation(Slimes::FirstRunFrontIds(), Slimes::FirstRunBackIds());
    Data().MarkIntroVideoSeen();
    Data().MarkFirstEntryDone();
    Data().MarkModuleIntroSeen();
    Data().MarkDemonHostVideoSeen();
  }
  // Ends the program with KillGame instead of Quit and starts it again on the same folder. It
  // stops just after the hub's button: a run still under way leads on to the map, a finished one
  // to its closing question, so the caller has to know which to expect.
  void KillAndReenter() {
    game->AllowUnsaved("");
    time.reset();
    KillGame(game);
    Launch();
    Press("BtnSlimeAdventure");
  }
  void KillAndResume() {
    KillAndReenter();
    game->Arrive("Explore");
  }

  // A run on a single path: the start, these tiles, and the final boss. The slimes begin with a bonus on everything.
  void EnterPath(std::vector<Tile> tiles, int bonus = 0) {
    // The start takes row 0, so tile i of the argument lies in row i + 1 and the boss in row size
    // + 1. With two tiles the map has four rows and the boss is in row 3. The formation has to be
    // set before this call.
    tiles.insert(tiles.begin(), Plain(ExploreTileType::Road));
    tiles.push_back(BuildBossTile());
    // The size is read here, before the tiles are moved into the map on the next line.
    ExploreMapData map = ExploreMapData::CreateEmpty(1, int(tiles.size()));
    map.tiles = std::move(tiles);
    SlimeRunState& run = Data().StartNewRun(std::move(map), {0, 0});
    // The bonus goes to the run's own copies of the slimes, before the session is entered with
    // them. The committed slimes stay as they were.
    for (auto& [id, state] : run.TeamStates)
      for (const AttributeKey key : kPrimaryKeys) state.AddAptitudeBonus(key, bonus);
    Slimes::EnterRunSession(run, true);
    game->Arrive("Explore");
  }

  // --- The player

  void Press(const std::string& path) {
    game->Press(path);
    game->Run(0.6);
  }
  // False without the map's panel, during a step and while loading. It doesn't look for panels
  // lying over the map, so Situation tests for those first.
  bool IsAtRest() {
    const auto* panel = UIManager::FetchPanel<PnlExplore>();
    return panel && !panel->IsStepping() && !game->Find("ImgLoading");
  }
  // What the screen shows, told apart finely enough to kill the program once in each situation.
  std::string Situation() {
    // The order is a ranking: what can lie on top is asked first. Cards carry the slime's name and
    // level, and questions their full text, so two level-ups in one row count as two situations.
    if (game->Find("PnlSlimeLevelUp"))
      return "Cards" + game->TextOf("TxtSlimeName") + game->TextOf("PnlSlimeLevelUp/TxtLevel");
    if (game->Find("RecCommon")) return "Question" + game->TextOf("TxtMessage");
    for (const char* panel : {"PnlItemGain", "PnlDialogue", "PnlSlimeCharacter", "PnlResult", "PnlWin", "PnlBattle"})
      if (game->Find(panel)) return panel;
    return IsAtRest() ? "Map" : "Underway";
  }
  // Takes the first card, answers questions from `answers` and then with yes, and does the rest as a newcomer would.
  void Act() {
    if (const auto* cards = UIManager::FetchPanel<PnlSlimeLevelUp>()) {
      // While the cards don't accept a pick yet, the act only lets time pass, and a later act
      // presses.
      if (cards->AcceptsPick()) game->Press("Choice1");
      game->Run(0.35);
    } else if (game->Find("RecCommon")) {
      game->Run(0.4);
      // Recorded before saysYes is asked, so an answer that looks at the number of questions
      // already counts the present one.
      questions.push_back(game->TextOf("TxtMessage"));
      game->Press(saysYes(questions.back()) ? "BtnYes" : "BtnNo");
    } else {
      newcomer->Act();
    }
  }
  void PlayUntil(const std::function<bool()>& done) {
    // The condition is called before each act, and tests use it as a hook too: they count, take
    // pictures or even restart the program in it. The assertion leaves only this function, so a
    // caller goes on after a failure.
    for (int acts = 0; !done(); ++acts) {
      if (acts == kMaxActs) game->Picture("SlimeStuck");
      ASSERT_LT(acts, kMaxActs) << "stuck at " << Situation();
      Act();
    }
  }
  void PlayUntilShown(const char* path) {
    PlayUntil([&] { return game->Find(path); });
  }
  // Steps onto an event, and returns what its dialogues say.
  std::string MeetEvent(SlimeEventType type, const std::vector<bool>& gambleWins = {}) {
    // The outcome is steered before the step that meets the event. The gamble's wins are given
    // round by round.
    SteerSlimeEvent(type, gambleWins);
    game->Press("BtnAhead");
    std::string text;
    PlayUntil([&] {
      if (game->Find("PnlDialogue")) game->Run(1.5);  // until the line is typed out
      // Looked up again, because the dialogue may have gone during the wait. One that is still
      // open at the next check is added again, so the text can hold repeats and callers search it
      // only for parts.
      if (Node* dialogue = game->Find("PnlDialogue")) {
        game->Picture(Format("SlimeEvent{0}", ToName(type)));
        for (const Text* label : dialogue->GetAllBelow<Text>()) text += label->GetText();
      }
      return IsAtRest();
    });
    return text;
  }

  // The player's ordinary exploration as text. Tests compare it before and after, since slime runs
  // and trials use the same ExploreData and must give it back unchanged.
  static std::string OwnExploration() {
    ExploreSave save = Explore().ToSnapshot();
    save.progress = {};  // it also keeps what was seen of the slime map
    return WriteJson(save);
  }
  // All that a run gains, but for HP and SP, which depend on the luck of its battles.
  static std::string Gains() {
    SlimeAdventureSave save = Data().ToSnapshot();
    // Sorted so that the order in which the slimes are stored can't make two equal results differ.
    std::ranges::sort(save.committedSlimes, {}, &SlimeStateSave::characterId);
    return Format("{0} {1} {2} {3}", Player().gold, Player().crystal, Player().chaosCrystal, WriteJson(save));
  }

  // Members are destroyed from the last to the first, so the folder outlives the game, and the
  // game outlives the newcomer that refers to it.
  std::optional<TemporaryData> folder;
  std::unique_ptr<TestGame> game;
  std::optional<TestTime> time;
  std::optional<Newcomer> newcomer;
  // The questions that Act answered, newest last. Those answered by a direct Press are not in it,
  // and NewGame doesn't clear it.
  std::vector<std::string> questions;
  // The refused question is the gamble's offer to stake the winnings again, so by default a gamble
  // ends after its first win.
  std::function<bool(const std::string& question)> saysYes = [](const std::string& question) {
    return !question.starts_with("赢来的");
  };
};

// --- Whole runs

TEST_F(SlimeRunJourney, AGeneratedRunLeadsFromTheHubBackToIt) {
  const std::string before = OwnExploration();
  for (const char* button : {"BtnSlimeAdventure", "BtnAdventure", "BtnConfirm"}) Press(button);
  game->Arrive("Explore");
  game->Picture("SlimeRunStart");
  EXPECT_FALSE(BattleSettings::IsAutoBattle()) << "it was on before the run";
  BattleSettings::SetAutoBattle(true);
  EXPECT_EQ(Explore().GetMembers().size(), 6u);
  std::set<std::string> seen;
  int actsInBattle = 0;
  PlayUntil([&] {
    // The insertion succeeds only the first time, so each kind of panel is pictured once.
    if (const std::string now = Situation(); now.starts_with("Pnl") && seen.insert(now).second) {
      game->Run(1.2);
      game->Picture("SlimeRun" + now);
    }
    if (IsAtRest() && Explore().GetPlayerPos().y == 12) game->Picture("SlimeRunMap");
    // Two fighters of one element can't hurt each other with it, and this player never changes skills.
    BattleScene* battle = BattleScene::Current();
    // Counts acts in one unbroken fight and falls back to 0 outside of it. Giving up after 1000
    // ends a stalemate long before kMaxActs would fail the test, so the run may end in a defeat
    // and the checks below don't ask for a victory.
    actsInBattle = battle && battle->IsFighting() ? actsInBattle + 1 : 0;
    if (actsInBattle > 1000) battle->Surrender();
    return !Data().CurrentRun();
  });
  game->Arrive("Town");
  ASSERT_FALSE(questions.empty());
  EXPECT_THAT(questions.back(), HasSubstr("是否用本次冒险的养成结果替换现有的定型数据？"));
  EXPECT_EQ(OwnExploration(), before);

  game->Run(0.5);
  Press("ModuleGrid/BtnCharacter");
  const int level = Data().GetCommittedSlime("Slime").Level;
  EXPECT_GT(level, 1);
  EXPECT_EQ(game->TextOf("ImgNamePlate/TxtLevel"), Format("Lv.{0}", level));
  game->Picture("SlimeGrown");
}

TEST_F(SlimeRunJourney, AKilledRunGainsExactlyWhatAnUnbrokenOneDoes) {
  using enum SlimeEventType;
  const Tile event = Plain(ExploreTileType::Event);
  const std::vector<Tile> path = {Enemy("Mouse", 7),  // worth two levels
                                  Plain(ExploreTileType::Reward),
                                  event,
                                  event,
                                  event,
                                  event,
                                  event,
                                  event,
                                  Tile::CreateEffect(ExploreEffectType::FullPartyHp),
                                  Plain(ExploreTileType::Altar)};
  // The keys are rows on the map, one more than the index in the path: the six events have indices
  // 2 to 7 and so lie in rows 3 to 8.
  const OrderedMap<int, SlimeEventType> eventInRow = {{3, MemberLevelUp},  {4, MysteryMerchant}, {5, Gamble},
                                                      {6, FreeSkillLearn}, {7, MemberLevelDown}, {8, PoisonedSpring}};
  std::string gains[2];
  int kills = 0;
  // The unbroken run comes first, and the killed one must match it. Both start from a new game
  // with the same seeds, formation and points.
  for (const bool isKilled : {false, true}) {
    NewGame();
    const std::string before = OwnExploration();
    Data().SetFormation({"GreenSlime", "RedSlime"}, {});
    // Enough for the merchant's price and the gamble's stake of 100, so that neither event turns
    // the player away.
    Data().AddPoints(1000);
    EnterPath(path, 150);
    // The boss's many cards are alike; the first ones will do.
    std::set<std::string> killedIn;
    int killsAtBossCards = 0;
    PlayUntil([&] {
      if (!Data().CurrentRun()) return true;
      if (!Slimes::LiveRun()) return false;  // the last question, after a restart
      const int row = Explore().GetPlayerPos().y;
      const std::string now = Situation();
      const bool isBossCard = row == int(path.size()) + 1 && now.starts_with("Cards");
      // The key joins row and situation, so a panel seen in two rows gets a kill in each. The
      // counter moves only for new cards in the boss's row, 10 + 1 = 11, and lets the first two of
      // them through.
      if (isKilled && killedIn.insert(Format("{0} {1}", row, now)).second && (!isBossCard || ++killsAtBossCards < 3)) {
        KillAndReenter();
        ++kills;
        // A won run doesn't return to the map after a restart but to the closing question, so
        // there is no Explore to arrive at.
        if (Run().Won) return false;
        game->Arrive("Explore");
      }
      // Steers the event one row ahead whenever the party rests, and so again after each restart,
      // before the next step is taken.
      if (const SlimeEventType* type = eventInRow.Find(Explore().GetPlayerPos().y + 1); type && IsAtRest())
        SteerSlimeEvent(*type, *type == Gamble ? std::vector{true} : std::vector<bool>{});
      return false;
    });
    game->Arrive("Town");
    EXPECT_TRUE(Data().HasEverClearedRun());
    EXPECT_EQ(OwnExploration(), before);
    gains[isKilled] = Gains();
  }
  EXPECT_EQ(gains[true], gains[false]);
  // Guards the comparison itself: without enough kills, equal gains would prove little.
  EXPECT_GT(kills, 30);
}

TEST_F(SlimeRunJourney, TheFinalBossPaysTheClearAndInvitesToTheTrials) {
  // NewGame marks this video as seen; here it has to play after the clear.
  EditSaved(Data(), [](SlimeAdventureSave& save) { save.hasSeenDemonHostVideo = false; });
  EnterPath({}, 150);
  PlayUntilShown("PnlResult");
  game->Run(2.5);
  game->Picture("SlimeResult");
  // The path has no other tile, so the boss alone accounts for all the points.
  EXPECT_EQ(Data().Points(), 23 + 500);
  PlayUntilShown("RecCommon");
  game->Run(0.5);
  game->Picture("SlimeFinish");
  const int level = Run().TeamStates["RedSlime"].Level;
  PlayUntil([] { return !Data().CurrentRun(); });
  game->Arrive("Town");
  EXPECT_THAT(questions.back(), HasSubstr("恭喜通关史莱姆大冒险！"));
  EXPECT_EQ(Data().GetCommittedSlime("RedSlime").Level, level);

  game->Run(2.5);
  game->Picture("SlimeInvitation");
  // While the invitation plays, neither music nor the hub's buttons are there; both come after it.
  EXPECT_FALSE(AudioManager::GetCurrentMusic() || game->Find("ModuleGrid"));
  ASSERT_TRUE(game->WaitFor([&] { return game->Find("ModuleGrid"); }));
  EXPECT_FALSE(game->Find("BtnTrial/ImgLock"));
  EXPECT_EQ(AudioManager::GetCurrentMusic(), AudioManager::GetUIBgm("PnlActivitySlime"));
  Press("PnlActivitySlime/BtnClose");
  EXPECT_EQ(AudioManager::GetCurrentMusic(), AudioManager::GetBgm(BgmType::Town));
}

TEST_F(SlimeRunJourney, ALostRunMayLeaveTheSlimesAsTheyWere) {
  // The first enemy is there to be beaten for a level-up, the second to be lost against.
  EnterPath({Enemy("Mouse", 4), Enemy("Hydra", 100)}, 10);
  int warnings = 0;
  // Refuses everything but the second warning. The run's end is asked, refused, warned about and
  // refused again, which leads back to the question; the second time the warning is accepted and
  // the growth is dropped.
  saysYes = [&](const std::string& question) { return question.starts_with("保留原样") && ++warnings == 2; };
  Explore().GetSlots()[3]->battleAttributes.SetHp(0);
  Explore().GetSlots()[4]->battleAttributes.SetHp(1);
  PlayUntil([&] { return IsAtRest() && Explore().GetPlayerPos().y == 1; });
  EXPECT_TRUE(Explore().GetSlots()[3]->IsDead()) << "a level-up revives nobody";
  const CharacterAttributes& healed = Explore().GetSlots()[4]->battleAttributes;
  EXPECT_EQ(healed.Hp(), healed.MaxHp());
  PlayUntilShown("PnlLose");
  game->Run(1);
  game->Picture("SlimeLost");
  EXPECT_THAT(game->TextOf("PnlLose/Sheet/TxtInfo"), HasSubstr("本次冒险到此结束"));
  const int level = Run().TeamStates["RedSlime"].Level;
  EXPECT_GT(level, 1);
  game->Press("BtnLose");
  PlayUntil([] { return !Data().CurrentRun(); });
  game->Arrive("Town");
  const auto asks = HasSubstr("本次冒险已结束。"), warns = HasSubstr(Format("火焰史莱姆 Lv.{0} → Lv.1，", level));
  EXPECT_THAT(questions, ElementsAre(asks, warns, asks, warns)) << "the first warning leads back to the question";
  EXPECT_EQ(Data().GetCommittedSlime("RedSlime").Level, 1);
  EXPECT_FALSE(Data().HasEverClearedRun());
}

TEST_F(SlimeRunJourney, ALostRunStaysLostAfterARestart) {
  EnterPath({Enemy("Hydra", 100)});
  // Set by hand, because the only fight is lost and brings no level.
  Run().TeamStates["RedSlime"].Level = 3;
  PlayUntilShown("PnlLose");
  // One more frame before the kill, so that the defeat reaches the save.
  game->Frame();
  KillAndReenter();
  game->Picture("SlimeLostBefore");
  EXPECT_THAT(game->TextOf("TxtMessage"), HasSubstr("本次冒险已结束。"));
  Press("BtnYes");
  ASSERT_TRUE(game->WaitFor([&] { return game->Find("PnlActivitySlime"); }));
  EXPECT_FALSE(Data().CurrentRun());
  EXPECT_EQ(Data().GetCommittedSlime("RedSlime").Level, 3);
}

TEST_F(SlimeRunJourney, AWonRunStaysWonWhereverTheProgramEnds) {
  const auto isAsked = [&](const char* question) {
    return game->Find("RecCommon") && game->TextOf("TxtMessage").starts_with(question);
  };
  const std::pair<const char*, std::function<bool()>> moments[] = {
      {"after the last card", [] { return Run().Won && !Run().HoldsSave; }},
      {"at the result", [&] { return game->Find("PnlResult"); }},
      {"at the question", [&] { return isAsked("恭喜通关"); }},
      {"at the warning", [&] { return isAsked("保留原样"); }}};
  const auto slimes = [] { return WriteJson(Run().ToSave().teamStates); };
  for (const auto& [name, hasCome] : moments) {
    SCOPED_TRACE(name);
    NewGame();
    EnterPath({}, 150);
    // Refusing leads from the question on to the warning, so each of the four moments can be
    // reached with the same answers.
    saysYes = [](const std::string&) { return false; };
    PlayUntil([&] { return !Data().CurrentRun() || hasCome(); });
    // PlayUntil also stops when the run is over, so this tells a moment that came from one that
    // was missed.
    ASSERT_TRUE(Data().CurrentRun()) << "it did not come";
    game->Frame();
    if (isAsked("保留原样")) game->Run(0.5), game->Picture("SlimeGrowthLost");
    const std::string before = slimes();
    KillAndReenter();
    // The restart leads to the question from each of the moments, even from the warning behind it.
    EXPECT_THAT(game->TextOf("TxtMessage"), HasSubstr("恭喜通关史莱姆大冒险！"));
    EXPECT_EQ(slimes(), before);
    const int level = Run().TeamStates["RedSlime"].Level;
    Press("BtnYes");
    ASSERT_TRUE(game->WaitFor([&] { return game->Find("PnlActivitySlime"); }));
    EXPECT_FALSE(Data().CurrentRun());
    EXPECT_TRUE(SlimeTrialSystem::IsUnlocked());
    EXPECT_EQ(Data().GetCommittedSlime("RedSlime").Level, level);
    EXPECT_EQ(Data().Points(), 23 + 500);
  }
}

TEST_F(SlimeRunJourney, GrownSlimesAreNotReplacedByWeakerOnesAtTheFirstPress) {
  for (const std::string& id : Slimes::AllSlimeIds()) {
    Data().GetCommittedSlime(id).Level = 20;
    Data().GetCommittedSlime(id).AddAptitudeBonus(AttributeKey::Intelligence, 70);
  }
  Data().GetCommittedSlime("BlueSlime") = SlimeState::CreateInitial("BlueSlime");
  // Refusing has to come first: it leaves the red slime at level 20, so the second round still has
  // something to lose. The other way round it would start at level 1.
  for (const bool replaces : {false, true}) {
    EnterPath({Enemy("Hydra", 100)});
    Run().TeamStates["BlueSlime"].Level = 3;
    PlayUntilShown("PnlLose");
    for (const char* button : {"BtnLose", "BtnYes"}) Press(button);
    const std::string question = game->TextOf("TxtMessage");
    game->Picture("SlimeWeaker");
    EXPECT_THAT(question, HasSubstr("火焰史莱姆 Lv.20 → Lv.1"));
    EXPECT_THAT(question, testing::Not(HasSubstr("寒冰史莱姆"))) << "it has nothing to lose";
    Press(replaces ? "BtnYes" : "BtnNo");
    if (!replaces) {
      EXPECT_THAT(game->TextOf("TxtMessage"), HasSubstr("寒冰史莱姆 Lv.3 → Lv.1"));
      EXPECT_THAT(game->TextOf("TxtMessage"), testing::Not(HasSubstr("火焰史莱姆"))) << "it keeps its levels";
      Press("BtnYes");
    }
    game->Arrive("Town");
    EXPECT_EQ(Data().GetCommittedSlime("RedSlime").Level, replaces ? 1 : 20);
  }
}

// --- What a step meets

TEST_F(SlimeRunJourney, TheGuideTeachesAbsorbingAndTheSkillIsReadyAtOnce) {
  Player().completedGuides.Remove("SlimeAbsorbIntro");
  BattleSettings::SetAutoBattle(false);
  newcomer->takesPictures = true;
  EnterPath({Tile::CreateEnemyTile(ExploreTileType::Enemy, {{"Mouse", 1, 0}, {"Mouse", 1, 0}})}, 10);
  PlayUntilShown("PnlItemGain");
  game->Run(1);
  game->Picture("SlimeAbsorbed");
  EXPECT_EQ(game->TextOf("PnlItemGain/TxtName"), "啃咬");
  EXPECT_TRUE(std::ranges::any_of(BattleScene::Current()->GetAllies(), [](const Ref<Character>& ally) {
    return ally->GetSkillController().GetSkill("MouseBite");
  }));
  PlayUntil([&] { return IsAtRest(); });
  EXPECT_TRUE(Player().IsGuideCompleted("SlimeAbsorbIntro"));
  KillAndResume();
  // Slots count from 0 here, so this is the one that the altar's screen calls Slot3.
  EXPECT_EQ(FindSkillSlot(&Run(), "MouseBite"), 2);
}

TEST_F(SlimeRunJourney, TheSkillOfTheLastAbsorbedEnemyIsShownBeforeTheResults) {
  BattleSettings::SetAutoBattle(false);
  EnterPath({Enemy("Mouse", 2), Plain(ExploreTileType::Road)});
  for (auto& [id, state] : Run().TeamStates) state.Exp = 99;
  game->Press("BtnAhead");
  ASSERT_TRUE(game->WaitFor([&] { return game->Find("CelInstruction"); }));
  // Weak enough for the catch to take the only enemy, which also ends the battle.
  BattleScene::Current()->GetEnemies()[0]->Data()->battleAttributes.SetHp(1);
  game->Press("BtnCatch");
  ASSERT_TRUE(game->WaitFor([&] { return game->Find("PnlItemGain"); }));
  game->Run(3);
  game->Picture("SlimeLastAbsorbed");
  // The results wait behind the new skill until a tap closes it.
  EXPECT_FALSE(game->Find("PnlWin"));
  game->Tap({0, 900});
  ASSERT_TRUE(game->WaitFor([&] { return game->Find("PnlWin"); }));
  EXPECT_FALSE(game->Find("PnlItemGain"));
  PlayUntil([&] { return IsAtRest(); });
}

TEST_F(SlimeRunJourney, TheVictoryNamesTheFallenSlime) {
  EnterPath({Enemy("Mouse", 1), Plain(ExploreTileType::Road)}, 10);
  game->Press("BtnAhead");
  ASSERT_TRUE(game->Arrive("Battle"));
  game->Run(1);
  Explore().GetSlots()[1]->battleAttributes.SetHp(0);
  ASSERT_TRUE(BattleScene::Current()->ForceBattleEnd(true));
  ASSERT_TRUE(game->WaitFor([&] { return game->Find("PnlWin"); }));
  for (const int row : {0, 1, 2})
    EXPECT_EQ(game->Find("RowContainer")->Child(row)->FindDescendant("ImgDead")->Active(), row == 1) << row;
  PlayUntil([&] { return IsAtRest(); });
}

TEST_F(SlimeRunJourney, AStepSavedBeforeItsChestWasOpenedIsTakenBack) {
  EnterPath({Plain(ExploreTileType::Reward)});
  game->Press("BtnAhead");
  // Forces a save in the middle of the step, while PendingStep is still set. After the restart the
  // party stands in row 0 again and can walk to the chest once more.
  SaveManager::MarkDirty();
  game->Frame();
  ASSERT_TRUE(Run().PendingStep);
  KillAndResume();
  EXPECT_EQ(Explore().GetPlayerPos().y, 0);
  PlayUntilShown("PnlItemGain");
  game->Run(1);
  game->Picture("SlimeChest");
}

TEST_F(SlimeRunJourney, APotionOutlastsTheRebuildingOfTheParty) {
  Player().TryAddToBackpack("HpPotionL", 1);
  EnterPath({Plain(ExploreTileType::Event)});
  const int full = Explore().GetSlots()[0]->attributes.MaxHp();
  EXPECT_THAT(MeetEvent(SlimeEventType::PartyDamage), HasSubstr("陷阱发动！全队受到了伤害。"));
  EXPECT_LT(Explore().GetSlots()[0]->attributes.Hp(), full);

  game->Press("BtnBag");
  game->Run(0.5);
  for (CelItem* item : UIManager::FetchPanel<PnlBag>()->GetNode().GetAllBelow<CelItem>())
    if (item->ItemId() == "HpPotionL") game->Press(&item->GetNode());
  game->Press("BtnUse");
  game->Run(0.3);
  game->Press(game->Find("CellContainer")->Child(0));
  game->Run(0.3);
  KillAndResume();
  EXPECT_EQ(Explore().GetSlots()[0]->attributes.Hp(), full);
  // The second slime is still hurt, so it was the potion and not the restart that healed the
  // first.
  EXPECT_LT(Explore().GetSlots()[1]->attributes.Hp(), Explore().GetSlots()[1]->attributes.MaxHp());
}

TEST_F(SlimeRunJourney, ASkillChosenAtAnAltarReachesThePartyAndTheSave) {
  Data().UnlockSkill("MouseBite");
  EnterPath({Plain(ExploreTileType::Altar)});
  game->Press("BtnAhead");
  ASSERT_TRUE(game->WaitFor([&] { return game->Find("Slot3/BtnSkill"); }));
  game->Press("Slot3/BtnSkill");
  game->Press(game->Find("PickerRoot/Window/ScrollView/Content")->Child(0));
  game->Run(0.5);
  game->Picture("SlimeAltar");
  // The step isn't over while the altar's screen is open; closing it finishes the step.
  EXPECT_FALSE(IsAtRest());
  game->Press("PnlSlimeCharacter/BtnClose");
  ASSERT_TRUE(game->WaitFor([&] { return IsAtRest(); }));
  EXPECT_THAT(Explore().GetSlots()[0]->SkillIds(), Contains("MouseBite"));
  KillAndResume();
  EXPECT_THAT(Explore().GetSlots()[0]->SkillIds(), Contains("MouseBite"));
}

TEST_F(SlimeRunJourney, ASkillReplacedAtAnAltarIsUsedInBattleAndOutlastsAnAbandonedRun) {
  Data().UnlockSkill("MouseBite");
  Data().SetFormation({"RedSlime"}, {});
  BattleSettings::SetAutoBattle(false);
  EnterPath({Plain(ExploreTileType::Altar), Enemy("Mouse", 4)}, 30);
  const std::string replaced = Run().TeamStates["RedSlime"].GetSkillSlot(0);
  game->Press("BtnAhead");
  ASSERT_TRUE(game->WaitFor([&] { return game->Find("Slot1/BtnReplace"); }));
  for (const char* button : {"Slot1/BtnReplace", "BtnTypePhysical"}) Press(button);
  game->Press(game->Find("CelSlimeSkill")->Parent()->Child(0));  // the slimes' own physical skill is behind it
  game->Run(0.6);
  Press("BtnYes");
  Press("PnlSlimeCharacter/BtnClose");
  // During the run the replacement belongs to the run's slime only. Leaving then drops the levels
  // but keeps the new skill, as the last two checks show.
  EXPECT_EQ(Data().GetCommittedSlime("RedSlime").GetSkillSlot(0), replaced);

  PlayUntilShown("CelInstruction");
  SkillController& skills = BattleScene::Current()->GetAllies()[0]->GetSkillController();
  EXPECT_TRUE(skills.GetSkill("MouseBite"));
  EXPECT_FALSE(skills.GetSkill(replaced));
  PlayUntil([&] { return IsAtRest(); });
  EXPECT_GT(Run().TeamStates["RedSlime"].Level, 1);

  // A string and not a char pointer, so that the comparison below is by text.
  for (const std::string button :
       {"BtnQuit", "BtnYes", "BtnNo", "BtnYes"}) {  // leave, and keep the slimes as they were
    if (button == "BtnYes") EXPECT_THAT(game->SpriteOf(button), HasSubstr("Danger")) << game->TextOf("TxtMessage");
    Press(button);
  }
  game->Arrive("Town");
  EXPECT_TRUE(game->Find("PnlActivitySlime"));
  EXPECT_EQ(Data().GetCommittedSlime("RedSlime").Level, 1);
  EXPECT_EQ(Data().GetCommittedSlime("RedSlime").GetSkillSlot(0), "MouseBite");
}

TEST_F(SlimeRunJourney, TheMerchantsCardReachesThePartyAtOnce) {
  Data().SetFormation({"Slime"}, {});
  EnterPath(std::vector(3, Plain(ExploreTileType::Event)));
  EXPECT_THAT(MeetEvent(SlimeEventType::MysteryMerchant), HasSubstr("积分不足，商人摇了摇头离开了。"));
  Data().AddPoints(500);
  // The first merchant leaves for want of points without asking. The second asks question 1, which
  // is refused, and the third asks question 2, which is accepted, so the price is paid once.
  saysYes = [&](const std::string&) { return questions.size() > 1; };
  EXPECT_THAT(MeetEvent(SlimeEventType::MysteryMerchant), HasSubstr("商人耸耸肩，消失在了阴影中。"));
  EXPECT_THAT(MeetEvent(SlimeEventType::MysteryMerchant), HasSubstr("交易成功！史莱姆 获得了提升！"));
  EXPECT_EQ(Data().Points(), 500 - MerchantCost());
  int sum = 0;
  for (const AttributeKey key : kPrimaryKeys) sum += Explore().GetSlots()[0]->attributes.GetAttributeValue(key);
  EXPECT_GT(sum, Slimes::GetAptitudeBaselineSum("Slime"));
}

TEST_F(SlimeRunJourney, TheGambleDoublesUntilItIsLostOrLeft) {
  EnterPath(std::vector(4, Plain(ExploreTileType::Event)));
  EXPECT_THAT(MeetEvent(SlimeEventType::Gamble), HasSubstr("积分不足100点，赌桌对你失去了兴趣。"));
  Data().AddPoints(100);
  EXPECT_THAT(MeetEvent(SlimeEventType::Gamble, {true}), HasSubstr("见好就收！本局共带走200点积分。"));
  EXPECT_EQ(Data().Points(), 200);
  saysYes = [](const std::string&) { return false; };
  EXPECT_THAT(MeetEvent(SlimeEventType::Gamble), HasSubstr("还是不要冒险的好。"));
  saysYes = [&](const std::string&) { return game->Picture("SlimeGambleQuestion"), true; };
  // The stake of 100 grows to 200 and 400 and is then lost. Only the stake comes out of the
  // player's 200 points, which leaves 100.
  EXPECT_THAT(MeetEvent(SlimeEventType::Gamble, {true, true, false}), HasSubstr("运气用尽，押上的400点积分全部输光。"));
  EXPECT_EQ(Data().Points(), 100);
}

TEST_F(SlimeRunJourney, BlessingsPoisonAndTeleportsShowOnTheMap) {
  const Tile event = Plain(ExploreTileType::Event), road = Plain(ExploreTileType::Road);
  Data().SetFormation({"Slime"}, {});
  EnterPath({event, event, event, Tile::CreateEffect(ExploreEffectType::FullPartySp), event, road, road, road, road});
  EXPECT_THAT(MeetEvent(SlimeEventType::MemberLevelUp), HasSubstr("史莱姆 受到神秘力量祝福，等级+1！"));
  EXPECT_EQ(Explore().GetSlots()[0]->Level(), 2);
  EXPECT_THAT(MeetEvent(SlimeEventType::FreeSkillLearn), HasSubstr("从残留的魔力中领悟了技能："));
  EXPECT_THAT(Explore().GetSlots()[0]->SkillIds(), Contains(Run().TeamStates["Slime"].GetSkillSlot(2)));
  MeetEvent(SlimeEventType::PoisonedSpring);
  // Row 4 holds the SP effect, which the poisoned spring in row 3 has spoiled.
  game->Press("BtnAhead");
  ASSERT_TRUE(game->WaitFor([&] { return IsAtRest(); }));
  EXPECT_EQ(game->TextOf("TxtTellMe"), "泉水受到了污染，没有任何效果……");
  EXPECT_THAT(MeetEvent(SlimeEventType::RandomTeleport), HasSubstr("一阵天旋地转"));
  const GridPos landed = Explore().GetPlayerPos();
  // The event itself lies in row 5, so the party must have been moved away from it.
  EXPECT_NE(landed.y, 5);
  KillAndResume();
  EXPECT_EQ(Explore().GetPlayerPos(), landed);
}

// --- Trials and the showdown

TEST_F(SlimeRunJourney, ATrialPaysOnceAndAKilledOneLeavesNoTrace) {
  const std::string before = OwnExploration();
  Data().MarkClearedAndCheckFirstTime();
  const auto fight = [&](AttributeKey type) {
    ASSERT_EQ(SlimeTrialSystem::TryStartChallenge(type), "");
    game->Arrive("Battle");
    EXPECT_EQ(BattleScene::Current()->GetEnemies()[0]->Data()->SlimeTrialRule(), type);
    PlayUntil([] { return World::Get().ActiveScene() == "Town"; });
    game->Arrive("Town");
  };
  // Lost on purpose: the next difficulty stays at 0 and nothing is paid.
  fight(AttributeKey::Strength);  // by slimes of level 1
  EXPECT_EQ(SlimeTrialSystem::GetNextDifficulty(AttributeKey::Strength), 0);

  for (const std::string& id : Slimes::AllSlimeIds())
    for (const AttributeKey key : kPrimaryKeys) Data().GetCommittedSlime(id).AddAptitudeBonus(key, 60);
  ASSERT_EQ(SlimeTrialSystem::TryStartChallenge(AttributeKey::Luck), "");
  game->Arrive("Battle");
  game->Picture("SlimeTrialBattle");
  // Ends the program in the middle of the luck trial. Afterwards the exploration is unchanged and
  // that trial still stands at difficulty 0.
  Quit();
  Launch();
  EXPECT_EQ(OwnExploration(), before);

  fight(AttributeKey::Strength);  // with the physical skill that every slime has
  EXPECT_EQ(SlimeTrialSystem::GetNextDifficulty(AttributeKey::Strength), 1);
  EXPECT_EQ(SlimeTrialSystem::GetNextDifficulty(AttributeKey::Luck), 0);
  // Paid for the one trial won, not for the lost or the interrupted one.
  EXPECT_EQ(Data().Points(), 80);
  EXPECT_EQ(OwnExploration(), before);
}

TEST_F(SlimeRunJourney, TheShowdownLastsTenRoundsAndSumsTheirDamage) {
  // Tiers count from 0, so this marks the first one cleared for each attribute before the showdown
  // is tried.
  for (const AttributeKey key : kPrimaryKeys) Data().SetTrialClearedTier(key, 0);
  for (const std::string& id : Slimes::AllSlimeIds()) {
    // Lots of constitution keeps the slimes standing through all ten rounds, and strength gives
    // them the damage for the top grade.
    Data().GetCommittedSlime(id).AddAptitudeBonus(AttributeKey::Constitution, 900);
    Data().GetCommittedSlime(id).AddAptitudeBonus(AttributeKey::Strength, 100);
  }
  NetworkTimeService::GetUnixTimeAsync();
  ASSERT_EQ(SlimeShowdownSystem::TryStartChallenge(), "");
  game->Arrive("Battle");
  // Held on to, because the boss's rounds are read after the battle scene has given way to the
  // town.
  const auto boss = BattleScene::Current()->GetEnemies()[0]->Data();
  EXPECT_EQ(boss->battleAttributes.MaxHp(), 300000);
  game->Run(3);
  game->Picture("SlimeShowdownBattle");
  PlayUntil([] { return World::Get().ActiveScene() == "Town"; });
  game->Arrive("Town");
  EXPECT_EQ(boss->ShowdownBossGrowthRounds(), 10);
  EXPECT_EQ(SlimeShowdownSystem::GetDailyBestGradeName(), "SSS");
  EXPECT_EQ(Data().Points(), 150);
}

}  // namespace
}  // namespace sixfold
