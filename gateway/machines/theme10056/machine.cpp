#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/mean_bet.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1056.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/collecting.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10056/drum_parade.h"

using namespace Slot2;
using namespace DrumParade;

namespace {

constexpr std::int32_t kFullLevel = 4;  // level at which the drum above the reels opens
// What rosettes (scatter symbols) pay, in bets. The index is the number of reels with a rosette, from the left.
constexpr std::int32_t kRosettePays[] = {0, 0, 1, 2, 5, 25};
// kReelsForChoice: number of reels with rosettes that win free games. kReelsForSpins: the same for more free spins.
constexpr int kReelsForChoice = 3, kReelsForSpins = 2;
constexpr std::int32_t kAddedSpins = 2;
constexpr std::int32_t kGrand = 3, kSuper = 4;

struct Drawn {
  std::vector<int> heights;  // number of rows of each reel in free games
  int run = 0;
};

// Features:
//   - Wilds fill a drum. When the drum opens, the player picks a jackpot.
//   - Rosettes, the scatter symbols, win free games. The player chooses few spins on high reels, or many on low reels.
class ParadeMachine : public SlotMachine {
  // Results that tests can wish for:
  //   "choice 3"         free games of this level, 1 to 4
  //   "drum 2"           the drum's level is 2 after the spin
  //   "pick 3"           the drum opens, and the player wins jackpot 3
  //   "pick 2 1"         the same with jackpot 2, after all jackpots were raised
  //   "rows 4 6 8 10 10" number of rows of each reel in a free spin
  std::vector<std::string> OwnWishes() const override { return {"choice", "drum", "pick", "rows"}; }

  void ReadOwn(const nlohmann::json&) override {
    for (std::size_t height = 1; height <= kMaxRows; ++height) rows[std::int32_t(height)] = {height};
  }
  void Begin(Rsp_Spin& first) const override {
    first.freeGame.ensure(), first.bonusGame.ensure(), first.pickGame.ensure();
  }

  // ---- The reels ----

  bool IsFree(const Plan& plan) const { return plan.wheel == freeWheel; }
  // If the reels can grow during the free games, ten rows are drawn. Rows above a reel's height are hidden.
  void PlanFreeSpin(const Rsp_Spin& last, Plan& plan) const override {
    const std::int32_t board = OwnMessage<TVeraderOvuzuFreeGame>(last.freeGame).reelSize;
    plan.wheel = freeWheel;
    plan.lines = Grows(LevelOf(board)) ? kMaxRows : RowsOfBoard(board);
  }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override {
    Drawn drawn;
    if (IsFree(plan)) drawn.heights = Heights(plan, rng);
    for (std::size_t reel = 0; reel < drawn.heights.size(); ++reel) {
      auto& symbols = result.window->reels[reel]->symbols;
      const auto hidden = std::ptrdiff_t(symbols.size()) - drawn.heights[reel];
      // removes special symbols from the hidden rows
      for (auto at = symbols.begin(); at < symbols.begin() + hidden; ++at)
        if (IsRosette(*at) || DrumParade::IsWild(*at)) *at = 11;
    }
    result.own = std::move(drawn);
  }
  std::vector<int> Heights(const Plan& plan, Rng& rng) const {
    const auto own = OwnMessage<TVeraderOvuzuFreeGame>(plan.last->freeGame);
    std::vector<int> heights = HeightsOf(own.reelSize, own.upgradeSize);
    if (!Grows(LevelOf(own.reelSize))) return heights;
    // How many rows a reel grows in a spin: half of a random number below this limit. Each kind of free games has its
    // own limit.
    constexpr std::uint64_t kMaxHalfRows[] = {3, 4, 7, 12};
    const bool isWished = plan.Wishes("rows");
    for (std::size_t reel = 0; reel < heights.size(); ++reel) {
      const int grows = int(rng() % kMaxHalfRows[ChoiceOf(own.reelSize)]) / 2;
      const int wanted = isWished ? int(plan.wish->Number(reel, heights[reel])) : heights[reel] + grows;
      heights[reel] = std::clamp(wanted, heights[reel], kMaxRows);
    }
    return heights;
  }

