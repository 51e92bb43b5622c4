#include "gateway/play/boards.h"
#include "gateway/play/kept_cells.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1023.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10023/saucers.h"

using namespace Slot2;
using namespace Saucers;

namespace {

// number of wilds with which each saucer starts, also after it has put its wilds on the reels
constexpr std::array kWildsWhenEmptied = {1, 2, 2, 3};
constexpr std::array kMaxWilds = {8, 10, 12, 14};
constexpr std::int32_t kSpins = 6;

// Wilds that a saucer puts on the reels:
//   - order: their cells, one after the other
//   - all: the multiplier of each wild, which grows if another wild lands on the same cell
struct Brought {
  Colour colour = Blue;
  Cells order;
  std::map<Cell, int> all;
};
const Brought& In(const SlotMachine::Result& result) { return *std::any_cast<Brought>(&result.own); }

std::vector<msg::Sub<TPosValInfo>> ListOf(const std::map<Cell, int>& wilds) {
  std::vector<msg::Sub<TPosValInfo>> list;
  for (const auto& [at, times] : wilds) list.push_back(TPosValInfo{.pos = PositionOf(at), .value = times});
  return list;
}

// Adds wilds at random cells, but none on the first reel.
void Bring(Brought& brought, int count, Rng& rng) {
  constexpr double kReels[] = {0, 1, 6, 9, 12};
  constexpr int kRows = 3;
  for (int i = 0; i < count; ++i) {
    const int reel = rng.Draw(kReels);
    const Cell at{reel, int(rng() % kRows)};
    brought.order.push_back(at);
    ++brought.all[at];
  }
}

void Write(TAlienThemeInfo& own, std::int64_t bet, const std::array<int, kColours>& counts) {
  const auto write = [&](auto& rows, Colour colour) {
    auto row = std::ranges::find_if(rows, [bet](const auto& one) { return one->bet == bet; });
    if (row == rows.end()) row = rows.insert(row, TWildNum{.bet = bet});
    (*row)->wildNum = counts[colour];
  };
  write(own.blueWildNum, Blue), write(own.purpleWildNum, Purple);
  write(own.redWildNum, Red), write(own.goldWildNum, Gold);
}

auto& CountIn(TAlienFreeGame& own, Colour colour) {
  return colour == Gold ? own.goldWildNum : colour == Red ? own.redWildNum : own.purpleWildNum;
}

}  // namespace

// Four saucers collect wilds, each those of its colour. Later, a saucer puts all its wilds on the reels.
class SaucerMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override {
    first.freeGame.ensure();
    TAlienThemeInfo own;
    for (const std::int64_t bet : bets) Write(own, bet, kWildsWhenEmptied);
    own.resetWildNum.assign(kWildsWhenEmptied.begin(), kWildsWhenEmptied.end());
    first.themeInfo->msgBytes = msg::Serialize(own);
  }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;

 private:
  // Results that tests can wish for:
  //   "wilds 1 3"       three purple wilds land
  //   "blue 5"          the blue saucer puts five wilds on the reels
  //   "free game 2 12"  free games with the red saucer and twelve wilds
  //   "near miss"       free games are almost won
  std::vector<std::string> OwnWishes() const override { return {"wilds", "blue", "near miss"}; }
  static int Wished(const Plan& plan, std::size_t place, int least, int most) {
    return int(std::clamp<std::int64_t>(plan.wish->Number(place, least), least, most));
  }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  Brought BringFree(const Plan& plan, Rng& rng) const;
  void EvaluateWins(Result& result, const Plan& plan) const override;
  std::int32_t Times(const Result& result, std::span<const Cell> cells) const override;
  std::int32_t FreeSpins(const Result& result, const Plan& plan) const override {
    return plan.wheel == wheel && GamesOn(GridOf(*result.window)) != Blue ? kSpins : 0;
  }
  bool Fits(const Result& result, const Plan& plan) const override;
  std::array<int, kColours> CountsOf(const Plan& plan) const {
    const auto own = plan.last ? OwnMessage<TAlienThemeInfo>(plan.last->themeInfo) : TAlienThemeInfo{};
    const bool isKnown = std::ranges::any_of(own.blueWildNum, [&](const auto& row) { return row->bet == plan.bet; });
    return isKnown ? CountsAt(own, plan.bet) : kWildsWhenEmptied;
  }
};

// ---- The reels ----

void SaucerMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  // In one of this many spins, the blue saucer puts its wilds on the reels. kFullOneIn: the same for a full saucer.
  constexpr std::uint64_t kBlueOneIn = 40, kFullOneIn = 8;
  constexpr double kFactorWhenFull = 0.01;
  if (plan.wheel != wheel) return void(result.own = BringFree(plan, rng));
  // All wilds of a spin have the same colour. If a colour's saucer is already full, this colour is rare.
  const std::array<int, kColours> counts = CountsOf(plan);
  std::array<double, kColours> lands = {3, 3, 2.5, 2};
  for (std::size_t colour = 0; colour < lands.size(); ++colour)
    if (counts[colour] == kMaxWilds[colour]) lands[colour] *= kFactorWhenFull;
  const int landing = plan.Wishes("wilds") ? Wished(plan, 0, Blue, Gold) : rng.Draw(lands);
  for (const auto& reel : result.window->reels)
    for (std::int32_t& symbol : reel->symbols)
      if (Saucers::IsWild(symbol)) symbol = kWilds[std::size_t(landing)];
  Brought brought;
  if (plan.Wishes("blue"))
    Bring(brought, Wished(plan, 0, 1, kMaxWilds[Blue]), rng);
  else if (!plan.wish && rng() % (counts[Blue] == kMaxWilds[Blue] ? kFullOneIn : kBlueOneIn) == 0)
    Bring(brought, counts[Blue], rng);
  result.own = std::move(brought);
}

