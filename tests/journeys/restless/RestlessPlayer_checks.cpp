#include <gtest/gtest.h>
#include <malloc.h>

#include "battle/BattleScene.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/configs/ArenaConfig.h"
#include "engine/core/Log.h"
#include "engine/media/AudioClip.h"
#include "engine/media/VideoClip.h"
#include "engine/media/VideoPlayer.h"
#include "explore/ExploreData.h"
#include "explore/LevelStarRewards.h"
#include "journeys/restless/RestlessPlayer.h"
#include "shell/AudioManager.h"
#include "shell/SceneBase.h"
#include "shell/UIManager.h"
#include "shell/ui/LoadingUI.h"

namespace sixfold {
namespace {

constexpr double kLongestWait = 60;  // seconds for which a cover may stay, or a round may last by itself
// Dialogues, ceremonies and stories have no control and poll for a tap anywhere. So many presses get through any of
// them.
constexpr int kMostBlindPresses = 300;

int CountNodes(const Node& node) {
  int all = 1;
  for (const Node* child : node.Children()) all += CountNodes(*child);
  return all;
}

int EarnedChaos() {
  int all = 0;
  for (const auto& [levelId, stars] : DataManager::GetPlayerData().levelStars)
    all += LevelStarRewards::TotalChaos(stars);
  return all;
}

std::string_view NameOf(const BattleScene& battle) {
  const std::string_view kind = battle.Kind().Class().name;
  return kind == "ExplorationBattle" && battle.IsBossBattle() ? "Boss" : kind;
}

// The music of the uppermost panel that brings some, or else the scene's. Nothing stands for silence.
bool IsMusicFitting(const AudioClip* music, const AudioClip* ofScene) {
  const AudioClip* fitting = ofScene;
  bool maybeSilent = false;
  for (const CanvasEnum layer : {CanvasEnum::Main, CanvasEnum::Normal, CanvasEnum::Top})
    for (const Node* panel : UIManager::CanvasOf(layer)->Children()) {
      if (!panel->Active()) continue;
      const std::string_view name = panel->name;
      if (name == "PnlDialogue") return true;  // each keeper has music, and the slot machine's has none
      if (const AudioClip* own = AudioManager::GetUIBgm(panel->name)) fitting = own, maybeSilent = false;
      if (name.starts_with("PnlSummon") || name == "PnlPrologueStory") maybeSilent = true;
      for (const VideoPlayer* video : panel->GetAllBelow<VideoPlayer>(Node::Search::Active))
        if (video->Clip() && (video->IsPlaying() || !video->IsPrepared()) &&  // it is silent before a film, too
            video->Clip()->address.find("/Bg_") == std::string::npos)
          maybeSilent = true;
    }
  return music == fitting || (!music && maybeSilent);
}

// A fight that hangs still has its button for retreating, so the player would not be stuck in it.
bool IsFightRunningAlone() {
  const BattleScene* battle = BattleScene::Current();
  return battle && battle->IsFighting() && !IsAPanelOpen() &&
         std::ranges::none_of(std::array{"CelInstruction", "Indicator", "BtnCancel"}, IsShown);
}

// The title has loaded a save, and its cloud panel has deleted it since. A new one may already be in its place.
bool HasClearedSave() { return SaveManager::LoadedSceneId().empty(); }

}  // namespace

TownSize TownSize::Now() {
  TownSize size{0, size_t(mallinfo2().uordblks)};
  for (const Node* top : World::Get().Tops()) size.nodes += CountNodes(*top);
  return size;
}

void RestlessPlayer::Wait(double seconds) {
  const int count = int(std::ceil(seconds / longestFrame));
  if (count > 0) Frames(count, seconds / count);
}

void RestlessPlayer::Frames(int count, double seconds) {
  for (; count > 0 && !failed; --count) {
    static_cast<ManualClock&>(SystemClock::Current()).Advance(seconds);
    game->GetEngine().Frame(seconds);
    Watch(seconds);
  }
}

// After every frame.
void RestlessPlayer::Watch(double seconds) {
  if (Log::ErrorCount() > 0) return Fail("an error was logged");
  WatchProgress();
  if (IsPlaying()) {
    if (std::exchange(comesFromTitle, false)) Recount();
    WatchRewards();
  } else {
    comesFromTitle = true;
    if (HasClearedSave()) ledger = {};
  }
  if ((sinceLook += seconds) < 1) return;
  const LoadingUI* loading = UIManager::GetLoadingUI();
  const Node* black = UIManager::CanvasOf(CanvasEnum::Top)->Find("ImgBlackFade");
  covered = (loading && loading->ActiveInTree()) || (black && black->Active()) ? covered + sinceLook : 0;
  stalled = IsFightRunningAlone() ? stalled + sinceLook : 0;
  if (IsAnythingTouchable() || !IsPlaying()) lastTouchable = presses;
  WatchMusic();
  sinceLook = 0;
  if (presses - lastTouchable > kMostBlindPresses) return Fail("nothing can be touched for long");
  if (covered > kLongestWait) return Fail("a cover stays");
  if (stalled > kLongestWait) return Fail("the fight stands still");
  CountTown();
}

void RestlessPlayer::WatchProgress() {
  ExploreData& explore = DataManager::GetExploreData();
  const bool isNewScene = std::exchange(lastSwitch, GameManager::SwitchCount()) != GameManager::SwitchCount();
  const bool hasStepped = Scene() == "Explore" && explore.HasMap() &&
                          std::exchange(lastPos, explore.GetPlayerPos()) != explore.GetPlayerPos();
  if (isNewScene && Scene() == "Battle") ++battles;
  if (isNewScene || hasStepped)
    dawdling = sinceNews = 0, tried.clear(), met.clear(), goldRises = 0, isArenaPaid = false;
  const BattleScene* battle = BattleScene::Current();
  const int round = battle && battle->IsFighting() ? battle->GetBattleController()->RoundCount() : -1;
  if (std::exchange(lastRound, round) == round) return;
  sinceNews = 0, stalled = 0;
  if (battle && round < 0) endedFights.emplace(NameOf(*battle));
}

// A battle and a tile pay once, a level's stars too.
void RestlessPlayer::WatchRewards() {
  const PlayerData& player = DataManager::GetPlayerData();
  highest = player.HighestClearedLevel();
  if (std::exchange(gold, player.Gold()) < player.Gold() && Scene() != "Town" && ++goldRises > 1)
    return Fail("gold came twice");
  // The town's shops, summons and gifts change the balance too, and so do the tiles of a slime run.
  if (Scene() == "Town" || DataManager::GetExploreData().IsSlimeAdventureActive()) return Recount();
  const int chaos = player.ChaosCrystal(), expected = chaosOffset + EarnedChaos();
  if (chaos == expected) return;
  const BattleScene* battle = BattleScene::Current();
  const bool isPrize = battle && NameOf(*battle) == "ArenaBattle" &&
                       chaos - expected == ConfigManager::GetArenaConfig()->chaosCrystalPerWin;
  if (!isPrize || std::exchange(isArenaPaid, true))
    return Fail(Format("stars were paid wrongly: {0} chaos crystals, {1} expected", chaos, expected));
  endedFights.insert("ArenaWon");
  Recount();
}

// Whatever was pressed, opened and closed before, and however late its videos came.
void RestlessPlayer::WatchMusic() {
  SceneBase* scene = GameManager::GetCurScene();
  const BattleScene* battle = BattleScene::Current();
  const bool isAtRest = IsPlaying() && covered == 0 && scene && scene->IsInitOver() &&
                        (Scene() != "Battle" || (battle && battle->IsFighting()));
  const AudioClip* music = AudioManager::GetCurrentMusic();
  wrongMusic = !isAtRest || IsMusicFitting(music, scene->ResolveBgm()) ? 0 : wrongMusic + 1;
  if (wrongMusic > 1) Fail(Format("{0} doesn't fit the screen", music ? music->Name() : "silence"));
}

void RestlessPlayer::Recount() {
  const PlayerData& player = DataManager::GetPlayerData();
  gold = player.Gold();
  chaosOffset = player.ChaosCrystal() - EarnedChaos();
}

// After every act.
void RestlessPlayer::Audit() {
  coverage.Look();
  if (failed || !IsPlaying()) return;
  if (const std::string problem = ledger.Audit(); !problem.empty()) Fail(problem);
}

// The town at rest looks the same at each visit.
void RestlessPlayer::CountTown() {
  if (Scene() != "Town" || lastTown == GameManager::SwitchCount() || IsAPanelOpen() || covered > 0) return;
  lastTown = GameManager::SwitchCount();
  ++allTowns;
  towns.push_back(TownSize::Now());
}

void RestlessPlayer::CheckGrowth() {
  constexpr size_t kVisits = 6;
  constexpr int kMoreNodes = 400;  // gifts, red dots, and what battles keep for the next one
  if (towns.size() < kVisits) return;
  const int first = towns[1].nodes, last = towns.back().nodes;
  grown =
      std::max(grown, std::pair(towns.size(), Format("{0} → {1} nodes, {2} → {3} KB in {4} visits", first, last,
                                                     towns[1].heap / 1024, towns.back().heap / 1024, towns.size())));
  if (last > first + kMoreNodes)
    Fail(Format("the town has grown from {0} to {1} nodes in {2} visits", first, last, towns.size()));
}

void RestlessPlayer::Note(const std::string& what) {
  history.push_back(Format("{0}: {1}", presses, what));
  if (history.size() > 40) history.pop_front();
}

void RestlessPlayer::Fail(const std::string& why) {
  if (std::exchange(failed, true)) return;
  std::string text = Format("seed {0}, press {1}, in {2}: {3}\n", seed, presses, Scene(), why);
  for (const LogEntry& entry : Log::Entries())
    if (entry.level == LogLevel::Error) text += "  error: " + entry.text + "\n";
  for (const std::string& line : history) text += "  " + line + "\n";
  for (const Touchable& touchable : Touchables()) text += "  could touch " + touchable.node->Path() + "\n";
  text += "  toast: " + game->TextOf("TxtTellMe") + "\n";
  game->Picture(Format("Restless{0}", seed));
  ADD_FAILURE() << text;
  Log::Clear();
}

}  // namespace sixfold
