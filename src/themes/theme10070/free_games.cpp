// Free games of the world hunt, an event in which players collect cards.

#include "api/bets.h"
#include "api/hunts.h"
#include "base/texts.h"
#include "engine/tween.h"
#include "protocol/PlatData/hunts.msg.h"
#include "protocol/Theme1070.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/bonus_coins.h"
#include "rules/theme10070/hunt_games.h"
#include "slot/config/config_rows.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/flights.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/lines_time.h"
#include "slot/machine/reel_windows.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/sticky_wilds.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10070/crew.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10070 {

namespace {

class CrewGames : public FreeSpins {
  Element<Text> textSpin{*this, "TextSpin"};
  Element<Node> spinNode{*this, "SpinCount"}, lid{*this, "Lid"}, lowCards{*this, "LowCards"},
      lowMarks{*this, "LowMarks"};

  void OnInit() override;
  FeatureDialog DialogOf(FeatureDialog::Kind kind) override;
  Task<> Open(StepContext now) override;
  Task<> Enter(StepContext now) override;
  Task<> Result(StepContext now) override;
  void ReelLands(int reel, bool isQuickStop) override;
  Task<> BeforeWin(StepContext now) override;
  std::int64_t WinToCelebrate(std::int64_t, std::int64_t rest) const override { return rest; }
  Task<> ShowWin(StepContext now) override;
  Task<> Lines(StepContext now) override;
  Task<> ShowLinesLonger();
  Task<> More(int spins) override;
  Task<> Close(StepContext now) override;
  void SpinStart() override;
  bool AllowsQuickStop() const override { return false; }  // no STOP in these games
  ReelStopCfg StopOf(int reel, float late) const override;
  std::string Music() const override { return isSilent_ ? "" : FreeSpins::Music(); }
  // Returns no reels, because this machine has no base game whose reels could be shown first.
  msg::Sub<Slot2::TWheelInfo> FirstReels() override { return {}; }
  void LandAll(StepContext now) override;
  void ShowNumber();
  AnticipationPlan PlanAnticipation(const Grid& reels) override;
  std::string LandingSound(int rule) override { return "th10070_scatter" + std::to_string(rule + 1); }
  int BoardNumber() override { return HuntGames::ClosedRows(Book()) > 0 ? LowBoard : HighBoard; }

  int Book() const {
    return std::clamp(*OwnMessage<Slot2::TTreaHuntFreeGame>(SlotModel().FreeGame)->awardIndex, 0,
                      HuntGames::kBooks - 1);
  }
  void SetUp(bool isGrown);
  Task<> OpenHighReels();
  Task<> TakeLowCards();
  void RemoveFromReels(int symbol);
  std::vector<Cell> Placed() const;  // cells on the visible board where a character puts extra wilds
  Task<> PlaceWilds();
  Task<> RaiseWilds();
  Task<> Collect(Cell at, Node& coin);

