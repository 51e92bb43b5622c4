#include "api/machine_events.h"
#include "api/panels/game.h"
#include "panel_fixture.h"
#include "ui/panels/open_panels.h"
#include "ui/panels/prefab_loader.h"
#include "ui/panels/system_view.h"
#include "ui/panels/ui_mask.h"

namespace {

struct Panels : PanelFixture {};

class UIGrowing : public AbstractView {
 public:
  UIGrowing() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }
  float Alpha() const { return canvasGroup->alpha; }
};

TEST_F(Panels, GrowInAndShrinkAway) {
  const Ref<UIGrowing> panel = UIKit::OpenPanel<UIGrowing>();
  ASSERT_TRUE(panel->Mask());
  EXPECT_EQ(panel->Mask()->node->SiblingIndex(), 0);
  struct Moment {
    double after;
    float scale, alpha;
  };
  for (const Moment& moment : {Moment{0, 0, 0}, {0.15, 1.04f, -1}, {0.15, 1.04f, 1}, {0.3, 1, 1}}) {
    Run(moment.after);
    EXPECT_NEAR(panel->node->scale.x, moment.scale, 1e-4);
    if (moment.alpha >= 0) EXPECT_NEAR(panel->Alpha(), moment.alpha, 1e-4);
  }
  panel->CloseSelf();
  Run(0.4);
  panel->CloseSelf();  // the panel is closing already, so this must do nothing
  EXPECT_TRUE(panel);
  EXPECT_NE(UIKit::OpenPanel<UIGrowing>(), panel) << "one that goes is not opened again";
  Run(0.06);
  EXPECT_FALSE(panel);
  EXPECT_TRUE(UIKit::GetPanel<UIGrowing>());
}

TEST_F(Panels, AnAnimationThatIsCutShortLeavesThePanelAsItsEndWould) {
  const Ref<UIGrowing> panel = UIKit::OpenPanel<UIGrowing>();
  Run(0.1);
  Tweens::KillAll();
  EXPECT_EQ(panel->node->scale.x, 1);
  EXPECT_EQ(panel->Alpha(), 1);
  panel->CloseSelf();
  Run(0.1);
  Tweens::KillAll();
  Run(0.01);
  EXPECT_FALSE(panel);
}

class UIPage : public AbstractView {
  void OnInit() override { AddPanel(node, "Backdrop", {})->node->Fill(); }
};

TEST_F(Panels, WholePagesRiseAndLeaveAPictureThatFades) {
  const Node& level = *UIKit::Root().GetTransform(UILevel::PopUI);
  const int below = level.ChildCount();
  const Ref<UIPage> page = UIKit::OpenPanel<UIPage>(UILevel::PopUI);
  Run(0.05);
  const float early = GroupsOver(*page->node).alpha;
  EXPECT_GT(early, 0);
  EXPECT_LT(early, 1);
  EXPECT_LT(page->node->ToWorld(Vec2{}).y, 0);
  Run(0.2);
  EXPECT_EQ(GroupsOver(*page->node).alpha, 1);
  EXPECT_EQ(page->node->ToWorld(Vec2{}).y, 0);

  page->CloseSelf();
  Run(0.05);
  EXPECT_FALSE(page) << "the picture that fades doesn't delay the page's end";
  ASSERT_EQ(level.ChildCount(), below + 1);
  EXPECT_FALSE(GroupsOver(*level.Child(below)).blocksRays);
  Run(0.2);
  EXPECT_EQ(level.ChildCount(), below);
}

class UIDialog : public SystemView {
 public:
  Element<Button> close{*this, "btn_close"};
  int closed = 0;
  void End(int state) {
    CloseUI(nullptr, state, [this] { ++closed, CloseSelf(); });
  }
  void OnListenButton() override {
    close->Click([this] { ClickCloseButton(); });
  }
  void CloseButton() override { ++closed; }
};

