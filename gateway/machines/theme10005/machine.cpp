#include <nlohmann/json.hpp>

#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1005.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10005/witch.h"

using namespace Slot2;
using namespace Witch;

// Features:
//   - Three orbs begin respins, in which orbs stay on the board. A full column wins a jackpot.
//   - Three scatters win free games, or the same respins.
//   - Orbs also fill a meter. A full meter moves the player one step along a map.
class WitchMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override {
    first.mapInfo = TMapInfo{
        .msgBytes = msg::Serialize(TWitchMapInfo{.avgBet = defaultBet, .mapNeedCredits = Needed(0), .respinMulti = 1})};
  }
  void BeginWay(Rsp_Spin& last) const override {
    auto map = OwnMessage<TWitchMapInfo>(last.mapInfo);
    map.mapCredits = map.mapCredits * Needed(0) / map.mapNeedCredits;
    map.stage = 0, map.mapNeedCredits = Needed(0), map.respinMulti = 1;
    // The spins so far were only simulated, to fill the meter for a new player. The average bet starts with the
    // player's own bet.
    map.avgBet = *last.betCoin;
    last.mapInfo = TMapInfo{.msgBytes = msg::Serialize(map)};
  }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  // True if the player has drawn a card without coins. Such a card raises what orbs pay later.
  bool BringsMore(const Rsp_Spin& spin) const override { return spin.bonusGame && spin.bonusGame->bonusWin == 0; }
  void Collected(Rsp_Spin& last, std::int32_t feature) const override;

 private:
  // Returns how many orbs fill the meter at this step of the map.
  static std::int32_t Needed(std::int32_t stage) { return stage < kBuildings.front() ? 25 : 42; }
  static constexpr std::size_t kMeterLevel = 2;

  // Results that a test can ask for (gateway/README.md says how). Books are the scatter symbols. A link is a series of
  // respins.
  //   "link 2"   respins begin, and fill this number of columns
  //   "book 1"   scatters win free games
  //   "book 2"   scatters win respins
  //   "stage 7"  moves the player to this step of the map
  //   "card 4"   the player draws this card at the next step of the map
  std::vector<std::string> OwnWishes() const override { return {"link", "book", "stage", "card"}; }
  void ReadOwn(const nlohmann::json& config) override { steps_ = config.at("nodeInfos"); }
  bool Fits(const Result& result, const Plan& plan) const override;
  std::int64_t MayFill(const Grid& board, std::int64_t bet) const;
  std::int32_t FreeSpins(const Result& result, const Plan& plan) const override {
    // In the base game, scatters win free games or respins. Complete decides this, so this function returns no free
    // spins.
    return plan.wheel == freeWheel ? SlotMachine::FreeSpins(result, plan) : 0;
  }

  std::vector<Grid> Respins(const Grid& first, std::int64_t bet, Rng& rng) const;
  void BeginLink(Rsp_Spin& answer, const Grid& first, std::int64_t bet, std::int64_t times, const Plan& plan,
                 Rng& rng) const;
  void FillMeter(Rsp_Spin& answer, std::int32_t orbs, bool mayStep, const Plan& plan, Rng& rng) const;

  nlohmann::json steps_;
};

static std::int32_t OrbsOn(const Grid& grid) {
  std::int32_t orbs = 0;
  for (const auto& column : grid) orbs += OrbsIn(column);
  return orbs;
}

// Counts the columns that can fill up: they have an orb, and their jackpot isn't locked.
std::int64_t WitchMachine::MayFill(const Grid& board, std::int64_t bet) const {
  std::int64_t columns = 0;
  for (std::size_t x = 0; x < board.size(); ++x) columns += OrbsIn(board[x]) > 0 && bet >= jackpots[x].unlockBet;
  return columns;
}

