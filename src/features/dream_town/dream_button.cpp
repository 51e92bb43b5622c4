// The dream town's button in the lobby. The town is only open for players with a lounge pass.

#include "api/constants.h"
#include "api/goods.h"
#include "api/level.h"
#include "api/level_model.h"
#include "api/lobby.h"
#include "api/lobby_changes.h"
#include "api/lobby_modules.h"
#include "api/panels/features.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/server_clock.h"
#include "api/shop.h"
#include "app/lobby/ui_lobby_button.h"
#include "engine/frame.h"
#include "features/dream_town/build_dream_system.h"
#include "ui/feature_registry.h"
#include "ui/panels/layer_manager.h"

using enum Define::C_UILobby::LobbyBtnIDEnum;

namespace {

Ref<ILobbySystem> Lobby() { return GameApp::Interface().GetSystem<ILobbySystem>(); }

int Level() { return GameApp::Interface().GetModel<ILevelModel>()->GetModuleLimitLv(Lounge); }

void Open(const Node* pressed) {
  if (!Lobby()->GetIsLock(BuildDream) && !BuildDreamSystem::Instance().HasPass())
    return Lobby()->ShowBubble(BuildDream, pressed, "ACTIVATE BILLIONAIRE\nLOUNGE TO PLAY");
  Lobby()->OpenChecked(BuildDream, pressed,
                       [] { LayerManager::OpenPanel(Define::C_Layer::LayerID::UIBuildDreamMain); });
}

void ShowLock(UILobbyButton& button) {
  constexpr bool kGray = false;
  button.CheckLock();
  if (!Lobby()->GetIsLock(BuildDream)) button.ChangeState(!BuildDreamSystem::Instance().HasPass(), kGray);
}

// When the season ends, requests the next one. If the town's screen is open, the screen sends this request instead.
void AskForNextSeason(UILobbyButton& button) {
  constexpr std::int64_t kServerDelay = 2'000;  // milliseconds after which the season has ended on the server, too
  // Returns the end of the season if it is over, else 0.
  const auto over = [&button] {
    const auto dreamTownCfg = button.GetModel<IPlatConfig>()->Section<PlatEvent::DreamTownCfg>();
    const std::int64_t end = dreamTownCfg ? *dreamTownCfg->endTime : 0;
    return button.GetSystem<IServerClock>()->GetServerMillTime() < end + kServerDelay ? 0 : end;
  };
  Every(button, 1, [&button, over, asked = over()]() mutable {
    if (over() == 0 || over() == asked || LayerManager::FindPanel("UIBuildDreamMain")) return;
    asked = over();
    button.GetNet<IPlatNet>()->ReqGetPlatInfo();
    button.GetNet<IPlatNet>()->ReqGetRankList(Define::C_Common::RankType::BuildDream, 0);
    BuildDreamSystem::Instance().ReqGetDreamTownData();
  });
}

void Dress(UILobbyButton& button) {
  ShowLock(button);
  AskForNextSeason(button);
  const auto show = [&button](const auto&) { ShowLock(button); };
  button.Listen<RspNotifyPayResultEvent>(show);
  button.Listen<RspGetAllPropInfoEvent>(show);  // the player may have got a lounge pass, which unlocks the town
  button.Listen<ShowLoungeChangeEvent>(show);   // the lounge pass may have expired
}

}  // namespace

void AddDreamButton(FeatureRegistry& registry) {
  registry.Button(
      {.id = BuildDream,
       .name = "Build Dream",
       .badgeCount = [] { return BuildDreamSystem::Instance().HasPass() ? BuildDreamSystem::Instance().Waiting() : 0; },
       .gate = LobbyButton::Gate::Open,
       .open = Open,
       .level = Level,
       .decorate = Dress});
}
