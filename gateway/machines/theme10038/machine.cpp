#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1038.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/houses.h"

using namespace Slot2;
using namespace Mansion;

namespace {

enum Kind : std::int32_t { HatGames = 1, DoorGames, BrushGames, HammerGames };
// When hats appear above the reels: while the reels turn, or once they have stopped.
enum Shown : std::int32_t { AtOnce = 1, AtTheEnd };

constexpr int kReels = 5, kHousesForMansion = 3, kHatsForFreeGames = 5;
constexpr std::int32_t kSpins = 8, kHouseSpins = 6, kHammerStrips = 1010;

// The prizes of the mansion's rooms. Numbers above 3000 are coins, in tenths of the bet.
constexpr std::int32_t kPrizes[kRooms] = {Door, Brush,     Hammer, 3005,     3008,      3010, 3012, 3015,
                                          3020, 3025,      3030,   MiniRoom, MinorRoom, 3040, 3050, 3060,
                                          3080, MajorRoom, 3100,   3120,     3150,      3200, 3250, GrandRoom};

struct Drawn {
  std::array<std::int32_t, kReels> hats{};  // number of hats above each reel
  Shown shown = AtOnce;
  std::int32_t Sum() const { return std::accumulate(hats.begin(), hats.end(), 0); }
};

std::vector<Cell> CellsOf(const Grid& grid, int symbol) {
  std::vector<Cell> cells;
  for (int x = 0; x < int(grid.size()); ++x)
    for (int y = 0; y < int(grid[std::size_t(x)].size()); ++y)
      if (grid[std::size_t(x)][std::size_t(y)] == symbol) cells.push_back({x, y});
  return cells;
}
int& At(Grid& grid, Cell at) { return grid[std::size_t(at.x)][std::size_t(at.y)]; }

// Features:
//   - Three house symbols, the scatters, open a mansion, in which the player wins the prize of a room.
//   - Five hats, on the reels or above them, win free games.
//   - In free games, a hat puts a frame around its cell. At the end, frames become houses with prizes.
class MansionMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override {
    first.freeGame.ensure(), first.bonusGame.ensure();
    first.themeInfo->msgBytes = msg::Serialize(NewMessage({}));
  }
  void PlanFreeSpin(const Rsp_Spin& last, Plan& plan) const override {
    plan.wheel = OwnMessage<TMansionFreeGame>(last.freeGame).fgType == HammerGames ? kHammerStrips : freeWheel;
  }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  std::int64_t Won(const Rsp_Spin& answer) const override;
  // Returns true if the spin has opened the mansion, a bonus that can win free games.
  bool BringsMore(const Rsp_Spin& spin) const override {
    return OwnMessage<TMansionThemeInfo>(spin.themeInfo).trHouse != 0;
  }

 private:
  // Results that tests can wish for:
  //   "house door", "house brush", "house hammer", "house coin", "house mini", "house minor"
  //       the player wins this room of the mansion
  //   "house major 2", "house grand 5"
  //       the player wins this room in the row that ends with MAJOR or GRAND
  //   "hats 5"          five hats land on the reels
  //   "pigs 2 1 1 0 0"  hats appear above the reels: two above the first reel, one above each of the next two
  //   "frames 3"        in free games, three cells get a frame, because hats land there
  std::vector<std::string> OwnWishes() const override {
    return {"house door",  "house brush", "house hammer", "house coin", "house mini", "house minor",
            "house major", "house grand", "hats",         "pigs",       "frames"};
  }
  static bool WishesHouse(const Plan& plan) { return plan.wish && plan.wish->what.starts_with("house "); }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  bool Fits(const Result& result, const Plan& plan) const override;
  std::int32_t FreeSpins(const Result& result, const Plan& plan) const override;

