#pragma once
// Turns a board of columns into one where each cell is a reel of its own, behind a window of its own, at the places
// that the cells of the columns had. Set the board's rows and hidden rows first.

#include "slot/board/slot_game.h"

class RespinSort : public Component {
 public:
  Ref<SlotGame> slotGame;
  int setDataIndex = 0;                  // the row of each reel that shows through its window, from the top
  int reelCount = 20, rowCount = 4;      // cells of the grid, and its rows
  std::vector<std::vector<Vec2>> Reels;  // by column, the places of its cells from the top
  Vec2 maskSize;

  void SaveData();  // lays the columns out and notes their places; the board must have no reels yet
  void Generate();  // the reels of the cells, column by column

 private:
  Node* SpawnMask(int i, Vec2 place, Node& parent) const;
};
