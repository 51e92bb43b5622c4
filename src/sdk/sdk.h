#pragma once
// Installs the connection to the gateway and the SDK's modules in the SDK's core.

#include <string>
#include <vector>

#include "startup/sdk/module_manager.h"

// Installs the modules. Call it before GameSDK::Initialize. `nets`, the game's own modules, are created first, in the
// given order:
//   UseSdk({ModuleOf<AchieveNet>("RodiRAZ.AchieveNet"), ...});
void UseSdk(std::vector<ModuleClass> nets = {});
