// The base game and the free games. In free games, a snake stays in the middle and takes all coins.

#include "protocol/Theme1024.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/celebration.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/flights.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/lines_time.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/social/seat_game.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10024/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10024 {

namespace {

enum Feeds { FeedsBag = 1, FeedsHat = 2 };  // bits: which meters a spin fills, the bag and the hat
enum LandedMark { LandedCoin, LandedSnake, LandedTicket };

constexpr int kCells = kReels * kRows, kCentreReel = kCentre.x * kRows + kCentre.y;
constexpr Cell CellOf(int reel) { return {reel / kRows, reel % kRows}; }

template <class Spins>
class SnakeSpins : public Spins {
 protected:
  SnakeSpins() { this->alwaysPlaysReelSound = true; }
  using StepContext = MachineState::StepContext;
  using Grid = std::vector<std::vector<int>>;

  UITheme_10024& Theme() const { return static_cast<UITheme_10024&>(this->View()); }
  msg::Sub<Slot2::TMedusaThemeInfo> Info() const {
    return OwnMessage<Slot2::TMedusaThemeInfo>(this->SlotModel().MainGame);
  }
  int SymbolAt(int reel) const { return this->View().Board().gameResult.GetSymbolValue(reel, 0); }

  // --- The cells land one after the other, the middle one last ---

  ReelStopCfg StopOf(int reel, float late) const override {
    constexpr float kFrames = 4;
    return this->template GetSystem<ISlotGameSystem>()->GetCommonReelStopCfg(reel, this->View().Board().SymbolSize,
                                                                             late, kFrames);
  }
  AnticipationPlan PlanAnticipation(const Grid& columns) override {
    AnticipationPlan plan{.delay = std::vector<float>(kCells), .light = std::vector(kCells, -1)};
    for (const std::vector<int>& column : columns)
      for (const int symbol : column)
        plan.sound.push_back(IsCoin(symbol)      ? LandedCoin
                             : IsFood(symbol)    ? LandedSnake
                             : symbol == kTicket ? LandedTicket
                                                 : -1);
    return plan;
  }
  void SpinStart() override {
    Spins::SpinStart();
    heard_ = {}, heardTickets_ = {};
  }
  void ReelLands(int reel, bool isQuickStop) override {
    landing_ = reel / kRows;
    Spins::ReelLands(reel, isQuickStop);
  }
  // Plays the landing sounds of coins and tickets only once per column.
  std::string LandingSound(int mark) override {
    if (mark == LandedSnake) return "th10024_scatter_middle";
    const bool isTicket = mark == LandedTicket;
    if (isTicket && this->View().WasQuickStopped()) return "th10024_feature_land3";
    if (std::exchange((isTicket ? heardTickets_ : heard_)[std::size_t(landing_)], true)) return {};
    return (isTicket ? "th10024_feature_land" : "th10024_coin") + std::to_string(landing_ + 1);
  }

  // --- Coins ---

