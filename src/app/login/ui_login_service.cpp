#include "api/sdk_system.h"
#include "ui/panels/system_view.h"

// Asks the player to accept the terms of use, before the first login.
class UILoginService : public AbstractView {
  Element<Button> BtnAgree{*this, "root/BtnAgree"}, BtnPrivacy{*this, "root/BtnPrivacy"};
  Elements<Button> BtnService{*this, "root/BtnService{}", 3};

  void OnListenButton() override {
    const Ref<ISDKSystem> sdk = GetSystem<ISDKSystem>();
    for (Element<Button>& button : BtnService) button->Click([sdk] { sdk->ShowUserContract(); });
    BtnPrivacy->Click([sdk] { sdk->ShowPrivacyPolicy(); });
    BtnAgree->Click([this, sdk] {
      sdk->SetPrivacyState(1);
      CloseSelf();
    });
  }
};
template const PanelClass& PanelOf<UILoginService>();
