#include "sdk/modules/gfw_report.h"

#include <nlohmann/json.hpp>

#include "base/util.h"
#include "startup/base_game_plat.h"
#include "startup/sdk/game_sdk.h"

using SDK::Util;

namespace {

enum EventId {
  kLoginStep = 1001,
  kGameStarted = 1009,
  kCustom = 1017,
  kTimePlayed = 1021,
  kGameRecommended = 1025,
  kLogRequestFailed = 1030,
  kSwitchesCame = 1031,
};

std::int64_t Now() { return SDK::Timer::GetTimeStamp(false); }

// Returns the player's ID for a report. Before the login, takes the ID from the address BaseUrl, e.g. "userId=123".
std::string UserText() {
  if (const std::int64_t userId = GameSDK::GamePlat().UserID()) return TextOf(userId);
  const BaseVexoGamePlat& base = BaseVexoGamePlat::GetInstance();
  return base.BaseUrl.find("userId=") == std::string::npos ? "" : "userId=" + base.UserIdInBaseUrl("");
}

}  // namespace

void GFW_Report::SendEvent(std::int32_t eventId, std::span<const TextValue> items) {
  BaseGamePlat& plat = GameSDK::GamePlat();
  std::string line = FormatText("V5UD|{0}|{1}|{2}|{3}", plat.PlatName(), Now(), UserText(), eventId);
  for (const TextValue& item : items) line += "|" + TextOf(item);
  plat.DoAction(platActionID::actionNewReport, line);
}

void GFW_Report::SendCustomEvent(const std::string& module, const std::string& eventName, std::int32_t step) {
  SendEvent(kCustom, {module, eventName, step, 0, "0"});
}

void GFW_Report::SendLoginStep(std::string_view step, std::initializer_list<TextValue> values) {
  if (!step_recode.emplace(step).second) return Log->LogDebugFormat("report -> step 重复 : {0}", {step});
  std::vector<TextValue> items{step};
  items.insert(items.end(), values);
  SendEvent(kLoginStep, items);
}

// ---- The time played ----

void GFW_Report::StartGame() {
  _startGameTime = Now();
  SendStandStartGame();
}

void GFW_Report::SendStandStartGame() {
  Log->Log("开始对局,帐单1009");
  SendEvent(kGameStarted, {1});
}

void GFW_Report::endGame() {
  if (_startGameTime == 0) return Log->Log("游戏开始时间为0 丢弃本次上报");
  SendPlayGame(std::int32_t(Now() - std::exchange(_startGameTime, 0)));
}

void GFW_Report::SendPlayGame(std::int32_t seconds) {
  if (seconds < 1) return;
  Log->LogFormat("游戏时长上报,帐单1021,时长 = {0}", {seconds});
  SendEvent(kTimePlayed, {seconds});
}

// ---- Others ----

void GFW_Report::SendClickRecommendGame(const std::string& appId, const std::string& icon, const std::string& index) {
  Log->LogDebug("点击互推小游戏上报 ,账单1025");
  SendEvent(kGameRecommended, {appId, icon, index});
}

void GFW_Report::OnClickRecommendGame(const nlohmann::ordered_json& game) {
  if (!game.contains("icon") || !game.contains("appId") || !game.contains("index"))
    return Log->LogError("上报参数错误");
  const std::string icon = Util::JsonData(game, "icon", "");
  SendClickRecommendGame(Util::JsonData(game, "appId", ""), icon.substr(icon.rfind('/') + 1),
                         Util::JsonData(game, "index", ""));
}

void GFW_Report::SendLogReportFail(std::int32_t requestState, const std::string& code) {
  Log->LogFormat("游戏请求日志配置失败上报,帐单1030,requestState = {0} ,code = {1}", {requestState, code});
  SendEvent(kLogRequestFailed, {requestState, code});
}

void GFW_Report::SendQhKeyResult(const std::string& name, std::int32_t result, float duration) {
  SendEvent(kSwitchesCame, {name, result, duration});
}
