#pragma once
// The bar below the reels: spins and stops, changes the bet, and shows the turn's win.

#include "api/slot_kinds.h"
#include "slot/bars/auto_spin_robots.h"
#include "slot/bars/bars.h"
#include "slot/bars/button_spin.h"
#include "slot/board/slot_game.h"
#include "ui/panels/abstract_view.h"

struct AddTotalWinEvent;
struct FlyToBottomCoinEvent;
struct IBetSystem;
struct TopBottomMoveDisappearEvent;

class UIBottomNormalNode : public AbstractView {
 public:
  void PreUpDateFreeTimes(int curTimes, int totalTimes);
  void ForceShowFreeType();
  void ChangeBetShow(const SlotBetCfg& cfg);
  class ButtonSpin& ButtonSpin() { return *buttonSpin->node->GetOrAdd<class ButtonSpin>(); }
  std::int64_t ShownWin() const { return curTotalWin_; }
  const Element<Node>& Range() const { return range; }  // the bar's area, which tools of the machine leave free

 private:
  // --- bottom_bar.cpp: spins ---
  void OnInit() override;
  void OnOpen() override;
  void OnHide() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void OnFrame() override;
  void ListenToSpins();
  void ListenToAutoSpin();
  void ListenToWins();
  bool CanStopEarly() const;
  void Press(bool canClickSpin);
  bool OnButtonSpin();
  bool CanPay();
  void OnMenuStop();
  void UpdateSpinButton();
  void PaceFreeSpins();
  void PaceAutoSpin(const SlotGame& board);

  // --- bottom_bar_auto.cpp: automatic play and speeds, and the month card that both may require ---
  bool IsLocked();  // true: automatic play and speeds require a month card, and the player has none
  void InitAutoSpinEntry();
  void ChooseAutoSpin();
  void SetAutoSpin(bool on);
  void ChangeLeftTime(int iTimes, bool isLoop);
  void ChangeBtnAutoSpinState(bool bAutoSpin);
  void ChangeSelectFast(int index);
  void ToggleSpeeds();
  void UpdateMonthCardMode();

  // --- bottom_bar_bets.cpp: bets, free spins and the bar's buttons ---
  static void SetUsable(Button& button, bool isUsable);
  void ChangeButtonState(BottomButtonState state);
  void BetButtonEnable(bool enabled);
  void StepBet(int report, void (IBetSystem::*change)());
  void UpdateUI(bool withBet, bool withReward);
  void UpdateShowBet(std::int64_t bet);
  void UpdateSuperBet(std::int64_t bet);
  void ShowSuperBet();
  void HideSuperBet();
  void HandleServerSpinResult(BettingDisplayStatus state, const SlotBetCfg& cfg);
  void ChangeSpinBoard(BettingDisplayStatus state, bool canUpdateFreeGameTime);
  void ShowFreeGame(bool active, bool showTotalBet, bool canUpdate);
  void ShowTotalBet(bool showMain);
  void UpdateFreeGameTime();
  void OnMenuMaxBet();
  void GoToMaxBet();
  void ReportBet(int type);
  void SetMoveDisappear(const TopBottomMoveDisappearEvent& event);

  // --- bottom_bar_wins.cpp: the turn's win ---
  void ShowTotalWin();
  void AddTotalWinShown(const AddTotalWinEvent& event);
  // Counts up the shown win. `isSmallWin`: with the sound of a small win.
  void ShowCoinAnimation(std::int64_t start, std::int64_t end, float time, bool needFadeMusic, bool isSmallWin = false);
  void ShowFastCoinAnimation();
  void EndRollupSound(bool needFadeMusic);
  void FlyToBottomCoin(const FlyToBottomCoinEvent& event);

  Element<Node> root{*this, "root"}, range{*this, "Range"}, nUser{*this, "nUser"};