  std::vector<int> CoinReels() const {
    std::vector<int> reels;
    for (int reel = 0; reel < kCells; ++reel)
      if (reel != kCentreReel && IsCoin(SymbolAt(reel))) reels.push_back(reel);
    // the middle cell lands last
    if (IsCoin(SymbolAt(kCentreReel))) reels.push_back(kCentreReel);
    return reels;
  }
  // Lets the snake take all coins, in the order in which they landed.
  Task<> TakeCoins(Ref<Node> snake, std::vector<msg::Sub<Slot2::TJpWin>> jackpots) {
    constexpr float kStartDelay = 1, kPause = 0.8F, kWakeTime = 0.833F, kAwakeTime = 1, kShineTime = 0.2F,
                    kRollTime = 0.5F, kNextDelay = 0.35F, kEndPause = 0.5F;
    SlotGame& board = this->View().Board();
    const std::vector<int> coins = CoinReels();
    if (coins.empty()) co_return;
    co_await WaitTimeAsync(kStartDelay);
    Play("energy_storage");
    if (snake) PunchScale(*snake, {0.35F, 0.35F, 0}, kPause, 3);
    co_await WaitTimeAsync(kPause);
    Play("coin_crush");
    for (const int reel : coins) {
      const Cell at = CellOf(reel);
      auto* const coin = dynamic_cast<StoneCoin*>(board.LineAnim()->GetAnimComp(UILineAnimType::Symbol, at.x, at.y));
      if (!coin) continue;
      coin->Wake(true);
      PunchScale(*coin->node, {0.2F, 0.2F, 0}, kWakeTime, 2);
    }
    co_await WaitTimeAsync(kAwakeTime);
    JackpotWins won(std::move(jackpots));
    for (const int reel : coins) {
      const CoinWorth worth = WorthOf(SymbolAt(reel), StateBet());
      const msg::Sub<Slot2::TJpWin> jackpot = won.Next(worth.jackpot);
      // Skips a jackpot that is missing in the server's reply.
      if (!jackpot && worth.jackpot >= 0) continue;
      co_await Theme().ShowTaken(board.GetCell(reel, 0), jackpot, kShineTime);
      TurnTotal::AddPart(jackpot ? *jackpot->jpWin : worth.coins, true, kRollTime);
      co_await WaitTimeAsync(kNextDelay);
    }
    co_await WaitTimeAsync(kEndPause);
    // The win of the paylines joins the total silently, like the coins before it.
    TurnTotal::AddRemaining(true, kRollTime);
  }

  // --- What follows ---

  float PaylineTime(StepContext) const override { return SmallWinLinesTime(this->View(), 2); }
  Task<> ShowFeature(StepContext now) override {
    if (!now.isReEnter) co_await RingBell();
  }
  Task<> RingBell() {
    constexpr float kStartDelay = 0.2F;
    co_await WaitTimeAsync(kStartDelay);
    SlotSound::Instance().PlayCommonBell();
    co_await WaitTimeAsync(this->Pause("FG_start_show"));
  }

 private:
  std::array<bool, kReels> heard_{}, heardTickets_{};
  int landing_ = 0;  // the column that is landing
};

// --- The base game ---

class BaseSpins_10024 : public SnakeSpins<SeatGameSpins> {
  ReelStopCfg StopOf(int reel, float late) const override {
    constexpr float kCentreDelay = 0.6F;
    return SnakeSpins::StopOf(reel, reel == kCentreReel ? late + kCentreDelay : late);
  }
  std::vector<int> StopOrder() const override {
    std::vector<int> order;
    for (int reel = 0; reel < kCells; ++reel)
      if (reel != kCentreReel) order.push_back(reel);
    order.push_back(kCentreReel);
    return order;
  }
  // If at least four coins have landed, the middle cell turns longer, because a snake may land there.
  AnticipationPlan PlanAnticipation(const Grid& columns) override {
    constexpr std::ptrdiff_t kNeededCoins = 4;
    AnticipationPlan plan = SnakeSpins::PlanAnticipation(columns);
    if (std::ranges::count(plan.sound, int(LandedCoin)) < kNeededCoins) return plan;
    plan.delay[kCentreReel] = Pause("MG_ting_scatter");
    plan.light[kCentreReel] = 0;
    plan.rules = {{.counts = [](int symbol) { return IsCoin(symbol) || symbol == kSnake; }}};
    return plan;
  }
  std::string AnticipationSound(int) override { return "th10024_round_middle"; }
  Task<> Result(StepContext now) override {
    previewDelay = 1.5F;
    return SnakeSpins::Result(now);
  }

