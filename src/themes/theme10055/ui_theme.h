#pragma once

#include "protocol/message.h"
#include "slot/machine/machine_view.h"
#include "slot/machine/super_meter.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10055/wheels.h"

class JackpotBar;

namespace Theme10055 {

class UITheme_10055 : public MachineView {
 public:
  Ref<Wheels> wheels;
  Ref<SuperMeter> lights;
  Ref<JackpotBar> jackpots;

  std::vector<int> GoingOff() const;  // the colours of the bonus that the last answer brought
  Wheels::Levels Levels() const;
  Task<> BigWinEffect() override;

 private:
  Elements<Node> places{*this, "Board{}", 4};
  Element<Node> jpNode{*this, "JpNode"}, tips{*this, "Tips"}, meters{*this, "Meters"}, preview{*this, "preview"},
      opening{*this, "opening"};
  Ref<MachineState> base, bonus;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void BoardShown(int board) override;
  void AwardEffect() override;
  void Welcome() override;
  Task<> Greet();
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddBonus(MachineView& view);
void AddFireworks();  // their pictures

// What STOP brings at once is heard once.
inline void Play(const std::string& sound) {
  constexpr float kTogether = 0.1F;
  SlotSound::Instance().PlaySoundWithInterval("th10055_" + sound, kTogether);
}

}  // namespace Theme10055
