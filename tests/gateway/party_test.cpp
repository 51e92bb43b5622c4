#include "gateway/machines/theme10017/party.h"
#include "gateway/play/rng.h"
#include "protocol/ThemeCommon/table_games.msg.h"

#include <gtest/gtest.h>

// All players at the machine play the party together. The spins that they see must lead to the wins that the server
// pays.
TEST(Party_10017, PaysWhatItsSpinsShow) {
  const PartyGame game;
  for (std::uint64_t seed = 0; seed < 50; ++seed) {
    Rng rng(seed);
    Slot2::TCbResult result;
    for (int seat = 0; seat < Party::kSeats; ++seat)
      result.users.push_back(Slot2::TCbUser{.userID = seat % 7, .credit = 100 * (seat + 1)});
    game.Play(result, rng);
    const auto play = msg::Parse<Slot2::TPlaySocial1>(*result.cbPlays);
    std::map<std::int64_t, std::int64_t> shown;
    const auto pay = [&](int seat, std::int64_t times) {
      const auto& user = result.users.at(std::size_t(seat));
      shown[user->userID] += user->credit * times;
    };
    Party::Stars stars;
    std::size_t multiplied = 0;
    int spins = Party::kSpins;
    for (const auto& spin : play->spinInfo) {
      for (std::size_t row = 0; row < Party::kRows; ++row) {
        EXPECT_EQ(spin->winMult[row] > 0, !spin->winPosArr[row]->pos.empty());
        pay(spin->headIndx[row], spin->winMult[row]);
      }
      for (const auto& reel : spin->wheel->reels)
        for (auto count = std::ranges::count(reel->symbols, Party::kStar); count > 0; --count) {
          const auto brings = stars.Add();
          if (brings == Party::Stars::Spins) spins += Party::kMoreSpins;
          if (brings != Party::Stars::Multipliers) continue;
          const auto& values = play->bonusMults.at(multiplied++)->value;
          for (int i = 0; i < Party::kMultipliers; ++i)
            for (const int seat : Party::SeatsOf(i)) pay(seat, values.at(std::size_t(i)));
        }
    }
    EXPECT_EQ(int(play->spinInfo.size()), spins);
    EXPECT_EQ(play->bonusMults.size(), multiplied);
    for (const auto& user : result.usersWin) EXPECT_EQ(*user->win, shown[*user->userID]);
  }
}
