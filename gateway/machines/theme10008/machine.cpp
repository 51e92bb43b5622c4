#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/kept_coins.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1008.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/hold_spins.h"
#include "rules/theme10008/helper_respins.h"

using namespace Slot2;
using namespace HelperRespins;

namespace {

constexpr std::int32_t kWild = 1001;
constexpr std::size_t kCoinsForRespins = 6;
constexpr std::int32_t kFreeGamesForSuper = 5;
// Levels of the chest, which wilds fill.
constexpr std::int32_t kFull = 2, kOpen = 3;
// tiles that the player opens for jackpots: 20 is a wild, 21 the first jackpot
constexpr std::int32_t kFirstTile = 20;

Grid BoardOf(const Coins& coins) {
  Grid board(5, std::vector<int>(4));
  for (const auto& [at, symbol] : coins) board[std::size_t(at.x)][std::size_t(at.y)] = symbol;
  return board;
}
Coins KeptIn(const Rsp_Spin& answer) { return CoinsIn(OwnMessage<TZuduRuzaFreeGame>(answer.freeGame).bonusGrid); }

// The player's progress: how often free games were won, and how full the chests are.
TZuduRuzaFreeGame Memory(const Rsp_Spin& answer) { return OwnMessage<TZuduRuzaFreeGame>(answer.mapInfo); }
void Remember(Rsp_Spin& answer, const TZuduRuzaFreeGame& memory) {
  answer.mapInfo = TMapInfo{.msgBytes = msg::Serialize(memory)};
}
TPosValInfo& ChestOf(TZuduRuzaFreeGame& memory, std::int32_t bet) {
  for (auto& chest : memory.bonusGrid)
    if (chest->pos->x == bet) return *chest;
  memory.bonusGrid.push_back(TPosValInfo{.pos = TPosition{.x = bet, .y = 0}, .value = 0});
  return *memory.bonusGrid.back();
}

// Decides what lands during respins: coins, jackpots, or helpers, which are symbols that act on coins.
class Landing {
 public:
  Landing(int openJackpots, const Grid& first)
      : openJackpots_(openJackpots),
        hadTimes_(TimesOn(first) > 1),
        hadPick_(Has(first, kPick)),
        hadPower_(Has(first, kPower)) {}

  static int Coin(Rng& rng) {
    constexpr int kTenths[] = {1, 2, 2, 3, 4, 5, 8, 8, 10, 20, 25};
    return kNothing + kTenths[rng() % std::size(kTenths)];
  }
  int operator()(const Grid& board, Rng& rng) {
    const int special = Special(board, rng);
    return special != 0 ? special : Coin(rng);
  }
  int Special(const Grid& board, Rng& rng) {  // returns a helper (a symbol that acts on coins) or a jackpot; 0: neither
    constexpr std::uint64_t kHelperOneIn = 8, kJackpotOneIn[] = {55, 150, 1700, 45000};
    constexpr int kTimes[] = {2001, 2001, 2001, 2001, 2001, 2001, 2002, 2002, 2003, 2006};
    bool hasJackpot = false;
    for (int jackpot = kFirstJackpot; jackpot <= kLastJackpot; ++jackpot)
      hasJackpot = hasJackpot || Has(board, jackpot);
    if (rng() % kHelperOneIn == 0) {
      const std::uint64_t which = rng() % 3;
      if (which == 0 && !std::exchange(hadTimes_, true)) return kTimes[rng() % std::size(kTimes)];
      if (which == 1 && !std::exchange(hadPick_, true)) return kPick;
      // kPower pays all coins on the board, but can't pay jackpots.
      if (which == 2 && !hasJackpot && !std::exchange(hadPower_, true)) return kPower;
    }
    for (int jackpot = 0; jackpot < openJackpots_; ++jackpot)
      if (!Has(board, kPower) && rng() % kJackpotOneIn[jackpot] == 0) return kFirstJackpot + jackpot;
    return 0;
  }

 private:
  int openJackpots_;
  bool hadTimes_, hadPick_, hadPower_;
};

// Features:
//   - Six coins begin respins, in which other symbols pay, multiply or add coins.
//   - Wilds fill a chest. When it opens, the player opens tiles to win a jackpot.
//   - Every fifth time, free games are super free games, in which coins stay.
class ApeMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override { first.freeGame.ensure(), first.bonusGame.ensure(); }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  void Collected(Rsp_Spin& answer, std::int32_t feature) const override;

