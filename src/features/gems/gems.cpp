#include "api/lobby_modules.h"
#include "api/pop_scene.h"
#include "features/gems/messages.h"
#include "features/gems/panel_ids.h"
#include "features/gems/wish_gem_system.h"
#include "ui/feature.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIWishGem, PanelOf<class UIWishGem>},
    {LayerID::UIWishGemAcceptGuide, PanelOf<class UIWishGemAcceptGuide>},
    {LayerID::UIWishGemGet, PanelOf<class UIWishGemGet>},
    {LayerID::UIWishGemGetAward, PanelOf<class UIWishGemGetAward>},
    {LayerID::UIWishGemInfo, PanelOf<class UICommonRule>},
    {LayerID::UIWishGemMainGuide, PanelOf<class UIWishGemMainGuide>},
    {LayerID::UIWishGemThemeGuide, PanelOf<class UIWishGemThemeGuide>},
    {LayerID::UIWishGemUnlock, PanelOf<class UIWishGemUnlock>},
    {LayerID::UIWishGemUnlockGuide, PanelOf<class UIWishGemUnlockGuide>},
};

static constexpr PopUp kPopUps[] = {
    {.key = 42,
     .panel = LayerID::UIWishGemGet,
     .show =
         [](PopScene at) {
           const bool isEntry = at == PopScene::EnterTheme;
           return (isEntry || at == PopScene::SpinFinish) && WishGemSystem::Instance().ShowWonBox(isEntry);
         }},
};

namespace Gems {

void Add(Feature& feature) {
  feature.System<IWishGemSystem, WishGemSystem>();
  feature.Model<IWishGemModel, WishGemModel>();
  feature.Panels(kPanels);
  feature.PopUps(kPopUps);
  feature.Answers(GemsAnswers());
  feature.Button({.id = LobbyButton::Id::WishGem,
                  .name = "Wish Gem",
                  .waiting = [] { return WishGemSystem::Instance().Waiting(); },
                  .open = [](const Node*) { WishGemSystem::Instance().DKWishGemMain(); },
                  .isShown = [] { return WishGemSystem::Instance().CheckShow(); },
                  .level = WishGemSystem::Level});
}

}  // namespace Gems
