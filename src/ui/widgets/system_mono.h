#pragma once

#include <any>

#include "api/game_app.h"
#include "framework/res_loader.h"

// A component that shows data. InitEntity runs once; InjectData and UpdateEntity run each time new data is set.
class AbstractSystemMono : public Component, public IController {
 public:
  IArchitecture& GetArchitecture() const override { return GameApp::Interface(); }
  void OnWake() override {
    InitEntity();
    OnListenEvent();
  }
  virtual void InitEntity() = 0;
  virtual void InjectData(std::any data) = 0;
  virtual void UpdateEntity() = 0;

 protected:
  virtual void OnListenEvent() {}
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};
