/*
 * Runs the paged arena panel: page turning, the ladders' display and battles, and the formation
 * that goes with each page. ShowPage sets curPage, switches the active formation and calls
 * Refresh, which draws the shared parts and then branches to RefreshLord or RefreshLadder. The
 * optional arena type of the page makes that same split for challenges and formations, with no
 * type meaning the lords. Battles start through EnterBattle, after the checks and a confirmation.
 */
#include "challenges/screens/PnlArena.h"

#include "challenges/ArenaSystem.h"
#include "challenges/PendingChallenge.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/configs/CharacterConfig.h"
#include "engine/assets/Assets.h"
#include "explore/ExploreData.h"
#include "shell/UIManager.h"
#include "shell/screens/CelLoot.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/PanelEffects.h"
#include "town/RedDotSystem.h"

namespace sixfold {
namespace {

struct Page {
  const char* title;
  const char* backdrop;
  std::optional<ArenaType> type;
};
// Indexed by ArenaPage, so the rows must keep the order of that enum. The lords' row has no arena
// type, which is how CurArenaType tells it apart.
constexpr Page kPages[PnlArena::kPageCount] = {
    {"魔物首领挑战", "Assets/Sprites/Background/Arena/Bg_Lord.png", {}},
    {"通天之塔", "Assets/Sprites/Background/Arena/Bg_Tower.png", ArenaType::Tower},
    {"人类竞技场", "Assets/Sprites/Background/Arena/Bg_Human.png", ArenaType::Human},
    {"魔物斗兽场", "Assets/Sprites/Background/Arena/Bg_Monster.png", ArenaType::Monster},
    {"混沌修炼场", "Assets/Sprites/Background/Arena/Bg_Chaos.png", ArenaType::Chaos},
};

}  // namespace

void PnlArena::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("canvasGroup", canvasGroup, ".")("imgBg", imgBg)("txtTitle", txtTitle)("btnPrev", btnPrev)("btnNext", btnNext);
  fields("imgPortrait", imgPortrait)("bossMark", bossMark)("txtEnemyName", txtEnemyName)("txtStage", txtStage);
  fields("txtRequire", txtRequire)("rewardContainer", rewardContainer)("txtLordBadge", txtLordBadge);
  fields("btnSwitchLord", btnSwitchLord)("btnChallenge", btnChallenge)("txtChallenge", txtChallenge);
  fields("costRow", costRow)("txtCost", txtCost)("btnSweepTicket", btnSweepTicket)("txtSweepTicket", txtSweepTicket);
  fields("sweepToggleRoot", sweepToggleRoot, "BtnSweepToggle")("imgSweepCheck", imgSweepCheck);
  fields("entranceDuration", entranceDuration)("portraitScale", portraitScale);
  fields.On<&PnlArena::OnBtnPrevClick>().On<&PnlArena::OnBtnNextClick>().On<&PnlArena::OnBtnChallengeClick>();
  fields.On<&PnlArena::OnBtnFormationClick>().On<&PnlArena::OnBtnCloseClick>().On<&PnlArena::OnBtnSweepToggleClick>();
  fields.On<&PnlArena::OnBtnSweepTicketClick>().On<&PnlArena::OnBtnSwitchLordClick>();
}

void PnlArena::Open() {
  RedDotSystem::MarkArenaSeen();
  ShowPage(ArenaPage::Lord);
  effects::FadeIn(canvasGroup, entranceDuration);
  // Started once here; the routine loops for the whole time, whichever page is shown.
  Run(FollowTheDay());
}

// --- Pages

std::optional<ArenaType> PnlArena::CurArenaType() const { return kPages[int(curPage)].type; }

FormationKey PnlArena::CurFormationKey() const {
  const std::optional<ArenaType> type = CurArenaType();
  // The lords have no formation of their own and fight with the Explore one.
  return type ? ArenaSystem::GetFormationKey(*type) : FormationKey::Explore;
}

void PnlArena::TurnPage(int step) {
  PlayClickSound();
  const int page = int(curPage) + step;
  // Steps beyond either end are ignored: going back from page 0 gives -1 and leaves the page as it
  // is.
  if (page >= 0 && page < kPageCount) ShowPage(ArenaPage(page));
}

void PnlArena::ShowPage(ArenaPage page) {
  curPage = page;
  // Depends on curPage being set already, since CurFormationKey reads it.
  DataManager::GetExploreData().SwitchFormation(CurFormationKey());
  Refresh();
}

