#pragma once
// A beaver sits above each reel. In some spins, beavers put on up to three helmets each. If there are enough helmets
// for free games, the beavers throw them onto the reels.

#include "api/base_classes.h"
#include "engine/element.h"
#include "rules/cells.h"

class HouseBoard;

namespace Theme10038 {

class Beavers : public AbstractMonoController {
 public:
  void PutOn(const std::vector<std::int32_t>& hats);  // number of helmets for each beaver
  void TakeOff();
  void Celebrate();
  Task<> Throw(HouseBoard& onto, const Grid& falls);  // `falls`: 1 where a helmet falls
  void Show(bool isShown) { group->SetActive(isShown); }

 private:
  static constexpr int kReels = 5, kMaxHats = 3;
  Element<Node> group{*this, "Beavers"};
  Elements<Node> beavers{*this, "Beaver{}", kReels}, hats{*this, "Helmet{}", kReels* kMaxHats};
  bool HasHat(int beaver) { return hats[beaver * kMaxHats]->ActiveSelf(); }
};

}  // namespace Theme10038
