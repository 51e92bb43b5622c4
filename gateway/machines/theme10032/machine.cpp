#include "gateway/play/lock_link.h"

namespace Theme10032 {
std::unique_ptr<SlotMachine> Rules() {
  return std::make_unique<LockLinkMachine>(LockLink::Coins{.firstJackpot = 3021});
}
}  // namespace Theme10032
