#include "../panel_fixture.h"
#include "ui/widgets/general_wheel.h"

namespace {

struct Spins : PanelFixture {
  struct Owner : Component, IGeneralWheelTypeBack {
    std::string story;
    void StartSpin() override { story += "spin "; }
    void StartAddSpeed() override { story += "faster "; }
    void StartConstantSpeed() override { story += "fast "; }
    void StartReduceSpeed() override { story += "slower "; }
    void SpinEnd() override { story += "end "; }
  };
  Node* disc = Node::Create("disc");
  Node* pointer = Node::Create("pointer");
  Owner& owner = *disc->Add<Owner>();
  GeneralWheel& wheel = *disc->Add<GeneralWheel>();

  GeneralWheelType Spin(int result, bool anticlockwise = false) {
    return {.maxSpeedFps = 28,
            .addSpeedTurnNum = 1,
            .constantSpeedNum = 4,
            .reduceSpeedTurnNum = 2,
            .resultRotate = result,
            .wheelGroup = disc,
            .generalWheelBack = {&owner, owner},
            .isAnticlockwise = anticlockwise};
  }
  void Steps(int count) {
    for (int i = 0; i < count; ++i) engine.RunFrame(Time::kFixedStep);
  }
};

TEST_F(Spins, StopOnTheirResultInTheStepThatWasPlanned) {
  wheel.InitWheel(Spin(-125));
  Steps(1);
  EXPECT_EQ(owner.story, "spin faster ");
  Steps(290);
  EXPECT_NEAR(disc->rotation.z, -125, 0.5) << "without a jump";
  Steps(1);
  EXPECT_EQ(disc->rotation.z, -125);
  EXPECT_EQ(owner.story, "spin faster fast slower ");
  Steps(1);
  EXPECT_EQ(owner.story, "spin faster fast slower end ");
  Steps(100);
  EXPECT_EQ(owner.story, "spin faster fast slower end ");
}

TEST_F(Spins, EndAtTheirTargetFromAnyAngle) {
  for (const bool anticlockwise : {true, false})
    for (const int from : {0, 90, -30, 725})
      for (const int to : {0, 90, -125, 1000}) {
        disc->rotation.z = float(from);
        wheel.InitWheel(Spin(to, anticlockwise));
        float before = 0, jump = 0;
        while (wheel.IsSpinning()) {
          before = disc->rotation.z;
          Steps(1);
          jump = std::max(jump, std::abs(std::remainder(disc->rotation.z - before, 360.f)));
        }
        EXPECT_EQ(disc->rotation.z, to);
        EXPECT_LT(jump, 16) << from << " to " << to << ": a step is 13 degrees at most";
      }
}

TEST_F(Spins, PauseForTheGivenTime) {
  wheel.InitWheel(Spin(10));
  Steps(100);
  wheel.SetWaitTime(1);
  const float stands = disc->rotation.z;
  Steps(50);
  EXPECT_EQ(disc->rotation.z, stands);
  Steps(2);
  EXPECT_NE(disc->rotation.z, stands);
}

TEST_F(Spins, OfAWheelWithoutAListenerOrDiscEnd) {
  GeneralWheelType spin = Spin(10);
  spin.generalWheelBack = {};
  wheel.InitWheel(spin);
  Steps(50);
  Node* const other = Node::Create("other");
  spin.wheelGroup = other;
  wheel.InitWheel(spin);
  Steps(50);
  other->Destroy();
  Steps(300);
  EXPECT_FALSE(wheel.IsSpinning());
}

TEST_F(Spins, KickThePointerAtEachPegAndLetItFallBack) {
  struct Case {
    bool anticlockwise;
    std::vector<float> pegs;
    float side;
  };
  for (const Case& want : {Case{false, {300, 180, 60}, 1}, {true, {60, 180, 300}, -1}}) {
    disc->rotation = pointer->rotation = {};
    wheel.InitWheel(Spin(10, want.anticlockwise), GeneralPointerType{.pointer = pointer, .collideRotate = want.pegs});
    float furthest = 0, wrong = 0;
    while (wheel.IsSpinning()) {
      Steps(1);
      const float out = std::remainder(pointer->rotation.z, 360.f) * want.side;
      furthest = std::max(furthest, out), wrong = std::min(wrong, out);
    }
    EXPECT_GT(furthest, 50);
    EXPECT_LT(furthest, 100);
    EXPECT_EQ(wrong, 0) << "it swings against the wheel";
    Steps(50);
    EXPECT_NEAR(pointer->rotation.z, 0, 2);
  }
}

}  // namespace