bool WitchMachine::Fits(const Result& result, const Plan& plan) const {
  const Grid board = GridOf(*result.window);
  const std::int32_t orbs = OrbsOn(board);
  const bool winsLink = orbs >= kSymbolsForFeature, winsPick = result.scatters >= kSymbolsForFeature;
  if (winsLink && winsPick) return false;
  if (plan.Wishes("link")) return winsLink && MayFill(board, plan.bet) >= plan.wish->Number(0, 0);
  if (plan.wheel != wheel) return SlotMachine::Fits(result, plan);
  if (plan.Wishes("book") || plan.Wishes("free game")) return winsPick;
  if (plan.Wishes("stage") || plan.Wishes("card")) return orbs > 0 && !winsLink && !winsPick;
  if (plan.wish && (winsLink || winsPick)) return false;
  return SlotMachine::Fits(result, plan);
}

void WitchMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  const Grid board = GridOf(*result.window);
  const std::int32_t orbs = OrbsOn(board);
  const bool isFree = answer.curFeature == FEATURE_FREE_GAME, winsLink = orbs >= kSymbolsForFeature;
  const bool winsPick = !isFree && !winsLink && result.scatters >= kSymbolsForFeature;
  if (!isFree) FillMeter(answer, orbs, !winsLink && !winsPick, plan, rng);
  if (winsLink) return BeginLink(answer, board, plan.bet, 1, plan, rng);
  if (!winsPick) return;
  constexpr std::uint64_t kLinkOneIn = 4;
  const bool isLink =
      plan.Wishes("book") ? plan.wish->Number() == 2 : !plan.Wishes("free game") && rng() % kLinkOneIn == 0;
  if (isLink) return BeginLink(answer, Grid(kReels, std::vector<int>(kRows)), plan.bet, 1, plan, rng);
  BeginFreeGames(answer, FreeGames(freeSpins.begin()->second, plan.bet, *answer.themeInfo));
}

// ---- The respins ----

// Draws all respins. Columns with higher jackpots fill up less often.
std::vector<Grid> WitchMachine::Respins(const Grid& first, std::int64_t bet, Rng& rng) const {
  constexpr std::uint64_t kFillsOneIn[] = {1, 2, 4, 9, 60};
  // Low bets don't fill the map's meter, but get more orbs.
  const std::uint64_t orbOneIn = bet >= levels.at(kMeterLevel) ? 14 : 6;
  std::vector<Grid> boards(1, first);
  for (auto& column : boards.front())
    for (int& symbol : column) symbol = IsOrb(symbol) ? symbol : 0;
  while (true) {
    const auto columns = ColumnsAt(boards, boards.size() - 1);
    if (std::ranges::none_of(columns, &Column::Turns)) return boards;
    Grid next = boards.back();
    for (std::size_t x = 0; x < next.size(); ++x)
      for (int& symbol : next[x]) {
        if (!columns[x].Turns() || symbol != 0 || rng() % orbOneIn != 0) continue;
        const bool fills = OrbsIn(next[x]) == kRows - 1;
        if (fills && (bet < jackpots[x].unlockBet || rng() % kFillsOneIn[x] != 0)) continue;
        symbol = kFirstOrb + int(std::min(rng() % kTenths.size(), rng() % kTenths.size()));
      }
    boards.push_back(std::move(next));
  }
}

// Begins respins. `times`: multiplies what each orb pays.
void WitchMachine::BeginLink(Rsp_Spin& answer, const Grid& first, std::int64_t bet, std::int64_t times,
                             const Plan& plan, Rng& rng) const {
  constexpr int kMaxTries = 20'000;
  const auto full = [](const Grid& board) {
    return std::ranges::count_if(board, [](const auto& column) { return OrbsIn(column) == kRows; });
  };
  std::vector<Grid> boards = Respins(first, bet, rng);
  const std::int64_t wished = plan.Wishes("link") ? plan.wish->Number(0, 0) : 0;
  for (int i = 0; i < kMaxTries && full(boards.back()) < wished; ++i) boards = Respins(first, bet, rng);
  TWitchBonusGame own{.wheelRes = -1};
  own.themeRespin = BoardsOf(boards);
  TBonusGame game = BonusGame(plan, bet);
  for (std::int32_t x = 0; x < kReels; ++x) {
    const auto& column = boards.back()[std::size_t(x)];
    for (const int symbol : column)
      if (IsOrb(symbol)) game.bonusWin = game.bonusWin + bet / 10 * kTenths[std::size_t(symbol - kFirstOrb)] * times;
    if (OrbsIn(column) == kRows) plan.jackpots->WinIn(game, x, bet);
  }
  BeginBonus(answer, std::move(game), own);
}

