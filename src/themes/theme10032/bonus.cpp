// Respins on a board of 5 x 8 cells. The upper rows open one by one.

#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/board/cell_board.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/board_walk.h"
#include "slot/machine/boards.h"
#include "slot/machine/cascade.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/picks/taps.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10032/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using namespace Theme10032;
using namespace LockLink;
using DelayManager::WaitTimeAsync;

namespace {

class LinkBonus : public MachineState {
 public:
  Ref<CellBoard> cells;

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override;
  void OnStopPressed() override { Theme().Stopped(); }

 private:
  LinkView& Theme() const { return static_cast<LinkView&>(View()); }
  int BurningColumn() const;  // the column whose fire coin started the bonus; -1: unknown
  Task<> Begin(StepContext now);
  void PlayMusic();
  Task<> Announce();
  Task<> BringCoins();
  Task<> CloseLocks();
  void Turn();
  void CellStops(Cell at);
  Task<> Landed(int shown);
  void ShowLocks(bool atOnce);
  void ShowRespins(int left);
  Task<> Count();
  void MarkPaid(Cell at);
  void LeaveBoard(std::int64_t win);
  Task<> Collect(std::int64_t win);
  Task<> PayWin(std::int64_t win);

  Element<Node> linkGame{*this, "LinkGame"}, respins{*this, "Respins"}, counter{*this, "Counter"};
  Element<Text> textRespins{*this, "TextRespins"}, textCounter{*this, "TextCounter"};
  Element<Button> buttonStart{*this, "ButtonStartLink"};
  Elements<CanvasGroup> locks{*this, "Lock{}", int(kLocks.size())};
  Elements<Node> padlocks{*this, "Padlock{}", int(kLocks.size())};
  Elements<Text> textLocks{*this, "TextLock{}", int(kLocks.size())};

