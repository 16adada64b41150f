#include "battle/BattleScene.h"
#include "battle/BattleSettings.h"
#include "data/DataManager.h"
#include "engine/ui/Controls.h"
#include "explore/ExploreData.h"
#include "journeys/restless/RestlessPlayer.h"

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
constexpr int kPatience = 60;  // where less is offered, the player rather waits than takes to flight

constexpr int kLongestDawdling = 300;  // acts without a step or another scene, before the player tries in earnest
constexpr int kLongestTry = 1000;      // and gives up
constexpr int kLongestSameness = 20;   // acts without anything new

}  // namespace

bool RestlessPlayer::IsInEarnest() const { return dawdling > kLongestDawdling; }

// Then the player doesn't end the program: a restart would lead out of a screen that has no way out.
bool RestlessPlayer::MayBeStuck() const { return sinceNews > kLongestSameness || IsInEarnest(); }

void RestlessPlayer::Act() {
  if (game->GetEngine().Quitting() || (isHasty && !MayBeStuck() && Roll(30) == 0)) return void(wantsRestart = true);
  if (++dawdling > kLongestDawdling + kLongestTry) return Fail("nothing leads on from here");
  constexpr int kPauses[] = {0, 1, 1, 2, 3, 5, 10, 20, 40, 90};  // sixtieths of a second
  const bool isInTheSquare = Scene() == "Town" && !IsAPanelOpen();
  ++sinceNews;
  if (isInTheSquare) met.clear();
  if (isNetworkSlow) DelayAnswers();
  if (IsInEarnest()) {
    TapControl(1);
    Wait(0.7);
  } else if (isInTheSquare && origin == Origin::Gifted && !isGifted && Roll(3) == 0) {
    Gift();
  } else if (isInTheSquare && isHomebody && Roll(8) == 0) {
    if (const Route& route = Routes()[size_t(Roll(int(Routes().size())))]; route.StaysInTown()) Follow(route);
  } else if (isInTheSquare && Roll(25) == 0) {
    Follow(RoutesToFights()[size_t(Roll(int(RoutesToFights().size())))]);
    if (Roll(2)) SitBack();
  } else {
    Fidget();
    Wait(kPauses[Roll(std::size(kPauses))] / 60.0);
  }
  Audit();
}

void RestlessPlayer::Fidget() {
  const int kind = Roll(400);
  if (kind < 2) {
    wantsRestart = !MayBeStuck() && (seed % 4 || Roll(10) == 0);  // who stays longer sees more of the town
  } else if (kind < 4) {
    Note("hides the window");
    World::Get().NotifyPause(true);
    Frames(Roll(4));
    World::Get().NotifyPause(false);
  } else if (kind < 6) {
    Note("stutters");
    Frames(1, 0.1 + Roll(20) * 0.1);
  } else if (kind < 8) {
    ChangeNetwork();
  } else if (kind < 10) {
    game->GetEngine().DrawNow();
  } else if (kind < 200 && InputField::Current()) {
    Type();
  } else if (kind < 50) {
    TapAnywhere();
  } else if (kind < 70) {
    const std::optional<Touchable> control = Roll(2) ? Choose() : std::nullopt;
    const Vec2 from = control ? control->at : Anywhere();
    Drag(from, Anywhere());
  } else if (kind < 86) {
    HoldControl();
  } else {
    TapControl(kind < 120 ? 2 + Roll(2) : 1);
  }
}

// Chance alone seldom gets to the panels that lie deep.
void RestlessPlayer::Follow(const Route& route) {
  Note("follows the route " + route.name);
  const auto look = [&] { Watch(0), Audit(); };
  for (const Step& step : route.steps)
    if (failed || !Take(*game, step, look, game->Find("TxtBubble") ? 10 : 3)) break;  // a first visit is explained
}

// Chance alone seldom fights a challenge to its end.
void RestlessPlayer::SitBack() {
  constexpr int kLongestWatch = 60;  // seconds
  const auto isFighting = [] { return BattleScene::Current() && BattleScene::Current()->IsFighting(); };
  if (Scene() != "Battle") return;
  Note("sits back");
  Wait(2);
  if (!BattleSettings::IsAutoBattle()) Take(*game, "BtnAuto", [] {}, 1);
  for (int i = 0; i < 2 * kLongestWatch && !failed && isFighting() && BattleSettings::IsAutoBattle(); ++i) Wait(0.5);
}

Vec2 RestlessPlayer::Anywhere() {
  return {kScreen.x + float(Roll(int(kScreen.width))), kScreen.y + float(Roll(int(kScreen.height)))};
}

void RestlessPlayer::Tap(Vec2 at, int times) {
  PointerSystem& pointers = game->GetEngine().Pointers();
  for (; times > 0; --times) {
    ++presses;
    pointers.Down(at);
    pointers.Up(at);
    if (times == 1 || Roll(2)) Frames(1);
  }
  Frames(1);
}

void RestlessPlayer::TapAnywhere() {
  Note("taps anywhere");
  Tap(Anywhere());
}

