// The base game and its free games. In both a princess may come.

#include "slot/machine/coin_payment.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/plain_entry.h"
#include "slot/machine/reel_spins.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "slot/widgets/screen_shaker.h"
#include "themes/theme10004/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10004 {

namespace {

void PlaySound(const char* name) { SlotSound::Instance().PlaySound(name); }

template <class Spins>
class PrincessSpins : public Spins {
 protected:
  using Moment = MachineState::Moment;
  using Grid = typename Spins::Grid;
  using Extras = std::vector<msg::Sub<Slot2::TRirezidoExtraBonus>>;
  UITheme_10004& Theme() const { return static_cast<UITheme_10004&>(this->View()); }
  virtual Extras ExtraCoins() const = 0;

  void SpinStart() override {
    Spins::SpinStart();
    nudged_ = nullptr;
    Theme().Princess(false);
  }

  // She stops a row short, and the reel is pushed on when it has landed.
  ReelMarks Marks(const Grid& reels) override {
    const Promise lamps{.counts = [](int symbol) { return symbol == kScatter; },
                        .reels = 0b10000,
                        .seconds = this->Pause("MG_ting_wheel_scatter")};
    ReelMarks marks = Anticipate(reels, std::span(&lamps, 1));
    if (reels.empty() || !HasPrincess(reels.front())) return marks;
    constexpr int kAnyOther = 9;
    this->View().Board().gameResult.FinalValues.front().front() = kAnyOther;
    nudged_ = std::make_shared<Promised<bool>>(*this);
    for (std::size_t reel = 1; reel < marks.delay.size(); ++reel)
      marks.delay[reel] += this->Pause("MG_win_bonus") + this->Pause("MG_ting_scatter");
    return marks;
  }
  void ReelLands(int reel, bool isHurried) override {
    Spins::ReelLands(reel, isHurried);
    if (reel == 0 && nudged_) this->StartRoutine(Nudge());
  }
  std::string LandingSound(int) override { return "th10004_land1"; }
  std::string LateSound(int) override { return "th10004_speed_up1"; }

  Task<> BeforeWin(Moment now) override {
    if (nudged_) co_await *std::shared_ptr(nudged_);
    SlotGame& board = this->View().Board();
    const Grid& reels = board.gameResult.FinalValues;
    if (reels.empty() || !HasPrincess(std::span(reels.front()).last(3))) co_return;
    Theme().Princess(true);
    co_await AddExtras(now.isReEnter);
    if (!now.isReEnter) co_await PayCoins();
  }

 private:
  Task<> Nudge() {
    constexpr float kRests = 0.5F, kMoves = 0.5F;
    UISGReel& reel = *this->View().Board().Reels.front();
    const auto done = nudged_;
    reel.SetIconAtIndex(-1, kPrincess);
    PlaySound("th10004_reward_tips1");
    co_await WaitTimeAsync(kRests);
    const auto moved = std::make_shared<Promised<bool>>(*this);
    reel.MoveReel(-1, kMoves, [moved] { moved->Set(true); });
    co_await *moved;
    PlaySound("th10004_reward_scatter");
    Theme().Princess(true);
    done->Set(true);
  }

  // More coins than the reels have brought, column by column.
  Task<> AddExtras(bool isReEnter) {
    constexpr float kColumn = 0.1F, kSeen = 0.6F;
    SlotGame& board = this->View().Board();
    const Extras extras = ExtraCoins();
    for (int x = 0; x < int(board.Reels.size()); ++x) {
      bool isAny = false;
      for (const auto& extra : extras) {
        if (extra->pos->x != x) continue;
        isAny = true;
        const int y = extra->pos->y;
        if (!board.GetCell(x, y)) continue;
        board.ReplaceSymbol(x, y, extra->bonusSymbol);
        board.gameResult.FinalValues[std::size_t(x)][std::size_t(y)] = extra->bonusSymbol;
        if (Node* const cell = board.GetCell(x, y); cell && !isReEnter) PunchScale(*cell, {0.4F, 0.4F, 0}, 0.4F, 1);
      }
      if (!isAny || isReEnter) continue;
      PlaySound("th10004_coin_add");
      co_await WaitTimeAsync(kColumn);
    }
    if (!extras.empty() && !isReEnter) co_await WaitTimeAsync(kSeen);
  }

  Task<> PayCoins() {
    SlotGame& board = this->View().Board();
    const CoinPayment payment{.machine = "10004", .to = TotalOfBar(), .each = 0.4F, .coin = [&](Cell at) {
                                return board.GetCell(at.x, at.y);
                              }};
    const Grid reels = board.gameResult.FinalValues;
    for (int x = 0; x < int(reels.size()); ++x)
      for (int y = 0; y < int(reels[std::size_t(x)].size()); ++y) {
        const int symbol = reels[std::size_t(x)][std::size_t(y)];
        if (!IsCoin(symbol)) continue;
        const Prize prize{.at = {x, y}, .coins = GoldOf(symbol, StateBet())};
        co_await ShowPrize(payment, prize);
        TurnTotal::Join(prize.coins);
      }
  }

