#include "gateway/play/cascade.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1013.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"

using namespace Slot2;

namespace {

enum Kind { TimesWilds = 1, WildReels, LargeSymbol };  // kinds of free games
constexpr std::int32_t kWild = 1001, kWildTimes = 1000;
constexpr int kReels = 5, kRows = 3;

struct Area {
  Cell at, size;
  bool Has(Cell cell) const { return HasReel(cell.x) && cell.y >= at.y && cell.y < at.y + size.y; }
  bool HasReel(int reel) const { return reel >= at.x && reel < at.x + size.x; }
};

// `cascade`: the spin's successive wins. `magic`: the wilds or the large symbol that a free spin adds.
struct Drawn {
  Cascade cascade;
  TZidUvaFreeGame magic;
};
const Drawn* In(const SlotMachine::Result& result) {
  const auto* const drawn = std::any_cast<std::shared_ptr<Drawn>>(&result.own);
  return drawn ? drawn->get() : nullptr;
}

// Winning symbols break, and new ones take their places. Five successive wins bring free games.
class BreakingMachine : public CascadeMachine {
  // Results that tests can wish for:
  //   "steps 4"    number of steps in which symbols win
  //   "kind 2"     free games of this kind
  //   "large 3 2"  in free games, a large symbol that covers three reels and two rows
  std::vector<std::string> OwnWishes() const override { return {"steps", "kind", "large"}; }

  void Begin(Rsp_Spin& first) const override { first.freeGame.ensure(); }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override {
    const auto drawn = std::make_shared<Drawn>();
    Grid board = GridOf(*result.window);
    if (plan.wheel == freeWheel) Enchant(board, drawn->magic, plan, rng);
    const Area large = AreaOf(drawn->magic);
    std::size_t left = StepsToCome(plan, rng);
    const auto wins = [&](const Grid& now) { return !WaysOn(now, plan).groups.empty(); };
    const auto next = [&](const Grid& now, const std::set<Cell>& broken) {
      constexpr int kMaxSteps = 300;
      Grid refilled = Refilled(now, broken, large, plan, rng);
      for (int i = 0; i < kMaxSteps && left > 0 && !wins(refilled); ++i)
        refilled = Refilled(now, broken, large, plan, rng);
      left -= left > 0;
      return refilled;
    };
    // `left`: number of successive wins that are still to come. In free games, the first board counts as one of them.
    if (left > 0 && plan.wheel == freeWheel) --left;
    if (left > 0 && plan.wheel == wheel) board = next(board, AllOf(board));
    result.window = WheelOf(board);
    drawn->cascade = Cascade::Play(
        std::move(board), [&](const Grid& now) { return WaysOn(now, plan); },
        [&](const Grid& now, const CascadeStep& step) { return next(now, step.Broken()); });
    result.own = drawn;
  }
  static std::set<Cell> AllOf(const Grid& board) {
    std::set<Cell> all;
    for (int x = 0; x < int(board.size()); ++x)
      for (int y = 0; y < int(board[std::size_t(x)].size()); ++y) all.insert({x, y});
    return all;
  }
  // Returns how many successive wins this spin should have; 0: any number.
  std::size_t StepsToCome(const Plan& plan, Rng& rng) const {
    constexpr std::uint64_t kOneIn = 170, kFreeOneIn = 150;
    constexpr std::size_t kLong[] = {5, 5, 5, 5, 5, 5, 5, 5, 5, 5, 5, 5, 6, 6, 6, 6, 6, 7, 7, 8};
    if (plan.Wishes("steps")) return Wished(plan);
    if (plan.Wishes("kind") || plan.Wishes("free game")) return kLong[0];
    if (plan.wish || rng() % (plan.wheel == freeWheel ? kFreeOneIn : kOneIn) != 0) return 0;
    return kLong[rng() % std::size(kLong)];
  }
  static std::size_t Wished(const Plan& plan) {
    return std::size_t(std::clamp<std::int64_t>(plan.wish->Number(), 0, 9));
  }

  // Stores the number of successive wins in `scatters`, from which `FreeSpins` calculates the free games.
  void EvaluateWins(Result& result, const Plan& plan) const override {
    SlotMachine::EvaluateWins(result, plan);
    const Drawn* const drawn = In(result);
    if (!drawn) return;
    result.win = drawn->cascade.Win();
    result.scatters = drawn->cascade.steps.size();
    result.freeSpins = FreeSpins(result, plan);
  }
  std::int32_t Times(const Result& result, std::span<const Cell> cells) const override {
    std::int32_t times = 0;
    for (const Cell at : cells)
      if (const int symbol = result.window->reels[std::size_t(at.x)]->symbols[std::size_t(at.y)]; symbol > kWild)
        times += symbol - kWildTimes;
    return std::max(times, 1);
  }

  bool Fits(const Result& result, const Plan& plan) const override {
    if (plan.Wishes("steps")) return result.scatters == Wished(plan);
    if (plan.Wishes("kind")) return result.freeSpins > 0;
    return plan.Wishes("large") || SlotMachine::Fits(result, plan);
  }

  // ---- Free games ----

