#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/panels/sales.h"
#include "api/plat.h"
#include "api/plat_system.h"
#include "api/pop_scene.h"
#include "api/product_model.h"
#include "api/purchase_scenes.h"
#include "api/report.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "features/gifts/gift_data.h"
#include "features/gifts/gift_products.h"
#include "features/gifts/gift_system.h"
#include "features/gifts/messages.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/key_badge.h"

using namespace PlatEvent;
using namespace Define::C_Common;

namespace {

constexpr auto kName = "BrokeGift";
constexpr int kScene = Define::C_Report::ZFSceneID::HallBrokeGift;

msg::Sub<ExpireProp> CouponInEffect() {
  const GameApp& game = GameApp::Interface();
  const auto storeData = game.GetModel<IPlatModel>()->Section<UserStoreDataE>();
  if (!game.GetModel<IShopModel>()->IsShowCoupon() || !storeData) return {};
  return game.GetModel<IGoodsModel>()->GetExpireProp(int(PropId::COUPON), storeData->couponEffectSubPropID);
}

}  // namespace

// One of the rescue packs: its coins, and for comparison the coins for the same price at the rate of the store's
// smallest pack.
class UIBrokeGiftItem : public Component {
 public:
  int Indent() const { return indent_; }  // unit in which the coins are shown, such as thousands
  // `indent`: the unit of the coins; 0: one that fits the amount
  void Show(const IShopSystem::Product& product, int indent) {
    constexpr int kMaxLength = 10;
    product_ = product;
    const GameApp& game = GameApp::Interface();
    std::int64_t coins = 0;
    for (const auto& goods : product->goods)
      if (goods->type == int(GoodsInfoType::Gold)) coins = goods->num;
    totalCoin_ = game.GetSystem<IPlatSystem>()->GetTotalCoins(ItemSceneID::BrokeGift, coins, product->price);
    indent_ = indent != 0 ? indent : Coins::GetIndent(totalCoin_, kMaxLength);
    lOri->SetText(Coins::GetNumberIndent(game.GetModel<IProductModel>()->GetGoldBaseNum(*product), indent_));
    spLine->SetSize({lOri->PreferredWidth() + 10, spLine->Size().y});
    lNum->SetText(Coins::GetNumberIndent(totalCoin_, indent_));
    lPrice->SetText(GiftProducts::PriceOf(product->price));
    const double rate = game.GetModel<IProductModel>()->GetBaseGoldRate(totalCoin_, product->price);
    lRate->SetText(TextOf(RoundEven(rate, 1)) + "X");
    const auto coupon = CouponInEffect();
    spCoupon->SetActive(bool(coupon));
    if (coupon) lCouponMult->SetText(std::to_string(*coupon->extInt) + "%");
  }

 private:
  void OnWake() override {
    BtnZF->Click([this] { GiftProducts::Buy(product_, kName, kScene); });
    BtnInfo->Click([this] {
      LayerManager::OpenPanel(Define::C_Layer::LayerID::GoodsInfoPop, GoodsInfoPopData{.goodsInfo = product_,
                                                                                       .name = kName,
                                                                                       .zfSceneId = kScene,
                                                                                       .icon = spGold->sprite,
                                                                                       .totalCoin = totalCoin_});
    });
  }

  Element<Image> spGold{*this, "spGold"};
  Element<Text> lNum{*this, "lNum"}, lOri{*this, "lOri"}, lRate{*this, "lRate"}, lPrice{*this, "lPrice"},
      lCouponMult{*this, "lCouponMult"};
  Element<Node> spLine{*this, "spLine"}, spCoupon{*this, "spCoupon"};
  Element<Button> BtnZF{*this, "BtnZF"}, BtnInfo{*this, "BtnInfo"};

  IShopSystem::Product product_;
  std::int64_t totalCoin_ = 0;
  int indent_ = 0;
};

// Offers three packs to a player without coins. Buying all three at once is cheaper. If the player refuses the packs,
// larger ones follow.
class UIBrokeGift : public PopBackView {
  Element<Button> BtnClose{*this, "BtnClose"}, BtnAll{*this, "BtnAll"};
  Element<Text> lPrice{*this, "BtnAll/lPrice"};
  Element<Node> nCoupon{*this, "nCoupon"};
  Elements<UIBrokeGiftItem> packs{*this, "Pack{}", 3};

  IShopSystem::Product all_;

 public:
  UIBrokeGift() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override {
    constexpr int kGift = 45;
    ReportGiftAction(kGift, int(PopScene::Bankruptcy), {}, 0);
    ShowPacks();
    AddKeyBadge(*BtnAll);
    mResLoader->Instantiate("UIShopCouponEntry", nCoupon.Get());
  }
  void ShowPacks() {
    const auto gear = GiftSystem::GetBrokenPackCfg();
    const Ref<IShopSystem> shop = GetSystem<IShopSystem>();
    const auto product = [&](int place) {
      return gear && place < int(gear->brokenPack.size()) ? shop->GetShopInfo(gear->brokenPack[place]->itemID)
                                                          : nullptr;
    };
    for (int i = 0; i < packs.Count(); ++i) {
      const auto pack = product(i);
      packs[i]->node->SetActive(bool(pack));
      if (pack) packs[i]->Show(pack, i > 0 ? packs[0]->Indent() : 0);
    }
    all_ = product(packs.Count());
    BtnAll->Show(bool(all_));
    if (all_) lPrice->SetText(GiftProducts::PriceOf(all_->price));
  }

  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    BtnAll->Click([this] { GiftProducts::Buy(all_, kName, kScene); });
  }
  void OnListenEvent() override {
    Listen<StoreGainChangeEvent>([this](const StoreGainChangeEvent&) { ShowPacks(); });
    Listen<RspNotifyPayResultEvent>([this](const RspNotifyPayResultEvent& event) {
      if (GetSystem<IShopSystem>()->JudgeItemSceneID(event.msg->itemId) == ItemSceneID::BrokeGift) CloseButton();
    });
  }
  void CloseButton() override {
    ReqCloseBrokenPack();
    CloseSelf();
  }
};
template const PanelClass& PanelOf<UIBrokeGift>();
