/*
 * Narrows the scene's two sides down to the fighters a skill may reach. The list functions filter
 * by life, row and hiding through one helper that keeps the order, and the last two combine them
 * by the skill's target type: one makes the automatic choice, the other offers the player's
 * options. Nothing is stored here, so a list is only as fresh as the call that made it, and a
 * fighter in it may die while the caller holds it.
 */
#include "battle/BattleTargetSelector.h"

#include "battle/BattleScene.h"

namespace sixfold {
namespace {

// Builds a copy, so a caller may walk the result while the scene's own lists change. Entries are
// dereferenced without a check and must not be null.
template <class Which>
CharacterList Only(const CharacterList& characters, Which which) {
  CharacterList kept;
  kept.reserve(characters.size());
  for (const Ref<Character>& character : characters)
    if (which(*character)) kept.push_back(character);
  return kept;
}
// Sides are relative to the actor: for an enemy, `own` = true gives the enemies and false the
// allies.
const CharacterList& SideOf(const Character* actor, const BattleScene& scene, bool own) {
  return actor->IsAlly() == own ? scene.GetAllies() : scene.GetEnemies();
}
bool Lives(const Character& character) { return character.IsAlive(); }

}  // namespace

// --- One fighter

bool BattleTargetSelector::IsDeadReviveTarget(const Character* character) {
  // Asks the data instead of negating IsAlive, which is also false for a fighter without data or
  // with a destroyed node.
  return character && character->Data() && character->Data()->IsDead() && !character->Data()->IsSummon();
}
bool BattleTargetSelector::IsHiddenFrom(const Character* actor, const Character* target) {
  // Hiding works only between the sides, so friends still find a stealthed fighter. Null on either
  // side counts as not hidden; callers check for it themselves.
  return actor && target && actor->IsAlly() != target->IsAlly() && target->IsUntargetableBySingle();
}
float BattleTargetSelector::GetHpRate(const Character* character) {
  // A maximum of 0 or less gives 0 instead of a division by zero. The casts keep the fraction: 30
  // of 120 HP is 0.25, where integers would give 0.
  const int maxHp = character->BattleAttributes().MaxHp();
  return maxHp <= 0 ? 0 : float(character->BattleAttributes().hp) / float(maxHp);
}
bool BattleTargetSelector::TryGetTauntTarget(Character* actor, const SkillConfig* skill, Character*& taunter) {
  // `taunter` is written on every call, if only with null, so callers may pass it uninitialised.
  // Heals and buffs ignore a taunt. A taunter that has died fails the check below, and the normal
  // choice applies.
  taunter = skill && IsOffensiveIntent(skill->intent) && actor->IsTaunted() ? actor->GetTaunter() : nullptr;
  return IsAlive(taunter);
}

// --- One skill

bool BattleTargetSelector::IsSingleTarget(SkillTargetType type) {
  using enum SkillTargetType;
  return type == Self || type == Melee || type == Ranged || type == AllySingle || type == AnySingle ||
         type == AllyOtherSingle;
}
bool BattleTargetSelector::IsInteractive(SkillTargetType type) {
  using enum SkillTargetType;
  // A row is picked through one of its fighters, so EnemyRow needs a choice although it hits
  // several. Self leaves nothing to choose.
  return type == EnemyRow || (IsSingleTarget(type) && type != Self);
}
bool BattleTargetSelector::IsReviveSkill(const SkillConfig* skill) {
  return skill && std::ranges::any_of(skill->skillActions,
                                      [](const auto& action) { return action.type == SkillActionType::Revive; });
}

// --- Lists

CharacterList BattleTargetSelector::GetAliveOpponents(const Character* actor, const BattleScene* scene,
                                                      bool includeStealthed) {
  if (!actor || !scene) return {};
  // Without `includeStealthed`, every state that blocks single targeting is left out, not just
  // stealth.
  return Only(SideOf(actor, *scene, false), [&](const Character& character) {
    return Lives(character) && (includeStealthed || !character.IsUntargetableBySingle());
  });
}
CharacterList BattleTargetSelector::GetAliveAllies(const Character* actor, const BattleScene* scene) {
  return actor && scene ? Only(SideOf(actor, *scene, true), Lives) : CharacterList();
}
CharacterList BattleTargetSelector::GetDeadAllies(const Character* actor, const BattleScene* scene) {
  if (!actor || !scene) return {};
  return Only(SideOf(actor, *scene, true), [](const Character& character) { return IsDeadReviveTarget(&character); });
}
CharacterList BattleTargetSelector::GetAliveAllCharacters(const BattleScene* scene) {
  if (!scene) return {};
  CharacterList all = Only(scene->GetAllies(), Lives);
  const CharacterList enemies = Only(scene->GetEnemies(), Lives);
  all.insert(all.end(), enemies.begin(), enemies.end());
  return all;
}
CharacterList BattleTargetSelector::GetFrontRow(const CharacterList& characters) {
  const CharacterList front = Only(characters, [](const Character& c) { return c.Row() == BattleRow::Front; });
  // An empty front means the whole list can be reached, so a melee skill finds a target as long as
  // there is one.
  return front.empty() ? characters : front;
}
CharacterList BattleTargetSelector::SelectBestRow(const CharacterList& characters) {
  const CharacterList front = Only(characters, [](const Character& c) { return c.Row() == BattleRow::Front; });
  // A tie goes to the front: 2 of 4 gives 4 >= 4. Doubling avoids the rounding of a halved size: 1
  // of 3 gives 2 >= 3, so the back row is taken.
  if (!front.empty() && front.size() * 2 >= characters.size()) return front;
  return Only(characters, [](const Character& c) { return c.Row() == BattleRow::Back; });
}
CharacterList BattleTargetSelector::FilterTargetable(const Character* actor, const CharacterList& candidates) {
  return Only(candidates, [&](const Character& character) { return !IsHiddenFrom(actor, &character); });
}
CharacterList BattleTargetSelector::GetSameRowTargets(const Character* actor, const Character* picked,
                                                      const BattleScene* scene) {
  // Only the row of `picked` matters, so it need not be alive, but it must not be null.
  return Only(GetAliveOpponents(actor, scene, true), [&](const Character& c) { return c.Row() == picked->Row(); });
}
CharacterList BattleTargetSelector::WrapFirst(const CharacterList& candidates) {
  return candidates.empty() ? CharacterList() : CharacterList{candidates.front()};
}
Character* BattleTargetSelector::SelectMostWounded(const CharacterList& candidates) {
  // Those at full health go first, so that null means nobody needs healing. Then the rate decides,
  // not the HP missing: 50 of 100 comes before 300 of 400. Equal rates go to the earlier fighter.
  const CharacterList wounded =
      Only(candidates, [](const Character& c) { return c.BattleAttributes().hp < c.BattleAttributes().MaxHp(); });
  const auto most = std::ranges::min_element(wounded, {}, [](const auto& c) { return GetHpRate(c.Get()); });
  return most == wounded.end() ? nullptr : most->Get();
}

// --- Targets of a skill

CharacterList BattleTargetSelector::SelectTargets(Character* actor, const SkillConfig* skill,
                                                  const BattleScene* scene) {
  if (!actor || !skill || !scene) return {};
  Character* taunter;
  // A taunt overrides the candidates, row included: a taunter at the back draws even a melee
  // attack while others stand in front.
  const auto single = [&](const CharacterList& candidates) {
    return TryGetTauntTarget(actor, skill, taunter) ? CharacterList{taunter} : WrapFirst(candidates);
  };
  // A heal finds no target when nobody is wounded. Other skills take the first living ally, which
  // may be the actor itself.
  const auto ally = [&]() -> CharacterList {
    if (skill->intent != SkillIntent::Heal) return WrapFirst(GetAliveAllies(actor, scene));
    Character* wounded = SelectMostWounded(GetAliveAllies(actor, scene));
    return wounded ? CharacterList{wounded} : CharacterList();
  };
  switch (skill->skillTargetType) {
    case SkillTargetType::Self:
      return {actor};
    case SkillTargetType::Melee:
      return single(GetFrontRow(GetAliveOpponents(actor, scene, false)));
    case SkillTargetType::Ranged:
      return single(GetAliveOpponents(actor, scene, false));
    case SkillTargetType::AllySingle:
      return IsReviveSkill(skill) ? WrapFirst(GetDeadAllies(actor, scene)) : ally();
    case SkillTargetType::AnySingle:
      // The intent picks the side here, since the target type allows both.
      return IsSupportIntent(skill->intent) ? ally() : single(GetAliveOpponents(actor, scene, false));
    case SkillTargetType::EnemyFront:
      return GetFrontRow(GetAliveOpponents(actor, scene, true));
    case SkillTargetType::EnemyRow:
      return SelectBestRow(GetAliveOpponents(actor, scene, true));
    case SkillTargetType::EnemyAll:
      return GetAliveOpponents(actor, scene, true);
    case SkillTargetType::AllyAll:
      return GetAliveAllies(actor, scene);
    case SkillTargetType::All:
      return GetAliveAllCharacters(scene);
    case SkillTargetType::AllyOtherSingle:
      return WrapFirst(Only(GetAliveAllies(actor, scene), [&](const Character& c) { return &c != actor; }));
  }
  return {};
}

// Offers every candidate where SelectTargets would settle on one, and leaves taunts out of
// account.
CharacterList BattleTargetSelector::GetSelectableTargets(const Character* actor, const SkillConfig* skill,
                                                         const BattleScene* scene) {
  if (!actor || !skill || !scene) return {};
  switch (skill->skillTargetType) {
    case SkillTargetType::Melee:
      return GetFrontRow(GetAliveOpponents(actor, scene, false));
    case SkillTargetType::AllySingle:
      return IsReviveSkill(skill) ? GetDeadAllies(actor, scene) : GetAliveAllies(actor, scene);
    case SkillTargetType::AnySingle:
      return FilterTargetable(actor, GetAliveAllCharacters(scene));
    case SkillTargetType::EnemyRow:
      // Hidden fighters are listed too, because the pick only stands for its row.
      return GetAliveOpponents(actor, scene, true);
    case SkillTargetType::AllyOtherSingle:
      return Only(GetAliveAllies(actor, scene), [&](const Character& c) { return &c != actor; });
    default:
      return GetAliveOpponents(actor, scene, false);
  }
}

}  // namespace sixfold
