#pragma once
// A board of reels. It lands on the server's result, shows the wins, and sends an event for each step.

#include <array>
#include <functional>
#include <map>
#include <span>

#include "api/base_classes.h"
#include "engine/time.h"
#include "slot/board/line_anim.h"
#include "slot/board/reel.h"
#include "slot/board/spin_result.h"
#include "slot/board/symbols.h"

namespace Slot2 {
struct TFreeGame;
struct TThemeInfo;
}  // namespace Slot2

struct BaseFixReel;
struct BaseLineWinConfig;
struct BaseRandomReel;
struct BaseUpDownConfig;

enum class SlotReturnCode { Success, InSpin, NoGold, InSplahShow };
enum class SplashType { None = -1, LineBefore, Line, LineAfter, Max };
enum class LineWinType { Scale, Animated };

struct WinLine {
  int LineID = 0;  // number of the payline; 0: a win without a payline; -1: all wins together
  std::vector<Cell> ServerSlots;
  bool isPlaying = false;
};

// The visible symbols of each reel, top to bottom.
struct GameResult {
  std::vector<std::vector<int>> FinalValues;
  int GetSymbolValue(int x, int y) const;  // returns 1 for a cell outside the board, and logs an error
};

class SlotGame : public AbstractMonoController {
 public:
  SlotGame();
  ~SlotGame() override;
  static inline Ref<SlotGame> instance;  // the current board, which bars and most machines use

  // --- Settings, made before the reels are created ---
  int RowCount = 3;
  int ClosedRows = 0;                      // number of top rows that are covered, and missing in the server's results
  int AddTopCount = 1, AddBelowCount = 3;  // number of hidden rows above and below the visible ones
  int SymbolSize = 160;
  int MarginSize = 25;  // distance between two columns
  Vec2 SymbolSpacing;
  Vec3 SymbolScale{1, 1, 1};
  bool setInstance = true;  // true: this board becomes the current one, `instance`
  bool mIsNeedSendCommond = true;
  bool bShowFirstStop = false;  // true: special symbols, such as scatters, are animated when their reel stops
  int cellRows = 0;             // if each cell is a reel of its own: number of cells in a column; else 0
  ::LineWinType lineWinType = ::LineWinType::Animated;
  float WinShowPeriod = 2;
  std::function<Symbol*(int value)> _symbolDefaultReplaceBack, _symbolNotFindBack;
  Ref<ResLoader> mResLoader;
  // Called when a reel has stopped, even if the board sends no events.
  std::function<void(int reel)> onReelStop;

  void SymbolAddList(std::vector<Symbol> symbols);
  void SetReelCount(int count);  // creates 2 to 50 reels, side by side
  void RepositionSymbols();
  // Adds a reel without placing it.
  UISGReel* AddReel(Node& parent);
  void RemoveReel();    // removes the last reel, and returns its cells to their pools
  void RebuildReels();  // creates all cells again, after a change of rows or sizes
  void SetLineAnimParent(Node& parent);

  // --- A spin ---
  bool InSpin = false, InReSpin = false, InResult = false, InSplashShow = false;
  bool bHasNotify = false;  // despite its name: true turns off SpinTimeOutEvent, which reports long spins
  bool unscaledTime = false;
  bool AtRest() const { return !InSpin && !InResult && !CheckInSplashShow(); }
  bool Spinable() const { return AtRest() && !IsCovered(); }
  bool IsCovered() const;  // true while a panel covers the board and stops the game
  // Waits until the machine has loaded, and its first pop-ups are closed.
  static FrameWait AfterEntryPopUps();
  bool CheckInSplashShow() const { return Holds(SplashType::LineBefore) || Holds(SplashType::LineAfter); }
  SlotReturnCode StartSpin(const std::vector<SlotStartSpinCfg>* startCfgs = nullptr);
  bool AwaitsResult() const { return running_ && !stopping_; }  // true from StartSpin until StopSpin
  // Lands the reels on a result. Set `gameResult` to the same symbols before. `stopCfgs` may be empty.
  void StopSpin(const CommonSpinResult& result, bool isReEnter, std::vector<SlotStopSpinCfg> stopCfgs = {},
                std::function<void()> endCallFunc = {});
  void StopSpin(const Slot2::TThemeInfo& game, bool isReEnter, std::vector<SlotStopSpinCfg> stopCfgs = {},
                std::function<void()> endCallFunc = {}, int rowOffset = 0);
  void StopSpin(const Slot2::TFreeGame& game, bool isReEnter, std::vector<SlotStopSpinCfg> stopCfgs = {},
                std::function<void()> endCallFunc = {}, int rowOffset = 0);
  // For boards beside the main one. `winLines` may be empty.
  void StopSpin(const Slot2::TSlotsReelInfo& game, const std::vector<msg::Sub<Slot2::TWinLines>>& winLines,
                bool isReEnter, std::vector<SlotStopSpinCfg> stopCfgs = {}, std::function<void()> endCallFunc = {},
                int rowOffset = 0);
  std::vector<SlotStartSpinCfg> GetStartSpinConfig(const std::function<ReelStartCfg(int col)>& action) const;
  std::vector<SlotStopSpinCfg> GetStopSpinConfig(const std::function<ReelStopCfg(int col)>& action) const;
  void QuickStop() { FastStop(); }
  void FastStop();
  void ReSpinFastStop();
  // After a refused spin: shows the symbols from before the spin again.
  static void CancelSpin();
  static bool IsAnyInSpin();
  float GetExtraDelayTime(float mulSpeed) const;  // minimum number of seconds for which the reels must still turn
  // The display of a win ("splash") has three phases: before, during and after the paylines.
  // Begins a phase if `isShow` is true, else ends it.
  void SplashChangeState(SplashType type, bool isShow, float delay = 0);
  void ReleaseSplash();  // ends all phases of the splash
  // Runs a step of the splash. If the step throws, ends the splash, so that the game goes on.
  static Task<> Held(Task<> step);

