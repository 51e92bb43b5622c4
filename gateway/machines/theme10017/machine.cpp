#include "gateway/machines/theme10017/party.h"
#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/hold_boards.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1017.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10017/diner.h"

using namespace Slot2;
using namespace Diner;

namespace {

int DrawPrize(Rng& rng) {
  constexpr int kTenths[] = {5, 10, 10, 15, 20, 20, 30, 50, 100};
  constexpr std::uint64_t kJackpotOneIn[] = {60, 150, 700}, kPersonOneIn = 9;
  for (int jackpot = 0; jackpot < int(std::size(kJackpotOneIn)); ++jackpot)
    if (rng() % kJackpotOneIn[jackpot] == 0) return kFirstJackpot + jackpot;
  if (rng() % kPersonOneIn == 0) return kFirstPerson + int(rng() % kPersons);
  return kCoin + kTenths[rng() % std::size(kTenths)];
}

class DinerMachine : public SlotMachine {
 public:
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  const TableGame* CommonGame() const override { return &party_; }

 private:
  const PartyGame party_;
  // Results that tests can wish for:
  //   "respin 2010 3004 3001"  the respins begin with these symbols, and nothing more lands
  //   "full respin"            the board fills up
  //   "person 2"               the respins begin with this person, 0 to 3, who plays a free game at the end
  //   "seat 2"                 number of skates, the symbols that win seats in the table-wide game
  //   "table game"             skates win all seats, and the table-wide game starts
  std::vector<std::string> OwnWishes() const override {
    return {"respin", "full respin", "person", "seat", "table game"};
  }
  static bool WishesRespin(const Plan& plan) {
    return plan.Wishes("respin") || plan.Wishes("full respin") || plan.Wishes("person") || plan.Wishes("jackpot");
  }
  static std::vector<int> WishedPrizes(const Plan& plan);
  static std::size_t WishedSkates(const Plan& plan) {
    if (plan.Wishes("table game")) return kReels * kRows;
    return plan.Wishes("seat") ? std::size_t(plan.wish->Number(0, 1)) : 0;
  }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  void EvaluateWins(Result& result, const Plan& plan) const override;
  std::int32_t Times(const Result& result, std::span<const Cell> cells) const override;
  bool Fits(const Result& result, const Plan& plan) const override;

  static int Staying(const Result& result) {
    int count = 0;
    for (const auto& reel : result.window->reels) count += int(std::ranges::count_if(reel->symbols, Stays));
    return count;
  }
  std::vector<Grid> Boards(const Result& result, const Plan& plan, Rng& rng) const;

  Plan PersonsPlan(const Plan& plan) const { return {.wheel = freeWheel, .bet = plan.bet}; }
  Result DrawWin(const Plan& plan, Rng& rng) const {
    for (;;)
      if (Result spin = Draw(PersonsPlan(plan), rng); spin.win > 0) return spin;
  }
  std::int64_t Play(PresidentType person, const Plan& plan, TDaruvireVevazBonusGame& into, Rng& rng) const;
  TDaruvireVevazColossalReward SpinWhileItWins(const Plan& plan, Rng& rng) const;
  TDaruvireVevazFreeParking AddWilds(const Plan& plan, Rng& rng) const;
  TDaruvireVevazColossalReward MatchTwoReels(const Plan& plan, Rng& rng) const;
  TDaruvireVevazTopChef SpinUntilItWins(const Plan& plan, Rng& rng) const;
};

std::vector<int> DinerMachine::WishedPrizes(const Plan& plan) {
  constexpr int kUsualCoin = kCoin + 10;
  if (plan.Wishes("respin") && !plan.wish->numbers.empty())
    return {plan.wish->numbers.begin(), plan.wish->numbers.end()};
  const int first = plan.Wishes("person")                                    ? kFirstPerson + int(plan.wish->Number())
                    : plan.Wishes("jackpot") && plan.wish->Number() < kGrand ? kFirstJackpot + int(plan.wish->Number())
                                                                             : kUsualCoin;
  return {first, kUsualCoin, kUsualCoin};
}

// Replaces some symbols by coins, as the reels' strips have no coins.
void DinerMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kOneIn = 7, kSkatesOneIn = 50, kMaxSkates = 3;
  if (plan.wheel != wheel) return;
  std::vector<std::int32_t*> places;
  for (const auto& reel : result.window->reels)
    for (std::int32_t& symbol : reel->symbols)
      if (WishesRespin(plan) || plan.Wishes("table game") || (symbol != 0 && symbol < kShake))
        places.push_back(&symbol);
  std::ranges::shuffle(places, rng);
  if (!WishesRespin(plan)) {
    for (std::int32_t* const place : places)
      if (rng() % kOneIn == 0) *place = DrawPrize(rng);
    std::size_t skates = rng() % kSkatesOneIn == 0 ? 1 + rng() % kMaxSkates : 0;
    if (plan.wish) skates = WishedSkates(plan);
    for (std::size_t i = 0; i < std::min(skates, places.size()); ++i) *places[i] = kParty;
    return;
  }
  const std::vector<int> wished = WishedPrizes(plan);
  for (std::size_t i = 0; i < std::min(wished.size(), places.size()); ++i) *places[i] = wished[i];
}

