// The battle: who fights, in what kind of battle, with which pace, and what follows from its end.
//
// The system that owns a battle records it as pending and switches to the scene "Battle"; the kind is read from there.
// Skills, buffs, AIs and panels reach the running battle through BattleScene::Current(). The bodies:
//   BattleScene.cpp          set-up by kind, fighters, empowerments, pictures and music
//   BattleScene_turns.cpp    intro, turns and their pace, summons, look-ups, clean-up
//   BattleScene_assists.cpp  what the rear row gives the front
//   BattleScene_catch.cpp    catching enemies
//   BattleScene_swap.cpp     rearranging the party in mid-battle
//   BattleScene_end.cpp      won, lost, retreated: settlement of exploration battles and the way on
//   BattleScene_loot.cpp     gold, soul gems, cores, stars
//   settlements/             one file for each kind of battle that another system owns
//   BattleScene_test.cpp     battles without panel and pace, for tests and balancing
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
#include "battle/CharacterGroup.h"
#include "battle/Enemy.h"
#include "battle/ExpSystem.h"
#include "data/LootEntry.h"
#include "engine/core/OrderedMap.h"
#include "explore/ExploreData.h"
#include "explore/LevelSettleResult.h"
#include "shell/GameManager.h"
#include "shell/SceneBase.h"

namespace sixfold {

class CelBattle;
class PnlBattle;
struct RegionConfig;

// Several may hold: a boss battle at night in the prologue. An exploration battle is one without an owner.
struct BattleKind {
  bool isChallenge = false;  // a bounty's
  bool isArena = false, isLord = false, isTrial = false;
  bool isPrologue = false, isStory = false, isTutorial = false;
  bool isBoss = false, isNight = false, isRegionBonus = false;
  bool isSlimeAdventure = false, isSlimeAdventureFinalBoss = false, isSlimeTrial = false, isSlimeShowdown = false;
  bool IsAnyChallenge() const { return isChallenge || isArena || isLord || isTrial; }
  bool IsStaged() const { return IsAnyChallenge() || isStory; }  // fought with a fresh party, and by hand
};

class BattleScene final : public SceneBase {
 public:
  using Data = std::shared_ptr<CharacterData>;
  static constexpr int kFrontRowCount = 2;  // enemy spots; allies have ExploreData::FrontCount

  // The running scene, or none outside of battles.
  static BattleScene* Current() { return GameManager::GetCurScene<BattleScene>(); }

  // --- What kind of battle it is. Decided once, before anybody stands on the field.
  const BattleKind& Kind() const { return kind; }
  bool IsNightBattle() const { return kind.isNight; }
  bool IsTutorialBattle() const { return kind.isTutorial; }
  bool IsTrialBattle() const { return kind.isTrial; }
  bool IsBossBattle() const { return kind.isBoss; }
  bool IsSlimeAdventureBattle() const { return kind.isSlimeAdventure; }
  bool IsAnyChallengeBattle() const { return kind.IsAnyChallenge(); }
  bool IsSlimeAdventureNonFinalBossBattle() const {
    return kind.isSlimeAdventure && kind.isBoss && !kind.isSlimeAdventureFinalBoss;
  }
  bool CanRetreat() const;

  // --- Who fights
  BattleController* GetBattleController() const { return battleController.Get(); }  // none before and after the fight
  bool IsFighting() const { return bool(battleController); }
  const CharacterList& GetAllies() const { return allyGroup.GetAll(); }  // the dead included, as they came
  const CharacterList& GetEnemies() const { return enemyGroup.GetAll(); }
  CharacterList GetAliveEnemies() const;
  Character* FindCharacterByUid(std::string_view uid) const;
  Ally* CurrentAlly() const { return currentAlly.Get(); }  // whose turn it is; none in an enemy's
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
  void RegisterKillGoldBonus(Character* killer, Character* victim);

