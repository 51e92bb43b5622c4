#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/kept_cells.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1020.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10020/candies.h"

using namespace Slot2;
using namespace Candies;

namespace {

constexpr std::int32_t kSpinsWithoutGreen = 8;

// Stacks are symbols that hide other symbols until all reels have stopped.
struct Hidden {
  Cells stacks;
  std::vector<std::pair<Cell, int>> specials;  // symbols that fly away: candies, or in free games jackpot symbols
};

std::vector<msg::Sub<TPosValInfo>> SpecialsIn(const Hidden& hidden) {
  std::vector<msg::Sub<TPosValInfo>> list;
  for (const auto& [at, symbol] : hidden.specials) list.push_back(TPosValInfo{.pos = PositionOf(at), .value = symbol});
  return list;
}

template <class Row>
Row& RowOf(std::vector<msg::Sub<Row>>& rows, std::int64_t bet) {
  auto row = std::ranges::find_if(rows, [bet](const auto& one) { return one->bet == bet; });
  if (row == rows.end()) row = rows.insert(row, Row{.bet = bet});
  return **row;
}
void Write(TDarurEduzThemeInfo& own, std::int64_t bet, const Pumpkins& pumpkins) {
  RowOf(own.blueLv, bet).lv = pumpkins.levels[Green];
  RowOf(own.redLv, bet).lv = pumpkins.levels[Blue];
  RowOf(own.goldLv, bet).lv = pumpkins.levels[Red];
  RowOf(own.blueFGInfo, bet).fgAccTimes = pumpkins.spins;
  RowOf(own.redFGInfo, bet).symbolRemoveLv = pumpkins.cuts;
  RowOf(own.goldFGInfo, bet).jpAddMulti.assign(pumpkins.more.begin(), pumpkins.more.end());
}

}  // namespace

// Candies fill three pumpkins, one for each colour. A pumpkin that opens wins free games.
class CandyMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override {
    first.freeGame.ensure();
    TDarurEduzThemeInfo own;
    for (const std::int64_t bet : bets) Write(own, bet, {});
    first.themeInfo->msgBytes = msg::Serialize(own);
  }
  void PlanFreeSpin(const Rsp_Spin& last, Plan& plan) const override {
    plan.wheel = plan.lines = freeWheel;
    const auto own = OwnMessage<TDarurEduzFreeGame>(last.freeGame);
    if (PlayedIn(own.fgType)[Blue]) plan.wheel = freeWheel + own.redFGRemoveLv + 1;
  }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override {
    answer.curFeature == FEATURE_FREE_GAME ? GoOn(answer, plan, result) : Fill(answer, plan, result, rng);
  }
  std::int64_t Won(const Rsp_Spin& answer) const override;
  void Collected(Rsp_Spin& last, std::int32_t) const override {
    auto own = OwnMessage<TDarurEduzThemeInfo>(last.themeInfo);
    Pumpkins pumpkins = PumpkinsAt(own, last.betCoin);
    pumpkins.Empty(PlayedIn(own.ngTrFgResult));
    own.ngTrFgResult = 0;
    Write(own, last.betCoin, pumpkins);
    last.themeInfo->msgBytes = msg::Serialize(own);
  }

 private:
  // Results that tests can wish for:
  //   "stack"         stacks cover at least three cells
  //   "scatter 1"     below a stack is a candy for pumpkin 1; pumpkin 0 adds free spins, 1 removes low symbols,
  //                   and 2 raises jackpots
  //   "level 1 2"     pumpkin 1 has level 2 afterwards
  //   "free game 4"   one of the seven kinds of free games, which are the combinations of open pumpkins
  //   "jackpots 0 2"  in free games with jackpots, two symbols of the lowest jackpot
  std::vector<std::string> OwnWishes() const override { return {"stack", "scatter", "level", "jackpots"}; }
  static int WishedKind(const Plan& plan) { return std::clamp(int(plan.wish->Number()), 0, 7); }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  std::vector<int> Wished(const Plan& plan) const;
  std::vector<int> Drawn(const Plan& plan, std::size_t cells, Rng& rng) const;
  bool Fits(const Result& result, const Plan& plan) const override;

  void Fill(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const;
  static void Add(Pumpkins& pumpkins, int colour, Rng& rng);
  static Played Opened(const Pumpkins& pumpkins, const Hidden& hidden, Rng& rng);
  void BeginFreeGame(Rsp_Spin& answer, const Plan& plan, int kind) const;
  void GoOn(Rsp_Spin& answer, const Plan& plan, const Result& result) const;
};

// ---- What the stacks hide ----

void CandyMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  Hidden hidden{.stacks = CellsOf(*result.window, kStack)};
  // All stacks hide the same symbol, which is drawn from the first reel's strip.
  const std::vector<std::int32_t>& strip = strips.at(plan.wheel).front();
  std::int32_t below = kStack;
  while (below == kStack) below = strip[rng() % strip.size()];
  for (const Cell at : hidden.stacks) SymbolAt(*result.window, at) = below;
  Cells places = hidden.stacks;
  std::ranges::shuffle(places, rng);
  for (const int symbol : plan.wish ? Wished(plan) : Drawn(plan, places.size(), rng)) {
    if (places.empty()) break;
    SymbolAt(*result.window, places.back()) = symbol;
    hidden.specials.emplace_back(places.back(), symbol);
    places.pop_back();
  }
  result.own = std::move(hidden);
}

std::vector<int> CandyMachine::Wished(const Plan& plan) const {
  const Wish& wish = *plan.wish;
  if (plan.wheel != wheel)
    return plan.Wishes("jackpots") ? std::vector(std::size_t(std::clamp<std::int64_t>(wish.Number(1, 1), 1, 6)),
                                                 kFirstPot + int(std::clamp<std::int64_t>(wish.Number(), 0, kPots - 1)))
                                   : std::vector<int>();
  if (plan.Wishes("scatter") || plan.Wishes("level"))
    return {kFirstCandy + int(std::clamp<std::int64_t>(wish.Number(), 0, kColours - 1))};
  std::vector<int> candies;
  if (plan.Wishes("free game"))
    for (int i = 0; i < kColours; ++i)
      if (PlayedIn(std::max(WishedKind(plan), 1))[std::size_t(i)]) candies.push_back(kFirstCandy + i);
  return candies;
}

std::vector<int> CandyMachine::Drawn(const Plan& plan, std::size_t cells, Rng& rng) const {
  constexpr std::uint64_t kCandyOneIn = 8, kPotOneIn = 3;
  constexpr double kPotWeights[kPots] = {250, 200, 190, 150, 110, 100};
  std::vector<int> drawn;
  const bool isFree = plan.wheel != wheel;
  if (isFree && !PlayedIn(OwnMessage<TDarurEduzFreeGame>(plan.last->freeGame).fgType)[Red]) return drawn;
  for (std::size_t i = 0; i < cells; ++i) {
    if (rng() % (isFree ? kPotOneIn : kCandyOneIn) != 0) continue;
    if (!isFree) {
      drawn.push_back(kFirstCandy + int(rng() % kColours));
      continue;
    }
    const int pot = rng.Draw(kPotWeights);
    if (plan.bet >= jackpots[std::size_t(pot)].unlockBet) drawn.push_back(kFirstPot + pot);
  }
  return drawn;
}

bool CandyMachine::Fits(const Result& result, const Plan& plan) const {
  constexpr std::size_t kWholeReel = 3;
  if (!plan.wish) return true;
  const auto& hidden = *std::any_cast<Hidden>(&result.own);
  if (plan.Wishes("stack")) return hidden.stacks.size() >= kWholeReel;
  if (plan.Wishes("win") || plan.Wishes("nothing")) return SlotMachine::Fits(result, plan);
  return hidden.specials.size() == Wished(plan).size();
}

// ---- Pumpkins ----

void CandyMachine::Fill(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  const auto& hidden = *std::any_cast<Hidden>(&result.own);
  TDarurEduzThemeInfo own;
  if (plan.last) own = OwnMessage<TDarurEduzThemeInfo>(plan.last->themeInfo);
  own.superStackPos = ListOf(hidden.stacks);
  own.fgScPos = SpecialsIn(hidden);
  Pumpkins pumpkins = PumpkinsAt(own, plan.bet);
  for (const auto& [at, symbol] : hidden.specials) Add(pumpkins, symbol - kFirstCandy, rng);
  if (plan.Wishes("level"))
    while (pumpkins.levels[std::size_t(Wished(plan).front() - kFirstCandy)] <
           std::min<int>(int(plan.wish->Number(1)), 2))
      Add(pumpkins, Wished(plan).front() - kFirstCandy, rng);
  Write(own, plan.bet, pumpkins);
  const int kind = plan.Wishes("free game") ? std::max(WishedKind(plan), 1)
                   : plan.wish              ? 0
                                            : KindOf(Opened(pumpkins, hidden, rng));
  own.ngTrFgResult = kind;
  answer.themeInfo->msgBytes = msg::Serialize(own);
  answer.freeGame.ensure();
  if (kind > 0) BeginFreeGame(answer, plan, kind);
}

