#include "../ui/panel_fixture.h"
#include "api/slot.h"
#include "engine/templates.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/picks/match_three.h"
#include "slot/picks/pick_game.h"
#include "slot/picks/pick_tiles.h"
#include "slot/picks/taps.h"
#include "slot/systems/turn.h"

namespace {

AssetRef<Template> ItemNamed(const std::string& name) {
  return MakeTemplate(name, [](Node& root) { Node::Create("symbolClick", &root)->Add<Button>(); });
}

struct Grid : PanelFixture {
  PutGame* grid = nullptr;
  void Make(int count, int inLine) {
    grid = Node::Create("grid")->Add<PutGame>();
    grid->SetTemplate(ItemNamed("slot"));
    grid->SetSpace(100, 100);
    grid->SetArrangeNum(inLine);
    grid->SetTotalNum(count);
  }
  std::vector<Vec2> Places() const {
    std::vector<Vec2> places;
    for (const Ref<Node>& slot : grid->Slots()) places.push_back(slot->LocalPosition());
    return places;
  }
};

TEST_F(Grid, CentresEachLineByItself) {
  Make(7, 4);
  const std::vector<Vec2> fourAndThree{{-150, 50}, {-50, 50}, {50, 50}, {150, 50}, {-100, -50}, {0, -50}, {100, -50}};
  EXPECT_EQ(Places(), fourAndThree);
  grid->SetStaggered(true, PutGame::StaggeredMode::FIRST_MORE);
  EXPECT_EQ(Places(), fourAndThree);
  grid->SetStaggered(true, PutGame::StaggeredMode::SECOND_MORE);
  EXPECT_EQ(Places(),
            (std::vector<Vec2>{{-100, 50}, {0, 50}, {100, 50}, {-150, -50}, {-50, -50}, {50, -50}, {150, -50}}));
  grid->SetArrangeByCol(true);
  grid->SetOffset(10, 20);
  EXPECT_EQ(Places()[0], (Vec2{-40, 120}));
  EXPECT_EQ(Places()[6], (Vec2{60, -130}));
  const std::vector<Vec2> before = Places();
  grid->SetArrangeNum(0);  // has no effect: lines need at least one slot
  EXPECT_EQ(Places(), before);
  grid->SetStaggered(true, PutGame::StaggeredMode::FIRST_MORE);
  grid->SetArrangeNum(1);  // has no effect: every second line would be empty
  EXPECT_EQ(grid->Slots().size(), 7U);
}

struct Picks : Grid {
  struct Panel : PickGame {
    std::function<void()> next;  // the test calls this function when an item has been opened completely
    std::vector<int> reveals;    // for each tap: the slot of the item, and the number of earlier taps
    void ChangeClickSymbol(int pos, int templateIndex, int clickIndex, int type) override {
      PickGame::ChangeClickSymbol(pos, templateIndex, clickIndex, type);
      reveals.insert(reveals.end(), {pos, clickIndex});
    }
    void ChangeNextClick(std::function<void()> closeBack) override { next = std::move(closeBack); }
    bool IsOpen(int slot) const { return bool(afterClickSymbol[std::size_t(slot)]); }
    void Tap(int slot) { symbolClick[std::size_t(slot)]->FireClick(); }
  };
  Panel* panel = nullptr;

  void Open() {
    Make(6, 3);
    Node* const root = Node::Create("picks");
    root->SetActive(false);
    grid->node->SetParent(root);
    panel = root->Add<Panel>();
    panel->beforeClick = ItemNamed("closed");
    panel->afterClick = {ItemNamed("open")};
    root->SetActive(true);
  }
};

TEST_F(Picks, AnInterruptedPickKeepsItsOpenTiles) {
  Picked::ClearJackpotData();
  Open();
  panel->Tap(5);  // ignored, because the pick hasn't started yet
  panel->StartPickGame();
  panel->Tap(5);
  panel->Tap(1);  // ignored while item 5 is revealed
  EXPECT_EQ(std::exchange(panel->reveals, {}), (std::vector{5, 0}));
  panel->next();
  panel->Tap(5);  // ignored, because this item is open already
  panel->Tap(2);
  EXPECT_EQ(std::exchange(panel->reveals, {}), (std::vector{2, 1}));
  panel->node->Destroy();

  Open();
  EXPECT_EQ(std::exchange(panel->reveals, {}), (std::vector{5, 0, 2, 1}));
  EXPECT_TRUE(panel->IsOpen(5) && panel->IsOpen(2));
  EXPECT_FALSE(panel->IsOpen(1));
  panel->StartPickGame();
  panel->Tap(1);
  EXPECT_EQ(Picked::Load().clickPos, (std::vector{5, 2, 1}));
  EXPECT_EQ(Picked::Load().clickType, (std::vector{10, 10, 10}));

  // When the panel is hidden and shown again, it opens the items of the saved picks again.
  panel->node->SetActive(false);
  Run(0.02);
  panel->node->SetActive(true);
  EXPECT_TRUE(panel->IsOpen(1));
  Picked::ClearJackpotData();
  EXPECT_TRUE(Picked::Load().clickPos.empty());
}

TEST_F(Picks, TheRunEndsOnceItsTimeIsOver) {
  Picked::ClearJackpotData();
  Open();
  panel->StartPickGame();
  panel->SetRunningTime(1);
  panel->SetPickType(PickGame::PickType::PICK_END);
  Run(0.9);
  EXPECT_TRUE(panel->CanRun());
  Run(0.2);
  EXPECT_FALSE(panel->CanRun());
}

struct Tiles : PanelFixture {
  struct Safes : PickTiles {
    std::string* story = nullptr;
    void Draw(Node& open, int which) override { *story += open.Parent()->name + "=" + std::to_string(which) + " "; }
    Task<> Opened(Node&, int) override {
      *story += "! ";
      co_await Seconds(1);
    }
  };
  SavedProgress<std::vector<int>> taps{"safes"};
  Safes* safes = nullptr;

