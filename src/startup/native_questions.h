#pragma once
// First requests to the native layer. Both bridges, BaseVexoGamePlat and BaseGamePlat, send them when they start.

#include <functional>
#include <string>
#include <vector>

namespace NativeQuestions {

using Ask = std::function<std::string(std::int32_t action, const std::string& text)>;

void TellGame(const Ask& ask, std::int32_t gameId, const std::string& gameVersion);
std::vector<std::string> Domains(const Ask& ask);  // asks for the domains of the web services
std::string Region(const Ask& ask);                // asks for the player's region, such as "US"; empty: unknown
inline bool IsOverseas(const std::string& region) { return !region.empty() && region != "CN"; }

}  // namespace NativeQuestions