  // --- Called by the reels ---
  void OnBegStop(int col);
  void OnReelFallBottom(int col);
  void OnReelFastFallBottom(int col);
  void OnReelStop(int col) {
    if (onReelStop) onReelStop(col);
  }
  void OnEndStop(int col);
  void CheckDealWithReelStop();

  // --- Symbols ---
  std::vector<Symbol> Symbols;
  std::vector<Symbol> Merged;  // symbols that cover several cells
  std::vector<Ref<UISGReel>> Reels;
  GameResult gameResult;
  // For each reel: index of the AnticipationRule whose special symbols have landed on it; -1: none.
  std::vector<int> landed;
  Symbol* GetSymbol(int value);  // returns the first symbol for an unknown value
  ResultSymbol GetResultSymbol(int x, int y);
  void IterResultSymbol(const std::function<void(const ResultSymbol&, bool isLast)>& callback);
  void IterResultSymbol(int x, const std::function<void(const ResultSymbol&, bool isLast)>& callback);
  Task<> IterResultSymbol(std::function<Task<>(const ResultSymbol&, bool isLast)> callback, bool isReverse);
  int GetResultCount(SymbolType type);
  bool CheckHasScatter() { return GetResultCount(SymbolType::Scatter) > 0; }
  int GetLocalY(int x, int y) const;
  // Returns the visible symbol of a cell: the animated one, or else the reel's own. May be none.
  Node* GetCell(int x, int y) const;
  // Returns the visible part of a column, relative to the board's centre.
  Rect VisibleArea(int column) const;
  // Converts a cell's column and row into its reel, and its row on that reel.
  Cell OnReel(Cell at) const { return cellRows > 0 ? Cell{at.x * cellRows + at.y, 0} : at; }
  void ContorlStaticSymbolDisplay(int x, int y, bool shown);
  // also removes an animated symbol in front of the cell
  void ReplaceSymbol(int x, int y, int value);

  // --- Results shown without a spin ---
  void ApplyLocalResult(std::span<const BaseFixReel> fixed, std::span<const BaseRandomReel> random, bool bUseRandom);
  void ChangeLocalResult(std::span<const BaseRandomReel> random);
  void ChangeLocalResult(const std::optional<LocalResultConfig::LongRandom>& longRandom);
  void InitByServerResult(const CommonSpinResult& result, std::span<const BaseRandomReel> random, bool bUseRandom);
  void FastResetResult(const CommonSpinResult& result);
  void ApplyFirstUpDownWheel(std::span<const BaseUpDownConfig> rows);
  static int SelectByValueWeight(const std::vector<int>& values, const std::vector<int>& weights);
  std::vector<std::vector<int>> GenUpOrDownWheel(int count) const;

  // --- Rules that replace symbols on a reel by others. Reels without rules of their own use those of reel 0. ---
  void SetReelReplaceWeight(const std::vector<ReelReplaceWeight>& rules, int reel = 0);
  void SetReelReplaceWeights(const std::map<int, std::vector<ReelReplaceWeight>>& byReel);
  void SetReelReplaceWeightAdd(const std::vector<ReelReplaceWeight>& rules, int reel = 0);
  void ClearReelReplaceWeight();
  int GetReplaceWightSymbolId(int value, int reel) const;

