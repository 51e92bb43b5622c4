#include "app/login/reconnect_series.h"

#include "api/connection.h"
#include "api/login.h"
#include "api/net_cut.h"
#include "api/server_clock.h"
#include "api/service_locator.h"
#include "app/monitoring/network_events.h"
#include "engine/time.h"

static constexpr double kAttempt = 4;  // seconds until a login counts as failed

static std::int64_t Now() { return System<IServerClock>()->GetServerTime(); }

void ReconnectSeries::Watch(Object& owner, std::function<void()> lost, std::function<void()> failed) {
  GameApp& game = GameApp::Interface();
  const auto onLost = [lost = std::move(lost)](const auto&) {
    if (!System<ILoginSystem>()->CheckIsClose()) lost();
  };
  const auto onTried = [failed = std::move(failed)](const auto& attempt) {
    if (!attempt.ret) failed();
  };
  game.RegisterEvent<NetDisConnectEvent>(owner, onLost);
  game.RegisterEvent<NetDisConnectSelfEvent>(owner, onLost);
  game.RegisterEvent<NetConnectEvent>(owner, onTried);
  game.RegisterEvent<NetConnectSelfEvent>(owner, onTried);
}

void ReconnectSeries::Attempt(Object& owner, std::function<void()> failed) {
  if (hasGivenUp_ || std::exchange(isLogin_, true)) return;
  platSuccess = loginSuccess = false;
  if (lostAt_ == 0) lostAt_ = Now(), triesSince_ = Time::RealNow();
  System<INetCutSystem>()->ShowLoading();
  System<ILoginSystem>()->AutoLogin();
  Cancel(timeOut_);
  timeOut_ = ::After(
      owner, kAttempt,
      [this, failed = std::move(failed)] {
        isLogin_ = false;
        failed();
      },
      Clocked::Real);
}

std::int64_t ReconnectSeries::End() {
  Cancel(timeOut_);
  isLogin_ = false;
  System<INetCutSystem>()->HideLoading();
  const std::int64_t lostAt = std::exchange(lostAt_, 0);
  return lostAt == 0 ? 0 : Now() - lostAt;
}

bool ReconnectSeries::GivesUpAfter(std::int64_t seconds) {
  if (lostAt_ == 0 || Time::RealNow() - triesSince_ < double(seconds)) return false;
  Cancel(timeOut_);
  lostAt_ = 0;
  hasGivenUp_ = true;
  System<INetCutSystem>()->HideLoading();
  return true;
}
