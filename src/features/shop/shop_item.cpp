#include "features/shop/shop_item.h"

#include "api/activities.h"
#include "api/config_texts/shop.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/panels/sales.h"
#include "api/payments.h"
#include "api/plat.h"
#include "api/plat_system.h"
#include "api/product_model.h"
#include "api/purchase_scenes.h"
#include "api/report.h"
#include "api/shop.h"
#include "api/sound.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "engine/log.h"
#include "features/shop/coupon_views.h"
#include "features/shop/shop_model.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "startup/game_env.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/row_moves.h"
#include "ui/widgets/value_label.h"

using namespace PlatEvent;
using namespace Define::C_Common;

namespace {

constexpr int kDigits = 12;
constexpr auto kName = "ShopItem";
constexpr int kScene = Define::C_Report::ZFSceneID::HallShop;

std::string Whole(std::int64_t number) {
  return Coins::TransGoldByType(std::to_string(number), EGoldShowType::NotScale, kDigits);
}

}  // namespace

void ShopItem::OnListenButton() {
  const auto tell = [this] {
    LayerManager::OpenPanel(Define::C_Layer::LayerID::GoodsInfoPop, GoodsInfoPopData{.goodsInfo = productInfo_,
                                                                                     .name = kName,
                                                                                     .zfSceneId = kScene,
                                                                                     .icon = type->sprite,
                                                                                     .totalCoin = totalCoin_});
  };
  info->Click(tell);
  goodsBtn->Click(tell);
  buy->Click([this] {
    GetSystem<ISoundSystem>()->PlaySound("hall_store_buy");
    GetSystem<IPayments>()->BuyShopItem(productInfo_, kName, kScene);
  });
}

void ShopItem::OnListenEvent() {
  Listen<CLevelActiveEnterRefresh>([this](const CLevelActiveEnterRefresh&) {
    if (!productInfo_) return;
    UpdateMult();
    CheckClevel();
  });
}

void ShopItem::PlayAnim() {
  constexpr float kSwellScale = 1.07F, kGrowTime = 0.12F, kShrinkTime = 0.2F;
  // The card grows and shrinks but stays in place, so the player can press its button during the animation.
  Swell(*root, kSwellScale, kGrowTime, kShrinkTime);
}

// --- Price and amounts ---

bool ShopItem::IsCoins() const {
  return !productInfo_->goods.empty() && productInfo_->goods[0]->type == int(GoodsInfoType::Gold);
}

void ShopItem::InitGoods(const msg::Sub<ProductInfo>& info, const ShopProduct& product, bool bMaxPrice, int indent) {
  productInfo_ = info;
  bMaxPrice_ = bMaxPrice;
  indent_ = indent;
  saleIcon->Show(bMaxPrice);
  Shine->Show(bMaxPrice);
  UpdateMult();
  type->SetSprite(Resources::Load<Sprite>(product.iconUrl));
  price->SetText("$" + TextOf(*info->price));
  propID->Show(GameEnv::instance && !GameEnv::instance->isRelease());
  propID->SetText(std::to_string(*info->itemID));
  InitNiuDanJi();
  CheckClevel();
}

void ShopItem::UpdateMult() {
  CheckLotteryTickets();
  const double sale = GetSystem<ICLevelSystem>()->GetDoubleSellMult(IsCoins() ? 0 : 1, productInfo_->price);
  multIcon->Show(sale > 0);
  mult->SetText(TextOf(sale) + "X");
  totalmultIcon->Show(false);
  totalmultIcon_1->Show(false);
  for (const auto& goods : productInfo_->goods) {
    if (goods->type == int(GoodsInfoType::ShiWu) && goods->id == GoodsID::VIP)
      EXCount->SetText("+" + Whole(goods->num));
    if (goods->type == int(GoodsInfoType::Diamond)) ShowDiamonds(goods->num, sale);
    if (goods->type == int(GoodsInfoType::Gold)) ShowCoins(goods->num, sale);
  }
}

void ShopItem::ShowDiamonds(std::int64_t amount, double sale) {
  nCoupon->SetActive(false);
  oldCounts->Show(sale > 0);
  oldCounts->SetText("WAS " + Whole(amount));
  counts->SetText(Whole(sale > 0 ? BoundedAmount(double(amount) * sale) : amount));
}

