#pragma once
// The machine's one view. It follows the slot core: a result, the end of its spin, and what the core chooses next.

#include "slot/machine/spin_steps.h"
#include "themes/theme10001/define.h"
#include "themes/theme10001/ui_collect.h"
#include "themes/theme10001/ui_slot_game.h"
#include "ui/panels/abstract_view.h"

namespace Theme10001 {

class UITheme_10001 : public AbstractView {
 public:
  void SetFreeSceneState(SpinBoardType type);  // changes the board, and all that stands around it

 protected:
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;

 private:
  // --- A result, and the end of its spin: ui_theme.cpp ---
  Task<> HandleServerSpinResult(E_FEATURE_GAME state, bool isReEnter, TURN_SPIN_STATUS turnState);
  Task<> HandleSpinEnd(E_FEATURE_GAME state, bool isReEnter);
  void HandleSpinStart(E_FEATURE_GAME state);
  void ChangeSpinBoard(SpinBoardType type);

  // --- The base game: spin_base.cpp ---
  Task<> BaseSpinEnd(bool isReEnter);
  Task<> CycleEnd(bool isReEnter, TURN_SPIN_STATUS turnState);
  // The cells of the board one after the other. Piggies without a moving picture get one only on re-entry.
  void InitScatterZindex();
  Task<> ShowPiggyValues(std::int64_t perPiggyWin, bool isReEnter);
  void ShowScatterFreeAnim();
  void RestoreAnim(bool isPlaying);
  // A win from NICE on joins the total, and gets its display.
  Task<> ShowBigWin(E_FEATURE_GAME state);

  // --- Free games, those of the map, and the wheel: spin_features.cpp ---
  Task<> FreeResult(bool isReEnter, TURN_SPIN_STATUS turnState);
  Task<> SuperFreeResult(bool isReEnter, TURN_SPIN_STATUS turnState);
  Task<> WheelResult(TURN_SPIN_STATUS turnState);
  bool BeginsFreeGame(TURN_SPIN_STATUS turnState) const;
  void LandFreeSpin(bool isReEnter, TURN_SPIN_STATUS turnState);
  Task<> SetUpFreeBoard(bool isReEnter, TURN_SPIN_STATUS turnState);
  Task<> SetUpSuperFreeBoard(bool isReEnter, TURN_SPIN_STATUS turnState);
  void BeginFreeSpins(SpinBoardType board, bool isReEnter, TURN_SPIN_STATUS turnState);
  Task<> FreeSpinEnd(bool isReEnter);
  Task<> SuperFreeSpinEnd(bool isReEnter);
  // Both pauses are named in the configuration.
  Task<> ShowFreeWin(std::string pause, bool isReEnter);
  Task<> LeaveFreeGame(std::string pause);
  Task<> ShowFreeLines();

  // --- What may come together, and how reels sound when they land: landing.cpp ---
  void OnReelFallBottom(int reel);
  void OnReelFastFallBottom(int reel);
  void TingPaiShow(int reel);
  void ShowTingPai(int reel, bool on);
  void ShowTingPaiJp(bool on);
  std::string LandingSound(int reel) const;  // empty: that of any reel
  bool InSuperFree() const {
    return CurState == E_FEATURE_GAME::FeatureFreeGame && GetModel<IThemeModel>()->FreeGame->mapFg;
  }

  float Pause(const std::string& key) const { return (*GetModel<IThemeModel>()->LocalThemeCfg)[key]; }

  Element<Node> role{*this, "role"}, TranCollect{*this, "TranCollect"}, mapBasePanel{*this, "mapBasePanel"},
      progressiveParent{*this, "progressiveParent"}, freeMessageNode{*this, "freeMessageNode"},
      liziFall{*this, "liziFall"}, ReelCoinFlyLayer{*this, "ReelCoinFlyLayer"}, tingJpNode{*this, "tingJpNode"};
  Element<Text> TextPiggy{*this, "TextPiggy"};
  Element<Node> base_bgRoot{*this, "base_bgRoot"}, free_bgRoot{*this, "free_bgRoot"},
      bonus_bgRoot{*this, "bonus_bgRoot"};
  Element<Node> slotGame{*this, "UISlotGame"};
  Elements<Node> reelBgList{*this, "reelBg{}", 9}, tingNodeList{*this, "tingNode{}", SPIN_COL};
  Elements<Skeleton> lockList{*this, "lock{}", 4};  // three above the six rows, one above the four
  Element<Button> ButtonMask{*this, "ButtonMask"};  // over the reels: a tap is a press of the spin button
  Prototype<Node> pbTingPai{*this, "pbTingPai"}, jpTingPaiAnim{*this, "jpTingPaiAnim"};

  Ref<UISlotGame_10001> UISlotGame;
  Ref<UICollect_10001> UICollect;
  E_FEATURE_GAME CurState{};
  TURN_SPIN_STATUS TurnState{};
  bool canClickSpin = true;
  ReelLight UITingPaiAnim{pbTingPai}, JPTingPaiAnim{jpTingPaiAnim};
  bool _isShowTingPaiVoice = false;  // this spin promised coins
};

}  // namespace Theme10001
