#pragma once

#include "engine/element.h"
#include "features/challenge/challenge_data.h"
#include "ui/widgets/drag/abstract_drag_control.h"

// An item on the merge board. The player can drag it. Callbacks tell the board when the item is pressed, dragged and
// dropped.
class MergeItem : public AbstractDragControl {
 public:
  using State = Define::Challenge::MergeSearchState;
  int id = 0, cell = -1;
  State state = State::Normal;
  std::function<void()> pressed, dragged, dropped;

  static AssetRef<Sprite> PictureOf(int id);
  void Show(int item, State how, bool isWanted);
  void Select(bool selected) { Click->SetActive(selected); }
  void Glow(bool glows) { rongheEffect->SetActive(glows); }
  void Pulse(bool pulses);  // starts or ends the animation that shows the item as a hint
  void ShowLanded();        // plays the animation for an item that has arrived in its cell
  void ShowMerged();        // plays the animation for the result of a merge

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void LimitMoveRange(Vec2& position) override;

 private:
  Element<Image> Content{*this, "Content"};
  Element<Node> rongheEffect{*this, "rongheEffect"}, freeze{*this, "freeze"}, tlock{*this, "tlock"},
      CanCollect{*this, "CanCollect"}, HLevel{*this, "HLevel"}, Click{*this, "Click"};
  void Scale(std::initializer_list<float> scales, float stepTime);
  Ref<Tween> scaling_;
  bool pulses_ = false, isWanted_ = false;
};
