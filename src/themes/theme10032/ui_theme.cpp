#include "themes/theme10032/ui_theme.h"
#include "ui/panels/panel_transitions.h"

#include "api/bets.h"
#include "engine/random.h"
#include "looks/look.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/commands.h"
#include "slot/config/local_cfg.h"
#include "slot/config/machine_data.h"
#include "slot/events/turn.h"
#include "slot/machine/bet_lock.h"
#include "slot/machine/boards.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turn_total.h"
#include "slot/machine/unseen_jackpots.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using namespace Theme10032;
using namespace LockLink;
using DelayManager::WaitTimeAsync;

namespace {

constexpr BoardSetup kBoards[] = {
    {.rows = kRows, .strips = 1001}, {.rows = kRows, .strips = 1002}, {.rows = kRows, .strips = 1010, .isCells = true}};

SymbolType TypeOf(int id) {
  if (id == kScatter) return SymbolType::Scatter;
  return id == kWild ? SymbolType::Wild : Stays(id) ? SymbolType::Bonus : SymbolType::Normal;
}

}  // namespace

Grid GridOf(const msg::Sub<Slot2::TWheelInfo>& wheel) {
  Grid grid;
  if (wheel)
    for (const auto& reel : wheel->reels) grid.push_back(reel->symbols);
  grid.resize(kColumns);
  for (std::vector<int>& column : grid) column.resize(kRows);
  return grid;
}

// ---- Setting up ---

void LinkView::OnInit() {
  base_ = AddLinkBaseSpins(*node);
  free_ = AddLinkFreeSpins(*node);
  hearts_ = hearts->Add<Hearts>();
  MachineView::OnInit();
  bonus_ = AddLinkBonus(*node, BoardAt(LinkBoard));
  jackpots_ = jpNode->Add<JackpotBar>();
  jackpots_->FillFromLayout();
  jackpots_->freezes = JackpotBar::WithBoard;
  glass_ = node->Add<CellGlass>();
  wheel_ = sideWheel->Add<SideWheel>();
  wheel_->Init(BoardAt(FreeBoard),
               {kCoin, kCoin + 1, kFire, kCoin + 4, HasSecretRaises() ? kWithJackpot + 2 : kCoin + 2, kCoin + 9});
  character_.emplace(host.Get());
  if (CanTapHost())
    host->node->GetOrAdd<Button>()->Click([this] {
      if (character_->IsIdle()) character_->Play("play");
    });
  FollowBetChanges(*node->GetOrAdd<Hearts>(), [this](std::int64_t, bool) {
    if (State() != FeatureNone || Shown() != BaseBoard) return;
    HideColumnWins();
    ShowKeptReels();
    ShowHeld();
  });
  Listen<RspNotifyCommonSpinErrorEvent>([this](const RspNotifyCommonSpinErrorEvent&) {
    // Shows the coins and hearts from before the spin again, as a failed spin costs none
    if (State() == FeatureNone) ShowHeld();
  });
}

// Makes the boards. All coins share one picture, and each jackpot has its own.
std::vector<Ref<SlotGame>> LinkView::MakeBoards() {
  std::vector<Symbol> symbols;
  for (const int id : kSymbols) symbols.push_back(SymbolOf(number, id, TypeOf(id), id));
  auto boards = BoardsOf(kBoards, places, symbols);
  for (const Ref<SlotGame>& board : boards)
    SetSymbolFactory(*board, [this](int id) {
      const Worth worth = coins.Of(id);
      const int look = worth.jackpot < 0   ? kCoin
                       : worth.tenths == 0 ? coins.firstJackpot + worth.jackpot
                                           : 4000 + 1000 * worth.jackpot;
      return SymbolOf(number, id, TypeOf(id), look);
    });
  const MachineLook* const look = LookOf(std::stoi(number));
  for (const int board : {BaseBoard, FreeBoard}) {
    SlotGame& reels = *boards[std::size_t(board)];
    auto* const columns = reels.node->Add<HeldColumns>();
    columns->Init(reels, look ? look->bed : Color{0, 0, 0, 1});
    columns_[std::size_t(board)] = columns;
    columns->onEnclosed = [this] { Play("land_line"); };
    reels.onReelStop = [this, columns](int reel) { Landed(*columns, reel); };
  }
  return boards;
}

