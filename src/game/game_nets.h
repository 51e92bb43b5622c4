#pragma once

// Adds the game's nets to the SDK's modules. Each net sends and receives the server's messages on one subject, such as
// mails. Has to be called before the SDK starts.
void UseGameNets();
