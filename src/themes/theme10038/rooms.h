#pragma once
// The mansion above the reels, with a prize in each room. Three house symbols on the reels win one of the prizes.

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

// Returns the next win of this jackpot. If the reply lacks a win of MINI or MINOR, returns the jackpot's fixed value.
msg::Sub<Slot2::TJpWin> PaidBy(JackpotWins& won, int jackpot, std::int64_t bet);

class Rooms : public AbstractMonoController {
 public:
  // Shows which room's prize the spin has won. `paid`: called before the prize is added to the total.
  Task<> Visit(std::function<void()> paid = {});
  // Brightens the mansion if `isDay` is true, else darkens it.
  void Light(bool isDay);
  // Two rooms contain tools that work on the reels. `isAway`: true while the tool isn't in its room.
  void TakeTool(int room, bool isAway);
  // One room's prize is a door to free games. The door stays open until the free games end.
  void OpenDoor(bool isOpen);
  // Returns the coins that the last spin has won in the mansion, including a jackpot.
  static std::int64_t Worth();
  // True if the player has already seen the jackpot that was won in the mansion.
  // - houses: prizes that the player sees before the mansion's prize; they can include the same jackpot
  static bool IsJackpotTold(const std::vector<House>& houses = {});
  static bool IsOpen();  // true if the last spin has won a visit to the mansion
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
  // for each room: 1 if the room is shown as won
  std::vector<std::int32_t> shownWon_;
};

}  // namespace Theme10038
