// A restless player touches everything at any moment: taps, double taps, long presses, drags, typing; hides the window,
// and ends the program in any frame. Whatever happens, the game stays whole, and something always leads on.
//
//   build/test_journeys --gtest_filter='*RestlessPlayer*'       a few seconds, the same seeds each time
//   SIXFOLD_SEEDS=100-160 SIXFOLD_TOUCHES=4000 build/test_journeys --gtest_filter='*RestlessPlayer*'       a long run
//
// A failure names the seed and the last touches; the same seed and number of touches repeat it. With SIXFOLD_PICTURES a
// picture of that moment is kept.
#include <gtest/gtest.h>
#include <malloc.h>

#include <deque>

#include "battle/BattleSettings.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveFile.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/ItemConfig.h"
#include "data/configs/LevelConfig.h"
#include "data/saves/PlayerSave.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/draw/Window.h"
#include "engine/platform/Files.h"
#include "engine/platform/Guid.h"
#include "engine/platform/Random.h"
#include "engine/platform/Settings.h"
#include "engine/platform/TemporaryData.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "explore/ExploreData.h"
#include "explore/LevelStarRewards.h"
#include "shell/UIManager.h"
#include "shell/ui/LoadingUI.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

// How much more often than other things these are touched: a player wants to get on.
constexpr std::pair<std::string_view, int> kWishes[] = {
    {"BtnStart", 60},       {"BtnExplore", 60},      {"BtnGo", 80},      {"BtnAhead", 90}, {"BtnConfirm", 80},
    {"Indicator", 80},      {"CelInstruction", 80},  {"BtnYes", 40},     {"BtnNo", 30},    {"BtnClose", 40},
    {"BtnLeft", 20},        {"BtnRight", 20},        {"BtnUse", 40},     {"CelItem", 30},  {"CelLevel", 20},
    {"BtnQuit", 1},         {"BtnAuto", 4},          {"BtnSkip", 1},     {"BtnSwap", 3},   {"BtnFormation", 4},
    {"CelLoot", 3},         {"CelCharacter", 40},    {"BtnElem", 1},     {"BtnRace", 1},   {"BtnSort", 1},
    {"IdleToggleRoot", 60}, {"SweepToggleRoot", 20}, {"InputField", 80}, {"BtnNoSp", 3},   {"BtnClearSave", 1},
    {"BtnCloudSave", 10},
};
constexpr int kUsualWish = 10;
constexpr int kPatience = 200;  // where less is offered, the player rather waits than takes to flight

constexpr Rect kScreen{-kCanvasSize.x / 2, -kCanvasSize.y / 2, kCanvasSize.x, kCanvasSize.y};
constexpr double kLongestWait = 30;    // seconds in which nothing can be touched
constexpr int kLongestDawdling = 300;  // touches without a step or another scene, before the player tries in earnest
constexpr int kLongestTry = 500;       // and gives up

// Hidden nodes count too, so a panel that is only switched off still shows up as growth.
int CountNodes(const Node& node) {
  int all = 1;
  for (const Node* child : node.Children()) all += CountNodes(*child);
  return all;
}

struct TownSize {
  int nodes = 0;
  size_t heap = 0;
  static TownSize Now() {
    // This is glibc's count of the bytes now in use from malloc, not what the process has taken
    // from the system.
    TownSize size{0, size_t(mallinfo2().uordblks)};
    for (const Node* top : World::Get().Tops()) size.nodes += CountNodes(*top);
    return size;
  }
};

// Play calls Act once per touch; Act picks one deed by lot and lets time pass through Frames,
// which has Watch check the rules after each frame. The first broken rule sets failed, and the
// loops of Play and Frames then stop. Restart replaces the whole game under the same player, so
// what is counted across program starts lives here and not in the game.
class RestlessPlayer {
 public:
  explicit RestlessPlayer(int seed) : seed(seed), random(uint64_t(seed)) {
    // The player's own choices come from random, the game's chance from Random and Guid. All have
    // to be seeded before the game starts, or a seed would not repeat its run.
    Random::Seed(uint64_t(seed));
    Guid::Seed(uint64_t(seed));
    Settings::Set("cloud.host", "");
    Start();
  }
  ~RestlessPlayer() {
    // Auto battle and the settings are shared by the whole process. They are put back only after
    // the game is gone, so that the next seed does not inherit them.
    game.reset();
    BattleSettings::SetAutoBattle(false);
    Settings::Reload();
  }

