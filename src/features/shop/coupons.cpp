// Decides which coupons are active: one for the store's packs, and one for the piggy bank.

#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/plat.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "engine/log.h"
#include "features/shop/messages.h"
#include "features/shop/shop_system.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/shop.msg.h"

using namespace PlatEvent;
using Define::C_Common::PropId;
using Define::S_UIThemeUser::PiggyCouponLst;

namespace {

constexpr int kNoCoupon = -1;
using Coupons = std::vector<msg::Sub<ExpireProp>>;

// Returns the ID of the coupon with the highest percentage. If several are equal, returns the one that expires first.
int BestOf(const Coupons& coupons) {
  const auto best = std::ranges::min_element(
      coupons, {}, [](const auto& coupon) { return std::pair(-*coupon->extInt, *coupon->expireTime); });
  return best == coupons.end() || (*best)->subPropID < 1 ? kNoCoupon : *(*best)->subPropID;
}
bool Has(const Coupons& coupons, int subPropID) {
  return std::ranges::any_of(coupons, [=](const auto& coupon) { return coupon->subPropID == subPropID; });
}

}  // namespace

// --- Coupons for the store ---

void ShopSystem::CheckReset() {
  const auto storeData = GetModel<IPlatModel>()->Section<UserStoreDataE>();
  if (!storeData) return;
  const Coupons coupons = GetSystem<IGoodsSystem>()->GetExpirePropList(int(PropId::COUPON), true);
  const auto& inEffect = storeData->couponEffectSubPropID;
  if (inEffect > 0 && Has(coupons, inEffect)) return GetModel<IShopModel>()->IsShowCoupon(true);
  const int best = BestOf(coupons);
  if (best == kNoCoupon) {
    storeData->couponEffectSubPropID = kNoCoupon;
  } else {
    LogInfo("切换优惠券");
    ReqChangeCouponTakeEffect(best);
  }
  GetModel<IShopModel>()->IsShowCoupon(best != kNoCoupon);
}

void ShopSystem::CheckGetMaxCoupon() {
  const auto storeData = GetModel<IPlatModel>()->Section<UserStoreDataE>();
  if (!storeData) return;
  const Coupons coupons = GetSystem<IGoodsSystem>()->GetExpirePropList(int(PropId::COUPON), true);
  const int best = BestOf(coupons);
  if (best == kNoCoupon || best == storeData->couponEffectSubPropID) return;
  LogInfo("切换优惠券");
  ReqChangeCouponTakeEffect(best);
  GetModel<IShopModel>()->IsShowCoupon(true);
}

// --- Coupons for the piggy bank ---

void ShopSystem::SavePiggyCoupon(int subPropID) {
  const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
  storage->SetDataById(PiggyCouponLst,
                       storage->GetDataByIdOr<std::string>(PiggyCouponLst) + std::to_string(subPropID) + ",");
}

void ShopSystem::CheckCouponReset() {
  const auto saveInfo = GetModel<IPlatModel>()->Section<UserSaveInfo>();
  if (saveInfo && saveInfo->couponEffectSubPropID == kNoCoupon) AutoChooseCoupon();
}

// Activates a coupon for the piggy bank. If one is active already, replaces it with the player's best coupon.
void ShopSystem::AutoChooseCoupon() {
  const auto saveInfo = GetModel<IPlatModel>()->Section<UserSaveInfo>();
  if (!saveInfo) return;
  Coupons coupons = GetSystem<IGoodsSystem>()->GetExpirePropList(int(PropId::PigCoupon), true);
  std::erase_if(coupons, [](const auto& coupon) { return coupon->totalNum < 1; });
  if (coupons.empty()) return;
  auto& inEffect = saveInfo->couponEffectSubPropID;
  if (inEffect == kNoCoupon) return ReqChangeSaveCouponTakeEffect(coupons.front()->subPropID);
  const int best = BestOf(coupons);
  if (best == kNoCoupon || best == inEffect) return;
  inEffect = best;
  ReqChangeSaveCouponTakeEffect(best);
}
