#include "framework/ui_kit.h"

#include <gtest/gtest.h>

#include "engine/device.h"
#include "engine/frame.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/time.h"
#include "engine/ui.h"

namespace {

std::string story;
std::string TakeLog() { return std::exchange(story, {}); }

struct UINoteData : UIPanelData {
  std::string text = "-";
};
struct UILongNoteData : UINoteData {
  int lines = 2;
};

class UINote : public UIPanel {
 public:
  bool fails = false;
  void Tell(const char* what) { story += what; }

 protected:
  void OnInit() override { story += "init " + Data<UINoteData>()->text + " "; }
  void OnOpen() override {
    const std::string text = Data<UINoteData>()->text;
    story += "open " + text + " ";
    if (text == "bad") throw std::runtime_error("bad note");
    if (text == "brief") CloseSelf();
  }
  void OnShow() override { story += "show "; }
  void OnHide() override { story += "hide "; }
  void OnClose() override {
    story += UIKit::Stack().Countain(*this) ? "park " : "close ";
    if (fails) throw std::runtime_error("cannot close");
  }
};
class UIOther : public UIPanel {};

struct Plain : Template {
  explicit Plain(const std::string& of) { name = of; }
  Node* Instantiate(Node* parent) const override {
    Node* node = Node::Create(name, parent);
    if (name == "ByName") node->Add<UIOther>();
    return node;
  }
};

class Templated final : public IPanelLoader {
 public:
  static inline int alive = 0;
  Templated() { ++alive; }
  ~Templated() override { --alive; }
  AssetRef<Template> LoadPanelPrefab(const PanelInfo& panel) override {
    if (panel.GameObjName == "missing") return nullptr;
    return std::make_shared<Plain>(panel.GameObjName);
  }
  Task<AssetRef<Template>> LoadPanelPrefabAsync(PanelInfo panel) override {
    co_await NextFrame();
    co_return LoadPanelPrefab(panel);
  }
};

struct Panels : testing::Test {
  Engine engine;
  Panels() {
    UIKit::SetPanelLoader([] { return std::make_unique<Templated>(); });
    UIKit::Root();
  }
  ~Panels() override { UIKit::CloseAllPanel(); }
};

TEST_F(Panels, AnOpenPanelIsUsedAgainAndCloseTakesTheLastOne) {
  const Ref<UINote> note = UIKit::OpenPanel<UINote>(UILevel::PopUI, UINoteData{.text = "a"});
  EXPECT_EQ(note->node->Parent(), UIKit::Root().PopUI.Get());
  EXPECT_EQ(UIKit::OpenPanel<UINote>(UILevel::Toast, UILongNoteData{{.text = "b"}}), note);
  EXPECT_EQ(note->node->Parent(), UIKit::Root().ToastUI.Get());
  EXPECT_EQ(TakeLog(), "init a open a show open b show ");
  const Ref<UINote> second = UIKit::OpenPanel<UINote>(PanelOpenType::Multiple);
  EXPECT_EQ(UIKit::GetPanel<UINote>(), note);
  EXPECT_EQ(UIKit::GetPanel("UINote"), note);
  TakeLog();
  UIKit::ClosePanel<UINote>();
  EXPECT_EQ(second->State(), PanelState::Closed);
  EXPECT_EQ(Templated::alive, 1);
  engine.RunFrame(0.02);
  EXPECT_FALSE(second);
  UIKit::HidePanel<UINote>();
  EXPECT_FALSE(note->node->ActiveSelf());
  UIKit::ClosePanel("UINote");
  EXPECT_FALSE(UIKit::GetPanel<UINote>());
  UIKit::ClosePanel<UINote>();
  EXPECT_EQ(TakeLog(), "hide close hide hide close ");
  EXPECT_EQ(Templated::alive, 0);
}

TEST_F(Panels, AParkedPanelComesBackWithItsLastData) {
  UIKit::OpenPanel<UINote>(UILevel::System, UINoteData{.text = "a"});
  const Ref<UINote> other = UIKit::OpenPanel<UINote>(PanelOpenType::Multiple, UILevel::Toast, UINoteData{.text = "b"});
  other->Tell("| ");
  UIKit::OpenPanel<UIOther>();
  TakeLog();
  UIKit::Stack().Push(5, other.Get());
  EXPECT_EQ(TakeLog(), "hide park ");
  UIKit::ClosePanel<UINote>();
  EXPECT_EQ(TakeLog(), "hide close ");
  const auto back = UIKit::Stack().PopKey();
  EXPECT_EQ(back->index, 5);
  EXPECT_EQ(back->panel->Info()->Level, UILevel::Toast);
  EXPECT_EQ(TakeLog(), "init b open b show ");
  EXPECT_FALSE(UIKit::Stack().PopKey());
  UIKit::Stack().Push(0, back->panel.Get());
  UIKit::Back("");
  EXPECT_TRUE(UIKit::GetPanel<UINote>());
}

TEST_F(Panels, AFailedPanelLeavesNothingBehind) {
  EXPECT_THROW(UIKit::OpenPanel("missing"), std::runtime_error);
  EXPECT_THROW(UIKit::OpenPanel("NoPanelOnIt"), std::runtime_error);
  EXPECT_THROW(UIKit::OpenPanel<UINote>(UILevel::System, UINoteData{.text = "bad"}), std::runtime_error);
  EXPECT_TRUE(UIKit::Table().empty());
  TakeLog();
  const Ref<UINote> note = UIKit::OpenPanel<UINote>();
  note->fails = true;
  UIKit::ClosePanel<UINote>();
  EXPECT_TRUE(UIKit::Table().empty());
  UIKit::OpenPanel<UINote>(UILevel::System, UINoteData{.text = "brief"});
  EXPECT_EQ(TakeLog(), "init - open - show hide close init brief open brief hide close ");
  engine.RunFrame(0.02);
  EXPECT_EQ(UIKit::Root().SystemUI->ChildCount(), 0);
  EXPECT_EQ(Templated::alive, 0);
  EXPECT_TRUE(dynamic_cast<UIOther*>(UIKit::OpenPanel("ByName").Get()));
}

TEST_F(Panels, DataOfAnotherTypeIsReported) {
  struct UIOtherData : UIPanelData {};
  std::string errors;
  SetLogHook([&](LogLevel, const std::string& text, const std::string&) { errors += text; });
  UIKit::OpenPanel<UINote>(UILevel::System, UILongNoteData{});
  UIKit::CloseAllPanel();
  UIKit::OpenPanel<UINote>();
  UIKit::CloseAllPanel();
  EXPECT_EQ(errors, "");
  UIKit::OpenPanel<UINote>(UILevel::System, UIOtherData{});
  SetLogHook({});
  EXPECT_TRUE(errors.starts_with("UINote needs UINoteData, but was opened with other data")) << errors;
  TakeLog();
}

TEST_F(Panels, APanelThatOpensWhileAnotherClosesIsNew) {
  const Ref<UINote> first = UIKit::OpenPanel<UINote>();
  Ref<UINote> next;
  first->OnClosed([&] { next = UIKit::OpenPanel<UINote>(UILevel::Common, UINoteData{.text = "next"}); });
  first->CloseSelf();
  engine.RunFrame(0.02);
  EXPECT_FALSE(first);
  EXPECT_EQ(UIKit::GetPanel<UINote>(), next);
  EXPECT_EQ(next->State(), PanelState::Opening);
}

Task<> OpenSlowly(Ref<UINote>& opened) { opened = co_await UIKit::OpenPanelAsync<UINote>(UILevel::Toast); }

TEST_F(Panels, ASlowAndAQuickOpenLeadToTheSamePanel) {
  Ref<UINote> slow;
  OpenSlowly(slow).Detach();
  EXPECT_FALSE(slow);
  const Ref<UINote> quick = UIKit::OpenPanel<UINote>();
  engine.RunFrame(0.02);
  engine.RunFrame(0.02);
  EXPECT_TRUE(slow);
  EXPECT_EQ(slow, quick);
  EXPECT_EQ(UIKit::Table().size(), 1u);
}

TEST_F(Panels, TheScreenSaysHowMuchTallerItIsThanTheDesign) {
  struct Row {
    int width, height;
    bool taller;
    float more;
  };
  for (const Row& row : {Row{1080, 2400, true, 40}, Row{1080, 2340, false, 0}, Row{720, 1280, false, 0}}) {
    Device().screenWidth = row.width, Device().screenHeight = row.height;
    UIRoot& root = *Node::Create("Root")->Add<UIRoot>();
    EXPECT_EQ(root.IsMoreHeight(720, 1560, true), row.taller) << row.height;
    root.SetResolution(720, 1560, row.taller ? 0 : 1);
    EXPECT_NEAR(root.GetMoreHeight(), row.more, 0.01) << row.height;
    EXPECT_NEAR(root.GetVisibleSize().width / root.GetVisibleSize().height, float(row.width) / row.height, 0.001);
  }
}

TEST_F(Panels, OnAWideScreenButtonsStayNearAndBackdropsReachItsEdges) {
  const DeviceFacts before = Device();
  Device().screenWidth = 2400, Device().screenHeight = 1080;
  UIKit::Root().SetResolution(720, 1560, 1);
  engine.RunFrame(0.02);
  Node* const panel = UIKit::OpenPanel<UINote>()->node;
  AddImage(panel, "backdrop", {})->node->Fill();
  Node* const button = AddImage(panel, "button", {100, 100})->node;
  button->anchorMin = button->anchorMax = button->pivot = {1, 0.5f};
  const auto at = [&](float x) { return Input::At(Input::WorldToScreen({x, 0}))->name; };
  EXPECT_EQ(at(350), "button");
  EXPECT_EQ(at(370), "backdrop");
  EXPECT_EQ(Input::At({2399, 540})->name, "backdrop");
  EXPECT_EQ(Input::At({1, 540})->name, "backdrop");
  Device() = before;
}

TEST_F(Panels, TheInterfaceIsDrawnOverTheMainCameraAndOutlivesIt) {
  UIRoot& root = UIKit::Root();
  Camera* const own = root.Camera();
  Camera* const main = Node::Create("Main")->Add<Camera>();
  root.UpdateMainCamera(main);
  root.UpdateMainCamera(main);
  EXPECT_EQ(main->stack, std::vector<Ref<Camera>>{own});
  UIRootTop& top = UIRootTop::Instance();
  EXPECT_EQ(main->stack.back(), Ref<Camera>(top.Camera()));
  UIRootTop::Remove();
  main->node->Destroy();
  engine.RunFrame(0.02);
  EXPECT_EQ(own->role, Camera::Role::Base);
  EXPECT_EQ(root.MainCamera(), own);
}

}  // namespace
