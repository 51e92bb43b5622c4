// The hold-and-spin: coins stay where they land, and the other cells spin.
// Special coins are explained in rules/theme10045/acting_coins.h.

#include "engine/random.h"
#include "engine/resources.h"
#include "engine/templates.h"
#include "protocol/Theme1045.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "rules/hold_spins.h"
#include "rules/theme10045/acting_coins.h"
#include "slot/board/object_pool.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/boards.h"
#include "slot/machine/coin_chest.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/spins_left.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10045/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10045 {

namespace {

constexpr const char *kDialog = "UIFeatureDialog_10045", *kNames[] = {"", "KOI", "DRAGON", "TIGER"},
                     *kJackpots[] = {"MINI", "MINOR", "MAJOR", "GRAND"};
constexpr int kGrand = 3;
constexpr float kShineTime = 1;   // seconds for which a jackpot's row shines
constexpr float kTotalTime = 10;  // seconds in which the turn's total is counted up, while the machine shakes

class KeepersBonus : public MachineState {
 public:
  Ref<CellBoard> cells;

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override;
  void OnStopPressed() override {
    if (chest_->CanSkip()) SkipStep();
  }

 private:
  Element<Node> respins{*this, "Respins"}, spinsLeft{*this, "SpinsLeft"}, flights{*this, "Flights"},
      bonusWon{*this, "bonusWon"};
  Element<Text> textRespins{*this, "TextRespins"}, textCoins{*this, "TextCoins"}, textPrize{*this, "TextPrize"};

  UITheme_10045& Theme() const { return static_cast<UITheme_10045&>(View()); }
  FeaturePots& Keepers() const { return Theme().ThreePots(); }
  void OnInit() override;
  Task<> Open(std::vector<int> keepers);
  void Begin(bool isNew);
  void OpenOnReels();
  std::vector<Cell> PlainCoins() const;  // the coins on the board that don't act
  Task<> ShowFirstCoins();
  Task<> Spin(int next);
  void Landed(Cell at, int symbol);
  void ShowSpins(int left);
  void ShowCoins();
  Task<> Collect();
  Task<> Act(std::vector<Cell> acting);
  Task<> ActKoi(Cell at);
  Task<> ActDragon(Cell at);
  Task<> ActTiger(Cell at);
  std::vector<Cell> Acted() const;
  Task<> Pay(Vec3 from, Cell koi);
  Task<> Light(Vec3 from, Cell to, float pause = 0);
  void Write(Cell at, const std::string& text);
  void WriteWorth(Cell at);
  static std::string NameOf(const ActingCoins::Coin& coin);
  void WriteAll();
  static std::string ShortOf(std::int64_t coins) { return Coins::TransSymbolValue(coins, 3); }
  std::vector<Prize> Prizes() const;

