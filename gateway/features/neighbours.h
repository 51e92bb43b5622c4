#pragma once
// Invented players, who sit at the machines next to real players.

namespace PlatEvent {
struct Rsp_GetUserStatsInfo;
struct UserBaseInfo;
}  // namespace PlatEvent

namespace Neighbours {

inline constexpr const char* kNames[] = {"Alma",  "Bruno", "Cleo", "Dario", "Edith",
                                         "Felix", "Greta", "Hugo", "Iris",  "Jonas"};
inline constexpr const char* kCountries[] = {"US", "GB", "DE", "FR", "JP", "US", "TW", "DE", "US", "GB"};
// IDs of the frames around the neighbours' portraits; 0: no frame
inline constexpr std::int32_t kFrames[] = {40'004, 0, 40'009, 40'010, 0, 40'011, 0, 40'004, 40'005, 0};
inline constexpr int kCount = int(std::size(kNames));
inline constexpr std::int64_t kFirstID = 900'000;

inline std::string Picture(int who) { return std::to_string(11 + who % 10); }
inline std::int32_t Level(int who) { return 10 + who * 7; }

// Returns the profile of an invented player who has made this number of spins.
PlatEvent::Rsp_GetUserStatsInfo ProfileAfter(std::int64_t spins, PlatEvent::UserBaseInfo who);

PlatEvent::Rsp_GetUserStatsInfo Profile(int who, std::int32_t likes);

}  // namespace Neighbours
