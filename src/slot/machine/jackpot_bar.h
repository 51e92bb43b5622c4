#pragma once
// The jackpots above a machine's reels. Their amounts climb with the bet; those that it does not reach are locked and
// stand still, and a press on one raises the bet to where it opens. Another bet that opens or closes some may say so by
// a tip, a light and a sound. During a bonus all stand at what it can win, at its own bet.
//
//   jackpots = jpNode->Add<JackpotBar>();  // its layout has the part "jackpots"
//   jackpots->FillFromScreen({0, 1});

#include "api/bases.h"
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
    int type = -1;  // in the machine's configuration; -1: the one in its place there
    Ref<Text> score;
    Ref<Button> unlock;                   // may be none, and so may these
    Ref<Node> lock;                       // seen while it is locked
    Ref<Node> opens, closes;              // tips that another bet does so
    Ref<Node> opensEffect, closesEffect;  // and what lights up with them
    bool isFixed = false;                 // it is worth a multiple of the bet, and never climbs
  };
  void Fill(std::vector<Row> rows);
  // All of "textJp0", "textJp1" ... below, with "buttonUnLock0", "jpLockMask0", "objectUnlock0", "objectLock0",
  // "unlockEffect0" and "lockEffect0" where they are there. Those before the first one are the machine's.
  void FillFromScreen(std::set<int> fixed = {}, int first = 0);

  // It says how GRAND is won, the last one. Where the bet doesn't open that, it says so instead.
  void Promise(Text& text) { promises_.push_back({&text, text.GetText()}); }

  // After each bet that is possible, once the server has said what it opens.
  std::function<void(const BetChangeEvent& event)> onBet;
  const std::vector<bool>& Locked() const { return locked_; }

  // A bonus that raises them says itself what they are worth until it is over, by the server's numbers.
  void Freeze(std::int64_t bet, const std::vector<msg::Sub<Slot2::TJpWin>>& shown);
  std::vector<std::int64_t> InBonus() const;           // what they show then, for a page that covers them
  Task<> Announce(int jackpot, float seconds = 1.2F);  // it was won, says the server by its number: its row shines
  std::function<void(int row)> bringForward;           // where several take turns in a place

 protected:
  void OnListenEvent() override;

 private:
  void Follow(const BetChangeEvent& event);
  void Follow(const RspNotifyCommonSpinEvent& event);
  void Tell(const BetChangeEvent& event);
  void LockAt(std::int64_t bet);  // what it doesn't open
  void BeginAnew(std::int64_t bet);
  void Show(std::int64_t bet);
  std::size_t RowOf(int jackpot) const;  // by the server's number; behind the last one: it has none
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
  std::int64_t bet_ = 0;  // at which they stand
  bool frozen_ = false;
};

// How a jackpot's dialog differs from what the machine's entry says of them.
struct JackpotLook {
  std::string panel = {};  // a layout with the part "jackpot"
  std::string sound = {};  // the machine's, in place of the usual ones
  std::optional<DialogPace> pace = {};
  float passes = 0;  // seconds until it closes without a press; 0: never
};
// Shows the dialog of a jackpot that was won, and ends when the player has collected it. The jackpot begins anew.
Task<> ShowJackpot(msg::Sub<Slot2::TJpWin> win, JackpotLook look = {});