  std::vector<Grid> boards_;
  ActingCoins coins_;
  SavedProgress<> place_{"ReSpinIndex"}, paid_{"ReSpinPaid"};
  Ref<CoinChest> chest_;
  AssetRef<Template> light_;
  bool hasRefilled_ = false;
  // symbol number of the last prize that the koi has given; 0: none yet
  int drawn_ = 0;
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

Task<> KeepersBonus::Enter(StepContext now) {
  constexpr float kShowTime = 1.5F, kPause = 0.3F, kExitTime = 0.5F;
  const auto own = OwnMessage<Slot2::TRaziRavidirBonusGame>(SlotModel().BonusGame);
  boards_ = UntilFull(GridsOf(own->themeRespin));
  if (boards_.empty()) throw std::runtime_error("a hold-and-spin without a board");
  if (!now.isReEnter) co_await Open(own->type);
  Begin(!now.isReEnter);
  co_await SlotGame::AfterEntryPopUps();  // after re-entry, loading and pop-ups come first
  if (!now.isReEnter) {
    co_await AfterTransition();
    co_await ShowFirstCoins();
    co_await WaitTimeAsync(kShowTime);
    co_await Act(coins_.Land(boards_.front()));
  }
  co_await WaitTimeAsync(kPause);
  for (int next = place_.Get() + 1; next < int(boards_.size()); ++next) {
    place_.Set(next);
    co_await Spin(next);
    co_await Act(coins_.Land(boards_[std::size_t(next)]));
    co_await WaitTimeAsync(kPause);
  }
  co_await Collect();
  co_await WaitTimeAsync(kExitTime);
  SlotSound::Instance().StopSound("th10045_End_Congrats");
  co_await Collected(FeatureBonusGame);
  co_await Cover({.effect = "UIFeatureTrans_10045", .sound = "th10045_freegame_transition"});
  cells->Release();
  chest_->Hide();
  View().ShowBaseGame();
  co_await AfterTransition();
  View().ContinueTurn(now.isReEnter);
}

// Shows the figures of these keepers (koi, dragon, tiger) side by side.
static void StandBeside(Node& dialog, const std::vector<int>& keepers) {
  constexpr float kDistance = 200;
  for (int keeper = 1; keeper <= kKeepers; ++keeper) {
    Node& figure = *dialog.FindDeep("Figure" + std::to_string(keeper));
    const auto place = std::ranges::find(keepers, keeper);
    figure.SetActive(place != keepers.end());
    figure.anchoredPosition.x = (float(place - keepers.begin()) - float(keepers.size() - 1) / 2) * kDistance;
  }
}

Task<> KeepersBonus::Open(std::vector<int> keepers) {
  const char* const voices[] = {"", "Koi", "Dragon", "Tiger"};
  const bool isSuper = Theme().IsSuper();
  std::string names;
  std::erase_if(keepers, [](int keeper) { return keeper < 1 || keeper > kKeepers; });
  for (const int keeper : keepers) names += (names.empty() ? "" : " + ") + std::string(kNames[keeper]);
  Play("freegame_star");
  if (!keepers.empty())
    Play(std::string(keepers.size() == 1   ? voices[keepers.front()]
                     : keepers.size() == 2 ? "Double"
                     : isSuper             ? "Super"
                                           : "Triple") +
         "_Feature");
  co_await ShowDialog({.panel = kDialog,
                       .boardTransition = Transition{.effect = "UIFeatureTrans_10045", .sound = "th10045_open_door"},
                       .fill = [keepers, names, isSuper](Node& dialog) {
                         dialog.FindDeep("Names")->Get<Text>()->SetText(names);
                         if (isSuper) dialog.FindDeep("StartTitle")->Get<Text>()->SetText("SUPER FEATURE");
                         StandBeside(dialog, keepers);
                       }});
}

// --- The spins ---

void KeepersBonus::Begin(bool isNew) {
  const msg::Sub<Slot2::TBonusGame> game = SlotModel().BonusGame;
  // MINI and MINOR have fixed values. The server sends the current values of MAJOR and GRAND.
  std::array<std::int64_t, 4> jackpots{JackpotResetValue(0, game->bet)->jpWin, JackpotResetValue(1, game->bet)->jpWin};
  for (std::size_t i = 2; i < std::min(jackpots.size(), game->jpShow.size()); ++i) jackpots[i] = game->jpShow[i]->jpWin;
  coins_ = ActingCoins(game->bet, jackpots);
  chest_->Init(*cells,
               {.fly = "th10045_light_fly",
                .hit = "th10045_settlement_hit",
                .roll = "th10045_settlement_transition",
                .rolls = kTotalTime,
                .opens = 1,
                .flightTime = 0.45F,
                .flyInterval = 0.05F,
                .announce = [this](int jackpot) { return Theme().Jackpots().HighlightJackpot(jackpot, kShineTime); },
                .singleTime = 1,
                .skipsJackpots = true,
                .pulses = true,
                .startsEmpty = true});
  View().ShowBoard(BonusBoard);
  View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  SlotSound::Instance().DealMusic_EnterBonusGame("th10045_freegame_bgm");
  FeaturePots::Levels levels{};
  for (const int keeper : Theme().Opened()) levels[std::size_t(keeper)] = kFullPot;
  Keepers().node->SetActive(true);
  Keepers().Show(levels);
  Keepers().Gather(Theme().Opened());
  textPrize->node->SetActive(false);
  drawn_ = 0;
  const int seen = place_.Get();
  cells->Show(boards_.at(std::size_t(seen)));
  if (isNew) OpenOnReels();
  // The top cell of a column plays the sound for the whole column. After STOP, any empty cell plays it.
  const auto stop = [](bool isHeard) {
    if (isHeard) SlotSound::Instance().PlayReelStopWithInterval("");
  };
  cells->onLanded = [this, stop](Cell at, int symbol, Node&) {
    stop(at.y == 0 && !View().WasQuickStopped());
    Landed(at, symbol);
  };
  cells->onEmpty = [this, stop](Cell at) { stop(at.y == 0 || View().WasQuickStopped()); };
  // On re-entry, repeats what the coins have done, without animation.
  for (int i = 0; !isNew && i <= seen; ++i)
    for (const Cell at : coins_.Land(boards_[std::size_t(i)])) coins_.Act(at);
  WriteAll();
  for (const Cell at : PlainCoins()) {
    if (!isNew) break;
    cells->Held().At(at)->scale = {0, 0, 1};  // until ShowFirstCoins
    cells->ShowBelow(at);
  }
  respins->SetActive(true);
  spinsLeft->SetActive(false);  // until the first spin
  ShowCoins();
}

std::vector<Cell> KeepersBonus::PlainCoins() const {
  std::vector<Cell> coins;
  for (const auto& [at, symbol] : cells->Held().All())
    if (ActingCoins::Read(symbol).kind == ActingCoins::Plain && cells->Held().At(at)) coins.push_back(at);
  return coins;
}

// Copies the reels' last symbols to the bonus board. Leaves out symbols that have flown into a pot.
void KeepersBonus::OpenOnReels() {
  const SlotGame& board = cells->Board();
  const Grid& landed = Theme().BoardAt(BaseBoard).gameResult.FinalValues;
  for (int x = 0; x < int(landed.size()); ++x)
    for (int y = 0; y < int(landed[std::size_t(x)].size()); ++y)
      if (const int symbol = landed[std::size_t(x)][std::size_t(y)]; Theme().PotOf(symbol) < 0)
        board.Reels.at(std::size_t(board.OnReel({x, y}).x))->ReplaceSymbol(0, symbol);
}

// Shows the plain coins one after the other.
Task<> KeepersBonus::ShowFirstCoins() {
  constexpr float kInterval = 0.15F;
  for (const Cell at : PlainCoins()) {
    if (Node* const coin = cells->Held().At(at)) ScaleTo(*coin, 1, kInterval);
    Play("coin_appears");
    co_await WaitTimeAsync(kInterval);
    cells->HideBelow(at);
  }
}

Task<> KeepersBonus::Spin(int next) {
  hasRefilled_ = false;
  ShowSpins(std::max(SpinsLeft(boards_, next - 1) - 1, 0));
  co_await cells->Spin(boards_[std::size_t(next)], {.first = 0.1F, .column = 0.25F});
  ShowSpins(SpinsLeft(boards_, next));
}

// Called when a coin has landed, which resets the number of spins to three.
void KeepersBonus::Landed(Cell at, int symbol) {
  constexpr float kSoundInterval = 0.1F;
  SlotSound::Instance().PlaySoundWithInterval("th10045_coin", kSoundInterval);
  if (const std::string name = NameOf(ActingCoins::Read(symbol)); !name.empty()) Write(at, name);
  ShowCoins();
  ShowSpins(HoldRules().spins);
  SlotSound::Instance().PlaySoundWithInterval("th10045_respin_refresh", kSoundInterval);
  if (!std::exchange(hasRefilled_, true)) PunchScale(*respins, {0.2F, 0.2F, 0}, 0.5F, 2);
}

void KeepersBonus::ShowSpins(int left) {
  spinsLeft->SetActive(left > 0 || cells->OpenCells() > 0);
  textRespins->SetText(SpinsLeftWords(left));
}
void KeepersBonus::ShowCoins() {
  const int held = int(cells->Held().All().size());
  textCoins->SetText(std::to_string(held) + " OF " + std::to_string(held + cells->OpenCells()) + " COINS");
}

void KeepersBonus::WriteAll() {
  for (const auto& [at, symbol] : cells->Held().All()) {
    const auto coin = coins_.All().find(at);
    if (coin != coins_.All().end() && coin->second.hasActed)
      WriteWorth(at);
    else if (const std::string name = NameOf(ActingCoins::Read(symbol)); !name.empty())
      Write(at, name);
  }
}

// Returns the coin's text: an animal or a jackpot. Empty if the coin shows its value.
std::string KeepersBonus::NameOf(const ActingCoins::Coin& coin) {
  if (coin.kind != ActingCoins::Plain && !coin.hasActed) return kNames[coin.kind];
  if (coin.jackpot < 0) return {};
  return kJackpots[coin.jackpot] + (coin.times > 1 ? " X" + std::to_string(coin.times) : std::string());
}

void KeepersBonus::WriteWorth(Cell at) {
  const std::string name = NameOf(coins_.All().at(at));
  Write(at, name.empty() ? ShortOf(coins_.Worth(at)) : name);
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
  constexpr float kPause = 1;  // seconds of pause after the last coin of each kind
  for (const auto& [at, coin] : coins_.All())
    if (coin.hasActed) WriteWorth(at);
  const auto kindOf = [this](Cell at) { return coins_.All().at(at).kind; };
  for (std::size_t i = 0; i < acting.size(); ++i) {
    const Cell at = acting[i];
    const int kind = kindOf(at);
    if (Node* const coin = cells->Held().At(at)) {
      Tweens::Kill(coin);  // the coin may still be growing
      coin->scale = {1, 1, 1};
      PunchScale(*coin, {0.3F, 0.3F, 0}, 0.5F, 2);
    }
    co_await (kind == ActingCoins::Koi ? ActKoi(at) : kind == ActingCoins::Dragon ? ActDragon(at) : ActTiger(at));
    if (i + 1 == acting.size() || kindOf(acting[i + 1]) != kind) co_await WaitTimeAsync(kPause);
  }
}

// Shows several prizes, one after the other. The coin in this cell wins the last one.
Task<> KeepersBonus::ActKoi(Cell at) {
  constexpr float kJumpTime = 0.75F, kShowTime = 1, kFadeTime = 0.3F, kFlightTime = 0.5F, kExitTime = 0.5F, kPause = 1;
  Node& prize = *textPrize->node;
  prize.SetPosition(Keepers().At(0).Position());
  for (const int symbol : KoiDraws(coins_.SymbolOf(at), std::exchange(drawn_, coins_.SymbolOf(at)))) {
    const ActingCoins::Coin shown = ActingCoins::Read(symbol);
    Play("coin_one");
    Keepers().Act(0);
    co_await WaitTimeAsync(kJumpTime);
    FadeOut(prize, kFadeTime);  // the previous prize
    co_await WaitTimeAsync(kJumpTime);
    textPrize->SetText(shown.jackpot >= 0 ? kJackpots[shown.jackpot]
                                          : ShortOf(SlotModel().BonusGame->bet * shown.tenths / 10));
    prize.SetActive(true);
    prize.scale = {0.3F, 0.3F, 1};
    ScaleTo(prize, 1, kFadeTime)->SetEase(Ease::OutBack);
    co_await WaitTimeAsync(kShowTime);
  }
  Play("Coin_Ready");
  PunchScale(prize, {0.3F, 0.3F, 0}, 0.5F, 2);
  co_await WaitTimeAsync(kShowTime);
  StartRoutine(Pay(prize.Position(), at));
  co_await WaitTimeAsync(kFlightTime);
  FadeOut(prize, kExitTime);
  co_await WaitTimeAsync(kPause);
}
Task<> KeepersBonus::Pay(Vec3 from, Cell koi) {
  constexpr float kPause = 0.3F;
  Play("light_fly");
  co_await Light(from, koi, kPause);
  coins_.Act(koi);
  WriteWorth(koi);
}

std::vector<Cell> KeepersBonus::Acted() const {
  std::vector<Cell> acted;
  for (const auto& [cell, coin] : coins_.All())
    if (coin.hasActed) acted.push_back(cell);
  return acted;
}

Task<> KeepersBonus::ActDragon(Cell at) {
  constexpr float kRoarTime = 1.133F, kShowTime = 0.6F, kPause = 0.5F;
  Play("coin_transition");
  Keepers().Act(1);
  co_await WaitTimeAsync(kRoarTime);
  const std::vector<Cell> others = Acted();
  coins_.Act(at);
  for (const Cell other : others) {
    co_await Light(cells->PlaceOf(at), other);
    WriteWorth(other);
  }
  co_await WaitTimeAsync(kShowTime);
  WriteWorth(at);
  co_await WaitTimeAsync(kPause);
}

Task<> KeepersBonus::ActTiger(Cell at) {
  constexpr float kRoarTime = 1.133F, kNextDelay = 0.1F, kPause = 0.5F;
  Play("coin_transition");
  Keepers().Act(2);
  co_await WaitTimeAsync(kRoarTime);
  std::int64_t gathered = 0;
  for (const Cell other : Acted()) {
    co_await Light(cells->PlaceOf(other), at);
    gathered += coins_.Worth(other);
    Write(at, ShortOf(gathered));
    co_await WaitTimeAsync(kNextDelay);
  }
  coins_.Act(at);
  WriteWorth(at);
  co_await WaitTimeAsync(kPause);
}

// A glowing ball flies to a coin, which then pulses.
Task<> KeepersBonus::Light(Vec3 from, Cell to, float pause) {
  constexpr float kTravelTime = 0.4F, kShineTime = 0.1F;
  co_await Fly({from}, {.what = light_,
                        .layer = flights.Get(),
                        .to = cells->Held().At(to),
                        .rest = 0,
                        .flightTime = kTravelTime,
                        .small = 1});
  co_await WaitTimeAsync(pause);
  SlotSound::Instance().PlaySoundWithInterval("th10045_coin_change", kShineTime);
  if (Node* const coin = cells->Held().At(to)) PunchScale(*coin, {0.25F, 0.25F, 0}, 0.3F, 2);
  co_await WaitTimeAsync(kShineTime);
}

// --- All coins fly into the chest ---

Task<> KeepersBonus::Collect() {
  constexpr float kShowTime = 0.5F;
  textRespins->SetText("RESPINS OVER");
  spinsLeft->SetActive(true);
  co_await WaitTimeAsync(kShowTime);
  FadeOut(*respins);
  FadeOut(*Keepers().node);
  Play("winner_coin");
  SlotSound::Instance().StopAllLoopMusic();
  co_await chest_->Fill(Prizes(), paid_);
  Play("End_Congrats");
  FadeIn(*bonusWon);
  const Ref<Tween> shake = ShakePosition(*Theme().node, kTotalTime, {10, 10, 0});
  co_await chest_->Total(SlotModel().BonusGame->bonusWin);
  if (shake) shake->Complete();  // STOP ends the count early
  FadeOut(*bonusWon);
}

// Returns the prizes in the order of their payment. GRAND, for a full board, comes first.
std::vector<Prize> KeepersBonus::Prizes() const {
  const msg::Sub<Slot2::TBonusGame> game = SlotModel().BonusGame;
  SeenJackpots told;
  std::vector<Prize> prizes;
  if (EmptyCells(boards_.back()) == 0)
    for (const auto& win : game->jpWin)
      if (win->jpId == kGrand) prizes.push_back({.at = {-1, -1}, .jackpot = {win, told.Next(kGrand)}});
  for (const auto& [at, coin] : coins_.All()) {
    Prize prize{.at = at, .coins = coins_.Worth(at)};
    if (coin.jackpot >= 0)
      prize.jackpot = {Slot2::TJpWin{.jpId = coin.jackpot, .jpWin = prize.coins, .jpMulti = coin.times},
                       told.Next(coin.jackpot)};
    prizes.push_back(std::move(prize));
  }
  return prizes;
}

}  // namespace

MachineState* AddBonus(Node& on, SlotGame& board) {
  auto* const bonus = on.Add<KeepersBonus>();
  bonus->cells = &AddCellBoard(board, 5, 3, 1010);
  return bonus;
}

}  // namespace Theme10045
