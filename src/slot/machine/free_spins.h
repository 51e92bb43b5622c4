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
  // Shows the start dialog, and then the free games' board. Also called when the free games continue after a bonus.
  Task<> Enter(StepContext now) override;
  Task<> SpinEnd(StepContext now) override;

 protected:
  // Whether the bell for won free games rings again after re-entry. With WithDialog, it rings if the start dialog opens
  // again.
  enum class Bell { WithDialog, Always, Never };
  // Sounds and music are named without the machine's prefix: "bgm_fg" stands for "th10058_bgm_fg".
  struct Presentation {
    std::string dialog;                 // layout of the dialogs
    std::string moreDialog, endDialog;  // own layouts for the dialogs of more spins, and of the win; may be empty
    // effect while the board changes
    std::optional<Transition> boardTransition;
    std::optional<Transition> back;             // another effect for the change back; none: `boardTransition`
    std::string music;                          // played during all free games
    std::vector<std::string> begin, more, end;  // sounds of the dialogs
    std::string buttonSound;                    // sound of a press on a dialog's button; empty: the machine's usual one
    std::optional<float> inputDelay;            // seconds until the button appears; none: as in DialogTimes
    // If `pressMore` is true, the dialog for more spins has a button.
    bool pressMore = true;
    std::function<void(Node& dialog)> fill;  // writes texts that only this machine has
    // Seconds until the dialog for more spins closes by itself. 0: only its button closes the dialog.
    float moreDialogTime = 2;
    float musicDelay = 0, startDelay = 0;  // seconds until the music, and until the first spin
    float musicDelayAfterBonus = 0;        // seconds until the music, if the free games continue after a bonus
    bool reopensOnReturn = true;           // re-entry before the first spin shows the start dialog again
    // If `opensOnce` is true, re-entry doesn't repeat a start dialog that the player has already closed.
    bool opensOnce = false;
    Bell bell = Bell::WithDialog;
    // With `Normal`, the bottom bar doesn't show the number of free spins.
    BettingDisplayStatus barStatus = BettingDisplayStatus::FreeSpin;
    bool paysAtPress = false;  // true: the button of the last dialog collects the win
    // True: the board opens with symbols of its own strips. False: with the reels that have won the free games.
    bool ownReels = false;
  } presentation;
  virtual FeatureDialog DialogOf(FeatureDialog::Kind kind);
  virtual std::string Music() const { return presentation.music; }

  virtual int BoardNumber() { return 1; }
  virtual msg::Sub<Slot2::TWheelInfo> FirstReels();  // shown when the board opens; none: no change
  virtual void LandAll(StepContext now);             // lands the reels; override it if several boards spin together
  virtual Task<> Open(StepContext);
  virtual Task<> More(int spins);
  virtual Task<> Close(StepContext);  // shows the win of the whole turn
  Task<> ShowMoreSpins(int spins);
  void PlayMusic() const;
  // After re-entry: shows won jackpots that the player hasn't seen.
  virtual Task<> ShowUnseenJackpots();
  virtual Task<> ShowUnseenJackpot(msg::Sub<Slot2::TJpWin> jackpot);
  std::vector<msg::Sub<Slot2::TJpWin>> MissedJackpots();
  virtual Task<> ShowFeature(StepContext) { co_return; }
  virtual void ShowSpinsLeft();
  virtual std::int64_t WinWithBonus();  // win of a free spin, including its bonus
  virtual Task<> CelebrateBonus();      // celebrates the amount of WinWithBonus

 private:
  SavedProgress<bool> isMoreTold_{"MoreFreeSpins"}, hasOpened_{"FreeGamesOpened"};
  Task<> End(StepContext now);
  Task<> Ring();
};
