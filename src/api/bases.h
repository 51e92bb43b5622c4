#pragma once
// Bases of the game's own parts: those that are wiped when a machine ends, and scene components that reach the
// container without being registered in it.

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

// A plain object that reaches the game's parts.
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

// A small system that lives on a scene object: set up once, then given its data and brought up to date with it.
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
