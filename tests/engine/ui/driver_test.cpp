#include "engine/driver.h"

#include <filesystem>

#include "engine/tween.h"
#include "engine/ui.h"
#include "world.h"

namespace {

using testing::HasSubstr;

struct Driving : World {
  Node* canvas = AddCanvas("Game");
  Driver player;

  std::string Run(std::string_view line) {
    std::string printed;
    try {
      const bool on = player.Run(line, [&](const std::string& text) { printed += text; });
      return on ? printed : "quit";
    } catch (const DriveFailure& failure) {
      return "failed: " + failure.reason;
    }
  }
  Node* Panel(const char* name, Vec2 at) {
    Image* panel = AddPanel(canvas, name, {300, 300});
    panel->node->anchoredPosition = at;
    return panel->node;
  }
};

TEST_F(Driving, CommandsSayWhatIsWrong) {
  AddButton(Panel("Shop", {}), "buy", {200, 80})->SetInteractable(false);
  AddText(canvas, "coins", {100, 40}, "12")->node->anchoredPosition = {0, 400};
  AddInputField(canvas, "name", {300, 60})->node->anchoredPosition = {0, -400};
  AddButton(canvas, "far", {50, 50})->node->anchoredPosition = {3000, 0};
  struct Case {
    const char *line, *answer;
  };
  const Case kCases[] = {
      {"", ""},
      {"  # tap nothing", ""},
      {"wait 0.5", ""},
      {"print coins", "coins: 12\n"},
      {"expect coins 12", ""},
      {"expect coins 13", R"(failed: "coins" shows "12", not "13")"},
      {"expect nothing 13", R"(failed: "nothing" is not to be seen)"},
      {"expect conis 13", R"(failed: "conis" is not to be seen, but "coins" is)"},
      {"print Shop/sell", R"(failed: "Shop/sell" is not to be seen. The buttons there: buy)"},
      {"tap buy", R"(failed: "buy" is switched off)"},
      {"tap far", R"(failed: "far" is out of sight)"},
      {"until gift 2", R"(failed: "gift" did not appear)"},
      {"gone Shop 2", R"(failed: "Shop" is still there)"},
      {"type coins 5", R"(failed: "coins" takes no text)"},
      {"type name Somebody Else", ""},
      {"type name Me", ""},
      {"print name", "name: Me\n"},
      {"wait soon", R"(failed: "soon" is no number)"},
      {"drag coins 5", "failed: it lacks the way up"},
      {"dance", "failed: there is no such command"},
      {"shot /nowhere/my pictures/a.png", "failed: the picture /nowhere/my pictures/a.png could not be written"},
      {"quit", "quit"},
  };
  for (const Case& c : kCases) EXPECT_EQ(Run(c.line), c.answer) << c.line;
}

TEST_F(Driving, AFailureNamesTheTestsLineAndTheCondition) {
  const auto failure = [](const auto& step) -> std::string {
    try {
      step();
    } catch (const DriveFailure& failed) {
      return failed.what();
    }
    return "no failure";
  };
  const auto lineAbove = [](TestLine line = TestLine::current()) {
    return "driver_test.cpp:" + std::to_string(line.line() - 1) + ": ";
  };
  std::string told = failure([&] { player.Until([] { return 1 > 2; }, 0.1); });
  EXPECT_THAT(told, HasSubstr(lineAbove() + "waited in vain: "));
  EXPECT_THAT(told, HasSubstr("return 1 > 2;"));
  const auto helper = [&](TestLine line = TestLine::current()) {
    const CalledFrom caller(line);
    player.Until("gift", 0.1);
  };
  told = failure([&] { helper(); });
  EXPECT_THAT(told, HasSubstr(lineAbove() + "\"gift\" did not appear (")) << "not the helper's own line";
}

TEST_F(Driving, ATapMeansTheElementThatNothingCovers) {
  Node* below = Panel("Below", {});
  AddButton(below, "ok", {100, 50})->Click(Teller("below"));
  Node* above = Panel("Above", {});
  AddButton(above, "ok", {100, 50})->Click(Teller("above"));
  player.Tap("ok");
  player.Tap("Above/ok");
  EXPECT_THAT(TakeLog(), testing::ElementsAre("above", "above"));
  EXPECT_EQ(Run("tap Below/ok"), R"(failed: "Below/ok" is covered by Game/Above/ok)");
}

TEST_F(Driving, ATapWaitsUntilItCanBeDone) {
  Node* shop = Panel("Shop", {});
  Button* buy = AddButton(shop, "buy", {200, 80});
  buy->Click(Teller("bought"));
  shop->SetActive(false);
  Delayed(1, [=] { shop->SetActive(true); });
  buy->SetInteractable(false);
  Delayed(2, [=] { buy->SetInteractable(true); });
  player.Tap("buy");
  EXPECT_THAT(TakeLog(), testing::ElementsAre("bought"));
  EXPECT_NEAR(Time::Now(), 2, 0.1);
}

TEST_F(Driving, ATapScrollsToAHiddenRow) {
  ScrollView* list = AddScrollView(canvas, "list", {400, 400});
  list->content->Add<VerticalLayout>();
  list->content->Add<ContentFitter>();
  for (int i = 0; i < 30; ++i) {
    const std::string name = "row" + std::to_string(i);
    AddButton(list->content.Get(), name, {380, 80})->Click(Teller(name));
  }
  for (const char* row : {"row25", "row2", "row29", "row0"}) player.Tap(row);
  EXPECT_THAT(TakeLog(), testing::ElementsAre("row25", "row2", "row29", "row0"));
}

// `player.Tap` first scrolls to the wanted row. This list hides rows outside of its view, which makes them harder to
// find.
TEST_F(Driving, ATapScrollsOnWhenTheListHidesItsGoal) {
  ScrollView* list = AddScrollView(canvas, "list", {400, 400});
  Node& content = *list->content;
  content.SetHeight(3000);
  for (int i = 0; i < 30; ++i) {
    const std::string name = "row" + std::to_string(i);
    Button* const row = AddButton(&content, name, {380, 80});
    row->Click(Teller(name));
    row->node->anchorMin = row->node->anchorMax = {0.5F, 1};
    row->node->anchoredPosition = {0, -50 - 100 * float(i)};
  }
  list->onChange.Add(*list, [&](Vec2) {
    for (Node* const row : content.Children()) row->SetActive(row->WorldRect().Overlaps(content.Parent()->WorldRect()));
  });
  player.Tap("row29");
  player.Tap("row12");  // the driver doesn't know where this hidden row is, so it has to scroll in both directions
  EXPECT_THAT(TakeLog(), testing::ElementsAre("row29", "row12"));
}

TEST_F(Driving, TheTreeShowsWhatAPlayerSees) {
  Node* shop = Panel("Shop", {0, 100});
  AddButton(shop, "buy", {200, 80}, "Buy now")->SetInteractable(false);
  AddToggle(shop, "sound", {60, 60})->SetOn(true);
  AddText(shop, "hidden", {10, 10}, "x")->node->SetActive(false);
  EXPECT_EQ(player.Tree("Shop"),
            "Shop  Image  210,530 300x300\n"
            "  buy  Button (switched off)  260,640 200x80\n"
            "    Text  Text \"Buy now\"  274,645 171x64\n"
            "  sound  Toggle on  330,650 60x60\n"
            "    Box  Image  330,650 60x60\n"
            "      Mark  Image  336,656 48x48\n");
  EXPECT_THAT(player.Tree(), HasSubstr("\n  Shop"));
}

}  // namespace
