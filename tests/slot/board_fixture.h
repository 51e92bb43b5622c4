#pragma once
// A board of numbered tiles, without a machine around it.

#include "../ui/panel_fixture.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/board/object_pool.h"
#include "slot/board/slot_game.h"

struct TileTemplate : Template {
  bool isMoving = false;
  mutable int made = 0;
  Node* Instantiate(Node* parent) const override {
    ++made;
    Node* const tile = Node::Create(name, parent);
    if (isMoving) tile->Add<AbstractSlotSymbolAnim>();
    return tile;
  }
};
inline std::shared_ptr<TileTemplate> Tile(std::string name, bool isMoving = false) {
  auto tile = std::make_shared<TileTemplate>();
  tile->isMoving = isMoving;
  tile->name = std::move(name);
  return tile;
}

struct BoardFixture : PanelFixture {
  Ref<SlotGame> board;

  // Makes a board with the symbols 0 to 9. Symbol 9 is a scatter.
  SlotGame& MakeBoard(int reels, int rows = 3, int above = 1, int below = 3) {
    board = Node::Create("board")->Add<SlotGame>();
    board->RowCount = rows;
    board->AddTopCount = above;
    board->AddBelowCount = below;
    std::vector<Symbol> symbols;
    for (int i = 0; i < 10; ++i) {
      Symbol symbol{.value = i, .type = i == 9 ? SymbolType::Scatter : SymbolType::Normal};
      symbol.mPrefab = Tile("symbol " + std::to_string(i));
      symbol.mPrefabAnim = Tile("moving " + std::to_string(i), true);
      BEObjectPool::CreatePool(symbol.mPrefab, 0);
      symbols.push_back(std::move(symbol));
    }
    board->SymbolAddList(std::move(symbols));
    board->SetReelCount(reels);
    board->SetLineAnimParent(*Node::Create("UILineAnim", board->node));
    return *board;
  }

  static msg::Sub<Slot2::TWheelInfo> Wheel(const std::vector<std::vector<int>>& columns) {
    Slot2::TWheelInfo wheel;
    for (const std::vector<int>& column : columns) {
      Slot2::TReelInfo reel;
      reel.symbols = column;
      wheel.reels.emplace_back(std::move(reel));
    }
    return wheel;
  }

  // Returns the symbols in the visible rows, a word for each reel.
  std::string Shown() const {
    std::string shown;
    for (const Ref<UISGReel>& reel : board->Reels) {
      for (int row = 0; row < board->RowCount; ++row)
        shown += std::to_string(reel->ValueAt(reel->TransformAwardIndex(row)));
      shown += ' ';
    }
    return shown;
  }
  void Land(const std::vector<std::vector<int>>& columns, std::vector<WinLinesPos> wins = {}) {
    board->gameResult.FinalValues = columns;
    board->StopSpin(CommonSpinResult{.Wheel = Wheel(columns), .WinLines = std::move(wins)}, false);
  }
  void RunToTheEnd() {
    for (int i = 0; i < 3000 && board->InSpin; ++i) engine.RunFrame(1.0 / 60);
    ASSERT_FALSE(board->InSpin);
  }
};