 private:
  // Results that a test can ask for (gateway/README.md says how). Helpers are symbols that improve respins:
  //   "respin"             respins begin
  //   "power respin"       respins with the helper that pays all coins
  //   "times respin"       respins with a helper that multiplies all coins
  //   "pick respin"        respins with the helper that lets the player pick prizes
  //   "full respin"        respins that fill the board
  //   "first respin 2005"  respins that begin with this symbol on the reels
  //   "super free game"    free games in which coins stay
  //   "match 2"            the chest opens, and this jackpot is won
  //   "super match 2"      the full chest opens, and this jackpot is won
  //   "chest 1"            the chest has this level
  //   "coins 3"            this number of coins lands
  std::vector<std::string> OwnWishes() const override {
    return {"respin",          "power respin", "times respin", "pick respin", "full respin", "first respin",
            "super free game", "match",        "super match",  "chest",       "coins"};
  }
  static bool WishesRespin(const Plan& plan) { return plan.wish && plan.wish->what.ends_with("respin"); }
  static bool WishesMatch(const Plan& plan) { return plan.wish && plan.wish->what.ends_with("match"); }
  int OpenJackpots(std::int64_t bet) const {
    return int(std::ranges::count_if(jackpots, [&](const Jackpot& one) { return bet >= one.unlockBet; }));
  }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  void LandSpecial(TWheelInfo& window, const Coins& kept, const Plan& plan, Rng& rng) const;
  bool Fits(const Result& result, const Plan& plan) const override;

  void BeginRespins(Rsp_Spin& answer, const Plan& plan, const Coins& coins, Rng& rng) const;
  void FillChest(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const;
  void BeginMatch(Rsp_Spin& answer, const Plan& plan, bool isSuper, Rng& rng) const;
};

// ---- The reels ----

// Adds coins to the reels, as the reel strips have none. Sometimes adds a jackpot or another symbol for respins.
void ApeMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  const bool isFree = plan.wheel == freeWheel;
  const Coins kept = isFree ? KeptIn(*plan.last) : Coins();
  const std::uint64_t oneIn = isFree && OwnMessage<TZuduRuzaFreeGame>(plan.last->freeGame).isSFG ? 18 : 10;
  std::optional<std::size_t> wanted;
  if (plan.Wishes("coins")) wanted = std::size_t(std::max<std::int64_t>(plan.wish->Number(), 0));
  if (WishesRespin(plan)) wanted = kCoinsForRespins - std::min(kCoinsForRespins, kept.size());
  result.own = kept.size() + LandCoins(*result.window, scatters, kept, oneIn, wanted, Landing::Coin, rng);
  if (!plan.wish || plan.Wishes("first respin")) LandSpecial(*result.window, kept, plan, rng);
}

void ApeMachine::LandSpecial(TWheelInfo& window, const Coins& kept, const Plan& plan, Rng& rng) const {
  Coins coins = CoinsOn(window, IsCoin);
  if (coins.empty()) return;
  const Cell at = std::next(coins.begin(), std::ptrdiff_t(rng() % coins.size()))->first;
  coins.insert(kept.begin(), kept.end());
  const Grid board = BoardOf(coins);
  const int special =
      plan.wish ? int(plan.wish->Number(0, kPower)) : Landing(OpenJackpots(plan.bet), board).Special(board, rng);
  if (special != 0) window.reels[std::size_t(at.x)]->symbols[std::size_t(at.y)] = special;
}

bool ApeMachine::Fits(const Result& result, const Plan& plan) const {
  if (!plan.wish || plan.Wishes("coins")) return true;
  if ((std::any_cast<std::size_t>(result.own) >= kCoinsForRespins) != WishesRespin(plan)) return false;
  if (plan.Wishes("super free game")) return result.freeSpins > 0;
  if (WishesRespin(plan) || WishesMatch(plan) || plan.Wishes("chest")) return result.freeSpins == 0;
  return SlotMachine::Fits(result, plan);
}

// ---- What follows ----

void ApeMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  // Each win of free games lights a lamp, and five lamps bring super free games. kLampsLevel: index in `levels` of the
  // lowest bet that counts.
  constexpr std::size_t kLampsLevel = 2;
  const bool isFree = answer.curFeature == FEATURE_FREE_GAME;
  answer.freeGame.ensure(), answer.bonusGame = TBonusGame{};
  TZuduRuzaFreeGame memory = Memory(answer);
  if (!isFree && result.freeSpins > 0) {
    if (plan.bet >= levels.at(kLampsLevel)) memory.trFgTimes = memory.trFgTimes + 1;
    if (plan.Wishes("super free game")) memory.trFgTimes = kFreeGamesForSuper;
    Remember(answer, memory);
  }
  const bool isSuper = isFree ? bool(OwnMessage<TZuduRuzaFreeGame>(answer.freeGame).isSFG)
                              : result.freeSpins > 0 && memory.trFgTimes >= kFreeGamesForSuper;
  TZuduRuzaFreeGame own{.trFgTimes = std::int32_t(memory.trFgTimes), .isSFG = isSuper};
  Coins coins = CoinsOn(*result.window, IsBonus);
  if (isFree && isSuper) {
    own.curBonusGrid = ListOf(coins);
    coins.merge(KeptIn(answer));
    own.bonusGrid = ListOf(coins);
  }
  answer.freeGame->msgBytes = msg::Serialize(own);
  FillChest(answer, plan, result, rng);
  if (coins.size() >= kCoinsForRespins) BeginRespins(answer, plan, coins, rng);
}

void ApeMachine::Collected(Rsp_Spin& answer, std::int32_t feature) const {
  TZuduRuzaFreeGame memory = Memory(answer);
  const bool wasSuper = feature == FEATURE_FREE_GAME && memory.trFgTimes >= kFreeGamesForSuper;
  if (wasSuper) memory.trFgTimes = 0;
  if (feature == FEATURE_BONUS_GAME)
    for (auto& chest : memory.bonusGrid)
      if (chest->value == kOpen) chest->value = 0, answer.themeInfo->msgBytes = msg::Serialize(TZuduRuzaThemeInfo{});
  Remember(answer, memory);
  const bool isSuper = answer.freeGame && OwnMessage<TZuduRuzaFreeGame>(answer.freeGame).isSFG;
  answer.freeGame.ensure(), answer.bonusGame.ensure();
  answer.freeGame->msgBytes =
      msg::Serialize(TZuduRuzaFreeGame{.trFgTimes = std::int32_t(memory.trFgTimes), .isSFG = isSuper});
}

// ---- Respins ----

void ApeMachine::BeginRespins(Rsp_Spin& answer, const Plan& plan, const Coins& coins, Rng& rng) const {
  constexpr std::uint64_t kOneIn = 30, kFullOneIn = 2;
  const Grid first = BoardOf(coins);
  std::vector<Grid> boards;
  std::vector<std::int64_t> picks;
  const auto draw = [&] {
    constexpr int kFruits[] = {1, 2, 3, 5, 5, 8, 10, 20};
    Landing land(OpenJackpots(plan.bet), first);
    boards = {first};
    picks.assign(3 + rng() % 3, 0);
    int picked = 0;
    for (std::int64_t& fruit : picks) {
      const int tenths = kFruits[rng() % std::size(kFruits)];
      fruit = plan.bet * tenths / 10, picked += tenths;
    }
    for (;;) {
      const bool hasPick = Has(boards.back(), kPick);
      Grid next = Settled(boards.back(), kNothing + picked);
      if (!hasPick && (EmptyCells(next) == 0 || SpinsAt(boards, int(boards.size()) - 1).left == 0)) break;
      for (std::vector<int>& column : next)
        for (int& cell : column)
          if (cell == 0 && rng() % (plan.Wishes("full respin") ? kFullOneIn : kOneIn) == 0) cell = land(next, rng);
      boards.push_back(std::move(next));
    }
  };
  const auto fits = [&] {
    const auto has = [&](const auto& test) { return std::ranges::any_of(boards, test); };
    if (plan.Wishes("power respin")) return has([](const Grid& board) { return Has(board, kPower); });
    if (plan.Wishes("times respin")) return has([](const Grid& board) { return TimesOn(board) > 1; });
    if (plan.Wishes("pick respin")) return has([](const Grid& board) { return Has(board, kPick); });
    return !plan.Wishes("full respin") || EmptyCells(boards.back()) == 0;
  };
  do draw();
  while (!fits());

  const bool isSuper = OwnMessage<TZuduRuzaFreeGame>(answer.freeGame).isSFG && answer.curFeature == FEATURE_FREE_GAME;
  TZuduRuzaBonusGame own{.isReSpin = !isSuper, .isSReSpin = isSuper};
  own.pickList = picks;
  // without the first board, because the reels show this board already
  own.themeReSpin = BoardsOf({boards.begin() + 1, boards.end()});
  const int last = int(boards.size()) - 1;
  TBonusGame game{.bonusWin = plan.bet * (PaidByPower(boards, last) + Tenths(boards.back())) / 10,
                  .bet = plan.bet,
                  .msgBytes = msg::Serialize(own)};
  game.jpShow = plan.jackpots->Shown(plan.bet);
  for (const std::vector<int>& column : boards.back())
    for (const int symbol : column)
      if (IsJackpot(symbol)) {
        plan.jackpots->WinIn(game, symbol - kFirstJackpot, plan.bet);
      }
  BeginBonus(answer, std::move(game));
}

