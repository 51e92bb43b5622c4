#pragma once
// A list of effects for their authors: a press plays one. The effects are in the authors' art folder, so that a
// finished game shows none.

#include <string>
#include <vector>

#include "engine/ui.h"

class AnimationListComponent : public Component {
 public:
  Ref<ScrollView> scrollView;
  Ref<Node> Item;     // a button; its first child is a text
  Ref<Node> animBox;  // parent of the effects that are played

  void OnWake() override;

 private:
  void Show(const std::string& path);
};
