// The base game and the free games.

#include "engine/frame.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/config/kept_data.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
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

enum { ForScatters, ForLastCoin };  // why a reel is late

template <class Spins>
class LinkSpins : public Spins {
 protected:
  using Moment = MachineState::Moment;
  LinkView& Theme() const { return static_cast<LinkView&>(this->View()); }
  int landing_ = 0;  // the reel
  bool isFirstLit_ = false;
  virtual bool AreScattersPromised() const = 0;
  virtual int BoardOf() const = 0;
  HeldColumns& Columns() const { return Theme().ColumnsOf(BoardOf()); }

  // From the second scatter on, and where one coin makes a column full.
  ReelMarks Marks(const typename Spins::Grid& reels) override {
    const float seconds = this->Pause("MG_ting_scatter");
    ReelMarks marks{.counts = {[](int symbol) { return symbol == kScatter; }, Stays}};
    int scatters = 0;
    float delay = 0;
    for (int x = 0; x < int(reels.size()) && x < kColumns; ++x) {
      const int reason = AreScattersPromised() && scatters > 1 ? ForScatters : IsLastCoinDue(x) ? ForLastCoin : -1;
      if (reason >= 0) delay += seconds;
      const int here = int(std::ranges::count(reels[std::size_t(x)], kScatter));
      marks.light.push_back(x == 0 && isFirstLit_ ? -1 : reason);  // that one is lit since it turns
      marks.delay.push_back(delay);
      marks.sound.push_back(here > 0 ? ForScatters : -1);
      scatters += here;
    }
    return marks;
  }
  bool IsLastCoinDue(int column) const {
    return LastFree(Columns().Coins(), column).has_value() &&
           (BoardOf() == FreeBoard || Theme().IsLastCoinPromised(column));
  }
  // The first reel has none before it that would light it up.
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
    if (isOn) {
      sound.DealMusic_MuteLoopMusic();
      sound.PlaySound(LateSound(ForLastCoin));
    } else {
      sound.StopSound(LateSound(ForLastCoin));
      sound.DealMusic_OutMuteLoopMusic();
    }
  }
  void ReelLands(int reel, bool isHurried) override {
    landing_ = reel;
    LightFirst(false);
    Spins::ReelLands(reel, isHurried);
  }
  std::string LateSound(int promise) override {
    return Theme().Sound(promise == ForScatters ? "round_s" : "freegame_round");
  }
  std::string LandingSound(int) override { return Theme().Sound("scattr" + std::to_string(landing_ + 1)); }
};

class LinkBaseSpins : public LinkSpins<BaseSpins> {
  bool AreScattersPromised() const override { return true; }
  int BoardOf() const override { return BaseBoard; }

  void LoseHearts() override { Theme().Lives().Lose(); }
  // What the whole result promises takes the light from the first reel, and the music is silent for it.
  Task<> Result(Moment now) override {
    if (isFirstLit_ && Announces()) {
      LightFirst(false);
      SlotSound::Instance().DealMusic_MuteLoopMusic();
    }
    return LinkSpins::Result(now);
  }

  // Full columns pay, and one with a fire link waits for its bonus. Then each is as the server keeps it.
  Task<> BeforeWin(Moment now) override {
    const msg::Sub<Slot2::TThemeInfo> game = Slot().MainGame;
    if (now.isReEnter || !game) co_return;
    LinkView& view = Theme();
    co_await Columns().Enclose(Theme().HurriesFrames());
    const Grid coins = Columns().Coins();
    const int burning = BurningColumn(coins);
    JackpotWins jackpots(game->jpWin);
    for (int x = 0; x < kColumns; ++x)
      if (IsFull(coins, x) && x != burning) co_await view.PayColumn(Columns(), x, jackpots, Slot().LastBet);
    const std::vector<int> left = view.HeartsLeft(Slot().LastBet);
    for (int x = 0; x < kColumns; ++x)
      if (left[std::size_t(x)] < 1 && !IsFull(coins, x)) Columns().Clear(x);
    view.Lives().Show(left);
  }
  // A bonus begins with its column.
  Task<> ShowFeature(Moment now) override {
    constexpr float kBell = 3;
    if (now.isReEnter || !Slot().HasFreeGame) co_return;
    SlotGame& board = View().Board();
    board.IterResultSymbol([&board](const ResultSymbol& at, bool) {
      if (at.SymbolId == kScatter) board.LineAnim()->CreateAnim(UILineAnimType::SymbolAfter1, at, true);
    });
    SlotSound::Instance().StopAllLoopMusic();
    Columns().Dim(true);
    co_await LightBringers(board, kBell);
    Columns().Dim(false);
  }
};

class LinkFreeSpins : public LinkSpins<FreeSpins> {
 public:
  LinkFreeSpins() { usual = {.begin = {"freegame_star"}, .end = {"freegame_end"}}; }

