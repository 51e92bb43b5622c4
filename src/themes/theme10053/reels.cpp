// The base game and the free games.

#include "protocol/Theme1053.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/merged_wilds.h"
#include "slot/machine/spin_steps.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10053/staying_cells.h"
#include "themes/theme10053/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10053 {

namespace {

template <class Spins>
class TrainSpins : public Spins {
 protected:
  using StepContext = MachineState::StepContext;
  UITheme_10053& Theme() const { return static_cast<UITheme_10053&>(this->View()); }

  // The server only says where coins land. Returns the coin's value from the bonus's reply, or a random one.
  int Coin(int symbol, Cell at) const {
    if (symbol != kCoin) return symbol;
    const std::vector<Grid> named =
        GridsOf(OwnMessage<Slot2::TTrainBonusGame>(this->SlotModel().BonusGame)->themeRespin);
    const int coin = named.empty() ? 0 : named.front().at(std::size_t(at.x)).at(std::size_t(at.y));
    return coin != 0 ? coin : this->View().BoardAt(BaseBoard).GetReplaceWightSymbolId(kCoin, 0);
  }
  template <class Game>
  void NameCoins(const Game& game) const {
    for (int x = 0; game && game->wheel && x < int(game->wheel->reels.size()); ++x) {
      auto& symbols = game->wheel->reels[std::size_t(x)]->symbols;
      for (int y = 0; y < int(symbols.size()); ++y) {
        std::int32_t& symbol = symbols[std::size_t(y)];
        symbol = Coin(symbol, {x, y});
      }
    }
  }

  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    constexpr float kReactDelay = 0.05F;
    const auto stirs = std::same_as<Spins, BaseSpins> ? std::optional(kReactDelay) : std::nullopt;
    const float seconds = this->Pause("MG_ting_scatter");
    const AnticipationRule rules[] = {
        {.counts = [](int symbol) { return symbol == kTrain; }, .reels = 0},
        {.counts = [](int symbol) { return symbol == kScatter; }, .seconds = seconds, .animateDelay = stirs},
        {.counts = [](int symbol) { return IsCoin(symbol); }, .from = 4, .seconds = seconds},
        {.counts = [](int symbol) { return symbol == kStaySymbol; }, .reels = 0}};
    return Anticipate(reels, rules);
  }
  // Each kind of special symbol has its own sound. After STOP, the last reel plays the sounds of all reels.
  void ReelLands(int reel, bool isQuickStop) override {
    Spins::ReelLands(reel, isQuickStop);
    if (isQuickStop && !this->IsLast(reel)) return;
    const std::pair<bool (*)(int), std::string> sounds[] = {
        {[](int symbol) { return symbol == kTrain; }, "scatter_train"},
        {[](int symbol) { return symbol == kScatter; }, "scatter" + std::to_string(reel + 1)},
        {[](int symbol) { return IsCoin(symbol); }, "land"},  // a train also counts as a coin
        {[](int symbol) { return symbol == kStaySymbol; }, "scatter_fireworks"}};
    const Grid& board = this->View().Board().gameResult.FinalValues;
    if (std::size_t(reel) >= board.size()) return;  // the server has sent a board without this reel
    const std::size_t first = isQuickStop ? 0 : std::size_t(reel);
    const auto landed = std::span(board).subspan(first, std::size_t(reel) + 1 - first);
    bool isPlain = true;
    for (const auto& [counts, sound] : sounds)
      if (std::ranges::any_of(landed | std::views::join, counts)) Play(sound), isPlain = false;
    if (isPlain) SlotSound::Instance().PlaySound(kReelSound);
  }
  std::string LandingSound(int) override { return kSilent; }  // see ReelLands
  std::string ReelSound(int) override { return kSilent; }
  std::string AnticipationSound(int) override { return "th10053_round_s"; }

  void SpinStart() override {
    Spins::SpinStart();
    this->previewDelay = 2.5F;
    if (tall_) tall_->Part();
  }

