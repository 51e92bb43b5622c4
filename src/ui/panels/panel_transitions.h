#pragma once
// Animations with which panels open and close: one for all pages, and one for all dialogs.

#include "engine/node.h"

class Tween;

void SetGrown(Node& panel, float scale);  // sets the scale of everything but the shade behind the panel
Tween* GrowTo(Node& panel, float scale, float seconds);
// Open a panel by letting it grow or rise. Both start in the next frame: until then, OnOpen finds the panel at its
// final size and place.
Tween* GrowIn(Node& panel);
Tween* RiseIn(Node& panel);  // from below
void StandWhole(Node& panel);

// For parts of a panel. FadeOut hides the part at once, and fades out a picture of it.
void FadeIn(Node& part, float seconds = 0.2F);
void Unfold(Node& list);  // opens the list from its pivot
void FadeOut(Node& part, float seconds = 0.25F);
void ShowFor(Node& tip, float seconds);  // a second call restarts the time

// Every panel has this component. When the panel closes or hides, it disappears at once, and a picture of it fades out.
class PanelTransitions : public Component {
 public:
  enum class Way { None, Darkens, Fades, Rises, Grows };
  Way TakeWay();             // returns how a panel that has just appeared opens; None from the second call on
  float pageLeaves = 0.15F;  // seconds in which a page fades out

 private:
  void OnEnable() override { appears_ = true; }
  void OnDisable() override;
  bool appears_ = false;
};
