#include "api/panels/features.h"
#include "api/panels/game.h"
#include "ui/panels/panel_classes.h"

using namespace Define::C_Layer;

// Panels that don't belong to a feature. If a panel is in no list, the player sees a message that it is in preparation.
static constexpr PanelRow kPanels[] = {
    {LayerID::UIAward, PanelOf<class UIAward>},
    {LayerID::UIAwardPropExprie, PanelOf<class UIAwardPropExprie>},
    {LayerID::UIAwardSingle, PanelOf<class UIAwardSingle>},
    {LayerID::UIForceXZTip, PanelOf<class UIForceXZTip>},
    {LayerID::UIHalloweenRule, PanelOf<class UICommonRule>},
    {LayerID::UILoading, PanelOf<class UILoading>},
    {LayerID::UILoadingFeatureTable, PanelOf<class UILoadingFeatureTable>},
    {LayerID::UILoadingTable, PanelOf<class UILoadingTable>},
    {LayerID::UILogin, PanelOf<class UILogin>},
    {LayerID::UILoginBind, PanelOf<class UILoginBind>},
    {LayerID::UILoginService, PanelOf<class UILoginService>},
    {LayerID::UINetCut, PanelOf<class UINetCut>},
    {LayerID::UINetTip, PanelOf<class UINetTip>},
    {LayerID::UIThemeAutoSpin, PanelOf<class UIThemeAutoSpin>},
    {LayerID::UIThemeAutoSpinRule, PanelOf<class UIThemeAutoSpinRule>},
    {LayerID::UIQuestCollectRule, PanelOf<class UICommonRule>},
    {LayerID::UITip, PanelOf<class UITip>},
    {LayerID::UIToast, PanelOf<class UIToast>},
    {LayerID::UIWorldHuntRule, PanelOf<class UICommonRule>},
};

std::span<const PanelRow> GamePanels() { return kPanels; }
