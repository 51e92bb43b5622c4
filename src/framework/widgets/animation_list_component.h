#pragma once
// Lists effects for those who make them: a press shows one. The effects lie in the authors' art folder, so that a
// finished game shows none.

#include <string>
#include <vector>

#include "engine/ui.h"

class AnimationListComponent : public Component {
 public:
  Ref<ScrollView> scrollView;
  Ref<Node> Item;     // a button; its first child is a text
  Ref<Node> animBox;  // where they are shown

  void OnWake() override;

 private:
  void Show(const std::string& path);
};
