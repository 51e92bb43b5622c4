#include "engine/templates.h"

#include <filesystem>

#include "engine/device.h"
#include "engine/driver.h"
#include "engine/effects.h"
#include "engine/folders.h"
#include "engine/stand_ins.h"
#include "world.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct Row : Component {
  Element<Text> lName{*this, "lName"};
  Element<Image> icon{*this, "icon"};
};

struct Shop : Component {
  Element<Button> btn_close{*this, "btn_close"}, btnBuy{*this, "btnBuy"};
  Element<Text> coins{*this, "top/lCoins"};
  Elements<Image> stars{*this, "star{}", 3, 1};
  Element<Node> content{*this, "Content"};  // the node with the list's rows
  Element<ScrollView> list{*this, "list"};
  Prototype<Row> pbRow{*this, "pbRow"};
  Element<Row> best{*this, "best"};
  Element<CanvasGroup> group{*this};

  void OnWake() override {
    btnBuy->Click(Teller("buy"));
    for (int i = 0; i < 3; ++i) pbRow.Make(list->content.Get())->lName->SetText("row " + std::to_string(i));
    best->lName->SetText("best");
    group->SetAlpha(1);
  }
};

struct Screens : World {
  Node* canvas = AddCanvas("Game");
  Driver player;
  Screens() { UseStandIns(); }
};

TEST_F(Screens, AnUnknownScreenIsLaidOutFromItsDeclarationsAndWorks) {
  Templates::Add<Shop>("UIShop");
  Node* shop = Resources::Load<Template>("UI/UIShop")->Instantiate(canvas);
  EXPECT_EQ(shop->name, "UIShop");
  player.Tap("btnBuy");
  EXPECT_THAT(TakeLog(), ElementsAre("buy"));
  EXPECT_EQ(player.Text("best"), "best");
  EXPECT_EQ(player.Text("list/lName"), "row 0");
  EXPECT_FALSE(player.Sees("pbRow/lCoins"));
  auto* view = shop->Get<Shop>();
  EXPECT_EQ(view->coins->node->Parent()->name, "top");
  EXPECT_EQ(view->content.Get(), view->list->content.Get());
  // Each row must be below the row before it.
  std::span<Node* const> rows = view->list->content->Children();
  EXPECT_LT(rows[1]->WorldRect().Top(), rows[0]->WorldRect().Bottom() + 0.1f);
  EXPECT_THAT(Templates::Catalogue(), HasSubstr("UIShop top/lCoins Text\n"));
}

TEST_F(Screens, MissingElementsAreAddedAndLostOnesReported) {
  Node* screen = Node::Create("UIShop", canvas);
  screen->Fill();
  Button* buy = AddButton(screen, "btnBuy", {300, 80});
  AddImage(screen, "btn_close", {80, 80});  // a plain image; the screen must turn it into a button
  auto* shop = screen->Add<Shop>();
  EXPECT_EQ(shop->btnBuy.Get(), buy);
  EXPECT_EQ(shop->btn_close->node->Parent(), screen);
  EXPECT_TRUE(shop->stars[2]);
  shop->stars[2]->node->Destroy();
  EXPECT_FALSE(shop->stars[2]);
  try {
    shop->stars[2]->SetAlpha(1);
    FAIL();
  } catch (const MissingElement& error) {
    EXPECT_STREQ(error.what(), "UIShop has no element star3 (Image)");
  }
}

// --- Screens without a layout file. Code arranges their elements, which must fit on screens of all sizes. ---

struct Plan {
  int texts = 0, buttons = 0, images = 0, toggles = 0, sliders = 0, fields = 0, lists = 0, rows = 0;
};
struct Planned : Component {
  static inline Plan plan;
  Elements<Text> texts{*this, "lSomeValue{}", plan.texts, 1};
  Elements<Button> buttons{*this, "btnChoice{}", plan.buttons, 1};
  Elements<Image> images{*this, "icon{}", plan.images, 1};
  Elements<Toggle> toggles{*this, "tgSwitch{}", plan.toggles, 1};
  Elements<Slider> sliders{*this, "volume{}", plan.sliders, 1};
  Elements<InputField> fields{*this, "entry{}", plan.fields, 1};
  Elements<ScrollView> lists{*this, "list{}", plan.lists, 1};
  Elements<Row> rows{*this, "player{}", plan.rows, 1};
  Element<Button> btnClose{*this, "btnClose"};
  Element<Text> title{*this, "title"};
};

