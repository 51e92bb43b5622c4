#pragma once

#include "engine/element.h"
#include "protocol/message.h"

namespace PlatEvent {
struct GoodsCfg;
}

// A thing that an offer holds: its picture, and how much of it.
class GoodsCell : public Component {
 public:
  enum class Boosts { Added, Lasting };  // "+30Mins" and "+1.5Hrs", or "30Mins" and "1.5H"

  void Show(const PlatEvent::GoodsCfg& goods, Boosts boosts = Boosts::Added);
  void ShowAsCollected(bool collected);
  Ref<Node> Picture() const { return content->node; }
  // Fills a row of them; those that are not needed are hidden.
  static void Fill(Elements<GoodsCell>& row, const std::vector<msg::Sub<PlatEvent::GoodsCfg>>& goods,
                   Boosts boosts = Boosts::Added);
  // The same with a row's children; where they are wider than what is around the row, it shrinks.
  static void Fill(Node& row, const std::vector<msg::Sub<PlatEvent::GoodsCfg>>& goods);

 private:
  Element<Image> content{*this, "content"};
  Element<Text> Info{*this, "Info"};
};
