#pragma once
// A board of reels. It decides nothing: it is given the server's result, lands on it reel by reel, shows the wins, and
// tells each step by an event.

#include <array>
#include <functional>
#include <map>
#include <span>

#include "api/bases.h"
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
  int LineID = 0;  // 0: a way; -1: the cells of all wins
  std::vector<Cell> ServerSlots;
  bool isPlaying = false;
};

// The visible symbols of each reel, top to bottom.
struct GameResult {
  std::vector<std::vector<int>> FinalValues;
  int GetSymbolValue(int x, int y) const;  // 1, with a log line, outside of it
};

class SlotGame : public AbstractMonoController {
 public:
  SlotGame();
  ~SlotGame() override;
  static inline Ref<SlotGame> instance;  // the board that the bars and most machines mean

  // --- What a machine sets on its board, before the reels are made ---
  int RowCount = 3;
  int ClosedRows = 0;                      // of these, on top: the server knows nothing of them
  int AddTopCount = 1, AddBelowCount = 3;  // hidden rows
  int SymbolSize = 160;
  int MarginSize = 25;  // between columns
  Vec2 SymbolSpacing;
  Vec3 SymbolScale{1, 1, 1};
  bool setInstance = true;  // becomes the current board
  bool mIsNeedSendCommond = true;
  bool bShowFirstStop = false;  // special symbols move when they land
  int cellRows = 0;             // each cell is a reel of its own, so many in a column
  ::LineWinType lineWinType = ::LineWinType::Animated;
  float WinShowPeriod = 2;
  std::function<Symbol*(int value)> _symbolDefaultReplaceBack, _symbolNotFindBack;
  Ref<ResLoader> mResLoader;
  // A board that announces nothing is heard by its owner alone.
  std::function<void(int reel)> onReelStop;

  void SymbolAddList(std::vector<Symbol> symbols);
  void SetReelCount(int count);  // 2 to 50 of them, side by side
  void RepositionSymbols();
  // For layouts of another kind.
  UISGReel* AddReel(Node& parent);
  void RemoveReel();    // the last one; its cells go back to their pool
  void RebuildReels();  // after a change of rows or sizes
  void SetLineAnimParent(Node& parent);

  // --- A spin ---
  bool InSpin = false, InReSpin = false, InResult = false, InSplashShow = false;
  bool bHasNotify = false;  // nobody has to hear of a spin that takes too long
  bool unscaledTime = false;
  bool AtRest() const { return !InSpin && !InResult && !CheckInSplashShow(); }
  bool Spinable() const { return AtRest() && !IsCovered(); }
  bool IsCovered() const;      // by a panel that stops the game; one on which it lies itself does not count
  static FrameWait Arrived();  // who comes back amid a feature sees it go on after the machine's own pop-ups
  bool CheckInSplashShow() const { return Holds(SplashType::LineBefore) || Holds(SplashType::LineAfter); }
  SlotReturnCode StartSpin(const std::vector<SlotStartSpinCfg>* startCfgs = nullptr);
  // gameResult is set before. Without configurations the reels stop one after the other.
  void StopSpin(const CommonSpinResult& result, bool isReEnter, std::vector<SlotStopSpinCfg> stopCfgs = {},
                std::function<void()> endCallFunc = {});
  void StopSpin(const Slot2::TThemeInfo& game, bool isReEnter, std::vector<SlotStopSpinCfg> stopCfgs = {},
                std::function<void()> endCallFunc = {}, int rowOffset = 0);
  void StopSpin(const Slot2::TFreeGame& game, bool isReEnter, std::vector<SlotStopSpinCfg> stopCfgs = {},
                std::function<void()> endCallFunc = {}, int rowOffset = 0);
  // Of boards beside the main one. Without wins, none are shown.
  void StopSpin(const Slot2::TSlotsReelInfo& game, const std::vector<msg::Sub<Slot2::TWinLines>>& winLines,
                bool isReEnter, std::vector<SlotStopSpinCfg> stopCfgs = {}, std::function<void()> endCallFunc = {},
                int rowOffset = 0);
  std::vector<SlotStartSpinCfg> GetStartSpinConfig(const std::function<ReelStartCfg(int col)>& action) const;
  std::vector<SlotStopSpinCfg> GetStopSpinConfig(const std::function<ReelStopCfg(int col)>& action) const;
  void QuickStop() { FastStop(); }
  void FastStop();
  void ReSpinFastStop();
  // The server refused the spin: all boards that turn land on what they showed before it.
  static void CancelSpin();
  static bool IsAnyInSpin();
  float GetExtraDelayTime(float mulSpeed) const;  // until the reels have turned long enough
  // A machine holds a phase after the stop open, and lets it go on.
  void SplashChangeState(SplashType type, bool isShow, float delay = 0);
  void ReleaseSplash();  // none is held any more
  // A step of a machine that holds phases open. Should it fail, it leaves none held, on whichever board.
  static Task<> Held(Task<> step);

