// The levels of passes, and what they bring.

#include "api/plat.h"
#include "api/quest.h"
#include "features/missions/mission_system.h"

using namespace PlatEvent;
using msg::Sub;

int MissionSystem::GetPassCount(int type) {
  const auto cfg = GetModel<IPlatModel>()->PlatCfg();
  if (!cfg) return 0;
  const auto& pass = type == int(CPassInfo::Quest) ? cfg->newIslandPassInfo : cfg->passInfo;
  return pass && !pass->levelCfgs.empty() ? int(pass->levelCfgs.size()) - 1 : 0;
}

static int ExpOf(const Sub<PlatCommonCfg>& cfg, int level) {
  if (!cfg || !cfg->passInfo || cfg->passInfo->levelCfgs.empty()) return 0;
  const auto& levels = cfg->passInfo->levelCfgs;
  return levels[std::size_t(std::clamp(level, 0, int(levels.size()) - 1))]->exp;
}
int MissionSystem::PassNowLevelExp(const UserPassInfo& pass) {
  return pass.exp - ExpOf(GetModel<IPlatModel>()->PlatCfg(), pass.lv);
}
int MissionSystem::PassNowLevelNeedExp(const UserPassInfo& pass) {
  const auto cfg = GetModel<IPlatModel>()->PlatCfg();
  return ExpOf(cfg, pass.lv + 1) - ExpOf(cfg, pass.lv);
}

int MissionSystem::GetUnclaimedPass(int type, int startIndex) {
  const bool isQuest = type == int(CPassInfo::Quest);
  const auto cfg = GetModel<IPlatModel>()->PlatCfg();
  const auto player = isQuest ? GetModel<IQuestModel>()->UserPassInfo() : GetModel<IMissionModel>()->UserPassInfo();
  const auto pass = !cfg ? nullptr : isQuest ? cfg->newIslandPassInfo : cfg->passInfo;
  if (!pass || !player) return 0;
  int waiting = 0;
  for (int level = std::max(startIndex, 0); level <= player->lv && level < int(pass->levelCfgs.size()); ++level) {
    const PassLevelCfg& row = *pass->levelCfgs[std::size_t(level)];
    waiting += !row.normalCfg.empty() && !IsLevelReceive(player->normalStatus, level);
    waiting += player->plusFlag == 1 && !row.plusCfg.empty() && !IsLevelReceive(player->plusStatus, level);
  }
  return waiting;
}

auto MissionSystem::GetSomePassLevelFFReward(int, int, int, int) -> Goods { return {}; }
auto MissionSystem::GetSomePassLevelReward(int, int, bool, bool, bool, int, int) -> Goods { return {}; }
int MissionSystem::GetCanCollectNum(int, int, bool, bool, bool, int, int) { return 0; }
