#pragma once
// Automatic play: the machine spins by itself.

#include <cstdint>

#include "base/reflection/members.h"

// When automatic play ends: after a win, a loss or a number of spins. The floats are slider positions.
struct LocalAutoSpinData {
  bool bDKWin = false;
  float fWin = 0;
  bool bDKLose = false;
  float fLose = 0;
  bool bDKSpin = false;
  float fSpin = 0;
  std::int64_t gold = 0;  // the player's coins when automatic play began
  int speedIdx = 0;
  template <class T>
  using Members =
      MemberTable<&T::bDKWin, &T::fWin, &T::bDKLose, &T::fLose, &T::bDKSpin, &T::fSpin, &T::gold, &T::speedIdx>;
};

struct IAutoSpinModel {
  LocalAutoSpinData AutoSpinData;

 protected:
  ~IAutoSpinModel() = default;
};

// A button that presses itself after some seconds.
struct IButtonAutoClick {
 protected:
  ~IButtonAutoClick() = default;
};

struct IAutoSpinSystem {
  virtual int AutoSpinTimes() const = 0;
  virtual void AutoSpinTimes(int times) = 0;  // sets the number of finished spins, and announces how many are left
  virtual int AutoSpinTotalTimes() const = 0;
  virtual void AutoSpinTotalTimes(int times) = 0;  // number of spins to play automatically; -1: endless; 0: none chosen
  bool ShowAutoSpin = false;  // true for players with a month card, who can set rules for ending automatic play
  virtual const LocalAutoSpinData& AutoSpinData() = 0;  // when automatic play ends
  virtual void AutoSpinData(const LocalAutoSpinData& rules) = 0;
  bool CheckIsMonthCardMode() const { return ShowAutoSpin; }
  virtual bool CheckCanAutoSpin() = 0;
  virtual void StartAutoSpin() = 0;
  virtual bool CheckNormalAutoSpin() const = 0;

 protected:
  ~IAutoSpinSystem() = default;
};
