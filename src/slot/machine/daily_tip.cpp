#include "slot/machine/daily_tip.h"

#include "api/plat_system.h"
#include "api/server_clock.h"
#include "engine/time.h"
#include "engine/tween.h"
#include "slot/config/kept_data.h"
#include "slot/config/local_cfg.h"
#include "slot/systems/turn.h"
#include "ui/delay_manager.h"

namespace {

constexpr const char* kKept = "LastThemeEnterTip";

// It lies above the bars, which may have news of their own, and goes with its machine.
class DailyTip : public Component {
 public:
  Ref<MachineView> view;

 private:
  float seen_ = 0;

  void OnFrame() override {
    constexpr float kSeen = 3;
    seen_ += Time::Delta();
    // Reels that turn are not covered.
    if (seen_ >= kSeen || !view || view->Board().InSpin) node->DestroyLater();
  }
};

// Who spins at once sees it when he comes in again.
Task<> Show(Ref<MachineView> view, Ref<Node> tip, std::int64_t now) {
  constexpr float kAfterTheBet = 3;
  co_await DelayManager::WaitTimeAsync(kAfterTheBet);
  const bool isIdle = view->State() == E_FEATURE_GAME::FeatureNone && !view->Board().InSpin;
  if (!isIdle || !view->GetSystem<ISlotGameSystem>()->MayBegin()) co_return;  // his win may still be shown
  KeepData(kKept, now);
  Node* const shown = tip->Copy(UIKit::Root().GetTransform(UILevel::PopUI));
  shown->SetPosition(tip->Position());
  shown->Add<DailyTip>()->view = view;
  shown->GetOrAdd<Button>()->Click([shown] { shown->DestroyLater(); });
  shown->SetActive(true);
  PunchScale(*shown, {0.2F, 0.2F, 0}, 0.5F, 3);
}

}  // namespace

void ShowDailyTip(MachineView& view, Node& tip) {
  const std::int64_t now = view.GetSystem<IServerClock>()->GetServerTime();
  if (!view.GetSystem<IPlatSystem>()->CheckIsDiffDay(KeptData<std::int64_t>(kKept), now, true)) return;
  view.StartRoutine(Show(&view, &tip, now));
}
