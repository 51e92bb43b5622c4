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

struct IModelEx {
  virtual void Reset() = 0;

 protected:
  ~IModelEx() = default;
};

class AbstractSystemEx : public AbstractSystem, public ISystemEx {
 public:
  void Reset() override { OnReset(); }

 protected:
  virtual void OnReset() = 0;
};

class AbstractModelEx : public AbstractModel, public IModelEx {
 public:
  void Reset() override { OnReset(); }

 protected:
  virtual void OnReset() = 0;
};

// A plain object with access to the game's systems and models.
class AbstractController : public Object, public IController {
 public:
  IArchitecture& GetArchitecture() const override { return GameApp::Interface(); }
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
