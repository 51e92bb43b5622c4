#pragma once
// Free games. They tell of their spins in the same way in nearly all machines, which only name what is seen and heard:
//
//   FreeSpins_10058() { usual = {.dialog = "UIFreegameDialog_10058", .behind = kWay, .music = "bgm_fg"}; }

#include "slot/machine/feature_dialog.h"
#include "slot/machine/kept_place.h"
#include "slot/machine/reel_spins.h"

class FreeSpins : public ReelSpins {
 public:
  FreeSpins() { previewDelay = 0; }  // most machines announce only what the base game brings
  Task<> Result(Moment now) override;
  // Open, the board with the reels that won them, and only then the bar hears of the spins. After a bonus amid them the
  // win of its spin is celebrated together with its own.
  Task<> Enter(Moment now) override;
  Task<> SpinEnd(Moment now) override;

 protected:
  // Who comes back hears the bell where the first dialog waits for him, also amid the spins, or never.
  enum class Bell { WithDialog, Always, Never };
  // Sounds and music are the machine's: "bgm_fg" is "th10058_bgm_fg".
  struct Usual {
    std::string dialog;                         // they begin, there are more, they were worth so much
    std::string moreDialog, endDialog;          // the latter two, where they have their own
    std::optional<Transition> behind;           // the first and the last of these
    std::optional<Transition> back;             // the last, where that differs
    std::string music;                          // while they last, also after a bonus or a return
    std::vector<std::string> begin, more, end;  // heard with the dialogs
    std::string press;                          // the button's sound
    std::optional<float> deaf;                  // seconds until it comes; none: the machine's
    bool pressMore = true;                      // also for more spins, which pass by themselves anyway
    std::function<void(Node& dialog)> fill;     // writes what only this machine tells
    float moreStands = 2;                       // seconds; 0: until he presses
    float plays = 0, begins = 0;                // from the board's change until the music, and until the first spin
    bool opensAgain = true;                     // for who left before he pressed START
    Bell bell = Bell::WithDialog;
    bool paysAtPress = false;  // the last dialog leaves once the server has paid
  } usual;
  virtual FeatureDialog DialogOf(FeatureDialog::Kind kind);
  virtual std::string Music() const { return usual.music; }

  virtual int BoardNumber() { return 1; }
  virtual msg::Sub<Slot2::TWheelInfo> FirstReels();  // that the board opens on; none: as it stands
  virtual void LandAll(Moment now);                  // other boards, too, where several turn together
  virtual Task<> Open(Moment);
  virtual Task<> More(int spins);
  virtual Task<> Close(Moment);  // with all that the turn has won
  Task<> TellMore(int spins);    // by the dialog alone
  void PlayMusic() const;
  // To who left before BeforeWin had told him. A machine that pays them later has nothing to tell yet.
  virtual Task<> TellMissedJackpots();
  virtual Task<> TellMissed(msg::Sub<Slot2::TJpWin> jackpot);
  std::vector<msg::Sub<Slot2::TJpWin>> MissedJackpots();
  virtual Task<> ShowFeature(Moment) { co_return; }
  virtual void TellSpins();             // how many are left, and of how many
  virtual std::int64_t WinWithBonus();  // of a spin amid them, and of the bonus that it has brought
  Task<> CelebrateBonus();

 private:
  KeptPlace<bool> isMoreTold_{"MoreFreeSpins"};
  Task<> End(Moment now);
  Task<> Ring();
};
