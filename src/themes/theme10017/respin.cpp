// Three that stay begin it. Each new one brings back all three spins; at its end all of them pay, one after the other.

#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "rules/hold_spins.h"
#include "slot/board/cell_board.h"
#include "slot/board/held_cells.h"
#include "slot/machine/board_walk.h"
#include "slot/machine/boards.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/kept_place.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/systems/turn.h"
#include "themes/theme10017/persons.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10017 {

namespace {

constexpr const char* kDialog = "UIReSpinDialog_10017";
const Transition kWay{.effect = "Effect_Theme10017_respin_zc", .sound = "th10017_respin_transition", .covers = 1};

class Respin : public MachineState {
 public:
  Ref<CellBoard> cells;

 private:
  struct Due {
    ::Prize prize;
    std::optional<PersonsGame> game;
    std::int64_t Coins() const { return game ? game->win : prize.jackpot ? *prize.jackpot->jpWin : prize.coins; }
  };
  Element<Text> textRespins{*this, "TextRespins"};
  Elements<Node> lamps{*this, "Lamp{}", 3};
  Element<Node> lastCell{*this, "LastCell"};

  UITheme_10017& Theme() const { return static_cast<UITheme_10017&>(View()); }
  Task<> Result(Moment) override { co_return; }
  Task<> Enter(Moment now) override;
  bool MayHurry() const override { return View().Shown() != RespinBoard || cells->OpenCells() > 1; }

  void Begin();
  void Landed(int symbol, Node& held);
  Task<> Ready(int shown);  // for the next spin, if there is one
  void ShowSpins(int left);
  std::vector<Due> AllDue() const;
  std::vector<msg::Sub<Slot2::TJpWin>> ShownJackpots(const std::vector<Due>& dues) const;
  Task<> Pay(std::vector<Due> dues);

