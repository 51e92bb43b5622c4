#pragma once
// How panels come and go: all whole pages alike, and all dialogs.

#include "engine/node.h"

class Tween;

void SetGrown(Node& panel, float scale);  // but for the shade that covers the screen behind it
Tween* GrowTo(Node& panel, float scale, float seconds);
// Both begin with the next frame: until then, whatever the panel puts in its place finds that.
Tween* GrowIn(Node& panel);
Tween* RiseIn(Node& panel);  // from below
void StandWhole(Node& panel);

// Parts of screens. What is hidden is so at once, and only its picture is still seen for a moment.
void FadeIn(Node& part, float seconds = 0.2F);
void Unfold(Node& list);  // from its pivot
void FadeOut(Node& part, float seconds = 0.25F);
void ShowFor(Node& tip, float seconds);  // to be read; shown again meanwhile, it stays as long once more

// Beside a panel. Of one that is closed or hidden it leaves a picture, which is still seen for a moment; so nobody has
// to wait for the panel itself.
class Comings : public Component {
 public:
  enum class Way { None, Darkens, Fades, Rises, Grows };
  Way TakeWay();             // of a panel that has just appeared; once
  float pageLeaves = 0.15F;  // seconds

 private:
  void OnEnable() override { appears_ = true; }
  void OnDisable() override;
  bool appears_ = false;
};
