// The bonus: bonus symbols stay on the board while the other cells spin. Each new bonus symbol resets the number of
// spins.

#include "engine/frame.h"
#include "protocol/Theme1058.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "rules/bonus_coins.h"
#include "rules/hold_spins.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/boards.h"
#include "slot/machine/character.h"
#include "slot/machine/coin_chest.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/hold_spins.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10058/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10058 {

namespace {

constexpr int kGrand = 3, kCells = 15;

// Returns a dialog that is followed by a transition. `playWithCurtain`: called during the transition.
FeatureDialog Dialog(std::function<void()> playWithCurtain = {}) {
  constexpr float kExitTime = 0.417F, kSoundTime = 0.4F;
  Transition way = {.effect = "Effect_10058_Bonus",
                    .sound = "th10058_respin_trans",
                    .coverTime = 1.5F,
                    .exitTime = 1.7F,
                    .heard = kSoundTime};
  if (playWithCurtain) way.fill = [playWithCurtain](Node& curtain) { ::After(curtain, kSoundTime, playWithCurtain); };
  return {.panel = "UIBonusDialog_10058",
          .inputDelay = 0.533F,
          .exitTime = kExitTime,
          .continueDelay = kExitTime,
          .boardTransition = way};
}

// Returns the prizes of all symbols on the board. A full board also wins the GRAND jackpot.
std::vector<Prize> PrizesOf(const Grid& board, const Slot2::TBonusGame& game) {
  JackpotWins wins(game.jpWin);
  std::vector<Prize> prizes;
  if (EmptyCells(board) == 0) prizes.push_back({.at = {-1, -1}, .jackpot = wins.Next(kGrand)});
  for (int x = 0; x < int(board.size()); ++x)
    for (int y = 0; y < int(board[std::size_t(x)].size()); ++y) {
      const int symbol = board[std::size_t(x)][std::size_t(y)];
      const BonusCoin coin = BonusCoinOf(symbol);
      if (symbol != 0)
        prizes.push_back({.at = {x, y}, .coins = game.bet * coin.bets, .jackpot = wins.Next(coin.jackpot)});
    }
  return prizes;
}

class LinkBonus : public HoldSpins {
 public:
  LinkBonus() {
    presentation = {.board = BonusBoard,
                    .music = "bgm_sfg",
                    .pace = {.first = 0.1F, .column = 0, .cell = kCellInterval, .lastCell = 2.6F},
                    .startDelay = 0.833F,
                    .pauseTime = 1.167F,
                    .ends = 1.167F};
  }

 private:
  static constexpr float kCellInterval = 4 / 60.0F;  // seconds between two landing cells
  Element<Node> lastCell{*this, "LastCell"}, rays{*this, "BonusRays"}, heldCount{*this, "HeldCount"};
  Element<Text> textHeld{*this, "TextHeld"};
  Element<Skeleton> host{*this, "Scene2/Host"};
  Element<Button> buttonSkip{*this, "reSpinCollectButton"};

  void OnInit() override {
    HoldSpins::OnInit();
    chest_ = node->Add<CoinChest>();
    peacock_.emplace(host.Get());
    buttonSkip->Click([this] { OnStopPressed(); });
  }
  void OnFrame() override { buttonSkip->Show(MaySkip() && !IsStepSkipped()); }
  std::vector<Grid> Boards() const override {
    return GridsOf(OwnMessage<Slot2::TVuriveVazevarBonusGame>(SlotModel().BonusGame)->themeRespin);
  }
  Task<> Open() override;
  void Begin(StepContext now) override;
  void Landed(Cell at, int symbol, Node& held) override;
  Task<> Ready(int shown) override;
  Task<> Pay() override;
  Task<> End() override;
  void OnStopPressed() override {
    if (MaySkip()) SkipStep();
  }
  bool MaySkip() const { return isWaving_ || chest_->CanSkip(); }
  void CountHeld();
  Task<> AnimateCoins();
  Task<> WinGrand(WonJackpot won);
  void PlayMusic(const std::string& name);

