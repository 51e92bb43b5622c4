#include "engine/input.h"

#include "engine/device.h"
#include "engine/driver.h"
#include "engine/ui.h"
#include "engine/ui/screen.h"
#include "world.h"

namespace {

using testing::ElementsAre;

struct Ear : PointerArea {
  void OnWake() override {
    const std::string name = node->name;
    onDown.Add([name](const PointerEvent&) { Tell(name + " down"); });
    onUp.Add([name](const PointerEvent&) { Tell(name + " up"); });
    onClick.Add([name](const PointerEvent&) { Tell(name + " click"); });
    onBeginDrag.Add([name](const PointerEvent&) { Tell(name + " begin"); });
    onEndDrag.Add([name](const PointerEvent& e) { Tell(name + " end " + std::to_string(int(e.In(*e.pressed).x))); });
  }
};

struct Pointer : World {
  Node* canvas = AddCanvas("screen");
  Driver player;
  Vec2 middle = ScreenSize() / 2;

  Node* Area(const char* name, Vec2 size, Node* parent) {
    Image* image = AddImage(parent, name, size);
    image->node->Add<Ear>();
    return image->node;
  }
};

TEST_F(Pointer, TheUppermostElementGetsEventsAndItsParentsGetTheOthers) {
  Node* back = Area("back", {400, 400}, canvas);
  Node* front = Area("front", {200, 200}, canvas);
  AddText(front, "caption", {100, 50}, "text")->rayTarget = true;
  player.TapAt(middle);
  EXPECT_THAT(TakeLog(), ElementsAre("front down", "front up", "front click"));
  player.TapAt(middle + Vec2{150, 0});
  EXPECT_THAT(TakeLog(), ElementsAre("back down", "back up", "back click"));
  back->SetAsLastSibling();
  EXPECT_EQ(Input::At(middle), back);
  back->Get<Image>()->rayTarget = false;
  EXPECT_EQ(Input::At(middle)->name, "caption");
}

TEST_F(Pointer, ADragIsNoClick) {
  Area("card", {200, 200}, canvas);
  player.Drag("card", {50, 0});
  EXPECT_THAT(TakeLog(), ElementsAre("card down", "card begin", "card up", "card end 50"));
}

TEST_F(Pointer, AnElementThatMovesAwayFromAFingerIsClickedUnlessCovered) {
  Node* const button = Area("button", {100, 100}, canvas);
  const auto press = [&](auto meanwhile) {
    Input::FeedDown(middle);
    engine.RunFrame(0.02);
    meanwhile();
    Input::FeedUp(middle);
    engine.RunFrame(0.02);
  };
  press([&] { button->anchoredPosition = {0, 300}; });
  EXPECT_THAT(TakeLog(), ElementsAre("button down", "button up", "button click"));
  button->anchoredPosition = {};
  press([&] {
    button->anchoredPosition = {0, 300};
    Area("curtain", {720, 1560}, canvas);
  });
  EXPECT_THAT(TakeLog(), ElementsAre("button down", "button up"));
}

TEST_F(Pointer, AButtonInAScrollViewGivesTheDragAwayButNotATremblingTap) {
  ScrollView* view = AddScrollView(canvas, "list", {400, 400});
  view->content->SetHeight(2000);
  Button* button = AddButton(view->content.Get(), "row", {300, 80});
  button->node->anchorMin = button->node->anchorMax = {0.5f, 1};
  button->node->anchoredPosition = {0, -100};
  button->Click(Teller("clicked"));
  player.Drag("row", {0, 60});
  EXPECT_GT(view->ContentPosition().y, 40);
  EXPECT_THAT(TakeLog(), ElementsAre());
  player.Drag("row", {4, 4});
  EXPECT_THAT(TakeLog(), ElementsAre("clicked"));
}

TEST_F(Pointer, APressCloselyBesideASmallButtonIsMeantForIt) {
  constexpr float kFrom = 20;  // half of the button's width
  Area("small", {2 * kFrom, 120}, canvas);
  player.TapAt(middle + Vec2{kFrom + 15, 0});
  EXPECT_THAT(TakeLog(), ElementsAre("small down", "small up", "small click"));
  player.TapAt(middle + Vec2{kFrom + 25, 0});
  EXPECT_THAT(TakeLog(), ElementsAre()) << "too far away";

  Area("neighbour", {100, 120}, canvas)->anchoredPosition.x = kFrom + 55;
  player.TapAt(middle + Vec2{kFrom + 10, 0});
  EXPECT_THAT(TakeLog(), ElementsAre("neighbour down", "neighbour up", "neighbour click"))
      << "the press hits the neighbour itself";
}

TEST_F(Pointer, APressBesideALargeSurfaceIsNotMeantForIt) {
  Area("page", {300, 300}, canvas);
  player.TapAt(middle + Vec2{155, 0});
  EXPECT_THAT(TakeLog(), ElementsAre());
}

TEST_F(Pointer, EachTouchBeginsAndEndsInAFrameOfItsOwn) {
  Input::FeedDown({100, 200});
  Input::FeedUp({100, 200});
  Input::FeedDown({300, 200});
  std::string seen;
  for (int i = 0; i < 5; ++i) {
    engine.RunFrame(1.0 / 60);
    for (const Touch& touch : Input::Touches()) seen += "BMRE"[int(touch.phase)];
    seen += Input::PointerPressed() ? "+" : Input::PointerReleased() ? "-" : ".";
  }
  EXPECT_EQ(seen, "B+E-B+R.R.");
}

TEST_F(Pointer, ClippedElementsAndInactiveGroupsAreNotHit) {
  Node* window = Node::Create("window", canvas);
  window->sizeDelta = {100, 100};
  window->Add<RectMask>();
  Area("wide", {600, 50}, window);
  EXPECT_NE(Input::At(middle), nullptr);
  EXPECT_EQ(Input::At(middle + Vec2{100, 0}), nullptr);
  auto* group = window->Add<CanvasGroup>();
  group->alpha = 0;  // an invisible element can still be pressed
  EXPECT_NE(Input::At(middle), nullptr);
  group->blocksRays = false;
  EXPECT_EQ(Input::At(middle), nullptr);
}

TEST_F(Pointer, ACanvasWithAHigherOrderIsAboveAndTheScreenFitsEveryShape) {
  Node* above = AddCanvas("above", 5);
  Area("top", {50, 50}, above);
  Area("low", {500, 500}, canvas);
  EXPECT_EQ(Input::At(middle)->name, "top");

  struct Shape {
    int width, height;
    Vec2 units;
  };
  for (const Shape& shape :
       {Shape{1080, 2400, {720, 1600}}, Shape{1536, 2048, {1170, 1560}}, Shape{720, 1560, {720, 1560}}}) {
    Device().screenWidth = shape.width, Device().screenHeight = shape.height;
    engine.RunFrame(1.0 / 60);
    EXPECT_EQ(std::lround(canvas->Size().x), std::lround(shape.units.x));
    EXPECT_EQ(std::lround(canvas->Size().y), std::lround(shape.units.y));
    EXPECT_EQ(Input::At(ScreenSize() / 2)->name, "top");
    const Vec2 corner = Input::ScreenToLocal(*canvas, {0, 0});
    EXPECT_NEAR(corner.x, -shape.units.x / 2, 0.5);
  }
}

TEST_F(Pointer, InputCanBeForbidden) {
  Area("card", {200, 200}, canvas);
  Input::FeedDown(middle);
  engine.RunFrame(1.0 / 60);
  Input::SetEnabled(false);
  EXPECT_THAT(TakeLog(), ElementsAre("card down", "card up"));  // the press ends, but doesn't count as a click
  player.TapAt(middle);
  EXPECT_THAT(TakeLog(), ElementsAre());
  Input::SetEnabled(true);
  player.TapAt(middle);
  EXPECT_EQ(TakeLog().size(), 3u);
}

}  // namespace
