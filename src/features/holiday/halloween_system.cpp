#include "features/holiday/halloween_system.h"

#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/lifecycle.h"
#include "api/lobby_changes.h"
#include "api/lobby_modules.h"
#include "api/notify.h"
#include "api/passes.h"
#include "api/payments.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/plat_system.h"
#include "api/pop_scene.h"
#include "api/purchase_scenes.h"
#include "api/sdk_system.h"
#include "api/server_clock.h"
#include "api/shop.h"
#include "api/theme_tools.h"
#include "api/treasure.h"
#include "features/holiday/holiday_events.h"
#include "features/holiday/holiday_panels.h"
#include "features/holiday/holiday_pass.h"
#include "features/holiday/panel_ids.h"
#include "framework/ui_kit.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "rules/bits.h"
#include "ui/panels/layer_manager.h"

using namespace PlatEvent;
using Define::C_UILobby::LobbyBtnIDEnum;
using msg::Sub;
namespace GoodsID = Define::C_Common::GoodsID;

// Products whose show type is at least this unlock the pass's diamond track. All others unlock the gold track.
static constexpr int kDiamondPass = 200;

void HalloweenModel::IsShowHalloween(bool show) {
  if (std::exchange(isShown_, show) != show) SendEvent<ShowHalloweenChangeEvent>();
}

void HalloweenSystem::OnInit() {
  // Removes the holiday from the lobby and the machines once it is over.
  Lifecycle::Every(1, SecondOrder::Holiday, *this, [this] {
    if (GetModel<HalloweenModel>()->IsShowHalloween() && !CheckIsShow()) SetShowHalloween(false);
  });
  Listen<RspSpinOutHolidayPassExpEvent>([this](const RspSpinOutHolidayPassExpEvent&) {
    if (CheckIsShow()) SendEvent(PushThemeToolItemEvent{.pushType = LobbyBtnIDEnum::Halloween});
  });
  Lifecycle::At(LifecycleEvent::Login, LoginOrder::Platform, *this, [this] {
    GetSystem<IPayments>()->ShowPurchasesOf(ItemSceneID::HalloweenPass,
                                            [this](const auto& result) { ShowPurchase(result); });
    GetSystem<IPayments>()->RegisterOneTimeProducts(ItemSceneID::HalloweenPass, [this](const ProductInfo& product) {
      const int track = product.showType < kDiamondPass ? 1 : 2;
      const HolidayPass pass = HolidayPass::Now();
      return IPayments::OneTimeProduct{.thing = track, .isHis = pass && pass.Owns(track), .isOver = !CheckIsShow()};
    });
    GetSystem<IPayments>()->RegisterOneTimeProducts(ItemSceneID::HalloweenMarble, [this](const ProductInfo&) {
      return IPayments::OneTimeProduct{.isOver = !CheckIsShow()};
    });
  });
}

// After the player has bought a part of the pass, shows one after the other:
// - the bought goods
// - a key for the treasure week
// - a page with thanks
void HalloweenSystem::ShowPurchase(const Sub<Rsp_NotifyPayResult>& result) {
  const auto product = GetSystem<IShopSystem>()->GetShopInfo(result->itemId);
  const bool isGold = !product || product->showType < kDiamondPass;
  const auto seen = [this] {
    SendEvent<HalloweenPassBuyCollectEvent>();
    UIKit::ClosePanel("UIHalloweenPassBuy");
  };
  const auto thank = [this, isGold, seen, isCoins = result->rewardInfo->coin > 0] {
    // If the holiday has ended during the payment, there is no page with thanks.
    if (!CheckIsShow()) {
      if (isCoins) GetSystem<ISDKSystem>()->ShowToast("The fest ended while you paid. You got coins instead");
      return;
    }
    LayerManager::OpenPanel(Define::C_Layer::LayerID::UIHalloweenPassBuyCollect,
                            UIHalloweenPassBuyCollectData{.callback = seen, .isGold = isGold});
  };
  GetSystem<INotifySystem>()->GetAwardByReward(result->rewardInfo, [this, thank] {
    GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey::Shop, thank);
  });
}

HalloweenSystem& HalloweenSystem::Instance() {
  return static_cast<HalloweenSystem&>(*GameApp::Interface().GetSystem<IHalloweenSystem>());
}

// --- Dates ---

static Sub<HolidayCfg> Holiday() { return GameApp::Interface().GetModel<IPlatConfig>()->Section<HolidayCfg>(); }

bool HalloweenSystem::CheckIsShow() {
  const Sub<HolidayCfg> holiday = Holiday();
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime() * 1000;
  return holiday && now >= holiday->startTime && now < holiday->endTime;
}

void HalloweenSystem::SetShowHalloween(bool) {
  const bool isShown = CheckIsShow();
  if (isShown) BindPass();
  GetModel<HalloweenModel>()->IsShowHalloween(isShown);
}

