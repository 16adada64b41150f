#include "support/PartyWatch.h"

#include <gtest/gtest.h>

#include "battle/BattleScene.h"
#include "battle_ui/CelBattle.h"
#include "battle_ui/PnlBattle.h"
#include "data/DataManager.h"
#include "engine/ui/Graphic.h"
#include "explore/ExploreData.h"
#include "shell/UIManager.h"

using namespace sixfold;

namespace {

// What counts in the next fight, one thing in each line. HP and SP are the party's own.
std::vector<std::string> FightingStateOf(const CharacterData& member) {
  std::vector<std::string> lines = {
      member.Name(), "skills " + Join(member.SkillIds(), ", "),
      Format("trinket {0} of rank {1}", member.TrinketId(), member.TrinketRank()),
      Format("gem set {0}", member.HasSoulGemSixSet() ? ToName(member.SoulGemSixSetElement()) : "missing")};
  const CharacterAttributes& attributes = member.battleAttributes;
  for (const AttributeKey key : CharacterAttributes::StackedKeys)
    lines.push_back(Format("{0} {1}", ToName(key), attributes.GetAttributeValue(key)));
  for (int i = 0; const auto element = EnumFromNumber<ElementType>(i); ++i)
    lines.push_back(Format("{0} damage +{1} %", ToName(*element), attributes.GetElementBonusPercent(*element)));
  return lines;
}

// Between battles. Borrowed teams have no records.
void CheckParty(std::set<std::string>& faults) {
  for (const auto& member : DataManager::GetExploreData().GetMembers()) {
    const auto fresh = ExploreData::CreateMemberData(member->UID(), member->SuppressMonsterRank());
    if (!fresh || !member->BoundServant()) continue;
    const std::vector<std::string> state = FightingStateOf(*member), due = FightingStateOf(*fresh);
    for (size_t i = 0; i < state.size(); ++i)
      if (state[i] != due[i])
        faults.insert(Format("{0} would fight with \"{1}\" instead of \"{2}\": call ExploreData::RefreshMember.",
                             fresh->Name(), state[i], due[i]));
  }
}

void CheckCards(const PnlBattle& panel, std::set<std::string>& faults) {
  const auto compare = [&](const CelBattle& card, const char* name, const std::string& due) {
    const Node* node = card.GetNode().FindDescendant(name);
    const std::string& shown = node->Active() ? node->Get<Text>()->GetText() : "";
    if (shown != due)
      faults.insert(Format("{0}'s card shows \"{1}\" instead of \"{2}\" in {3}. Fire the BattleEvents of the change.",
                           card.Data()->Name(), shown, due, name));
  };
  for (int slot = 0; const CelBattle* card = panel.GetSlotCell(slot); ++slot) {
    if (!card->Data()) continue;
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
  if (scene == "Town" || scene == "Explore") CheckParty(faults);
  if (scene != "Battle") return faults;
  const BattleScene* battle = BattleScene::Current();
  const PnlBattle* panel = UIManager::FetchPanel<PnlBattle>();
  if (battle && battle->IsFighting() && panel) CheckCards(*panel, faults);
  return faults;
}

void PartyWatch::AfterFrames() {
  for (const std::string& fault : Faults())
    if (!known_.contains(fault)) ADD_FAILURE() << fault;
}
