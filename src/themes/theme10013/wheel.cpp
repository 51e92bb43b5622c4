// The wheel before the free games. It stops at the kind of free games (FreeKind) that the server has chosen.

#include "slot/machine/machine_dialog.h"
#include "slot/wheels/wheel_spin.h"
#include "themes/theme10013/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10013 {

namespace {

struct UIFgWheel_10013Data : UIPanelData {
  int kind = WildReels;
  Ref<Node> ice;
};

class UIFgWheel_10013 : public MachineDialog {
  static constexpr float kTurned[] = {121, 0, -121};  // the wheel's final angle for each kind of free games, in degrees

  Element<Button> buttonSpin{*this, "ButtonSpin"};
  Element<Node> result{*this, "result"}, effectEnd{*this, "effectEnd"};
  Elements<Node> names{*this, "Name{}", LargeSymbol, TimesWilds};

  void OnListenButton() override {
    buttonSpin->Click([this] {
      buttonSpin->node->SetActive(false);
      StartRoutine(Spin());
    });
  }
  void OnOpen() override {
    effectEnd->SetActive(false);
    const Node& ice = *Data<UIFgWheel_10013Data>()->ice;
    node->SetParent(ice.Parent(), Keep::Local);
    node->SetSiblingIndex(ice.SiblingIndex());
  }

  Task<> Spin() {
    constexpr float kTurnTime = 3.5F, kShowTime = 1.6F;
    const int kind = std::clamp(Data<UIFgWheel_10013Data>()->kind, int(TimesWilds), int(LargeSymbol));
    Play("wheel_spin");
    co_await SpinWheelTo(*result, -kTurned[kind - TimesWilds], {.seconds = kTurnTime, .turns = 6});
    SlotSound::Instance().StopSound("th10013_wheel_spin");
    Play("wheel_stop");
    for (int i = 0; i < names.Count(); ++i) names[i]->SetActive(i == kind - TimesWilds);
    effectEnd->SetActive(true);
    co_await WaitTimeAsync(kShowTime);
    GoOn();
  }
};

}  // namespace

Task<> TurnWheel(int kind, Node& ice) {
  return RunDialog<UIFgWheel_10013>(UIFgWheel_10013Data{.kind = kind, .ice = &ice});
}
void CloseWheel() {
  if (const auto wheel = UIKit::GetPanel<UIFgWheel_10013>()) wheel->CloseSelf();
}

}  // namespace Theme10013
