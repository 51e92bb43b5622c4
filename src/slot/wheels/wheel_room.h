#pragma once
// A wheel that comes before the reels, as large as there is room, and turns there. Its layout is the part "wheel_room".

#include "api/bases.h"
#include "engine/element.h"
#include "engine/ui.h"
#include "slot/wheels/turning.h"

class WheelRoom : public AbstractMonoController {
 public:
  std::string sounds;  // begins the names of all that is heard of it: "th10051_"
  std::string spins = "wheel_spin", stops = "wheel_stop";
  std::vector<float> pegs;                                    // of its face
  static constexpr float kComes = 0.6F;                       // seconds, and so are these:
  float rests = 0, spinsFor = 5.5F, shines = 1, goes = 0.4F;  // `rests`: until its button comes

  Task<> ComeIn(AssetRef<Sprite> wheel, const std::string& title);
  void Put(AssetRef<Sprite> wheel) { face->sprite = std::move(wheel); }
  Task<> Pressed(float byItself = 0);  // the player lets it turn, or after so many seconds it does
  // And its sector shines. The wheel may go too far, and come back.
  Task<> TurnTo(float degrees, float beyond = 0);
  void Say(const std::string& words);
  Task<> Leave();

 private:
  Element<Node> root{*this, "WheelRoot"}, shine{*this, "WheelShine"}, pointer{*this, "WheelPointer"};
  Element<Image> face{*this, "WheelFace"};
  Element<Text> title{*this, "WheelTitle"};
  Element<Button> button{*this, "WheelButton"};
};