  void Play(int touches) {
    for (touch = 0; touch < touches && !failed; ++touch) Act();
    if (!failed) CheckGrowth();
  }
  std::string Summary() const {
    return Format("seed {0}: {1} starts, {2} towns, {3} battles, level {4}; town {5}", seed, starts, allTowns, battles,
                  highest, grown.second);
  }

 private:
  // The node may be gone after a frame, so its path is noted before the touch and only the point
  // is used afterwards.
  struct Target {
    Node* node;
    Vec2 at;
  };

  // --- The program

  void Start() {
    ++starts;
    game = std::make_unique<TestGame>();
    towns.clear();
    lastSwitch = -1;
    Wait(0.5);
  }
  std::string Scene() { return game->GetEngine().GetWorld().ActiveScene(); }
  bool IsPlaying() { return Scene() == "Town" || Scene() == "Explore" || Scene() == "Battle"; }

  // The player's record as it is after loading, which mends some things.
  static std::string Records() {
    // Both sides of the comparison in Restart go through this, so something mended on loading does
    // not look like a loss.
    PlayerData loaded;
    loaded.LoadSnapshot(DataManager::GetPlayerData().ToSnapshot());
    std::string text;
    JsonWriter writer(text);
    WriteValue(writer, loaded.ToSnapshot());
    return text;
  }
  // The program dies, or is closed; what was gained before is there afterwards.
  void Restart() {
    CheckGrowth();
    const bool dies = Roll(3) > 0;
    Note(dies ? "dies in " + Scene() : "quits in " + Scene());
    // On the title there is no game in progress to compare, and a scene that is still setting
    // itself up may be halfway through its changes.
    const bool compares = IsPlaying() && GameManager::GetCurScene() && GameManager::GetCurScene()->IsInitOver();
    const std::string before = Records();
    // Taken before the game is destroyed, because an orderly end may write the save once more.
    // Putting these bytes back for a death leaves the disk as it would be after a kill.
    const std::optional<Bytes> saved = Files::Find(SaveFile::Main()), older = Files::Find(SaveFile::Backup());
    game.reset();
    if (dies) {
      Put(SaveFile::Main(), saved);
      Put(SaveFile::Backup(), older);
    }
    Start();
    if (failed || !game->WaitForScene("Title")) return Fail("the title does not come");
    // With a save, loading has to succeed; without one, it is a failure only if there was a record
    // to compare.
    if (SaveManager::HasSave() ? !SaveManager::Load() : compares) return Fail("the save does not load");
    if (!compares) return;
    const std::string after = Records();
    if (after == before) return;
    // The report begins up to 80 characters before the first difference: with one at 100 it shows
    // characters 20 to 219 of both.
    const size_t at = size_t(std::ranges::mismatch(before, after).in1 - before.begin());
    const size_t from = at < 80 ? 0 : at - 80;
    Fail("lost or gained by a restart:\n  " + before.substr(from, 200) + "\n  " + after.substr(from, 200));
  }
  static void Put(const std::filesystem::path& path, const std::optional<Bytes>& bytes) {
    std::error_code ignored;
    // No bytes means that there was no file, so it must be gone again.
    if (bytes)
      Files::Replace(path, *bytes);
    else
      std::filesystem::remove(path, ignored);
  }