  TMansionThemeInfo NewMessage(const TMansionThemeInfo& before) const;
  std::int64_t Enter(TMansionThemeInfo& own, TThemeInfo& info, const Plan& plan, Rng& rng) const;
  std::int32_t DrawRoom(const Plan& plan, Rng& rng) const;
  std::int32_t BlowRow(int first, TMansionThemeInfo& own, const Plan& plan, Rng& rng) const;
  void BeginHatGames(Rsp_Spin& answer, const Drawn& drawn) const;
  TMansionFreeGame Frames(Kind kind, Rng& rng) const;
  void CompleteFreeSpin(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const;
  void FillHouses(TFreeGame& game, TMansionFreeGame& own, Grid levels, const Grid& reels, const Plan& plan,
                  Rng& rng) const;
};

// ---- The reels ----

// Sometimes puts hat symbols above the reels. The hats fall down later, so each reel needs enough cells without a hat.
void MansionMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kOneIn = 9, kPiledOneIn = 3;
  Drawn drawn;
  if (plan.wheel == wheel) {
    const Grid reels = GridOf(*result.window);
    const bool isSeen = plan.wish ? plan.Wishes("pigs") : rng() % kOneIn == 0;
    std::array<std::int32_t, kReels> free{};
    for (std::size_t x = 0; isSeen && x < kReels; ++x) {
      free[x] = std::int32_t(rows.at(wheel).front() - std::size_t(std::ranges::count(reels[x], kHat)));
      const auto hats = std::int32_t(plan.wish ? plan.wish->Number(x) : std::int64_t(rng() % 2));
      drawn.hats[x] = std::clamp(hats, 0, free[x]);
    }
    for (std::size_t x = 0; isSeen && !plan.wish && x < kReels; ++x) {
      const std::size_t onto = rng() % kReels;
      const bool fits = x != onto && drawn.hats[onto] > 0 && drawn.hats[onto] < free[onto];
      if (fits && drawn.hats[x] == 1 && rng() % kPiledOneIn == 0) --drawn.hats[x], ++drawn.hats[onto];
    }
    drawn.shown = rng() % 2 == 0 ? AtOnce : AtTheEnd;
  }
  result.own = drawn;
}

std::int32_t MansionMachine::FreeSpins(const Result& result, const Plan& plan) const {
  constexpr std::int32_t kAddedSpins = 2;
  const auto hats = std::int32_t(CellsOf(GridOf(*result.window), kHat).size());
  if (plan.wheel == wheel)
    return hats + std::any_cast<const Drawn&>(result.own).Sum() >= kHatsForFreeGames ? kSpins : 0;
  return hats >= kHatsForFreeGames ? kAddedSpins : 0;
}

bool MansionMachine::Fits(const Result& result, const Plan& plan) const {
  const bool enters = result.scatters >= kHousesForMansion;
  if (enters && result.freeSpins > 0) return false;  // a spin wins only one feature
  if (!plan.wish) return true;
  if (WishesHouse(plan)) return enters;
  if (enters) return false;
  const auto hats = std::int64_t(CellsOf(GridOf(*result.window), kHat).size());
  if (plan.Wishes("hats")) return hats == plan.wish->Number(0, kHatsForFreeGames);
  if (plan.Wishes("frames")) return hats == plan.wish->Number(0, 1);
  if (plan.Wishes("pigs")) return std::any_cast<const Drawn&>(result.own).Sum() > 0;
  return SlotMachine::Fits(result, plan);
}

// ---- The mansion ----

TMansionThemeInfo MansionMachine::NewMessage(const TMansionThemeInfo& before) const {
  TMansionThemeInfo own{.houseRanResult = 0, .majorRanResult = 0, .grandRanResult = 0, .trHouse = 0, .appHat = 0};
  own.houseRewardList.assign(std::begin(kPrizes), std::end(kPrizes));
  own.haveWinList = before.haveWinList;
  const auto knows = [&](std::int64_t bet) {
    return std::ranges::any_of(own.haveWinList, [&](const auto& row) { return row->bet == bet; });
  };
  for (const std::int64_t bet : bets)
    if (!knows(bet)) {
      THaveWinInfo row{.bet = bet};
      row.haveWinPos.assign(kRooms, 0);
      own.haveWinList.push_back(std::move(row));
    }
  return own;
}

