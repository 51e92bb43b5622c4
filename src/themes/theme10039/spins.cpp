// The base game and the free games.

#include "protocol/Theme1039.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10039/clovers.h"
#include "slot/config/config_rows.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10039/ui_theme.h"

namespace Theme10039 {

namespace {

constexpr int kBagsForMini = 5;  // fewest bags that win a jackpot
constexpr float kRollTime = 1;   // seconds in which the total counts up a clover's win

SlotSound& Sound() { return SlotSound::Instance(); }

// The wins of a spin in the base game or in free games, from the reply.
struct Won {
  std::vector<LineWin> lines;  // paylines with a clover that multiplies or brings a jackpot
  std::vector<Cell> cells;
  std::vector<msg::Sub<Slot2::TJpWin>> jackpots;

  template <class Own, class Game>
  static Won In(const msg::Sub<Game>& game) {
    Won won;
    if (!game) return won;
    const auto own = ::OwnMessage<Own>(game);
    for (const auto& line : own->winListL) won.lines.push_back({int(*line->id), line->win});
    for (const auto& at : game->winPos) won.cells.push_back({at->x, at->y});
    won.jackpots = game->jpWin;
    return won;
  }
  // Takes the next win of this jackpot; null if the server has sent no more.
  msg::Sub<Slot2::TJpWin> Take(int jackpot) {
    const auto found = std::ranges::find_if(jackpots, [&](const auto& win) { return win->jpId == jackpot; });
    if (found == jackpots.end()) return {};
    const auto win = *found;
    jackpots.erase(found);
    return win;
  }
};

template <class Spins>
class CloverSpins : public Spins {
 protected:
  using StepContext = MachineState::StepContext;
  using Grid = typename Spins::Grid;
  UITheme_10039& Theme() const { return static_cast<UITheme_10039&>(this->View()); }
  virtual Won Answer() const = 0;

  // Plays the landing sounds of scatters and bags. If STOP comes before the first reel has landed, all reels land
  // together, and share these sounds.
  void ReelLands(int reel, bool isQuickStop) override {
    Spins::ReelLands(reel, isQuickStop);
    const Grid& reels = this->View().Board().gameResult.FinalValues;
    const auto has = [&](int at, int symbol) {
      return std::size_t(at) < reels.size() && std::ranges::count(reels[std::size_t(at)], symbol) > 0;
    };
    const auto hasAny = [&](int symbol) { return std::ranges::count(reels | std::views::join, symbol) > 0; };
    if (reel == 0) landsTogether_ = isQuickStop;
    if (landsTogether_ && reel > 0) return;
    if (landsTogether_ ? hasAny(kScatter) : has(reel, kScatter) && has(0, kScatter))
      Sound().PlaySound("th10039_scatter" + std::to_string(reel + 1));
    if (landsTogether_ ? hasAny(kBag) : has(reel, kBag)) Sound().PlaySound("th10039_jackpot_rap");
  }

  Task<> BeforeWin(StepContext now) override {
    if (now.isReEnter) co_return;
    Won won = Answer();
    co_await PayBags(won);
    this->View().ShowLines();
    if (won.lines.empty()) co_return;
    std::int64_t plain = 0;
    for (const LineWin& line : won.lines) plain += line.coins;
    TurnTotal::JoinSmallWin(plain, kRollTime);
    SlotGame& board = this->View().Board();
    board.PauseWinLineOffset();
    co_await this->SkippableWait(kRollTime);
    co_await PayClovers(won);
    board.ResumWinLineOffset();
  }

 private:
  bool landsTogether_ = false;

  // Pays the jackpot that the bags have won: five bags win the lowest one, and nine the highest.
  Task<> PayBags(Won& won) {
    constexpr float kShineTime = 3;
    SlotGame& board = this->View().Board();
    const int bags = board.GetResultCount(SymbolType::Bonus);
    const auto jackpot = bags < kBagsForMini ? nullptr : won.Take(bags - kBagsForMini);
    if (!jackpot) co_return;
    board.IterResultSymbol([&](const ResultSymbol& at, bool) {
      if (at.SymbolId == kBag) board.LineAnim()->CreateAnim(UILineAnimType::SymbolAfter1, at, true);
    });
    co_await Theme().PayJackpot(jackpot, kShineTime, true);
  }

  Task<> PayClovers(Won& won) {
    constexpr float kGrowTime = 1.7F, kShineTime = 1.8F;
    const Ref<SlotGame> board = &this->View().Board();
    std::vector<std::vector<int>> lines;
    for (const BaseLineWinConfig& line : board->GetLineWinConfigs()) lines.push_back(line.lineInfo);
    for (const CloverPrize& prize : CloverPrizes(board->gameResult.FinalValues, lines, won.lines, won.cells)) {
      if (auto* const clover = board->LineAnim()->GetAnimComp(UILineAnimType::Symbol, prize.at.x, prize.at.y)) {
        clover->ShowSymbolAnim("play2", false);
        PunchScale(*clover->node, {0.35F, 0.35F, 0}, kGrowTime, 4);
      }
      if (prize.jackpot >= 0) {
        if (const auto jackpot = won.Take(prize.jackpot)) co_await Theme().PayJackpot(jackpot, kShineTime);
        continue;
      }
      co_await this->SkippableWait(kGrowTime);
      Sound().PlaySound("th10039_coin_times");
      if (const Node* const total = TotalOfBar()) LightUp(*total);
      TurnTotal::AddPart(prize.coins, true, kRollTime);
      co_await this->SkippableWait(kRollTime);
    }
  }
};

class BaseSpins_10039 : public CloverSpins<BaseSpins> {
 public:
  BaseSpins_10039() { lines = {.won = 0.2F, .none = 0.2F}; }

