// When the store and its offers show by themselves.

#include "api/constants.h"
#include "api/panel_ids.h"
#include "api/sdk_system.h"
#include "api/signed.h"
#include "api/slot.h"
#include "api/storage.h"
#include "api/user.h"
#include "features/shop/capsules/capsules.h"
#include "features/shop/shop_system.h"
#include "protocol/PlatData.msg.h"
#include "ui/panels/layer_manager.h"

namespace LayerID = Define::C_Layer::LayerID;
using namespace Define::S_UIThemeUser;

namespace {

constexpr std::string_view kBindPopUI[] = {
    "UILobbyShop",   "UIPiggy",    "UIPiggyCouponPop",       "UIPiggySalePop",       "UIShopGashapon",
    "UIGashaponPop", "UIMultSell", "UIHalloweenPromoteShop", "UIHalloweenPromotePig"};

// Sales that are announced once a day; some share that day.
struct SaleRow {
  std::string_view panel, key;
  CLevel sale;
  int id;
};
constexpr SaleRow kSales[] = {
    {"UIPiggySalePop", UIPiggySalePop, CLevel::SavePromotion, LayerID::UIPiggySalePop},
    {"UIHalloweenPromotePig", UIPiggySalePop, CLevel::HalloweenPromotePig, LayerID::UIHalloweenPromotePig},
    {"UIHalloweenPromoteShop", UIShopSalePop, CLevel::HalloweenPromoteShop, LayerID::UIHalloweenPromoteShop},
    {"UIMultSell", UIShopSalePop, CLevel::MultSell, LayerID::UIMultSell},
};

template <class Storage>
bool IsOfAnotherDay(Storage& storage, std::string_view key, std::int64_t now) {
  const auto last = storage.template GetDataByIdOr<std::int64_t>(key);
  const auto dayOf = ISignedSystem::GetUnixDateTimeSeconds10;
  return ISignedSystem::DiffDays(dayOf(last), dayOf(now)) >= 1;
}

}  // namespace

std::span<const std::string_view> ShopSystem::BindUI() const { return kBindPopUI; }

void ShopSystem::RegisterToPopScene() {
  for (int scene = 1; scene < int(PopScene::Max); ++scene)
    PopSceneManager::Instance().RegisterPopJudge(PopScene(scene), *this);
}

bool ShopSystem::PopSceneCondition(PopScene popScene, std::string_view panel, int) {
  if (popScene == PopScene::Bankruptcy && panel == "UILobbyShop")
    return OpenBankruptcyShop(popScene, EnumShopLabel::Store);
  if (popScene == PopScene::Bankruptcy && panel == "UIPiggy") return OpenBankruptcyShop(popScene, EnumShopLabel::Piggy);
  if (popScene != PopScene::Login) return false;

  const Ref<IPlatModel> plat = GetModel<IPlatModel>();
  const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
  const std::int64_t now = GetSystem<ISDKSystem>()->GetServerTime();
  const auto capsules = plat->UserInfo() ? plat->UserInfo()->userGachaInfo : nullptr;
  if (panel == "UIPiggyCouponPop")
    return IsOfAnotherDay(*storage, PiggyCouponPop, now) &&
           std::exchange(GetModel<IShopModel>()->NotifyPiggyCoupon(), false) &&
           LayerManager::OpenPanel(LayerID::UIPiggyCouponPop);
  if (panel == "UIShopGashapon")
    return capsules && capsules->gochaLastPay >= 2 &&
           LayerManager::OpenPanel(LayerID::UIShopGashapon, UIShopGashaponData{.reLogin = true});
  if (panel == "UIGashaponPop")
    return capsules && capsules->gachaAB == 0 &&
           !plat->GetClientStatus(Define::C_Common::ClientStatusType::UIGashaponPop) &&
           LayerManager::OpenPanel(LayerID::UIGashaponPop);

  const auto sale = std::ranges::find(kSales, panel, &SaleRow::panel);
  const Ref<ICLevelSystem> activities = GetSystem<ICLevelSystem>();
  if (sale == std::end(kSales) || !IsOfAnotherDay(*storage, sale->key, now) || !activities->IsActiveOpen(sale->sale) ||
      now >= activities->CLevelEndTime(sale->sale))
    return false;
  storage->SetDataById(sale->key, now);
  return bool(LayerManager::OpenPanel(sale->id));
}

bool ShopSystem::OpenBankruptcyShop(PopScene popScene, EnumShopLabel page) {
  const Ref<IPlatModel> plat = GetModel<IPlatModel>();
  if (GetSystem<IFreeGameSystem>()->InFreeSpin()) return false;
  if (GetModel<IUserModel>()->Gold() >= GetSystem<IBetSystem>()->GetTotalBet(false)) return false;
  if (page == EnumShopLabel::Piggy && (!IsPigFull() || plat->PerformLevel() < plat->PlatCfg()->saveUnlockLv))
    return false;
  UILobbyShopData data;
  data.pickLabel = int(page);
  data.popScene = int(popScene);
  data.isIgnorePop = data.isWaitNextFamePop = true;
  return bool(LayerManager::OpenPanel(LayerID::UILobbyShop, data));
}
