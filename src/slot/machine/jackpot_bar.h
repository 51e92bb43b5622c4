#pragma once
// The jackpots above a machine's reels. Their amounts depend on the bet, and grow with time. A jackpot that the bet
// doesn't open is locked and doesn't grow; a press on it raises the bet. Tips, lights and sounds can show what a new
// bet opens or locks. During a bonus, the bar shows what the bonus can win, at the bonus's own bet.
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
struct RspNotifyCommonSpinEvent;

class JackpotBar : public AbstractMonoController {
 public:
  struct Row {
    int type = -1;  // the jackpot's type in the machine's configuration; -1: by the row's position
    Ref<Text> score;
    Ref<Button> unlock;       // raises the bet so that the jackpot opens; may be none, like the nodes in the next lines
    Ref<Node> lock;           // shown while the jackpot is locked
    Ref<Node> opens, closes;  // tips that a new bet has opened the jackpot, or locked it
    Ref<Node> opensEffect, closesEffect;  // lights that flash with the tips
    bool isFixed = false;                 // true: the jackpot is a fixed multiple of the bet, and never grows
  };
  void Fill(std::vector<Row> rows);
  // Creates a row for each text "textJp0", "textJp1" and so on below this node. Each row may also have these nodes,
  // with its number: "buttonUnLock0", "jpLockMask0", "objectUnlock0", "objectLock0", "unlockEffect0" and "lockEffect0".
  // `first`: number of the first row; the machine itself shows the jackpots before it.
  void FillFromLayout(std::set<int> fixed = {}, int first = 0);

  // Registers a text that says how GRAND, the last jackpot, is won. While GRAND is locked, the text says that higher
  // bets unlock it.
  void Promise(Text& text) { promises_.push_back({&text, text.GetText()}); }

  // Called after each new bet, once the server has sent which bets open the jackpots.
  std::function<void(const BetChangeEvent& event)> onBet;
  const std::vector<bool>& Locked() const { return locked_; }

  // Shows the amounts that a bonus can win. They don't grow, and stay until the bonus is over. `shown`: the amounts,
  // each with its jackpot's ID (jpId).
  void Freeze(std::int64_t bet, const std::vector<msg::Sub<Slot2::TJpWin>>& shown);
  std::vector<std::int64_t> InBonus() const;  // the amounts during a bonus, for a page that covers the bar
  // Lets the row of a won jackpot swell. `jackpot`: the jackpot's ID in the server's messages (jpId).
  Task<> HighlightJackpot(int jackpot, float seconds = 1.2F);
  std::function<void(int row)> bringForward;  // called to show a row, if several share a place

 protected:
  void OnListenEvent() override;

 private:
  void Follow(const BetChangeEvent& event);
  void Follow(const RspNotifyCommonSpinEvent& event);
  void Tell(const BetChangeEvent& event);
  void LockAt(std::int64_t bet);  // locks jackpots that this bet doesn't open
  void Restart(std::int64_t bet);
  void Show(std::int64_t bet);
  std::size_t RowOf(int jackpot) const;  // row of the jackpot with this ID (jpId); rows_.size(): none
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
};

// How a jackpot's dialog differs from the machine's MachineSetup.
struct JackpotLook {
  // Name of the dialog's layout file, which begins with `{"part": "jackpot"`. Empty: the machine's usual layout.
  std::string panel = {};
  std::string sound = {};  // a sound of the machine, in place of the usual ones
  std::optional<DialogPace> pace = {};
  float autoCloseDelay = 0;  // seconds until it closes without a press; 0: never
};
// Shows the dialog of a won jackpot, and ends when the player has collected it. Also resets the jackpot.
Task<> ShowJackpot(msg::Sub<Slot2::TJpWin> win, JackpotLook look = {});
