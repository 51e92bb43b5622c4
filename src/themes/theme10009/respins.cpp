// Respins: coins stay, and the other cells spin. Dolls (special symbols) change the coins after each spin.

#include "engine/tween.h"
#include "protocol/Theme1009.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/board/cell_board.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/boards.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10009/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;
using namespace Dolls;

namespace Theme10009 {

namespace {

constexpr float kDialogExitTime = 0.6F;
const Transition kWay = {.effect = "UIBgChange_10009",
                         .sound = "th10009_respin_transition",
                         .coverTime = 1.7F,
                         .exitTime = 0.5F,
                         .fill = [](Node&) { Play("jixiang"); }};
constexpr int kFaceDown = kCoin;  // a coin whose worth is hidden

class Respins : public MachineState {
 public:
  Ref<CellBoard> cells;
  Ref<PrizeFrame> frame;

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override;
  bool AllowsQuickStop() const override { return false; }

 private:
  Elements<Node> lids{*this, "Lid{}", kClosed};
  Element<Node> counter{*this, "RespinCounter"}, spark{*this, "Spark"};
  Element<Text> respinTime{*this, "respinTime"};

  UITheme_10009& Theme() const { return static_cast<UITheme_10009&>(View()); }
  Node* HeldAt(Cell at) const { return cells->Held().At(at); }
  // Returns a copy, as another reply may replace all boards while a spin is shown.
  Grid BoardOf(int number) const { return boards_.at(std::size_t(number)); }
  static int SymbolOn(const Grid& board, Cell at) { return board.at(std::size_t(at.x)).at(std::size_t(at.y)); }
  void Read();
  void Begin();
  void ShowSpins(int left, int total);
  Task<> TurnUp(const Grid& board);
  Task<> Spin(DollSpin before, DollSpin spin, bool isFirst);
  Task<> CountDown(const Grid& board);
  Task<> Act(const DollSpin& spin);
  Task<> AddSpin(Cell at, int total);
  Task<> OpenRow(Cell at);
  Task<> Raise(const Found& doll, const Grid& now, const Grid& next);
  Task<> Double(const Found& doll, const Grid& now, const Grid& next);
  Task<> GatherCoins(const Found& doll, const Grid& next);
  Task<> Leave(Cell at);
  Task<> Shrink(Cell at, Vec3 to, float seconds);
  Node* Change(Cell at, int symbol);
  Task<> Collect();
  Task<> Show(Prize prize);

