#pragma once
// The player's hand on a machine: spins and stops, sets the bet, and shows what the turn has won.

#include "app/panels/abstract_view.h"
#include "slot/bars/bars.h"
#include "slot/board/slot_game.h"

class UIBottomNormalNode : public AbstractView {
 public:
  void PreUpDateFreeTimes(int curTimes, int totalTimes);

 private:
  Element<Node> nodeMain{*this, "NodeMain"}, nodeFree{*this, "NodeFree"}, infoTips{*this, "InfoTips"},
      infoTotalWin{*this, "InfoTotalWin"}, infoFast{*this, "InfoFast"}, superBet{*this, "Effect_SuperBet"},
      effectAutospin1{*this, "Effect_autospin1"}, effectAutospin2{*this, "Effect_autospin2"};
  Element<Text> textTips{*this, "InfoTips/Text"}, textTotalWin{*this, "TextTotalWin"},
      textTotalBet{*this, "TextTotalBet"}, textAvgBet{*this, "TextAvgBet"}, textFreeGame{*this, "TextFreeGame"},
      textFreeTotalBet{*this, "TextFreeTotalBet"}, textLeft{*this, "ButtonStop/Left"};
  Element<Node> loopSign{*this, "ButtonStop/loop"};
  Element<Button> buttonTipBet{*this, "ButtonTipBet"}, buttonAddBet{*this, "ButtonAddBet"},
      buttonReduceBet{*this, "ButtonReduceBet"}, buttonMaxBet{*this, "ButtonMaxBet"}, buttonSpin{*this, "ButtonSpin"},
      buttonStop{*this, "ButtonStop"}, buttonSpinMask{*this, "ButtonSpinMask"}, buttonStopMask{*this, "ButtonStopMask"},
      buttonFast{*this, "ButtonFast"};
  Elements<Button> speeds{*this, "ButtonFast{}", 3, 1};
  Element<Text> textFast{*this, "ButtonFast/Text"};

  void OnInit() override;
  void OnHide() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void OnFrame() override;

  // --- Spins ---
  void Press(bool canClickSpin);
  bool OnButtonSpin();
  void OnMenuStop();
  void SetAutoSpin(bool on);
  void PaceFreeSpins(SlotGame& board);
  void PaceAutoSpin(const SlotGame& board);
  bool CanPay();

  // --- What it shows ---
  void ChangeButtonState(BottomButtonState state);
  void BetButtonEnable(bool enabled);
  void UpdateUI(bool withBet, bool withReward);
  void UpdateShowBet(std::int64_t bet);
  void HandleServerSpinResult(const BottomSpinResultEvent& event);
  void ChangeSpinBoard(BettingDisplayStatus state, bool canUpdateFreeGameTime);
  void ShowFreeGame(bool active, bool canUpdate);
  void UpdateFreeGameTime();
  void ChangeSelectFast(int index);
  void OnMenuMaxBet();
  void GoToMaxBet();
  void ReportBet(int type);
  void SetMoveDisappear(const TopBottomMoveDisappearEvent& event);

  // --- The turn's win ---
  void AddTotalWinShown(const AddTotalWinEvent& event);
  void ShowCoinAnimation(std::int64_t start, std::int64_t end, float time, bool needFadeMusic);
  void ShowFastCoinAnimation();
  void EndRollupSound(bool needFadeMusic);

  BottomButtonState state_ = BottomButtonState::Default;
  std::vector<SlotStartSpinCfg> startSpinCfgs_;
  bool canQuickStop_ = true, soundPlays_ = false;
  float sinceSpin_ = 0;
  std::optional<float> autoSpinWait_;  // how long the lines have been on the screen
  bool isFirstFreeSpinDue_ = false;
  int startingFreeSpin_ = 0;  // 1: the next one begins, and is counted already
  int winType_ = -1;
  std::int64_t curTotalWin_ = 0, shownTotalWin_ = 0;
  Ref<Tween> rolling_;
};
