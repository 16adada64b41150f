/*
 * Shows the slot game and takes the player's input, while Lucky666System decides and stores the
 * results. Refresh rebuilds the display from the saved state, and most handlers end in it or in a
 * spin. A spin is settled in full before its animation starts, so the reels only present a known
 * result. The spinning flag holds back the stake, start and close buttons and the daily refresh,
 * which would otherwise disturb that presentation.
 */
#include "lucky666/screens/PnlLucky666.h"

#include "collection/MonthlyCardSystem.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/GameColors.h"
#include "data/NetworkTimeService.h"
#include "data/PlayerData.h"
#include "data/configs/Lucky666Config.h"
#include "engine/assets/Assets.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/ui/PanelEffects.h"
#include "shell/ui/UIEventManager.h"
#include "summon_shop/screens/TipSummonDetail.h"

namespace sixfold {
namespace {

constexpr int kLocked = Lucky666System::kLockedState;
constexpr float kStopBreathAlpha = 0.35f;

// One step toward the target. The lock is entered and left at once.
int GetNextBackgroundState(int current, int target) {
  // From -1 toward 2 the next state is 0. The lock is no further step on the scale, so counting
  // toward it or away from it would pass through unrelated moods.
  if (target == kLocked || current == kLocked || current == target) return target;
  return current + (target > current ? 1 : -1);
}

std::string SymbolDisplayName(const Lucky666Symbol& symbol) {
  switch (symbol.reward) {
    case Lucky666RewardType::CloverBoost:
      return "幸运四叶草（提升下次中奖概率）";
    case Lucky666RewardType::Gold:
      return Format("{0}金币", symbol.amount);
    case Lucky666RewardType::Crystal:
      return Format("{0}普通水晶", symbol.amount);
    case Lucky666RewardType::ChaosCrystal:
      return Format("{0}混沌水晶", symbol.amount);
    case Lucky666RewardType::SixJackpot:
      // The amount is fixed in this text, unlike the amounts above, which come from the symbol.
      return "666大奖（666混沌水晶）";
    case Lucky666RewardType::RandomPack:
      return "随机道具（扫荡券/挂机券/洞察之眼/Boss核心/火把等）";
    default:
      return "?";
  }
}

// The odds are those of the lowest stake, without clover or cooldown.
std::string BuildDetailText(const Lucky666Config& config) {
  std::string text = Format(
      "三个图案相同即中奖，奖励随倍率放大。\n"
      "每日首次免费（按×1倍率）。\n"
      "星星、月亮与太阳祝福均可享受费用折扣（每项-{0}%，可叠加）。\n"
      "四叶草：提升下一次的中奖概率。\n"
      "打出666大奖，或当日累计获得{1}混沌水晶后，当日无法继续游玩。\n"
      "\n"
      "各奖项概率（×1倍率奖励）：\n",
      config.cardDiscountPercent, config.dailyChaosCrystalLimit);
  const auto addOdds = [&](std::string_view name, int weight) {
    // A weight of 125 with a denominator of 10000 reads 1.25 percent. The lower bound of 1 avoids
    // a division by zero.
    const double percent = std::max(0, weight) * 100.0 / std::max(1, config.probabilityDenominator);
    text += Format("{0}：{1}%\n", name, ToTextRounded(percent, 3));
  };
  for (const Lucky666Symbol& symbol : config.symbols)
    addOdds(SymbolDisplayName(symbol), config.GetSymbolWeight(symbol));
  addOdds("未中奖", config.MissWeight());
  return text;
}

}  // namespace

void PnlLucky666::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("canvasGroup", canvasGroup, ".")("imgBg", imgBg)("imgLever", imgLever)("txtDiscount", txtDiscount);
  fields("statPanel", statPanel)("txtStatIn", txtStatIn)("txtStop", txtStop)("txtClover", txtClover);
  fields("txtCost", txtCost)("txtGold", txtGold)("btnStart", btnStart)("txtStart", txtStart);
  fields("imgSpinning", imgSpinning);
  fields("multPanel", multPanel)("multButtons", multButtons, "MultPanel/*");
  fields("imgSpinMask", imgSpinMask)("reelPanel", reelPanel)("reels", reels, "ReelPanel/*");
  fields("imgFlash", imgFlash)("txtSix", txtSix);
  fields("fadeInDuration", fadeInDuration)("stopBreathDuration", stopBreathDuration);
  fields("multSelectedColor", multSelectedColor)("multNormalColor", multNormalColor);
  fields("reelScrollSpeed", reelScrollSpeed)("reelBaseDuration", reelBaseDuration)("reelStagger", reelStagger);
  fields("landBounceDuration", landBounceDuration)("winPunchScale", winPunchScale);
  fields.On<&PnlLucky666::OnBtnMult1Click>().On<&PnlLucky666::OnBtnMult10Click>();
  fields.On<&PnlLucky666::OnBtnMult100Click>().On<&PnlLucky666::OnBtnStartClick>();
  fields.On<&PnlLucky666::OnBtnDetailClick>().On<&PnlLucky666::OnBtnCloseClick>();
}

