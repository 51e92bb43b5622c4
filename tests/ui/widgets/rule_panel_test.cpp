#include "../panel_fixture.h"
#include "api/panels/features.h"
#include "api/quest.h"
#include "engine/templates.h"
#include "engine/ui.h"
#include "ui/widgets/ui_common_rule.h"

namespace {

struct RulePanel : PanelFixture {
  RulePanel() {
    Templates::Add("UIQuestCollectRule", [](Node& panel) {
      Node* const root = Node::Create("GameObject", &panel);
      for (const char* name : {"Left", "Back", "Right"}) AddButton(root, name, {90, 90});
      for (const char* name : {"Rule1", "picture", "secondRule", "Rule3"}) Node::Create(name, root);
      Node* const points = Node::Create("Points", root);
      for (int i = 3; i > 0; --i) Node::Create("Light", Node::Create("Point" + std::to_string(i), points));
      panel.Add<UICommonRule>();
    });
  }
  // Returns the names of the visible pages, page marks and buttons.
  static std::string Shown() {
    std::string shown;
    const Node& root = *UIKit::Root().node->FindDeep("GameObject");
    for (const Node* child : root.Children())
      if (child->ActiveSelf() && child->name != "Points" && child->name != "picture") shown += child->name + " ";
    for (const Node* point : root.Find("Points")->Children())
      if (point->Child(0)->ActiveSelf()) shown += point->name;
    return shown;
  }
};

TEST_F(RulePanel, OpensAtItsPage) {
  for (const auto& [page, shown] : {std::pair(0, "Back Right Rule1 Point1"),
                                    {2, "Left Back Rule3 Point3"},
                                    {5, "Back Right Rule1 Point1"},
                                    {-1, "Left Back Rule3 Point3"}}) {
    LayerManager::OpenPanel(LayerID::UIQuestCollectRule, UICommonRuleData{.page = page});
    EXPECT_EQ(Shown(), shown) << "page " << page;
    GameApp::Interface().SendEvent<CloseQuestChapterEvent>();
    Run(0.5);
    EXPECT_EQ(Open(), "");
  }
  LayerManager::OpenPanel(LayerID::UIQuestCollectRule);
  UIKit::Root().node->FindDeep("Right")->Get<Button>()->FireClick();
  EXPECT_EQ(Shown(), "Left Back Right secondRule Point2");
  UIKit::Root().node->FindDeep("Back")->Get<Button>()->FireClick();
  Run(0.5);
  EXPECT_EQ(Open(), "");
}

}  // namespace