// ---- The map ----

// Adds the spin's orbs to the meter. `mayStep`: a full meter may move the player along the map.
void WitchMachine::FillMeter(Rsp_Spin& answer, std::int32_t orbs, bool mayStep, const Plan& plan, Rng& rng) const {
  TWitchMapInfo map = OwnMessage<TWitchMapInfo>(answer.mapInfo);
  const bool isWished = plan.Wishes("stage") || plan.Wishes("card");
  if (plan.bet >= levels.at(kMeterLevel) && orbs > 0) {
    map.mapCredits = std::min(map.mapCredits + orbs, *map.mapNeedCredits);
    constexpr std::int64_t kWeight = 10;
    map.avgBet = (map.avgBet * (kWeight - 1) + plan.bet) / kWeight;
    // Corrects a rounding error: otherwise, the average never reaches the bet of a player who always bets the same.
    if (std::abs(map.avgBet - plan.bet) < kWeight) map.avgBet = plan.bet;
  }
  if (plan.Wishes("stage")) map.stage = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(), 1, kSteps)) - 1;
  if (plan.Wishes("card") && IsBuilding(map.stage + 1)) map.stage = map.stage + 1 < kSteps ? map.stage + 1 : 0;
  if (isWished) map.mapCredits = *map.mapNeedCredits;
  const bool isStepDue = mayStep && map.mapCredits >= map.mapNeedCredits && (isWished || !plan.wish);
  if (!isStepDue) map.mapCredits = std::min(*map.mapCredits, map.mapNeedCredits - 1);
  const nlohmann::json& step = steps_.at(std::size_t(*map.stage));
  if (isStepDue && IsBuilding(map.stage + 1)) {
    Grid first(kReels, std::vector<int>(kRows));
    constexpr int kOrb = 2004;
    for (const auto& at : step.at("startPosList")) first[at.at("x")][at.at("y")] = kOrb;
    BeginLink(answer, first, map.avgBet, map.respinMulti, plan, rng);
    answer.bonusGame->avgBet = true;
  } else if (isStepDue) {
    const std::int64_t drawn = plan.Wishes("card") ? plan.wish->Number() : std::int64_t(rng() % 7);
    const std::int32_t card = drawn < kCards ? std::int32_t(std::max<std::int64_t>(drawn, 0)) : kCards - 2;
    const nlohmann::json& won = step.at("wheelNodes").at(std::size_t(card));
    const std::int32_t value = won.at("val");
    const bool isCoins = won.at("type") == Coins;
    if (!isCoins) map.respinMulti = map.respinMulti + value;
    BeginBonus(answer, {.bonusWin = isCoins ? map.avgBet * value : 0, .bet = map.avgBet, .avgBet = true},
               TWitchBonusGame{.wheelRes = card});
  }
  answer.mapInfo = TMapInfo{.msgBytes = msg::Serialize(map)};
}

// After the feature of a step on the map, empties the meter and moves the player on.
void WitchMachine::Collected(Rsp_Spin& last, std::int32_t) const {
  TWitchMapInfo map = OwnMessage<TWitchMapInfo>(last.mapInfo);
  if (map.mapCredits < map.mapNeedCredits) return;
  if (IsBuilding(map.stage + 1)) map.respinMulti = 1;
  map.stage = (map.stage + 1) % kSteps;
  map.mapCredits = 0, map.mapNeedCredits = Needed(map.stage);
  last.mapInfo = TMapInfo{.msgBytes = msg::Serialize(map)};
}

namespace Theme10005 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<WitchMachine>(); }
}  // namespace Theme10005
