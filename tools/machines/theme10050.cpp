#include "machine.h"

namespace Theme10032 {
Machine Content();
}

namespace Theme10050 {

// This machine has the same content as machine 10032. Only the pictures differ: it has fireballs instead of hearts, and
// fire links instead of burning hearts.
Machine Content() {
  constexpr std::string_view kTwin = "10032";
  Machine machine = Theme10032::Content();
  machine.name = "theme10050";
  machine.gameType = machine.scene = 1050;
  for (Sounds& sounds : machine.sounds)
    for (std::string& name : sounds.names)
      if (const std::size_t at = name.find(kTwin); at != std::string::npos) name.replace(at, kTwin.size(), "10050");
  return machine;
}

}  // namespace Theme10050
