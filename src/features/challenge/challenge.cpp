#include "api/game_app.h"
#include "api/goods_ids.h"
#include "api/lobby_modules.h"
#include "api/plat.h"
#include "api/pop_scene.h"
#include "api/report.h"
#include "app/lobby/ui_lobby_button.h"
#include "engine/templates.h"
#include "features/challenge/blevel_model.h"
#include "features/challenge/blevel_system.h"
#include "features/challenge/challenge_events.h"
#include "features/challenge/challenge_panels.h"
#include "features/challenge/challenge_props.h"
#include "features/challenge/challenge_treasure.h"
#include "features/challenge/messages.h"
#include "features/challenge/panel_ids.h"
#include "features/challenge/pipe/pipe_art.h"
#include "features/challenge/pipe/water_pipe_system.h"
#include "features/challenge/tool_challenge.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "ui/feature_registry.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIBLevelEndTipsDialog, PanelOf<class UIBLevelEndTipsDialog>},
    {LayerID::UIBLevelRank, PanelOf<class UIBLevelRank>},
    {LayerID::UIBLevelRankInfo, PanelOf<class UIBLevelRankInfo>},
    {LayerID::UIBLevelSpinPop, PanelOf<class UIBLevelSpinPop>},
    {LayerID::UIChallengeGemDialog, PanelOf<class UIChallengeGemDialog>},
    {LayerID::UIChallengeMutl, PanelOf<class UIChallengeMutl>},
    {LayerID::UIChallengePassInfo_Merge, PanelOf<class UIChallengePassInfo_Merge>},
    {LayerID::UIChallengeShop, PanelOf<class UIChallengeShop>},
    {LayerID::UIChallengeTreasureAw_Merge, PanelOf<class UIChallengeTreasureAw_Merge>},
    {LayerID::UIChallengeTreasureColKey_Merge, PanelOf<class UIChallengeTreasureColKey_Merge>},
    {LayerID::UIChallengeTreasureCol_Merge, PanelOf<class UIChallengeTreasureCol_Merge>},
    {LayerID::UICollectPassPlus_Merge, PanelOf<struct UICollectPassPlus_Merge>},
    {LayerID::UICollectPass_Merge, PanelOf<class UICollectPass_Merge>},
    {LayerID::UIItemInfoDialog, PanelOf<class UIItemInfoDialog>},
    {LayerID::UIMergeHelper, PanelOf<class UIMergeHelper>},
    {LayerID::UIMergeLevel, PanelOf<class UIMergeLevel>},
    {LayerID::UIMergeLoopCollect, PanelOf<class UIMergeLoopCollect>},
    {LayerID::UIMergeMain, PanelOf<class UIMergeMain>},
    {LayerID::UISplitItemDialog, PanelOf<class UISplitItemDialog>},
    {LayerID::UIWaterChangeGuide, PanelOf<struct UIWaterChangeGuide>},
    {LayerID::UIWaterCheckChange, PanelOf<class UIWaterCheckChange>},
    {LayerID::UIWaterGetLvAward, PanelOf<class UIWaterGetLvAward>},
    {LayerID::UIWaterLvChoose, PanelOf<class UIWaterLvChoose>},
    {LayerID::UIWaterPipeInfo, PanelOf<class UIWaterPipeInfo>},
    {LayerID::UIWaterPipeMain, PanelOf<class UIWaterPipeMain>},
    {LayerID::UIWaterPipePop, PanelOf<class UIWaterPipePop>},
    {LayerID::UIWaterSpinGuide, PanelOf<struct UIWaterSpinGuide>},
};

// --- The challenge's button, whose picture shows the current game ---

static void Open(const Define::C_Report::ReportData& pipe) {
  constexpr int kWaterPipe = 1;
  const auto gameInfo = GameApp::Interface().GetModel<IPlatModel>()->Section<PlatEvent::ChallengeGameInfo>();
  if (gameInfo && gameInfo->gameID == kWaterPipe)
    GameApp::Interface().GetSystem<IReportSystem>()->ReportClickAction(pipe);
  GameApp::Interface().GetSystem<IBLevelSystem>()->OpenGame();
}

static void ShowGame(UILobbyButton& button) {
  button.Name(button.GetSystem<IBLevelSystem>()->GetTips(Define::Challenge::GameTip));
  button.LoadIcon(button.GetSystem<IBLevelSystem>()->GetIconPath());
}
static void ShowTime(UILobbyButton& button) {
  if (const std::int64_t end = BLevelSystem::Instance().PeriodEnd(); end > 0)
    button.CountDown(end + 1, [&button] { button.ShowTime(""); });
}
static void DressButton(UILobbyButton& button) {
  ShowGame(button);
  button.Listen<BLevelGameChangeEvent>([&button](const BLevelGameChangeEvent&) {
    ShowGame(button);
    button.CheckXZModule();  // each game has its own module
  });
  button.Listen<ChallengePassReset>([&button](const ChallengePassReset&) { ShowTime(button); });
  ShowTime(button);
}

static constexpr PopUp kPopUps[] = {
    {36, LayerID::UIWaterPipePop,
     [](PopScene at) { return GameApp::Interface().GetSystem<WaterPipeSystem>()->ShowPop(at); }},
};

namespace Challenge {

void Add(FeatureRegistry& registry) {
  registry.System<IBLevelSystem, BLevelSystem>();
  registry.Model<BLevelModel>();
  registry.System<WaterPipeSystem>();
  registry.Model<WaterPipeModel>();
  registry.Panels(kPanels);
  registry.PopUps(kPopUps);
  registry.Handlers(ChallengeAnswers());
  registry.Button({.id = LobbyButton::Id::Challenge_Merge,
                   .name = "Merge Game",
                   .badgeCount = [] { return BLevelSystem::PropNum(Define::C_Common::GoodsID::MergeProp); },
                   .open = [](const Node*) { Open(Define::C_Report::ClickAction::WaterPipeLobbyOpen); },
                   .decorate = DressButton});
  AddChallengeArt();
  AddPipeArt();
  Templates::Add<ChallengeTips>("ChallengeTips");
  registry.Tool<ToolChallenge>({.id = LobbyButton::Id::Challenge_Merge,
                                .name = "ToolChallenge",
                                .place = 7,
                                .gate = LobbyButton::Gate::Checked,
                                .open = [] { Open(Define::C_Report::ClickAction::WaterPipeNgOpen); }});
  Templates::Add<UIChallengeProp>("UIChallengeProp");
  Templates::Add<UIChallengeTreasure>("UIChallengeTreasure");
}

}  // namespace Challenge