 private:
  Won Answer() const override { return Won::In<Slot2::LittleThemeInfo>(SlotModel().MainGame); }
  // Rainbows are the scatters. After two of them, the reels on which a third can land turn longer.
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    constexpr int kForRainbows = 0, kForBags = 1;
    const auto isBag = [](int symbol) { return symbol == kBag; };
    const AnticipationRule rules[] = {{.counts = [](int symbol) { return symbol == kScatter; },
                                       .reels = 0b10101,
                                       .seconds = Pause("MG_ting_scatter"),
                                       .animateDelay = 0.6F,
                                       .animatesEarly = true},
                                      {.counts = isBag, .reels = 0}};
    AnticipationPlan plan = Anticipate(reels, rules);
    // Without a rainbow on the first reel, later rainbows can't win, and land silently.
    if (reels.empty() || std::ranges::count(reels.front(), kScatter) > 0) return plan;
    for (std::size_t reel = 0; reel < reels.size(); ++reel)
      if (plan.sound[reel] == kForRainbows) plan.sound[reel] = std::ranges::any_of(reels[reel], isBag) ? kForBags : -1;
    return plan;
  }
  std::string AnticipationSound(int) override { return "th10039_round_s"; }

  Task<> ShowFeature(StepContext now) override {
    constexpr float kShowTime = 3;
    const auto& free = SlotModel().FreeGame;
    if (now.isReEnter && (!free || *free->freeSpins < *free->totalFreeSpins)) co_return;
    if (now.isReEnter) co_await SlotGame::AfterEntryPopUps();  // the loading screen mutes all sounds until then
    Sound().StopAllLoopMusic();
    Theme().ShowScatters();
    Theme().Dance();
    co_await LightTriggerSymbols(View().Board(), kShowTime);
  }
};

class FreeSpins_10039 : public CloverSpins<FreeSpins> {
 public:
  FreeSpins_10039() {
    // in seconds, from the moment when the player presses START
    constexpr float kCoverTime = 0.35F, kStartDelay = 3.517F;
    presentation = {.dialog = "UIFGDialog_10039",
                    .endDialog = "UIFGCollect_10039",
                    .boardTransition = Transition{.effect = "Transition_10039",
                                                  .sound = "th10039_freegame_transition",
                                                  .coverTime = kCoverTime,
                                                  .exitTime = kStartDelay - kCoverTime},
                    .back = Transition{.effect = "Transition_10039",
                                       .sound = "th10039_freegame_transition2",
                                       .coverTime = 2.5F,
                                       .exitTime = 0.2F},
                    .music = "freegame",
                    .begin = {"freegame_star"},
                    .end = {"freegame_end", "Congrats!"},
                    .musicDelay = kStartDelay - kCoverTime,
                    .startDelay = kStartDelay - kCoverTime,
                    .bell = Bell::Never,  // after re-entry, the base game has rung it
                    .paysAtPress = true};
    lines = {.won = 0, .none = 0};
  }

 private:
  Won Answer() const override { return Won::In<Slot2::LittleFreeGame>(SlotModel().FreeGame); }
  Task<> ShowUnseenJackpot(msg::Sub<Slot2::TJpWin> won) override {
    constexpr float kShineTime = 1.8F;
    const bool isForBags = View().Board().GetResultCount(SymbolType::Bonus) == kBagsForMini + won->jpId;
    return Theme().PayJackpot(std::move(won), kShineTime, isForBags);
  }

  // Shows the paylines for some seconds first. A big-win celebration starts at once.
  Task<> ShowWin(StepContext now) override {
    constexpr float kLineTime = 3, kPause = 0.6F;
    std::int64_t won = SlotModel().FeatureBaseWin(E_FEATURE_GAME::FeatureFreeGame);
    for (const auto& jackpot : SlotModel().FreeGame->jpWin) won += jackpot->jpWin;
    if (!now.isReEnter && !SpinWin::Of(won).HasDisplay())
      co_await SkippableWait(View().Board().GetWinLineCount() > 0 ? kLineTime : kPause);
    co_await CloverSpins::ShowWin(now);
  }
  Task<> More(int) override { co_return; }  // only the number of free spins tells
  Task<> Close(StepContext now) override {
    co_await SkippableWait(1);
    co_await CloverSpins::Close(now);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10039>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10039>(); }

}  // namespace Theme10039
