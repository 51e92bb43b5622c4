#pragma once
// Reports what the player does, for statistics. Each report is a line of text, which the native layer sends.

#include <initializer_list>
#include <nlohmann/json_fwd.hpp>
#include <span>
#include <unordered_set>

#include "base/texts.h"
#include "sdk/modules/base_module.h"

// Names of the steps of a login, for reports.
namespace SDK_LOGIN_STEP {
inline constexpr std::string_view req_update_res = "req_update_res";
inline constexpr std::string_view update_res_ret = "update_res_ret";
inline constexpr std::string_view req_login_plat = "req_login_plat";
inline constexpr std::string_view login_plat_ret = "login_plat_ret";
inline constexpr std::string_view req_get_remote_config = "req_get_remote_config";
inline constexpr std::string_view get_remote_config_ret = "get_remote_config_ret";
inline constexpr std::string_view req_get_conn = "req_get_conn";
inline constexpr std::string_view get_conn_ret = "get_conn_ret";
inline constexpr std::string_view req_login_server = "req_login_server";
inline constexpr std::string_view login_server_ret = "login_server_ret";
inline constexpr std::string_view req_login_plat_cache = "req_login_plat_cache";
inline constexpr std::string_view req_get_conn_cache = "req_get_conn_cache";
inline constexpr std::string_view req_get_conn_local = "req_get_conn_local";
}  // namespace SDK_LOGIN_STEP

class GFW_Report : public BaseModule {
 public:
  void SendEvent(std::int32_t eventId, std::span<const TextValue> items);
  void SendEvent(std::int32_t eventId, std::initializer_list<TextValue> items) {
    SendEvent(eventId, std::span(items.begin(), items.size()));
  }
  void SendCustomEvent(const std::string& module, const std::string& eventName, std::int32_t step);

  // Reports a step of the login. Reports each step only once, until ClearLoginSetpRecode.
  void SendLoginStep(std::string_view step, std::initializer_list<TextValue> values = {});
  void ClearLoginSetpRecode() { step_recode.clear(); }

  // These functions report how long the player plays.
  void StartGame();
  void endGame();
  void SendStandStartGame();
  void SendPlayGame(std::int32_t seconds);  // reports nothing for less than a second

  void SendClickRecommendGame(const std::string& appId, const std::string& icon, const std::string& index);
  void OnClickRecommendGame(const nlohmann::ordered_json& game);  // `game` must have "appId", "icon" and "index"
  void SendLogReportFail(std::int32_t requestState, const std::string& code);
  void SendQhKeyResult(const std::string& name, std::int32_t result, float duration);

 private:
  std::int64_t _startGameTime = 0;  // when the player began to play, in Unix seconds; 0: isn't playing
  std::unordered_set<std::string> step_recode;
};
