#pragma once
// Draws the result of the table-wide game with falling balls.

#include "gateway/play/rng.h"
#include "gateway/play/seat_game_rules.h"
#include "protocol/Social4.msg.h"
#include "protocol/SocialCommon.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "rules/theme10024/ball_drop.h"

class BallGame : public SeatGameRules {
 public:
  BallGame() : SeatGameRules({.socialId = 4, .places = BallDrop::kBalls, .ticket = 2011, .fewest = 3, .share = 400}) {}

  void Play(Slot2::TCbResult& result, Rng& rng) const override {
    using namespace BallDrop;
    constexpr double kSlotWeights[] = {20, 18, 9, 6, 9, 18, 20}, kHitWeights[] = {50, 22, 18, 6, 4};
    Slot2::TPlaySocial4 play;
    std::vector<std::int32_t> order(kBalls);
    std::iota(order.begin(), order.end(), 0);
    std::ranges::shuffle(order, rng);
    std::vector<std::int64_t> times(kBalls);
    for (const std::int32_t place : order) {
      Slot2::TBallResult ball{
          .player = place, .result = rng.Draw(kSlotWeights), .multiL = rng.Draw(kHitWeights), .multiR = 0};
      // a ball that hits the left mirror several times never hits the right one
      if (ball.multiL < 2) ball.multiR = rng.Draw(kHitWeights);
      times[std::size_t(place)] = kSlots[std::size_t(*ball.result)] * TimesOf(ball.multiL, ball.multiR);
      result.users[std::size_t(place)]->win = result.users[std::size_t(place)]->credit * times[std::size_t(place)];
      play.play.push_back(std::move(ball));
    }
    play.personMulti = Pay(result, times);
    result.cbPlays = msg::Serialize(play);
  }
};
