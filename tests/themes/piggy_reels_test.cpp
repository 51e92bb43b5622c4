// The piggy machine's boards and symbols, without the view around them.

#include <fstream>

#include "../slot/board_fixture.h"
#include "engine/ui.h"
#include "themes/theme10001/symbols.h"
#include "themes/theme10001/theme_parts.h"
#include "themes/theme10001/ui_slot_game.h"

using namespace Theme10001;
using enum E_FEATURE_GAME;
using enum SpinBoardType;

namespace {

using Columns = std::vector<std::vector<int>>;

std::string ReadText(const char* path) {
  std::ifstream file(path);
  return {std::istreambuf_iterator<char>(file), {}};
}

struct PiggyReels : BoardFixture {
  GameApp& game = GameApp::Interface();
  Ref<ThemeModel> model = new ThemeModel;
  Ref<UISlotGame_10001> reels;

  PiggyReels() {
    game.RegisterModel<IThemeModel>(model.Get());
    game.RegisterSystem<IThemeSystem>(new ThemeSystem);
    model->SetLocalThemeCfg(ReadText("content/resources/themes/theme10001/FirstGame.json"));
    game.GetModel<ISlotGameModel>()->BetList({10000, 50000});
    game.GetSystem<IBetSystem>()->SetCurBet(50000, false);
    AddSymbols();
    Node* const machine = Node::Create("UISlotGame");
    for (std::size_t i = 0; i < std::size(kBoards); ++i)
      Node::Create("Board" + std::to_string(i), machine)->SetSize({700, 140 * float(kBoards[i].rows)});
    reels = machine->Add<UISlotGame_10001>();
    reels->InitUI();
    board = &reels->Slot();
  }

  void Spin(E_FEATURE_GAME state, const Columns& columns, int wonLine = 0) {
    const auto fill = [&](auto game) {
      game.wheel = Wheel(columns);
      if (wonLine) game.winLines.emplace_back(Slot2::TWinLines{.lineId = wonLine, .count = 3});
      return game;
    };
    const Ref<ISlotGameModel> slot = game.GetModel<ISlotGameModel>();
    if (state == FeatureMainGame)
      slot->MainGame = fill(Slot2::TThemeInfo{});
    else
      slot->FreeGame = fill(Slot2::TFreeGame{});
    board = &reels->Slot();
    board->ReleaseSplash();
    Run(0.1);
    ASSERT_EQ(board->StartSpin(), SlotReturnCode::Success);
    Run(0.1);
    reels->HandleServerSpinResult(state, false);
  }
};

}  // namespace

TEST_F(PiggyReels, PromisesMakeTheLaterReelsSlow) {
  const struct {
    const char* what;
    E_FEATURE_GAME state;
    bool ofTheMap;
    Columns columns;
    std::vector<int> slower;  // by reel, in units of the configured time
  } kCases[] = {
      {"three coins on the first two reels",
       FeatureMainGame,
       false,
       {{2001, 2002, 1}, {1, 2012, 1}, {1, 1, 1}, {1, 1, 1}, {1, 1, 1}},
       {0, 0, 1, 2, 3}},
      {"a key: only the last reel counts",
       FeatureMainGame,
       false,
       {{10, 2002, 2001}, {1, 2012, 2001}, {1, 1, 1}, {1, 1, 1}, {1, 1, 1}},
       {0, 0, 0, 0, 1}},
      {"a key elsewhere is none", FeatureMainGame, false, {{1, 1, 1}, {10, 1, 1}, {1, 1, 1}, {1, 1, 1}, {1, 1, 1}}, {}},
      {"piggies promise nothing in a free game",
       FeatureFreeGame,
       false,
       {{2021, 2021, 2021}, {1, 1, 1}, {1, 1, 1}, {1, 1, 1}, {1, 1, 1}},
       {}},
      {"two keys in a free game",
       FeatureFreeGame,
       false,
       {{10, 1, 10}, {1, 1, 1}, {1, 1, 1}, {1, 1, 1}, {1, 1, 1}},
       {0, 0, 0, 0, 2}},
      {"a key in a free game of the map",
       FeatureFreeGame,
       true,
       {{10, 1, 1}, {1, 1, 1}, {1, 1, 1}, {1, 1, 1}, {1, 1, 1}},
       {}},
  };
  std::vector<double> stops;
  game.RegisterEvent<ReelStartEvent>(*reels->node, [&](const ReelStartEvent&) { stops.push_back(Time::Now()); });
  const auto stopsOf = [&](E_FEATURE_GAME state, const Columns& columns) {
    stops.clear();
    Spin(state, columns);
    const double from = Time::Now();
    RunToTheEnd();
    for (double& at : stops) at -= from;
    return stops;
  };
  const std::vector<double> plain = stopsOf(FeatureMainGame, Columns(5, {1, 1, 1}));
  const double unit = (*model->LocalThemeCfg)["MG_ting_scatter"];
  ASSERT_EQ(plain.size(), 5U);
  ASSERT_GT(unit, 0);
  for (const auto& c : kCases) {
    model->FreeGame->mapFg = c.ofTheMap;
    const std::vector<double> found = stopsOf(c.state, c.columns);
    ASSERT_EQ(found.size(), 5U);
    for (std::size_t reel = 0; reel < 5; ++reel)
      EXPECT_NEAR(found[reel] - plain[reel], unit * (c.slower.empty() ? 0 : c.slower[reel]), 0.05) << c.what << reel;
  }
}

