#include "gateway/features/neighbours.h"
#include "protocol/PlatData/players.msg.h"

using namespace PlatEvent;

Rsp_GetUserStatsInfo Neighbours::ProfileAfter(std::int64_t spins, UserBaseInfo who) {
  UserStatsInfo stats{.totalSpin = std::int32_t(spins),
                      .totalWins = std::to_string(spins * 90'000),
                      .biggestWin = spins * 4'000,
                      .jpHit = std::int32_t(spins / 700),
                      .biggestJp = spins * 9'000};
  for (const std::int32_t machine : {1001, 1006, 1010})
    stats.userMultiInfos.push_back(UserMultiInfo{.playID = machine, .spin = spins / 3, .win = spins * 30'000});
  who.coin = spins * 50'000;
  stats.userBaseInfo = std::move(who);
  stats.propUses = {"0", "0", "0"};
  Rsp_GetUserStatsInfo answer;
  answer.userStatsInfo = std::move(stats);
  return answer;
}
Rsp_GetUserStatsInfo Neighbours::Profile(int who, std::int32_t likes) {
  return ProfileAfter(700 + who * 913, {.likeCount = likes,
                                        .vipLv = who % 4,
                                        .lv = Level(who),
                                        .nickName = kNames[who],
                                        .userID = kFirstID + who,
                                        .ipInfo = kCountries[who],
                                        .picUrl = Picture(who),
                                        .frame = kFrames[who],
                                        .rankDan = 1 + who % 5});
}
