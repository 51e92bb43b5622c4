#pragma once
// Reports of what the player does.

#include <string>

#include "app/define/report.h"

struct IReportSystem {
  virtual void Reset() = 0;  // start-up steps are reported again
  virtual void SendCustomEvent(const std::string& module, const std::string& eventName, int step) = 0;
  virtual void ReportUserAction(const Define::C_Report::ReportData& cfg) = 0;  // a step of the start-up, once a run
  virtual void ReportClickAction(const Define::C_Report::ReportData& cfg) = 0;
  virtual void ReportGiftAction(int giftId, int sceneId, int itemID, int style) = 0;  // a gift was offered

 protected:
  ~IReportSystem() = default;
};
