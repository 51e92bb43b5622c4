#pragma once
// Makes all images or all texts below a node grey, to show that something is locked or can't be used.

#include "engine/ui.h"

template <class Element>
class GrayOf : public Component {
 public:
  enum class State { Normal, Gray };

  bool IsGray() const { return isGray_; }
  void SetState(State state) { SetState(state == State::Gray); }
  void SetState(bool gray) {
    if (gray != isGray_) isGray_ = gray, SetGray();
  }
  void SetGray() {
    for (Element* element : node->GetAllBelow<Element>())
      element->material = isGray_ ? std::make_shared<Material>("Custom/ImageEffect/Gray") : nullptr;
  }

 private:
  bool isGray_ = false;
};

class UIImageGray : public GrayOf<Image> {
 public:
  using ImageState = State;
};
class UITextGray : public GrayOf<Text> {
 public:
  using TextState = State;
};