void ShopItem::ShowCoins(std::int64_t amount, double sale) {
  const Ref<IPlatSystem> plat = GetSystem<IPlatSystem>();
  const double base = plat->GetBaseStoreAdd();
  const double rate = GetModel<IProductModel>()->GetGoldCostRate(*productInfo_);
  const std::int64_t before = GetModel<IProductModel>()->GetGoldBaseNum(*productInfo_);
  const std::string percent = ValueLabel(BoundedAmount(RoundEven(base * rate * 100)));
  (bMaxPrice_ ? totalmultIcon : totalmultIcon_1)->Show(base > 0);
  totalmult->SetText(percent);
  totalmult_1->SetText(percent);

  totalCoin_ = plat->GetTotalCoins(ItemSceneID::Shop, amount, productInfo_->price);
  if (indent_ == 0) indent_ = Coins::GetIndent(totalCoin_, kDigits);
  oldCounts->SetText("WAS " + Coins::GetNumberIndent(before, indent_));
  oldCounts->Show(totalCoin_ > amount);
  counts->SetText(Coins::GetNumberIndent(totalCoin_, indent_));
  LogInfo(
      FormatText("productInfo: itemId:{0},price:{1},baseNum:{2},totalmult:{3},originNum:{4},baseMul:{5},rate:{6},"
                 "lefttotalmult:{7},multX:{8}",
                 *productInfo_->itemID, *productInfo_->price, amount,
                 plat->GetTotalStoreAdd(ItemSceneID::Shop, 0, productInfo_->price), before, base, rate, percent, sale));
  ShowCoupon(amount);
}

// --- The active coupon ---

void ShopItem::ShowCoupon(std::int64_t amount) {
  constexpr float kEntryTime = 0.5F, kFadeTime = 1, kRollTime = 0.7F;
  if (couponComes_) couponComes_->Kill();
  const auto storeData = GetModel<IPlatModel>()->Section<UserStoreDataE>();
  const int inEffect = storeData ? *storeData->couponEffectSubPropID : -1;
  const auto coupon = GetModel<IGoodsModel>()->GetExpireProp(int(PropId::COUPON), inEffect);
  const bool isNew = ShopModel::Instance().IsShowAnimCoupon;
  nCoupon->SetActive(false);
  if (!coupon || !GetModel<IShopModel>()->IsShowCoupon()) return;
  Ref<UICouponFlag> flag = nCoupon->GetBelow<UICouponFlag>(Inactive::Include);
  if (!flag) flag = mResLoader->Instantiate<UICouponFlag>("UICouponFlag", nCoupon.Get());
  if (!flag) return;
  flag->Show(*coupon->extInt);
  nCoupon->SetActive(true);
  CanvasGroup* const group = flag->node->GetOrAdd<CanvasGroup>();
  group->alpha = 0;
  const auto roll = [this, isNew] {
    if (!isNew) return;
    Coins::ShowCoinAnimation(*counts, 0, totalCoin_, {}, EGoldShowType::Default, kDigits, indent_, kRollTime);
  };
  if (isNew) {
    constexpr bool kWithoutIt = true;
    counts->SetText(Coins::GetNumberIndent(
        GetSystem<IPlatSystem>()->GetTotalCoins(ItemSceneID::Shop, amount, productInfo_->price, kWithoutIt), indent_));
  }
  couponComes_ = Sequence(*this)
                     ->AppendInterval(kEntryTime)
                     ->Append(FadeTo(*group, 1, kFadeTime))
                     ->InsertCallback(kEntryTime + 0.2F, roll);
}

// --- Additional goods ---

// Adds lottery tickets to the pack's goods while a lottery gives tickets for purchases.
void ShopItem::CheckLotteryTickets() {
  constexpr int kEarning = 1;
  const Ref<ICLevelSystem> activities = GetSystem<ICLevelSystem>();
  const auto info = activities->CLevelInfo<UserLLotteryData>(CLevel::Lottery);
  const auto cfg = activities->CLevelCfg<ActiveLLotteryCfg>(CLevel::Lottery);
  const bool earns =
      activities->IsActiveOpen(CLevel::Lottery) && info && info->progress == kEarning && cfg && cfg->pur > 0;
  const std::int64_t tickets = earns ? BoundedAmount((float(*productInfo_->price) + 0.01F) / float(*cfg->pur)) : 0;
  auto& props = productInfo_->props;
  std::erase_if(props, [](const auto& goods) { return goods->type == GoodsCfgType::Lottery; });
  if (tickets > 0) props.push_back(GoodsCfg{.type = GoodsCfgType::Lottery, .num = tickets});
}

void ShopItem::InitNiuDanJi() {
  const auto capsules = GetModel<IPlatModel>()->Section<UserGachaInfo>();
  const auto cfg = GetSystem<IShopSystem>()->GetNiuDanJiCfg(productInfo_->price);
  const bool has = capsules && capsules->gachaAB != 1 && IsCoins() && cfg;
  niudanji->SetActive(has);
  if (!has) return;
  constexpr std::string_view kBalls[] = {"egg_blue", "egg_pink", "egg_gold"};
  const auto ball = std::size_t(std::clamp(int(*cfg->ballLv), 1, int(std::size(kBalls)))) - 1;
  capsule->SetSprite(Resources::Load<Sprite>(kBalls[ball]));
  capsuleMult->SetText(std::to_string(cfg->highMul / 10) + "x");
}

void ShopItem::CheckClevel() {
  const bool isOpen = GetSystem<ICLevelSystem>()->IsActiveOpen(CLevel::Clevel_wheel);
  if (isOpen && !wheel_) wheel_ = mResLoader->Instantiate("Clevel_wheel", Clevel.Get());
  Clevel->SetActive(isOpen);
}
