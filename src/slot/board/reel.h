#pragma once
// One column of a board: a ring of cells that turns, and lands exactly on the server's symbols.
//
// Cells are numbered in the ring. At rest the visible row r, from the top, is the cell CurrentIndex() - r; the hidden
// rows follow below it, and one stands above. All wrap around.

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

  int ID = 0;  // its place on the board, from the left
  int openMask = 0;
  ServerResultCfg serverResultCfg;
  LocalResultConfig localResultCfg;

  void Init(SlotGame& board, int x);  // fills it with fresh cells
  void ReturnCells();                 // before it ends: they can be used again

  // --- A spin: Spin, StartSpin, frames, StopSpin, frames or FastStop ---
  void Spin();
  void StartSpin(const ReelStartCfg& spinConfig);
  void StopSpin(std::shared_ptr<ReelStopCfg> reelStopCfg, const std::vector<int>* values,
                const std::vector<int>* downWheel, const std::vector<int>* upWheel);
  void FastStop();  // lands at once on the result that was given
  void UpdateCallFunc(float seconds);
  ReelStatus Status() const { return curStatus_; }
  void ResetCol();  // back to rest

  // --- Symbols without a spin ---
  void ApplyServerResult(const std::vector<int>* values, const std::vector<int>* downWheel,
                         const std::vector<int>* upWheel);
  void FastResetResult(float downBounce);  // shows the result that was given, so much too low
  void ApplyLocalResult(const std::vector<int>& values, const std::vector<int>& randomValues, bool bUseRandom);
  void ChangeLocalResult(const std::vector<int>& randomValues) {
    localResultCfg.InitResult(localResultCfg.LocalFinalValues, randomValues);
  }
  void ChangeLocalResult(std::optional<LocalResultConfig::LongRandom> longRandom) {
    localResultCfg.longRandom = std::move(longRandom);
  }
  void SetSymbolRandom();
  int GetRandom();  // the next filler

  Node* SetSymbol(int cell, int value);
  Node* ReplaceSymbol(int row, int value) { return SetSymbol(TransformAwardIndex(row), value); }
  void SetSymbolUp(int value, int num = 1);
  void SetSymbolDown(int value, int num);
  // Rows as these count them: 0 is the top visible one, positive ones above it, negative ones from below the window on.
  Node* GetIconAtIndex(int index) const { return cells_[std::size_t(CellOfIcon(index))].node; }
  void SetIconAtIndex(int index, int key);  // -1: a filler

  int TransformAwardIndex(int row) const { return Wrapped(currentIndex_ - row); }
  int CurrentIndex() const { return currentIndex_; }
  Node* CellAt(int cell) const;  // none outside the ring
  Node* RowAt(int row) const { return CellAt(TransformAwardIndex(row)); }
  int ValueAt(int cell) const { return cells_[std::size_t(cell)].value; }
  int CellCount() const { return int(cells_.size()); }
  Vec3 GetCellPos(int row) const;                                              // in the world, where the row rests
  void MoveReel(int count, float seconds, std::function<void()> moveEndFunc);  // by one cell, up or down

  void SymbolScaleReset();
  void SymbolColorReset(Color color);
  void ShowCells(bool shown);
  void RefreshCellsZOrder();
  void RefreshCellsZOrderFromBottom();

  // Motions of a machine's own, after those that wait.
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
  double RestOfTop() const;  // where the top visible row stands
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
  int currentIndex_ = 0;  // at rest and when landing the top visible row; while turning, the lowest cell above it
  double currentY_ = 0;   // where that cell stands; all others stand exactly one cell apart
  int row_ = 0, below_ = 0, above_ = 0;
  double cellHeight_ = 0, bottom_ = 0;  // of a cell; of the window

  ReelStatus curStatus_ = ReelStatus::stop;
  std::vector<Action> actions_;
  std::size_t nextAction_ = 0;
  std::optional<Action> curAction_;
  double currentTime_ = 0, curSpeed_ = 0, acceleration_ = 0, travelled_ = 0;
  bool accelerationing_ = false;
  std::optional<int> toEnter_;  // cells that are still to enter; unlimited until the reel stops
  std::shared_ptr<ReelStopCfg> stopConfig_;
  bool onDelayStopSchedule_ = false;
  double delayTotalTime_ = 0;
  std::optional<Request> early_;  // a stop that was asked for before the first frame
};