std::int32_t DinerMachine::Times(const Result& result, std::span<const Cell> cells) const {
  std::int32_t times = 1;
  for (const Cell at : cells)
    if (const int symbol = result.window->reels[std::size_t(at.x)]->symbols[std::size_t(at.y)]; Diner::IsWild(symbol))
      times *= TimesOf(symbol);
  return times;
}

// Adds a win for paylines with different kinds of BAR symbols. Equal symbols have already won.
void DinerMachine::EvaluateWins(Result& result, const Plan& plan) const {
  SlotMachine::EvaluateWins(result, plan);
  const std::vector<Line>& table = lines.at(plan.Lines());
  for (std::size_t line = 0; line < table.size(); ++line) {
    const std::int32_t id = std::int32_t(line + 1);
    const bool isBars = std::ranges::all_of(table[line], [&](Cell at) {
      const int symbol = result.window->reels[std::size_t(at.x)]->symbols[std::size_t(at.y)];
      return IsBar(symbol) || Diner::IsWild(symbol);
    });
    if (!isBars || std::ranges::any_of(result.lines, [&](const TWinLines& win) { return win.lineId == id; })) continue;
    const std::int32_t times = pays.at(kAnyBar).front() * Times(result, table[line]);
    result.win += Pay(plan.bet, times);
    result.lines.push_back({.lineId = id, .symbol = kBar, .count = kReels, .mult = times});
  }
  std::ranges::sort(result.lines, {}, [](const TWinLines& win) { return *win.lineId; });
}

bool DinerMachine::Fits(const Result& result, const Plan& plan) const {
  if (plan.wheel != wheel || !plan.wish) return SlotMachine::Fits(result, plan);
  const bool begins = Staying(result) >= kSymbolsForRespins;
  if (WishedSkates(plan) > 0) return !begins;
  return begins == WishesRespin(plan) && (begins || SlotMachine::Fits(result, plan));
}

std::vector<Grid> DinerMachine::Boards(const Result& result, const Plan& plan, Rng& rng) const {
  Grid first;
  for (const auto& reel : result.window->reels) {
    first.push_back(reel->symbols);
    for (int& symbol : first.back())
      if (!Stays(symbol)) symbol = 0;
  }
  HoldBoards course{.coin = DrawPrize, .oneIn = 23};
  if (plan.Wishes("respin")) course.wished = std::vector<std::int64_t>();
  if (plan.Wishes("full respin") || (plan.Wishes("jackpot") && plan.wish->Number() == kGrand))
    course.wished = std::vector<std::int64_t>{3, 2, 1};
  return course.Draw(std::move(first), rng);
}

void DinerMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  TBonusGame game;
  TDaruvireVevazBonusGame own;
  if (Staying(result) >= kSymbolsForRespins) {
    const std::vector<Grid> boards = Boards(result, plan, rng);
    own.themeRespin = BoardsOf(boards);
    game = BonusGame(plan);
    std::set<int> won;
    // Each jackpot is won only once. Further symbols of the same jackpot pay its starting value.
    const auto winJackpot = [&](int id) {
      if (!won.insert(id).second)
        return void(game.bonusWin = game.bonusWin + plan.bet * jackpots[std::size_t(id)].multiple);
      plan.jackpots->WinIn(game, id, plan.bet);
    };
    if (EmptyCells(boards.back()) == 0) winJackpot(kGrand);
    for (const std::vector<int>& column : boards.back())
      for (const int symbol : column) {
        const Reward prize = RewardOf(symbol);
        game.bonusWin = game.bonusWin + plan.bet * prize.tenths / 10;
        if (prize.jackpot >= 0) winJackpot(prize.jackpot);
        if (prize.person >= 0) game.bonusWin = game.bonusWin + Play(PresidentType(prize.person), plan, own, rng);
      }
    answer.featureList.push_back(FEATURE_BONUS_GAME);
  }
  game.msgBytes = msg::Serialize(own);
  answer.bonusGame = std::move(game);
}

