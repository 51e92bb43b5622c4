#pragma once
// Base classes with access to the game's systems and models.

#include "api/game_app.h"
#include "framework/command.h"
#include "framework/res_loader.h"

struct ISystemEx {
  virtual void Reset() = 0;

 protected:
  ~ISystemEx() = default;
};

class AbstractSystemEx : public AbstractSystem, public ISystemEx {
 public:
  void Reset() override { OnReset(); }

 protected:
  virtual void OnReset() = 0;
};

class AbstractMonoController : public Component, public IController {
 public:
  IArchitecture& GetArchitecture() const override { return GameApp::Interface(); }
  void OnWake() override { OnInit(); }

 protected:
  virtual void OnInit() {
    OnListenButton();
    OnListenEvent();
  }
  virtual void OnListenButton() {}
  virtual void OnListenEvent() {}
};
