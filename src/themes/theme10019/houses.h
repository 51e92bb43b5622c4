#pragma once
// Frames around cells turn into houses with prizes, which a figure blows away in the end. Two machines use this code.

#include "protocol/message.h"
#include "rules/houses.h"
#include "slot/board/slot_game.h"

namespace Slot2 {
struct TJpWin;
}

void AddHouseFrames();  // draws the pictures of the frames around cells; call this once, before a board uses them

struct House {
  Cell at;
  int level = kStraw;
  std::int64_t coins = 0;
  msg::Sub<Slot2::TJpWin> jackpot;  // the jackpot in the house, instead of coins; null: none
  bool isSymbol = false;            // the house contains a scatter, and pays nothing
};
// Turns the frames on a board into houses, and returns the houses by reel and row.
// - levels: the kind of frame around each cell, a `FrameKind`
// - codes: the server's number for the prize in each cell
// - next: returns the server's next win of a jackpot
std::vector<House> HousesOf(const Grid& levels, const Grid& codes, HousePrize (*prizeOf)(int code), std::int64_t bet,
                            const std::function<msg::Sub<Slot2::TJpWin>(int jackpot)>& next);
std::int64_t SumOf(const std::vector<House>& houses);
// Returns the houses whose jackpots aren't collected yet, in the order in which jackpots are shown.
std::vector<House> JackpotsLeft(std::vector<House> houses);

// Frames and houses on a board. Add it to the board's node.
class HouseBoard : public AbstractMonoController {
 public:
  struct Look {
    std::string machine;  // the machine's number: "10019"
    // the lowest of three kinds of frames around cells; the others are "wood" and "bricks"
    const char* first = "straw";
    int symbol = 0;                   // symbol that a house can contain instead of coins
    const char* symbolLands = "";     // sound of the symbol that a house contains
    const char* jackpotAppears = "";  // sound of a jackpot that a house contains; empty: silent
    bool breaksTogether = false;      // true: the houses of a level share one sound as they break
    std::vector<std::string> tiers = {"MINI", "MINOR", "MAJOR", "GRAND", "SUPER"};
  };
  void Init(SlotGame& board, Look look);

  // --- Frames ---
  int LevelAt(Cell at) const;
  // Puts a frame around this cell. `level`: `kStraw`, `kWood` or `kBricks`. `isAnimated`: with animation and sound.
  void Frame(Cell at, int level, bool isAnimated = true);
  // Adds missing frames, level by level, every `apart` seconds. `again`: cells whose frames appear anew.
  Task<> Grow(const Grid& levels, float apart = 1.1F, std::set<Cell> again = {});
  void Show(const Grid& levels);  // shows exactly these frames, without animation

  // --- Houses ---
  void Darken(bool isDark = true);  // darkens all cells without a frame; false: lights them up again
  void Build(House house);          // shows a house on its cell, in place of the frame
  bool Has(int level) const;        // true if there are houses of this level: straw, wood or bricks
  // Blows away the houses of a level, and adds their coins to the turn's total. `apart`: seconds from house to house.
  Task<> Open(int level, float apart);
  void OpenAtOnce(int level);
  void Shine(Cell at);  // highlights a house that pays
  void Clear();         // removes all frames and houses

  // --- Other things above the cells ---
  Vec3 PlaceOf(Cell at) const;
  float CellSize() const { return float(board_->SymbolSize); }
  // Puts a picture on a cell; `part`: its size in relation to the cell.
  Node* Put(const std::string& sprite, Cell at, float part = 0.9F);
  Task<> Fly(const std::string& sprite, Cell from, Cell to, float seconds);
  Node* ShowAmount(Cell at, std::int64_t coins);  // the caller removes it

 private:
  struct Standing {
    House house;
    Ref<Node> body, prize;
  };
  void Play(const std::string& sound) const;
  void Reveal(Standing& standing, bool isAnimated);
  Task<> OpenOne(std::size_t which);
  Node* Layer() const;

  Ref<SlotGame> board_;
  Look look_;
  std::map<Cell, std::pair<int, Ref<Node>>> frames_;
  std::vector<Standing> houses_;
  Ref<Node> shade_;
};

// A figure that comes in from the left, blows across the board, and leaves. Add this component to the figure's node.
class Blower : public AbstractMonoController {
 public:
  void Init(Node& wind) { wind_ = &wind; }
  void Come(float foot, float size);  // lets the figure come in; `foot`: height of its feet above the screen's middle
  // `breaths`: how often the figure breathes in. `reaches`: seconds until the wind reaches the houses.
  void Blow(int breaths, float reaches);
  void Leave();

 private:
  Ref<Node> wind_;
  float restsAt_ = 0;
};
