// Respins: coins stay, and the other cells spin. In the end, everything on the board is paid.

#include "engine/frame.h"
#include "protocol/Theme1008.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/board/cell_board.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/boards.h"
#include "slot/machine/celebration.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10008/fruit_pick.h"
#include "themes/theme10008/ui_theme.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/widgets/post/post_effects.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;
using namespace HelperRespins;

namespace Theme10008 {

namespace {

constexpr float kWaveDelay = 0.8F;  // seconds from the start of the transition until a wave runs over the screen
const Transition kWay = {.effect = "Effect_Theme10008_jingang_FreeChange",
                         .sound = "th10008_respin_change",
                         .coverTime = 1,
                         .heard = 0.5F,
                         .fill = [](Node& curtain) { After(curtain, kWaveDelay, [] { ShowWaterWave(0, 200); }); }};

void PlayMusic() { SlotSound::Instance().DealMusic_EnterBonusGame("th10008_respin_bgm"); }

std::vector<Cell> CellsByRow() {
  std::vector<Cell> cells;
  for (int y = 0; y < 4; ++y)
    for (int x = 0; x < 5; ++x) cells.push_back({x, y});
  return cells;
}

class Respins : public MachineState {
 public:
  Ref<CellBoard> cells;
  Ref<PrizeFrame> frame;

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override;

 private:
  Element<Node> counter{*this, "RespinCounter"}, fruitPick{*this, "FruitPick"};
  Element<Text> respinTime{*this, "respinTime"};

  // in seconds
  static constexpr float kShowTime = 3, kPause = 0.5F;
  UITheme_10008& Theme() const { return static_cast<UITheme_10008&>(View()); }
  const Grid& Shown() const { return boards_.at(std::size_t(place_.Get())); }
  void Read();
  Grid Trigger() const;
  void Begin();
  Task<> Walk(bool isReEnter);
  Task<> ShowHelper(bool (*isIt)(int symbol));
  Task<> Multiply();
  Task<> Pick();
  Task<> TakeFruits();
  std::int64_t PaidBefore(int count, JackpotWins& jackpots) const;
  Task<> Pay(bool isPower);
  Task<> Show(Prize prize);
  void ShowSpins(int spinning);

