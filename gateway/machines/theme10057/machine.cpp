#include "gateway/play/boards.h"
#include "gateway/play/mean_bet.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1057.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10057/quick_hits.h"

using namespace Slot2;
using namespace QuickHits;

namespace {

constexpr std::int32_t kRedWheel = 1002;  // reels of the red free games, which have more rows
// What 3 to 10 "quick hit" symbols pay in addition to the coins on them, in tenths of the bet. 3 or 4 pay nothing more.
constexpr std::int32_t kTenths[] = {0, 0, 15, 40, 100, 250, 500, 950};
// The "quick hit" symbols that can land. Those listed twice are more likely. 3005 has a coin worth 5 tenths of the bet.
constexpr std::int32_t kQuickHits[] = {3000, 3000, 3002, 3002, 3005, 3005, 3010, 3020};
constexpr std::int32_t kSpins = 8, kLamps = 6;  // kLamps: number of wins of free games before the super free games
// Scatters fill a meter up to this level. The last cell stays dark until free games are won.
constexpr std::int32_t kFullLevel = kCells - 1;

struct Placed {
  Cell at;
  std::int32_t symbol = 0, below = 0;
};
struct Drawn {
  std::vector<Placed> scatters, pluses, dropped;
  std::int32_t type = 0;  // kind of free games that this spin wins; 0: none
};

std::vector<msg::Sub<TPosValInfo>> PositionsOf(const std::vector<Placed>& all, std::int32_t Placed::* value) {
  std::vector<msg::Sub<TPosValInfo>> told;
  for (const Placed& placed : all) told.push_back(TPosValInfo{.pos = PositionOf(placed.at), .value = placed.*value});
  return told;
}

// Features:
//   - "Quick hit" symbols pay on any cells. The more of them land, the more they pay.
//   - Scatters of three colours fill three meters, and can win free games.
//   - Green free games have symbols that add spins, red ones have higher reels, and blue ones have more quick hits.
//   - Every seventh win of free games brings super free games, which are played at the average bet.
class RobotMachine : public SlotMachine {
  // Results that tests can wish for:
  //   "quick 7"        seven quick hits land
  //   "scatter 2 1"    one scatter of colour 2 lands
  //   "free 5"         free games of this type
  //   "free 7 1"       super free games of this type
  //   "meters 25 0 9"  levels of the three meters
  //   "plus 2"         in free games, two spins are added
  //   "drop 3"         in free games, three quick hits are added
  std::vector<std::string> OwnWishes() const override { return {"quick", "scatter", "free", "meters", "plus", "drop"}; }

  void Begin(Rsp_Spin& first) const override {
    first.themeInfo->msgBytes = msg::Serialize(WithPrizes({}));
    first.freeGame.ensure(), first.bonusGame.ensure();
  }
  static TDider777ThemeInfo WithPrizes(TDider777ThemeInfo info) {
    info.quickHitList.clear();
    for (const std::int32_t tenths : kTenths) info.quickHitList.push_back(kQuick + tenths);
    return info;
  }

  // ---- The reels ----

  static std::int32_t TypeIn(const Plan& plan) { return OwnMessage<TDider777FreeGame>(plan.last->freeGame).fgType; }
  void PlanFreeSpin(const Rsp_Spin& last, Plan& plan) const override {
    plan.wheel = Has(OwnMessage<TDider777FreeGame>(last.freeGame).fgType, Red) ? kRedWheel : freeWheel;
  }

