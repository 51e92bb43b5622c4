#include "app/define/constants.h"
#include "app/interfaces/login.h"
#include "app/interfaces/net_cut.h"
#include "app/interfaces/social.h"
#include "app/panels/shared_panels.h"
#include "app/panels/system_view.h"
#include "sdk/net/net_work.h"
#include "startup/sdk/game_sdk.h"

// A question with two answers.
class UITip : public SystemView {
  Element<Text> lTitle{*this, "lTitle"}, lContent{*this, "lContent"}, lOkTip{*this, "BtnSure/lOkTip"},
      lCancelTip{*this, "BtnCancel/lCancelTip"};
  Element<Button> BtnSure{*this, "BtnSure"}, BtnCancel{*this, "BtnCancel"};

 public:
  UITip() { BNeedShowSound = true; }

 private:
  void OnOpen() override {
    const auto data = Data<UITipData>();
    lTitle->SetText(data->title);
    lContent->SetText(data->context);
    lOkTip->SetText(data->sureTip);
    lCancelTip->SetText(data->cancelTip);
  }
  void OnListenButton() override {
    BtnSure->Click([this] { Answer(Data<UITipData>()->sureClose); });
    BtnCancel->Click([this] { Answer(Data<UITipData>()->cancleClose); });
  }
  void Answer(UICloseBack callback) {
    if (callback) callback();
    CloseSelf();
  }
};
template const PanelClass& PanelOf<UITip>();

// The connection is lost. Its button leads back to the login.
class UINetTip : public AbstractView {
  Element<Text> text{*this, "text"};
  Element<Button> btnSure{*this, "btnSure"};

  void OnInit() override {
    text->SetText("The connection was lost. Please check your network and try again.");
    GetSystem<INetCutSystem>()->HideLoading();
  }
  void OnListenButton() override {
    btnSure->Click([this] {
      const auto data = Data<UINetTipData>();
      const UICloseBack callback = data->closeBack;
      GameSDK::Net().Close();
      if (Define::C_Common::IsEnterSocial) GetSystem<ISocialSystem>()->ExitSocial();
      if (data->tipType == Define::C_Common::LoginTip)
        CloseSelf();
      else
        GetSystem<ILoginSystem>()->BackReLogin();
      if (callback) callback();
    });
  }
};
template const PanelClass& PanelOf<UINetTip>();

// A notice of a table-wide game, which the player can switch off for the day.
class UISocialTip : public AbstractView {
  Element<Toggle> ToggleState{*this, "ToggleState"};
  Element<Button> btnClose{*this, "btnClose"};

  void OnListenButton() override {
    btnClose->Click([this] {
      if (const auto callback = Data<UISocialTipData>()->closeBack) callback(ToggleState->IsOn());
      CloseSelf();
    });
  }
};
template const PanelClass& PanelOf<UISocialTip>();
