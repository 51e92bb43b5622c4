#include "api/remote_config.h"
#include "api/sdk_system.h"
#include "app/downloads/force_xz_tip.h"
#include "ui/panels/abstract_view.h"

// Tells the player that there is a newer version of the app. The server can make the update compulsory.
class UIForceXZTip : public AbstractView {
  Element<Button> BtnSure{*this, "BtnSure"}, BtnClose{*this, "BtnClose"};

  void OnInit() override {
    constexpr int kRequired = 1;
    const auto cfg = GetModel<IQHModel>()->GetForceXZCfg();
    BtnClose->Show(!cfg || cfg->type != kRequired);
  }
  void OnListenButton() override {
    BtnSure->Click([this] { GetSystem<ISDKSystem>()->GoToPlayStore(); });
    BtnClose->Click([this] {
      const auto goOn = std::exchange(Data<UIForceXZTipData>()->closeBack, nullptr);
      CloseSelf();
      if (goOn) goOn();
    });
  }
};
template const PanelClass& PanelOf<UIForceXZTip>();
