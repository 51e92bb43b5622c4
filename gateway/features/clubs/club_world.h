#pragma once
// Invented clubs and members. Their data isn't saved, but computed from their IDs and the time.

#include <string>

#include "base/numbers.h"
#include "base/time_units.h"
#include "gateway/features/calendar.h"
#include "protocol/Club.msg.h"

namespace ClubWorld {

constexpr std::int64_t kSeasonSeconds = kWeekSeconds;
constexpr std::int64_t kFirstClub = 1'001, kFirstMember = 70'000'000;
constexpr int kClubs = 12, kTiers = 5, kLevels = 10, kLeagueClubs = 15, kMaxMembers = 15;

struct Seed {
  const char *name, *sign, *country;
  std::int32_t level, members, icon, needLevel, needVip;
};
constexpr Seed kSeeds[kClubs] = {
    {"Lucky Lions", "Every day a win!", "US", 4, 16, 0, 18, 0},
    {"Night Owls", "We spin when others sleep", "GB", 3, 14, 22, 18, 0},
    {"Seven Seas", "Ahoy, treasure ahead", "FR", 2, 12, 11, 18, 0},
    {"Golden Clovers", "Luck is a team sport", "US", 3, 9, 12, 18, 0},
    {"Wild Reels", "Active players only", "DE", 5, 19, 2, 20, 0},
    {"Crown Jewels", "Royal company", "GB", 6, 20, 16, 50, 2},
    {"Fire Dragons", "Burn the league!", "JP", 4, 18, 3, 20, 0},
    {"Moonlight", "Friendly and patient", "TW", 1, 6, 10, 18, 0},
    {"Big Bears", "Slow, but strong", "DE", 2, 15, 7, 18, 0},
    {"Star Pilots", "To the top", "US", 2, 8, 18, 18, 0},
    {"Cherry Pickers", "Sweet wins for all", "FR", 1, 4, 30, 18, 0},
    {"Old Masters", "Twenty years of slots", "JP", 7, 21, 27, 100, 3},
};
constexpr const char* kNames[] = {"Amber", "Boris",  "Carla",   "Diego", "Elena",  "Frank", "Gina",  "Hassan",  "Ivy",
                                  "Jamal", "Katrin", "Luis",    "Mei",   "Nadia",  "Oscar", "Paula", "Quentin", "Rita",
                                  "Sam",   "Tessa",  "Umberto", "Vera",  "Walter", "Xenia", "Yuki",  "Zoe"};

std::uint32_t Mixed(std::int64_t number);

inline std::int64_t SeasonAt(std::int64_t now) { return Calendar::WeekAt(now * 1000, Calendar::kMonday); }
inline std::int64_t EndOf(std::int64_t season) { return Calendar::BeginOfWeek(season + 1, Calendar::kMonday) / 1000; }

// --- Members ---

inline std::int64_t MemberID(std::int64_t club, int place) { return kFirstMember + club * 100 + place; }
std::string NameOf(std::int64_t member);
std::int64_t PointsAfter(std::int64_t member, std::int64_t seconds);
PlatEvent::ClubMemberInfo Member(std::int64_t id, std::int64_t now, int role);

// --- Clubs ---

PlatEvent::ClubInfo Club(int place);
inline std::int32_t MaxMembers(std::int32_t level) { return 12 + 2 * level; }

// --- The league: fifteen clubs in each tier ---

std::string RivalName(int tier, int place);
std::int64_t RivalPoints(std::int64_t season, int tier, int place, std::int64_t seconds);

}  // namespace ClubWorld
