#include "engine/draw/art.h"
#include "engine/ui/dress.h"
#include "exhibits.h"
#include "samples.h"
#include "shelf.h"
#include "ui/widgets/loop_scroll_rect.h"
#include "ui/widgets/loop_scroll_view.h"
#include "ui/widgets/scroll_page.h"
#include "ui/widgets/scroll_snap.h"
#include "ui/widgets/scroll_v_comp.h"

namespace {

constexpr int kEntries = 10'000;

void Fill(Node& row, int index) {
  row.Find("Text")->Get<Text>()->SetText(std::to_string(index + 1) + ". " +
                                         std::string(kTexts[std::size_t(index) % std::size(kTexts)].name));
}

Node* MakeRow(Node* parent, Vec2 size) {
  Image* const plate = AddImage(parent, "Row", size);
  plate->color = {0.36f, 0.25f, 0.6f, 1};
  Text* const text = AddText(plate->node, "Text", size - Vec2{30, 16}, "", 32);
  text->style.anchor = TextAnchor::MiddleLeft;
  return plate->node;
}

class Rows : public Component, public ILoopScrollView, public ILoopScrollRect {
 public:
  void UpdateItemContent(int index, const LoopScrollItem& item) override { Fill(*item._gameObject, index); }
  void UpdateItemContent(int index, Node& item) override { Fill(item, index); }
  Node* InitScrollViewList(int) override { return InitOneItem(); }
  Node* InitOneItem() override { return MakeRow(node->Get<ScrollView>()->content.Get(), {280, 76}); }
  void DeleteOneItem(Node& item) override { item.Destroy(); }
};

}  // namespace

void ShowLists(Node& stage) {
  ScrollView* const members = AddScrollView(&stage, "Members", {320, 600});
  members->node->anchoredPosition = {-170, 300};
  auto* const list = members->node->Add<ScrollVComp>();
  list->itemCell = MakeRow(members->content.Get(), {290, 80});
  list->Init(Fill, kEntries);

  ScrollView* const chat = AddScrollView(&stage, "Chat", {320, 600});
  chat->node->anchoredPosition = {170, 300};
  auto* const rows = chat->node->Add<Rows>();
  auto* const loop = chat->node->Add<LoopScrollView>();
  loop->InitScrollView(84, {rows, *rows});
  loop->InitScrollViewList(kEntries);

  Shelf shelf{stage, -60};
  shelf.Add("Bottom", [list, loop] { list->MoveToBottom(), loop->MoveIndexToBottom(kEntries - 1); });
  shelf.Add("Top", [list, loop] { list->MoveToTop(), loop->MoveIndexToTop(0); });
  shelf.Add("AddOne", [list, loop] { list->AddOneItem(true), loop->AddOneItem(); });

  Image* const window = AddImage(&stage, "Picker", {320, 240}, nullptr);
  window->color = {0.1f, 0.07f, 0.2f, 1};
  window->node->anchoredPosition = {0, -490};
  window->node->Add<RectMask>();
  Node* const content = Node::Create("Content", window->node);
  content->anchoredPosition = {0, 80};
  auto* const wheel = window->node->Add<LoopScrollRect>();
  wheel->viewPort = window->node, wheel->content = content, wheel->itemPrefab = MakeRow(content, {300, 80});
  wheel->InitScrollRect(7, {rows, *rows});
  wheel->InitScrollRectList(0);
}

void ShowPages(Node& stage) {
  constexpr Vec2 kPage{560, 500};
  ScrollView* const view = AddScrollView(&stage, "Pages", kPage);
  view->node->anchoredPosition = {0, 260};
  view->horizontal = true, view->vertical = false;
  Node* const content = view->content.Get();
  const char* const pictures[] = {"coin", "diamond", "gift", "crown"};
  content->anchorMin = content->anchorMax = content->pivot = {0, 1};
  content->anchoredPosition = {};
  content->sizeDelta = {kPage.x * float(std::size(pictures)), kPage.y};
  float x = 0;
  for (const char* name : pictures) {
    Image* const picture = AddImage(content, name, {300, 300}, StandInSprite(name));
    picture->node->anchorMin = picture->node->anchorMax = {0, 0.5f};
    picture->node->anchoredPosition.x = x += kPage.x / (x == 0 ? 2 : 1);
  }
  Text* const label = AddText(&stage, "Page", {400, 60}, "1 / 4", 40);
  label->node->anchoredPosition = {0, -40};
  auto* const pager = view->node->Add<ScrollPage>();
  pager->offSet = 60;
  pager->AddPageChangeListener(
      [label](int count, int page) { label->SetText(std::to_string(page + 1) + " / " + std::to_string(count)); });
  Shelf shelf{stage, -140};
  shelf.Add("Next", [pager] { pager->SetNextPage(); });
  shelf.Add("Back_page", [pager] { pager->SetLastPage(); });
}

void ShowSnapping(Node& stage) {
  constexpr float kRow = 90;
  ScrollView* const levels = AddScrollView(&stage, "Levels", {400, kRow * 5});
  levels->node->anchoredPosition = {0, 250};
  auto* const rows = levels->content->Add<VerticalLayout>();
  levels->content->Add<ContentFitter>();
  rows->anchor = TextAnchor::UpperCenter;
  for (int i = 0; i < 30; ++i) Fill(*MakeRow(levels->content.Get(), {380, kRow}), i);
  auto* const snap = levels->node->Add<ScrollSnap>();
  snap->itemHeight = kRow;
  Text* const first = AddText(&stage, "First", {500, 60}, "Drag the list", 36);
  first->node->anchoredPosition = {0, 540};
  levels->onChange.Add(
      *first, [first, snap](Vec2) { first->SetText("From " + std::to_string(snap->GetTargetIndex() + 1) + " on"); });
}
