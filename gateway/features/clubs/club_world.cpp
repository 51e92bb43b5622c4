#include "gateway/features/clubs/club_world.h"

#include "base/time_units.h"
#include "gateway/features/goods_lists.h"

using namespace PlatEvent;

std::uint32_t ClubWorld::Mixed(std::int64_t number) {
  auto x = std::uint64_t(number) * 0x9E3779B97F4A7C15u;
  x ^= x >> 32;
  return std::uint32_t(x * 0xD6E8FEB86659FD93u >> 33);
}
std::string ClubWorld::NameOf(std::int64_t member) {
  constexpr int kStep = 7;  // members with successive IDs must get different names
  return kNames[std::size_t(member / 100 * 5 + member % 100 * kStep) % std::size(kNames)];
}
std::int64_t ClubWorld::PointsAfter(std::int64_t member, std::int64_t seconds) {
  const std::uint32_t mixed = Mixed(member);
  const std::int64_t perHour =
      // Points in an hour, in tenths, so that few members have equal points.
      20 + mixed % 17 * 10 + mixed / 17 % 10;
  return std::max<std::int64_t>(0, seconds) / kHourSeconds * perHour / 10;
}
PlatEvent::ClubMemberInfo ClubWorld::Member(std::int64_t id, std::int64_t now, int role) {
  constexpr std::int64_t kQuarter = 900;
  const std::uint32_t mixed = Mixed(id), hour = Mixed(WrapAdd(id, now / kQuarter * 1'000));
  const bool isOnline = hour % 4 == 0;
  return {.userID = id,
          .nickName = NameOf(id),
          .level = std::int32_t(14 + mixed % 160),
          .point = PointsAfter(id, now - EndOf(SeasonAt(now) - 1)),
          .help = std::int32_t(mixed % 40),
          .lastLogin = isOnline ? now : now - std::int64_t(1 + hour % 70) * kHourSeconds,
          .online = isOnline,
          .vipLv = std::int32_t(mixed % 5),
          .picUrl = std::to_string(10 + mixed % 20),
          .picUrl2 = "",
          .roleID = role,
          .frame = 0};
}
PlatEvent::ClubInfo ClubWorld::Club(int place) {
  const Seed& seed = kSeeds[place];
  return {.clubID = kFirstClub + place,
          .name = seed.name,
          .sign = seed.sign,
          .country = seed.country,
          .limitLevel = seed.needLevel,
          .limitVip = seed.needVip,
          .kickDay = 14,
          .st = 1,
          .icon = seed.icon,
          .auth = 1,
          .level = seed.level,
          .point = 0,
          .memNum = seed.members,
          .section = 1 + place % 3,
          .leagueLv = 1 + place % 3};
}
std::string ClubWorld::RivalName(int tier, int place) {
  constexpr const char* kAdjectives[] = {"Royal", "Happy", "Iron", "Magic", "Silent", "Sunny", "Brave"};
  constexpr const char* kNouns[] = {"Rollers", "Wheels", "Foxes", "Sevens", "Aces", "Bells", "Rubies", "Kings"};
  const std::size_t number = std::size_t(tier * 17 + place * 5);
  return std::string(kAdjectives[number % std::size(kAdjectives)]) + " " + kNouns[number % std::size(kNouns)];
}
std::int64_t ClubWorld::RivalPoints(std::int64_t season, int tier, int place, std::int64_t seconds) {
  const std::int64_t perHour = 40 + 12 * place + 25 * tier + Mixed(season * 100 + tier * 20 + place) % 30;
  return seconds / 60 * perHour / 60;
}
