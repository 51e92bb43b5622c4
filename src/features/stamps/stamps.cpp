#include "api/client_state.h"
#include "api/game_app.h"
#include "api/lobby_modules.h"
#include "api/panels/features.h"
#include "api/plat_net.h"
#include "api/player_flags.h"
#include "api/pop_scene.h"
#include "engine/templates.h"
#include "features/stamps/messages.h"
#include "features/stamps/panel_ids.h"
#include "features/stamps/stamp_item.h"
#include "features/stamps/stamp_system.h"
#include "features/stamps/stamp_tool.h"
#include "ui/feature_registry.h"
#include "ui/panels/layer_manager.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIStamp, PanelOf<class UIStamp>},
    {LayerID::UIStampAlbum, PanelOf<class UIStampAlbum>},
    {LayerID::UIStampBagGuide, PanelOf<class UIStampBagGuide>},
    {LayerID::UIStampBook, PanelOf<class UIStampBook>},
    {LayerID::UIStampBookGuide, PanelOf<class UIStampBookGuide>},
    {LayerID::UIStampChallenge, PanelOf<class UIStampChallenge>},
    {LayerID::UIStampCollectAward, PanelOf<class UIStampCollectAward>},
    {LayerID::UIStampCollectDialog, PanelOf<class UIStampCollectDialog>},
    {LayerID::UIStampCollection, PanelOf<class UIStampCollection>},
    {LayerID::UIStampExChangeDialog, PanelOf<class UIStampExChangeDialog>},
    {LayerID::UIStampGuide, PanelOf<class UIStampGuide>},
    {LayerID::UIStampGuide1, PanelOf<class UIStampGuide1>},
    {LayerID::UIStampGuide2, PanelOf<class UIStampGuide2>},
    {LayerID::UIStampGuide3, PanelOf<class UIStampGuide3>},
    {LayerID::UIStampHistory, PanelOf<class UIStampHistory>},
    {LayerID::UIStampItem, PanelOf<class UIStampItem>},
    {LayerID::UIStampMagicExchangeDialog, PanelOf<class UIStampMagicExchangeDialog>},
    {LayerID::UIStampMagicGuide, PanelOf<class UIStampMagicGuide>},
    {LayerID::UIStampMagicSelectDialog, PanelOf<class UIStampMagicSelectDialog>},
    {LayerID::UIStampPrizes, PanelOf<class UIStampPrizes>},
    {LayerID::UIStampRoundFull, PanelOf<class UIStampRoundFull>},
    {LayerID::UIStampRules, PanelOf<class UICommonRule>},
    {LayerID::UIStampShop, PanelOf<class UIStampShop>},
    {LayerID::UIStampSlots, PanelOf<class UIStampSlots>},
    {LayerID::UIStampTip, PanelOf<class UIStampTip>},
};

void AddStampPictures();

// Announces a new season's album, once, to players who had an album before.
static bool ShowTip(PopScene at) {
  constexpr auto kSeen = Define::C_Common::ClientStatusType::UIStampTip;
  const IArchitecture& game = GameApp::Interface();
  if (at != PopScene::Login || game.GetModel<IClientState>()->GetClientStatus(kSeen) ||
      !StampSystem::Instance().CheckIsNewStamp())
    return false;
  game.GetNet<IPlatNet>()->ReqOperClientStatus(kSeen);
  return bool(LayerManager::OpenPanel(LayerID::UIStampTip));
}
static constexpr PopUp kPopUps[] = {
    {50, LayerID::UIStampTip, ShowTip},
};

namespace Stamps {

void Add(FeatureRegistry& registry) {
  registry.System<IStampSystem, StampSystem>();
  registry.Model<IStampModel, StampModel>();
  registry.Panels(kPanels);
  registry.PopUps(kPopUps);
  registry.Handlers(StampsAnswers());
  registry.Button({.id = LobbyButton::Id::Stamp,
                   .name = "Stamp",
                   .badgeCount = [] { return StampSystem::Instance().Waiting(); },
                   .open = [](const Node*) { GameApp::Interface().GetSystem<IStampSystem>()->OpenStampPanel(1); }});
  Templates::Add<StampItem>("StampItem");
  Templates::Add<StampTips>("StampTips");
  registry.Tool<ToolStamp>(
      {.id = LobbyButton::Id::Stamp, .name = "ToolStamp", .place = 16, .gate = LobbyButton::Gate::Checked, .open = [] {
         LayerManager::OpenPanel(LayerID::UIStampCollectDialog);
       }});
  AddStampPictures();
}

}  // namespace Stamps
