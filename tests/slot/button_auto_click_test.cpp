#include "slot/bars/button_auto_click.h"

#include "../ui/panel_fixture.h"
#include "api/slot.h"

namespace {

struct AutoClick : PanelFixture {
  int clicks = 0;
  ButtonAutoClick& Add() {
    Button* const button = AddButton(UIKit::Root().node, "collect", {200, 90});
    button->Click([this] { ++clicks; });
    return *button->node->Add<ButtonAutoClick>();
  }
  static bool HasShade(const ButtonAutoClick& of) { return of.node->Find("Mask") != nullptr; }
};

TEST_F(AutoClick, PressesOnceWhenItsTimeIsOver) {
  ButtonAutoClick& button = Add();
  button.waitTimeTostart = 3;
  button.node->pivot = {0.5F, 0};
  Run(2.9);
  EXPECT_FALSE(HasShade(button));
  // After 3 seconds, a shade grows for 7 seconds, until the button clicks itself. Now half of these 7 seconds are over.
  Run(3.6);
  ASSERT_TRUE(HasShade(button));
  EXPECT_NEAR(button.node->Find("Mask")->Get<Image>()->fillAmount, 0.5F, 0.01F);
  EXPECT_EQ(button.node->Find("Mask")->WorldRect(), button.node->WorldRect());
  Run(3.4);
  EXPECT_EQ(clicks, 0);
  Run(0.2);
  EXPECT_EQ(clicks, 1);
  EXPECT_FALSE(HasShade(button));
  Run(20);
  EXPECT_EQ(clicks, 1);
}

TEST_F(AutoClick, APressOfThePlayerEndsIt) {
  ButtonAutoClick& button = Add();
  Run(5);
  button.node->Get<Button>()->FireClick();
  Run(20);
  EXPECT_EQ(clicks, 1);
  EXPECT_FALSE(HasShade(button));
}

TEST_F(AutoClick, OnlyTheFirstOfSeveralPresses) {
  ButtonAutoClick& first = Add();
  Run(0.5);
  ButtonAutoClick& second = Add();
  Run(12);
  EXPECT_EQ(clicks, 1);
  EXPECT_FALSE(HasShade(second));
  first.node->SetActive(false);
  Add();
  Run(12);
  EXPECT_EQ(clicks, 2) << "the way is free again";
}

TEST_F(AutoClick, WaitsWhileTheTablePlaysTogether) {
  Add();
  const auto slot = GameApp::Interface().GetModel<ISlotGameModel>();
  slot->InSocial = true;
  Run(20);
  EXPECT_EQ(clicks, 0);
  slot->InSocial = false;
  Run(10.1);
  EXPECT_EQ(clicks, 1);
}

}  // namespace
