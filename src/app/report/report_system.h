#pragma once

#include <unordered_set>

#include "api/report.h"
#include "framework/architecture.h"

class GFW_Report;

class ReportSystem : public AbstractSystem, public IReportSystem {
 public:
  void Reset() override { mAction.clear(); }
  void SendCustomEvent(const std::string& module, const std::string& eventName, int step) override;
  void ReportUserAction(const Define::C_Report::ReportData& cfg) override;
  void ReportClickAction(const Define::C_Report::ReportData& cfg) override;
  void ReportGiftAction(int giftId, int sceneId, int itemID, int style) override;

 private:
  void OnInit() override;
  GFW_Report* mReport = nullptr;
  std::unordered_set<std::string> mAction;  // start-up steps that have been reported, as each is reported only once
};
