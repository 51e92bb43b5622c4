#include "api/activities.h"
#include "api/config_texts/jackpots.h"
#include "api/config_texts/shop.h"
#include "api/goods.h"
#include "api/lobby_model.h"
#include "api/panels/sales.h"
#include "api/payments.h"
#include "api/plat_net.h"
#include "api/plat_system.h"
#include "api/pop_scene.h"
#include "api/product_model.h"
#include "api/purchase_scenes.h"
#include "api/report.h"
#include "api/shop.h"
#include "api/sound.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "engine/resources.h"
#include "features/promotions/jackpot_tiers.h"
#include "features/promotions/panel_ids.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/key_badge.h"
#include "ui/widgets/value_label.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

constexpr int kDigits = 9;
constexpr CLevel kKind = CLevel::RepeatWin;
enum class Answer { Keeps = 1, GivesUp = 2 };

void SendAnswer(Answer answer) {
  GameApp::Interface().GetNet<IPlatNet>()->ReqActiveSend(
      int(kKind), msg::Serialize(RepeatWinSend{.stashCoinSave = std::int32_t(answer)}));
}

}  // namespace

// Offers a pack from the store that also pays the player's last win again.
class UIRepeatWin : public PopBackView {
  Element<Text> percent{*this, "percent"}, coin_up{*this, "coin_up"}, coin_down{*this, "coin_down"};
  Element<Button> btn_buy{*this, "btn_buy"}, btn_benefit{*this, "btn_benefit"}, btn_close{*this, "btn_close"};
  Element<Image> typeIcon{*this, "typeIcon"};
  Element<Node> nCoupon{*this, "nCoupon"};

  IShopSystem::Product product_;
  std::int64_t totalCoin_ = -1;

 public:
  UIRepeatWin() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override {
    constexpr int kGift = 53;
    const auto standing = JackpotTiers::PlayerDataOf(kKind);
    coin_up->SetText(Coins::TransGoldValue(standing->stashCoin, kDigits));
    product_ = GetSystem<IShopSystem>()->GetShopInfo(standing->storeRecomID);
    ReportGiftAction(kGift, int(PopScene::SpinFinish), {}, 0);
    btn_buy->Show(bool(product_));
    btn_benefit->Show(bool(product_));
    if (product_) ShowPack();
    if (product_) mResLoader->Instantiate("UIShopCouponEntry", nCoupon.Get());
    AddKeyBadge(*btn_buy);
  }
  void ShowPack() {
    const Ref<IPlatSystem> plat = GetSystem<IPlatSystem>();
    const std::int64_t coins = product_->goods.empty() ? 0 : *product_->goods[0]->num;
    totalCoin_ = plat->GetTotalCoins(ItemSceneID::Shop, coins, product_->price);
    coin_down->SetText(Coins::TransGoldValue(totalCoin_, kDigits));
    const double rate = plat->GetBaseStoreAdd() * GetModel<IProductModel>()->GetGoldCostRate(*product_);
    percent->SetText(ValueLabel(BoundedAmount(RoundEven(rate * 100))));
    btn_buy->SetCaption("$" + TextOf(*product_->price));
    const auto& looks = GetModel<ILobbyModel>()->GetShopConfig();
    if (const auto look = looks.find(product_->itemID); look != looks.end())
      typeIcon->SetSprite(Resources::Load<Sprite>(look->second.iconUrl));
  }

  void OnListenButton() override {
    btn_buy->Click([this] {
      GetSystem<ISoundSystem>()->PlaySound("hall_store_buy");
      GetSystem<IPayments>()->BuyShopItem(product_, "ShopItem", Define::C_Report::ZFSceneID::HallRepeatWin);
    });
    btn_benefit->Click([this] {
      LayerManager::OpenPanel(LayerID::GoodsInfoPop,
                              GoodsInfoPopData{.goodsInfo = product_,
                                               .name = "ShopItem",
                                               .zfSceneId = Define::C_Report::ZFSceneID::HallShop,
                                               .icon = typeIcon->sprite,
                                               .needShowBuyBtn = false,
                                               .totalCoin = totalCoin_});
    });
    btn_close->Click([this] { ClickCloseButton(); });
  }
  void OnListenEvent() override {
    Listen<StoreGainChangeEvent>([this](const StoreGainChangeEvent&) {
      if (product_) ShowPack();
    });
    Listen<RspNotifyPayResultEvent>([this](const RspNotifyPayResultEvent& event) {
      if (!product_ || event.msg->itemId != product_->itemID) return;
      SendAnswer(Answer::Keeps);
      CloseSelf();
    });
  }
  void CloseButton() override {
    LayerManager::OpenPanel(LayerID::UIRepeatWinCheck);
    CloseSelf();
  }
};
template const PanelClass& PanelOf<UIRepeatWin>();

// Asks for confirmation if the player declines the offer that pays the last win again.
class UIRepeatWinCheck : public SystemView {
  Element<Text> coin_up{*this, "coin_up"};
  Element<Button> btn_buy{*this, "btn_buy"}, btn_cancle{*this, "btn_cancle"};
  int pack_ = 0;  // ID of the pack whose purchase pays the last win again

 public:
  UIRepeatWinCheck() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override {
    const auto standing = JackpotTiers::PlayerDataOf(kKind);
    coin_up->SetText(Coins::TransGoldValue(standing->stashCoin, kDigits));
    pack_ = standing->storeRecomID;
  }
  // Closes this panel if the pack is paid after all: the payment may have begun before this panel opened.
  void OnListenEvent() override {
    Listen<RspNotifyPayResultEvent>([this](const RspNotifyPayResultEvent& event) {
      if (event.msg->itemId != pack_) return;
      SendAnswer(Answer::Keeps);
      CloseSelf();
    });
  }
  void OnListenButton() override {
    btn_cancle->Click([this] { ClickCloseButton(); });
    btn_buy->Click([this] {
      CloseSelf();
      LayerManager::OpenPanel(LayerID::UIRepeatWin);
    });
  }
  void CloseButton() override {
    CloseSelf();
    SendAnswer(Answer::GivesUp);
  }
};
template const PanelClass& PanelOf<UIRepeatWinCheck>();
