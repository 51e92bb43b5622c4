#pragma once
// A number of the bingo card.

#include "engine/element.h"
#include "engine/ui.h"

class NumItem : public Component {
 public:
  enum class ItemState { Normal, Select, Ban };  // unmarked, offered to a wild, marked

  int x = 0, y = 0;

  ItemState State() const { return state_; }
  Button& Pick() { return *select; }
  void Init(int value);  // 0: marked before
  void Offer(bool isOffered);
  void Mark();
  void ShowLineAnim();
  void ShowLast();  // it is all that a line needs

 private:
  void Show(ItemState state);

  Element<Node> marked{*this, "bg_selected"}, yellowStar{*this, "yellowStar"}, lst{*this, "lst"};
  Element<Text> num{*this, "num"};
  Element<Button> select{*this, "select"};
  ItemState state_ = ItemState::Normal;
};
