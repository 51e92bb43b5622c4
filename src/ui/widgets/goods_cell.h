#pragma once

#include "engine/element.h"
#include "protocol/message.h"

namespace PlatEvent {
struct GoodsCfg;
}

// Shows one kind of goods in an offer, with a picture and a number.
class GoodsCell : public Component {
 public:
  // How the duration of a booster is written:
  //  - Added: "+30Mins", "+1.5Hrs"
  //  - Lasting: "30Mins", "1.5H"
  enum class Boosts { Added, Lasting };

  void Show(const PlatEvent::GoodsCfg& goods, Boosts boosts = Boosts::Added);
  void ShowAsCollected(bool collected);
  Ref<Node> Picture() const { return content->node; }
  // Shows a list of goods in a row of cells. Cells that aren't needed are hidden.
  static void Fill(Elements<GoodsCell>& row, const std::vector<msg::Sub<PlatEvent::GoodsCfg>>& goods,
                   Boosts boosts = Boosts::Added);
  // Shows a list of goods in the children of `row`. A row that is too wide gets smaller.
  static void Fill(Node& row, const std::vector<msg::Sub<PlatEvent::GoodsCfg>>& goods, Boosts boosts = Boosts::Added);

 private:
  Element<Image> content{*this, "content"};
  Element<Text> Info{*this, "Info"};
};
