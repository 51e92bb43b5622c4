#pragma once

#include <chrono>

#include "api/bases.h"
#include "engine/frame.h"
#include "ui/widgets/timer.h"

// Counts down to a time of the server, once a second while its object is seen. Lies on the label that shows it:
//
//   label->node->GetOrAdd<TimeLeftUpdate>()->InitData(info->endTime,
//       [this](const std::string& text, std::chrono::seconds) { label->SetText(text); }, [this] { CloseSelf(); });
class TimeLeftUpdate : public AbstractMonoController {
 public:
  using Updated = std::function<void(const std::string& text, std::chrono::seconds left)>;

  // `endTime` in seconds or milliseconds since 1970. `finishCb` runs once, two seconds after that time, or a moment
  // after this call when it has passed already. `showLeft`: "2 Days left", not "2 Days". Another call replaces the
  // countdown.
  void InitData(std::int64_t endTime, Updated updateCb, std::function<void()> finishCb, bool showLeft = false);
  void Cancel();  // nothing is called any more
  void UpdatePassLeftTime(std::int64_t serverTime, std::int64_t endTime, bool showLeft);

  void OnDestroy() override { Cancel(); }

 private:
  void OnUpdatePassLeftTime();
  void Finish();
  Ref<Timer> _timerPass;
  TimerId _ended;  // when that was so at the start
  std::int64_t _endTime = 0;
  Updated _updateCb;
  std::function<void()> _finishCb;
  bool _showLeft = false;
};
