#pragma once

#include <chrono>

#include "api/base_classes.h"

enum class CountDownType { LongTime, Day, DateTime };  // counts down to a moment, to a weekday, or to a date

// A label with the days until the end of an event, and with a clock on the last day. Set the end, and call UpdateDay
// each time the page opens.
class TimeTxtCountdown : public AbstractMonoController {
 public:
  CountDownType type = CountDownType::LongTime;
  std::int64_t countdownTime = -1;            // server time in seconds; -1: none
  int theDay = 0;                             // 0: Sunday, 7: next Sunday
  std::chrono::local_days dateTime{};         // in the server's time zone
  std::string plusStr = " Left";              // text after the number of days
  std::function<void()> callback, resetFunc;  // both are called once, when the clock has run out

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
