// The bonus: train cars land, and adjacent cars join into blocks. At the end, all blocks pay.

#include "engine/frame.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "protocol/Theme1080.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/hold_spins.h"
#include "slot/bars/bottom_bar.h"
#include "slot/events/bars.h"
#include "slot/machine/boards.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/flights.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/spins_left.h"
#include "slot/machine/turn_total.h"
#include "slot/picks/taps.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10080/cargo_board.h"
#include "themes/theme10080/train.h"
#include "themes/theme10080/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10080 {

namespace {

constexpr float kRollTime = 0.5F;  // seconds in which the total counts up a block's value

struct Look {
  const char *start, *end, *sound;  // start and end: dialogs; sound: the voice at the start
};
constexpr Look kLooks[] = {{"Effect_10070_respin_start1", "Effect_10070_respin_end1", "Respin"},
                           {"Effect_10070_respin_start3", "Effect_10070_respin_end3", "DoubleRespin"},
                           {"Effect_10070_respin_start2", "Effect_10070_respin_end2", "ExpandRespin"},
                           {"Effect_10070_respin_start4", "Effect_10070_respin_end4", "SuperRespin"}};

// The payment for a block of joined train cars.
struct Step {
  int half = 0;  // 0: on the lower board; 1: on the upper one
  Cell at;
  Shape shape;
  std::int64_t coins = 0;
  std::vector<Load> loads;
  bool IsLarge() const { return shape.train != 0; }
};

class CargoBonus : public MachineState {
 public:
  // First the lower and the upper board with five columns, then the lower and the upper board with seven.
  std::array<Ref<CargoBoard>, 4> all;
  Ref<Train> train;

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override;

 private:
  Element<Node> spins{*this, "BonusSpins"}, callTrain{*this, "CallTrain"}, loopTrain{*this, "LoopTrain"};
  Element<Text> textSpins{*this, "TextBonusSpins"};
  Element<Button> callButton{*this, "CallButton"};

  UITheme_10080& Theme() const { return static_cast<UITheme_10080&>(View()); }
  void Read();
  Grid ColumnsOf(const Grid& board, int half) const;
  // Shows a spin in which bonus symbols land. Used if the player chose the bonus in a dialog.
  Task<> ShowChosen();
  Task<> Begin(bool isReEnter);
  Task<> Double();
  void Close();
  Task<> AddColumns(const Grid& board);
  Task<> PlaySpins();
  void JoinAll(const Grid& board);
  void ShowWords(const char* words);  // shows a text in place of the number of spins
  void ShowSpins(int shown);
  void CountInBar(int shown);  // shows the number of the spin in the bottom bar

  std::vector<Step> Steps() const;
  Task<> Pay();
  Task<> PayAll(const std::vector<Step>& steps, int half, bool areLarge);
  void ShowPaid(const Step& step);
  Task<> Burst(Step step);
  Task<> BringTrain(Step step);
  Task<> CallTrains();
  Task<> SendTrainAway();  // the train that waits above the board leaves
  // Moves one board to the trains, and hides the other board.
  // - `half`: the board; -1: shows both boards again
  // - `isSeen`: true if the move is animated
  Task<> MoveToTrains(int half, bool isSeen);
  void MoveBoard(int half, float y, float seconds);
  void End();

