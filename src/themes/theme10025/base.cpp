// The base game, with a tall wild and a wheel.

#include "api/bets.h"
#include "engine/frame.h"
#include "protocol/Theme1025.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "rules/theme10025/full_columns.h"
#include "slot/events/bars.h"
#include "slot/machine/boards.h"
#include "slot/machine/reel_spins.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/turn_total.h"
#include "slot/machine/unseen_jackpots.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10025/coins.h"
#include "themes/theme10025/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using DelayManager::WaitTimeAsync;

namespace Theme10025 {

namespace {

constexpr int kStopOrder[] = {0, 1, 3, 4, kMiddle};

// Counts how often the open wheel was offered to the player. 0: no wheel is open.
SavedProgress<> OpenWheel() { return SavedProgress<>("WheelByTheme"); }
// The server's reply that opened the wheel, as bytes. Saved for re-entry.
SavedProgress<std::vector<int>> WheelGame() { return SavedProgress<std::vector<int>>("WheelGame"); }

bool TurnsWheel(const ISlotGameModel& slot) {
  return OwnMessage<Slot2::TChineseThemeInfo>(slot.MainGame)->trWheelBonus;
}
void KeepWheel(const ISlotGameModel& slot) {
  const std::string game = msg::Serialize(*slot.MainGame);
  OpenWheel().Set(1);
  WheelGame().Set({game.begin(), game.end()});
}
// True if this reply's wheel hasn't been played yet. During free spins, the server sends the old wheel again.
bool IsWheelNew(const ISlotGameModel& slot) {
  const auto& free = slot.FreeGame;
  const bool isPlayed = free && *free->freeSpins != *free->totalFreeSpins;
  const bool isOpen = slot.HasFreeGame || slot.HasBonusGame;
  return !isPlayed && TurnsWheel(slot) &&
         (isOpen || OwnMessage<Slot2::TChineseThemeInfo>(slot.MainGame)->wheelBonusResult <= kLastJackpot);
}
bool TakesUpWheel(ISlotGameModel& slot) {
  constexpr int kMaxVisits = 3;
  // Saves the reply that opened the wheel, if the spin hasn't saved it.
  if (WheelGame().Get().empty() && IsWheelNew(slot)) KeepWheel(slot);
  const int visits = OpenWheel().Get();
  if (visits > 0) OpenWheel().Set(visits < kMaxVisits ? visits + 1 : 0);
  if (visits < 1) return false;
  const std::vector<int> kept = WheelGame().Get();
  const auto game = msg::Parse<Slot2::TThemeInfo>(std::string(kept.begin(), kept.end()));
  if (visits < kMaxVisits) {
    if (!TurnsWheel(slot) && !kept.empty()) slot.MainGame = game;
    return TurnsWheel(slot);
  }
  // The wheel isn't shown any more, so the player would miss its jackpots. The next login shows their sum.
  std::int64_t jackpots = 0;
  for (const auto& won : game->jpWin) jackpots += won->jpWin;
  UnseenJackpots::Keep(jackpots);
  return false;
}

// Plays the wheel, and adds a won jackpot to the total. After re-entry, adds nothing: the jackpot was paid before.
Task<> PlayWheel(UITheme_10025& theme, bool isReEnter) {
  const Ref<ISlotGameModel> slot = theme.GetModel<ISlotGameModel>();
  const auto own = OwnMessage<Slot2::TChineseThemeInfo>(slot->MainGame);
  const int prize = own->wheelBonusResult;
  if (isReEnter) {
    co_await SlotGame::AfterEntryPopUps();  // until then, the loading screen covers the machine
    SlotSound::Instance().PlayCommonBell();
  }
  const bool isMultiplied = std::ranges::count(own->addMultiBonus, prize) != 0;
  co_await theme.wheel->Play({.prize = prize, .times = own->winMulti, .multiplied = own->addMultiBonus});
  OpenWheel().Set(0);
  const Ref<LanternWheel> wheel = theme.wheel;
  const int next = theme.MultiplierAt(slot->LastBet);
  if (prize > kLastJackpot) {
    constexpr float kBellTime = 1.5F, kShineTime = 2,
                    kRespinShineTime = 3.5F;  // the light stays on while the respin begins
    After(*wheel, slot->HasBonusGame ? kRespinShineTime : kShineTime, [wheel, next] {
      wheel->Rest();
      wheel->ShowMultiplier(next);
    });
    SlotSound::Instance().PlayCommonBell();
    co_return co_await WaitTimeAsync(kBellTime);
  }
  constexpr float kCloseTime = 1.667F;
  JackpotsWon won;
  const auto jackpot = won.Next(slot->MainGame->jpWin, prize - 21, isMultiplied ? int(*own->winMulti) : 1);
  if (jackpot) {
    UnseenJackpots::Keep(jackpot->jpWin);  // shown at the next login if the player leaves now
    co_await theme.TellJackpot(jackpot, 0);
    if (!isReEnter) TurnTotal::AddPart(jackpot->jpWin);
  }
  wheel->HideShine();
  if (jackpot) co_await WaitTimeAsync(kCloseTime);
  wheel->Rest();
  wheel->ShowMultiplier(next);
}

class BaseSpins_10025 : public BaseSpins {
  Element<Node> gathered{*this, "Gathered"};
  Element<Text> textGathered{*this, "TextGathered"};
  int heardScatters_ = 0, landing_ = 0, heard_ = -1;