  bool isSilent_ = false;  // true: no music until the free games end
  Ref<CrewStage> crew_;
  std::optional<StickyWilds> wilds_[2];  // extra wilds, on the low and on the high board
  std::optional<ReelWindows> windows_;
  StickyWilds& Wilds() { return *wilds_[View().Shown() == HighBoard]; }
};

void CrewGames::OnInit() {
  FreeSpins::OnInit();
  presentation = {.dialog = "UIFreeDialog_10070",
                  .music = "freebg",
                  .begin = {"feature_star"},
                  .end = {"feature_star"},
                  // The machine shows the number of spins itself, instead of the bottom bar.
                  .barStatus = BettingDisplayStatus::Normal};
  alwaysPlaysReelSound = true;
  crew_ = node->Add<CrewStage>();
  for (const int board : {LowBoard, HighBoard}) wilds_[board == HighBoard].emplace(View().BoardAt(board));
  windows_.emplace(View().BoardAt(HighBoard));
  spinNode->SetActive(false);
}

// --- Start ---

void CrewGames::SetUp(bool isGrown) {
  constexpr int kHighStrips = 2002, kWithoutLowCards = 2003;
  const int book = Book(), closed = HuntGames::kRows - HuntGames::ClosedRows(0);
  const AbstractSlotLocalCfg& cfg = *AbstractSlotLocalCfg::instance;
  View().BoardAt(HighBoard).ChangeLocalResult(cfg.GetRandomReelList(book == Jaguar ? kWithoutLowCards : kHighStrips));
  for (int reel = 0; reel < HuntGames::kReels; ++reel) windows_->Open(reel, isGrown ? HuntGames::kRows : closed);
  lid->anchoredPosition = {};
  lid->SetActive(!isGrown);
  lowMarks->SetActive(isGrown && book == Jaguar);
  crew_->ShowBook(book);
  spinNode->SetActive(true);
  ShowNumber();
  constexpr float kBesideMarksX = -130;
  spinNode->anchoredPosition.x = book == Jaguar ? kBesideMarksX : 0;
  PlayMusic();
}

// Shows the characters who help in these free games: one if `book` is 0, up to four if `book` is 3.
static void ShowCrew(const Node& dialog, int book) {
  constexpr float kMiddleRowY = 4;
  for (int i = 0; i < kCrew; ++i) {
    Node* const role = dialog.FindDeep("Role" + std::to_string(i));
    if (!role) continue;
    role->SetActive(i <= book);
    if (i == book && i % 2 == 0) role->anchoredPosition.x = 0;
    if (book < 2) role->anchoredPosition.y = kMiddleRowY;
  }
}

FeatureDialog CrewGames::DialogOf(FeatureDialog::Kind kind) {
  FeatureDialog dialog = FreeSpins::DialogOf(kind);
  if (kind == FeatureDialog::Start) {
    dialog.panel = "UIFreeStartPop_10070";
    dialog.fill = [book = Book()](Node& start) { ShowCrew(start, book); };
  } else if (kind == FeatureDialog::Collect) {
    dialog.fill = [games = int(*SlotModel().FreeGame->totalFreeSpins)](Node& end) {
      end.FindDeep("Caption")->Get<Text>()->SetText(
          FormatText(games == 1 ? "WON IN {0} GAME" : "WON IN {0} GAMES", games));
    };
  }
  return dialog;
}

Task<> CrewGames::Open(StepContext now) {
  isSilent_ = false;
  co_await FreeSpins::Open(now);
  const int book = Book();
  const bool isHigh = BoardNumber() == HighBoard;
  SetUp(!isHigh);
  View().ShowBoard(BoardNumber());
  if (isHigh) co_await OpenHighReels();
  if (book >= Jaguar) co_await TakeLowCards();
}

Task<> CrewGames::OpenHighReels() {
  constexpr float kRiseTime = 2, kPause = 1.5F;
  co_await crew_->Perform({.member = Bull, .sound = "thor_transition", .actDelay = 2, .duration = 6.5F}, [this] {
    Play("thor_rise");
    for (int reel = 0; reel < HuntGames::kReels; ++reel) windows_->Open(reel, HuntGames::kRows, kRiseTime);
    AnchorMoveTo(*lid, {0, lid->Size().y}, kRiseTime)->OnComplete([this] { lid->SetActive(false); });
  });
  co_await WaitTimeAsync(kPause);
}

Task<> CrewGames::TakeLowCards() {
  co_await crew_->Perform({.member = Jaguar, .sound = "Maya_transition", .actDelay = 2, .duration = 6.5F}, [this] {
    constexpr float kInterval = 0.4F, kFallTime = 0.6F, kFallDistance = 1100;
    lowCards->SetActive(true);
    float at = 1;
    for (int i = 0; i < lowCards->ChildCount(); ++i) {
      Node* const card = lowCards->Child(i);
      card->anchoredPosition.y = 0;
      Sequence(*card)
          ->AppendInterval(at)
          ->Append(ScaleTo(*card, 1.2F, kInterval / 2))
          ->AppendCallback([this, i] { RemoveFromReels(kFirstLowCard + i); })
          ->Append(AnchorMoveTo(*card, {card->anchoredPosition.x, -kFallDistance}, kFallTime)->SetEase(Ease::InQuad));
      at += kInterval;
    }
  });
  lowCards->SetActive(false);
  lowMarks->SetActive(true);
}

// Replaces a symbol that the coming games don't have.
void CrewGames::RemoveFromReels(int symbol) {
  for (const Ref<UISGReel>& reel : View().Board().Reels)
    for (int cell = 0; cell < reel->CellCount(); ++cell)
      if (reel->ValueAt(cell) == symbol) reel->SetSymbol(cell, reel->GetRandom());
}

Task<> CrewGames::Enter(StepContext now) {
  if (now.turn != TURN_SPIN_STATUS::Start)
    SetUp(true);
  else
    // The free games only begin now, although the player has just entered the machine.
    now.isReEnter = false;
  GetSystem<IBetSystem>()->SetCurBet(SlotModel().FreeGame->bet, true);
  return FreeSpins::Enter(now);
}

// --- A spin ---

// Shows the number of the spin that begins.
void CrewGames::ShowNumber() {
  const auto free = SlotModel().FreeGame;
  const int all = free ? *free->totalFreeSpins : 0, number = free ? all - *free->freeSpins + 1 : 0;
  textSpin->SetText("SPIN " + std::to_string(std::min(number, all)) + " OF " + std::to_string(all));
}

void CrewGames::SpinStart() {
  FreeSpins::SpinStart();
  Wilds().Clear();
  ShowNumber();
}

std::vector<Cell> CrewGames::Placed() const {
  const auto own = OwnMessage<Slot2::TTreaHuntFreeGame>(SlotModel().FreeGame);
  const int closed = HuntGames::ClosedRows(Book());
  std::vector<Cell> cells;
  if (!own->multiWildGrid || !own->multiWildGrid->wheel) return cells;
  const auto& reels = own->multiWildGrid->wheel->reels;
  for (int x = 0; x < std::min(int(reels.size()), HuntGames::kReels); ++x) {
    const std::vector<int>& symbols = reels[std::size_t(x)]->symbols;
    for (int y = closed; y < std::min(int(symbols.size()), HuntGames::kRows); ++y)
      if (symbols[std::size_t(y)] == HuntGames::kWild) cells.push_back({x, y - closed});
  }
  return cells;
}

Task<> CrewGames::Result(StepContext now) {
  constexpr float kShowTime = 0.5F;
  if (!Placed().empty()) {
    co_await WaitTimeAsync(kShowTime);
    StartRoutine(PlaceWilds());
  }
  LandAll(now);
}

// The server always sends the rows of the high board. Removes those that the visible board doesn't have.
void CrewGames::LandAll(StepContext now) {
  const std::size_t rows = std::size_t(View().Board().RowCount);
  if (const auto free = SlotModel().FreeGame; free && free->wheel)
    for (const auto& reel : free->wheel->reels)
      if (reel->symbols.size() > rows)
        reel->symbols.erase(reel->symbols.begin(), reel->symbols.end() - std::ptrdiff_t(rows));
  std::map<Cell, StickyWild> wilds;
  for (const Cell at : Placed()) wilds[at] = {.symbol = kWild};
  if (now.isReEnter) Wilds().Set(wilds);
  FreeSpins::LandAll(now);
}

ReelStopCfg CrewGames::StopOf(int reel, float late) const {
  constexpr float kFrames = 30;  // frames between the stops of two reels
  return GetSystem<ISlotGameSystem>()->GetCommonReelStopCfg(reel, View().Board().SymbolSize, late, kFrames);
}

// No anticipation. But all reels stop later if a character places wilds on them.
AnticipationPlan CrewGames::PlanAnticipation(const Grid& reels) {
  constexpr float kPlaceTime = 5;
  const bool isPlacing = !Placed().empty();
  AnticipationPlan plan;
  // Coins are the scatters here, and three of them win. A coin lands silently if three can't land any more.
  bool isEarly = false;
  std::ptrdiff_t scatters = 0;
  for (std::size_t i = 0; i < reels.size(); ++i) {
    const std::ptrdiff_t here = std::ranges::count(reels[i], kCoin);
    scatters += here;
    const bool hasScatter = here > 0 && (i + 1 < reels.size() || scatters > 2);
    isEarly |= hasScatter && i < 3;
    plan.delay.push_back(isPlacing ? kPlaceTime : 0);
    plan.light.push_back(-1);
    plan.sound.push_back(hasScatter && isEarly ? int(i) : -1);
  }
  return plan;
}

Task<> CrewGames::PlaceWilds() {
  return crew_->Perform({.member = Dragon, .sound = "god_transition", .actDelay = 4, .duration = 6.5F},
                        [this] { StartRoutine(RaiseWilds()); });
}
Task<> CrewGames::RaiseWilds() {
  constexpr float kInterval = 0.08F;
  for (const Cell at : Placed()) {
    Wilds().Raise(at, kWild);
    co_await WaitTimeAsync(kInterval);
  }
}

// --- Coins ---

// A placed wild shrinks, so that a coin behind the wild is visible.
void CrewGames::ReelLands(int reel, bool isQuickStop) {
  constexpr float kShrinkTime = 0.3F, kSmallScale = 0.5F;
  FreeSpins::ReelLands(reel, isQuickStop);
  const Grid& reels = View().Board().gameResult.FinalValues;
  if (std::size_t(reel) >= reels.size()) return;
  const std::vector<int>& symbols = reels[std::size_t(reel)];
  for (int row = 0; row < int(symbols.size()); ++row)
    if (Node* const wild = BonusCoinOf(symbols[std::size_t(row)]).bets > 0 ? Wilds().At({reel, row}) : nullptr)
      ScaleTo(*wild, kSmallScale, kShrinkTime);
}

Task<> CrewGames::BeforeWin(StepContext now) {
  if (now.isReEnter) co_return;
  constexpr float kGrowTime = 0.3F, kPause = 0.5F;
  SlotGame& board = View().Board();
  std::vector<std::pair<Cell, Ref<Node>>> coins;
  board.IterResultSymbol([&](const ResultSymbol& at, bool) {
    if (BonusCoinOf(at.SymbolId).bets == 0) return;
    Node* const coin = board.LineAnim()->CreateAnim(UILineAnimType::SymbolAfter2, at, true, false);
    if (coin) coins.emplace_back(Cell{at.x, at.y}, coin);
  });
  if (coins.empty()) co_return;
  co_await crew_->Perform({.member = Camel, .sound = "egypt_transition", .actDelay = 2, .duration = 3.5F}, [&coins] {
    for (const auto& [at, coin] : coins)
      if (coin) ScaleTo(*coin->Find("Amount"), 1, kGrowTime);
  });
  co_await WaitTimeAsync(kPause);
  for (const auto& [at, coin] : coins)
    if (coin) co_await Collect(at, *coin);
}

Task<> CrewGames::Collect(Cell at, Node& coin) {
  constexpr float kWildReturnTime = 0.3F, kArrivalTime = 0.15F, kPause = 1, kGrowTime = 0.3F;
  constexpr float kFlightTime = kWildReturnTime + kArrivalTime;
  const std::int64_t worth =
      SlotModel().FreeGame->bet * BonusCoinOf(View().Board().GetResultSymbol(at.x, at.y).SymbolId).bets;
  Play("coin_fly");
  if (Node* const total = TotalOfBar()) FlyCopy(coin, coin.Position(), *total, {}, kFlightTime);
  // Hides the coin if a wild is in the same cell.
  coin.SetActive(!Wilds().At(at));
  coin.Find("Amount")->scale = {0, 0, 1};
  co_await WaitTimeAsync(kWildReturnTime);
  if (Node* const wild = Wilds().At(at)) ScaleTo(*wild, 1, kGrowTime);
  co_await WaitTimeAsync(kArrivalTime);
  Play("coin_collection");
  TurnTotal::AddPart(worth);
  co_await WaitTimeAsync(kPause);
}

// --- The end of a spin ---

// Shows the paylines before their win is added to the total.
Task<> CrewGames::ShowWin(StepContext now) {
  constexpr float kLineTime = 3;
  const auto free = SlotModel().FreeGame;
  const bool isLast = !free || free->freeSpins < 1;
  if (View().Board().GetWinLineCount() > 0 && !(now.isReEnter && isLast)) {
    if (now.isReEnter) {
      co_await SlotGame::AfterEntryPopUps();  // the loading screen covers the reels until then
      // After re-entry, a board doesn't show its paylines by itself.
      View().Board().SplashChangeState(SplashType::LineBefore, false);
      View().Board().SplashChangeState(SplashType::Line, true);
    }
    co_await WaitTimeAsync(kLineTime);
  }
  co_await FreeSpins::ShowWin(now);
}
Task<> CrewGames::Lines(StepContext now) {
  const auto free = SlotModel().FreeGame;
  const bool isLast = !free || free->freeSpins < 1;
  if (!now.isReEnter && !isLast && free->triggerFreeSpins < 1) co_await ShowLinesLonger();
}
Task<> CrewGames::ShowLinesLonger() { co_await WaitTimeAsync(FreeLinesTime(View().Board())); }

// Animates the coins that have won more free games.
Task<> CrewGames::More(int) {
  constexpr float kMoveTime = 3;
  SlotSound& sound = SlotSound::Instance();
  sound.StopAllLoopMusic();
  sound.curFreeBgm.clear();
  isSilent_ = true;
  ShowMoving(View().Board(), [](const ResultSymbol& at) { return BonusCoinOf(at.SymbolId).bets > 0; });
  co_await WaitTimeAsync(kMoveTime);
  co_await ShowLinesLonger();
}

// Celebrates the win of all free games together.
Task<> CrewGames::Close(StepContext now) {
  GetModel<IWorldHuntModel>()->MarkAwardCollected();
  co_await FreeSpins::Close(now);
  co_await ShowDisplay(SpinWin::OfTurn(), Display::AtOnce);
}

}  // namespace

MachineState* AddFreeGames(Node& on) { return on.Add<CrewGames>(); }

}  // namespace Theme10070
