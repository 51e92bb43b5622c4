#include "api/goods.h"
#include "api/lobby_modules.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/remote_config.h"
#include "api/report.h"
#include "api/sdk_system.h"
#include "engine/log.h"
#include "features/lobby/panel_ids.h"
#include "features/lobby/profile/version_button.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/independent.msg.h"
#include "ui/feature_registry.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"

// Tells the player that the store has a newer version, and that an update is rewarded with coins.
class UIVersionTip : public SystemView {
  Element<Text> lTip{*this, "lTip"}, count{*this, "Gold/ContentValue"};
  Element<Image> icon{*this, "Gold/ContentIcon"};
  Element<Button> BtnSure{*this, "BtnSure"}, BtnClose{*this, "BtnClose"};

  void OnInit() override {
    constexpr int kCoins = 1;
    constexpr float kIcon = 0.6F;
    MarkNewsSeen(LobbyButton::Id::VersionTip);
    lTip->SetText(GetModel<IQHModel>()->GetVersionTipCfg().tip);
    const auto indepCfg = GetModel<IPlatConfig>()->Section<PlatEvent::IndependentCfg>();
    const std::int64_t coins = indepCfg ? std::int64_t(*indepCfg->updateVerCoin) : 0;
    GetSystem<IGoodsSystem>()->ShowGoodsInfo({.type = kCoins, .num = coins},
                                             {.image = icon, .lCount = count, .imageScale = kIcon});
  }
  void CloseButton() override { CloseSelf(); }

  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    BtnSure->Click([this] {
      constexpr int kOfPlatform = 1;
      const int version = GetModel<IQHModel>()->GetVersionTipCfg().platVer;
      GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::VerTipClickGo);
      LogInfo("new platVer:" + std::to_string(version));
      GetNet<IPlatNet>()->ReqSendClientVer(version, kOfPlatform);
      GetSystem<ISDKSystem>()->GoToPlayStore();
    });
  }
};
template const PanelClass& PanelOf<UIVersionTip>();

void AddVersionButton(FeatureRegistry& registry) {
  registry.Button({.id = Define::C_UILobby::LobbyBtnIDEnum::VersionTip,
                   .name = "Version Update",
                   .news = NewsOfToday,
                   .open = [](const Node*) {
                     GameApp::Interface().GetSystem<IReportSystem>()->ReportClickAction(
                         Define::C_Report::ClickAction::VerTipClickEntry);
                     LayerManager::OpenPanel(Define::C_Layer::LayerID::UIVersionTip);
                   }});
}
