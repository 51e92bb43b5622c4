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

  std::vector<int> WinningColours() const;  // colours of the wheels that have won the bonus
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
  void OnBoardShown(int board) override;
  void PreviewEffect() override;
  void Welcome() override;
  Task<> ExplainCrackers();
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddBonus(MachineView& view);
void AddFireworks();  // adds the pictures of the fireworks

// Symbols that land at the same time play a sound only once.
inline void Play(const std::string& sound) {
  constexpr float kSoundInterval = 0.1F;
  SlotSound::Instance().PlaySoundWithInterval("th10055_" + sound, kSoundInterval);
}

}  // namespace Theme10055
