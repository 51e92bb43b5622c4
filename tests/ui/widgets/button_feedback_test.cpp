#include "ui/widgets/button_feedback.h"

#include "../panel_fixture.h"
#include "api/challenge.h"
#include "engine/driver.h"
#include "engine/ui/press.h"
#include "engine/ui/screen.h"
#include "framework/audio_kit.h"

namespace {

struct Presses : PanelFixture {
  Vec2 middle = ScreenSize() / 2;
  Button* button = AddButton(AddCanvas("screen"), "button", {200, 100}, "press");
  Presses() {
    AudioKit::SetClipLoader([this](const std::string& name) {
      story += name + " ";
      return nullptr;
    });
  }
  ~Presses() override {
    AudioKit::SetClipLoader([](const std::string&) { return nullptr; });
  }
  void Down() {
    Input::FeedDown(middle);
    Run(0.01);
  }
  void Up() {
    Input::FeedUp(middle);
    Run(0.02);
  }
};

struct ButtonScale : Presses {
  UIButtonScale& scale = *button->node->Add<UIButtonScale>();
  float Alpha() const { return button->node->GetBelow<::Text>()->Alpha(); }
};

TEST_F(ButtonScale, APressShrinksPalesAndSounds) {
  button->node->scale = {2, 2, 1};
  Run(0.01);
  Down();
  EXPECT_NEAR(button->node->scale.x, 1.8, 1e-5);
  EXPECT_NEAR(Alpha(), 0.4, 1e-5);
  Up();
  EXPECT_EQ(button->node->scale.x, 2);
  EXPECT_EQ(Alpha(), 1);
  EXPECT_EQ(TakeLog(), "common_click ");
}

TEST_F(ButtonScale, AnInvisibleButtonStaysInvisible) {
  auto* const image = button->node->Get<Image>();
  image->SetAlpha(0);
  Down(), Up();
  EXPECT_EQ(image->Alpha(), 0);
}

TEST_F(ButtonScale, APressRightBehindAnotherIsIgnored) {
  Down(), Up();
  Run(0.08);
  Down();
  EXPECT_EQ(button->node->scale.x, 1);
  Up();
  Run(0.15);
  TakeLog();
  scale.ButtonType = UIButtonScaleType::Close;
  Down();
  EXPECT_NE(button->node->scale.x, 1);
  EXPECT_EQ(TakeLog(), "common_close ");
}

TEST_F(ButtonScale, AFingerThatLeavesLetsGo) {
  Down();
  // A pressed button is smaller, so this position is outside of it, but the button must still count as pressed.
  Input::FeedMove(middle + Vec2{98, 0});
  Run(0.01);
  EXPECT_NE(button->node->scale.x, 1);
  Input::FeedMove(middle + Vec2{200, 0});
  Run(0.01);
  EXPECT_EQ(button->node->scale.x, 1);
}

TEST_F(ButtonScale, AButtonThatIsSwitchedOffWhileHeldLooksAsBefore) {
  button->node->GetBelow<::Text>()->SetAlpha(0.5F);
  Down();
  button->SetInteractable(false);
  Run(0.02);
  EXPECT_EQ(button->node->scale.x, 1);
  EXPECT_EQ(Alpha(), 0.5F);
}

TEST_F(ButtonScale, ADisabledButtonStaysAsItIs) {
  button->SetInteractable(false);
  Down();
  EXPECT_EQ(button->node->scale.x, 1);
  EXPECT_EQ(TakeLog(), "");
  Up();
  button->SetInteractable(true);
  scale.IsNeedScaleChange = false;
  Down();
  EXPECT_EQ(button->node->scale.x, 1);
  EXPECT_EQ(TakeLog(), "common_click ");
}

struct AllButtons : Presses {
  AllButtons() { EnableButtonFeedback(); }
  ~AllButtons() override { answerPress = nullptr; }
};

TEST_F(AllButtons, AnswerAndAreClickedUpToTheirEdge) {
  int clicks = 0;
  button->Click([&clicks] { ++clicks; });
  middle.x += 98;  // near the button's edge; a pressed button is smaller, so the finger is outside of it then
  Down();
  EXPECT_NE(button->node->scale.x, 1);
  Up();
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(TakeLog(), "common_click ");
}

TEST_F(AllButtons, DarkenAndLetNothingShineThrough) {
  const ::Text& caption = *button->node->GetBelow<::Text>();
  const Color before = caption.color;
  Down();
  EXPECT_LT(caption.color.r, before.r);
  EXPECT_EQ(caption.Alpha(), before.a);
  button->node->GetBelow<::Text>()->SetAlpha(0.5F);  // other code fades the button's text while the button is pressed
  Up();
  EXPECT_EQ(caption.color, before.WithAlpha(0.5F));
}

TEST_F(AllButtons, CloseButtonsHaveTheirOwnSound) {
  AddButton(button->node->Parent(), "BtnClose", {200, 100});
  Down();
  EXPECT_EQ(TakeLog(), "common_close ");
}

TEST_F(AllButtons, AnAreaOverTheWholePageIsNoButton) {
  button->node->SetSize({720, 1560});
  Down();
  EXPECT_EQ(button->node->scale.x, 1);
  EXPECT_EQ(TakeLog(), "");
}

struct LongPress : Presses {
  LongPress() {
    button->node->Add<UIButtonLongPress>();
    Hear<NotifyBtnPressDownEvent>([](const auto&) { return "down"; });
    Hear<NotifyBtnPressUpEvent>([](const auto&) { return "up"; });
    Hear<NotifyBtnShortClickEvent>([](const auto&) { return "short"; });
    Hear<NotifyBtnLongPressEvent>([](const auto&) { return "long"; });
  }
  void Hold(double seconds) {
    Down();
    Run(seconds);
    Up();
  }
};

TEST_F(LongPress, DiffersFromAClick) {
  Hold(0.1);
  EXPECT_EQ(TakeLog(), "down short up ");
  Hold(0.8);
  EXPECT_EQ(TakeLog(), "down up ") << "too soon after the last click";
  Run(1);
  Down();
  Run(2.01);
  EXPECT_EQ(TakeLog(), "down long ") << "while it is held";
  Up();
  EXPECT_EQ(TakeLog(), "up ");
  Down();
  Input::FeedUp(middle);
  // In this long frame, the button first gets the end of the press, and then notices how long the press was.
  engine.RunFrame(2);
  EXPECT_EQ(TakeLog(), "down long up ");
}

TEST_F(LongPress, IsCalledOffBySlidingAway) {
  Down();
  Input::FeedMove(middle + Vec2{0, 300});
  Input::FeedUp(middle + Vec2{0, 300});
  Run(0.1);
  EXPECT_EQ(TakeLog(), "down up ");
}

}  // namespace
