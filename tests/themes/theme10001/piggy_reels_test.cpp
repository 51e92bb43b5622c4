// The piggy machine's reels and symbols, tested without the rest of the screen.

#include "api/bets.h"
#include "engine/ui.h"
#include "gateway/play/slot_machine.h"
#include "piggy_fixture.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/config/config_rows.h"
#include "slot/config/local_cfg.h"
#include "themes/theme10001/board_setups.h"
#include "themes/theme10001/cfg.h"
#include "themes/theme10001/symbols.h"

using enum SpinBoardType;

namespace {

using Columns = std::vector<std::vector<int>>;

struct PiggyReels_10001 : BoardFixture, PiggyAnswer {
  GameApp& game = GameApp::Interface();
  std::vector<Ref<SlotGame>> boards;

  PiggyReels_10001() {
    slot->BetList({10000, 50000});
    game.GetSystem<IBetSystem>()->SetCurBet(50000, false);
    AddSymbols();
    struct Places : Component {
      Elements<Node> all{*this, "Board{}", int(std::size(kBoards))};
    };
    Node* const machine = Node::Create("Machine");
    for (std::size_t i = 0; i < std::size(kBoards); ++i)
      Node::Create("Board" + std::to_string(i), machine)->SetSize({700, 140 * float(kBoards[i].rows)});
    boards = BoardsOf(kBoards, machine->Add<Places>()->all, SymbolTable());
    Show(Normal);
  }
  void Show(SpinBoardType type) {
    if (board) board->ControlHide(true);
    SlotGame::instance = board = boards[std::size_t(type)];
    board->ControlShow(true);
  }
  void Spin(const Columns& columns, int wonLine = 0) {
    board->ReleaseSplash();
    Run(0.1);
    ASSERT_EQ(board->StartSpin(), SlotReturnCode::Success);
    Run(0.1);
    Slot2::TThemeInfo result{.wheel = Wheel(columns)};
    if (wonLine) result.winLines.emplace_back(Slot2::TWinLines{.lineId = wonLine, .count = 3});
    board->gameResult.FinalValues = columns;
    board->StopSpin(result, false);
  }
};

}  // namespace

