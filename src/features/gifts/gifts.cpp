#include "api/panels/sales.h"
#include "api/server_clock.h"
#include "app/popup/pop_ui_system.h"
#include "features/gifts/first_pay_gift_system.h"
#include "features/gifts/gift_model.h"
#include "features/gifts/gift_system.h"
#include "features/gifts/messages.h"
#include "features/gifts/panel_ids.h"
#include "features/gifts/speed_gift_system.h"
#include "ui/feature_registry.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIBrokeGift, PanelOf<class UIBrokeGift>},
    {LayerID::UIFirstGift, PanelOf<class UIFirstGift>},
    {LayerID::UIFirstGift2, PanelOf<class UIFirstGift2>},
    {LayerID::UIFirstPayGift, PanelOf<class UIFirstPayGift>},
    {LayerID::UILimitGift, PanelOf<class UILimitGift>},
    {LayerID::UIMonthCard, PanelOf<class UIMonthCard>},
    {LayerID::UIMonthCardInfo, PanelOf<class UIMonthCardInfo>},
    {LayerID::UINormalGift, PanelOf<class UINormalGift>},
    {LayerID::UISpeedGift, PanelOf<class UISpeedGift>},
};

void AddGiftButtons(FeatureRegistry& registry);

static constexpr PopUp kPopUps[] = {
    {2, LayerID::UIFirstGift, ShowBySystem<IPopUISystem, &PopUISystem::JudgeFirstGift>, "UIFirstGift2"},
    {10, LayerID::UIMonthCard, ShowBySystem<IGiftSystem, &GiftSystem::ShowMonthCard>},
    {11, LayerID::UISpeedGift, ShowBySystem<ISpeedGiftSystem, &SpeedGiftSystem::ShowOffer>},
    {12, LayerID::UIFirstPayGift, ShowBySystem<IFirstPayGiftSystem, &FirstPayGiftSystem::ShowOffer>},
    {13, LayerID::UINormalGift, ShowBySystem<IGiftSystem, &GiftSystem::ShowNormalGift>},
    {14, LayerID::UILimitGift, ShowBySystem<IGiftSystem, &GiftSystem::ShowLimitGift>},
    {45, LayerID::UIBrokeGift, ShowBySystem<IGiftSystem, &GiftSystem::ShowBrokeGift>},
};

namespace Gifts {

void Add(FeatureRegistry& registry) {
  registry.System<IGiftSystem, GiftSystem>();
  registry.System<IFirstPayGiftSystem, FirstPayGiftSystem>();
  registry.System<ISpeedGiftSystem, SpeedGiftSystem>();
  registry.Model<IGiftModel, GiftModel>();
  registry.Panels(kPanels);
  registry.PopUps(kPopUps);
  registry.Handlers(GiftsAnswers());
  AddGiftButtons(registry);
}

}  // namespace Gifts
