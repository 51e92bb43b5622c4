// Checks the automatic layout of panels that have no layout file.

#include <gtest/gtest.h>

#include <regex>

#include "api/game_app.h"
#include "engine/device.h"
#include "engine/driver.h"
#include "engine/stand_ins.h"
#include "engine/templates.h"
#include "engine/ui/screen.h"
#include "engine/world.h"

namespace {

constexpr const char* kNumber = "1,234";  // text for all fields that the game would fill in

struct RulePanels : World {
  Driver player;
  Node* canvas = AddCanvas("Screen");
  RulePanels() {
    UseStandIns();
    GameApp::Interface();  // registers the panels
  }

  static std::set<std::string> Names() {
    std::istringstream catalogue(Templates::Catalogue());
    std::set<std::string> names;
    for (std::string line; std::getline(catalogue, line);) names.insert(line.substr(0, line.find(' ')));
    return names;
  }
  static bool IsWithin(const Rect& part, const Rect& whole) {
    return part.x >= whole.x && part.Right() <= whole.Right() && part.y >= whole.y && part.Top() <= whole.Top();
  }
  void Check(Node& panel) {
    const Rect screen = canvas->WorldRect();
    std::vector<Text*> texts = panel.GetAllBelow<Text>();
    std::erase_if(texts, [](Text* text) { return text->GetText() == " " || text->node->GetAbove<InputField>(); });
    for (std::size_t i = 0; i < texts.size(); ++i) {
      const std::string& shown = texts[i]->GetText();
      const Rect at = texts[i]->node->WorldRect();
      EXPECT_FALSE(std::regex_search(shown, std::regex("_|\\b(btn|txt|lbl|img|ui)\\b", std::regex::icase))) << shown;
      const std::string seen = std::regex_replace(shown, std::regex("<[^>]*>"), "");  // without colour tags
      EXPECT_EQ(texts[i]->VisibleCharacters(), int(seen.size())) << shown;
      EXPECT_TRUE(IsWithin(at, screen)) << shown;
      if (Node* const caption = texts[i]->node->Find("Caption"); caption && shown == kNumber)
        EXPECT_NE(caption->Get<Text>()->GetText(), "") << texts[i]->node->name;
      for (std::size_t other = 0; other < i; ++other)
        EXPECT_TRUE(texts[i]->node->IsBelow(texts[other]->node) || !at.Overlaps(texts[other]->node->WorldRect()))
            << shown << " lies on " << texts[other]->GetText();
    }
    Node* const frame = panel.Find("Panel");
    for (Button* button : panel.GetAllBelow<Button>())
      if (const Rect at = button->node->WorldRect(); frame && at.Top() > frame->WorldRect().Top()) {
        EXPECT_TRUE(IsWithin(at, screen) && at.Right() > frame->WorldRect().Right()) << "the close button's place";
      }
  }
};

TEST_F(RulePanels, CanBeReadOnEveryScreen) {
  const struct {
    int width, height;
    float match;
  } screens[] = {{1080, 2400, 0}, {1200, 1600, 1}, {720, 1280, 1}};
  auto* scaler = canvas->GetOrAdd<CanvasScaler>();
  for (const auto& screen : screens) {
    Device().screenWidth = screen.width, Device().screenHeight = screen.height;
    scaler->SetReference({720, 1560}, screen.match);
    for (const std::string& name : Names()) {
      SCOPED_TRACE(name + " " + std::to_string(screen.height));
      const Ref<Node> panel = Templates::StandIn(name)->Instantiate(canvas);
      engine.RunFrame(1.0 / 60);
      if (!panel) continue;  // some panels close at once if they have nothing to show
      for (Text* text : panel->GetAllBelow<Text>())
        if (text->GetText().empty() && text->node->name != "Caption") text->SetText(kNumber);
      engine.RunFrame(1.0 / 60);
      Check(*panel);
      if (std::getenv("SHOTS")) player.Shot(std::getenv("SHOTS") + ("/" + name) + ".png");
      panel->Destroy();
    }
  }
}

}  // namespace
