#pragma once

// Stands on the screen "GameStart" until the game's own start component takes its place: it starts the base SDK and
// tells the player that all is ready.
void AddStartComponent();
