#pragma once
// The wolf behind the wheels: his tail is seen, and now and then he looks over them. In free games he stays up; six
// rows leave him only a place behind the jackpots.

#include "api/bases.h"
#include "engine/element.h"
#include "engine/skeleton.h"

namespace Theme10019 {

void AddWolfPictures();

class Wolf : public AbstractMonoController {
 public:
  void Idle();   // the base game
  void Hide();   // while a wheel turns
  void Stand();  // through a free game
  void Sink();
  void Await(float seconds);  // a reel is late: he watches so long
  void Landed();              // the last one has

 protected:
  void OnFrame() override;

 private:
  enum class Step { Hidden, Rises, Looks, Sinks, Stands };
  Element<Node> wolf{*this, "Wolf"}, highWolf{*this, "HighWolf"};
  Element<Skeleton> tail{*this, "Tail"};
  void Rise();
  void Go(float y, float seconds);
  void Next();

  Step step_ = Step::Hidden;
  float left_ = 0, looks_ = 0;  // seconds: of the step, and how long he will look
  float clock_ = 0;             // since the tail last wagged
  bool isSecond_ = false;
};

}  // namespace Theme10019
