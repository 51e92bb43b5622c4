#pragma once

// Adds the game's nets, which send and receive the server's messages. Call this before the SDK starts.
void UseGameNets();
