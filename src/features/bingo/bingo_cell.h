#pragma once
// A cell of the bingo card, with its number.

#include "engine/element.h"
#include "engine/ui.h"

class NumItem : public Component {
 public:
  // Select: the player can place a wild here; Ban: the number is marked already
  enum class ItemState { Normal, Select, Ban };

  int x = 0, y = 0;

  ItemState State() const { return state_; }
  Button& Pick() { return *select; }
  void Init(int value);  // `value`: the cell's number; 0: it is marked already
  void SetSelectable(bool isOffered);
  void Mark();
  void ShowLineAnim();
  void ShowLast();  // highlights the cell, if only this number is missing to complete a line

 private:
  void Show(ItemState state);

  Element<Node> marked{*this, "bg_selected"}, yellowStar{*this, "yellowStar"}, lst{*this, "lst"};
  Element<Text> num{*this, "num"};
  Element<Button> select{*this, "select"};
  ItemState state_ = ItemState::Normal;
};
