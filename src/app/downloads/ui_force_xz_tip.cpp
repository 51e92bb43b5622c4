#include "api/downloads.h"
#include "api/sdk_system.h"
#include "api/switches.h"
#include "ui/panels/abstract_view.h"

// There is a newer app. The player may go on without it, unless the server says that it is needed.
class UIForceXZTip : public AbstractView {
  Element<Button> BtnSure{*this, "BtnSure"}, BtnClose{*this, "BtnClose"};

  void OnInit() override {
    constexpr int kNeeded = 1;
    const auto cfg = GetModel<IQHModel>()->GetForceXZCfg();
    BtnClose->Show(!cfg || cfg->type != kNeeded);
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
