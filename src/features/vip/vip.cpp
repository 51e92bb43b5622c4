#include "api/level.h"
#include "api/panel_ids.h"
#include "engine/templates.h"
#include "features/vip/user_vip.h"
#include "ui/feature.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UINewVipInfo, PanelOf<class UINewVipInfo>},
    {LayerID::UINewVipIntroduce, PanelOf<class UINewVipIntroduce>},
    {LayerID::UINewVipTip, PanelOf<class UINewVipTip>},
    {LayerID::UIVipInfo, PanelOf<class UIVipInfo>},
    {LayerID::UIVipIntroduce, PanelOf<class UIVipIntroduce>},
    {LayerID::UIVipLvUp, PanelOf<class UIVipLvUp>},
};

namespace Vip {

void Add(Feature& feature) {
  feature.Panels(kPanels);
  Templates::Add<UserVip>("UserVip");
}

}  // namespace Vip
