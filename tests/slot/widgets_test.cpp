#include "../ui/panel_fixture.h"
#include "slot/widgets/jackpot_lock_tip.h"
#include "slot/widgets/screen_shaker.h"

namespace {

struct SlotWidgets : PanelFixture {};

TEST_F(SlotWidgets, AShakenViewComesBackToItsPlace) {
  Node& view = *Node::Create("view");
  view.SetLocalPosition({30, 40, 5});
  int done = 0;
  ScreenShaker::On(view, 0.5F, [&] { ++done; }).setShakerDirection(ScreenShaker::Direction::Across).run();
  float farthest = 0;
  for (int i = 0; i < 45; ++i) {
    Run(0.01);
    farthest = std::max(farthest, std::abs(view.LocalPosition().x - 30));
    EXPECT_EQ(view.LocalPosition().y, 40);
    if (i == 20) ScreenShaker::On(view, 0.3F, [&] { ++done; }).run();  // starts a second shake during the first one
    if (i == 20) break;
  }
  EXPECT_GT(farthest, 1);
  EXPECT_LE(farthest, 8);
  Run(1);
  EXPECT_EQ(done, 2);
  EXPECT_EQ(view.LocalPosition(), Vec3(30, 40, 5));

  ScreenShaker::On(view, 0.5F, [&] { ++done; }).run();
  Run(0.1);
  view.Destroy();
  Run(1);
  EXPECT_EQ(done, 2);
}

struct LockTip : PanelFixture {
  JackpotLockTip* lock = Node::Create("meter")->Add<JackpotLockTip>();
  JackpotLockTipData data;
  const std::vector<std::int64_t> unlock{100, 500, 1000};

  LockTip() {
    for (int i = 0; i < 3; ++i) {
      data.ObjectMask.push_back(Node::Create("mask"));
      for (auto* const list : {&data.ObjectUnlock, &data.ObjectLock, &data.UnlockEffect, &data.LockEffect}) {
        list->push_back(Node::Create("tip"));
        list->back()->SetActive(false);
      }
    }
  }
  static std::string Active(std::vector<Ref<Node>>& list) {
    std::string active;
    for (const Ref<Node>& object : list) {
      active += object->ActiveSelf() ? '1' : '0';
      object->SetActive(false);
    }
    return active;
  }
};

TEST_F(LockTip, ShowsTheLargestJackpotThatOpensAndTheSmallestThatCloses) {
  struct Case {
    std::int64_t from, to;
    const char *masks, *unlockTips, *unlockEffects, *lockTips, *lockEffects;
  };
  for (const Case& c : {Case{50, 1000, "000", "001", "111", "000", "000"},
                        {1000, 200, "011", "000", "000", "010", "011"},
                        {200, 300, "011", "000", "000", "000", "000"},
                        {300, 500, "001", "010", "010", "000", "000"}}) {
    data.LastBet = c.from;
    lock->InitLockTip(data);
    lock->UpdateBet(c.to, unlock);
    EXPECT_EQ(Active(data.ObjectMask), c.masks) << c.to;
    EXPECT_EQ(Active(data.ObjectUnlock), c.unlockTips) << c.to;
    EXPECT_EQ(Active(data.UnlockEffect), c.unlockEffects) << c.to;
    EXPECT_EQ(Active(data.ObjectLock), c.lockTips) << c.to;
    EXPECT_EQ(Active(data.LockEffect), c.lockEffects) << c.to;
  }
}

TEST_F(LockTip, ATipEndsTheOneBeforeIt) {
  Node &first = *data.ObjectUnlock[0], &second = *data.ObjectUnlock[1];
  lock->ShowTip(first);
  Run(1);
  EXPECT_FLOAT_EQ(first.scale.x, 1);
  lock->ShowTip(second);
  Run(0.25);
  EXPECT_FLOAT_EQ(first.scale.x, 0);
  EXPECT_FLOAT_EQ(second.scale.x, 1);
  Run(2.9);
  EXPECT_FLOAT_EQ(second.scale.x, 1);
  Run(0.4);
  EXPECT_FLOAT_EQ(second.scale.x, 0);
}

}  // namespace
