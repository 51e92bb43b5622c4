#include "api/red_point.h"
#include "../ui/panel_fixture.h"
#include "api/level.h"
#include "player/red_point/red_point_tips.h"

namespace {

struct Dots : PanelFixture {
  Ref<IRedPointModel> model = GameApp::Interface().GetModel<IRedPointModel>();
  Ref<IRedPointSystem> dots = GameApp::Interface().GetSystem<IRedPointSystem>();
  int redrawn = 0;
  Dots() {
    Hear<RedPointEvent>([this](const RedPointEvent&) { return ++redrawn, ""; });
  }
  std::string At(PointID tree, int uid) {
    const RedPoint* point = model->GetData(tree, uid);
    return point ? std::to_string(point->num) + (point->state ? " on" : " off") : "none";
  }
};

TEST_F(Dots, AboveANodeItsChildrenAreSummed) {
  dots->ChangeNum(PointID::Email, 0, 1, 3, 1);
  EXPECT_EQ(At(PointID::Email, 0), "3 on");
  dots->ChangeNum(PointID::Email, 0, 2, 2, 1);
  EXPECT_EQ(At(PointID::Email, 0), "5 on");
  dots->ChangeNum(PointID::Email, 0, 1, 0, 1);
  EXPECT_EQ(At(PointID::Email, 0), "2 on");
  EXPECT_EQ(redrawn, 3);
  dots->ChangeNum(PointID::Shop, 0, 0, 4, 0);
  EXPECT_EQ(At(PointID::Shop, 0), "4 on") << "a tree of one dot";
}

TEST_F(Dots, AStateAddressesTheDeepestLevel) {
  dots->ChangeState(PointID::Mission, 1, 3, true);
  EXPECT_EQ(At(PointID::Mission, 2013), "1 on");
  EXPECT_EQ(At(PointID::Mission, 1001), "1 on");
  EXPECT_EQ(At(PointID::Mission, 0), "1 on");
  dots->ChangeState(PointID::Frame, 0, 2, true);
  EXPECT_EQ(At(PointID::Frame, 1002), "1 on");
  redrawn = 0;
  dots->ChangeState(PointID::Email, 0, 1, true);  // has no such level
  EXPECT_EQ(At(PointID::Email, 0), "0 off");
  EXPECT_EQ(redrawn, 0);
  EXPECT_EQ(At(PointID::Mission, 2029), "0 off");
  EXPECT_EQ(At(PointID::Mission, 2018), "none");
}

TEST_F(Dots, AreDrawnWhileTheirCountIsNotZero) {
  Node* button = Node::Create("button", UIKit::Root().node);
  auto* tips = button->Add<RedPointTips>();
  tips->id = PointID::Shop;
  EXPECT_FALSE(tips->RedObj());
  dots->ChangeNum(PointID::Shop, 0, 0, 100, 0);
  ASSERT_TRUE(tips->RedObj());
  dots->ChangeNum(PointID::Shop, 0, 0, 0, 0);
  EXPECT_FALSE(tips->RedObj());
  Run(0.02);
  EXPECT_EQ(button->ChildCount(), 0);
}

}  // namespace
