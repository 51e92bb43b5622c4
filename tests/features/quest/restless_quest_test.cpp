// Presses buttons on the quest's pages at random. The player must always get back to the lobby, with the right balance.

#include "api/quest.h"
#include "gateway/player.h"
#include "monkey_player.h"

namespace {

struct RestlessJourney : MonkeyPlayer, testing::WithParamInterface<const char*> {};

TEST_P(RestlessJourney, AlwaysFindsBack) {
  Player::newcomer.level = 20;
  AlwaysFindsBackFrom({.events = GetParam(), .lobby = "Quest", .open = [] {
                         GameApp::Interface().GetSystem<IQuestSystem>()->OpenQuestChapter();
                       }});
}
INSTANTIATE_TEST_SUITE_P(Each, RestlessJourney,
                         testing::Values("journey\ncities 6\nskips 20\ncases 2 3\ncases 4 1\n", "cities 2\n"));

}  // namespace
