#include "api/game_app.h"
#include "api/lobby_modules.h"
#include "api/report.h"
#include "engine/templates.h"
#include "features/treasure/messages.h"
#include "features/treasure/panel_ids.h"
#include "features/treasure/tool_treasure.h"
#include "features/treasure/treasure_system.h"
#include "ui/feature_registry.h"
#include "ui/panels/layer_manager.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UITreasureFail, PanelOf<class UITreasureRewardFail>},
    {LayerID::UITreasureFirstGet, PanelOf<class UITreasureFirstGet>},
    {LayerID::UITreasureGift, PanelOf<class UITreasureGift>},
    {LayerID::UITreasureMain, PanelOf<class UITreasureMain>},
    {LayerID::UITreasureMainGuide, PanelOf<class UITreasureMainGuide>},
    {LayerID::UITreasureOpen, PanelOf<class UITreasureOpen>},
    {LayerID::UITreasureOpenDay, PanelOf<class UITreasureOpenDay>},
    {LayerID::UITreasureRule, PanelOf<class UICommonRule>},
    {LayerID::UITreasureState, PanelOf<class UITreasureState>},
    {LayerID::UITreasureSuc, PanelOf<class UITreasureRewardSuc>},
    {LayerID::UITreasureTip, PanelOf<class UITreasureTip>},
};

// --- The button in the top bar ---

static int Waiting() { return Treasures().isoping() && Treasures().CheckIsExistOpenBox(); }
static void Open(const Node*) {
  GameApp::Interface().GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::ClickTreasureMain);
  LayerManager::OpenPanel(LayerID::UITreasureMain);
}

static constexpr PopUp kPopUps[] = {
    {18, LayerID::UITreasureOpenDay, ShowBySystem<ITreasureSystem, &TreasureSystem::ShowOpenDay>},
};

namespace Treasure {

void Add(FeatureRegistry& registry) {
  registry.System<ITreasureSystem, TreasureSystem>();
  registry.Model<ITreasureModel, TreasureModel>();
  registry.Panels(kPanels);
  registry.PopUps(kPopUps);
  registry.Handlers(TreasureAnswers());
  registry.Button({.id = LobbyButton::Id::Treasure,
                   .badgeCount = Waiting,
                   .isDot = true,
                   .news = []() -> std::int64_t { return Treasures().isoping() ? 0 : NewsOfToday(); },
                   .gate = LobbyButton::Gate::Open,
                   .open = Open});
  registry.Tool<ToolTreasure>(
      {.id = LobbyButton::Id::Treasure, .name = "ToolTreasure", .place = 19, .isThere = Always});
  Templates::Add<TreasureTips>("TreasureTips");
}

}  // namespace Treasure