  Element<Node> nodeFree{*this, "NodeFree"}, infoFreeTotalBet{*this, "InfoFreeTotalBet"};
  Element<Text> textFreeGame{*this, "TextFreeGame"}, textFreeTotalBet{*this, "TextFreeTotalBet"},
      textFreeAvgBet{*this, "TextFreeAvgBet"};
  Element<Button> buttonFreeFast{*this, "NodeFree/ButtonFast"};
  Element<Image> imgFreeFast{*this, "NodeFree/ImageFast"};
  Element<Node> imgFreeLock{*this, "NodeFree/ImageLock"};

  Element<Node> nodeMain{*this, "NodeMain"};
  Element<Animator> superBetAnimation{*this, "Effect_SuperBet"};
  Element<Text> textTotalBet{*this, "TextTotalBet"}, textBonusTotalBet{*this, "TextBonusTotalBet"},
      textAvgBet{*this, "TextAvgBet"};
  Element<Button> buttonTipBet{*this, "ButtonTipBet"}, buttonAddBet{*this, "ButtonAddBet"},
      buttonReduceBet{*this, "ButtonReduceBet"}, buttonMaxBet{*this, "ButtonMaxBet"},
      buttonFast{*this, "NodeMain/ButtonFast"};
  Element<Image> Back{*this, "Back"}, imgFast{*this, "NodeMain/ImageFast"};
  Element<Node> imgLock{*this, "NodeMain/ImageLock"};

  Element<Node> infoTotalWin{*this, "InfoTotalWin"}, infoTips{*this, "InfoTips"};
  Element<Text> textTotalWin{*this, "TextTotalWin"}, textTips{*this, "InfoTips/Text"};

  Element<Button> buttonSpin{*this, "ButtonSpin"}, buttonSpinMask{*this, "ButtonSpinMask"},
      buttonStop{*this, "ButtonStop"}, buttonStopMask{*this, "ButtonStopMask"};
  Element<Node> spinTip{*this, "ButtonSpin/Text"}, spinMaskTip{*this, "ButtonSpinMask/Text"},
      loopSign{*this, "ButtonStop/loop"};
  Element<Text> textLeft{*this, "ButtonStop/Text"};
  Element<Node> effectAutospin1{*this, "Effect_autospin1"}, effectAutospin2{*this, "Effect_autospin2"};
  Element<Node> bottomTimes{*this, "BottomTimes"}, buttonBar{*this, "ButtonBar"};

  Element<Button> btnAutoSpinEntry{*this, "BtnAutoSpinEntry"}, btnAutoSpinStop{*this, "BtnAutoSpinStop"};
  Element<Node> infoFast{*this, "InfoFast"}, imgBgFast{*this, "ImgBgFast"};
  Elements<Button> speeds{*this, "InfoFast/ButtonFast{}", 3, 1};

  BottomButtonState state_ = BottomButtonState::Default;
  std::vector<SlotStartSpinCfg> startSpinCfgs_;
  float sinceSpin_ = 0;
  float blockedFor_ = 0;               // seconds for which no spin could begin
  std::optional<float> autoSpinWait_;  // seconds since the last automatic spin ended; none: not counting
  bool isFirstFreeSpinDue_ = false;
  // True if the server has refused a free spin. The next try then begins only after a second.
  bool wasFreeSpinRefused_ = false;
  // added to the shown number of played free spins: 1 if the next one is about to begin, else 0
  int startingFreeSpin_ = 0;

  bool isMonthCardMode_ = false;
  // the button for automatic play if it needs a month card (isMonthCardMode_); else none
  Ref<UIThemeAutoSpinEntry> entryRobot_;
  Ref<UIThemeAutoSpinStop> stopRobot_;
  Ref<Tween> robotSwap_;

  enum class SuperBet { Unknown, Hidden, Shown } superBet_ = SuperBet::Unknown;
  std::int64_t lastBet_ = 0;
  Ref<Tween> superBetEnd_;

  bool soundPlays_ = false;                          // true while the sound of a small win plays
  std::int64_t curTotalWin_ = 0, realTotalWin_ = 0;  // the shown win, and the win at the end of counting
  Ref<Tween> rolling_;
};
