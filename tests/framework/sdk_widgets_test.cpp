#include "../engine/world.h"
#include "framework/widgets/decimal_plugin.h"
#include "framework/widgets/ui_infinite_table.h"
#include "framework/widgets/ui_particles.h"
#include "framework/widgets/ui_sorting.h"

namespace {

struct SdkWidgets : World {
  void Run(double seconds) { engine.RunFor(seconds); }
};

struct LongList : SdkWidgets {
  ScrollView* view = AddScrollView(AddCanvas("canvas"), "list", {600, 500});
  UIInfiniteTable* table = nullptr;
  std::vector<int> shown;  // number of the entry that each row shows

  void Make(int entries) {
    Node* const row = AddText(nullptr, "row", {600, 100}, "row")->node;
    row->SetActive(false);
    Node* const content = view->content.Get();
    content->SetActive(false);
    table = content->Add<UIInfiniteTable>();
    table->mLayout = UIInfiniteTable::Layout::Vertical;
    table->mItemSize = {600, 100};
    table->itemPrefab = row;
    table->mScrollRect = view;
    table->onGetItemComponent = [this](Node&) { shown.push_back(-1); };
    table->onReposition = [this](Node& go, int entry, int child) {
      shown.at(child) = entry;
      go.Get<::Text>()->SetText(std::to_string(entry));
    };
    content->SetActive(true);
    table->SetTableDataCount(entries);
    Run(0.5);
  }
  void ScrollToLine(float line) {
    view->SetContentPosition({0, line * 100});
    Run(0.05);
  }
};

TEST_F(LongList, OnlyRowsToBeSeenExist) {
  Make(10'000);
  ASSERT_EQ(shown, (std::vector{0, 1, 2, 3, 4, 5, 6}));
  for (float line = 0; line < 9'900; line += 33.3F) {
    ScrollToLine(line);
    for (int entry = int(line); entry < int(line) + 6; ++entry)
      ASSERT_GE(table->GetItemChildIndexByIndex(entry), 0) << line;
  }
  EXPECT_EQ(shown.size(), 7U);
  EXPECT_EQ(table->node->Size().y, 1'000'000);
  const Node* const row = table->node->Children().front();
  EXPECT_EQ(row->LocalPosition().y, -100 * float(std::stoi(row->Get<::Text>()->GetText())) - 50);
}

TEST_F(LongList, ShrinksAndCanBeFilledAgain) {
  Make(100);
  ScrollToLine(20);
  table->mTempDataCount = 3;
  table->Reposition();
  EXPECT_EQ(table->GetItemChildIndexByIndex(20), -1);
  ScrollToLine(0);
  EXPECT_GE(table->GetItemChildIndexByIndex(2), 0);
  EXPECT_EQ(table->GetItemChildIndexByIndex(3), -1);
  shown.assign(shown.size(), -1);
  table->RefreshData();
  EXPECT_EQ(std::ranges::count(shown, -1), 4);
  view->SetContentPosition({0, -150});  // pulls the list down beyond its beginning, as a player can do
  table->RefreshData();
  EXPECT_GE(table->GetItemChildIndexByIndex(0), 0);
}

TEST_F(LongList, GoesOnWithItsRowsAfterItWasHidden) {
  Make(0);
  table->SetTableDataCount(100);
  Run(0.05);
  ASSERT_THAT(shown.size(), testing::AllOf(testing::Gt(0U), testing::Lt(7U)));
  shown[0] = -1;
  table->RefreshData();
  table->node->SetActive(false);
  Run(0.5);
  table->node->SetActive(true);
  Run(0.5);
  EXPECT_THAT(shown, testing::UnorderedElementsAre(0, 1, 2, 3, 4, 5, 6)) << "and what was new meanwhile is shown";
}

TEST_F(LongList, ShowsTheRightRowsWhenOpenedFurtherDown) {
  Make(0);
  table->SetTableDataCount(100);
  ScrollToLine(50);
  Run(0.5);
  EXPECT_THAT(shown, testing::UnorderedElementsAre(50, 51, 52, 53, 54, 55, 56));
}

TEST_F(SdkWidgets, ACountRollsInWholeNumbers) {
  DecimalPlugin::Decimal at = 0;
  std::vector<long> seen;
  const auto set = [&](DecimalPlugin::Decimal value) { seen.push_back(long(at = value)); };
  Tween* const count = DecimalPlugin::To([&] { return at; }, set, 10, 1)->SetEase(Ease::Linear);
  Run(0.02);
  count->Goto(0.25F);  // the counter is at 2.5 and shows 2, because halves are rounded to the next even number
  count->Goto(0.75F);  // the counter is at 7.5 and shows 8
  count->Complete();
  EXPECT_EQ((std::vector<long>{seen.end() - 3, seen.end()}), (std::vector<long>{2, 8, 10}));
}

TEST_F(SdkWidgets, DepthsAreSharedOutAroundTheRoot) {
  Node* const root = Node::Create("root");
  root->SetPosition({0, 0, 10});
  auto* const sorting = Node::Create("sorting")->Add<UISortingManager>();
  sorting->m_CanvasObj = root;
  std::vector<Node*> parts;
  for (const float size : {0.0F, 2.0009F, 0.0F}) {
    parts.push_back(Node::Create("part", root));
    if (size > 0) parts.back()->Add<UISortingZ>()->m_SortingSize = size;
  }
  Run(0.05);
  EXPECT_EQ(parts[0]->Position().z, 10);
  sorting->m_IsSortingUI = true;
  Run(0.05);
  EXPECT_EQ(parts[0]->Position().z, 11);
  EXPECT_EQ(parts[1]->Position().z, 10);
  EXPECT_EQ(parts[2]->Position().z, 9);
}

TEST_F(SdkWidgets, ImagesAfterAnEffectAreDrawnOverIt) {
  Node* const root = Node::Create("root");
  auto* const sorting = Node::Create("sorting")->Add<UISortingManager_FilterMesh>();
  sorting->m_CanvasObj = root;
  sorting->m_IsSortingUI = true;
  std::vector<Image*> images;
  for (const int queue : {2000, 3100, 3050}) {
    auto* const effect = Node::Create("effect", root)->Add<Renderer>();
    effect->material = std::make_shared<Material>("Glow");
    effect->material->queue = queue;
    images.push_back(AddImage(root, "image", {10, 10}));
    images.back()->material = std::make_shared<Material>("Card");
  }
  Run(0.05);
  std::vector<int> queues;
  for (const Image* const image : images) queues.push_back(image->material->queue);
  EXPECT_EQ(queues, (std::vector{3000, 3101, 3101}));
}

TEST_F(SdkWidgets, TrailsGetOneCompanion) {
  Node* const sparks = Node::Create("sparks", AddCanvas("canvas"));
  auto* const system = sparks->Add<ParticleSystem>();
  auto* const shown = sparks->Add<UIParticleComponent>();
  Run(0.3);
  EXPECT_GT(shown->Mesh().size(), 0U);
  EXPECT_FALSE(shown->TrailParticle());
  system->trails = true;
  Run(0.1);
  const Ref<UIParticleComponent> trail = shown->TrailParticle();
  ASSERT_TRUE(trail);
  EXPECT_EQ(trail->node->Parent(), sparks->Parent());
  EXPECT_GT(trail->Mesh().size(), 0U);
  for (const bool on : {false, true}) {
    system->trails = on;
    Run(0.1);
    EXPECT_EQ(trail->Enabled(), on);
  }
  EXPECT_EQ(shown->TrailParticle(), trail.Get());
  EXPECT_EQ(sparks->Parent()->ChildCount(), 2);
}

TEST_F(SdkWidgets, AMaterialMovesAlongItsCurves) {
  Node* const sparks = Node::Create("sparks");
  sparks->SetActive(false);
  auto* const renderer = sparks->Add<Renderer>();
  renderer->material = std::make_shared<Material>("Glow");
  renderer->material->Set("_Layer1_Color", Color{1, 0.5F, 0, 1});
  auto* const moves = sparks->Add<UIParticleAnimation>();
  moves->curve_layer1color.keys = {{0, 1}, {2, 0}};
  moves->IsTimeline = true;
  sparks->SetActive(true);
  moves->numtime = 1;
  Run(0.1);
  EXPECT_EQ(moves->BlockMaterial()->GetColor("_Layer1_Color").g, 0.25F);
  EXPECT_EQ(renderer->material->GetColor("_Layer1_Color").g, 0.5F);
}

}  // namespace
