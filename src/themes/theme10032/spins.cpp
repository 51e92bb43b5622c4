// The base game and the free games.

#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/config/machine_data.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/lines_time.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10032/ui_theme.h"
#include "ui/delay_manager.h"
#include "ui/widgets/anim_api.h"

using namespace Theme10032;
using namespace LockLink;
using DelayManager::WaitTimeAsync;

namespace {

constexpr float kPauseBeforeBell = 0.2F, kBellTime = 3;  // seconds before free games, and of their bell

template <class Spins>
class LinkSpins : public Spins {
 protected:
  LinkSpins() { this->alwaysPlaysReelSound = true; }
  using StepContext = MachineState::StepContext;
  LinkView& Theme() const { return static_cast<LinkView&>(this->View()); }
  std::vector<int> reasons_;  // for each reel, the reason why it turns longer; -1: none
  bool IsLateFor(int reason, int reel) const {
    return std::size_t(reel) < reasons_.size() && reasons_[std::size_t(reel)] == reason;
  }
  bool isFirstLit_ = false;
  virtual bool AreScattersPromised() const = 0;
  virtual int BoardOf() const = 0;
  HeldColumns& Columns() const { return Theme().ColumnsOf(BoardOf()); }

  // Reels turn longer after two scatters, and for each column that needs only one more coin.
  AnticipationPlan PlanAnticipation(const typename Spins::Grid& reels) override {
    const float seconds = this->Pause("MG_ting_scatter");
    AnticipationPlan plan{
        .rules = {
            {.counts = [](int symbol) { return symbol == kScatter; }, .animateDelay = 0.6F, .animatesEarly = true},
            {.counts = Stays}}};
    int scatters = 0;
    float delay = 0;
    for (int x = 0; x < int(reels.size()) && x < kColumns; ++x) {
      const int reason = AreScattersPromised() && scatters > 1 ? ForScatters : IsLastCoinDue(x) ? ForLastCoin : -1;
      if (reason >= 0) delay += seconds;
      const int here = int(std::ranges::count(reels[std::size_t(x)], kScatter));
      plan.light.push_back(x == 0 && isFirstLit_ ? -1 : reason);  // the first reel has been lit since the spin's start
      plan.delay.push_back(delay);
      plan.sound.push_back(here > 0 ? ForScatters : -1);
      scatters += here;
    }
    reasons_ = plan.light;
    return plan;
  }
  bool IsLastCoinDue(int column) const {
    return LastFree(Columns().Coins(), column).has_value() &&
           (BoardOf() == FreeBoard || Theme().IsLastCoinPromised(column));
  }
  // Highlights the first reel if its column needs only one more coin.
  void SpinStart() override {
    Spins::SpinStart();
    Columns().ClearRetired();
    LoseHearts();
    LightFirst(IsLastCoinDue(0));
  }
  virtual void LoseHearts() {}
  void LightFirst(bool isOn) {
    if (std::exchange(isFirstLit_, isOn) == isOn) return;
    SlotSound& sound = SlotSound::Instance();
    this->View().LightReel(0, ForLastCoin, isOn);
    isOn ? sound.PlaySound(AnticipationSound(ForLastCoin)) : sound.StopSound(AnticipationSound(ForLastCoin));
  }
  void ReelLands(int reel, bool isHurried) override {
    LightFirst(false);
    this->EndAnticipationSound();
    Spins::ReelLands(reel, isHurried);
    const std::vector<int>& landed = this->View().Board().landed;
    if (std::size_t(reel) < landed.size() && landed[std::size_t(reel)] == ForScatters)
      Theme().Play("scattr" + std::to_string(reel + 1));
    // Turns the music back on if the next reel only waits for a column's last coin.
    if (!isHurried && !this->HasPreview() && IsLateFor(ForLastCoin, reel + 1))
      SlotSound::Instance().DealMusic_OutMuteLoopMusic();
  }
  std::string AnticipationSound(int rule) override {
    return Theme().Sound(rule == ForScatters ? "round_s" : "freegame_round");
  }
  std::string LandingSound(int) override { return kSilent; }  // ReelLands has these sounds
  void OnStopPressed() override { Theme().Stopped(); }
};

class LinkBaseSpins : public LinkSpins<BaseSpins> {
  bool AreScattersPromised() const override { return true; }
  int BoardOf() const override { return BaseBoard; }

