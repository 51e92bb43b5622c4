#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/hold_boards.h"
#include "gateway/play/mean_bet.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/three_pots.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1045.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10045/acting_coins.h"

using namespace Slot2;

namespace {

constexpr std::int32_t kFirstKeeper = 31, kKeepers = 3, kFullPot = 3, kCredits = 10, kGrand = 3;

// Three animals, a koi, a dragon and a tiger, collect their symbols in pots. When a pot opens, a hold-and-spin begins.
class KoiMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override {
    TRaziRavidirThemeInfo info;
    info.collectStatus = {0, 0, 0};
    first.themeInfo->msgBytes = msg::Serialize(info);
    first.mapInfo = TMapInfo{.msgBytes = msg::Serialize(TRaziRavidirMapInfo{.avgBet = defaultBet, .mapCredits = 0})};
    first.bonusGame.ensure();
  }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  void Collected(Rsp_Spin& last, std::int32_t) const override {
    auto map = OwnMessage<TRaziRavidirMapInfo>(last.mapInfo);
    if (map.mapCredits >= kCredits) map.mapCredits = 0;
    last.mapInfo = TMapInfo{.msgBytes = msg::Serialize(map)};
  }

 private:
  using Keepers = std::vector<std::int32_t>;  // 1: koi, 2: dragon, 3: tiger
  // Results that tests can wish for:
  //   "figures 1 3"          a hold-and-spin with the koi (1) and the tiger (3)
  //   "super"                a hold-and-spin with all three animals
  //   "full bonus"           the same, and coins fill the board
  //   "coins 111 10005 ..."  the same, with these coins on the board
  //   "levels 3 0 1"         levels of the three pots
  //   "meter 9"              number of hold-and-spins since the last one with all three animals
  std::vector<std::string> OwnWishes() const override {
    return {"figures", "super", "full bonus", "coins", "levels", "meter"};
  }
  static bool WishesAll(const Plan& plan) {
    return plan.Wishes("super") || plan.Wishes("full bonus") || plan.Wishes("coins");
  }

  static std::array<int, kKeepers> Landed(const Result& result) {
    std::array<int, kKeepers> landed{};
    for (const auto& reel : result.window->reels)
      for (const std::int32_t symbol : reel->symbols)
        if (symbol >= kFirstKeeper && symbol < kFirstKeeper + kKeepers) ++landed[std::size_t(symbol - kFirstKeeper)];
    return landed;
  }
  static Keepers LevelsOf(const Plan& plan) {
    Keepers levels = plan.last ? OwnMessage<TRaziRavidirThemeInfo>(plan.last->themeInfo).collectStatus : Keepers();
    levels.resize(kKeepers);
    return levels;
  }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override {
    // How many symbols it takes on average to open a pot: first for an empty pot, last for a full one.
    constexpr std::uint64_t kOneIn[kFullPot + 1] = {300, 200, 150, 2};
    constexpr std::uint64_t kTogetherOneIn = 6;
    const auto landed = Landed(result);
    const Keepers levels = LevelsOf(plan);
    OpenPots opens{};
    for (std::size_t i = 0; i < kKeepers; ++i)
      for (int symbol = 0; symbol < landed[i]; ++symbol) opens[i] = opens[i] || rng() % kOneIn[levels[i]] == 0;
    Join(opens, landed, kTogetherOneIn, rng);
    Keepers open;
    for (std::int32_t keeper = 1; keeper <= kKeepers; ++keeper) {
      const bool isWished = plan.Wishes("figures") && std::ranges::count(plan.wish->numbers, keeper) != 0;
      if (plan.wish ? isWished || WishesAll(plan) : opens[std::size_t(keeper - 1)]) open.push_back(keeper);
    }
    result.own = std::move(open);
  }
  bool Fits(const Result& result, const Plan& plan) const override {
    const auto landed = Landed(result);
    for (const std::int32_t keeper : std::any_cast<const Keepers&>(result.own))
      if (landed[std::size_t(keeper - 1)] == 0 && !WishesAll(plan)) return false;
    return SlotMachine::Fits(result, plan);
  }

  TRaziRavidirMapInfo Count(const Rsp_Spin& answer, const Plan& plan, bool hasOpened) const;
  void Play(Rsp_Spin& answer, Keepers open, const Plan& plan, std::int64_t bet, Rng& rng) const;
  static Grid Draw(const Keepers& open, const Plan& plan, Rng& rng);
};

int DrawCoin(Rng& rng) {
  constexpr int kTenths[] = {2, 3, 4, 5, 5, 8, 10, 10, 15, 20};
  if (rng() % 150 == 0) return 111;
  if (rng() % 300 == 0) return 121;
  if (rng() % 3000 == 0) return 131;
  return 10000 + kTenths[rng() % std::size(kTenths)];
}
int DrawActing(std::int32_t keeper, Rng& rng) {
  constexpr int kKoi[] = {20025, 20030, 20035, 20040, 20025, 20030, 20060, 20070, 20100, 211};
  constexpr int kRareCoins[] = {20150, 20200, 20300, 20500, 20700, 221, 231};
  constexpr std::uint64_t kRareOneIn = 300;
  if (keeper == ActingCoins::Koi)
    return rng() % kRareOneIn == 0 ? kRareCoins[rng() % std::size(kRareCoins)] : kKoi[rng() % std::size(kKoi)];
  return keeper == ActingCoins::Dragon ? 30000 + 5 : 40000;
}

