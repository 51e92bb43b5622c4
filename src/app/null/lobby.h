#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/lobby.h"
#include "framework/architecture.h"

class NullLobbySystem : public AbstractSystem, public ILobbySystem {
  bool CheckIsSocialFinish(std::int64_t) override { return false; }
  void OnInit() override {}
  bool GetThemeIsLock(int) override { return false; }
  int GetMinPosBet(int) override { return 1; }
  bool GetIsLock(Define::C_UILobby::LobbyBtnIDEnum) override { return false; }
  bool GetIsCloseEntry(Define::C_UILobby::LobbyBtnIDEnum) override { return false; }
  bool IsNeedXZModule(Define::C_UILobby::LobbyBtnIDEnum, bool, int) override { return false; }
  void UpdateRedTip(Define::C_UILobby::LobbyBtnIDEnum) override {}
  void UpdateMailSocialRedNum() override {}
  void SetIsShowGrowthFund() override {}
};

class NullLobbyModel : public AbstractModel, public ILobbyModel {
  void OnInit() override {}
  bool& IsTrigGrowthFund() override { return isTrigGrowthFund_; }
  bool isTrigGrowthFund_ = false;
};