TEST_F(Screens, NothingOverlapsAndNothingIsCutOff) {
  const Plan kPlans[] = {{},
                         {.texts = 1, .buttons = 2},
                         {.texts = 2, .buttons = 3, .images = 1},
                         {.texts = 5, .buttons = 3, .toggles = 2, .fields = 2},
                         {.texts = 3, .buttons = 3, .images = 3},
                         {.buttons = 1, .lists = 1, .rows = 1},
                         {.texts = 4, .buttons = 4, .images = 2, .rows = 5},
                         {.texts = 12, .buttons = 10, .images = 8, .toggles = 4, .sliders = 2, .fields = 2, .lists = 1},
                         {.texts = 45, .buttons = 40, .images = 30, .rows = 12}};
  for (const Plan& plan : kPlans) {
    Planned::plan = plan;
    Node* screen = Node::Create("UIPlanned", canvas);
    screen->Fill();
    auto* view = screen->Add<Planned>();
    engine.RunFrame(1.0 / 60);
    const std::string which = player.Tree("UIPlanned");

    std::vector<std::pair<std::string, Rect>> places;
    const auto add = [&](Node* node) {
      // The rectangles are made a little smaller, so that rounding errors don't count as an overlap.
      Rect rect = node->WorldRect();
      places.emplace_back(node->name, Rect{rect.x + 0.5f, rect.y + 0.5f, rect.width - 1, rect.height - 1});
    };
    for (const ElementBase* element : ElementBase::Of(*view))
      if (element != &view->title && element != &view->btnClose) add(element->Present());
    const Rect panel = screen->Find("Panel")->WorldRect(), whole = canvas->WorldRect();
    EXPECT_GE(panel.y, whole.y) << which;
    EXPECT_LE(panel.Top(), whole.Top()) << which;
    for (std::size_t i = 0; i < places.size(); ++i) {
      const Rect& a = places[i].second;
      EXPECT_GT(std::min(a.width, a.height), 10) << places[i].first << "\n" << which;
      EXPECT_TRUE(a.x > panel.x && a.Right() < panel.Right() && a.y > panel.y && a.Top() < panel.Top())
          << places[i].first << " leaves the panel\n"
          << which;
      for (std::size_t j = 0; j < i; ++j)
        EXPECT_FALSE(a.Overlaps(places[j].second)) << places[i].first << " on " << places[j].first << "\n" << which;
    }
    for (Text* text : screen->GetAllBelow<Text>())
      if (text->GetText().empty()) text->SetText("12,345");
    engine.RunFrame(1.0 / 60);
    for (Text* text : screen->GetAllBelow<Text>()) {
      EXPECT_GE(float(text->ShownSize()) * text->node->WorldScale().y, plan.texts > 40 ? 8 : 14)
          << text->GetText() << "\n"
          << which;
      const std::string& shown = text->GetText();
      EXPECT_EQ(text->VisibleCharacters(), int(shown.size())) << shown << "\n" << which;
    }
    screen->Destroy();
  }
}

// --- Layout files ---

TEST_F(Screens, ALayoutFileSaysWhereThingsAre) {
  const auto layout = ReadTemplate("Bar", R"({
    // A layout may have comments.
    "kind": "panel", "anchor": "top", "size": [600, 100], "at": [0, -20],
    "children": [
      {"name": "coins", "kind": "text", "text": "0", "font": 30, "color": "#ffcc00", "anchor": "left", "size": [200, 50]},
      {"name": "list", "kind": "scroll", "size": [100, 80], "children": [{"name": "row", "size": 40}]},
      {"name": "menu", "kind": "button", "text": "Menu", "anchor": "right", "size": [120, 60], "hidden": true}
    ]})");
  ASSERT_TRUE(layout);
  Node* bar = layout->Instantiate(canvas);
  EXPECT_EQ(player.Tree("Bar"),
            "Bar  Image  60,20 600x100\n"
            "  coins  Text \"0\"  60,45 200x50\n"
            "  list  ScrollView  310,30 100x80\n"
            "    Viewport  Node  310,30 100x80\n"
            "      Content  Node  310,30 100x80\n"
            "        row  Node  340,50 40x40\n");
  EXPECT_FALSE(bar->Find("menu")->ActiveSelf());
  EXPECT_EQ(bar->Find("coins")->Get<Text>()->color, (Color{1, 0.8f, 0, 1}));
}

