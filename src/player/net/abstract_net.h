#pragma once
// Base class of modules that send and receive messages, and use the game's systems and models.

#include "api/game_app.h"
#include "sdk/modules/base_module.h"

class AbstractNet : public BaseModule, public INet {
 public:
  IArchitecture& GetArchitecture() const override { return GameApp::Interface(); }
  void SetArchitecture(IArchitecture&) override {}
  void Init() override { OnInit(); }
  void OnInit() override = 0;
};