  // --- Wins ---
  // The wins of the last result, which are shown in turn. If there are several, the first entry shows all together.
  std::vector<WinLine> Lines;
  UILineAnim* LineAnim() const { return lineAnim_.Get(); }
  void ApplyWinLine(std::vector<BaseLineWinConfig> rows);
  const std::vector<BaseLineWinConfig>& GetLineWinConfigs() const { return lineWinConfigs_; }
  void SetLocalWinLine(const std::vector<msg::Sub<Slot2::TWinWays>>& ways);
  void SetLocalWinLine(const std::vector<msg::Sub<Slot2::TWinLines>>& lines);
  int GetWinLineCount() const { return Lines.size() > 1 ? int(Lines.size()) - 1 : int(Lines.size()); }
  float GetShowLineTime() const;
  void PauseShowServerLine(bool isResume);
  void ResumeShowServerLine(bool isPlayNext, bool isReset);
  void HideShowServerLine();
  void ForgetWins();  // removes the paylines and the animated symbols
  void PauseWinLineOffset() { canwinOffsetAdd_ = false; }
  void ResumWinLineOffset();

  // --- The whole board ---
  void Reset();
  void ControlShow(bool isShowSymbol);
  void ControlHide(bool isClearLines);
  // Shows or hides the first `reelCount` reels, and all animated symbols.
  void ControlHide(int reelCount, bool shown);
  void ShowAllSymbol(bool shown);
  void SetSymbolMask(int mask);
  void RefreshCellsZOrderFromBottom(int col = -1);  // -1: all reels

  void OnWake() override;
  void OnDisable() override { animLayers_.clear(); }
  void OnFrame() override;

 protected:
  virtual void InitInstance();

 private:
  bool Holds(SplashType phase) const { return splashCount_[std::size_t(phase)]; }
  SlotReturnCode Spin();
  void Refuse();
  void EndSpin();
  void FitResult();
  std::vector<std::vector<int>> HiddenRows(const msg::Sub<Slot2::TWheelInfo>& wheel, int count) const;
  void BuildLines(CommonSpinResult result);
  void ShowReelStop(int col);
  void UpdateReelByTime(float seconds);
  void StepSplash();
  void ShowServerLine(float seconds);
  void ControlAnimLine(const WinLine& line, bool isShow);
  void HideCell(Node& cell);
  void HideBeneath();
  void HideLines();
  Node* OwnCell(int x, int y) const;  // the symbol on the reel itself, even if an animated one covers it
  // Converts a reel, and a row on it, into a cell's column and row: the opposite of OnReel.
  Cell InWindow(Cell on) const { return cellRows > 0 ? Cell{on.x / cellRows, on.x % cellRows} : on; }
  void ShowScene(bool shown);
  template <class Command, class... Args>
  void SendExCommand(Args&&... args) {
    if (mIsNeedSendCommond) SendCommand<Command>(std::forward<Args>(args)...);
  }

  static inline std::vector<Ref<SlotGame>> all_;

  Ref<UILineAnim> lineAnim_;
  Ref<Node> reelsParent_;
  bool running_ = false, stopping_ = false;
  std::function<void()> endCallFunc_;
  // After a stop, the board shows wins in phases (SplashType). An element is true until its phase has ended.
  std::array<bool, 3> splashCount_{};
  int splashActive_ = -1;  // the current phase, a SplashType; -1: none yet
  float rotatedTime_ = 0;
  unsigned spinReelTimes_ = 0;                                // frames since the reels began to turn
  std::vector<std::vector<int>> shownBefore_, resultBefore_;  // symbols before the spin, in case it is refused

  std::vector<BaseLineWinConfig> lineWinConfigs_;
  std::vector<BaseRandomReel> baseRandomReels_;
  std::map<int, std::map<int, ReelReplaceWeight>> dictReplaceWeightReel_;
  // Symbols that are hidden on the reels, while an animation layer shows them instead.
  std::vector<Ref<Node>> animLayers_;
  std::size_t winOffset_ = 0;
  float winShowAge_ = 0;
  bool canwinOffsetAdd_ = true, isPauseShowLine_ = false;
};

// An additional board. It replaces the current board (`instance`) only if NeedInstance is true.
class SlotGameEx : public SlotGame {
 public:
  bool NeedInstance = false;

  // Pauses the connection. Only the lobby's messages with these commands still arrive.
  static void ChangeNet(std::vector<std::int32_t> commands);

 protected:
  void InitInstance() override {
    if (NeedInstance) instance = this;
  }
};
