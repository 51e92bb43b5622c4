#pragma once

namespace Coins {

// In which unit the balance is written: 1 for thousands, 0 for single coins. What changes it has the same one, so that
// both can be compared.
int UnitOfBalance();

}  // namespace Coins
