#pragma once

#include "api/base_classes.h"
#include "api/machine.h"

enum class E_FEATURE_GAME;

class MachineSystem : public AbstractSystem, public IMachineSystem {
 public:
  void Reset() override;
  E_FEATURE_GAME LocalCurStatus() const override;
  void ReqLeaveTable(bool bForce) override;
  void BackToLobby(bool openFeatureTheme, std::function<void()> callback) override;
  int GetCurLocalThemeId() const override;

 private:
  void OnInit() override {}
};
