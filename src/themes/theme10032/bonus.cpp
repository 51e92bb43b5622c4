// Respins on a board of 5 x 8 cells, of which the upper rows open one by one.

#include "protocol/ThemeCommon.msg.h"
#include "slot/commands.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/plain_entry.h"
#include "slot/machine/turn_total.h"
#include "slot/picks/taps.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10032/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using namespace Theme10032;
using namespace LockLink;
using DelayManager::WaitTimeAsync;

namespace {

// The first board has the coins of one column only.
int ColumnOf(const Grid& first) {
  for (int x = 0; x < kColumns; ++x)
    if (std::ranges::any_of(first[std::size_t(x)], Stays)) return x;
  return -1;
}

class LinkBonus : public MachineState {
 public:
  Ref<CellBoard> cells;

  Task<> Result(Moment) override { co_return; }
  Task<> Enter(Moment now) override;
  void Hurry() override {
    cells->Hurry();
    walk_.Hurry();
  }

 private:
  LinkView& Theme() const { return static_cast<LinkView&>(View()); }
  Task<> Begin(Moment now);
  Task<> CloseLocks();
  Task<> Landed(int shown);
  void ShowLocks(bool atOnce);
  Task<> Count();
  Task<> GoBack(std::int64_t win);

  Element<Node> linkGame{*this, "LinkGame"}, respins{*this, "Respins"}, counter{*this, "Counter"};
  Element<Text> textRespins{*this, "TextRespins"}, textCounter{*this, "TextCounter"};
  Element<Button> buttonStart{*this, "ButtonStartLink"};
  Elements<CanvasGroup> locks{*this, "Lock{}", int(kLocks.size())};
  Elements<Text> textLocks{*this, "TextLock{}", int(kLocks.size())};

