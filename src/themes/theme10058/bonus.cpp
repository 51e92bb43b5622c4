// Six bonus symbols stay where they are, and the other cells spin three times. Each new one stays too, and brings all
// spins back. At the end all that they are worth flies into the chest.

#include "protocol/Theme1058.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "rules/bonus_coins.h"
#include "rules/hold_spins.h"
#include "slot/board/held_cells.h"
#include "slot/machine/board_walk.h"
#include "slot/machine/boards.h"
#include "slot/machine/coin_chest.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/kept_place.h"
#include "slot/machine/spin_steps.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10058/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10058 {

namespace {

constexpr const char *kDialog = "UIBonusDialog_10058", *kJackpotDialog = "UIJPDialog_10058";
constexpr int kGrand = 3, kCells = 15;
const Transition kWay = {.effect = "Effect_10058_Bonus", .sound = "th10058_respin_trans"};

// A full board wins GRAND before all that stands on it.
std::vector<Prize> PrizesOf(const Grid& board, const Slot2::TBonusGame& game) {
  JackpotWins wins(game.jpWin);
  std::vector<Prize> prizes;
  if (EmptyCells(board) == 0) prizes.push_back({.at = {-1, -1}, .jackpot = wins.Next(kGrand)});
  for (int x = 0; x < int(board.size()); ++x)
    for (int y = 0; y < int(board[std::size_t(x)].size()); ++y) {
      const int symbol = board[std::size_t(x)][std::size_t(y)];
      const BonusCoin coin = BonusCoinOf(symbol);
      if (symbol != 0)
        prizes.push_back({.at = {x, y},
                          .coins = game.bet * coin.bets,
                          .jackpot = coin.jackpot < 0 ? msg::Sub<Slot2::TJpWin>() : wins.Next(coin.jackpot)});
    }
  return prizes;
}

class LinkBonus : public MachineState {
 public:
  Ref<CellBoard> cells;

  Task<> Result(Moment) override { co_return; }
  Task<> Enter(Moment now) override;

 private:
  Element<Node> respins{*this, "Respins"}, lastCell{*this, "LastCell"};
  Element<Text> textRespins{*this, "TextRespins"}, textHeld{*this, "TextHeld"};
  Element<Node> rays{*this, "BonusRays"}, heldCount{*this, "HeldCount"};

  void OnInit() override;
  void Begin();
  Task<> Walk();
  void Landed(Node& held);
  void CountHeld();
  Task<> Ready(int shown);  // for the next spin, if there is one
  Task<> Wave();
  void ShowSpins(int left);
  void PlayMusic(const std::string& name);

