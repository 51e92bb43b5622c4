#include "startup/slot_report.h"

#include <nlohmann/json.hpp>

#include "base/secrets.h"
#include "base/util.h"
#include "engine/log.h"
#include "engine/native_layer.h"
#include "engine/preferences.h"
#include "startup/plat_action_id.h"

namespace {

// Stores `component` in `instance`. If there is another component of this class already, destroys the new one and
// returns false.
template <class T>
bool BecomeTheOnly(T& component, Ref<T>& instance) {
  if (instance) {
    component.node->Destroy();
    return false;
  }
  component.node->KeepAcrossScenes();
  instance = &component;
  return true;
}

}  // namespace

void SlotReport::OnWake() {
  if (!BecomeTheOnly(*this, _instance)) return;
  if (!gameCfg) return LogError("未挂载gameCfg");
  _gameName = SDK::Util::JsonData(nlohmann::json::parse(gameCfg->text), "gameName", "");
}

void SlotReport::ReportUserActionNotInit(const ReportData& cfg) {
  if (mAction.contains(cfg.Name) || !AotReport::GetInstance()) return;
  mAction.insert(cfg.Name);
  SendCustomEvent("UserAction", cfg.Name, cfg.Step);
}

void SlotReport::SendCustomEvent(const std::string& module, const std::string& eventName, int step) {
  LogInfo("Report: module = " + module + ",eventName = " + eventName + ",step = " + std::to_string(step));
  if (AotReport* report = AotReport::GetInstance()) report->SendNotInitCustomEvent(module, eventName, step, _gameName);
}

void AotReport::OnWake() { BecomeTheOnly(*this, _instance); }

void AotReport::SendNotInitCustomEvent(const std::string& module, const std::string& curEvent, int step,
                                       const std::string& gameName) {
  constexpr int kUserAction = 1017;
  const std::string user = Preferences::GetText(gameName.empty() ? "gsdk_userid" : gameName + "_gsdk_userid", "0");
  const std::string line = FormatText("V5UD|android|{0}|{1}|{2}|{3}|{4}|{5}", SDK::Timer::GetTimeStamp(false), user,
                                      kUserAction, module, curEvent, step);
  try {
    constexpr std::int64_t kActionCall = 3;
    NativeLayer::action("VexoSDK", "OnCallBack", platActionID::actionNewReport, line, kActionCall);
  } catch (const std::exception& failure) {
    LogError(std::string("DoAction Error") + failure.what());
  }
}

Task<> AotReport::HttpRequest(std::string url, WebFields param, ReportWebCallBack webCallBack) {
  constexpr double kTimeOut = 10;
  WebFields form;
  nlohmann::ordered_json fields = nlohmann::ordered_json::object();
  for (const auto& [key, value] : param) {
    fields[key] = value;
    if (value.empty()) continue;
    form.emplace_back(key, value);
    LogInfo("report key:" + key + " report value:" + MaskSecrets(key + "=" + value).substr(key.size() + 1));
  }
  const WebRequestRef request = Web::PostForm(url, form, kTimeOut);
  co_await *request;
  if (request->Failed()) LogError(request->Error());
  if (webCallBack)
    webCallBack({!request->Failed(), request->Failed() ? request->Error() : request->Body(), fields.dump()});
}
