// Pop-ups with news about the piggy bank. Each has a button that opens the piggy bank.

#include "api/activities.h"
#include "api/client_state.h"
#include "api/panels/sales.h"
#include "api/plat.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "api/remote_config.h"
#include "api/server_clock.h"
#include "api/shop.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "base/texts.h"
#include "features/shop/shop_model.h"
#include "protocol/PlatData/account.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/time_left_update.h"

static void OpenPiggyBank(bool isGuide = false) {
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyShop,
                          UILobbyShopData{.pickLabel = int(EnumShopLabel::Piggy), .isGuide = isGuide});
}

// Shows a coupon for the piggy bank that the player has received at login.
class UIPiggyCouponPop : public PopBackView {
  Element<::Text> Text{*this, "Text"};
  Element<Button> btn_claim{*this, "btn_claim"}, btn_close{*this, "btn_close"};

 public:
  UIPiggyCouponPop() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override {
    GetSystem<IStorageSystem>()->SetDataById(Define::S_UIThemeUser::PiggyCouponPop,
                                             GetSystem<IServerClock>()->GetServerTime());
    Text->SetText(TextOf(ShopModel::Instance().NewPiggyCouponValue) + "%");
  }
  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_claim->Click([this] { NavigateTo([] { OpenPiggyBank(); }); });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIPiggyCouponPop>();

// Announces a sale: for some days, both piggy banks pay more coins.
class UIPiggySalePop : public PopBackView {
  Element<Text> percent{*this, "percent"}, timeLabel{*this, "timeLabel"};
  Element<Button> btn_claim{*this, "btn_claim"}, btn_close{*this, "btn_close"};

 public:
  UIPiggySalePop() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override {
    const Ref<ICLevelSystem> activities = GetSystem<ICLevelSystem>();
    const double more = activities->GetDoublePiggyMultOf(CLevel::SavePromotion);
    percent->SetText(std::to_string(std::lround(more * 100)) + "%");
    timeLabel->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        activities->CLevelEndTime(CLevel::SavePromotion),
        [this](const std::string& text, std::chrono::seconds) { timeLabel->SetText("Ends in " + text); },
        [this] { timeLabel->SetText("END!"); });
  }
  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_claim->Click([this] { NavigateTo([] { OpenPiggyBank(); }); });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIPiggySalePop>();

// Explains the piggy bank. Its button opens the piggy bank, where new players get a guide.
class UIPiggyBankTips : public SystemView {
  Element<Button> CloseBtn{*this, "CloseBtn"}, GoBtn{*this, "GoBtn"};

 public:
  UIPiggyBankTips() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnListenButton() override {
    CloseBtn->Click([this] { ClickCloseButton(); });
    GoBtn->Click([this] {
      const bool isNew = GetModel<IPlatModel>()->UserInfo()->pbStatus & 1;
      CloseSelf();
      if (isNew && GetModel<IQHModel>()->GetNewPlayerGuideShow()) GetModel<IClientState>()->PiggyBankGuide(1);
      OpenPiggyBank(true);
    });
  }
  void CloseButton() override {
    CloseSelf();
    GetSystem<IPopUISystem>()->PopSceneUI(PopScene::CloseGuide);
  }
};
template const PanelClass& PanelOf<UIPiggyBankTips>();
