#pragma once
// Downloads that are older than the app.

#include <string>

// Compares the shipped version with that of the downloads; after an update, clears them and notes the new version.
// Throws std::invalid_argument when the game's id or the shipped version is no number.
void CheckVersion(const std::string& gameId, const std::string& shippedVersion);