// Adds a candy to the pumpkin of its colour. Some candies also improve the pumpkin's free games.
void CandyMachine::Add(Pumpkins& pumpkins, int colour, Rng& rng) {
  constexpr std::uint64_t kSpinOneIn = 5, kCutOneIn = 14, kMoreOneIn = 3;
  constexpr int kMaxSpins = 20, kManySpins = 14, kManyBets = 40;
  constexpr std::array kSteps = {1, 2, 5, 10}, kMaxCount = {10, 20, 50, 100};
  int& level = pumpkins.levels[std::size_t(colour)];
  if (colour == Green) {
    if (rng() % kSpinOneIn == 0) pumpkins.spins = std::min(pumpkins.spins + 1, kMaxSpins);
    level = pumpkins.spins >= kManySpins ? 2 : pumpkins.spins > kSpins ? 1 : 0;
  } else if (colour == Blue) {
    if (rng() % kCutOneIn == 0) pumpkins.cuts = std::min(pumpkins.cuts + 1, kMaxCuts);
    level = std::min(pumpkins.cuts, 2);
  } else {
    const std::size_t pot = rng() % kSteps.size();
    if (rng() % kMoreOneIn == 0) pumpkins.more[pot] = std::min(pumpkins.more[pot] + kSteps[pot], kMaxCount[pot]);
    const int bets = std::accumulate(pumpkins.more.begin(), pumpkins.more.end(), 0);
    level = bets >= kManyBets ? 2 : bets > 0 ? 1 : 0;
  }
}

// Returns which pumpkins open. A candy can open the pumpkin of its colour, and sometimes also another one.
Played CandyMachine::Opened(const Pumpkins& pumpkins, const Hidden& hidden, Rng& rng) {
  constexpr std::uint64_t kOneIn[] = {40, 28, 18}, kAlongOneIn[] = {20, 10, 4};
  Played opened{};
  for (const auto& [at, symbol] : hidden.specials) {
    const auto colour = std::size_t(symbol - kFirstCandy);
    if (rng() % kOneIn[pumpkins.levels[colour]] == 0) opened[colour] = true;
  }
  if (std::ranges::count(opened, true) > 0)
    for (std::size_t i = 0; i < opened.size(); ++i)
      if (rng() % kAlongOneIn[pumpkins.levels[i]] == 0) opened[i] = true;
  return opened;
}

// ---- Free games ----

void CandyMachine::BeginFreeGame(Rsp_Spin& answer, const Plan& plan, int kind) const {
  const Pumpkins pumpkins = PumpkinsAt(OwnMessage<TDarurEduzThemeInfo>(answer.themeInfo), plan.bet);
  const std::int32_t spins = PlayedIn(kind)[Green] ? pumpkins.spins : kSpinsWithoutGreen;
  TDarurEduzFreeGame own{.fgType = kind, .blueFGAccTimes = pumpkins.spins, .redFGRemoveLv = pumpkins.cuts};
  own.jpAccNum.resize(kPots), own.jpExtraWin.resize(kPots);
  BeginFreeGames(answer, FreeGames(spins, plan.bet, *answer.themeInfo), own);
}

// Completes a free spin. A jackpot is won once enough of its symbols have landed.
void CandyMachine::GoOn(Rsp_Spin& answer, const Plan& plan, const Result& result) const {
  const auto& hidden = *std::any_cast<Hidden>(&result.own);
  TFreeGame& game = *answer.freeGame;
  auto own = OwnMessage<TDarurEduzFreeGame>(answer.freeGame);
  own.superStackPos = ListOf(hidden.stacks);
  own.jpScPos = SpecialsIn(hidden);
  own.jpExtraWin.assign(kPots, 0);
  const Pumpkins pumpkins = PumpkinsAt(OwnMessage<TDarurEduzThemeInfo>(answer.themeInfo), plan.bet);
  for (const auto& [at, symbol] : hidden.specials) ++own.jpAccNum[std::size_t(symbol - kFirstPot)];
  for (std::size_t pot = 0; pot < kPots; ++pot) {
    if (own.jpAccNum[pot] < kFull[pot]) continue;
    own.jpAccNum[pot] = 0;
    game.jpWin.push_back(plan.jackpots->Win(std::int32_t(pot), plan.bet));
    if (pot < kFixedPots) own.jpExtraWin[pot] = plan.bet * pumpkins.more[pot];
  }
  game.msgBytes = msg::Serialize(own);
}

std::int64_t CandyMachine::Won(const Rsp_Spin& answer) const {
  if (answer.curFeature != FEATURE_FREE_GAME) return answer.themeInfo->baseWin;
  std::int64_t won = answer.freeGame->baseWin;
  for (const auto& jackpot : answer.freeGame->jpWin) won += jackpot->jpWin;
  for (const std::int64_t extra : OwnMessage<TDarurEduzFreeGame>(answer.freeGame).jpExtraWin) won += extra;
  return won;
}

namespace Theme10020 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<CandyMachine>(); }
}  // namespace Theme10020