TEST_F(Screens, EachWordOfALayoutFileCounts) {
  const auto layout = ReadTemplate("Words", R"({"size": [700, 900], "children": [
    {"name": "moved", "size": [40, 20], "anchor": "bottom right", "at": [-10, 5], "scale": [2, 3], "turn": 90},
    {"name": "pivot", "size": [40, 20], "pivot": [0, 1], "at": [100, 50]},
    {"name": "wide", "stretch": "width", "size": [-20, 30]},
    {"name": "high", "stretch": "height", "size": [30, -40]},
    {"name": "framed", "margin": 25, "tag": "room"},
    {"name": "text", "kind": "text", "text": "hi", "size": [90, 40], "font": 31, "bold": true, "align": "bottom left",
     "outline": "#ff000080"},
    {"name": "slider", "kind": "slider", "size": [90, 40], "range": [2, 6], "whole": true},
    {"name": "toggle", "kind": "toggle", "size": [90, 40], "on": true},
    {"name": "field", "kind": "field", "size": [90, 40], "limit": 4},
    {"name": "group", "kind": "group", "alpha": 0.25},
    {"name": "order", "kind": "canvas", "order": 7},
    {"name": "sideways", "kind": "scroll", "size": [90, 40], "horizontal": true},
    {"name": "coin", "kind": "image", "sprite": "coin", "size": [90, 40]},
    {"name": "flat", "kind": "image", "sprite": "coin", "size": [90, 40], "keepAspect": false},
    {"name": "row", "kind": "row", "size": [300, 100], "spacing": 7, "margins": [1, 2, 3, 4], "align": "right"},
    {"name": "grid", "kind": "grid", "size": [300, 100], "spacing": [5, 6], "cell": [50, 30]},
    {"name": "rain", "kind": "particles", "size": [300, 100], "grain": 9, "rate": 12, "seconds": 3, "rains": true}
  ]})");
  ASSERT_TRUE(layout);
  const Node& screen = *layout->Instantiate(canvas);
  const auto part = [&](const char* name) -> const Node& { return *screen.Find(name); };
  const Vec2 middle = screen.Position();
  const auto isAt = [&](const char* name, Rect wanted) {
    const Rect at = part(name).WorldRect();
    EXPECT_NEAR(at.x - middle.x, wanted.x, 0.1) << name;
    EXPECT_NEAR(at.y - middle.y, wanted.y, 0.1) << name;
    EXPECT_NEAR(at.width, wanted.width, 0.1) << name;
    EXPECT_NEAR(at.height, wanted.height, 0.1) << name;
  };
  isAt("moved", {280, -525, 60, 80});  // 80 x 60 units, turned by 90 degrees
  isAt("pivot", {100, 30, 40, 20});
  isAt("wide", {-340, -15, 680, 30});
  isAt("high", {-15, -430, 30, 860});
  isAt("framed", {-325, -425, 650, 850});
  EXPECT_EQ(part("framed").tag, "room");

  const Text& text = *part("text").Get<Text>();
  EXPECT_EQ(text.style.size, 31);
  EXPECT_TRUE(text.style.bold);
  EXPECT_EQ(text.style.anchor, TextAnchor::LowerLeft);
  EXPECT_EQ(text.outline, (Color{1, 0, 0, 128 / 255.F}));
  auto* const slider = part("slider").Get<Slider>();
  slider->SetValue(3.4F);
  EXPECT_EQ(slider->Value(), 3);
  EXPECT_EQ(slider->NormalizedValue(), 0.25F);
  EXPECT_TRUE(part("toggle").Get<Toggle>()->IsOn());
  EXPECT_EQ(part("field").Get<InputField>()->limit, 4);
  EXPECT_EQ(part("group").Get<CanvasGroup>()->alpha, 0.25F);
  EXPECT_EQ(part("order").Get<Canvas>()->sortingOrder, 7);
  EXPECT_TRUE(part("sideways").Get<ScrollView>()->horizontal && !part("sideways").Get<ScrollView>()->vertical);
  EXPECT_TRUE(part("coin").Get<Image>()->keepAspect && !part("flat").Get<Image>()->keepAspect);
  const auto& row = *part("row").Get<HorizontalLayout>();
  EXPECT_EQ(row.spacing, 7);
  EXPECT_EQ(row.margins, (Margins{.left = 1, .right = 2, .top = 3, .bottom = 4}));
  EXPECT_EQ(row.anchor, TextAnchor::MiddleRight);
  EXPECT_EQ(part("grid").Get<GridLayout>()->cell, Vec2(50, 30));
  EXPECT_EQ(part("grid").Get<GridLayout>()->spacing, Vec2(5, 6));
  const auto& rain = *part("rain").Get<ParticleSystem>();
  EXPECT_EQ(rain.size, 9);
  EXPECT_EQ(rain.perSecond, 12);
  EXPECT_EQ(rain.lifetime, 3);
  EXPECT_TRUE(rain.rains);
}

