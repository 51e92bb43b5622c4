#pragma once
// Hold-and-spins: symbols that land stay, and the other cells spin on. The server sends all boards at once.
//
//   class DiceRespin : public HoldSpins {
//    public:
//     DiceRespin() {
//       presentation = {.board = RespinBoard, .music = "respin", .lands = "respin_coin", .collect = {...}};
//     }
//
//    private:
//     std::vector<Grid> Boards() const override;  // from its own message
//     Task<> Open() override;
//     Task<> Pay() override;
//   };
//
//   respin->cells = &AddCellBoard(board, 5, 4, 1010);  // slot/machine/boards.h

#include "engine/element.h"
#include "rules/hold_spins.h"
#include "slot/board/cell_board.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/machine_view.h"
#include "slot/machine/saved_progress.h"

class HoldSpins : public MachineState {
 public:
  Ref<CellBoard> cells;

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override;

 protected:
  struct Presentation {
    int board = 0;
    std::string music, lands;  // sounds without the prefix: "respin" stands for "th10016_respin"
    HoldRules rules;
    CellBoard::Pace pace = {.first = 0.6F, .column = 0.25F};
    // Seconds of pause before the first spin. After re-entry, there is a pause only if the start is shown again, or if
    // `delaysReturn` is true.
    float startDelay = 0.5F;
    bool delaysReturn = false;
    float pauseTime = 0.5F;        // seconds before each spin
    float ends = 0.5F;             // seconds after the last spin
    float musicDelay = 0;          // seconds from showing the board until the music
    bool reopensOnReturn = false;  // true: re-entry before the first spin shows the start again
    FeatureDialog collect;         // the last dialog, which shows the win
  } presentation;

  virtual std::vector<Grid> Boards() const = 0;
  // Shows the start of the feature, before its board appears.
  virtual Task<> Open() = 0;
  virtual void Begin(StepContext now);
  virtual void Landed(Cell at, int symbol, Node& held);
  // Called before the first spin and after each spin. `shown`: number of the current board.
  virtual Task<> Ready(int shown);
  virtual Task<> Pay() = 0;
  virtual Task<> End();  // adds the win to the turn's total, and shows the last dialog

  virtual void ShowSpins(int left);
  void Say(const std::string& words);  // shows a text in place of the remaining spins
  bool IsOver(int shown) const { return shown + 1 >= int(boards_.size()); }
  // If only one cell is still empty, puts a frame around this cell and returns true.
  bool FrameLast(Node& frame);

  std::vector<Grid> boards_;
  SavedProgress<> place_{"ReSpinIndex"}, paid_{"ReSpinPaid"};

 private:
  Element<Node> respins{*this, "Respins"};
  Element<Text> textRespins{*this, "TextRespins"};
  SavedProgress<bool> hasBegun_{"ReSpinHasBegun"};
};
