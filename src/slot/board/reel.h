#pragma once
// One column of a board: a ring of cells that turns, and lands on the server's symbols.

#include <functional>
#include <memory>
#include <optional>

#include "engine/node.h"
#include "slot/board/reel_cfg.h"
#include "slot/board/reel_sources.h"

class AbstractSlotSymbol;
class SlotGame;

class UISGReel : public Component {
 public:
  using CallBack = std::function<void(int col)>;

  int ID = 0;  // the reel's number on the board, from the left
  int openMask = 0;
  ServerResultCfg serverResultCfg;
  LocalResultConfig localResultCfg;

  void Init(SlotGame& board, int x);  // creates the reel's cells; `x`: number of the reel
  void ReturnCells();                 // returns the cells to their pools; call it before the reel is destroyed

  // --- A spin: call Spin, StartSpin, StopSpin and perhaps FastStop; UpdateCallFunc moves the reel ---
  void Spin();
  void StartSpin(const ReelStartCfg& spinConfig);
  void StopSpin(std::shared_ptr<ReelStopCfg> reelStopCfg, const std::vector<int>* values,
                const std::vector<int>* downWheel, const std::vector<int>* upWheel);
  void FastStop();  // lands at once on the result given to StopSpin
  void UpdateCallFunc(float seconds);
  ReelStatus Status() const { return curStatus_; }
  void ResetCol();  // stops at once, with all cells at rest

  // --- Symbols without a spin ---
  void ApplyServerResult(const std::vector<int>* values, const std::vector<int>* downWheel,
                         const std::vector<int>* upWheel);
  void FastResetResult(float downBounce);  // shows the last result at once, `downBounce` below its final place
  void ApplyLocalResult(const std::vector<int>& values, const std::vector<int>& randomValues, bool bUseRandom);
  void ChangeLocalResult(const std::vector<int>& randomValues) {
    localResultCfg.InitResult(localResultCfg.LocalFinalValues, randomValues);
  }
  void ChangeLocalResult(std::optional<LocalResultConfig::LongRandom> longRandom) {
    localResultCfg.longRandom = std::move(longRandom);
  }
  void SetSymbolRandom();
  int GetRandom();  // returns the next symbol that only rolls by, and isn't part of the result

  Node* SetSymbol(int cell, int value);
  Node* ReplaceSymbol(int row, int value) { return SetSymbol(TransformAwardIndex(row), value); }
  void SetSymbolUp(int value, int num = 1);
  void SetSymbolDown(int value, int num);
  //  index 1: the hidden row above the visible ones
  //  index 0: the top visible row
  //  index -1, -2 ...: the hidden rows below the visible ones
  // The other visible rows have no index here: use RowAt.
  Node* GetIconAtIndex(int index) const { return cells_[std::size_t(CellOfIcon(index))].node; }
  void SetIconAtIndex(int index, int key);  // `key`: number of the symbol; -1: a random symbol

  int TransformAwardIndex(int row) const { return Wrapped(currentIndex_ - row); }
  int CurrentIndex() const { return currentIndex_; }
  Node* CellAt(int cell) const;  // `cell`: index in cells_; returns none for other numbers
  Node* RowAt(int row) const { return CellAt(TransformAwardIndex(row)); }
  int ValueAt(int cell) const { return cells_[std::size_t(cell)].value; }
  int CellCount() const { return int(cells_.size()); }
  Vec3 GetCellPos(int row) const;  // the row's position at rest, in the world
  // `count`: 1 moves the symbols down by one cell, -1 up
  void MoveReel(int count, float seconds, std::function<void()> moveEndFunc);

  void SymbolScaleReset();
  void SymbolColorReset(Color color);
  void ShowCells(bool shown);
  void RefreshCellsZOrder();
  void RefreshCellsZOrderFromBottom();

  // Adds a motion to the end of the queue.
  void InsertReelActionCfg(float endSpeed, float totalTime, float accelerationTime, bool wait = false,
                           CallBack beginFun = {}, CallBack endFun = {});

 private:
  struct CellOfReel {
    Node* node = nullptr;
    AbstractSlotSymbol* symbol = nullptr;
    int value = 0;
  };
  struct Action {
    bool wait = false;
    double totalTime = 0, endSpeed = 0, accelerationTime = 0;
    CallBack beginFun, endFun;
  };
  struct Request {
    std::shared_ptr<ReelStopCfg> cfg;
    std::vector<int> values, downWheel, upWheel;
  };

  int Wrapped(int cell) const { return (cell % CellCount() + CellCount()) % CellCount(); }
  int CellOfIcon(int index) const;
  double RestOfTop() const;  // y of the top visible row at rest
  void DropActions();
  double Advance(double seconds);
  double Travel(double seconds);
  void Turn();
  void Place();
  void BeginStop();
  void QueueStop();
  void QueueBounce();
  void FinishStop();

  Ref<SlotGame> game_;
  std::vector<CellOfReel> cells_;
  // Index in cells_ of the top visible row. While the reel turns, this is the index of the cell that enters the window
  // next.
  int currentIndex_ = 0;
  double currentY_ = 0;  // y of the cell `currentIndex_`
  int row_ = 0, below_ = 0, above_ = 0;
  double cellHeight_ = 0, bottom_ = 0;  // bottom_: y of the window's lower edge

  ReelStatus curStatus_ = ReelStatus::stop;
  std::vector<Action> actions_;
  std::size_t nextAction_ = 0;
  std::optional<Action> curAction_;
  double currentTime_ = 0, curSpeed_ = 0, acceleration_ = 0, travelled_ = 0;
  bool accelerationing_ = false;
  // number of cells that enter the window before the reel stops; none: the reel isn't stopping
  std::optional<int> toEnter_;
  std::shared_ptr<ReelStopCfg> stopConfig_;
  bool onDelayStopSchedule_ = false;
  double delayTotalTime_ = 0;
  std::optional<Request> early_;  // a StopSpin that came too early, and is repeated after the first frame
};
