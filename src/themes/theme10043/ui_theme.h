#pragma once

#include "slot/machine/machine_view.h"
#include "themes/theme10043/define.h"

class JackpotBar;

namespace Theme10043 {

// The mine cart, which fills with the carrots that land.
class Cart : public AbstractMonoController {
 public:
  static constexpr int kFullCart = 3;

  void Show(int level);
  void Shake(float seconds);
  static std::vector<Vec3> CarrotsOn(SlotGame& board);
  Task<> Collect(std::vector<Vec3> carrots, int level);

 private:
  Element<Node> cart{*this, "Cart"}, glow{*this, "CartGlow"}, flights{*this, "Flights"};
  Elements<Node> loads{*this, "Load{}", kFullCart, 1};
  AssetRef<Template> carrot_;

  void OnInit() override;
};

// The wheel in front of the reels. The player starts the wheel.
class Wheel : public AbstractMonoController {
 public:
  Task<> Turn(int result, std::int64_t bet);
  void Hide();
  static int TenthsOf(int result);  // what a result pays, in tenths of the bet; 0: no coins

 private:
  void ShowPrize(int result, std::int64_t bet);

  Element<Node> wheelRoom{*this, "WheelRoom"}, wheelFace{*this, "WheelFace"}, wheelWin{*this, "WheelWin"},
      wheelShine{*this, "WheelShine"};
  Element<Text> youWin{*this, "YouWin"};
  Element<Button> wheelButton{*this, "wheelButton"};
  Elements<Text> prizes{*this, "Prize{}/Text", 4};
};

class UITheme_10043 : public MachineView {
 public:
  Ref<Cart> cart;
  Ref<Wheel> wheel;
  Ref<JackpotBar> jackpots;

 private:
  Elements<Node> places{*this, "Board{}", 3};
  Element<Node> jpNode{*this, "JpNode"};
  Ref<MachineState> base_, free_, bonus_;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void PreviewEffect() override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddBonus(Node& on, SlotGame& board);

void Play(const std::string& sound);

}  // namespace Theme10043