std::int32_t MansionMachine::DrawRoom(const Plan& plan, Rng& rng) const {
  // How often the player wins each prize of kWished, in percent.
  constexpr double kKinds[] = {11, 11, 9, 36, 12, 5, 8, 8};
  constexpr const char* kWished[] = {"door", "brush", "hammer", "coin", "mini", "minor", "major", "grand"};
  constexpr std::int32_t kNumbers[] = {Door, Brush, Hammer, 0, MiniRoom, MinorRoom, MajorRow, GrandRow};
  std::int32_t kind = rng.Draw(kKinds);
  for (int i = 0; WishesHouse(plan) && i < int(std::size(kWished)); ++i)
    if (plan.wish->what.ends_with(std::string(" ") + kWished[i])) kind = i;
  constexpr int kFirstCoins = 3, kCoinRooms = 8;
  return kNumbers[kind] != 0 ? kNumbers[kind] : kPrizes[kFirstCoins + int(rng() % kCoinRooms)];
}

// Draws a room from a row, and returns the room's prize. Rooms that were won are left out until the row's jackpot is
// won.
std::int32_t MansionMachine::BlowRow(int first, TMansionThemeInfo& own, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kJackpotOneIn[] = {14, 200};
  const std::vector<int> row = RowFrom(first);
  auto record = std::ranges::find_if(own.haveWinList, [&](const auto& one) { return one->bet == plan.bet; });
  if (record == own.haveWinList.end()) {
    THaveWinInfo made{.bet = plan.bet};
    made.haveWinPos.assign(kRooms, 0);
    record = own.haveWinList.insert(record, std::move(made));
  }
  const auto won = msg::Clone(**record);  // a copy, because the last reply must not change
  const bool isGrand = first == kGrandRow;
  const bool isOpen = plan.bet >= jackpots[isGrand ? 3 : 2].unlockBet;
  std::vector<int> left;
  for (const int place : row)
    if (place != row.back() && won->haveWinPos[std::size_t(place)] == 0) left.push_back(place);
  int place = left.empty() ? row.back() : left[rng() % left.size()];
  if (plan.wish ? plan.wish->Number() == std::int64_t(row.size()) : rng() % kJackpotOneIn[isGrand] == 0)
    place = row.back();
  else if (plan.wish && plan.wish->Number() > 0)
    place = row[std::size_t(std::min<std::int64_t>(plan.wish->Number(), std::int64_t(row.size())) - 1)];
  if (place == row.back() && !isOpen && !plan.wish) place = row.front();
  won->haveWinPos[std::size_t(place)] = 1;
  if (place == row.back() || (left.size() <= 1 && !isOpen))
    for (const int other : row) won->haveWinPos[std::size_t(other)] = 0;
  *record = won;
  return kPrizes[place];
}

// Draws the prize that the player wins in the mansion. Returns its coins, including those of a jackpot.
std::int64_t MansionMachine::Enter(TMansionThemeInfo& own, TThemeInfo& info, const Plan& plan, Rng& rng) const {
  own.trHouse = 1;
  own.houseRanResult = DrawRoom(plan, rng);
  std::int32_t reward = own.houseRanResult;
  if (reward == MajorRow) reward = own.majorRanResult = BlowRow(kMajorRow, own, plan, rng);
  if (reward == GrandRow) reward = own.grandRanResult = BlowRow(kGrandRow, own, plan, rng);
  if (IsCoins(reward)) return plan.bet * (reward - kCoins) / 10;
  if (reward < MiniRoom) return 0;
  info.jpWin.push_back(plan.jackpots->Win(reward - MiniRoom, plan.bet));
  return info.jpWin.back()->jpWin;
}

// ---- Free games ----