  std::vector<Grid> boards_;
  KeptPlace<> place_{"ReSpinByTheme"}, paid_{"ReSpinCollect"};
};

Task<> Respin::Enter(Moment now) {
  constexpr float kFirst = 1.5F, kApart = 1;
  boards_ = GridsOf(Own<Slot2::TDaruvireVevazBonusGame>(Slot().BonusGame)->themeRespin);
  if (boards_.empty()) throw std::runtime_error("a respin without a board");
  const bool isNew = place_.Get() == 0 && paid_.Get() == 0;
  if (isNew) {
    SlotSound::Instance().StopAllLoopMusic();
    Play("Glory stars respin");
    Play("respin_star");
    co_await ShowDialog({.panel = kDialog, .behind = kWay});
  }
  Begin();
  if (isNew) co_await WaitTimeAsync(kFirst);
  if (place_.Get() + 1 < int(boards_.size())) co_await Ready(place_.Get());
  const CellBoard::Pace pace{.column = 0, .lastCell = Pause("MG_ting_scatter"), .open = 0.2F};
  co_await WalkBoards(*cells, boards_, place_, pace, [this](int shown) { return Ready(shown); });
  textRespins->SetText("ALL OF THEM PAY");
  Theme().ZoomBack();
  SlotSound::Instance().StopAllLoopMusic();
  co_await WaitTimeAsync(kApart);
  co_await Pay(AllDue());
  TurnTotal::JoinRest();
  co_await WaitTimeAsync(kApart);
  Play("respin_end");
  Play("Congratulations");
  co_await ShowDialog({.panel = kDialog,
                       .kind = FeatureDialog::Collect,
                       .win = Slot().FeatureBaseWin(FeatureBonusGame),
                       .behind = kWay});
  co_await Collected(FeatureBonusGame);
  cells->Release();
  View().GoOn(now.isReEnter);
}

// --- The spins ---

void Respin::Begin() {
  View().ShowBoard(RespinBoard);
  View().Announce(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  Theme().jackpots->Freeze(Slot().BonusGame->bet, ShownJackpots(AllDue()));
  SlotSound::Instance().DealMusic_EnterBonusGame("th10017_respin");
  cells->onLanded = [this](Cell, int symbol, Node& held) { Landed(symbol, held); };
  cells->onEmpty = [](Cell) { SlotSound::Instance().PlayReelStop(); };
  const int shown = std::min(place_.Get(), int(boards_.size()) - 1);
  cells->Show(boards_[std::size_t(shown)]);
  ShowSpins(SpinsLeft(boards_, shown));
}

void Respin::Landed(int symbol, Node& held) {
  constexpr float kSmall = 0.8F, kGrows = 0.3F;
  ShowSpins(HoldRules().spins);
  Play(symbol >= kFirstPerson ? "respin_land" : "coin1");
  held.scale = {kSmall, kSmall, 1};
  ScaleTo(held, 1, kGrows)->SetEase(Ease::OutBack);
}

// The last open cell comes closer.
Task<> Respin::Ready(int shown) {
  constexpr float kSeen = 1;
  const int left = SpinsLeft(boards_, shown);
  ShowSpins(left);
  lastCell->SetActive(false);
  if (shown + 1 >= int(boards_.size())) co_return;
  co_await WaitTimeAsync(kSeen);
  ShowSpins(left - 1);
  Theme().PullLever();
  if (cells->OpenCells() != 1) co_return;
  Play("respin_turn");
  for (int x = 0; x < kReels; ++x)
    for (int y = 0; y < kRows; ++y)
      if (!cells->Held().At({x, y})) lastCell->SetPosition(cells->PlaceOf({x, y}));
  lastCell->SetActive(true);
  Theme().ZoomTo(lastCell->Position());
}

void Respin::ShowSpins(int left) {
  textRespins->SetText(left == 0 ? "LAST SPIN" : left == 1 ? "SPIN LEFT" : "SPINS LEFT");
  for (int i = 0; i < HoldRules().spins; ++i) {
    Node& lamp = *lamps[i];
    const bool isOn = i < left;
    if (lamp.ActiveSelf() == isOn) continue;
    lamp.SetActive(isOn);
    if (isOn) PunchScale(lamp, {0.4F, 0.4F, 0}, 0.5F, 2);
  }
}

// --- What it pays ---

// A full board wins GRAND before all that stands on it. Each jackpot is won once; then it pays what it begins with.
std::vector<Respin::Due> Respin::AllDue() const {
  const msg::Sub<Slot2::TBonusGame> game = Slot().BonusGame;
  const auto own = Own<Slot2::TDaruvireVevazBonusGame>(game);
  JackpotWins wins(game->jpWin);
  std::array<int, kPersons> played{};
  std::vector<Due> dues;
  const auto jackpot = [&](int id) {
    if (auto won = wins.Next(id)) return won;
    return msg::Sub<Slot2::TJpWin>(
        Slot2::TJpWin{.jpId = id, .jpWin = *game->bet * GetModel<ISlotGameModel>()->ServeIdToJpMul(id)});
  };
  if (EmptyCells(boards_.back()) == 0) dues.push_back({.prize = {.at = {-1, -1}, .jackpot = jackpot(kGrand)}});
  for (int x = 0; x < kReels; ++x)
    for (int y = 0; y < kRows; ++y) {
      const int symbol = boards_.back().at(std::size_t(x)).at(std::size_t(y));
      if (!Stays(symbol)) continue;
      const Reward worth = RewardOf(symbol);
      Due due{.prize = {.at = {x, y}, .coins = game->bet * worth.tenths / 10}};
      if (worth.jackpot >= 0) due.prize.jackpot = jackpot(worth.jackpot);
      if (worth.person >= 0 && worth.person < kPersons)
        due.game = GameOf(*own, PresidentType(worth.person), played[std::size_t(worth.person)]++);
      dues.push_back(std::move(due));
    }
  return dues;
}

// Those that he has won by now begin anew.
std::vector<msg::Sub<Slot2::TJpWin>> Respin::ShownJackpots(const std::vector<Due>& dues) const {
  auto shown = Slot().BonusGame->jpShow;
  for (int i = 0; i < std::min(paid_.Get(), int(dues.size())); ++i) {
    const auto& won = dues[std::size_t(i)].prize.jackpot;
    if (!won || std::size_t(*won->jpId) >= shown.size()) continue;
    auto& now = shown[std::size_t(*won->jpId)];
    now = msg::Clone(*now);
    now->jpWin = Slot().BonusGame->bet * GetModel<ISlotGameModel>()->ServeIdToJpMul(won->jpId);
  }
  return shown;
}

// A guest's game counts once it is over: who leaves it sees it again.
Task<> Respin::Pay(std::vector<Due> dues) {
  constexpr float kEach = 0.667F, kGuestIsSeen = 2;
  const CoinPayment payment{.machine = kMachine,
                            .to = TotalOfBar(),
                            .each = kEach,
                            .coin = [this](Cell at) { return cells->Held().At(at); },
                            .flies = "coin_result",
                            .arrives = "coin_hit"};
  const int before = paid_.Get();
  for (int i = 0; i < int(dues.size()); ++i) {
    const Due& due = dues[std::size_t(i)];
    if (i < before) {
      TurnTotal::Join(due.Coins());
    } else if (due.game) {
      if (Node* const guest = cells->Held().At(due.prize.at)) PunchScale(*guest, {0.25F, 0.25F, 0}, kGuestIsSeen, 3);
      SlotSound::Instance().PlayCommonBell();
      co_await WaitTimeAsync(kGuestIsSeen);
      co_await Theme().persons->Play(*due.game);
      SlotSound::Instance().DealMusic_EnterBonusGame("th10017_respin");
    } else {
      co_await ShowPrize(payment, due.prize);
      TurnTotal::Join(due.Coins(), true, 1);
    }
    if (i >= before) paid_.Set(i + 1);
    if (due.prize.at.x >= 0) cells->Release(due.prize.at);
  }
}

}  // namespace

MachineState* AddRespin(Node& on, SlotGame& board) {
  auto* const respin = on.Add<Respin>();
  respin->cells = &AddCells(board, kReels, kRows, 1021);
  return respin;
}

}  // namespace Theme10017
