// The bonus: coins stay on the board while the other cells spin. If one coin is a train, a second, small board is
// played around the train.

#include "protocol/Theme1053.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/hold_spins.h"
#include "slot/board/sticky_cells.h"
#include "slot/events/bars.h"
#include "slot/machine/boards.h"
#include "slot/machine/celebration.h"
#include "slot/machine/coin_chest.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/hold_spins.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10053/ring.h"
#include "themes/theme10053/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10053 {

namespace {

std::optional<Cell> TrainOn(const Grid& board) {
  for (int x = 0; x < int(board.size()); ++x)
    for (int y = 0; y < int(board[std::size_t(x)].size()); ++y)
      if (board[std::size_t(x)][std::size_t(y)] == kTrain) return Cell{x, y};
  return {};
}

// A whole bonus, from the server's reply.
// - boards: the large board after each spin
// - rings: the small board after each spin, with its cells in a ring; empty if there is no small board
struct Course {
  msg::Sub<Slot2::TBonusGame> game;
  std::vector<Grid> boards, rings;
  // The first `ofBoards` prizes are jackpots for full boards. Then follows one prize for each coin.
  std::vector<Prize> prizes;
  int ofBoards = 0;

  explicit Course(const msg::Sub<Slot2::TBonusGame>& played);
  std::int64_t RingCoins() const;
  bool HasTrain() const { return !rings.empty() && TrainOn(boards.back()); }
};

Course::Course(const msg::Sub<Slot2::TBonusGame>& played) : game(played) {
  const auto own = OwnMessage<Slot2::TTrainBonusGame>(game);
  boards = GridsOf(own->themeRespin);
  if (boards.empty()) throw std::runtime_error("a hold-and-spin without a board");
  for (const auto& ring : own->trainRepin) {
    std::vector<int> coins(ring->symbols.begin(), ring->symbols.end());
    for (int& coin : coins)
      if (coin > kTrain) coin += kCoin - kTrain;  // the small board numbers its coins differently
    rings.push_back(AroundTheTrain(coins));
  }
  JackpotWins wins(game->jpWin);
  if (EmptyCells(boards.back()) == 0) prizes.push_back({.at = {-1, -1}, .jackpot = wins.Next(kGrand)});
  if (HasTrain() && EmptyCells(rings.back()) == 0) prizes.push_back({.at = {-1, -1}, .jackpot = wins.Next(kFortune)});
  ofBoards = int(prizes.size());
  const std::optional<Cell> train = TrainOn(boards.back());
  for (int x = 0; x < int(boards.back().size()); ++x)
    for (int y = 0; y < int(boards.back()[std::size_t(x)].size()); ++y) {
      const int symbol = boards.back()[std::size_t(x)][std::size_t(y)];
      if (symbol == 0) continue;
      prizes.push_back({.at = {x, y},
                        .coins = train == Cell{x, y} ? RingCoins() : game->bet * TenthsOf(symbol) / 10,
                        .jackpot = wins.Next(JackpotOf(symbol))});
    }
}

std::int64_t Course::RingCoins() const {
  int tenths = 0;
  if (!rings.empty())
    for (const std::vector<int>& column : rings.back())
      for (const int coin : column) tenths += TenthsOf(coin);
  return game->bet * tenths / 10;
}

class TrainBonus : public HoldSpins {
 public:
  Ref<Ring> ring;
  TrainBonus() {
    presentation = {.board = LinkBoard,
                    .music = "respingame_bgm",
                    .pace = {.column = 0, .cell = 0.2F},
                    .startDelay = 0.133F,
                    .pauseTime = 2.167F,
                    .ends = kLandTime,
                    .musicDelay = 0.3F,
                    .reopensOnReturn = true};
  }

 private:
  static constexpr float kLandTime = 2.167F;  // seconds after the last spin
  Element<Node> lastCell{*this, "LastCell"}, coinCount{*this, "CoinCount"};
  Element<Text> textCoins{*this, "TextCoinCount"};
  Element<Button> buttonCollect{*this, "reSpinCollectButton"};

  UITheme_10053& Theme() const { return static_cast<UITheme_10053&>(View()); }
  void OnInit() override {
    HoldSpins::OnInit();
    chest_ = node->Add<CoinChest>();
    buttonCollect->Click([this] { OnStopPressed(); });
  }
  void OnFrame() override { buttonCollect->Show(chest_->CanSkip() && !IsStepSkipped()); }
  std::vector<Grid> Boards() const override { return Course(SlotModel().BonusGame).boards; }
  Task<> Enter(StepContext now) override;
  Task<> Open() override;
  void Begin(StepContext now) override;
  void Landed(Cell at, int symbol, Node& held) override;
  Task<> Ready(int shown) override;
  Task<> Pay() override;
  Task<> End() override;

  void OnStopPressed() override {
    if (chest_->CanSkip()) SkipStep();
  }

