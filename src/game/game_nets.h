#pragma once

// The game's nets, for the SDK's module manager: to be called before the SDK starts.
void UseGameNets();
