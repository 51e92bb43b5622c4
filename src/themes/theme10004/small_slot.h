#pragma once

#include "slot/machine/machine_dialog.h"

namespace Theme10004 {

Task<> PlaySmallSlot();  // until it has won

}  // namespace Theme10004