void MansionMachine::BeginHatGames(Rsp_Spin& answer, const Drawn& drawn) const {
  Grid levels = GridOf(*answer.themeInfo->wheel), falls = levels;
  for (std::size_t x = 0; x < levels.size(); ++x) {
    std::int32_t left = drawn.hats[x];
    for (std::size_t y = 0; y < levels[x].size(); ++y) {
      const bool isHat = levels[x][y] == kHat;
      falls[x][y] = !isHat && left > 0 && left-- > 0;
      levels[x][y] = isHat || falls[x][y] ? kStraw : kNoFrame;
    }
  }
  TMansionFreeGame own{.fgType = HatGames};
  Write(own.hatPos, falls);
  Write(own.frameInfo, levels);
  answer.freeGame->msgBytes = msg::Serialize(own);
}

// In free games, cells with a frame pay at the end: straw frames least, then wood, and bricks most. Draws the first
// frames:
//   DoorGames: frames of all three materials
//   BrushGames: whole columns of straw frames
//   HammerGames: frames of all three materials, on a board with four rows
TMansionFreeGame MansionMachine::Frames(Kind kind, Rng& rng) const {
  const std::uint64_t height = kind == HammerGames ? 4 : 3;
  Grid levels(kReels, std::vector<int>(height));
  if (kind == BrushGames) {
    std::array<int, kReels> columns{0, 1, 2, 3, 4};
    std::ranges::shuffle(columns, rng);
    for (std::size_t i = 0; i < 2 + rng() % 2; ++i) std::ranges::fill(levels[std::size_t(columns[i])], kStraw);
  } else {
    constexpr int kFrames = 6;
    for (int i = 0; i < kFrames; ++i) At(levels, {int(rng() % kReels), int(rng() % height)}) = kStraw + int(rng() % 3);
  }
  TMansionFreeGame own{.fgType = kind};
  Write(own.frameInfo, levels);
  return own;
}

// Completes a free spin. Each hat improves the frame around its cell, from straw to wood to bricks.
void MansionMachine::CompleteFreeSpin(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  constexpr std::uint64_t kMovesOneIn = 5;
  TFreeGame& game = *answer.freeGame;
  const auto before = OwnMessage<TMansionFreeGame>(answer.freeGame);
  TMansionThemeInfo info = NewMessage(OwnMessage<TMansionThemeInfo>(answer.themeInfo));
  answer.themeInfo->jpWin.clear();
  TMansionFreeGame own{.fgType = before.fgType};
  Grid levels = GridOf(before.frameInfo);
  const Grid reels = GridOf(*result.window);
  const std::vector<Cell> hats = CellsOf(reels, kHat);
  for (const Cell hat : hats) {
    if (rng() % kMovesOneIn != 0) continue;
    const Cell to{int(rng() % kReels), int(rng() % levels.front().size())};
    if (reels[std::size_t(to.x)][std::size_t(to.y)] == kHat || At(levels, to) == kBricks) continue;
    own.frameTrans.push_back(TMansionFrameTrans{.oldPos = PositionOf(hat), .newPos = PositionOf(to)});
    At(levels, to) = own.fgType == DoorGames ? int(kBricks) : Raised(At(levels, to));
  }
  for (const Cell hat : hats) At(levels, hat) = Raised(At(levels, hat));
  Write(own.frameInfo, levels);
  const bool enters = result.scatters >= kHousesForMansion;
  if (enters || game.freeSpins == 0) FillHouses(game, own, levels, reels, plan, rng);
  if (enters) {
    game.baseWin = game.baseWin + Enter(info, *answer.themeInfo, plan, rng);
    const bool goesOn = info.houseRanResult <= Hammer;
    game.totalFreeSpins = goesOn ? kHouseSpins : game.totalFreeSpins - game.freeSpins;
    game.freeSpins = goesOn ? kHouseSpins : 0;
    if (goesOn) {
      TMansionFreeGame next = Frames(Kind(info.houseRanResult + 1), rng);
      own.fgType = next.fgType;
      own.frameInfo = next.frameInfo;
    }
  }
  answer.themeInfo->msgBytes = msg::Serialize(info);
  game.msgBytes = msg::Serialize(own);
}