Sub<HolidayModuleCfg> HalloweenSystem::GetHolidayModuleCfg(EnumHalloweenModule module) {
  const Sub<HolidayCfg> holiday = Holiday();
  if (!holiday || holiday->moduleCfg.empty()) return {};
  const auto own = std::ranges::find(holiday->moduleCfg, int(module), [](const auto& row) { return *row->moduleID; });
  return own != holiday->moduleCfg.end() ? *own : holiday->moduleCfg.front();
}

// --- The pass ---

// Adds the "endless level" to the pass, if it is missing. Further points bring this level's reward again and again.
void HalloweenSystem::BindPass() {
  const Sub<HolidayCfg> holiday = Holiday();
  const Sub<UserCommonInfo> player = GetModel<IPlatModel>()->UserInfo();
  if (!holiday || !holiday->passInfo || !player || !player->userHolidayData) return;
  userPass_ = player->userHolidayData->passInfo;
  if (!userPass_ || !holiday->passInfo->endlessCfg || holiday->passInfo->levelCfgs.empty()) return;
  const PassLevelCfg& pattern = *holiday->passInfo->endlessCfg->levelCfgs;
  auto& levels = holiday->passInfo->levelCfgs;
  if (cfg_.get() != holiday->passInfo.get()) {
    cfg_ = holiday->passInfo;
    const Sub<PassLevelCfg> endless = msg::Clone(pattern);
    endless->lv = levels.back()->lv + 1;
    levels.push_back(endless);
  }

  PassLevelCfg& endless = *levels.back();
  endless.exp = GetLastCfgExp();
  const std::vector<int> times = GetLastCfgMul();
  for (std::size_t track = 0; track < endless.allRewardCfg.size(); ++track) {
    const int waiting = track < times.size() ? times[track] : 0;
    auto& goods = endless.allRewardCfg[track]->goodsCfg;
    for (std::size_t i = 0; i < goods.size(); ++i)
      goods[i]->num = pattern.allRewardCfg[track]->goodsCfg[i]->num * std::max(1, waiting);
    if (track > 0 && waiting > 0 && HasBit(userPass_->plusFlag, track - 1)) userPass_->lv = *endless.lv;
  }
}

// Returns the player's pass. If the server has sent new data, updates the pass first.
Sub<UserPassInfo> HalloweenSystem::GetUserPassInfo() {
  const Sub<UserCommonInfo> player = GetModel<IPlatModel>()->UserInfo();
  if (cfg_ && player && player->userHolidayData && player->userHolidayData->passInfo.get() != userPass_.get())
    BindPass();
  return userPass_;
}

EndlessPass HalloweenSystem::Endless() const {
  const auto& levels = cfg_->levelCfgs;
  return {.last = *levels[levels.size() - 2]->exp, .step = *cfg_->endlessCfg->needExp};
}
int HalloweenSystem::GetLastCfgExp() { return cfg_ && userPass_ ? Endless().Next(userPass_->exp) : 0; }
std::vector<int> HalloweenSystem::GetLastCfgMul() {
  std::vector<int> times;
  if (!cfg_ || !userPass_ || userPass_->exp < Endless().last) return times;
  for (const auto& track : userPass_->allColStatus) times.push_back(Endless().Times(userPass_->exp, track->upStatus));
  return times;
}

// --- Unclaimed rewards ---

int HalloweenSystem::UnclaimedIn(EnumHalloweenModule module) {
  if (!CheckIsShow()) return 0;
  const Ref<IGoodsModel> goods = GetModel<IGoodsModel>();
  switch (module) {
    case EnumHalloweenModule::Pass: {
      const auto holidayData = GetModel<IPlatModel>()->Section<UserHolidayData>();
      const bool isBoxReady =
          holidayData && GetSystem<IServerClock>()->GetServerTime() * 1000 >= holidayData->freeCollectTime;
      return GetSystem<IPlatSystem>()->GetAwardCount(CPassInfo::Halloween) + isBoxReady;
    }
    case EnumHalloweenModule::Excharge:
      return std::min(1, goods->GetNormalPropNum(GoodsID::HalloweenGoldMarble));
    case EnumHalloweenModule::Marble:
      return goods->GetNormalPropNum(GoodsID::HalloweenSliverMarble);
    default:
      return 0;
  }
}

int HalloweenSystem::Unclaimed() {
  return UnclaimedIn(EnumHalloweenModule::Pass) + UnclaimedIn(EnumHalloweenModule::Excharge) +
         UnclaimedIn(EnumHalloweenModule::Marble);
}

// --- The pop-up after a login ---

bool HalloweenSystem::ShowMain(PopScene at) {
  return at == PopScene::Login && CheckIsShow() && LayerManager::OpenPanel(Define::C_Layer::LayerID::UIHalloweenMain);
}
