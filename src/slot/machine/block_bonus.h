#pragma once
// A bonus in which a block walks over the board and collects prizes (rules/walking_block.h).
//
// The screen needs the nodes "BlockGround" with "Block", and "BlockLayer" with "TextCollected" and the gems.

#include "rules/walking_block.h"
#include "slot/board/cell_board.h"
#include "slot/machine/flights.h"
#include "slot/machine/machine_view.h"

class BlockBonus : public MachineState {
 public:
  Ref<CellBoard> cells;

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override;

 protected:
  struct Course {
    std::vector<Grid> boards;
    std::vector<Cell> places;  // the block's place when 0, 1, 2 ... gems are collected
    int spins = 5;             // number of spins at the beginning
  };
  struct Pace {
    CellBoard::Pace spin;
    float appears = 2;   // seconds until the block grows for the first time
    float step = 1;      // seconds in which the block moves by one cell
    float takes = 0.3F;  // seconds before a collected prize flies off
    // seconds from the start of a prize's flight until the bonus goes on, for coins and for gems
    float coin = 1.033F, gem = 0.3F;
    // seconds before a jackpot's dialog, for jackpots on coins and on gems
    float coinsJackpot = 0, gemsJackpot = 0;
    // seconds between a gem's prize and the gem's flight to the meter
    float gemRests = 0;
  };
  int boardNumber = 2;  // the board on which the bonus is played
  Pace pace;
  std::string sounds;                                                                // prefix of the sounds
  std::string gemLands = "coin_land", throws = "icon_throw", grows = "icon_bigger";  // sounds, without the prefix
  // more sounds, without the prefix; empty: silent
  std::string appears, added, eats;

  // Reads the boards from the server's reply. May also set boardNumber.
  virtual Course Read() = 0;
  virtual BlockSymbol SymbolOf(int symbol) const = 0;
  // Returns the node that shows one prize of a symbol. A symbol can have several prizes.
  virtual Node* PartOf(Node& held, int /*part*/) const { return &held; }
  virtual Task<> Open() = 0;                      // shows the start of the bonus; ends when the board may be shown
  virtual Task<> Introduce(bool /*isReEnter*/) {  // called when the board is shown
    PlayMusic();
    co_return;
  }
  virtual void PlayMusic() const = 0;
  virtual Task<> Jackpot(msg::Sub<Slot2::TJpWin> win) = 0;
  virtual Task<> Close(std::int64_t win) = 0;  // ends when the win is paid and the board may change
  // Returns true if the bonus is played again after re-entry. Otherwise, its win is paid at once.
  virtual bool IsPlayedAgain() const { return false; }
  virtual void Collected(std::int64_t /*total*/) {}  // called when the collected sum has changed
  // `left`: number of remaining spins, including the one that begins
  virtual void SpinBegins(int /*left*/) {}
  virtual void GemFliesHome(int /*left*/) {}
  // Called when the collected gems have reached the block, before the block grows. `next`: the block's new size.
  virtual Task<> OnFed(Cell next, bool isLast) = 0;
  Ref<Node> fed;  // the node to which the collected gems fly; none: the block
  virtual Task<> OnGrown(bool /*isLast*/) { co_return; }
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
  void ShowSpinsLeft();

  static constexpr int kGemPlaces = 5;
  Element<Node> layer{*this, "BlockLayer"}, ground{*this, "BlockGround"}, body{*this, "Block"},
      flights{*this, "BlockFlights"}, strip{*this, "Strip"}, addedSpins{*this, "AddedSpins"}, allPays{*this, "AllPays"};
  Element<Text> textCollected{*this, "TextCollected"}, textAdded{*this, "TextAddedSpins"};
  Elements<Node> gems{*this, "Gem{}", kGemPlaces};

  Course course_;
  Block block_;
  int shown_ = 0, spins_ = 0;
  std::int64_t total_ = 0;
  Ref<Tween> rolling_;  // counts up the sum on the screen
  JackpotWins wins_;
};