  Task<> KeepMoving();
  void ShowTopBar(bool isShown) {
    constexpr float kMoveTime = 0.3F;
    SendCommand<TopBottomMoveDisappearCommand>(
        TopBottomMoveDisappearEvent{.Disappear = !isShown, .DisappearTime = kMoveTime, .Type = 1, .IsTop = true});
  }
  Task<> WinBoard(const Course& course, int which, CellBoard& full, float seconds);
  Task<> PlayRing(const Course& course);
  Task<> ToRing();
  Node* ShowTrain(const Course& course);
  void MakeItACoin(const Course& course);
  Task<> Collect(const Course& course);
  void CountCoins() {
    constexpr int kCells = 15;
    textCoins->SetText(std::to_string(kCells - cells->OpenCells()) + " / " + std::to_string(kCells));
  }

  bool hasSpun_ = false;
  RoutineId moving_;
  SavedProgress<> ring_{"ReSpinRing"};
  Ref<CoinChest> chest_;
};

Task<> TrainBonus::Enter(StepContext now) {
  if (!SlotModel().BonusGame->jpShow.empty()) co_return co_await HoldSpins::Enter(now);
  co_await Collected(FeatureBonusGame);  // a faulty reply without jackpots: pays the bonus without showing it
  TurnTotal::AddRemaining();
  View().ContinueTurn(now.isReEnter);
}

Task<> TrainBonus::Open() {
  constexpr float kPause = 0.5F;
  SlotSound::Instance().StopAllLoopMusic();
  Play("respin_star");
  Play("GOLDEN_LINK_RESPIN_AWARDED");
  co_await ShowDialog({.panel = "UIBonusDialog_10053"});
  co_await WaitTimeAsync(kPause);
  co_await Cover({.effect = "Effect_10053_Bonus", .sound = "th10053_respin_transition"});
}

void TrainBonus::Begin(StepContext now) {
  HoldSpins::Begin(now);
  cells->onEmpty = [](Cell) { SlotSound::Instance().PlayReelStopWithInterval(kReelSound); };
  coinCount->SetActive(true);
  CountCoins();
  hasSpun_ = false;
  constexpr float kShineTime = 0.8F;
  chest_->Init(*cells,
               {.hit = "th10053_coin_hit",
                .jackpotHit = "th10053_jackpot_hit",
                .opens = 1.5F,
                .pauseTime = 2,
                .flightTime = 0,
                .flyInterval = 0.85F,
                .announce = [this](int jackpot) { return Theme().jackpots->HighlightJackpot(jackpot, kShineTime); },
                .seen = 1,
                .fadesWhenPaid = true,
                .startsEmpty = true});
  chest_->Hide();
  StopRoutine(moving_);
  moving_ = StartRoutine(KeepMoving());

  constexpr float kReturnPause = 1;
  const Course course(SlotModel().BonusGame);
  const bool isAmidRing = now.isReEnter && ring_.Get() > 0 && ring_.Get() < int(course.rings.size());
  presentation.ends = isAmidRing ? 0 : now.isReEnter && IsOver(place_.Get()) ? kReturnPause : kLandTime;
  if (!isAmidRing) return;
  coinCount->SetActive(false);
  View().ShowBoard(RingBoard);
  ring->Show(course.rings, ring_.Get());
}

// Lets all coins on the board beat now and then.
Task<> TrainBonus::KeepMoving() {
  constexpr float kInterval = 2, kBeatTime = 0.5F;
  while (true) {
    co_await WaitTimeAsync(kInterval);
    for (const auto& [at, symbol] : cells->Held().All())
      if (Node* const coin = symbol == kTrain ? nullptr : cells->Held().At(at))
        PunchScale(*coin, {0.1F, 0.1F, 0}, kBeatTime, 1);
  }
}

// --- The spins ---

void TrainBonus::Landed(Cell at, int symbol, Node& held) {
  HoldSpins::Landed(at, symbol, held);
  CountCoins();
  if (symbol == kTrain)
    Play("scatter_train");
  else
    SlotSound::Instance().PlaySoundWithInterval("th10053_respin_scatter", 1);
}

Task<> TrainBonus::Ready(int shown) {
  constexpr float kFadeTime = 0.1F, kLowVolume = 0.6F;
  SlotSound& sound = SlotSound::Instance();
  lastCell->SetActive(false);
  EndLastCellSound("respin_last");
  if (std::exchange(hasSpun_, true)) sound.DealMusic_FadeLoopMusic(kFadeTime, kLowVolume);
  co_await HoldSpins::Ready(shown);
  sound.DealMusic_OutMuteLoopMusic();
  if (!IsOver(shown) && FrameLast(*lastCell)) PlayLastCellSound("respin_last");
}

// --- Payment ---

Task<> TrainBonus::Pay() {
  constexpr float kDanceTime = 1.8F;
  const Course course(SlotModel().BonusGame);
  if (EmptyCells(course.boards.back()) == 0) {
    if (paid_.Get() == 0) Play("respin_grand");
    co_await WinBoard(course, 0, *cells, kDanceTime);
  }
  coinCount->SetActive(false);
  SlotSound::Instance().StopAllLoopMusic();
  if (course.HasTrain()) co_await PlayRing(course);
  co_await Collect(course);
}

Task<> TrainBonus::Collect(const Course& course) {
  constexpr float kPause = 1, kPassTime = 2;
  Play("respin_transition");
  co_await WaitTimeAsync(kPause);
  Play("train_transition");
  Theme().PassBy().Detach();
  co_await WaitTimeAsync(kPassTime);
  PlayMusic("train_loop");
  co_await chest_->Fill(course.prizes, paid_);
}

// Collects the bonus's win, and counts up the total.
Task<> TrainBonus::End() {
  constexpr float kPause = 0.683F, kRollTime = 15;
  StopRoutine(moving_);
  co_await Collected(FeatureBonusGame);
  Play("respin_end");
  co_await WaitTimeAsync(kPause);
  TurnTotal::AddRemaining(true, kRollTime);
  chest_->Hide();
}

// --- Full boards, and the train ---

static void Dance(CellBoard& board, bool on) {
  for (const auto& [at, symbol] : board.Held().All())
    if (Node* const coin = board.Held().At(at))
      if (auto* const moving = coin->Get<AbstractSlotSymbolAnim>()) on ? moving->OnShowWin() : moving->OnHideWin();
}

// Shows the jackpot for a full board, unless the player has seen it before a re-entry.
Task<> TrainBonus::WinBoard(const Course& course, int which, CellBoard& full, float seconds) {
  constexpr float kShowTime = 1;
  if (paid_.Get() > which || which >= course.ofBoards) co_return;
  const WonJackpot won = course.prizes[std::size_t(which)].jackpot;
  if (!won) co_return;
  if (!won.isTold) {
    Dance(full, true);
    co_await WaitTimeAsync(seconds);
    Dance(full, false);
    Theme().jackpots->HighlightJackpot(won->jpId).Detach();
    co_await ShowJackpot(won);
    co_await WaitTimeAsync(kShowTime);
  }
  paid_.Set(which + 1);
}

Task<> TrainBonus::PlayRing(const Course& course) {
  constexpr float kDanceTime = 2, kPause = 0.6F;
  // The ring is a second, small board. `ring_`: the player's progress through its spins.
  const int over = int(course.rings.size());
  if (ring_.Get() < over) {
    if (ring_.Get() == 0) co_await ToRing();
    View().ShowBoard(RingBoard);
    ShowTopBar(false);
    PlayMusic("bonusgame_bgm");
    co_await ring->Play(course.rings, ring_);
    SlotSound::Instance().StopAllLoopMusic();
    if (EmptyCells(course.rings.back()) == 0) co_await WinBoard(course, course.ofBoards - 1, ring->Cells(), kDanceTime);
    co_await ring->Gather(course.game->bet);
    ring_.Set(over);
    co_await ring->Leave([&] { return ShowTrain(course); });
    ShowTopBar(true);
  } else {
    ShowTrain(course);
  }
  MakeItACoin(course);
  co_await WaitTimeAsync(kPause);
}

// The train crosses the screen. Then a curtain falls, and a small board appears, with its cells in a ring.
Task<> TrainBonus::ToRing() {
  constexpr float kPause = 2, kPassTime = 1.25F;
  Play("feature_transition");
  co_await WaitTimeAsync(kPause);
  Theme().PassBy().Detach();
  co_await WaitTimeAsync(kPassTime);
  co_await Cover({.effect = "Effect_10053_Ring", .sound = "", .coverTime = 1});
}

Node* TrainBonus::ShowTrain(const Course& course) {
  View().ShowBoard(LinkBoard);
  cells->Show(course.boards.back());
  return cells->Held().At(*TrainOn(course.boards.back()));
}

void TrainBonus::MakeItACoin(const Course& course) {
  constexpr int kDigits = 3;
  Node* const coin = cells->Held().Put(*TrainOn(course.boards.back()), kCoin);
  if (!coin) return;
  coin->FindDeep("Amount")->Get<Text>()->SetText(Coins::TransSymbolValue(course.RingCoins(), kDigits));
  PunchScale(*coin, {0.4F, 0.4F, 0}, 0.5F, 1);
}

}  // namespace

MachineState* AddBonus(UITheme_10053& view) {
  auto* const bonus = view.node->Add<TrainBonus>();
  SlotGame& board = view.BoardAt(LinkBoard);
  bonus->cells = &AddCellBoard(board, 5, 3, 1021);
  bonus->ring = view.node->Add<Ring>();
  bonus->ring->Init(view.BoardAt(RingBoard));
  return bonus;
}

}  // namespace Theme10053
