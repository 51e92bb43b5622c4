#pragma once
// The frames of the three small boards. Above the reels they crack with each shot; in the hold-and-spin they stand
// below each other, and signs beside them tell how many spins are left.

#include "engine/element.h"
#include "slot/board/slot_game.h"
#include "themes/theme10015/define.h"

namespace Theme10015 {

class Frames : public AbstractMonoController {
 public:
  using Shots = std::array<int, kBoards>;  // that they have taken
  void Show(Shots shots);                  // without motion
  // The cannons on the reels load, and shoot. Until they hit, the player may have chosen another bet, or spin again.
  Task<> Collect(SlotGame& board, Shots shots);
  Task<> Shoot(Vec3 from, int board);  // until it is hit
  void Break(int board, bool plays);   // by a shot in the hold-and-spin
  void Move(bool isRespin, float seconds);
  void Lock(int board, bool isLocked);
  enum class Sign { None, Spins, Locked, Inactive, Finished };
  void Tell(int board, Sign sign, int spins = 0);

 private:
  Elements<Node> frames{*this, "Frame{}", kBoards}, signs{*this, "Sign{}", kBoards};
  Elements<Node> basePlaces{*this, "BasePlace{}", kBoards}, respinPlaces{*this, "RespinPlace{}", kBoards};
  Elements<Node> cracks{*this, "Crack{}", 2 * kBoards};  // two on each
  Elements<Image> masks{*this, "Mask{}", kBoards};
  Elements<Text> counts{*this, "Count{}", kBoards}, words{*this, "Words{}", kBoards};
  Element<Node> flights{*this, "Flights"};

  void OnInit() override;
  void Crack(int board, int shots);
  Task<> Fire(std::vector<std::pair<Vec3, int>> cannons, Shots shots);
  Shots taken_{};
  std::array<AssetRef<Template>, kBoards> shells_;
};

}  // namespace Theme10015
