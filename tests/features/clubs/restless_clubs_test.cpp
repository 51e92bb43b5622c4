// Who presses anything at all in his club and its league finds back, and has the coins that the server knows of.

#include "features/clubs/clubs.h"
#include "gateway/player.h"
#include "restless_player.h"

namespace {

struct RestlessClubs : RestlessPlayer {
  RestlessClubs() { Player::newcomer.level = 20; }
};

TEST_F(RestlessClubs, AlwaysFindsBack) {
  // A member's request may have run out just before he helps. And royal stamps are for the second VIP tier, one a week.
  AlwaysFindsBackFrom(
      {.events = "club 3 0\nclub points 450\nclub asks 8\nclub season\n",
       .lobby = "Club",
       .open = [] { Clubs::System().OpenClub(); },
       .harmless = {R"("cmd": 20072, "code": 37 )", R"("cmd": 20071, "code": 45 )", R"("cmd": 20071, "code": 4 )"}});
}

}  // namespace
