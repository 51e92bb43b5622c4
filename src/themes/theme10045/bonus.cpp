// Coins stay where they land, and all else spins three times; each new coin brings all spins back. The coins of the
// koi, the dragon and the tiger act before the next spin: rules/acting_coins.h says how.

#include "engine/random.h"
#include "engine/resources.h"
#include "engine/templates.h"
#include "protocol/Theme1045.msg.h"
#include "rules/acting_coins.h"
#include "rules/hold_spins.h"
#include "slot/board/object_pool.h"
#include "slot/machine/boards.h"
#include "slot/machine/coin_chest.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/plain_entry.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10045/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10045 {

namespace {

constexpr const char *kDialog = "UIFeatureDialog_10045", *kNames[] = {"", "KOI", "DRAGON", "TIGER"};
constexpr int kGrand = 3;

class KeepersBonus : public MachineState {
 public:
  Ref<CellBoard> cells;

  Task<> Result(Moment) override { co_return; }
  Task<> Enter(Moment now) override;
  void Hurry() override {
    cells->Hurry();
    pause_.Cut();
    chest_->Hurry();
  }

 private:
  Element<Node> respins{*this, "Respins"}, flights{*this, "Flights"};
  Element<Text> textRespins{*this, "TextRespins"}, textKeepers{*this, "TextKeepers"};

  void OnInit() override;
  Task<> Open(const std::vector<int>& keepers);
  void Begin(bool isReEnter);
  Task<> After(int shown);
  Task<> Act(std::vector<Cell> acting);
  Task<> ActKoi(Cell at);
  Task<> ActDragon(Cell at);
  Task<> ActTiger(Cell at);
  Task<> Light(Cell from, Cell to);
  void Write(Cell at, const std::string& text);
  void WriteWorth(Cell at) { Write(at, ShortOf(coins_.Worth(at))); }
  void WriteAll();
  static std::string ShortOf(std::int64_t coins) { return Coins::TransSymbolValue(coins, 3); }
  std::vector<Prize> Prizes() const;

