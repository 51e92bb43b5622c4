#include "features/marbles/marbles.h"

#include "api/game_app.h"
#include "api/panels/features.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "features/marbles/messages.h"
#include "features/marbles/panel_ids.h"
#include "protocol/PlatData/holiday.msg.h"
#include "ui/feature_registry.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIHalloweenEXShop, PanelOf<class UIHalloweenEXShop>},
    {LayerID::UIHalloweenExchangePop, PanelOf<class UIHalloweenExchangePop>},
    {LayerID::UIHalloweenFirstStep, PanelOf<class UIHalloweenFirstStep>},
    {LayerID::UIHalloweenFourthStep, PanelOf<struct UIHalloweenFourthStep>},
    {LayerID::UIHalloweenGift, PanelOf<class UIHalloweenGift>},
    {LayerID::UIHalloweenMarble, PanelOf<class UIHalloweenMarble>},
    {LayerID::UIHalloweenMarbleRule, PanelOf<class UIHalloweenMarbleRule>},
    {LayerID::UIHalloweenSceondStep, PanelOf<struct UIHalloweenSceondStep>},
    {LayerID::UIHalloweenThirdStep, PanelOf<struct UIHalloweenThirdStep>},
};

namespace Marbles {

msg::Sub<PlatEvent::HolidayCfg> Holiday() {
  return GameApp::Interface().GetModel<IPlatConfig>()->Section<PlatEvent::HolidayCfg>();
}
msg::Sub<const PlatEvent::UserHolidayData> PlayerData() {
  return GameApp::Interface().GetModel<IPlatModel>()->Section<PlatEvent::UserHolidayData>();
}

void Add(FeatureRegistry& registry) {
  registry.Panels(kPanels);
  registry.Handlers(MarblesAnswers());
  AddMarbleArt();
}

}  // namespace Marbles
