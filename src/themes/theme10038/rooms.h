#pragma once
// The mansion above the reels. Each of its rooms holds a prize; three houses on the reels lead into it, and a light
// runs from room to room.

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/ui.h"
#include "slot/machine/flights.h"
#include "slot/machine/spin_steps.h"
#include "themes/theme10019/houses.h"
#include "themes/theme10038/define.h"

class GamesPlate;

namespace Theme10038 {

void AddMansionPictures();

// The next win of this jackpot. The server may leave out MINI and MINOR, which have fixed values.
msg::Sub<Slot2::TJpWin> PaidBy(JackpotWins& won, int jackpot, std::int64_t bet);

class Rooms : public AbstractMonoController {
 public:
  // Shows the visit, from the bell to its prize. Calls `paid` when the player has seen the prize, just before it is
  // added to the total.
  Task<> Visit(std::function<void()> paid = {});
  void Light(bool isDay);                // day or night; the night lasts until the next spin or feature
  void TakeTool(int room, bool isAway);  // true: the room is empty, as its brush or hammer is used on the reels
  void OpenDoor(bool isOpen);            // the door stays open during the free games that it has brought
  static std::int64_t Worth();           // what the last reply's visit pays; 0: no visit
  // True if the player has collected the visit's jackpot. `houses`: the houses whose jackpots are paid before it, as
  // they may include the same jackpot.
  static bool IsJackpotTold(const std::vector<House>& houses = {});
  static bool IsOpen();  // true: the last reply leads into the mansion
  Task<> ShowPlate(const std::string& picture, const std::string& title, const std::string& words);
  Task<> ShowGamesPlate();  // announces the free games that the visit has won

 protected:
  void OnInit() override;

 private:
  static constexpr int kCards = 6;
  Elements<Node> lights{*this, "RoomLight{}", Mansion::kRooms}, won{*this, "RoomWon{}", Mansion::kRooms};
  Elements<Node> tools{*this, "RoomPicture{}", 3};
  Elements<Text> worth{*this, "RoomText{}", Mansion::kRooms};
  Element<Node> doorway{*this, "Doorway"}, night{*this, "Night"}, tip{*this, "MansionTip"}, row{*this, "HouseRow"};
  Element<Button> enter{*this, "ButtonEnter"};
  Elements<Node> cards{*this, "Card{}", kCards};
  Elements<Image> cardPictures{*this, "CardPicture{}", kCards};
  Elements<Text> cardWorth{*this, "CardWorth{}", kCards};
  Element<Node> plate{*this, "GamesPlate"};
  Element<Text> rowTitle{*this, "RowTitle"};

  void Refresh(std::int64_t bet);
  Task<> RunLight(int room);
  Task<> Blink(int room);
  Task<> Pay();
  void JoinWorth(float rollTime);  // adds what the visit pays to the total
  Task<> BlowRow(int first, int stays);

  std::function<void()> paid_;
  std::vector<std::int32_t> shownWon_;  // rooms won before the last reply
};

}  // namespace Theme10038