  Tiles() {
    AbstractSlotLocalCfg::Make<AbstractSlotLocalCfg>();
    GameApp::Interface().GetModel<ISlotGameModel>()->SpinResult = Slot2::Rsp_Spin{.curMill = 77};
    taps.Set({});
  }
  static Node* MakeTiles(const char* name) {
    Node* const place = Node::Create(name);
    for (int i = 0; i < 5; ++i) {
      Node* const tile = Node::Create("Tile" + std::to_string(i), place);
      tile->Add<Button>();
      Node::Create("Closed", tile), Node::Create("Open", tile), Node::Create("Glow", tile);
    }
    return place;
  }
  void Enter(const char* name = "place", PickTiles::Meanwhile meanwhile = PickTiles::Meanwhile::Nothing) {
    Node* const place = MakeTiles(name);
    safes = place->Add<Safes>();
    safes->story = &story;
    safes->meanwhile = meanwhile;
    safes->StartRoutine(safes->Pick(4, taps));
    Run(0.2);
  }
  void Tap(int tile) const { safes->node->FindDeep("Tile" + std::to_string(tile))->Get<Button>()->FireClick(); }
};

TEST_F(Tiles, OpenOneAtATimeAlsoAfterReentry) {
  Enter();
  for (const int tile : {2, 4, 0}) Tap(tile);  // the last two taps come while the first tile opens
  Run(1.2);
  EXPECT_EQ(TakeLog(), "Tile2=0 ! ");
  Tap(4);
  Run(0.5);
  EXPECT_EQ(TakeLog(), "Tile4=1 ! ");
  safes->node->Destroy();
  Enter();
  EXPECT_EQ(TakeLog(), "Tile2=0 Tile4=1 ! ") << "the other one had more to do";
  for (const int tile : {4, 3, 0}) Run(1.2), Tap(tile);
  Run(2);
  EXPECT_EQ(TakeLog(), "Tile3=2 ! Tile0=3 ! ");
  safes->StartRoutine(safes->RevealRemaining(1));
  EXPECT_EQ(TakeLog(), "Tile1=4 ") << "picked tiles stay";
}

TEST_F(Tiles, MayOpenOneByOneOrSideBySide) {
  Enter("row", PickTiles::Meanwhile::Next);
  for (const int tile : {2, 4, 4, 0}) Tap(tile);
  Run(0.5);
  EXPECT_EQ(TakeLog(), "Tile2=0 ! ");
  Run(2);
  EXPECT_EQ(TakeLog(), "Tile4=1 ! Tile0=2 ! ");
  safes->node->Destroy();
  taps.Set({});
  Enter("table", PickTiles::Meanwhile::AtOnce);
  for (const int tile : {2, 4, 4, 0}) Tap(tile);
  Run(0.2);
  EXPECT_EQ(TakeLog(), "Tile2=0 ! Tile4=1 ! Tile0=2 ! ");
}

TEST_F(Tiles, WaitForThePlayerOnAPageInBetween) {
  Enter();
  Tap(2);
  Run(0.6);
  Enter("keys");
  Run(3);
  EXPECT_EQ(TakeLog(), "Tile2=0 ! ");
}

TEST_F(Tiles, EndAMatchEvenIfTheServerSendsMoreKindsThanTiles) {
  Node* const place = MakeTiles("match");
  auto* const match = place->Add<MatchThree>();
  match->onOver = [this] { story += "over"; };
  match->StartRoutine(match->Play(std::vector(300, 1), taps));
  for (int tile = 0; tile < 5; ++tile) place->Child(tile)->Get<Button>()->FireClick();
  EXPECT_EQ(TakeLog(), "over");
}

struct Taps : PanelFixture {
  Taps() {
    GameApp::Interface().GetModel<ISlotGameModel>()->IsAutoSpin(true);
    for (int i = 0; i < 3; ++i) cards.push_back(AddButton(UIKit::Root().node, "card", {200, 90}));
    Choose(*this).Detach();
  }
  static Task<> Choose(Taps& test) { test.chosen = co_await AwaitTap(test.cards); }
  std::vector<Ref<Button>> cards;
  int chosen = -1;
};

TEST_F(Taps, AreLeftToThePlayerInAutomaticPlay) {
  Run(60);
  EXPECT_EQ(chosen, -1);
  cards[1]->FireClick();
  Run(0.1);
  EXPECT_EQ(chosen, 1);
}

}  // namespace
