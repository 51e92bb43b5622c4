#pragma once
// Adds the connection to the gateway and the SDK's modules to the SDK's core (startup/sdk).

#include <string>
#include <vector>

#include "startup/sdk/module_manager.h"

// Adds the modules. Call it before GameSDK::Initialize. `nets` are the game's own modules, which are created before the
// SDK's modules, in the given order:
//   UseSdk({ModuleOf<AchieveNet>("RodiRAZ.AchieveNet"), ...});
void UseSdk(std::vector<ModuleClass> nets = {});