TEST_F(Screens, ADamagedLayoutFileIsRefusedWithTheReason) {
  struct Case {
    const char *json, *reason;
  };
  const Case kCases[] = {
      {"{", "parse error"},
      {"[]", "no object"},
      {R"({"kind": "tree"})", R"(there is no kind "tree")"},
      {R"({"children": [{"name": "a", "sice": 5}]})", R"(Bad/a: what is "sice"?)"},
      {R"({"children": [{"kind": "text"}]})", "lacks its name"},
      {R"({"children": [{"name": "a", "size": "large"}]})", "two numbers"},
      {R"({"kind": "text", "color": "blue"})", R"("blue" is no colour)"},
      {R"({"part": "castle"})", R"(there is no part "castle")"},
  };
  for (const Case& c : kCases) {
    EXPECT_FALSE(ReadTemplate("Bad", c.json)) << c.json;
    EXPECT_THAT(std::exchange(failures, {}), ElementsAre(HasSubstr(c.reason)));
  }
}

TEST_F(Screens, APartGetsItsValuesAndTakesChildren) {
  const auto layout =
      ReadTemplate("Ask", R"({"part": "question", "title": "SURE?", "words": "All of it?", "yes": "BtnGo",
    "children": [{"name": "more", "kind": "text", "text": "more"}]})");
  ASSERT_TRUE(layout);
  Node* ask = layout->Instantiate(canvas);
  EXPECT_EQ(player.Text("Title"), "SURE?");
  EXPECT_EQ(player.Text("Words"), "All of it?");
  EXPECT_EQ(player.Text("BtnGo"), "YES");
  EXPECT_TRUE(ask->Find("Frame/more"));
  EXPECT_FALSE(player.Sees("close"));
}

// Describes what each visible element looks like, to compare the rows of a list.
std::vector<std::string> LooksOf(const Node& screen) {
  std::vector<std::string> looks;
  for (Graphic* const graphic : screen.GetAllBelow<Graphic>()) {
    std::ostringstream look;
    look << graphic->node->name << ":";
    for (const MeshPoint& point : graphic->Mesh())
      look << " " << std::lround(point.position.x) << "," << std::lround(point.position.y) << " " << point.uv.x << " "
           << point.color.r << point.color.g << point.color.b << point.color.a;
    if (const auto* const text = dynamic_cast<Text*>(graphic))
      look << text->GetText() << text->outline.a << text->outlineWidth << text->shadow.a << text->ShownSize();
    if (const auto* const image = dynamic_cast<Image*>(graphic))
      look << (image->sprite ? image->sprite->name : "") << image->keepAspect << int(image->type);
    looks.push_back(look.str());
  }
  return looks;
}

TEST_F(Screens, EveryLayoutThatComesWithTheGameIsReadAndCanBeCopied) {
  namespace fs = std::filesystem;
  int layouts = 0;
  for (const auto& file : fs::recursive_directory_iterator(Folders::Resources())) {
    if (file.path().extension() != ".layout" || file.path().parent_path().filename() == "parts") continue;
    const auto layout = ReadTemplate(file.path().stem(), *ReadFile(file.path()));
    ++layouts;
    ASSERT_TRUE(layout) << file.path();
    Node *const screen = layout->Instantiate(canvas), *const copy = screen->Copy();
    copy->SetParent(canvas, Keep::Local);
    copy->name = screen->name;
    engine.RunFrame(1.0 / 60);
    EXPECT_EQ(LooksOf(*copy), LooksOf(*screen)) << file.path();
    screen->Destroy(), copy->Destroy();
  }
  EXPECT_GT(layouts, 0);
}

// If a text is too long for its box, its letters get smaller. They must stay large enough to be read on a phone.
TEST_F(Screens, NoTextOfALayoutIsTooSmall) {
  constexpr int kMinFontSize = 22;
  namespace fs = std::filesystem;
  for (const auto& file : fs::recursive_directory_iterator(Folders::Resources())) {
    if (file.path().extension() != ".layout" || file.path().parent_path().filename() == "parts") continue;
    const Ref<Node> screen = ReadTemplate(file.path().stem(), *ReadFile(file.path()))->Instantiate(canvas);
    engine.RunFrame(1.0 / 60);
    for (const Text* const text : screen->GetAllBelow<Text>(Inactive::Include)) {
      const bool isSign = text->GetText().size() < 2, isSeen = text->node->Size().x > 0;
      if (isSeen && !isSign) EXPECT_GE(text->ShownSize(), kMinFontSize) << screen->name << ": " << text->GetText();
    }
    screen->Destroy();
  }
}

