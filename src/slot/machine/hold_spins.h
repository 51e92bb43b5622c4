#pragma once
// A hold-and-spin: what lands stays, and the other cells spin on. The server sends all its boards at once, and they are
// shown one after the other. A machine says where it plays, how it begins and how it pays:
//
//   class DiceRespin : public HoldSpins {
//    public:
//     DiceRespin() { usual = {.board = RespinBoard, .music = "respin", .lands = "respin_coin", .collect = {...}}; }
//
//    private:
//     std::vector<Grid> Boards() const override;  // of its own message
//     Task<> Open() override;
//     Task<> Pay() override;
//   };
//
//   respin->cells = &AddCells(board, 5, 4, 1010);  // slot/machine/boards.h
//
// Its screen has a node "Respins", and a text "TextRespins" in it. On the server's side HoldBoards draws the boards
// (gateway/play/hold_boards.h). The dice of 10016 are a whole one.

#include "engine/element.h"
#include "rules/hold_spins.h"
#include "slot/board/cell_board.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/kept_place.h"
#include "slot/machine/machine_view.h"

class HoldSpins : public MachineState {
 public:
  Ref<CellBoard> cells;

  Task<> Result(Moment) override { co_return; }
  Task<> Enter(Moment now) override;

 protected:
  struct Usual {
    int board = 0;
    std::string music, lands;  // the machine's own sounds: "respin" is "th10016_respin"
    HoldRules rules;
    CellBoard::Pace pace = {.first = 0.6F, .column = 0.25F};
    float begins = 0.5F, rests = 0.5F;  // seconds before the first spin, but not after a return, and before each
    float ends = 0.5F;                  // after the last one
    float plays = 0;                    // from the board's change until the music
    bool opensAgain = false;            // for who left before he pressed START
    FeatureDialog collect;              // tells what it was worth
  } usual;

  virtual std::vector<Grid> Boards() const = 0;
  virtual Task<> Open() = 0;  // what leads there; not after a return
  virtual void Begin(Moment now);
  virtual void Landed(Cell at, int symbol, Node& held);
  virtual Task<> Ready(int shown);  // for the next spin, if there is one; also after a return
  virtual Task<> Pay() = 0;
  virtual Task<> End();  // what was won joins the total

  virtual void ShowSpins(int left);
  void Say(const std::string& words);  // in place of the spins that are left
  bool IsOver(int shown) const { return shown + 1 >= int(boards_.size()); }
  bool FrameLast(Node& frame);  // it stands round the last open cell; false: there is none, or more

  std::vector<Grid> boards_;
  KeptPlace<> place_{"ReSpinIndex"}, paid_{"ReSpinPaid"};

 private:
  Element<Node> respins{*this, "Respins"};
  Element<Text> textRespins{*this, "TextRespins"};
  KeptPlace<bool> hasBegun_{"ReSpinHasBegun"};
};
