#pragma once
// Saves for which version of the game the resources were downloaded. An unreadable version is "0".

#include <cstdint>
#include <string>

namespace VersionFile {

constexpr std::string_view GAME_VERSION = "gameVersion.json";

// Saves the version, unless the file exists already.
void InitializeLocalGameVersion(std::int32_t gameId, const std::string& gameVersion);
std::string LoadLocalGameVersion(std::int32_t gameId);
// Saves the version, and returns `gameVersion`.
std::string UpdateLocalGameVersion(std::int32_t gameId, const std::string& gameVersion);

}  // namespace VersionFile
