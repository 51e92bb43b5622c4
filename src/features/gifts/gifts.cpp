#include "api/panels/sales.h"
#include "api/server_clock.h"
#include "app/popup/pop_ui_system.h"
#include "features/gifts/first_pay_gift_system.h"
#include "features/gifts/gift_model.h"
#include "features/gifts/gift_system.h"
#include "features/gifts/messages.h"
#include "features/gifts/panel_ids.h"
#include "features/gifts/speed_gift_system.h"
#include "ui/feature.h"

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

void AddGiftButtons(Feature& feature);

static constexpr PopUp kPopUps[] = {
    {2, LayerID::UIFirstGift, AskedOf<IPopUISystem, &PopUISystem::JudgeFirstGift>, "UIFirstGift2"},
    {10, LayerID::UIMonthCard, AskedOf<IGiftSystem, &GiftSystem::ShowMonthCard>},
    {11, LayerID::UISpeedGift, AskedOf<ISpeedGiftSystem, &SpeedGiftSystem::ShowOffer>},
    {12, LayerID::UIFirstPayGift, AskedOf<IFirstPayGiftSystem, &FirstPayGiftSystem::ShowOffer>},
    {13, LayerID::UINormalGift, AskedOf<IGiftSystem, &GiftSystem::ShowNormalGift>},
    {14, LayerID::UILimitGift, AskedOf<IGiftSystem, &GiftSystem::ShowLimitGift>},
    {45, LayerID::UIBrokeGift, AskedOf<IGiftSystem, &GiftSystem::ShowBrokeGift>},
};

namespace Gifts {

void Add(Feature& feature) {
  feature.System<IGiftSystem, GiftSystem>();
  feature.System<IFirstPayGiftSystem, FirstPayGiftSystem>();
  feature.System<ISpeedGiftSystem, SpeedGiftSystem>();
  feature.Model<IGiftModel, GiftModel>();
  feature.Panels(kPanels);
  feature.PopUps(kPopUps);
  feature.Answers(GiftsAnswers());
  AddGiftButtons(feature);
}

}  // namespace Gifts