void PnlArena::Refresh() {
  const Page& page = kPages[int(curPage)];
  const bool isLord = curPage == ArenaPage::Lord;
  txtTitle->SetText(page.title);
  imgBg->SetSprite(page.backdrop);
  btnPrev->SetActive(!isLord);
  btnNext->SetActive(curPage != ArenaPage::Chaos);
  txtRequire->SetActive(!isLord);
  btnSwitchLord->SetActive(isLord);
  btnSweepTicket->SetActive(isLord);
  RefreshLordBadge();
  sweepToggleRoot->SetActive(isLord && ArenaSystem::CanSweepLord(ArenaSystem::GetCurrentLordEntry()));
  // The tick must not outlast its toggle. Otherwise a lord who can't be swept would still have the
  // challenge button take the sweep path in ChallengeLord.
  if (!sweepToggleRoot->Active()) sweepChecked = false;
  // Comes after the reset above, so that the button's text and the cost row match the final state.
  ApplySweepToggle();
  isLord ? RefreshLord() : RefreshLadder(*page.type);
}

// A finished ladder goes on showing its last stage.
void PnlArena::RefreshLadder(ArenaType type) {
  const ArenaConfig* config = ConfigManager::GetArenaConfig();
  const int next = ArenaSystem::GetCurrentStage(type);
  const bool finished = next <= 0;
  // A stage number of zero or less means the ladder is finished, and its highest stage is looked
  // up instead. Without a config the stage is null, which disables the button and leaves the
  // enemy's name empty.
  const ArenaStage* stage = config ? config->GetStage(type, finished ? config->GetMaxStage(type) : next) : nullptr;
  txtRequire->SetText(ArenaSystem::GetTeamRule(type));
  txtStage->SetText(finished ? PendingChallenge::kFinishedMessage : Format("挑战等级 {0}", next));
  bossMark->SetActive(ArenaSystem::IsBossStage(next));
  btnChallenge->SetInteractable(!finished && stage);
  ShowEnemy(stage ? stage->DisplayEnemyId() : "");
  ShowRewards(ArenaSystem::GetStageRewards());
}

void PnlArena::ShowEnemy(const std::string& characterId) {
  const CharacterConfig* enemy = ConfigManager::FindCharacterConfig(characterId);
  const Sprite* portrait = enemy ? Assets::Load<Sprite>(enemy->spritePath) : nullptr;
  txtEnemyName->SetText(enemy ? enemy->characterName : "");
  ShowPicture(imgPortrait, portrait);
  // Without a portrait there is nothing to size or animate.
  if (!portrait) return;
  imgPortrait->SetNativeSize();
  // Starts slightly small for a short pop: with a scale of 0.75 the portrait grows from 0.705 to
  // 0.75.
  effects::ResetScale(imgPortrait->GetNode(), portraitScale * 0.94f);
  Tweens::ScaleTo(&imgPortrait->GetNode(), portraitScale, entranceDuration).SetEase(Ease::OutBack);
}

void PnlArena::ShowRewards(std::vector<LootEntry> rewards) {
  RebuildList<CelLoot>(rewardContainer, std::move(rewards),
                       [](CelLoot& cell, const LootEntry& reward) { cell.SetData(reward, UIManager::ShowLootTip); });
}

// --- Buttons

void PnlArena::OnBtnChallengeClick() {
  PlayClickSound();
  const std::optional<ArenaType> type = CurArenaType();
  type ? ChallengeLadder(*type) : ChallengeLord();
}

// Checks in order for a finished ladder, a team that breaks the rule and the player's consent. An
// unfit team leads straight to the formation editor, and TryStartChallenge is called only after a
// yes.
Task<> PnlArena::ChallengeLadder(ArenaType type) {
  if (ArenaSystem::GetCurrentStage(type) <= 0) co_return UIManager::TellMe(PendingChallenge::kFinishedMessage);
  if (const std::string refusal = ArenaSystem::ValidateTeam(type); !refusal.empty()) {
    UIManager::TellMe(refusal);
    co_return OpenFormation();
  }
  if (co_await RecCommon::Ask({"确认迎战？", this})) EnterBattle(ArenaSystem::TryStartChallenge(type));
}

void PnlArena::OnBtnFormationClick() {
  PlayClickSound();
  OpenFormation();
}

void PnlArena::OpenFormation() {
  ExploreData& explore = DataManager::GetExploreData();
  const std::optional<ArenaType> type = CurArenaType();
  const std::optional<Race> race = type ? ArenaSystem::GetRequiredRace(*type) : std::nullopt;
  // Fills the party only if it has no members, so a line-up chosen by the player is kept. The
  // message appears only if someone was actually placed; on the lords' page no race is required.
  if (explore.GetMembers().empty() && explore.FillFormationAuto(race) > 0) UIManager::TellMe("已按场馆要求自动上阵");
  EditFormation(CurFormationKey());
}

void PnlArena::OnBtnCloseClick() {
  PlayClickSound();
  // The pages switch the active formation, so closing by this button puts the exploring party back
  // first. EnterBattle calls Close directly and doesn't pass through this step.
  DataManager::GetExploreData().EnsureExploreFormation();
  Close();
}

}  // namespace sixfold
