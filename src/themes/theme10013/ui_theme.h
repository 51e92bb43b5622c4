#pragma once

#include "engine/skeleton.h"
#include "slot/board/slot_fall_game.h"
#include "slot/machine/character.h"
#include "slot/machine/machine_view.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10013/define.h"
#include "themes/theme10013/step_lights.h"

namespace Theme10013 {

inline void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10013_" + sound); }

class UITheme_10013 : public MachineView {
 public:
  UICollect_10013& Lights() const { return *lights_; }
  SlotFallGame& Falling() const { return *falling_[std::size_t(Shown())]; }
  Skeleton& Penguin() { return *hosts[Shown()]; }
  void Conjure() { penguin_->Play("play2"); }
  Task<> Freeze(bool isFrozen);  // covers the reels with ice, or breaks it
  Node& Ice() { return *fgTrans; }
  Task<> BigWinEffect() override;

 private:
  Elements<Node> places{*this, "Board{}", 2};
  Elements<Skeleton> hosts{*this, "Scene{}/Rim/Host", 2};
  Element<Node> collect{*this, "UICollect_10013"}, prizeEffect{*this, "prizeEffect"},
      bigwinEffectUp{*this, "bigwinEffectUp"}, fgTrans{*this, "fgTrans"};
  Ref<MachineState> base_, free_;
  Ref<UICollect_10013> lights_;
  std::vector<Ref<SlotFallGame>> falling_;
  std::optional<Character> penguin_;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void PreviewEffect() override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
void AddFrame();
void AddJackpots();
// `kind`: the free games at which the wheel stops (FreeKind); `ice`: hides the wheel until it breaks
Task<> TurnWheel(int kind, Node& ice);
void CloseWheel();

constexpr const char* kIce = "🧊";  // picture of the pieces into which symbols and ice break

}  // namespace Theme10013
