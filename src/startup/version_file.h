#pragma once
// The game version for which the persistent folder has downloads, as decimal text in "builtGame/<game
// id>/gameVersion.json". These functions never throw: errors are logged, and an unreadable version is "0".

#include <cstdint>
#include <string>

namespace VersionFile {

constexpr std::string_view GAME_VERSION = "gameVersion.json";

void InitializeLocalGameVersion(std::int32_t gameId, const std::string& gameVersion);  // only if the file is missing
std::string LoadLocalGameVersion(std::int32_t gameId);
std::string UpdateLocalGameVersion(std::int32_t gameId, const std::string& gameVersion);  // returns `gameVersion`

}  // namespace VersionFile
