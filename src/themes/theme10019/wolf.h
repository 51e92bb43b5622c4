#pragma once
// The wolf behind the wheels. Usually, only the tail is visible; in free games, the whole wolf.

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/skeleton.h"

namespace Theme10019 {

void AddWolfPictures();

class Wolf : public AbstractMonoController {
 public:
  void Idle();   // shows the tail; now and then, the wolf looks over the wheels
  void Hide();   // hides wolf and tail, while a wheel turns
  void Stand();  // raises the wolf, during free games
  void Sink();
  void Await(float seconds);  // lets the wolf watch for `seconds`, while a reel turns longer
  void Landed();              // ends Await, when the last reel has landed

 protected:
  void OnFrame() override;

 private:
  enum class Step { Hidden, Rises, Looks, Sinks, Stands };
  Element<Node> wolf{*this, "Wolf"}, highWolf{*this, "HighWolf"};
  Element<Skeleton> tail{*this, "Tail"};
  void ShowTail(bool isShown);
  void Rise();
  void MoveTo(float y, float seconds);
  void Next();

  Step step_ = Step::Hidden;
  // Seconds until the step ends, and seconds for which the wolf looks over the wheels.
  float left_ = 0, looks_ = 0;
  float clock_ = 0;  // seconds since the tail last wagged
  bool isSecond_ = false;
};

}  // namespace Theme10019
