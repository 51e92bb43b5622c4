#pragma once
// A player sees each board of his respins: what the server has told of them stands there at some time.

#include <set>
#include <string>

#include "rules/cells.h"

class ToldBoards {
 public:
  explicit ToldBoards(std::string machine) : machine_(std::move(machine)) {}
  void Look();  // in each frame

 private:
  void Read();
  void Compare() const;

  const std::string machine_;
  int frames_ = 0;
  std::vector<std::set<Cell>> told_;  // the cells that hold something
  std::set<std::set<Cell>> seen_;
};
