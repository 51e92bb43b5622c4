#include "slot/machine/daily_tip.h"

#include "api/server_clock.h"
#include "engine/frame.h"
#include "engine/time.h"
#include "engine/tween.h"
#include "slot/config/kept_data.h"
#include "slot/config/local_cfg.h"
#include "ui/delay_manager.h"

static Task<> Show(Ref<MachineView> view, Ref<Node> tip) {
  constexpr float kAfterTheBet = 3, kSeen = 3;
  co_await DelayManager::WaitTimeAsync(kAfterTheBet);
  if (view->State() != E_FEATURE_GAME::FeatureNone || view->Board().InSpin) co_return;
  tip->SetActive(true);
  PunchScale(*tip, {0.2F, 0.2F, 0}, 0.5F, 3);
  // Reels that turn are not covered.
  for (float seen = 0; seen < kSeen && !view->Board().InSpin; seen += Time::Delta()) co_await NextFrame();
  tip->SetActive(false);
}

void ShowDailyTip(MachineView& view, Node& tip) {
  constexpr const char* kKept = "LastThemeEnterTip";
  constexpr std::int64_t kDay = 24 * 60 * 60;
  const std::int64_t now = view.GetSystem<IServerClock>()->GetServerTime();
  if (KeptData<std::int64_t>(kKept) / kDay == now / kDay) return;
  KeepData(kKept, now);
  tip.GetOrAdd<Button>()->Click([&tip] { tip.SetActive(false); });
  view.StartRoutine(Show(&view, &tip));
}