  // A player who is further on.
  void Advance() {
    Note("has played for long");
    isAdvanced = true;
    PlayerData& player = DataManager::GetPlayerData();
    const int levels = 1 + Roll(9);
    for (int level = 0; level <= levels; ++level)
      for (const std::string& id : {ToText(level), ToText(level) + "N"}) {
        // The N variant is tied to the config of the plain number. A quarter of the levels is left
        // out, so that the record has gaps.
        if (!ConfigManager::GetLevelConfig(ToText(level)) || Roll(4) == 0) continue;
        player.MarkLevelCleared(id);
        // The stars are bits: half the time 7 sets all three, otherwise a random mask from 0 to 7
        // is taken.
        player.RecordLevelStars(id, Roll(2) ? 7 : Roll(8));
        std::vector<int> route(size_t(5 + Roll(30)));
        for (int& step : route) step = Roll(6) ? 0 : Roll(3) - 1;
        player.RecordIdleRoute(id, route);
      }
    const auto& fighters = ConfigManager::GetAllCharacterConfigs();
    for (int i = Roll(35); i > 0; --i)
      player.AddServant(fighters[size_t(Roll(int(fighters.size())))]->characterId, 1 + Roll(25));
    for (const ItemConfig* item : ConfigManager::GetAllItemConfigs()) {
      if (Roll(2)) player.TryAddToBackpack(item->itemId, 1 + Roll(5));
      if (Roll(2)) player.AddToWarehouse(item->itemId, 1 + Roll(50));
    }
    for (const char* guide : {"FormationAssist", "AutoBattle", "TombDeathIntro", "NightTorchIntro"})
      if (Roll(2)) player.completedGuides.Remove(guide);
    player.AddGold(Roll(100000));
    player.AddCrystal(Roll(1000));
    player.AddIdleTicket(Roll(5));
    player.AddSweepTicket(Roll(5));
    if (Roll(4)) DataManager::GetExploreData().FillFormationAuto();
    SaveManager::MarkDirty();
    // The gifts above would otherwise look to WatchRewards like gold and stars paid by the game.
    Recount();
    Frames(1);
  }
  void Recount() {
    const PlayerData& player = DataManager::GetPlayerData();
    gold = player.Gold(), chaos = player.ChaosCrystal();
    // The part of the balance that stars do not explain, which must stay the same outside the
    // town: a balance of 50 with 30 from stars gives 20.
    chaosOffset = chaos - EarnedChaos();
  }

  // --- Touches

  int Roll(int sides) { return random.Range(0, sides); }

  void Act() {
    if (game->GetEngine().Quitting()) return Restart();
    const bool earnest = dawdling > kLongestDawdling;
    if (dawdling > kLongestDawdling + kLongestTry) return Fail("nothing leads on from here");
    ++dawdling;
    if (earnest) {
      // Single taps with about 42 frames after each give them time to take effect, so that haste
      // is not the reason why nothing moves.
      TapTarget(1);
      return Wait(0.7);
    }
    if (seed % 3 && !isAdvanced && Scene() == "Town" && Roll(10) == 0) Advance();
    if (isHasty && Roll(25) == 0) return Restart();
    // One roll deals out 200 shares: 6 for typing, 21 for blind taps, 10 for drags, 10 for double
    // and triple taps, 8 for long presses, and 142 for single taps on something that listens.
    switch (const int kind = Roll(200); kind) {
      case 0:
        if (seed % 4 || Roll(10) == 0) Restart();  // who stays longer sees more of the town
        break;
      case 1:
        Note("hides the window");
        game->GetEngine().GetWorld().NotifyPause(true);
        Frames(Roll(4));
        game->GetEngine().GetWorld().NotifyPause(false);
        break;
      case 2:
        // A single frame of 0.1 to 2 seconds. It goes straight to the engine, so Watch sees its
        // result only after the next ordinary frame.
        Note("stutters"), game->GetEngine().Frame(0.1 + Roll(20) * 0.1);
        break;
      case 3:
      case 4:
      case 5:
      case 6:
      case 7:
      case 8:
        Type();
        break;
      default:
        if (kind < 30)
          Tap(Anywhere());
        else if (kind < 40)
          Drag(Anywhere(), Anywhere());
        else if (kind < 50)
          TapTarget(2 + Roll(2));
        else if (kind < 58)
          HoldTarget();
        else
          TapTarget(1);
    }
    constexpr int kPauses[] = {0, 1, 1, 2, 3, 5, 10, 20, 40, 90};
    Frames(kPauses[Roll(10)]);
  }

