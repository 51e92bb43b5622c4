#pragma once
// Rebuilds a board of columns as a board of single cells: each cell becomes a reel of its own, behind its own window,
// in the same place. Set the board's rows and hidden rows before.

#include "slot/board/slot_game.h"

class RespinSort : public Component {
 public:
  Ref<SlotGame> slotGame;
  // Each cell is a reel with several rows, of which its window shows only one: this one, counted from the top.
  int setDataIndex = 0;
  int reelCount = 20, rowCount = 4;      // number of cells and of rows in the grid
  std::vector<std::vector<Vec2>> Reels;  // positions of the cells, by column, from the top
  Vec2 maskSize;

  void SaveData();  // lays out the columns and saves the cells' positions; the board must have no reels yet
  void Generate();  // creates the cells' reels, column by column

 private:
  Node* SpawnMask(int i, Vec2 place, Node& parent) const;
};