  int kind_ = 1;
  Boards layout_;
  std::vector<Grid> boards_;
  std::vector<Ref<CargoBoard>> halves_;
  std::vector<float> homes_;
  std::vector<Ref<Node>> doors_;
  SavedProgress<> place_{"ReSpin"}, paid_{"ReSpinPaid"};
};

void CargoBonus::Read() {
  const auto own = OwnMessage<Slot2::TZizovozaRarerBonusGame>(SlotModel().BonusGame);
  kind_ = std::clamp(int(*own->type), 1, int(std::size(kLooks)));
  layout_ = Boards::Of(kind_);
  boards_ = GridsOf(own->themeRespin);
  if (boards_.empty()) throw std::runtime_error("a bonus without a board");
  for (Grid& board : boards_) {
    board.resize(std::size_t(layout_.columns * layout_.boards));
    for (std::vector<int>& column : board) column.resize(kRows);
  }
  boards_ = UntilOver(std::move(boards_), {.spins = kSpins, .landed = HoldRules::OnlyStays});
  const std::size_t first = layout_.columns > 5 ? 2 : 0;
  halves_ = {all[first]};
  if (layout_.boards > 1) halves_.push_back(all[first + 1]);
}

// Returns the columns of one board. The server lists the upper board first.
Grid CargoBonus::ColumnsOf(const Grid& board, int half) const {
  const int from = (layout_.boards - 1 - half) * layout_.columns;
  return {board.begin() + from, board.begin() + from + layout_.columns};
}

Task<> CargoBonus::Enter(StepContext now) {
  Read();
  if (!now.isReEnter) {
    if (now.from == FeaturePickGame) co_await ShowChosen();
    SlotSound::Instance().StopAllLoopMusic();
    Play("respin_star");
    Play(kLooks[kind_ - 1].sound);
    co_await ShowDialog({.panel = kLooks[kind_ - 1].start});
  }
  co_await Begin(now.isReEnter);
  co_await PlaySpins();
  co_await Pay();
  SlotSound::Instance().StopAllLoopMusic();
  Play("respin_end");
  Play("End");
  co_await ShowDialog({.panel = kLooks[kind_ - 1].end,
                       .kind = FeatureDialog::Collect,
                       .win = SlotModel().BonusGame->bonusWin,
                       .pays = [] { return Collected(FeatureBonusGame); }});
  End();
  if (now.from == FeatureFreeGame) SendCommand<UpdateBottomFreeGameTimeCommand>();  // the bar counts free spins again
  View().ContinueTurn(now.isReEnter);
}

// If the player has chosen the bonus, no bonus symbols have landed yet. Shows a spin in which they land.
Task<> CargoBonus::ShowChosen() {
  constexpr float kShowTime = 1;
  const int side = (layout_.columns - 5) / 2;
  SlotGame& board = View().BoardAt(ChoiceBoard);
  Slot2::TWheelInfo wheel;
  for (int x = 0; x < 5; ++x) {
    Slot2::TReelInfo reel;
    for (const int cell : boards_.front()[std::size_t(x + side)])
      reel.symbols.push_back(cell != 0 ? kBonus : Random::Int(1, 10));
    wheel.reels.push_back(std::move(reel));
  }
  View().ShowBoard(ChoiceBoard);
  board.onReelStop = [&board](int reel) {
    const bool hasBonus = std::ranges::count(board.gameResult.FinalValues.at(std::size_t(reel)), kBonus) > 0;
    SlotSound::Instance().PlaySoundWithInterval(hasBonus ? "th10080_land1" : "reel_stop", 0.1F);
  };
  co_await SpinSideBoard(board, {.Wheel = std::move(wheel)});
  ShowMoving(board, [](const ResultSymbol& at) { return at.SymbolType == SymbolType::Bonus; });
  co_await WaitTimeAsync(kShowTime);
}

// --- The boards ---

Task<> CargoBonus::Begin(bool isReEnter) {
  constexpr float kAboveBoard = 92;
  const int first = std::min(place_.Get(), int(boards_.size()) - 1);
  View().ShowBoard(layout_.columns > 5 ? SevenColumns : FiveColumns);
  View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  if (const auto bar = UIKit::GetPanel<UIBottomNormalNode>()) bar->ForceShowFreeType();
  CountInBar(first);
  const float scale = layout_.columns > 5 ? 0.8F : layout_.boards > 1 ? 0.88F : 1.13F;
  homes_.clear();
  for (int half = 0; half < int(halves_.size()); ++half) {
    constexpr float kBottomY = -332, kDistance = 12;
    CargoBoard& board = *halves_[std::size_t(half)];
    board.frame->scale = {scale, scale, 1};
    homes_.push_back(kBottomY + float(half) * (board.frame->Size().y * scale + kDistance));
    MoveBoard(half, homes_.back(), 0);
    board.frame->SetActive(true);
    if (half > 0) board.board->ControlShow(true);
    if (isReEnter)
      board.Show(ColumnsOf(boards_[std::size_t(first)], half));
    else
      board.Begin(ColumnsOf(boards_[std::size_t(first)], half));
  }
  const float rails = homes_.front() + halves_.front()->frame->Size().y * scale + kAboveBoard;
  Tweens::Kill(loopTrain.Get());
  loopTrain->anchoredPosition = {0, rails};
  train->LayRails(rails);
  loopTrain->SetActive(halves_.size() == 1 && paid_.Get() == 0);
  if (!isReEnter) {
    spins->SetActive(false);
    if (layout_.columns > 5) Close();
    if (layout_.boards > 1) co_await Double();
    if (layout_.columns > 5)
      co_await AddColumns(boards_[std::size_t(first)]);
    else
      JoinAll(boards_[std::size_t(first)]);
  }
  ShowSpins(first);
  SlotSound::Instance().DealMusic_EnterBonusGame("th10080_respingame_bgm");
  if (isReEnter) spins->SetActive(first + 1 < int(boards_.size()));  // hidden if only the payment is left
}

// Adds the second board, which appears above the first one.
Task<> CargoBonus::Double() {
  constexpr float kStartDelay = 0.7F, kTellTime = 0.3F, kEntryTime = 1, kPause = 1;
  Node& upper = *halves_[1]->frame;
  upper.GetOrAdd<CanvasGroup>()->alpha = 0;
  co_await WaitTimeAsync(kStartDelay);
  ShowWords("A SECOND BOARD!");
  Play("respin_double");
  co_await WaitTimeAsync(kTellTime);
  FadeTo(upper, 1, kEntryTime);
  co_await WaitTimeAsync(kEntryTime + kPause);
}

// Covers the first and the last column with doors, which `AddColumns` opens.
void CargoBonus::Close() {
  for (const Ref<CargoBoard>& half : halves_)
    for (const float side : {-1.F, 1.F}) {
      const float cell = half->frame->Size().x / float(layout_.columns);
      Image* const door =
          AddImage(half->frame.Get(), "Door", {cell, half->frame->Size().y}, Resources::Load<Sprite>("meter_red"));
      door->keepAspect = false;
      door->node->anchoredPosition = {side * cell * 3, 0};
      doors_.push_back(door->node);
    }
}
Task<> CargoBonus::AddColumns(const Grid& board) {
  constexpr float kCloseTime = 1, kOpenTime = 1, kPause = 1;
  ShowWords("TWO MORE COLUMNS!");
  co_await WaitTimeAsync(kCloseTime);
  Play("respin_transition");
  for (const Ref<Node>& door : doors_) ScaleTo(*door, 0, kOpenTime)->SetEase(Ease::InQuad);
  co_await WaitTimeAsync(kOpenTime);
  for (const Ref<Node>& door : std::exchange(doors_, {})) door->DestroyLater();
  JoinAll(board);
  co_await WaitTimeAsync(kPause);
}

void CargoBonus::JoinAll(const Grid& board) {
  for (int half = 0; half < int(halves_.size()); ++half)
    halves_[std::size_t(half)]->JoinCars(ColumnsOf(board, half)).Detach();
}

Task<> CargoBonus::PlaySpins() {
  constexpr float kStartDelay = 2, kPayDelay = 3, kLandTime = 0.667F, kPause = 1;
  constexpr float kFadeTime = 0.2F, kMusicVolume = 0.6F;  // after each spin, the music fades to this volume
  co_await SlotGame::AfterEntryPopUps();                  // after re-entry, loading and pop-ups come first
  co_await WaitTimeAsync(place_.Get() + 1 < int(boards_.size()) ? kStartDelay : kPayDelay);
  for (int next = place_.Get() + 1; next < int(boards_.size()); ++next) {
    place_.Set(next);
    ShowSpins(next);
    std::vector<Task<>> spinning;
    for (int half = 0; half < int(halves_.size()); ++half)
      spinning.push_back(halves_[std::size_t(half)]->Spin(ColumnsOf(boards_[std::size_t(next)], half)));
    for (Task<>& one : spinning) co_await one;
    SlotSound::Instance().DealMusic_FadeLoopMusic(kFadeTime, kMusicVolume);
    co_await WaitTimeAsync(kLandTime);
    JoinAll(boards_[std::size_t(next)]);
    co_await WaitTimeAsync(kPause);
  }
}

void CargoBonus::ShowWords(const char* words) {
  spins->SetActive(true);
  textSpins->SetText(words);
  PunchScale(*textSpins->node, {0.2F, 0.2F, 0}, 0.4F, 1);
}
void CargoBonus::ShowSpins(int shown) {
  const int left = std::max(kSpins - shown, 0);
  spins->SetActive(true);
  textSpins->SetText(SpinsLeftWords(left));
  CountInBar(shown);
}
void CargoBonus::CountInBar(int shown) {
  GetArchitecture().SendEvent(PreUpDateFreeEvent{.remain = std::max(shown, 1), .total = kSpins});
}

// --- Payment ---

// Returns all payments, in this order:
// - small blocks before large ones
// - the lower board before the upper one
// - on each board, the small blocks in order of height
std::vector<Step> CargoBonus::Steps() const {
  const auto& game = SlotModel().BonusGame;
  const auto own = OwnMessage<Slot2::TZizovozaRarerBonusGame>(game);
  std::vector<int> kinds;
  for (const auto& info : own->trainInfo) kinds.push_back(info->type);
  const std::vector<CarBlock> blocks = BlocksOf(boards_.back());
  const std::vector<int> trains = TrainsFor(blocks, kinds);
  std::vector<std::pair<Step, int>> found;
  for (std::size_t i = 0; i < blocks.size(); ++i) {
    const int column = blocks[i].at.x;
    found.push_back({{.half = layout_.boards - 1 - column / layout_.columns,
                      .at = {column % layout_.columns, blocks[i].at.y},
                      .shape = blocks[i].shape,
                      .coins = game->bet * blocks[i].Bets()},
                     trains[i]});
  }
  std::ranges::stable_sort(found, {}, [](const auto& one) {
    const Step& step = one.first;
    return std::tuple(step.IsLarge(), step.half, step.IsLarge() ? 0 : step.shape.size.y);
  });
  JackpotWins wins(game->jpWin);
  std::vector<Step> steps;
  for (auto& [step, number] : found) {
    if (number >= 0)
      for (const int cargo : own->trainInfo[std::size_t(number)]->rewardList) {
        Load load{.coins = game->bet * cargo / 10, .jackpot = wins.Next(JackpotOf(cargo))};
        if (JackpotOf(cargo) >= 0) load.coins = load.jackpot ? *load.jackpot->jpWin : 0;
        step.coins += load.coins;
        step.loads.push_back(std::move(load));
      }
    steps.push_back(std::move(step));
  }
  return steps;
}

Task<> CargoBonus::Pay() {
  constexpr float kPauseBetween = 0.5F, kShowTime = 2;
  spins->SetActive(false);
  const std::vector<Step> steps = Steps();
  const auto paid = steps | std::views::take(paid_.Get());
  // Only trains pay large blocks. So if a large block is already paid, the trains have been called.
  const bool hasCalled = std::ranges::any_of(paid, &Step::IsLarge);
  const int boards = int(halves_.size());
  co_await SendTrainAway();
  for (int half = 0; half < boards; ++half) {
    if (half > 0 && !hasCalled) co_await WaitTimeAsync(kPauseBetween);
    co_await PayAll(steps, half, false);
  }
  if (!hasCalled) co_await WaitTimeAsync(kShowTime);
  if (std::ranges::any_of(steps, &Step::IsLarge)) {
    if (!hasCalled) co_await CallTrains();
    for (int half = 0; half < boards; ++half) {
      const auto isServed = [half](const Step& step) { return step.IsLarge() && step.half == half; };
      co_await MoveToTrains(half, std::ranges::none_of(paid, isServed));
      co_await PayAll(steps, half, true);
    }
    co_await MoveToTrains(-1, true);
    co_await WaitTimeAsync(kShowTime);
  }
  TurnTotal::AddRemaining();
}

// Pays for either the large or the small blocks on one board.
Task<> CargoBonus::PayAll(const std::vector<Step>& steps, int half, bool areLarge) {
  for (int i = 0; i < int(steps.size()); ++i) {
    const Step& step = steps[std::size_t(i)];
    if (step.half != half || step.IsLarge() != areLarge) continue;
    if (i < paid_.Get()) {
      ShowPaid(step);
      continue;
    }
    co_await (areLarge ? BringTrain(step) : Burst(step));
    paid_.Set(i + 1);
  }
}

void CargoBonus::ShowPaid(const Step& step) {
  CargoBoard& board = *halves_[std::size_t(step.half)];
  if (!step.IsLarge()) board.Explode(step.at);
  board.ShowWorth(step.at, step.shape.size, step.coins, int(step.loads.size()));
  TurnTotal::AddPart(step.coins, true, kRollTime);
}

// Bursts a small block, and shows the block's value later. The next block can burst before that.
Task<> CargoBonus::Burst(Step step) {
  constexpr float kWorthDelay = 2.2F, kNextDelay = 0.7F;
  const Ref<CargoBoard> board = halves_[std::size_t(step.half)];
  board->Burst(step.at);
  Play("boom_transition");
  ::After(*board, kWorthDelay, [board, step] {
    board->ShowWorth(step.at, step.shape.size, step.coins);
    TurnTotal::AddPart(step.coins, true, kRollTime);
  });
  co_await WaitTimeAsync(kNextDelay);
}

Task<> CargoBonus::BringTrain(Step step) {
  if (step.loads.empty()) co_return;
  struct Served {
    std::int64_t coins = 0;
    int cars = 0;
  };
  const auto served = std::make_shared<Served>();
  const Ref<CargoBoard> board = halves_[std::size_t(step.half)];
  co_await train->Bring(step.shape.train, step.loads, board->At(step.at), [board, step, served](std::int64_t coins) {
    if (!board) return;
    served->coins += coins;
    const bool isLast = ++served->cars == int(step.loads.size());
    board->ShowWorth(step.at, step.shape.size, served->coins, isLast ? served->cars : 0);
    if (isLast) TurnTotal::AddPart(step.coins, true, kRollTime);
  });
}

Task<> CargoBonus::CallTrains() {
  constexpr float kAutoCallDelay = 5;
  callTrain->SetActive(true);
  co_await AwaitTap({callButton.Get()}, {}, kAutoCallDelay);
  callTrain->SetActive(false);
}

// The train above the board leaves. The bonus continues before the train is out of sight.
Task<> CargoBonus::SendTrainAway() {
  constexpr float kOutsideX = 900, kDriveTime = 5, kPause = 2;
  if (!loopTrain->ActiveSelf()) co_return;
  Play("train_leave");
  AnchorMoveTo(*loopTrain, {kOutsideX, loopTrain->anchoredPosition.y}, kDriveTime)
      ->SetEase(Ease::Linear)
      ->OnComplete([train = loopTrain.Get()] { train->SetActive(false); });
  co_await WaitTimeAsync(kPause);
}

void CargoBonus::MoveBoard(int half, float y, float seconds) {
  Node& frame = *halves_[std::size_t(half)]->frame;
  Tweens::Kill(&frame);
  if (seconds <= 0)
    frame.anchoredPosition.y = y;
  else
    AnchorMoveTo(frame, {frame.anchoredPosition.x, y}, seconds);
}

Task<> CargoBonus::MoveToTrains(int half, bool isSeen) {
  constexpr float kRiseTime = 1, kChangeTime = 1.5F, kOutsideY = 1500;
  if (halves_.size() < 2) co_return;
  const auto move = [&](float seconds) {
    for (int i = 0; i < int(halves_.size()); ++i)
      MoveBoard(i, half < 0 ? homes_[std::size_t(i)] : i == half ? homes_.front() : kOutsideY, seconds);
  };
  if (!isSeen) co_return move(0);
  if (half >= 0) Play(half == 0 ? "train_rise" : "train_change");
  const float seconds = half == 0 ? kRiseTime : kChangeTime;
  move(seconds);
  co_await WaitTimeAsync(seconds);
  move(0);
}

void CargoBonus::End() {
  for (const Ref<CargoBoard>& half : halves_) {
    half->Clear();
    half->frame->SetActive(false);
  }
  if (halves_.size() > 1) halves_.back()->board->ControlHide(true);
}

Task<> TellJackpot(Ref<JackpotBar> jackpots, msg::Sub<Slot2::TJpWin> won) {
  constexpr float kShineTime = 1.167F;
  RingForJackpot();
  co_await jackpots->HighlightJackpot(won->jpId, kShineTime);
  co_await ShowJackpot(won);
}

}  // namespace

MachineState* AddBonus(UITheme_10080& view) {
  auto* const bonus = view.node->Add<CargoBonus>();
  for (int i = 0; i < int(bonus->all.size()); ++i) {
    SlotGame& board = view.BoardAt(FiveColumns + i);
    Node& frame = *board.node->Parent();
    bonus->all[std::size_t(i)] = frame.Add<CargoBoard>();
    bonus->all[std::size_t(i)]->Lay(board, frame, i < 2 ? 5 : 7);
    frame.SetActive(false);
  }
  bonus->train = view.node->Add<Train>();
  bonus->train->onJackpot = [jackpots = view.jackpots](auto won) { return TellJackpot(jackpots, std::move(won)); };
  return bonus;
}

}  // namespace Theme10080
