#include "../ui/panel_fixture.h"
#include "engine/ui.h"
#include "player/red_point/red_point_tips.h"

namespace {

struct RedPoints : PanelFixture {
  int waiting = 0;
  Node* button = Node::Create("button", UIKit::Root().node);
  ::Text* badge = AddText(button, "RedTips", {40, 40}, "");
  RedPointTips& point = AddRedPoint(*button, [this] { return waiting; }, {});
  std::string Shown() const { return point.IsOn() ? badge->GetText() : "off"; }
};

TEST_F(RedPoints, UpdateOnceASecond) {
  EXPECT_EQ(Shown(), "off");
  waiting = 3;
  Run(1.1);
  EXPECT_EQ(Shown(), "3");
  waiting = 100;
  Run(1.1);
  EXPECT_EQ(Shown(), "...");
  waiting = 0;
  Run(1.1);
  EXPECT_EQ(Shown(), "off");
}

TEST_F(RedPoints, UpdateAtOnceWhenTheyAppearAgain) {
  button->SetActive(false);
  waiting = 1;
  Run(1.1);
  EXPECT_EQ(Shown(), "off") << "nobody looks";
  button->SetActive(true);
  EXPECT_EQ(Shown(), "1");
}

}  // namespace