void PnlLucky666::Open() {
  // Has to be read before the first Refresh, which may already paint the cost in the warning
  // colour.
  costDefaultColor = txtCost->GetColor();
  effects::FadeIn(canvasGroup, fadeInDuration);
  UIEventManager::GetListener(*imgSpinMask)->onClick = [this](Node*, const PointerEvent*) { OnSpinMaskClick(); };
  ShowReels(false);
  CacheReelIcons();
  Refresh(false);
  Run(RefreshEachDay([this] {
    displayedBackgroundState.reset();  // a new day has no mood yet, and no lock
    // A refresh during a spin would write the real balance, and with it the win, before the reels
    // have stopped.
    if (!spinning) Refresh(false);
  }));
}

// Tweens, routines and the video end with the panel; these two would not.
void PnlLucky666::BeforeDestroy() {
  AudioManager::StopLucky666ScrollingSound();
  musicPause.reset();
}

// Gives the verified day, or tells the player and closes the panel. On an empty result callers
// must return at once.
std::optional<int> PnlLucky666::SessionToday() {
  if (const std::optional<int> today = NetworkTimeService::TryGetSessionDayStamp()) return today;
  UIManager::TellMe("需要联网验证时间才能进入，请检查网络");
  Close();
  return {};
}

// --- What is shown

void PnlLucky666::Refresh(bool advanceBackgroundState) {
  const std::optional<int> today = SessionToday();
  if (!today) return;
  const PlayerData& player = DataManager::GetPlayerData();
  const bool locked = Lucky666System::IsLockedToday(*today);
  RefreshBackground(*today, advanceBackgroundState);
  RefreshDiscount(*today);
  RefreshLockText(locked);
  statPanel->SetActive(!locked);
  txtStatIn->SetText(Format("今日已投入金币:{0}", Lucky666System::GetDayInvestedGold(*today)));
  btnStart->SetActive(!locked);
  txtStart->SetActive(!locked && !spinning);
  imgSpinning->SetActive(spinning);
  txtCost->SetActive(!locked);
  // The stakes are hidden while the free spin is available, since it ignores the selection.
  multPanel->SetActive(!locked && !Lucky666System::IsFreeAvailable(*today));
  txtClover->SetActive(!locked && player.Lucky666CloverActive());
  RefreshCost(*today);
  txtGold->SetText(Format("持有金币:{0}", player.Gold()));
  RefreshMultButtons();
}

// The mood moves only after a spin, and then by one step.
void PnlLucky666::RefreshBackground(int today, bool advanceState) {
  const int target = Lucky666System::GetBackgroundState(today);
  // With no mood on display yet, the target counts as the previous one, so it appears at once,
  // without a sound or message.
  const int previous = displayedBackgroundState.value_or(target);
  // If 1 is shown and the score calls for 3, a spin leads to 2 and the next one to 3. A plain
  // refresh keeps 1, but the lock takes effect without waiting for a spin.
  const int state = advanceState || target == kLocked ? GetNextBackgroundState(previous, target) : previous;
  displayedBackgroundState = state;
  const std::string name = state == kLocked ? "Stop" : ToText(state);
  // If no sprite is found for the state, the old background stays.
  if (const Sprite* sprite = Assets::Load<Sprite>(Format("Assets/Sprites/Background/Bg_SixSixSix{0}.png", name)))
    imgBg->SetSprite(sprite);
  if (state == previous) return;

  AudioManager::PlayLucky666StateSound(state);
  const Lucky666Config* config = ConfigManager::GetLucky666Config();
  const std::string message = config ? config->GetBackgroundTransitionMessage(previous, state) : "";
  if (!message.empty()) UIManager::TellMe(message);
}

