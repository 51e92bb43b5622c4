#include "ui/widgets/time_left_update.h"

#include "api/server_clock.h"
#include "ui/words.h"

namespace {

// Updates a countdown's label when it becomes visible again, because hidden countdowns don't run.
class TicksOnceSeen : public Component {
 public:
  bool isCounting = false;
  void OnEnable() override {
    if (isCounting) ::After(*this, 0, [this] { node->Get<Timer>()->Update(1); }, Clocked::Real);
  }
};

}  // namespace

void TimeLeftUpdate::InitData(std::int64_t endTime, Updated updateCb, std::function<void()> finishCb, bool showLeft) {
  constexpr std::int64_t kFirstInMilliseconds = 1'000'000'000'000;
  Cancel();  // stops the previous countdown, which could otherwise end during the new one
  _updateCb = std::move(updateCb);
  _finishCb = std::move(finishCb);
  _endTime = endTime >= kFirstInMilliseconds ? endTime / 1000 : endTime;
  _showLeft = showLeft;
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  // Calls `Finish` a moment later, because a callback that starts this countdown again would cause endless recursion.
  if (now >= _endTime) return void(_ended = ::After(*this, 0, [this] { Finish(); }, Clocked::Real));
  _timerPass = Timer::Schedule({*this, &TimeLeftUpdate::OnUpdatePassLeftTime}, 0, true, 1);
  _timerPass->node->SetParent(node, Keep::Local);
  _timerPass->node->Add<TicksOnceSeen>()->isCounting = true;
  UpdatePassLeftTime(now, _endTime, _showLeft);
}

void TimeLeftUpdate::Cancel() {
  Timer::Unschedule(std::exchange(_timerPass, nullptr));
  ::Cancel(_ended);
}

void TimeLeftUpdate::OnUpdatePassLeftTime() {
  constexpr int kShownAtZero = 2;  // seconds for which the label shows 0, before the countdown ends
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  if (now < _endTime + kShownAtZero) return UpdatePassLeftTime(now, _endTime, _showLeft);
  Cancel();
  Finish();
}

void TimeLeftUpdate::Finish() {
  if (const auto finish = std::exchange(_finishCb, nullptr)) finish();
}

void TimeLeftUpdate::UpdatePassLeftTime(std::int64_t serverTime, std::int64_t endTime, bool showLeft) {
  const std::chrono::seconds left(std::max(endTime, serverTime) - serverTime);
  if (const Updated update = _updateCb) update(Words::RemainingTime(left, showLeft ? " left" : ""), left);
}
