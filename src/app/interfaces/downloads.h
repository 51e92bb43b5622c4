#pragma once
// Downloads of machines and feature modules.

#include "framework/bindable_property.h"

struct IXZSystem {
  virtual std::vector<std::string> MapReports() const = 0;   // the modules whose downloads are reported
  virtual bool GetIsUpd(const std::string& type) const = 0;  // it is being fetched now
  virtual void ReportCustomData(const std::string& type, int state, const std::string& text) = 0;
  virtual bool CheckXZByType(const std::string& type) = 0;  // that module must still be fetched
  virtual void StartXZModuleInBack(const std::string& type, std::function<void(bool success)> callback = {},
                                   bool report = true) = 0;
  virtual BindableProperty<bool>& CanClearRecord() = 0;  // opening another panel clears the record of downloads
  virtual void ClearRecord() = 0;

 protected:
  ~IXZSystem() = default;
};
