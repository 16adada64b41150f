/*
 * Sets up a battle scene from bare nodes in a world of its own and fills it with fighters made to
 * order. A Fighter passes through Named, which fills in missing ids, and Make, which turns it into
 * CharacterData; AddAlly and AddEnemy then place it, while Fight hands over two whole teams.
 * FightAsInGame takes finished characters and skips both steps. Time passes only in Run.
 */
#include "support/TestBattle.h"

#include "Game.h"
#include "battle/BattleSettings.h"
#include "engine/assets/Template.h"
#include "engine/core/Log.h"
#include "engine/tween/Tween.h"
#include "shell/GameManager.h"
#include "support/TestGame.h"

using namespace sixfold;

namespace {

constexpr int kSpots = 5;

Node* Actor(const char* name, Node* parent) {
  Node* node = Node::Create(name, parent);
  node->SetActive(false);
  return node;
}

// Works on a copy and fills in only what is empty. Callers pass the team's size before adding, so
// the third ally without a uid becomes "Ally2".
TestBattle::Fighter Named(TestBattle::Fighter fighter, const char* characterId, const char* side, size_t number) {
  if (fighter.characterId.empty()) fighter.characterId = characterId;
  if (fighter.uid.empty()) fighter.uid = side + std::to_string(number);
  return fighter;
}

}  // namespace

TestBattle::TestBattle(Pace pace) {
  Log::SetQuiet(true);
  Log::Clear();
  GameManager::SetQuitting(false);
  // The static makes registration happen once per process, however many TestBattles follow.
  static const bool registered = (RegisterGameClasses(), true);
  (void)registered;
  Tweens::Install(world_);
  Node::Create("GameManager")->Add<GameManager>()->SetEnabled(false);  // it would go on to the title
  TestGame::MarkTutorialDone();
  if (pace == Pace::AtOnce) atOnce_.emplace();
  BattleSettings::SetAutoBattle(true);  // nobody is there to pick skills
  CreateScene();
}

void TestBattle::RenewScene() {
  Destroy(&scene_->GetNode());
  // Even Run(0) makes one step, so the world gets a frame between the destruction and the new
  // field.
  Run(0);
  CreateScene();
}

void TestBattle::CreateScene() {
  Node* field = Node::Create("Battle");
  Node::Create("Center", field);
  Node* spots = Node::Create("Spots", field);
  for (int i = 0; i < kSpots; ++i) Node::Create("Spot" + std::to_string(i), spots);
  Actor("AllyActor", field)->Add<Ally>();
  Actor("EnemyActor", field)->Add<Enemy>();
  scene_ = field->Add<BattleScene>();
  scene_->SetEnabled(false);  // it would set up a battle of its own
  BindReferences(*scene_);
}

TestBattle::~TestBattle() {
  scene_->EndTestBattle();
  BattleSettings::SetAutoBattle(false);
}

// CalcBattleAttributes comes last, after the values set here. Without aptitude or skills, those
// from Create stay, but the element is replaced even by the default None.
std::shared_ptr<CharacterData> TestBattle::Make(const Fighter& fighter) {
  const auto data = CharacterData::Create(fighter.characterId, fighter.level, fighter.uid);
  if (fighter.aptitude) data->CalcAttributes(fighter.level, &*fighter.aptitude);
  if (fighter.skills) data->SetBaseSkills(*fighter.skills);
  data->element = fighter.element;
  data->CalcBattleAttributes();
  return data;
}

Ally* TestBattle::AddAlly(Fighter fighter) {
  return scene_->AddAlly(Make(Named(std::move(fighter), "InternMage", "Ally", scene_->GetAllies().size())));
}
Enemy* TestBattle::AddEnemy(Fighter fighter) {
  const size_t number = scene_->GetEnemies().size();
  return scene_->AddEnemy(Make(Named(std::move(fighter), "Mouse", "Enemy", number)), int(number), false, false);
}

// Rounds to the nearest frame, but steps at least once: 0.5 s gives 30 steps.
void TestBattle::Run(double seconds) {
  for (int i = std::max(1, int(seconds * 60 + 0.5)); i > 0; --i) world_.Step();
  if (atOnce_) atOnce_.emplace();  // it counts its waits anew
}

// Nothing here steps the world, and the callback writes to a local, so the battle must end within
// StartTestBattle. Had the callback not run, the result would read as a loss after 0 rounds.
TestBattle::Outcome TestBattle::Fight(const std::vector<Fighter>& allies, const std::vector<Fighter>& enemies,
                                      int roundCap) {
  std::vector<std::shared_ptr<CharacterData>> ours, theirs;
  for (const Fighter& fighter : allies) ours.push_back(Make(Named(fighter, "InternMage", "Ally", ours.size())));
  for (const Fighter& fighter : enemies) theirs.push_back(Make(Named(fighter, "Mouse", "Enemy", theirs.size())));
  Outcome outcome;
  scene_->StartTestBattle(
      ours, theirs, [&](bool win, int rounds, bool capped) { outcome = {win, rounds, capped}; }, roundCap);
  return outcome;
}

TestBattle::Outcome TestBattle::FightAsInGame(const Team& allies, const Team& enemies, int roundCap) {
  Outcome outcome;
  const auto onEnd = [&](bool win, int rounds, bool capped) { outcome = {win, rounds, capped}; };
  scene_->StartTestBattle(allies, enemies, onEnd, roundCap, BattleScene::TestSetUp::AsInGame);
  return outcome;
}
