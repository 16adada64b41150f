/*
 * Holds tables of steps that lead from the town square to panels and fights, and carries such
 * steps out on a running game. The caller walks through a route and hands its steps to Take() one
 * by one; a false answer means that the route can't go on. Take() keeps no state between calls:
 * each try reads afresh what can be touched, presses something and waits a little. Controls are
 * matched by name, by path ending or by guide key, so renaming a node in the game breaks the
 * routes that mention it. ComeBack() closes whatever a route has left open.
 */
#include "journeys/restless/Routes.h"

#include "engine/platform/Random.h"
#include "journeys/restless/Sight.h"
#include "shell/ui/GuideTarget.h"
#include "support/Newcomer.h"

namespace sixfold {
namespace {

// Has no goal, so Take() is content after the first hold.
Step Hold(const char* control) { return {Step::Kind::Hold, {control}}; }
Step Scroll(const char* cell) { return {Step::Kind::Scroll, {cell}}; }
// Presses one of the controls at random, again and again, until the goal is shown. Useful where
// the number or order of presses depends on the save.
Step Rummage(std::vector<std::string> controls, const char* goal) { return {Step::Kind::Rummage, controls, goal}; }
// Leaves the controls empty, so nothing may call controls.front() on such a step before checking
// its kind.
Step Play(const char* goal) { return {Step::Kind::Play, {}, goal}; }

// Puts the way to the gem panel before the given steps: with "BtnTabFuse" and "BtnFuseCleanup" the
// route has seven steps.
std::vector<Step> GemsOf(const char* race, std::vector<Step> then) {
  then.insert(then.begin(), {"BtnCharacter", "BtnFilter", race, "BtnCloseFilter", "BtnSlot"});
  return then;
}

// For the route that has to end at PnlLose.
void Weaken(GameSave& save) {
  for (ServantSave& servant : save.player.servants) servant.level = 1;
}

// Wins each fight, and is not yet at the level cap, where victories teach nothing.
void MakeSureToGrow(GameSave& save) {
  for (ServantSave& servant : save.player.servants) {
    // One level below the present one leaves room to grow: 40 becomes 39, while 1 stays 1.
    servant.level = std::max(1, servant.level - 1);
    servant.rank = 6;
  }
}

// The list of levels opens at the last one played. An idle run needs all of its stars.
void ReturnToLevelOne(GameSave& save) {
  save.explore.levelId = "1";
  // Changes just the levels that have an entry already, and adds none.
  for (LevelStarSave& level : save.player.levelStars) level.stars = 7;
}

}  // namespace

std::span<const Route> Routes() {
  using enum Progress;
  // Static, since the returned span doesn't own the routes. A route has a name, the progress it
  // needs, its steps, and for some a function that alters the save beforehand.
  // RestlessPlayer::Follow() uses only the name and the steps.
  static const Route routes[] = {
      {"Prologue", {}, {Play("PnlPrologue"), Play("PnlPrologueStory"), Play("PnlGuide")}},
      {"Title", Early, {"BtnFeedback", "BtnNo", "BtnCloudSave"}},
      {"Settings", Early, {"BtnSetting"}},
      {"Gift", Early, {Rummage({"BtnGiftToggle", "CelGift"}, "PnlSkinGift")}},
      {"Formation", Early, {"BtnFormation", "BtnFilter"}},
      {"Character", Middle, {"BtnCharacter", "TxtSkill0", "ImgStatusBg", Rummage({"BtnSkin", "BtnRight"}, "PnlSkin")}},
      {"Trinket", Late, {"BtnCharacter", Rummage({"BtnTrinket", "BtnRight"}, "PnlTrinketPick")}},
      {"GemPresets", Middle,
       GemsOf("BtnRaceHuman", {Rummage({"BtnPreset1", "BtnYes", "BtnPresetRename"}, "RecInput")})},
      {"GemCleanup", Middle, GemsOf("BtnRaceHuman", {"BtnTabFuse", "BtnFuseCleanup"})},
      {"GemFusion", Middle,
       GemsOf("BtnRaceHuman", {"BtnTabFuse", Rummage({"BtnFuseBatch", "BtnYes"}, "PnlFuseResult")})},
      {"Devouring", Middle,
       GemsOf("BtnRaceMonster", {Rummage({"CelSoulGem", "BtnYes", "BtnToolAction"}, "RecDevourChoice")})},
      {"Shop", Early, {"BtnShop", "Choice_OpenShop_", Rummage({"CelShopItem"}, "TipItem")}},
      {"Warehouse", Early, {"BtnWarehouse", "Choice_OpenWarehouse_", "BtnTransfer"}},
      {"Library", Middle, {"BtnLibrary", "Choice_OpenLibrary_", "CelKnowledgeEntry"}},
      {"Codex", Middle, {"BtnLibrary", "Choice_OpenCodex_", Rummage({"CelCodex"}, "PnlCodexDetail")}},
      {"Blessing", Middle, {"BtnChurch", "Choice_OpenBlessing_"}},
      {"Donation", Middle, {"BtnChurch", "Choice_OpenDonate_"}},
      {"Tomb", Middle, {"BtnChurch", "Choice_OpenTomb_", "BtnBatchRelease"}},
      {"Slot", Late, {"BtnChurch", "Choice_OpenLucky666_", "BtnDetail"}},
      {"Recruiting",
       Early,
       {"BtnTavern", "Choice_OpenSummonHuman_", Rummage({"BtnSummonTen", "BtnYes"}, "PnlSpCutin")}},
      {"Bounties", Middle, {"BtnTavern", "Choice_OpenBounty_", Hold("CelLoot")}},
      {"AdventureRank", Middle, {"BtnTavern", "Choice_OpenAdventureRank_"}},
      {"ChaosSummon",
       Middle,
       {"BtnTemple", "Choice_OpenSummonChaos_", Rummage({"BtnSummon", "BtnYes"}, "CelSummonStar")}},
      {"DirectedSummon",
       Middle,
       {"BtnTemple", "Choice_OpenSummonChaos_",
        Rummage({"BtnPageNext", "BtnDirected", "BtnDirectedSlot"}, "PnlSummonDirectedPick")}},
      {"Rank", Middle, {"BtnTemple", "Choice_OpenRank_"}},
      {"ChaosShop", Middle, {"BtnTemple", "Choice_OpenShopChaos_"}},
      {"Altar", Middle, {"BtnAltar", "Choice_OpenFusion_Fuse", Rummage({"*"}, "CelFusionServant")}},
      {"Blacksmith", Late, {"BtnBlacksmith", "Choice_OpenTrinket_Craft"}},
      {"Arena", Late, {"BtnChallenge", Rummage({"BtnNext", "BtnSwitchLord"}, "PnlLordSelect")}},
      {"Trial", Late, {"BtnTrial"}},
      {"SlimeRoster", Late, {"BtnSlimeAdventure", "ModuleGrid/BtnCharacter", Rummage({"*"}, "CelSlimeSkill")}},
      {"SlimeEnhance", Late, {"BtnSlimeAdventure", "BtnEnhance"}},
      {"SlimeTrial", Late, {"BtnSlimeAdventure", "ModuleGrid/BtnTrial"}},
      {"SlimeShowdown", Late, {"BtnSlimeAdventure", "BtnShowdown"}},
      {"SlimeRewards",
       Late,
       {"BtnSlimeAdventure", "BtnReward", "BtnTabAchievement", "BtnTabShop", Scroll("CelSlimeShopItem"),
        Rummage({"BtnExchange"}, "PnlSlimeClonePicker")}},
      {"SlimeRun", Late, {"BtnSlimeAdventure", "BtnAdventure", "BtnConfirm", Play("PnlSlimeLevelUp")}},
      {"NextLevel",
       Early,
       {"BtnExplore", "BtnGo", "BtnBag", "BtnClose", Play("PnlWin"), Play("PnlLevelUp"), Play("PnlResult")},
       MakeSureToGrow},
      {"Defeat",
       Middle,
       {"BtnExplore", "BtnGo", Rummage({"BtnAhead", "BtnLeft", "BtnRight", "BtnSkip"}, "PnlLose")},
       Weaken},
      {"IdleRun",
       Early,
       {"BtnExplore", "IdleToggleRoot", "BtnGo", Rummage({"BtnYes", "BtnQuit", "BtnConfirm"}, "PnlResultIdle")},
       ReturnToLevelOne},
  };
  return routes;
}

std::span<const Route> RoutesToFights() {
  // The first BtnChallenge of a route opens the panel, and this step presses the one inside. The
  // close button is given with its path, so that the buttons closing other panels don't match.
  static const Step fight = Rummage({"BtnChallenge", "PnlFormation/Window/BtnClose", "BtnYes"}, "PnlBattle");
  static const Route routes[] = {
      {"Lord", {}, {"BtnChallenge", fight}},
      {"Tower", {}, {"BtnChallenge", "BtnNext", fight}},
      {"HumanArena", {}, {"BtnChallenge", "BtnNext", "BtnNext", fight}},
      {"MonsterArena", {}, {"BtnChallenge", "BtnNext", "BtnNext", "BtnNext", fight}},
      {"ChaosArena", {}, {"BtnChallenge", "BtnNext", "BtnNext", "BtnNext", "BtnNext", fight}},
      {"Bounty", {}, {"BtnTavern", "Choice_OpenBounty_", Rummage({"BtnAction", "BtnFight"}, "PnlBattle")}},
      {"Trial", {}, {"BtnTrial", Rummage({"BtnEnter", "PnlFormation/Window/BtnClose", "BtnYes"}, "PnlBattle")}},
      {"SlimeTrial", {}, {"BtnSlimeAdventure", "ModuleGrid/BtnTrial", fight}},
      {"SlimeShowdown", {}, {"BtnSlimeAdventure", "BtnShowdown", fight}},
  };
  return routes;
}

// The title route is excluded by name, because none of its steps gives it away.
bool Route::StaysInTown() const {
  const auto leaves = [](const Step& step) {
    // The kind comes first: a Play step has no front control to look at.
    return step.kind == Step::Kind::Play || step.controls.front() == "BtnGo";
  };
  return name != "Title" && std::ranges::none_of(steps, leaves);
}

namespace {

bool IsNamed(const Node& node, const std::string& name) {
  // Leaves out the close button, or rummaging would shut the panel it explores.
  if (name == "*") return node.name != "BtnClose";
  const GuideTarget* target = node.Get<GuideTarget>();
  // Comparing the node's own name first spares building most paths. For "ModuleGrid/BtnTrial" a
  // node BtnTrial passes that test, and its path must then end with "/ModuleGrid/BtnTrial". The
  // added slash lets only whole names match.
  return (target && target->Key() == name) || (name.ends_with(node.name) && node.Path().ends_with("/" + name));
}

// Sorted as Touchables() finds them, not as the step lists its names.
std::vector<Touchable> Offered(const Step& step) {
  return Touchables([&](const Node& node) {
    return std::ranges::any_of(step.controls, [&](const std::string& name) { return IsNamed(node, name); });
  });
}

// The questions of the map, which the newcomer doesn't know.
bool Answer(TestGame& game) {
  const Node* yes = game.Find("BtnYes");
  if (yes) game.Tap(Screen::Bounds(*yes).Center());
  // True if there was a question, so that Take() leaves the newcomer out of this try.
  return yes;
}

void TapThrough(TestGame& game) {
  // One tap at most per call, for the first of these that is shown; Take() comes back for the
  // next.
  for (const char* tapped : {"PnlItemGain", "PnlDialogue", "TxtBubble", "PnlSpCutin"})
    if (IsShown(tapped)) return game.Tap({0, 900});
}

}  // namespace

bool Take(TestGame& game, const Step& step, const std::function<void()>& look, double patience) {
  constexpr double kPause = 0.2;
  constexpr int kLongerForPlaying = 30;
  // A fixed seed of its own: the picks don't disturb the caller's random numbers, and repeat from
  // run to run.
  RandomSource random(1);
  Newcomer player(game);
  // A patience of 3 gives 15 tries, and 450 for playing.
  const int tries = int(patience / kPause) * (step.kind == Step::Kind::Play ? kLongerForPlaying : 1);
  for (int i = 0; i < tries; ++i) {
    // Comes before the goal is checked, so the caller also sees the panel that ends the step.
    look();
    if (!step.goal.empty() && IsShown(step.goal)) return true;
    if (step.kind == Step::Kind::Play) {
      if (!Answer(game)) player.Act();
      // Skips the pause below, so here the tries count acts rather than fifths of a second.
      continue;
    }
    if (step.kind == Step::Kind::Scroll && IsShown(step.controls.front())) {
      game.Drag({0, -600}, {0, 1000});
      game.Run(1);
      return true;
    }
    const std::vector<Touchable> offered = Offered(step);
    // Nothing on offer often means that a dialogue or a gain lies above the control. Tapping it
    // away uses up a try.
    if (offered.empty())
      TapThrough(game);
    else if (step.kind == Step::Kind::Hold)
      game.Hold(offered.front().node, 0.6);
    else
      game.Tap(offered[step.kind == Step::Kind::Rummage ? size_t(random.Below(offered.size())) : 0].at);
    game.Run(kPause);
    // Without a goal, one press is enough. The second pause gives what it opened time to appear
    // before the last look.
    if (!offered.empty() && step.goal.empty()) return game.Run(kPause), look(), true;
  }
  return false;
}

bool ComeBack(TestGame& game) {
  constexpr int kTries = 400;
  constexpr Vec2 kSky{300, 1150};  // if the last panel closes during the tap, it opens no venue
  const Step close(Step::Kind::Press,
                   {"BtnClose", "BtnNo", "BtnCancel", "BtnBack", "BtnGiveUp", "BtnSkipAll", "Choice_CloseDialogue_"});
  RandomSource random(1);
  for (int i = 0; i < kTries && IsAPanelOpen(); ++i) {
    std::vector<Touchable> offered = Offered(close);
    // Each eighth try picks among everything touchable, in case the closing buttons lead in a
    // circle or do nothing.
    if (offered.empty() || i % 8 == 7) offered = Touchables();
    game.Tap(offered.empty() ? kSky : offered[size_t(random.Below(offered.size()))].at);
    game.Run(0.2);
  }
  // Asked again, since the last try may have closed the last panel.
  return !IsAPanelOpen();
}

}  // namespace sixfold
