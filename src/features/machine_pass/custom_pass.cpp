#include "features/machine_pass/custom_pass.h"

#include "api/mission.h"
#include "protocol/PlatData/passes.msg.h"

using namespace PlatEvent;
using enum CustomPassCollectState;

std::vector<msg::Sub<GoodsCfg>> CustomPassEntity::Goods(CustomPassTrack track) const {
  return std::size_t(track) < allRewardCfg.size() ? allRewardCfg[std::size_t(track)]->goodsCfg
                                                  : std::vector<msg::Sub<GoodsCfg>>();
}

bool CustomPassSystem::IsCollected(const UserPassInfo& userPass, CustomPassTrack track, int level) {
  return std::ranges::any_of(userPass.allColStatus, [&](const auto& status) {
    return status->passType == track && IMissionSystem::IsLevelReceive(status->colStatus, level);
  });
}

void CustomPassSystem::UnpackData(CustomPassEntity& self, const UserPassInfo& userPass, const PassInfo& passCfg,
                                  int level) {
  const auto stateOf = [&](CustomPassTrack track) {
    return IsCollected(userPass, track, level) ? Collected : userPass.lv >= level ? CanCollect : NoCollect;
  };
  self.level = level;
  self.normalPassState = stateOf(kFreeTrack);
  self.plusPassState = stateOf(kPlusTrack);
  self.plusLockState = userPass.plusFlag != 0 ? CustomPassLockState::UnLock : CustomPassLockState::Lock;
  self.allRewardCfg.clear();
  if (level < 0 || std::size_t(level) >= passCfg.levelCfgs.size()) return;
  for (const auto& reward : passCfg.levelCfgs[std::size_t(level)]->allRewardCfg)
    self.allRewardCfg.push_back(msg::Clone(*reward));
}
