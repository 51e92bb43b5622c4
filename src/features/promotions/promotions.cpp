#include "api/panels/sales.h"
#include "api/pop_scene.h"
#include "api/storage_keys.h"
#include "features/promotions/clevel_model.h"
#include "features/promotions/clevel_system.h"
#include "features/promotions/messages.h"
#include "features/promotions/panel_ids.h"
#include "ui/feature_registry.h"
#include "ui/popup/daily_sale.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIClevelWheel, PanelOf<class UIClevel_wheel>},
    {LayerID::UIDoubleSell, PanelOf<class UIDoubleSell>},
    {LayerID::UIInfiShop, PanelOf<class UIInfiShop>},
    {LayerID::UIJackpotBlast, PanelOf<class UIJackpotBlast>},
    {LayerID::UILotty, PanelOf<class UILotty>},
    {LayerID::UILottyCollect, PanelOf<class UILottyCollect>},
    {LayerID::UILottyRule, PanelOf<class UILottyRule>},
    {LayerID::UIMultSell, PanelOf<class UIMultSell>},
    {LayerID::UIRepeatWin, PanelOf<class UIRepeatWin>},
    {LayerID::UIRepeatWinBought, PanelOf<class UIRepeatWinBought>},
    {LayerID::UIRepeatWinCheck, PanelOf<class UIRepeatWinCheck>},
    {LayerID::UIRepeatWinRule, PanelOf<class UIRepeatWinRule>},
    {LayerID::UIStarJounery, PanelOf<class UIStarJounery>},
    {LayerID::UIStarStamp, PanelOf<class UIStarStamp>},
    {LayerID::UIThreeSell, PanelOf<class UIThreeSell>},
};

static constexpr PopUp kPopUps[] = {
    {4, LayerID::UIStarJounery, ShowBySystem<ICLevelSystem, &CLevelSystem::ShowStarJourney>},
    {6, LayerID::UIClevelWheel, ShowBySystem<ICLevelSystem, &CLevelSystem::ShowWheel>},
    {7, LayerID::UILottyCollect, ShowBySystem<ICLevelSystem, &CLevelSystem::ShowDraw>},
    {8, LayerID::UILotty, ShowBySystem<ICLevelSystem, &CLevelSystem::ShowLottery>},
    {9, LayerID::UIStarStamp, ShowBySystem<ICLevelSystem, &CLevelSystem::ShowStarStamps>},
    {19, LayerID::UIThreeSell, ShowBySystem<ICLevelSystem, &CLevelSystem::ShowThreeSales>},
    {52, LayerID::UIRepeatWinRule, ShowBySystem<ICLevelSystem, &CLevelSystem::ShowRepeatWinRule>, "UIRepeatWinBought"},
    {53, LayerID::UIRepeatWin, ShowBySystem<ICLevelSystem, &CLevelSystem::ShowRepeatWin>},
    {55, LayerID::UIMultSell,
     [](PopScene at) {
       return at == PopScene::Login &&
              ShowDailySale(CLevel::MultSell, Define::S_UIThemeUser::UIShopSalePop, LayerID::UIMultSell);
     }},
};

namespace Promotions {

void Add(FeatureRegistry& registry) {
  registry.System<ICLevelSystem, CLevelSystem>();
  registry.Model<ICLevelModel, CLevelModel>();
  registry.Panels(kPanels);
  registry.PopUps(kPopUps);
  registry.Handlers(PromotionsAnswers());
}

}  // namespace Promotions