TEST_F(PiggyReels, AResultLandsBelowTheClosedRowsAndSoDoItsLines) {
  const struct {
    SpinBoardType type;
    int rows, closed;
  } kCases[] = {{FreeSpin_normal, 3, 0},    {FreeSpin_map_45_35, 4, 1}, {FreeSpin_map_45_45, 4, 0},
                {FreeSpin_map_65_35, 6, 3}, {FreeSpin_map_65_45, 6, 2}, {FreeSpin_map_65_55, 6, 1}};
  for (const auto& c : kCases) {
    reels->ChangeSpinBoard(c.type);
    EXPECT_EQ(SlotGame::instance.Get(), &reels->Slot());
    Columns open(5, std::vector<int>(std::size_t(c.rows - c.closed), 1));
    for (std::vector<int>& column : open) column.front() = 7;
    Spin(FeatureFreeGame, open, 1);
    RunToTheEnd();
    ASSERT_EQ(board->Lines.size(), 1U);
    const std::vector<BaseLineWinConfig> lines = model->LocalThemeCfg->GetLineWinConfig(BoardOf(c.type).lines);
    for (int reel = 0; reel < 5; ++reel) {
      const auto shown = [&](int row) { return board->Reels[std::size_t(reel)]->ValueAt(board->GetLocalY(reel, row)); };
      for (int row = 0; row < c.closed; ++row) EXPECT_LE(shown(row), 1001);
      EXPECT_EQ(shown(c.closed), 7);
      EXPECT_EQ(shown(c.rows - 1), 1);
      if (reel < 3)
        EXPECT_EQ(board->Lines[0].ServerSlots[std::size_t(reel)].y, c.closed + lines[0].lineInfo[std::size_t(reel)]);
    }
    Run(0.5);
    const auto& light = board->node->Find("WinLines")->Children();
    ASSERT_FALSE(light.empty());
    for (const Node* const stroke : light)
      EXPECT_LT(stroke->anchoredPosition.y, float(board->SymbolSize) * (float(c.rows) / 2 - float(c.closed)));
  }
}

TEST_F(PiggyReels, TheFreeGameBeginsWithTheSymbolsThatBroughtIt) {
  Spin(FeatureMainGame, {{1, 2, 3}, {4, 5, 6}, {7, 1, 2}, {3, 4, 5}, {6, 7, 1}}, 1);
  RunToTheEnd();
  reels->ChangeSpinBoard(FreeSpin_normal);
  board = &reels->Slot();
  EXPECT_EQ(Shown(), "123 456 712 345 671 ");
  EXPECT_TRUE(board->Lines.empty());
  EXPECT_FALSE(reels->SlotGames[0]->node->Active());
}

