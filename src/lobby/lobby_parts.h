#pragma once

// Makes the lobby's widgets known that others ask for by name.
void AddLobbyParts();
