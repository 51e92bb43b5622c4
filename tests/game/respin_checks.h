#pragma once
// Checks that all boards of the respins are on the screen at some time. Respins must end when the board is full or no
// spin is left.

#include <optional>
#include <set>
#include <string>

#include "rules/cells.h"

class RespinChecks {
 public:
  explicit RespinChecks(std::string machine) : machine_(std::move(machine)) {}
  void Look();  // call it in each frame

 private:
  void Read();
  void Compare() const;

  const std::string machine_;
  int frames_ = 0;
  std::vector<std::set<Cell>> told_;  // for each board that the server has sent: the cells with a symbol
  std::size_t columns_ = 0, rows_ = 0;
  std::set<std::set<Cell>> seen_;
  std::optional<int> left_;  // number of spins left, as last shown
  std::size_t size_ = 0;     // number of cells on the board
};