// ---- The chest ----

// Each wild may raise the chest's level, or open the chest. A full chest always opens.
void ApeMachine::FillChest(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  constexpr std::uint64_t kFillsOneIn[kFull] = {20, 60}, kOpensOneIn[] = {260, 170, 1};
  const auto place = std::int32_t(std::ranges::find(bets, plan.bet) - bets.begin());
  TZuduRuzaFreeGame memory = Memory(answer);
  TPosValInfo& chest = ChestOf(memory, place);
  std::int32_t level = std::clamp<std::int32_t>(chest.value, 0, kFull);
  if (plan.Wishes("chest")) level = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(), 0, kFull));
  bool opens = false;
  const bool mayOpen = plan.wheel != freeWheel;
  if (!plan.wish && std::any_cast<std::size_t>(result.own) < kCoinsForRespins)
    for (const auto& reel : result.window->reels)
      for (std::ptrdiff_t i = std::ranges::count(reel->symbols, kWild); i > 0; --i) {
        opens = opens || (mayOpen && rng() % kOpensOneIn[level] == 0);
        if (!opens && level < kFull && rng() % kFillsOneIn[level] == 0) ++level;
      }
  if (mayOpen && WishesMatch(plan)) opens = true, level = plan.Wishes("super match") ? kFull : 0;
  chest.value = opens ? kOpen : level;
  Remember(answer, memory);
  answer.themeInfo->msgBytes = msg::Serialize(TZuduRuzaThemeInfo{.coinLv = level});
  if (opens) BeginMatch(answer, plan, level == kFull, rng);
}

// Begins a match: the player opens tiles, and three equal ones win a jackpot. Wild tiles count for all jackpots.
void ApeMachine::BeginMatch(Rsp_Spin& answer, const Plan& plan, bool isSuper, Rng& rng) const {
  constexpr double kWeights[] = {700, 259, 40, 1}, kSuperWeights[] = {400, 487, 110, 3};
  constexpr std::int32_t kNeededAlike = 3;
  std::int32_t won = std::min(rng.Draw(isSuper ? kSuperWeights : kWeights), OpenJackpots(plan.bet) - 1);
  if (WishesMatch(plan)) won = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(), 0, 3));
  const std::int32_t wilds = isSuper ? 1 : std::int32_t(rng() % 2);
  std::vector<std::int32_t> tiles(std::size_t(wilds), kFirstTile);
  tiles.insert(tiles.end(), std::size_t(kNeededAlike - 1 - wilds), kFirstJackpot + won);
  for (std::int32_t other = 0; other < std::int32_t(jackpots.size()); ++other)
    if (other != won) tiles.insert(tiles.end(), rng() % std::uint64_t(kNeededAlike - wilds), kFirstJackpot + other);
  std::ranges::shuffle(tiles, rng);
  tiles.push_back(kFirstJackpot + won);
  TZuduRuzaBonusGame own{.isJpMerge = !isSuper, .isSJpMerge = isSuper};
  own.mergeList = std::move(tiles);
  TBonusGame game{.bet = plan.bet, .msgBytes = msg::Serialize(own)};
  game.jpShow = plan.jackpots->Shown(plan.bet);
  TJpWin jackpot = plan.jackpots->Win(won, plan.bet);
  game.bonusWin = jackpot.jpWin;
  game.jpWin.push_back(std::move(jackpot));
  BeginBonus(answer, std::move(game));
}

}  // namespace

namespace Theme10008 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<ApeMachine>(); }
}  // namespace Theme10008
