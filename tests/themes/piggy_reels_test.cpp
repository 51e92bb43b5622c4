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
    reels = Node::Create("UISlotGame")->Add<UISlotGame_10001>();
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
    const std::vector<BaseLineWinConfig> lines = model->LocalThemeCfg->GetLineWinConfig(ShapeOf(c.type).wheelId);
    for (int reel = 0; reel < 5; ++reel) {
      const auto shown = [&](int row) { return board->Reels[std::size_t(reel)]->ValueAt(board->GetLocalY(reel, row)); };
      for (int row = 0; row < c.closed; ++row) EXPECT_LE(shown(row), 1001);
      EXPECT_EQ(shown(c.closed), 7);
      EXPECT_EQ(shown(c.rows - 1), 1);
      if (reel < 3)
        EXPECT_EQ(board->Lines[0].ServerSlots[std::size_t(reel)].y, c.closed + lines[0].lineInfo[std::size_t(reel)]);
    }
  }
}
