#pragma once

// Registers the scene "LobbyScene", which opens the lobby. It is loaded after the login, and whenever the player leaves
// a machine.
void AddLobbyScene();
