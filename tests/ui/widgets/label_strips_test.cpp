#include "../../null_parts.h"
#include "../panel_fixture.h"
#include "api/rank.h"
#include "engine/driver.h"
#include "engine/ui.h"
#include "ui/widgets/label_helper_top.h"
#include "ui/widgets/scroll_v_comp.h"

namespace {

struct Strips : PanelFixture {
  Node* screen = AddCanvas("screen");

  static Node* Part(Node* parent, const std::string& name, std::initializer_list<const char*> below = {}) {
    Node* const part = Node::Create(name, parent);
    for (const char* child : below) Node::Create(child, part);
    return part;
  }
  template <class Strip>
  Strip& Make(int tabs, int dots) {
    Node* const root = Part(screen, "strip");
    root->SetActive(false);
    Node* const list = Part(root, "Static");
    for (int i = 0; i < tabs; ++i) Part(list, "tab" + std::to_string(i), {"Active"});
    Node* const points = Part(root, "Points");
    for (int i = 1; i <= dots; ++i) Part(points, "Static" + std::to_string(i), {"Active"});
    Node* const column = Part(root, "point");
    for (int i = 0; i < dots; ++i) Part(column, "dot", {"lit"});
    for (const char* arrow : {"Left", "Right", "up", "down"}) Part(root, arrow)->Add<Button>();
    auto* const strip = root->Add<Strip>();
    root->SetActive(true);
    LabelObj actions;
    for (int i = 0; i < tabs; ++i) actions.labelClickActions.push_back([this, i] { story += std::to_string(i) + " "; });
    strip->InjectData(actions);
    return *strip;
  }
  static std::string Shown(const Node& list) {  // returns the index of each visible child, as one digit each
    std::string shown;
    for (const Node* child : list.Children())
      if (child->ActiveSelf()) shown += std::to_string(child->SiblingIndex());
    return shown;
  }
  static std::string Lit(const Node& dots) {
    std::string lit;
    for (const Node* dot : dots.Children())
      if (dot->Find("Active")->ActiveSelf()) lit += std::to_string(dot->SiblingIndex());
    return lit;
  }
  static float Opacity(const LabelStrip& strip, const char* arrow) {
    return strip.node->Find(arrow)->Get<CanvasGroup>()->alpha;
  }
  static void Press(const LabelStrip& strip, const char* arrow) { strip.node->Find(arrow)->Get<Button>()->FireClick(); }
};

TEST_F(Strips, MarkTheChosenTabAndRunItsAction) {
  auto& strip = Make<LabelHelper>(3, 0);
  strip.staticLabel[2]->FireClick();
  EXPECT_EQ(TakeLog(), "2 ");
  EXPECT_EQ(std::ranges::count_if(strip.aliveLabel, [](const Ref<Node>& mark) { return mark->ActiveSelf(); }), 1);
  EXPECT_TRUE(strip.aliveLabel[2]->ActiveSelf());
  strip.InjectData(7);
  strip.PickLabel(3);
  EXPECT_EQ(TakeLog(), "");
  strip.InjectData(LabelObj{{[this] { story += "new "; }}});
  strip.staticLabel[0]->FireClick();
  strip.staticLabel[1]->FireClick();
  EXPECT_EQ(TakeLog(), "new ") << "new actions take the place of the old ones, and a tab may have none";
}

TEST_F(Strips, MakeTheTabsThatAScreenLacks) {
  struct Club : Component {
    Element<LabelHelper> tabs{*this, "tabs"};
    Element<ScrollVComp> members{*this, "members"};
  };
  auto& club = *Part(screen, "club")->Add<Club>();
  club.node->Fill();
  club.tabs->InjectData(LabelObj{{[this] { story += "members "; }, [this] { story += "chat "; }}, {"Members", "Chat"}});
  Run(0.05);
  Driver player;
  player.Tap("Tab2");
  EXPECT_EQ(TakeLog(), "chat ");
  EXPECT_EQ(player.Text("Tab1"), "Members");
  EXPECT_GT(club.members->GetViewNode()->Size().y, 200);
}

TEST_F(Strips, PageOverHiddenTabs) {
  auto& pager = Make<LabelHelperPoint>(4, 4);
  const Node &tabs = *pager.node->Find("Static"), &dots = *pager.node->Find("Points");
  EXPECT_EQ(Lit(dots), "0");
  pager.ControlLabel(1, false);
  pager.PickLabel(0);
  Press(pager, "Right");
  EXPECT_EQ(Shown(tabs), "2");
  EXPECT_EQ(Lit(dots), "2");
  EXPECT_EQ(Shown(dots), "023");
  EXPECT_EQ(Opacity(pager, "Right"), 1) << "one more follows";
  Press(pager, "Right");
  Press(pager, "Right");
  EXPECT_EQ(Shown(tabs), "3");
  EXPECT_EQ(Opacity(pager, "Right"), 0.5f);
  for (int i = 0; i < 5; ++i) Press(pager, "Left");
  EXPECT_EQ(Shown(tabs), "0");
  EXPECT_EQ(Opacity(pager, "Left"), 0.5f);
  EXPECT_EQ(TakeLog(), "0 2 3 2 0 ");

  for (int i : {2, 3}) pager.ControlLabel(i, false);
  EXPECT_FALSE(dots.ActiveSelf() || pager.node->Find("Left")->ActiveSelf()) << "nothing to page through";
  pager.PickLabel(2);
  EXPECT_TRUE(dots.ActiveSelf() && pager.node->Find("Left")->ActiveSelf());
  pager.ControlLabel(2, false, true);
  EXPECT_EQ(Shown(tabs), "0");
}

TEST_F(Strips, OfAMachineHaveTheGroupsTabWhileTheMatchRuns) {
  struct Activities : NullCLevelSystem {
    bool open = false;
    bool IsActiveOpen(CLevel) override { return open; }
  };
  auto& activities = *new Activities;
  GameApp::Interface().RegisterSystem<ICLevelSystem>(&activities);
  Hear<LabelHelperPickLabelEvent>([](const auto& event) { return "picked " + std::to_string(event.index); });
  auto& strip = Make<LabelHelper_Top>(3, 3);
  for (int i = 0; i < 5; ++i) strip.BtnClick(1);
  EXPECT_EQ(TakeLog(), "picked 1 1 picked 1 1 picked 1 1 picked 1 1 picked 1 1 ");
  EXPECT_EQ(Opacity(strip, "down"), 0.5f);
  activities.open = true;
  strip.FlushState();
  Press(strip, "down");
  EXPECT_EQ(Shown(*strip.node->Find("Static")), "2");
  strip.HideLabel(2);
  Press(strip, "up");
  EXPECT_EQ(Shown(*strip.node->Find("Static")), "0");
  EXPECT_EQ(Opacity(strip, "up"), 0.5f);
}

}  // namespace
