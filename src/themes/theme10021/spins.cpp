// The spins of the base game and of the free games.

#include "protocol/Theme1021.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10021/tunnels.h"
#include "slot/machine/boards.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/lines_time.h"
#include "slot/machine/spin_steps.h"
#include "slot/social/seat_game.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10021/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10021 {

namespace {

template <class Spins>
class MineSpins : public Spins {
 protected:
  MineSpins() { this->rolls = 0.6F, this->alwaysPlaysReelSound = true; }
  using StepContext = MachineState::StepContext;
  using Grid = std::vector<std::vector<int>>;

  UITheme_10021& Theme() const { return static_cast<UITheme_10021&>(this->View()); }

  ReelStopCfg StopOf(int reel, float late) const override {
    ReelStopCfg cfg = Spins::StopOf(reel, late);
    cfg.speedDownTime *= 2;
    return cfg;
  }
  // Three scatters open a wheel of prizes. A scatter lands silently if three are no longer possible.
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    const auto is = [](int wanted) { return [wanted](int symbol) { return symbol == wanted; }; };
    const AnticipationRule rules[] = {
        {.counts = is(kScatter), .reels = LateReels(), .seconds = 2, .animateDelay = 0.417F},
        {.counts = is(kTunnel), .reels = 0},
        {.counts = is(kTicket), .reels = 0},
        {.counts = [](int symbol) { return MineCoinOf(symbol).IsCoin(); }, .reels = 0}};
    AnticipationPlan plan = Anticipate(reels, rules);
    const AnticipationPlan others = Anticipate(reels, std::span(rules).subspan(WheelLands + 1));
    constexpr std::size_t kNeededSymbols = 3;
    for (std::size_t reel = 0, landed = 0; reel < reels.size(); ++reel) {
      landed += std::size_t(std::ranges::count(reels[reel], int(kScatter)));
      if (plan.sound[reel] == WheelLands && landed + reels.size() - reel - 1 < kNeededSymbols)
        plan.sound[reel] = others.sound[reel] < 0 ? -1 : others.sound[reel] + WheelLands + 1;
    }
    return plan;
  }
  void ReelLands(int reel, bool isQuickStop) override {
    landing_ = isQuickStop ? 0 : reel;
    Spins::ReelLands(reel, isQuickStop);
    if (Theme().tunnels->Catches(this->View().Board(), reel)) Play("coin");
  }
  std::string LandingSound(int lands) override {
    if (lands == CoinLands || (lands == TicketLands && this->View().WasQuickStopped())) return kSilent;
    if (lands == TunnelLands) return "th10021_land_golden";
    return (lands == WheelLands ? "th10021_scatter" : "th10021_social_feature_land") + std::to_string(landing_ + 1);
  }
  std::string AnticipationSound(int) override { return "th10021_speed_up"; }

  template <class Game>
  Task<> SwallowCoins(msg::Sub<Game> game, StepContext now) {
    constexpr float kOpenTime = 0.5F;
    SlotGame& board = this->View().Board();
    if (now.isReEnter) co_return Theme().tunnels->Settle(board, game->upWheel);
    const auto hasTunnel = [](const std::vector<int>& reel) { return std::ranges::count(reel, kTunnel) > 0; };
    if (std::ranges::any_of(board.gameResult.FinalValues, hasTunnel)) co_await WaitTimeAsync(kOpenTime);
    co_await Theme().SwallowCoins(game->upWheel, game->jpWin);
  }
  static bool IsSmall(std::int64_t coins, E_FEATURE_GAME game) { return coins > 0 && !SpinWin::Of(game).HasDisplay(); }
  // Returns the win without jackpots, as the player has just seen the jackpots' dialogs.
  std::int64_t WinToCelebrate(std::int64_t, std::int64_t) const override {
    return this->SlotModel().FeatureBaseWin(this->View().State());
  }
  // Delay in seconds before the bell that announces free games.
  float BellDelay() const {
    constexpr float kDelayAfterSmallWin = 2.5F, kUsualDelay = 0.5F;
    return IsSmall(this->SlotModel().GetTotalWin(), FeatureMainGame) ? kDelayAfterSmallWin : kUsualDelay;
  }
  Task<> ShowWheelSymbols() {
    constexpr float kShowTime = 1.67F;
    return ShowTriggerSymbols(this->View().Board(), {SymbolType::Scatter}, kShowTime);
  }

  virtual unsigned LateReels() const { return ~0U; }

 private:
  enum Landing { WheelLands, TunnelLands, TicketLands, CoinLands };
  int landing_ = 0;  // number of the reel that is landing, from 0; not a value of `Landing`
};

// --- The base game ---

class BaseSpins_10021 : public MineSpins<SeatGameSpins> {
  msg::Sub<Slot2::TMineCarThemeInfo> Info() const { return OwnMessage<Slot2::TMineCarThemeInfo>(SlotModel().MainGame); }

