#pragma once
// The two wheels behind the reels. Three bonus symbols bring a wheel to the front, where it turns for a prize.

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/skeleton.h"

namespace Theme10019 {

enum WheelNumber { NormalWheel, SuperWheel };

// The fields of the two wheels, by the server's numbers.
enum WheelField {
  GrandField = 1,
  MajorField,
  MinorField,
  MiniField,
  OtherMiniField,
  SawField,
  HatField,
  MansionField,
  UpgradeField
};
enum SuperField {
  SuperPotField = 1,
  SuperGrandField,
  SuperMajorField,
  SuperSawField,
  SuperHatField,
  SuperMansionField
};
// Each wheel's fields, clockwise from the pointer.
constexpr int kFields[2][12] = {
    {MansionField, SawField, UpgradeField, MiniField, MajorField, HatField, SawField, GrandField, OtherMiniField,
     UpgradeField, MinorField, HatField},
    {SuperHatField, SuperSawField, SuperMajorField, SuperMansionField, SuperSawField, SuperGrandField, SuperHatField,
     SuperMansionField, SuperMajorField, SuperHatField, SuperSawField, SuperPotField}};

class Wheels : public AbstractMonoController {
 public:
  // Lets both wheels turn slowly behind the reels. `marks`: multipliers to write onto the fields, like "x2".
  void Rest(const std::vector<std::int32_t>& marks);
  void StandAgain();  // after re-entry: stops both wheels at the results of the last bonus
  // moves a wheel in front of the reels; `title`: text above it
  Task<> BringToFront(WheelNumber which, const std::string& title);
  // Moves both wheels back behind the reels. `seconds`: how long the stage fades.
  void GoBack(float seconds);
  Task<> WaitForPress();  // ends with a press, or after a few seconds
  Task<> Turn(WheelNumber which, int result);
  Task<> ShowGames(int kind, int spins);  // shows which free games the wheel has won

 protected:
  void OnFrame() override;

 private:
  static constexpr float kField = 30;  // a field's angle in degrees

  Elements<Node> wheels{*this, "Wheel{}", 2}, discs{*this, "Disc{}", 2}, pointers{*this, "Pointer{}", 2},
      lights{*this, "Light{}", 2};
  Elements<Text> marks{*this, "Mark{}", 3};
  Element<Node> stage{*this, "WheelStage"}, room{*this, "Room"}, plate{*this, "WheelWon"};
  Element<Text> stageTitle{*this, "WheelTitle"};
  Element<Button> button{*this, "ButtonWheel"};

  void Put(WheelNumber which, bool isInFront);
  void Kick(WheelNumber which, float from, float to);

  bool idles_ = true;
};

}  // namespace Theme10019
