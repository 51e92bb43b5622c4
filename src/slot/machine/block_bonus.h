#pragma once
// A bonus on a board of cells, where a block collects: rules/walking_block.h says how. The server sends all boards at
// once; they are shown one after the other, and the last one ends it.
//
// The screen has for it: "BlockGround", which lies between the reels and what lands there, with the "Block"; and above,
// in "BlockLayer", "TextCollected" and the gems that make it grow.

#include "rules/walking_block.h"
#include "slot/board/cell_board.h"
#include "slot/machine/flights.h"
#include "slot/machine/machine_view.h"

class BlockBonus : public MachineState {
 public:
  Ref<CellBoard> cells;

  Task<> Result(Moment) override { co_return; }
  Task<> Enter(Moment now) override;

 protected:
  struct Course {
    std::vector<Grid> boards;
    std::vector<Cell> places;  // of the block, by the number of its gems
    int spins = 5;             // at first
  };
  // How a machine shows it, in seconds.
  struct Pace {
    CellBoard::Pace spin;
    float appears = 2;                        // from the board until the block grows for the first time
    float step = 1;                           // from cell to cell
    float takes = 0.3F;                       // before what something is worth flies off
    float coin = 1.033F, gem = 0.3F;          // from there until the next thing happens
    float coinsJackpot = 0, gemsJackpot = 0;  // or until a jackpot's dialog
    float gemRests = 0;                       // before it flies to its place
  };
  int boardNumber = 2;  // of `cells`
  Pace pace;
  std::string sounds;                                                                // begins their names
  std::string gemLands = "coin_land", throws = "icon_throw", grows = "icon_bigger";  // those names' ends
  std::string appears, added, eats;                                                  // the same, where there are such

  virtual Course Read() = 0;  // it may choose the board
  virtual BlockSymbol SymbolOf(int symbol) const = 0;
  virtual Node* PartOf(Node& held, int /*part*/) const { return &held; }  // of a symbol that holds several things
  virtual Task<> Open() = 0;                                              // until the board may be shown
  virtual Task<> Introduce(bool /*isReEnter*/) {                          // once the board is shown
    PlayMusic();
    co_return;
  }
  virtual void PlayMusic() const = 0;
  virtual Task<> Jackpot(msg::Sub<Slot2::TJpWin> win) = 0;
  virtual Task<> Close(std::int64_t win) = 0;           // until it is paid, and the board may change
  virtual bool IsPlayedAgain() const { return false; }  // after a return; else it is paid at once
  virtual void Collected(std::int64_t /*total*/) {}     // so much by now
  // With so many spins left, this one included.
  virtual void SpinBegins(int /*left*/) {}
  virtual void GemFliesHome(int /*left*/) {}
  // Its gems have reached the block, which grows next; and it has grown. These show what the next size needs.
  virtual Task<> IsFed(Cell next, bool isLast) = 0;
  Ref<Node> fed;  // what they reach in its place
  virtual Task<> HasGrown(bool /*isLast*/) { co_return; }
  void ShowGems();
  void Play(const std::string& sound) const;

 private:
  void ShowEnd(std::int64_t win);
  Task<> WalkBoards(bool isReEnter);
  void Begin();
  void Dress(bool isOn);
  Task<> Appear();
  Task<> Swell();
  void Landed(Cell at, int symbol, Node& held);
  Task<> Perform(const Grid& board);
  Task<> Take(BlockStep step);
  Task<> TakeWorth(BlockStep step, Ref<Node> part);
  Task<> TakeSpin(Ref<Node> part, bool isGem);
  void ThrowIntoTotal(Ref<Node> what, std::int64_t coins);
  Task<> BringGemHome(Ref<Node> gem);
  Task<> Walk(Cell to);
  Task<> Grow(BlockStep step);
  Task<> FeedGems();
  Task<> AddSpins(int spins);

  int Rows() const { return int(course_.boards.front().front().size()); }
  Vec3 MiddleOf(Cell at, Cell size) const;
  Vec2 SizeOf(Cell size) const;
  std::int64_t Worth(const BlockPrize& prize, WonJackpot& jackpot);
  void ShowTotal(std::int64_t total, bool rolls);
  void TellSpins();

  static constexpr int kGemPlaces = 5;
  Element<Node> layer{*this, "BlockLayer"}, ground{*this, "BlockGround"}, body{*this, "Block"},
      flights{*this, "BlockFlights"}, strip{*this, "Strip"}, addedSpins{*this, "AddedSpins"}, allPays{*this, "AllPays"};
  Element<Text> textCollected{*this, "TextCollected"}, textAdded{*this, "TextAddedSpins"};
  Elements<Node> gems{*this, "Gem{}", kGemPlaces};

  Course course_;
  Block block_;
  int shown_ = 0, spins_ = 0;
  std::int64_t total_ = 0;
  Ref<Tween> rolling_;  // to it
  JackpotWins wins_;
};
