// Passes: the player collects points to reach levels. Each level has a free reward, and others on paid tracks.

#include "api/passes.h"
#include "api/activities.h"
#include "api/lobby_model.h"
#include "api/mission.h"
#include "api/payments.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/purchase_scenes.h"
#include "api/quest.h"
#include "api/seasonal.h"
#include "api/shop.h"
#include "player/plat/plat_system.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/welcome.msg.h"
#include "rules/bits.h"

using namespace PlatEvent;
using msg::Sub;

PassStatus IMissionSystem::UpdatePassStatus(const UserPassInfo& data) {
  constexpr int kFree = 0, kGold = 1, kDiamond = 2;
  PassStatus status;
  for (const auto& track : data.allColStatus) {
    if (track->passType == kFree) status.free = track->colStatus;
    if (track->passType == kGold) status.gold = track->colStatus;
    if (track->passType == kDiamond) status.diamond = track->colStatus;
  }
  return status;
}

bool IMissionSystem::IsLevelReceive(const std::vector<std::int64_t>& statusArray, int level) {
  constexpr int kLevelsPerNumber = 63;
  const std::size_t index = std::size_t(level / kLevelsPerNumber);
  return level >= 0 && index < statusArray.size() && HasBit(statusArray[index], level % kLevelsPerNumber);
}

Sub<PassInfo> PlatSystem::GetPassInfoCfg(CPassInfo pass) {
  const Sub<PlatCommonCfg> cfg = GetModel<IPlatConfig>()->PlatCfg();
  if (!cfg) return {};
  switch (pass) {
    case CPassInfo::Quest:
      return cfg->newIslandPassInfo;
    case CPassInfo::GrowthFund:
      return GetModel<IPlatConfig>()->GrowthFundPassCfg();
    case CPassInfo::Pyramid: {
      const auto pyramid = GetSystem<ICLevelSystem>()->CLevelCfg<ActivePyramidTreasureCfg>(CLevel::Pyramid);
      return pyramid ? pyramid->passCfg : nullptr;
    }
    case CPassInfo::NewTask:
      return cfg->newbieTaskCfg ? cfg->newbieTaskCfg->passCfg : nullptr;
    case CPassInfo::Halloween:
      return GetSystem<IHalloweenSystem>()->GetPassInfoCfg();
  }
  return {};
}

Sub<UserPassInfo> PlatSystem::GetUserPassInfo(CPassInfo pass) {
  const Sub<UserCommonInfo> player = GetModel<IPlatModel>()->UserInfo();
  if (!player) return {};
  switch (pass) {
    case CPassInfo::Quest:
      return GetModel<IQuestModel>()->UserPassInfo();
    case CPassInfo::GrowthFund:
      return GetModel<IPlatModel>()->UserGrowthFundPassInfo();
    case CPassInfo::Pyramid: {
      const auto pyramid = GetSystem<ICLevelSystem>()->CLevelInfo<PyramidTreasureData>(CLevel::Pyramid);
      return pyramid ? pyramid->userPassInfo : nullptr;
    }
    case CPassInfo::NewTask:
      return player->userNewbieTaskInfo ? player->userNewbieTaskInfo->userPassInfo : nullptr;
    case CPassInfo::Halloween:
      return GetSystem<IHalloweenSystem>()->GetUserPassInfo();
  }
  return {};
}

int PlatSystem::GetAwardCount(CPassInfo pass) {
  const Sub<UserPassInfo> player = GetUserPassInfo(pass);
  if (!player) return 0;
  const auto count = [&](int plusFlag) {
    const bool isFree = plusFlag == 0;
    return int(GetSystem<IMissionSystem>()
                   ->GetSomePassLevelReward(0, player->lv, isFree, false, false, int(pass), plusFlag)
                   .size());
  };
  constexpr int kBothTracks = 3;
  const int bought = player->plusFlag;
  if (bought == kBothTracks) return count(0) + count(1) + count(2);
  return count(0) + (bought == 1 || bought == 2 ? count(bought) : 0);
}

int PlatSystem::GetAwardCollectNum(CPassInfo pass) {
  const Sub<UserPassInfo> player = GetUserPassInfo(pass);
  return player ? GetSystem<IMissionSystem>()->GetCanCollectNum(1, player->lv, true, false, false, int(pass), 0) : 0;
}

// ---- The growth fund, which is one of the passes ----

void PlatSystem::BuyGrowthFundPass() {
  // Codes for the reports: whether a pop-up or the player started the purchase.
  constexpr int kAfterPopUp = 200150, kByPlayer = 200151;
  const Ref<IShopSystem> shop = GetSystem<IShopSystem>();
  const auto products = shop->GetShopArr([](const ProductInfo& product) {
    return product.scene == int(ItemSceneID::GrowthFund) && product.showType == 1;
  });
  if (products.empty()) return;
  GetSystem<IPayments>()->BuyShopItem(products[0], "GrowthFundPass",
                                      GetModel<ILobbyModel>()->IsTrigGrowthFund() ? kAfterPopUp : kByPlayer);
}

bool PlatSystem::IsGrowthFundPassCollect() {
  const Sub<UserPassInfo> player = GetUserPassInfo(CPassInfo::GrowthFund);
  const Sub<PassInfo> cfg = GetPassInfoCfg(CPassInfo::GrowthFund);
  if (!player || !cfg || cfg->levelCfgs.empty()) return true;
  const auto& rows = cfg->levelCfgs;
  int reached = rows[0]->lv;
  for (std::size_t i = 1; i < rows.size(); ++i)
    if (player->exp >= rows[i]->exp) reached = rows[i]->lv;
  const PassStatus status = IMissionSystem::UpdatePassStatus(*player);
  for (int level = 1; level <= reached; ++level) {
    if (!IMissionSystem::IsLevelReceive(status.free, level)) return false;
    if (player->plusFlag != 0 && !IMissionSystem::IsLevelReceive(status.gold, level)) return false;
  }
  return true;
}
