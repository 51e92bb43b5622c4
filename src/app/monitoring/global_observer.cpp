#include "app/monitoring/global_observer.h"

#include "api/constants.h"
#include "api/downloads.h"
#include "api/panels/game.h"
#include "api/plat_system.h"
#include "api/report.h"
#include "api/scene.h"
#include "api/sdk_system.h"
#include "api/server_clock.h"
#include "app/monitoring/network_events.h"
#include "base/texts.h"
#include "engine/application.h"
#include "engine/device.h"
#include "engine/log.h"
#include "engine/time.h"
#include "sdk/net/net_work.h"
#include "startup/sdk/game_sdk.h"
#include "ui/current_clock.h"
#include "ui/panels/layer_manager.h"

namespace {

constexpr std::int64_t kMinAwayTime = 300;  // in seconds; shorter times in the background have no effect
constexpr double kOnIos = 3;

bool Reachable() { return Device().reachability != Reachability::None; }

}  // namespace

void GlobalObserver::OnStart() {
  _isConnect = Reachable();
  LogInfo("_isConnect:" + TextOf(_isConnect));
  StartRoutine(Watch());
  if (GetSystem<ISDKSystem>()->GetIsIos()) _interTime = kOnIos;
  Application::OnPause(*this, [this](bool paused) { OnPause(paused); });
  Application::OnQuit(*this, [this] {
    LogInfo("Application ending after " + TextOf(float(Time::RealNow())) + " seconds");
    if (Define::C_Common::IsEnterSocial)
      GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::UserAction::UserSocialQuit);
  });
}

Task<> GlobalObserver::Watch() {
  for (;;) {
    Check();
    if (CurrentClock() == Clocked::Real)
      co_await RealSeconds(_interTime);
    else
      co_await Seconds(_interTime);
  }
}

void GlobalObserver::Check() {
  const bool reachable = Reachable();
  if (reachable == _isConnect) return;
  _isConnect = reachable;
  if (!reachable && GetSystem<ISDKSystem>()->GetIsIos()) GameSDK::Net().Close();
  Tell(NetConnectSelfEvent{reachable});
  if (!reachable) Tell(NetDisConnectSelfEvent{});
  Forward(reachable ? NetworkBack : NetworkLost);
}

void GlobalObserver::OnPause(bool paused) {
  if (paused) _enterBGTime = GetSystem<IServerClock>()->GetServerTime();
  Forward(paused ? Paused : Resumed);
  if (!paused) CheckNetTip();
}

// Asks the player to log in again after a long time in the background, if a new day has begun.
void GlobalObserver::CheckNetTip() {
  if (GetSystem<ISceneSystem>()->IsAtLogin()) return;
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  if (_enterBGTime < 1 || now - _enterBGTime < kMinAwayTime) return;
  if (!GetSystem<IPlatSystem>()->CheckIsDiffDay(_enterBGTime, now, true) || LayerManager::FindPanel("UINetTip")) return;
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UINetTip);
}

bool GlobalObserver::GetIsUpd() const {
  const Ref<IXZSystem> downloads = GetSystem<IXZSystem>();
  return std::ranges::any_of(downloads->MapReports(), [&](const auto& type) { return downloads->GetIsUpd(type); });
}

// Reports an event if a module is being downloaded. Without a network, the event is reported later.
void GlobalObserver::Forward(AppEvent moment) {
  const bool fetching = GetIsUpd(), reachable = Reachable();
  if (!fetching && (!reachable || _arrReport.empty())) return;
  if (_arrReport.empty() || _arrReport.back() != moment) _arrReport.push_back(moment);
  if (!reachable) return;
  const Ref<IXZSystem> downloads = GetSystem<IXZSystem>();
  for (const AppEvent noted : std::exchange(_arrReport, {})) {
    LogInfo("reportSearchUp :" + TextOf(int(noted)));
    for (const std::string& type : downloads->MapReports()) downloads->ReportCustomData(type, noted, "");
  }
}
