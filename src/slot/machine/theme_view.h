#pragma once
// The main view of a machine: a board for each kind of game, and a component for each state of the machine. The view
// follows the slot core's events and hands each step of a spin to the component of the current state.

#include <map>

#include "slot/board/slot_game.h"
#include "ui/panels/abstract_view.h"

enum class BoardType { NONE = -1, NORMAL, FREE_GAME, BONUS };

namespace WheelId {
constexpr int Normal = 1001, Free = 1011, Bonus = 1021;
}

class AbstractThemeViewNew;

// A state of the machine. What a state has no use for it leaves out.
class IThemeNew {
 public:
  virtual void HandleSpinStart() {}
  virtual Task<> HandleServerSpinResult(bool isReEnter) = 0;  // the reels are to stop on it
  // The slot core chose this state as the next one.
  virtual Task<> HandleChangeState(E_FEATURE_GAME lastState, TURN_SPIN_STATUS turnState, bool isReEnter) = 0;
  virtual Task<> HandleSpinEnd(SlotGame& slot, bool isReEnter) = 0;
  virtual void OnReelStopAsync(int) {}
  virtual void OnReelFallBottom(int) {}
  virtual void OnReelFastFallBottom(int) {}
  virtual void ChangeThemeBoard(bool /*isInit*/) {}  // its board has just been shown

 protected:
  ~IThemeNew() = default;
};

class AbstractThemeViewNew : public AbstractView {
 public:
  E_FEATURE_GAME curState{}, lastState{};
  TURN_SPIN_STATUS turnState{};
  SlotGame& Board() const { return *slotGame_; }
  SlotGame& GetSlotGame(BoardType type) const { return *slotGames[std::size_t(std::max(0, int(type)))]; }
  void ChangeSpinBoard(BoardType type, bool isInit);
  // Keeps the winning lines on the screen before something follows.
  Task<> ShowLine(bool isReEnter, const SlotGame& slot) const;
  void PlayCommonBell(bool isReEnter, bool inFree);
  // The first free spin begins with the reels that brought it, the others with those before them.
  void SetFreeGameFixWheel(std::vector<BaseFixReel>& fixReel, int playID, int reelID) const;

 protected:
  std::vector<Ref<SlotGame>> slotGames;      // by board type; a machine may have fewer
  std::vector<Ref<Button>> spinButtonMasks;  // over the reels: a tap is a press of the spin button
  // Special sounds by name; each is heard once within the time that it is asked for.
  std::map<std::string, bool> canShowSound;

  // --- What a machine supplies ---
  virtual void RegisterTheme() = 0;  // fills the boards, and links its states
  virtual void InitSymbolList(SlotGame& slot) = 0;
  virtual void UpdateReelList(SlotGame& slot, int wheelId) = 0;
  virtual IThemeNew* NgTheme() = 0;
  virtual IThemeNew* FgTheme() = 0;
  virtual IThemeNew* BgTheme() = 0;
  virtual void OpenPayTable() = 0;
  virtual Task<> ShowBigWinEffectAnim() { co_return; }  // of its own, before the display
  virtual void ShowAwardEffect() {}                     // the result promises a feature
  virtual void PlayWelCome() {}
  virtual void MuteBaseBGM() {}
  virtual void InitFixReelAnim() {}
  virtual void SetMask(BoardType) {}
  virtual void QuickFunc() {}  // after each press of stop
  virtual bool CanQuickStop();
  virtual Task<> HandleNoneState(bool isReEnter);  // the turn is over
  virtual Task<> Handle(RspNotifyCommonSpinEvent event);
  virtual void BoardShown(BoardType type, bool isInit);
  Task<> EndTurn(bool isReEnter);  // shows what it won, and hands the coins over

  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;

 private:
  IThemeNew* ThemeOf(E_FEATURE_GAME state);
  bool IsMine(const Ref<SlotGame>& slot) const { return slot == slotGame_; }
  void Follow(const RspNotifyCommonSpinEvent& event);
  void PlaySpecialSound(const SpecialSoundEvent& event);

  Ref<SlotGame> slotGame_;
  BoardType boardType_ = BoardType::NONE;
  bool isFresh_ = true;  // no result has come yet
};