TRaziRavidirMapInfo KoiMachine::Count(const Rsp_Spin& answer, const Plan& plan, bool hasOpened) const {
  auto map = OwnMessage<TRaziRavidirMapInfo>(answer.mapInfo);
  if (hasOpened && plan.bet >= levels.front()) {
    map.avgBet = MeanBet(map.avgBet, map.mapCredits, plan.bet);
    map.mapCredits = map.mapCredits + 1;
  }
  if (plan.Wishes("meter"))
    map.mapCredits = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(), 0, kCredits - 1));
  if (plan.Wishes("super")) map.mapCredits = kCredits;
  return map;
}

void KoiMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  // For each level of a pot: one in this many symbols raises the level.
  constexpr std::uint64_t kRaisesOneIn[kFullPot] = {15, 25, 40};
  auto open = std::any_cast<const Keepers&>(result.own);
  TRaziRavidirThemeInfo info;
  info.collectStatus = LevelsOf(plan);
  const auto landed = Landed(result);
  for (std::size_t i = 0; i < kKeepers; ++i) {
    std::int32_t& level = info.collectStatus[i];
    for (int symbol = 0; symbol < landed[i]; ++symbol) level += level < kFullPot && rng() % kRaisesOneIn[level] == 0;
    if (plan.Wishes("levels")) level = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(i), 0, kFullPot));
  }
  const TRaziRavidirMapInfo map = Count(answer, plan, !open.empty());
  const bool isSuper = map.mapCredits >= kCredits;
  if (isSuper) open = {1, 2, 3};
  for (const std::int32_t keeper : open) info.collectStatus[std::size_t(keeper - 1)] = 0;
  answer.themeInfo->msgBytes = msg::Serialize(info);
  answer.mapInfo = TMapInfo{.msgBytes = msg::Serialize(map)};
  answer.bonusGame = TBonusGame{};
  if (!open.empty()) Play(answer, std::move(open), plan, isSuper ? *map.avgBet : plan.bet, rng);
  answer.bonusGame->avgBet = isSuper;
}

// Draws the first board of the hold-and-spin: four plain coins, and a coin with a special effect for each open pot.
Grid KoiMachine::Draw(const Keepers& open, const Plan& plan, Rng& rng) {
  constexpr int kCoins = 4, kColumns = 5, kRows = 3;
  std::vector<int> cells(std::size_t(kColumns * kRows));
  for (int i = 0; i < kCoins; ++i) cells[std::size_t(i)] = DrawCoin(rng);
  for (std::size_t i = 0; i < open.size(); ++i) cells[kCoins + i] = DrawActing(open[i], rng);
  if (plan.Wishes("coins"))
    for (std::size_t i = 0; i < cells.size(); ++i) cells[i] = int(plan.wish->Number(i));
  std::ranges::shuffle(cells, rng);
  Grid board;
  for (auto cell = cells.begin(); cell != cells.end(); cell += kRows) board.emplace_back(cell, cell + kRows);
  return board;
}

void KoiMachine::Play(Rsp_Spin& answer, Keepers open, const Plan& plan, std::int64_t bet, Rng& rng) const {
  // one in this many coins has a special effect
  constexpr std::uint64_t kActsOneIn = 7;
  HoldBoards course{.coin = [&](Rng& with) {
    return with() % kActsOneIn == 0 ? DrawActing(open[with() % open.size()], with) : DrawCoin(with);
  }};
  course.oneIn = 22;
  if (plan.Wishes("full bonus")) course.wished = {5, 5, 5};
  if (plan.Wishes("coins")) course.wished.emplace();
  std::vector<Grid> boards = course.Draw(Draw(open, plan, rng), rng), ends;

  TBonusGame game = BonusGame(plan, bet);
  std::array<std::int64_t, 4> jackpotsNow{};
  for (std::size_t i = 0; i < jackpotsNow.size(); ++i) jackpotsNow[i] = game.jpShow.at(i)->jpWin;
  ActingCoins coins(bet, jackpotsNow);
  int tigers = 0;
  for (Grid& board : boards) {
    for (std::size_t x = 0; x < board.size(); ++x)
      for (std::size_t y = 0; y < board[x].size(); ++y) {
        int& symbol = board[x][y];
        const bool isOld = !ends.empty() && ends.back()[x][y] != 0;
        if (isOld)
          symbol = ends.back()[x][y];
        else if (symbol >= 40000)
          symbol = 40000 + tigers++;
      }
    for (const Cell at : coins.Land(board)) coins.Act(at);
    Grid end = board;
    for (const auto& [at, coin] : coins.All())
      if (coin.kind != ActingCoins::Tiger) end[std::size_t(at.x)][std::size_t(at.y)] = coins.SymbolOf(at);
    ends.push_back(std::move(end));
  }
  if (EmptyCells(boards.back()) == 0) {
    TJpWin grand = plan.jackpots->Win(kGrand, bet);
    game.bonusWin = *grand.jpWin;
    game.jpWin.push_back(std::move(grand));
  }
  for (const auto& [at, coin] : coins.All()) {
    game.bonusWin = game.bonusWin + coins.Worth(at);
    if (coin.jackpot >= 0) plan.jackpots->Win(coin.jackpot, bet);
  }

  TRaziRavidirBonusGame own;
  own.type = std::move(open);
  own.themeRespin = BoardsOf(boards);
  own.themeRespinEnd = BoardsOf(ends);
  BeginBonus(answer, std::move(game), own);
}

}  // namespace

namespace Theme10045 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<KoiMachine>(); }
}  // namespace Theme10045
