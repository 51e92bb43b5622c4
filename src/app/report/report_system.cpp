#include "app/report/report_system.h"

#include "api/scene.h"
#include "api/sdk_system.h"
#include "engine/log.h"
#include "sdk/modules/gfw_report.h"

using namespace Define::C_Report;

void ReportSystem::OnInit() { mReport = &BaseModule::Module<GFW_Report>(); }

void ReportSystem::SendCustomEvent(const std::string& module, const std::string& eventName, int step) {
  LogInfo(FormatText("Report: module = {0},eventName = {1},step = {2}", module, eventName, step));
  mReport->SendCustomEvent(module, eventName, step);
}

void ReportSystem::ReportUserAction(const ReportData& cfg) {
  const std::string name(cfg.Name);
  if (!mAction.insert(name).second) return;
  SendCustomEvent("UserAction", name, cfg.Step);
  if (cfg.Step >= UserAction::LoginSuccess.Step && GetSystem<ISDKSystem>()->IsNewUser())
    SendCustomEvent("UserAction", name + "_NewUser", cfg.Step);
}

void ReportSystem::ReportClickAction(const ReportData& cfg) {
  SendCustomEvent(std::string(cfg.Module), std::string(cfg.Name), cfg.Step);
}

void ReportSystem::ReportGiftAction(int giftId, int sceneId, int itemID, int style) {
  constexpr int kNoScene = 2003;
  if (sceneId == 0) sceneId = kNoScene;
  const int inGame = GetSystem<ISceneSystem>()->IsInGame();
  SendCustomEvent("GiftAction", FormatText("{0}#{1}#{2}#{3}#{4}", giftId, inGame, sceneId, itemID, style), 0);
}
