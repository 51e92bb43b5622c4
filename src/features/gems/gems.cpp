#include "api/lobby_modules.h"
#include "api/pop_scene.h"
#include "features/gems/messages.h"
#include "features/gems/panel_ids.h"
#include "features/gems/wish_gem_system.h"
#include "ui/feature_registry.h"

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

static int ReadyGems() { return WishGemSystem::Instance().ReadyCount(); }
static void OpenGems(const Node*) { WishGemSystem::Instance().DKWishGemMain(); }

namespace Gems {

void Add(FeatureRegistry& registry) {
  registry.System<IWishGemSystem, WishGemSystem>();
  registry.Model<IWishGemModel, WishGemModel>();
  registry.Panels(kPanels);
  registry.PopUps(kPopUps);
  registry.Handlers(GemsAnswers());
  registry.Button({.id = LobbyButton::Id::WishGem,
                   .name = "Wish Gem",
                   .badgeCount = ReadyGems,
                   .open = OpenGems,
                   .isShown = [] { return WishGemSystem::Instance().CheckShow(); },
                   .level = WishGemSystem::Level});
}

}  // namespace Gems
