/*
 * Shows the trial's ticket, element, best record and grades, and starts the battle. Open makes the
 * trial's formation the active one, clears the payment choice, fills the texts and arranges a
 * daily refresh. Closing by the button hands the party back to exploring. useChaosSelected decides
 * both the price colours and the currency used on entry, but it counts only when the next ticket
 * isn't free. Entering and claiming are coroutines that wait for a dialog, so entering checks the
 * element again afterwards.
 */
#include "challenges/screens/PnlTrial.h"

#include <algorithm>
#include <span>

#include "challenges/DemonTrialSystem.h"
#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/GameColors.h"
#include "data/configs/CharacterConfig.h"
#include "engine/core/Raised.h"
#include "explore/ExploreData.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlItemGain.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/PanelEffects.h"
#include "shell/ui/RichText.h"

namespace sixfold {
namespace {

using Trial = DemonTrialSystem;

// Starts at Monday, so index 0 is Monday and 6 is Sunday, matching the weekday numbers used in
// RefreshElement.
constexpr const char* kWeekdayNames[] = {"一", "二", "三", "四", "五", "六", "日"};
constexpr char kColorDim[] = "#9A9A9A", kColorActive[] = "#FFD633", kColorLack[] = "#FF5C5C";
constexpr Color kCheckBoxOnColor{0.62f, 0.52f, 0.22f, 1};

struct ElementLook {
  ElementType element;
  const char *name, *icon;
};
// The None entry must stay first, as LookOf falls back to index 0. It is also the only one without
// an icon, which RefreshElement uses to hide the picture.
constexpr ElementLook kElementLooks[] = {
    {ElementType::None, "无元素", nullptr},
    {ElementType::Fire, "火", "Assets/Sprites/UI/Buff/Buff_Burned.png"},
    {ElementType::Ice, "冰", "Assets/Sprites/UI/Buff/Buff_Freezed.png"},
    {ElementType::Wood, "木", "Assets/Sprites/UI/Buff/Buff_Wooded.png"},
    {ElementType::Electric, "雷", "Assets/Sprites/UI/Buff/Buff_Electricity.png"},
    {ElementType::Light, "光", "Assets/Sprites/UI/Buff/Buff_Sun.png"},
    {ElementType::Dark, "暗", "Assets/Sprites/UI/Buff/Buff_Night.png"},
};

const ElementLook& LookOf(ElementType element) {
  const auto found = std::ranges::find(kElementLooks, element, &ElementLook::element);
  return found == std::end(kElementLooks) ? kElementLooks[0] : *found;
}

std::string_view GradeColor(std::string_view grade) {
  constexpr std::pair<std::string_view, std::string_view> kColors[] = {
      {"SSS", "#FF4646"}, {"SS", "#FF9633"}, {"S", "#FFD633"}, {"A", "#B26BFF"}, {"B", "#4DA6FF"}, {"C", "#2AFF49"}};
  // The whole grade must match, so "SS" doesn't take the colour of "SSS". An unknown grade is
  // white.
  for (const auto& [name, color] : kColors)
    if (name == grade) return color;
  return "#FFFFFF";
}

std::string ColoredGrade(const TrialGradeTier& tier) { return Colored(GradeColor(tier.grade), tier.grade); }

// The trial keeps a team of its own, which the panel doesn't show: it is that of the first visit until the player edits
// it. Without ranks, three names fit on a line.
std::string RowText(std::string_view lead, std::span<const ExploreData::Member> row) {
  // Empty places are skipped. Two members A and B with the lead "出战" give a new line reading "出战 A
  // B", and a row without members gives an empty text, so the question has no bare heading.
  std::string text;
  for (const ExploreData::Member& member : row)
    if (member) text += " " + ConfigManager::GetCharacterConfig(member->CharacterId()).characterName;
  return text.empty() ? "" : Format("\n{0}{1}", lead, text);
}

}  // namespace

void PnlTrial::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("txtTicketStatus", txtTicketStatus)("txtTicketCost", txtTicketCost)("txtTicketCostChaos", txtTicketCostChaos);
  fields("imgTicketCostIcon", imgTicketCostIcon)("imgTicketCostChaosIcon", imgTicketCostChaosIcon);
  fields("btnUseChaos", btnUseChaos)("imgUseChaosBox", imgUseChaosBox)("imgUseChaosCheck", imgUseChaosCheck);
  fields("imgElementToday", imgElementToday)("txtElementToday", txtElementToday);
  fields("weekElementTexts", weekElementTexts, "Week/*")("gradeRewardRows", gradeRewardRows, "Grades/Rows/*");
  fields("txtBestRecord", txtBestRecord)("gradeClaimRoot", gradeClaimRoot)("btnGradeClaim", btnGradeClaim);
  fields("txtGradeClaimName", txtGradeClaimName)("txtGradeClaimCount", txtGradeClaimCount);
  fields("btnEnter", btnEnter)("btnClose", btnClose);
  fields.On<&PnlTrial::OnBtnFormationClick>().On<&PnlTrial::OnBtnCloseClick>();
}

