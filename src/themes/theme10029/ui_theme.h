#pragma once

#include "slot/machine/machine_view.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10029/define.h"
#include "themes/theme10029/free_lights.h"
#include "themes/theme10029/santa.h"

class JackpotBar;

namespace Theme10029 {

inline void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10029_" + sound); }

class UITheme_10029 : public MachineView {
 public:
  Ref<JackpotBar> jackpots;
  UICollect_10029& Santa() const { return *santa_; }
  FreeLights& Lights() const { return *lights_; }
  int chosen = WaysGame;  // the free games that the player has chosen, as a FreeKind
  void PayFrom(Vec3 place, std::int64_t coins, const char* sound, float seconds) {
    StartRoutine(FlyToWin(place, coins, sound, seconds));
  }
  Task<> BigWinEffect() override;

 private:
  Elements<Node> places{*this, "Board{}", 3};
  Element<Node> jpNode{*this, "JpNode"}, scene{*this, "Scene0"}, prepare{*this, "prepare"},
      bigWinEffect{*this, "bigWinEffect"}, flights{*this, "Flights"}, winTarget{*this, "WinTarget"};
  Ref<MachineState> base_, choice_, free_, gifts_;
  Ref<UICollect_10029> santa_;
  Ref<FreeLights> lights_;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void PreviewEffect() override;
  Task<> FlyToWin(Vec3 from, std::int64_t coins, std::string sound, float seconds);
  Task<> ShowAdded(std::int64_t coins);
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddChoice(Node& on);
MachineState* AddGifts(Node& on);

}  // namespace Theme10029