void MansionMachine::FillHouses(TFreeGame& game, TMansionFreeGame& own, Grid levels, const Grid& reels,
                                const Plan& plan, Rng& rng) const {
  constexpr int kTenths[][8] = {{1, 1, 2, 2, 3, 3, 5, 8}, {3, 4, 5, 5, 8, 10, 15, 20}, {8, 10, 10, 15, 20, 25, 30, 50}};
  constexpr std::uint64_t kOneIn[] = {300, 100, 40};
  constexpr double kJackpots[] = {80, 18, 2, 0.05};
  constexpr int kFirstJackpot = 21;
  Write(own.endFrameInfo, levels);
  for (int x = 0; x < int(levels.size()); ++x)
    for (int y = 0; y < int(levels[std::size_t(x)].size()); ++y) {
      int& cell = At(levels, {x, y});
      if (cell == kNoFrame) continue;
      const int level = cell - kStraw;
      cell = kCoins + kTenths[level][rng() % 8];
      if (reels[std::size_t(x)][std::size_t(y)] == kScatter) {
        cell = kScatter;
      } else if (rng() % kOneIn[level] == 0) {
        std::int32_t jackpot = rng.Draw(kJackpots);
        if (plan.bet < jackpots[std::size_t(jackpot)].unlockBet) jackpot = 0;
        cell = kFirstJackpot + jackpot;
        // Here, a jackpot pays a fixed multiple of the bet instead of its current amount.
        TJpWin won = plan.jackpots->Win(jackpot, plan.bet);
        won.jpWin = plan.jackpots->won.back() = plan.bet * jackpots[std::size_t(jackpot)].multiple;
        game.jpWin.push_back(std::move(won));
      }
    }
  Write(own.houseReward, levels);
}

// ---- The reply ----

void MansionMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  if (answer.curFeature == FEATURE_FREE_GAME) return CompleteFreeSpin(answer, plan, result, rng);
  answer.freeGame.ensure(), answer.bonusGame.ensure();
  const auto& drawn = std::any_cast<const Drawn&>(result.own);
  TMansionThemeInfo own =
      NewMessage(plan.last ? OwnMessage<TMansionThemeInfo>(plan.last->themeInfo) : TMansionThemeInfo{});
  own.appHat = drawn.Sum() > 0;
  own.appHatType = drawn.shown;
  own.perReelAppHatNum.assign(drawn.hats.begin(), drawn.hats.end());
  if (result.freeSpins > 0) BeginHatGames(answer, drawn);
  if (result.scatters >= kHousesForMansion) {
    answer.themeInfo->baseWin = answer.themeInfo->baseWin + Enter(own, *answer.themeInfo, plan, rng);
    if (own.houseRanResult <= Hammer) {
      BeginFreeGames(answer, FreeGames(kHouseSpins, plan.bet, *answer.themeInfo),
                     Frames(Kind(own.houseRanResult + 1), rng));
    }
  }
  answer.themeInfo->msgBytes = msg::Serialize(own);
}

std::int64_t MansionMachine::Won(const Rsp_Spin& answer) const {
  if (answer.curFeature != FEATURE_FREE_GAME) return answer.themeInfo->baseWin;
  const TFreeGame& game = *answer.freeGame;
  std::int64_t won = game.baseWin;
  for (const std::vector<int>& column : GridOf(OwnMessage<TMansionFreeGame>(answer.freeGame).houseReward))
    for (const int reward : column) won += game.bet * PrizeOf(reward).tenths / 10;
  for (const auto& jackpot : game.jpWin) won += jackpot->jpWin;
  return won;
}

}  // namespace

namespace Theme10038 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<MansionMachine>(); }
}  // namespace Theme10038
