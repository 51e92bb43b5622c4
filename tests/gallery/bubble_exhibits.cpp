#include "exhibits.h"
#include "protocol/PlatData/goods.msg.h"
#include "shelf.h"
#include "ui/widgets/tips_goods.h"

void ShowBubble(Node& stage) {
  Node* const place = Node::Create("Bubble", &stage);
  place->sizeDelta = {520, 190};
  Node* const root = AddPanel(place, "root", place->sizeDelta)->node;
  Node* const entries = Node::Create("objParent", root);
  entries->Fill(10);
  entries->Add<HorizontalLayout>()->anchor = TextAnchor::MiddleCenter;
  auto* const tips = place->Add<TipsGoods>();
  tips->SetPos(0, 0);
  tips->Click(false);
  const auto open = [tips](std::initializer_list<int> types) {
    return [tips, types = std::vector(types)] {
      std::vector<GoodsAwardData> goods;
      for (const int type : types) {
        const std::int64_t num = type > 0 ? 1500 * type : 20;
        goods.push_back({.type = type, .num = num, .cfg = PlatEvent::GoodsCfg{.type = type, .num = num}});
      }
      tips->InjectData(goods);
      tips->Click(true);
      tips->UpdateGoodsScale(1);
    };
  };
  Shelf shelf{stage};
  shelf.Add("One", open({1}));
  shelf.Add("Three", open({1, 2, -4}));
  shelf.Add("CloseIt", [tips] { tips->Click(false); });
}
