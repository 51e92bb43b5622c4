#include "api/panels/sales.h"
#include "api/plat_net.h"
#include "api/player_flags.h"
#include "api/sound.h"
#include "base/texts.h"
#include "features/shop/capsules/capsules.h"
#include "features/shop/messages.h"
#include "features/shop/shop_events.h"
#include "protocol/PlatData/products.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"

// Asks whether to leave the capsule machine without buying capsules. The pack of coins is already paid for.
class UIGashaponCheck : public SystemView {
  Element<Text> coinTxt{*this, "coinTxt"}, lPaid{*this, "lPaid"}, lOneMore{*this, "lOneMore"};
  Element<Button> btn_buy{*this, "btn_buy"}, btn_close{*this, "btn_close"};

 public:
  UIGashaponCheck() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override {
    const auto data = Data<UIGashaponCheckData>();
    coinTxt->SetText(Capsules::MostCoins(data->productInfo));
    lPaid->SetText(Capsules::Paid());
    btn_close->SetCaption(data->hasCoins ? "NO, THANKS" : "COLLECT");
    if (!data->productInfo) return;
    const std::string price = "$" + TextOf(*data->productInfo->price);
    btn_buy->SetCaption(price);
    lOneMore->SetText(FormatText("One more for {0} can make them", price));
  }
  void OnOpen() override { GetSystem<ISoundSystem>()->PlaySound("gachapom_win"); }
  void OnListenButton() override {
    btn_buy->Click([this] { Capsules::Buy(Data<UIGashaponCheckData>()->productInfo); });
    btn_close->Click([this] { ClickCloseButton(); });
  }
  // Declines the capsules. The panel closes after 3 seconds even without a reply.
  void CloseButton() override {
    constexpr double kAnswer = 3;
    for (const auto* const button : {&btn_buy, &btn_close}) (*button)->SetInteractable(false);
    ReqGachaCancel();
    After(kAnswer, [this] { SendCommand<Publish<RspGachaCancleEvent>>(); });
  }
  void OnListenEvent() override {
    Listen<CapsulesPaidEvent>([this](const CapsulesPaidEvent&) { CloseSelf(); });
    Listen<RspGachaCancleEvent>([this](const RspGachaCancleEvent&) { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIGashaponCheck>();

// Tells players that the store now has a capsule machine. Shown once.
class UIGashaponPop : public PopBackView {
  Element<Button> btn_close{*this, "btn_close"}, btn_go{*this, "btn_go"};

 public:
  UIGashaponPop() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnOpen() override { GetNet<IPlatNet>()->ReqOperClientStatus(Define::C_Common::ClientStatusType::UIGashaponPop); }
  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_go->Click([this] { NavigateTo([] { LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyShop); }); });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIGashaponPop>();