  Vec2 Anywhere() {
    return {kScreen.x + float(Roll(int(kScreen.width))), kScreen.y + float(Roll(int(kScreen.height)))};
  }
  void Tap(Vec2 at, int times = 1) {
    PointerSystem& pointers = game->GetEngine().Pointers();
    for (; times > 0; --times) {
      pointers.Down(at);
      pointers.Up(at);
      // The taps of a row fall now into one frame, now into several, since the game must cope with
      // both.
      if (times == 1 || Roll(2)) Frames(1);
    }
    Frames(1);
  }
  void TapTarget(int times) {
    const std::optional<Target> target = Choose();
    if (!target) return Frames(1);
    Note((times > 1 ? "taps often " : "taps ") + target->node->Path());
    Tap(target->at, times);
  }
  void HoldTarget() {
    const std::optional<Target> target = Choose();
    if (!target) return;
    Note("holds " + target->node->Path());
    game->GetEngine().Pointers().Down(target->at);
    Frames(20 + Roll(60));
    game->GetEngine().Pointers().Up(target->at);
    Frames(1);
  }
  void Drag(Vec2 from, Vec2 to) {
    Note("drags");
    PointerSystem& pointers = game->GetEngine().Pointers();
    const int steps = 1 + Roll(15);
    pointers.Down(from);
    for (int i = 1; i <= steps; ++i) {
      Frames(1);
      pointers.Move(Lerp(from, to, float(i) / float(steps)));
    }
    if (Roll(8)) pointers.Up(to);  // else the window has swallowed it
    Frames(1);
  }
  void Type() {
    InputField* field = InputField::Current();
    if (!field) return;
    Note("types");
    // Chosen to be awkward: nothing at all, an overlong row of digits, control characters and
    // markup, bytes that are not UTF-8, and a {0} that a second formatting would fill in.
    static const std::string kTexts[] = {
        "", "a", "勇者", "0123-4567-89AB 1234-5678-90AB-CDEF", "🙂\n\t<b>", std::string(300, '9'), "\xff\xfe{0}"};
    if (const int kind = Roll(4); kind == 0)
      field->Compose(kTexts[Roll(std::size(kTexts))]);
    else if (kind == 1)
      field->Key(InputKey(Roll(int(InputKey::Enter) + 1)));
    else
      field->Type(kTexts[Roll(std::size(kTexts))]);
  }

  // --- What can be touched

