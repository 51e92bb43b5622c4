#pragma once
// Free games. Nearly all machines use the same steps, and set only dialogs, music and sounds:
//
//   FreeSpins_10058() {
//     presentation = {.dialog = "UIFreegameDialog_10058", .boardTransition = kWay, .music = "bgm_fg"};
//   }

#include "slot/machine/feature_dialog.h"
#include "slot/machine/reel_spins.h"
#include "slot/machine/saved_progress.h"

class FreeSpins : public ReelSpins {
 public:
  FreeSpins() { previewDelay = 0; }  // in most machines, only the base game has an effect that announces a win
  Task<> Result(StepContext now) override;
  // Runs Open, shows the board with the reels that have won the free games, and then updates the bar. After a bonus
  // during free games, celebrates its win together with the spin's.
  Task<> Enter(StepContext now) override;
  Task<> SpinEnd(StepContext now) override;

 protected:
  // The bell is the sound of a won feature. This says whether it rings again after re-entry: only if the start dialog
  // is shown again, always, or never.
  enum class Bell { WithDialog, Always, Never };
  // Sounds and music have no prefix here: "bgm_fg" is "th10058_bgm_fg".
  struct Presentation {
    std::string dialog;  // layout of the start dialog, and of the other dialogs if they have none of their own
    std::string moreDialog, endDialog;  // own layouts of the dialogs for more spins, and for the win; may be empty
    // effect that covers the change to the free games' board, and back at the end
    std::optional<Transition> boardTransition;
    std::optional<Transition> back;             // another effect for the change back; none: `boardTransition`
    std::string music;                          // during all free games, also after a bonus or re-entry
    std::vector<std::string> begin, more, end;  // sounds of the dialogs
    std::string buttonSound;                    // sound of a press on a dialog's button; empty: the machine's usual one
    std::optional<float> inputDelay;            // seconds until the button appears; none: as in DialogTimes
    // True: the dialog for more spins has a button, though it also closes by itself.
    bool pressMore = true;
    std::function<void(Node& dialog)> fill;  // writes texts that only this machine has
    float moreDialogTime = 2;                // seconds until the dialog for more spins closes; 0: after a press
    float musicDelay = 0, startDelay = 0;    // seconds from showing the board until the music, and until the first spin
    float musicDelayAfterBonus = 0;          // seconds from showing the board after a bonus until the music
    bool reopensOnReturn = true;             // re-entry before the first spin shows the start dialog again
    bool opensOnce = false;  // true: re-entry doesn't show the start dialog again once the player has pressed START
    Bell bell = Bell::WithDialog;
    // what the bottom bar shows: the number of free spins; Normal: no number
    BettingDisplayStatus barStatus = BettingDisplayStatus::FreeSpin;
    bool paysAtPress = false;  // true: the last dialog closes only when the server has paid
  } presentation;
  virtual FeatureDialog DialogOf(FeatureDialog::Kind kind);
  virtual std::string Music() const { return presentation.music; }

  virtual int BoardNumber() { return 1; }
  virtual msg::Sub<Slot2::TWheelInfo> FirstReels();  // shown when the board opens; none: no change
  virtual void LandAll(StepContext now);             // override it if several boards spin together
  virtual Task<> Open(StepContext);
  virtual Task<> More(int spins);
  virtual Task<> Close(StepContext);  // shows the win of the whole turn
  Task<> ShowMoreSpins(int spins);    // shows only the dialog for more spins, and doesn't animate scatters
  void PlayMusic() const;
  // After re-entry: shows jackpots that the player left before seeing. Override it if the machine pays them later.
  virtual Task<> ShowUnseenJackpots();
  virtual Task<> ShowUnseenJackpot(msg::Sub<Slot2::TJpWin> jackpot);
  std::vector<msg::Sub<Slot2::TJpWin>> MissedJackpots();
  virtual Task<> ShowFeature(StepContext) { co_return; }
  virtual void ShowSpinsLeft();         // updates the number of spins
  virtual std::int64_t WinWithBonus();  // win of a free spin, with the bonus that it has won
  virtual Task<> CelebrateBonus();      // celebrates the win of WinWithBonus, after a bonus during free games

 private:
  SavedProgress<bool> isMoreTold_{"MoreFreeSpins"}, hasOpened_{"FreeGamesOpened"};
  Task<> End(StepContext now);
  Task<> Ring();
};
