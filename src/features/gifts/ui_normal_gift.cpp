#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/purchase_scenes.h"
#include "base/texts.h"
#include "features/gifts/gift_data.h"
#include "features/gifts/gift_events.h"
#include "features/gifts/gift_model.h"
#include "features/gifts/gift_products.h"
#include "features/gifts/gift_system.h"
#include "features/gifts/messages.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/key_badge.h"

using namespace PlatEvent;

// The controls that each look of the gift has.
class UINormalGiftCommon : public Component {
 public:
  Element<Button> BtnClose{*this, "BtnClose"}, BtnBuy{*this, "BtnBuy"};
  Element<Text> lCoin{*this, "lCoin"}, lMul{*this, "lMul"}, lPrice{*this, "lPrice"};
};

// The regular gift: a pack of coins whose content the server chooses. The panel's look changes every few days.
class UINormalGift : public PopBackView {
  Element<Node> root{*this, "root"};

  Ref<UINormalGiftCommon> controls_;
  IShopSystem::Product product_;
  int style_ = 1;

 public:
  UINormalGift() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override {
    constexpr int kFromHere = 1;
    style_ = GiftSystem::GetNormalGiftStyle();
    controls_ = mResLoader->Instantiate<UINormalGiftCommon>("UINormalGiftStyle" + std::to_string(style_), root.Get());
    if (Node* const shade = controls_->node->Find("Shade")) shade->SetActive(false);  // the panel has its own backdrop
    AddKeyBadge(*controls_->BtnBuy);
    controls_->BtnClose->Click([this] { ClickCloseButton(); });
    controls_->BtnBuy->Click([this] { GiftProducts::Buy(product_, "NormalGift", SceneOfPurchase()); });
    ShowPack();
    ReqGetRGPackInfo(kFromHere);
  }
  int SceneOfPurchase() { return Data<UINormalGiftData>()->zfSceneID + style_ - 1; }

  void OnListenEvent() override {
    Listen<RspGetRGPackInfoEvent>([this](const RspGetRGPackInfoEvent&) {
      constexpr int kGift = 13;
      ShowPack();
      ReportGiftAction(kGift, int(Data<UINormalGiftData>()->popScene), {product_}, style_);
    });
    Listen<RspNotifyPayResultEvent>([this](const RspNotifyPayResultEvent& event) {
      if (GetSystem<IShopSystem>()->JudgeItemSceneID(event.msg->itemId) == ItemSceneID::NormalGift) CloseSelf();
    });
  }
  void CloseButton() override { CloseSelf(); }

  void ShowPack() {
    constexpr int kDigits = 5;
    const auto pack = GiftModel::Instance().NormalGiftInfo;
    product_ = pack ? GiftProducts::Find(ItemSceneID::NormalGift, pack->showType) : nullptr;
    if (!product_) return;
    controls_->lPrice->SetText(GiftProducts::PriceOf(product_->price));
    controls_->lMul->SetText(TextOf(*pack->multi) + "X");
    for (const auto& goods : pack->goods)
      if (goods->type == Define::C_Common::GoodsCfgType::GOLD)
        controls_->lCoin->SetText(Coins::TransGoldByType(std::to_string(*goods->num), EGoldShowType::NotSep, kDigits));
  }
};
template const PanelClass& PanelOf<UINormalGift>();
