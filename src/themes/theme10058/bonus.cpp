// Six bonus symbols stay where they are, and the other cells spin three times. Each new one stays too, and brings all
// spins back. At the end all that they are worth flies into the chest.

#include "protocol/Theme1058.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "rules/bonus_coins.h"
#include "rules/hold_spins.h"
#include "slot/board/held_cells.h"
#include "slot/machine/boards.h"
#include "slot/machine/character.h"
#include "slot/machine/coin_chest.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/hold_spins.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10058/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10058 {

namespace {

constexpr const char* kDialog = "UIBonusDialog_10058";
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
        prizes.push_back({.at = {x, y}, .coins = game.bet * coin.bets, .jackpot = wins.Next(coin.jackpot)});
    }
  return prizes;
}

class LinkBonus : public HoldSpins {
 public:
  LinkBonus() {
    usual = {.board = BonusBoard,
             .music = "bgm_sfg",
             .pace = {.first = 0.6F, .column = 0, .cell = 4 / 60.0F, .lastCell = 2.6F},
             .begins = 1,
             .rests = 1.167F,
             .collect = {.panel = kDialog, .deaf = kDeaf, .behind = kWay}};
  }

 private:
  static constexpr float kDeaf = 0.533F;
  Element<Node> lastCell{*this, "LastCell"}, rays{*this, "BonusRays"}, heldCount{*this, "HeldCount"};
  Element<Text> textHeld{*this, "TextHeld"};
  Element<Skeleton> host{*this, "Scene2/Host"};

  void OnInit() override {
    HoldSpins::OnInit();
    chest_ = node->Add<CoinChest>();
    peacock_.emplace(host.Get());
  }
  std::vector<Grid> Boards() const override {
    return GridsOf(Own<Slot2::TVuriveVazevarBonusGame>(Slot().BonusGame)->themeRespin);
  }
  Task<> Open() override;
  void Begin(Moment now) override;
  void Landed(Cell at, int symbol, Node& held) override;
  Task<> Ready(int shown) override;
  Task<> Pay() override;
  Task<> End() override;
  void CountHeld();
  Task<> Wave();
  void PlayMusic(const std::string& name);

  Ref<CoinChest> chest_;
  std::optional<Character> peacock_;
  bool hasLanded_ = false, isWalked_ = false;  // isWalked_: he came back when he had seen all of it
};

Task<> LinkBonus::Open() {
  SlotSound::Instance().StopAllLoopMusic();
  Play("respin_trigger1");
  co_await ShowDialog({.panel = kDialog, .deaf = kDeaf, .behind = kWay});
  Play("bonus_boom");
}

void LinkBonus::Begin(Moment now) {
  isWalked_ = now.isReEnter && IsOver(place_.Get());
  HoldSpins::Begin(now);
  if (isWalked_ && boards_.size() > 1 && EmptyCells(boards_[boards_.size() - 2]) == 1) PlayMusic("respin_expect");
  chest_->Init(*cells, {.fly = "th10058_lizi_fly",
                        .hit = "th10058_lizi_hit",
                        .roll = "th10058_settlement_transition",
                        .announce = [this](int jackpot) {
                          return static_cast<UITheme_10058&>(View()).jackpots->Announce(jackpot);
                        }});
  chest_->Hide();
  rays->SetActive(false);
  heldCount->SetActive(true);
  CountHeld();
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
  constexpr float kPressed = 0.5F;
  lastCell->SetActive(false);
  co_await HoldSpins::Ready(shown);
  if (IsOver(shown)) co_return;
  PlayMusic(FrameLast(*lastCell) ? "respin_expect" : "bgm_sfg");
  Play("respin_button");
  hasLanded_ = false;
  co_await WaitTimeAsync(kPressed);
}

void LinkBonus::PlayMusic(const std::string& name) {
  SlotSound::Instance().DealMusic_EnterBonusGame("th10058_" + name);
}

// --- What it pays ---

Task<> LinkBonus::Pay() {
  SlotSound::Instance().StopAllLoopMusic();
  if (!isWalked_) co_await Wave();
  Play("respin_reward");
  heldCount->SetActive(false);
  const msg::Sub<Slot2::TBonusGame> game = Slot().BonusGame;
  co_await chest_->Fill(PrizesOf(boards_.back(), *game), paid_);
  rays->SetActive(true);
  co_await chest_->Total(game->bonusWin);
  rays->SetActive(false);
}

Task<> LinkBonus::End() {
  Play("respin_end1");
  co_await HoldSpins::End();
  chest_->Hide();
}

// One after the other they show themselves once more.
Task<> LinkBonus::Wave() {
  constexpr float kTime = 9.5F;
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
