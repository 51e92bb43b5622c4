#pragma once

#include "engine/element.h"
#include "protocol/message.h"

// A thing that a gift holds: its picture, and how much of it.
class GiftGoods : public Component {
 public:
  void Show(const PlatEvent::GoodsCfg& goods);
  void ShowAsCollected(bool collected);

 private:
  Element<Image> content{*this, "content"};
  Element<Text> Info{*this, "Info"};
};
