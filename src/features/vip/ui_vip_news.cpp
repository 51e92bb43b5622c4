#include "api/lobby.h"
#include "api/report.h"
#include "api/slot.h"
#include "api/util.h"
#include "api/vip_model.h"
#include "protocol/PlatData/vip.msg.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/fit_picture.h"

namespace Click = Define::C_Report::ClickAction;

// Announces the new VIP club, once for each player.
class UINewVipTip : public PopBackView {
  Element<Button> BtnGo{*this, "BtnGo"}, BtnClose{*this, "BtnClose"};

 public:
  UINewVipTip() { NeedOpenAnim = BShowMask = true; }

 private:
  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    BtnGo->Click([this] {
      GetSystem<IReportSystem>()->ReportClickAction(Click::NewVipCheck);
      NavigateTo([this] { GetSystem<ILobbySystem>()->OpenVipInfo(); });
    });
  }
  void OnInit() override { GetSystem<IReportSystem>()->ReportClickAction(Click::NewVipTip); }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UINewVipTip>();

// Announces the player's new VIP tier.
class UIVipLvUp : public SystemView {
  Element<Image> Icon{*this, "Icon"};
  Element<Button> Go{*this, "Button"};
  bool canClick_ = false;

 public:
  UIVipLvUp() { NeedOpenAnim = BShowMask = BNeedShowSound = true; }

 private:
  void OnListenButton() override {
    Go->Click([this] {
      if (!canClick_) return;
      GetSystem<ILobbySystem>()->OpenVipInfo();
      CloseSelf();
    });
  }
  void OnInit() override {
    constexpr double kShowTime = 1;
    const auto vip = GetModel<IVipModel>()->VipInfo();
    GetSystem<IUtilSystem>()->ShowUserVipImg(vip ? *vip->vipLv : 0, Icon.Get(), 1, KeepSize(*Icon));
    After(kShowTime, [this] { canClick_ = true; });
  }
};
template const PanelClass& PanelOf<UIVipLvUp>();
