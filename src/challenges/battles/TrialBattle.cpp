// The demon trial: as many of its boss's phases as possible in a few rounds.
#include "battle/BattleScene.h"
#include "battle/Skill.h"
#include "challenges/DemonTrialSystem.h"
#include "challenges/battles/ChallengeBattle.h"
#include "data/ConfigManager.h"
#include "data/SaveManager.h"
#include "engine/media/AudioClip.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlItemGain.h"

namespace sixfold {

constexpr char kBackground[] = "Assets/Sprites/Background/Bg_Trial.png";
constexpr char kFinaleSkillId[] = "DemonGodFinale";

class TrialBattle final : public ChallengeBattle {
 public:
  static bool IsPending() { return DemonTrialSystem::HasPendingChallenge(); }

  bool IsTrial() const override { return true; }
  bool CapsMonsterRanks() const override { return false; }
  const AudioClip* ResolveBgm() const override { return AudioManager::GetBgm(BgmType::Trial); }
  const Sprite* Background() const override { return Assets::Load<Sprite>(kBackground); }
  std::vector<EnemySpawn> GetPendingValidEnemies() const override { return DemonTrialSystem::BuildPendingEnemy(); }
  bool HasLeader() const override { return true; }

  void PromoteBoss(Enemy* enemy, int index) override {
    if (index == 0) PromoteTrialBoss(enemy);
  }

  void OnRoundEnd() override { OnTrialRoundEnd(); }
  void OnTurnEnd(const std::string& uid) override { OnTrialBossTurnEnd(uid); }

  // Won or lost, the result is the number of killed phases.
  void Win() override { SettleTrialBattle(); }
  void Lose() override { SettleTrialBattle(); }

 protected:
  // Win and Lose are overridden here, so of the base class only Retreat comes this way: giving up
  // still records the phases killed so far and pays their grade, but without a reward panel.
  void SettleLostChallenge() override {
    DemonTrialSystem::SettleChallenge(GetTrialBossKillCount(), GetTrialBossElement());
  }

 private:
  // It stands in the middle, and all spots are free for those it calls.
  void PromoteTrialBoss(Enemy* enemy) {
    if (const MonsterTrialConfig* config = ConfigManager::GetMonsterTrialConfig()) {
      CharacterData& boss = *enemy->Data();
      // Has to come before the next line, which reads the element back: with None the boss becomes
      // immune to elementless.
      boss.SetElement(DemonTrialSystem::GetTicketElement());
      boss.immuneToElementless = boss.GetElement() == ElementType::None;
      boss.PromoteToTrialBoss(config->phaseHp, config->attackGrowthPercent, config->defenseGrowthPercent);
    }
    Scene().PlaceInMiddle(enemy);
  }

  void OnTrialRoundEnd() {
    // Counts the round that has just ended, so a maximum of 10 ends the battle after the tenth
    // round, not after an eleventh.
    if (++completedRounds >= DemonTrialSystem::GetMaxRounds()) Scene().ForceBattleEnd(true);
  }

  void OnTrialBossTurnEnd(const std::string& uid) {
    const Character* actor = Scene().IsFighting() ? Scene().FindCharacterByUid(uid) : nullptr;
    // Turns of the party and of called monsters end nothing.
    if (!actor || !actor->Data()->IsTrialRevivingBoss()) return;
    // Checked at the end of the turn, so the turn with the finale is played out before the battle
    // stops.
    if (actor->CurrentSkill() && actor->CurrentSkill()->SkillId() == kFinaleSkillId) Scene().ForceBattleEnd(true);
  }

  Task<> SettleTrialBattle() {
    FinishChallengeBattle();
    const TrialGradeTier* grade = DemonTrialSystem::SettleChallenge(GetTrialBossKillCount(), GetTrialBossElement());
    DemonTrialSystem::MarkReopenPanel();
    SaveManager::MarkDirty("Town");

    // No grade, or one without blood, goes straight to the town.
    if (grade && grade->demonBloodReward > 0) {
      co_await PnlItemGain::ShowAndWait({LootEntry::DemonBlood(grade->demonBloodReward)});
      if (Destroyed()) co_return;
    }
    UIManager::TellMe("挑战完成");
    Scene().LeaveTo("Town");
  }

  // Looks for the boss's mark instead of its place in the list, because monsters it has called may
  // stand there too. Null when no such boss is present.
  const CharacterData* FindTrialBoss() const {
    for (const Ref<Character>& enemy : Scene().GetEnemies())
      if (enemy->Data()->IsTrialRevivingBoss()) return enemy->Data().get();
    return nullptr;
  }
  int GetTrialBossKillCount() const {
    const CharacterData* boss = FindTrialBoss();
    return boss ? boss->TrialPhaseKillCount() : 0;
  }
  // Falls back to the ticket's element, the one PromoteTrialBoss gives the boss, so the best phase
  // is recorded under the same element either way.
  ElementType GetTrialBossElement() const {
    const CharacterData* boss = FindTrialBoss();
    return boss ? boss->GetElement() : DemonTrialSystem::GetTicketElement();
  }

  // Not saved, so a battle fought again after a restart counts from 0.
  int completedRounds = 0;
};

// This class exists only here, so its instance of the template has to be made here as well.
template BattleKind* AddIfPending<TrialBattle>(Node&);

}  // namespace sixfold
