#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/notify.h"
#include "framework/architecture.h"

class NullNotifySystem : public AbstractSystem, public INotifySystem {
  void OnInit() override {}
};
