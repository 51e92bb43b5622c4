#include "features/shop/shop_system.h"

#include "api/active.h"
#include "api/activities.h"
#include "api/goods_ids.h"
#include "api/level.h"
#include "api/lifecycle.h"
#include "api/lobby_changes.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/purchase_scenes.h"
#include "api/rank.h"
#include "features/shop/shop_events.h"
#include "features/shop/shop_model.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/shop.msg.h"

using namespace PlatEvent;

void ShopSystem::OnInit() {
  Lifecycle::At(LifecycleEvent::PlayerChanged, *this, [] {
    ShopModel& shop = ShopModel::Instance();
    shop.IsShowRedCoupon = shop.NewPiggyCoupon = shop.NewPiggyCouponSave = shop.NotifyPiggyCoupon = false;
    shop.CouponLoginReward = nullptr;
  });
  Lifecycle::At(LifecycleEvent::Platform, PlatformOrder::Store, *this,
                [this] { GetNet<IPlatNet>()->ReqGetStoreInfo(); });
  Lifecycle::Every(1, SecondOrder::Shop, *this, [this] { CheckReset(); });
  Lifecycle::Every(1, SecondOrder::Coupons, *this, [this] { CheckCouponReset(); });
  Listen<RspSaveInfoEvent>([this](const RspSaveInfoEvent& event) {
    GetModel<IPiggyBankModel>()->ProductInfos = event.info;
    SendEvent<PiggyBankRefreshEvent>();
  });
  // Updates the piggy bank, which pays more coins on some days.
  Listen<CLevelActiveEnterRefresh>([this](const CLevelActiveEnterRefresh&) { SendEvent<PiggyBankRefreshEvent>(); });
  const auto tellOfGain = [this](const auto&) { SendEvent<StoreGainChangeEvent>(); };
  Listen<CLevelActiveEnterRefresh>(tellOfGain);
  Listen<ShowCouponChangeEvent>(tellOfGain);
  Listen<RspChangeCouponTakeEffectEvent>(tellOfGain);
  Listen<RankMachineEndEvent>(tellOfGain);
  // Requests the store's data again, as a higher VIP tier may bring more free coins, and more VIP points with each
  // pack.
  Listen<RspVipLevelUpEvent>([this](const RspVipLevelUpEvent&) { GetNet<IPlatNet>()->ReqGetStoreInfo(); });
  Listen<RspGetStoreInfoEvent>([this](const RspGetStoreInfoEvent& event) { UpdateProducts(*event.msg->storeInfo); });
  // The shop offers a chest to new players. Their first purchase ends this offer.
  Listen<RspNotifyPayResultEvent>([this](const RspNotifyPayResultEvent&) {
    if (const auto storeData = GetModel<IPlatModel>()->Section<UserStoreDataE>()) storeData->chestLimitMill = -1;
  });
}

// --- Products ---

// Replaces or adds the products in `update`. Other products stay, as the server may send only some of them.
void ShopSystem::UpdateProducts(const StoreInfo& update) {
  const auto storeInfo = GetModel<IPlatConfig>()->Section<StoreInfo>();
  if (!storeInfo) return;
  const auto idOf = [](const Product& product) { return int(product->itemID); };
  for (const Product& product : update.productInfos) {
    const auto known = std::ranges::find(storeInfo->productInfos, idOf(product), idOf);
    if (known != storeInfo->productInfos.end()) *known = product;
  }
  if (update.storeFreeCoinInfo && storeInfo->storeFreeCoinInfo)
    storeInfo->storeFreeCoinInfo->coin = *update.storeFreeCoinInfo->coin;
}

auto ShopSystem::GetShopArr(const Wanted& wanted) -> Products {
  Products found;
  const auto storeInfo = GetModel<IPlatConfig>()->Section<StoreInfo>();
  if (storeInfo)
    std::ranges::copy_if(storeInfo->productInfos, std::back_inserter(found),
                         [&](const Product& product) { return wanted(*product); });
  return found;
}

auto ShopSystem::GetShopInfo(int itemID) -> Product {
  const Products found = GetShopArr([itemID](const ProductInfo& product) { return product.itemID == itemID; });
  return found.empty() ? nullptr : found.front();
}

auto ShopSystem::InitShopArr(const Products& products, int coinGear, int diamondGear) -> Products {
  const int more = GetModel<ILoungeModel>()->IsShowLounge() ? 1 : 0;
  Products shown;
  for (const auto& [kind, gear] : {std::pair{'1', coinGear}, {'2', diamondGear}}) {
    Products packs;
    for (const Product& product : products)
      if (product->scene == int(ItemSceneID::Shop) && std::to_string(std::abs(*product->showType))[0] == kind)
        packs.push_back(product);
    std::ranges::stable_sort(packs, std::greater(), [](const Product& product) { return *product->showType; });
    const std::size_t count = std::min(packs.size(), std::size_t(std::max(0, gear + more)));
    shown.insert(shown.end(), packs.end() - std::ptrdiff_t(count), packs.end());
  }
  return shown;
}

double ShopSystem::GetMaxCoinPriceIdx() {
  const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
  if (!cfg || !cfg->storeInfo) return 0;
  double highest = 0;
  for (const Product& product : InitShopArr(cfg->storeInfo->productInfos, cfg->storeCoinGear, cfg->storeGoldGear))
    if (!product->goods.empty() && product->goods[0]->type == int(Define::C_Common::GoodsInfoType::Gold))
      highest = std::max(highest, *product->price);
  return highest;
}

// Returns the place where a product is sold, such as the store. Of several places, returns the one with the lowest
// number.
ItemSceneID ShopSystem::JudgeItemSceneID(int itemID) {
  const Products found = GetShopArr([itemID](const ProductInfo& product) { return product.itemID == itemID; });
  const auto first = std::ranges::min_element(found, {}, [](const Product& product) { return *product->scene; });
  return first == found.end() ? ItemSceneID::None : ItemSceneID(*(*first)->scene);
}

msg::Sub<GachaCfg> ShopSystem::GetNiuDanJiCfg(double price) {
  const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
  if (!cfg || cfg->gachaCfg.empty()) return {};
  constexpr int kFirstCapsule = Define::C_Common::GoodsID::ShopGashapon_1,
                kLastCapsule = Define::C_Common::GoodsID::ShopGashapon_3;
  if (price >= kFirstCapsule && price <= kLastCapsule) {
    const auto place = price == std::floor(price) ? std::size_t(price) - kFirstCapsule : 0;
    return cfg->gachaCfg[std::min(place, cfg->gachaCfg.size() - 1)];
  }
  msg::Sub<GachaCfg> found = cfg->gachaCfg[0];
  for (const auto& capsule : cfg->gachaCfg)
    if (capsule->priceLimit.size() > 1 && capsule->priceLimit[0] < price && price <= capsule->priceLimit[1])
      found = capsule;
  return found;
}

// --- The piggy bank ---

bool ShopSystem::IsPigFull() {
  return std::ranges::any_of(GetModel<IPiggyBankModel>()->ProductInfos,
                             [](const auto& pig) { return pig->isReachMax == 1 && pig->type == 1; });
}
