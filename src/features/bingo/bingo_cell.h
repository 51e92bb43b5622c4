#pragma once
// A cell of the bingo card, with its number.

#include "engine/element.h"
#include "engine/ui.h"

class NumItem : public Component {
 public:
  enum class ItemState { Normal, Select, Ban };  // Select: a wild can be placed here; Ban: marked

  int x = 0, y = 0;

  ItemState State() const { return state_; }
  Button& Pick() { return *select; }
  void Init(int value);  // 0: already marked
  void SetSelectable(bool isOffered);
  void Mark();
  void ShowLineAnim();
  void ShowLast();  // highlights the number, as the last one that a line needs

 private:
  void Show(ItemState state);

  Element<Node> marked{*this, "bg_selected"}, yellowStar{*this, "yellowStar"}, lst{*this, "lst"};
  Element<Text> num{*this, "num"};
  Element<Button> select{*this, "select"};
  ItemState state_ = ItemState::Normal;
};