  Ref<CoinChest> chest_;
  std::optional<Character> peacock_;
  bool hasLanded_ = false, isLastCellAwaited_ = false, isWaving_ = false;
  bool isPaymentLeft_ = false;  // true after re-entry, if only the payment is left
};

Task<> LinkBonus::Open() {
  SlotSound::Instance().StopAllLoopMusic();
  Play("respin_trigger1");
  co_await ShowDialog(Dialog([] { Play("bonus_boom"); }));
}

void LinkBonus::Begin(StepContext now) {
  constexpr float kShineTime = 0.8F;
  isPaymentLeft_ = now.isReEnter && IsOver(place_.Get());
  HoldSpins::Begin(now);
  chest_->Init(*cells, {.fly = "th10058_lizi_fly",
                        .hit = "th10058_lizi_hit",
                        .roll = "th10058_settlement_transition",
                        .flightTime = 0.4F,
                        .flyInterval = 1.1F,
                        .announce =
                            [this](int jackpot) {
                              return static_cast<UITheme_10058&>(View()).jackpots->HighlightJackpot(jackpot,
                                                                                                    kShineTime);
                            },
                        .seen = 1,
                        .skipsJackpots = true,
                        .startsEmpty = true,
                        .announcesJackpots = true});
  chest_->Hide();
  rays->SetActive(false);
  heldCount->SetActive(true);
  CountHeld();
  FrameLast(*lastCell);
}

// --- The spins ---

void LinkBonus::Landed(Cell at, int symbol, Node& held) {
  HoldSpins::Landed(at, symbol, held);
  if (std::exchange(hasLanded_, true))
    SlotSound::Instance().PlaySoundWithInterval("th10058_respin_stop2", 1);
  else
    Play("respin_stop1");
  peacock_->Play("play");
  CountHeld();
  PunchScale(*textHeld->node, {0.25F, 0.25F, 0}, 0.4F, 1);
}

void LinkBonus::CountHeld() {
  const int open = cells->OpenCells();
  textHeld->SetText(open == 0 ? "FULL BOARD!"
                              : std::to_string(kCells - open) + " OF " + std::to_string(kCells) + " COINS");
}

Task<> LinkBonus::Ready(int shown) {
  constexpr float kPressTime = 0.5F;
  FrameLast(*lastCell);
  if (std::exchange(isLastCellAwaited_, false)) PlayMusic(presentation.music);
  co_await HoldSpins::Ready(shown);
  if (IsOver(shown)) co_return;
  isLastCellAwaited_ = FrameLast(*lastCell);
  Play("respin_button");
  hasLanded_ = false;
  co_await WaitTimeAsync(kPressTime);
  if (isLastCellAwaited_) PlayMusic("respin_expect");
}

void LinkBonus::PlayMusic(const std::string& name) {
  SlotSound::Instance().DealMusic_EnterBonusGame("th10058_" + name);
}

// --- Payment ---

Task<> LinkBonus::Pay() {
  SlotSound::Instance().StopAllLoopMusic();
  lastCell->SetActive(false);
  if (!isPaymentLeft_) co_await AnimateCoins();
  const msg::Sub<Slot2::TBonusGame> game = SlotModel().BonusGame;
  const std::vector<Prize> prizes = PrizesOf(boards_.back(), *game);
  if (EmptyCells(boards_.back()) == 0 && paid_.Get() == 0) co_await WinGrand(prizes.front().jackpot);
  heldCount->SetActive(false);
  co_await chest_->Fill(prizes, paid_);
  rays->SetActive(true);
  co_await chest_->Total(game->bonusWin);
  rays->SetActive(false);
}

// Shows the GRAND jackpot, unless the player has already seen this dialog.
Task<> LinkBonus::WinGrand(WonJackpot won) {
  constexpr float kShowTime = 1;
  if (won && !won.isTold) {
    co_await ShowJackpot(won);
    co_await WaitTimeAsync(kShowTime);
  }
  paid_.Set(1);
}

// Collects the win from the server, then shows it in a dialog.
Task<> LinkBonus::End() {
  constexpr float kExitTime = 1;  // the display of a large win opens then
  TurnTotal::AddRemaining();
  const std::int64_t win = SlotModel().BonusGame->bonusWin;
  co_await Collected(FeatureBonusGame);
  Play("respin_end1");
  FeatureDialog collect = Dialog();
  collect.kind = FeatureDialog::Collect, collect.win = win;
  collect.boardTransition->exitTime = kExitTime;
  co_await ShowDialog(std::move(collect));
  chest_->Hide();
}

// All coins grow for a moment, one after the other. STOP ends the animation.
Task<> LinkBonus::AnimateCoins() {
  constexpr float kRewardTime = 4, kWaveTime = 9.5F;
  ResetSkip();
  Play("respin_change");
  const auto held = cells->Held().All();
  float at = 0;
  for (const auto& [cell, symbol] : held) {
    Node* const coin = cells->Held().At(cell);
    if (!coin) continue;
    Sequence(*coin)->AppendInterval(at)->Append(ScaleTo(*coin, 1.25F, 0.25F))->Append(ScaleTo(*coin, 1, 0.25F));
    at += (kWaveTime - 1) / float(held.size());
  }
  isWaving_ = true;
  co_await SkippableWait(kRewardTime);
  if (!IsStepSkipped()) Play("respin_reward");
  co_await SkippableWait(kWaveTime - kRewardTime);
  isWaving_ = false;
  for (const char* const sound : {"th10058_respin_change", "th10058_respin_reward"})
    if (IsStepSkipped()) SlotSound::Instance().StopSound(sound);
  for (const auto& [cell, symbol] : held)
    if (Node* const coin = cells->Held().At(cell)) Tweens::Kill(coin), coin->scale = {1, 1, 1};
}

}  // namespace

MachineState* AddBonus(Node& on, SlotGame& board) {
  auto* const bonus = on.Add<LinkBonus>();
  bonus->cells = &AddCellBoard(board, 5, 3, 1021);
  return bonus;
}

}  // namespace Theme10058
