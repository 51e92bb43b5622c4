#pragma once
// A large wheel of fortune that turns in front of the reels.

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/ui.h"
#include "slot/wheels/wheel_spin.h"

class WheelOverlay : public AbstractMonoController {
 public:
  std::string sounds;  // prefix of all the wheel's sounds, such as "th10051_"
  std::string spins = "wheel_spin", stops = "wheel_stop";
  std::vector<float> pegs;                   // angles of the pegs between the sectors, from PegsOf
  static constexpr float kEntryTime = 0.6F;  // seconds in which the wheel comes in
  // In seconds:
  //  pauseTime: until the wheel's button appears
  //  spinsFor: how long the wheel turns
  //  shines: how long the winning sector shines
  //  goes: how long the wheel takes to leave the screen
  float pauseTime = 0, spinsFor = 6.2F, shines = 1, goes = 0.4F;

  Task<> ComeIn(AssetRef<Sprite> wheel, const std::string& title);
  void Put(AssetRef<Sprite> wheel) { face->sprite = std::move(wheel); }
  // Waits for a press on the wheel's button. The wait ends after `byItself` seconds, unless this is 0.
  Task<> Pressed(float byItself = 0);
  // Turns the wheel, and then lets the winning sector shine. `beyond`: degrees that the wheel turns too far, and then
  // back.
  Task<> SpinWheelTo(float degrees, float beyond = 0);
  void Say(const std::string& words);
  Task<> Leave();

 private:
  Element<Node> root{*this, "WheelRoot"}, shine{*this, "WheelShine"}, pointer{*this, "WheelPointer"};
  Element<Image> face{*this, "WheelFace"};
  Element<Text> title{*this, "WheelTitle"};
  Element<Button> button{*this, "WheelButton"};
};
