// A random player presses anything in the pass of a new machine. The way back to the lobby must stay open, and the game
// must show the balance that the server has.

#include "features/machine_pass/new_slots_pass_system.h"
#include "monkey_player.h"

namespace {

struct RestlessMachinePass : MonkeyPlayer {};

TEST_F(RestlessMachinePass, AlwaysFindsBack) {
  int page = 0;
  AlwaysFindsBackFrom({.events = "machine stars 640\nmachine cards 4\n", .lobby = "GameEntry_1068", .open = [&page] {
                         constexpr int kMachine = 1068;
                         ++page % 3 == 2 ? NewSlotsPassSystem::Instance().OpenSawPuzzle(kMachine)
                                         : NewSlotsPassSystem::Instance().OpenNewSlotsPass(kMachine);
                       }});
}

}  // namespace
