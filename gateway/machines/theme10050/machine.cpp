#include "gateway/play/lock_link.h"

namespace Theme10050 {
std::unique_ptr<SlotMachine> Rules() {
  return std::make_unique<LockLinkMachine>(LockLink::Coins{.firstJackpot = 9021}, /*hasSecretRaises=*/true);
}
}  // namespace Theme10050