  // --- Told by its reels ---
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
  std::vector<Symbol> Merged;  // one picture for several cells of what is held; no reel shows them
  std::vector<Ref<UISGReel>> Reels;
  GameResult gameResult;
  // Of each reel, what has come down on it and may still complete something; -1: nothing. Without any all may.
  std::vector<int> landed;
  Symbol* GetSymbol(int value);  // the first of the table for an unknown one; none without a table
  ResultSymbol GetResultSymbol(int x, int y);
  void IterResultSymbol(const std::function<void(const ResultSymbol&, bool isLast)>& callback);
  void IterResultSymbol(int x, const std::function<void(const ResultSymbol&, bool isLast)>& callback);
  Task<> IterResultSymbol(std::function<Task<>(const ResultSymbol&, bool isLast)> callback, bool isReverse);
  int GetResultCount(SymbolType type);
  bool CheckHasScatter() { return GetResultCount(SymbolType::Scatter) > 0; }
  int GetLocalY(int x, int y) const;
  // What is seen in a cell of the window: that which moves above the reel, else the reel's own. None outside of it.
  Node* GetCell(int x, int y) const;
  Rect SeenOf(int column) const;  // what is open of a reel, or of a column of cells; around the board's middle
  // The reel and the row that show a cell of the window.
  Cell OnReel(Cell at) const { return cellRows > 0 ? Cell{at.x * cellRows + at.y, 0} : at; }
  void ContorlStaticSymbolDisplay(int x, int y, bool shown);
  void ReplaceSymbol(int x, int y, int value);  // in the result, too; what moved there is gone

  // --- Results shown without a spin ---
  void ApplyLocalResult(std::span<const BaseFixReel> fixed, std::span<const BaseRandomReel> random, bool bUseRandom);
  void ChangeLocalResult(std::span<const BaseRandomReel> random);
  void ChangeLocalResult(const std::optional<LocalResultConfig::LongRandom>& longRandom);
  void InitByServerResult(const CommonSpinResult& result, std::span<const BaseRandomReel> random, bool bUseRandom);
  void FastResetResult(const CommonSpinResult& result);
  void ApplyFirstUpDownWheel(std::span<const BaseUpDownConfig> rows);
  static int SelectByValueWeight(const std::vector<int>& values, const std::vector<int>& weights);
  std::vector<std::vector<int>> GenUpOrDownWheel(int count) const;

  // --- Stand-ins for symbols, by reel; those of reel 0 serve all that have none ---
  void SetReelReplaceWeight(const std::vector<ReelReplaceWeight>& rules, int reel = 0);
  void SetReelReplaceWeights(const std::map<int, std::vector<ReelReplaceWeight>>& byReel);
  void SetReelReplaceWeightAdd(const std::vector<ReelReplaceWeight>& rules, int reel = 0);
  void ClearReelReplaceWeight();
  int GetReplaceWightSymbolId(int value, int reel) const;

  // --- Wins ---
  std::vector<WinLine> Lines;  // with several, one with the cells of all stands first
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
  void ForgetWins();  // with all that moves above the reels
  void PauseWinLineOffset() { canwinOffsetAdd_ = false; }
  void ResumWinLineOffset();

  // --- The whole board ---
  void Reset();
  void ControlShow(bool isShowSymbol);
  void ControlHide(bool isClearLines);
  void ControlHide(int reelCount, bool shown);  // cells of the first reels, and all that moves above the board
  void ShowAllSymbol(bool shown);
  void SetSymbolMask(int mask);
  void RefreshCellsZOrderFromBottom(int col = -1);  // -1: of all reels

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
  void HideLines();
  Node* OwnCell(int x, int y) const;  // the reel's
  // A cell of the window that a reel shows.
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
  std::array<bool, 3> splashCount_{};  // which phases are held
  int splashActive_ = -1;              // the phase that is being gone through
  float rotatedTime_ = 0;
  unsigned spinReelTimes_ = 0;                                // frames since the reels began to turn
  std::vector<std::vector<int>> shownBefore_, resultBefore_;  // a refused spin lands on them

  std::vector<BaseLineWinConfig> lineWinConfigs_;
  std::vector<BaseRandomReel> baseRandomReels_;
  std::map<int, std::map<int, ReelReplaceWeight>> dictReplaceWeightReel_;
  std::vector<Ref<Node>> animLayers_;  // cells that are hidden behind what moves
  std::size_t winOffset_ = 0;
  float winShowAge_ = 0;
  bool canwinOffsetAdd_ = true, isPauseShowLine_ = false;
};

// Becomes the current board only when told to.
class SlotGameEx : public SlotGame {
 public:
  bool NeedInstance = false;

  // Only these messages of the game, and its private ones, go on while the connection is paused. It is, from now on.
  static void ChangeNet(std::vector<std::int32_t> commands);

 protected:
  void InitInstance() override {
    if (NeedInstance) instance = this;
  }
};
