#pragma once
// Free games and respins of the current machine.

struct IFreeGameModel {
  int RemainTimes = 0, TotalTimes = 0, ExtraTimes = 0, AutoTimes = 0;
  bool IsContinue = false;
  int TotalRoll = 0, RemainRollTime = 0;
  virtual void Reset() = 0;  // called before a machine is loaded

 protected:
  ~IFreeGameModel() = default;
};

struct IReSpinGmaeModel {
  bool isContinue = false, InEpicSpin = false;
  int curTime = 0;

 protected:
  ~IReSpinGmaeModel() = default;
};

struct IFreeGameSystem {
  virtual void Reset() = 0;  // called when a machine starts
  virtual void UpdateFreeTimes(int remainTime, int totalTime, int extraTime) = 0;
  virtual void UpdateReSpinTimes(int remainTime, bool isContinue) = 0;
  virtual void UpdateRollTimes(int remainTime, int totalTime) = 0;
  virtual bool InFreeSpin() const = 0;
  virtual bool InReSpin() const = 0;
  virtual bool InRollSpin() const = 0;
  virtual bool IsFirstFreeSpin() const = 0;

 protected:
  ~IFreeGameSystem() = default;
};

struct IReSpinGameSystem {
  virtual void UpdateFreeTimes(bool isContinue) = 0;
  virtual bool InReSpin() = 0;
  virtual bool StartReSpin() const = 0;
  virtual void SetEpicSpin(bool type) = 0;
  virtual bool InEpicSpin() const = 0;

 protected:
  ~IReSpinGameSystem() = default;
};
