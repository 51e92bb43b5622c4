#include "api/effect3d.h"
#include "../panel_fixture.h"
#include "engine/templates.h"
#include "engine/tween.h"
#include "engine/ui.h"
#include "framework/ui_root.h"
#include "slot/machine/spin_steps.h"
#include "ui/widgets/effect3d/auto_ref_camera.h"

namespace {

struct Display : Component, IThreeScoreMove {
  static inline std::string story;
  static inline std::int64_t counted = 0;
  static inline double begun = 0;

  static void Tell(const std::string& word) {
    // The time is in tenths of a second.
    story += std::to_string(std::lround((Time::Now() - begun) * 10)) + ":" + word + " ";
  }
  void AddScore(std::int64_t score, int, int pieces, float) override {
    counted += score;
    Tell("+" + std::to_string(score) + "/" + std::to_string(pieces));
  }
  void ControlFlyArea(bool) override {}
  void ControlDi(bool) override { Tell("plate"); }
  void ControlTimes(bool, int times) override { Tell("x" + std::to_string(times)); }
};

struct WinShows : PanelFixture {
  Ref<IEffect3DSystem> shows = GameApp::Interface().GetSystem<IEffect3DSystem>();
  WinShows() { Templates::Add<Display>("UIThreeScoreMove"); }

  // Plays the effect for a win, and returns how many seconds it took.
  double Play(EnumEffect3DType type, int bet, std::int64_t total) {
    Display::story.clear(), Display::counted = 0, Display::begun = Time::Now();
    double length = 0;
    shows->Play3DEffectByType(type, bet, total, [&] { length = Time::Now() - Display::begun; });
    for (int i = 0; i < 90 && length == 0; ++i) Run(1);
    Run(0.5);
    return length;
  }
};

TEST_F(WinShows, CountTheWholeWinInTheirTime) {
  // The first effect makes objects that later effects use again, so it isn't measured.
  Play(EnumEffect3DType::JuBaoPeng, 0, 1);
  const std::size_t nodes = engine.NodeCount();
  for (const auto& [type, lengths] : {std::pair(EnumEffect3DType::JuBaoPeng, std::array{15.1, 15.1, 15.1, 15.1}),
                                      {EnumEffect3DType::JinChan, {24.6, 33.6, 42.6, 51.6}},
                                      {EnumEffect3DType::JinLong, {48.3, 57.8, 65.8, 75.3}}})
    for (int bet = 0; bet < 4; ++bet) {
      EXPECT_NEAR(Play(type, bet, 1'000'003), lengths[std::size_t(bet)], 0.1) << int(type) << " at " << bet;
      EXPECT_EQ(Display::counted, 1'000'003) << int(type) << " at " << bet;
    }
  EXPECT_EQ(engine.NodeCount(), nodes) << "the stage has gone";
}

TEST_F(WinShows, TellTheDisplayWhatToDo) {
  Play(EnumEffect3DType::JuBaoPeng, 0, 50);
  EXPECT_EQ(Display::story, "30:+50/99 ");
  Play(EnumEffect3DType::JinChan, 0, 10);
  EXPECT_EQ(Display::story, "45:plate 55:x1 60:+2/24 97:+2/22 145:x2 150:+2/24 187:+4/22 ");
  Play(EnumEffect3DType::JinLong, 0, 40);
  EXPECT_EQ(Display::story, "82:plate 92:x1 127:+10/33 187:x2 207:+10/33 267:x3 302:+10/33 362:x4 432:+10/33 ");
}

TEST_F(WinShows, EndWithTheNextOneOrTheMachine) {
  const auto play = [&](const char* word) {
    shows->Play3DEffectByType(EnumEffect3DType::JinChan, 0, 10, [this, word] { story += word; });
  };
  play("first ");
  Run(6);
  play("second ");
  EXPECT_EQ(TakeLog(), "first ");
  Run(25);
  EXPECT_EQ(TakeLog(), "second ");
  play("third ");
  Run(6);
  shows->UnLoadEffect();
  EXPECT_FALSE(UIRoot::Instance().node->FindDeep("EffectMask"));
  Run(30);
  EXPECT_EQ(TakeLog(), "") << "nobody waits for it any more";
  shows->Play3DEffectByType(EnumEffect3DType(7), 0, 10, [this] { story += "unknown "; });
  EXPECT_EQ(TakeLog(), "");
}

// When the scene changes, all animations are stopped. The effect must still disappear, although its last animation
// never ends.
TEST_F(WinShows, LeaveNothingOnTheScreenWhenTheyAreInterrupted) {
  for (const double moment : {2.0, 15.05}) {  // in seconds: while the coins are counted, and while the effect fades out
    shows->Play3DEffectByType(EnumEffect3DType::JuBaoPeng, 0, 1);
    Run(moment);
    ASSERT_TRUE(UIRoot::Instance().node->FindDeep("EffectMask")) << "after " << moment;
    Tweens::KillAll({});
    Run(0.1);
    EXPECT_FALSE(UIRoot::Instance().node->FindDeep("EffectMask")) << "after " << moment;
  }
}

TEST_F(WinShows, AreDrawnBetweenTheInterfaceAndItsTopLayer) {
  UIRoot& root = UIRoot::Instance();
  UIRootTop& top = UIRootTop::Instance();
  shows->Play3DEffect({.name = "Effect_JinChan_in", .autoCloseTime = 2});
  const Node* const effect = Node::FindActive("Effect_JinChan_in");
  ASSERT_TRUE(effect);
  const auto turn = effect->GetBelow<Camera>()->DrawnAt();
  EXPECT_TRUE(root.UICamera->DrawnAt() < turn && turn < top.UICamera->DrawnAt());
  const std::size_t cameras = root.MainCamera()->stack.size();
  Run(2.1);
  EXPECT_FALSE(Node::FindActive("Effect_JinChan_in"));
  EXPECT_EQ(root.MainCamera()->stack.size(), cameras - 1);
}

}  // namespace
