#pragma once

#include "engine/element.h"
#include "protocol/message.h"

namespace PlatEvent {
struct GoodsCfg;
}

// One kind of goods in an offer: its picture and its number.
class GoodsCell : public Component {
 public:
  enum class Boosts { Added, Lasting };  // how times are written: Added "+30Mins", "+1.5Hrs"; Lasting "30Mins", "1.5H"

  void Show(const PlatEvent::GoodsCfg& goods, Boosts boosts = Boosts::Added);
  void ShowAsCollected(bool collected);
  Ref<Node> Picture() const { return content->node; }
  // Fills a row of cells, and hides the remaining cells.
  static void Fill(Elements<GoodsCell>& row, const std::vector<msg::Sub<PlatEvent::GoodsCfg>>& goods,
                   Boosts boosts = Boosts::Added);
  // Does the same for the children of `row`. If they are wider than the parent of `row`, the row shrinks.
  static void Fill(Node& row, const std::vector<msg::Sub<PlatEvent::GoodsCfg>>& goods);

 private:
  Element<Image> content{*this, "content"};
  Element<Text> Info{*this, "Info"};
};
