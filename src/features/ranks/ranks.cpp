#include "api/account.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/panels/features.h"
#include "api/plat_config.h"
#include "app/lobby/ui_lobby_button.h"
#include "features/ranks/messages.h"
#include "features/ranks/panel_ids.h"
#include "features/ranks/rank_events.h"
#include "features/ranks/rank_model.h"
#include "features/ranks/rank_system.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/road.msg.h"
#include "ui/feature_registry.h"
#include "ui/panels/layer_manager.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIRank, PanelOf<class UIRank>},
    {LayerID::UIRankGuide, PanelOf<class UIGuideRank>},
    {LayerID::UIRankGuideFifth, PanelOf<class UIRankGuideFifth>},
    {LayerID::UIRankGuideFirst, PanelOf<class UIGuideRankFirst>},
    {LayerID::UIRankGuideFourth, PanelOf<class UIRankGuideFourth>},
    {LayerID::UIRankGuideSecond, PanelOf<class UIRankGuideSecond>},
    {LayerID::UIRankGuideThird, PanelOf<class UIRankGuideThird>},
    {LayerID::UIRankInfoPop, PanelOf<class UIRankInfoPop>},
    {LayerID::UIRankJS, PanelOf<class UIRankJS>},
    {LayerID::UIRankThemeGuide, PanelOf<class UIRankThemeGuide>},
};

// --- The button, with an arrow if the player's rank has changed ---

// The level that unlocks the league. The server sends it in `roadCfg`, the list of features that new players unlock one
// by one.
static int Level() {
  constexpr int kStep = 15;
  const auto cfg = GameApp::Interface().GetModel<IPlatConfig>()->PlatCfg();
  if (!cfg) return -1;
  const auto step = std::ranges::find(cfg->roadCfg, kStep, [](const auto& each) { return int(*each->pluginID); });
  return step == cfg->roadCfg.end() ? -1 : *(*step)->needLv;
}

static void ShowArrow(UILobbyButton& button) {
  RankModel& ranks = RankModel::Instance();
  const int last = ranks.LastRank();
  if (last < 0 || button.GetSystem<ILobbySystem>()->GetIsLock(LobbyButton::Id::Rank))
    return button.Rank->SetActive(false);
  const int now = ranks.GetUserRank(RankModel::kLeague, button.GetModel<IAccountModel>()->UserID());
  if (now < 0) return;
  button.Rank->SetActive(now != last);
  button.up->SetActive(now < last);
  button.down->SetActive(now > last);
}
static void DressButton(UILobbyButton& button) {
  ShowArrow(button);
  button.Listen<ChangeLastRankEvent>([&button](const ChangeLastRankEvent&) { button.Rank->SetActive(false); });
  button.Listen<RspGetRankListEvent>([&button](const RspGetRankListEvent& event) {
    if (event.type == RankModel::kLeague) ShowArrow(button);
  });
}

static constexpr PopUp kPopUps[] = {
    {17, LayerID::UIRank, ShowBySystem<IRankSystem, &RankSystem::ShowEnd>},
};

namespace Ranks {

void Add(FeatureRegistry& registry) {
  registry.System<IRankSystem, RankSystem>();
  registry.Model<IRankModel, RankModel>();
  registry.Panels(kPanels);
  registry.PopUps(kPopUps);
  registry.Handlers(RanksAnswers());
  registry.Button({.id = LobbyButton::Id::Rank,
                   .name = "Qualifying",
                   // News whose ID never changes: the button has a red dot until the player's first visit.
                   .news = []() -> std::int64_t { return 1; },
                   .open = [](const Node*) { LayerManager::OpenPanel(LayerID::UIRank); },
                   .level = Level,
                   .decorate = DressButton});
  AddRankParts();
}

}  // namespace Ranks
