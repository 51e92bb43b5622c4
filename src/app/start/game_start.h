#pragma once

// Registers the component GameStart, which starts the game and opens the login.
void AddGameStart();