  static std::int32_t& At(TWheelInfo& wheel, Cell at) {
    return wheel.reels[std::size_t(at.x)]->symbols[std::size_t(at.y)];
  }
  static std::vector<Cell> RandomCells(const TWheelInfo& wheel, std::int64_t count, Rng& rng, auto test) {
    std::vector<Cell> cells;
    for (int x = 0; x < int(wheel.reels.size()); ++x)
      for (int y = 0; y < int(wheel.reels[std::size_t(x)]->symbols.size()); ++y)
        if (test(wheel.reels[std::size_t(x)]->symbols[std::size_t(y)])) cells.push_back({x, y});
    std::ranges::shuffle(cells, rng);
    cells.resize(std::min(cells.size(), std::size_t(std::max<std::int64_t>(count, 0))));
    return cells;
  }
  static bool IsPlain(std::int32_t symbol) { return symbol < kWild; }
  static int CountIn(const TWheelInfo& wheel) {
    std::ptrdiff_t count = 0;
    for (const auto& reel : wheel.reels) count += std::ranges::count_if(reel->symbols, IsQuick);
    return int(count);
  }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override {
    TWheelInfo& wheel = *result.window;
    Drawn drawn;
    SetQuickHits(wheel, plan, rng);
    if (plan.wheel == this->wheel) {
      DrawScatters(drawn, wheel, plan, rng);
    } else {
      if (Has(TypeIn(plan), Blue) && !plan.jackpot) DropQuickHits(drawn, wheel, plan, rng);
      if (Has(TypeIn(plan), Green)) DrawPluses(drawn, wheel, plan, rng);
    }
    result.own = std::move(drawn);
  }

  // Adds or removes "quick hit" symbols. More than ten win a jackpot, so spins without a jackpot get at most ten.
  static void SetQuickHits(TWheelInfo& wheel, const Plan& plan, Rng& rng) {
    // one in this many spins gets seven or more quick hits, which the reel strips hardly ever have
    constexpr std::uint64_t kManyOneIn = 500;
    const int there = CountIn(wheel);
    std::int64_t wanted = std::min(there, kJackpotFrom - 1);
    if (!plan.wish && rng() % kManyOneIn == 0) wanted = rng.Draw({{7, 12}, {8, 5}, {9, 2}, {10, 1}});
    if (plan.Wishes("quick")) wanted = std::min<std::int64_t>(plan.wish->Number(), kJackpotFrom - 1);
    if (plan.jackpot) wanted = kJackpotFrom + plan.jackpot->serveId;
    for (const Cell at : RandomCells(wheel, there - wanted, rng, IsQuick)) At(wheel, at) = std::int32_t(1 + rng() % 7);
    for (const Cell at : RandomCells(wheel, wanted - there, rng, IsPlain)) At(wheel, at) = AnyQuickHit(rng);
  }
  static std::int32_t AnyQuickHit(Rng& rng) { return kQuickHits[rng() % std::size(kQuickHits)]; }

  static int FullMeters(const Plan& plan) {
    const auto info = plan.last ? OwnMessage<TDider777ThemeInfo>(plan.last->themeInfo) : TDider777ThemeInfo{};
    return (info.leftCollectLevel >= kFullLevel) << Green | (info.midCollectLevel >= kFullLevel) << Red |
           (info.rightCollectLevel >= kFullLevel) << Blue;
  }