  float NiceWinDelay() const override { return Pause("MG_win_linetobigwin"); }
  // Returns the win to celebrate. A jackpot alone isn't celebrated here, as it has had its own dialog.
  std::int64_t WinToCelebrate(std::int64_t all, std::int64_t) const override {
    const std::int64_t withoutJackpots = SlotModel().FeatureBaseWin(E_FEATURE_GAME::FeatureMainGame);
    return SpinWin::Of(withoutJackpots).HasDisplay() ? all : withoutJackpots;
  }
  Task<> BeforeWin(StepContext now) override {
    if (now.isReEnter) co_return;
    std::vector<Vec3> food;
    int snake = kCells;
    for (int reel = 0; reel < kCells; ++reel) {
      if (IsFood(SymbolAt(reel))) food.push_back(View().Board().GetCell(reel, 0)->Position());
      if (SymbolAt(reel) == kSnake) snake = std::min(snake, reel);
    }
    if (!food.empty()) co_await FillMeters(std::move(food));
    if (snake == kCells) co_return;
    const Cell at = CellOf(snake);
    co_await TakeCoins(View().Board().LineAnim()->GetSymbolAnim(at.x, at.y), SlotModel().MainGame->jpWin);
  }
  Task<> FillMeters(std::vector<Vec3> food) {
    constexpr float kStartDelay = 0.7F, kLightDelay = 1.2F, kLightDelayForBoth = 0.2F, kNextDelay = 0.533F,
                    kShineTime = 0.5F, kPause = 0.2F;
    const auto own = Info();
    const Ref<Meters> meters = Theme().meters;
    const bool feedsBag = own->collectDir & FeedsBag, feedsHat = own->collectDir & FeedsHat;
    if (!feedsBag && !feedsHat) co_return;
    const float lights = feedsBag && feedsHat ? kLightDelayForBoth : kLightDelay;
    co_await WaitTimeAsync(kStartDelay);
    if (feedsBag) co_await meters->Feed(Meters::Bag, food, own->leftLv, lights);
    if (feedsBag && feedsHat) co_await WaitTimeAsync(kNextDelay);
    if (feedsHat) co_await meters->Feed(Meters::Hat, food, own->rightLv, lights);
    if (feedsBag && own->leftLv >= Meters::kFull) {
      co_await meters->Shine(Meters::Bag);
      co_await WaitTimeAsync(kShineTime);
    }
    if (feedsHat && own->rightLv >= Meters::kFull) {
      co_await meters->Shine(Meters::Hat);
      co_await WaitTimeAsync(kShineTime);
    }
    co_await WaitTimeAsync(kPause);
  }
};

// --- The free games ---

class FreeSpins_10024 : public SnakeSpins<FreeSpins> {
 public:
  FreeSpins_10024() {
    presentation = {.dialog = "UITransDialog_10024",
                    .boardTransition = kCurtain,
                    .music = "fgBgm",
                    .begin = {"freegame_star"},
                    .end = {"freegame_end"},
                    // The bell has already rung before this dialog.
                    .bell = Bell::Never,
                    .ownReels = true};
  }

 private:
  Ref<Node> Snake() const { return Theme().Cells(FreeBoard).Held().At(kCentre); }
  std::string ReelSound(int) override { return View().WasQuickStopped() ? kSilent : ""; }

  // In some free spins, the snake also fills a meter while the reels turn.
  void LandAll(StepContext now) override {
    FreeSpins::LandAll(now);
    constexpr float kLightDelay = 1.1F;
    const auto own = Info();
    if (!now.isReEnter && own->collectDir != 0)
      StartRoutine(Theme().meters->Feed(Meters::Hat, {Snake()->Position()}, own->rightLv, kLightDelay));
  }
  Task<> BeforeWin(StepContext now) override {
    if (now.isReEnter) co_return;
    if (const auto own = Info(); own->collectDir != 0 && own->rightLv >= Meters::kFull)
      co_await Theme().meters->Shine(Meters::Hat);
    co_await TakeCoins(Snake(), SlotModel().FreeGame->jpWin);
  }

  Task<> Open(StepContext now) override {
    if (now.isReEnter) co_await RingBell();  // after a spin, ShowFeature has already rung the bell
    co_await FreeSpins::Open(now);
  }
  // Celebrates only the respin's win: the free spin's own win was celebrated before the respin.
  Task<> CelebrateBonus() override {
    return Celebrate(View(), SpinWin::Of(SlotModel().FeatureBaseWin(E_FEATURE_GAME::FeatureBonusGame)));
  }
  Task<> Close(StepContext now) override {
    if (now.from == E_FEATURE_GAME::FeatureBonusGame) co_await CelebrateBonus();
    co_await WaitTimeAsync(Pause("FG_start_show"));
    co_await FreeSpins::Close(now);
    Theme().meters->Show(Meters::Bag, 0);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10024>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10024>(); }

}  // namespace Theme10024
