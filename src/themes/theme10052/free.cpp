// Free games on a board that grows. Coins fall into the bars below the board, and the bars pay at the end.

#include "api/free_games.h"
#include "engine/random.h"
#include "protocol/Theme1052.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/config/config_rows.h"
#include "slot/config/local_cfg.h"
#include "slot/config/machine_data.h"
#include "slot/events/bars.h"
#include "slot/machine/boards.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10052/settlement.h"
#include "themes/theme10052/ui_theme.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using namespace BalloonFair;
using DelayManager::WaitTimeAsync;

namespace Theme10052 {

namespace {

constexpr const char* kSeenColors = "randomWheelReplaceSave";

class FreeSpins_10052 : public FreeSpins {
 public:
  FreeSpins_10052() {
    // A delay above 0 lets free games also show the preview of a large win.
    previewDelay = Pause("MG_win_bonus");
    presentation = {
        .dialog = "UIFreeInDialog_10052",
        .boardTransition =
            Transition{.effect = "Effect_Theme10052_ZC", .sound = "th10052_transition", .exitTime = kExitTime},
        .music = "freegame",
        .startDelay = kExitTime,
        .opensOnce = true,
        .bell = Bell::Always,
        .paysAtPress = true};  // `Close` collects the win, so the base class mustn't collect it again
    lines = {.won = 1.6F, .none = 0.5F, .large = 0};
    rolls = 0.6F;
  }

 private:
  static constexpr float kExitTime = 1.5F;  // seconds in which the transition uncovers the machine
  bool isLastEffect_ = false;
  Element<Node> settlementNode{*this, "Settlement"}, freeWheel{*this, "FreeWheelFace"};

  UITheme_10052& Theme() const { return static_cast<UITheme_10052&>(View()); }
  msg::Sub<Slot2::TFuDaiFreeGame> Message() const { return OwnMessage<Slot2::TFuDaiFreeGame>(SlotModel().FreeGame); }
  Bars::Columns ColumnsFromReply() const {
    const auto told = Message();
    Bars::Columns columns(kReels);
    for (std::size_t i = 0; i < columns.size(); ++i) {
      if (i < told->reelCollect.size()) columns[i].coins = told->reelCollect[i];
      if (i < told->reelTotalMulti.size()) columns[i].tenths = told->reelTotalMulti[i];
    }
    return columns;
  }
  std::int64_t InBars() const {
    std::int64_t coins = 0;
    for (const Column& column : ColumnsFromReply()) coins += SlotModel().FreeGame->bet * column.tenths / 10;
    return coins;
  }

  // --- Start and end ---

  Task<> Open(StepContext now) override;
  Task<> Enter(StepContext now) override;
  Task<> Close(StepContext now) override;

  void OnStopPressed() override {
    if (isLastEffect_) SkipStep();
  }

  // --- A spin ---

