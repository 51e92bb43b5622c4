#include "api/constants.h"
#include "api/panel_ids.h"
#include "api/report.h"
#include "api/shop.h"
#include "base/texts.h"
#include "protocol/PlatData.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"

using namespace PlatEvent;
using namespace Define::C_Common;

// One pack at a small price, for the first purchase.
class UIFirstGift : public PopBackView {
  Element<Text> OldPrice{*this, "OldPrice"}, CurPrice{*this, "CurPrice"}, MultTxt{*this, "MultTxt"},
      CoinTxt{*this, "CoinTxt"}, DiaTxt{*this, "DiaTxt"}, VIPTxt{*this, "VIPTxt"};
  Element<Button> Buy{*this, "Buy"}, Info{*this, "Info"}, CloseBtn{*this, "CloseBtn"};

  IShopSystem::Product product_;
  static constexpr auto kName = "IceGift";
  static constexpr int kScene = Define::C_Report::ZFSceneID::HallBreakingIce;

 public:
  UIFirstGift() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override {
    constexpr std::string_view kTimes[] = {"16", "25", "50"};
    constexpr int kGift = 2;
    const auto data = Data<UIFirstGiftData>();
    const int tier = std::clamp(data->id, 1, int(std::size(kTimes)));
    const auto products = GetSystem<IShopSystem>()->GetShopArr([tier](const ProductInfo& product) {
      return product.scene == int(ItemSceneID::FGift) && product.showType == tier;
    });
    ReportGiftAction(kGift, int(data->popScene), products, 0);
    if (products.empty()) return;
    product_ = products.front();
    MultTxt->SetText(kTimes[tier - 1]);
    OldPrice->SetText("$" + TextOf(*product_->originPrice));
    CurPrice->SetText("$" + TextOf(*product_->price));
    for (const auto& goods : product_->goods) ShowGoods(*goods);
  }
  void ShowGoods(const Pro_GoodsInfo& goods) {
    constexpr int kDigits = 13;
    const auto written = [&](EGoldShowType form) {
      return Coins::TransGoldByType(std::to_string(*goods.num), form, kDigits);
    };
    if (goods.type == int(GoodsInfoType::Gold)) CoinTxt->SetText(written(EGoldShowType::Default));
    if (goods.type == int(GoodsInfoType::Diamond)) DiaTxt->SetText(written(EGoldShowType::NotScale));
    if (goods.type == int(GoodsInfoType::ShiWu) && goods.id == GoodsID::VIP)
      VIPTxt->SetText(written(EGoldShowType::NotScale));
  }

  void OnListenButton() override {
    CloseBtn->Click([this] { ClickCloseButton(); });
    Buy->Click([this] {
      if (product_) GetSystem<IShopSystem>()->BuyShopItem(product_, kName, kScene, {}, true);
    });
    Info->Click([this] {
      if (!product_) return;
      LayerManager::OpenPanel(
          Define::C_Layer::LayerID::GoodsInfoPopNormal,
          GoodsInfoPopNormalData{
              .goodsInfo = product_, .name = kName, .zfSceneId = kScene, .pro_Goods = product_->goods});
    });
  }
  void OnListenEvent() override {
    Listen<RspNotifyPayResultEvent>([this](const RspNotifyPayResultEvent& event) {
      if (GetSystem<IShopSystem>()->JudgeItemSceneID(event.msg->itemId) != ItemSceneID::FGift) return;
      GetNet<IPlatNet>()->ReqFristGift();  // it is offered no more
      CloseSelf();
    });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIFirstGift>();
