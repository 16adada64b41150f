// The battle scene: sets up both sides for the kind of battle, paces the turns and settles the outcome.
//
// The system that starts a battle records it as pending and switches to the scene "Battle", which reads the kind from
// that record. Skills, buffs, AIs and panels reach the running battle through BattleScene::Current(). Source files:
//   BattleScene.cpp          set-up, fighters, empowerments
//   BattleScene_turns.cpp    intro, turns and their timing, summons, lookups, clean-up
//   BattleScene_assists.cpp  assists from the rear row
//   BattleScene_catch.cpp    catching enemies
//   BattleScene_swap.cpp     rearranging the party in mid-battle
//   BattleScene_end.cpp      victory, defeat and retreat; advice after a lost boss
//   BattleScene_test.cpp     battles without panel and pauses, for tests and balancing
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "battle/Ally.h"
#include "battle/AssistRecord.h"
#include "battle/BattleController.h"
#include "battle/BattleKind.h"
#include "battle/CharacterGroup.h"
#include "battle/Enemy.h"
#include "battle/ExpSystem.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/PerRun.h"
#include "explore/ExploreData.h"
#include "shell/GameManager.h"
#include "shell/SceneBase.h"

namespace sixfold {

class CelBattle;
class PnlBattle;
struct RegionConfig;

class BattleScene final : public SceneBase {
 public:
  using Data = std::shared_ptr<CharacterData>;
  static constexpr int kFrontRowCount = 2;  // enemy spots; allies have ExploreData::FrontCount

  // The running battle, or null in any other scene.
  static BattleScene* Current() { return GameManager::GetCurScene<BattleScene>(); }

  // --- The kind of battle, and what the map adds to it. Decided once, before the fighters are created.
  BattleKind& Kind() const { return *kind; }
  bool IsTrialBattle() const { return kind->IsTrial(); }
  bool IsSlimeAdventureBattle() const { return kind->IsSlimeAdventure(); }
  bool IsAnyChallengeBattle() const { return kind->IsAnyChallenge(); }
  bool IsSlimeAdventureNonFinalBossBattle() const {
    return IsSlimeAdventureBattle() && isBossBattle && kind->LeadsBackToMap();
  }
  bool CanRetreat() const { return kind->CanRetreat(); }
  bool IsBossBattle() const { return isBossBattle; }
  bool IsNightBattle() const { return isNightBattle; }
  bool IsTutorialBattle() const { return isTutorialBattle; }            // on the first level
  const RegionConfig* GetRegionConfig() const { return regionConfig; }  // of the level; may be null

  // --- Fighters
  BattleController* GetBattleController() const { return battleController.Get(); }  // null before and after the fight
  bool IsFighting() const { return bool(battleController); }
  const CharacterList& GetAllies() const { return allyGroup.GetAll(); }  // in order of arrival, including the dead
  const CharacterList& GetEnemies() const { return enemyGroup.GetAll(); }
  CharacterList GetAliveEnemies() const;
  Character* FindCharacterByUid(std::string_view uid) const;
  Ally* CurrentAlly() const { return currentAlly.Get(); }  // the acting ally; null during an enemy's turn
  Vec2 CenterPosition() const;

  Ally* AddAlly(Data data, bool addToBattleController = false, bool addBattleCell = false);
  Enemy* AddEnemy(Data data, int index, bool addToBattleController, bool showHpBar);
  Enemy* AddEnemy(const std::string& enemyId, int level, int index, bool showHpBar, int rank);
  void RemoveAlly(Ally* ally);
  void RemoveEnemy(Enemy* enemy);
  void ClearAllBattleBuffs();

  // --- Summons, on the side of their source
  bool HasSummonVacancy(const Character* source) const;
  bool HasFrontSummonVacancy(const Character* source) const;
  bool TrySummon(Character* source, Data data);
  void DespawnSummon(Character* summon);

  bool TryGrantExtraAction(Character* actor);
  void RegisterKillGoldBonus(Character* killer, Character* victim) { kind->RegisterKillGoldBonus(killer, victim); }
  void RefreshRearAssist();                     // after a change in front
  void EmpowerLatecomer(Character* character);  // also one who is revived

