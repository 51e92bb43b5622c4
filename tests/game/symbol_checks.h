#pragma once
// Checks that the player sees all symbols that the server sends, in the same cells.

#include <string>
#include <vector>

#include "protocol/message.h"
#include "rules/cells.h"

class SymbolChecks {
 public:
  explicit SymbolChecks(std::string machine) : machine_(std::move(machine)) {}
  void Look();     // call it in each frame
  void Compare();  // call it once a turn is over

 private:
  struct Told {
    std::string name;  // where the board is in the reply, such as "/BonusGame/themeRespin/wheel"
    Grid symbols;
    bool isWild = false;  // true: the server has only sent the cell of a wild, and not a whole board
    bool isSeen = false;
  };
  void See();
  void Read();
  void Read(const msg::Message& message, const std::string& name);
  void ReadOwn(const std::string& bytes, const std::string& name, const std::string& part);
  void Add(const std::string& name, const Grid& symbols);
  void AddWild(const std::string& name, Cell at);

  const std::string machine_;
  int frames_ = 0;
  std::vector<msg::Any> answer_;
  std::vector<Told> told_;
};
