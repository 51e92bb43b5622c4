#pragma once
// The animations with which panels open and close.

#include <optional>

#include "engine/node.h"

class Tween;

void SetGrown(Node& panel, float scale);  // sets the scale of the panel, but not of the dark layer behind it
Tween* GrowTo(Node& panel, float scale, float seconds);
// Animate a panel that opens: GrowIn enlarges the panel, RiseIn lets the panel rise from below.
Tween* GrowIn(Node& panel);
Tween* RiseIn(Node& panel);
void StandWhole(Node& panel);

// Fade a part of a panel in or out. FadeOut hides the part at once, and a picture of the part fades out.
void FadeIn(Node& part, float seconds = 0.2F);
void Unfold(Node& list);  // opens a list by letting it grow from its pivot
void FadeOut(Node& part, float seconds = 0.25F);
void ShowSoftly(Node& part, bool shown);  // fades in or out, unless the part is already shown or hidden
// Call this before the look of a part changes: a picture of the old look fades out over the new one.
void FadeOver(Node& part, float seconds = 0.25F);
void ShowFor(Node& tip, float seconds);  // shows a tip for some seconds; a second call starts the time again

// Part of every panel. A panel that closes disappears at once, and a picture of the panel fades out.
class PanelTransitions : public Component {
 public:
  enum class Way { None, Darkens, Fades, Rises, Grows };
  Way TakeWay();             // returns how the panel opens, if it has just appeared; None in all later calls
  float pageLeaves = 0.15F;  // seconds in which a page fades out
  std::optional<Way> opens;  // replaces the way that the panel's parts suggest

 private:
  void OnEnable() override { appears_ = true; }
  void OnDisable() override;
  bool appears_ = false;
};
