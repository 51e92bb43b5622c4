#pragma once

// The component that takes over from the launcher: it brings up the kits, both halves of the SDK and the game's parts,
// and opens the login.
// To the template "GameStart", which the launcher puts on the first screen, and to the scene "LoginScene", to which a
// logout leads.
void AddGameStart();
