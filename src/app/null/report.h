#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/report.h"
#include "framework/architecture.h"

class NullReportSystem : public AbstractSystem, public IReportSystem {
  void OnInit() override {}
  void ReportGiftAction(int, int, int, int) override {}
};
