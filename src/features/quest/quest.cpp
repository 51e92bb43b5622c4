#include "api/panel_ids.h"
#include "engine/templates.h"
#include "features/quest/quest_system.h"
#include "features/quest/quest_views.h"
#include "features/quest/ui_quest_lobby_entry.h"
#include "ui/feature.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UINewQuestRookiePop, PanelOf<class UINewQuestRookiePop>},
    {LayerID::UIQuestBackDialog, PanelOf<class UIQuestBackDialog>},
    {LayerID::UIQuestBuyPropDialog, PanelOf<class UIQuestBuyPropDialog>},
    {LayerID::UIQuestChapter, PanelOf<class UIQuestChapter>},
    {LayerID::UIQuestInfoDialog, PanelOf<class UIQuestInfoDialog>},
    {LayerID::UIQuestIsland, PanelOf<class UIQuestIsland>},
    {LayerID::UIQuestMissionDialog, PanelOf<class UIQuestMissionDialog>},
    {LayerID::UIQuestNewDialog, PanelOf<class UIQuestNewDialog>},
    {LayerID::UIQuestNewPlayer, PanelOf<class UINewQuestRookie>},
    {LayerID::UIQuestNewPlayerBox, PanelOf<class UINewQuestPlayerBox>},
    {LayerID::UIQuestPassBuy, PanelOf<class UIQuestPassBuy>},
    {LayerID::UIQuestPassBuyCollect, PanelOf<class UIQuestPassBuyCollect>},
    {LayerID::UIQuestPassInfo, PanelOf<class UIQuestPassInfo>},
    {LayerID::UIQuestRank, PanelOf<class UIQuestRank>},
    {LayerID::UIQuestShop, PanelOf<class UIQuestShop>},
    {LayerID::UIQuestWheel, PanelOf<class UIQuestWheel>},
    {LayerID::UIQuestWheelJP, PanelOf<class UIQuestJpDialog>},
};

namespace Quest {

void Add(Feature& feature) {
  feature.System<IQuestSystem, QuestSystem>();
  feature.Model<IQuestModel, QuestModel>();
  feature.Panels(kPanels);
  Templates::Add<UIQuestLobbyEntry>("UIQuestLobbyEntry");
}

}  // namespace Quest
