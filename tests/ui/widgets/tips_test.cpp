#include "api/tips.h"
#include "../../null_parts.h"
#include "../panel_fixture.h"
#include "api/constants.h"
#include "api/machine_events.h"
#include "api/panels/game.h"
#include "api/social.h"
#include "app/login/login_system.h"
#include "ui/panels/abstract_view.h"
#include "ui/panels/ui_mask.h"

namespace {

struct Tips : PanelFixture {
  struct Login : LoginSystem {
    std::string& story;
    explicit Login(std::string& story) : story(story) {}
    void BackReLogin() override { story += "login "; }
  };
  struct Social : NullSocialSystem {
    std::string& story;
    explicit Social(std::string& story) : story(story) {}
    void ExitSocial() override { story += "exit "; }
  };

  Tips() {
    GameApp::Interface().RegisterSystem<ILoginSystem>(new Login(story));
    GameApp::Interface().RegisterSystem<ISocialSystem>(new Social(story));
  }
  ~Tips() override { Define::C_Common::IsEnterSocial = false; }

  std::function<void()> Say(std::string word) {
    return [this, word] { story += word + " "; };
  }
  static Node& Screen(std::string_view name) { return *LayerManager::FindPanel(name)->node; }
  static std::string Text(std::string_view screen, std::string_view label) {
    return Screen(screen).FindDeep(label)->Get<::Text>()->GetText();
  }
  void Press(std::string_view screen, std::string_view button) {
    Screen(screen).FindDeep(button)->Get<Button>()->FireClick();
    Run(1);
  }
  static void Toast(std::string text) {
    LayerManager::OpenPanel(LayerID::UIToast, UIToastData{.msg = std::move(text)});
  }
  static std::string Toasted() { return LayerManager::FindPanel("UIToast") ? Text("UIToast", "lTip") : "-"; }
};

TEST_F(Tips, ANewToastTakesThePlaceOfTheOldOneForItsOwnFiveSeconds) {
  Toast("one");
  Run(4);
  Toast("two");
  EXPECT_EQ(Toasted(), "two");
  Run(4.9);
  EXPECT_EQ(Toasted(), "two");
  Run(0.2);
  EXPECT_EQ(Toasted(), "-");
  Toast("three");
  Press("UIToast", "btnClose");
  EXPECT_EQ(Toasted(), "-");
  LayerManager::OpenPanel(LayerID::UIToast, UITipData{});
  EXPECT_EQ(Toasted(), "") << "opened with something else";
}

TEST_F(Tips, AToastDoesNotPauseTheMachineAndATipDoes) {
  Hear<SlotPauseEvent>([](const SlotPauseEvent&) { return "pause"; });
  Toast("x");
  Run(0.02);
  EXPECT_EQ(TakeLog(), "");
  LayerManager::OpenPanel(LayerID::UITip);
  Run(0.02);
  EXPECT_EQ(TakeLog(), "pause ");
}

TEST_F(Tips, AQuestionIsAnsweredOnce) {
  const UITipData question{.context = "Sure?", .sureClose = Say("yes"), .cancleClose = Say("no")};
  for (const char* button : {"BtnSure", "BtnCancel"}) {
    LayerManager::OpenPanel(LayerID::UITip, question);
    EXPECT_EQ(Text("UITip", "lTitle") + Text("UITip", "lOkTip") + Text("UITip", "lCancelTip"), "TIPSSURECANCEL");
    Button& pressed = *Screen("UITip").FindDeep(button)->Get<Button>();
    pressed.FireClick();
    pressed.FireClick();
    Run(1);
    EXPECT_FALSE(LayerManager::FindPanel("UITip"));
  }
  EXPECT_EQ(TakeLog(), "yes no ");
  LayerManager::OpenPanel(LayerID::UITip, question);
  UIKit::CloseAllPanel();
  LayerManager::OpenPanel(LayerID::UITip);
  Press("UITip", "BtnSure");
  EXPECT_EQ(TakeLog(), "");
}

TEST_F(Tips, AnAnswerMayAskAgain) {
  LayerManager::OpenPanel(LayerID::UITip, UITipData{.context = "1", .sureClose = [] {
                                                      LayerManager::OpenPanel(LayerID::UITip,
                                                                              UITipData{.context = "2"});
                                                    }});
  Press("UITip", "BtnSure");
  EXPECT_EQ(Text("UITip", "lContent"), "2");
}

TEST_F(Tips, ALostConnectionLeadsBackToTheLogin) {
  struct Case {
    int type;
    bool social;
    std::string_view story;
    bool stays;
  };
  using Define::C_Common::LoginTip;
  for (const Case& want : {Case{LoginTip, false, "done ", false},
                           {LoginTip, true, "exit done ", false},
                           {0, false, "login done ", true}}) {
    Define::C_Common::IsEnterSocial = want.social;
    LayerManager::OpenPanel(LayerID::UINetTip, UINetTipData{.tipType = want.type, .closeBack = Say("done")});
    Press("UINetTip", "btnSure");
    EXPECT_EQ(TakeLog(), want.story);
    EXPECT_EQ(bool(LayerManager::FindPanel("UINetTip")), want.stays) << "until the login's scene comes";
    UIKit::CloseAllPanel();
    EXPECT_EQ(TakeLog(), "") << "once";
  }
}

TEST_F(Tips, ANoticeReportsItsToggleHoweverItIsClosed) {
  const UISocialTipData data{.closeBack = [this](bool on) { story += on ? "on " : "off "; }};
  for (const int presses : {1, 2}) {
    OpenSocialTip(data);
    auto* toggle = Screen("UISocialTip").FindDeep("ToggleState")->Get<Toggle>();
    for (int i = 0; i < presses; ++i) toggle->SetOn(!toggle->IsOn());
    if (presses == 1)
      Press("UISocialTip", "btnClose");
    else
      UIKit::CloseAllPanel();
  }
  EXPECT_EQ(TakeLog(), "on off ");
}

// --- The dark mask behind a panel ---

class UIMasked : public AbstractView {
 public:
  UIMasked() { BShowMask = true; }
};

TEST_F(Tips, TheBackdropIsAsDarkAsItsPanelWants) {
  const Ref<UIMasked> panel = UIKit::OpenPanel<UIMasked>();
  UIMask& mask = *panel->Mask();
  Image& dark = *mask.node->Find("mask")->Get<Image>();
  const Color color = dark.color;
  mask.ControlOpactiy(0.5f);  // changes the mask before its first frame
  Run(1);
  EXPECT_EQ(dark.color, color.WithAlpha(0.5f));
  EXPECT_EQ(GroupsOver(*dark.node).alpha, 1);
  mask.DOFade(0.01f, 0.3f);
  Run(0.35);
  EXPECT_NEAR(GroupsOver(*dark.node).alpha, 0.01f, 1e-4);
}

TEST_F(Tips, TheBackdropFadesAwayAheadOfItsPanel) {
  const Ref<UIMasked> panel = UIKit::OpenPanel<UIMasked>();
  Run(1);
  panel->Mask()->DOFade(0.01f, 0.3f);
  Run(0.35);
  EXPECT_NEAR(GroupsOver(*panel->Mask()->node).alpha, 0.01f, 1e-4);
}

TEST_F(Tips, TheBackdropStaysWhileOnePanelGivesWayToAnother) {
  const auto open = [] { return UIKit::OpenPanel<UIMasked>(PanelOpenType::Multiple); };
  const Ref<UIMasked> first = open();
  first->NeedCloseAnim = true;
  Run(1);
  const Ref<UIMasked> second = open();
  first->CloseSelf();
  for (int frame = 0; frame < 60; ++frame) {
    Run(0.01);
    float light = 1;  // how much of the screen's light the backdrops let through
    for (const Ref<UIMasked>& panel : {first, second})
      if (panel) {
        const Image& dark = *panel->Mask()->node->Find("mask")->Get<Image>();
        light *= 1 - GroupsOver(*dark.node).alpha * dark.color.a;
      }
    EXPECT_NEAR(light, 0.3F, 0.01F) << frame;
  }
}

}  // namespace
