#pragma once
// Decides the results of the wolf's game, which all players at the table play together.

#include "gateway/play/rng.h"
#include "gateway/play/seat_game_rules.h"
#include "protocol/Social3.msg.h"
#include "protocol/SocialCommon.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "rules/theme10019/knock_out.h"

class WolfGame : public SeatGameRules {
 public:
  WolfGame()
      : SeatGameRules({.socialId = 3, .places = KnockOut::kPlayers, .ticket = 2001, .fewest = 3, .share = 100}) {}

  void Play(Slot2::TCbResult& result, Rng& rng) const override {
    using namespace KnockOut;
    Slot2::TPlaySocial3 play;
    Square square;
    for (const int line : Lines(rng)) play.play.push_back(line);
    square.Blow(play.play.front(), 0);
    for (int round = 0; round < kWinds; ++round) {
      square.Blow(play.play[std::size_t(round + 1)], round);
      if (rng() % 2 == 0) play.luckyPlayer.push_back(Lucky(square, round + 1, rng));
    }
    std::vector<int> out;
    for (int place = 0; place < kPlayers; ++place)
      if (square.isOut[std::size_t(place)]) out.push_back(place);
    std::ranges::shuffle(out, rng);
    out.resize(2 + rng() % 4);
    for (const int place : out) square.Revive(place), play.revivePlayer.push_back(place);
    const std::vector<int> left = square.Left();
    play.finalPlayer = left[rng() % left.size()];
    for (const int place : left)
      if (place != play.finalPlayer) square.DrawOut(place);
    square.End(play.finalPlayer);
    play.personMulti = Pay(result, square.times);
    result.cbPlays = msg::Serialize(play);
  }

 private:
  // The players of this game stand in a square. Chooses at random which rows and columns drop out, one after the other.
  static std::vector<int> Lines(Rng& rng) {
    using namespace KnockOut;
    std::vector<int> rows, columns;
    for (int i = 0; i < kSide; ++i) rows.push_back(kFirstRow + i), columns.push_back(kFirstColumn + i);
    std::ranges::shuffle(rows, rng);
    std::ranges::shuffle(columns, rng);
    const std::size_t fromRows = 2 + rng() % 3;
    std::vector<int> lines(rows.begin(), rows.begin() + std::ptrdiff_t(fromRows));
    lines.insert(lines.end(), columns.begin(), columns.begin() + std::ptrdiff_t(kWinds + 1 - fromRows));
    std::ranges::shuffle(lines, rng);
    return lines;
  }
  static Slot2::TLuckyPlay Lucky(KnockOut::Square& square, int round, Rng& rng) {
    constexpr std::uint64_t kTopOneIn = 4, kMaxBlown = 3;
    Slot2::TLuckyPlay lucky{.round = round};
    std::vector<int> left = square.Left();
    std::ranges::shuffle(left, rng);
    if (rng() % kTopOneIn == 0)
      lucky.multiplierPlayer = {KnockOut::kTop};
    else
      lucky.multiplierPlayer.assign(
          left.begin(), left.begin() + std::ptrdiff_t(std::min<std::size_t>(left.size(), 1 + rng() % kMaxBlown)));
    square.Double(lucky.multiplierPlayer);
    return lucky;
  }
};