  std::vector<Grid> boards_;
  std::vector<DollSpin> spins_;
  int closedRows_ = 0;
  SavedProgress<bool> hasBegun_{"ReSpinBegun"};
  SavedProgress<> place_{"ReSpinIndex"}, paidPlace_{"ReSpinPaid"};
};

Task<> Respins::Enter(StepContext now) {
  constexpr float kShowTime = 0.86F;
  Read();
  co_await SlotGame::AfterEntryPopUps();  // waits for the machine to load, and for its first pop-ups
  SlotSound::Instance().StopAllLoopMusic();
  if (!hasBegun_.Get()) {
    Play("Ultrarespin");
    Play("respin_star");
    co_await ShowDialog({.panel = "UIReSpinDialog_10009", .exitTime = kDialogExitTime, .boardTransition = kWay});
    hasBegun_.Set(true);
  } else {
    co_await Cover(kWay);
  }
  Begin();
  const int first = place_.Get() + 1;
  co_await TurnUp(BoardOf(spins_[std::size_t(first - 1)].last));
  if (now.isReEnter && first < int(spins_.size())) co_await WaitTimeAsync(kShowTime);
  for (int next = first; next < int(spins_.size()); ++next) {
    co_await Spin(spins_[std::size_t(next - 1)], spins_[std::size_t(next)], next == first);
    place_.Set(next);  // if the player leaves before this, re-entry shows the whole spin again
  }
  co_await Collect();
  TurnTotal::AddRemaining();
  SlotSound::Instance().StopAllLoopMusic();
  Play("Congratulations");
  Play("respin_end");
  const std::int64_t won = SlotModel().BonusGame->bonusWin;
  co_await ShowDialog(
      {.panel = "UIReSpinDialog_10009", .kind = FeatureDialog::Collect, .win = won, .exitTime = kDialogExitTime});
  co_await Collected(FeatureBonusGame);
  co_await Cover(kWay);
  cells->Release();
  for (Element<Node>& lid : lids) lid->SetActive(false);
  View().ContinueTurn(now.isReEnter);
}

void Respins::Read() {
  std::vector<Grid> boards = GridsOf(OwnMessage<Slot2::TDeVuBonusGame>(SlotModel().BonusGame)->themeReSpin);
  for (const Grid& board : boards)
    if (board.size() != kReels || std::ranges::any_of(board, [](const auto& reel) { return reel.size() != kRows; }))
      throw std::runtime_error("a board of respins has another size");
  if (boards.empty()) throw std::runtime_error("respins without a board");
  boards_ = std::move(boards);
  spins_ = SpinsOf(boards_);
}

// Shows the board. The worth of the coins is still hidden.
void Respins::Begin() {
  place_.Set(std::clamp(place_.Get(), 0, int(spins_.size()) - 1));
  const DollSpin& seen = spins_[std::size_t(place_.Get())];
  closedRows_ = seen.after.closed;
  View().ShowBoard(RespinBoard);
  View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  SlotSound::Instance().DealMusic_EnterBonusGame("th10009_respingame_bg");
  Grid board = Staying(BoardOf(seen.last));
  for (const auto& [at, symbol] : AllOf(board, IsCoin)) board[std::size_t(at.x)][std::size_t(at.y)] = kFaceDown;
  cells->onLanded = [this](Cell at, int symbol, Node&) {
    if (at.y < closedRows_) return;
    const char* const sound = symbol == GathersOn || symbol == RaisesOn ? "th10009_win_high"
                              : symbol == Gathers || symbol == Raises   ? "th10009_win_normal"
                              : symbol == Doubles                       ? "th10009_win_blue"
                              : symbol == OpensRow                      ? "th10009_win_green"
                              : symbol == AddsSpin                      ? "th10009_respin_yuanbao"
                              : IsCount(symbol)                         ? "th10009_land_countdown"
                                                                        : "th10009_land1";
    SlotSound::Instance().PlaySound(sound);
  };
  cells->onEmpty = [](Cell) { SlotSound::Instance().PlayReelStop(); };
  cells->Show(board);
  for (int row = 0; row < kClosed; ++row) {
    lids[row]->SetActive(row < closedRows_);
    lids[row]->scale = {1, 1, 1};
  }
  counter->SetActive(true);
  frame->Close();
  ShowSpins(seen.after.left, seen.after.total);
}

void Respins::ShowSpins(int left, int total) {
  const std::string now = "SPINS LEFT: " + std::to_string(left) + " OF " + std::to_string(total);
  if (now != respinTime->GetText() && left == total) PunchScale(*counter, {0.15F, 0.15F, 0}, 0.4F, 1);
  respinTime->SetText(now);
}

Node* Respins::Change(Cell at, int symbol) {
  Node* const held = cells->Held().Put(at, symbol);
  if (held) PunchScale(*held, {0.25F, 0.25F, 0}, 0.4F, 1);
  return held;
}

// ---- A spin ----

// Turns the coins in open rows face up, one after the other, so that their worth is seen.
Task<> Respins::TurnUp(const Grid& board) {
  constexpr float kTurnTime = 0.1F, kShowTime = 0.9F;
  for (const auto& [at, symbol] : AllOf(board, IsCoin)) {
    const auto held = cells->Held().All().find(at);
    if (at.y < closedRows_ || held == cells->Held().All().end() || held->second != kFaceDown) continue;
    Play("coin_turn");
    co_await Shrink(at, {0, 1, 1}, kTurnTime);
    Change(at, symbol);
    co_await WaitTimeAsync(kShowTime);
  }
}

Task<> Respins::Spin(DollSpin before, DollSpin spin, bool isFirst) {
  constexpr float kFirstTurnTime = 0.86F, kColumnInterval = 0.1F, kShowTime = 0.5F, kNewSymbolPause = 0.4F;
  ShowSpins(before.after.left - 1, before.after.total);
  for (const auto& [at, symbol] : std::map(cells->Held().All())) {
    if (IsCount(symbol - 1))
      cells->Held().Put(at, symbol - 1);
    else if (Node* const last = IsCount(symbol) ? HeldAt(at) : nullptr)  // becomes a jackpot after this spin
      last->FindDeep("Amount")->Get<Text>()->SetText("0");
  }
  const Grid board = BoardOf(spin.landed);
  Grid landing = board;
  for (const auto& [at, symbol] : AllOf(board, IsCoin)) landing[std::size_t(at.x)][std::size_t(at.y)] = kFaceDown;
  co_await cells->Spin(landing, {.first = isFirst ? kFirstTurnTime : 0, .column = kColumnInterval});
  const bool isNew = spin.after.left == spin.after.total;
  if (isNew) ShowSpins(before.after.total, before.after.total);
  co_await WaitTimeAsync(kShowTime + (isNew ? kNewSymbolPause : 0));

  co_await CountDown(board);
  int total = before.after.total;
  for (const Found& doll : AllOf(board, [](int symbol) { return symbol == AddsSpin; }))
    co_await AddSpin(doll.at, ++total);
  for (const Found& doll : AllOf(board, [](int symbol) { return symbol == OpensRow; })) co_await OpenRow(doll.at);
  co_await TurnUp(board);
  co_await Act(spin);
}

Task<> Respins::CountDown(const Grid& board) {
  constexpr float kTurnTime = 1;
  for (const auto& [at, symbol] : std::map(cells->Held().All())) {
    const int now = SymbolOn(board, at);
    if (!IsCount(symbol) || now == symbol) continue;
    if (IsJackpot(now)) co_await Theme().AnnounceJackpot(now - kFirstJackpot);
    Change(at, now);
    if (IsJackpot(now)) co_await WaitTimeAsync(kTurnTime);
  }
}

// ---- The dolls ----

Task<> Respins::Act(const DollSpin& spin) {
  const std::vector<Found> dolls = ActsOn(BoardOf(spin.landed));
  for (int i = 0; i < std::min(int(dolls.size()), spin.last - spin.landed); ++i) {
    const Found& doll = dolls[std::size_t(i)];
    const Grid now = BoardOf(spin.landed + i), next = BoardOf(spin.landed + i + 1);
    if (doll.symbol == Raises || doll.symbol == RaisesOn)
      co_await Raise(doll, now, next);
    else if (doll.symbol == Doubles)
      co_await Double(doll, now, next);
    else
      co_await GatherCoins(doll, next);
    if (Leaves(doll.symbol)) co_await Leave(doll.at);
  }
}

// Shrinks a symbol, and then restores its size, as it will be reused.
Task<> Respins::Shrink(Cell at, Vec3 to, float seconds) {
  if (Node* const held = HeldAt(at)) ScaleTo(*held, to, seconds);
  co_await WaitTimeAsync(seconds);
  if (Node* const held = HeldAt(at)) {
    Tweens::Kill(held);
    held->scale = {1, 1, 1};
  }
}

constexpr float kShrinkTime = 0.25F;

Task<> Respins::Leave(Cell at) {
  co_await Shrink(at, {0, 0, 1}, kShrinkTime);
  cells->Release(at);
}

Task<> Respins::AddSpin(Cell at, int total) {
  constexpr float kFlightTime = 0.7F, kLightTime = 0.35F, kCountTime = 0.25F, kShowTime = 0.1F;
  co_await Shrink(at, {0, 0, 1}, kShrinkTime);
  Play("Yuanbao_fly");
  if (const Node* const ingot = HeldAt(at)) FlyCopy(*ingot, ingot->Position(), *counter, {}, kFlightTime);
  cells->Release(at);
  co_await WaitTimeAsync(kLightTime);
  Play("Yuanbao_reward");
  co_await WaitTimeAsync(kCountTime);
  ShowSpins(total, total);
  co_await WaitTimeAsync(kShowTime);
}

// Opens the lowest closed row. `at`: the cell of the symbol that does this.
Task<> Respins::OpenRow(Cell at) {
  constexpr float kStartDelay = 0.4F, kOpenTime = 0.6F, kShowTime = 0.75F;
  if (Node* const doll = HeldAt(at)) PunchScale(*doll, {0.4F, 0.4F, 0}, kStartDelay, 2);
  co_await WaitTimeAsync(kStartDelay);
  if (closedRows_ > 0) {
    Play("green_rise");
    Node& lid = *lids[--closedRows_];
    ScaleTo(lid, {1, 0, 1}, kOpenTime)->SetEase(Ease::InBack);
    co_await WaitTimeAsync(kOpenTime);
    lid.SetActive(false);
  }
  co_await WaitTimeAsync(kShowTime);
  co_await Leave(at);
}

// Shows how a symbol (the doll) raises the worth of coins, one after the other.
Task<> Respins::Raise(const Found& doll, const Grid& now, const Grid& next) {
  constexpr float kStartDelay = 1, kFlightTime = 0.2F, kShowTime = 0.4F;
  for (const auto& [at, symbol] : AllOf(now, IsCoin)) {
    const int raised = SymbolOn(next, at);
    if (raised == symbol || !IsCoin(raised)) continue;
    Node *const thrower = HeldAt(doll.at), *const coin = HeldAt(at);
    if (!thrower || !coin) continue;
    Play("normal_animation");
    PunchScale(*thrower, {0.4F, 0.4F, 0}, kStartDelay, 2);
    co_await WaitTimeAsync(kStartDelay);
    Play("normal_fly");
    FlyCopy(*spark, thrower->Position(), *coin, {}, kFlightTime);
    co_await WaitTimeAsync(kFlightTime);
    Play("normal_hit");
    if (const Node* const richer = Change(at, raised))
      ShowRaise(*richer, *spark->Parent(), StateBet() * (raised - symbol) / 10);
    co_await WaitTimeAsync(kShowTime);
  }
}

Task<> Respins::Double(const Found& doll, const Grid& now, const Grid& next) {
  constexpr float kStartDelay = 1.2F, kShowTime = 0.7F;
  Play("blue_ficker");
  if (Node* const doubler = HeldAt(doll.at)) PunchScale(*doubler, {0.4F, 0.4F, 0}, kStartDelay, 3);
  co_await WaitTimeAsync(kStartDelay);
  Play("blue_double");
  for (const auto& [at, symbol] : AllOf(now, IsCoin))
    if (const int doubled = SymbolOn(next, at); doubled != symbol) Change(at, doubled);
  co_await WaitTimeAsync(kShowTime);
}

// Shows how a symbol (the doll) becomes worth as much as all coins together. The coins stay on the board.
Task<> Respins::GatherCoins(const Found& doll, const Grid& next) {
  constexpr float kStartDelay = 0.5F, kGatherTime = 1.5F;
  co_await WaitTimeAsync(kStartDelay);
  Node* const gatherer = HeldAt(doll.at);
  if (!gatherer) co_return;
  Play("coin_flicker");
  PunchScale(*gatherer, {0.4F, 0.4F, 0}, kGatherTime, 3);
  for (const auto& [at, symbol] : std::map(cells->Held().All()))
    if (Node* const coin = IsCoin(symbol) ? HeldAt(at) : nullptr) FlyCopy(*spark, coin->Position(), *gatherer);
  co_await WaitTimeAsync(kGatherTime);
  Play("coin_total");
  Change(doll.at, SymbolOn(next, doll.at));
}

// ---- The end ----

// Pays column by column, each from the bottom.
Task<> Respins::Collect() {
  constexpr float kStartDelay = 1, kPause = 1;
  counter->SetActive(false);
  frame->Open();
  Play("result_expand");
  co_await WaitTimeAsync(kStartDelay);
  JackpotWins wins(SlotModel().BonusGame->jpWin);
  std::vector<Prize> prizes;
  for (int x = 0; x < kReels; ++x)
    for (int y = kRows - 1; y >= closedRows_; --y) {
      const int symbol = SymbolOn(boards_.back(), {x, y});
      if (IsJackpot(symbol)) {
        if (const auto won = wins.Next(symbol - kFirstJackpot)) prizes.push_back({.at = {x, y}, .jackpot = won});
      } else if (Tenths(symbol) > 0) {
        prizes.push_back({.at = {x, y}, .coins = StateBet() * Tenths(symbol) / 10});
      }
    }
  co_await PayPrizes(std::move(prizes), paidPlace_,
                     {.show = [this](Prize prize) { return Show(std::move(prize)); },
                      .pay = [](std::int64_t) {},
                      .passed =
                          [this](const Prize& prize) {
                            FadeCoin(HeldAt(prize.at));
                            frame->Add(prize.Worth());
                          }});
  co_await WaitTimeAsync(kPause);
  frame->Close();
}

// Shows a prize. Coins are counted while they fly; a jackpot has a dialog, and then a voice calls its name.
Task<> Respins::Show(Prize prize) {
  constexpr float kStartDelay = 0.1F, kFlightTime = 0.25F, kCountTime = 0.15F, kInterval = 0.25F;
  Node* const coin = HeldAt(prize.at);
  if (coin) PunchScale(*coin, {0.25F, 0.25F, 0}, 0.3F, 1);
  if (prize.jackpot) {
    co_await ShowJackpot(prize.jackpot, {.sound = "jackpot_win"});
    SlotSound& sound = SlotSound::Instance();
    sound.PlaySound(sound.Own("jackpot" + std::to_string(prize.jackpot->jpId)));
    FadeCoin(HeldAt(prize.at));
    co_return frame->Add(prize.Worth());
  }
  co_await WaitTimeAsync(kStartDelay);
  Play("coin_fly");
  if (coin) FlyCopy(*coin, coin->Position(), frame->Place(), {}, kFlightTime);
  FadeCoin(coin);
  co_await WaitTimeAsync(kCountTime);
  Play("coin_collect");
  frame->Add(prize.Worth());
  co_await WaitTimeAsync(kInterval);
}

}  // namespace

MachineState* AddRespins(Node& on, SlotGame& board) {
  auto* const respins = on.Add<Respins>();
  respins->cells = &AddCellBoard(board, kReels, kRows, 2021);
  respins->frame = on.Add<PrizeFrame>();
  respins->frame->countTime = 0;  // the next coin follows too soon for a count
  return respins;
}

}  // namespace Theme10009
