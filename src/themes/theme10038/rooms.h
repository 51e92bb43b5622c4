#pragma once
// The mansion above the reels, with a prize in each room. Three house symbols on the reels start a visit: a light runs
// from room to room, and the player wins the prize of the room in which it stops.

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
  // Shows a visit to the mansion: the house symbols that have won it, the running light, and the prize. Calls `paid`
  // when the player has seen the prize, just before it is added to the total.
  Task<> Visit(std::function<void()> paid = {});
  void Light(bool isDay);  // day or night; the night lasts until the next spin or feature
  // The brush and the hammer are tools in two of the rooms, and make frames on the reels. `isAway`: hides the tool in
  // its room meanwhile.
  void TakeTool(int room, bool isAway);
  void OpenDoor(bool isOpen);  // the door is the room that wins the "door games", and stays open while they last
  // Returns the coins and jackpots that the player has won in the mansion with the last spin; 0: none.
  static std::int64_t Worth();
  // True if the player has collected the jackpot won in the mansion. `houses`: at the end of free games, the houses on
  // the reels pay first. If one of them has won the same jackpot, the first collected one belongs to the house.
  static bool IsJackpotTold(const std::vector<House>& houses = {});
  static bool IsOpen();  // true: the last reply leads into the mansion
  Task<> ShowPlate(const std::string& picture, const std::string& title, const std::string& words);
  Task<> ShowGamesPlate();  // announces the free games that the player has won in the mansion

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
  void JoinWorth(float rollTime);  // adds the prize won in the mansion to the total
  Task<> BlowRow(int first, int stays);

  std::function<void()> paid_;
  std::vector<std::int32_t> shownWon_;  // rooms won before the last reply
};

}  // namespace Theme10038
