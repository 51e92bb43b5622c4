#pragma once
// Registers the scenes of all machines, so that the game can open them.

void AddThemes();