// ---- The persons' games ----

void Add(TDaruvireVevazColossalReward& game, const SlotMachine::Result& spin, std::int64_t win) {
  TDaruvireVevazSlotsSpinInfo info{.wheel = spin.window};
  for (const TWinLines& line : spin.lines) info.winLines.push_back(std::move(*msg::Clone(line)));
  game.totalInfo.push_back(std::move(info));
  game.win = game.win + win;
}

std::int64_t DinerMachine::Play(PresidentType person, const Plan& plan, TDaruvireVevazBonusGame& into, Rng& rng) const {
  const auto add = [](auto& games, auto game) {
    games.push_back(std::move(game));
    return *games.back()->baseInfo->win;
  };
  switch (person) {
    case OXBELL:
      return add(into.surfsUps, TDaruvireVevazSurfsUp{.baseInfo = SpinWhileItWins(plan, rng)});
    case FERROW:
      return add(into.freeParkings, AddWilds(plan, rng));
    case QUILLET:
      return add(into.missDivas, TDaruvireVevazMissDiva{.baseInfo = MatchTwoReels(plan, rng)});
    default:
      return add(into.topChefs, SpinUntilItWins(plan, rng));
  }
}

// Keeps the middle reel, and turns the other reels again as long as they win.
TDaruvireVevazColossalReward DinerMachine::SpinWhileItWins(const Plan& plan, Rng& rng) const {
  constexpr std::size_t kMaxSpins = 10;
  TDaruvireVevazColossalReward game{.win = 0};
  const Result first = DrawWin(plan, rng);
  Add(game, first, first.win);
  while (game.totalInfo.size() < kMaxSpins) {
    Result next = Draw(PersonsPlan(plan), rng);
    next.window->reels[1] = first.window->reels[1];
    EvaluateWins(next, PersonsPlan(plan));
    Add(game, next, next.win);
    if (next.win == 0) break;
  }
  return game;
}

TDaruvireVevazFreeParking DinerMachine::AddWilds(const Plan& plan, Rng& rng) const {
  constexpr std::size_t kMinWilds = 2, kMaxExtraWilds = 3;
  Result spin = Draw(PersonsPlan(plan), rng);
  std::vector<Cell> cells;
  do {
    cells.clear();
    for (int i = 0; i < kReels * kRows; ++i) cells.push_back({i / kRows, i % kRows});
    std::ranges::shuffle(cells, rng);
    cells.resize(kMinWilds + rng() % kMaxExtraWilds);
    EvaluateAsWild(cells, spin, PersonsPlan(plan));
  } while (spin.win == 0);
  TDaruvireVevazFreeParking game{.baseInfo = TDaruvireVevazColossalReward{.win = 0}};
  Add(*game.baseInfo, spin, spin.win);
  for (const Cell at : cells) game.wildInfo.push_back(TDaruvireVevazWildInfo{.pos = PositionOf(at), .wildId = kWild});
  return game;
}

TDaruvireVevazColossalReward DinerMachine::MatchTwoReels(const Plan& plan, Rng& rng) const {
  Result spin;
  do {
    spin = Draw(PersonsPlan(plan), rng);
    spin.window->reels[2] = spin.window->reels[0];
    EvaluateWins(spin, PersonsPlan(plan));
  } while (spin.win == 0);
  TDaruvireVevazColossalReward game{.win = 0};
  Add(game, spin, spin.win);
  return game;
}

TDaruvireVevazTopChef DinerMachine::SpinUntilItWins(const Plan& plan, Rng& rng) const {
  constexpr int kTimes[] = {5, 5, 5, 10, 10, 15, 20, 25, 30}, kMaxSpinsBefore = 3;
  TDaruvireVevazTopChef game{.baseInfo = TDaruvireVevazColossalReward{.win = 0},
                             .multi = kTimes[rng() % std::size(kTimes)]};
  Plan loses = PersonsPlan(plan);
  const Wish nothing("nothing");
  loses.wish = &nothing;
  for (auto spins = rng() % (kMaxSpinsBefore + 1); spins > 0; --spins) Add(*game.baseInfo, Draw(loses, rng), 0);
  const Result last = DrawWin(plan, rng);
  Add(*game.baseInfo, last, last.win * game.multi);
  return game;
}

}  // namespace

namespace Theme10017 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<DinerMachine>(); }
}  // namespace Theme10017