// Keeps the coins that have landed on this reel. In the base game, hearts count the spins until the coins vanish.
void LinkView::Landed(HeldColumns& columns, int reel) {
  const auto links = [&] { return std::ranges::count(columns.Coins()[std::size_t(reel)], kFire); };
  const auto before = links();
  const bool hasNew = columns.Land(reel) > 0, isFull = IsFull(columns.Coins(), reel);
  if (State() == FeatureMainGame && !isFull) {
    if (hasNew) hearts_->Show(reel, kHearts);
    if (hearts_->Of(reel) == 0) {
      hearts_->Show(reel, 0);
      columns.Clear(reel);
    }
  }
  if (!hasNew || (isFull && OnColumnFull(reel))) return;
  Play(State() == FeatureFreeGame ? "freegame_land" : links() > before ? LinkSound() : "land");
}

MachineState* LinkView::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame ? base_.Get() : feature == FeatureFreeGame ? free_.Get() : bonus_.Get();
}

void LinkView::Play(const std::string& name) const {
  if (!OwnName(name).empty()) SlotSound::Instance().PlaySound(Sound(name));
}

// ---- Around the reels ----

void LinkView::OnBoardShown(int board) {
  if (!wheel_) return;
  hearts->SetActive(board == BaseBoard);
  around->SetActive(board == BaseBoard);
  sideWheel->SetActive(board == FreeBoard);
  const ColumnWins wins = board == FreeBoard ? KeptWins() : ColumnWins(kColumns);
  for (int i = 0; i < kColumns; ++i) ShowColumnWin(i, wins[std::size_t(i)]);
  if (board == BaseBoard) ShowHeld();
}

// Returns the coins that the server has saved for this bet.
Grid LinkView::KeptBoard() const {
  const auto own = OwnMessage<Slot2::RevavoReveThemeInfo>(GetModel<ISlotGameModel>()->MainGame);
  const std::int64_t bet = GetSystem<IBetSystem>()->GetCurBet();
  Grid board;
  for (const auto& row : own->effDial) {
    if (row->bet != bet) continue;
    board.clear();
    for (const auto& column : row->corEffDial) board.push_back(column->elements);
  }
  return board;
}

// Fills the reels with the saved coins, and with plain symbols between the coins.
void LinkView::ShowKeptReels() {
  constexpr int kPlainSymbols = 7;  // symbols 1 to 7 are plain
  SlotGame& reels = BoardAt(BaseBoard);
  if (reels.InSpin) return;
  LoadReels(reels, kBoards[BaseBoard].strips, kBoards[BaseBoard].lines);
  Slot2::TWheelInfo wheel;
  Grid kept = KeptBoard();
  kept.resize(kColumns, std::vector<int>(kRows));
  for (std::vector<int>& column : kept) {
    for (int& symbol : column)
      if (symbol == 0) symbol = Random::Int(1, kPlainSymbols + 1);
    wheel.reels.push_back(Slot2::TReelInfo{.symbols = std::move(column)});
  }
  ShowReels(reels, std::move(wheel));
}

void LinkView::ShowHeld() {
  if (Shown() != BaseBoard || !hearts_) return;
  const Grid kept = KeptBoard();
  ColumnsOf(BaseBoard).Show(kept);
  hearts_->Show(kept.empty() ? std::vector<int>() : HeartsLeft(GetSystem<IBetSystem>()->GetCurBet()));
}

// Returns for each column the number of spins until its coins vanish. If the reply lacks this bet, uses its first bet.
std::vector<int> LinkView::HeartsLeft(std::int64_t bet) const {
  const auto own = OwnMessage<Slot2::RevavoReveThemeInfo>(GetModel<ISlotGameModel>()->MainGame);
  std::vector<int> left;
  for (const auto& row : own->effRemainTime)
    if (left.empty() || row->bet == bet) left = row->remainTime;
  left.resize(kColumns);
  return left;
}

// Highlights the column. If the reel turns longer for the column's last coin, highlights only the last empty cell.
void LinkView::LightReel(int reel, int rule, bool isOn) {
  columnLight->SetActive(isOn);
  if (!isOn) return WasQuickStopped() ? glass_->Remove() : glass_->Hide();
  const HeldColumns& columns = ColumnsOf(Shown());
  const int height = kHeights[std::size_t(reel)];
  const float cell = columns.CellSize();
  const auto free = rule == ForLastCoin ? LastFree(columns.Coins(), reel) : std::nullopt;
  const Cell top = free.value_or(Cell{reel, kRows - height}), low = free.value_or(Cell{reel, kRows - 1});
  columnLight->SetPosition((columns.PlaceOf(top) + columns.PlaceOf(low)) * 0.5F);
  columnLight->SetSize({cell * 1.1F, cell * (free ? 1.1F : float(height))});
  if (free && MagnifiesLastCell()) glass_->Show(columns.PlaceOf(*free));
}

