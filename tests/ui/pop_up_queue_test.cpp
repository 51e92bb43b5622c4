#include "ui/panels/pop_up_queue.h"

#include "api/panels/game.h"
#include "engine/input.h"
#include "panel_fixture.h"
#include "ui/panels/system_view.h"

namespace {

class UISet : public SystemView {};
class UIDarkened : public SystemView {
 public:
  UIDarkened() { NeedOpenAnim = BShowMask = true; }
};

struct Turns : PanelFixture {
  struct Place : Object {};
  Ref<Place> place = new Place, other = new Place;
  ~Turns() override {
    for (const Ref<Place>& each : {place, other})
      if (each) each->Destroy();
  }
  Task<> Show(PopUpPriority what, Ref<Place> at, std::string word) {
    const QueuedPopUp mine = co_await WaitInPopUpQueue(what, *at);
    story += word + " ";
    co_await Seconds(1);
    story += "/ ";
  }
};

TEST_F(Turns, ComeInTheirOrderAndOneAtATime) {
  Show(PopUpPriority::Tips, place, "tip").Detach();
  Show(PopUpPriority::LevelRush, place, "rush").Detach();
  Show(PopUpPriority::VipTier, place, "vip").Detach();
  Run(5);
  EXPECT_EQ(TakeLog(), "vip / rush / tip / ");
  EXPECT_FALSE(QueuedPopUp::IsDue());
}

TEST_F(Turns, EndWithTheirPlace) {
  const QueuedPopUp shown(PopUpPriority::Stamps, *other);
  Show(PopUpPriority::VipTier, place, "vip").Detach();
  Show(PopUpPriority::Tips, place, "tip").Detach();
  Run(1);
  EXPECT_EQ(TakeLog(), "");
  place->Destroy();  // pop-ups that wait for this object must disappear from the queue
  place = new Place;
  Show(PopUpPriority::Tips, place, "new tip").Detach();
  // Destroying the object of the open pop-up ends this pop-up's turn, so the next one opens.
  other->Destroy();
  Run(2);
  EXPECT_EQ(TakeLog(), "new tip / ");
}

TEST_F(Turns, WaitUntilThePlayersPanelsAreClosed) {
  const auto set = LayerManager::OpenPanel<UISet>(LayerID::UISet);
  Show(PopUpPriority::LevelRush, place, "rush").Detach();
  Run(2);
  EXPECT_EQ(TakeLog(), "");
  set->CloseSelf();
  Run(2);
  EXPECT_EQ(TakeLog(), "rush / ");
}

TEST_F(Turns, DoNotBeginUnderAFinger) {
  Input::FeedDown({5, 5});
  Run(0.1);
  Show(PopUpPriority::Award, place, "award").Detach();
  Run(2);
  EXPECT_EQ(TakeLog(), "");
  Input::FeedUp({5, 5});
  Run(2);
  EXPECT_EQ(TakeLog(), "award / ");
}

TEST_F(Turns, KeepThePageBehindThemDark) {
  const auto show = [](Ref<Place> at) -> Task<> {
    const QueuedPopUp mine = co_await WaitInPopUpQueue(PopUpPriority::Award, *at);
    co_await Closed(UIKit::OpenPanel<UIDarkened>(UILevel::PopUI));
  };
  for (int each = 0; each < 2; ++each) show(place).Detach();
  Run(1);
  LayerManager::FindPanel("UIDarkened")->CloseSelf();
  for (int frame = 0; frame < 50; ++frame) {
    Run(0.01);
    float light = 1;  // how much of the page's light the backdrops let through
    for (const Image* const dark : UIKit::Root().GetTransform(UILevel::PopUI)->GetAllBelow<Image>())
      light *= 1 - GroupsOver(*dark->node).alpha * dark->color.a;
    EXPECT_NEAR(light, 0.3F, 0.1F) << frame;
  }
  EXPECT_TRUE(LayerManager::IsShown("UIDarkened"));
}

}  // namespace