  std::vector<Grid> boards_;
  int shown_ = 0;
  std::int64_t counted_ = 0;
  KeptPlace<> place_{"ReSpinIndex"}, paid_{"ReSpinPaid"};
  PrizeWalk walk_;
};

Task<> LinkBonus::Enter(Moment now) {
  const msg::Sub<Slot2::TBonusGame> game = Slot().BonusGame;
  const auto own = Own<Slot2::RevavoReveBonusGame>(game);
  boards_.clear();
  for (const auto& board : own->themeReSpin) boards_.push_back(GridOf(board->wheel));
  const std::int64_t win = Slot().FeatureBaseWin(FeatureBonusGame);
  if (!boards_.empty()) {
    co_await Begin(now);
    co_await WalkBoards(*cells, boards_, place_, {.cell = 0.05F}, [this](int shown) { return Landed(shown); });
    co_await Count();
  }
  SlotSound::Instance().StopAllLoopMusic();
  Theme().Play("bonusgame_end");
  co_await ShowDialog({.panel = "UIBgCollectDialog_" + Theme().number, .kind = FeatureDialog::Collect, .win = win});
  co_await Collected(FeatureBonusGame);
  co_await GoBack(win);
  View().GoOn(now.isReEnter);
}

Task<> LinkBonus::Begin(Moment now) {
  if (!now.isReEnter) {
    SlotSound::Instance().StopAllLoopMusic();
    co_await WaitTimeAsync(Pause("FG_start_show"));
    if (const int column = ColumnOf(boards_.front()); column >= 0) co_await Theme().LiftColumn(column);
    co_await Cover(
        {.effect = "Effect_Theme" + Theme().number + "_FireLink_popup_chufa", .sound = Theme().Sound("diamond_pop")});
  }
  View().ShowBoard(LinkBoard);
  View().Announce(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  linkGame->SetActive(true);
  counter->SetActive(false);
  respins->SetActive(true);
  shown_ = std::clamp(place_.Get(), 0, int(boards_.size()) - 1);
  cells->onLanded = [this](Cell, int, Node& held) {
    SlotSound::Instance().PlaySoundWithInterval(Theme().Sound("bonus_land"), 0.1F);
    PunchScale(held, {0.2F, 0.2F, 0}, 0.4F, 1);
  };
  cells->Show(boards_[std::size_t(shown_)]);
  ShowLocks(true);
  SlotSound::Instance().DealMusic_PlayFreeSpinLoopMusic(Theme().Sound("respingame"));
  if (shown_ > 0) co_return co_await WaitTimeAsync(1);
  if (Theme().LocksCloseInTurn()) co_await CloseLocks();
  Theme().Play("press_pop");
  buttonStart->Show(true);
  co_await Tapped({buttonStart.Get()}, 5);
  buttonStart->Show(false);
}

Task<> LinkBonus::CloseLocks() {
  constexpr float kEach = 0.3F;
  for (Element<CanvasGroup>& lock : locks) lock->alpha = 0;
  for (Element<CanvasGroup>& lock : locks) {
    FadeTo(*lock, 1, kEach);
    Theme().Play("respin_lock");
    co_await WaitTimeAsync(kEach);
  }
}

Task<> LinkBonus::Landed(int shown) {
  shown_ = shown;
  ShowLocks(false);
  co_await WaitTimeAsync(1);
}

// How many coins open the next rows, and how many respins are left.
void LinkBonus::ShowLocks(bool atOnce) {
  constexpr float kOpens = 0.3F;
  const Grid& board = boards_[std::size_t(shown_)];
  const int open = OpenRow(board);
  for (int i = 0; i < int(kLocks.size()); ++i) {
    const bool isOpen = open <= 3 - i;
    textLocks[i]->SetText(std::to_string(MissingFor(board, i)) + " MORE");
    if (isOpen && !atOnce && locks[i]->alpha > 0) Theme().Play("bonus_unlock");
    if (atOnce)
      locks[i]->alpha = isOpen ? 0 : 1;
    else if (isOpen)
      FadeTo(*locks[i], 0, kOpens);
  }
  textRespins->SetText(std::to_string(RespinsLeft(boards_, shown_)));
}

// The coins of the open rows fly into the counter.
Task<> LinkBonus::Count() {
  const msg::Sub<Slot2::TBonusGame> game = Slot().BonusGame;
  respins->SetActive(false);
  counter->SetActive(true);
  counted_ = 0;
  textCounter->SetText("0");
  Theme().Play("result_change");
  co_await WaitTimeAsync(1);
  std::vector<Prize> prizes;
  std::size_t nextJackpot = 0;
  for (int x = 0; x < kColumns; ++x)
    for (Prize& prize :
         Theme().PrizesOf(boards_.back(), x, OpenRow(boards_.back()), game->bet, game->jpWin, nextJackpot))
      prizes.push_back(std::move(prize));
  const CoinPayment payment{
      .machine = Theme().number, .to = textCounter->node, .each = 0.4F, .coin = [cells = cells](Cell at) {
        return cells->Held().At(at);
      }};
  walk_.show = [payment](Prize prize) { return ShowPrize(payment, std::move(prize)); };
  walk_.pay = [this](std::int64_t coins) {
    counted_ += coins;
    textCounter->SetText(::Coins::TransGoldValue(counted_, 12));
  };
  co_await walk_.Pay(std::move(prizes), paid_);
  co_await WaitTimeAsync(0.5F);
}

// What was won stands on the column that has begun it, and joins the total.
Task<> LinkBonus::GoBack(std::int64_t win) {
  constexpr float kSeen = 1;
  linkGame->SetActive(false);
  cells->Release();
  const bool isInFree = Slot().HasFreeGame;
  const int column = boards_.empty() ? -1 : ColumnOf(boards_.front());
  View().ShowBoard(isInFree ? FreeBoard : BaseBoard);
  if (column >= 0) Theme().ShowColumnWin(column, win);
  if (column >= 0 && isInFree) Theme().KeepColumnWin(column, win);
  Theme().Play("total_result");
  TurnTotal::Join(win);
  co_await WaitTimeAsync(kSeen);
  if (column >= 0 && !isInFree) Theme().ShowColumnWin(column, 0);
}

}  // namespace

MachineState* AddLinkBonus(Node& on, SlotGame& board) {
  auto* const bonus = on.Add<LinkBonus>();
  bonus->cells = board.node->Add<CellBoard>();
  bonus->cells->Lay(board, kColumns, kRows, {float(board.SymbolSize), float(board.SymbolSize)});
  LoadReels(board, 1010, 1010);
  return bonus;
}
