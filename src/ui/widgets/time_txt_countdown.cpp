#include "ui/widgets/time_txt_countdown.h"

#include "api/server_clock.h"
#include "api/sign_in.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/ui/graphic.h"
#include "ui/words.h"

using namespace std::chrono;

void TimeTxtCountdown::UpdateDay() {
  runs_ = true;
  UpdateTimePerform(DaysLeft());
}
// Starts the clock again, because the clock stops while the page is hidden.
void TimeTxtCountdown::OnEnable() {
  if (runs_) UpdateDay();
}

int TimeTxtCountdown::DaysLeft() const {
  const Ref<ISignedSystem> calendar = GetSystem<ISignedSystem>();
  const local_seconds now = calendar->GetCurServerTime();
  const local_days today = floor<days>(now);
  switch (type) {
    case CountDownType::LongTime:
      return int(duration_cast<days>(calendar->GetUnixDateTimeSeconds10(countdownTime) - now).count());
    case CountDownType::Day: {
      const int left = theDay - int(weekday(today).c_encoding());
      return left == 7 ? 0 : left;
    }
    case CountDownType::DateTime:
      return int((dateTime - today).count());
  }
  return -1;
}

void TimeTxtCountdown::UpdateTimePerform(int days) {
  constexpr int kRunsBelow = 2;
  StopAllRoutines();
  if (days < kRunsBelow)
    StartRoutine(RunClock());
  else if (Text* label = node->Get<Text>())
    label->SetText(Words::RemainingTime(std::chrono::days(days), plusStr));
}

local_seconds TimeTxtCountdown::Target(local_seconds now) const {
  if (type == CountDownType::DateTime) return dateTime;
  if (countdownTime != -1) return GetSystem<ISignedSystem>()->GetUnixDateTimeSeconds10(countdownTime);
  return floor<days>(now) + days(1);
}

Task<> TimeTxtCountdown::RunClock() {
  const Ref<ISignedSystem> calendar = GetSystem<ISignedSystem>();
  const local_seconds target = Target(calendar->GetCurServerTime());
  for (bool hasRun = false;; hasRun = true) {
    const local_seconds now = calendar->GetCurServerTime();
    if (Text* label = node->Get<Text>()) label->SetText(Words::RemainingTime(abs(target - now), plusStr));
    if (now < target) {
      co_await Seconds(1);
      continue;
    }
    // The page may still be opening, and can't be closed before it is open.
    if (!hasRun) co_await NextFrame();
    break;
  }
  End();
}

void TimeTxtCountdown::End() {
  LogInfo("比较时间" + std::to_string(countdownTime) + "---" +
          std::to_string(GetSystem<IServerClock>()->GetServerTime()));
  runs_ = false;
  for (const auto& call : {callback, resetFunc})
    if (call) Guarded("end of a countdown", call);
}

void TimeTxtCountdown::CopyFrom(const Component& other) {
  const auto& from = static_cast<const TimeTxtCountdown&>(other);
  type = from.type, countdownTime = from.countdownTime, theDay = from.theDay, dateTime = from.dateTime;
  plusStr = from.plusStr;
}
