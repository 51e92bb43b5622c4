#pragma once
// Reports.

struct IReportSystem {
  virtual void ReportGiftAction(int giftId, int sceneId, int itemID, int style) = 0;  // a gift was offered

 protected:
  ~IReportSystem() = default;
};
