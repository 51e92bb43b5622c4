// What the piggy machine reads out of the answers, without any screen.

#include "../slot/board_fixture.h"
#include "themes/theme10001/theme_parts.h"

using namespace Theme10001;
using enum E_FEATURE_GAME;

namespace {

std::string Flags(const std::vector<bool>& flags) {
  std::string text;
  for (const bool flag : flags) text += flag ? '1' : '0';
  return text;
}

using Reels = std::vector<std::vector<int>>;
const auto Wheel = BoardFixture::Wheel;

}  // namespace

TEST(PiggyCoins, ThreeOfThemSlowTheLaterReels) {
  const struct {
    Reels reels;
    int count;
    const char *anticipation, *sound;
  } kCases[] = {
      {{{2001, 3, 4}, {5, 2002, 6}, {2003, 1, 7}, {2004, 2, 2}, {2005, 2006, 1}}, 5, "00011", "11110"},
      {{{1, 2, 3}, {1, 2, 3}, {1, 2, 3}, {2001, 2002, 3}, {1, 2, 3}}, 2, "00000", "00000"},
      {{{2001, 2002, 3}, {2003, 2, 3}, {1, 2, 3}, {1, 2, 3}, {2001, 2, 3}}, 4, "00111", "11000"},
      {{{2001, 2002, 2003}, {2001, 2002, 3}, {1, 2, 3}, {1, 2, 2018}, {2017, 2016, 3}}, 5, "01111", "11000"},
  };
  for (const auto& c : kCases) {
    const CoinMarks marks = MarkCoins(c.reels);
    EXPECT_EQ(marks.count, c.count);
    EXPECT_EQ(Flags(marks.anticipation), c.anticipation);
    EXPECT_EQ(Flags(marks.sound), c.sound);
  }
}

TEST(PiggyBuildings, BoostersOpenRowsOfTheNearestOnesBoard) {
  using enum SpinBoardType;
  const struct {
    int stage;
    bool isOneRow, isTwoRow;
    int building;
    SpinBoardType board;
  } kCases[] = {{3, true, true, 3, FreeSpin_map_35},       {5, false, false, 3, FreeSpin_map_35},
                {7, false, true, 7, FreeSpin_map_45_35},   {7, true, true, 7, FreeSpin_map_45_45},
                {10, true, false, 12, FreeSpin_map_65_45}, {15, false, true, 12, FreeSpin_map_65_55},
                {18, true, true, 18, FreeSpin_map_65_65},  {0, false, false, 3, FreeSpin_map_35}};
  for (const auto& c : kCases) {
    const BuildingBoard board = BoardOfBuilding(c.stage, c.isOneRow, c.isTwoRow);
    EXPECT_EQ(board.stage, c.building) << c.stage;
    EXPECT_EQ(board.type, c.board) << c.stage;
  }
}

struct PiggyAnswers : PanelFixture {
  GameApp& game = GameApp::Interface();
  Ref<ThemeModel> model = new ThemeModel;
  Ref<ThemeSystem> rules = new ThemeSystem;
  ThemeNet net;
  int progress = 0;
  Node* const listener = Node::Create("listener");

  PiggyAnswers() {
    game.RegisterModel<IThemeModel>(model.Get());
    game.RegisterSystem<IThemeSystem>(rules.Get());
    net.SetArchitecture(game);
    net.Init();
    game.RegisterEvent<CollectProgressEvent>(*listener, [this](const CollectProgressEvent&) { ++progress; });
  }
  void Answer(int curFeature, const Reels& base, const Reels& free, const msg::Message& freePart,
              const std::string& mapBytes) {
    Slot2::Rsp_Spin spin{.curFeature = curFeature};
    spin.featureList = {1};
    if (curFeature != 1) spin.featureList.push_back(curFeature);
    spin.themeInfo = Slot2::TThemeInfo{.wheel = Wheel(base)};
    spin.freeGame = Slot2::TFreeGame{.wheel = Wheel(free), .msgBytes = msg::Serialize(freePart)};
    spin.bonusGame = Slot2::TBonusGame{};
    spin.mapInfo = Slot2::TMapInfo{.msgBytes = mapBytes};
    net.OnGameMessage(3001, msg::Serialize(spin));
  }
};

TEST_F(PiggyAnswers, EachMarksOnlyWhatItPlays) {
  const Reels base = {{10, 2001, 1}, {1, 2, 3}, {1, 2, 3}, {1, 2, 3}, {1, 2, 3}};
  const Reels free = {{1, 2, 3}, {1, 2, 3}, {1, 2, 3}, {1, 2, 3}, {1, 2022, 3}};
  const std::string map = msg::Serialize(Slot2::TPiggyMapInfo{.mapCredits = 7});
  Answer(1, base, free, Slot2::TPiggyFreeGame{}, map);
  EXPECT_TRUE(model->HasJpKey);
  EXPECT_EQ(Flags(model->CoinSoundList), "10000");
  EXPECT_EQ(Flags(model->PiggySoundList), "00000");
  EXPECT_EQ(model->CurProcess(), 7);
  EXPECT_EQ(progress, 1);

  Answer(2, base, free, Slot2::TPiggyFreeGame{.mapFg = true, .perPiggyWin = 500}, "\x28");  // ends within a number
  EXPECT_TRUE(model->HasJpKey) << "free games of the map know no key";
  EXPECT_EQ(Flags(model->PiggySoundList), "00001");
  EXPECT_EQ(model->PiggySymbolCoin(), 500);
  EXPECT_EQ(model->CurProcess(), 7) << "a damaged map changes nothing";

  Answer(2, base, free, Slot2::TPiggyFreeGame{}, map);
  EXPECT_FALSE(model->HasJpKey);
  EXPECT_EQ(progress, 1);
}

TEST_F(PiggyAnswers, TheLastStepCountsOnlyDuringItsFreeGame) {
  const struct {
    int stage;
    bool hasFreeGame, ofTheMap;
    int counts;
  } kCases[] = {{7, false, false, 7}, {18, false, true, 0}, {18, true, false, 0}, {18, true, true, 18}};
  for (const auto& c : kCases) {
    model->MapInfo->stage = c.stage;
    game.GetModel<ISlotGameModel>()->HasFreeGame = c.hasFreeGame;
    model->FreeGame->mapFg = c.ofTheMap;
    EXPECT_EQ(rules->Stage(), c.counts);
  }
}

TEST_F(PiggyAnswers, CoinsAreWorthTenthsOfTheBet) {
  const struct {
    std::int64_t bet;
    int symbol;
    std::int64_t worth;
  } kCases[] = {{50000, 2001, 10000}, {50000, 2012, 2'500'000}, {50000, 2013, 5000}, {15, 2002, 5}};
  for (const auto& c : kCases) {
    game.GetModel<ISlotGameModel>()->BetList({c.bet});
    game.GetSystem<IBetSystem>()->SetCurBet(c.bet, false);
    EXPECT_EQ(rules->GetSymbolGold(c.symbol), c.worth) << c.symbol << " at " << c.bet;
  }
}
