#pragma once

// Registers the component that runs after the launcher: it starts the resource kits, the base SDK, the SDK and the
// game, then opens the login. It is in the template "GameStart", which the launcher opens, and in the scene
// "LoginScene", which follows a logout.
void AddGameStart();