  // Adds scatters. By chance, they win free games. This is much more likely if a meter is full.
  static void DrawScatters(Drawn& drawn, TWheelInfo& wheel, const Plan& plan, Rng& rng) {
    constexpr std::uint64_t kLandsOneIn = 14, kOpensOneIn = 26, kFullOpensOneIn = 2, kJoinsOneIn = 5;
    if (plan.Wishes("free")) drawn.type = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(), 1, 7));
    if (plan.Wishes("free game")) drawn.type = std::int32_t(1 + rng() % 7);
    const auto some = [&](std::uint64_t oneIn) {
      int drawn = 0;
      for (int colour = 0; colour < kColours; ++colour) drawn |= (rng() % oneIn == 0) << colour;
      return drawn;
    };
    int landing = plan.wish ? 0 : some(kLandsOneIn);
    const std::uint64_t oneIn = (landing & FullMeters(plan)) != 0 ? kFullOpensOneIn : kOpensOneIn;
    const bool opens = landing != 0 && rng() % oneIn == 0;
    // If free games are won, sometimes adds scatters of further colours.
    if (opens) landing |= some(kJoinsOneIn);
    int colours = 0;
    for (int colour = 0; colour < kColours; ++colour) {
      std::int64_t count = plan.wish ? Has(drawn.type, colour) : landing >> colour & 1;
      if (plan.Wishes("scatter") && plan.wish->Number() == colour + 1) count = plan.wish->Number(1, 1);
      for (const Cell at : RandomCells(wheel, count, rng, IsPlain)) {
        if (std::ranges::count(drawn.scatters, at, &Placed::at) != 0) continue;
        drawn.scatters.push_back({at, kFirstScatter + colour, 0});
        colours |= 1 << colour;
      }
    }
    if (opens && colours) drawn.type = TypeOf(colours);
  }

  static void DropQuickHits(Drawn& drawn, TWheelInfo& wheel, const Plan& plan, Rng& rng) {
    std::int64_t count = std::int64_t(1 + rng() % 4);
    if (plan.wish) count = plan.Wishes("drop") ? plan.wish->Number() : 0;
    count = std::min<std::int64_t>(count, kJackpotFrom - 1 - CountIn(wheel));
    for (const Cell at : RandomCells(wheel, count, rng, IsPlain)) {
      drawn.dropped.push_back({at, AnyQuickHit(rng), At(wheel, at)});
      At(wheel, at) = drawn.dropped.back().symbol;
    }
  }

  // Adds plus signs to the reels. Each adds a free spin.
  static void DrawPluses(Drawn& drawn, TWheelInfo& wheel, const Plan& plan, Rng& rng) {
    constexpr std::int64_t kCounts[] = {0, 0, 0, 0, 0, 0, 1, 1, 1, 2};
    std::int64_t count = kCounts[rng() % std::size(kCounts)];
    if (plan.wish) count = plan.Wishes("plus") ? plan.wish->Number() : plan.Wishes("free game");
    for (const Cell at : RandomCells(wheel, count, rng, [](std::int32_t symbol) { return symbol != kWild; })) {
      const bool isQuick = IsQuick(At(wheel, at));
      if (isQuick && std::ranges::count(drawn.dropped, at, &Placed::at) != 0) continue;
      if (isQuick) At(wheel, at) += kQuickPlus - kQuick;
      drawn.pluses.push_back({at, isQuick ? At(wheel, at) : kPlus, At(wheel, at)});
    }
  }

  void EvaluateWins(Result& result, const Plan& plan) const override {
    SlotMachine::EvaluateWins(result, plan);
    const int count = CountIn(*result.window);
    if (count < kPaysFrom) return;
    for (const auto& reel : result.window->reels)
      for (const std::int32_t symbol : reel->symbols) result.win += CoinsOf(symbol, plan.bet);
    if (count < kJackpotFrom) result.win += plan.bet * kTenths[count - kPaysFrom] / 10;
  }
  std::int32_t FreeSpins(const Result& result, const Plan&) const override {
    const auto drawn = std::any_cast<Drawn>(result.own);
    return drawn.type ? kSpins : std::int32_t(drawn.pluses.size());
  }
  bool Fits(const Result& result, const Plan& plan) const override {
    for (const char* const own : {"quick", "scatter", "free", "plus", "drop", "jackpot"})
      if (plan.Wishes(own)) return true;
    return SlotMachine::Fits(result, plan);
  }

  // ---- Features ----

  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override {
    const auto drawn = std::any_cast<Drawn>(result.own);
    answer.freeGame.ensure(), answer.bonusGame.ensure();
    if (answer.curFeature == FEATURE_FREE_GAME) return SetFreeGame(answer, drawn);
    auto info = WithPrizes(OwnMessage<TDider777ThemeInfo>(plan.last->themeInfo));
    info.fgScPos = PositionsOf(drawn.scatters, &Placed::symbol);
    FillMeters(info, drawn, plan, rng);
    if (drawn.type) BeginFree(answer, info, drawn.type, plan);
    answer.themeInfo->msgBytes = msg::Serialize(info);
  }

  // Raises a meter for each colour of scatters that has landed. Sometimes, the meter first rises too far, and then
  // falls back.
  static void FillMeters(TDider777ThemeInfo& info, const Drawn& drawn, const Plan& plan, Rng& rng) {
    info.threeLightAddNum.assign(kColours, 0), info.threeLightReduceNum.assign(kColours, 0);
    msg::Field<std::int32_t>* const levels[] = {&info.leftCollectLevel, &info.midCollectLevel, &info.rightCollectLevel};
    for (int colour = 0; colour < kColours; ++colour) {
      if (plan.Wishes("meters"))
        *levels[colour] = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(std::size_t(colour)), 0, kFullLevel));
      if (std::ranges::count(drawn.scatters, kFirstScatter + colour, &Placed::symbol) == 0) continue;
      const std::int32_t level = **levels[colour], room = kFullLevel - level;
      const std::int32_t more = std::min(std::int32_t(1 + rng() % 6), room);
      const std::int32_t less = more > 0 && rng() % 3 == 0 ? std::int32_t(rng() % std::uint64_t(more)) : 0;
      info.threeLightAddNum[std::size_t(colour)] = more, info.threeLightReduceNum[std::size_t(colour)] = less;
      *levels[colour] = level + more - less;
    }
  }

  // Begins free games. If all lamps are lit, these are super free games.
  void BeginFree(Rsp_Spin& answer, TDider777ThemeInfo& info, std::int32_t type, const Plan& plan) const {
    TDider777FreeGame own{.fgType = type};
    auto lamps = OwnMessage<TDider777FreeGame>(answer.mapInfo);
    const std::int32_t before = info.fgTimes;
    const bool isSuper = before >= kLamps || (plan.Wishes("free") && plan.wish->Number(1) != 0);
    if (isSuper && plan.bet >= levels.front()) {
      own.isSFG = 1;
      own.avgBet = lamps.avgBet > 0 ? *lamps.avgBet : plan.bet;
      info.fgTimes = kLamps;
      answer.freeGame->bet = own.avgBet, answer.freeGame->avgBet = true;
    } else if (plan.bet >= levels.front()) {
      lamps.avgBet = MeanBet(lamps.avgBet, before, plan.bet);
      info.fgTimes = before + 1;
      answer.mapInfo = TMapInfo{.msgBytes = msg::Serialize(lamps)};
    }
    answer.freeGame->msgBytes = msg::Serialize(own);
  }

  // Completes the reply to a free spin. The meters that have won the free games are shown empty.
  static void SetFreeGame(Rsp_Spin& answer, const Drawn& drawn) {
    auto own = OwnMessage<TDider777FreeGame>(answer.freeGame);
    own.addTimeSc = PositionsOf(drawn.pluses, &Placed::symbol);
    own.addQuickSc = PositionsOf(drawn.dropped, &Placed::symbol);
    own.addQSInitWheel = PositionsOf(drawn.dropped, &Placed::below);
    answer.freeGame->msgBytes = msg::Serialize(own);
    auto info = OwnMessage<TDider777ThemeInfo>(answer.themeInfo);
    if (Has(own.fgType, Green)) info.leftCollectLevel = 0;
    if (Has(own.fgType, Red)) info.midCollectLevel = 0;
    if (Has(own.fgType, Blue)) info.rightCollectLevel = 0;
    if (own.isSFG == 1) info.fgTimes = 0;
    info.fgScPos.clear();
    answer.themeInfo->msgBytes = msg::Serialize(info);
  }
  // True if the spin must not be replaced by another result: seven or more "quick hit" symbols are too rare for that.
  bool BringsMore(const Rsp_Spin& answer) const override { return CountIn(*answer.themeInfo->wheel) > kPrizeFrom + 1; }
  void Collected(Rsp_Spin& answer, std::int32_t) const override { answer.freeGame.ensure(), answer.bonusGame.ensure(); }
};

}  // namespace

namespace Theme10057 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<RobotMachine>(); }
}  // namespace Theme10057
