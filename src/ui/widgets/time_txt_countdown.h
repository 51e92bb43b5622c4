#pragma once

#include <chrono>

#include "api/bases.h"

enum class CountDownType { LongTime, Day, DateTime };  // to a moment, a weekday, a date

// On a label: the days that an event still runs, and on the last one a clock. Set where it leads to, then call
// UpdateDay each time the screen opens.
class TimeTxtCountdown : public AbstractMonoController {
 public:
  CountDownType type = CountDownType::LongTime;
  std::int64_t countdownTime = -1;            // server time in seconds; -1: none
  int theDay = 0;                             // Sunday is 0, and the next one 7
  std::chrono::local_days dateTime{};         // where the platform is
  std::string plusStr = " Left";              // behind the number of days
  std::function<void()> callback, resetFunc;  // each once, when the clock has run out

  void UpdateDay();
  void SetPlusDes(std::string text) { plusStr = std::move(text); }
  void CopyFrom(const Component& other) override;
  void OnEnable() override;

 private:
  int DaysLeft() const;
  std::chrono::local_seconds Target(std::chrono::local_seconds now) const;
  void UpdateTimePerform(int days);
  Task<> RunClock();
  void End();
  bool runs_ = false;
};