  // The reels stop without delay, even after the preview of a large win.
  ReelStopCfg StopOf(int reel, float) const override { return FreeSpins::StopOf(reel, 0); }
  void SpinStart() override {
    FreeSpins::SpinStart();
    RollCoins();
  }
  void LandAll(StepContext now) override {
    SeeColors();
    View().Board().ApplyWinLine(AbstractSlotLocalCfg::instance->GetLineWinConfig(kLines + Message()->nowRowNum));
    FreeSpins::LandAll(now);
  }
  void ReelLands(int reel, bool isQuickStop) override {
    FreeSpins::ReelLands(reel, isQuickStop);
    PlayLanded(View().Board(), reel);
  }
  void RollCoins() const;
  void SeeColors() const;
  Task<> BeforeWin(StepContext now) override;
  Task<> Act(int color);
  Task<> More(int) override { co_return; }  // no dialog: the purple coins show added spins
  Task<> FillBars();
  Task<> CallWheel();
  Task<> Drop(Cell at, int symbol);
  Task<> DropValue(Ref<Node> coin, int column, int symbol);
  Task<> DropRed(Ref<Node> coin, Cell at, int symbol);
  int PartsAt(Cell at) const;
  void ShowOpenedCoins();
  std::int64_t PaidLater(StepContext) override { return SlotModel().FreeGame->freeSpins < 1 ? InBars() : 0; }
};

Task<> FreeSpins_10052::Open(StepContext now) {
  constexpr float kStartDelay = 1, kStrikeTime = 0.65F, kNextDelay = 0.85F;
  constexpr int kMaxAdded = SumOf(4);  // the wheel can win MORE SPINS four times
  SlotSound::Instance().StopAllLoopMusic();
  const bool isSuper = Theme().IsSuper();
  Play("freegame_start");
  Play(isSuper ? "SuperFG" : "FG");
  const Colors colors = ColorsOf(Message()->fgType);
  const int added = now.isReEnter ? 0 : std::min(SlotModel().FreeGame->totalFreeSpins - kFirstSpins, kMaxAdded);
  const int spins = SlotModel().FreeGame->totalFreeSpins - added;
  co_await ShowDialog({.panel = "UIFreeInDialog_10052",
                       .spins = spins,
                       .inputDelay = added > 0 ? kStartDelay + kNextDelay * float(added) : 0,
                       .pays = DialogOf(FeatureDialog::Start).pays,
                       .boardTransition = presentation.boardTransition,
                       .fill = [=](Node& on) {
                         for (int color = Green; color < kColors; ++color)
                           on.FindDeep("Color" + std::to_string(color))->SetActive((colors & BitOf(color)) != 0);
                         on.FindDeep("SuperMark")->SetActive(isSuper);
                         // The dialog first shows the number of spins without those from the wheel, then counts up.
                         Text* const count = on.FindDeep("TextFreeTimes")->Get<Text>();
                         for (int i = 1; i <= added; ++i) {
                           const float at = kStartDelay + kNextDelay * float(i - 1);
                           Delayed(at, [] { Play("thunder"); })->SetTarget(*count);
                           Delayed(at + kStrikeTime, [count, number = spins + i] {
                             count->SetText(std::to_string(number));
                             PunchScale(*count->node, {0.3F, 0.3F, 0}, 0.4F, 1);
                           })->SetTarget(*count);
                         }
                       }});
}

Task<> FreeSpins_10052::Enter(StepContext now) {
  const auto told = Message();
  SlotGame& board = View().BoardAt(FreeBoard);
  LoadReels(board, kStrips + std::clamp(*told->fgType, 1, 7), kLines + told->nowRowNum);
  co_await Theme().OpenRows(told->nowRowNum, true);
  Theme().bars->Show(ColumnsFromReply(), SlotModel().FreeGame->bet);
  Theme().ShowBooster(false);
  co_await FreeSpins::Enter(now);
}

// Ends the free games: the bars below the columns pay their coins, then the total win is counted up.
Task<> FreeSpins_10052::Close(StepContext now) {
  constexpr float kRollTime = 10;
  const std::int64_t coins = InBars();
  if (now.isReEnter) TurnTotal::Withhold(coins);
  SlotSound& sound = SlotSound::Instance();
  sound.StopAllLoopMusic();
  Theme().bars->Show(ColumnsFromReply(), SlotModel().FreeGame->bet);
  auto* const settlement = settlementNode->GetOrAdd<Settlement>();
  co_await settlement->Count(*Theme().bars, SlotModel().GetTotalWin());
  ResetSkip();
  isLastEffect_ = true;
  Play("settlement_transition");
  TurnTotal::AddRemaining(true, kRollTime);
  FadeIn(*Theme().bigPrize);
  const Ref<Tween> shake = ShakePosition(*View().node, kRollTime, {10, 10, 0});
  co_await SkippableWait(kRollTime);
  if (shake) shake->Complete();
  isLastEffect_ = false;
  SendCommand<BottomRollingCommand>(0.1F);
  sound.StopSound("th10052_settlement_transition");
  FadeOut(*Theme().bigPrize);
  SaveMachineData(kSeenColors, Colors{});
  co_await Collected(E_FEATURE_GAME::FeatureFreeGame);
  co_await Cover(*presentation.boardTransition);
  settlementNode->SetActive(false);
  View().ShowBaseGame();
  co_await WaitTimeAsync(kExitTime);
}

// --- A spin ---

// While the reels turn, shows coins among the symbols. Leaves out colours that have never landed.
void FreeSpins_10052::RollCoins() const {
  constexpr int kFirstList = 1001;
  const AbstractSlotLocalCfg& cfg = *AbstractSlotLocalCfg::instance;
  const auto seen = LoadMachineData<Colors>(kSeenColors);
  for (int color = Green; color < kColors; ++color)
    if (seen & BitOf(color)) View().Board().SetReelReplaceWeightAdd(cfg.GetSymbolReplaceList(kFirstList + color));
}
// Saves which colours have landed. A red coin only counts in a column at its highest level.
void FreeSpins_10052::SeeColors() const {
  constexpr int kHighestLevel = 2;
  const auto before = LoadMachineData<Colors>(kSeenColors);
  Colors seen = before;
  const auto levels = Message()->reelLevel;
  const auto& reels = SlotModel().FreeGame->wheel->reels;
  for (std::size_t x = 0; x < reels.size(); ++x)
    for (const std::int32_t symbol : reels[x]->symbols) {
      const int color = ColorOf(symbol);
      const bool counts = color != Red || (x < levels.size() && levels[x] == kHighestLevel);
      if (color >= 0 && counts) seen |= BitOf(color);
    }
  if (seen != before) SaveMachineData(kSeenColors, seen);
}

Task<> FreeSpins_10052::BeforeWin(StepContext now) {
  const auto told = Message();
  if (now.isReEnter) co_return ShowOpenedCoins();
  co_await Act(Green);
  co_await Act(Purple);
  co_await FillBars();
  if (told->wheelResult > 0) {
    co_await CallWheel();
    co_await Theme().Wheel().PlayFree(told->wheelResult, JackpotWins(SlotModel().FreeGame->jpWin));
  }
  Theme().bars->Show(ColumnsFromReply(), SlotModel().FreeGame->bet);
}

// Plays the effect of all landed coins of a colour: green coins open rows, purple ones add spins.
Task<> FreeSpins_10052::Act(int color) {
  constexpr float kActTime = 0.571F, kNextDelay = 0.25F;
  SlotGame& board = View().Board();
  std::vector<ResultSymbol> coins;
  board.IterResultSymbol([&](const ResultSymbol& at, bool) {
    if (ColorOf(at.SymbolId) == color) coins.push_back(at);
  });
  const Ref<IFreeGameModel> free = GetModel<IFreeGameModel>();
  for (const ResultSymbol& at : coins) {
    const Ref<Node> coin = board.GetCell(at.x, at.y);
    if (coin) PunchScale(*coin, {0.5F, 0.5F, 0}, kActTime, 2);
    co_await WaitTimeAsync(kActTime);
    const int number = NumberOf(at.SymbolId);
    if (color == Green) {
      co_await Theme().OpenRows(Theme().OpenedRows() + number, false);
    } else {
      Play("freegame_add");
      GetSystem<IFreeGameSystem>()->UpdateFreeTimes(free->RemainTimes + number, free->TotalTimes + number, number);
      SendCommand<UpdateBottomFreeGameTimeCommand>();
    }
    co_await WaitTimeAsync(kNextDelay);
  }
}

// A bar below each column collects coins. Lets the coins on the reels fall into the bars, one by one.
Task<> FreeSpins_10052::FillBars() {
  std::vector<ResultSymbol> coins;
  View().Board().IterResultSymbol([&](const ResultSymbol& at, bool) {
    if (IsValue(at.SymbolId) || ColorOf(at.SymbolId) == Red) coins.push_back(at);
  });
  std::ranges::stable_sort(coins, {}, [](const ResultSymbol& at) { return std::pair(at.x, at.y); });
  for (const ResultSymbol& at : coins) co_await Drop({at.x, at.y}, at.SymbolId);
}

// Lets the wheel symbol on the reels fly up to the ferris wheel.
Task<> FreeSpins_10052::CallWheel() {
  SlotGame& board = View().Board();
  board.IterResultSymbol([&](const ResultSymbol& at, bool) {
    if (const Node* const symbol = at.SymbolId == kWheelSymbol ? board.GetCell(at.x, at.y) : nullptr)
      FlyCopy(*symbol, symbol->Position(), *freeWheel);
  });
  co_await WaitTimeAsync(kCopyFlies);
  Play("light");
}

Task<> FreeSpins_10052::Drop(Cell at, int symbol) {
  constexpr float kGrowTime = 0.35F;
  const Ref<Node> coin = View().Board().GetCell(at.x, at.y);
  if (!coin) co_return;
  PunchScale(*coin, {0.4F, 0.4F, 0}, kGrowTime, 1);
  co_await (IsValue(symbol) ? DropValue(coin, at.x, symbol) : DropRed(coin, at, symbol));
}
Task<> FreeSpins_10052::DropValue(Ref<Node> coin, int column, int symbol) {
  constexpr float kOpenTime = 0.286F, kTurnTime = 0.457F, kNextDelay = 0.1F;
  const int tenths = NumberOf(symbol);
  Play("open_reward");
  co_await WaitTimeAsync(kOpenTime);
  if (!coin) co_return;
  ShowWorth(*coin, symbol, SlotModel().FreeGame->bet);
  if (tenths == kMiniTenths || tenths == kMinorTenths) Play(tenths == kMiniTenths ? "Mini" : "Minor");
  co_await WaitTimeAsync(kTurnTime - kOpenTime);
  Theme().ThrowCoin(coin->Position(), column, 1, tenths);
  co_await WaitTimeAsync(kCoinFlightTime + kNextDelay);
}
// Returns the number of coins into which the red coin in this cell bursts; 1: it doesn't burst.
int FreeSpins_10052::PartsAt(Cell at) const {
  for (const auto told = Message(); const auto& red : told->coinPos)
    if (red->pos->x == at.x && red->pos->y == at.y) return PartsOf(red->value);
  return 1;
}
// Lets a red coin fall into the bar of its column. If the coin has burst into several, the bar counts them all.
Task<> FreeSpins_10052::DropRed(Ref<Node> coin, Cell at, int symbol) {
  constexpr float kOpenTime = 0.229F, kShowTime = 0.114F, kPause = 0.857F;
  const int parts = PartsAt(at);
  co_await WaitTimeAsync(kOpenTime);
  if (!coin) co_return;
  if (parts == 1)
    ShowWorth(*coin, symbol, SlotModel().FreeGame->bet);
  else
    Theme().ShowParts(coin->Position(), parts, WordsOn(symbol, SlotModel().FreeGame->bet), kShowTime + kPause);
  co_await WaitTimeAsync(kShowTime);
  Theme().ThrowCoin(coin->Position(), at.x, parts, NumberOf(symbol) * parts);
  co_await WaitTimeAsync(kPause);
}
// After re-entry, shows the values of the landed coins at once. Red coins that have burst show none.
void FreeSpins_10052::ShowOpenedCoins() {
  SlotGame& board = View().Board();
  board.IterResultSymbol([&](const ResultSymbol& at, bool) {
    const bool isOpen = IsValue(at.SymbolId) || (ColorOf(at.SymbolId) == Red && PartsAt({at.x, at.y}) == 1);
    if (Node* const coin = isOpen ? board.GetCell(at.x, at.y) : nullptr)
      ShowWorth(*coin, at.SymbolId, SlotModel().FreeGame->bet);
  });
}

}  // namespace

MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10052>(); }

}  // namespace Theme10052
