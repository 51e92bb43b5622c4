#pragma once
// What the players of the table gather for their contest. It begins when the meter is full and the player's turn is
// over.

#include "protocol/ThemeCommon.msg.h"
#include "slot/machine/machine_view.h"

namespace Theme10007 {

class Meter : public AbstractMonoController {
 public:
  Task<> Gather();    // the credits that have landed fly into it
  void TurnIsOver();  // nothing of the turn is left, and the next one has not begun

 private:
  Element<Image> fill{*this, "MeterFill"};
  Element<Text> words{*this, "MeterWords"}, credit{*this, "Credit"};
  Element<Button> button{*this, "MeterButton"};
  Element<Node> tip{*this, "MeterTip"}, contributor{*this, "Contributor"}, bar{*this, "MeterBar"},
      coin{*this, "CaughtCoin"};
  Element<Text> coinWords{*this, "CaughtCoinWords"};

  void OnInit() override;
  void OnListenEvent() override;
  void OnDestroy() override;
  void Take(const msg::Sub<Slot2::TCbGame>& game, bool isReEnter);
  void Show(int progress);
  void Hear(const Slot2::Rsp_NotifyCbTrigger& notice);
  Task<> Thank(msg::Sub<Slot2::TCbUser> user);
  Task<> ShowTip();
  Task<> PlayOn();
  Task<> Collect(const Slot2::TCbUser& own, std::int64_t triggerTime);

  msg::Sub<Slot2::TCbType1Game> game_;
  msg::Sub<Slot2::TCbResult> result_;  // of a contest that he has yet to play, or only to be paid for
  bool isSeen_ = false;                // the latter
  bool isPlaying_ = false;
  std::shared_ptr<Promised<bool>> paid_;
};

}  // namespace Theme10007
