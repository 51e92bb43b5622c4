#pragma once
// Draws the result of the table-wide game in the hamster's mine.

#include "gateway/play/rng.h"
#include "gateway/play/seat_game_rules.h"
#include "protocol/Social2.msg.h"
#include "protocol/SocialCommon.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "rules/theme10021/luck_mine.h"

class LuckGame : public SeatGameRules {
 public:
  LuckGame() : SeatGameRules({.socialId = 2, .places = LuckMine::kSpots, .ticket = 2021, .fewest = 3, .share = 2000}) {}

  void Play(Slot2::TCbResult& result, Rng& rng) const override {
    using namespace LuckMine;
    Slot2::TPlaySocial2 play{.luckyPlayer = std::int32_t(1 + rng() % kSpots)};
    std::vector<std::int64_t> times(kSpots);
    std::int64_t luckyTimes = 0, luckyCoins = 0;
    Mine mine;
    const auto spin = [&](std::vector<std::int32_t> cells, bool isLucky) {
      for (int cell = 0; cell < kCells; ++cell) {
        const int lands = cells[std::size_t(cell)], pays = kPlan[std::size_t(FloorOf(cell))].times;
        if (!IsSpot(lands)) continue;
        if (isLucky)
          luckyTimes += pays, luckyCoins += result.users[std::size_t(lands) - 1]->credit * pays;
        else
          times[std::size_t(lands) - 1] += pays;
      }
      mine.Land(cells);
      play.itemLists.push_back(Slot2::TItemList{.symbolList = std::move(cells)});
    };
    while (!mine.IsOver()) {
      if (mine.spins > 0) {
        --mine.spins;
        spin(Draw(mine, rng), false);
      } else {
        mine.hadLuck = true;
        for (bool isFirst = true; mine.HasRoom(); isFirst = false) {
          std::vector<std::int32_t> cells = DrawLucky(mine, *play.luckyPlayer, isFirst, rng);
          const bool hits = std::ranges::count(cells, *play.luckyPlayer) > 0;
          spin(std::move(cells), true);
          if (!hits) break;
        }
      }
      mine.ClimbTo(mine.Reached());
    }
    for (std::int64_t& each : times) each += mine.ShareOfGold();
    play.personMulti = Pay(result, times);
    // One lucky player gets extra spins, and wins all that they pay.
    const std::int64_t lucky = *result.users[std::size_t(*play.luckyPlayer) - 1]->userID;
    const auto own = std::ranges::find(result.usersWin, lucky, [](const auto& user) { return *user->userID; });
    (*own)->win = (*own)->win + luckyCoins;
    (*own)->mult = (*own)->mult + std::int32_t(luckyTimes);
    play.personMulti[std::size_t(own - result.usersWin.begin())] = (*own)->mult;
    result.cbPlays = msg::Serialize(play);
  }

 private:
  static std::vector<std::int32_t> Closed(const LuckMine::Mine& mine, bool isLucky) {
    std::vector<std::int32_t> cells(LuckMine::kCells, LuckMine::kClosed);
    for (int cell = 0; cell < LuckMine::kCells; ++cell)
      if (mine.IsInPlay(cell, isLucky)) cells[std::size_t(cell)] = LuckMine::kBlank;
    return cells;
  }
  static std::vector<std::int32_t> Mixed(Rng& rng) {
    std::vector<std::int32_t> spots(LuckMine::kSpots);
    std::iota(spots.begin(), spots.end(), 1);
    std::ranges::shuffle(spots, rng);
    return spots;
  }
  // Draws a spin's result for each cell of the mine: a player's number, a bomb, an extra spin, or nothing.
  static std::vector<std::int32_t> Draw(const LuckMine::Mine& mine, Rng& rng) {
    constexpr std::uint64_t kPercent = 100, kSpotShare = 32, kBombShare = 2, kSpinShare = 2;
    std::vector<std::int32_t> spots = Mixed(rng), cells = Closed(mine, false);
    for (std::int32_t& lands : cells) {
      if (lands == LuckMine::kClosed) continue;
      const std::uint64_t ticket = rng() % kPercent;
      if (ticket < kSpotShare)
        lands = spots.back(), spots.pop_back();
      else if (ticket < kSpotShare + kBombShare)
        lands = LuckMine::kBomb;
      else if (ticket < kSpotShare + kBombShare + kSpinShare)
        lands = LuckMine::kMoreSpin;
    }
    return cells;
  }
  // Draws an extra spin for the lucky player. `spot`: the lucky player's number.
  static std::vector<std::int32_t> DrawLucky(const LuckMine::Mine& mine, std::int32_t spot, bool isFirst, Rng& rng) {
    constexpr std::uint64_t kAgainOneIn = 3, kOtherOneIn = 8;
    std::vector<std::int32_t> spots = Mixed(rng), cells = Closed(mine, true);
    std::erase(spots, spot);
    std::vector<std::int32_t*> open;
    for (std::int32_t& lands : cells)
      if (lands == LuckMine::kBlank) open.push_back(&lands);
    std::ranges::shuffle(open, rng);
    if (isFirst || rng() % kAgainOneIn == 0) *open.back() = spot;
    open.pop_back();
    for (std::int32_t* const lands : open) {
      if (spots.empty() || rng() % kOtherOneIn != 0) continue;
      *lands = spots.back();
      spots.pop_back();
    }
    return cells;
  }
};
