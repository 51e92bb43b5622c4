#pragma once

#include "api/base_classes.h"
#include "engine/element.h"
#include "features/challenge/merge/merge_item.h"

namespace PlatEvent {
struct Bubble;
}

// The area below the merge board. It describes the selected item, and has buttons such as SELL for it.
class MergeTips : public AbstractMonoController {
 public:
  std::function<void(int cell)> split, sell, undo, collect, breakBubble;

  void ShowItem(const MergeItem& item);
  void ShowUndo(const MergeItem& item);  // for an item that was just sold: offers to take it back
  void Hide() { node->SetActive(false); }
  int Cell() const { return node->ActiveSelf() ? cell_ : -1; }

 private:
  void OnListenButton() override;
  void ShowTime(const PlatEvent::Bubble& bubble);

  Element<Image> Icon{*this, "Icon"};
  Element<Text> Title{*this, "Title"}, Content{*this, "Content"};
  Element<Button> Split{*this, "Split"}, Sell{*this, "Sell"}, Collect{*this, "Collect"}, Break{*this, "Break"},
      Undo{*this, "Undo"}, InfoBtn{*this, "InfoBtn"};
  int cell_ = -1, id_ = 0;
};
