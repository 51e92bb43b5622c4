#include "api/panel_ids.h"
#include "features/invites/invite_system.h"
#include "ui/feature.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIFBInviteAward, PanelOf<class UIFBInviteAward>},
    {LayerID::UIFBInvitePop, PanelOf<class UIFBInvitePop>},
    {LayerID::UIVVipInvite, PanelOf<class UIVVipInvite>},
};

namespace Invites {

void Add(Feature& feature) {
  feature.System<IFBInviteSystem, FBInviteSystem>();
  feature.Panels(kPanels);
}

}  // namespace Invites