void LinkView::ShowColumnWin(int column, std::int64_t win) {
  Text& text = *columnWins[column];
  text.node->Parent()->SetActive(win > 0);
  DarkenColumnWin(column, 1);
  text.SetText(::Coins::TransSymbolValue(win, 3));
}

// `light`: 1 for a win that isn't paid yet, less for a paid one
void LinkView::DarkenColumnWin(int column, float light) {
  Text& text = *columnWins[column];
  text.color.a = light;
  text.node->Parent()->Get<Image>()->color = {light, light, light, 1};
}

void LinkView::HideColumnWins() {
  for (int i = 0; i < kColumns; ++i) ShowColumnWin(i, 0);
}

Task<> LinkView::PayColumnWin(int column, std::int64_t coins) {
  constexpr float kShowTime = 0.5F, kFlightTime = 0.967F, kJoinTime = 0.1F, kRollTime = 0.6F, kPaidLight = 0.5F;
  if (MachineState::IsStepSkipped()) {
    ShowColumnWin(column, 0);
    co_return TurnTotal::AddPart(coins);
  }
  const Node& plate = *columnWins[column]->node->Parent();
  if (IsColumnWinHeardFirst()) Play("total_result");
  co_await WaitTimeAsync(kShowTime);
  if (!IsColumnWinHeardFirst()) Play("total_result");
  if (Node* const total = TotalOfBar()) FlyCopy(plate, plate.Position(), *total, {}, kFlightTime);
  DarkenColumnWin(column, kPaidLight);  // a paid win stays on its column until the next spin
  co_await WaitTimeAsync(kFlightTime);
  OnColumnWinPaid();
  co_await WaitTimeAsync(kJoinTime);
  TurnTotal::AddPart(coins);
  co_await WaitTimeAsync(kRollTime);
}

static constexpr const char* kColumnWins = "FgFireLinkWin";

LinkView::ColumnWins LinkView::KeptWins() const {
  auto wins = LoadMachineData<ColumnWins>(kColumnWins);
  wins.resize(kColumns);
  return wins;
}
void LinkView::KeepColumnWin(int column, std::int64_t coins) const {
  ColumnWins wins = KeptWins();
  wins[std::size_t(column)] = coins;
  SaveMachineData(kColumnWins, wins);
}
void LinkView::ForgetColumnWins() const { SaveMachineData(kColumnWins, ColumnWins()); }

