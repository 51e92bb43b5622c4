#include "gateway/features/mission_counts.h"
#include "gateway/play/slot_machine.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"

using namespace PlatEvent;

static std::int64_t WinOf(const SlotMachine& machine, const Slot2::Rsp_Spin& spin) {
  // The win was already counted with the spin that started the pick game.
  if (spin.curFeature == Slot2::FEATURE_PICK_GAME) return 0;
  return spin.curFeature == Slot2::FEATURE_BONUS_GAME ? *spin.bonusGame->bonusWin : machine.Won(spin);
}

std::map<int, std::int64_t> MissionCounts::Of(const SlotMachine& machine, const Slot2::Rsp_Spin& spin) {
  // A win of at least this multiple of the bet is a big win.
  constexpr std::int64_t kBig = 5;
  const bool isBase = spin.curFeature == Slot2::FEATURE_MAIN_GAME;
  const bool isFree = spin.curFeature == Slot2::FEATURE_FREE_GAME && spin.freeGame;
  const bool mayBegin = isBase || spin.curFeature == Slot2::FEATURE_PICK_GAME;
  const std::int64_t win = WinOf(machine, spin);
  // After the last free spin, the total win of all free spins can count as a big win.
  const std::int64_t cheered = isFree && spin.freeGame->freeSpins == 0 ? std::max(win, *spin.freeGame->fgWin) : win;
  const auto begins = [&](int feature) { return mayBegin && std::ranges::count(spin.featureList, feature) > 0; };
  return {{kSpin, isBase},
          {kBetCoins, isBase ? *spin.betCoin : 0},
          {kWinCoins, win},
          {kBigWin, cheered > 0 && cheered >= kBig * spin.betCoin},
          {kFreeGames, begins(Slot2::FEATURE_FREE_GAME)},
          {kBonusGames, begins(Slot2::FEATURE_BONUS_GAME)}};
}
void MissionCounts::Add(MissionInfo& mission, int kind, std::int64_t count, Update_UserMissionInfo& news) {
  const std::int64_t target = std::stoll(mission.target[0]);
  const std::int64_t progress = std::min<std::int64_t>(target, std::stoll(mission.progress[0]) + count);
  mission.progress[0] = std::to_string(progress);
  if (progress == target) mission.status = kDone;
  MissionSpeed speed{.type = kind,
                     .eventID = *mission.eventID,
                     .missionID = *mission.missionID,
                     .status = *mission.status,
                     .depth = *mission.depth};
  speed.target = mission.target;
  speed.progress = mission.progress;
  news.speed.push_back(std::move(speed));
}
