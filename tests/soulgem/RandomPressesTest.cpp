// Whatever is pressed, in whatever order and however fast, no gem is used twice, lost unfairly, or worn wrongly.
#include <map>
#include <set>

#include "data/CharacterData.h"
#include "engine/platform/Random.h"
#include "soulgem/screens/RecDevourChoice.h"
#include "support/GemPanelTest.h"

namespace sixfold {
namespace {

// Plays the panel with random taps and keeps accounts: a copy of all gems before each tap is
// compared with what is owned after it. One seed fixes the taps, the gems given and the game's own
// rolls, so a failure can be repeated.
class RandomPressesTest : public GemPanelTest, public testing::WithParamInterface<int> {
 protected:
  RandomPressesTest() {
    NewGame();
    Player().AddServant("Wolf", 1)->SetRank(2);
    // Made here and not with the members, because the progress has to be set after the new game.
    cleared.emplace(45);
    Random::Seed(uint64_t(GetParam()));
    for (const char* stream : {"SoulGem:Sub", "SoulGem:Fuse", "SoulGem:Devour"})
      Player().rngStates.Set(stream, dice.Next());
  }
  // From 0 to sides - 1.
  int Roll(int sides) { return dice.Range(0, sides); }

  // Buttons that a finger can reach. Those that hide gems or end the visit count less, or little would ever happen.
  std::vector<Node*> WeightedButtons() {
    const std::map<std::string, int> weights = {{"CelSoulGem", 12},  {"BtnYes", 12},       {"BtnFeed", 60},
                                                {"BtnFuseFill", 30}, {"BtnFuseStart", 30}, {"BtnTabUpgrade", 16},
                                                {"BtnTabFuse", 10},  {"BtnAll", 30},       {"BtnFilterReset", 60},
                                                {"Scrim", 60},       {"BtnConfirm", 12},   {"BtnFilter", 1}};
    std::vector<Node*> nodes;
    for (const CanvasEnum layer : {CanvasEnum::Normal, CanvasEnum::Top})
      for (const Button* button : UIManager::CanvasOf(layer)->GetAllBelow<Button>(Node::Search::Active)) {
        Node* node = &button->GetNode();
        const Node* hit = game.GetEngine().Pointers().HitTest(PointOn(*node));
        const auto weight = weights.find(node->name);
        // A button counts if the topmost hit at its point is itself or lies below it in the tree,
        // so covered ones are left out. Adding a node several times makes an even draw weighted:
        // BtnFeed is 30 times as likely as an unlisted button with 2.
        if (hit && hit->Below(*node))
          nodes.insert(nodes.end(), size_t(weight == weights.end() ? 2 : weight->second), node);
      }
    return nodes;
  }
  static Vec2 PointOn(const Node& node) {
    // The scrim is touched near the bottom, away from the sheet in front of it.
    return node.name == "Scrim" ? Vec2{0, -1200} : Screen::Bounds(node).Center();
  }

  void PressSomething() {
    const std::vector<Node*> buttons = WeightedButtons();
    // One tap in twelve goes anywhere on the screen, as does any tap when no button can be
    // reached.
    if (buttons.empty() || Roll(12) == 0) return game.Tap({float(Roll(1260) - 630), float(Roll(2800) - 1400)});
    game.Tap(PointOn(*buttons[size_t(Roll(int(buttons.size())))]));
  }

  static std::map<std::string, SoulGem> Snapshot() {
    std::map<std::string, SoulGem> gems;
    // The gems are copied by value, so the snapshot keeps their old levels and locks.
    for (const SoulGemPtr& gem : Player().soulGems) EXPECT_TRUE(gems.emplace(gem->UID, *gem).second) << "owned twice";
    return gems;
  }

