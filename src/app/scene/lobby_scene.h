#pragma once

// Makes the scene "LobbyScene" known. Each time it is loaded, after the login or out of a machine, it opens the lobby.
void AddLobbyScene();