// Keeps the template's colour before SetUseChaos first paints the box. Without it, clearing the
// choice couldn't restore that colour.
void PnlTrial::Awake() { checkBoxOffColor = imgUseChaosBox->GetColor(); }

void PnlTrial::Open() {
  Bind(btnClose.Get(), [this] { OnBtnCloseClick(); });
  Bind(btnEnter.Get(), [this] { Run(OnEnterClicked()); });
  Bind(btnUseChaos.Get(), [this] { OnUseChaosToggle(); });
  Bind(btnGradeClaim.Get(), [this] { Run(OnGradeClaimClicked()); });
  ExploreData& explore = DataManager::GetExploreData();
  // Seeding comes before the switch, so the trial's formation has its first team when it becomes
  // the active one.
  explore.SeedTrialFormationFromExplore();
  explore.SwitchFormation(FormationKey::MonsterTrial);
  // Each opening starts with ordinary crystals. This precedes RefreshAll because the price colours
  // depend on the choice.
  SetUseChaos(false);
  RefreshAll();
  Run(RefreshEachDay([this] { RefreshAll(); }));
}

// --- What it shows

void PnlTrial::RefreshAll() {
  RefreshTicket();
  RefreshElement();
  RefreshBestRecord();
  RefreshGradeTable();
  RefreshGradeClaim();
}

void PnlTrial::RefreshTicket() {
  const int used = Trial::GetUsedToday();
  // A negative count means offline. The second price and the currency choice appear only if the
  // next ticket really costs something, so a price of 0 is shown as free.
  const bool offline = used < 0, paid = !offline && !Trial::IsNextTicketFree() && Trial::GetPaidTicketCost(false) > 0;
  txtTicketStatus->SetText(offline ? Trial::kOfflineMessage
                                   : Format("今日已挑战 {0} 次（免费 {1}/{2}）", used, Trial::GetFreeUsedToday(),
                                            Trial::GetFreeTicketCount()));
  txtTicketCost->SetAlign(paid ? Align::MiddleLeft : Align::MiddleCenter);
  txtTicketCost->SetText(paid ? PriceText(false) : offline ? "" : "免费");
  txtTicketCostChaos->SetText(PriceText(true));
  txtTicketCostChaos->SetActive(paid);
  imgTicketCostIcon->SetActive(paid);
  imgTicketCostChaosIcon->SetActive(paid);
  btnUseChaos->SetActive(paid);
  // Only being offline disables the button. A missing price or a bad team is dealt with after the
  // click.
  btnEnter->SetInteractable(!offline);
}

std::string PnlTrial::PriceText(bool inChaosCrystal) const {
  // Only the chosen currency tells whether it suffices. With chaos crystals chosen and too few of
  // them, their price is in the lacking colour while the other is dim, however many ordinary
  // crystals there are.
  const char* chosenColor = Trial::CanAffordNextTicket(inChaosCrystal) ? kColorActive : kColorLack;
  return Colored(inChaosCrystal == useChaosSelected ? chosenColor : kColorDim,
                 ToText(Trial::GetPaidTicketCost(inChaosCrystal)));
}

void PnlTrial::RefreshElement() {
  const std::optional<ElementType> element = Trial::GetTodayElement();
  // With no element known, the None look stands in, which hides the icon, and the text becomes the
  // offline message.
  const ElementLook& look = LookOf(element.value_or(ElementType::None));
  const std::string name = look.icon ? Colored(GameColors::ForElement(look.element), look.name) : look.name;
  txtElementToday->SetText(element ? Format("今日元素：{0}", name) : Trial::kOfflineMessage);
  imgElementToday->SetActive(look.icon != nullptr);
  if (look.icon) imgElementToday->SetSprite(look.icon);

  const std::optional<int> day = Trial::GetSessionDayStamp();
  // Without a day stamp, -1 matches no weekday, so every day is dim. The loop stops at the shorter
  // of the text list and the seven names.
  const int today = day ? Trial::GetWeekdayFromDayStamp(*day) : -1;
  for (int weekday = 0; weekday < std::min(std::ssize(weekElementTexts), std::ssize(kWeekdayNames)); ++weekday) {
    const std::string text =
        Format("周{0}\n{1}", kWeekdayNames[weekday], LookOf(Trial::GetElementForWeekday(weekday)).name);
    weekElementTexts[size_t(weekday)]->SetText(Colored(weekday == today ? kColorActive : kColorDim, text));
  }
}

void PnlTrial::RefreshBestRecord() {
  const int best = Trial::GetBestPhase();
  const TrialGradeTier* grade = Trial::GetGradeForPhase(best);
  // A record that reaches no grade shows "-" in its place.
  txtBestRecord->SetText(best <= 0 ? "历史最高：尚无记录"
                                   : Format("历史最高：{0} 形态（{1}）", best, grade ? ColoredGrade(*grade) : "-"));
}

