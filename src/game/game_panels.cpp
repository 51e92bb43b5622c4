#include "api/panel_ids.h"
#include "ui/panels/panel_classes.h"

using namespace Define::C_Layer;

// All panels whose class is there. Whoever opens another one is told that it is being prepared.
static constexpr PanelRow kPanels[] = {
    {LayerID::MissionUnlockTip, PanelOf<class MissionUnlockTip>},
    {LayerID::UIAward, PanelOf<class UIAward>},
    {LayerID::UIAwardPropExprie, PanelOf<class UIAwardPropExprie>},
    {LayerID::UIAwardSingle, PanelOf<class UIAwardSingle>},
    {LayerID::UIForceXZTip, PanelOf<class UIForceXZTip>},
    {LayerID::UIGuideAward, PanelOf<class UIGuideAward>},
    {LayerID::UIGuideChangeBet, PanelOf<class UIGuideChangeBet>},
    {LayerID::UIGuideFirstSpin, PanelOf<class UIGuideFirstSpin>},
    {LayerID::UIGuideSecondSpin, PanelOf<class UIGuideSecondSpin>},
    {LayerID::UIGuideSocial, PanelOf<class UIGuideSocial>},
    {LayerID::UIGuideStart, PanelOf<class UIGuideStart>},
    {LayerID::UIHalloweenRule, PanelOf<class UICommonRule>},
    {LayerID::UIBonusWheel, PanelOf<class UIBonusWheel>},
    {LayerID::UILobby, PanelOf<class UILobby>},
    {LayerID::UILobbyChoiceLocation, PanelOf<class UILobbyChoiceLocation>},
    {LayerID::UILobbyBonus, PanelOf<class UILobbyBonus>},
    {LayerID::UILobbyBonusEgg, PanelOf<class UILobbyBonusEgg>},
    {LayerID::UILobbyBonusReward, PanelOf<class UILobbyBonusReward>},
    {LayerID::UILobby_LaoHuJi, PanelOf<class UILobby_LaoHuJi>},
    {LayerID::UILobbySliderBar, PanelOf<class UILobbySliderBar>},
    {LayerID::UILobbyUserInfo, PanelOf<class UILobbyUserInfo>},
    {LayerID::UILoading, PanelOf<class UILoading>},
    {LayerID::UILoadingTable, PanelOf<class UILoadingTable>},
    {LayerID::UILogin, PanelOf<class UILogin>},
    {LayerID::UILoginBind, PanelOf<class UILoginBind>},
    {LayerID::UILoginService, PanelOf<class UILoginService>},
    {LayerID::UINetCut, PanelOf<class UINetCut>},
    {LayerID::UINetTip, PanelOf<class UINetTip>},
    {LayerID::UIRateStar, PanelOf<class UIRateStar>},
    {LayerID::UIRateUS, PanelOf<class UIRateUS>},
    {LayerID::UISet, PanelOf<class UISet>},
    {LayerID::UIThemeAutoSpin, PanelOf<class UIThemeAutoSpin>},
    {LayerID::UIThemeAutoSpinRule, PanelOf<class UIThemeAutoSpinRule>},
    {LayerID::UIQuestCollectRule, PanelOf<class UICommonRule>},
    {LayerID::UITip, PanelOf<class UITip>},
    {LayerID::UIToast, PanelOf<class UIToast>},
    {LayerID::UIUserInfoChoose, PanelOf<class UIUserInfoChoose>},
    {LayerID::UIUserInfoRename, PanelOf<class UIUserInfoRename>},
    {LayerID::UIVersionTip, PanelOf<class UIVersionTip>},
};

std::span<const PanelRow> GamePanels() { return kPanels; }