 public:
  BaseSpins_10025() { rolls = 0.6F; }

 private:
  UITheme_10025& Theme() const { return static_cast<UITheme_10025&>(View()); }
  msg::Sub<Slot2::TChineseThemeInfo> Info() const { return OwnMessage<Slot2::TChineseThemeInfo>(SlotModel().MainGame); }
  int Times() const { return std::max(*Info()->winMulti, 1); }

  // --- The reels ---

  std::vector<int> StopOrder() const override { return {std::begin(kStopOrder), std::end(kStopOrder)}; }
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    const float seconds = Pause("MG_ting_scatter");
    const AnticipationRule rules[] = {{.counts = [](int symbol) { return symbol == kScatter; },
                                       .to = 2,
                                       .reels = 1U << 0 | 1U << kMiddle | 1U << 4,
                                       .seconds = seconds},
                                      {.counts = FullColumns::Stays, .from = 4, .seconds = seconds},
                                      {.counts = IsWild, .reels = 0}};
    // Three scatters turn the wheel. If one is missing, later scatters land silently.
    Grid heard = reels;
    const auto lacks = [&](int reel) { return std::ranges::count(heard[std::size_t(reel)], kScatter) == 0; };
    for (const auto& [first, later] : {std::pair{0, 4}, std::pair{4, kMiddle}})
      if (lacks(first)) std::erase(heard[std::size_t(later)], kScatter);
    return Anticipate(heard, rules, kStopOrder);
  }
  std::string LandingSound(int rule) override {
    constexpr const char* kScatters[] = {"wheel_land1", "wheel_land3", "wheel_land5"};
    heard_ = rule;
    const bool isQuick = View().WasQuickStopped();  // after STOP, the sounds are those of the last reel
    if (rule == 2) return "th10025_cash_appears";
    if (rule == 0) return std::string("th10025_") + kScatters[isQuick ? 2 : std::min(heardScatters_++, 2)];
    return "th10025_coin" + std::to_string((isQuick ? kMiddle : landing_) + 1);
  }
  void ReelLands(int reel, bool isQuickStop) override {
    landing_ = reel, heard_ = -1;
    BaseSpins::ReelLands(reel, isQuickStop);
    if (heard_ == 0 && !isQuickStop) HearCoins(View().Board(), reel);
    // The wild is also heard if coins have landed on the same reel.
    const std::vector<int>& landed = View().Board().gameResult.FinalValues.at(std::size_t(reel));
    if (heard_ == 1 && std::ranges::any_of(landed, IsWild)) Play("cash_appears");
  }
  std::string AnticipationSound(int) override { return "th10025_round_s"; }

  void SpinStart() override {
    BaseSpins::SpinStart();
    heardScatters_ = 0;
    gathered->SetActive(false);
    Theme().TakeTallWild();
  }
  Task<> Result(StepContext now) override {
    previewDelay = Pause("MG_win_bonus");
    const bool turnsWheel = !now.isReEnter && TurnsWheel(SlotModel());
    if (turnsWheel) KeepWheel(SlotModel());
    co_await BaseSpins::Result(now);
    // The wheel shows its jackpots, so the next login doesn't show them again.
    if (turnsWheel) UnseenJackpots::SawAll();
  }

  // --- What the reels win ---

  std::int64_t PaidLater(StepContext) override {
    std::int64_t later = Info()->coinWin;
    for (const auto& jackpot : SlotModel().MainGame->jpWin) later += jackpot->jpWin;
    return later;
  }
  std::ptrdiff_t Count(bool (*test)(int)) const {
    std::ptrdiff_t count = 0;
    for (const auto& reel : View().Board().gameResult.FinalValues) count += std::ranges::count_if(reel, test);
    return count;
  }