void PnlLucky666::RefreshDiscount(int today) {
  const Lucky666Config* config = ConfigManager::GetLucky666Config();
  std::string lines;
  for (const uint8_t card :
       {MonthlyCardSystem::kSmallCard, MonthlyCardSystem::kMonthlyCard, MonthlyCardSystem::kLifetimeCard})
    if (config && MonthlyCardSystem::IsCardActive(DataManager::GetPlayerData(), card, today))
      lines += Format("{0}生效中 价格-{1}%\n", MonthlyCardSystem::GetCardName(card), config->cardDiscountPercent);
  txtDiscount->SetText(lines);
}

void PnlLucky666::RefreshLockText(bool locked) {
  if (const Lucky666Config* config = ConfigManager::GetLucky666Config()) txtStop->SetText(config->stopStateMessage);
  // Refresh runs often, and without this exit it would restart the breathing each time.
  if (txtStop->GetNode().Active() == locked) return;
  txtStop->SetActive(locked);
  // The breathing loops without end, so it must be stopped on unlocking as well as before a new
  // start.
  Tweens::Kill(txtStop.Get());
  if (!locked) return;
  // Starting from full alpha makes the text swing between 1 and 0.35.
  txtStop->SetAlpha(1);
  Tweens::Alpha(txtStop.Get(), kStopBreathAlpha, stopBreathDuration)
      .SetEase(Ease::InOutSine)
      .SetLoops(-1, LoopType::Yoyo);
}

void PnlLucky666::RefreshCost(int today) {
  const bool free = Lucky666System::IsFreeAvailable(today);
  const int cost = Lucky666System::GetCost(selectedMultIndex, today);
  txtCost->SetText(free ? "首次免费" : Format("投入 {0} 金币", cost));
  // A free spin is never marked as unaffordable, even if the gold would not cover the normal
  // price.
  txtCost->SetColor(!free && DataManager::GetPlayerData().Gold() < cost ? GameColors::Lack : costDefaultColor);
}

void PnlLucky666::RefreshMultButtons() {
  // A button's position among its siblings is its index into the multipliers of the configuration.
  for (size_t i = 0; i < multButtons.size(); ++i)
    multButtons[i]->SetColor(int(i) == selectedMultIndex ? multSelectedColor : multNormalColor);
}

// --- Buttons

void PnlLucky666::SelectMult(int index) {
  // The stake is fixed while the reels turn, because the Refresh below would show the new balance
  // too early.
  if (spinning || index == selectedMultIndex) return;
  PlayClickSound();
  selectedMultIndex = index;
  Refresh(false);
}

void PnlLucky666::OnBtnStartClick() {
  if (spinning) return;
  const std::optional<int> today = SessionToday();
  if (!today || Lucky666System::IsLockedToday(*today)) return;
  // Read before the spin, because Spin changes the balance by both the price and the win.
  const int gold = DataManager::GetPlayerData().Gold();
  // Checked here to give a reason; Spin tests the payment again but just returns empty.
  if (!Lucky666System::IsFreeAvailable(*today) && gold < Lucky666System::GetCost(selectedMultIndex, *today))
    return UIManager::TellMe("金币不足");

  AudioManager::PlayLucky666HandleSound();
  const std::optional<Lucky666SpinResult> result = Lucky666System::Spin(selectedMultIndex, *today);
  // No result means no spin took place, so the display is only brought up to date.
  if (!result) return Refresh(false);
  // With 5000 gold, a price of 1000 and a win of 3000, the player already owns 7000 but sees 4000
  // at first.
  Run(PlaySpin(*result, gold - result->CostPaid));  // the real balance already includes a win and would betray it
}

Task<> PnlLucky666::OnBtnDetailClick() {
  PlayClickSound();
  const Lucky666Config* config = ConfigManager::GetLucky666Config();
  const Ref<TipSummonDetail> tip = co_await UIManager::OpenPanel<TipSummonDetail>();
  // Without a configuration the panel still opens, but with no text.
  tip->ShowText("幸运666 玩法与概率公示", config ? BuildDetailText(*config) : "");
}

void PnlLucky666::OnBtnCloseClick() {
  // Closing has to wait for the end of the spin, and the tap makes no sound.
  if (spinning) return;
  PlayClickSound();
  Close();
}

}  // namespace sixfold
