#pragma once
// The frames and the houses of free games on their board, and who blows the houses away at the end. Two machines have
// them; each tells the story in its own order.

#include "protocol/message.h"
#include "rules/houses.h"
#include "slot/board/slot_game.h"

namespace Slot2 {
struct TJpWin;
}

void AddHouseFrames();  // their pictures

struct House {
  Cell at;
  int level = kStraw;
  std::int64_t coins = 0;
  msg::Sub<Slot2::TJpWin> jackpot;  // in place of coins
  bool isSymbol = false;            // a scatter lives there, and it pays nothing
};
// All that stand on a board, by reel and row. `codes` name what they hold; `next` is asked for each jackpot, and says
// what that has paid before it counts several times.
std::vector<House> HousesOf(const Grid& levels, const Grid& codes, HousePrize (*prizeOf)(int code), std::int64_t bet,
                            const std::function<msg::Sub<Slot2::TJpWin>(int jackpot)>& next);
std::int64_t SumOf(const std::vector<House>& houses);
// Those with a jackpot, but for what he had collected before he left. They are told in this order.
std::vector<House> JackpotsLeft(std::vector<House> houses);

// Lies on a board's node.
class HouseBoard : public AbstractMonoController {
 public:
  struct Look {
    std::string machine;           // "10019"
    const char* first = "straw";   // what the lowest frames are made of
    int symbol = 0;                // who may live in a house
    const char* symbolLands = "";  // and is heard there
    std::vector<std::string> tiers = {"MINI", "MINOR", "MAJOR", "GRAND", "SUPER"};
  };
  void Init(SlotGame& board, Look look);

  // --- Frames ---
  int LevelAt(Cell at) const;
  void Frame(Cell at, int level, bool moves = true);    // in place of a lower one; with its sound
  Task<> Grow(const Grid& levels, float apart = 1.1F);  // those that are not there yet, level by level
  void Show(const Grid& levels);                        // these and no others, at once

  // --- Houses ---
  void Darken(bool isDark = true);  // all cells
  void Build(House house);          // in place of its frame
  bool Has(int level) const;        // houses of that kind
  // The wind takes them, and their coins join the turn's total. Ends when the last one has.
  Task<> Open(int level, float apart);
  void OpenAtOnce(int level);
  void Shine(Cell at);  // a house that pays
  void Clear();         // all of it

  // --- What else moves over the cells ---
  Vec3 PlaceOf(Cell at) const;
  float CellSize() const { return float(board_->SymbolSize); }
  Node* Put(const std::string& sprite, Cell at, float part = 0.9F);  // so much of a cell
  Task<> Fly(const std::string& sprite, Cell from, Cell to, float seconds);
  void ShowAmount(Cell at, std::int64_t coins, float seconds);

 private:
  struct Standing {
    House house;
    Ref<Node> body, prize;
  };
  void Play(const std::string& sound) const;
  void Reveal(Standing& standing, bool moves);
  Task<> OpenOne(std::size_t which);
  Node* Layer() const;

  Ref<SlotGame> board_;
  Look look_;
  std::map<Cell, std::pair<int, Ref<Node>>> frames_;
  std::vector<Standing> houses_;
  Ref<Node> shade_;
};

// He comes in from the left edge of the screen, blows across the board, and leaves. Lies on his node, which rests at
// his place; beside it lies what he blows.
class Blower : public AbstractMonoController {
 public:
  void Init(Node& wind) { wind_ = &wind; }
  void Come(float foot, float size);  // he stands so high above the screen's middle
  // He breathes in so many times; the wind reaches the houses after so many seconds.
  void Blow(int breaths, float reaches);
  void Leave();

 private:
  Ref<Node> wind_;
  float restsAt_ = 0;
};
