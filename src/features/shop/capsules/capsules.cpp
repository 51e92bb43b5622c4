#include "features/shop/capsules/capsules.h"

#include "api/game_app.h"
#include "api/goods_ids.h"
#include "api/notify.h"
#include "api/payments.h"
#include "api/plat.h"
#include "api/purchase_scenes.h"
#include "api/report.h"
#include "api/sound.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "engine/resources.h"
#include "features/shop/shop_model.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "ui/coins/coins.h"

using namespace PlatEvent;
using Define::C_Common::GoodsInfoType;

msg::Sub<UserGachaInfo> Capsules::Offer() {
  const auto gachaInfo = GameApp::Interface().GetModel<IPlatModel>()->Section<UserGachaInfo>();
  return gachaInfo ? gachaInfo : msg::Sub<UserGachaInfo>(UserGachaInfo());
}

// Returns the capsules that are offered for the last pack bought. They depend on the pack's kind (`showType`).
IShopSystem::Product Capsules::Product() {
  const Ref<IShopSystem> shop = GameApp::Interface().GetSystem<IShopSystem>();
  const auto pack = shop->GetShopInfo(Offer()->gochaLastPay);
  const int kind = pack ? *pack->showType : 0;
  const auto found = shop->GetShopArr([kind](const ProductInfo& product) {
    return product.scene == int(ItemSceneID::Gacha) && product.showType == kind;
  });
  return found.empty() ? nullptr : found.front();
}

bool Capsules::Multiply(int pack) { return Offer()->gochaLastPay == pack && Product(); }

void Capsules::Buy(const IShopSystem::Product& product) {
  if (!product) return;
  const GameApp& game = GameApp::Interface();
  ShopModel::Instance().GachaID = product->itemID;
  game.GetSystem<ISoundSystem>()->PlaySound("hall_store_buy");
  game.GetSystem<IPayments>()->BuyShopItem(product, "ShopItem", Define::C_Report::ZFSceneID::HallShop);
}

// Returns the pack's coins, multiplied by `tenths` / 10, as text.
static std::string CoinsTimes(std::int64_t tenths) {
  return Coins::TransGoldValue(BoundedMul(*Capsules::Offer()->gachaLastCoin, tenths) / 10, 9);
}
std::string Capsules::MostCoins(const IShopSystem::Product& product) {
  const auto cfg = product ? GameApp::Interface().GetSystem<IShopSystem>()->GetNiuDanJiCfg(product->price) : nullptr;
  return CoinsTimes(cfg ? *cfg->highMul : 10);
}

// Returns the goods to show after a draw. The player receives twice the amounts that the server lists.
msg::Sub<RewardInfo> Capsules::Award(const Rsp_NotifyPayResult& turn, const msg::Sub<RewardInfo>& pack) {
  const auto reward = msg::Clone(*turn.rewardInfo);  // a copy, as others use the reply, too
  for (const auto& goods : reward->rewardGoods) goods->num = goods->num * 2;
  if (!pack) return reward;
  const auto things = msg::Clone(*pack);
  std::erase_if(things->rewardGoods, [](const auto& goods) { return goods->type == int(GoodsInfoType::Gold); });
  const auto all = GameApp::Interface().GetSystem<INotifySystem>()->MergeReward(reward, things);
  all->coin = Offer()->gachaLastCoin;
  return all;
}

std::string Capsules::Paid() { return FormatText("Paid: {0} are yours", CoinsTimes(10)); }

std::string Capsules::Times(double tenths, char sign) { return TextOf(tenths / 10) + sign; }

void CapsuleBall::Show(int tenths, char sign) {
  constexpr int kGood = 15, kBest = 20;
  ball->SetSprite(Resources::Load<Sprite>(tenths < kGood ? "egg_blue" : tenths < kBest ? "egg_pink" : "egg_gold"));
  mult->SetText(Capsules::Times(tenths, sign));
}