  void EvaluateWins(Result& result, const Plan& plan) const override {
    Drawn drawn = std::any_cast<Drawn>(result.own);
    const auto shown = result.window;
    if (IsFree(plan)) {
      result.window = msg::Clone(*shown);
      for (std::size_t reel = 0; reel < drawn.heights.size(); ++reel) {
        auto& symbols = result.window->reels[reel]->symbols;
        std::fill(symbols.begin(), symbols.end() - drawn.heights[reel], 0);
      }
    }
    SlotMachine::EvaluateWins(result, plan);
    result.window = shown;
    if (IsFree(plan)) result.win = result.win * WorthOfWays(drawn.heights) / 1000;
    PayRosettes(result, plan, drawn);
    result.own = std::move(drawn);
  }
  // Returns what a win on these reels pays, in thousandths of the pay table. High reels win more often, and pay less.
  static std::int64_t WorthOfWays(const std::vector<int>& heights) {
    double ways = 1;
    for (const int height : heights) ways *= height;
    return std::llround(1290 * std::pow(243 / ways, 0.45));
  }
  void PayRosettes(Result& result, const Plan& plan, Drawn& drawn) const {
    const Grid reels = GridOf(*result.window);
    drawn.run = RunOf(reels);
    const bool isFree = IsFree(plan);
    result.freeSpins = isFree && drawn.run >= kReelsForSpins ? kAddedSpins : 0;
    if (drawn.run < (isFree ? kReelsForSpins : kReelsForChoice)) return;
    TWinWays way{.symbol = kRed, .lenth = drawn.run};
    for (int x = 0; x < drawn.run; ++x)
      for (int y = 0; y < int(reels[std::size_t(x)].size()); ++y)
        if (const int id = reels[std::size_t(x)][std::size_t(y)]; IsRosette(id) || DrumParade::IsWild(id))
          way.winPos.push_back(PositionOf({x, y}));
    result.ways.push_back(std::move(way));
    result.win += plan.bet * kRosettePays[drawn.run];
  }

  static bool HasWild(const Result& result) {
    return std::ranges::any_of(result.window->reels,
                               [](const auto& reel) { return std::ranges::any_of(reel->symbols, DrumParade::IsWild); });
  }
  bool Fits(const Result& result, const Plan& plan) const override {
    if (IsFree(plan)) return plan.Wishes("rows") || SlotMachine::Fits(result, plan);
    if (!plan.wish) return true;
    const bool chooses = std::any_cast<Drawn>(result.own).run >= kReelsForChoice;
    if (plan.Wishes("choice")) return chooses && LevelIn(*result.window) == plan.wish->Number(0, 1);
    if (plan.Wishes("free game")) return chooses;
    if (chooses) return false;
    return plan.Wishes("drum") || plan.Wishes("pick") ? HasWild(result) : SlotMachine::Fits(result, plan);
  }
  static std::int64_t LevelIn(const TWheelInfo& wheel) {
    const auto has = [&](std::int32_t symbol) {
      return std::ranges::any_of(wheel.reels,
                                 [=](const auto& reel) { return std::ranges::count(reel->symbols, symbol); });
    };
    return 1 + has(kGold) + 2 * has(kGreen);
  }

  // ---- Features ----

  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override {
    const Drawn drawn = std::any_cast<Drawn>(result.own);
    answer.freeGame.ensure(), answer.bonusGame.ensure(), answer.pickGame.ensure();
    const bool chooses = !IsFree(plan) && drawn.run >= kReelsForChoice;
    if (IsFree(plan)) {
      auto own = OwnMessage<TVeraderOvuzuFreeGame>(answer.freeGame);
      if (Grows(LevelOf(own.reelSize))) own.upgradeSize = drawn.heights;
      answer.freeGame->msgBytes = msg::Serialize(own);
    }
    if (chooses) {
      answer.featureList.push_back(FEATURE_PICK_GAME);
      answer.pickGame->msgBytes =
          msg::Serialize(TVeraderOvuzuPickGame{.pickType = std::int32_t(LevelIn(*result.window))});
    }
    const std::int32_t level = DrumAfter(plan, result, !chooses, rng);
    answer.themeInfo->msgBytes = msg::Serialize(TVeraderOvuzuThemeInfo{.collectStatus = level});
    // Jackpots depend on the average bet of all spins that have filled the drum.
    const std::int32_t before = DrumBefore(plan), lit = level < kFullLevel ? std::max(level - before, 0) : 0;
    answer.themeInfo->themeMapBet = MeanBet(plan.last->themeInfo->themeMapBet, before, plan.bet, lit);
    if (level == kFullLevel) BeginPick(answer, plan, rng);
  }
  static std::int32_t DrumBefore(const Plan& plan) {
    return OwnMessage<TVeraderOvuzuThemeInfo>(plan.last->themeInfo).collectStatus % kFullLevel;
  }

