#include "ui/panels/turns.h"

#include "api/panels/game.h"
#include "engine/input.h"
#include "panel_fixture.h"
#include "ui/panels/system_view.h"

namespace {

class UISet : public SystemView {};

struct Turns : PanelFixture {
  struct Place : Object {};
  Ref<Place> place = new Place, other = new Place;
  ~Turns() override {
    for (const Ref<Place>& each : {place, other})
      if (each) each->Destroy();
  }
  Task<> Show(Comes what, Ref<Place> at, std::string word) {
    const Turn mine = co_await MyTurn(what, *at);
    story += word + " ";
    co_await Seconds(1);
    story += "/ ";
  }
};

TEST_F(Turns, ComeInTheirOrderAndOneAtATime) {
  Show(Comes::Tips, place, "tip").Detach();
  Show(Comes::LevelRush, place, "rush").Detach();
  Show(Comes::VipTier, place, "vip").Detach();
  Run(5);
  EXPECT_EQ(Told(), "vip / rush / tip / ");
  EXPECT_FALSE(Turn::IsDue());
}

TEST_F(Turns, EndWithTheirPlace) {
  const Turn shown(Comes::Stamps, *other);
  Show(Comes::VipTier, place, "vip").Detach();
  Show(Comes::Tips, place, "tip").Detach();
  Run(1);
  EXPECT_EQ(Told(), "");
  place->Destroy();  // tasks that wait there are dropped
  place = new Place;
  Show(Comes::Tips, place, "new tip").Detach();
  other->Destroy();  // nobody has ended that turn
  Run(2);
  EXPECT_EQ(Told(), "new tip / ");
}

TEST_F(Turns, WaitUntilThePlayersPanelsAreClosed) {
  const auto set = LayerManager::OpenPanel<UISet>(LayerID::UISet);
  Show(Comes::LevelRush, place, "rush").Detach();
  Run(2);
  EXPECT_EQ(Told(), "");
  set->CloseSelf();
  Run(2);
  EXPECT_EQ(Told(), "rush / ");
}

TEST_F(Turns, DoNotBeginUnderAFinger) {
  Input::FeedDown({5, 5});
  Run(0.1);
  Show(Comes::Award, place, "award").Detach();
  Run(2);
  EXPECT_EQ(Told(), "");
  Input::FeedUp({5, 5});
  Run(2);
  EXPECT_EQ(Told(), "award / ");
}

}  // namespace
