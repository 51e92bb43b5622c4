#pragma once
// Decides the results of the diner's party, a game that all players at the table play together.

#include "gateway/play/boards.h"
#include "gateway/play/rng.h"
#include "gateway/play/seat_game_rules.h"
#include "protocol/Social1.msg.h"
#include "protocol/SocialCommon.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10017/diner.h"
#include "rules/theme10017/party.h"

class PartyGame : public SeatGameRules {
 public:
  PartyGame() : SeatGameRules({.socialId = 1, .places = Party::kSeats, .ticket = Diner::kParty, .share = 10}) {}

  void Play(Slot2::TCbResult& result, Rng& rng) const override {
    Slot2::TPlaySocial1 play;
    std::vector<std::int64_t> times(result.users.size());
    Party::Stars stars;
    for (int spins = Party::kSpins; int(play.spinInfo.size()) < spins;) {
      play.spinInfo.push_back(Spin(times, rng));
      for (const auto& reel : play.spinInfo.back()->wheel->reels)
        for (auto count = std::ranges::count(reel->symbols, Party::kStar); count > 0; --count) {
          const auto brings = stars.Add();
          if (brings == Party::Stars::Spins) spins += Party::kMoreSpins;
          if (brings == Party::Stars::Multipliers) play.bonusMults.push_back(Multiply(times, rng));
        }
    }
    play.personMulti = Pay(result, times);
    result.cbPlays = msg::Serialize(play);
  }

 private:
  // Draws a spin. Each row belongs to a random seat, and pays the player there for three or more equal symbols.
  static Slot2::TSpinSocial1 Spin(std::vector<std::int64_t>& times, Rng& rng) {
    constexpr int kPays[][3] = {{4, 12, 40}, {3, 10, 30}, {3, 8, 25}, {2, 6, 20}, {2, 5, 15}, {1, 4, 12}, {1, 4, 12}};
    constexpr std::size_t kMinAlike = 3;
    constexpr std::uint64_t kStarOneIn = 80, kWildOneIn = 20;
    const auto draw = [&]() -> std::int32_t {
      if (rng() % kStarOneIn == 0) return Party::kStar;
      return rng() % kWildOneIn == 0 ? Party::kWild : std::int32_t(rng() % Party::kSymbols);
    };
    const auto reels = [&](int rows) {
      Slot2::TWheelInfo wheel;
      for (int reel = 0; reel < Party::kReels; ++reel) {
        Slot2::TReelInfo column;
        for (int row = 0; row < rows; ++row) column.symbols.push_back(draw());
        wheel.reels.push_back(std::move(column));
      }
      return wheel;
    };
    Slot2::TSpinSocial1 spin{.wheel = reels(Party::kRows), .upWheel = reels(1), .downWheel = reels(1)};
    std::vector<std::int32_t> seats(times.size());
    std::iota(seats.begin(), seats.end(), 0);
    std::ranges::shuffle(seats, rng);
    for (int row = 0; row < Party::kRows; ++row) {
      const std::int32_t seat = seats[std::size_t(row)];
      Slot2::TPosArr winning;
      std::int32_t pays = 0;
      for (int symbol = 0; symbol < Party::kSymbols; ++symbol) {
        Slot2::TPosArr alike;
        for (int x = 0; x < Party::kReels; ++x)
          if (const int found = spin.wheel->reels[std::size_t(x)]->symbols[std::size_t(row)];
              found == symbol || found == Party::kWild)
            alike.pos.push_back(PositionOf({x, row}));
        if (alike.pos.size() < kMinAlike || kPays[symbol][alike.pos.size() - kMinAlike] <= pays) continue;
        pays = kPays[symbol][alike.pos.size() - kMinAlike];
        winning = std::move(alike);
      }
      spin.headIndx.push_back(seat);
      spin.winMult.push_back(pays);
      spin.winPosArr.push_back(std::move(winning));
      times[std::size_t(seat)] += pays;
    }
    return spin;
  }

  static Slot2::TValueArr Multiply(std::vector<std::int64_t>& times, Rng& rng) {
    constexpr int kValues[] = {10, 10, 10, 10, 10, 10, 10, 10, 20, 20, 50};
    Slot2::TValueArr values;
    for (int i = 0; i < Party::kMultipliers; ++i) {
      values.value.push_back(kValues[rng() % std::size(kValues)]);
      for (const int seat : Party::SeatsOf(i)) times.at(std::size_t(seat)) += values.value.back();
    }
    return values;
  }
};
