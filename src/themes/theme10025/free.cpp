// The free games. The values of coins go into a pot, which is paid at the end.

#include "protocol/Theme1025.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "rules/theme10025/full_columns.h"
#include "slot/events/bars.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/lines_time.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10025/coins.h"
#include "themes/theme10025/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10025 {

namespace {

class FreeSpins_10025 : public FreeSpins {
 public:
  FreeSpins_10025() {
    previewDelay = Pause("MG_win_bonus");
    presentation = {
        .dialog = "UIFreeDialog_10025",
        .music = "freegame_bgm",
        .begin = {"freegame_star"},
        .end = {"freegame_end"},
        .fill =
            [this](const Node& dialog) {
              if (Times() > 1)
                dialog.FindDeep("TextCoins")->Get<Text>()->SetText("COINS COUNT X" + std::to_string(Times()));
            },
        .opensOnce = true,
        .bell = Bell::Always,
        .ownReels = true};
    presentation.musicDelay = presentation.startDelay = 1.5F;
  }

 private:
  Element<Text> freeMul{*this, "freeMul"}, textPot{*this, "TextPot"};
  SavedProgress<std::int64_t> kept_{"FreeByTheme"};
  std::int64_t pot_ = 0, shown_ = 0;
  int heardMore_ = 0, landing_ = 0, heard_ = -1;

  msg::Sub<Slot2::TChineseFreeGame> Info() const { return OwnMessage<Slot2::TChineseFreeGame>(SlotModel().FreeGame); }
  int Times() const { return std::max(*Info()->winMulti, 1); }

  // --- The reels ---

  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    const AnticipationRule rules[] = {{.counts = [](int symbol) { return symbol == kMoreSpins; }, .reels = 0},
                                      {.counts = FullColumns::Stays, .from = 4, .seconds = Pause("MG_ting_scatter")}};
    return Anticipate(reels, rules);
  }
  std::string LandingSound(int rule) override {
    heard_ = rule;
    if (rule == 0) return "th10025_freegame_times" + std::to_string(std::min(++heardMore_, 3));
    // After STOP, the coins' sound is that of the last reel.
    return "th10025_coin" + std::to_string(View().WasQuickStopped() ? kReels : landing_ + 1);
  }
  void ReelLands(int reel, bool isQuickStop) override {
    landing_ = reel, heard_ = -1;
    FreeSpins::ReelLands(reel, isQuickStop);
    if (heard_ == 0 && !isQuickStop) HearCoins(View().Board(), reel);
  }
  std::string AnticipationSound(int) override { return "th10025_round_s"; }
  void SpinStart() override {
    FreeSpins::SpinStart();
    heardMore_ = 0;
  }
  void LandAll(StepContext now) override {
    if (!now.isReEnter) {
      pot_ += Info()->coinWin;
      for (const auto& jackpot : SlotModel().FreeGame->jpWin) pot_ += jackpot->jpWin;
      kept_.Set(pot_);
    }
    FreeSpins::LandAll(now);
  }

  // --- The pot ---

  void ShowPot(std::int64_t coins) {
    shown_ = coins;
    textPot->SetText(coins > 0 ? Coins::TransGoldValue(coins, 12) : "");
  }
  std::int64_t PaidLater(StepContext) override { return pot_; }
  Task<> BeforeWin(StepContext now) override {
    SlotGame& board = View().Board();
    if (now.isReEnter) co_return ShowMultiplied(board, Times(), SlotModel().HasBonusGame);
    constexpr int kOrder[] = {0, 1, 2, 3, 4};
    constexpr float kStartDelay = 0.5F;
    std::ptrdiff_t coins = 0;
    for (const auto& reel : board.gameResult.FinalValues) coins += std::ranges::count_if(reel, FullColumns::Stays);
    if (coins == 0) co_return;
    if (Times() > 1) {
      co_await WaitTimeAsync(kStartDelay);
      Play("reward_fly");
      co_await MultiplyCoins(board, *freeMul->node, Times(), SlotModel().HasBonusGame);
    }
    if (SlotModel().HasBonusGame) co_return;
    co_await WaitTimeAsync(kStartDelay);
    co_await GatherCoins(board, {.order = kOrder,
                                 .times = Times(),
                                 .to = textPot->node,
                                 .jackpots = SlotModel().FreeGame->jpWin,
                                 .fly = "total_fly",
                                 .hit = "total_hit",
                                 .joins = [this](std::int64_t won) { ShowPot(shown_ + won); }});
    ShowPot(pot_);
  }
  // Only shows the dialogs: the sum in `pot_` already includes these jackpots.
  Task<> ShowUnseenJackpots() override {
    for (const auto& jackpot : MissedJackpots()) co_await static_cast<UITheme_10025&>(View()).TellJackpot(jackpot);
  }

  // --- Around the spins ---

  Task<> Enter(StepContext now) override {
    if (now.from != FeatureBonusGame) {
      pot_ = now.isReEnter ? kept_.Get() : 0;
      TurnTotal::Withhold(pot_);
    }
    ShowPot(pot_);
    freeMul->SetText(std::to_string(Times()) + "X");
    return FreeSpins::Enter(now);
  }
  // Each kMoreSpins symbol wins one more free spin.
  Task<> More(int) override {
    constexpr float kShowTime = 1.333F;
    ShowMoving(View().Board(), [](const ResultSymbol& at) { return at.SymbolId == kMoreSpins; });
    Play("times_transition");
    SendCommand<UpdateBottomFreeGameTimeCommand>();
    co_await WaitTimeAsync(kShowTime);
  }
  Task<> ShowFeature(StepContext now) override {
    if (!now.isReEnter) co_await BringRespin(View().Board(), Times(), Pause("MG_scatter_enter"));
  }
  Task<> Close(StepContext now) override {
    constexpr float kJoinTime = 0.1F, kPause = 0.4F;
    if (now.from == FeatureBonusGame)
      co_await CelebrateBonus();
    else if (!now.isReEnter)
      co_await RestAfterLastSpin(View().Board());
    if (pot_ > 0) {
      Play("reward_fly");
      if (const Node* const total = TotalOfBar()) FlyCopy(*textPot->node, textPot->node->Position(), *total);
      co_await WaitTimeAsync(kCopyFlies);
      pot_ = 0;
      ShowPot(0);
      Play("freegame_result");
      co_await WaitTimeAsync(kJoinTime);
      TurnTotal::AddRemaining();
      co_await WaitTimeAsync(kPause);
    }
    TurnTotal::AddRemaining();
    co_await FreeSpins::Close(now);
  }
};

}  // namespace

MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10025>(); }

}  // namespace Theme10025
