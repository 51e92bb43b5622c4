#pragma once
// The server's side of the game that the wolf plays with the whole table.

#include "gateway/table_game.h"
#include "protocol/Social3.msg.h"
#include "protocol/SocialCommon.msg.h"
#include "rules/knock_out.h"

class WolfGame : public TableGame {
 public:
  static constexpr int kTicket = 2001, kFewest = 3;
  WolfGame() : TableGame(Meter::Places, KnockOut::kPlayers, 3) {}

  // Three tickets take a place, more make it worth more. A board full of them takes all that are left.
  Added Adds(const Slot2::Rsp_Spin& answer) const override {
    if (answer.curFeature != Slot2::FEATURE_MAIN_GAME || !answer.themeInfo) return {};
    int tickets = 0, cells = 0;
    for (const auto& reel : answer.themeInfo->wheel->reels) {
      tickets += int(std::ranges::count(reel->symbols, kTicket));
      cells += int(reel->symbols.size());
    }
    if (tickets < kFewest) return {};
    const bool isFull = tickets == cells;
    return {.progress = isFull ? needed : 1,
            .credit = CreditFor(answer.betCoin) * (isFull ? 1 : tickets - kFewest + 1)};
  }
  std::int64_t CreditFor(std::int64_t bet) const override { return bet / 50; }

  void Play(Slot2::TCbResult& result, std::mt19937_64& chance) const override {
    using namespace KnockOut;
    Slot2::TPlaySocial3 play;
    Square square;
    for (const int line : Lines(chance)) play.play.push_back(line);
    square.Blow(play.play.front(), 0);
    for (int round = 0; round < kWinds; ++round) {
      square.Blow(play.play[std::size_t(round + 1)], round);
      if (chance() % 2 == 0) play.luckyPlayer.push_back(Lucky(square, round + 1, chance));
    }
    std::vector<int> out;
    for (int place = 0; place < kPlayers; ++place)
      if (square.isOut[std::size_t(place)]) out.push_back(place);
    std::ranges::shuffle(out, chance);
    out.resize(2 + chance() % 4);
    for (const int place : out) square.Revive(place), play.revivePlayer.push_back(place);
    const std::vector<int> left = square.Left();
    play.finalPlayer = left[chance() % left.size()];
    for (const int place : left)
      if (place != play.finalPlayer) square.DrawOut(place);
    square.End(play.finalPlayer);
    Pay(result, play, square);
    result.cbPlays = msg::Serialize(play);
  }

 private:
  // Two to four rows, the rest columns: somebody is always left.
  static std::vector<int> Lines(std::mt19937_64& chance) {
    using namespace KnockOut;
    std::vector<int> rows, columns;
    for (int i = 0; i < kSide; ++i) rows.push_back(kFirstRow + i), columns.push_back(kFirstColumn + i);
    std::ranges::shuffle(rows, chance);
    std::ranges::shuffle(columns, chance);
    const std::size_t fromRows = 2 + chance() % 3;
    std::vector<int> lines(rows.begin(), rows.begin() + std::ptrdiff_t(fromRows));
    lines.insert(lines.end(), columns.begin(), columns.begin() + std::ptrdiff_t(kWinds + 1 - fromRows));
    std::ranges::shuffle(lines, chance);
    return lines;
  }
  static Slot2::TLuckyPlay Lucky(KnockOut::Square& square, int round, std::mt19937_64& chance) {
    constexpr std::uint64_t kTopOneIn = 4, kMost = 3;
    Slot2::TLuckyPlay lucky{.round = round};
    std::vector<int> left = square.Left();
    std::ranges::shuffle(left, chance);
    if (chance() % kTopOneIn == 0)
      lucky.multiplierPlayer = {KnockOut::kTop};
    else
      lucky.multiplierPlayer.assign(
          left.begin(), left.begin() + std::ptrdiff_t(std::min<std::size_t>(left.size(), 1 + chance() % kMost)));
    square.Double(lucky.multiplierPlayer);
    return lucky;
  }
  static void Pay(Slot2::TCbResult& result, Slot2::TPlaySocial3& play, const KnockOut::Square& square) {
    for (std::size_t place = 0; place < result.users.size(); ++place) {
      const auto& user = result.users[place];
      auto own = std::ranges::find(result.usersWin, *user->userID, [](const auto& other) { return *other->userID; });
      if (own == result.usersWin.end()) {
        result.usersWin.push_back(msg::Clone(*user));
        own = std::prev(result.usersWin.end());
        (*own)->win = 0, (*own)->mult = 0;
      }
      (*own)->win = (*own)->win + user->credit * square.times[place];
      (*own)->mult = (*own)->mult + std::int32_t(square.times[place]);
    }
    for (const auto& user : result.usersWin) play.personMulti.push_back(user->mult);
  }
};