  void SpinStart() override {
    LinkSpins::SpinStart();
    Theme().HideColumnWins();
  }
  void LoseHearts() override { Theme().Lives().LoseOneEach(); }
  // A reel lands silently if the next reel turns longer for scatters, because that reel has its own sound.
  std::string ReelSound(int reel) override {
    return HasPreview() || (!View().WasQuickStopped() && IsLateFor(ForScatters, reel + 1)) ? kSilent : "";
  }
  Task<> Result(StepContext now) override {
    if (HasPreview()) LightFirst(false);
    return LinkSpins::Result(now);
  }

  // Pays each full column, except a column that starts the bonus.
  Task<> BeforeWin(StepContext now) override {
    constexpr float kPause = 0.5F, kRollTime = 0.5F;
    const msg::Sub<Slot2::TThemeInfo> game = SlotModel().MainGame;
    if (now.isReEnter || !game) co_return;
    LinkView& view = Theme();
    co_await Columns().FrameNewCoins(Theme().SkipsFrameDelay());
    const Grid coins = Columns().Coins();
    const int burning = BurningColumn(coins);
    JackpotWins jackpots(game->jpWin);
    bool hasPaid = false;
    view.SetPaying(true);
    for (int x = 0; x < kColumns; ++x) {
      if (!IsFull(coins, x) || x == burning) continue;
      co_await view.PayColumn(Columns(), x, jackpots, SlotModel().LastBet);
      hasPaid = true;
    }
    view.SetPaying(false);
    const std::vector<int> left = view.HeartsLeft(SlotModel().LastBet);
    for (int x = 0; x < kColumns; ++x)
      if (left[std::size_t(x)] < 1 && !IsFull(coins, x)) Columns().Clear(x);
    view.Lives().Show(left);
    largeRolls = hasPaid ? kRollTime : 0;
    if (hasPaid) co_await WaitTimeAsync(kPause);
  }
  // Celebrates only if the paylines' win is large. The celebration then also counts the jackpots.
  std::int64_t WinToCelebrate(std::int64_t all, std::int64_t) const override {
    const SpinWin base = SpinWin::Of(E_FEATURE_GAME::FeatureMainGame);
    return base.HasDisplay() ? all : base.coins;
  }
  float NiceWinDelay() const override { return Pause("MG_win_linetobigwin"); }
  float PaylineTime(StepContext) const override { return SmallWinLinesTime(View(), 2); }
  // Rings the bell if the spin has won free games. If a bonus comes first, the bell rings after the bonus.
  Task<> ShowFeature(StepContext now) override {
    if (now.isReEnter || !SlotModel().HasFreeGame || SlotModel().HasBonusGame) co_return;
    co_await WaitTimeAsync(kPauseBeforeBell);
    SlotGame& board = View().Board();
    board.IterResultSymbol([&board](const ResultSymbol& at, bool) {
      if (at.SymbolId == kScatter) board.LineAnim()->CreateAnim(UILineAnimType::SymbolAfter1, at, true);
    });
    SlotSound::Instance().StopAllLoopMusic();
    Columns().Dim(true);
    co_await LightTriggerSymbols(board, kBellTime);
    Columns().Dim(false);
  }
};

class LinkFreeSpins : public LinkSpins<FreeSpins> {
 public:
  LinkFreeSpins() {
    presentation = {.begin = {"freegame_star"}, .end = {"freegame_end"}, .paysAtPress = true};
    lines = {.won = 0.5F, .none = 0.5F};
  }