  // Returns the drum's level after a spin. Only spins with a wild can raise it. At kFullLevel, the drum opens.
  std::int32_t DrumAfter(const Plan& plan, const Result& result, bool mayOpen, Rng& rng) const {
    constexpr std::uint64_t kOpensOneIn = 200, kFullOpensOneIn = 2, kFillsOneIn = 26;
    const std::int32_t level = DrumBefore(plan);
    if (plan.Wishes("pick")) return kFullLevel;
    if (plan.Wishes("drum")) return std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(), 0, kFullLevel));
    if (plan.wish || !HasWild(result)) return level;
    if (mayOpen && rng() % (level + 1 == kFullLevel ? kFullOpensOneIn : kOpensOneIn) == 0) return kFullLevel;
    return level + 1 < kFullLevel && rng() % kFillsOneIn == 0 ? level + 1 : level;
  }

  // Begins the pick of jackpots. In a super pick, all jackpots are higher.
  void BeginPick(Rsp_Spin& answer, const Plan& plan, Rng& rng) const {
    constexpr double kWeights[] = {600, 330, 65, 5};
    constexpr std::uint64_t kSuperOneIn = 5;
    std::int32_t tier = rng.Draw(kWeights);
    const bool isWished = plan.Wishes("pick");
    const bool isSuper = isWished ? plan.wish->numbers.size() > 1 : rng() % kSuperOneIn == 0;
    if (isWished) tier = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(), 0, kGrand));
    const std::int32_t jackpot = isSuper && tier == kGrand ? kSuper : tier;
    Plan played = plan;
    played.bet = answer.themeInfo->themeMapBet;
    if (!isWished && played.bet < jackpots[std::size_t(jackpot)].unlockBet) return BeginPick(answer, plan, rng);

    TBonusGame game = BonusGame(played);
    if (played.bet != plan.bet) game.avgBet = true;
    TJpWin won = plan.jackpots->Win(jackpot, played.bet);
    if (isSuper && tier < 2) won.jpWin = won.jpWin * 2;
    if (isSuper && tier == 2) {
      won.jpWin = won.jpWin + played.bet * jackpots[2].multiple;
      game.jpShow[2]->jpWin = won.jpWin;
    }
    game.bonusWin = won.jpWin;
    game.jpWin.push_back(std::move(won));
    BeginBonus(answer, std::move(game),
               TVeraderOvuzuBonusGame{.pickList = DrawPicks(tier, rng), .type = isSuper ? 1 : 0});
  }
  static std::vector<std::int32_t> DrawPicks(std::int32_t won, Rng& rng) {
    std::vector<std::int32_t> picks = {won, won};
    for (std::int32_t other = 0; other <= kGrand; ++other)
      if (other != won) picks.insert(picks.end(), rng() % 3, other);
    std::ranges::shuffle(picks, rng);
    picks.push_back(won);
    return picks;
  }
  void Collected(Rsp_Spin& answer, std::int32_t feature) const override {
    answer.freeGame.ensure(), answer.bonusGame.ensure(), answer.pickGame.ensure();
    if (feature == FEATURE_BONUS_GAME) answer.themeInfo->msgBytes = msg::Serialize(TVeraderOvuzuThemeInfo{});
  }

  // ---- The choice ----

  bool Picked(Rsp_Spin& last, const Req_DoPick& pick, const Plan& plan, Rng& rng) const override {
    if (last.featureList.empty() || last.featureList.back() != FEATURE_PICK_GAME) return false;
    if (pick.featureGame != FEATURE_FREE_GAME || pick.pickType < 1 || pick.pickType > kMystery) return false;
    const auto any = [&] { return std::int32_t(rng() % kChoices); };
    const bool isMystery = pick.pickType == kMystery;
    const std::int32_t spins = kSpins[std::size_t(isMystery ? any() : pick.pickType - 1)];
    const std::int32_t level = OwnMessage<TVeraderOvuzuPickGame>(last.pickGame).pickType;
    const std::int32_t board = DrumParade::BoardNumber(level, isMystery ? any() : pick.pickType - 1);
    last.featureList.back() = FEATURE_FREE_GAME;
    last.finishedFeatures = {FEATURE_PICK_GAME};
    last.curFeature = FEATURE_FREE_GAME;
    last.pickGame = TPickGame{};
    last.freeGame = FreeGames(spins, plan.bet);
    last.freeGame->msgBytes = msg::Serialize(TVeraderOvuzuFreeGame{.reelSize = board});
    // The reels that the game shows before the first free spin.
    Plan first{.bet = plan.bet, .last = &last};
    PlanFreeSpin(last, first);
    last.freeGame->wheel = Draw(first, rng).window;
    return true;
  }
};

}  // namespace

namespace Theme10056 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<ParadeMachine>(); }
}  // namespace Theme10056
