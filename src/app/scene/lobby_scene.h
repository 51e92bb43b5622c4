#pragma once

// Registers the scene "LobbyScene", which opens the lobby.
void AddLobbyScene();
