#pragma once

#include <chrono>

#include "api/base_classes.h"

enum class CountDownType { LongTime, Day, DateTime };  // what a label counts down to: a moment, a weekday, or a date

// A label that shows the number of days until an event ends, and a clock on the last day.
class TimeTxtCountdown : public AbstractMonoController {
 public:
  CountDownType type = CountDownType::LongTime;
  std::int64_t countdownTime = -1;     // for LongTime: the end, as server time in Unix seconds; -1: none
  int theDay = 0;                      // for Day: the weekday on which the event ends, from 1 (Monday) to 7
  std::chrono::local_days dateTime{};  // for DateTime: the date on which the event ends, in the server's time zone
  std::string plusStr = " Left";       // text that follows the number of days
  std::function<void()> callback, resetFunc;  // when the time is over, both are called once, `callback` first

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