  std::vector<Grid> boards_;
  std::vector<std::int64_t> fruits_;
  // symbol number of a coin that is worth the sum of `fruits_`
  int picked_ = 0;
  SavedProgress<> place_{"ReSpin"}, paid_{"ReSpinPaid"}, cuts_{"FruitCuts"};
  // Number of boards on which helpers (symbols that pay or change coins) have acted. Saved for re-entry.
  SavedProgress<> helped_{"ReSpinHelped"};
};

Task<> Respins::Enter(StepContext now) {
  Read();
  Theme().jackpots->FreezeForBonus();
  if (!now.isReEnter) {
    const bool isSuper = OwnMessage<Slot2::TZuduRuzaBonusGame>(SlotModel().BonusGame)->isSReSpin;
    Play("respingame_end");
    Play(isSuper ? "Super Dori super respin" : "Dori ultra respin");
    co_await ShowDialog({.panel = "UIReSpinDialog_10008",
                         .game = isSuper ? "SUPER RESPINS" : "",
                         .look = isSuper ? 2 : 1,
                         .inputDelay = 0.25F,
                         .autoCloseDelay = 5,
                         .pays = []() -> Task<> {
                           PlayMusic();
                           co_return;
                         },
                         .boardTransition = kWay});
  } else {
    PlayMusic();
  }
  Begin();
  co_await SlotGame::AfterEntryPopUps();  // waits for the machine to load, and for its first pop-ups
  if (now.isReEnter) SlotSound::Instance().PlayCommonBell(false);
  co_await Walk(now.isReEnter);
  co_await Pay(false);
  SlotSound::Instance().StopAllLoopMusic();
  Play("respingame_star");
  Play("Congratulations");
  co_await ShowDialog({.panel = "UIReSpinDialog_10008",
                       .kind = FeatureDialog::Collect,
                       .win = SlotModel().FeatureBaseWin(FeatureBonusGame),
                       .boardTransition = kWay});
  co_await Collected(FeatureBonusGame);
  TurnTotal::AddRemaining();
  cells->Release();
  frame->Close();
  View().ContinueTurn(now.isReEnter);
}

// ---- The server's reply ----

void Respins::Read() {
  const auto own = OwnMessage<Slot2::TZuduRuzaBonusGame>(SlotModel().BonusGame);
  const Grid first = Trigger();  // throws if a coin is outside the board; then the old boards stay
  boards_ = GridsOf(own->themeReSpin);
  boards_.insert(boards_.begin(), first);
  fruits_ = own->pickList;
  const std::int64_t bet = std::max<std::int64_t>(SlotModel().BonusGame->bet, 1);
  picked_ = kNothing + int(std::accumulate(fruits_.begin(), fruits_.end(), std::int64_t{}) * 10 / bet);
}

// Returns the board with which the respins begin.
Grid Respins::Trigger() const {
  Grid first(5, std::vector<int>(4));
  const auto wheel =
      SlotModel().HasFreeGame && SlotModel().FreeGame ? SlotModel().FreeGame->wheel : SlotModel().MainGame->wheel;
  for (std::size_t x = 0; wheel && x < std::min(first.size(), wheel->reels.size()); ++x)
    for (std::size_t y = 0; y < std::min(first[x].size(), wheel->reels[x]->symbols.size()); ++y)
      if (const int symbol = wheel->reels[x]->symbols[y]; IsBonus(symbol)) first[x][y] = symbol;
  const auto free = OwnMessage<Slot2::TZuduRuzaFreeGame>(SlotModel().FreeGame);
  if (SlotModel().HasFreeGame)
    for (const auto& coin : free->bonusGrid)
      if (coin->pos) first.at(std::size_t(*coin->pos->x)).at(std::size_t(*coin->pos->y)) = coin->value;
  return first;
}

// ---- From board to board ----

// Shows the board. After re-entry, an interrupted helper (a symbol that pays or changes coins) acts again.
void Respins::Begin() {
  place_.Set(std::clamp(place_.Get(), 0, int(boards_.size()) - 1));
  View().ShowBoard(RespinBoard);
  View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  cells->onLanded = [](Cell, int, Node&) { SlotSound::Instance().PlaySoundWithInterval("th10008_land_1", 0.1F); };
  cells->onEmpty = [](Cell) { SlotSound::Instance().PlaySoundWithInterval("reel_stop", 0.1F); };
  cells->Show(Shown());
  SlotSound::Instance().PlayReelStopWithInterval();
  FadeOut(*fruitPick);
  frame->Open();
  ShowSpins(0);
}

void Respins::ShowSpins(int spinning) {
  const int shown = place_.Get() - spinning;
  const Spins spins = SpinsAt(boards_, shown);
  const bool hasMore = spinning == 0 && shown > 0 && spins.total > SpinsAt(boards_, shown - 1).total;
  counter->SetActive(true);
  if (hasMore) PunchScale(*counter, {0.15F, 0.15F, 0}, 0.4F, 1);
  respinTime->SetText("SPIN " + std::to_string(spins.total - spins.left + spinning) + " OF " +
                      std::to_string(spins.total));
}

Task<> Respins::Walk(bool isReEnter) {
  constexpr float kStartDelay = 2, kCellInterval = 0.05F, kShowTime = 0.667F;
  JackpotWins jackpots(SlotModel().BonusGame->jpWin);
  frame->Add(PaidBefore(helped_.Get(), jackpots));
  if (!isReEnter) co_await WaitTimeAsync(kStartDelay);
  for (;;) {
    const bool isNew = helped_.Get() <= place_.Get();
    if (isNew && Has(Shown(), kPower)) {
      co_await ShowHelper([](int symbol) { return symbol == kPower; });
      co_await Pay(true);
    }
    if (isNew && TimesOn(Shown()) > 1) co_await Multiply();
    helped_.Set(place_.Get() + 1);
    if (Has(Shown(), kPick)) co_await Pick();
    const Grid settled = Settled(Shown(), picked_);
    if (settled != Shown()) cells->Show(settled);
    if (place_.Get() + 1 >= int(boards_.size())) break;
    place_.Set(place_.Get() + 1);
    // A full board doesn't spin.
    if (cells->OpenCells() == 0) break;
    ShowSpins(1);
    co_await cells->Spin(Shown(), {.first = kCellInterval, .column = 0, .cell = kCellInterval});
    ShowSpins(0);
    co_await WaitTimeAsync(kShowTime);
  }
}

// ---- The helpers ----

Task<> Respins::ShowHelper(bool (*isIt)(int symbol)) {
  for (const auto& [at, symbol] : std::map(cells->Held().All()))
    if (Node* const held = isIt(symbol) ? cells->Held().At(at) : nullptr)
      PunchScale(*held, {0.5F, 0.5F, 0}, kShowTime, 3);
  Play("land_purple");
  co_await WaitTimeAsync(kShowTime);
}

Task<> Respins::Multiply() {
  constexpr float kChangeDelay = 0.15F, kInterval = 0.5F;
  const int times = TimesOn(Shown());
  co_await ShowHelper([](int symbol) { return TimesOf(symbol) > 0; });
  const std::map<Cell, int> all = cells->Held().All();
  for (const Cell at : CellsByRow()) {
    const auto held = all.find(at);
    if (held == all.end() || !IsCoin(held->second)) continue;
    Play("land_double");
    co_await WaitTimeAsync(kChangeDelay);
    if (Node* const coin = cells->Held().Put(at, kNothing + (held->second - kNothing) * times))
      PunchScale(*coin, {0.3F, 0.3F, 0}, kInterval, 1);
    co_await WaitTimeAsync(kInterval - kChangeDelay);
  }
  co_await WaitTimeAsync(kPause);
}

Task<> Respins::Pick() {
  if (cuts_.Get() >= int(fruits_.size())) co_return;
  // If no fruit is cut yet, introduces the game.
  if (cuts_.Get() == 0) {
    SlotSound::Instance().StopAllLoopMusic();
    SlotSound::Instance().PlayCommonBell();
    for (const auto& [at, symbol] : std::map(cells->Held().All()))
      if (Node* const held = symbol == kPick ? cells->Held().At(at) : nullptr)
        PunchScale(*held, {0.5F, 0.5F, 0}, kShowTime, 3);
    co_await WaitTimeAsync(kShowTime);
    Play("fruit_star");
    Play("Juicy harvest bonus");
  }
  SlotSound::Instance().DealMusic_EnterBonusGame("th10008_respin_bgm2");
  Theme().FadeBars(true);
  co_await fruitPick->GetOrAdd<FruitPick>()->Play(fruits_, cuts_);
  PlayMusic();
  co_await TakeFruits();
}

// Adds up the prizes of all cut fruits. The sum flies to the board, and becomes a coin.
Task<> Respins::TakeFruits() {
  constexpr float kStartDelay = 0.5F, kBarsDelay = 1, kNextDelay = 2;
  After(*this, kBarsDelay, [this] { Theme().FadeBars(false); });
  co_await WaitTimeAsync(kStartDelay);
  Play("land_s");
  const Node& sum = *fruitPick->FindDeep("TextFruitSum");
  for (const auto& [at, symbol] : std::map(cells->Held().All()))
    if (const Node* const pick = symbol == kPick ? cells->Held().At(at) : nullptr) FlyCopy(sum, sum.Position(), *pick);
  FadeOut(*fruitPick);
  co_await WaitTimeAsync(kCopyFlies);
  for (const auto& [at, symbol] : std::map(cells->Held().All()))
    if (Node* const coin = symbol == kPick ? cells->Held().Put(at, picked_) : nullptr)
      PunchScale(*coin, {0.3F, 0.3F, 0}, 0.4F, 2);
  co_await WaitTimeAsync(kNextDelay - kStartDelay - kCopyFlies);
}

// Returns what additional payments on the first `count` boards have paid. Takes their jackpots from `jackpots`.
std::int64_t Respins::PaidBefore(int count, JackpotWins& jackpots) const {
  std::int64_t coins = StateBet() * PaidByPower(boards_, count - 1) / 10;
  for (const Grid& board : boards_ | std::views::take(count))
    for (const int symbol : board | std::views::join)
      if (IsJackpot(symbol) && Has(board, kPower))
        coins += Prize{.jackpot = jackpots.Next(symbol - kFirstJackpot)}.Worth();
  return coins;
}

// Pays everything on the board, row by row. `isPower`: an additional payment during the respins.
Task<> Respins::Pay(bool isPower) {
  constexpr float kStartDelay = 1.5F;
  counter->SetActive(isPower);
  ResetSkip();
  JackpotWins jackpots(SlotModel().BonusGame->jpWin);
  // The final payment also comes after an additional one on the last board.
  const std::int64_t paidBefore = PaidBefore(isPower ? place_.Get() : place_.Get() + 1, jackpots);
  if (paidBefore == 0) Theme().Dance();  // the ape only dances for the first payment
  co_await SkippableWait(kStartDelay);
  std::vector<Prize> prizes;
  for (const Cell at : CellsByRow()) {
    const auto held = cells->Held().All().find(at);
    const int symbol = held == cells->Held().All().end() ? 0 : held->second;
    Prize prize{.at = at};
    if (IsCoin(symbol)) prize.coins = StateBet() * (symbol - kNothing) / 10;
    if (IsJackpot(symbol)) prize.jackpot = jackpots.Next(symbol - kFirstJackpot);
    if (prize.Worth() > 0) prizes.push_back(std::move(prize));
  }
  co_await PayPrizes(std::move(prizes), paid_,
                     {.show = [this](Prize prize) { return Show(std::move(prize)); },
                      .pay = [](std::int64_t) {},  // Show adds the prize to the frame
                      .passed = [this](const Prize& prize) { frame->Add(prize.Worth()); }});
  // After an extra payment (`isPower`), the coins stay and are paid again later, from the first one on.
  if (isPower) paid_.Set(0);
  co_await WaitTimeAsync(kPause);
}

Task<> Respins::Show(Prize prize) {
  constexpr float kFlightTime = 0.15F;
  const std::int64_t coins = prize.Worth();
  if (prize.jackpot) {
    if (Node* const coin = cells->Held().At(prize.at)) PunchScale(*coin, {0.5F, 0.5F, 0}, kShowTime, 3);
    Play("land_purple");
    co_await SkippableWait(kShowTime);
    co_await TellJackpot(std::exchange(prize.jackpot, {}));
  }
  After(*this, kFlightTime, [this, coins] { frame->Add(coins); });
  co_await ShowPrize({.machine = "10008",
                      .to = &frame->Place(),
                      .flightTime = kFlightTime,
                      .coin = [this](Cell at) { return cells->Held().At(at); },
                      .flightSound = "land_collection",
                      .arrivalSound = ""},
                     std::move(prize));
}

}  // namespace

MachineState* AddRespins(Node& on, SlotGame& board) {
  auto* const respins = on.Add<Respins>();
  respins->cells = &AddCellBoard(board, 5, 4, 1021);
  respins->frame = on.Add<PrizeFrame>();
  respins->frame->countTime = 0;  // the next coin follows too soon for a count
  return respins;
}

}  // namespace Theme10008
