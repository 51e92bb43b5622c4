#pragma once
// The frames of the three small boards. Cannons on the reels shoot at the frames, and each hit cracks a frame further.

#include "engine/element.h"
#include "slot/board/slot_game.h"
#include "themes/theme10015/define.h"

namespace Theme10015 {

class Frames : public AbstractMonoController {
 public:
  using Shots = std::array<int, kBoards>;  // number of cannon shots that have hit each frame
  void Show(Shots shots);                  // shows these hits, without animation
  // Lets the cannons on the reels shoot. Ends before the shells hit, so that the player can go on.
  Task<> Collect(SlotGame& board, Shots shots);
  Task<> Shoot(Vec3 from, int board);  // lets a shell fly to the board's frame; ends with the hit
  void Break(int board, bool isOpen);  // cracks a hit frame; `isOpen`: the frame breaks completely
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
