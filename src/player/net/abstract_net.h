#pragma once
// The base of the game's nets, which are SDK modules with access to the game's parts.

#include "api/game_app.h"
#include "sdk/modules/base_module.h"

class AbstractNet : public BaseModule, public INet {
 public:
  IArchitecture& GetArchitecture() const override { return GameApp::Interface(); }
  void SetArchitecture(IArchitecture&) override {}
  void Init() override { OnInit(); }
  void OnInit() override = 0;
};
