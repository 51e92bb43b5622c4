#include "api/constants.h"
#include "api/login.h"
#include "api/net_cut.h"
#include "api/social.h"
#include "api/tips.h"
#include "sdk/net/net_work.h"
#include "startup/sdk/game_sdk.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/grow_with_text.h"

// Asks the player a question with two buttons.
class UITip : public SystemView {
  Element<Text> lTitle{*this, "lTitle"}, lContent{*this, "lContent"};
  Element<Button> BtnSure{*this, "BtnSure"}, BtnCancel{*this, "BtnCancel"};
  Element<Text> lOkTip{*this, "BtnSure/lOkTip"}, lCancelTip{*this, "BtnCancel/lCancelTip"};

 public:
  UITip() { BNeedShowSound = NeedOpenAnim = true; }

 private:
  void OnOpen() override {
    const auto data = Data<UITipData>();
    lTitle->SetText(data->title);
    lContent->SetText(data->context);
    lOkTip->SetText(data->sureTip);
    lCancelTip->SetText(data->cancelTip);
    GrowWithText(*lContent, {420, 1200});
  }
  void OnListenButton() override {
    BtnSure->Click([this] { CloseSelf(std::exchange(Data<UITipData>()->sureClose, nullptr)); });
    BtnCancel->Click([this] { CloseSelf(std::exchange(Data<UITipData>()->cancleClose, nullptr)); });
  }
};
template const PanelClass& PanelOf<UITip>();

// Tells the player that the connection is lost. The button leads back to the login.
class UINetTip : public AbstractView {
  Element<Text> lTitle{*this, "lTitle"}, text{*this, "text"};
  Element<Button> btnSure{*this, "btnSure"};

 public:
  UINetTip() { NeedStopSpin = true; }

 private:
  void OnInit() override {
    const Ref<INetCutSystem> watch = GetSystem<INetCutSystem>();
    const auto data = Data<UINetTipData>();
    if (!watch->HasDiskSpace()) {
      lTitle->SetText("STORAGE FULL");
      text->SetText("This device has no room left. Your coins are safe. Please free some space and try again.");
    } else if (!data->text.empty()) {
      lTitle->SetText(data->title);
      text->SetText(data->text);
    } else {
      text->SetText("The connection was lost. Please check your network and try again.");
    }
    watch->HideLoading();
  }
  void OnListenButton() override {
    btnSure->Click([this] { Leave(); });
  }
  // Leads back to the login, which takes a moment. The button is disabled, since a second press would log the player in
  // twice.
  void Leave() {
    btnSure->SetInteractable(false);
    GameSDK::Net().Close();
    if (Define::C_Common::IsEnterSocial) GetSystem<ISocialSystem>()->ExitSocial();
    if (Data<UINetTipData>()->tipType == Define::C_Common::LoginTip) return CloseSelf();
    GetSystem<ILoginSystem>()->BackReLogin();
    CallBack();  // called already here, since the panel is closed only later, by the login
  }
  void OnClose() override { CallBack(); }
  void CallBack() {
    if (const auto call = std::exchange(Data<UINetTipData>()->closeBack, nullptr)) call();
  }
};
template const PanelClass& PanelOf<UINetTip>();

// A notice about a game that all players at a machine play together. The player can switch off such notices for a day.
class UISocialTip : public AbstractView {
  Element<Toggle> ToggleState{*this, "ToggleState"};
  Element<Button> btnClose{*this, "btnClose"};

  void OnListenButton() override {
    btnClose->Click([this] { CloseSelf(); });
  }
  void OnClose() override {
    if (const auto call = std::exchange(Data<UISocialTipData>()->closeBack, nullptr)) call(ToggleState->IsOn());
  }
};

void OpenSocialTip(UISocialTipData data) { UIKit::OpenPanel<UISocialTip>(UILevel::SocialUI, std::move(data)); }