  static bool Hears(Component* c) {
    const auto* handler = c->Live() ? dynamic_cast<PointerHandler*>(c) : nullptr;
    const auto* button = dynamic_cast<Button*>(c);
    return handler && handler->HearsPointer() && (!button || button->Interactable());
  }
  void Collect(Node* from, std::vector<Target>& into) {
    if (!from->ActiveInTree()) return;
    if (std::ranges::any_of(from->Components(), Hears) && CanvasGroup::Accepts(*from)) {
      const Rect bounds = Screen::Bounds(*from);
      // The part on the screen is what counts: a node wholly to one side gets left >= right and is
      // no target.
      const float left = std::max(bounds.x, kScreen.x),
                  right = std::min(bounds.x + bounds.width, kScreen.x + kScreen.width);
      const float low = std::max(bounds.y, kScreen.y),
                  high = std::min(bounds.y + bounds.height, kScreen.y + kScreen.height);
      const Vec2 middle{(left + right) / 2, (low + high) / 2};
      // The middle may be covered, so a point a quarter lower and one a quarter further left are
      // tried as well: for 100 by 40 these are (50, 20), (50, 10) and (25, 20) from the lower left
      // corner.
      if (left < right && low < high)
        for (const Vec2 at : {middle, Vec2{middle.x, (low + middle.y) / 2}, Vec2{(left + middle.x) / 2, middle.y}}) {
          // What lies on top takes the touch and hands it up to the first parent that listens.
          // Unless that is this very node, a finger would not reach it here.
          Node* hit = game->GetEngine().Pointers().HitTest(at);
          while (hit && !std::ranges::any_of(hit->Components(), Hears)) hit = hit->Parent();
          if (hit != from) continue;
          into.push_back({from, at});
          break;
        }
    }
    for (Node* child : from->Children()) Collect(child, into);
  }
  std::vector<Target> Targets() {
    std::vector<Target> all;
    for (Node* top : game->GetEngine().GetWorld().Tops()) Collect(top, all);
    return all;
  }
  // As a player who knows the way sets out, also after the party was taken apart.
  std::string WhatLeadsOn() {
    // With nobody in front the way leads from the level choice to the formation, there to a
    // character or a slot, and only then back to BtnGo.
    const bool mayGo = !DataManager::GetExploreData().GetFrontMembers().empty();
    if (game->Find("PnlFormation")) return mayGo ? "BtnClose" : Roll(2) ? "CelCharacter" : "Slot0";
    if (game->Find("PnlLevelSelect")) return mayGo ? "BtnGo" : "BtnFormation";
    return "BtnExplore";
  }
  // In earnest the player tries what was touched least, so that nothing is left out.
  std::optional<Target> Choose() {
    const std::vector<Target> all = Targets();
    if (all.empty()) return std::nullopt;
    // In 4 of 9 cases this takes what leads on, if it can be touched, in 2 of 9 what was tried
    // least, and otherwise the usual choice by weight.
    if (dawdling > kLongestDawdling && Roll(3)) {
      const auto leadsOn =
          std::ranges::find(all, WhatLeadsOn(), [](const Target& target) { return target.node->name; });
      if (leadsOn != all.end() && Roll(3)) return *leadsOn;
      const auto touched = [&](const Target& target) { return tried[target.node->Path()]; };
      // A path met for the first time counts 0, and among equals the first in the tree wins, so
      // the player works through what is on offer before repeating anything.
      const Target& least = *std::ranges::min_element(all, {}, touched);
      ++tried[least.node->Path()];
      return least;
    }
    std::vector<int> wishes;
    for (const Target& target : all) {
      const std::string& name = target.node->name;
      const auto wish = std::ranges::find_if(kWishes, [&](const auto& w) { return name.starts_with(w.first); });
      wishes.push_back(isHomebody && name == "BtnQuit" ? 80 : wish == std::end(kWishes) ? kUsualWish : wish->second);
    }
    // With weights 60 and 10 the roll still goes up to 199: 0 to 59 takes the first, 60 to 69 the
    // second, and anything above takes neither, so the player waits in 130 of 200 cases.
    int pick = Roll(std::max(kPatience, std::accumulate(wishes.begin(), wishes.end(), 0)));
    size_t at = 0;
    while (at < wishes.size() && pick >= wishes[at]) pick -= wishes[at++];
    return at < all.size() ? std::optional(all[at]) : std::nullopt;
  }

  // --- What must hold in every frame

  void Wait(double seconds) { Frames(int(seconds * 60)); }
  void Frames(int count) {
    for (; count > 0 && !failed; --count) {
      game->Frame();
      Watch();
    }
  }
  void Watch() {
    if (Log::ErrorCount() > 0) return Fail("an error was logged");
    // The exchange stores the new count and returns the old one, so this is true only in the first
    // frame watched after a switch.
    const bool isNewScene = std::exchange(lastSwitch, GameManager::SwitchCount()) != GameManager::SwitchCount();
    if (isNewScene) dawdling = 0, tried.clear(), goldRises = 0;
    // Being out of play marks the next game as new; its first frame takes the balances as they are
    // instead of comparing them with those of another save.
    if (!IsPlaying()) return void(isNewGame = true), void(waited = 0);
    if (std::exchange(isNewGame, false)) Recount();  // the title can clear the save
    ExploreData& explore = DataManager::GetExploreData();
    if (Scene() == "Explore" && explore.mapData &&
        std::exchange(lastPos, explore.GetPlayerPos()) != explore.GetPlayerPos())
      dawdling = 0, tried.clear(), goldRises = 0;
    if (Scene() == "Battle" && std::exchange(lastBattle, GameManager::SwitchCount()) != GameManager::SwitchCount())
      ++battles;
    WatchRewards();
    // Walking the whole tree is costly, so the rest runs every 30th frame; hence the steps of 0.5
    // seconds below.
    if (++frames % 30) return;
    waited = Targets().empty() ? waited + 0.5 : 0;
    if (waited > kLongestWait) return Fail("nothing can be touched for long");
    const LoadingUI* loading = UIManager::GetLoadingUI();
    const Node* black = game->Find("ImgBlackFade");
    covered = (loading && loading->ActiveInTree()) || black ? covered + 0.5 : 0;
    if (covered > kLongestWait) return Fail("a cover stays");
    CountTown();
  }