  // --- Player actions other than skills
  enum class SwapResult { Invalid, SameRowFree, CrossRowConsumed };
  enum class SwapHint { Invalid, SameRowFree, CrossRowConsume };
  SwapResult SwapInBattle(int i, int j);  // slots of the party
  SwapHint GetSwapHint(int from, int to) const;
  int CalcCatchRate(const CharacterData& target, const CharacterData* catcher) const;  // percent
  void ExecuteCatch(Enemy* target);
  void Retreat();
  void Surrender();
  bool ForceBattleEnd(bool win);  // false if no fight is running

  // --- For its kind, which sets it up and settles it
  void PlaceInMiddle(Enemy* enemy);  // its spot is free again
  const std::vector<EnemyExpDrop>& GetEnemyExpSnapshot() const { return enemyExpSnapshot; }
  static void KeepBattleResult();  // HP and SP carry over to the party, nothing else of the battle does
  void LeaveTo(const char* scene);
  void LeaveWithoutLoading(const char* scene);          // behind a black screen or a story
  static int AddRallyLoss(const std::string& levelId);  // returns the percent bonus for the next attempt
  static void ResetRally();
  std::span<const char* const> BuildBossLoseTipLines() const;  // advice after losing to this boss

  // --- Battles for tests and balancing: no panel, pauses or settlement. Inside a SynchronousBattle the battle is over
  // when the call returns.
  using TestBattleEnd = std::function<void(bool win, int rounds, bool capped)>;
  using TargetResolver = std::function<CharacterList(Character* actor)>;
  // Plain: everybody stands in front, and every place is free for summons. AsInGame: allies hold their slots, enemies
  // their spots and rows, passive skills begin when everybody stands, and rounds are counted for trinkets and AIs.
  // OnMap: the same for the party's front row on its current level, with its assists and the enemies' empowerments.
  enum class TestSetUp { Plain, AsInGame, OnMap };
  void ConfigureForTest(Node* allyActor, Node* enemyActor, Node* centerNode);
  BattleController* StartTestBattle(const std::vector<Data>& allies, const std::vector<Data>& enemies,
                                    TestBattleEnd onBattleEnd, int roundCap = 0, TestSetUp setUp = TestSetUp::Plain);
  void EndTestBattle();
  // The pending battle with its real set-up and settlement, on a scene that has no panel. Call it inside a
  // SynchronousBattle: the settlement then opens no result and switches to no other scene.
  void StartWithoutPanel();
  void SetForcedSkill(const std::string& uid, std::string skillId, TargetResolver targets);
  void SetPerRoundHeal(const std::string& uid, float fractionOfMaxHp);

  void Describe(Fields& fields) override;

 protected:
  void Awake() override;
  Task<> CreateSceneUI() override;
  const AudioClip* ResolveBgm() override;
  void OnInitOver() override;
  void BeforeDestroy() override;

 private:
  // --- BattleScene.cpp
  void DecideKind();
  void ApplyAutoBattleRule();
  void ApplyBackground();
  void CreateAllies();
  void CreateEnemies();
  void PromoteBoss(Enemy* enemy, int index);
  Character* AddCharacter(Data data, const Ref<Node>& actor, Node* parent, CharacterGroup& group);
  void EmpowerEnemy(Enemy* enemy, bool fillSp);
  void ApplyNightEmpower(Character* enemy, bool fillSp);
  void ApplyRegionEmpower(Character* enemy);
  void ApplyRallyEmpower(Character* ally);
  int GetRallyEmpowerPercent() const;
  PnlBattle* Panel() const;  // null in test battles
  static ExploreData& Explore();

  // --- BattleScene_turns.cpp
  void StartBattle();
  void PreparePanel();
  Routine PlayBattleIntro();
  void ActivateAllPassiveSkills();
  void EmpowerAll();
  template <class Change>
  void ForEachBattleEvent(Change change);
  void RemoveBattleEventsListener();
  void OnRoundEnd(const EventParam&);
  void OnTurnEnd(const EventParam& uid);
  void CharacterTakeTurn(const std::string& uid);
  Routine TakeTurnWithIntro(Ref<Character> actor);
  bool IsAnyEarringReleasePresentationPlaying() const;
  void OnTrinketRoundStart(const EventParam& round);
  Routine DelayedNextTurn(std::string actorUid);
  int ResolveTurnActions(const ICharacterData& actor) const;
  int FindEmptyFrontSlot() const;       // -1 if all are taken; the dead keep their slots
  int FindEmptyEnemySpotIndex() const;  // -1 if every spot holds a living enemy
  void StopBattle();                    // no outcome, no settlement