TEST_F(PiggyReels, WinsGoWithTheReelsThatBroughtThem) {
  const auto above = [&] {
    std::size_t moving = board->node->Find("WinLines")->Children().size();
    for (const Node* const layer : board->LineAnim()->node->Children()) moving += layer->Children().size();
    return moving;
  };
  Spin(FeatureMainGame, {{1, 2001, 3}, {1, 5, 6}, {1, 1, 2}, {3, 4, 5}, {6, 7, 1}}, 1);
  RunToTheEnd();
  Run(0.5);
  EXPECT_GT(above(), 5U);
  game.SendEvent(RspNotifyEnterGameEvent{});  // he is back after a lost connection
  Run(5);
  EXPECT_EQ(above(), 0U);
}

TEST_F(PiggyReels, CoinsShowTheirWorthAtTheBetThatIsSet) {
  const auto worths = [&] {  // of all that can be seen
    const Rect window = board->Reels[0]->node->Parent()->WorldRect();
    std::map<std::string, int> texts;
    for (const Text* text : board->node->GetAllBelow<Text>())
      if (text->node->name == "TextGold" && window.Contains(text->node->WorldRect().Center())) ++texts[text->GetText()];
    return texts;
  };
  Spin(FeatureMainGame, {{2001, 1, 1}, {1, 1, 1}, {1, 1, 1}, {1, 1, 1}, {1, 1, 2012}});
  RunToTheEnd();
  Run(1);
  const std::map<std::string, int> atFirst = worths();
  ASSERT_EQ(atFirst.size(), 2U);
  EXPECT_TRUE(atFirst.contains("10M") && atFirst.contains("2.5B"));
  EXPECT_EQ(board->LineAnim()->Layer(UILineAnimType::SymbolBefore).allSymbol.size(), 2U);
  game.GetSystem<IBetSystem>()->SetCurBet(10000, false);
  EXPECT_EQ(worths(), (std::map<std::string, int>{{"2M", atFirst.at("10M")}, {"500M", atFirst.at("2.5B")}}));
}

TEST_F(PiggyReels, JackpotsBelowAMovingOneComeBackWhenItEnds) {
  Spin(FeatureMainGame, {{10, 1, 1}, {1, 1, 1}, {1, 1, 1}, {1, 1, 1}, {1, 14, 1}});
  RunToTheEnd();
  const auto alpha = [&](int x, int y) { return board->GetCell(x, y)->Get<Image>()->Alpha(); };
  auto* const moving = board->LineAnim()->GetSymbolAnim(0, 0)->Get<UIJPSymbolAnim_10001>();
  moving->ShowAlive(true, *board);
  EXPECT_EQ(alpha(0, 0), 0);
  EXPECT_EQ(alpha(4, 1), 0);
  EXPECT_EQ(alpha(1, 1), 1);
  board->LineAnim()->ClearType(UILineAnimType::Symbol, true);
  EXPECT_EQ(alpha(0, 0), 1);
  EXPECT_EQ(alpha(4, 1), 1);
}

static Task<> Await(Task<> show, bool& ended) {
  co_await std::move(show);
  ended = true;
}

TEST_F(PiggyReels, APiggyShowsWhatItBringsAndThenEnds) {
  Spin(FeatureFreeGame, {{1, 1, 1}, {2021, 2022, 1}, {1, 1, 1}, {1, 1, 1}, {1, 1, 1}});
  RunToTheEnd();
  const ThemeLocalCfg& cfg = *model->LocalThemeCfg;
  for (const int row : {0, 1}) {
    Node* const piggy = board->LineAnim()->GetSymbolAnim(1, row);
    const Node *const award = piggy->Find("root"), *const freeTimes = award->Find("TextFreeTimes");
    EXPECT_FALSE(award->Active());
    bool ended = false;
    Await(piggy->Get<UISymbolAnim_2021_10001>()->ShowOnePiggyValues(2021 + row, 15000, 1), ended).Detach();
    Run(cfg["FG_pig_text"] + 0.1);
    EXPECT_EQ(award->Find("TextGold")->Get<Text>()->GetText(), "15M");
    EXPECT_EQ(freeTimes->Get<Text>()->GetText(), "+1FREEGAME");
    EXPECT_TRUE(award->Active());
    EXPECT_EQ(freeTimes->Active(), row == 1) << "only the golden one brings a free spin";
    EXPECT_FALSE(ended);
    Run(cfg["FG_pig_wait"]);
    EXPECT_TRUE(ended);
  }
}
