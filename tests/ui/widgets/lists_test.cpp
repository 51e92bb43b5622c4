#include "../panel_fixture.h"
#include "base/texts.h"
#include "engine/driver.h"
#include "engine/ui.h"
#include "engine/ui/screen.h"
#include "ui/widgets/loop_scroll_rect.h"
#include "ui/widgets/loop_scroll_view.h"
#include "ui/widgets/row_moves.h"
#include "ui/widgets/scroll_page.h"
#include "ui/widgets/scroll_snap.h"
#include "ui/widgets/scroll_v_comp.h"

namespace {

constexpr int kEntries = 10'000;

struct Lists : PanelFixture {
  Node* screen = AddCanvas("screen");
  ScrollView& view = *AddScrollView(screen, "view", {300, 400});
  std::map<Node*, int> shown;  // the number of the entry that each row shows

  ~Lists() override { screen->Destroy(); }  // destroys the list before `shown`, which the list's rows use

  // Returns the first and the last entry in view. Fails if an entry between them is missing or at the wrong position.
  std::pair<int, int> Seen(float pitch, float gap) {
    const Rect window = view.node->WorldRect();
    std::set<int> seen;
    for (const auto& [row, index] : shown) {
      const Rect place = row->WorldRect();
      if (!row->Active() || !place.Overlaps(window)) continue;
      EXPECT_TRUE(seen.insert(index).second) << index << " is shown twice";
      EXPECT_NEAR(view.content->WorldRect().Top() - place.Top(), pitch * float(index) + gap, 0.1);
    }
    if (seen.empty()) return {-1, -1};
    EXPECT_EQ(*seen.rbegin() - *seen.begin() + 1, int(seen.size())) << "a row is missing";
    return {*seen.begin(), *seen.rbegin()};
  }
};

struct VirtualList : Lists {
  ScrollVComp& list = *view.node->Add<ScrollVComp>();
  VirtualList() {
    Node* const row = Node::Create("row", view.content.Get());
    row->sizeDelta = {280, 74};
    list.itemCell = row;
  }
  void Init(int count, bool fromBottom = false) {
    shown.clear();  // the list is made again and replaces all its rows
    list.Init([this](Node& row, int index) { shown[&row] = index; }, count, fromBottom);
  }
};

TEST_F(VirtualList, FillsItsViewWithFewRowsWhereverItStands) {
  Init(kEntries);
  Run(0.5);
  EXPECT_EQ(Seen(80, 6), std::pair(0, 4));
  EXPECT_EQ(view.content->Size().y, 80 * kEntries + 6);
  const std::size_t nodes = engine.NodeCount();
  for (const float y : {1000.f, 90'000.f, 90'300.f, 40.f, 500'000.f}) {
    view.SetContentPosition({0, y});
    Run(0.3);
    const auto [first, last] = Seen(80, 6);
    EXPECT_TRUE(first <= int((y + 74) / 80) && last >= int((y + 390) / 80)) << "at " << y;
  }
  list.MoveToBottom();
  Run(0.5);
  EXPECT_EQ(Seen(80, 6).second, kEntries - 1);
  list.MoveToTop();
  Run(0.5);
  EXPECT_EQ(Seen(80, 6).first, 0);
  EXPECT_EQ(engine.NodeCount(), nodes) << "no more rows than at the beginning";
}

TEST_F(VirtualList, FollowsNewEntriesOnlyNearTheBottom) {
  Init(40, true);
  list.MoveToBottom();
  Run(0.5);
  list.AddOneItem(true);
  Run(0.5);
  EXPECT_EQ(Seen(80, 6).second, 40);
  list.MoveToTop();
  Run(0.5);
  list.AddOneItem(true);
  Run(0.5);
  EXPECT_EQ(Seen(80, 6).first, 0);
  EXPECT_EQ(list.GetDataCount(), 42);
  Init(0);
  EXPECT_EQ(view.content->ChildCount(), 0);
  list.offset.y = -20;
  Init(3);
  Run(0.3);
  EXPECT_EQ(Seen(80, 26), std::pair(0, 2));
}

TEST_F(VirtualList, KeepsItsPlaceWhenItIsFilledAgain) {
  Init(100);
  Run(0.5);
  view.SetContentPosition({0, 4000});
  Run(0.5);
  // The list with 30 entries ends above the position to which the player has scrolled, so it must scroll back.
  for (const int count : {101, 30}) {
    Init(count);
    Run(0.5);
    const auto [first, last] = Seen(80, 6);
    EXPECT_TRUE(first <= std::min(50, count - 5) && last >= std::min(54, count - 1)) << first << " to " << last;
  }
}

struct LoopedList : Lists {
  struct Owner : Component, ILoopScrollView {
    LoopedList* test = nullptr;
    void UpdateItemContent(int index, const LoopScrollItem& item) override {
      test->shown[item._gameObject.Get()] = index;
    }
    Node* InitScrollViewList(int) override { return InitOneItem(); }
    Node* InitOneItem() override {
      Node* const row = Node::Create("row", test->view.content.Get());
      row->sizeDelta = {280, 100};
      return row;
    }
    void DeleteOneItem(Node& item) override {
      test->shown.erase(&item);
      item.Destroy();
    }
  };
  Owner& owner = *view.node->Add<Owner>();
  LoopScrollView& list = *view.node->Add<LoopScrollView>();
  LoopedList() {
    owner.test = this;
    list.InitScrollView(100, {&owner, owner});
  }
};

TEST_F(LoopedList, FillsItsViewWithFewRowsWhereverItStands) {
  list.InitScrollViewList(kEntries);
  EXPECT_EQ(shown.size(), 6U);
  view.SetContentPosition({0, 250});
  Run(0.05);
  EXPECT_EQ(std::ranges::min(std::views::values(shown)), 1);
  list.MoveIndexToBottom(kEntries - 1);
  EXPECT_EQ(Seen(100, 0).second, kEntries - 1);
  list.MoveIndexToTop(500);
  EXPECT_EQ(Seen(100, 0), std::pair(500, 503));
  EXPECT_EQ(shown.size(), 6U);
}

TEST_F(LoopedList, GrowsAndShrinksAtItsEnd) {
  list.InitScrollViewList(0);
  list.DeleteOneItem();
  for (int i = 0; i < 8; ++i) list.AddOneItem();
  EXPECT_EQ(shown.size(), 6U);
  list.MoveToBottomIfNeeded(7);
  EXPECT_EQ(view.ContentPosition().y, 400);
  for (int i = 0; i < 5; ++i) list.DeleteOneItem();
  EXPECT_EQ(shown.size(), 3U);
  Run(1);
  EXPECT_EQ(Seen(100, 0), std::pair(0, 2));
}

TEST_F(Lists, OfAPickerHaveNoEnd) {
  struct Owner : Component, ILoopScrollRect {
    Lists* test = nullptr;
    void UpdateItemContent(int index, Node& item) override { test->shown[&item] = index; }
  };
  auto& owner = *view.node->Add<Owner>();
  owner.test = this;
  Node* const content = Node::Create("content", view.node);
  content->anchoredPosition.y = 200;
  Node* const row = Node::Create("row", content);
  row->sizeDelta = {280, 100};
  auto& picker = *view.node->Add<LoopScrollRect>();
  picker.viewPort = view.node, picker.content = content, picker.itemPrefab = row;
  picker.InitScrollRect(5, {&owner, owner});
  picker.InitScrollRectList(3);
  const auto top = [&] { return picker.GetTargetIndex(content->Position()); };
  EXPECT_EQ(top(), 3);
  // `step` is the distance for each frame, in pixels; a pixel is one unit of the interface here.
  const auto drag = [&](float step, int times) {
    Vec2 at{360, 780};
    Input::FeedDown(at);
    Run(0.02);
    for (int i = 0; i < times; ++i) Input::FeedMove(at += Vec2{0, step}), Run(0.01);
    Input::FeedUp(at);
    Run(0.03);
  };
  drag(45, 8);
  EXPECT_EQ(top(), 2) << "360 units lead to the fourth row; it stands on a whole row";
  drag(-60, 10);
  EXPECT_EQ(top(), 1);
  drag(300, 1);
  EXPECT_EQ(top(), 2) << "at most a row each frame";
}

struct Pager : Lists {
  ScrollPage& pager = *view.node->Add<ScrollPage>();
  Pager() {
    view.horizontal = true, view.vertical = false;
    view.content->anchorMin = view.content->anchorMax = view.content->pivot = {0, 1};
    view.content->sizeDelta = {1200, 400};
    for (int i = 0; i < 4; ++i) Node::Create("page", view.content.Get());
    pager.offSet = 100;
    pager.AddPageChangeListener([this](int count, int page) { story += FormatText("{0}/{1} ", page, count); });
  }
  std::string Active() const {
    std::string active;
    for (const Node* page : view.content->Children())
      if (page->ActiveSelf()) active += std::to_string(page->SiblingIndex());
    return active;
  }
  void Swipe(float way) {
    Driver player;
    player.Drag("view", {way, 0});
  }
};

TEST_F(Pager, TurnsItsPages) {
  Run(2.5);
  EXPECT_EQ(Active(), "0") << "though no page was ever set";
  pager.SetNextPage();
  Run(3);
  EXPECT_NEAR(view.HorizontalPosition(), 1 / 3.f, 0.01);
  EXPECT_EQ(Active(), "1");
  Swipe(-80);
  Swipe(-120);
  Swipe(120);
  pager.ChangePage(7);
  Swipe(-200);
  EXPECT_EQ(TakeLog(), "1/4 1/4 2/4 1/4 3/4 3/4 ");
  Run(4);
  EXPECT_NEAR(view.HorizontalPosition(), 1, 0.01);
  EXPECT_EQ(Active(), "3");
}

TEST_F(Lists, MoveTheOuterListAtTheirEnd) {
  Node* const place = Node::Create("inner", view.content.Get());
  place->sizeDelta = {200, 800};
  view.content->SetHeight(1000);
  place->Add<Image>();
  auto& inner = *place->Add<VerticalPassThroughScrollRect>();
  inner.content = Node::Create("content", place), inner.viewport = place;
  inner.content->sizeDelta = {200, 2000};
  inner.targetScrollRect = &view;
  inner.inertia = view.inertia = false;
  view.movement = ScrollView::Movement::Clamped;
  Driver player;
  view.SetContentPosition({0, 300});
  player.Drag("view", {0, 60});  // begins in the middle of `view`, where the inner list is
  EXPECT_GT(view.ContentPosition().y, 330);
  EXPECT_NEAR(inner.ContentPosition().y, 0, 1);
  view.SetContentPosition({0, 600});
  player.Drag("view", {0, 60});
  EXPECT_NEAR(view.ContentPosition().y, 600, 1);
  EXPECT_GT(inner.ContentPosition().y, 30);
}

TEST_F(Lists, SnapToWholeRows) {
  auto& snap = *view.node->Add<ScrollSnap>();
  snap.itemHeight = 100;
  view.movement = ScrollView::Movement::Free;
  for (int i = 0; i < 6; ++i) Node::Create("row", view.content.Get());
  Run(0.02);
  for (const auto& [from, index] : {std::pair(250, 2), {350, 4}, {40, 0}, {5000, 5}, {-90, 0}}) {
    view.SetContentPosition({0, float(from)});
    view.onEndDrag({});
    Run(0.02);
    EXPECT_EQ(snap.GetTargetIndex(), index) << "from " << from;
    EXPECT_EQ(view.ContentPosition().y, float(index * 100));
  }
}

// After a row has moved out of the list, it must be used for another entry. The other rows must not jump.
TEST_F(PanelFixture, ARowThatSlidesOutMakesRoomForTheNextAndCanBeUsedAgain) {
  Node* const list = Node::Create("list", AddCanvas("screen"));
  list->sizeDelta = {300, 400};
  list->Add<VerticalLayout>()->spacing = 12;
  Node* rows[3];
  for (Node*& row : rows) (row = Node::Create("row", list))->sizeDelta = {300, 80};
  Run(0.1);
  const float first = rows[0]->WorldRect().Top();
  list->GetOrAdd<AbstractMonoController>()->StartRoutine(SlideOut(rows[0]));
  float before = rows[1]->WorldRect().Top();
  while (rows[0]->ActiveSelf()) {
    Run(1.0 / 60);
    const float now = rows[1]->WorldRect().Top();
    EXPECT_GE(now, before - 0.01F);
    EXPECT_LT(now - before, 20) << "it jumps";
    before = now;
  }
  Run(0.1);
  EXPECT_NEAR(rows[1]->WorldRect().Top(), first, 0.1F);
  rows[0]->SetActive(true);
  EXPECT_EQ(rows[0]->Size(), Vec2(300, 80));
  EXPECT_EQ(rows[0]->sway.shift, Vec2());
  EXPECT_EQ(rows[0]->Get<CanvasGroup>()->alpha, 1);
}

}  // namespace
