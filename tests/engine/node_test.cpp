#include "engine/node.h"

#include "world.h"

namespace {

using testing::ElementsAre;

using Tree = World;

std::string Names(std::span<Node* const> nodes) {
  std::string names;
  for (Node* node : nodes) names += node->name + " ";
  return names;
}

TEST_F(Tree, NodesAreFoundByNameAndPath) {
  Node* screen = Node::Create("screen");
  Node* hidden = Node::Create("list", screen);
  hidden->SetActive(false);
  Node* inHidden = Node::Create("row", hidden);
  Node* list = Node::Create("list", screen);
  Node* row = Node::Create("row", list);

  EXPECT_EQ(screen->Find("list/row"), inHidden);
  EXPECT_EQ(screen->Find("row"), nullptr);
  EXPECT_EQ(screen->Find("list/none"), nullptr);
  EXPECT_EQ(screen->FindDeep("row"), inHidden);
  EXPECT_EQ(Node::FindActive("row"), row);
  EXPECT_EQ(Node::FindActive("list/row"), row);
  EXPECT_EQ(Node::FindActive("screen/list/row"), row);
  EXPECT_EQ(Node::FindActive("screen/row"), nullptr);
}

TEST_F(Tree, SiblingsKeepTheirOrder) {
  Node* parent = Node::Create("parent");
  Node* a = Node::Create("a", parent);
  Node::Create("b", parent);
  Node* c = Node::Create("c", parent);
  c->SetAsFirstSibling();
  EXPECT_EQ(Names(parent->Children()), "c a b ");
  c->SetSiblingIndex(1);
  EXPECT_EQ(Names(parent->Children()), "a c b ");
  a->SetSiblingIndex(99);
  EXPECT_EQ(Names(parent->Children()), "c b a ");
  EXPECT_EQ(a->SiblingIndex(), 2);
  EXPECT_EQ(parent->Child(3), nullptr);
}

TEST_F(Tree, ANodeStaysWhereItIsWhenItChangesItsParent) {
  Node* turned = Node::Create("turned");
  turned->SetLocalPosition({100, 50, 2});
  turned->rotation.z = 90;
  turned->scale = {2, 2, 1};
  Node* node = Node::Create("node");
  node->Place({10, 20}, {40, 20});
  node->rotation.z = 30;
  const Rect before = node->WorldRect();

  node->SetParent(turned);
  EXPECT_NEAR(node->WorldRect().Left(), before.Left(), 1e-3);
  EXPECT_NEAR(node->WorldRect().Top(), before.Top(), 1e-3);
  EXPECT_NEAR(node->scale.x, 0.5, 1e-5);
  EXPECT_NEAR(node->rotation.z, -60, 1e-3);
  EXPECT_NEAR(node->Position().z, 0, 1e-5);

  node->SetParent(nullptr, Keep::Local);
  EXPECT_NEAR(node->scale.x, 0.5, 1e-5);
  EXPECT_THROW(turned->SetParent(Node::Create("below", turned)), std::logic_error);
}

TEST_F(Tree, AnchorsHoldANodeToItsParentsRectangle) {
  Node* parent = Node::Create("parent");
  parent->sizeDelta = {200, 100};
  parent->pivot = {0, 0};
  Node* corner = Node::Create("corner", parent);
  corner->anchorMin = corner->anchorMax = {1, 1};
  corner->Place({-10, -10}, {20, 20});
  EXPECT_EQ(corner->LocalPosition(), Vec3(190, 90));

  Node* spread = Node::Create("spread", parent);
  spread->Fill(10);
  EXPECT_EQ(spread->WorldRect(), (Rect{10, 10, 180, 80}));
  parent->SetSize({300, 100});
  EXPECT_EQ(spread->Size(), Vec2(280, 80));
  EXPECT_EQ(corner->LocalPosition(), Vec3(290, 90));
  spread->SetWidth(100);
  EXPECT_EQ(spread->WorldRect(), (Rect{100, 10, 100, 80}));
  spread->SetPosition({50, 50});
  EXPECT_EQ(spread->WorldRect(), (Rect{0, 10, 100, 80}));
}

struct Label : Component {
  std::string text;
  Ref<Node> icon;
  std::string iconAtWake;
  void CopyFrom(const Component& other) override {
    text = static_cast<const Label&>(other).text;
    icon = node->Find("icon");
  }
  void OnWake() override { iconAtWake = icon ? icon->name : "none"; }
};

TEST_F(Tree, ACopyTakesOverAllAndWakesWhenItIsWhole) {
  Node* row = Node::Create("row");
  row->SetActive(false);
  row->Place({1, 2}, {3, 4});
  row->Add<Label>()->text = "5,000";
  row->Get<Label>()->SetEnabled(false);
  Node::Create("icon", row)->SetActive(false);

  Node* copy = row->Copy();
  EXPECT_EQ(copy->name, "row(Clone)");
  EXPECT_EQ(copy->Parent(), nullptr);
  EXPECT_FALSE(copy->ActiveSelf());
  EXPECT_EQ(copy->sizeDelta, Vec2(3, 4));
  EXPECT_FALSE(copy->Find("icon")->ActiveSelf());
  Label* label = copy->Get<Label>();
  EXPECT_EQ(label->text, "5,000");
  EXPECT_FALSE(label->Enabled());
  EXPECT_EQ(label->iconAtWake, "");
  copy->SetActive(true);
  EXPECT_EQ(label->iconAtWake, "icon");
  EXPECT_EQ(engine.NodeCount(), 4u);
}

TEST_F(Tree, ScenesTakeTheirNodesWithThemExceptKeptOnes) {
  Scene* lobby = Scene::Create("lobby");
  Scene::SetActive(lobby);
  Ref<Node> tile = Node::Create("tile");
  Ref<Node> music = Node::Create("music");
  Node::Create("player", music.Get())->KeepAcrossScenes();
  EXPECT_EQ(tile->InScene(), lobby);
  lobby->Destroy();
  EXPECT_FALSE(tile);
  ASSERT_TRUE(music);
  EXPECT_EQ(music->InScene(), Scene::All().front());
  EXPECT_EQ(Scene::Find("lobby"), nullptr);
  EXPECT_EQ(Node::Create("next")->InScene(), Scene::Active());
}

}  // namespace