 private:
  bool AreScattersPromised() const override { return false; }
  int BoardOf() const override { return FreeBoard; }
  msg::Sub<Slot2::RevavoReveFreeGame> Message() const { return Own<Slot2::RevavoReveFreeGame>(Slot().FreeGame); }
  std::string Music() const override { return Theme().OwnName("freegame"); }
  static int EndOf(const Slot2::RevavoReveFreeGame& own, int column) {
    return std::size_t(column) < own.bonusEnd.size() ? own.bonusEnd[std::size_t(column)] : 0;
  }

  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    FeatureDialog dialog = LinkSpins::DialogOf(kind);
    dialog.panel = "UIFgTransDialog_" + Theme().number;
    dialog.behind = Theme().WayToFreeGames();
    return dialog;
  }
  Task<> Open(Moment now) override {
    Theme().ForgetColumnWins();
    KeepJackpots({});
    return LinkSpins::Open(now);
  }
  Task<> Result(Moment now) override {
    if (const auto& game = Slot().FreeGame; game && !game->jpWin.empty()) KeepJackpots(game->jpWin);
    return LinkSpins::Result(now);
  }

  // The last answer needn't name those again that an earlier one has brought.
  using Jackpots = std::vector<msg::Sub<Slot2::TJpWin>>;
  static constexpr const char* kJackpots = "JpWinList";
  static void KeepJackpots(const Jackpots& won) {
    std::vector<std::int64_t> kept;
    for (const auto& jackpot : won) kept.insert(kept.end(), {*jackpot->jpId, *jackpot->jpWin});
    KeepData(kJackpots, kept);
  }
  Jackpots JackpotsWon() const {
    Jackpots won = Slot().FreeGame->jpWin;
    if (!won.empty()) return won;
    const auto kept = KeptData<std::vector<std::int64_t>>(kJackpots);
    for (std::size_t i = 1; i < kept.size(); i += 2)
      won.push_back(Slot2::TJpWin{.jpId = int(kept[i - 1]), .jpWin = kept[i], .jpMulti = 1});
    return won;
  }

  // Whoever comes back sees the last spin's wheels once more, unless they have brought the bonus.
  bool TurnsAgain(const Slot2::RevavoReveFreeGame& own) const {
    return !Slot().HasBonusGame && std::ranges::none_of(own.fireWheel, [&](const auto& wheel) {
      return EndOf(own, ColumnOf(*wheel)) == kFire;
    });
  }

  // And by how much these raise the coins that are paid then.
  std::int64_t RaisedAgain() const {
    const msg::Sub<Slot2::TFreeGame> game = Slot().FreeGame;
    const auto own = Message();
    std::int64_t more = 0;
    if (!game || game->freeSpins > 0 || !TurnsAgain(*own)) return more;
    for (const auto& wheel : own->fireWheel)
      if (const int column = ColumnOf(*wheel); column >= 0 && EndOf(*own, column) > kFire)
        for (const int symbol : Columns().Coins()[std::size_t(column)])
          if (Stays(symbol))
            more += Theme().CoinsOf(Theme().coins.Raised(symbol, EndOf(*own, column)), game->bet) -
                    Theme().CoinsOf(symbol, game->bet);
    return more;
  }

  // He comes to a board without coins, or back to those that have stayed.
  Task<> Enter(Moment now) override {
    if (now.from != E_FEATURE_GAME::FeatureBonusGame) {
      ShowKept(now);
      if (now.isReEnter && now.turn != TURN_SPIN_STATUS::Start) TurnTotal::Withhold(PaidLater(now) + RaisedAgain());
    } else {
      Theme().Wheel().Roll();
    }
    co_await FreeSpins::Enter(now);
  }
  std::int64_t WinWithBonus() override { return 0; }  // it waits on its column
  std::int64_t KeptWins() const {
    const LinkView::ColumnWins wins = Theme().KeptWins();
    return std::accumulate(wins.begin(), wins.end(), std::int64_t());
  }
  void ShowKept(Moment now) {
    const msg::Sub<Slot2::TFreeGame> game = Slot().FreeGame;
    if (!game || now.turn == TURN_SPIN_STATUS::Start) return Columns().Show({});
    Grid board = GridOf(game->wheel);
    const auto own = Message();
    if (!TurnsAgain(*own))
      for (const auto& wheel : own->fireWheel)
        if (const int column = ColumnOf(*wheel); column >= 0 && EndOf(*own, column) > kFire)
          Theme().coins.RaiseAll(board, column, EndOf(*own, column));
    Columns().Show(board);
    for (int x = 0; x < kColumns; ++x)
      for (int y = 0; y < kRows; ++y) {
        const int coin = Columns().Coins()[std::size_t(x)][std::size_t(y)], end = EndOf(*own, x);
        if (coin != 0 && end > kFire) Columns().Raise({x, y}, coin);
        if (coin != 0 && end == kFire && !BurnsNow(*own, x)) Columns().MarkPaid(Cell{x, y});
      }
  }
  bool BurnsNow(const Slot2::RevavoReveFreeGame& own, int column) const {
    return Slot().HasBonusGame &&
           std::ranges::any_of(own.fireWheel, [column](const auto& wheel) { return ColumnOf(*wheel) == column; });
  }
  static int ColumnOf(const Slot2::IntArrayRow& wheel) {
    const int column = wheel.elements.empty() ? -1 : wheel.elements.front();
    return column < kColumns ? column : -1;
  }

  Task<> BeforeWin(Moment now) override {
    const auto own = Message();
    if (now.isReEnter && !TurnsAgain(*own)) co_return;
    if (!now.isReEnter) co_await Columns().Enclose(Theme().HurriesFrames());
    for (const auto& wheel : own->fireWheel)
      if (const int column = ColumnOf(*wheel); column >= 0) co_await Turn(column, EndOf(*own, column));
  }

  // A coin of the wheel flies onto each of the column's.
  Task<> Turn(int column, int result) {
    constexpr float kLit = 0.5F, kFlight = 0.4F, kNext = 0.25F;
    LinkView& view = Theme();
    co_await view.FeedWheel(column);
    view.Play("wheel_shining");
    PunchScale(view.Wheel().Window(), {0.2F, 0.2F, 0}, kLit, 1);
    co_await Pass(kLit);
    view.Play("wheel_light");
    view.Play("wheel_spin");
    co_await view.Wheel().Stop(result);
    SlotSound::Instance().StopSound(view.Sound("wheel_spin"));
    view.Play("wheel_stop");
    if (result <= kFire) {
      view.Play("frielin_land");
      co_return co_await Pass(1);
    }
    for (int y = 0; y < kRows; ++y) {
      const Cell at{column, y};
      const int symbol = Columns().Coins()[std::size_t(column)][std::size_t(y)];
      if (!Stays(symbol)) continue;
      Node& from = view.Wheel().Window();
      Node* const flying = from.Copy(UIKit::Root().GetTransform(UILevel::PopUI));
      flying->SetPosition(from.Position());
      view.Play("coin_collection");
      AnimAPI::FlyAnimStraight(*flying, {.start = from.Position(), .end = Columns().PlaceOf(at), .time = kFlight},
                               {.end = {0.5F, 0.5F, 1}, .time = kFlight},
                               [self = Ref(this), at, symbol, result, flying = Ref(flying)] {
                                 if (flying) flying->DestroyLater();
                                 if (!self) return;
                                 self->Theme().Play("coin_hit");
                                 self->Columns().Raise(at, self->Theme().coins.Raised(symbol, result));
                               });
      co_await Pass(kNext);
    }
    co_await WaitTimeAsync(kFlight);
    co_await NextFrame();  // the last one arrives after it
    view.Play("wheel_end");
    view.Wheel().Roll();
  }

  // The coins of the whole game fly into the total at its end, or what the bonus has won that they have begun.
  std::int64_t PaidLater(Moment) override {
    const msg::Sub<Slot2::TFreeGame> game = Slot().FreeGame;
    std::int64_t coins = KeptWins();
    if (!game || game->freeSpins > 0) return coins;
    const auto own = Message();
    for (const auto& win : JackpotsWon()) coins += win->jpWin;
    for (int x = 0; x < kColumns; ++x)
      if (EndOf(*own, x) != kFire)
        for (const int symbol : Columns().Coins()[std::size_t(x)]) coins += Theme().CoinsOf(symbol, game->bet);
    return coins;
  }
  Task<> TellMissedJackpots() override { co_return; }  // they are among the coins
  Task<> Close(Moment now) override {
    const msg::Sub<Slot2::TFreeGame> game = Slot().FreeGame;
    const auto own = Message();
    const LinkView::ColumnWins wins = Theme().KeptWins();
    JackpotWins jackpots(game ? JackpotsWon() : Jackpots());
    for (int x = 0; game && x < kColumns; ++x)
      if (EndOf(*own, x) != kFire) {
        const bool hadNoWheel = EndOf(*own, x) == 0 && Held(Columns().Coins(), x) > 0;
        if (hadNoWheel && !IsHurried()) co_await Theme().BeforeLastPay(x);
        co_await Theme().PayColumn(Columns(), x, jackpots, game->bet);
      } else if (wins[std::size_t(x)] > 0) {
        co_await Theme().PayColumnWin(x, wins[std::size_t(x)]);
      }
    TurnTotal::JoinRest();
    if (!Theme().WayToFreeGames()) BoardChangesBehind();
    co_await LinkSpins::Close(now);
  }
  void BoardChangesBehind() {
    constexpr float kCovered = 0.6F;
    ::After(*this, kCovered, [this] {
      if (Theme().State() == E_FEATURE_GAME::FeatureFreeGame) Theme().ShowBoard(BaseBoard);
    });
  }
};

}  // namespace

MachineState* AddLinkBaseSpins(Node& on) { return on.Add<LinkBaseSpins>(); }
MachineState* AddLinkFreeSpins(Node& on) { return on.Add<LinkFreeSpins>(); }