  // A battle and a tile pay once, a level's stars too.
  void WatchRewards() {
    const PlayerData& player = DataManager::GetPlayerData();
    highest = player.HighestClearedLevel();
    // One rise is allowed until the next step or scene; spending does not count, nor does what the
    // town gives.
    if (std::exchange(gold, player.Gold()) < player.Gold() && Scene() != "Town" && ++goldRises > 1)
      return Fail("gold came twice");
    if (std::exchange(chaos, player.ChaosCrystal()) == player.ChaosCrystal()) return;
    if (Scene() == "Town") chaosOffset = chaos - EarnedChaos();  // its shops, summons and gifts change the balance too
    // With a balance of 50, 30 of it from stars, new stars worth 3 lead to 53 - 33 = 20 as before;
    // paid twice, 56 - 33 = 23 gives it away.
    if (player.ChaosCrystal() - EarnedChaos() != chaosOffset) Fail("stars were paid wrongly");
  }
  static int EarnedChaos() {
    int all = 0;
    for (int level = 0; level <= 200; ++level)
      for (const std::string& id : {ToText(level), ToText(level) + "N"})
        all += LevelStarRewards::TotalChaos(DataManager::GetPlayerData().GetLevelStarMask(id));
    return all;
  }

  // The town at rest looks the same at each visit.
  void CountTown() {
    // One count a visit, and not before panels have opened and covers are gone; Watch brings
    // covered up to date just before the call.
    if (Scene() != "Town" || lastTown == GameManager::SwitchCount() || UIManager::IsOpeningUI() || covered > 0) return;
    lastTown = GameManager::SwitchCount();
    ++allTowns;
    towns.push_back(TownSize::Now());
  }
  void CheckGrowth() {
    constexpr size_t kVisits = 6;
    constexpr int kMoreNodes = 400;  // gifts, red dots, and what battles keep for the next one
    if (towns.size() < kVisits) return;
    // The first visit may still load what later ones share, so the second is the yardstick.
    const int first = towns[1].nodes, last = towns.back().nodes;
    // Pairs compare by their number of visits first, so the longest row is kept for Summary. The
    // heap is only reported here; ATownVisitLeavesNothingBehind puts a limit on it.
    grown =
        std::max(grown, std::pair(towns.size(), Format("{0} → {1} nodes, {2} → {3} KB in {4} visits", first, last,
                                                       towns[1].heap / 1024, towns.back().heap / 1024, towns.size())));
    if (last > first + kMoreNodes)
      Fail(Format("the town has grown from {0} to {1} nodes in {2} visits", first, last, towns.size()));
  }

  void Note(std::string what) {
    history.push_back(Format("{0} {1}: {2}", touch, frames, what));
    if (history.size() > 40) history.pop_front();
  }
  void Fail(const std::string& why) {
    // Only the first failure is reported, as what follows from it would hide the cause. Setting
    // the flag also stops Frames and Play.
    if (std::exchange(failed, true)) return;
    std::string text = Format("seed {0}, touch {1}, in {2}: {3}\n", seed, touch, Scene(), why);
    for (const LogEntry& entry : Log::Entries())
      if (entry.level == LogLevel::Error) text += "  error: " + entry.text + "\n";
    for (const std::string& line : history) text += "  " + line + "\n";
    for (const Target& target : Targets()) text += "  could touch " + target.node->Path() + "\n";
    text += "  toast: " + game->TextOf("TxtTellMe") + "\n";
    for (const auto& servant : DataManager::GetPlayerData().servants)
      text += Format("  {0} level {1}{2}\n", servant->characterId, servant->level, servant->dead ? ", fallen" : "");
    game->Picture(Format("Restless{0}", seed));
    ADD_FAILURE() << text;
    Log::Clear();
  }

