// Whatever the player presses in the club and its league, the way back to the lobby stays open, and the game has the
// server's balance.

#include "features/clubs/clubs.h"
#include "gateway/player.h"
#include "monkey_player.h"

namespace {

struct RestlessClubs : MonkeyPlayer {
  RestlessClubs() { Player::newcomer.level = 20; }
};

TEST_F(RestlessClubs, AlwaysFindsBack) {
  // Expected refusals: a member's request may expire just before the player helps, and royal stamps need VIP 2, and can
  // be requested once a week.
  AlwaysFindsBackFrom(
      {.events = "club 3 0\nclub points 450\nclub asks 8\nclub season\n",
       .lobby = "Club",
       .open = [] { Clubs::System().OpenClub(); },
       .harmless = {R"("cmd": 20072, "code": 37 )", R"("cmd": 20071, "code": 45 )", R"("cmd": 20071, "code": 4 )"}});
}

}  // namespace
