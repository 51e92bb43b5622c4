#include "features/pyramid/pyramid_pass.h"

#include "api/activities.h"
#include "api/bets.h"
#include "api/game_app.h"
#include "api/mission.h"
#include "api/passes.h"
#include "api/plat_system.h"
#include "api/scene.h"
#include "api/slot.h"
#include "base/numbers.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/promotions.msg.h"

using namespace PlatEvent;

PyramidPass PyramidPass::Now() {
  const IArchitecture& game = GameApp::Interface();
  return {.cfg = game.GetSystem<ICLevelSystem>()->CLevelCfg<ActivePyramidTreasureCfg>(CLevel::Pyramid),
          .player = game.GetSystem<IPlatSystem>()->GetUserPassInfo(CPassInfo::Pyramid)};
}

static std::size_t NextIndex(const PyramidPass& pass) {
  return std::min(std::size_t(std::max(0, int(pass.player->lv))) + 1, pass.cfg->passCfg->levelCfgs.size() - 1);
}
const PassLevelCfg& PyramidPass::Next() const { return *cfg->passCfg->levelCfgs[NextIndex(*this)]; }
bool PyramidPass::IsAtEnd() const { return std::size_t(player->lv) + 1 >= cfg->passCfg->levelCfgs.size(); }
int PyramidPass::Points() const { return player->exp - cfg->passCfg->levelCfgs[NextIndex(*this) - 1]->exp; }
int PyramidPass::Needed() const { return Next().exp - cfg->passCfg->levelCfgs[NextIndex(*this) - 1]->exp; }

std::vector<PyramidPass::Goods> PyramidPass::RewardOf(const PassLevelCfg& level, int track) {
  const auto place = std::size_t(track);
  return place < level.allRewardCfg.size() ? level.allRewardCfg[place]->goodsCfg : std::vector<Goods>();
}
bool PyramidPass::IsCollected(int level, int track) const {
  const PassStatus status = IMissionSystem::UpdatePassStatus(*player);
  return IMissionSystem::IsLevelReceive(track == kFree ? status.free : status.gold, level);
}
std::vector<PyramidPass::Gift> PyramidPass::Unclaimed() const {
  std::vector<Gift> waiting;
  for (const int track : {kFree, kGold})
    for (const auto& level : cfg->passCfg->levelCfgs) {
      if (level->lv < 1 || level->lv > player->lv || IsCollected(level->lv, track)) continue;
      if (track == kGold && player->plusFlag != 1) continue;
      for (const Goods& goods : RewardOf(*level, track)) waiting.push_back({level->lv, goods});
    }
  return waiting;
}

double PyramidPass::Multiplier() {
  const IArchitecture& game = GameApp::Interface();
  const auto& times = game.GetModel<ISlotGameModel>()->PyramidMulList;
  const int place = game.GetSystem<ISceneSystem>()->IsInGame() ? game.GetSystem<IBetSystem>()->GetBetIndex() : -1;
  if (place < 0 || std::size_t(place) >= times.size()) return 1;
  return RoundEven(std::max(1.0, times[std::size_t(place)] / 10.0), 1);
}