TEST_F(PiggyReels_10001, AResultLandsBelowTheClosedRowsAndSoDoItsLines) {
  const struct {
    SpinBoardType type;
    int rows, closed;
  } kCases[] = {{FreeSpin_normal, 3, 0},    {FreeSpin_map_45_35, 4, 1}, {FreeSpin_map_45_45, 4, 0},
                {FreeSpin_map_65_35, 6, 3}, {FreeSpin_map_65_45, 6, 2}, {FreeSpin_map_65_55, 6, 1}};
  for (const auto& c : kCases) {
    Show(c.type);
    Columns open(5, std::vector<int>(std::size_t(c.rows - c.closed), 1));
    for (std::vector<int>& column : open) column.front() = 7;
    Spin(open, 1);
    RunToTheEnd();
    ASSERT_EQ(board->Lines.size(), 1U);
    const std::vector<BaseLineWinConfig> lines =
        AbstractSlotLocalCfg::instance->GetLineWinConfig(BoardOf(c.type).lines);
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

TEST_F(PiggyReels_10001, TheFreeGameBeginsWithTheSymbolsThatBroughtIt) {
  Spin({{1, 2, 3}, {4, 5, 6}, {7, 1, 2}, {3, 4, 5}, {6, 7, 1}}, 1);
  RunToTheEnd();
  Show(FreeSpin_normal);
  LoadReels(*board, BoardOf(FreeSpin_normal).strips, BoardOf(FreeSpin_normal).lines);
  ShowReels(*board, Wheel({{1, 2, 3}, {4, 5, 6}, {7, 1, 2}, {3, 4, 5}, {6, 7, 1}}));
  EXPECT_EQ(Shown(), "123 456 712 345 671 ");
  EXPECT_TRUE(board->Lines.empty());
  EXPECT_FALSE(boards[0]->node->Active());
}

TEST_F(PiggyReels_10001, WinsDisappearWithTheirReels) {
  const auto above = [&] {
    std::size_t moving = board->node->Find("WinLines")->Children().size();
    for (const Node* const layer : board->LineAnim()->node->Children()) moving += layer->Children().size();
    return moving;
  };
  Spin({{1, 2001, 3}, {1, 5, 6}, {1, 1, 2}, {3, 4, 5}, {6, 7, 1}}, 1);
  RunToTheEnd();
  Run(0.5);
  EXPECT_GT(above(), 5U);
  LoadReels(*board, BoardOf(Normal).strips, BoardOf(Normal).lines);
  Run(5);
  EXPECT_EQ(above(), 0U);
}

TEST_F(PiggyReels_10001, CoinsShowTheirWorthAtTheBetThatIsSet) {
  const auto worths = [&] {  // number of visible coins with each text
    const Rect window = board->Reels[0]->node->Parent()->WorldRect();
    std::map<std::string, int> texts;
    for (const Text* text : board->node->GetAllBelow<Text>())
      if (text->node->name == "Amount" && window.Contains(text->node->WorldRect().Center())) ++texts[text->GetText()];
    return texts;
  };
  Spin({{2001, 1, 1}, {1, 1, 1}, {1, 1, 1}, {1, 1, 1}, {1, 1, 2012}});
  RunToTheEnd();
  Run(1);
  const std::map<std::string, int> atFirst = worths();
  ASSERT_EQ(atFirst.size(), 2U);
  EXPECT_TRUE(atFirst.contains("10M") && atFirst.contains("2.5B"));
  EXPECT_EQ(board->LineAnim()->Layer(UILineAnimType::SymbolBefore).allSymbol.size(), 2U);
  game.GetSystem<IBetSystem>()->SetCurBet(10000, false);
  EXPECT_EQ(worths(), (std::map<std::string, int>{{"2M", atFirst.at("10M")}, {"500M", atFirst.at("2.5B")}}));
}

TEST_F(PiggyReels_10001, JackpotsBelowAnAnimatedOneComeBackAtItsEnd) {
  Spin({{10, 1, 1}, {1, 1, 1}, {1, 1, 1}, {1, 1, 1}, {1, 14, 1}});
  RunToTheEnd();
  const auto alpha = [&](int x, int y) { return board->Reels[std::size_t(x)]->RowAt(y)->Get<Image>()->Alpha(); };
  auto* const moving = board->LineAnim()->GetSymbolAnim(0, 0)->Get<UIJPSymbolAnim_10001>();
  moving->ShowAlive(true, *board);
  EXPECT_EQ(alpha(0, 0), 0);
  EXPECT_EQ(alpha(4, 1), 0);
  EXPECT_EQ(alpha(1, 1), 1);
  board->LineAnim()->ClearType(UILineAnimType::Symbol, true);
  EXPECT_EQ(alpha(0, 0), 1);
  EXPECT_EQ(alpha(4, 1), 1);
}

static Task<> Await(Task<> show, bool& hasEnded) {
  co_await std::move(show);
  hasEnded = true;
}

TEST_F(PiggyReels_10001, APiggyShowsWhatItBringsAndThenEnds) {
  Spin({{1, 1, 1}, {2021, 2022, 1}, {1, 1, 1}, {1, 1, 1}, {1, 1, 1}});
  RunToTheEnd();
  const ThemeLocalCfg& cfg = ThemeLocalCfg::Instance();
  for (const int row : {0, 1}) {
    Node* const piggy = board->LineAnim()->GetSymbolAnim(1, row);
    const Node *const award = piggy->Find("root"), *const freeTimes = award->Find("TextFreeTimes");
    EXPECT_FALSE(award->Active());
    bool hasEnded = false;
    Await(piggy->Get<UISymbolAnim_2021_10001>()->ShowOnePiggyValues(2021 + row, 15000, 1), hasEnded).Detach();
    Run(cfg["FG_pig_text"] + 0.1);
    EXPECT_EQ(award->Find("TextGold")->Get<Text>()->GetText(), "15M");
    EXPECT_EQ(freeTimes->Get<Text>()->GetText(), "+1 FREE GAME");
    EXPECT_TRUE(award->Active());
    EXPECT_EQ(freeTimes->Active(), row == 1) << "only the golden one brings a free spin";
    EXPECT_FALSE(hasEnded);
    Run(cfg["FG_pig_wait"]);
    EXPECT_TRUE(hasEnded);
  }
}