// Shows the machine's own effect before the big-win celebration.
Task<> LinkView::BigWinEffect() {
  constexpr float kShowTime = 3, kPauseAtTurnsEnd = 2.333F;
  co_await AfterTransition();
  SlotSound::Instance().DealMusic_MuteLoopMusic();
  Play("reward_transition");
  character_->Play("play2");
  ShakePosition(*node, kShowTime, {10, 10, 0});
  StartRoutine(ShowEffectFor(*bigPrize, kShowTime));
  After(kShowTime, [this] {
    SlotSound::Instance().StopSound(Sound("reward_transition"));
    SlotSound::Instance().DealMusic_OutMuteLoopMusic();
  });
  co_await WaitTimeAsync(State() == FeatureNone ? kPauseAtTurnsEnd
                                                : (*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"]);
}

void LinkView::PreviewEffect() {
  constexpr float kShowTime = 3.5F;
  if (MutesForPreview()) SlotSound::Instance().DealMusic_MuteLoopMusic();
  Play("freegame_transition");
  FadeIn(*preview);
  After(kShowTime, [this] {
    FadeOut(*preview);
    SlotSound::Instance().StopSound(Sound("freegame_transition"));
    if (MutesForPreview()) SlotSound::Instance().DealMusic_OutMuteLoopMusic();
  });
}

std::optional<Transition> LinkView::FreeGamesTransition() const {
  return Transition{.effect = "Effect_Theme" + number + "_FG_ZC", .sound = Sound("flower_transition")};
}

Task<> LinkView::ShowFirstCoin(Node& held) {
  constexpr float kNextDelay = 0.3F;
  held.SetActive(true);
  PunchScale(held, {0.3F, 0.3F, 0}, kNextDelay, 1);
  Play("bonus_land");
  co_await MachineState::SkippableWait(kNextDelay);
}

Task<> LinkView::OnCoinsShown() { co_await WaitTimeAsync(1); }

// ---- Paying ----

std::vector<Prize> LinkView::PrizesOf(const Grid& board, int column, int fromRow, std::int64_t bet,
                                      JackpotWins& jackpots) const {
  std::vector<Prize> prizes;
  for (int y = fromRow; y < kRows; ++y) {
    const int symbol = board[std::size_t(column)][std::size_t(y)];
    if (symbol <= kFire) continue;
    Prize prize{.at = {column, y}, .coins = CoinsOf(symbol, bet), .jackpot = jackpots.Next(coins.Of(symbol).jackpot)};
    if (prize.Worth() > 0) prizes.push_back(std::move(prize));
  }
  return prizes;
}

void LinkView::SetPaying(bool isPaying) {
  isPaying_ = isPaying;
  MachineState::ResetSkip();
}
void LinkView::Stopped() const {
  if (isPaying_ && StopPaysRest()) MachineState::SkipStep();
}

constexpr float kCoinPause = 0.3F;  // seconds from a coin that is paid to the next one

Task<> LinkView::PayCoins(std::vector<Prize> prizes, SavedProgress<>& paid, PrizeSequence walk) {
  // True if STOP was pressed while an earlier column was paid. Then this column's animations are skipped, too.
  bool isHurried = MachineState::IsStepSkipped();
  std::int64_t beside = 0;  // what a jackpot coin pays in coins, besides its jackpot
  const auto note = [&](const Prize& prize) { beside = prize.jackpot ? prize.coins : 0; };
  const auto show = [&](Prize prize) {
    if (std::exchange(isHurried, false)) MachineState::SkipStep();
    note(prize);
    return walk.show(std::move(prize));
  };
  const auto passed = [&](const Prize& prize) {
    note(prize);
    if (walk.passed) walk.passed(prize);
  };
  co_await PayPrizes(std::move(prizes), paid,
                     {.show = show,
                      .pay = [&](std::int64_t coins) { walk.pay(coins + beside); },
                      .passed = passed,
                      .pauseTime = kCoinPause});
  if (isHurried) MachineState::SkipStep();
}

CoinPayment LinkView::PaymentTo(Node* total, std::function<Node*(Cell at)> coin) const {
  constexpr float kArrivalTime = 0.3F;
  return {.machine = number,
          .to = total,
          .flyInterval = kArrivalTime,
          .coin = std::move(coin),
          .flightSound = CoinFlightSound(),
          .arrivalSound = PaidCoinSound(0)};
}

Task<> LinkView::ShowPaid(CoinPayment payment, Prize prize) {
  const auto jackpot = std::exchange(prize.jackpot, {});
  if (MachineState::IsStepSkipped()) {
    payment.coin(prize.at);
    if (!jackpot) co_return;
    SendCommand<ReSetJpCommand>(jackpot->jpId);
    co_return UnseenJackpots::MarkSeen(jackpot->jpWin);
  }
  if (jackpot) {
    const bool isBonus = State() == FeatureBonusGame;
    isBonus ? SlotSound::Instance().DealMusic_MuteLoopMusic() : RingForJackpot();
    co_await jackpots_->HighlightJackpot(jackpot->jpId);
    if (isBonus && RingsInBonus()) {
      RingForJackpot();
      co_await WaitTimeAsync(payment.rings);
    }
    co_await ShowJackpot(jackpot);
  }
  co_await ShowPrize(std::move(payment), std::move(prize));
}

Task<> LinkView::PayColumn(HeldColumns& columns, int column, JackpotWins& jackpots, std::int64_t bet) {
  constexpr float kCountTime = 0.5F;
  if (&columns == &ColumnsOf(BaseBoard)) hearts_->Show(column, 0);
  CoinPayment payment = PaymentTo(TotalOfBar(), [&columns](Cell at) {
    columns.MarkPaid(at);
    return columns.At(at);
  });
  SavedProgress<> paid("ColumnPaid" + std::to_string(column));
  int coin = 0;
  const auto show = [&](Prize prize) {
    payment.arrivalSound = PaidCoinSound(++coin);
    return ShowPaid(payment, std::move(prize));
  };
  const auto passed = [&](const Prize& prize) { ++coin, columns.MarkPaid(prize.at); };
  co_await PayCoins(
      PrizesOf(columns.Coins(), column, 0, bet, jackpots), paid,
      {.show = show, .pay = [](std::int64_t coins) { TurnTotal::AddPart(coins, true, kCountTime); }, .passed = passed});
  columns.Retire(column);
}
