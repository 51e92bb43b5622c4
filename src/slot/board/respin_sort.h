#pragma once
// Turns a board of columns into a board of single cells that each spin by themselves.

#include "slot/board/slot_game.h"

class RespinSort : public Component {
 public:
  Ref<SlotGame> slotGame;
  // Each cell is a reel with several rows. Only the row with this index is visible.
  int setDataIndex = 0;
  int reelCount = 20, rowCount = 4;      // number of cells and of rows in the grid
  std::vector<std::vector<Vec2>> Reels;  // positions of the cells, by column, from the top
  Vec2 maskSize;

  void SaveData();  // lays out the columns and saves the cells' positions; the board must have no reels yet
  void Generate();  // creates the cells' reels, column by column

 private:
  Node* SpawnMask(int i, Vec2 place, Node& parent) const;
};