 private:
  // Skips the paylines if a bonus follows.
  float PaylineTime(StepContext now) const override {
    return SlotModel().HasBonusGame ? 0 : LinkSpins::PaylineTime(now);
  }
  bool AreScattersPromised() const override { return false; }
  int BoardOf() const override { return FreeBoard; }
  msg::Sub<Slot2::RevavoReveFreeGame> Message() const {
    return OwnMessage<Slot2::RevavoReveFreeGame>(SlotModel().FreeGame);
  }
  std::string Music() const override { return Theme().OwnName("freegame"); }
  static int EndOf(const Slot2::RevavoReveFreeGame& own, int column) {
    return std::size_t(column) < own.bonusEnd.size() ? own.bonusEnd[std::size_t(column)] : 0;
  }

  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    FeatureDialog dialog = LinkSpins::DialogOf(kind);
    dialog.panel = "UIFgTransDialog_" + Theme().number;
    dialog.boardTransition = Theme().FreeGamesTransition();
    return dialog;
  }
  Task<> Open(StepContext now) override {
    Theme().ForgetColumnWins();
    KeepJackpots({});
    if (now.from == E_FEATURE_GAME::FeatureBonusGame) {
      co_await WaitTimeAsync(kPauseBeforeBell);
      SlotSound::Instance().PlayCommonBell();
    }
    if (now.isReEnter || now.from == E_FEATURE_GAME::FeatureBonusGame) co_await WaitTimeAsync(kBellTime);
    co_await LinkSpins::Open(now);
  }
  Task<> Result(StepContext now) override {
    if (const auto& game = SlotModel().FreeGame; game && !game->jpWin.empty()) KeepJackpots(game->jpWin);
    toTurn_ = Turning(*Message());
    return LinkSpins::Result(now);
  }

  // The jackpots of all free spins are saved on the device, because the last reply may lack some.
  using Jackpots = std::vector<msg::Sub<Slot2::TJpWin>>;
  static constexpr const char* kJackpots = "JpWinList";
  static void KeepJackpots(const Jackpots& won) {
    std::vector<std::int64_t> kept;
    for (const auto& jackpot : won) kept.insert(kept.end(), {*jackpot->jpId, *jackpot->jpWin});
    SaveMachineData(kJackpots, kept);
  }
  Jackpots JackpotsWon() const {
    Jackpots won = SlotModel().FreeGame->jpWin;
    if (!won.empty()) return won;
    const auto kept = LoadMachineData<std::vector<std::int64_t>>(kJackpots);
    for (std::size_t i = 1; i < kept.size(); i += 2)
      won.push_back(Slot2::TJpWin{.jpId = int(kept[i - 1]), .jpWin = kept[i], .jpMulti = 1});
    return won;
  }

  // ---- The side wheel ----

  // Returns the full columns for which the side wheel turns, in the order of the turns.
  static std::vector<int> Turning(const Slot2::RevavoReveFreeGame& own) {
    std::vector<int> columns;
    for (const auto& wheel : own.fireWheel)
      if (const int column = wheel->elements.empty() ? -1 : wheel->elements.front(); column >= 0 && column < kColumns)
        columns.push_back(column);
    return columns;
  }
  // On re-entry, returns the full columns for which the side wheel still has to turn.
  std::vector<int> TurningAgain(const Slot2::RevavoReveFreeGame& own) const {
    const std::vector<int> all = Turning(own);
    const auto link = std::ranges::find_if(all, [&](int column) { return EndOf(own, column) == kFire; });
    if (link == all.end()) return all;
    return SlotModel().HasBonusGame ? std::vector(link + 1, all.end()) : std::vector<int>();
  }
  bool HasToTurn(int column) const { return std::ranges::count(toTurn_, column) > 0; }
  std::vector<int> toTurn_;

