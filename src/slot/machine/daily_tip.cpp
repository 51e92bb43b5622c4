#include "slot/machine/daily_tip.h"

#include "api/plat_system.h"
#include "api/server_clock.h"
#include "engine/time.h"
#include "engine/tween.h"
#include "slot/config/local_cfg.h"
#include "slot/config/machine_data.h"
#include "ui/panels/panel_transitions.h"

namespace {

constexpr const char* kSavedDay = "LastThemeEnterTip";

class DailyTip : public Component {
 public:
  Ref<MachineView> view;
  float seconds = 0;

  void Close() {
    FadeOut(*node);
    node->DestroyLater();
  }

 private:
  void OnFrame() override {
    seconds -= Time::Delta();
    if (seconds <= 0 || !view || view->Board().InSpin) Close();
  }
};

}  // namespace

bool ShowDailyTip(MachineView& view, Node& tip, float seconds) {
  const std::int64_t now = view.GetSystem<IServerClock>()->GetServerTime();
  if (!view.GetSystem<IPlatSystem>()->CheckIsDiffDay(LoadMachineData<std::int64_t>(kSavedDay), now, true)) return false;
  SaveMachineData(kSavedDay, now);
  Node* const shown = tip.Copy(UIKit::Root().GetTransform(UILevel::PopUI));
  shown->SetPosition(tip.Position());
  auto* const itself = shown->Add<DailyTip>();
  itself->view = &view, itself->seconds = seconds;
  shown->GetOrAdd<Button>()->Click([itself] { itself->Close(); });
  shown->SetActive(true);
  PunchScale(*shown, {0.2F, 0.2F, 0}, 0.5F, 3);
  return true;
}
