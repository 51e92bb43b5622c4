#include "api/client_state.h"
#include "api/connection.h"
#include "api/game_app.h"
#include "api/level.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/panels/features.h"
#include "api/plat_net.h"
#include "api/player_flags.h"
#include "api/pop_scene.h"
#include "api/sdk_system.h"
#include "api/util.h"
#include "api/vip_model.h"
#include "app/lobby/ui_lobby_button.h"
#include "engine/templates.h"
#include "features/vip/messages.h"
#include "features/vip/panel_ids.h"
#include "features/vip/user_vip.h"
#include "player/plat/vip_gifts.h"
#include "protocol/PlatData/vip.msg.h"
#include "ui/feature_registry.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/fit_picture.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UINewVipInfo, PanelOf<class UINewVipInfo>},
    {LayerID::UINewVipIntroduce, PanelOf<class UINewVipIntroduce>},
    {LayerID::UINewVipTip, PanelOf<class UINewVipTip>},
    {LayerID::UIVipInfo, PanelOf<class UIVipInfo>},
    {LayerID::UIVipIntroduce, PanelOf<class UIVipIntroduce>},
    {LayerID::UIVipLvUp, PanelOf<class UIVipLvUp>},
};

static void ShowTier(UILobbyButton& button) {
  const auto vip = button.GetModel<IVipModel>()->VipInfo();
  Image& icon = button.OwnIcon();
  button.GetSystem<IUtilSystem>()->ShowUserVipImg(vip ? *vip->vipLv : 0, &icon, 1, KeepSize(icon));
}

// Announces the new VIP scheme once, to players who have used the old one.
static bool ShowNewTip(PopScene at) {
  constexpr auto kStatus = Define::C_Common::ClientStatusType::NewVipTip;
  const IArchitecture& game = GameApp::Interface();
  if (at != PopScene::Login || game.GetModel<IClientState>()->GetClientStatus(kStatus) ||
      !game.GetModel<IVipModel>()->IsNewVip())
    return false;
  game.GetNet<IPlatNet>()->ReqOperClientStatus(kStatus);
  return !game.GetSystem<ISDKSystem>()->IsNewUser() && LayerManager::OpenPanel(LayerID::UINewVipTip);
}

static constexpr PopUp kPopUps[] = {
    {35, LayerID::UINewVipTip, ShowNewTip},
};

namespace Vip {

void Add(FeatureRegistry& registry) {
  registry.Panels(kPanels);
  registry.PopUps(kPopUps);
  registry.Handlers(VipAnswers());
  registry.Button({.id = LobbyButton::Id::Vip,
                   .name = "VIP",
                   .badgeCount = VipGifts::Waiting,
                   .gate = LobbyButton::Gate::Open,
                   .open = [](const Node*) { GameApp::Interface().GetSystem<ILobbySystem>()->OpenVipInfo(); },
                   .decorate =
                       [](UILobbyButton& button) {
                         const auto show = [&button](const auto&) { ShowTier(button); };
                         ShowTier(button);
                         button.Listen<RspVipLevelUpEvent>(show);
                         button.Listen<RspGetPlatInfoEvent>(show);  // updates the tier after a reconnect
                       }});
  Templates::Add<UserVip>("UserVip");
}

}  // namespace Vip