  // Joins winning wilds of a column into one tall wild.
  template <class Game>
  Task<> JoinWilds(const Game& game, bool isSeen) {
    constexpr float kShowTime = 1.5F;
    SlotGame& board = this->View().Board();
    if (!tall_) tall_.emplace(board, kWild);
    Grid wilds(5, std::vector<int>(3));
    bool isAny = false;
    if (game)
      for (const auto& at : game->winPos)
        if (board.GetResultSymbol(at->x, at->y).SymbolId == kWild)
          wilds.at(std::size_t(*at->x)).at(std::size_t(*at->y)) = 1, isAny = true;
    const bool isTall = tall_->Join(wilds, isSeen);
    if (isAny && isSeen) Play("dragon_light");
    if (isTall && isSeen) co_await WaitTimeAsync(kShowTime);
  }

  Task<> ShowTriggers(SymbolType type) {
    return ShowTriggerSymbols(this->View().Board(), {type}, this->Pause("MG_scatter_enter"));
  }

 private:
  std::optional<MergedWilds> tall_;
};

class BaseSpins_10053 : public TrainSpins<BaseSpins> {
  Task<> Result(StepContext now) override {
    NameCoins(SlotModel().MainGame);
    return BaseSpins::Result(now);
  }
  Task<> BeforeWin(StepContext now) override { return JoinWilds(SlotModel().MainGame, !now.isReEnter); }
  Task<> ShowFeature(StepContext now) override {
    Theme().lights->Show();
    if (now.isReEnter) co_return;
    if (SlotModel().HasFreeGame) co_await ShowTriggers(SymbolType::Scatter);
    if (SlotModel().HasBonusGame) co_await ShowTriggers(SymbolType::Bonus);
  }
};

class FreeSpins_10053 : public TrainSpins<FreeSpins> {
 public:
  FreeSpins_10053() {
    presentation = {.dialog = "UIFGDialog_10053",
                    .music = "freegame_bgm",
                    .more = {"freegame_add"},
                    .end = {"respin_result", "congratulation"},
                    .inputDelay = 0.617F,
                    .moreDialogTime = 0,
                    .musicDelay = kStartDelay,
                    .startDelay = kStartDelay,
                    .ownReels = true};
  }

 private:
  static constexpr float kStartDelay = 1, kFrameTime = 0.1F,
                         kFramePause = 0.3F;  // seconds from the appearance of the frames to the first spin

  Grid Staying() const {
    const auto own = OwnMessage<Slot2::TTrainFreeGame>(SlotModel().FreeGame);
    Grid stays;
    if (own->stickyPos)
      for (const auto& reel : own->stickyPos->reels) stays.push_back(reel->symbols);
    return stays;
  }
  Grid Symbols() const;

  Task<> Open(StepContext now) override {
    // The same spin has won respins, too. They are over now.
    if (now.from == FeatureBonusGame) co_await CelebrateBonus();
    presentation.begin = {"freegame_star",
                          SlotModel().FreeGame->avgBet ? "SUPER_FREE_GAMES_AWARDED" : "FREE_GAMES_AWARDED"};
    co_await TrainSpins::Open(now);
  }
  Task<> Enter(StepContext now) override;
  Task<> BeginSuper();
  void SpinStart() override {
    TrainSpins::SpinStart();
    Theme().staying->Turn();
  }
  void LandAll(StepContext now) override;
  Task<> BeforeWin(StepContext now) override;
  Task<> ShowFeature(StepContext now) override {
    if (!now.isReEnter) co_await ShowTriggers(SymbolType::Bonus);
  }
  Task<> More(int spins) override {
    co_await TrainSpins::More(spins);
    co_await WaitTimeAsync(kStartDelay);
  }
  Task<> Close(StepContext now) override {
    // The last free spin may have won a bonus: celebrates the bonus's win.
    if (now.from == FeatureBonusGame) co_await CelebrateBonus();
    co_await TrainSpins::Close(now);
    Theme().staying->Set({});
  }
};

