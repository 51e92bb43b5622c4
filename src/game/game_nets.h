#pragma once

// Adds the game's nets to the SDK's modules. Has to be called before the SDK starts.
void UseGameNets();