  // --- What the player does besides using skills
  enum class SwapResult { Invalid, SameRowFree, CrossRowConsumed };
  enum class SwapHint { Invalid, SameRowFree, CrossRowConsume };
  SwapResult SwapInBattle(int i, int j);  // slots of the party
  SwapHint GetSwapHint(int from, int to) const;
  int CalcCatchRate(const CharacterData& target, const CharacterData* catcher) const;  // percent
  void ExecuteCatch(Enemy* target);
  void Retreat();
  void Surrender();
  bool ForceBattleEnd(bool win);  // false when nobody fights
  static void ResetRally();
  std::span<const char* const> BuildBossLoseTipLines() const;  // what would have helped against this boss

  // --- Battles for tests and balancing: no panel, no pace, no settlement. Within a SynchronousBattle the outcome is
  // there when the call returns.
  using TestBattleEnd = std::function<void(bool win, int rounds, bool capped)>;
  using TargetResolver = std::function<CharacterList(Character* actor)>;
  // Plain: everybody stands in front, and every place is free for summons. AsInGame: allies hold their slots, enemies
  // their spots and rows, passive skills begin when everybody stands, and rounds are counted for trinkets and AIs.
  enum class TestSetUp { Plain, AsInGame };
  void ConfigureForTest(Node* allyActor, Node* enemyActor, Node* centerNode);
  BattleController* StartTestBattle(const std::vector<Data>& allies, const std::vector<Data>& enemies,
                                    TestBattleEnd onBattleEnd, int roundCap = 0, TestSetUp setUp = TestSetUp::Plain);
  void EndTestBattle();
  void SetForcedSkill(const std::string& uid, std::string skillId, TargetResolver targets);
  void SetPerRoundHeal(const std::string& uid, float fractionOfMaxHp);

  void Describe(Fields& fields) override;

 protected:
  Task<> CreateSceneUI() override;
  const AudioClip* ResolveBgm() override;
  void OnInitOver() override;
  void BeforeDestroy() override;

 private:
  // --- BattleScene.cpp
  void DecideKind();
  void ApplyAutoBattleRule();
  const RegionConfig* StageRegion() const;  // whose looks and music it has; none without one
  void ApplyBackground();
  void CreateAllies();
  void CreateEnemies();
  std::vector<EnemySpawn> GetPendingValidEnemies() const;
  void PromoteBoss(Enemy* enemy, int index);
  void PromoteTrialBoss(Enemy* enemy);
  ElementType GetTrialBossElement() const;
  Character* AddCharacter(Data data, const Ref<Node>& actor, Node* parent, CharacterGroup& group);
  void ApplyNightEmpower(Character* enemy, bool fillSp);
  void ApplyArenaEmpower(Character* enemy, bool fillSp);
  void ApplyRegionEmpower(Character* enemy);
  void ApplyRallyEmpower(Character* ally);
  int GetRallyEmpowerPercent() const;
  PnlBattle* Panel() const;  // none in test battles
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
  void CharacterTakeTurn(const EventParam& uid);
  Routine TakeTurnWithIntro(Ref<Character> actor);
  bool IsAnyEarringReleasePresentationPlaying() const;
  void OnTrinketRoundStart(const EventParam& round);
  Routine DelayedNextTurn(std::string actorUid);
  int ResolveTurnActions(const ICharacterData& actor) const;
  int FindEmptyFrontSlot() const;       // -1: all are held, by the dead too
  int FindEmptyEnemySpotIndex() const;  // -1: a living enemy stands at each
  void StopBattle();                    // no outcome, no settlement

  // --- BattleScene_assists.cpp
  void RefreshRearAssist();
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
  void TakeCaptured(Enemy* target);
  bool IsSummonSlot(int index) const;
  bool IsValidCrossSwap(int i, int j) const;
  void ApplySameRowSwap(int i, int j);
  void ApplyCrossRowSwap(int front, int rear);
  void AdvanceAfterCrossSwap();
  void RefreshSlotCell(int index);