  // Shows the coins from earlier free spins. After a bonus, first finishes the side wheel's turns.
  Task<> Enter(StepContext now) override {
    if (now.from != E_FEATURE_GAME::FeatureBonusGame) {
      ShowKept(now);
      if (now.isReEnter && now.turn != TURN_SPIN_STATUS::Start) TurnTotal::Withhold(PaidLater(now));
    } else {
      co_await GoOnAfterLink();
      // Leaves out `from`. Otherwise, FreeSpins::Enter would celebrate the bonus's win.
      if (now.turn == TURN_SPIN_STATUS::Do) now = {.turn = now.turn};
    }
    co_await FreeSpins::Enter(now);
  }
  Task<> GoOnAfterLink() {
    constexpr float kRollTime = 1.5F;
    PlayMusic();
    co_await RollAgain();
    co_await WaitTimeAsync(kRollTime);
    co_await TurnWheels();
  }
  // Returns 0, because the bonus's win is only paid at the end of the free games.
  std::int64_t WinWithBonus() override { return 0; }
  std::int64_t KeptWins() const {
    const LinkView::ColumnWins wins = Theme().KeptWins();
    return std::accumulate(wins.begin(), wins.end(), std::int64_t());
  }
  void ShowKept(StepContext now) {
    const msg::Sub<Slot2::TFreeGame> game = SlotModel().FreeGame;
    toTurn_.clear();
    if (!game || now.turn == TURN_SPIN_STATUS::Start) return Columns().Show({});
    Grid board = GridOf(game->wheel);
    const auto own = Message();
    toTurn_ = TurningAgain(*own);
    for (const int column : Turning(*own))
      if (!HasToTurn(column) && EndOf(*own, column) > kFire) Theme().coins.RaiseAll(board, column, EndOf(*own, column));
    Columns().Show(board);
    for (int x = 0; x < kColumns; ++x)
      for (int y = 0; y < kRows; ++y) {
        const int coin = Columns().Coins()[std::size_t(x)][std::size_t(y)], end = EndOf(*own, x);
        if (coin != 0 && end > kFire && !HasToTurn(x)) Columns().Raise({x, y}, coin);
        if (coin != 0 && end == kFire && !BurnsNow(*own, x)) Columns().MarkPaid(Cell{x, y});
      }
  }
  bool BurnsNow(const Slot2::RevavoReveFreeGame& own, int column) const {
    return SlotModel().HasBonusGame && std::ranges::count(Turning(own), column) > 0;
  }

  Task<> BeforeWin(StepContext now) override {
    if (now.isReEnter && SlotModel().HasBonusGame) co_return;
    if (!now.isReEnter) co_await Columns().FrameNewCoins(Theme().SkipsFrameDelay());
    co_await TurnWheels();
  }
  // Turns the side wheel once for each full column. A bonus can interrupt the turns.
  Task<> TurnWheels() {
    const auto own = Message();
    while (!toTurn_.empty()) {
      const int column = toTurn_.front(), end = EndOf(*own, column);
      co_await Turn(column, end);
      if (!toTurn_.empty()) toTurn_.erase(toTurn_.begin());  // another reply may have come during the turn
      if (end == kFire) co_return;
    }
  }
  Task<> RollAgain() {
    Theme().Play("wheel_end");
    co_await WaitTimeAsync(Theme().PaceOfWheel().pauseBeforeRoll);
    Theme().Wheel().Roll();
  }

  // Turns the wheel for a full column. The coin on which the wheel stops raises each coin of the column.
  Task<> Turn(int column, int result) {
    constexpr float kShineTime = 0.5F, kShowTime = 1, kFlightTime = 0.5F, kPause = 1;
    LinkView& view = Theme();
    const LinkView::WheelPace pace = view.PaceOfWheel();
    co_await view.FlyColumnToWheel(column);
    view.Play("wheel_shining");
    PunchScale(view.Wheel().Window(), {0.2F, 0.2F, 0}, kShineTime, 1);
    co_await WaitTimeAsync(kShineTime);
    view.Play("wheel_light");
    co_await WaitTimeAsync(pace.lightTime);
    view.Play("wheel_spin");
    co_await view.Wheel().Stop(result);
    SlotSound::Instance().StopSound(view.Sound("wheel_spin"));
    co_await WaitTimeAsync(pace.pauseTime);
    view.Play("wheel_stop");
    co_await WaitTimeAsync(kShowTime);
    if (result <= kFire) {
      view.Play("frielin_land");
      co_return co_await WaitTimeAsync(kShowTime + kPause);
    }
    for (int y = 0; y < kRows; ++y) {
      const Cell at{column, y};
      const int symbol = Columns().Coins()[std::size_t(column)][std::size_t(y)];
      if (!Stays(symbol)) continue;
      Node& from = view.Wheel().Window();
      Node* const flying = from.Copy(UIKit::Root().GetTransform(UILevel::PopUI));
      flying->SetPosition(from.Position());
      view.Play("coin_collection");
      AnimAPI::FlyAnimStraight(*flying, {.start = from.Position(), .end = Columns().PlaceOf(at), .time = kFlightTime},
                               {.end = {0.5F, 0.5F, 1}, .time = kFlightTime},
                               [self = Ref(this), at, symbol, result, flying = Ref(flying)] {
                                 if (flying) flying->DestroyLater();
                                 if (!self) return;
                                 self->Theme().Play("coin_hit");
                                 self->Columns().Raise(at, self->Theme().coins.Raised(symbol, result));
                               });
      co_await WaitTimeAsync(kFlightTime);
    }
    co_await RollAgain();
    co_await WaitTimeAsync(kPause);
  }

