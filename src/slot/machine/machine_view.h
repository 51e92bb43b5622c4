#pragma once
// The main view of every machine, and the states that it can be in. The view follows the slot core: it hands each step
// of a turn to the current state, and while that is told, the bar begins no spin.
//
//   class UITheme_10058 : public MachineView {
//     std::vector<Ref<SlotGame>> MakeBoards() override;            // all of them; the first one is the base game's
//     MachineState* StateOf(E_FEATURE_GAME feature) override;      // as many as the machine likes
//   };
//
// A step is a coroutine that reads as what the player sees. No machine touches the phases that follow a stop. The
// states that most machines have are in reel_spins.h.
//
// Stop stops the reels that turn, and does nothing else. A machine in which it skips a part of a show, but never a
// prize, calls Hurry from Stopped, and that part waits by
//
//   co_await Pass(kSeen);

#include "api/slot.h"
#include "api/slot_kinds.h"
#include "protocol/message.h"
#include "slot/board/slot_game.h"
#include "ui/panels/abstract_view.h"

// The machine's own message in one of the answer's parts. Without one, or with a damaged one, all in it is empty.
template <class T, class Part>
msg::Sub<T> Own(const msg::Sub<Part>& part) {
  msg::Sub<T> own;
  if (part) own = msg::Parse<T>(std::string_view(*part->msgBytes));
  own.ensure();
  return own;
}

class MachineView;
struct RspNotifyCommonSpinEvent;

// The base game, a kind of free games, a bonus. It lies on the view's node or below, with elements of its own.
class MachineState : public AbstractMonoController {
 public:
  struct Moment {
    bool isReEnter = false;  // he came back to it: nothing is won, shown or heard twice
    TURN_SPIN_STATUS turn{};
    E_FEATURE_GAME from{};  // the state before
  };
  virtual Task<> Result(Moment now) = 0;                    // an answer: the reels land on it
  virtual Task<> Enter(Moment now) { return Result(now); }  // the turn goes on with it
  virtual Task<> SpinEnd(Moment) { co_return; }
  virtual void SpinStart() {}
  virtual void ReelLands(int /*reel*/, bool /*isHurried*/) {}
  virtual bool MayHurry() const { return true; }    // stop may stop the reels
  virtual void Stopped() {}                         // it was pressed
  virtual bool Announces() const { return false; }  // the reels turn longer, for the result promises something

  // After Hurry the rest of the step comes at once. The next step takes its time, and so does what follows a spin of
  // any board, a dialog, a curtain, a tile that he has opened or a wheel in its room.
  static Task<> Pass(float seconds);
  static bool IsHurried();
  static void Hurry();
  static void TakeTime();  // a step within a step

 protected:
  MachineView& View() const;
  ISlotGameModel& Slot() const;                // what the server last said
  static float Pause(const std::string& key);  // seconds, from the machine's configuration
};

// A light round a reel that may complete something, as large as what is seen of it. There is one at a time.
class ReelLight {
 public:
  explicit ReelLight(const Prototype<Node>& look) : look_(look) {}
  void Show(SlotGame& board, int reel);  // of a board of cells a column; one that is there stays where it is
  bool Hide();                           // false when there is none

 private:
  const Prototype<Node>& look_;
  Ref<Node> light_;
};

class MachineView : public AbstractView {
 public:
  using Moment = MachineState::Moment;
  SlotGame& Board() const { return *boards_[std::size_t(shown_)]; }
  SlotGame& BoardAt(int board) const { return *boards_[std::size_t(board)]; }
  std::span<const Ref<SlotGame>> Boards() const { return boards_; }
  int Shown() const { return shown_; }
  E_FEATURE_GAME State() const { return state_; }
  bool WasHurried() const { return wasHurried_; }  // the last reel has landed after a press of stop
  void ShowBoard(int board);
  void ShowLines();           // the winning lines may play from now on
  void GoOn(bool isReEnter);  // to the turn's next state, or to its end
  // The bottom bar shows the state's bet, and what can be pressed in it.
  void Announce(BettingDisplayStatus status, E_FEATURE_GAME state);
  virtual ReelLight& LightOf(int /*promise*/) { return light_; }
  virtual void LightReel(int reel, int promise, bool isOn);  // it is late; where its light stands

  virtual Task<> BigWinEffect();                       // before the display
  float beforeNiceWin = 0;                             // seconds
  std::string SoundOf(const std::string& name) const;  // the machine's own: "th10058_" before it

 protected:
  virtual std::vector<Ref<SlotGame>> MakeBoards() = 0;
  virtual MachineState* StateOf(E_FEATURE_GAME feature) = 0;  // it may look into the answer
  // Also when he has come in: only then is known what the server has kept of pots, carts and lamps.
  virtual void BoardShown(int /*board*/) {}
  virtual void AwardEffect();  // a result promises a feature; not after a return
  virtual void Welcome() {}    // he has come in, and nothing is open
  virtual Task<> EndTurn(bool isReEnter);
  void TapToSpin(Node& mask);  // a tap there is a press of the spin button; "spinButtonMask" is one
  Task<> SeenFor(Node& effect, float seconds);

  // What he sees of his luck; the effects are the screen's "preview" and "bigPrize".
  struct Luck {
    std::vector<std::string> sounds;  // the machine's
    float seconds = 0;                // none: the machine shows nothing
    bool isAlone = false;             // the music is silent until the display is over
    std::optional<float> waits = {};  // the display comes so long after it has begun; none: after it
  };
  Luck award, bigWin;

  void OnInit() override;
  void OnListenEvent() override;

 private:
  void Stop();
  Task<> Follow(RspNotifyCommonSpinEvent event);
  Task<> Tell(Task<> step);
  Task<> Show(const Luck& luck, const char* effect);
  Task<> Skip(E_FEATURE_GAME feature, bool isReEnter);
  void LeaveStep();
  MachineState* Current() {
    return StateOf(state_ == E_FEATURE_GAME::FeatureNone ? E_FEATURE_GAME::FeatureMainGame : state_);
  }
  void ListenToReels();

  Prototype<Node> tingPai{*this, "tingPai"};
  ReelLight light_{tingPai};

  std::vector<Ref<SlotGame>> boards_;
  int shown_ = -1;
  E_FEATURE_GAME state_{};
  Moment now_;
  int telling_ = 0;  // steps lead into each other
  int wentOn_ = 0;
  bool areLinesHeld_ = false, wasHurried_ = false;
};

// A pick comes first, then a bonus, then free games. Who comes back amid free games sees their board before the bonus.
E_FEATURE_GAME NextState(E_FEATURE_GAME from, const std::vector<int>& open, bool hasFreeBegun);
