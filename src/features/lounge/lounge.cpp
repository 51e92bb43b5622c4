#include "api/active.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/level.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/panels/features.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/report.h"
#include "api/server_clock.h"
#include "app/lobby/ui_lobby_button.h"
#include "features/lounge/lounge_art.h"
#include "features/lounge/lounge_events.h"
#include "features/lounge/lounge_system.h"
#include "features/lounge/messages.h"
#include "features/lounge/panel_ids.h"
#include "protocol/PlatData/lounge.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/feature_registry.h"
#include "ui/panels/layer_manager.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UILoungeExpire, PanelOf<class UILoungeExpire>},
    {LayerID::UILoungeFull, PanelOf<class UILoungeFull>},
    {LayerID::UILoungeGetPoint, PanelOf<class UILoungeGetPoint>},
    {LayerID::UILoungeInfoPop, PanelOf<class UICommonRule>},
    {LayerID::UILoungeMain, PanelOf<class UILoungeMain>},
    {LayerID::UILoungeSelect, PanelOf<class UILoungeSelect>},
};

// --- The button, with the progress to the next pass ---

static int Level() {
  const auto loungeCfg = GameApp::Interface().GetModel<IPlatConfig>()->Section<PlatEvent::LoungeCfg>();
  return loungeCfg ? *loungeCfg->unlockLv : -1;
}

static void ShowPoints(UILobbyButton& button) {
  constexpr int kDigits = 12;
  button.CheckLock();
  const bool isLocked = button.GetSystem<ILobbySystem>()->GetIsLock(LobbyButton::Id::Lounge);
  button.progress->SetActive(!isLocked);
  const auto loungeInfo = button.GetModel<IPlatModel>()->Section<PlatEvent::UserLoungeInfo>();
  const auto loungeCfg = button.GetModel<IPlatConfig>()->Section<PlatEvent::LoungeCfg>();
  if (isLocked || !loungeInfo || !loungeCfg) return;
  const int points = button.GetModel<IGoodsModel>()->GetNormalPropNum(Define::C_Common::GoodsID::LoungePoint);
  button.FillText->SetText(Coins::TransGoldByType(std::to_string(points), EGoldShowType::NotScale, kDigits));
  const bool hasCard = button.GetSystem<IServerClock>()->GetServerMillTime() < loungeInfo->canGetMill;
  button.fill->SetFill(hasCard || points >= loungeCfg->cardPt ? 1 : float(points) / float(loungeCfg->cardPt));
}
static void DressButton(UILobbyButton& button) {
  const auto show = [&button](const auto&) { ShowPoints(button); };
  ShowPoints(button);
  button.Listen<NotifyGetUserLoungeInfo>(show);
  button.Listen<LvlUpEvent>(show);
  button.Listen<RspGetAllPropInfoEvent>(show);
}

static constexpr PopUp kPopUps[] = {
    {29, LayerID::UILoungeFull, ShowBySystem<ILoungeSystem, &LoungeSystem::ShowFull>},
};

namespace Lounge {

void Add(FeatureRegistry& registry) {
  registry.System<ILoungeSystem, LoungeSystem>();
  registry.Model<ILoungeModel, LoungeModel>();
  registry.Panels(kPanels);
  registry.PopUps(kPopUps);
  registry.Handlers(LoungeAnswers());
  AddLoungeArt();
  registry.Button({.id = LobbyButton::Id::Lounge,
                   .name = "Lounge",
                   .badgeCount = [] { return WaitingAt(LobbyButton::Id::BuildDream); },
                   .open =
                       [](const Node*) {
                         GameApp::Interface().GetSystem<IReportSystem>()->ReportClickAction(
                             Define::C_Report::ClickAction::LoungeLobbyBtnClick);
                         LayerManager::OpenPanel(LayerID::UILoungeMain);
                       },
                   .level = Level,
                   .decorate = DressButton});
}

}  // namespace Lounge