  std::vector<Grid> boards_;
  ActingCoins coins_;
  KeptPlace<> place_{"ReSpinIndex"}, paid_{"ReSpinPaid"};
  Interlude pause_;
  Ref<CoinChest> chest_;
  AssetRef<Template> light_;
};

void KeepersBonus::OnInit() {
  AbstractMonoController::OnInit();
  chest_ = node->Add<CoinChest>();
  light_ = MakeTemplate("Light_10045", [](Node& root) {
    root.SetSize({110, 110});
    root.Add<Image>()->sprite = Resources::Load<Sprite>("glow");
  });
  BEObjectPool::CreatePool(light_, 2);
}

Task<> KeepersBonus::Enter(Moment now) {
  const msg::Sub<Slot2::TBonusGame> game = Slot().BonusGame;
  const auto own = Own<Slot2::TRaziRavidirBonusGame>(game);
  boards_ = GridsOf(own->themeRespin);
  if (boards_.empty()) throw std::runtime_error("a hold-and-spin without a board");
  chest_->Init(*cells, {.jackpotDialog = "UIJPDialog_10045",
                        .fly = "th10045_light_fly",
                        .hit = "th10045_settlement_hit",
                        .roll = "th10045_reward_transition",
                        .rolls = 10});
  if (!now.isReEnter) co_await Open(own->type);
  Begin(now.isReEnter);
  if (!now.isReEnter) co_await After(0);
  const CellBoard::Pace pace{.first = 0.6F, .column = 0.25F};
  co_await WalkBoards(*cells, boards_, place_, pace, [this](int shown) { return After(shown); });

  respins->SetActive(false);
  SlotSound::Instance().StopAllLoopMusic();
  Play("winner_coin");
  co_await WaitTimeAsync(1);
  co_await chest_->Fill(Prizes(), paid_);
  Play("End_Congrats");
  co_await chest_->Total(game->bonusWin);
  co_await ShowDialog({.panel = kDialog,
                       .kind = FeatureDialog::Collect,
                       .win = game->bonusWin,
                       .behind = Transition{.effect = "UIFeatureTrans_10045", .sound = "th10045_freegame_transition"}});
  co_await Collected(FeatureBonusGame);
  cells->Release();
  chest_->Hide();
  View().GoOn(now.isReEnter);
}

Task<> KeepersBonus::Open(const std::vector<int>& keepers) {
  std::string names;
  for (const int keeper : keepers)
    if (keeper >= 1 && keeper <= kKeepers) names += (names.empty() ? "" : " + ") + std::string(kNames[keeper]);
  textKeepers->SetText(names);
  SlotSound::Instance().StopAllLoopMusic();
  Play(keepers.size() > 2 ? "Triple_Feature" : keepers.size() > 1 ? "Double_Feature" : "freegame_star");
  co_await ShowDialog({.panel = kDialog,
                       .behind = Transition{.effect = "UIFeatureTrans_10045", .sound = "th10045_open_door"},
                       .fill = [names](Node& dialog) {
                         if (Node* const game = dialog.FindDeep("Game")) game->Get<Text>()->SetText(names);
                       }});
}

// --- The spins ---

void KeepersBonus::Begin(bool isReEnter) {
  const msg::Sub<Slot2::TBonusGame> game = Slot().BonusGame;
  std::array<std::int64_t, 4> jackpots{};
  for (std::size_t i = 0; i < std::min(jackpots.size(), game->jpShow.size()); ++i) jackpots[i] = game->jpShow[i]->jpWin;
  coins_ = ActingCoins(game->bet, jackpots);
  View().ShowBoard(BonusBoard);
  View().Announce(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  SlotSound::Instance().DealMusic_EnterBonusGame("th10045_freegame_bgm");
  const int seen = place_.Get();
  cells->Show(boards_.at(std::size_t(seen)));
  cells->onLanded = [this](Cell at, int symbol, Node& held) {
    Play("coin_appears");
    if (const int kind = ActingCoins::Read(symbol).kind; kind != ActingCoins::Plain) Write(at, kNames[kind]);
    held.scale = {0.7F, 0.7F, 1};
    ScaleTo(held, 1, 0.3F)->SetEase(Ease::OutBack);
  };
  // What has acted before he left is worked out again.
  for (int i = 0; isReEnter && i <= seen; ++i)
    for (const Cell at : coins_.Land(boards_[std::size_t(i)])) coins_.Act(at);
  WriteAll();
  respins->SetActive(true);
  textRespins->SetText(std::to_string(SpinsLeft(boards_, seen)) + " SPINS LEFT");
}

Task<> KeepersBonus::After(int shown) {
  constexpr float kSeen = 0.8F;
  const int left = SpinsLeft(boards_, shown);
  respins->SetActive(left > 0);
  textRespins->SetText(std::to_string(left) + (left == 1 ? " SPIN LEFT" : " SPINS LEFT"));
  co_await Act(coins_.Land(boards_[std::size_t(shown)]));
  co_await WaitTimeAsync(kSeen);
}

void KeepersBonus::WriteAll() {
  for (const auto& [at, symbol] : cells->Held().All()) {
    const auto coin = coins_.All().find(at);
    const int kind = ActingCoins::Read(symbol).kind;
    if (coin != coins_.All().end() && coin->second.hasActed)
      WriteWorth(at);
    else if (kind != ActingCoins::Plain)
      Write(at, kNames[kind]);
  }
}

void KeepersBonus::Write(Cell at, const std::string& text) {
  Node* const coin = cells->Held().At(at);
  Node* const amount = coin ? coin->FindDeep("Amount") : nullptr;
  if (!amount) return;
  amount->SetActive(true);
  amount->Get<Text>()->SetText(text);
}

// --- Coins that act ---

Task<> KeepersBonus::Act(std::vector<Cell> acting) {
  for (const auto& [at, coin] : coins_.All())
    if (coin.hasActed) WriteWorth(at);
  for (const Cell at : acting) {
    const int kind = coins_.All().at(at).kind;
    if (Node* const coin = cells->Held().At(at)) PunchScale(*coin, {0.3F, 0.3F, 0}, 0.5F, 2);
    Play(std::string(kind == ActingCoins::Koi ? "Koi" : kind == ActingCoins::Dragon ? "Dragon" : "Tiger") + "_Feature");
    co_await (kind == ActingCoins::Koi ? ActKoi(at) : kind == ActingCoins::Dragon ? ActDragon(at) : ActTiger(at));
  }
}

// Prizes run by, and it stops on its own.
Task<> KeepersBonus::ActKoi(Cell at) {
  constexpr int kPrizes[] = {25, 30, 35, 40, 60, 70, 100, 150, 200, 300, 500, 700};
  constexpr int kShown = 16;
  const std::int64_t bet = Slot().BonusGame->bet;
  for (int i = 0; i < kShown; ++i) {
    Write(at, ShortOf(bet * kPrizes[std::size_t(i) % std::size(kPrizes)] / 10));
    co_await WaitTimeAsync(0.06F + 0.012F * float(i));
  }
  coins_.Act(at);
  WriteWorth(at);
  Play("coin_change");
  co_await pause_.Last(*this, 0.6F);
}

Task<> KeepersBonus::ActDragon(Cell at) {
  std::vector<Cell> others;
  for (const auto& [cell, coin] : coins_.All())
    if (coin.hasActed) others.push_back(cell);
  coins_.Act(at);
  for (const Cell other : others) {
    co_await Light(at, other);
    WriteWorth(other);
    if (Node* const coin = cells->Held().At(other)) PunchScale(*coin, {0.25F, 0.25F, 0}, 0.3F, 2);
  }
  WriteWorth(at);
  co_await pause_.Last(*this, 0.6F);
}

Task<> KeepersBonus::ActTiger(Cell at) {
  std::vector<Cell> others;
  for (const auto& [cell, coin] : coins_.All())
    if (coin.hasActed) others.push_back(cell);
  std::int64_t gathered = 0;
  for (const Cell other : others) {
    co_await Light(other, at);
    gathered += coins_.Worth(other);
    Write(at, ShortOf(gathered));
  }
  coins_.Act(at);
  WriteWorth(at);
  co_await pause_.Last(*this, 0.6F);
}

Task<> KeepersBonus::Light(Cell from, Cell to) {
  Node* const target = cells->Held().At(to);
  Play("light_fly");
  co_await Fly({cells->PlaceOf(from)},
               {.what = light_, .layer = flights.Get(), .to = target, .rest = 0, .way = 0.35F, .small = 1});
}

// A full board wins GRAND before all coins.
std::vector<Prize> KeepersBonus::Prizes() const {
  const msg::Sub<Slot2::TBonusGame> game = Slot().BonusGame;
  std::vector<Prize> prizes;
  if (EmptyCells(boards_.back()) == 0)
    for (const auto& win : game->jpWin)
      if (win->jpId == kGrand) prizes.push_back({.at = {-1, -1}, .jackpot = win});
  for (const auto& [at, coin] : coins_.All()) {
    Prize prize{.at = at, .coins = coins_.Worth(at)};
    if (coin.jackpot >= 0)
      prize.jackpot = Slot2::TJpWin{.jpId = coin.jackpot, .jpWin = prize.coins, .jpMulti = coin.times};
    prizes.push_back(std::move(prize));
  }
  return prizes;
}

}  // namespace

MachineState* AddBonus(Node& on, SlotGame& board) {
  auto* const bonus = on.Add<KeepersBonus>();
  bonus->cells = board.node->Add<CellBoard>();
  bonus->cells->Lay(board, 5, 3, {float(board.SymbolSize), float(board.SymbolSize)});
  bonus->cells->Dim();
  LoadReels(board, 1010, 1010);
  return bonus;
}

}  // namespace Theme10045