  Task<> SpinEnd(StepContext now) override {
    constexpr float kWildShowTime = 3;  // time to see the wild before a big-win celebration covers it
    const bool hasWild = Count(IsWild) > 0, hasCoins = Count(FullColumns::Stays) > 0;
    const bool turnsWheel = now.isReEnter ? TakesUpWheel(SlotModel()) : TurnsWheel(SlotModel());
    const bool isOver = GetSystem<ISlotGameSystem>()->CheckIsSpinFinish();
    co_await Theme().PutTallWild(!now.isReEnter);
    const bool raises = !now.isReEnter && hasWild && !hasCoins && !turnsWheel;
    if (raises) StartRoutine(RaiseMultiplier());
    View().ShowLines();
    if (raises && SpinWin::Of(E_FEATURE_GAME::FeatureMainGame).HasDisplay()) co_await WaitTimeAsync(kWildShowTime);
    const bool winsMore = turnsWheel || (hasWild && hasCoins);
    largeRolls = isOver && winsMore ? rolls : 0;  // no celebration comes before the further wins
    co_await ShowWin(now);
    if (!isOver || winsMore) {
      co_await Lines(now);
      View().Board().HideShowServerLine();
    }
    if (!now.isReEnter && hasWild && hasCoins) co_await GatherByWild();
    if (turnsWheel) {
      if (!now.isReEnter) co_await ShowTriggerSymbols(View().Board(), {SymbolType::Scatter}, Pause("MG_scatter_enter"));
      co_await PlayWheel(Theme(), now.isReEnter);
    }
    if (!now.isReEnter) TurnTotal::AddRemaining();
    GetArchitecture().SendEvent(
        BottomSpinEndEvent{.State = int(BettingDisplayStatus::Normal), .CanUpdateFreeGameTime = true});
    if (!isOver && !turnsWheel && !now.isReEnter)
      co_await BringRespin(View().Board(), hasWild ? Times() : 1, Pause("MG_scatter_enter"));
    // A feature that the wheel has just won begins with its announcement, even on re-entry.
    View().ContinueTurn(now.isReEnter && !turnsWheel);
  }

  void SwellWild() {
    constexpr float kSwellTime = 0.5F;
    if (Node* const wild = View().Board().LineAnim()->GetAnim(kMiddle, 0, UILineAnimType::SymbolAfter3))
      PunchScale(*wild, {0.12F, 0.08F, 0}, kSwellTime, 1);
  }

  // If a wild lands and no coins are on the reels, the wheel's multiplier rises by one.
  Task<> RaiseMultiplier() {
    constexpr float kGrowTime = 0.2F;
    const Vec3 wild = View().Board().GetCell(kMiddle, 1)->Position();
    const std::int64_t bet = SlotModel().LastBet;
    SwellWild();
    co_await WaitTimeAsync(kGrowTime);
    Play("number_fly");
    const Node& shown = Theme().wheel->Multiplier();
    Node* const raised = shown.Copy(shown.Parent());
    raised->Get<Text>()->SetText("X" + std::to_string(Theme().MultiplierAt(bet)));
    raised->SetActive(false);
    FlyCopy(*raised, wild, shown, [theme = Ref(&Theme()), bet] {
      Play("spin_hit");
      // Shows the new multiplier only if the player still has the same bet.
      const bool isPlayed = theme && theme->GetSystem<IBetSystem>()->GetCurBet() == bet;
      if (isPlayed) theme->wheel->ShowMultiplier(theme->MultiplierAt(bet));
    });
    raised->DestroyLater();
  }

  // Multiplies the coins by the wild's multiplier. Also collects the coins, unless they start a respin.
  Task<> GatherByWild() {
    constexpr float kPlayTime = 0.5F, kLightTime = 0.4F, kSumDelay = 0.35F;
    SlotGame& board = View().Board();
    const int times = Times();
    if (times > 1) {
      Task<> multiplying = MultiplyCoins(board, Theme().wheel->Multiplier(), times, SlotModel().HasBonusGame);
      Theme().wheel->ShowMultiplier(1);
      co_await multiplying;
    }
    if (SlotModel().HasBonusGame) co_return;
    SwellWild();
    co_await WaitTimeAsync(kPlayTime);
    Play("cash_light");
    gathered->SetPosition(board.GetCell(kMiddle, kRows - 1)->Position());
    co_await WaitTimeAsync(kLightTime);
    textGathered->SetText("0");
    ::After(*gathered, kSumDelay, [this] { FadeIn(*gathered); });  // appears as the first coin arrives
    const auto sum = std::make_shared<std::int64_t>(0);
    co_await GatherCoins(board, {.order = kStopOrder,
                                 .times = times,
                                 .to = gathered.Get(),
                                 .jackpots = SlotModel().MainGame->jpWin,
                                 .fly = "coin_fly",
                                 .hit = "coin_hit",
                                 .joins = [this, sum](std::int64_t coins) {
                                   *sum += coins;
                                   textGathered->SetText(Coins::TransSymbolValue(*sum, 12));
                                 }});
    TurnTotal::AddPart(*sum);
  }
};

}  // namespace

Task<> TakeUpWheel(UITheme_10025& theme) {
  const Ref<ISlotGameModel> slot = theme.GetModel<ISlotGameModel>();
  if (!TakesUpWheel(*slot)) co_return;
  ShowReels(theme.Board(), slot->MainGame->wheel);
  theme.UpdateBottomBar(BettingDisplayStatus::Normal, E_FEATURE_GAME::FeatureMainGame);
  co_await PlayWheel(theme, true);
}

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10025>(); }

}  // namespace Theme10025
