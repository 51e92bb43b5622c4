#include "api/lobby_model.h"
#include "api/lobby_modules.h"
#include "api/login.h"
#include "api/panels/game.h"
#include "engine/templates.h"
#include "features/lobby/bonus/egg_shells.h"
#include "features/lobby/lobby_model.h"
#include "features/lobby/lobby_skins.h"
#include "features/lobby/lobby_system.h"
#include "features/lobby/messages.h"
#include "features/lobby/panel_ids.h"
#include "features/lobby/profile/avatars.h"
#include "features/lobby/profile/choose_item.h"
#include "features/lobby/profile/version_button.h"
#include "features/lobby/ui_lobby_bottom.h"
#include "features/lobby/ui_lobby_buy.h"
#include "features/lobby/user_head.h"
#include "ui/feature_registry.h"
#include "ui/panels/layer_manager.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::MissionUnlockTip, PanelOf<class MissionUnlockTip>},
    {LayerID::UIBonusWheel, PanelOf<class UIBonusWheel>},
    {LayerID::UILobby, PanelOf<class UILobby>},
    {LayerID::UILobbyChoiceLocation, PanelOf<class UILobbyChoiceLocation>},
    {LayerID::UILobbyBonus, PanelOf<class UILobbyBonus>},
    {LayerID::UILobbyBonusEgg, PanelOf<class UILobbyBonusEgg>},
    {LayerID::UILobbyBonusReward, PanelOf<class UILobbyBonusReward>},
    {LayerID::UILobby_LaoHuJi, PanelOf<class UILobby_LaoHuJi>},
    {LayerID::UILobbySliderBar, PanelOf<class UILobbySliderBar>},
    {LayerID::UILobbyUserInfo, PanelOf<class UILobbyUserInfo>},
    {LayerID::UIRateStar, PanelOf<class UIRateStar>},
    {LayerID::UIRateUS, PanelOf<class UIRateUS>},
    {LayerID::UISet, PanelOf<class UISet>},
    {LayerID::UIUserInfoChoose, PanelOf<class UIUserInfoChoose>},
    {LayerID::UIUserInfoRename, PanelOf<class UIUserInfoRename>},
    {LayerID::UIVersionTip, PanelOf<class UIVersionTip>},
};

template <int panel>
static void Open(const Node*) {
  LayerManager::OpenPanel(panel);
}

namespace Lobby {

void Add(FeatureRegistry& registry) {
  registry.System<ILobbySystem, LobbySystem>();
  registry.Model<ILobbyModel, LobbyModel>();
  registry.Panels(kPanels);
  registry.Handlers(LobbyAnswers());
  registry.Button({.id = LobbyButton::Id::Set, .gate = LobbyButton::Gate::Open, .open = Open<LayerID::UISet>});
  registry.Button({.id = LobbyButton::Id::SliderBar, .open = Open<LayerID::UILobbySliderBar>});
  registry.Button({.id = LobbyButton::Id::BonusGame, .open = Open<LayerID::UILobbyBonus>});
  registry.Button({.id = LobbyButton::Id::LoginBind,
                   .open = [](const Node*) { LayerManager::OpenPanel(LayerID::UILoginBind, UILoginBindData{}); }});
  AddVersionButton(registry);
  AddEggShells();
  AddAvatars();
  AddLobbySkins();
  Templates::Add<UserHead>("UserHead");
  Templates::Add<ChooseHead>("ChooseHead");
  Templates::Add<ChooseFrame>("ChooseFrame");
  Templates::Add<ChooseTheme>("ChooseTheme");
  Templates::Add<UILobbyBuy>("UILobbyBuy");
  Templates::Add<SeasonBottom>("UIChrisLobbyBottom");
  Templates::Add<SeasonBottom>("UIChunJieLobbyBottom");
  Templates::Add<SeasonBottom>("UIHalloweenLobbyBottom");
}

}  // namespace Lobby
