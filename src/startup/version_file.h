#pragma once
// The version of the game whose downloads lie in the persistent folder, as plain decimal text in
// "builtGame/<game id>/gameVersion.json". Nobody fails: what goes wrong is logged, and an unreadable version is "0".

#include <cstdint>
#include <string>

namespace VersionFile {

constexpr std::string_view GAME_VERSION = "gameVersion.json";

void InitializeLocalGameVersion(std::int32_t gameId, const std::string& gameVersion);  // unless there is one
std::string LoadLocalGameVersion(std::int32_t gameId);
std::string UpdateLocalGameVersion(std::int32_t gameId, const std::string& gameVersion);  // gives the version back

}  // namespace VersionFile
