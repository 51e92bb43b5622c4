#pragma once

#include <chrono>

#include "api/base_classes.h"
#include "engine/frame.h"
#include "ui/widgets/timer.h"

// Counts down to a server time, and updates a label once per second:
//
//   label->node->GetOrAdd<TimeLeftUpdate>()->InitData(info->endTime,
//       [this](const std::string& text, std::chrono::seconds) { label->SetText(text); }, [this] { CloseSelf(); });
class TimeLeftUpdate : public AbstractMonoController {
 public:
  using Updated = std::function<void(const std::string& text, std::chrono::seconds left)>;

  // Starts a countdown, and stops the previous one.
  //  endTime: in seconds or milliseconds since 1970
  //  finishCb: called once, after the end
  //  showLeft: writes "2 Days left" instead of "2 Days"
  void InitData(std::int64_t endTime, Updated updateCb, std::function<void()> finishCb, bool showLeft = false);
  void Cancel();  // stops the countdown, without calling `finishCb`
  void UpdatePassLeftTime(std::int64_t serverTime, std::int64_t endTime, bool showLeft);

  void OnDestroy() override { Cancel(); }

 private:
  void OnUpdatePassLeftTime();
  void Finish();
  Ref<Timer> _timerPass;
  TimerId _ended;  // timer that calls `finishCb` if the end was already in the past at the start
  std::int64_t _endTime = 0;
  Updated _updateCb;
  std::function<void()> _finishCb;
  bool _showLeft = false;
};
