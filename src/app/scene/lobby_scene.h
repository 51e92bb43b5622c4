#pragma once

// Registers the scene "LobbyScene", which opens the lobby: after the login, and each time that the player leaves a
// machine.
void AddLobbyScene();
