#include "slot/events/board.h"
#include "board_fixture.h"
#include "engine/templates.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/board/sticky_cells.h"
#include "slot/config/config_rows.h"
#include "slot/systems/turn.h"
#include "ui/panels/system_view.h"

namespace {

using enum SplashType;

struct Board : BoardFixture {
  template <class Event>
  void HearReel(const std::string& word) {
    Hear<Event>([word](const Event& event) { return word + std::to_string(event.ActiveReel); });
  }
  void HearAll() {
    Hear<SpinStartEvent>([](const auto&) { return "start"; });
    HearReel<ReelStartEvent>("slows");
    HearReel<ReelFallBottomEvent>("lands");
    HearReel<ReelFastFallBottomEvent>("drops");
    HearReel<ReelStopEvent>("stops");
    Hear<SpinEndEvent>([](const SpinEndEvent& event) { return event.IsReEnter ? "again" : "end"; });
    Hear<SpinTimeOutEvent>([](const auto&) { return "late"; });
    Hear<ShowLineEvent>([](const ShowLineEvent& event) {
      return std::string(event.IsShow ? "show" : "hide") + std::to_string(event.LineId);
    });
  }
  static msg::Sub<Slot2::TWinLines> Win(int lineId, int count) {
    Slot2::TWinLines win;
    win.lineId = lineId;
    win.count = count;
    return win;
  }
  // Runs frames until the player can spin again, and returns their number.
  int FramesToSpinable() {
    int frames = 0;
    while (!board->Spinable() && frames < 1000) engine.RunFrame(0.01), ++frames;
    return frames;
  }
};

TEST_F(Board, ReportsEachStepOfASpinAndStopsItsReelsOneAfterTheOther) {
  MakeBoard(3);
  HearAll();
  EXPECT_EQ(board->StartSpin(), SlotReturnCode::Success);
  EXPECT_EQ(board->StartSpin(), SlotReturnCode::InSpin);
  EXPECT_EQ(TakeLog(), "start ");
  board->QuickStop();  // has no effect, because there is no result yet
  Run(0.1);
  Land({{1, 2, 3}, {4, 5, 6}, {7, 8, 9}});
  Land({{0, 0, 0}, {0, 0, 0}, {0, 0, 0}});  // a second result is ignored
  Run(0.8);                                 // too short for the reels to land
  EXPECT_EQ(TakeLog(), "");
  RunToTheEnd();
  EXPECT_EQ(TakeLog(), "slows0 slows1 slows2 lands0 stops0 lands1 stops1 lands2 stops2 end ");
  EXPECT_EQ(Shown(), "123 456 789 ");
  EXPECT_EQ(FramesToSpinable(), 4);
}

TEST_F(Board, AQuickStopLandsAllReelsAtOnce) {
  MakeBoard(3);
  HearAll();
  board->StartSpin();
  Run(0.1);
  Land({{1, 2, 3}, {4, 5, 6}, {7, 8, 9}});
  TakeLog();
  board->QuickStop();
  EXPECT_EQ(TakeLog(), "drops0 drops1 drops2 ");
  EXPECT_EQ(Shown(), "123 456 789 ");
  Run(0.2);
  EXPECT_EQ(TakeLog(), "stops0 stops1 stops2 end ");
}

TEST_F(Board, ALockedPhaseKeepsThePlayerWaiting) {
  MakeBoard(2);
  board->StartSpin();
  Land({{1, 2, 3}, {4, 5, 6}});
  RunToTheEnd();
  board->SplashChangeState(LineAfter, true);
  Run(1);
  EXPECT_FALSE(board->Spinable());
  EXPECT_EQ(board->StartSpin(), SlotReturnCode::InSplahShow);
  board->SplashChangeState(LineAfter, false, 0.5F);
  Run(0.4);
  EXPECT_FALSE(board->Spinable());
  Run(0.2);
  EXPECT_TRUE(board->Spinable());
  EXPECT_EQ(board->StartSpin(), SlotReturnCode::Success);
}

Task<> HoldAndFail(SlotGame& board) {
  board.SplashChangeState(LineBefore, true);
  co_await NextFrame();
  throw std::runtime_error("nothing to show");
}

TEST_F(Board, AFailedStepUnlocksTheBoard) {
  MakeBoard(2);
  board->StartSpin();
  Land({{1, 2, 3}, {4, 5, 6}});
  RunToTheEnd();
  board->StartRoutine(SlotGame::Held(HoldAndFail(*board)));
  EXPECT_FALSE(board->Spinable());
  Run(0.1);
  EXPECT_TRUE(board->Spinable());
}

// After a reconnect, the reels must stop at the result that the server sends.
TEST_F(Board, AResumedTurnEndsTheSpinThatStillTurns) {
  MakeBoard(2);
  board->StartSpin();
  Run(0.5);
  board->gameResult.FinalValues = {{1, 2, 3}, {4, 5, 6}};
  board->StopSpin(CommonSpinResult{.Wheel = Wheel(board->gameResult.FinalValues)}, true);
  Run(1);
  EXPECT_EQ(Shown(), "123 456 ");
  EXPECT_EQ(board->StartSpin(), SlotReturnCode::Success);
  Land({{6, 5, 4}, {3, 2, 1}});
  RunToTheEnd();
  EXPECT_EQ(Shown(), "654 321 ");
}

class UICover : public SystemView {};

TEST_F(Board, ASpinWithoutAnAnswerIsReportedNowAndThenNotCountingPauses) {
  MakeBoard(2);
  HearAll();
  board->StartSpin();
  Run(20);
  const Ref<UICover> cover = UIKit::OpenPanel<UICover>(UILevel::System);
  const float stands = board->Reels[0]->CellAt(0)->LocalPosition().y;
  Run(20);
  EXPECT_EQ(board->Reels[0]->CellAt(0)->LocalPosition().y, stands);
  cover->CloseSelf();
  Run(4);
  EXPECT_EQ(TakeLog(), "start ");
  Run(2);
  EXPECT_EQ(TakeLog(), "late ");
  Run(30);
  EXPECT_EQ(TakeLog(), "late ") << "the connection may have come back without the answer";
}

TEST_F(Board, ARefusalAndAFailedStepFreeAllBoardsThatPlayTogether) {
  SlotGame& beside = MakeBoard(2);
  const std::string before = Shown();
  MakeBoard(2);
  for (SlotGame* const each : {&beside, board.Get()}) each->StartSpin();
  Run(0.2);
  SlotGame::CancelSpin();
  Run(0.5);
  EXPECT_FALSE(beside.InSpin);
  EXPECT_FALSE(board->InSpin);
  EXPECT_EQ(Shown(), before);

  FramesToSpinable();
  board->StartRoutine(SlotGame::Held(HoldAndFail(beside)));
  EXPECT_FALSE(beside.Spinable());
  Run(0.1);
  EXPECT_TRUE(beside.Spinable());
}

TEST_F(Board, ARefusedSpinLandsOnWhatWasShownBefore) {
  MakeBoard(3);
  std::vector<BaseFixReel> fixed(3);
  for (int i = 0; i < 3; ++i) fixed[std::size_t(i)].symbolList = {i, i + 1, i + 2};
  board->ApplyLocalResult(fixed, {}, false);
  const auto refuse = [&](double after) {
    ASSERT_EQ(board->StartSpin(), SlotReturnCode::Success);
    Run(after);
    board->CancelSpin();
    Run(0.5);
    EXPECT_FALSE(board->InSpin);
    FramesToSpinable();
  };
  refuse(0.3);  // the symbols from before the spin must come back
  EXPECT_EQ(Shown(), "012 123 234 ");

  board->StartSpin();
  Land({{1, 2, 3}, {4, 5, 6}, {7, 8, 9}});
  RunToTheEnd();
  FramesToSpinable();
  board->ReplaceSymbol(1, 1, 0);  // machines may replace symbols after a result
  refuse(0.02);
  EXPECT_EQ(Shown(), "123 406 789 ");
  EXPECT_EQ(board->gameResult.FinalValues[1], (std::vector{4, 0, 6}));

  board->gameResult.FinalValues.pop_back();  // a damaged result must not come back, as machines read all reels
  refuse(0.02);
  EXPECT_EQ(board->gameResult.FinalValues.size(), 3U);
}

TEST_F(Board, ShowsAllWinsTogetherThenEachAlone) {
  MakeBoard(3);
  HearAll();
  board->StartSpin();
  Land({{1, 2, 3}, {1, 5, 6}, {1, 8, 9}},
       {{.lineId = 4, .pos = {{0, 0}, {1, 0}}}, {.lineId = 7, .pos = {{0, 0}, {2, 2}, {9, 9}}}});
  RunToTheEnd();
  TakeLog();
  EXPECT_EQ(board->GetWinLineCount(), 2);
  Run(0.1);
  EXPECT_EQ(TakeLog(), "show-1 ");
  EXPECT_FALSE(board->Reels[0]->RowAt(0)->ActiveSelf());
  EXPECT_FALSE(board->Reels[2]->RowAt(2)->ActiveSelf());
  EXPECT_TRUE(board->Reels[1]->RowAt(1)->ActiveSelf());
  EXPECT_EQ(board->LineAnim()->Layer(UILineAnimType::Symbol).allSymbol.size(), 3U);
  Run(6.1);
  EXPECT_EQ(TakeLog(), "hide-1 show4 hide-1 show7 show-1 ");

  board->HideShowServerLine();  // also hides paylines that are drawn across the symbols
  EXPECT_EQ(TakeLog(), "hide-1 ");
  EXPECT_TRUE(board->Reels[2]->RowAt(2)->ActiveSelf());
  Run(6.1);
  EXPECT_EQ(TakeLog(), "");
  board->SplashChangeState(Line, false);
  FramesToSpinable();
  board->StartSpin();
  EXPECT_TRUE(board->LineAnim()->Layer(UILineAnimType::Symbol).allSymbol.empty());
}

TEST_F(Board, StickySymbolsPlayInWinsAndStay) {
  struct Playing : AbstractSlotSymbolAnim {
    void OnShowWin() override { isPlaying = true; }
    void OnHideWin() override { isPlaying = false; }
    bool isPlaying = false;
  };
  MakeBoard(3);
  for (Symbol& symbol : board->Symbols) {
    symbol.mPrefabAnim = MakeTemplate("playing", [](Node& root) { root.Add<Playing>(); });
    symbol.mPrefabKuang = Tile("frame");
  }
  StickyCells held(*board, UILineAnimType::SymbolAfter2);
  const auto isPlaying = [&](Cell at) { return held.At(at)->Get<Playing>()->isPlaying; };
  Node* const sticky = held.Put({1, 0}, 5);
  held.Put({0, 1}, 6, {1, 2});  // a picture over two cells takes part in the win of either cell
  const auto win = [&](std::vector<Cell> cells) {
    board->Reset();
    board->StartSpin();
    Land({{1, 2, 3}, {1, 5, 6}, {1, 8, 9}}, {{.lineId = 4, .pos = std::move(cells)}});
    RunToTheEnd();
    Run(0.1);
  };
  win({{0, 0}, {1, 0}});
  EXPECT_TRUE(isPlaying({1, 0}));
  EXPECT_FALSE(isPlaying({0, 1}));
  EXPECT_TRUE(board->LineAnim()->GetSymbolAnim(0, 0));
  EXPECT_FALSE(board->LineAnim()->GetSymbolAnim(1, 0));
  win({{0, 1}, {0, 2}, {1, 1}});
  EXPECT_FALSE(isPlaying({1, 0}));
  EXPECT_TRUE(isPlaying({0, 1}));
  const auto& frames = board->LineAnim()->Layer(UILineAnimType::Kuang).allSymbol;
  EXPECT_EQ(frames.size(), 2U);  // the picture over two cells has a single frame
  EXPECT_EQ(frames.at({0, 1})->Position(), held.At({0, 1})->Position());
  board->ForgetWins();
  EXPECT_FALSE(isPlaying({0, 1}));
  EXPECT_EQ(held.At({1, 0}), sticky);

  held.Set({{{2, 1}, 3}});
  EXPECT_FALSE(held.At({1, 0}));
  EXPECT_EQ(held.At({2, 1})->Position(), board->GetCell(2, 1)->Position());
}

// A cell's symbol may exist on the reel, above the reel, and on a higher layer. Only the highest one may be visible.
TEST_F(Board, NothingIsVisibleBehindALiftedSymbol) {
  MakeBoard(1);
  Land({{1, 2, 3}});
  RunToTheEnd();
  UILineAnim& layers = *board->LineAnim();
  const Node& landed = *layers.CreateAnim(UILineAnimType::Symbol, board->GetResultSymbol(0, 1), true);
  const Node& forward = *layers.CreateAnim(UILineAnimType::SymbolAfter2, board->GetResultSymbol(0, 1), true);
  const auto isAlone = [&] {
    return forward.ActiveSelf() && !landed.ActiveSelf() && !board->Reels[0]->RowAt(1)->ActiveSelf();
  };
  EXPECT_TRUE(isAlone());
  board->ControlHide(true);
  board->ControlShow(true);
  EXPECT_TRUE(isAlone());
  EXPECT_TRUE(board->Reels[0]->RowAt(0)->ActiveSelf());
}

// GetCell returns what the player sees: the symbol on the reel, or a moving copy above the reel.
TEST_F(Board, ACellHasOnePictureAlsoWhenItMovesOrIsReplaced) {
  MakeBoard(2);
  board->StartSpin();
  Land({{1, 9, 3}, {4, 5, 6}});
  RunToTheEnd();
  const auto own = [&] { return board->Reels[0]->RowAt(1); };
  EXPECT_EQ(board->GetCell(0, 1), own());
  EXPECT_EQ(board->GetCell(0, 3), nullptr);
  Node* const moving = board->LineAnim()->CreateAnim(UILineAnimType::Symbol, board->GetResultSymbol(0, 1), true);
  EXPECT_EQ(board->GetCell(0, 1), moving);
  board->ReplaceSymbol(0, 1, 7);
  EXPECT_EQ(board->GetCell(0, 1), own());
  EXPECT_TRUE(own()->ActiveSelf());
  EXPECT_EQ(Shown(), "173 456 ");
  // the spin's result changes, too, since winning paylines take their symbols from it
  EXPECT_EQ(board->GetResultSymbol(0, 1).SymbolId, 7);
}

// A symbol that has landed is animated if it may still win a feature.
TEST_F(Board, SymbolsThatMayWinAFeatureMoveAfterLanding) {
  MakeBoard(3);
  for (Symbol& symbol : board->Symbols)
    symbol.mPrefabAnim = MakeTemplate("living", [](Node& root) {
      root.Add<Skeleton>();
      root.Add<AbstractSlotSymbolAnim>();
    });
  board->bShowFirstStop = true;
  board->landed = {0, 0, -1};
  board->StartSpin();
  Land({{1, 9, 3}, {4, 5, 6}, {9, 8, 7}});
  RunToTheEnd();
  const auto isAlive = [&](int x, int y) { return board->GetCell(x, y) != board->Reels[std::size_t(x)]->RowAt(y); };
  EXPECT_TRUE(isAlive(0, 1));
  EXPECT_FALSE(isAlive(0, 0));
  EXPECT_FALSE(isAlive(2, 0));
  EXPECT_FALSE(board->Reels[0]->RowAt(1)->ActiveSelf());
  EXPECT_TRUE(board->Reels[2]->RowAt(0)->ActiveSelf());
}

// A machine can shrink symbols into a corner of their cells, to make room for another picture.
TEST_F(Board, SymbolsAboveTheBoardShrinkAndGrowBack) {
  MakeBoard(2);
  Land({{1, 2, 3}, {4, 5, 6}});
  RunToTheEnd();
  for (const int x : {0, 1}) board->LineAnim()->CreateAnim(UILineAnimType::Symbol, board->GetResultSymbol(x, 0), true);
  const Node& moving = *board->LineAnim()->GetSymbolAnim(0, 0);
  const Node& other = *board->LineAnim()->GetSymbolAnim(1, 0);
  const Vec3 home = moving.LocalPosition();
  const Ref<ISlotGameSystem> slot = GameApp::Interface().GetSystem<ISlotGameSystem>();
  slot->SymbolAnimToSmall(UILineAnimType::Symbol, {100, 80}, 0.5F, 0.4F, [](int reel, int, int) { return reel == 0; });
  Run(0.5);
  EXPECT_EQ(moving.scale.x, 0.5F);
  EXPECT_EQ(moving.LocalPosition(), home + Vec3(25, -20, 0));
  EXPECT_EQ(other.scale.x, 1);
  slot->SymbolAnimToBig(UILineAnimType::Symbol, {100, 80}, 0.4F);
  Run(0.5);
  EXPECT_EQ(moving.scale.x, 1);
  EXPECT_EQ(moving.LocalPosition(), home);
}

TEST_F(Board, AWinsCellsComeFromTheTableOfLines) {
  struct Case {
    int lineId, count;
    std::vector<Cell> cells;
  };
  std::vector<BaseLineWinConfig> table(2);
  table[0].lineInfo = {0, 1, 2};
  table[1].lineInfo = {2, 1, 0};
  table[1].linePos = {2, 1, 0};
  for (const Case& c :
       {Case{1, 2, {{0, 1}, {1, 2}}}, {2, 3, {{2, 3}, {1, 2}, {0, 1}}}, {2, 9, {{2, 3}, {1, 2}, {0, 1}}}}) {
    CommonSpinResult result;
    result.AddWinLinesPos({Win(c.lineId, c.count)}, table, 1);
    ASSERT_EQ(result.WinLines.size(), 1U);
    EXPECT_EQ(result.WinLines[0].pos, c.cells) << c.lineId << " " << c.count;
  }
  for (const int unknown : {-1, 0, 3}) {
    CommonSpinResult result;
    result.AddWinLinesPos({Win(unknown, 3)}, table, 0);
    EXPECT_TRUE(result.WinLines.empty()) << unknown;
  }
}

TEST_F(Board, ClosedRowsAboveMoveWinningWaysLikeLines) {
  MakeBoard(2, 5);
  Slot2::TThemeInfo game;
  game.wheel = Wheel({{1, 2, 3, 4, 5}, {1, 2, 3, 4, 5}});
  Slot2::TWinWays way;
  way.winPos = {Slot2::TPosition{.x = 0, .y = 1}, Slot2::TPosition{.x = 1, .y = 0}};
  game.winWays.emplace_back(std::move(way));
  for (int spin = 0; spin < 2; ++spin) {
    board->Reset();
    board->StartSpin();
    board->gameResult.FinalValues = {{1, 2, 3, 4, 5}, {1, 2, 3, 4, 5}};
    board->StopSpin(game, false, {}, {}, 2);
    ASSERT_EQ(board->Lines.size(), 1U);
    EXPECT_EQ(board->Lines[0].ServerSlots, (std::vector<Cell>{{0, 3}, {1, 2}})) << "spin " << spin;
    RunToTheEnd();
  }
}

TEST_F(Board, StandInsAreDrawnByWeightForEachCell) {
  MakeBoard(3);
  const auto show = [&] {
    std::vector<BaseFixReel> fixed(3);
    for (BaseFixReel& reel : fixed) reel.symbolList = {5, 5, 5};
    board->ApplyLocalResult(fixed, {}, false);
    return Shown();
  };
  // reels without a rule of their own use the rule of the first reel
  board->SetReelReplaceWeight({{5, {1, 2, 3}, {0, 4, 0}}});
  EXPECT_EQ(show(), "222 222 222 ");
  board->SetReelReplaceWeight({{5, {3}, {1}}}, 2);
  EXPECT_EQ(show(), "555 555 333 ");
  board->SetReelReplaceWeight({{5, {1, 2}, {1, 3}}});
  board->SetReelReplaceWeights({{1, {{5, {7}, {1}}}}, {2, {{5, {3}, {1}}}}});
  EXPECT_EQ(show(), "555 777 333 ");
  board->SetReelReplaceWeight({{5, {1, 2}, {1, 3}}});
  int ones = 0;
  for (int i = 0; i < 1000; ++i) ones += int(std::ranges::count(show(), '1'));
  EXPECT_NEAR(ones / 9000.0, 0.25, 0.03);
  board->SetReelReplaceWeight({{5, {1, 2}, {0, 0}}});
  EXPECT_EQ(show(), "555 555 555 ");
}

TEST_F(Board, FillersFollowTheirStripAlsoWithLongSymbols) {
  MakeBoard(2);
  LocalResultConfig strip;
  strip.InitResult({}, {5, 6, 7, 8});
  strip.LocalRandomIndex = 1;
  UISGReel& reel = *board->Reels[0];
  const auto next = [&](int count) {
    std::string fillers;
    for (int i = 0; i < count; ++i) fillers += std::to_string(strip.GetRandom(reel));
    return fillers;
  };
  EXPECT_EQ(next(5), "78567");
  strip.longRandom = {.check = [](UISGReel&, int value) { return value == 5; },
                      .endCheck = [](UISGReel&, int value) { return value == 8; },
                      .replace = [](UISGReel&, int) { return 0; },
                      .endReplace = [](UISGReel&, int) { return 9; },
                      .maxL = 2};
  EXPECT_EQ(next(8), "95079507");
}

// --- Copies that are used again ---

struct Pool : BoardFixture {};

TEST_F(Pool, HandsOutIdleCopiesOldestFirstAndNoneThatEnded) {
  const auto tile = Tile("tile");
  BEObjectPool::AddPoolItem(tile, 3);
  BEObjectPool::AddPoolItem(tile, 9);
  BEObjectPool::CreateStartupPools();
  EXPECT_EQ(tile->made, 3);
  Node* const parent = Node::Create("parent");
  std::vector<Ref<Node>> copies;
  for (int i = 0; i < 3; ++i) copies.push_back(BEObjectPool::Spawn(tile, parent, {float(i), 0, 0}));
  for (const Ref<Node>& copy : copies) BEObjectPool::Unspawn(copy.Get());
  BEObjectPool::Unspawn(copies[0].Get());  // returns the copy a second time, which has no effect
  copies[1]->Destroy();
  Run(0.02);
  EXPECT_EQ(BEObjectPool::Spawn(tile, parent), copies[0].Get());
  EXPECT_EQ(BEObjectPool::Spawn(tile, parent), copies[2].Get());
  EXPECT_EQ(tile->made, 3);
  EXPECT_TRUE(copies[2]->Active());
  BEObjectPool::Spawn(tile, parent);
  EXPECT_EQ(tile->made, 4);

  BEObjectPool::ClearPoolItem(tile);
  BEObjectPool::Unspawn(copies[2].Get());
  Run(0.02);
  EXPECT_FALSE(copies[2]);
}

TEST_F(Pool, ManySpinsMakeNoNewCells) {
  MakeBoard(5).mIsNeedSendCommond = false;
  std::size_t nodes = 0;
  for (int i = 0; i < 60; ++i) {
    ASSERT_EQ(board->StartSpin(), SlotReturnCode::Success);
    Run(1);
    Land(std::vector(5, std::vector{i % 10, (i + 1) % 10, (i + 2) % 10}));
    RunToTheEnd();
    board->Reset();
    if (i == 39) nodes = engine.NodeCount();
  }
  EXPECT_LT(engine.NodeCount(), nodes + 10);
}

}  // namespace
