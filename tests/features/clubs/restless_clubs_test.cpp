// Presses buttons of the club and its league at random. The player must always get back to the lobby, with the right
// balance.

#include "features/clubs/clubs.h"
#include "gateway/player.h"
#include "monkey_player.h"

namespace {

struct RestlessClubs : MonkeyPlayer {
  RestlessClubs() { Player::newcomer.level = 20; }
};

TEST_F(RestlessClubs, AlwaysFindsBack) {
  // Expected refusals: a member's request has expired, or the player can't request royal stamps now.
  AlwaysFindsBackFrom(
      {.events = "club 3 0\nclub points 450\nclub asks 8\nclub season\n",
       .lobby = "Club",
       .open = [] { Clubs::System().OpenClub(); },
       .harmless = {R"("cmd": 20072, "code": 37 )", R"("cmd": 20071, "code": 45 )", R"("cmd": 20071, "code": 4 )"}});
}

}  // namespace
