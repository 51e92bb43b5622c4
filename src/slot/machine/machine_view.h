#pragma once
// The main view of every machine, and the base class of its states, such as the base game or free games.
//
//   class UITheme_10058 : public MachineView {
//     std::vector<Ref<SlotGame>> MakeBoards() override;            // the first board is the base game's
//     MachineState* StateOf(E_FEATURE_GAME feature) override;      // base game, free games, bonus ...
//   };

#include "api/slot.h"
#include "api/slot_kinds.h"
#include "protocol/message.h"
#include "slot/board/slot_game.h"
#include "ui/panels/abstract_view.h"

// Reads the part of a reply that only this machine has. If it is missing, returns an empty message.
template <class T, class Part>
msg::Sub<T> OwnMessage(const msg::Sub<Part>& part) {
  msg::Sub<T> own;
  if (part) own = msg::Parse<T>(std::string_view(*part->msgBytes));
  own.ensure();
  return own;
}

class MachineView;
struct RspNotifyCommonSpinEvent;

// A state of the machine: base game, free games, or a bonus.
class MachineState : public AbstractMonoController {
 public:
  struct StepContext {
    // `isReEnter` is true if the result was won before re-entry. Such a result is shown without animation.
    bool isReEnter = false;
    TURN_SPIN_STATUS turn{};
    E_FEATURE_GAME from{};  // the previous state
  };
  virtual Task<> Result(StepContext now) = 0;                    // lands the reels on the reply's result
  virtual Task<> Enter(StepContext now) { return Result(now); }  // called when the turn goes on with this state
  virtual Task<> SpinEnd(StepContext) { co_return; }
  virtual void SpinStart() {}
  virtual void ReelLands(int /*reel*/, bool /*isQuickStop*/) {}
  virtual bool AllowsQuickStop() const { return true; }  // true: STOP may stop the reels
  virtual void OnStopPressed() {}                        // called when the player presses STOP
  // Returns true if an effect announces a feature while the reels still turn.
  virtual bool HasPreview() const { return false; }

  // Waits for some seconds, or until SkipStep is called. Machines call SkipStep when the player presses STOP.
  static Task<> SkippableWait(float seconds);
  static bool IsStepSkipped();
  static void SkipStep();
  static void ResetSkip();  // ends the effect of SkipStep

 protected:
  MachineView& View() const;
  ISlotGameModel& SlotModel() const;  // data of the last reply
  // returns a time from the machine's configuration, in seconds
  static float Pause(const std::string& key);
};

// The light around a reel that turns longer.
class ReelLight {
 public:
  explicit ReelLight(const Prototype<Node>& look) : look_(look) {}
  // `reel`: number of the reel; on a board of single cells, the number of the column.
  void Show(SlotGame& board, int reel);
  bool Hide();  // returns false if no reel was lit

 private:
  const Prototype<Node>& look_;
  Ref<Node> light_;
};

class MachineView : public AbstractView {
 public:
  using StepContext = MachineState::StepContext;
  SlotGame& Board() const { return *boards_[std::size_t(shown_)]; }
  SlotGame& BoardAt(int board) const { return *boards_[std::size_t(board)]; }
  std::span<const Ref<SlotGame>> Boards() const { return boards_; }
  int Shown() const { return shown_; }
  E_FEATURE_GAME State() const { return state_; }
  // Returns true if the player has pressed STOP in the last spin.
  bool WasQuickStopped() const { return wasQuickStopped_; }
  void ShowBoard(int board);
  void ShowBaseGame();                // shows the base game's board, and its bet in the bottom bar
  void ShowLines();                   // starts the animation of the winning paylines
  void ContinueTurn(bool isReEnter);  // begins the next feature of the turn, or ends the turn
  // Shows this state's bet and buttons in the bottom bar.
  void UpdateBottomBar(BettingDisplayStatus status, E_FEATURE_GAME state);
  virtual ReelLight& LightOf(int /*rule*/) { return light_; }
  // Shows or hides the light around a reel that turns longer. `rule`: index of the AnticipationRule.
  virtual void LightReel(int reel, int rule, bool isOn);

  virtual Task<> BigWinEffect();  // the machine's own effect before a big-win celebration
  float niceWinDelay = 0;         // seconds before the celebration of a nice win, the smallest win that is celebrated
  float pauseAfterFreeGames = 0;  // seconds between free games and the celebration of the turn's win
  std::string SoundOf(const std::string& name) const;  // adds the machine's prefix, such as "th10058_"

 protected:
  virtual std::vector<Ref<SlotGame>> MakeBoards() = 0;
  // returns none if the machine can't show this feature
  virtual MachineState* StateOf(E_FEATURE_GAME feature) = 0;
  // Called when a board is shown, and again when the server's data arrives on entering.
  virtual void OnBoardShown(int /*board*/) {}
  virtual void PreviewEffect();  // announces a feature while the reels turn
  virtual void Welcome() {}      // called when the player has entered, unless a feature is open
  // Celebrates the turn's win. The base game's board is already shown again.
  virtual Task<> EndTurn(bool isReEnter);
  void TapToSpin(Node& mask);  // a tap on this node presses SPIN
  Task<> ShowEffectFor(Node& effect, float seconds);

  // An effect that announces a win.
  struct WinEffect {
    std::vector<std::string> sounds;  // names of the sounds, without the machine's prefix
    float seconds = 0;                // duration; 0: no effect
    float shakeTime = 0;              // seconds for which the whole machine shakes
    bool mutesMusic = false;          // mutes the music until the celebration is over
    // Seconds until the celebration begins; none: after the effect.
    std::optional<float> displayDelay = {};
  };
  WinEffect award, bigWin;
  // If this is true, a bonus without jackpots (`jpShow`) in the reply is skipped. The bonus's win is still paid.
  bool needsBonusJackpots = false;
  // True if the machine has no base game, so that the player leaves it after a feature. The feature's board and bottom
  // bar stay until then.
  bool isLeftAfterFeature = false;

  void OnInit() override;
  void OnListenEvent() override;

 private:
  void Stop();
  Task<> Follow(RspNotifyCommonSpinEvent event);
  Task<> RunStep(Task<> step);
  Task<> Show(const WinEffect& winEffect, const char* effect);
  Task<> Skip(E_FEATURE_GAME feature, bool isReEnter);
  void EndStep();
  MachineState* Current() {
    return StateOf(state_ == E_FEATURE_GAME::FeatureNone ? E_FEATURE_GAME::FeatureMainGame : state_);
  }
  void ListenToReels();

  Prototype<Node> tingPai{*this, "tingPai"};
  ReelLight light_{tingPai};

  std::vector<Ref<SlotGame>> boards_;
  int shown_ = -1;
  E_FEATURE_GAME state_{};
  StepContext now_;
  int runningSteps_ = 0;
  int goOnCalls_ = 0;
  bool areLinesHeld_ = false, wasQuickStopped_ = false;
};

// Returns the feature that the turn continues with. Free games that have begun come before a bonus.
E_FEATURE_GAME NextState(E_FEATURE_GAME from, const std::vector<int>& open, bool hasFreeBegun);
