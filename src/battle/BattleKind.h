// What sets one kind of battle apart: its stage, its enemies, and what follows each end. The scene asks its kind.
//
// Each kind that a feature starts is a class in one file of the feature's battles/ folder, and a line in
// BattleKindFactory.cpp. This base is a plain fight on the map that leads nowhere, for battles that nobody has started.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "battle/BattleKindFactory.h"
#include "data/configs/ExploreMapData.h"
#include "engine/core/Node.h"

namespace sixfold {

struct AudioClip;
class BattleScene;
class Character;
class CharacterData;
class Enemy;
class ExploreData;
struct Sprite;
class UIBase;
struct RegionConfig;

class BattleKind : public Component {
 public:
  using Data = std::shared_ptr<CharacterData>;

  // --- For those who treat some kinds apart
  virtual bool IsAnyChallenge() const { return false; }
  virtual bool IsTrial() const { return false; }
  virtual bool IsSlimeAdventure() const { return false; }

  // --- The stage
  virtual bool IsOnMap() const { return true; }    // the level's boss, night and region bonus count
  virtual bool IsStaged() const { return false; }  // all start at full HP without SP, and the player fights by hand
  virtual bool CapsMonsterRanks() const { return IsStaged(); }
  virtual const RegionConfig* StageRegion() const;  // supplies the music and the background; may be null
  virtual const AudioClip* ResolveBgm() const;
  virtual const Sprite* Background() const;  // null: the scene keeps its own

  // --- The fighters
  virtual std::vector<EnemySpawn> GetPendingValidEnemies() const;
  virtual bool HasLeader() const;  // the first enemy is shown as a boss
  virtual void PromoteBoss(Enemy* enemy, int index) { (void)enemy, (void)index; }
  virtual void Empower(Character* enemy, bool fillSp) { (void)enemy, (void)fillSp; }
  virtual void OnFightersReady() {}
  virtual bool HasBlessings() const { return true; }

  // --- During the fight
  virtual void OnFightStart() {}
  virtual void OnRoundEnd() {}
  virtual void OnTurnEnd(const std::string& uid) { (void)uid; }
  virtual void RegisterKillGoldBonus(Character* killer, Character* victim) { (void)killer, (void)victim; }
  virtual bool CanRetreat() const;
  virtual bool LeadsBackToMap() const;  // for who leaves it

  // --- Catching
  virtual bool CanCatch() const;
  virtual const char* CatchLabel() const { return "捕获"; }
  virtual const char* CatchFailedText() const { return "捕获失败！"; }
  virtual int CatchRate(const CharacterData& target, const CharacterData* catcher) const;  // percent
  virtual bool IsFirstCatch() const;                                                       // which always succeeds
  virtual Task<> SettleCatch(Data target);

  // --- The end. The scene has stopped the fight and restored nothing yet, except for Retreat.
  virtual const char* ResumeScene() const;  // where a restart goes on, unless the settlement names another scene
  virtual void Win() {}
  virtual void Lose() {}
  virtual void Retreat();
  // --- The buttons of the victory and the defeat
  virtual void ReturnToMap();
  virtual const char* DefeatText() const { return nullptr; }  // null: the template's
  virtual void AcceptDefeat();
  virtual void ReturnToTown();

 protected:
  BattleScene& Scene() const;
  static ExploreData& Explore();
  static std::vector<EnemySpawn> OnlyValid(std::vector<EnemySpawn> enemies);
  // The panel that leads on from here. None, with an error in the log, when it can't be opened: the caller then does
  // what its button would have done, or the player would be stuck.
  template <class T>
  T* OpenNext() {
    return dynamic_cast<T*>(OpenNext(ClassName<T>()));
  }
  UIBase* OpenNext(std::string_view panel);
  bool OpenLose();  // false if it could not be opened, and the party is on its way back instead
};

template <class Kind>
BattleKind* AddIfPending(Node& scene) {
  return Kind::IsPending() ? scene.Add<Kind>() : nullptr;
}

}  // namespace sixfold