void PnlTrial::RefreshGradeTable() {
  const std::vector<TrialGradeTier>& tiers = Trial::GetGradeTiers();
  for (size_t i = 0; i < gradeRewardRows.size(); ++i) {
    // A row without a tier gets an empty text, which clears it. Tiers beyond the last row are not
    // shown.
    std::string row;
    if (i < tiers.size())
      row = Format("{0}  ≥{1}形态  魔神之血×{2}", Colored(GradeColor(tiers[i].grade), tiers[i].grade + "档"),
                   tiers[i].minPhase, tiers[i].demonBloodReward);
    gradeRewardRows[i]->SetText(std::move(row));
  }
}

void PnlTrial::RefreshGradeClaim() {
  const std::optional<Trial::TrialGradeClaim> claim = Trial::GetNextGradeClaim();
  const bool shown = claim.has_value();
  gradeClaimRoot->SetActive(shown);
  // The animation is touched only when visibility changes. If a second reward is waiting after a
  // claim, shown goes from true to true and the breathing goes on without a restart.
  if (std::exchange(isClaimBreathing, shown) != shown)
    effects::SetBreathing(btnGradeClaim->GetNode(), 1.15f, 0.8f, shown);
  if (!claim) return;
  txtGradeClaimName->SetText(Format("{0}魔神{1}评价达成！", LookOf(claim->element).name, ColoredGrade(claim->tier)));
  txtGradeClaimCount->SetText(Format("×{0}", claim->tier.chaosCrystalReward));
}

void PnlTrial::SetUseChaos(bool selected) {
  useChaosSelected = selected;
  imgUseChaosCheck->SetActive(selected);
  // The box colour and the check mark change together, but the prices don't. Callers must refresh
  // the ticket afterwards.
  imgUseChaosBox->SetColor(selected ? kCheckBoxOnColor : checkBoxOffColor);
}

// --- Buttons

void PnlTrial::OnUseChaosToggle() {
  SetUseChaos(!useChaosSelected);
  RefreshTicket();
}

Routine PnlTrial::OnGradeClaimClicked() {
  if (gradeClaimBusy) co_return;
  // The reward is claimed before it is shown. The busy flag then keeps a second click from
  // claiming the next one behind the window, and RefreshAll brings that one up once the window
  // closes.
  const std::optional<Trial::TrialGradeClaim> claim = Trial::ClaimNextGradeReward();
  if (!claim) co_return;
  const Raised busy(gradeClaimBusy);
  co_await PnlItemGain::ShowAndWait({LootEntry::ChaosCrystal(claim->tier.chaosCrystalReward)});
  RefreshAll();
}

Routine PnlTrial::OnEnterClicked() {
  // Being offline comes first, and the team is validated only if the ticket state is known. An
  // empty text lets the entry go on.
  const std::string refusal = Trial::GetUsedToday() < 0 ? Trial::kOfflineMessage : Trial::ValidateTeam();
  if (!refusal.empty()) co_return UIManager::TellMe(refusal);
  // A free ticket overrides the currency choice, which may still be set from an earlier paid
  // state. Both values are fixed before the question, so the currency used is the one the player
  // agreed to.
  const bool isFree = Trial::IsNextTicketFree(), useChaos = !isFree && useChaosSelected;
  const int price = Trial::GetPaidTicketCost(useChaos);
  const std::optional<ElementType> element = Trial::GetTodayElement();
  const std::string ticket = isFree || price <= 0 ? "免费" : Format(useChaos ? "{0} 混沌水晶" : "{0} 水晶", price);
  // These are the trial's slots, since Open switched the active formation. The first FrontCount go
  // on the fighting line and the rest on the support line.
  const std::span team(DataManager::GetExploreData().GetSlots());
  const std::string question = Format("确认挑战魔神试炼？{0}{1}\n门票 {2}\n（按已击杀形态数结算魔神之血）",
                                      RowText("出战", team.first(ExploreData::FrontCount)),
                                      RowText("援助", team.subspan(ExploreData::FrontCount)), ticket);
  if (!co_await RecCommon::Ask({question, this})) co_return;
  // The answer may come after midnight. The element read before the question is compared with the
  // present one, so the player doesn't enter a trial other than the one confirmed.
  if (Trial::GetTodayElement() != element) co_return UIManager::TellMe("已过零点，今日元素已更换");
  EnterBattle(Trial::TryStartChallenge(useChaos));
}

void PnlTrial::OnBtnFormationClick() {
  PlayClickSound();
  EditFormation(FormationKey::MonsterTrial);
}

void PnlTrial::OnBtnCloseClick() {
  // Undoes the formation switch made in Open. Without it, the trial's team could remain the active
  // party after closing.
  DataManager::GetExploreData().EnsureExploreFormation();
  Close();
}

}  // namespace sixfold
