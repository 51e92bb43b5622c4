#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/login.h"
#include "framework/architecture.h"

class NullLoginSystem : public AbstractSystem, public ILoginSystem {
  void OnInit() override {}
  void LoginOut() override {}
};
