#pragma once

#include "engine/element.h"
#include "protocol/message.h"

namespace PlatEvent {
struct GoodsCfg;
}

// A thing that an offer holds: its picture, and how much of it.
class GoodsCell : public Component {
 public:
  void Show(const PlatEvent::GoodsCfg& goods);
  void ShowAsCollected(bool collected);
  Ref<Node> Picture() const { return content->node; }
  // Fills a row of them; those that are not needed are hidden.
  static void Fill(Elements<GoodsCell>& row, const std::vector<msg::Sub<PlatEvent::GoodsCfg>>& goods);
  // The same with a row's children; where they are wider than what is around the row, it shrinks.
  static void Fill(Node& row, const std::vector<msg::Sub<PlatEvent::GoodsCfg>>& goods);

 private:
  Element<Image> content{*this, "content"};
  Element<Text> Info{*this, "Info"};
};
