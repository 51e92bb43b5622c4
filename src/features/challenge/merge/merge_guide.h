#pragma once

#include "api/bases.h"
#include "engine/element.h"
#include "features/challenge/merge/merge_item.h"

// A hand that shows a new player his first two steps: NEW ITEM brings something, and two equal things merge.
class MergeGuide : public AbstractMonoController {
 public:
  void Follow(Node* newItem, const std::vector<Ref<MergeItem>>& pair);  // none: that can't be done now
  void Learned();                                                       // he has merged two

 private:
  Task<> Show(Ref<Node> from, Ref<Node> to, const char* words);

  Element<Text> Words{*this, "Words"};
  Element<Node> nFinger{*this, "nFinger"};
};
