#include "ui/widgets/tips_goods.h"

#include "../../player/config_fixture.h"
#include "player/goods/goods_model.h"
#include "protocol/PlatData/goods.msg.h"

namespace {

struct Bubble : ConfigFixture {
  TipsGoods* tips = nullptr;
  Bubble() {
    Ship("GoodsConfig", R"({"ItemsCfg": [{"goodsType": 2, "icon": "diamond"}, {"goodsType": -4, "icon": "energy"}]})");
    GameApp::Interface().RegisterModel<IGoodsModel>(new GoodsModel);
    tips = AddCanvas("screen")->Add<TipsGoods>();
  }
  static GoodsAwardData Goods(int type, std::int64_t num) {
    return {.type = type, .num = num, .cfg = PlatEvent::GoodsCfg{.type = type, .num = num}};
  }
  std::string Shown() const {
    std::string texts;
    for (const Node* entry : tips->node->FindDeep("objParent")->Children())
      if (entry->ActiveSelf()) texts += entry->Child(1)->Get<::Text>()->GetText() + " ";
    return texts;
  }
  float Size() const { return tips->node->FindDeep("root")->scale.x; }
};

TEST_F(Bubble, ListsItsGoodsWithEntriesThatItKeeps) {
  using Goods = std::vector<GoodsAwardData>;
  tips->InjectData(Goods{Bubble::Goods(2, 5)});
  const Node& entries = *tips->node->FindDeep("objParent");
  EXPECT_EQ(Shown(), "5 ");
  EXPECT_EQ(entries.Child(0)->scale.x, 0.6f);
  tips->InjectData(Goods{Bubble::Goods(2, 6), Bubble::Goods(-4, 7), Bubble::Goods(2, 8)});
  EXPECT_EQ(Shown(), "6 7 8 ");
  tips->InjectData(Goods{{.type = 2, .num = 9}});
  EXPECT_EQ(Shown(), "6 ") << "without a configuration it stays as it was";
  tips->InjectData(std::string("no list"));
  EXPECT_EQ(Shown(), "");
  EXPECT_EQ(entries.ChildCount(), 3);
}

TEST_F(Bubble, ClosesByItselfSixSecondsAfterItWasLastOpened) {
  tips->Click(true);
  Run(3);
  EXPECT_EQ(Size(), 1);
  tips->Click(true);
  EXPECT_EQ(Size(), 0);
  Run(5.9);
  EXPECT_EQ(Size(), 1);
  Run(0.5);
  EXPECT_EQ(Size(), 0);
}

TEST_F(Bubble, ClosesWhileItStillOpens) {
  tips->Click(true);
  Run(0.1);
  tips->Click(false);
  EXPECT_EQ(Size(), 1);
  Run(0.4);
  EXPECT_EQ(Size(), 0);
  Run(10);
  EXPECT_EQ(Size(), 0);
}

}  // namespace