  // --- BattleScene_end.cpp
  void EndBattle(const EventParam& win);
  void Win();
  void Lose();
  void WinExploration();
  void LoseExploration();
  void LoseChallenge();
  void SettleLostChallenge();
  void KeepBattleResult();  // HP and SP carry over to the party, nothing else of the battle does
  void LeaveTo(const char* scene);
  static int AddRallyLoss(const std::string& levelId);  // the percent that the next attempt gains
  void Coach(std::vector<std::string> lines, void (BattleScene::*next)());
  void FightAgain();
  void OpenLose();
  void OpenResultOnLose();
  void OpenResult(LevelSettleResult result);
  void OpenWin(std::vector<MemberExpResult> expResults, std::optional<LevelSettleResult> settleResult,
               std::vector<LootEntry> battleLoot);

  // --- BattleScene_loot.cpp
  std::vector<LootEntry> SettleBattleLoot();
  std::vector<std::string> CollectKilledEnemyIds() const;

  // --- settlements/
  void WinChallenge();
  Task<> WinArena();
  Task<> WinLord();
  Task<> SettleTrialBattle();
  void OnTrialRoundEnd(const EventParam&);
  void OnTrialBossTurnEnd(const EventParam& uid);
  int GetTrialBossKillCount() const;
  Task<> WinPrologue();
  Task<> SettlePrologueBossEnd();
  Task<> SettleStoryBattle();
  Task<> WinSlimeAdventure();
  void LoseSlimeAdventure();
  Task<> SettleSlimeAbsorbSuccess(Data target);
  int GetSlimeShowdownDamageDealt() const;
  void OnSlimeShowdownRoundEnd(const EventParam&);

  // --- BattleScene_test.cpp
  void ResetBattleObjects();
  void StopListeningToTest();
  void PlaceAsInGame(const std::vector<Data>& allies, const std::vector<Data>& enemies);
  void TestCharacterTakeTurn(const EventParam& uid);
  void OnTestRoundStart(const EventParam&);
  void OnTestRoundEnd(const EventParam&);
  void OnTestBattleEnd(const EventParam& win);

  // --- Of the scene's file
  Ref<Node> center;                 // all allies stand here; they are seen as cards
  std::vector<Ref<Node>> spots;     // the last one is a lone enemy's place
  Ref<Node> allyActor, enemyActor;  // inactive: copied for each fighter
  Ref<SpriteRenderer> background;
  float turnIntroDuration = 0.4f;

  // --- State
  BattleKind kind;
  const RegionConfig* regionConfig = nullptr;
  CharacterGroup allyGroup, enemyGroup;
  Shared<BattleController> battleController;  // whoever calls it holds it: it ends within its own events
  Ref<Ally> currentAlly;
  std::array<Ref<Ally>, ExploreData::FrontCount> frontSlotAllies;  // one whose slot in the party is empty is a summon
  std::vector<EnemyExpDrop> enemyExpSnapshot;                      // everybody who ever came, caught or slain
  float battleGoldBonusPercent = 0;
  int killGoldBonusAccum = 0;
  int trialCompletedRounds = 0;
  int slimeShowdownCompletedRounds = 0, slimeShowdownDamageDealt = 0;

  std::vector<AssistRecord> assistRecords;
  OrderedSet<std::string> randomElementAssistCasters, sacrificeAssistCasters;  // rear uids that have done it already
  std::vector<std::pair<Data, ElementType>> originalAssistElements;            // to give back at the end

  struct TestRun {
    TestBattleEnd onEnd;
    std::unordered_map<std::string, std::pair<std::string, TargetResolver>> forcedSkills;  // by uid
    std::unordered_map<std::string, float> perRoundHeals;                                  // by uid
    int roundCap = 0, completedRounds = 0, currentRound = 0;
    bool wasCapped = false;
  } test;

  static constexpr int kRallyPercentPerLoss = 25;
  static inline std::string sRallyLevelId;  // the tutorial's boss that the party keeps losing to
  static inline int sRallyLossCount = 0;
};

}  // namespace sixfold
