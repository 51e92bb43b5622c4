#pragma once
// The free games that guests play. Guests are symbols that land in the respins, and each guest has its own rule.

#include "protocol/Theme1017.msg.h"
#include "themes/theme10017/ui_theme.h"

namespace Theme10017 {

struct PersonsGame {
  PresidentType person{};
  std::int64_t win = 0;
  std::vector<msg::Sub<Slot2::TDaruvireVevazSlotsSpinInfo>> spins;
  std::vector<Cell> wilds;  // wilds that are added after the spin
  int times = 0;            // multiplier of the win; 0: none
};
// Returns the free games that a person, a special symbol, has won. `number`: 0 for the first games, 1 for the second.
PersonsGame GameOf(const Slot2::TDaruvireVevazBonusGame& all, PresidentType person, int number);

class Persons : public AbstractMonoController {
 public:
  Task<> Play(PersonsGame game);  // plays these free spins, and adds their win to the total

 private:
  Element<Text> textPerson{*this, "TextPerson"}, textRule{*this, "TextRule"}, textShare{*this, "TextShare"};
  Element<Node> share{*this, "Share"};
  Element<Image> personPicture{*this, "PersonPicture"};

  UITheme_10017& Theme() const { return *node->Get<UITheme_10017>(); }
  SlotGame& Board() const { return Theme().BoardAt(PersonsBoard); }
  Task<> ShowTimes(const PersonsGame& game);
  Task<> Turn(const PersonsGame& game, int spin);
  Task<> Land(const PersonsGame& game, int spin);
  Task<> AddWilds(const PersonsGame& game);
  Task<> Surf(const PersonsGame& game, int spin);
  Task<> ShowShare(const PersonsGame& game, int spin);
  Task<> JoinShares(std::int64_t win);
  Task<> Celebrate(std::int64_t win);
};

}  // namespace Theme10017
