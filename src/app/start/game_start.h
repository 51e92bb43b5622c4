#pragma once

// Registers the component GameStart, which runs after the launcher. It initializes the resources, the SDK and the game,
// and then opens the login. The launcher loads it by the template "GameStart". After a logout, it is loaded by the
// scene "LoginScene".
void AddGameStart();
