// The slimes' showdown: its rounds and its score. SlimeShowdownSystem settles it.
#include "battle/BattleScene.h"
#include "engine/media/AudioClip.h"
#include "shell/AudioManager.h"
#include "slime/SlimeShowdownSystem.h"
#include "slime/battles/SlimeBattle.h"

namespace sixfold {

class SlimeShowdownBattle final : public SlimeBattle {
 public:
  static bool IsPending() { return Explore().IsSlimeSingleBossSession() && SlimeShowdownSystem::HasPendingChallenge(); }

  const AudioClip* ResolveBgm() const override { return AudioManager::GetBgm(BgmType::BattleArena); }

  void PromoteBoss(Enemy* enemy, int index) override {
    // The shared promotion runs first; the showdown's own is then applied to the first enemy
    // alone.
    SlimeBattle::PromoteBoss(enemy, index);
    if (index == 0) SlimeShowdownSystem::PromoteBoss(enemy);
  }

  void OnFightersReady() override { FillAlliesSp(); }
  void OnRoundEnd() override { OnSlimeShowdownRoundEnd(); }

  // A win and a loss settle the same way, because the damage counts and not the outcome.
  void Win() override {
    Scene().ClearAllBattleBuffs();
    Settle();
  }
  void Lose() override { Settle(); }

 private:
  void FillAlliesSp() {
    for (const Ref<Character>& ally : Scene().GetAllies()) {
      CharacterAttributes& battle = ally->BattleAttributes();
      battle.SetSp(battle.MaxSp());
    }
  }

  // Takes the first enemy that still has data, or null when there is none.
  Character* GetSlimeShowdownBoss() const {
    for (const Ref<Character>& enemy : Scene().GetEnemies())
      if (enemy && enemy->Data()) return enemy.Get();
    return nullptr;
  }

  int GetSlimeShowdownDamageDealt() const {
    const Character* boss = GetSlimeShowdownBoss();
    // Without a boss there is no HP to read, so the score falls back to the rounds banked so far.
    if (!boss) return damageDealt;
    const CharacterAttributes& battle = boss->Data()->BattleAttributes();
    // With 5000 banked and the boss at 299200 of 300000 HP, the total is 5800. HP above the
    // maximum counts as no damage and can't lower the score.
    return AddSaturated(damageDealt, std::max(0, battle.MaxHp() - battle.Hp()));
  }

  // Growing refills the boss's HP, so the round's damage is banked first.
  void OnSlimeShowdownRoundEnd() {
    damageDealt = GetSlimeShowdownDamageDealt();
    SlimeShowdownSystem::GrowBossPerRound(GetSlimeShowdownBoss());
    // The tenth round ends the battle after its damage is banked and the boss refilled, so Settle
    // adds 0 for it instead of counting it twice.
    if (++completedRounds >= SlimeShowdownSystem::kRounds) Scene().ForceBattleEnd(true);
  }

  void Settle() { SlimeShowdownSystem::SettleChallenge(GetSlimeShowdownDamageDealt()); }

  int completedRounds = 0, damageDealt = 0;
};

template BattleKind* AddIfPending<SlimeShowdownBattle>(Node&);

}  // namespace sixfold