  // --- BattleScene_assists.cpp
  void OnAssistRoundStart(const EventParam& round);
  const SkillConfig* GetAssistSkillConfig(const CharacterData& rear) const;
  std::vector<Ref<Ally>> FindAssistTargets(const SkillConfig& skill, size_t column) const;
  AssistRecord ApplyAssist(const Data& rear, Ally* target, const SkillConfig& skill);
  void ApplyAssistEffect(const AssistEffectConfig& effect, AssistRecord& record);
  void ChangeElement(const Data& character, ElementType element);  // until the end of the battle
  void FollowFrontElement(const AssistRecord& record);
  void HealLowestFront(const AssistRecord& record);
  void GrantRoundShield(const AssistRecord& record);
  void RetractAllAssist();
  void ClearAssistRecords();
  void RestoreAssistElements();

  // --- BattleScene_catch.cpp, BattleScene_swap.cpp
  Routine CatchRoutine(Ref<Enemy> target);
  Routine TryCatch(Ref<Enemy> target);
  Routine PlayStruggle(Ref<Enemy> target);
  bool RollCatch(const CharacterData& target, int& rate) const;
  Routine TakeCaptured(Ref<Enemy> target);
  bool IsSummonSlot(int index) const;
  void ApplySameRowSwap(int i, int j);
  void ApplyCrossRowSwap(int front, int rear);
  void AdvanceAfterCrossSwap();
  void RefreshSlotCell(int index);

  // --- BattleScene_end.cpp
  void EndBattle(const EventParam& win);

  // --- BattleScene_test.cpp
  void ResetBattleObjects();
  void StopListeningToTest();
  void PlaceAsInGame(const std::vector<Data>& allies, const std::vector<Data>& enemies);
  void TestCharacterTakeTurn(const std::string& uid);
  void OnTestRoundStart(const EventParam&);
  void OnTestRoundEnd(const EventParam&);
  void OnTestBattleEnd(const EventParam& win);

  // --- Set by the scene file
  Ref<Node> center;                 // parent of all allies, which are shown as cards
  std::vector<Ref<Node>> spots;     // the last one is a lone enemy's place
  Ref<Node> allyActor, enemyActor;  // inactive prototypes, copied for each fighter
  Ref<SpriteRenderer> background;
  float turnIntroDuration = 0.4f;

  // --- State
  Ref<BattleKind> kind;  // a component of this node
  bool isBossBattle = false, isNightBattle = false, isTutorialBattle = false, isRegionBonusBattle = false;
  bool turnedAutoOff = false;  // to be told when the fight begins
  const RegionConfig* regionConfig = nullptr;
  CharacterGroup allyGroup, enemyGroup;
  Shared<BattleController> battleController;  // callers hold a copy: its own events may drop it
  Ref<Ally> currentAlly;
  std::array<Ref<Ally>, ExploreData::FrontCount> frontSlotAllies;  // an ally whose party slot is empty is a summon
  std::vector<EnemyExpDrop> enemyExpSnapshot;                      // every enemy that entered, including caught ones

  std::vector<AssistRecord> assistRecords;
  std::vector<std::pair<Data, AssistHealthSnapshot>> assistHealth;  // of the last refresh
  // Rear members that have used their one-time assist.
  OrderedSet<std::string> randomElementAssistCasters, sacrificeAssistCasters;
  std::vector<std::pair<Data, ElementType>> originalAssistElements;  // restored when the battle ends

  struct TestRun {
    TestBattleEnd onEnd;
    std::unordered_map<std::string, std::pair<std::string, TargetResolver>> forcedSkills;  // by uid
    std::unordered_map<std::string, float> perRoundHeals;                                  // by uid
    int roundCap = 0, completedRounds = 0, currentRound = 0;
    bool wasCapped = false;
  } test;

  static constexpr int kRallyPercentPerLoss = 25;
  static inline PerRun<std::string> sRallyLevelId;  // the tutorial level whose boss the party last lost to
  static inline PerRun<int> sRallyLossCount;
};

}  // namespace sixfold
