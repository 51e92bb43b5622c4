#pragma once
// How panels come and go: all whole pages alike, and all dialogs.

#include "engine/node.h"

class Tween;

void SetGrown(Node& panel, float scale);  // but for the shade that covers the screen behind it
Tween* GrowTo(Node& panel, float scale, float seconds);
Tween* RiseIn(Node& panel);  // from below, and transparent
void StandWhole(Node& panel);

void Unfold(Node& list);  // from its pivot; it is shown by that
// For what is hidden in this moment: a picture of it is still seen for so long. None when nothing was to be seen.
Node* FadeAway(const Node& shown, float seconds);

// Beside a panel. Of one that is closed or hidden it leaves a picture, which is still seen for a moment; so nobody has
// to wait for the panel itself.
class Comings : public Component {
 public:
  enum class Way { None, Rises, Grows };
  Way TakeWay();  // of a panel that has just appeared and brings no motion of its own; once

 private:
  void OnEnable() override { appears_ = true; }
  void OnDisable() override;
  bool appears_ = false;
};
