#pragma once
// The beavers above the reels. In some spins, the beavers wear hats, which count towards free games.

#include "api/base_classes.h"
#include "engine/element.h"
#include "rules/cells.h"

class HouseBoard;

namespace Theme10038 {

class Beavers : public AbstractMonoController {
 public:
  void PutOn(const std::vector<std::int32_t>& hats);  // `hats`: number of hats for each beaver
  void TakeOff();
  void Celebrate();
  // The beavers throw their hats onto the board. `falls`: 1 for each cell that gets a hat.
  Task<> Throw(HouseBoard& onto, const Grid& falls);
  void Show(bool isShown);  // fades the beavers in or out

 private:
  static constexpr int kReels = 5, kMaxHats = 3;
  Element<Node> group{*this, "Beavers"};
  Elements<Node> beavers{*this, "Beaver{}", kReels}, hats{*this, "Helmet{}", kReels* kMaxHats};
  bool isShown_ = true;
  bool HasHat(int beaver) { return hats[beaver * kMaxHats]->ActiveSelf(); }
};

}  // namespace Theme10038
