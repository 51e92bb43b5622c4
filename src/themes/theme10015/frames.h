#pragma once
// The frames of the three small boards. In the base game, they are above the reels. Cannons on the reels shoot at the
// frames, and each hit cracks a frame further. In the hold-and-spin, the boards are below each other, and signs beside
// them show how many spins are left.

#include "engine/element.h"
#include "slot/board/slot_game.h"
#include "themes/theme10015/define.h"

namespace Theme10015 {

class Frames : public AbstractMonoController {
 public:
  using Shots = std::array<int, kBoards>;  // number of cannon shots that have hit each frame
  void Show(Shots shots);                  // shows these hits, without animation
  // Lets the cannons on the reels load and shoot. Ends before the shells hit, so the player may already change the bet
  // or begin another spin.
  Task<> Collect(SlotGame& board, Shots shots);
  Task<> Shoot(Vec3 from, int board);  // lets a shell fly to the board's frame; ends with the hit
  void Break(int board, bool isOpen);  // cracks a frame in the hold-and-spin; `isOpen`: its board is open
  void Move(bool isRespin, float seconds);
  void Lock(int board, bool isLocked);
  enum class Sign { None, Spins, Locked, Inactive, Finished };
  void ShowSign(int board, Sign sign, int spins = 0);

 private:
  Elements<Node> frames{*this, "Frame{}", kBoards}, signs{*this, "Sign{}", kBoards};
  Elements<Node> basePlaces{*this, "BasePlace{}", kBoards}, respinPlaces{*this, "RespinPlace{}", kBoards};
  Elements<Node> cracks{*this, "Crack{}", 2 * kBoards};  // two cracks on each frame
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
