#include "features/holiday/holiday_pass.h"

#include "api/game_app.h"
#include "api/mission.h"
#include "api/plat_system.h"
#include "api/purchase_scenes.h"
#include "api/seasonal.h"
#include "api/shop.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/products.msg.h"

using namespace PlatEvent;

HolidayPass HolidayPass::Now() {
  const Ref<IPlatSystem> plat = GameApp::Interface().GetSystem<IPlatSystem>();
  return {.cfg = plat->GetPassInfoCfg(CPassInfo::Halloween), .userPass = plat->GetUserPassInfo(CPassInfo::Halloween)};
}

HolidayPass::Goods HolidayPass::GoodsOf(const PassLevelCfg& level, int track) {
  const auto place = std::size_t(track);
  return place < level.allRewardCfg.size() ? level.allRewardCfg[place]->goodsCfg : Goods();
}

bool HolidayPass::IsReceived(int level, int track) const {
  const PassStatus status = IMissionSystem::UpdatePassStatus(*userPass);
  return IMissionSystem::IsLevelReceive(track == 0 ? status.free : track == 1 ? status.gold : status.diamond, level);
}

// True if the player can collect the level's reward. The endless level's reward needs new points each time.
bool HolidayPass::IsDue(int level, int track) const {
  if (!IsReached(level) || !Owns(track) || IsReceived(level, track)) return false;
  const auto row = std::ranges::find(cfg->levelCfgs, level, [](const auto& each) { return int(*each->lv); });
  if (row == cfg->levelCfgs.end() || GoodsOf(**row, track).empty()) return false;
  if (level != EndlessLevel()) return true;
  const std::vector<int> times = GameApp::Interface().GetSystem<IHalloweenSystem>()->GetLastCfgMul();
  return std::size_t(track) < times.size() && times[std::size_t(track)] > 0;
}

float HolidayPass::Progress() const {
  const auto& levels = cfg->levelCfgs;
  const float each = 1 / float(levels.size() - 1);
  std::size_t next = 1;
  while (next < levels.size() && userPass->exp >= levels[next]->exp) ++next;
  if (next == levels.size()) return 1;
  const int from = levels[next - 1]->exp, to = levels[next]->exp;
  return each * (float(next) - 1 + float(userPass->exp - from) / float(std::max(1, to - from)));
}

msg::Sub<ProductInfo> HolidayPass::ProductOf(int track) {
  const int first = 100 * track + 1, last = first + 4;
  const auto found = GameApp::Interface().GetSystem<IShopSystem>()->GetShopArr([=](const ProductInfo& product) {
    return product.scene == int(ItemSceneID::HalloweenPass) && product.showType >= first && product.showType <= last;
  });
  return found.empty() ? nullptr : found.front();
}