void RestlessPlayer::TapControl(int times) {
  const std::optional<Touchable> target = Choose();
  if (!target && IsInEarnest()) return TapAnywhere();  // dialogues and ceremonies have no control
  if (!target) return Wait(0.2);
  Note((times > 1 ? "taps often " : "taps ") + target->node->Path());
  Tap(target->at, times);
}

void RestlessPlayer::HoldControl() {
  const std::optional<Touchable> target = Choose();
  if (!target) return;
  Note("holds " + target->node->Path());
  game->GetEngine().Pointers().Down(target->at);
  ++presses;
  Wait(0.3 + Roll(10) * 0.1);
  game->GetEngine().Pointers().Up(target->at);
  Frames(1);
}

void RestlessPlayer::Drag(Vec2 from, Vec2 to) {
  Note("drags");
  PointerSystem& pointers = game->GetEngine().Pointers();
  const int steps = 1 + Roll(15);
  ++presses;
  pointers.Down(from);
  for (int i = 1; i <= steps; ++i) {
    Frames(1);
    pointers.Move(Lerp(from, to, float(i) / float(steps)));
  }
  if (Roll(8)) pointers.Up(to);  // else the window has swallowed it
  Frames(1);
}

void RestlessPlayer::Type() {
  InputField* field = InputField::Current();
  Note("types");
  static const std::string kTexts[] = {
      "", "a", "勇者", "0123-4567-89AB 1234-5678-90AB-CDEF", "🙂\n\t<b>", std::string(300, '9'), "\xff\xfe{0}"};
  if (const int kind = Roll(4); kind == 0)
    field->Compose(kTexts[Roll(std::size(kTexts))]);
  else if (kind == 1)
    field->Key(InputKey(Roll(int(InputKey::Enter) + 1)));
  else
    field->Type(kTexts[Roll(std::size(kTexts))]);
}

// As a player who knows the way sets out, also after the party was taken apart.
std::string RestlessPlayer::WhatLeadsOn() {
  const bool mayGo = !DataManager::GetExploreData().GetFrontMembers().empty();
  if (Scene() == "Battle") return Roll(2) ? "Indicator" : "CelInstruction";
  if (game->Find("PnlFormation")) return mayGo ? "BtnClose" : Roll(2) ? "CelCharacter" : "Slot0";
  if (game->Find("PnlLevelSelect")) return mayGo ? "BtnGo" : "BtnFormation";
  return IsAPanelOpen() ? "BtnClose" : Scene() == "Town" ? "BtnExplore" : "BtnAhead";
}

// What leads on, or else what was tried least, so that nothing is left out.
Touchable RestlessPlayer::ChooseInEarnest(const std::vector<Touchable>& all) {
  const auto leadsOn = std::ranges::find(all, WhatLeadsOn(), [](const Touchable& one) { return one.node->name; });
  if (leadsOn != all.end() && Roll(4)) return *leadsOn;
  const Touchable& least =
      *std::ranges::min_element(all, {}, [&](const Touchable& one) { return tried[one.node->Path()]; });
  ++tried[least.node->Path()];
  return least;
}

int RestlessPlayer::Wish(const std::string& path) {
  const std::string_view name = std::string_view(path).substr(path.rfind('/') + 1);
  constexpr int kCuriosity = 60;
  if (isHomebody && name == "BtnQuit") return 20;
  if (isHomebody && Scene() == "Town" && name != "BtnYes") return kUsualWish + kCuriosity / (1 + touched[path]);
  const auto wish = std::ranges::find_if(kWishes, [&](const auto& listed) { return name.starts_with(listed.first); });
  return wish == std::end(kWishes) ? kUsualWish : wish->second;
}

// Finding all controls is slow, so the player chooses among those seen a moment ago for as long as that works.
std::optional<Touchable> RestlessPlayer::Choose() {
  if (IsInEarnest() && Roll(4)) {
    const std::vector<Touchable> all = Touchables();
    return all.empty() ? std::nullopt : std::optional(ChooseInEarnest(all));
  }
  if (const std::optional<Touchable> known = controls.size() > 3 && Roll(4) ? ChooseAmongControls() : std::nullopt)
    return known;
  controls.clear();
  for (const Touchable& touchable : Touchables()) controls[touchable.node->Path()].push_back(touchable.node);
  for (const auto& [path, alike] : controls)
    if (met.insert(path).second) sinceNews = 0;
  return ChooseAmongControls();
}

// The cells of a list have one path and share one wish, so that a long list doesn't hide the buttons beside it.
std::optional<Touchable> RestlessPlayer::ChooseAmongControls() {
  int sum = 0;
  for (const auto& [path, alike] : controls) sum += Wish(path);
  int pick = Roll(std::max(kPatience, sum));
  for (const auto& [path, alike] : controls) {
    if ((pick -= Wish(path)) >= 0) continue;
    Node* node = alike[size_t(Roll(int(alike.size())))].Get();
    const std::optional<Vec2> at = node && node->ActiveInTree() ? WhereToTouch(*node) : std::nullopt;
    if (!at) break;
    ++touched[path];
    return Touchable{node, *at};
  }
  return {};
}

}  // namespace sixfold