Task<> FreeSpins_10053::Enter(StepContext now) {
  const bool isSuper = now.turn == TURN_SPIN_STATUS::Start && SlotModel().FreeGame->avgBet;
  presentation.musicDelay = isSuper ? kStartDelay + kFrameTime + kFramePause : kStartDelay;
  Theme().staying->Set(isSuper ? Grid() : Staying());
  co_await FreeSpins::Enter(now);
  if (isSuper) co_await BeginSuper();
}

// Puts the first sticky symbols on the reels, before the first spin.
Task<> FreeSpins_10053::BeginSuper() {
  const Grid stays = Staying();
  std::vector<Cell> first;
  for (int x = 0; x < int(stays.size()); ++x)
    for (int y = 0; y < int(stays[std::size_t(x)].size()); ++y)
      if (stays[std::size_t(x)][std::size_t(y)] == 1) first.push_back({x, y});
  Play("fireworks_boom");
  for (const Cell at : first) View().Board().ReplaceSymbol(at.x, at.y, kStaySymbol);
  co_await WaitTimeAsync(kFrameTime);
  for (const Cell at : first) Theme().staying->Add(at);
  co_await WaitTimeAsync(kFramePause);
}

// Framed cells cover the reels' own symbols. Covered scatters, wilds and coins mustn't count, so they are replaced.
void FreeSpins_10053::LandAll(StepContext now) {
  constexpr int kLastPlain = 9;
  const auto& game = SlotModel().FreeGame;
  for (int x = 0; game && game->wheel && x < int(game->wheel->reels.size()); ++x) {
    auto& symbols = game->wheel->reels[std::size_t(x)]->symbols;
    for (int y = 0; y < int(symbols.size()); ++y)
      if (Theme().staying->Has({x, y}) && symbols[std::size_t(y)] > kLastPlain) symbols[std::size_t(y)] = 1;
  }
  NameCoins(game);
  FreeSpins::LandAll(now);
}

// Returns the symbol of each sticky cell; 0 for all other cells.
Grid FreeSpins_10053::Symbols() const {
  Grid symbols = Staying();
  const int symbol = OwnMessage<Slot2::TTrainFreeGame>(SlotModel().FreeGame)->stickySymbol;
  for (int x = 0; x < int(symbols.size()); ++x)
    for (int y = 0; y < int(symbols[std::size_t(x)].size()); ++y) {
      int& stays = symbols[std::size_t(x)][std::size_t(y)];
      stays = stays == 1 ? Coin(symbol, {x, y}) : 0;
    }
  symbols.resize(5, std::vector<int>(3));
  return symbols;
}

Task<> FreeSpins_10053::BeforeWin(StepContext now) {
  constexpr float kBurstTime = 0.8F;
  SlotGame& board = View().Board();
  std::vector<Cell> fresh;
  for (int x = 0; x < int(board.gameResult.FinalValues.size()); ++x)
    for (int y = 0; y < int(board.gameResult.FinalValues[std::size_t(x)].size()); ++y)
      if (board.gameResult.FinalValues[std::size_t(x)][std::size_t(y)] == kStaySymbol) fresh.push_back({x, y});
  for (const Cell at : fresh) {
    if (!now.isReEnter)
      board.LineAnim()->CreateAnim(UILineAnimType::SymbolAfter4, board.GetResultSymbol(at.x, at.y), true);
    Theme().staying->Add(at);
  }
  if (!fresh.empty() && !now.isReEnter) {
    Play("fireworks_boom");
    co_await WaitTimeAsync(kBurstTime);
    board.LineAnim()->ClearType(UILineAnimType::SymbolAfter4, true);
  }
  co_await Theme().staying->Land(Symbols());
  co_await JoinWilds(SlotModel().FreeGame, !now.isReEnter);
}

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10053>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10053>(); }

}  // namespace Theme10053
