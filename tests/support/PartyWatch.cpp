/*
 * Compares what the party would fight with, or what the battle cards show, with the data behind
 * it, and gives each mismatch as a text. Faults picks the check by the active scene: members
 * against freshly built copies in the town and on the map, cards against fighters in a running
 * battle. The texts found before a stretch of frames are kept, and afterwards only new ones fail
 * the test. A text is thus also the identity of its fault: the same mismatch with other numbers
 * counts as new.
 */
#include "support/PartyWatch.h"

#include <gtest/gtest.h>

#include "battle/BattleScene.h"
#include "battle_ui/CelBattle.h"
#include "battle_ui/PnlBattle.h"
#include "data/DataManager.h"
#include "engine/ui/Graphic.h"
#include "explore/ExploreData.h"
#include "explore/screens/PnlExplore.h"
#include "shell/UIManager.h"
#include "slime/SlimeAdventureSystem.h"

using namespace sixfold;

namespace {

// What counts in the next fight, one thing in each line.
std::vector<std::string> FightingStateOf(const CharacterData& member) {
  // CheckParty compares these lines by index, so their number and order must not depend on the
  // member. Something that is missing needs a line of its own, as the gem set has.
  const CharacterAttributes& attributes = member.battleAttributes;
  std::vector<std::string> lines = {
      member.Name(), "skills " + Join(member.SkillIds(), ", "),
      Format("trinket {0} of rank {1}", member.TrinketId(), member.TrinketRank()),
      Format("gem set {0}", member.HasSoulGemSixSet() ? ToName(member.SoulGemSixSetElement()) : "missing"),
      Format("HP {0}, SP {1}", attributes.Hp(), attributes.Sp())};
  for (const AttributeKey key : CharacterAttributes::StackedKeys)
    lines.push_back(Format("{0} {1}", ToName(key), attributes.GetAttributeValue(key)));
  // Ends at the first number that is no element, so the elements must be numbered from 0 without
  // gaps.
  for (int i = 0; const auto element = EnumFromNumber<ElementType>(i); ++i)
    lines.push_back(Format("{0} damage +{1} %", ToName(*element), attributes.GetElementBonusPercent(*element)));
  return lines;
}

// As its records give it: a slime of a run with HP and SP, which otherwise are the party's own.
std::shared_ptr<CharacterData> Rebuild(const CharacterData& member) {
  // During a slime run the members are looked up among the run's slimes by character id. Null
  // means that there is no record to compare with, and CheckParty passes over that member.
  if (const SlimeRunState* run = SlimeAdventureSystem::LiveRun()) {
    const SlimeState* slime = run->TeamStates.Find(member.CharacterId());
    return slime ? SlimeAdventureSystem::BuildCharacterData(*slime) : nullptr;
  }
  const auto fresh = ExploreData::CreateMemberData(member.UID(), member.SuppressMonsterRank());
  if (!fresh || !member.BoundServant()) return nullptr;  // of a borrowed team
  // HP and SP carry over from fight to fight and are not worked out from the record. Without these
  // two lines a wounded member would be taken for a stale one.
  fresh->battleAttributes.SetHp(member.battleAttributes.Hp());
  fresh->battleAttributes.SetSp(member.battleAttributes.Sp());
  return fresh;
}

// Between battles.
void CheckParty(std::set<std::string>& faults) {
  for (const auto& member : DataManager::GetExploreData().GetMembers()) {
    const auto fresh = Rebuild(*member);
    if (!fresh) continue;
    const std::vector<std::string> state = FightingStateOf(*member), due = FightingStateOf(*fresh);
    for (size_t i = 0; i < state.size(); ++i)
      if (state[i] != due[i])
        faults.insert(
            Format("{0} would fight with \"{1}\", but its record says \"{2}\". Call "
                   "ExploreData::RefreshMember after the change.",
                   fresh->Name(), state[i], due[i]));
  }
}

void CheckCards(const PnlBattle& panel, std::set<std::string>& faults) {
  const auto compare = [&](const CelBattle& card, const char* name, const std::string& due) {
    const Node* node = card.GetNode().FindDescendant(name);
    // A hidden label counts as an empty text, whatever it still holds. That is how a card without
    // a shield passes: with a shield of 0, the text due is empty too.
    const std::string& shown = node->Active() ? node->Get<Text>()->GetText() : "";
    if (shown != due)
      faults.insert(Format("{0}'s card shows \"{1}\" instead of \"{2}\" in {3}. Fire the BattleEvents of the change.",
                           card.Data()->Name(), shown, due, name));
  };
  // Stops at the first slot without a cell. Cards whose data is no CharacterData are left out.
  for (int slot = 0; const CelBattle* card = panel.GetSlotCell(slot); ++slot) {
    const auto* fighter = dynamic_cast<const CharacterData*>(card->Data().get());
    if (!fighter || (fighter->IsSummon() && fighter->IsDead())) continue;  // a fallen summon's card dissolves as it was
    const CharacterAttributes& now = card->Data()->BattleAttributes();
    compare(*card, "TxtHp", Format("{0} / {1}", now.Hp(), now.MaxHp()));
    compare(*card, "TxtSp", Format("{0} / {1}", now.Sp(), now.MaxSp()));
    compare(*card, "TxtShield", now.Shield() > 0 ? ToText(now.Shield()) : "");
  }
}

}  // namespace

std::set<std::string> PartyWatch::Faults() {
  std::set<std::string> faults;
  const std::string& scene = World::Get().ActiveScene();
  if (scene == "Town") CheckParty(faults);
  // In the middle of a step, members may lag behind their records, so the check waits until the
  // step is over.
  if (scene == "Explore")  // what a step brings is applied to the party at its end
    if (const auto* map = UIManager::FetchPanel<PnlExplore>(); map && !map->IsStepping()) CheckParty(faults);
  if (scene != "Battle") return faults;
  const BattleScene* battle = BattleScene::Current();
  const PnlBattle* panel = UIManager::FetchPanel<PnlBattle>();
  // Before and after the fighting itself, the cards are not compared.
  if (battle && battle->IsFighting() && panel) CheckCards(*panel, faults);
  return faults;
}

void PartyWatch::AfterFrames() {
  // Faults that were there before the frames are left out, since the test itself may have caused
  // them.
  for (const std::string& fault : Faults())
    if (!known_.contains(fault)) ADD_FAILURE() << fault;
}
