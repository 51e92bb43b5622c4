#include "api/game_app.h"
#include "api/level_model.h"
#include "api/lobby_modules.h"
#include "api/panels/features.h"
#include "api/report.h"
#include "engine/templates.h"
#include "features/quest/messages.h"
#include "features/quest/panel_ids.h"
#include "features/quest/quest_system.h"
#include "features/quest/quest_tools.h"
#include "features/quest/quest_views.h"
#include "features/quest/ui_quest_lobby_entry.h"
#include "ui/feature_registry.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIGuideQuestCollect1, PanelOf<struct UIGuideQuestCollect1>},
    {LayerID::UIGuideQuestCollect2, PanelOf<struct UIGuideQuestCollect2>},
    {LayerID::UIGuideQuestCollectNext, PanelOf<struct UIGuideQuestCollectNext>},
    {LayerID::UIGuideQuestCollectWild, PanelOf<struct UIGuideQuestCollectWild>},
    {LayerID::UIGuideQuestPass1, PanelOf<struct UIGuideQuestPass1>},
    {LayerID::UIGuideQuestPass2, PanelOf<struct UIGuideQuestPass2>},
    {LayerID::UIGuideQuestPass3, PanelOf<struct UIGuideQuestPass3>},
    {LayerID::UINewQuestRookiePop, PanelOf<class UINewQuestRookiePop>},
    {LayerID::UIQuestBackDialog, PanelOf<class UIQuestBackDialog>},
    {LayerID::UIQuestBuyPropDialog, PanelOf<class UIQuestBuyPropDialog>},
    {LayerID::UIQuestChapter, PanelOf<class UIQuestChapter>},
    {LayerID::UIQuestCollectInfo, PanelOf<class UIQuestCollectInfo>},
    {LayerID::UIQuestCollectMain, PanelOf<class UIQuestCollectMain>},
    {LayerID::UIQuestCollectOpen, PanelOf<class UIQuestCollectOpen>},
    {LayerID::UIQuestCollectOpenAward, PanelOf<class UIQuestCollectOpenAward>},
    {LayerID::UIQuestGuide, PanelOf<struct UIQuestGuide>},
    {LayerID::UIQuestInfoDialog, PanelOf<class UIQuestInfoDialog>},
    {LayerID::UIQuestInfoDialog_Rookie, PanelOf<class UIQuestInfoDialog_Rookie>},
    {LayerID::UIQuestIsland, PanelOf<class UIQuestIsland>},
    {LayerID::UIQuestIslanGuide, PanelOf<struct UIQuestIslanGuide>},
    {LayerID::UIQuestIsland_Rookie, PanelOf<class UINewQuestRookie>},
    {LayerID::UIQuestMap, PanelOf<class UIQuestMap>},
    {LayerID::UIQuestMissionDialog, PanelOf<class UIQuestMissionDialog>},
    {LayerID::UIQuestNewDialog, PanelOf<class UIQuestNewDialog>},
    {LayerID::UIQuestNewPlayer, PanelOf<class UINewQuestRookie>},
    {LayerID::UIQuestNewPlayerBox, PanelOf<class UINewQuestPlayerBox>},
    {LayerID::UIQuestNewPlayerTaskGuide, PanelOf<struct UIQuestNewPlayerTaskGuide>},
    {LayerID::UIQuestNextRound, PanelOf<class UIQuestNextRound>},
    {LayerID::UIQuestPassBuy, PanelOf<class UIQuestPassBuy>},
    {LayerID::UIQuestPassBuyGuide, PanelOf<struct UIQuestBuyGuide>},
    {LayerID::UIQuestPassBuyCollect, PanelOf<class UIQuestPassBuyCollect>},
    {LayerID::UIQuestPassInfo, PanelOf<class UIQuestPassInfo>},
    {LayerID::UIQuestRank, PanelOf<class UIQuestRank>},
    {LayerID::UIQuestShop, PanelOf<class UIQuestShop>},
    {LayerID::UIQuestWheel, PanelOf<class UIQuestWheel>},
    {LayerID::UIQuestWheelJP, PanelOf<class UIQuestJpDialog>},
    {LayerID::UIQuestWildAwardDialog, PanelOf<class UIQuestWildAwardDialog>},
    {LayerID::UIQuestWildExchangeDialog, PanelOf<class UIQuestWildExchangeDialog>},
    {LayerID::UIQuestWildSelect, PanelOf<class UIQuestWildSelect>},
};

void AddQuestButton(FeatureRegistry& registry);

static constexpr PopUp kPopUps[] = {
    {20, LayerID::UIQuestNewDialog, ShowBySystem<IQuestSystem, &QuestSystem::ShowInvitation>},
    {21, LayerID::UIQuestRank, ShowBySystem<IQuestSystem, &QuestSystem::ShowRankEnd>},
    {22, LayerID::UIQuestIsland, ShowBySystem<IQuestSystem, &QuestSystem::ShowIsland>},
    {24, LayerID::UINewQuestRookiePop, ShowBySystem<IQuestSystem, &QuestSystem::ShowNewIsland>},
};

namespace Quest {

void Add(FeatureRegistry& registry) {
  registry.System<IQuestSystem, QuestSystem>();
  registry.Model<IQuestModel, QuestModel>();
  registry.Panels(kPanels);
  registry.PopUps(kPopUps);
  registry.Handlers(QuestAnswers());
  AddQuestButton(registry);
  registry.Tool<ToolQuest>({.id = LobbyButton::Id::Quest, .name = "ToolQuest", .place = 18, .isThere = Always});
  registry.Tool<ToolQuestRookie>({.id = LobbyButton::Id::NewQuestRookie,
                                  .name = "ToolQuestRookie",
                                  .place = 6,
                                  .gate = LobbyButton::Gate::Checked,
                                  .open =
                                      [] {
                                        const IArchitecture& game = GameApp::Interface();
                                        game.GetSystem<IReportSystem>()->ReportClickAction(
                                            Define::C_Report::ClickAction::QuestRookie_NormalIn);
                                        game.GetSystem<IQuestSystem>()->OpenQuestChapter();
                                      },
                                  .isThere = Always});
  Templates::Add<UIQuestLobbyEntry>("UIQuestLobbyEntry");
}

}  // namespace Quest
