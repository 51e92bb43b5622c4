#pragma once
// Downloads of machines and feature modules.

#include "framework/bindable_property.h"

struct IXZSystem {
  virtual BindableProperty<bool>& CanClearRecord() = 0;  // opening another panel clears the record of downloads
  virtual void ClearRecord() = 0;

 protected:
  ~IXZSystem() = default;
};