  void Enchant(Grid& board, TZidUvaFreeGame& magic, const Plan& plan, Rng& rng) const {
    const std::int32_t kind = OwnMessage<TZidUvaFreeGame>(plan.last->freeGame).fgType;
    if (kind == TimesWilds) LayTimesWilds(board, magic, rng);
    if (kind == WildReels) TurnReelsWild(board, magic, rng);
    if (kind == LargeSymbol) LayLarge(board, magic, plan, rng);
  }
  static void LayTimesWilds(Grid& board, TZidUvaFreeGame& magic, Rng& rng) {
    constexpr int kTimes[] = {2, 2, 2, 2, 2, 2, 3, 3, 5, 10};
    const std::size_t wilds = 1 + rng() % 2;
    std::set<Cell> cells;
    while (cells.size() < wilds) cells.insert({int(1 + rng() % (kReels - 1)), int(rng() % kRows)});
    for (const Cell at : cells) {
      const int times = kTimes[rng() % std::size(kTimes)];
      board[std::size_t(at.x)][std::size_t(at.y)] = kWildTimes + times;
      magic.multiFgWildInfo.push_back(TPosValInfo{.pos = PositionOf(at), .value = times});
    }
  }
  static void TurnReelsWild(Grid& board, TZidUvaFreeGame& magic, Rng& rng) {
    constexpr std::uint64_t kSecondOneIn = 4;
    std::set<int> reels;
    for (std::size_t count = 1 + (rng() % kSecondOneIn == 0); reels.size() < count;)
      reels.insert(int(1 + rng() % (kReels - 1)));
    for (const int reel : reels) {
      magic.wRFgReelPos.push_back(reel + 1);
      for (int row = 0; row < kRows; ++row) {
        board[std::size_t(reel)][std::size_t(row)] = kWild;
        magic.wRFgWildPos.push_back(PositionOf({reel, row}));
      }
    }
  }
  // Puts a large symbol on the lowest rows, but not on the first reel, where it would win too often.
  void LayLarge(Grid& board, TZidUvaFreeGame& magic, const Plan& plan, Rng& rng) const {
    const bool isWished = plan.Wishes("large");
    const auto side = [&](std::size_t which) {
      return isWished ? int(std::clamp<std::int64_t>(plan.wish->Number(which), 2, 3)) : int(2 + rng() % 2);
    };
    const int width = side(0), height = side(1);
    const Area area{{int(1 + rng() % std::uint64_t(kReels - width)), kRows - height}, {width, height}};
    magic.megaFgInitPos = PositionOf(area.at);
    magic.megaSymbolWidth = width;
    magic.megaSymbolHeight = height;
    Fill(board, area, rng);
  }
  static Area AreaOf(const TZidUvaFreeGame& magic) {
    if (!magic.megaFgInitPos) return {};
    return {{magic.megaFgInitPos->x, magic.megaFgInitPos->y}, {magic.megaSymbolWidth, magic.megaSymbolHeight}};
  }
  void Fill(Grid& board, const Area& area, Rng& rng) const {
    const int symbol = std::next(pays.begin(), std::ptrdiff_t(rng() % pays.size()))->first;
    for (int x = area.at.x; x < area.at.x + area.size.x; ++x)
      for (int y = area.at.y; y < area.at.y + area.size.y; ++y) board[std::size_t(x)][std::size_t(y)] = symbol;
  }

  // ---- The next board ----

  // Fills the gaps that broken symbols leave. Symbols above a gap fall, except on reels with a large symbol.
  Grid Refilled(const Grid& board, const std::set<Cell>& broken, const Area& large, const Plan& plan, Rng& rng) const {
    const auto next = [&](int reel) {
      const Strip& strip = strips.at(plan.wheel)[std::size_t(reel)];
      return int(strip[rng() % strip.size()]);
    };
    Grid after = Fallen(board, broken, next);
    for (int x = large.at.x; x < large.at.x + large.size.x; ++x) after[std::size_t(x)] = board[std::size_t(x)];
    for (const Cell at : broken)
      if (large.HasReel(at.x)) after[std::size_t(at.x)][std::size_t(at.y)] = next(at.x);
    if (large.size.x > 0 && broken.contains(large.at)) Fill(after, large, rng);
    return after;
  }

  // ---- The reply ----

  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override {
    const Drawn& drawn = *In(result);
    if (answer.curFeature == FEATURE_FREE_GAME) {
      auto own = std::move(*msg::Clone(drawn.magic));
      own.fgType = OwnMessage<TZidUvaFreeGame>(plan.last->freeGame).fgType;
      Tell(drawn.cascade, own);
      answer.freeGame->msgBytes = msg::Serialize(own);
      return;
    }
    TZidUvaThemeInfo own;
    Tell(drawn.cascade, own);
    answer.themeInfo->msgBytes = msg::Serialize(own);
    if (result.freeSpins == 0) return void(answer.freeGame.ensure());
    const bool isWished = plan.Wishes("kind");
    const auto kind = isWished ? std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(), TimesWilds, LargeSymbol))
                               : std::int32_t(TimesWilds + rng() % 3);
    answer.freeGame->msgBytes = msg::Serialize(TZidUvaFreeGame{.fgType = kind});
  }
  void Collected(Rsp_Spin& answer, std::int32_t) const override { answer.freeGame.ensure(); }
};

}  // namespace

namespace Theme10013 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<BreakingMachine>(); }
}  // namespace Theme10013
