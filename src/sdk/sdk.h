#pragma once
// Joins the connection to the gateway and the SDK's modules to the SDK's core.

#include <string>
#include <vector>

#include "startup/sdk/module_manager.h"

// Before GameSDK::Initialize. The game's nets are made before the SDK's own modules, in this order:
//   UseSdk({ModuleOf<AchieveNet>("RodiRAZ.AchieveNet"), ...});
void UseSdk(std::vector<ModuleClass> nets = {});