// Draws the wilds that a saucer adds in this free spin.
Brought SaucerMachine::BringFree(const Plan& plan, Rng& rng) const {
  auto before = OwnMessage<TAlienFreeGame>(plan.last->freeGame);
  Brought brought{.colour = Colour(std::clamp<int>(before.trFgType, Purple, Gold))};
  for (const auto& wild : before.fgWildStickyPos) brought.all[{wild->pos->x, wild->pos->y}] = wild->value;
  const int left = CountIn(before, brought.colour) - int(before.wildAddOrder.size());
  const int spins = std::max<int>(plan.last->freeGame->freeSpins, 1);
  Bring(brought, (left + spins - 1) / spins, rng);
  return brought;
}

void SaucerMachine::EvaluateWins(Result& result, const Plan& plan) const {
  Cells cells;
  for (const auto& [at, times] : In(result).all) cells.push_back(at);
  EvaluateAsWild(cells, result, plan);
}

// Returns the highest multiplier among the wilds of a payline.
std::int32_t SaucerMachine::Times(const Result& result, std::span<const Cell> cells) const {
  std::int32_t most = 1;
  for (const Cell at : cells)
    if (const auto wild = In(result).all.find(at); wild != In(result).all.end()) most = std::max(most, wild->second);
  return most;
}

bool SaucerMachine::Fits(const Result& result, const Plan& plan) const {
  if (plan.wheel != wheel) return !plan.Wishes("win") || SlotMachine::Fits(result, plan);
  const Grid reels = GridOf(*result.window);
  std::ptrdiff_t wilds = 0, planets = 0;
  for (const std::vector<int>& reel : reels) {
    wilds += std::ranges::count_if(reel, Saucers::IsWild);
    planets += std::ranges::count(reel, kPlanet) > 0;
  }
  // `order`: the cells of wilds that a saucer has put on the reels. Such a spin must win at least the bet, without
  // other wilds or free games.
  const bool isWorthIt = plan.wish || result.win >= plan.bet;
  if (!In(result).order.empty() && (wilds > 0 || result.freeSpins > 0 || !isWorthIt)) return false;
  if (!plan.wish || plan.Wishes("blue")) return true;
  if (plan.Wishes("near miss")) return planets >= kPromised && result.freeSpins == 0;
  if (plan.Wishes("wilds")) return wilds == Wished(plan, 1, 1, 4) && planets < kPromised;
  if (plan.Wishes("free game"))
    return result.freeSpins > 0 && (plan.wish->numbers.empty() || GamesOn(reels) == Wished(plan, 0, Purple, Gold));
  return SlotMachine::Fits(result, plan);
}

// ---- The reply ----

void SaucerMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng&) const {
  const Brought& brought = In(result);
  if (answer.curFeature == FEATURE_FREE_GAME) {
    auto own = OwnMessage<TAlienFreeGame>(plan.last->freeGame);
    CountIn(own, brought.colour) = CountIn(own, brought.colour) - std::int32_t(own.wildAddOrder.size());
    own.wildAddOrder = ::ListOf(brought.order);
    own.fgWildStickyPos = ListOf(brought.all);
    answer.freeGame->msgBytes = msg::Serialize(own);
    return;
  }
  const auto last = plan.last ? OwnMessage<TAlienThemeInfo>(plan.last->themeInfo) : TAlienThemeInfo{};
  TAlienThemeInfo own{.blueWildNum = last.blueWildNum,
                      .purpleWildNum = last.purpleWildNum,
                      .redWildNum = last.redWildNum,
                      .goldWildNum = last.goldWildNum};
  own.resetWildNum.assign(kWildsWhenEmptied.begin(), kWildsWhenEmptied.end());
  std::array<int, kColours> counts = CountsOf(plan);
  const Grid reels = GridOf(*result.window);
  for (const std::vector<int>& reel : reels)
    for (const int symbol : reel)
      if (Saucers::IsWild(symbol)) {
        int& count = counts[std::size_t(ColourOf(symbol))];
        count = std::min(count + 1, kMaxWilds[std::size_t(ColourOf(symbol))]);
      }
  if (!brought.order.empty()) {
    own.trBlueBonus = true;
    own.blueWildAddOrder = ::ListOf(brought.order);
    own.wildStickyPos = ListOf(brought.all);
    counts[Blue] = kWildsWhenEmptied[Blue];
  }
  answer.freeGame.ensure();
  if (result.freeSpins > 0) {
    const Colour colour = GamesOn(reels);
    (colour == Gold ? own.trGoldFg : colour == Red ? own.trRedFg : own.trPurpleFg) = true;
    TAlienFreeGame game{.trFgType = colour};
    CountIn(game, colour) = plan.wish && plan.wish->numbers.size() > 1 ? Wished(plan, 1, 1, 20) : counts[colour];
    answer.freeGame->msgBytes = msg::Serialize(game);
    counts[colour] = kWildsWhenEmptied[colour];
  }
  Write(own, plan.bet, counts);
  answer.themeInfo->msgBytes = msg::Serialize(own);
}

namespace Theme10023 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<SaucerMachine>(); }
}  // namespace Theme10023