  std::vector<Grid> boards_;
  int column_ = -1;
  int shown_ = 0, left_ = 0;
  // For each column, in this respin:
  // - areHeard_: true if the sound of a stopping reel has been played
  // - areCoinsHeard_: true if a coin's landing sound has been played
  std::array<bool, kColumns> areHeard_{}, areCoinsHeard_{};
  std::vector<Ref<Node>> paidMarks_;
  std::int64_t counted_ = 0;
  SavedProgress<> place_{"ReSpinIndex"}, paid_{"ReSpinPaid"};
};

// Returns the column that has started the bonus with a fire link, a special coin.
int LinkBonus::BurningColumn() const {
  if (View().Shown() != FreeBoard)
    return LockLink::BurningColumn(GridOf(SlotModel().MainGame ? SlotModel().MainGame->wheel : nullptr));
  const auto own = OwnMessage<Slot2::RevavoReveFreeGame>(SlotModel().FreeGame);
  for (const auto& wheel : own->fireWheel)
    if (const int column = wheel->elements.empty() ? kColumns : wheel->elements.front();
        column < kColumns && std::size_t(column) < own->bonusEnd.size() && own->bonusEnd[std::size_t(column)] == kFire)
      return column;
  return -1;
}

Task<> LinkBonus::Enter(StepContext now) {
  const msg::Sub<Slot2::TBonusGame> game = SlotModel().BonusGame;
  const auto own = OwnMessage<Slot2::RevavoReveBonusGame>(game);
  column_ = BurningColumn();
  boards_.clear();
  for (const auto& board : own->themeReSpin) boards_.push_back(GridOf(board->wheel));
  const std::int64_t win = SlotModel().FeatureBaseWin(FeatureBonusGame);
  if (!boards_.empty()) {
    co_await Begin(now);
    // Locks cover the upper rows. Removes the locks for which there are already enough coins.
    co_await Landed(shown_);
    if (now.isReEnter) PlayMusic();
    co_await PlayBoards(*cells, boards_, place_, {.column = 0, .cell = 0.1F},
                        [this](int shown) { return Landed(shown); });
    co_await Count();
  }
  SlotSound::Instance().StopAllLoopMusic();
  Theme().Play("bonusgame_end");
  // Seconds until the dialog hides the bonus's board. `LeaveBoard` then removes the board unseen.
  constexpr float kCoverTime = 0.6F;
  ::After(*this, kCoverTime, [this, win] { LeaveBoard(win); });
  co_await ShowDialog(
      {.panel = "UIBgCollectDialog_" + Theme().number, .kind = FeatureDialog::Collect, .win = win, .pays = [this, win] {
         return Collect(win);
       }});
  LeaveBoard(win);
  co_await PayWin(win);
  View().ContinueTurn(now.isReEnter);
}

Task<> LinkBonus::Begin(StepContext now) {
  constexpr float kStartDelay = 1;
  if (!now.isReEnter) co_await Announce();
  View().ShowBoard(LinkBoard);
  View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  linkGame->SetActive(true);
  counter->SetActive(false);
  respins->SetActive(true);
  buttonStart->Show(false);
  shown_ = std::clamp(place_.Get(), 0, int(boards_.size()) - 1);
  cells->onEmpty = [this](Cell at) { CellStops(at); };
  cells->onLanded = [this](Cell at, int, Node&) {
    CellStops(at);
    const bool isEachHeard = Theme().IsCoinHeardInEachColumn();
    if (isEachHeard && !std::exchange(areCoinsHeard_[std::size_t(at.x)], true)) Theme().Play("bonus_land");
    if (at.y < OpenRow(boards_[std::size_t(shown_)]) || left_ == kRespins) return;
    if (!isEachHeard) Theme().Play("bonus_land");
    ShowRespins(kRespins);
    PunchScale(*respins, {0.2F, 0.2F, 0}, 0.8F, 2);
  };
  cells->Show(boards_[std::size_t(shown_)]);
  ShowLocks(true);
  co_await SlotGame::AfterEntryPopUps();  // after re-entry, waits until the loading screen has closed
  if (now.isReEnter) co_return;
  co_await BringCoins();
  Theme().Play("press_pop");
  buttonStart->Show(true);
  PlayMusic();
  co_await AwaitTap({buttonStart.Get()}, {}, Theme().AutoStartDelay());
  buttonStart->Show(false);
  co_await WaitTimeAsync(kStartDelay);
}

void LinkBonus::PlayMusic() { SlotSound::Instance().DealMusic_PlayFreeSpinLoopMusic(Theme().Sound("respingame")); }

// Announces the bonus. The coins that have won the bonus pulse.
Task<> LinkBonus::Announce() {
  const float seconds = Pause("FG_start_show");
  SlotSound::Instance().StopAllLoopMusic();
  SlotSound::Instance().PlayCommonBell();
  const HeldColumns& columns = Theme().ColumnsOf(View().Shown());
  const bool isOnWheel = View().Shown() == FreeBoard;
  if (isOnWheel) PunchScale(Theme().Wheel().Window(), {0.25F, 0.25F, 0}, seconds, 4);
  for (int y = 0; column_ >= 0 && y < kRows; ++y)
    if (isOnWheel || columns.Coins()[std::size_t(column_)][std::size_t(y)] == kFire)
      if (Node* const coin = columns.At({column_, y})) PunchScale(*coin, {0.35F, 0.35F, 0}, seconds, 4);
  co_await SkippableWait(seconds);
  if (column_ >= 0) co_await Theme().FlyColumnToBonus(column_);
  co_await Cover({.effect = Theme().BonusTransition(), .sound = Theme().Sound("diamond_pop")});
}

// Shows the coins one by one. The reels between them appear after the last coin.
Task<> LinkBonus::BringCoins() {
  const std::map<Cell, int> all = cells->Held().All();
  for (int i = 0; i < kColumns * kRows; ++i) cells->HideBelow({i / kRows, i % kRows});
  for (const auto& [at, symbol] : all)
    if (Node* const held = cells->Held().At(at)) held->SetActive(false);
  if (Theme().LocksAppearInTurn())
    for (Element<CanvasGroup>& lock : locks) lock->alpha = 0;
  co_await AfterTransition();
  for (const auto& [at, symbol] : all)
    if (Node* const held = cells->Held().At(at)) co_await Theme().ShowFirstCoin(*held);
  co_await SkippableWait(Theme().ReelsDelay());
  for (int i = 0; i < kColumns * kRows; ++i)
    if (const Cell at{i / kRows, i % kRows}; !all.contains(at)) cells->ShowBelow(at);
  co_await Theme().OnCoinsShown();
  if (Theme().LocksAppearInTurn()) co_await CloseLocks();
}

Task<> LinkBonus::CloseLocks() {
  constexpr float kFadeTime = 0.3F;
  for (Element<CanvasGroup>& lock : locks) {
    FadeTo(*lock, 1, kFadeTime);
    Theme().Play("respin_lock");
    co_await SkippableWait(kFadeTime);
  }
}

// Starts a respin, and lowers the counter of remaining respins.
void LinkBonus::Turn() {
  if (shown_ + 1 >= int(boards_.size())) return;
  areHeard_ = areCoinsHeard_ = {};
  Theme().OnRespinStart();
  ShowRespins(RespinsLeft(boards_, shown_) - 1);
}

void LinkBonus::CellStops(Cell at) {
  if (!std::exchange(areHeard_[std::size_t(at.x)], true)) SlotSound::Instance().PlayReelStopWithInterval({});
}

Task<> LinkBonus::Landed(int shown) {
  constexpr float kNextDelay = 1;
  shown_ = shown;
  ShowLocks(false);
  if (shown + 1 < int(boards_.size())) co_await WaitTimeAsync(kNextDelay);
  Turn();
}

void LinkBonus::ShowRespins(int left) {
  left_ = left;
  textRespins->SetText(std::to_string(left));
}

// Shows how many coins are missing for each locked row, and how many respins are left.
void LinkBonus::ShowLocks(bool atOnce) {
  constexpr float kOpenTime = 0.3F;
  const Grid& board = boards_[std::size_t(shown_)];
  const int open = OpenRow(board);
  for (int i = 0; i < int(kLocks.size()); ++i) {
    const bool isOpen = open <= 3 - i;
    textLocks[i]->SetText(std::to_string(MissingFor(board, i)) + " MORE");
    if (isOpen && !atOnce && locks[i]->alpha > 0) {
      Theme().Play("bonus_unlock");
      Shatter(*linkGame, padlocks[i]->Position(), "lock");
    }
    if (atOnce)
      locks[i]->alpha = isOpen ? 0 : 1;
    else if (isOpen)
      FadeTo(*locks[i], 0, kOpenTime);
  }
  ShowRespins(RespinsLeft(boards_, shown_));
}

// Lets the coins of the open rows fly into the counter, which adds up their worth.
Task<> LinkBonus::Count() {
  constexpr float kShowTime = 1.5F, kPause = 0.5F, kRollTime = 0.3F;
  constexpr int kDigits = 12;
  const msg::Sub<Slot2::TBonusGame> game = SlotModel().BonusGame;
  respins->SetActive(false);
  counter->SetActive(true);
  counted_ = 0;
  textCounter->SetText("0");
  Theme().Play("result_change");
  co_await WaitTimeAsync(kShowTime);
  std::vector<Prize> prizes;
  JackpotWins jackpots(game->jpWin);
  for (int x = 0; x < kColumns; ++x)
    for (Prize& prize : Theme().PrizesOf(boards_.back(), x, OpenRow(boards_.back()), game->bet, jackpots))
      prizes.push_back(std::move(prize));
  const CoinPayment payment = Theme().PaymentTo(textCounter->node, [this](Cell at) {
    MarkPaid(at);
    return cells->Held().At(at);
  });
  Theme().SetPaying(true);
  co_await Theme().PayCoins(
      std::move(prizes), paid_,
      {.show = [this, payment](Prize prize) { return Theme().ShowPaid(payment, std::move(prize)); },
       .pay =
           [this](std::int64_t coins) {
             const std::int64_t before = std::exchange(counted_, counted_ + coins);
             ::Coins::ShowCoinAnimation(*textCounter, before, counted_, {}, EGoldShowType::Default, kDigits, -1,
                                        kRollTime);
           }});
  Theme().SetPaying(false);
  co_await WaitTimeAsync(kPause);
}

void LinkBonus::MarkPaid(Cell at) {
  constexpr float kMargin = 6;
  Image* const shade = AddImage(linkGame.Get(), "Paid", Vec2{1, 1} * (float(cells->Board().SymbolSize) - 2 * kMargin));
  shade->node->SetPosition(cells->PlaceOf(at));
  shade->color = {0, 0, 0, 0.6F};
  shade->rayTarget = false;
  paidMarks_.push_back(shade->node);
}

// Returns to the reels, and shows the win on the column that started the bonus.
void LinkBonus::LeaveBoard(std::int64_t win) {
  if (View().Shown() != LinkBoard) return;
  linkGame->SetActive(false);
  for (const Ref<Node>& mark : std::exchange(paidMarks_, {}))
    if (mark) mark->DestroyLater();
  cells->Release();
  View().ShowBoard(SlotModel().HasFreeGame ? FreeBoard : BaseBoard);
  if (SlotModel().HasFreeGame) View().UpdateBottomBar(BettingDisplayStatus::FreeSpin, FeatureFreeGame);
  if (column_ < 0) return;
  HeldColumns& columns = Theme().ColumnsOf(View().Shown());
  columns.MarkPaid(column_);
  if (View().Shown() == BaseBoard) columns.Retire(column_);
  Theme().ShowColumnWin(column_, win);
}

// Collects the bonus's win. In free games, saves the win, which is paid when the free games end.
Task<> LinkBonus::Collect(std::int64_t win) {
  co_await Collected(FeatureBonusGame);
  if (column_ >= 0 && SlotModel().HasFreeGame) Theme().KeepColumnWin(column_, win);
}
Task<> LinkBonus::PayWin(std::int64_t win) {
  constexpr float kShowTime = 1;
  if (column_ < 0) co_return TurnTotal::AddPart(win);
  co_await WaitTimeAsync(kShowTime);
  if (!SlotModel().HasFreeGame) co_await Theme().PayColumnWin(column_, win);
}

}  // namespace

MachineState* AddLinkBonus(Node& on, SlotGame& board) {
  auto* const bonus = on.Add<LinkBonus>();
  bonus->cells = board.node->Add<CellBoard>();
  bonus->cells->Lay(board, kColumns, kRows, {float(board.SymbolSize), float(board.SymbolSize)});
  LoadReels(board, 1010, 1010);
  return bonus;
}
