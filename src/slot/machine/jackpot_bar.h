#pragma once
// The jackpots above a machine's reels. A jackpot is locked while the bet is too low.
//
//   jackpots = jpNode->Add<JackpotBar>();  // its layout has the part "jackpots"
//   jackpots->FillFromLayout({0, 1});

#include "api/base_classes.h"
#include "engine/ui.h"
#include "protocol/message.h"
#include "slot/config/local_cfg.h"

namespace Slot2 {
struct TJpWin;
}

class JackpotLockTip;
class SlotJPScoreChange;
struct BetChangeEvent;
struct BoardShownEvent;
struct RspNotifyCommonSpinEvent;

class JackpotBar : public AbstractMonoController {
 public:
  struct Row {
    int type = -1;  // the jackpot's type; -1: the type that the machine's configuration lists for this row
    Ref<Text> score;
    Ref<Button> unlock;                   // raises the bet so that the jackpot opens; may be none
    Ref<Node> lock;                       // shown while the jackpot is locked
    Ref<Node> opens, closes;              // shown when a new bet opens or locks the jackpot
    Ref<Node> opensEffect, closesEffect;  // lights that flash at the same time
    bool isFixed = false;                 // true: the jackpot is a fixed multiple of the bet, and doesn't grow
  };
  void Fill(std::vector<Row> rows);
  // Creates a row for each text "textJp0", "textJp1" and so on, from number `first` on. Optional nodes of a row:
  //   "buttonUnLock0", "jpLockMask0", "objectUnlock0", "objectLock0", "unlockEffect0", "lockEffect0"
  void FillFromLayout(std::set<int> fixed = {}, int first = 0);

  // Registers a text about the largest jackpot. While this jackpot is locked, the text asks for a higher bet.
  void Promise(Text& text) { promises_.push_back({&text, text.GetText()}); }

  std::function<void(const BetChangeEvent& event)> onBet;
  const std::vector<bool>& Locked() const { return locked_; }

  // When a bonus stops the amounts, and shows what it can win:
  //  - AtStart: as soon as it begins
  //  - WithBoard: when it shows its board. The amounts grow again with the board from before, so that a transition
  //    hides the change. A bonus without a board calls both functions itself.
  //  - ByCall: when it calls FreezeForBonus. In a bonus that doesn't, because it can't win them, they go on growing.
  enum Freezing { AtStart, WithBoard, ByCall };
  Freezing freezes = AtStart;
  void FreezeForBonus();
  void ClimbAgain();
  // Shows the amounts that a bonus can win. During the bonus, these amounts don't grow.
  void Freeze(std::int64_t bet, const std::vector<msg::Sub<Slot2::TJpWin>>& shown);
  std::vector<std::int64_t> InBonus() const;  // what each jackpot pays in the bonus
  // Lets the row of a won jackpot swell. `jackpot`: the server's number (jpId).
  Task<> HighlightJackpot(int jackpot, float seconds = 1.2F);
  std::function<void(int row)> bringForward;  // called to show a row that is hidden behind another one

 protected:
  void OnListenEvent() override;

 private:
  void Follow(const BetChangeEvent& event);
  void Follow(const RspNotifyCommonSpinEvent& event);
  void Follow(const BoardShownEvent& event);
  void Tell(const BetChangeEvent& event);
  void LockAt(std::int64_t bet);  // locks jackpots that this bet doesn't open
  void Restart(std::int64_t bet);
  void Show(std::int64_t bet);
  // `jackpot`: the server's number (jpId); returns rows_.size() if there is no such row
  std::size_t RowOf(int jackpot) const;
  void Unlock(std::size_t row);

  struct Promised {
    Ref<Text> text;
    std::string words;
  };
  std::vector<Row> rows_;
  std::vector<Promised> promises_;
  std::vector<Ref<SlotJPScoreChange>> scores_;
  std::vector<bool> locked_;
  Ref<JackpotLockTip> tip_;
  std::int64_t bet_ = 0;  // the bet to which the shown amounts belong
  bool frozen_ = false;
  int boardBefore_ = 0;  // the board that was shown before the bonus
};

// How a jackpot's dialog differs from the machine's MachineSetup.
struct JackpotLook {
  // Name of the dialog's layout; empty: the machine's usual one.
  std::string panel = {};
  std::string sound = {};  // empty: the usual sound
  std::optional<DialogPace> pace = {};
  float autoCloseDelay = 0;  // seconds until the dialog closes without a press; 0: never
  float countTime = 2;       // seconds in which the dialog counts up the amount
  // For a jackpot that is paid several times. True: the dialog counts up the sum; false: first a single jackpot.
  bool countsWhole = false;
  // Seconds for which the dialog shows a single jackpot, before it counts up the sum; 0: it counts up the single one.
  float singleTime = 0;
  std::string buttonSound = {};  // empty: the common one
};
// Shows a won jackpot, until the player has collected it.
Task<> ShowJackpot(msg::Sub<Slot2::TJpWin> win, JackpotLook look = {});
