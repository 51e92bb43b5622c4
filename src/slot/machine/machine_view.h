#pragma once
// The main view of every machine, and the base class of its states, such as the base game or free games. The view
// passes each step of a turn to the current state. While the state runs a step, no spin can begin.
//
//   class UITheme_10058 : public MachineView {
//     std::vector<Ref<SlotGame>> MakeBoards() override;            // all of them; the first one is the base game's
//     MachineState* StateOf(E_FEATURE_GAME feature) override;      // base game, free games, bonus ...
//   };
//
// Each step is a coroutine that does what the player sees, in the same order. The view calls
// SlotGame::SplashChangeState for each step, so that the next spin waits for its end; machines don't. Most machines
// derive their states from those in reel_spins.h.
//
// STOP only stops the turning reels. If it should also skip a part of an animation, but never a prize, the state calls
// SkipStep in OnStopPressed, and waits in that part by
//
//   co_await SkippableWait(kShowTime);

#include "api/slot.h"
#include "api/slot_kinds.h"
#include "protocol/message.h"
#include "slot/board/slot_game.h"
#include "ui/panels/abstract_view.h"

// Reads the machine's own message from a part of the reply. If it is missing or damaged, all its fields are empty.
template <class T, class Part>
msg::Sub<T> OwnMessage(const msg::Sub<Part>& part) {
  msg::Sub<T> own;
  if (part) own = msg::Parse<T>(std::string_view(*part->msgBytes));
  own.ensure();
  return own;
}

class MachineView;
struct RspNotifyCommonSpinEvent;

// A state of the machine: base game, free games, or a bonus. It is on the view's node or below, and can have its own
// elements.
class MachineState : public AbstractMonoController {
 public:
  struct StepContext {
    // true: re-entry, which shows the result without animation and sound, and wins nothing again
    bool isReEnter = false;
    TURN_SPIN_STATUS turn{};
    E_FEATURE_GAME from{};  // the previous state
  };
  virtual Task<> Result(StepContext now) = 0;  // called for the reply to a spin; lands the reels on it
  virtual Task<> Enter(StepContext now) { return Result(now); }  // called when the turn goes on with this state
  virtual Task<> SpinEnd(StepContext) { co_return; }
  virtual void SpinStart() {}
  virtual void ReelLands(int /*reel*/, bool /*isQuickStop*/) {}
  virtual bool AllowsQuickStop() const { return true; }  // true: STOP may stop the reels
  virtual void OnStopPressed() {}                        // called when the player presses STOP
  // True: an effect announces a feature before the reels land, and all reels turn longer.
  virtual bool HasPreview() const { return false; }

  // Waits for some seconds, or not at all after SkipStep, which machines call when the player presses STOP. The effect
  // of SkipStep ends when something new begins: the next step, a spin of any board, a dialog, a transition, the opening
  // of a tile, or the turn of a wheel. So the press of STOP doesn't skip that, too.
  static Task<> SkippableWait(float seconds);
  static bool IsStepSkipped();
  static void SkipStep();
  static void ResetSkip();  // from now on, SkippableWait waits again, until the next SkipStep

 protected:
  MachineView& View() const;
  ISlotGameModel& SlotModel() const;  // data of the last reply
  // returns the pause with this name in the machine's configuration, in seconds
  static float Pause(const std::string& key);
};

// The light around a reel that turns longer, as large as the reel's visible part. There is one at a time.
class ReelLight {
 public:
  explicit ReelLight(const Prototype<Node>& look) : look_(look) {}
  // `reel`: on a board of cells, a column. Does nothing while the light is shown.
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
  // true: the last reel landed early, because the player pressed STOP
  bool WasQuickStopped() const { return wasQuickStopped_; }
  void ShowBoard(int board);
  void ShowLines();                   // lets the winning paylines play
  void ContinueTurn(bool isReEnter);  // goes to the turn's next state, or to its end
  // Updates the bottom bar: the state's bet, and the buttons that can be pressed.
  void UpdateBottomBar(BettingDisplayStatus status, E_FEATURE_GAME state);
  virtual ReelLight& LightOf(int /*rule*/) { return light_; }
  // Shows or hides the light around a reel that turns longer. `rule`: the rule of anticipation by which it does.
  virtual void LightReel(int reel, int rule, bool isOn);

  virtual Task<> BigWinEffect();  // the machine's own effect before a big-win celebration
  float niceWinDelay = 0;         // seconds before the display of a nice win, the smallest win that has a display
  std::string SoundOf(const std::string& name) const;  // adds the machine's prefix, such as "th10058_"

 protected:
  virtual std::vector<Ref<SlotGame>> MakeBoards() = 0;
  // returns none if the machine can't show this feature; the result may depend on the reply
  virtual MachineState* StateOf(E_FEATURE_GAME feature) = 0;
  // Called when a board is shown. Called again on entering, when the server has sent the saved states of pots, carts
  // and lamps.
  virtual void OnBoardShown(int /*board*/) {}
  virtual void PreviewEffect();  // an effect that announces a feature while the reels turn; not called after re-entry
  virtual void Welcome() {}      // called when the player has entered, unless a feature is open
  virtual Task<> EndTurn(bool isReEnter);
  void TapToSpin(Node& mask);  // a tap on this node presses SPIN; the view calls this for "spinButtonMask"
  Task<> ShowEffectFor(Node& effect, float seconds);

  // An effect that announces a win. The screen has two: the nodes "preview" and "bigPrize".
  struct WinEffect {
    std::vector<std::string> sounds;  // names of the sounds, without the machine's prefix
    float seconds = 0;                // seconds for which the effect is shown; 0: there is no effect
    bool mutesMusic = false;          // mutes the music until the celebration is over
    // Seconds until the celebration begins; none: after the effect.
    std::optional<float> displayDelay = {};
  };
  WinEffect award, bigWin;
  // True for machines whose bonus can't be shown without the jackpots in the reply (`jpShow`). If they are missing, the
  // bonus is skipped, and only its win is paid.
  bool needsBonusJackpots = false;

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

// Returns the turn's next state: the last feature in the server's list that is still open. After re-entry, free games
// that have begun come before a bonus.
E_FEATURE_GAME NextState(E_FEATURE_GAME from, const std::vector<int>& open, bool hasFreeBegun);
