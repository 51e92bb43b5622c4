#include "api/lobby_modules.h"
#include "api/panels/features.h"
#include "api/report.h"
#include "features/invites/invite_system.h"
#include "features/invites/messages.h"
#include "features/invites/panel_ids.h"
#include "ui/feature_registry.h"
#include "ui/panels/layer_manager.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIFBInviteAward, PanelOf<class UIFBInviteAward>},
    {LayerID::UIFBInvitePop, PanelOf<class UIFBInvitePop>},
    {LayerID::UIVVipInvite, PanelOf<class UIVVipInvite>},
};

static constexpr PopUp kPopUps[] = {
    {30, LayerID::UIFBInvitePop, ShowBySystem<IFBInviteSystem, &FBInviteSystem::ShowInvitation>},
    {31, LayerID::UIFBInviteAward, ShowBySystem<IFBInviteSystem, &FBInviteSystem::ShowAward>},
    {40, LayerID::UIVVipInvite, ShowBySystem<IFBInviteSystem, &FBInviteSystem::ShowVVip>},
};

namespace Invites {

void Add(FeatureRegistry& registry) {
  registry.System<IFBInviteSystem, FBInviteSystem>();
  registry.Panels(kPanels);
  registry.PopUps(kPopUps);
  registry.Handlers(InvitesAnswers());
  registry.Button(
      {.id = LobbyButton::Id::VVipInvite,
       .name = "JOIN VVIP!",
       .open =
           [](const Node*) {
             GameApp::Interface().GetSystem<IReportSystem>()->ReportClickAction(
                 Define::C_Report::ClickAction::VVipClickEntry);
             LayerManager::OpenPanel(LayerID::UIVVipInvite);
           },
       .isShown = [] { return GameApp::Interface().GetSystem<IFBInviteSystem>()->GetIsShowVVipInvite(false); }});
}

}  // namespace Invites
