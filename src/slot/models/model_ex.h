#pragma once

#include "framework/architecture.h"

// The base class of models that are reset when a machine ends.
class AbstractModelEx : public AbstractModel {
 public:
  virtual void Reset() { OnReset(); }

 protected:
  virtual void OnReset() = 0;
};