  std::shared_ptr<Promised<bool>> nudged_;
};

class BaseSpins_10004 : public PrincessSpins<BaseSpins> {
  Extras ExtraCoins() const override { return Own<Slot2::TRirezidoThemeInfo>(Slot().MainGame)->bonusExtras; }

  Task<> BeforeWin(Moment now) override {
    co_await PrincessSpins::BeforeWin(now);
    if (now.isReEnter) co_return;
    co_await Theme().purse->Collect(View().Board());
    co_await Theme().meter->Collect();
  }
  Task<> ShowFeature(Moment now) override {
    SlotSound::Instance().StopAllLoopMusic();
    if (Own<Slot2::TRirezidoBonusGame>(Slot().BonusGame)->bonusType == Wheel)
      co_await ShowBringers(View().Board(), {SymbolType::Scatter}, now.isReEnter ? 1 : Pause("MG_scatter_enter"));
  }
};

// --- Free games ---

class FreeSpins_10004 : public PrincessSpins<FreeSpins> {
  msg::Sub<Slot2::TRirezidoFreeGame> Game() const { return Own<Slot2::TRirezidoFreeGame>(Slot().FreeGame); }
  bool IsHers() const { return Game()->fgType == OfPrincess; }
  Extras ExtraCoins() const override { return Game()->bonusExtras; }
  int BoardNumber() override { return IsHers() ? PrincessBoard : FreeBoard; }

  // Wilds come while the reels turn, or she only looks as if they did.
  Task<> Result(Moment now) override {
    if (!IsHers() && !now.isReEnter) StartRoutine(LayWilds());
    return PrincessSpins::Result(now);
  }
  ReelMarks Marks(const Grid& reels) override {
    if (IsHers()) return PrincessSpins::Marks(reels);
    const float seconds = Pause("FG_Character_Play") + Pause("FG_Character_WILD") +
                          Pause(Game()->wildPos.empty() ? "FG_NO_WILD" : "FG_Add_WILD");
    return {std::vector(reels.size(), seconds), std::vector(reels.size(), -1), std::vector(reels.size(), -1)};
  }
  Task<> LayWilds() {
    constexpr float kShakes = 0.5F;
    const auto cells = Game()->wildPos;
    SlotGame& board = View().Board();
    co_await WaitTimeAsync(Pause("FG_Character_Play"));
    Theme().Host().Play("play");
    if (!cells.empty()) PlaySound("th10004_Wild is coming");
    co_await WaitTimeAsync(Pause("FG_Character_WILD"));
    Theme().Dim(true);
    if (!cells.empty()) {
      PlaySound("th10004_effects_reward");
      ScreenShaker::On(*board.node, kShakes).run();
    }
    for (const auto& at : cells)
      if (Node* const wild =
              board.LineAnim()->CreateAnim(UILineAnimType::SymbolAfter1,
                                           {.SymbolId = kWild,
                                            .x = at->x,
                                            .y = at->y,
                                            .localY = board.GetLocalY(at->x, at->y),
                                            .SymbolType = SymbolType::Wild,
                                            .SymbolPos = board.Reels[std::size_t(at->x)]->GetCellPos(at->y)},
                                           false))
        PunchScale(*wild, {0.5F, 0.5F, 0}, 0.5F, 1);
    co_await WaitTimeAsync(Pause(cells.empty() ? "FG_NO_WILD" : "FG_Add_WILD"));
    Theme().Dim(false);
  }

  Task<> Open(Moment) override {
    PlaySound("th10004_freegame_star");
    co_await ShowDialog({.panel = Panel(),
                         .spins = Slot().FreeGame->totalFreeSpins,
                         .behind = Transition{.effect = "Transition_10004", .sound = "th10004_transition"}});
    SlotSound::Instance().DealMusic_PlayFreeSpinLoopMusic(IsHers() ? "th10004_bonusegame_bgm" : "th10004_free_bgm");
  }
  Task<> Close(Moment) override {
    co_await WaitTimeAsync(1);
    SlotSound::Instance().StopAllLoopMusic();
    PlaySound("th10004_freegame_result");
    co_await ShowDialog({.panel = Panel(),
                         .kind = FeatureDialog::Collect,
                         .win = Slot().GetTotalWin(),
                         .behind = Transition{.effect = "Transition_10004", .sound = "th10004_transition"}});
    Theme().Princess(false);
  }
  std::string Panel() const { return IsHers() ? "UIPrincessDialog_10004" : "UIFreeDialog_10004"; }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10004>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10004>(); }

}  // namespace Theme10004
