#pragma once
// Animations with which panels open and close: one for all pages, and one for all dialogs.

#include "engine/node.h"

class Tween;

void SetGrown(Node& panel, float scale);  // except for the shade behind it
Tween* GrowTo(Node& panel, float scale, float seconds);
// Open a panel by letting it grow or rise. Both start in the next frame: until then, OnOpen finds the panel at its
// final size and place.
Tween* GrowIn(Node& panel);
Tween* RiseIn(Node& panel);  // from below
void StandWhole(Node& panel);

// For parts of screens. FadeOut hides the part at once, and only a picture of it fades.
void FadeIn(Node& part, float seconds = 0.2F);
void Unfold(Node& list);  // from its pivot
void FadeOut(Node& part, float seconds = 0.25F);
void ShowFor(Node& tip, float seconds);  // a second call starts the time again

// Every panel has one. When the panel closes or hides, it is gone at once, and only a picture of it fades.
class PanelTransitions : public Component {
 public:
  enum class Way { None, Darkens, Fades, Rises, Grows };
  Way TakeWay();             // how a panel that has just appeared opens; None at the second call
  float pageLeaves = 0.15F;  // seconds in which a page fades out

 private:
  void OnEnable() override { appears_ = true; }
  void OnDisable() override;
  bool appears_ = false;
};
