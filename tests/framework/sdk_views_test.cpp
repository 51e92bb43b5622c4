#include "framework/views/sdk_views.h"

#include "../engine/world.h"
#include "engine/stand_ins.h"
#include "framework/managers/game_object_manager.h"
#include "framework/managers/pool_manager.h"
#include "framework/views/alert_box_mini.h"

namespace {

struct SdkViews : World {
  void Run(double seconds) { engine.RunFor(seconds); }
};

class Shop : public SceneViewBehaviour {
 public:
  Shop() {
    Handle("OnClick_Buy", [](Node& button) { Tell("buy " + button.name); });
    Handle("OnClick_Close", [this](Node&) { node->DestroyLater(); });
  }
  using SceneViewBehaviour::AddListenerEvent;
};

TEST_F(SdkViews, ButtonsFindTheirHandlersByName) {
  Node* const canvas = AddCanvas("canvas");
  Node* const shop = Node::Create("shop", canvas);
  const auto button = [&](const char* name, Node* parent) { return AddImage(parent, name, {100, 60})->node; };
  Node* const buy = button("z_ui_btnBuy#coin#Buy", shop);
  Node* const unnamed = button("z_ui_btnShop", shop);
  Node* const other = button("btn_ok#Buy", shop);
  Node* const own = AddButton(shop, "z_ui_btn#Buy", {100, 60})->node;
  Node* const hidden = Node::Create("hidden", shop);
  hidden->SetActive(false);
  Node* const late = button("z_ui_btn#Close", hidden);
  Shop* const view = shop->Add<Shop>();
  UIButtonManager::Instance().AddListenerByRoot(*Node::Create("second", canvas)->Add<Shop>(), *buy);

  EXPECT_FALSE(unnamed->Get<Button>() || other->Get<Button>() || late->Get<Button>());
  EXPECT_FALSE(own->Get<UIButton>());
  buy->Get<UIButton>()->OnPointerDown({});
  EXPECT_EQ(buy->scale.x, 0.9F);
  buy->Get<UIButton>()->OnPointerUp({});
  EXPECT_EQ(buy->scale.x, 1);
  buy->Get<UIButton>()->OnPointerClick({});
  EXPECT_EQ(TakeLog(), (std::vector<std::string>{"buy z_ui_btnBuy#coin#Buy", "buy z_ui_btnBuy#coin#Buy"}));

  hidden->SetActive(true);
  UIButtonManager::Instance().AddListenerByScene(*view);
  late->Get<UIButton>()->OnPointerClick({});
  Run(0.1);
  EXPECT_EQ(GameObjectManager::Instance().Find("canvas/shop"), nullptr);
}

TEST_F(SdkViews, EventsEndWithTheirView) {
  Node* const shop = Node::Create("shop");
  Shop* const view = shop->Add<Shop>();
  view->AddListenerEvent("a", [](const std::any&) { Tell("a"); });
  view->AddListenerEvent("b", [](const std::any&) { Tell("b"); });
  EventManager::Instance().DispatchEvent("a");
  shop->DestroyLater();
  Run(0.1);
  EventManager::Instance().DispatchEvent("a");
  EventManager::Instance().DispatchEvent("b");
  EXPECT_EQ(TakeLog(), std::vector<std::string>{"a"});
}

TEST_F(SdkViews, VariablesComeByNameAndKind) {
  Variables variables;
  Node* const coins = Node::Create("coins");
  variables.Add("coins", Ref<Object>(coins));
  variables.Add("price", "250");
  variables.Add("price", "9");
  variables.Add("title", "Big shop");
  EXPECT_EQ(variables.Get<Node>("coins"), coins);
  EXPECT_EQ(variables.Get<int>("price"), 250);
  EXPECT_EQ(variables.Get<std::string>("title"), "Big shop");
  EXPECT_EQ(variables.Get<Node>("price"), nullptr);
  EXPECT_EQ(variables.Get<int>("none"), 0);
}

TEST_F(SdkViews, AlertBoxesMoveUpAndGo) {
  const auto heights = [] {
    std::vector<int> all;
    for (const auto* const box : GameObjectManager::Instance().FindObjectsOfType<AlertBoxMini>())
      all.push_back(int(std::lround(box->node->Find("Canvas/Content")->Position().y)));
    return all;
  };
  UseStandIns();
  AlertBoxMini::Show("恭喜获得🎰🎰x");
  const auto* const first = GameObjectManager::Instance().FindObjectOfType<AlertBoxMini>();
  ASSERT_TRUE(first) << (failures.empty() ? "" : failures.front());
  EXPECT_EQ(first->node->Find("Canvas/Content/Image")->Size().x, 9 * 22 + 20);
  Run(0.8);
  AlertBoxMini::Show("");
  Run(0.8);
  AlertBoxMini::Show("third");
  Run(0.6);
  EXPECT_EQ(heights(), (std::vector<int>{110, 55, 0}));
  Run(2.2);
  EXPECT_TRUE(heights().empty());
  EXPECT_TRUE(failures.empty()) << failures.front();
}

struct Coin : BasePool {
  void On_Reuse(Node&) override { Tell("taken"); }
  void On_Recycle() override { Tell("back"); }
};

TEST_F(SdkViews, APoolHandsItsIdleCopiesOutAgain) {
  PoolManager& pools = PoolManager::Instance();
  Node* const coin = Node::Create("coin");
  Node& first = pools.GetObj<Coin>(*coin);
  EXPECT_TRUE(pools.RecycleGO(nullptr, &first));
  EXPECT_FALSE(first.Active());
  EXPECT_EQ(&pools.GetObj<Coin>(*coin), &first);
  EXPECT_TRUE(first.Active());
  EXPECT_NE(&pools.GetObj<Coin>(*coin), &first);
  EXPECT_FALSE(pools.RecycleGO(nullptr, coin));
  const std::vector<std::string> story = TakeLog();
  EXPECT_EQ(std::ranges::count(story, "back"), 1);
}

}  // namespace
