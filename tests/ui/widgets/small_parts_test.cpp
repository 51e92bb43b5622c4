#include "../../null_lobby.h"
#include "../panel_fixture.h"
#include "api/lobby.h"
#include "engine/ui.h"
#include "engine/ui/screen.h"
#include "ui/widgets/animator_states.h"
#include "ui/widgets/auto_create_node.h"
#include "ui/widgets/auto_grid_size.h"
#include "ui/widgets/drag/drag_control.h"
#include "ui/widgets/free_fall.h"
#include "ui/widgets/my_progress_bar.h"
#include "ui/widgets/post/particles.h"
#include "ui/widgets/post/post_effects.h"
#include "ui/widgets/skin/auto_skin_change.h"
#include "ui/widgets/text_2d_outline.h"
#include "ui/widgets/touch_auto_close.h"

namespace {

struct SmallParts : PanelFixture {
  Node* screen = AddCanvas("screen");
  static Vec2 At(const Node& node) { return Input::WorldToScreen(node.Position()); }
};

TEST_F(SmallParts, LayOutSquareCells) {
  Node* const grid = Node::Create("grid", screen);
  grid->sizeDelta = {600, 300};
  auto& cells = *grid->Add<AutoGridSize>();
  cells.rates = {0.5f, 0.4f, 0.3f};
  auto& layout = *grid->Add<GridLayout>();
  layout.margins = {20, 20, 0, 0};
  std::vector<float> sides;
  for (int children = 0; children < 5; ++children) {
    cells.CalculateGridSize();
    sides.push_back(layout.cell.x);
    Node::Create("cell", grid);
  }
  EXPECT_EQ(sides, (std::vector{560.f, 280.f, 224.f, 168.f, 140.f}));
}

TEST_F(SmallParts, FallAndSpringBack) {
  Node* const symbol = Node::Create("symbol", screen);
  auto& fall = *symbol->Add<FreeFall>();
  float lowest = 0;
  const auto drop = [&](float bounce) {
    fall.StartSpin(500, 100, 4000, bounce, 0.5f, [this] { story += "landed "; });
    Run(0.4);
    EXPECT_EQ(symbol->anchoredPosition.y, 500);
    for (lowest = 500; TakeLog().empty() && lowest > -1000; lowest = std::min(lowest, symbol->anchoredPosition.y))
      Run(0.01);
    EXPECT_EQ(symbol->anchoredPosition.y, 100);
    Run(1);
    EXPECT_EQ(TakeLog(), "") << "once";
  };
  drop(0);
  EXPECT_EQ(lowest, 100);
  drop(3000);
  EXPECT_LT(lowest, 95);
}

TEST_F(SmallParts, CountUpInABar) {
  Node* const place = Node::Create("bar", screen);
  auto& bar = *place->Add<MyProgressBar>();
  bar.lab_progressText = AddText(place, "percent", {100, 40}, "");
  bar.slider = AddSlider(place, "slider", {200, 40});
  bar.Init([this] { story += "full "; }, 2.5f);
  bar.SetProgress(100);
  for (int i = 0; i < 15; ++i) engine.RunFrame(0.01);
  EXPECT_EQ(bar.lab_progressText->GetText(), "37.5%");
  engine.RunFrame(0.01);
  EXPECT_EQ(bar.lab_progressText->GetText(), "40%");
  Run(1);
  EXPECT_EQ(TakeLog(), "full ");
  EXPECT_EQ(bar.slider->Value(), 1);
}

struct Dragged : SmallParts {
  Image& button = *AddImage(screen, "tool", {100, 100});
  DragControl& drag = *button.node->Add<DragControl>();
  Dragged() {
    button.node->anchoredPosition = {300, 0};
    drag.callback = [this] { story += "click "; };
    Run(0.05);
  }
  void Press(double seconds, Vec2 by) {
    Vec2 at = At(*button.node);
    Input::FeedDown(at);
    Run(seconds);
    for (int i = 0; i < 4 && by != Vec2{}; ++i) Input::FeedMove(at += by * PixelsPerUnit() / 4), Run(0.02);
    Input::FeedUp(at);
    Run(0.02);
  }
};

TEST_F(Dragged, FliesBackToItsSide) {
  drag.backType = BackType::Vertical;
  Press(0.02, {});
  EXPECT_EQ(TakeLog(), "click ");
  Press(0.1, {-200, 200});
  EXPECT_EQ(drag.State(), DragState::Flying);
  Run(0.5);
  EXPECT_EQ(TakeLog(), "");
  EXPECT_EQ(drag.State(), DragState::None);
  EXPECT_NEAR(button.node->anchoredPosition.x, 300, 0.5);
  EXPECT_NEAR(button.node->anchoredPosition.y, 200, 2);
}

TEST_F(Dragged, StaysBetweenTheBars) {
  for (const float height : {120.f, 200.f}) drag.rangeObj.push_back(AddImage(screen, "bar", {720, height})->node);
  drag.OffSetHeight(30);
  const auto limited = [&](Vec2 wanted) {
    drag.LimitMoveRange(wanted);
    return wanted;
  };
  EXPECT_EQ(limited({1000, 1000}), Vec2(310, 780 - 120 - 50));
  EXPECT_EQ(limited({-1000, -1000}), Vec2(-310, -780 + 200 + 30 + 50));
  EXPECT_EQ(limited({10, 20}), Vec2(10, 20));
}

TEST_F(SmallParts, CloseWithATapBeside) {
  Image* const bubble = AddImage(screen, "bubble", {200, 100});
  bubble->node->Add<TouchAutoClose>();
  const auto tap = [&](Vec2 at) {
    Input::FeedDown(at);
    Run(0.03);
    Input::FeedUp(at);
    Run(0.03);
  };
  tap(At(*bubble->node));
  EXPECT_TRUE(bubble->node->Active());
  tap(At(*bubble->node) + Vec2{0, 80} * PixelsPerUnit());
  EXPECT_FALSE(bubble->node->Active());
}

TEST_F(SmallParts, LayABoardsTrack) {
  auto& board = *Node::Create("board", screen)->Add<AutoCreateNode>();
  board.parent = Node::Create("tiles", screen);
  board.rootObj = Node::Create("root", screen), board.normalObj = Node::Create("normal", screen);
  for (int i = 0; i < 30; ++i) board.configStr += i ? ",0" : "9";
  board.SpawnNode();
  ASSERT_EQ(board.parent->ChildCount(), 28);
  EXPECT_EQ(board.parent->Child(0)->name, "14");
  const Vec2 last = board.parent->Find("27")->anchoredPosition;
  EXPECT_EQ(last + board.offsetD, board.oriVector) << "it is closed";
}

TEST_F(SmallParts, WearTheSkinOfTheirPlace) {
  struct Lounge : NullLobbySystem {
    int style = 0;
    int GetUIStyle() override { return style; }
  };
  auto& lounge = *new Lounge;
  GameApp::Interface().RegisterSystem<ILobbySystem>(&lounge);
  ::Text* const label = AddText(screen, "label", {100, 40}, "VIP");
  auto& outline = *label->node->Add<Text2DOutline>();
  auto& colors = *label->node->Add<AutoSkinTextChange>();
  const Color red{1, 0, 0, 1}, blue{0, 0, 1, 1};
  colors.ArrNormalColor = {red, blue}, colors.ArrOutlineColor = {blue, red};
  Image* const image = AddImage(screen, "image", {40, 40});
  auto sprite = std::make_shared<Sprite>();
  sprite->name = "btn_menu";
  image->sprite = sprite;
  auto& skin = *image->node->Add<AutoSkinChange>();
  const auto update = [&] { colors.UpdateSkin(), skin.UpdateSkin(); };
  update();
  EXPECT_EQ(image->sprite, sprite) << "the same skin";
  lounge.style = 1;
  update();
  EXPECT_TRUE(label->color == blue && *outline.OutlineColor == red);
  EXPECT_TRUE(image->sprite != sprite && image->sprite->name == "btn_menu");
  lounge.style = 2;
  update();
  EXPECT_EQ(label->color, blue) << "a skin without a colour";
}

TEST_F(SmallParts, PlayParticlesOnlyInView) {
  Node* const view = Node::Create("view", screen);
  view->sizeDelta = {200, 200};
  Node* const item = Node::Create("item", screen);
  item->sizeDelta = {100, 100};
  auto& particles = *Node::Create("effect", item)->Add<ParticleSystem>();
  auto& control = *item->Add<EffectVisibilityController>();
  Run(0.02);
  control.StartCheck(view);
  for (const auto& [y, playing] : {std::pair(150.f, true), {151.f, false}, {0.f, true}}) {
    item->anchoredPosition.y = y;
    Run(0.25);
    EXPECT_EQ(particles.Playing(), playing) << "at " << y;
  }
}

TEST_F(SmallParts, SpreadRingsOverThePicture) {
  auto& wave = *Node::Create("camera")->Add<WaterWaveEffect>();
  Run(0.02);
  EXPECT_FALSE(wave._Material()->Has("_startPos")) << "not before it was started";
  wave.SetStartPos(0, 200, 0.5f, 0.5f);
  Run(0.5);
  EXPECT_NEAR(wave._Material()->Float("_curWaveDis"), 0.15, 0.005);
  EXPECT_NEAR(wave._Material()->GetVector("_startPos").y, 0.5 + 200 / 1560., 1e-4);
  wave.node->Destroy();
  EXPECT_FALSE(UIRoot::Instance().node->FindDeep("WaterWave"));
}

TEST_F(SmallParts, HearOfTheEndOfAnAnimationState) {
  struct Hearing : Component, AnimationCompleteHandler {
    int times = 0;
    void OnAnimationComplete() override { ++times; }
  };
  Node* const door = Node::Create("door", screen);
  auto& animator = *door->Add<Animator>();
  auto& hearing = *door->Add<Hearing>();
  door->Add<AnimationStateCallback>()->state = "open";
  animator.Play("open");
  Run(0.1);
  EXPECT_EQ(hearing.times, 0);
  animator.Play("closed");
  Run(0.1);
  EXPECT_EQ(hearing.times, 1);
}

}  // namespace