  // What was gained must be paid by gems that went in this very step.
  void CheckAccounts(const std::map<std::string, SoulGem>& before) {
    const std::map<std::string, SoulGem> after = Snapshot();
    int gone = 0, goneExp = 0, gainedExp = 0;
    for (const auto& [uid, gem] : before) {
      if (const auto kept = after.find(uid); kept != after.end()) {
        gainedExp += kept->second.InvestedExp - gem.InvestedExp;
        continue;
      }
      // Judged by the state before the tap: a gem that was locked or worn then must not have been
      // used up.
      EXPECT_FALSE(gem.Locked || gem.IsEquipped()) << "consumed " << SoulGemSystem::GetShortDesc(&gem);
      ++gone;
      goneExp += SoulGemSystem::GetFeedExp(&gem);
    }
    // With 40 gems before, 12 gone and 30 after, 30 - (40 - 12) = 2 were made, which must have
    // cost 6 * 2 = 12.
    const int made = int(after.size()) - (int(before.size()) - gone);
    // Less may be gained than was fed, since experience beyond the cap is lost.
    EXPECT_LE(gainedExp, goneExp);
    if (made > 0) EXPECT_EQ(std::pair(gone, gainedExp), std::pair(6 * made, 0));
    feeds += gainedExp > 0;
    fusions += made > 0;
    if (monsterVisit) devoured += gone;

    RecDevourChoice* dialog = UIManager::FetchPanel<RecDevourChoice>();
    // Each new choice dialog needs a devoured gem of its own, so offers may never outnumber them.
    if (dialog && dialog != lastDialog.Get()) EXPECT_LE(++choicesOffered, devoured);
    lastDialog = dialog;
  }

  static void CheckWearers() {
    std::set<std::pair<std::string, int>> taken;
    for (const SoulGemPtr& gem : Player().soulGems) {
      if (!gem->IsEquipped()) continue;
      const auto wearer = Player().GetServantByUID(gem->EquippedServantUid);
      EXPECT_TRUE(wearer && wearer->GetRace() != Race::Monster);
      EXPECT_TRUE(taken.emplace(gem->EquippedServantUid, gem->Slot).second) << "two gems in one slot";
    }
    for (const auto& member : DataManager::GetExploreData().GetMembers()) {
      // Stats built afresh must equal those the member carries; a difference means a gem was put
      // on or taken off without updating them.
      const auto fresh = ExploreData::CreateMemberData(member->uid, false);
      for (const AttributeKey key : CharacterAttributes::StackedKeys)
        EXPECT_EQ(member->attributes.GetAttributeValue(key), fresh->attributes.GetAttributeValue(key)) << ToName(key);
    }
  }

  // The test's own dice, apart from the streams of the game, so that what the game rolls does not
  // shift the taps.
  RandomSource dice{uint64_t(GetParam())};
  std::optional<ClearedUpTo> cleared;
  Ref<RecDevourChoice> lastDialog;
  bool monsterVisit = false;
  int feeds = 0, fusions = 0, devoured = 0, choicesOffered = 0;
};

TEST_P(RandomPressesTest, KeepTheGemsInOrder) {
  size_t visits = 0;
  for (int press = 0; press < 2500 && !HasFailure(); ++press) {
    // When a tap has closed the panel, the next servant in turn opens it, so monsters and gem
    // wearers all get visits.
    if (!Panel()) {
      const Servant& servant = *Player().servants[visits++ % Player().servants.size()];
      monsterVisit = servant.GetRace() == Race::Monster;
      Open(servant, Roll(6));
    }
    // Refilled before the snapshot, or the new gems would count as made by fusion.
    while (Player().soulGems.size() < 40)
      GiveGem({.slot = Roll(6), .star = 1 + Roll(4), .element = kFilterElements[Roll(7)]});
    const std::map<std::string, SoulGem> before = Snapshot();
    PressSomething();
    // Without this pause the next tap arrives while dialogs and shows are still moving, which is
    // the case for about two taps in three.
    if (Roll(3) == 0) game.Run(0.5);
    CheckAccounts(before);
    CheckWearers();
  }
  // A run that never fed, fused or offered a choice would have passed without testing anything.
  EXPECT_TRUE(feeds > 0 && fusions > 0 && choicesOffered > 0)
      << "too tame: " << feeds << " feeds, " << fusions << " fusions, " << choicesOffered << " choices";
}

// The upper bound is left out, so the seeds are 1 to 4.
INSTANTIATE_TEST_SUITE_P(Seeds, RandomPressesTest, testing::Range(1, 5));

}  // namespace
}  // namespace sixfold