  // Returns the sum that will be paid when the free games end.
  std::int64_t PaidLater(StepContext) override {
    const msg::Sub<Slot2::TFreeGame> game = SlotModel().FreeGame;
    std::int64_t coins = KeptWins();
    if (!game || game->freeSpins > 0) return coins;
    const auto own = Message();
    for (const auto& win : JackpotsWon()) coins += win->jpWin;
    for (int x = 0; x < kColumns; ++x)
      if (EndOf(*own, x) != kFire)
        for (const int symbol : Columns().Coins()[std::size_t(x)]) {
          const bool isRaised = HasToTurn(x) && Stays(symbol) && EndOf(*own, x) > kFire;
          coins += Theme().CoinsOf(isRaised ? Theme().coins.Raised(symbol, EndOf(*own, x)) : symbol, game->bet);
        }
    return coins;
  }
  // Adds the spin's win to the total, without a big-win celebration.
  Task<> ShowWin(StepContext now) override {
    if (now.isReEnter) co_return;
    const std::int64_t coins = TurnTotal::Outstanding() - PaidLater(now);
    SpinWin::Of(E_FEATURE_GAME::FeatureFreeGame).HasDisplay() ? TurnTotal::AddPart(coins)
                                                              : TurnTotal::JoinSmallWin(coins, rolls);
  }
  Task<> ShowUnseenJackpots() override { co_return; }  // jackpots are paid with their coins
  Task<> Close(StepContext now) override {
    const msg::Sub<Slot2::TFreeGame> game = SlotModel().FreeGame;
    const auto own = Message();
    const LinkView::ColumnWins wins = Theme().KeptWins();
    JackpotWins jackpots(game ? JackpotsWon() : Jackpots());
    constexpr float kReturnTime = 1;
    if (now.isReEnter) co_await WaitTimeAsync(kReturnTime);
    Theme().SetPaying(true);
    for (int x = 0; game && x < kColumns; ++x)
      if (EndOf(*own, x) != kFire) {
        const bool hadNoWheel = EndOf(*own, x) == 0 && Held(Columns().Coins(), x) > 0;
        if (hadNoWheel && !IsStepSkipped()) co_await Theme().HighlightColumn(x);
        co_await Theme().PayColumn(Columns(), x, jackpots, game->bet);
      } else if (wins[std::size_t(x)] > 0) {
        co_await Theme().PayColumnWin(x, wins[std::size_t(x)]);
      }
    Theme().SetPaying(false);
    TurnTotal::AddRemaining();
    if (!Theme().FreeGamesTransition()) BoardChangesBehind();
    co_await LinkSpins::Close(now);
  }
  void BoardChangesBehind() {
    constexpr float kCoverTime = 0.6F;
    ::After(*this, kCoverTime, [this] {
      if (Theme().State() != E_FEATURE_GAME::FeatureFreeGame) return;
      Theme().ShowBaseGame();
    });
  }
};

}  // namespace

MachineState* AddLinkBaseSpins(Node& on) { return on.Add<LinkBaseSpins>(); }
MachineState* AddLinkFreeSpins(Node& on) { return on.Add<LinkFreeSpins>(); }