  void SpinStart() override {
    MineSpins::SpinStart();
    Theme().CountTunnelsDown();
  }
  Task<> BeforeWin(StepContext now) override {
    Theme().ShowTunnels(SlotModel().LastBet);
    co_await SwallowCoins(SlotModel().MainGame, now);
    if (now.isReEnter || !Info()->trWheelGrand) co_return;
    Theme().ShowLines();
    co_await TurnForGrand();
  }
  void ReelLands(int reel, bool isQuickStop) override {
    Theme().OpenLandedTunnels(reel);
    MineSpins::ReelLands(reel, isQuickStop);
  }
  float PaylineTime(StepContext) const override { return BellDelay(); }
  Task<> Lines(StepContext now) override {
    if (!now.isReEnter) SlotSound::Instance().StopAllLoopMusic();
    return MineSpins::Lines(now);
  }
  // Turns the wheel to the GRAND jackpot.
  Task<> TurnForGrand() {
    constexpr float kSmallWinPause = 2, kShowTime = 1.5F, kPause = 0.5F;
    constexpr int kRows = 5;
    if (IsSmall(SlotModel().GetTotalWin(), FeatureMainGame)) co_await WaitTimeAsync(kSmallWinPause);
    SlotSound::Instance().StopAllLoopMusic();
    co_await ShowTriggerSymbols(View().Board(), {SymbolType::Scatter}, kShowTime);
    co_await Theme().wheel->Turn(RingWheel::kGrandOnRing, kRows);
    for (const auto& won : SlotModel().MainGame->jpWin)
      if (won->jpId == kGrand) {
        co_await Theme().PayJackpot(won);
        break;
      }
    co_await WaitTimeAsync(kPause);
    co_await Theme().wheel->Leave();
  }
  Task<> ShowFeature(StepContext now) override {
    if (!now.isReEnter) co_await ShowWheelSymbols();
  }
};

// --- The free games ---

class FreeSpins_10021 : public MineSpins<FreeSpins> {
 public:
  FreeSpins_10021() {
    previewDelay = 3;
    presentation = {.dialog = "UIFreeDialog_10021",
                    .boardTransition = Transition{.effect = "UIFreeChange_10021",
                                                  .sound = "th10021_freegame_transition",
                                                  .coverTime = 2.2F,
                                                  .exitTime = 1.533F},
                    .back = Transition{.effect = "UIFreeChange_10021",
                                       .sound = "th10021_freegame_transition",
                                       .coverTime = 1,
                                       .exitTime = 2.733F},
                    .music = "freegame_bg",
                    .begin = {"freegame_star", "FGAwarded"},
                    .more = {"freegame_star"},
                    .end = {"Congratulations", "freegame_end"},
                    .pressMore = false,
                    .fill =
                        [this](const Node& dialog) {
                          dialog.FindDeep("TextRows")->Get<Text>()->SetText("ON " + std::to_string(Rows()) + " ROWS");
                        },
                    .startDelay = 1.5F,
                    // The bell has already rung before this dialog.
                    .bell = Bell::Never,
                    .ownReels = true};
  }

 private:
  unsigned LateReels() const override { return 0; }
  msg::Sub<Slot2::TMineCarFreeGame> Info() const { return OwnMessage<Slot2::TMineCarFreeGame>(SlotModel().FreeGame); }
  int Rows() const { return Info()->wheelInterResult; }
  int BoardNumber() override {
    const int rows = Rows();
    return rows == 8 ? EightRows : rows == 6 ? SixRows : FiveRows;
  }
  void ShowTunnels() {
    std::vector<Cell> cells;
    const auto own = Info();
    for (const auto& at : own->curEffGrid) cells.push_back({at->x, at->y});
    Theme().tunnels->Show(View().BoardAt(BoardNumber()), cells);
  }

  Task<> Open(StepContext now) override {
    constexpr int kStrips[] = {1001, 1011, 1012, 1013};
    if (now.isReEnter) {
      co_await WaitTimeAsync(BellDelay());
      co_await ShowWheelSymbols();
    }
    co_await Theme().wheel->Turn(Info()->wheelOuterResult, Rows());
    co_await Theme().wheel->Leave();
    co_await MineSpins::Open(now);
    LoadReels(View().BoardAt(BoardNumber()), kStrips[BoardNumber()], kStrips[BoardNumber()]);
  }
  Task<> Enter(StepContext now) override {
    ShowTunnels();
    return MineSpins::Enter(now);
  }
  Task<> BeforeWin(StepContext now) override {
    ShowTunnels();
    return SwallowCoins(SlotModel().FreeGame, now);
  }
  float PaylineTime(StepContext) const override {
    constexpr float kSmallWinPause = 2;
    const auto& free = SlotModel().FreeGame;
    const bool addsMore = free->triggerFreeSpins > 0, isLast = free->freeSpins < 1;
    const std::int64_t won = addsMore ? *Info()->lineWin : SlotModel().GetTotalWin();
    float seconds = Pause("FG_winbig_show");
    if (!addsMore && !isLast)
      seconds += FreeLinesTime(View().Board());
    else if (IsSmall(won, FeatureFreeGame))
      seconds += kSmallWinPause;
    return seconds;
  }
  Task<> More(int spins) override {
    constexpr float kShowTime = 3;
    SlotSound::Instance().StopAllLoopMusic();
    co_await ShowTriggerSymbols(View().Board(), {SymbolType::Scatter}, kShowTime);
    // the music begins again while the dialog closes
    ::After(*this, presentation.moreDialogTime, [this] { PlayMusic(); });
    co_await ShowMoreSpins(spins);
    co_await WaitTimeAsync(FreeLinesTime(View().Board()));
  }
  Task<> Close(StepContext now) override {
    co_await MineSpins::Close(now);
    Theme().tunnels->Show(View().Board(), {});
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10021>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10021>(); }

}  // namespace Theme10021
