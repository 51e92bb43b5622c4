#pragma once
// A list of effects, for the artists who make them. Pressing an entry plays the effect.

#include <string>
#include <vector>

#include "engine/ui.h"

class AnimationListComponent : public Component {
 public:
  Ref<ScrollView> scrollView;
  Ref<Node> Item;     // the template for an entry: a button whose first child is a text
  Ref<Node> animBox;  // parent of the effects that are played

  void OnWake() override;

 private:
  void Show(const std::string& path);
};