TEST_F(Screens, AGridHasMoreColumnsInAWideWindow) {
  const auto layout = ReadTemplate("Shelf", R"({"size": [720, 900], "children": [
    {"name": "Cards", "kind": "grid", "cell": [300, 100], "anchor": "top", "size": [700, 300], "wide": 1000, "children": [
      {"name": "first"}, {"name": "second"}, {"name": "third"}]}]})");
  Node* const cards = layout->Instantiate(canvas)->Find("Cards");
  const auto isInOneRow = [cards] { return cards->Find("third")->Position().y == cards->Find("first")->Position().y; };
  for (const auto& [width, isWide] : {std::pair(720, false), {1920, true}, {720, false}}) {
    Device().screenWidth = width, Device().screenHeight = 1560;
    for (int i = 0; i < 2; ++i) engine.RunFrame(1.0 / 60);
    EXPECT_EQ(isInOneRow(), isWide) << width;
  }
}

TEST_F(Screens, BackgroundsOfTheDesignedScreenFillAllOthers) {
  namespace fs = std::filesystem;
  auto* scaler = canvas->GetOrAdd<CanvasScaler>();
  const auto show = [&](int width, int height, float match) {
    Device().screenWidth = width, Device().screenHeight = height;
    scaler->SetReference({720, 1560}, match);
    engine.RunFrame(1.0 / 60);
  };
  const auto fills = [&](const Image& image) {
    constexpr float kEdge = 1;
    const Rect whole = canvas->WorldRect(), own = image.node->WorldRect();
    return own.x < whole.x + kEdge && own.y < whole.y + kEdge && own.Right() > whole.Right() - kEdge &&
           own.Top() > whole.Top() - kEdge;
  };
  int backdrops = 0;
  for (const auto& file : fs::recursive_directory_iterator(Folders::Resources())) {
    if (file.path().extension() != ".layout" || file.path().parent_path().filename() == "parts") continue;
    show(720, 1560, 0);
    Node* const panel = ReadTemplate(file.path().stem(), *ReadFile(file.path()))->Instantiate(canvas);
    std::vector<Image*> filling;
    for (Image* const image : panel->GetAllBelow<Image>(Inactive::Include))
      if (fills(*image) && !image->node->GetAbove<ScrollView>()) filling.push_back(image);
    backdrops += int(filling.size());
    for (const auto& [width, height, match] : {std::tuple{1080, 2400, 0.F}, {1080, 1920, 1.F}, {1200, 1600, 1.F}}) {
      show(width, height, match);
      for (const Image* const image : filling)
        EXPECT_TRUE(fills(*image)) << panel->name << "/" << image->node->name << " " << width << " x " << height;
    }
    panel->Destroy();
  }
  EXPECT_GT(backdrops, 0);
}

TEST_F(Screens, EveryCloseButtonLiesOnTheScreen) {
  namespace fs = std::filesystem;
  auto* scaler = canvas->GetOrAdd<CanvasScaler>();
  const struct {
    int width, height;
    float match;
  } screens[] = {{1080, 2400, 0}, {1200, 1600, 1}, {720, 1280, 1}, {2400, 1080, 1}};
  int buttons = 0;
  for (const auto& screen : screens) {
    Device().screenWidth = screen.width, Device().screenHeight = screen.height;
    scaler->SetReference({720, 1560}, screen.match);
    for (const auto& file : fs::recursive_directory_iterator(Folders::Resources())) {
      if (file.path().extension() != ".layout" || file.path().parent_path().filename() == "parts") continue;
      Node* panel = ReadTemplate(file.path().stem(), *ReadFile(file.path()))->Instantiate(canvas);
      engine.RunFrame(1.0 / 60);
      const Rect whole = canvas->WorldRect();
      for (Button* button : panel->GetAllBelow<Button>()) {
        std::string name = button->node->name;
        std::ranges::transform(name, name.begin(), [](unsigned char c) { return std::tolower(c); });
        if (name.find("close") == name.npos) continue;
        ++buttons;
        const Rect at = button->node->WorldRect();
        EXPECT_TRUE(at.x >= whole.x && at.Right() <= whole.Right() && at.y >= whole.y && at.Top() <= whole.Top())
            << panel->name << " " << screen.width << " x " << screen.height;
      }
      panel->Destroy();
    }
  }
  EXPECT_GT(buttons, 0);
}

}  // namespace
