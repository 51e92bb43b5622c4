#pragma once
// Reports.

struct IReportSystem {
 protected:
  ~IReportSystem() = default;
};
