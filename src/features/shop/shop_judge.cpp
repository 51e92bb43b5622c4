// Decides when the store, its offers and its coupons open by themselves.

#include "api/bets.h"
#include "api/client_state.h"
#include "api/free_games.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/level_model.h"
#include "api/panels/sales.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/player_flags.h"
#include "api/pop_scene.h"
#include "api/server_clock.h"
#include "api/sign_in.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "api/user.h"
#include "features/shop/capsules/capsules.h"
#include "features/shop/panel_ids.h"
#include "features/shop/shop_model.h"
#include "features/shop/shop_system.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "ui/panels/layer_manager.h"

namespace LayerID = Define::C_Layer::LayerID;
using namespace Define::S_UIThemeUser;
using Define::C_Common::PropId;

bool ShopSystem::ShowForBankrupt(PopScene at) {
  return at == PopScene::Bankruptcy && OpenBankruptcyShop(at, EnumShopLabel::Store);
}
bool ShopSystem::ShowPiggyForBankrupt(PopScene at) {
  return at == PopScene::Bankruptcy && OpenBankruptcyShop(at, EnumShopLabel::Piggy);
}

// True if the player has a valid coupon of this kind.
static bool Has(PropId coupon) {
  return GameApp::Interface().GetSystem<IGoodsSystem>()->GetExpirePropCount(int(coupon), true) > 0;
}

bool ShopSystem::ShowCoupon(PopScene at) {
  return at == PopScene::Login && ShopModel::Instance().CouponLoginReward && Has(PropId::COUPON) &&
         LayerManager::OpenPanel(LayerID::UICouponDialog);
}
bool ShopSystem::ShowPiggyCoupon(PopScene at) {
  const auto dayOf = ISignedSystem::GetUnixDateTimeSeconds10;
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  const auto last = GetSystem<IStorageSystem>()->GetDataByIdOr<std::int64_t>(PiggyCouponPop);
  return at == PopScene::Login && ISignedSystem::DiffDays(dayOf(last), dayOf(now)) >= 1 && Has(PropId::PigCoupon) &&
         std::exchange(ShopModel::Instance().NotifyPiggyCoupon, false) &&
         LayerManager::OpenPanel(LayerID::UIPiggyCouponPop);
}

bool ShopSystem::ShowCapsules(PopScene at) {
  const auto gachaInfo = GetModel<IPlatModel>()->Section<PlatEvent::UserGachaInfo>();
  return at == PopScene::Login && gachaInfo && gachaInfo->gochaLastPay >= 2 &&
         LayerManager::OpenPanel(LayerID::UIShopGashapon, UIShopGashaponData{});
}
bool ShopSystem::ShowCapsulesNews(PopScene at) {
  const Ref<IPlatModel> plat = GetModel<IPlatModel>();
  return at == PopScene::Login && plat->UserInfo() && plat->UserInfo()->userGachaInfo &&
         plat->UserInfo()->userGachaInfo->gachaAB == 0 &&
         !GetModel<IClientState>()->GetClientStatus(Define::C_Common::ClientStatusType::UIGashaponPop) &&
         LayerManager::OpenPanel(LayerID::UIGashaponPop);
}

bool ShopSystem::OpenBankruptcyShop(PopScene popScene, EnumShopLabel page) {
  const Ref<ILevelModel> levels = GetModel<ILevelModel>();
  if (GetSystem<IFreeGameSystem>()->InFreeSpin()) return false;
  if (GetModel<IUserModel>()->Gold() >= GetSystem<IBetSystem>()->GetTotalBet(false)) return false;
  if (page == EnumShopLabel::Piggy &&
      (!IsPigFull() || levels->PerformLevel() < GetModel<IPlatConfig>()->PlatCfg()->saveUnlockLv))
    return false;
  UILobbyShopData data;
  data.pickLabel = int(page);
  data.popScene = int(popScene);
  data.isIgnorePop = data.isWaitNextFamePop = true;
  return bool(LayerManager::OpenPanel(LayerID::UILobbyShop, data));
}
