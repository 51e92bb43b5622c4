#pragma once
// Counters of free spins, respins and automatic spins.

#include "api/auto_spin.h"
#include "api/base_classes.h"
#include "api/free_games.h"
#include "api/remote_config.h"

class FreeGameSystem : public AbstractSystemEx, public IFreeGameSystem {
 public:
  void Reset() override { AbstractSystemEx::Reset(); }
  void UpdateFreeTimes(int remainTime, int totalTime, int extraTime) override;
  void UpdateReSpinTimes(int remainTime, bool isContinue) override;
  void UpdateRollTimes(int remainTime, int totalTime) override;
  bool InFreeSpin() const override;
  bool InReSpin() const override { return GetModel<IFreeGameModel>()->IsContinue; }
  bool InRollSpin() const override;
  bool IsFirstFreeSpin() const override;

 protected:
  void OnInit() override {}
  void OnReset() override {}
};

class ReSpinGameSystem : public AbstractSystem, public IReSpinGameSystem {
 public:
  void UpdateFreeTimes(bool isContinue) override;
  bool InReSpin() override;
  bool StartReSpin() const override;
  void SetEpicSpin(bool type) override { GetModel<IReSpinGmaeModel>()->InEpicSpin = type; }
  bool InEpicSpin() const override { return GetModel<IReSpinGmaeModel>()->InEpicSpin; }

 protected:
  void OnInit() override {}
};

class AutoSpinSystem : public AbstractSystem, public IAutoSpinSystem {
 public:
  int AutoSpinTimes() const override { return times_; }
  void AutoSpinTimes(int times) override;
  int AutoSpinTotalTimes() const override { return totalTimes_; }
  void AutoSpinTotalTimes(int times) override;
  const LocalAutoSpinData& AutoSpinData() override { return Rules(); }
  void AutoSpinData(const LocalAutoSpinData& rules) override { Rules() = rules; }
  bool CheckCanAutoSpin() override;
  void StartAutoSpin() override;
  bool CheckNormalAutoSpin() const override { return totalTimes_ == -1 || times_ < totalTimes_; }

 protected:
  void OnInit() override {}

 private:
  const QHModelData::AutoSpinCfg& Steps();
  LocalAutoSpinData& Rules();

  int times_ = 0, totalTimes_ = 0;
  std::optional<QHModelData::AutoSpinCfg> steps_;
  std::optional<LocalAutoSpinData> rules_;
  std::int64_t rulesOwner_ = 0;
};