TEST_F(Panels, CloseOnceEvenIfClosedAgain) {
  const Ref<UIDialog> dialog = UIKit::OpenPanel<UIDialog>();
  dialog->close->FireClick();
  dialog->close->FireClick();
  EXPECT_EQ(dialog->closed, 1);
  EXPECT_EQ(UIKit::OpenPanel<UIDialog>(), dialog);
  dialog->close->FireClick();
  EXPECT_EQ(dialog->closed, 2);
  dialog->End(11);
  dialog->End(12);
  EXPECT_EQ(dialog->closed, 2) << "at the end of the frame";
  Run(0.01);
  EXPECT_EQ(dialog->closed, 3);
  Run(0.01);
  EXPECT_FALSE(dialog);
}

TEST_F(Panels, TheirLastCallbackOpensANewPanel) {
  const Ref<UIDialog> first = UIKit::OpenPanel<UIDialog>();
  Ref<UIDialog> second;
  first->CloseSelf([&] { second = UIKit::OpenPanel<UIDialog>(); });
  Run(0.02);
  EXPECT_FALSE(first);
  EXPECT_TRUE(second);
}

TEST_F(Panels, PauseTheMachineWhileTheyAreOpen) {
  Hear<SlotPauseEvent>([](const SlotPauseEvent& e) { return e.needPause ? "pause" : "resume"; });
  scene.inGame = true;
  const Ref<UIDialog> first = LayerManager::OpenPanel<UIDialog>(LayerID::UISet);
  const Ref<UIPanel> second = UIKit::OpenPanel<UIDialog>(PanelOpenType::Multiple, UILevel::PopUI);
  Run(0.02);
  EXPECT_EQ(TakeLog(), "pause ");
  first->CloseSelf();
  Run(0.02);
  EXPECT_EQ(TakeLog(), "") << "another one is open, on another level";
  second->CloseSelf();
  Run(0.02);
  EXPECT_EQ(TakeLog(), "resume ");
}

TEST_F(Panels, CoverEverythingBelowThem) {
  const Ref<UIDialog> page = UIKit::OpenPanel<UIDialog>(UILevel::PopUI);
  const auto under = [](UILevel level) { return Node::Create("Reels", UIKit::Root().GetTransform(level)); };
  struct Case {
    const char* lies;
    Node* reels;
    bool isCovered;
  };
  for (const Case& each : {Case{"below it", under(UILevel::Common), true},
                           {"above it", under(UILevel::System), false},
                           {"in it", Node::Create("Reels", page->node), false},
                           {"beside it, later", under(UILevel::PopUI), false}})
    EXPECT_EQ(IsCovered(each.reels), each.isCovered) << each.lies;
  EXPECT_TRUE(IsCovered());
  page->Hide();
  EXPECT_FALSE(IsCovered());
  EXPECT_FALSE(LayerManager::IsShown("UIDialog"));
  page->Show();
  EXPECT_TRUE(LayerManager::IsShown("UIDialog"));
}

TEST_F(Panels, APreloadAnswersWhenItHasEnded) {
  const Ref<ResLoader> loader = PrefabLoader::PreLoadListAdd({"UITrail", "UISpark"});
  EXPECT_FALSE(PrefabLoader::GetLoadObj(loader, "UITrail"));
  Run(0.1);
  EXPECT_TRUE(PrefabLoader::LoadOver());
  EXPECT_TRUE(PrefabLoader::GetLoadObj(loader, "UITrail"));
  EXPECT_FALSE(PrefabLoader::GetLoadObj(loader, "UIOther"));
  PrefabLoader::UnLoadRes(loader);
  EXPECT_FALSE(loader);
  PrefabLoader::UnLoadRes(loader);
  const Ref<ResLoader> early = PrefabLoader::PreLoadListAdd({"UITrail"});
  PrefabLoader::UnLoadRes(early);
  EXPECT_FALSE(early) << "also one that is still loading";
}

}  // namespace
