#pragma once
// The game that the whole table plays. Skates on the reels take a seat; when all seats are taken, the machine stands
// still, and everybody watches the same wheel.

#include "protocol/Social1.msg.h"
#include "slot/social/seat_board.h"
#include "themes/theme10017/ui_theme.h"

namespace Theme10017 {

class TableParty : public AbstractMonoController {
 public:
  Task<> TakeSeat(bool isReEnter);  // for the skates of this spin; and the party, if it was the last seat

 private:
  Element<Node> seatNode{*this, "SeatBoard"}, flier{*this, "SeatFlier"}, enterTip{*this, "EnterTip"};
  Element<Image> flierHead{*this, "FlierHead"};
  Element<Text> flierCredit{*this, "FlierCredit"};
  Ref<UISocialSaveAvatar> seats_;

  void OnInit() override;
  void OnListenEvent() override;
  void OnDestroy() override;

  Task<> FlyIn(const Slot2::TCbUser& own, const std::vector<Cell>& skates);
  Task<> Join();  // a neighbour has begun it
  Task<> ComeIn();
  Task<> Play(bool isReplay);
  bool HasBegun() const;
};

// The wheel over the whole screen. False when he left it, which only one that he sees again allows. It stays until it
// is closed.
Task<bool> ShowWheel(msg::Sub<Slot2::TCbResult> result, msg::Sub<Slot2::TPlaySocial1> play, bool isReplay);
void CloseWheel();

// Its symbols: the heads of seats, figures, stars, and the multipliers of all seats.
void AddPartyLooks();
std::vector<Symbol> PartySymbols();
Symbol PartySymbolOf(int id);  // a seat's or a multiplier's

}  // namespace Theme10017
