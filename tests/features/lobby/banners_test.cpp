// The lobby's banners: an endless row that scrolls by itself and by hand.

#include "../../ui/panel_fixture.h"
#include "engine/driver.h"
#include "engine/ui.h"
#include "engine/ui/screen.h"
#include "features/lobby/advertise_loop.h"

namespace {

constexpr float kPage = 300;

template <class Loop>
struct Banners : PanelFixture {
  Node* screen = AddCanvas("screen");
  ScrollView& view = *AddScrollView(screen, "view", {kPage, kPage});
  Loop& loop = *view.node->Add<Loop>();

  ~Banners() override { screen->Destroy(); }

  void Begin(int banners, Vec2 way) {  // creates a page for each banner, and one more page at each end
    view.horizontal = way.x > 0, view.vertical = way.y > 0;
    view.content->anchorMin = view.content->anchorMax = view.content->pivot = {0, 0};
    view.content->sizeDelta = Vec2{kPage, kPage} + way * (kPage * float(banners + 1));
    for (int i = 0; i < banners + 2; ++i) Node::Create("page", view.content.Get());
    loop.Init();
    Run(0.02);
  }
  void Swipe(Vec2 way) {
    Driver player;
    player.Drag("view", way);
    Run(0.5);
  }
};

using Sideways = Banners<AdvertiseLoop>;
using Upwards = Banners<AdvertiseLoopY>;

TEST_F(Sideways, TurnByThemselvesAndByHandWithoutAnEnd) {
  Begin(3, {1, 0});
  int lit = 0, swipes = 0;
  loop.SetMoveLabelCallback([&](int page) { lit = page; });
  loop.SetEndDragCallBack([&] { ++swipes; });
  const auto expect = [&](int page, const char* when) {
    EXPECT_EQ(loop.CurAdIndex(), page) << when;
    EXPECT_EQ(lit, page) << when;
    EXPECT_NEAR(view.ContentPosition().x, -kPage * float(page), 0.1) << when;
  };
  Run(9.5);
  expect(1, "before its time");
  Run(1);
  expect(2, "by itself");
  Run(8);
  Swipe({-100, 0});
  expect(3, "swiped on");
  Run(8.5);
  expect(3, "the swipe has restarted the timer");
  Run(2);
  expect(1, "after the last one");
  Swipe({100, 0});
  expect(3, "before the first one");
  Swipe({-40, 0});
  expect(1, "swiped beyond the last one");
  EXPECT_EQ(swipes, 3);

  loop.ShowNextAd();
  Run(0.1);
  loop.ShowNextAd();
  Run(0.5);
  expect(2, "a second request during the move");
  Swipe({250, 0});
  Swipe({290, 0});
  expect(3, "pulled nearly two pages back");
}

TEST_F(Sideways, ASingleBannerStays) {
  Begin(1, {1, 0});
  const Vec2 at = view.ContentPosition();
  Run(11);
  EXPECT_EQ(view.ContentPosition(), at);
}

TEST_F(Upwards, TurnByHandOnly) {
  Begin(2, {0, 1});
  Run(11);
  EXPECT_NEAR(view.ContentPosition().y, -kPage, 0.1);
  for (const auto& [way, page] : {std::pair(-100, 2), {-100, 1}, {100, 2}, {100, 1}}) {
    Swipe({0, float(way)});
    EXPECT_EQ(loop.GetTargetIndex(), page);
    EXPECT_NEAR(view.ContentPosition().y, -kPage * float(page), 0.1);
  }
}

}  // namespace