  std::vector<Grid> boards_;
  KeptPlace<> place_{"ReSpin"}, paid_{"ReSpinPaid"};
  Ref<CoinChest> chest_;
  bool hasLanded_ = false;
};

void LinkBonus::OnInit() {
  AbstractMonoController::OnInit();
  chest_ = node->Add<CoinChest>();
}

Task<> LinkBonus::Enter(Moment now) {
  constexpr float kDeaf = 0.533F;
  const msg::Sub<Slot2::TBonusGame> game = Slot().BonusGame;
  boards_ = GridsOf(Own<Slot2::TVuriveVazevarBonusGame>(game)->themeRespin);
  if (boards_.empty()) throw std::runtime_error("a hold-and-spin without a board");
  if (!now.isReEnter) {
    SlotSound::Instance().StopAllLoopMusic();
    Play("respin_trigger1");
    co_await ShowDialog({.panel = kDialog, .deaf = kDeaf, .behind = kWay});
    Play("bonus_boom");
  }
  chest_->Init(*cells, {.jackpotDialog = kJackpotDialog,
                        .fly = "th10058_lizi_fly",
                        .hit = "th10058_lizi_hit",
                        .roll = "th10058_settlement_transition"});
  const bool isWalked = now.isReEnter && place_.Get() + 1 >= int(boards_.size());  // he has seen all of it
  Begin();
  if (!isWalked) {
    co_await Walk();
    co_await Wave();
  }
  Play("respin_reward");
  heldCount->SetActive(false);
  co_await chest_->Fill(PrizesOf(boards_.back(), *game), paid_);
  rays->SetActive(true);
  co_await chest_->Total(game->bonusWin);
  rays->SetActive(false);
  Play("respin_end1");
  co_await ShowDialog(
      {.panel = kDialog, .kind = FeatureDialog::Collect, .win = game->bonusWin, .deaf = kDeaf, .behind = kWay});
  co_await Collected(FeatureBonusGame);
  cells->Release();
  chest_->Hide();
  View().GoOn(now.isReEnter);
}

// --- The spins ---

void LinkBonus::Begin() {
  View().ShowBoard(BonusBoard);
  View().Announce(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  PlayMusic("bgm_sfg");
  cells->onLanded = [this](Cell, int, Node& held) { Landed(held); };
  cells->onEmpty = [](Cell) { SlotSound::Instance().PlaySoundWithInterval("reel_stop", 0.1F); };
  cells->Show(boards_.at(std::size_t(place_.Get())));
  chest_->Hide();
  rays->SetActive(false);
  ShowSpins(SpinsLeft(boards_, place_.Get()));
  heldCount->SetActive(true);
  CountHeld();
}

Task<> LinkBonus::Walk() {
  constexpr float kSeen = 1;
  co_await WaitTimeAsync(kSeen);
  co_await Ready(place_.Get());
  const CellBoard::Pace pace{.first = 0.6F, .column = 0, .cell = 4 / 60.0F, .lastCell = 2.6F};
  co_await WalkBoards(*cells, boards_, place_, pace, [this](int shown) { return Ready(shown); });
}

void LinkBonus::Landed(Node& held) {
  if (std::exchange(hasLanded_, true)) {
    SlotSound::Instance().PlaySoundWithInterval("th10058_respin_stop2", 1);
  } else {
    ShowSpins(HoldRules().spins);
    Play("respin_stop1");
  }
  held.scale = {0.8F, 0.8F, 1};
  ScaleTo(held, 1, 0.3F)->SetEase(Ease::OutBack);
  CountHeld();
  PunchScale(*textHeld->node, {0.25F, 0.25F, 0}, 0.4F, 1);
}

void LinkBonus::CountHeld() {
  const int open = cells->OpenCells();
  textHeld->SetText(open == 0 ? "FULL BOARD!"
                              : std::to_string(kCells - open) + " OF " + std::to_string(kCells) + " COINS");
}

Task<> LinkBonus::Ready(int shown) {
  constexpr float kSeen = 1.167F, kPressed = 0.5F;
  const int left = SpinsLeft(boards_, shown);
  ShowSpins(left);
  const bool isLast = cells->OpenCells() == 1;
  if (shown + 1 >= int(boards_.size())) {
    lastCell->SetActive(false);
    co_return;
  }
  co_await WaitTimeAsync(kSeen);
  PlayMusic(isLast ? "respin_expect" : "bgm_sfg");
  lastCell->SetActive(isLast);
  for (int x = 0; isLast && x < 5; ++x)
    for (int y = 0; y < 3; ++y)
      if (!cells->Held().At({x, y})) lastCell->SetPosition(cells->PlaceOf({x, y}));
  Play("respin_button");
  ShowSpins(left - 1);
  hasLanded_ = false;
  co_await WaitTimeAsync(kPressed);
}

void LinkBonus::ShowSpins(int left) {
  respins->SetActive(left > 0);
  textRespins->SetText(std::to_string(left) + (left == 1 ? " SPIN LEFT" : " SPINS LEFT"));
}

void LinkBonus::PlayMusic(const std::string& name) {
  SlotSound::Instance().DealMusic_EnterBonusGame("th10058_" + name);
}

// One after the other they show themselves once more.
Task<> LinkBonus::Wave() {
  constexpr float kTime = 9.5F;
  SlotSound::Instance().StopAllLoopMusic();
  respins->SetActive(false);
  Play("respin_change");
  const auto held = cells->Held().All();
  float at = 0;
  for (const auto& [cell, symbol] : held) {
    Node* const coin = cells->Held().At(cell);
    if (!coin) continue;
    Sequence(*coin)->AppendInterval(at)->Append(ScaleTo(*coin, 1.25F, 0.25F))->Append(ScaleTo(*coin, 1, 0.25F));
    at += (kTime - 1) / float(held.size());
  }
  co_await Pass(kTime);
  SlotSound::Instance().StopSound("th10058_respin_change");
  for (const auto& [cell, symbol] : held)
    if (Node* const coin = cells->Held().At(cell)) Tweens::Kill(coin), coin->scale = {1, 1, 1};
}

}  // namespace

MachineState* AddBonus(Node& on, SlotGame& board) {
  auto* const bonus = on.Add<LinkBonus>();
  bonus->cells = &AddCells(board, 5, 3, 1021);
  return bonus;
}

}  // namespace Theme10058
