// Presses buttons of a machine's pass at random. The player must always get back to the lobby, with the right balance.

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
