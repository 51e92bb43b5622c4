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
  // Shows a visit to the mansion. The three house symbols that have won it are animated. Then a light runs from room to
  // room, and stops at the prize. Calls `paid` when the player has seen the prize, just before it is added to the
  // total.
  Task<> Visit(std::function<void()> paid = {});
  // `isDay`: false darkens the mansion, so that the light that runs from room to room stands out. It stays dark until
  // the next spin or feature.
  void Light(bool isDay);
  // The prizes of two rooms are tools, a brush and a hammer, which make frames on the reels. `isAway`: true while the
  // tool is at work there, so that its room is empty.
  void TakeTool(int room, bool isAway);
  // One room's prize is a door, which wins free games (DoorGames). The door stays open until they end.
  void OpenDoor(bool isOpen);
  // Returns the coins and jackpots that the player has won in the mansion with the last spin; 0: none.
  static std::int64_t Worth();
  // True if the player has already collected the jackpot that was won in the mansion. `houses`: the free games' houses,
  // which pay before the mansion. If a house has won the same jackpot, the first collected win was the house's.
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
  // For each room, 1 if it is marked as won. During a visit, the new prize isn't marked yet.
  std::vector<std::int32_t> shownWon_;
};

}  // namespace Theme10038
