#pragma once

#include "slot/machine/machine_dialog.h"

namespace Theme10004 {

Task<> PlaySmallSlot();  // ends when a spin has won

}  // namespace Theme10004