  // The seed has to be declared before the two flags worked out from it, and data before game, so
  // that the folder outlives the game.
  const int seed;
  const bool isHasty = seed % 7 == 0;     // ends the program again and again
  const bool isHomebody = seed % 5 == 0;  // comes back to the town all the time
  RandomSource random;
  TemporaryData data;
  std::unique_ptr<TestGame> game;
  bool failed = false, isAdvanced = false, isNewGame = true;
  int touch = 0, starts = 0, battles = 0, allTowns = 0, highest = 0;
  int64_t frames = 0;
  int dawdling = 0;
  std::map<std::string, int> tried;
  int lastSwitch = -1, lastBattle = -1, lastTown = -1;
  GridPos lastPos;
  double waited = 0, covered = 0;
  int gold = 0, chaos = 0, chaosOffset = 0, goldRises = 0;
  std::pair<size_t, std::string> grown;  // the longest row of visits
  std::vector<TownSize> towns;           // at rest, since the program's start
  std::deque<std::string> history;
};

// From the environment: "7" or "7-20".
std::vector<int> Seeds() {
  const char* wanted = std::getenv("SIXFOLD_SEEDS");
  // A lone "7" gives one piece, which is both front and back; "100-160" gives 61 seeds. An end
  // that cannot be read counts as 1.
  const std::vector<std::string> ends = Split(wanted ? wanted : "1-8", '-');
  std::vector<int> seeds;
  for (int seed = ParseInt(ends.front()).value_or(1); seed <= ParseInt(ends.back()).value_or(1); ++seed)
    seeds.push_back(seed);
  return seeds;
}

class RestlessPlayerTouches : public testing::TestWithParam<int> {};

TEST_P(RestlessPlayerTouches, NeverGetsStuck) {
  const char* wanted = std::getenv("SIXFOLD_TOUCHES");
  RestlessPlayer player(GetParam());
  player.Play(wanted ? ParseInt(wanted).value_or(0) : 400);
  if (wanted) std::printf("%s\n", player.Summary().c_str());
}
INSTANTIATE_TEST_SUITE_P(, RestlessPlayerTouches, testing::ValuesIn(Seeds()), testing::PrintToStringParamName());

// Out, into a battle and home again, each time with a look at panels.
TEST(RestlessPlayerJourney, ATownVisitLeavesNothingBehind) {
  constexpr int kRounds = 30;
  constexpr size_t kNoise = 2'000'000;  // bytes: a visit that left its pictures or panels behind would exceed it by far
  const TemporaryData data;
  Random::Seed(1);
  TestGame game;
  ASSERT_TRUE(game.WaitForScene("Title"));
  DataManager::GetPlayerData().MarkLevelCleared("5");
  std::vector<TownSize> sizes;
  for (int round = 0; round < kRounds; ++round) {
    for (const char* scene : {"Explore", "Battle", "Town"}) {
      GameManager::SwitchScene(scene);
      ASSERT_TRUE(game.WaitForScene(scene));
      ASSERT_TRUE(game.WaitFor([&] { return !game.Find("ImgLoading"); }));
      game.Run(1);
    }
    for (const char* panel : {"BtnExplore", "BtnSetting"}) {
      game.Press(panel);
      game.Run(0.6);
      game.Press("BtnClose");
      game.Run(0.6);
    }
    sizes.push_back(TownSize::Now());
  }
  // Pictures are loaded and pools filled after a third. The videos' threads take and free their buffers at moments of
  // their own, so single visits lie some megabytes off in either direction: the median of ten does not.
  const auto median = [&](int from) {
    // The span sorts in place, inside sizes itself. The comparison of nodes below must therefore
    // stay ahead of the medians, or back() would no longer be the last round.
    const std::span ten = std::span(sizes).subspan(size_t(from), kRounds / 3);
    std::ranges::sort(ten, {}, &TownSize::heap);
    return ten[ten.size() / 2].heap;
  };
  EXPECT_EQ(sizes.back().nodes, sizes[kRounds / 3].nodes);
  // Rounds 20 to 29 are held against 10 to 19, counted from 0; the first ten only warm up.
  EXPECT_LT(median(kRounds * 2 / 3), median(kRounds / 3) + kNoise);
  Settings::Reload();
}

}  // namespace
}  // namespace sixfold
