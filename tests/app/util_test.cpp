#include "api/util.h"

#include "../ui/panel_fixture.h"
#include "engine/device.h"

namespace {

TEST(Util, CutsTextsByTheirWeight) {
  struct Case {
    const char* text;
    int length;
    const char* cut;
  } cases[] = {{"abcdef", 4, "ab..."},   {"abc", 10, "abc"}, {"a", 1, "..."}, {"", 1, ""},
               {"恭喜你", 6, "恭喜..."}, {"a🎰b", 5, "a..."}};
  for (const Case& c : cases) EXPECT_EQ(IUtil::GetFitSubStringByLen(c.text, c.length), c.cut) << c.text;
}

struct Placed : PanelFixture {
  Node* Box(float width, float scale = 1) {
    Node* box = Node::Create("box", UIKit::Root().node);
    box->SetSize({width, 10});
    box->scale.x = scale;
    return box;
  }
};

TEST_F(Placed, RowsAreCentred) {
  Node *a = Box(10), *b = Box(10, 2), *c = Box(30);
  IUtil::SetSpacingRelativePositionX({a, b, c}, 5, 100);
  EXPECT_FLOAT_EQ(a->anchoredPosition.x, 70);
  EXPECT_FLOAT_EQ(b->anchoredPosition.x, 90);
  EXPECT_FLOAT_EQ(c->anchoredPosition.x, 120);
  IUtil::SetSpacingRelativePositionX(*a, *b, 5, IUtil::Align::Right, 50);
  EXPECT_FLOAT_EQ(b->anchoredPosition.x, 50);
  EXPECT_FLOAT_EQ(a->anchoredPosition.x, 25);
}

TEST_F(Placed, TheCanvasIsAsHighAsTheScreenIsTall) {
  Device().screenWidth = 1080, Device().screenHeight = 2340;
  EXPECT_NEAR(IUtil::RealHeight(), 1560, 0.01);
  Device().screenHeight = 1920;
  EXPECT_NEAR(IUtil::RealHeight(), 1280, 0.01);
}

}  // namespace
